#pragma once
// Collects the defects that a test causes on purpose. Otherwise they would make the test fail.
#include <vector>

#include "platform/core/Defects.h"

class ExpectedDefects {
 public:
  ExpectedDefects() : before_(SetDefectHandler([this](const std::string& what) { reported.push_back(what); })) {}
  ~ExpectedDefects() { SetDefectHandler(before_); }
  std::vector<std::string> reported;

 private:
  DefectHandler before_;
};
