#include "building/walls/PieceLimits.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

using enum SheathingMaterial;

constexpr float NarrowRatio = 3.5f, WideRatio = 2;

// True if the ratio of height to length exceeds `ratio`. Rounded coordinates
// don't make a segment fail that just meets it.
bool IsSlenderer(float height, float length, float ratio) {
  constexpr float rounding = 1e-4f;
  return height > ratio * length * (1 + rounding);
}

bool IsFibreboard(const SheathingSide& side) {
  return side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
}
bool IsGypsumOrBare(const SheathingSide& side) {
  return !side.HasSheathing() || side.sheathing.GetDesignClass() == SheathingClass::Gypsum;
}

float GetPanelRatio(const SheathingSide& side, const LayoutDesignSettings& settings, bool seismic, int category,
                    bool besideNarrow) {
  if (settings.designCode == LateralCode::UBC) return seismic && category == 5 ? WideRatio : NarrowRatio;
  if (settings.designCode != LateralCode::US) return NarrowRatio;
  // LTRP table 4.3.4: narrow segments resist forces only if their panels are blocked.
  if (!settings.allowNarrow || (!side.fastening.blocked && !besideNarrow)) return WideRatio;
  return NarrowRatio;
}

float GetLumberRatio(const SheathingSide& side, const LayoutDesignSettings& settings, bool seismic, int category) {
  const SheathingMaterial material = side.sheathing.material;
  if (settings.designCode == LateralCode::US) return material == DoubleDiagonalLumber ? NarrowRatio : WideRatio;
  if (settings.designCode != LateralCode::UBC) return NarrowRatio;
  const bool worst = seismic && category == 5;
  if (material == DiagonalLumber) return worst ? 1 : WideRatio;
  return material == DoubleDiagonalLumber && worst ? WideRatio : NarrowRatio;
}

}  // namespace

static bool ResistsAsWhole(const WShearWall& wall) {
  return wall.type == WallType::Perforated || wall.type == WallType::ForceTransfer;
}

float GetResistingHeight(const WShearWall& wall, const PieceRules& rules) {
  float rise = 0;
  if (rules.getRise && ResistsAsWhole(wall)) {
    rise = rules.getRise(wall, wall.GetStart(), wall.GetEnd());
  } else if (rules.getRise) {
    for (const WallPiece& piece : GetPieces(wall)) rise = std::max(rise, rules.getRise(wall, piece.start, piece.end));
  }
  return wall.GetHeight(WHeightOf::Lower) + rise;
}

float GetResistingHeight(const WShearWall& wall, const WallPiece& piece, const PieceRules& rules) {
  if (ResistsAsWhole(wall)) return GetResistingHeight(wall, rules);
  return wall.GetHeight(WHeightOf::Lower) + (rules.getRise ? rules.getRise(wall, piece.start, piece.end) : 0);
}

float GetMaxAspectRatio(const WShearWall& wall, int side, WForceGroup group, const PieceRules& rules,
                        bool besideNarrow) {
  const LayoutDesignSettings& settings = rules.settings;
  if (settings.anyAspect) return 10000;
  const SheathingSide& own = wall.sides.at(side);
  if (IsCanada()) {
    const bool unblocked = std::any_of(wall.sides.begin(), wall.sides.end(), [](const SheathingSide& each) {
      return each.sheathing.IsWoodPanel() && !each.fastening.blocked;
    });
    return unblocked ? WideRatio : NarrowRatio;
  }
  const bool seismic = group != WForceGroup::Wind;
  // True if materials other than wood panels get the greatest aspect ratio of wood panels.
  const bool follows = besideNarrow || (seismic && settings.woodOnlySeismic);
  const bool aroundOpenings = wall.type == WallType::ForceTransfer && !wall.openings.empty();
  const float gypsum = own.fastening.blocked ? WideRatio : 1.5f;
  switch (own.sheathing.GetDesignClass()) {
    case SheathingClass::WoodPanel: return GetPanelRatio(own, settings, seismic, rules.seismicCategory, besideNarrow);
    case SheathingClass::Gypsum: {
      const bool byCapacity = settings.distribution == ForceSharing::ByCapacity;
      const bool free = own.sheathing.IsPlaster()
                            ? byCapacity
                            : !seismic && wall.IsPanelWithGypsum(ActsAsWoodPanel(own, group, rules));
      return aroundOpenings || follows || free ? NarrowRatio : gypsum;
    }
    case SheathingClass::Lumber:
      return aroundOpenings || follows ? NarrowRatio : GetLumberRatio(own, settings, seismic, rules.seismicCategory);
    case SheathingClass::Fibreboard: {
      if (settings.designCode == LateralCode::UBC) return 1.5f;
      const bool free = seismic ? settings.woodOnlySeismic : besideNarrow;
      return free || settings.allowNarrow ? NarrowRatio : 1;
    }
    case SheathingClass::None: break;
  }
  return NarrowRatio;
}

