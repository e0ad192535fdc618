#include "layoutapp/drawing/DesignStates.h"

#include <algorithm>

#include "building/capacity/DesignGroups.h"
#include "building/lateral/FindingCode.h"
#include "building/lines/LineQueries.h"

namespace {

DesignFailure GetFailure(const WallDesign& design) {
  return {.shear = design.shear == CheckStatus::Failed,
          .cladding = design.outOfPlane == CheckStatus::Failed || design.withdrawal == CheckStatus::Failed};
}

// True if a finding is a failure of this wall. A finding concerns one wall, all walls of a line on a level, or a whole
// storey. Findings without a load case are about loads or entries, not about the strength of walls.
bool Concerns(const RunFinding& finding, const WStructure& structure, int wall) {
  using enum FindingCode;
  if (finding.severity != RunFinding::Severity::Failure || finding.cases.IsEmpty()) return false;
  for (const FindingCode ofCapacity : {WallFailed, CladdingFailed, NailsPulled, WallUnchecked, GypsumShareExceeded})
    if (finding.code == ofCapacity) return false;  // the results of the wall's design already contain this failure
  if (finding.wall >= 0) return finding.wall == wall;
  return finding.level == structure.walls.GetAt(wall)->level &&
         (finding.line < 0 || finding.line == FindLineOfWall(structure.lines, wall));
}

// Canada: true if gypsum board resists more than its permitted share of the level's seismic
// force, so that all walls of the level fail.
bool HasTooMuchGypsum(const BuildingDesignResults& results, int wall, ShownCase which) {
  const WShearWall& model = *results.structure->walls.GetAt(wall);
  const auto& shares = results.storeys.at(static_cast<size_t>(model.level - 1)).gypsum(which.row, which.diaphragm);
  return IsSeismic(which.row) && shares.at(static_cast<size_t>(GetDirection(model.GetOrientation()))).exceeded;
}

template <class IsJudged>
DesignFailure FindFailure(const BuildingDesignResults& results, int wall, IsJudged&& isJudged) {
  if (!results.designed) return {};
  if (!results.structure->walls.GetAt(wall)->IsShearWall()) return GetFailure(results.walls[wall].cladding);
  DesignFailure found;
  for (const DesignRow row : DesignRows)
    for (const WDiaphragmMode diaphragm : Diaphragms) {
      if (!isJudged(row, diaphragm)) continue;
      if (const WallDesign* design = FindDesign(results, wall, {row, diaphragm})) found.Add(GetFailure(*design));
      found.shear |= HasTooMuchGypsum(results, wall, {row, diaphragm});
      for (const RunFinding& finding : results.findings)
        found.others |= finding.cases.Has(GetGroup(row), diaphragm) && Concerns(finding, *results.structure, wall);
    }
  // A check that could not be made counts as a failure.
  found.shear |= std::ranges::any_of(results.findings, [wall](const RunFinding& finding) {
    return finding.code == FindingCode::WallUnchecked && finding.wall == wall;
  });
  return found;
}

}  // namespace

DesignFailure FindDesignFailure(const BuildingDesignResults& results, int wall, std::optional<ShownCase> only) {
  return FindFailure(results, wall, [&](DesignRow row, WDiaphragmMode diaphragm) {
    return !only || (only->row == row && only->diaphragm == diaphragm);
  });
}

DesignFailure FindDesignFailure(const BuildingDesignResults& results, int wall, WForceGroup group) {
  return FindFailure(results, wall, [&](DesignRow row, WDiaphragmMode) { return GetGroup(row) == group; });
}

DesignFailure FindFailureInView(const DrawingInput& input, LoadDisplay::Group group, int wall, ShownCase shown) {
  return FindFailure(*input.results, wall, [&](DesignRow row, WDiaphragmMode diaphragm) {
    const bool ofKind = GetGroup(row) == GetGroup(shown.row) || input.Shows(group, LoadOption::Governing);
    return diaphragm == shown.diaphragm && (row == shown.row || (input.ShowsEitherSide(group) && ofKind));
  });
}

std::string MakeWallLabel(const DrawingInput& input, int wall, WallLabelParts parts, ShownCase shown) {
  const WShearWall& model = *input.content.structure.walls.GetAt(wall);
  std::string label = parts.name ? model.GetBaseName() : "";
  if (parts.standardWall) return model.standardWallName.empty() ? label : label + ":" + model.standardWallName;
  if (!parts.designGroup || !input.results || !input.results->designed) return label;
  const WallDesign* design = FindDesign(*input.results, wall, shown);
  return design ? label + GetDesignGroupLabel(*design) : label;
}
