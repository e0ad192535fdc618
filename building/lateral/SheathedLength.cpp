#include "building/lateral/SheathedLength.h"

#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"

float GetCountedLength(const WShearWall& wall, float length, WForceGroup group, const PieceRules& rules,
                       bool reduceNarrow) {
  if (length <= 0 || IsSegmentExcluded(wall, length, group, rules)) return 0;
  const float ratio = wall.GetHeight(WHeightOf::Lower) / length;
  return reduceNarrow && wall.type == WallType::Perforated && ratio > 2 ? length * 2 / ratio : length;
}

float GetSheathedLength(const WShearWall& wall, WForceGroup group, const PieceRules& rules, bool reduceNarrow) {
  if (!wall.IsShearWall()) return 0;
  if (wall.type == WallType::ForceTransfer) return wall.GetSpan();
  if (AreBothSidesExcluded(wall, group, rules)) return 0;
  float length = 0;
  for (const WallPiece& piece : GetPieces(wall))
    length += GetCountedLength(wall, piece.length, group, rules, reduceNarrow);
  return length;
}

float GetEffectiveLengthRatio(const WShearWall& wall, WForceGroup group, const PieceRules& rules) {
  const float whole = GetSheathedLength(wall, group, rules);
  return IsNearZero(whole) ? 1 : GetSheathedLength(wall, group, rules, true) / whole;
}

float GetSlendernessFactor(const SheathingSide& side, float length, float height,
                           const LayoutDesignSettings& settings) {
  if (IsCanada() || settings.anyAspect || settings.designCode == LateralCode::UBC || length <= 0) return 1;
  const float ratio = height / length;
  const bool byStiffness = settings.DistributesByStiffness();  // else the code takes more off, LTRP 4.3.3.4.1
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
    if (IsSegmentExcluded(wall, piece.length, group, rules)) continue;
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
  const float from = extent->start, to = extent->end, height = wall.GetHeight(WHeightOf::Lower);
  float full = 0;
  for (int piece = extent->firstPiece; piece <= extent->lastPiece; ++piece) full += pieces[piece].length * height;
  const float open = wall.GetPerforationOpeningArea(from, to);
  return std::min(1.0f, (to - from) * height / (3 * open + full));
}
