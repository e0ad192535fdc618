#include "building/blocks/WRoofPanel.h"

#include <algorithm>
#include <cmath>

#include "building/blocks/WBlock.h"
#include "common/geometry/StoredNumber.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"

RUNTIME_CLASS_IMPLEMENT(WRoofPanel, WDiaphragm, 1);

bool WRoofPanel::IsVertical() const {
  return AreEqual(slope, Vertical);
}

void WRoofPanel::SetPointsAndOrder(const WPointArray& points) {
  WPointArray ordered = points;
  if (ordered.size() == 4) {
    const int along = AlongAxis(), across = 1 - along;
    const float outwards = Sign(side);
    // The eave points are the lower ones, or on a flat panel those that lie further out.
    std::stable_sort(ordered.begin(), ordered.end(), [&](const WPoint& a, const WPoint& b) {
      return std::pair(a.z, -outwards * a[across]) < std::pair(b.z, -outwards * b[across]);
    });
    const auto before = [&](const WPoint& a, const WPoint& b) { return a[along] < b[along]; };
    std::stable_sort(ordered.begin(), ordered.begin() + 2, before);
    std::stable_sort(ordered.begin() + 2, ordered.end(), before);
    ordered = {ordered[0], ordered[2], ordered[3], ordered[1]};
  }
  SetPoints(ordered);
}

WLineOrientation WRoofPanel::GetEaveOrientation() const {
  if (side == Side::None) return WLineOrientation::None;
  return Axis(side) == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX;
}

float WRoofPanel::GetRafterLength() const {
  return IsNearZero(slope) ? 0 : GetRise() / std::sin(DegreesToRadians(slope));
}

float WRoofPanel::GetStartHipAngle() const {
  return std::atan2(Height(1) - Height(0), Along(1) - Along(0));
}
float WRoofPanel::GetEndHipAngle() const {
  return std::atan2(Height(2) - Height(3), Along(3) - Along(2));
}
float WRoofPanel::GetOverhangDrop() const {
  return IsVertical() ? 0 : std::tan(DegreesToRadians(slope)) * overhang;
}

float WRoofPanel::GetMeanHeightAboveWall(float wallTop, const WLine& wallLine) const {
  const int axis = wallLine.GetOrientation() == WLineOrientation::ConstantY ? 0 : 1;
  const auto [from, to] = std::minmax({wallLine.GetPoint1()[axis], wallLine.GetPoint2()[axis]});
  if (GetVertexCount() != 4 || AreEqual(from, to)) return 0;
  // Beyond its eaves the outline of the panel continues horizontally.
  std::vector<float> places, heights;
  const auto add = [&](float place, float elevation) {
    if (!places.empty() && place <= places.back()) {
      heights.back() = std::max(heights.back(), elevation - wallTop);
      return;
    }
    places.push_back(place);
    heights.push_back(elevation - wallTop);
  };
  if (from < GetVertex(0)[axis]) add(from, Height(0));
  for (int vertex = 0; vertex < 4; ++vertex) add(GetVertex(vertex)[axis], Height(vertex));
  if (to > places.back()) add(to, Height(3));
  return AreaUnderPolyline(from, to, places, heights).area / (to - from);
}

namespace {
// The range that an outline covers along one axis, at a given position on another axis.
struct Chord {
  float low = 0, high = 0;
  float GetLength() const { return high - low; }
};
Chord GetChord(const WPointArray& outline, int axis, int measured, float position) {
  Chord chord;
  bool any = false;
  for (size_t i = 0; i < outline.size(); ++i) {
    const WPoint &from = outline[i], &to = outline[(i + 1) % outline.size()];
    const float a = from[axis], b = to[axis];
    if (position < std::min(a, b) || position > std::max(a, b) || a == b) continue;
    const float at = from[measured] + (to[measured] - from[measured]) * (position - a) / (b - a);
    chord.low = any ? std::min(chord.low, at) : at;
    chord.high = any ? std::max(chord.high, at) : at;
    any = true;
  }
  return chord;
}
}  // namespace

std::vector<WPanelStretch> WRoofPanel::GetStretches(int axis, int measured) const {
  const float least = ToInternalLength(1, Metric, Scale::Millimetre);
  WPointArray outline;
  for (int i = 0; i < GetVertexCount(); ++i) outline.push_back(GetVertex(i));
  std::vector<float> cuts;
  for (const WPoint& corner : outline) cuts.push_back(corner[axis]);
  std::ranges::sort(cuts);
  std::vector<WPanelStretch> stretches;
  for (size_t i = 1; i < cuts.size(); ++i) {
    const float length = cuts[i] - cuts[i - 1];
    if (length <= least) continue;
    // The extent may jump at a corner. So it is measured a quarter of the stretch away from both ends of the
    // stretch, and extrapolated to these ends.
    const Chord first = GetChord(outline, axis, measured, cuts[i - 1] + length / 4);
    const Chord second = GetChord(outline, axis, measured, cuts[i] - length / 4);
    const float a = first.GetLength(), b = second.GetLength();
    const float atStart = std::max(1.5f * a - 0.5f * b, 0.0f), atEnd = std::max(1.5f * b - 0.5f * a, 0.0f);
    if (std::max(atStart, atEnd) > least)
      stretches.push_back({cuts[i - 1], cuts[i], atStart, atEnd, std::min(first.low, second.low)});
  }
  return stretches;
}

void WRoofPanel::Serialize(CArchive& archive) {
  if (archive.GetSchema(Class()) >= 1)
    WDiaphragm::Serialize(archive);
  else
    WPolygon::Serialize(archive);
  archive& slope& overhang& type& side;
  if (archive.IsStoring()) {
    archive.WriteObject(block);
    return;
  }
  std::unique_ptr<CObject> stray;
  block = dynamic_cast<WBlock*>(archive.ReadObject(WBlock::Class(), stray));
  if (stray)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: a roof surface does not belong to its block.");
  if (!IsStoredNumber(slope) || !IsStoredNumber(overhang))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: the slope or overhang of a roof surface is not a valid number.");
}
