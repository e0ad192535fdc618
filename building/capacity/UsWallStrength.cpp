#include "building/capacity/UsWallStrength.h"

#include <algorithm>
#include <cmath>

#include "building/capacity/UnitShears.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// SDPWS 4.3.3: framing lighter than 0.50. Where the species is not known, the lightest.
float GetSpeciesFactor(const WShearWall& wall, const SheathingSide& side) {
  const bool nailedToWood = side.sheathing.GetDesignClass() == SheathingClass::WoodPanel ||
                            side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
  constexpr float lightest = 0.31f;
  const float gravity = wall.studModel.GetSpecies() ? wall.studModel.GetSpecies()->specificGravity : lightest;
  return nailedToWood ? std::min(1.0f, 0.5f + gravity) : 1;
}

// SDPWS table 4.3.3.2.
float GetUnblockedFactor(const SheathingSide& side, float studSpacing) {
  if (side.fastening.blocked || side.sheathing.GetDesignClass() != SheathingClass::WoodPanel) return 1;
  constexpr float narrow[] = {1, 0.8f, 0.64f, 0.5f}, wide[] = {0.8f, 0.6f, 0.52f, 0.4f};
  const size_t column = studSpacing <= 12.01f ? 0 : studSpacing <= 16.01f ? 1 : studSpacing <= 20.01f ? 2 : 3;
  return (side.fastening.fieldSpacing <= 6 + DefaultTolerance ? narrow : wide)[column];
}

// SDPWS 4.3.4: pieces more than twice as high as long.
float GetAspectFactor(const WShearWall& wall, float length) {
  const float ratio = wall.GetHeight(WHeightOf::Lower) / length;
  return ratio > 2 + DefaultTolerance ? 2 / ratio : 1;
}

SideRule FindRule(const BySide<SheathingSide>& sides, bool alike, WForceGroup group) {
  const auto is = [&](int side, SheathingClass which) { return sides[side].sheathing.GetDesignClass() == which; };
  if (!sides[0].HasSheathing() || !sides[1].HasSheathing()) return SideRule::Larger;
  if (alike) return SideRule::Sum;
  const auto woodWithGypsum = [&](int wood) {
    return (is(wood, SheathingClass::WoodPanel) || is(wood, SheathingClass::Fibreboard)) &&
           is(1 - wood, SheathingClass::Gypsum);
  };
  if (group == WForceGroup::Wind && (woodWithGypsum(0) || woodWithGypsum(1))) return SideRule::Sum;
  return SideRule::LargerOrTwiceSmaller;
}
}  // namespace

WallStrength GetPieceStrength(const WShearWall& wall, const WallConstruction& construction, int piece,
                              WForceGroup group, const PieceRules& rules) {
  WallStrength strength;
  const float length = GetPieces(wall).at(static_cast<size_t>(piece)).length;
  for (int index : {0, 1}) {
    const SheathingSide& side = construction.sides[index];
    SideDesign& design = strength.sides[index];
    design.excluded = IsSideExcluded(wall, index, group, piece, rules);
    if (!side.HasSheathing() || design.excluded) continue;
    SheathingSide nailed = side;  // panels with loose edges count as nailed at 6 in
    if (!side.fastening.blocked && side.sheathing.GetDesignClass() == SheathingClass::WoodPanel)
      nailed.fastening.edgeSpacing = std::max(side.fastening.edgeSpacing, 6.0f);
    const std::optional<PublishedShear> published = FindUsUnitShear(nailed, construction.studSpacing);
    design.noPublishedValue = !published;
    if (!published) continue;
    design.notes = published->notes;
    design.tableValue = (group == WForceGroup::Seismic ? published->seismic : published->wind) / 12;
    design.speciesFactor = GetSpeciesFactor(wall, side);
    design.unblockedFactor = GetUnblockedFactor(side, construction.studSpacing);
    design.aspectFactor = GetAspectFactor(wall, length);
    design.capacity = design.tableValue * design.speciesFactor * design.unblockedFactor * design.aspectFactor *
                      rules.settings.capacityFactor[group];
  }
  const float a = strength.sides[0].capacity, b = strength.sides[1].capacity;
  strength.rule = FindRule(construction.sides, construction.sides[0] == construction.sides[1], group);
  switch (strength.rule) {
    case SideRule::Sum: strength.capacity = a + b; break;
    case SideRule::Larger: strength.capacity = std::max(a, b); break;
    default: strength.capacity = std::max({a, b, 2 * std::min(a, b)});
  }
  return strength;
}
