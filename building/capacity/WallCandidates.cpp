#include "building/capacity/WallCandidates.h"

#include <algorithm>

#include "building/capacity/PanelTables.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "common/edition/Program.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"

namespace {
std::vector<float> ToVector(std::span<const float> values) {
  return {values.begin(), values.end()};
}

bool MayBraceSpan(const SheathingSide& side, float studSpacing) {
  if (side.fastening.blocked || side.sheathing.thickness <= 0) return true;
  const bool thin = side.sheathing.thickness < 9.6f, closeField = side.fastening.fieldSpacing <= 150;
  const float diameter = GetFastenerDiameter(side.fastening);
  if (studSpacing < 400) return true;
  if (studSpacing < 500) return !(thin && diameter < 2.84f && !closeField);
  if (closeField) return !(thin && diameter < 3.25f);
  return side.sheathing.thickness >= 15 && diameter >= 3.66f;
}
// Braced walls of small Canadian houses: true if a nail of this size is too short for panels thicker than 9.5 mm.
bool IsShortForBraces(FastenerKind kind, int size) {
  switch (kind) {
    case FastenerKind::CommonNail: return size == 6 || size == 8;
    case FastenerKind::SpiralNail: return size == 6 || size == 10;
    case FastenerKind::RingNail: return size == 4 || size == 6 || size == 10;
    case FastenerKind::PowerDrivenNail: return size == 6 || size == 8 || size == 9;
    default: return false;
  }
}
}  // namespace

namespace {
// True if the user has entered the dimensions of a nail instead of choosing a size from the list. For power-driven
// nails this takes both length and diameter. If the user has entered only one of these, the design chooses a nail from
// the list that has it.
bool IsTyped(const INailing& nailing) {
  return nailing.customLength > 0 && (nailing.kind != FastenerKind::PowerDrivenNail || nailing.customDiameter > 0);
}
bool IsMade(const INailing& nailing, int size) {
  if (IsUSA() || nailing.kind != FastenerKind::PowerDrivenNail) return true;
  const float length = GetLengthOfFastenerRow(size);
  if (nailing.customLength > 0 && !AreEqual(length, nailing.customLength)) return false;
  if (nailing.customDiameter <= 0) return true;
  const auto hasDiameter = [&](const std::vector<float>& diameters) {
    return std::ranges::any_of(diameters, [&](float each) { return AreEqual(each, nailing.customDiameter); });
  };
  // If no list has this diameter, the user has entered it. Then it may be combined with any length.
  return hasDiameter(GetFastenerDiameters(nailing.kind, length)) || !hasDiameter(GetFastenerDiameters(nailing.kind));
}
}  // namespace

OpenValues::OpenValues(const SheathingSide& side)
    : thickness(side.sheathing.thickness <= 0),
      fastener(side.fastening.size <= INailing::UnknownSize && !IsTyped(side.fastening)),
      edgeSpacing(side.fastening.edgeSpacing <= 0),
      fieldSpacing(side.fastening.fieldSpacing <= 0) {}

std::vector<float> GetThicknessCandidates(const SheathingSide& side) {
  std::vector<float> found;
  if (!side.HasSheathing()) return found;
  const ISheathing& sheathing = side.sheathing;
  const bool marked = IsCanada() && sheathing.material == SheathingMaterial::Osb && sheathing.panelMark > 0 &&
                      sheathing.panelMark < std::ssize(GetPanelMarks());
  if (marked) return GetPanelMarks()[static_cast<size_t>(sheathing.panelMark)].thicknesses;
  const std::span<const float> standard = GetStandardThicknesses();
  const bool anyFastener = OpenValues(side).fastener;
  for (int row = 0; row < std::ssize(standard); ++row) {
    if (IsForBracedWalls() && standard[static_cast<size_t>(row)] < 9.4f) continue;
    const std::optional<int> least = FindLeastFastener(side, row);
    if (least && (anyFastener || !side.sheathing.IsWoodPanel() || side.fastening.size >= *least ||
                  side.fastening.customLength > 0))
      found.push_back(standard[static_cast<size_t>(row)]);
  }
  return found;
}

std::vector<int> GetFastenerCandidates(const SheathingSide& side) {
  std::vector<int> found;
  if (!side.HasSheathing()) return found;
  int least = 1000;
  const int own = FindStandardThicknessIndex(side.sheathing.thickness);
  for (int row = 0; row < std::ssize(GetStandardThicknesses()); ++row) {
    const std::optional<int> size = FindLeastFastener(side, row);
    if (size && (own < 0 || row <= own)) least = own < 0 ? std::min(least, *size) : *size;
  }
  if (least == 1000) return found;
  found.push_back(least);
  // US: materials other than wood panels and lumber have a single fastener size in the tables, so there is no choice.
  if (IsUSA() && !side.sheathing.IsWoodPanel() && side.sheathing.GetDesignClass() != SheathingClass::Lumber)
    return found;
  for (int row = 0; row < GetFastenerRowCount(); ++row) {
    const int size = GetSizeOfFastenerRow(row);
    if (size > least && IsFastenerLengthAllowed(row, side.fastening.kind)) found.push_back(size);
  }
  if (IsCanada() && side.sheathing.GetDesignClass() == SheathingClass::Gypsum && own >= 0 && !IsForBracedWalls())
    std::erase_if(found, [made = side](int size) mutable {
      made.fastening.size = size;
      return GetPenetration(made) < LeastGypsumPenetration - DefaultTolerance;
    });
  constexpr int Row9Point5 = 1;
  if (IsForBracedWalls() && own > Row9Point5)
    std::erase_if(found, [&](int size) { return IsShortForBraces(side.fastening.kind, size); });
  std::erase_if(found, [&](int size) { return !IsMade(side.fastening, size); });
  return found;
}

