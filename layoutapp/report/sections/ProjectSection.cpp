// Reports what the user has entered about the company and the project, in two columns.
#include <algorithm>
#include <array>

#include "common/edition/ProgramVersion.h"
#include "common/report/ReportTables.h"
#include "layoutapp/report/ReportSections.h"
#include "platform/core/OneLine.h"
#include "platform/core/Path.h"

// Writes the names of the program and the file. Pages of Pavrel have no head that contains them.
void WriteProgramAndFile(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const std::string file = ToOneLine(GetFileName(input.choice.path));
  const auto bold = [](int column, int span, std::string text, CellAlign align) {
    return TableCell{.column = column, .span = span, .text = std::move(text), .align = align, .face = CellFace::Bold};
  };
  section.blocks.emplace_back(
      ReportTable{.widths = {50, 50},
                  .rows = {{.cells = {bold(0, 2, GetProgramName(GetProgramId()) + " " + GetProgramVersion().versionText,
                                           CellAlign::Centre)}},
                           {.cells = {bold(0, 1, file.empty() ? "Untitled" : file, CellAlign::Left),
                                      bold(1, 1, FormatReportTime(input.choice.time), CellAlign::Right)}}}});
}

void WriteCompanyAndProject(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const WLCompanySettings& company = input.choice.settings.company;
  const auto filled = [](std::initializer_list<std::string> lines) {
    std::vector<std::string> some;
    std::ranges::copy_if(lines, std::back_inserter(some), [](const std::string& line) { return !line.empty(); });
    return some;
  };
  const auto& project = input.choice.settings.project.Lines;
  const std::array<std::vector<std::string>, 2> lines{
      filled({company.Name, company.Address, company.Phone, company.Fax}),
      filled({project[0], project[1], project[2], project[3]})};
  std::vector<size_t> rows(std::max(lines[0].size(), lines[1].size()));
  if (rows.empty()) return;
  for (size_t i = 0; i < rows.size(); ++i) rows[i] = i;
  const auto line = [&](int column) {
    return [&lines, column](size_t row) { return row < lines[column].size() ? lines[column][row] : std::string(); };
  };
  AddTable<size_t>(
      section,
      {{.heading = "Company|", .width = 50, .align = CellAlign::Left, .text = line(0), .face = CellFace::Plain},
       {.heading = "Project", .width = 50, .align = CellAlign::Left, .text = line(1), .face = CellFace::Plain}},
      rows);
}
