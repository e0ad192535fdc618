// Flexible diaphragms: shear lines get the loads on faces like the supports of simple
// beams, and hand them down to the storey below.
#include <algorithm>
#include <cmath>
#include <limits>

#include "building/forces/ForceSteps.h"
#include "building/forces/LineForces.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/SplitOverSupports.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;

// Returns the face that is on the windward side when a load pushes towards `side`.
WFaceIndex GetWindwardFace(int direction, WWindSide side) {
  if (side == WWindSide::Side1) return direction == 0 ? WFaceIndex::South : WFaceIndex::West;
  return direction == 0 ? WFaceIndex::North : WFaceIndex::East;
}

}  // namespace

// Warns if loads act far beyond the outermost lines. Fails if there is only one line under a flexible diaphragm, which
// can't transfer the moment of these loads to the perpendicular walls.
void CheckReach(LateralRun& run, int level, int direction, WForceGroup group, WDiaphragmMode diaphragm) {
  const std::vector<int> lines = FindResistingLines(run, direction, level, group);
  if (lines.empty()) return;
  float beyond = 0;
  for (WFaceIndex face : GetFaces(direction))
    for (const WLoad* load : run.loads.GetFace(level, face).all)
      if (IsLateral(load->GetLoadType()))
        beyond = std::max({beyond, run.GetLocation(lines.front(), level) - load->GetStart(),
                           load->GetEnd() - run.GetLocation(lines.back(), level)});
  if (beyond <= GetUsualReach()) return;
  if (lines.size() == 1 && diaphragm == Flexible)
    return run.Fail({.code = FindingCode::ForcesNotBalanced,
                     .level = level,
                     .line = lines.front(),
                     .values = {beyond},
                     .cases = {group, diaphragm}});
  const auto known = std::ranges::find_if(run.results.findings, [&](const RunFinding& finding) {
    return finding.code == FindingCode::LineBeyondFace && finding.level == level;
  });
  if (known == run.results.findings.end())
    return run.Warn(
        {.code = FindingCode::LineBeyondFace, .level = level, .values = {beyond}, .cases = {group, diaphragm}});
  known->cases.Add({group, diaphragm});
  known->values = {std::max(beyond, known->values.front())};
}

float GetUsualReach() {
  // Floors may reach up to 6 ft beyond the last shear line without a warning; the rest is for rounding.
  constexpr float feet = 6.001f;
  return ToInternalLength(feet, Imperial, Scale::Foot);
}

// Turns the force of a line that ends above this storey into a load on the storey's face.
void CarryLoadsFromAbove(LateralRun& run, int level) {
  if (level >= run.GetLevelCount()) return;
  for (auto& face : run.loads.faces[level - 1]) {
    for (int i = face.all.GetSize() - 1; i >= 0; --i)
      if (face.all.GetAt(i)->GetSourceKind() == WLoadSource::LineAbove) face.all.DeleteAt(i);
  }
  for (int direction : {0, 1}) {
    for (int line : run.GetLines(direction)) {
      for (const LateralLoadCase& which : GetCases(run, direction, Flexible)) {
        if (Resists(run, line, level, which.GetGroup())) continue;
        const WLoad* above = FindCaseForce(run.loads.lines[line].forces, level + 1, which, WLoadStage::Accumulated);
        if (!above) continue;
        const WFaceIndex faceIndex = GetWindwardFace(direction, which.side);
        const WFace& face = run.structure.GetStorey(level).faces[static_cast<size_t>(faceIndex)];
        WLoad& carried = *run.loads.GetFace(level, faceIndex).all.AddCopy(*above);
        carried.SetForceKind(WForceKind::Intensity);
        carried.SetExtentKind(WExtentKind::BuildingFace);
        carried.SetSourceKind(WLoadSource::LineAbove);
        carried.SetStage(WLoadStage::Given);
        carried.SetLevel(level);
        carried.SetFace(faceIndex);
        carried.SetWindSide(WWindSide::Side1);
        carried.SetLineOrientation(GetLineOrientation(1 - direction));
        carried.SetConstant(face.GetConstant());
        carried.SetStart(run.GetLocation(line, level + 1));
        carried.SetEnd(carried.GetStart());
        carried.Scale(1 / GetLoadFactor(run.Settings(), which.GetGroup()) / GetRedundancy(run, which));
      }
    }
  }
}

