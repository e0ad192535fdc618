#pragma once
#include <string>

// Returns the text in one line. Replaces line breaks and other control characters by blanks, and also
// those that change the direction of writing. In reports, result files and terminals such characters could
// make a text look like output of the program.
std::string ToOneLine(std::string text);
