#pragma once
#include <iosfwd>
#include <string>
#include <vector>

// Scrubbel without a window: lists the program versions, or removes one after a "yes" on the input. Returns the exit
// code.
int RunCommandLine(const std::vector<std::string>& arguments, std::istream& input, std::ostream& output);
