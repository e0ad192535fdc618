#include "common/report/ReportColumns.h"

#include <algorithm>

#include "platform/core/Text.h"

std::string JoinTextCells(const std::vector<TextCell>& cells) {
  std::string line;
  int start = 0, written = 0;
  for (const TextCell& cell : cells) {
    start += cell.gap;
    const int length = static_cast<int>(CharacterCount(cell.text)), spare = cell.width - length;
    const int left = start + (cell.align == CellAlign::Left ? 0 : cell.align == CellAlign::Right ? spare : spare / 2);
    if (length > 0) {
      line.append(std::max(left - written, 0), ' ');
      line += cell.text;
      written = std::max(written, left) + length;
    }
    start += cell.width;
  }
  return line;
}

std::string JoinTextHeadings(const std::vector<std::string>& headings) {
  std::vector<std::string> lines;
  std::string dashes;
  for (const std::string& heading : headings) {
    const std::vector<std::string> own = Split(heading, '\n');
    lines.resize(std::max(lines.size(), own.size()));
    for (size_t i = 0; i < own.size(); ++i) lines[i] += own[i];
    for (const char c : own.front()) dashes += c == '|' ? '|' : '-';
  }
  std::string text;
  for (const std::string& line : lines) text += line + "\n";
  return text + dashes + "\n";
}
