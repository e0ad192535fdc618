#pragma once
// Checks that a member or a building of members has the same design after it was saved and opened again.
#include "common/errors/MError.h"
#include "common/text/TextTools.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/document/DesignMarks.h"
#include "memberapp/document/Run.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/summary/SummarySheet.h"
#include "memberapp/ui/diagrams/results/DiagramPlot.h"
#include "platform/core/Text.h"
#include "tests/robustness/Rounds.h"

inline std::string DesignForReport(MemberContent content, const WSSettings& settings) {
  MErrorArray log;
  if (!CanRun(content) || IsTable(GetRunKind(content))) return {};
  const RunResults results = RunMember(content, settings, {}, log);
  return results.GetText(results.GetMainReport());
}

inline std::string DescribeSummary(const RunResults& results) {
  if (results.kind != RunKind::Check) return {};
  const AppliedSettings units(results.settings);
  const ReportInput input(*results.member, results.settings, results.kind, ReportMedium::Page);
  std::string text;
  for (const SummaryPanel& panel : BuildSummarySheet(input))
    for (const auto& block : panel.blocks)
      if (const auto* table = std::get_if<SummaryTable>(&block))
        for (const SummaryTable::Row& row : table->rows)
          for (const std::string& cell : row.cells) text += cell + "\n";
      else
        text += std::get<ReportRow>(block).GetText() + "\n";
  return text;
}

// Returns texts of the result diagrams, directly from the results or as read from their file.
inline std::string DescribeDiagrams(const RunResults& results, const WMember& member, bool read = false) {
  if (!results.diagrams) return {};
  const AppliedSettings units(results.settings);
  const DiagramSource source{member, results.settings, *results.diagrams, !read};
  std::string text;
  for (const DiagramKind kind :
       {DiagramKind::Reaction, DiagramKind::Shear, DiagramKind::Bending, DiagramKind::Deflection}) {
    const DiagramPlot plot = DescribeDiagram(kind, source, {});
    text += plot.heading + "\n" + plot.note + "\n";
    for (const DiagramPlot::LegendLine& line : plot.legend) text += line.text + "\n";
    for (const auto* marks : {&plot.marks, &plot.reactions})
      for (const DiagramPlot::Mark& mark : *marks) text += mark.text + "\n";
  }
  return text;
}

// Designs the member. Returns reports, tables, messages, and the texts of the pictures.
inline std::string DesignForAll(MemberContent content, const WSSettings& settings) {
  MErrorArray log;
  if (!CanRun(content) || IsTable(GetRunKind(content))) return {};
  const RunResults results = RunMember(content, settings, {.withCsv = true}, log);
  std::string text = Format("outcome %d, passed %d\n", static_cast<int>(results.outcome), results.Passed());
  for (const MError* message : log) text += message->GetErrorText() + "\n";
  for (const std::string& report : results.texts) text += report + "\n";
  for (const std::string& table : results.csvTexts) text += table + "\n";
  return results.HasResults() ? text + DescribeSummary(results) + DescribeDiagrams(results, *results.member) : text;
}
inline std::string DesignForAll(ConceptContent content, const WSSettings& settings) {
  MErrorArray log;
  if (!CanRunConcept(content)) return {};
  const ConceptResults results = RunConcept(content, settings, {}, log);
  std::string text;
  for (const MError* message : log) text += message->GetErrorText() + "\n";
  for (const std::string& report : results.texts) text += report + "\n";
  return text;
}

// Returns the lines of the text without headers, because these contain the time.
inline std::vector<std::string> GetLines(const std::string& text) {
  std::vector<std::string> lines = Split(text, '\n');
  std::erase_if(lines, [](const std::string& line) { return line.find("Membrix ") != line.npos; });
  return lines;
}

template <class Content>
void CompareResults(const Content& content, const Content& opened, const WSSettings& settings,
                    const std::string& when = "opened again") {
  TellStep("design both");
  const std::vector<std::string> lines = GetLines(DesignForAll(content, settings)),
                                 others = GetLines(DesignForAll(opened, settings));
  if (const auto [one, other] = std::ranges::mismatch(lines, others); one != lines.end() || other != others.end())
    ReportFault(when + " it has other results: " + (one == lines.end() ? "more" : *one) +
                "\n  then: " + (other == others.end() ? "fewer" : *other));
  CountOutcome(lines.size() < 2 ? "not designed" : "designed again");
}

// Designs and saves the member, and opens it again. The results that the design stored next to the document
// must then be shown, and must be up to date.
inline void CompareKeptResults(MemberContent content, const std::string& path, const WSSettings& settings,
                               const std::function<MemberContent()>& open) {
  MErrorArray log;
  if (!CanRun(content) || IsTable(GetRunKind(content))) return;
  TellStep("keep results");
  const RunResults results = RunMember(content, settings, {.documentPath = path}, log);
  SaveMemberDocument(content, path);
  const MemberContent opened = open();
  const RunResults kept = ReadRunResults(opened, settings, {.documentPath = path});
  if (kept.texts != results.texts) ReportFault("other reports were kept");
  if (!results.HasResults()) return;
  if (!kept.marks.contains(GetDesignMark(opened, settings))) ReportFault("the results that were kept are out of date");
  const std::string before = DescribeDiagrams(results, *results.member),
                    after = DescribeDiagrams(kept, opened.GetMember(), true);
  const std::vector<std::string> lines = Split(before, '\n'), others = Split(after, '\n');
  if (const auto [one, other] = std::ranges::mismatch(lines, others); one != lines.end() || other != others.end())
    ReportFault("the diagrams that were kept say " + (other == others.end() ? "less" : *other) + "\n  and not " +
                (one == lines.end() ? "less" : *one));
  CountOutcome("results kept");
}
