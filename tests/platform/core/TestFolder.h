#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "platform/core/Path.h"

// A new empty folder for a test, which is deleted afterwards.
class TestFolder {
 public:
  TestFolder() {
    std::string pattern = (std::filesystem::temp_directory_path() / "suite-test-XXXXXX").string();
    path = mkdtemp(pattern.data());
  }
  ~TestFolder() {
    std::error_code error;
    std::filesystem::remove_all(path, error);
  }
  TestFolder(const TestFolder&) = delete;
  TestFolder& operator=(const TestFolder&) = delete;
  std::string operator/(std::string_view name) const { return JoinPath(path, name); }
  std::string path;
};
