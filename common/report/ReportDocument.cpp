#include "common/report/ReportDocument.h"

#include "platform/core/Text.h"

namespace {

std::string DescribeRow(const TableRow& row) {
  // Describe writes one of these marks before each row, by TableRow::Kind.
  constexpr const char* Starts[] = {"", "= ", "# "};
  std::string line;
  for (const TableCell& cell : row.cells)
    line +=
        (line.empty() ? Starts[static_cast<int>(row.kind)] : " | ") + Trim(cell.text) + (cell.warning ? " (!)" : "");
  return line + "\n";
}

std::string DescribeBlock(const ReportBlock& block) {
  if (const auto* paragraph = std::get_if<ReportParagraph>(&block))
    return paragraph->text + (paragraph->warning ? " (!)\n" : "\n");
  std::string text;
  for (const TableRow& row : std::get<ReportTable>(block).rows) text += DescribeRow(row);
  return text;
}

}  // namespace

ReportTable MakeForm() {
  return {.widths = std::vector<int>(100, 1)};
}

void DocumentSection::Add(ReportParagraph::Style style, std::string text, bool warning) {
  blocks.emplace_back(ReportParagraph{style, std::move(text), warning});
}

std::string Describe(const DocumentSection& section) {
  std::string text = section.title.empty() ? "" : "== " + section.title + "\n";
  for (const ReportBlock& block : section.blocks) text += DescribeBlock(block);
  return text;
}

std::string Describe(const ReportDocument& document) {
  std::string text;
  for (const DocumentSection& section : document) text += Describe(section);
  return text;
}