namespace {
// Adds the leverage of an upper storey that projects beyond the outermost line below, like an overhanging house front.
// Its force at the tip increases the force on that line, but only as far as the forces on the next lines can balance
// the leverage. The next lines keep their whole force, since continuous chords of the diaphragm don't relieve them.
// Lines that are close together count as one.
void AddLeverageFromAbove(const LateralRun& run, int level, int direction, const LateralLoadCase& which,
                          const std::vector<int>& lines, const std::vector<float>& locations,
                          std::vector<double>& sums) {
  if (level >= run.GetLevelCount()) return;
  const float factor = GetLoadFactor(run.Settings(), which.GetGroup()) * GetRedundancy(run, which);
  const auto getFromAbove = [&](int line) {
    return GetCaseForce(run.loads.lines[line].forces, level + 1, which, WLoadStage::Accumulated) / factor;
  };
  for (int line : run.GetLines(direction)) {
    const float tip = run.GetLocation(line, level + 1);
    const bool isLow = tip < locations.front();
    if (Resists(run, line, level, which.GetGroup()) || (!isLow && tip <= locations.back())) continue;
    const size_t count = lines.size(), last = isLow ? 0 : count - 1;
    double moment = getFromAbove(line) * std::abs(tip - locations[last]);
    for (size_t i = 1; i < count; ++i) {
      const size_t next = isLow ? i : count - 1 - i;
      const double arm = std::abs(locations[next] - locations[last]);
      if (arm <= GetUsualReach()) continue;
      const double borne = sums[next] + getFromAbove(lines[next]);
      const double levered = std::clamp(moment / arm, std::min(borne, 0.0), std::max(borne, 0.0));
      sums[last] += levered;
      moment -= levered * arm;
    }
  }
}

// Distributes the face loads of one direction and force group: one force for each load case and line.
void SplitFaceLoads(LateralRun& run, int level, int direction, WForceGroup group) {
  const std::vector<int> lines = FindResistingLines(run, direction, level, group);
  std::vector<float> locations;
  for (int line : lines) locations.push_back(run.GetLocation(line, level));
  std::vector<LateralLoadCase> cases = GetCases(run, direction, Flexible);
  std::erase_if(cases, [&](const LateralLoadCase& which) { return which.GetGroup() != group; });
  std::vector<std::vector<double>> sums(cases.size(), std::vector<double>(lines.size()));
  float lost = 0;
  bool split = false;
  for (WFaceIndex face : GetFaces(direction)) {
    for (const WLoad* load : run.loads.GetFace(level, face).all) {
      if (load->GetLoadType() != GetLoadType(group) || load->GetStage() != WLoadStage::Assembled ||
          !ActsOn(*load, Flexible))
        continue;
      if (lines.empty()) {
        lost = std::max(lost, std::abs(load->GetTotal()));
        continue;
      }
      split = true;
      const std::vector<double> reactions = SplitOverSupports(*load, locations);
      for (size_t i = 0; i < cases.size(); ++i)
        if (BelongsTo(*load, cases[i]))
          for (size_t k = 0; k < lines.size(); ++k) sums[i][k] += reactions[k];
    }
  }
  if (lost > DefaultTolerance) TellLostForceOfLevel(run, level, direction, lost, {group, Flexible});
  if (split) CheckReach(run, level, direction, group, Flexible);
  const float factor = GetLoadFactor(run.Settings(), group);
  for (size_t i = 0; i < cases.size() && !lines.empty(); ++i)
    AddLeverageFromAbove(run, level, direction, cases[i], lines, locations, sums[i]);
  for (size_t i = 0; i < cases.size(); ++i)
    for (size_t k = 0; k < lines.size(); ++k)
      AddLineForce(run, lines[k], level, cases[i], WLoadStage::Given, sums[i][k] * factor);
}
}  // namespace

void SplitFaceLoadsOverShearLines(LateralRun& run, int level) {
  for (int direction : {0, 1}) {
    for (int line : run.GetLines(direction)) DeleteLineForces(run, line, level, Flexible, WLoadStage::Given);
    for (WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) SplitFaceLoads(run, level, direction, group);
  }
}

// Adds up the forces on each line. Forces that the user entered on a line stay on it only under flexible diaphragms.
// The analysis of a rigid diaphragm distributes them like other loads.
void AssembleAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int direction : {0, 1}) {
    for (int line : run.GetLines(direction)) {
      DeleteLineForces(run, line, level, diaphragm, WLoadStage::Assembled);
      const WLoadArray& forces = run.loads.lines[line].forces;
      for (const LateralLoadCase& which : GetCases(run, direction, diaphragm)) {
        double sum = GetCaseForce(forces, level, which, WLoadStage::Given);
        for (const WLoad* load : forces)
          if (diaphragm == Flexible && load->GetOrigin() != WLoadOrigin::Copy && load->GetLevel() == level &&
              load->GetForceKind() == WForceKind::LineForce && ActsIn(*load, which))
            sum += load->GetMagnitude(WLoadEnd::Start);
        AddLineForce(run, line, level, which, WLoadStage::Assembled, sum);
      }
    }
  }
}

// Adds the line's force from the storey above, and multiplies each seismic force once by the redundancy factor. Under
// rigid diaphragms nothing is added, since their analysis has distributed the forces from above.
void AssembleCarriedAccumulatedLoads(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int direction : {0, 1}) {
    for (int line : run.GetLines(direction)) {
      DeleteLineForces(run, line, level, diaphragm, WLoadStage::Accumulated);
      const WLoadArray& forces = run.loads.lines[line].forces;
      for (const LateralLoadCase& which : GetCases(run, direction, diaphragm)) {
        const float redundancy = GetRedundancy(run, which);
        double sum = GetCaseForce(forces, level, which, WLoadStage::Assembled) * redundancy;
        const bool continues = diaphragm == Flexible && Resists(run, line, level, which.GetGroup());
        if (continues) sum += GetCaseForce(forces, level + 1, which, WLoadStage::Accumulated);
        AddLineForce(run, line, level, which, WLoadStage::Accumulated, sum);
      }
    }
  }
}
