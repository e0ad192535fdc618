#pragma once
// The Run command of a beam or column document, and all that it leaves for views and printing.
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
  NotRun,     // at most the files of an earlier run were read
  Refused,    // the log says why
  Cancelled,  // by the user, while a table was made
  NoSection,  // none passes
  Done,       // there are results; a given section may still fail
};

// Where the results of a document go.
struct RunPlace {
  std::string documentPath;  // of a document without a name: GetUntitledPath. Empty: no file is written
  bool withCsv = false;      // also the tables for other programs
  std::string title = {};    // heads the reports of a document that has a name but no file yet
};

struct RunResults {
  RunOutcome outcome = RunOutcome::NotRun;
  RunKind kind = RunKind::Check;
  // The member as it was designed, with its analyses, designs and candidates; null unless a design took place.
  std::shared_ptr<const WMember> member;
  WSSettings settings;  // with which it was designed
  std::optional<GoverningDiagrams> diagrams;
  DesignMarks marks;         // of what was designed: WSDocument::AreResultsCurrent asks for them
  bool filesWritten = true;  // false: the log says which could not be

  bool HasResults() const { return outcome == RunOutcome::Done; }
  bool Passed() const;  // the given section passes, or one was found, or the table was made
  // The report that is shown when the run ends.
  ResultFile GetMainReport() const {
    return kind == RunKind::Check ? ResultFile::CheckReport : ResultFile::DesignReport;
  }

  bool IsAvailable(ResultFile file) const;
  const std::string& GetText(ResultFile file) const { return texts.at(static_cast<size_t>(file)); }
  const std::string& GetPath(ResultFile file) const { return paths.at(static_cast<size_t>(file)); }
  std::array<std::string, 4> texts;     // by ResultFile; empty: not available
  std::array<std::string, 3> csvTexts;  // by ResultsCsv, where they were asked for
  std::array<std::string, 5> paths;     // empty: not on the disk
};

// A clear span lies between its bearings, however long they are; any other one must have room for them.
bool BearingsOverlap(const WMember& member);

// Told after every section of a table; false cancels.
using RunProgress = std::function<bool(int done, int total)>;

// A Canadian wall may be run for the fire resistance of its assembly alone.
bool NeedsNoLoad(const MemberContent& content);
// Whether the command is enabled.
bool CanRun(const MemberContent& content);
RunKind GetRunKind(const MemberContent& content);

// Designs the current member, which keeps its results and candidates, or makes its table; builds the reports and puts
// their files in the place of the old ones. Without results the old files are gone. `application`: the settings of the
// profile, to which the document's own are joined here. Notices and reasons go to the log, for the caller to show;
// "Cannot find a section" is left to the caller.
RunResults RunMember(MemberContent& content, const WSSettings& application, const RunPlace& place, MErrorArray& log,
                     const RunProgress& progress = {});

// The settings of a design, with those of now for all that its reports alone ask for: units, titles, notes, options.
WSSettings GetReportSettings(const WSSettings& designed, const WSSettings& now);
// Makes the reports anew of results that hold as they did: by these settings, under the document's new name.
void RenewReports(RunResults& results, const MemberContent& content, const WSSettings& application,
                  const RunPlace& place, MErrorArray& log);

// The texts and diagrams that an earlier run left on the disk.
RunResults ReadRunResults(const MemberContent& content, const WSSettings& application, const RunPlace& place);
