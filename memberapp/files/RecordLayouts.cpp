#include "memberapp/files/RecordLayouts.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "common/loads/LoadCodes.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

using enum StoredRecord;

// Sizes of the records of the current version in bytes, by StoredRecord.
constexpr size_t sizes[] = {10, 40, 330, 1112, 1112, 82, 80, 598};
// The first version with lengths and forces in the stored units of the country. Older versions contain
// millimetres and newtons in both countries.
constexpr int FirstInStoredUnits = 35;

struct ByteRange {
  size_t from, to, count;
};
enum class Writer { Any, FirstVersion, FirstVersionCanada, FirstVersionUSA };

// How an old record of `size` bytes is converted to one of `newSize` bytes: each range is copied to its
// new place, and all other bytes become 0.
struct OldLayout {
  StoredRecord record;
  Writer writer;
  int lastVersion;
  size_t size, newSize;
  std::vector<ByteRange> ranges;
};
constexpr int Always = 99;
// The conversions of old records. The first row that matches the file applies. If its new size isn't the current
// one, the row for that size is applied next.
const OldLayout layouts[] = {
    {Globals, Writer::FirstVersionCanada, Always, 560, 590, {{0, 0, 410}, {414, 418, 114}, {528, 558, 32}}},
    {Globals, Writer::FirstVersionUSA, Always, 586, 590, {{0, 0, 410}, {414, 418, 172}}},
    {Globals, Writer::Any, 38, 590, 598, {{0, 0, 446}, {446, 454, 144}}},
    {Gridline, Writer::FirstVersion, Always, 8, 10, {{0, 0, 8}}},
    {Elevation, Writer::Any, 38, 32, 40, {{0, 0, 32}}},
    {Group, Writer::FirstVersionCanada, Always, 180, 330, {{0, 0, 180}}},
    {Group, Writer::Any, 26, 188, 330, {{0, 0, 188}}},
    {Beam, Writer::FirstVersionCanada, Always, 1104, 1112, {{0, 0, 34}, {34, 38, 1070}}},
    {Beam, Writer::Any, 31, 312, 1112, {{0, 0, 294}, {294, 1094, 18}}},
    {Load, Writer::FirstVersionCanada, Always, 80, 76, {{0, 0, 42}, {46, 42, 34}}},
    {Load, Writer::Any, 38, 76, 80, {{0, 0, 58}, {58, 62, 18}}},
};

// Positions of lengths and forces in the records of a concept file, in bytes. In files from before FirstInStoredUnits
// these values are in millimetres and newtons, and are converted to the stored units of the country.
constexpr size_t globalLengths[] = {418, 422, 426, 430, 434, 438, 442, 446, 450, 456, 460, 464, 468};
constexpr size_t elevationLengths[] = {4, 8, 12, 16, 20, 24, 28, 32, 36};
constexpr size_t groupLengths[] = {50, 54, 58, 62, 66, 70, 102, 106}, groupLateralSupports[] = {110, 114, 118, 126};
constexpr size_t memberLengths[] = {34, 38, 42, 46, 50, 54, 58, 62};
constexpr size_t loadLengths[] = {30, 34, 38}, loadMagnitudes[] = {22, 26}, gridlineLengths[] = {2};
namespace Place {
enum : size_t {
  Spacing = 100,
  LaminationFactor = 180,
  FireRetardantFactor = 184,
  GlulamCombination = 188,
  Distribution = 16,
  LoadType = 18,
  OldEccentricity = 42,
  PointCount = 62,
};
}

struct Renumbering {
  int from, to;
};
constexpr Renumbering oldLoadTypes[] = {{9487, 9488}, {9488, 9492}, {9489, 9493}, {9490, 9494}, {9491, 9495},
                                        {9492, 9496}, {9493, 9491}, {9494, 9489}, {9495, 9487}, {9496, 9490}};
constexpr Renumbering oldDistributions[] = {{9488, 9492}, {9490, 9494}, {9491, 9495}, {9492, 9496}};

bool IsWrittenBy(Writer writer, const StoredForm& form) {
  if (writer == Writer::Any) return true;
  return form.firstVersion && (writer == Writer::FirstVersion || (writer == Writer::FirstVersionCanada) == IsCanada());
}

template <class Test>
const OldLayout* FindLayout(StoredRecord record, Test test) {
  const auto found = std::ranges::find_if(layouts, [&](const OldLayout& layout) {
    return layout.record == (record == Vertical ? Beam : record) && test(layout);
  });
  return found == std::end(layouts) ? nullptr : found;
}

const OldLayout* FindStoredLayout(StoredRecord record, const StoredForm& form) {
  return FindLayout(
      record, [&](const OldLayout& one) { return IsWrittenBy(one.writer, form) && form.version <= one.lastVersion; });
}

RecordBytes Widen(StoredRecord record, const StoredForm& form, RecordBytes bytes) {
  for (const OldLayout* layout = FindStoredLayout(record, form); layout;) {
    RecordBytes wider(layout->newSize);
    for (const auto& [from, to, count] : layout->ranges) std::memcpy(&wider[to], &bytes[from], count);
    bytes = std::move(wider);
    layout = FindLayout(record,
                        [&](const OldLayout& next) { return next.writer == Writer::Any && next.size == bytes.size(); });
  }
  return bytes;
}

