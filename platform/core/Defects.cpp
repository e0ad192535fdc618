#include "platform/core/Defects.h"

#include <cstdio>
#include <utility>

namespace {

DefectHandler& Handler() {
  static DefectHandler handler = [](const std::string& what) { fprintf(stderr, "Internal error: %s\n", what.c_str()); };
  return handler;
}

}  // namespace

void ReportDefect(const std::string& what) {
  Handler()(what);
}

DefectHandler SetDefectHandler(DefectHandler handler) {
  return std::exchange(Handler(), std::move(handler));
}
