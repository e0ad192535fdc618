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

// Returns a name that a user has given to something, or "(no name)" if a reader would see no letter of it.
std::string ShowName(std::string_view name);

// Adds a name that a user has given to something. The list is then never empty, also if the name is.
void AppendName(std::string& names, std::string_view name);
