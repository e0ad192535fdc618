#include "common/text/NameList.h"

#include "platform/core/Text.h"

std::string JoinInSentence(const std::vector<std::string>& names) {
  std::string text;
  for (size_t i = 0; i < names.size(); ++i) text += (i == 0 ? "" : i + 1 == names.size() ? " and " : ", ") + names[i];
  return text;
}

std::string JoinTexts(const std::vector<std::string>& texts, std::string_view separator) {
  std::string joined;
  for (const std::string& text : texts)
    if (!text.empty()) AppendToList(joined, text, separator);
  return joined;
}

void AppendToList(std::string& list, std::string_view text, std::string_view separator) {
  if (!list.empty()) list += separator;
  list += text;
}

std::string ShowName(std::string_view name) {
  constexpr const char* Unseen[] = {"\u00A0", "\u00AD", "\u2002", "\u2003", "\u2009", "\u200B",
                                    "\u200C", "\u200D", "\u202F", "\u2060", "\u3000", "\uFEFF"};
  std::string seen(name);
  for (const char* blank : Unseen) seen = ReplaceAll(seen, blank, "");
  return Trim(seen).empty() ? "(no name)" : std::string(name);
}

void AppendName(std::string& names, std::string_view name) {
  AppendToList(names, ShowName(name));
}
