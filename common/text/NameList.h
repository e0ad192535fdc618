#pragma once
#include <string>
#include <vector>

// "a", "a and b", "a, b and c"
inline std::string JoinInSentence(const std::vector<std::string>& names) {
  std::string text;
  for (size_t i = 0; i < names.size(); ++i) text += (i == 0 ? "" : i + 1 == names.size() ? " and " : ", ") + names[i];
  return text;
}
