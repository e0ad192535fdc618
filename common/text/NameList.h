#pragma once
// Combines names into lists for texts.
#include <string>
#include <string_view>
#include <vector>

// Returns "a", "a and b" or "a, b and c".
std::string JoinInSentence(const std::vector<std::string>& names);

// Returns "a, b, c". Empty texts are left out.
std::string JoinTexts(const std::vector<std::string>& texts, std::string_view separator = ", ");

// Adds a text to the end of a list that is built step by step: "a, b" becomes "a, b, c".
void AppendToList(std::string& list, std::string_view text, std::string_view separator = ", ");
