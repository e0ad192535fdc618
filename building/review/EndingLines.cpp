// Upper shear walls without any below them on their line.
#include <algorithm>
#include <cmath>

#include "building/lateral/DesignSteps.h"
#include "building/lateral/StepFunctions.h"
#include "common/units/Tolerances.h"

namespace {

bool Resists(const LateralRun& run, int line, int level) {
  return std::ranges::max(run.results.At(line, level).sheathedLength) > DefaultTolerance;
}

float FindGreatestForce(const LateralRun& run, int line, int level) {
  float greatest = 0;
  for (const DesignRow row : DesignRows)
    for (const WDiaphragmMode diaphragm : Diaphragms)
      greatest = std::max(greatest, std::abs(run.results.At(line, level).force(row, diaphragm)));
  return greatest;
}

// The next lines on both sides, or the last one.
std::vector<int> FindTakingLines(const LateralRun& run, int ended, int level) {
  const float place = GetLineLocation(run, ended, level + 1);
  int low = -1, high = -1;
  for (const int line : run.GetLines(GetDirection(run.structure.lines[static_cast<size_t>(ended)].GetOrientation()))) {
    if (!Resists(run, line, level)) continue;
    const float location = GetLineLocation(run, line, level);
    int& next = location < place ? low : high;
    if (next < 0 || std::abs(location - place) < std::abs(GetLineLocation(run, next, level) - place)) next = line;
  }
  std::vector<int> lines{low, high};
  std::erase(lines, -1);
  return lines;
}

float FindGreatestStrut(const LateralRun& run, const std::vector<int>& lines, int level) {
  float greatest = 0;
  for (const DragStrutResult& strut : run.results.dragStruts)
    if (strut.level == level && std::ranges::count(lines, strut.line) > 0)
      for (const float force : strut.force) greatest = std::max(greatest, std::abs(force));
  return greatest;
}

}  // namespace

// As above a front of glass. All walls pass, as other lines bear the force: whoever builds the house must lead it
// there.
void TellOfEndingLines(LateralRun& run) {
  const float negligible = ToInternalForce(1, Imperial, Scale::Pound);
  for (int level = run.GetLevelCount() - 1; level >= 1; --level)
    for (int line = 0; line < std::ssize(run.structure.lines); ++line) {
      if (Resists(run, line, level) || !Resists(run, line, level + 1)) continue;
      const float force = FindGreatestForce(run, line, level + 1);
      const std::vector<int> taking = FindTakingLines(run, line, level);
      if (force < negligible || taking.empty()) continue;
      std::string names;
      for (const int each : taking)
        names += (names.empty() ? "" : " and ") + run.structure.lines[static_cast<size_t>(each)].name;
      run.Warn({.code = FindingCode::LineWithoutWalls,
                .level = level,
                .line = line,
                .values = {force, FindGreatestStrut(run, taking, level)},
                .subject = names});
    }
}
