#include "building/capacity/WallCandidates.h"

#include <algorithm>

#include "building/capacity/PanelTables.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "common/units/Tolerances.h"

namespace {
std::vector<float> ToVector(std::span<const float> values) {
  return {values.begin(), values.end()};
}
bool IsPanel(const SheathingSide& side) {
  return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
}
}  // namespace

OpenValues::OpenValues(const SheathingSide& side)
    : thickness(side.sheathing.thickness <= 0),
      fastener(side.fastening.size <= INailing::UnknownSize && side.fastening.customLength <= 0),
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
    const std::optional<int> least = FindLeastFastener(side, row);
    if (least && (anyFastener || !IsPanel(side) || side.fastening.size >= *least || side.fastening.customLength > 0))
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
  if (!IsPanel(side) && side.sheathing.GetDesignClass() != SheathingClass::Lumber) return found;
  for (int row = 0; row < GetFastenerRowCount(); ++row) {
    const int size = GetSizeOfFastenerRow(row);
    if (size > least && IsFastenerLengthAllowed(row, side.fastening.kind)) found.push_back(size);
  }
  return found;
}

std::vector<float> GetEdgeSpacingCandidates(const SheathingSide& side) {
  if (!side.HasSheathing()) return {};
  if (IsCanada() || IsPanel(side)) return ToVector(GetEdgeSpacings(side.fastening.kind));
  if (side.sheathing.GetDesignClass() == SheathingClass::Fibreboard) return {4, 3, 2};
  return GetTabulatedSpacings(side).edge;
}

std::vector<float> GetFieldSpacingCandidates(const SheathingSide& side, float studSpacing) {
  if (!side.HasSheathing()) return {};
  const bool panel = IsPanel(side) || side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
  if (IsUSA() && !panel) return GetTabulatedSpacings(side).field;
  std::vector<float> found = ToVector(GetSpacingCandidates());
  // SDPWS 4.3.7.1: thin panels on studs at 24 in are nailed at 6 in.
  constexpr int Row7Of16 = 2;
  const int thickness = FindStandardThicknessIndex(side.sheathing.thickness);
  if (IsUSA() && studSpacing > 20 && thickness >= 0 && thickness <= Row7Of16)
    std::erase_if(found, [](float spacing) { return spacing > 6 + DefaultTolerance; });
  return found;
}

std::vector<float> GetStudSpacingCandidates() {
  std::vector<float> found = ToVector(GetStandardSpacings());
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
  constexpr int LastWallMark = 7;  // the others are made for floors
  for (int mark = LastWallMark; mark > 0 && sheathing.panelMark <= 0; --mark)
    for (float thickness : GetPanelMarks()[static_cast<size_t>(mark)].thicknesses)
      if (AreEqual(thickness, sheathing.thickness, 0.2f)) sheathing.panelMark = mark;
}
