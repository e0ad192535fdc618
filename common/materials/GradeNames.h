#pragma once
// Recognises grades and species by their names, however users write them.
#include <string>
#include <string_view>

// Removes blanks and punctuation to compare names: "No. 1" is the same as "No.1".
std::string GetPlainName(std::string_view name);
bool IsSelectStructural(std::string_view grade);
