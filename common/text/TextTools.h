#pragma once
#include <ctime>
#include <string>
#include <string_view>

// True if two texts are the same without the listed characters and, if requested, without regard to case.
bool EqualIgnoringChars(std::string_view a, std::string_view b, std::string_view characters, bool ignoreCase);

// Replaces the words date (for the weekday), day, month, year, hour, minute and second in a pattern by those of `time`,
// and drops other words. For example, "day month,year hour:minute" gives 15 Dec,2026 16:57.
std::string FormatDateStamp(std::string_view pattern, const std::tm& time);
std::string FormatDateStamp();  // the present time, as listings print it

// Returns the text with a capital at the start of every word. The other letters become small in words with at least
// `minimumSpan` characters, and don't change in shorter words. The separator behind a word counts as one of its
// characters: with 4, SAWN LVL becomes Sawn LVL. Without separators, the whole text is one word.
std::string CapitalizeWords(std::string text, size_t minimumSpan = 1, std::string_view separators = " /");

// Replaces each series of blanks and tabs by a single blank, and removes those at both ends.
std::string CollapseBlanks(std::string_view text);
void WriteSpaces(std::string& text, int count);  // adds blanks at the end

// The number of lines in a text file, and the length of the longest one. Each length
// includes one character for the line end.
struct TextFileSize {
  int width = 1, lines = 0;
};
TextFileSize MeasureTextFile(const std::string& path);  // throws if the file can't be read
