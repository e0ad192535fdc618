#include "platform/core/XmlExcess.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "platform/core/Text.h"

std::string FindXmlExcess(std::string_view text, RepeatedNamespaces allowed) {
  constexpr int MostAttributes = 200;
  constexpr std::pair<std::string_view, std::string_view> passages[] = {
      {"<!--", "-->"}, {"<![CDATA[", "]]>"}, {"<?", "?>"}};
  int namespaces = 0;
  for (size_t at = text.find('<'); at < text.size(); at = text.find('<', at)) {
    const auto* passage =
        std::ranges::find_if(passages, [&](const auto& each) { return text.substr(at).starts_with(each.first); });
    if (passage != std::end(passages)) {
      at = text.find(passage->second, at + passage->first.size());
      continue;
    }
    // The declarations between the brackets of a document type may contain comments with single quotes.
    const std::string_view ends = text.substr(at).starts_with("<!") ? "[>" : ">";
    int attributes = 0;
    for (char quote = 0; ++at < text.size() && (quote || ends.find(text[at]) == ends.npos);) {
      const char c = text[at];
      if (quote)
        quote = c == quote ? 0 : quote;
      else if (c == '"' || c == '\'')
        quote = c;
      else if (c == '=' && ++attributes > MostAttributes)
        return Format("An element has more than %d attributes, which is the limit.", MostAttributes);
      else if (c == 'x' && allowed == RepeatedNamespaces::Limited && text.substr(at).starts_with("xmlns") &&
               ++namespaces > MostAttributes)
        return Format("The file names more than %d namespaces, which is the limit.", MostAttributes);
    }
  }
  return {};
}
