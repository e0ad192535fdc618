#include "building/design/LightenWalls.h"

#include <algorithm>
#include <ranges>

#include "building/design/CommonCheck.h"
#include "common/units/Tolerances.h"

namespace {
bool HasThickerPanel(const WallConstruction& a, const WallConstruction& b) {
  const auto isThicker = [](const SheathingSide& one, const SheathingSide& other) {
    return one.sheathing.thickness > other.sheathing.thickness + DefaultTolerance;
  };
  return isThicker(a.sides[0], b.sides[0]) || isThicker(a.sides[1], b.sides[1]);
}

// Canada: removes the hold-downs that the design has added to those that the user entered. They may not be
// needed any more, since other walls may have taken over the forces. The last cycle adds those that are still
// needed. Returns true if any were removed.
bool SpareHolddowns(LateralRun& run, const std::vector<DesignPlace>& places) {
  const auto getDrawn = [&](const DesignPlace& place) {
    return run.structure.walls.GetAt(place.wall)->holddownArrangement;
  };
  const HolddownArrangement drawn = std::ranges::min(places | std::views::transform(getDrawn));
  if (!run.canada || At(run, places.front()).construction.holddownArrangement >= drawn) return false;
  for (const DesignPlace& place : places) At(run, place).construction.holddownArrangement = drawn;
  return true;
}

// Gives walls that are built alike the lightest construction that passes all checks. Thicker panels than the present
// ones are used only if nothing else passes. Returns false if nothing changed. Nothing changes if the user entered
// different values for these walls: a common construction would replace some of these values.
bool Lighten(LateralRun& run, const std::vector<DesignPlace>& places) {
  const WallConstruction now = At(run, places.front()).construction, entered = GetEntered(run, places, now);
  const auto isDrawnSo = [&](const DesignPlace& place) {
    const WShearWall& wall = *run.structure.walls.GetAt(place.wall);
    return wall.sides == entered.sides && wall.spacing == entered.studSpacing;
  };
  const auto isLoaded = [&](const DesignPlace& place) { return At(run, place).parts != DesignParts::None; };
  if (!IsOpen(entered) || !std::ranges::all_of(places, isDrawnSo) || std::ranges::none_of(places, isLoaded))
    return false;
  CommonCheck check(run, places);
  const auto find = [&](const WallConstruction& open) -> std::optional<WallConstruction> {
    bool passes = false;
    const auto judge = [&](const WallConstruction& next) {
      const ConstructionVerdict verdict = check.Judge(next, 1);
      passes |= verdict.passes;
      return verdict;
    };
    const std::optional<WallConstruction> found = SearchConstruction(judge, open, run.Settings());
    return passes ? found : std::nullopt;
  };
  std::optional<WallConstruction> found = find(entered);
  if (found && HasThickerPanel(*found, now))
    if (const auto kept = find(KeepPanels(entered, now))) found = kept;
  if (!found || (found->sides == now.sides && AreEqual(found->studSpacing, now.studSpacing))) return false;
  BuildAlike(run, places, *found);
  return true;
}
}  // namespace

bool LightenWalls(LateralRun& run) {
  bool changed = false;
  for (const std::vector<DesignPlace>& places : GetDesignsBuiltAlike(run)) {
    changed |= SpareHolddowns(run, places);
    changed |= Lighten(run, places);
  }
  return changed;
}
