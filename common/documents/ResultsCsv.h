#pragma once
// Files of comma-separated results, which stand beside the document.
#include <string>
#include <string_view>

std::string CsvField(const std::string& text);  // quoted where it has to be, and never a formula
std::string GetVersionTag();                    // " OXR_12_0_0_7", in their names
// A file that cannot be replaced is told of and written as "...-2.csv". Returns the path; throws a FileError when that
// fails too.
std::string SaveResultsCsv(const std::string& path, std::string_view text);