std::vector<float> GetEdgeSpacingCandidates(const SheathingSide& side) {
  if (!side.HasSheathing()) return {};
  if (IsCanada() || side.sheathing.IsWoodPanel()) return ToVector(GetEdgeSpacings(side.fastening.kind));
  if (side.sheathing.GetDesignClass() == SheathingClass::Fibreboard) return {4, 3, 2};
  return GetTabulatedSpacings(side).edge;
}

std::vector<float> GetFieldSpacingCandidates(const SheathingSide& side, float studSpacing) {
  if (!side.HasSheathing()) return {};
  const bool panel = side.sheathing.IsWoodPanel() || side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
  if (IsUSA() && !panel) return GetTabulatedSpacings(side).field;
  std::vector<float> found = ToVector(GetSpacingCandidates());
  if (IsUSA())
    std::erase_if(found, [widest = GetWidestUsFieldSpacing(side.sheathing, studSpacing)](float spacing) {
      return spacing > widest + DefaultTolerance;
    });
  return found;
}

std::vector<float> GetStudSpacingCandidates(const std::array<SheathingSide, 2>& sides) {
  std::vector<float> found = ToVector(GetStandardSpacings());
  std::erase_if(found, [&](float spacing) {
    if (IsForBracedWalls()) return !MayBraceSpan(sides[0], spacing);
    return std::any_of(sides.begin(), sides.end(),
                       [&](const SheathingSide& side) { return side.HasSheathing() && !MaySpan(side, spacing); });
  });
  std::reverse(found.begin(), found.end());
  return found;
}

void ChoosePanel(ISheathing& sheathing) {
  if (IsUSA() || sheathing.GetDesignClass() != SheathingClass::WoodPanel) return;
  if (sheathing.material != SheathingMaterial::Osb) {
    if (sheathing.plies <= 0) sheathing.plies = FindSheathingStiffness(sheathing).column;
    return;
  }
  if (sheathing.panelMark > 0) return;
  // OSB panels have a mark for their use. In the list of marks, those up to this position are for walls, and the later
  // ones for floors.
  constexpr int LastWallMark = 7;
  constexpr float sameThickness = 0.2f;
  for (int mark = LastWallMark; mark > 0 && sheathing.panelMark <= 0; --mark)
    for (float thickness : GetPanelMarks()[static_cast<size_t>(mark)].thicknesses)
      if (AreEqual(thickness, sheathing.thickness, sameThickness)) sheathing.panelMark = mark;
  // The thickest panels are made for floors only, so they get the mark of a floor panel. Each row has the least
  // thickness in mm for a mark, and the position of this mark in GetPanelMarks: 1F48, 1F32 or 1F24.
  static constexpr std::pair<float, int> floorMarks[] = {{28.5f, 11}, {22, 10}, {18.5f, 9}};
  for (const auto& [least, mark] : floorMarks)
    if (sheathing.panelMark <= 0 && sheathing.thickness >= least - sameThickness) sheathing.panelMark = mark;
}

bool IsPartialHolddownArrangement(const WShearWall& wall, const LayoutDesignSettings& settings) {
  return IsCanada() && settings.anchorageRule != AnchorageRule::OverrideHolddown &&
         wall.holddownArrangement > HolddownArrangement::AllSegments;
}

std::vector<SheathingMaterial> GetMaterialCandidates(const WShearWall& wall, int side,
                                                     const LayoutDesignSettings& settings) {
  using enum SheathingMaterial;
  const auto isBareOrGypsum = [](const SheathingSide& each) {
    return !each.HasSheathing() || each.sheathing.GetDesignClass() == SheathingClass::Gypsum;
  };
  // O86 11.4.5 limits the strength of walls without hold-downs. A second wood panel may make a wall stronger than
  // permitted, so only gypsum board is offered for the second side.
  const bool gypsumOnly = IsPartialHolddownArrangement(wall, settings) &&
                          (!isBareOrGypsum(wall.sides.at(1 - side)) || wall.GetSideCode() == WSideCode::Alike);
  const auto isOffered = [&](SheathingMaterial material) {
    if (IsCanada()) {
      if (material == OsbType1 || (IsForBracedWalls() && !wall.IsInterior() && material == GypsumBoardTypeX))
        return false;
      return !gypsumOnly || material == GypsumBoardTypeX;
    }
    if (material == WireLathAndPlaster || material == GypsumLathAndPlaster) return wall.IsInterior();
    if (material == FibreboardRegular) return settings.designCode != LateralCode::US;
    return material != HorizontalLumber || settings.designCode == LateralCode::NBC;
  };
  std::vector<SheathingMaterial> offered;
  for (int row = 0; row < GetSheathingMaterialCount(); ++row)
    if (isOffered(static_cast<SheathingMaterial>(row))) offered.push_back(static_cast<SheathingMaterial>(row));
  return offered;
}