bool ActsAsWoodPanel(const SheathingSide& side, WForceGroup group, const PieceRules& rules) {
  if (side.IsBlockedWoodPanel()) return true;
  if (IsCanada() || !IsFibreboard(side) || !rules.settings.allowNarrow) return false;
  return group == WForceGroup::Wind ||
         (!rules.settings.woodOnlySeismic && !IsLimitedByCategory(side.sheathing, rules.seismicCategory));
}

bool IsLimitedByCategory(const ISheathing& sheathing, int category) {
  switch (sheathing.GetDesignClass()) {
    case SheathingClass::Fibreboard: return category > 2;
    case SheathingClass::Gypsum: return category > 3;
    case SheathingClass::Lumber: {
      const bool diagonal = sheathing.orientation == SheathingOrientation::Diagonal ||
                            sheathing.orientation == SheathingOrientation::DoubleDiagonal;
      const bool straight = sheathing.orientation == SheathingOrientation::Horizontal ||
                            sheathing.orientation == SheathingOrientation::Vertical;
      return (diagonal && category >= 4) || (straight && category >= 3);
    }
    default: return false;
  }
}

bool HasNarrowPiece(const WShearWall& wall, const PieceRules& rules) {
  const auto has = [&](const WShearWall& each) {
    const bool structural = std::any_of(each.sides.begin(), each.sides.end(), [](const SheathingSide& side) {
      return side.sheathing.material == StructuralI || side.sheathing.material == StructuralSheathing;
    });
    const bool fibreboard = std::any_of(each.sides.begin(), each.sides.end(), IsFibreboard);
    const float from = !structural && fibreboard ? 1 : WideRatio;
    const std::vector<WallPiece> pieces = GetPieces(each);
    return std::any_of(pieces.begin(), pieces.end(), [&](const WallPiece& piece) {
      const float height = GetResistingHeight(each, piece, rules);
      return IsSlenderer(height, piece.length, from) && !IsSlenderer(height, piece.length, NarrowRatio);
    });
  };
  if (!rules.settings.sameMaterials) return has(wall);
  return std::any_of(rules.lineWalls.begin(), rules.lineWalls.end(),
                     [&](const WShearWall* each) { return has(*each); });
}

namespace {

// Returns the least length of a braced wall by the prescriptive rules, in metres.
float GetLeastBracedLength(const WShearWall& wall, const PieceRules& rules, float height) {
  const float shortest = wall.bracing.state != 0 ? 0.6f : 0.75f;
  const bool gypsum = wall.sides[0].sheathing.GetDesignClass() == SheathingClass::Gypsum;
  const bool innerGypsum = wall.sides[1].sheathing.GetDesignClass() == SheathingClass::Gypsum;
  const bool bothGypsum = gypsum && innerGypsum;
  const bool gypsumAlone = !bothGypsum && ((gypsum && !wall.sides[1].sheathing.IsWoodPanel()) ||
                                           (innerGypsum && !wall.sides[0].sheathing.IsWoodPanel()));
  if (rules.bracingOption == 1) return bothGypsum || gypsumAlone ? 1.2f : shortest;
  if (bothGypsum) return 1.2f;
  if (gypsumAlone) return 2.4f;
  const float byHeight = (height > 0 ? height : rules.storeyHeight) / 3500;
  return shortest > byHeight ? shortest : std::min(byHeight, 1.2f);
}

}  // namespace

bool IsSideSegmentExcluded(const WShearWall& wall, int side, float length, WForceGroup group, const PieceRules& rules,
                           float height, bool besideNarrow) {
  if (wall.IsProprietary()) return false;
  if (length <= 0) return true;
  if (IsForBracedWalls()) {
    const float least = ToInternalLength(GetLeastBracedLength(wall, rules, height), Metric, Scale::Metre);
    return length < least && !AreEqual(length, least);
  }
  if (rules.settings.anyAspect) return false;
  if (height < 0) height = GetResistingHeight(wall, rules);
  return IsSlenderer(height, length, GetMaxAspectRatio(wall, side, group, rules, besideNarrow));
}

