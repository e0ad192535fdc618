#pragma once
#include <ctime>
#include <string>
#include <string_view>

// Whether texts are the same but for the listed characters and, if asked, case.
bool EqualIgnoringChars(std::string_view a, std::string_view b, std::string_view characters, bool ignoreCase);

// Fills in the words date (of the week), day, month, year, hour, minute and second of a template and drops others:
// "day month,year hour:minute" gives 15 Dec,2026 16:57.
std::string FormatDateStamp(std::string_view pattern, const std::tm& time);
std::string FormatDateStamp();  // now, as listings print it

// Every word begins with a capital. Its other letters become small where it spans `minimumSpan` characters or more, its
// separator included: with 4, a last "LVL" stays. Without separators the text is one word.
std::string CapitalizeWords(std::string text, size_t minimumSpan = 1, std::string_view separators = " /");

// One blank for every run of blanks and tabs, none at the ends.
std::string CollapseBlanks(std::string_view text);
void WriteSpaces(std::string& text, int count);  // at its end

// The room that a file's lines take, each with one place for its end.
struct TextFileSize {
  int width = 1, lines = 0;
};
TextFileSize MeasureTextFile(const std::string& path);  // throws as ReadTextFile
