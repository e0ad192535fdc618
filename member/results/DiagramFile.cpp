// Reads and writes the file of the governing diagrams. It is little-endian, without padding.
#include <algorithm>
#include <cmath>

#include "member/results/GoverningDiagrams.h"
#include "platform/core/Archive.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/File.h"

namespace {

constexpr int32_t Layout = 777;  // newer files begin with this number
constexpr int32_t Absent = -1;

void Require(const CArchive& archive, bool sound) {
  if (archive.IsLoading() && !sound) throw ArchiveError(ArchiveError::Cause::BadValue, "The diagram file is damaged.");
}

// Reads or writes numbers. Refuses values above 1e20, which no moment in N mm reaches.
template <class... Floats>
void SerializeNumbers(CArchive& archive, Floats&... values) {
  (archive & ... & values);
  Require(archive, ((std::abs(values) < 1e20f) && ...));
}

// One point of a diagram of reactions, shear, moments or deflections. `x`: position as a share of the
// length of the member. `first`: the value there. `second`: in shear diagrams the shear before its
// reduction near supports, otherwise `x` again.
struct Row {
  float x = 0, first = 0, second = 0;
  void Serialize(CArchive& archive) {
    SerializeNumbers(archive, x, first, second);
    Require(archive, x > -0.01f && x < 1.01f);
  }
};

struct Curve {
  std::vector<Row> rows;
  int32_t critical = 0;
  bool present = true;

  void Serialize(CArchive& archive) {
    int32_t count = present ? static_cast<int32_t>(rows.size()) : Absent;
    archive& count;
    present = count >= 0;
    if (!present) return rows.clear();
    archive& critical;
    SerializeRows(archive, count);
  }
  void SerializeRows(CArchive& archive, int32_t count) {
    if (archive.IsLoading()) {
      constexpr size_t rowSize = 3 * sizeof(float);
      if (static_cast<size_t>(count) > archive.GetRemaining() / rowSize)
        throw ArchiveError(ArchiveError::Cause::EndOfFile, "The diagram file is damaged.");
      rows.resize(count);
    }
    for (Row& row : rows) row.Serialize(archive);
  }
};

template <class Points, class Make>
Curve MakeCurve(const Points& points, int critical, Make row) {
  Curve curve;
  curve.critical = critical;
  curve.present = !points.empty();
  for (const auto& point : points) curve.rows.push_back(row(point));
  return curve;
}

const auto PositionAgain = [](const auto& point) { return Row{point.x, point.value, point.x}; };

struct Curves {
  Curve reactions, uplift, shear, positive, negative, total, live, permanent;
};

Curves ToCurves(const MemberDiagramData& data) {
  const auto deflection = [&](float MemberDiagramData::Deflection::*value) {
    return MakeCurve(data.deflection, data.criticalDeflection.index, [=](const MemberDiagramData::Deflection& point) {
      return Row{point.x, point.*value, point.x};
    });
  };
  const int supports = static_cast<int>(data.reactions.size());
  return {MakeCurve(data.reactions, supports, PositionAgain),
          MakeCurve(data.uplift, supports, PositionAgain),
          MakeCurve(data.shear, data.criticalShear.index,
                    [](const ShearPoint& point) {
                      return Row{point.x, point.design, point.value};
                    }),
          MakeCurve(data.momentPositive, data.criticalMomentPositive.index, PositionAgain),
          MakeCurve(data.momentNegative, data.criticalMomentNegative.index, PositionAgain),
          deflection(&MemberDiagramData::Deflection::total),
          deflection(&MemberDiagramData::Deflection::live),
          deflection(&MemberDiagramData::Deflection::permanent)};
}

void FromCurves(const Curves& curves, MemberDiagramData& data) {
  for (const Row& row : curves.reactions.rows) data.reactions.push_back({row.x, row.first});
  for (const Row& row : curves.uplift.rows) data.uplift.push_back({row.x, row.first});
  for (const Row& row : curves.shear.rows) data.shear.push_back({row.x, row.second, row.first});
  for (const Row& row : curves.positive.rows) data.momentPositive.push_back({row.x, row.first});
  for (const Row& row : curves.negative.rows) data.momentNegative.push_back({row.x, row.first});
  for (size_t i = 0; i < curves.total.rows.size(); ++i) {
    const auto at = [&](const Curve& curve) { return i < curve.rows.size() ? curve.rows[i].first : 0; };
    data.deflection.push_back(
        {curves.total.rows[i].x, curves.total.rows[i].first, at(curves.live), at(curves.permanent)});
  }
  data.criticalShear.index = curves.shear.present ? curves.shear.critical : -1;
  data.criticalMomentPositive.index = curves.positive.present ? curves.positive.critical : -1;
  data.criticalMomentNegative.index = curves.negative.present ? curves.negative.critical : -1;
  data.criticalDeflection.index = curves.total.present ? curves.total.critical : -1;
}

void SerializeDiagrams(CArchive& archive, GoverningDiagrams& diagrams, bool current) {
  MemberDiagramData& data = diagrams.curves;
  archive.As<int16_t>(data.cantileverCode);
  SerializeNumbers(archive, data.length);
  Require(archive, data.length > 0);
  if (diagrams.isColumn) {
    archive.As<int16_t>(data.endCondition);
    SerializeNumbers(archive, data.bearing, data.upliftForce);
  }
  Curves curves = ToCurves(data);
  for (Curve* curve :
       {&curves.reactions, &curves.uplift, &curves.shear, &curves.positive, &curves.negative, &curves.total})
    curve->Serialize(archive);
  const bool bends = curves.reactions.present;
  if (bends && current && curves.total.present)
    for (Curve* curve : {&curves.live, &curves.permanent})
      curve->SerializeRows(archive, static_cast<int32_t>(curves.total.rows.size()));
  if (!current) curves.live = curves.permanent = curves.total;  // older files only have the total deflection
  if (archive.IsLoading()) FromCurves(curves, data);
  if (!bends) {  // the member has axial force only
    float none = 0;
    archive& none& none;
    return;
  }
  for (float& deflection : diagrams.deflections) SerializeNumbers(archive, deflection);
  auto count = static_cast<uint16_t>(diagrams.pointsOfInterest.size());
  archive& count;
  diagrams.pointsOfInterest.resize(count);
  for (float& point : diagrams.pointsOfInterest) SerializeNumbers(archive, point);
  for (int& entry : diagrams.entries) archive.As<int16_t>(entry);
  SerializeNumbers(archive, diagrams.deflectionRatio);
  if (current && curves.total.present)
    for (int& entry : diagrams.deflectionEntries) archive.As<int16_t>(entry);
}

// Reads or writes what the diagrams say about load combinations. Older files end before this part, and older programs
// don't read it: they know a combination only by its number.
void SerializeLegend(CArchive& archive, GoverningDiagrams& diagrams) {
  for (int& entry : diagrams.entries) archive& entry;
  for (int& entry : diagrams.deflectionEntries) archive& entry;
  for (int& entry : diagrams.axialEntries) archive& entry;
  archive& diagrams.reactionEntries& diagrams.upliftEntries& diagrams.greatestShearInSpan& diagrams.combinations;
}

GoverningDiagrams WithNumbersForEntries(GoverningDiagrams diagrams) {
  const auto number = [&](int& entry) {
    if (const auto* combination = diagrams.FindCombination(entry)) entry = combination->number;
  };
  std::ranges::for_each(diagrams.entries, number);
  std::ranges::for_each(diagrams.deflectionEntries, number);
  return diagrams;
}

}  // namespace

