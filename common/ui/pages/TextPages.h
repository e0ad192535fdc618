#pragma once
// Breaks a text of plain lines, such as a report, into printed pages.
#include <string>
#include <vector>

// Returns the numbers of the lines on each page, beginning with line `first` of the text. If a page begins inside a
// table, the head lines of this table come first. A heading stays on the page of the text below it.
std::vector<std::vector<int>> BreakIntoPages(const std::vector<std::string>& lines, int first, int linesPerPage);

// Breaks lines with more than `most` characters between words. The rest keeps the indentation: "Note:  a long text"
// goes on below the "a".
std::vector<std::string> BreakLongLines(const std::vector<std::string>& lines, size_t most);
