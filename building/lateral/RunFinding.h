#pragma once
// What a run reports to the user: a place and values, of which the program makes the text.
// Everything that did not pass is a Failure.
#include <string>
#include <vector>

#include "building/lateral/ForceCase.h"

// Defined in FindingCode.h. Sources that use a code by its name include that header too.
enum class FindingCode : int;
enum class FindingDetail : int;

// The forces for which something was found, by force group and diaphragm. Empty: the finding doesn't depend on them.
class FindingCases {
 public:
  FindingCases() = default;
  // Makes the cases of a force group and a diaphragm; Both stands for all groups or all diaphragms.
  FindingCases(WForceGroup group, WDiaphragmMode diaphragm) {
    for (const WForceGroup eachGroup : {WForceGroup::Wind, WForceGroup::Seismic})
      for (const WDiaphragmMode each : Diaphragms)
        if ((group == eachGroup || group == WForceGroup::Both) &&
            (diaphragm == each || diaphragm == WDiaphragmMode::Both))
          bits_ |= Bit(eachGroup, each);
  }
  FindingCases(DesignRow row, WDiaphragmMode diaphragm) : FindingCases(GetGroup(row), diaphragm) {}

  bool IsEmpty() const { return bits_ == 0; }
  bool Has(WForceGroup group, WDiaphragmMode diaphragm) const { return (bits_ & Bit(group, diaphragm)) != 0; }
  void Add(const FindingCases& others) { bits_ |= others.bits_; }
  bool operator==(const FindingCases&) const = default;

 private:
  static constexpr unsigned Bit(WForceGroup group, WDiaphragmMode diaphragm) {
    return 1u << (2 * static_cast<unsigned>(group) + (diaphragm == WDiaphragmMode::Rigid ? 1 : 0));
  }
  unsigned bits_ = 0;
};

struct RunFinding {
  enum class Severity : int { Note, Warning, Failure };

  FindingCode code = {};
  Severity severity = Severity::Note;
  int level = 0;                   // from 1; 0: the whole building
  int line = -1, wall = -1;        // positions in the structure's lists
  std::vector<float> values = {};  // stored units
  FindingDetail detail = {};
  std::string subject = {};  // only for the text, where it replaces %1
  FindingCases cases = {};

  bool operator==(const RunFinding&) const = default;
  bool IsFailure() const { return severity == Severity::Failure; }
  bool IsAlike(const RunFinding& other) const;     // true if all but `cases` is equal
  bool IsSameKind(const RunFinding& other) const;  // true: same code, detail and subject
};

using RunFindings = std::vector<RunFinding>;

// Returns how many times a value exceeds its limit. If the limit is zero, returns a
// very large number that grows with the value.
float GetExcess(const RunFinding& finding);
bool HasFailure(const RunFindings& findings);
bool HasFinding(const RunFindings& findings, FindingCode code);
// Adds a finding, unless an earlier cycle has already added it.
void AddFinding(RunFindings& findings, RunFinding finding);
