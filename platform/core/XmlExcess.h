#pragma once
// Finds markup that would take an XML parser minutes: parsers compare all attributes of an element with each other.
#include <string>
#include <string_view>

enum class RepeatedNamespaces { Limited, Unlimited };

// Returns why a parser would need minutes for this text in UTF-8, or an empty text if it wouldn't. Drawings may repeat
// their namespaces in every part; the library for other files compares them all.
std::string FindXmlExcess(std::string_view text, RepeatedNamespaces namespaces);
