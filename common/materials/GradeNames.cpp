#include "common/materials/GradeNames.h"

#include "platform/core/Text.h"

std::string GetPlainName(std::string_view name) {
  std::string plain;
  for (const char c : ToLower(name))
    if (std::string_view(" .,-/()").find(c) == std::string_view::npos) plain += c;
  return plain;
}

bool IsSelectStructural(std::string_view grade) {
  std::string plain = GetPlainName(grade);
  if (plain.starts_with("dense")) plain.erase(0, 5);
  return plain == "ss" || plain.starts_with("select");
}