void GoverningDiagrams::Combination::Serialize(CArchive& archive) {
  archive& entry& number& name& serviceName& isShortTerm;
}

const GoverningDiagrams::Combination* GoverningDiagrams::FindCombination(int entry) const {
  const auto found = std::ranges::find(combinations, entry, &Combination::entry);
  return found == combinations.end() ? nullptr : &*found;
}

std::vector<uint8_t> StoreDiagrams(const GoverningDiagrams& diagrams) {
  std::vector<uint8_t> file;
  CArchive archive(file);
  int32_t layout = Layout;
  archive& layout;
  GoverningDiagrams numbered = WithNumbersForEntries(diagrams), legend = diagrams;
  SerializeDiagrams(archive, numbered, true);
  SerializeLegend(archive, legend);
  return file;
}

GoverningDiagrams ReadDiagrams(std::span<const uint8_t> file, bool isColumn) {
  GoverningDiagrams diagrams;
  diagrams.isColumn = isColumn;
  int32_t layout = 0;
  CArchive current(file);
  current& layout;
  if (layout == Layout) {
    SerializeDiagrams(current, diagrams, true);
    if (current.GetRemaining() > 0) SerializeLegend(current, diagrams);
  } else {
    CArchive older(file);
    SerializeDiagrams(older, diagrams, false);
  }
  return diagrams;
}

void SaveDiagramFile(const std::string& path, const GoverningDiagrams& diagrams) {
  RemoveFile(path);
  SaveDerivedFile(path, StoreDiagrams(diagrams));
}