float GetFloat(std::span<const uint8_t> record, size_t place) {
  float value;
  std::memcpy(&value, &record[place], sizeof value);
  return value;
}

void SetFloat(RecordBytes& record, size_t place, float value) {
  std::memcpy(&record[place], &value, sizeof value);
}

void FromMetric(RecordBytes& record, std::span<const size_t> places, Quantity kind = Quantity::Length) {
  for (size_t place : places)
    SetFloat(record, place, ToInternal(kind, GetFloat(record, place), Metric, Scale::Newton, Scale::Millimetre));
}

void Renumber(RecordBytes& record, size_t place, std::span<const Renumbering> table) {
  const auto row = std::ranges::find(table, GetWord(record, place), &Renumbering::from);
  if (row != table.end()) SetWord(record, place, row->to);
}

void UpgradeGroup(RecordBytes& group, const StoredForm& form, size_t storedSize) {
  for (size_t factor : {Place::LaminationFactor, Place::FireRetardantFactor})
    if (storedSize <= factor) SetFloat(group, factor, 1);
  if (storedSize <= Place::GlulamCombination) SetWord(group, Place::GlulamCombination, 1);
  // Converts the spacing of joists or studs to tenths of a millimetre. Older versions store it in other units.
  int spacing = GetWord(group, Place::Spacing);
  if (form.version == 23 && form.imperialDisplay) spacing /= 25;
  if (form.version <= 25) spacing *= form.imperialDisplay ? 254 : 10;
  const float tenths = ToInternalLength(static_cast<float>(spacing), Metric, Scale::Millimetre);
  SetWord(group, Place::Spacing, static_cast<int>(std::min(std::round(tenths), 65535.0f)));
  FromMetric(group, groupLengths);
  for (const size_t& place : groupLateralSupports)
    if (!IsUnset(GetFloat(group, place))) FromMetric(group, {&place, 1});
}

Quantity GetMagnitudeKind(int distribution) {
  switch (distribution) {
    case LoadCode::FullArea:
    case LoadCode::PartialArea: return Quantity::AreaLoad;
    case LoadCode::Point:
    case LoadCode::Axial: return Quantity::Force;
    case LoadCode::Moment: return Quantity::Moment;
    // Codes above PartialArea are those of openings, which have a size instead of a load.
    default: return distribution > LoadCode::PartialArea ? Quantity::Length : Quantity::LineLoad;
  }
}

void UpgradeLoad(RecordBytes& load, const StoredForm& form) {
  if (IsWrittenBy(Writer::FirstVersionCanada, form)) {
    for (size_t code : {Place::Distribution, Place::LoadType}) SetWord(load, code, GetWord(load, code) + 512);
    return;
  }
  if (const int points = GetWord(load, Place::PointCount); form.isConcept && form.version < 30)
    SetWord(load, Place::Distribution,
            points > 2    ? LoadCode::FullArea
            : points == 2 ? LoadCode::FullLine
                          : LoadCode::Point);
  FromMetric(load, loadMagnitudes, GetMagnitudeKind(GetWord(load, Place::Distribution)));
  FromMetric(load, loadLengths);
  Renumber(load, Place::LoadType, oldLoadTypes);
  Renumber(load, Place::Distribution, oldDistributions);
}

}  // namespace

int GetWord(std::span<const uint8_t> record, size_t place) {
  return record[place] | record[place + 1] << 8;
}

void SetWord(RecordBytes& record, size_t place, int value) {
  record.at(place) = static_cast<uint8_t>(value);
  record.at(place + 1) = static_cast<uint8_t>(value >> 8);
}

size_t GetStoredSize(StoredRecord record, const StoredForm& form) {
  const OldLayout* layout = FindStoredLayout(record, form);
  return layout ? layout->size : sizes[static_cast<int>(record)];
}

RecordBytes UpgradeRecord(StoredRecord record, const StoredForm& form, std::span<const uint8_t> stored) {
  RecordBytes bytes = Widen(record, form, {stored.begin(), stored.end()});
  if (form.version >= FirstInStoredUnits) return bytes;
  switch (record) {
    case Globals: FromMetric(bytes, globalLengths); break;
    case Gridline: FromMetric(bytes, gridlineLengths); break;
    case Elevation: FromMetric(bytes, elevationLengths); break;
    case Group: UpgradeGroup(bytes, form, stored.size()); break;
    case Beam:
    case Vertical: FromMetric(bytes, memberLengths); break;
    case Load: UpgradeLoad(bytes, form); break;
    case JoistArea: break;
  }
  return bytes;
}

bool HasOldEccentricity(const StoredForm& form, std::span<const uint8_t> storedLoad) {
  return IsWrittenBy(Writer::FirstVersionCanada, form) &&
         std::fabs(GetFloat(storedLoad, Place::OldEccentricity)) > 0.001f;
}
