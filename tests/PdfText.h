#pragma once
// Returns the text of printed pages. A form feed ends each page.
#include <gtest/gtest.h>

#include <cstdio>

#include "platform/core/Text.h"

inline std::string ReadPdfText(const std::string& path, const char* options = "") {
  std::string text;
  FILE* reader = popen(Format("pdftotext %s '%s' -", options, path).c_str(), "r");
  for (int c; (c = fgetc(reader)) != EOF;) text += static_cast<char>(c);
  EXPECT_EQ(pclose(reader), 0);
  return text;
}
