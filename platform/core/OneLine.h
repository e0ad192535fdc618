#pragma once
#include <string>

// Returns a text in one line: line breaks, other control characters, and those that turn the direction of writing
// become blanks. In a report, a file of results or a terminal, a text with such characters could pass for what the
// program says.
std::string ToOneLine(std::string text);
