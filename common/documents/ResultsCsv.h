#pragma once
// Writes results as comma-separated values into files next to the document.
#include <string>
#include <string_view>

std::string CsvField(const std::string& text);  // the text as a field: in quotes if necessary, and never a formula
std::string GetVersionTag();                    // end of file names: the version, as in " OXR_12_0_0_7"
// Saves the results and returns the path. If the file can't be replaced, the user is told, and a file ending in -2.csv
// is written. Throws a FileError if that fails, too.
std::string SaveResultsCsv(const std::string& path, std::string_view text);
