#include "building/lateral/SheathedLength.h"

#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"

float GetBuiltLength(const WShearWall& wall, const WallPiece& piece, WForceGroup group, const PieceRules& rules) {
  return piece.length <= 0 || IsSegmentExcluded(wall, piece, group, rules) ? 0 : piece.length;
}

float GetEffectiveLength(const WShearWall& wall, const WallPiece& piece, WForceGroup group, const PieceRules& rules) {
  const float built = GetBuiltLength(wall, piece, group, rules);
  const float ratio = built > 0 ? GetResistingHeight(wall, piece, rules) / built : 0;
  return IsUSA() && wall.type == WallType::Perforated && ratio > 2 ? built * 2 / ratio : built;
}

float GetSheathedLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules, bool reduceNarrow) {
  if (!wall.IsShearWall()) return 0;
  if (wall.type == WallType::ForceTransfer) return wall.GetLength();
  if (AreBothSidesExcluded(wall, group, rules)) return 0;
  float length = 0;
  for (const WallPiece& piece : GetPieces(wall))
    length += reduceNarrow ? GetEffectiveLength(wall, piece, group, rules) : GetBuiltLength(wall, piece, group, rules);
  return length;
}

float GetBuiltLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  return GetSheathedLength(wall, group, rules, false);
}

float GetEffectiveLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  return GetSheathedLength(wall, group, rules, true);
}

float GetEffectiveLengthRatio(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  const float built = GetBuiltLength(wall, group, rules);
  return IsNearZero(built) ? 1 : GetEffectiveLength(wall, group, rules) / built;
}

float GetSlendernessFactor(const SheathingSide& side, float length, float height,
                           const LayoutDesignSettings& settings) {
  if (IsCanada() || settings.anyAspect || settings.designCode == LateralCode::UBC || length <= 0) return 1;
  const float ratio = height / length;
  // LTRP 4.3.3.4.1: the strength of slender segments is reduced less if forces are distributed by stiffness.
  const bool byStiffness = settings.DistributesByStiffness();
  const SheathingClass material = side.sheathing.GetDesignClass();
  if (material == SheathingClass::WoodPanel && ratio > 2) return byStiffness ? 1.25f - 0.125f * ratio : 2 / ratio;
  if (material == SheathingClass::Fibreboard && ratio > 1)
    return byStiffness ? 1.09f - 0.09f * ratio : 0.9f / ratio + 0.1f;
  return 1;
}

std::optional<CountedExtent> GetCountedExtent(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  const std::vector<WallPiece> pieces = GetPieces(wall);
  const int last = static_cast<int>(pieces.size()) - 1;
  if (wall.type == WallType::ForceTransfer) return CountedExtent{wall.GetStart(), wall.GetEnd(), 0, last};
  if (wall.type != WallType::Perforated) return {};
  std::optional<CountedExtent> extent;
  for (int index = 0; index <= last; ++index) {
    const WallPiece& piece = pieces[static_cast<size_t>(index)];
    if (IsSegmentExcluded(wall, piece, group, rules)) continue;
    if (!extent) extent = CountedExtent{piece.start, piece.end, index, index};
    extent->end = piece.end;
    extent->lastPiece = index;
  }
  return extent;
}

float GetPerforationFactor(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  if (IsCanada() || wall.type != WallType::Perforated || rules.settings.designCode == LateralCode::UBC) return 1;
  const std::optional<CountedExtent> extent = GetCountedExtent(wall, group, rules);
  if (!extent) return 1;
  const std::vector<WallPiece> pieces = GetPieces(wall);
  const float from = extent->start, to = extent->end, height = GetResistingHeight(wall, rules);
  float full = 0;
  for (int piece = extent->firstPiece; piece <= extent->lastPiece; ++piece) full += pieces[piece].length * height;
  const float open = wall.GetPerforationOpeningArea(from, to);
  return std::min(1.0f, (to - from) * height / (3 * open + full));
}