bool IsSegmentExcluded(const WShearWall& wall, float length, WForceGroup group, const PieceRules& rules, float height) {
  if (wall.IsProprietary()) return false;
  if (length <= 0) return true;
  const bool besideNarrow = wall.type == WallType::Segmented && rules.settings.ignoreBesideNarrow;
  int sheathed = 0, excluded = 0;
  for (int side : {0, 1}) {
    if (!wall.sides[side].HasSheathing()) continue;
    ++sheathed;
    if (IsSideSegmentExcluded(wall, side, length, group, rules, height, besideNarrow)) return true;
    if (IsSideSegmentExcluded(wall, side, length, group, rules, height)) ++excluded;
  }
  return sheathed > 0 && excluded == sheathed;
}

bool IsSegmentExcluded(const WShearWall& wall, const WallPiece& piece, WForceGroup group, const PieceRules& rules) {
  // The least length of braced walls depends on the height of the storey.
  return IsSegmentExcluded(wall, piece.length, group, rules,
                           IsForBracedWalls() ? -1 : GetResistingHeight(wall, piece, rules));
}

bool AreAllSegmentsExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  const std::vector<WallPiece> pieces = GetPieces(wall);
  return std::all_of(pieces.begin(), pieces.end(),
                     [&](const WallPiece& piece) { return IsSegmentExcluded(wall, piece, group, rules); });
}

std::optional<SideExclusion> IsSideExcluded(const WShearWall& wall, int sideIndex, WForceGroup group, int piece,
                                            const PieceRules& rules) {
  const SheathingSide &side = wall.sides.at(sideIndex), &other = wall.sides.at(1 - sideIndex);
  const LayoutDesignSettings& settings = rules.settings;
  const bool seismic = group != WForceGroup::Wind;
  if (wall.IsProprietary()) return {};
  if (!side.HasSheathing()) return SideExclusion::NotGiven;
  const auto hasNoPanel = [](const SheathingSide& each) {
    return IsGypsumOrBare(each) || each.sheathing.GetDesignClass() == SheathingClass::Lumber;
  };
  if (IsUSA() && settings.ignoreWithoutWood && hasNoPanel(side) && hasNoPanel(other)) return SideExclusion::NotGiven;
  if (side.sheathing.IsPlaster() && settings.distribution == ForceSharing::ByCapacity) return SideExclusion::NotGiven;
  const bool counts = ActsAsWoodPanel(side, group, rules);
  if (wall.type == WallType::ForceTransfer && !wall.openings.empty() && !counts && !IsFibreboard(side))
    return SideExclusion::NotGiven;
  // O86 11.8.8: gypsum board resists forces in walls of up to 3.6 m, also if the other side has wood panels.
  const float highest = ToInternalLength(3.6f, Metric, Scale::Metre) + GetPlanResolution();
  if (IsCanada() && side.sheathing.GetDesignClass() == SheathingClass::Gypsum &&
      GetResistingHeight(wall, rules) > highest)
    return SideExclusion::GypsumTooHigh;
  if (counts) return {};
  if (!seismic && IsCanada() && settings.woodOnlyWind && !side.sheathing.IsWoodPanel())
    return SideExclusion::MaterialNotCounted;
  if (seismic && settings.woodOnlySeismic && !side.sheathing.IsWoodPanel()) return SideExclusion::MaterialNotCounted;
  if (seismic && IsUSA() && IsLimitedByCategory(side.sheathing, rules.seismicCategory))
    return SideExclusion::SeismicCategory;
  if (rules.gypsumLimit && side.sheathing.GetDesignClass() == SheathingClass::Gypsum) return rules.gypsumLimit;
  if (!IsUSA() || !settings.ignoreBesideNarrow || wall.type != WallType::Segmented) return {};
  bool excluded;
  if (piece == AnyPiece) {  // materials other than wood panels don't resist forces next to narrow wood panels
    excluded = ActsAsWoodPanel(other, group, rules) && HasNarrowPiece(wall, rules);
  } else if (piece == AllPieces) {
    excluded = AreAllSegmentsExcluded(wall, group, rules);
  } else {
    const WallPiece own = GetPieces(wall).at(piece);
    excluded = IsSideSegmentExcluded(wall, sideIndex, own.length, group, rules, GetResistingHeight(wall, own, rules));
  }
  return excluded ? std::optional(SideExclusion::AspectRatio) : std::nullopt;
}

bool AreBothSidesExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  return IsSideExcluded(wall, 0, group, AllPieces, rules) && IsSideExcluded(wall, 1, group, AllPieces, rules);
}
