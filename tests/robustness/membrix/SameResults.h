#pragma once
// A member or a building of members that was saved and opened again is designed as before.
#include "common/text/TextTools.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/document/Run.h"
#include "platform/core/Text.h"
#include "tests/robustness/Rounds.h"

inline std::string DesignForReport(MemberContent content, const WSSettings& settings) {
  MErrorArray log;
  if (!CanRun(content) || IsTable(GetRunKind(content))) return {};
  const RunResults results = RunMember(content, settings, {}, log);
  return results.GetText(results.GetMainReport());
}
inline std::string DesignForReport(ConceptContent content, const WSSettings& settings) {
  MErrorArray log;
  if (!CanRunConcept(content)) return {};
  return RunConcept(content, settings, {}, log).GetText(ResultFile::DesignReport);
}

template <class Content>
void CompareResults(const Content& content, const Content& opened, const WSSettings& settings,
                    const char* when = "opened again") {
  TellStep("design both");
  std::string time, before, after;
  do {  // it stands in the reports
    time = FormatDateStamp();
    before = DesignForReport(content, settings);
    after = DesignForReport(opened, settings);
  } while (time != FormatDateStamp());
  const std::vector<std::string> lines = Split(before, '\n'), others = Split(after, '\n');
  if (const auto [one, other] = std::ranges::mismatch(lines, others); one != lines.end() || other != others.end())
    ReportFault(std::string(when) + " it has other results: " + (one == lines.end() ? "more" : *one) +
                "\n  then: " + (other == others.end() ? "fewer" : *other));
  CountOutcome(before.empty() ? "not designed" : "designed again");
}
