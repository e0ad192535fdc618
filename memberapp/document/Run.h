#pragma once
// The Run command of a beam or column document, and the results that it leaves for views and printing.
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "common/documents/ResultFiles.h"
#include "common/settings/WSSettings.h"
#include "member/results/GoverningDiagrams.h"
#include "memberapp/document/DesignMarks.h"
#include "memberapp/report/RunKind.h"

class MErrorArray;
class MemberContent;
class WMember;

enum class RunOutcome {
  NotRun,     // no run since the document was opened; its file may contain earlier results
  Refused,    // the log says why
  Cancelled,  // the user has cancelled the run while a table was being made
  NoSection,  // no section passes
  Done,       // there are results, but a given section may fail
};

// Says where the results of a run are written.
struct RunPlace {
  // For a document without a name, this is the path from GetUntitledPath. Empty: no files are written.
  std::string documentPath;
  bool withCsv = false;  // also write the tables for other programs
  // Heading of the reports, if the document has a name but no file yet.
  std::string title = {};
  bool withReports = true;  // false: tables are the only files, as the caller prints the report
};

struct RunResults {
  RunOutcome outcome = RunOutcome::NotRun;
  RunKind kind = RunKind::Check;
  // The designed member with its analyses, designs and candidates. Null if there was no design.
  std::shared_ptr<const WMember> member;
  WSSettings settings;  // the settings with which the member was designed
  std::optional<GoverningDiagrams> diagrams;
  // Checksums of the content that was designed, from before and after the run. If the present content has
  // another checksum, the results are outdated.
  DesignMarks marks;
  bool filesWritten = true;  // false: the log names the files that couldn't be written

  bool HasResults() const { return outcome == RunOutcome::Done; }
  // True if the given section passes, a section was found, or a table was made.
  bool Passed() const;
  // Returns the report that is displayed after the run.
  ResultFile GetMainReport() const {
    return kind == RunKind::Check ? ResultFile::CheckReport : ResultFile::DesignReport;
  }

  bool IsAvailable(ResultFile file) const;
  const std::string& GetText(ResultFile file) const { return texts.at(static_cast<size_t>(file)); }
  const std::string& GetPath(ResultFile file) const { return paths.at(static_cast<size_t>(file)); }
  std::array<std::string, 4> texts;     // the reports, by ResultFile; empty: not available
  std::array<std::string, 3> csvTexts;  // tables for other programs, by ResultsCsv; empty: not requested
  std::array<std::string, 5> paths;     // paths of the saved files, by ResultFile; empty: not saved
};

// True if a span is too short for its bearings. This can't happen to clear spans,
// which are measured between the bearings.
bool BearingsOverlap(const WMember& member);

// Tells the caller how many of the `total` sections in a span table or table of web holes
// are done. Returns false to cancel the run.
using RunProgress = std::function<bool(int done, int total)>;

// True for a Canadian wall that doesn't bear loads. It may be run for the fire resistance of its assembly alone.
bool NeedsNoLoad(const MemberContent& content);
// True if the Run command is enabled.
bool CanRun(const MemberContent& content);
RunKind GetRunKind(const MemberContent& content);

// Designs the current member, or makes its span table or table of web holes. Then writes the reports and
// replaces the old result files. The member keeps its results and candidates. If there are no results, the old
// files are deleted. `application`: settings of the profile, which this function combines with those of the
// document. `log` gets notices, and the reasons why there are no results; the caller shows them. The caller also
// has to tell the user if no section was found.
RunResults RunMember(MemberContent& content, const WSSettings& application, const RunPlace& place, MErrorArray& log,
                     const RunProgress& progress = {});

// Returns the settings of a design, but with today's values for everything that only affects
// reports: units, titles, notes and options.
WSSettings GetReportSettings(const WSSettings& designed, const WSSettings& now);
// Writes the reports again for results that are still valid, with the present
// settings and under the new name of the document.
void RenewReports(RunResults& results, const MemberContent& content, const WSSettings& application,
                  const RunPlace& place, MErrorArray& log);

// Reads the texts and diagrams that an earlier run saved.
RunResults ReadRunResults(const MemberContent& content, const WSSettings& application, const RunPlace& place);
