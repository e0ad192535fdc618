#include "connection/module/details/FastenerDetails.h"

#include <algorithm>

#include "connection/module/details/DowelSizes.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/plates/PlateSteel.h"
#include "connection/module/rivets/RivetTables.h"
#include "platform/core/Archive.h"

namespace {

bool IsGiven(float length) {
  return !IsNil(length);
}

bool IsInRange(const std::variant<int*, float*>& field) {
  if (const auto* count = std::get_if<int*>(&field)) return **count <= IDetails::LargestCount;
  const float length = *std::get<float*>(field);
  return length >= 0 && length <= IDetails::LargestLength;
}

}  // namespace

void IDetails::Serialize(CArchive& archive, const ModuleSettings& settings) {
  const std::vector<Field> fields = GetStoredFields();
  const std::vector<float> before = GetValues();
  try {
    for (const Field& field : fields) {
      if (const auto* count = std::get_if<int*>(&field))
        archive.As<uint16_t>(**count);
      else
        archive&* std::get<float*>(field);
    }
    if (archive.IsStoring()) return;
    steelGrade = FindPlateSteel(steelGrade, settings).key;
    if (!std::ranges::all_of(fields, IsInRange) || !HasKnownCodes())
      throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: the fasteners have impossible details.");
    // The design takes any length but 0 as given. So lengths that differ from 0 only by rounding become 0.
    for (const Field& field : fields)
      if (const auto* length = std::get_if<float*>(&field); length && !IsGiven(**length)) **length = 0;
    TakeListedSizes();
  } catch (const ArchiveError&) {
    // Restores the old values, so that no design uses a damaged record.
    for (size_t i = 0; i < fields.size(); ++i)
      std::visit([&]<class T>(T* value) { *value = static_cast<T>(before[i]); }, fields[i]);
    throw;
  }
}

std::vector<float> IDetails::GetValues() const {
  std::vector<float> values;
  for (const Field& field : const_cast<IDetails*>(this)->GetStoredFields())
    values.push_back(std::visit([](const auto* value) { return static_cast<float>(*value); }, field));
  return values;
}

void IDetails::SetValues(const std::vector<float>& values) {
  const std::vector<Field> fields = GetStoredFields();
  for (size_t i = 0; i < std::min(fields.size(), values.size()); ++i)
    std::visit([&](auto* field) { *field = static_cast<std::remove_reference_t<decltype(*field)>>(values[i]); },
               fields[i]);
}

std::vector<IDetails::Field> IBoltDetails::GetStoredFields() {
  return {&rowsPerPlate,   &perRow,     &diameter,       &spacingPerp,     &spacingPar,
          &plateThickness, &steelGrade, &maxPlateLength, &endDistanceSteps};
}

std::vector<IDetails::Field> ILagScrewDetails::GetStoredFields() {
  std::vector<Field> fields = IBoltDetails::GetStoredFields();
  fields.push_back(&lagScrewLength);
  return fields;
}

std::vector<IDetails::Field> IRivetDetails::GetStoredFields() {
  return {&rowsPerPlate,   &perRow,         &rivetLength,     &spacingPerp, &spacingPar,
          &plateThickness, &maxPlateLength, &edgeEndDistance, &steelGrade};
}

// Replaces rounded sizes by the exact listed ones: files may have sizes that were
// chosen in inches, such as 2-9/16 in for 65 mm.
void IRivetDetails::TakeListedSizes() {
  constexpr float Rounding = 0.5f;
  const auto take = [](float& size, std::span<const float> listed) {
    for (const float exact : listed)
      if (std::abs(size - exact) <= Rounding) size = exact;
  };
  take(rivetLength, RivetLengths);
  take(spacingPar, ParSpacings);
  take(spacingPerp, PerpSpacings);
}

std::vector<IDetails::Field> IShearPlateDetails::GetStoredFields() {
  return {&rowsPerPlate, &perRow,         &plateSize,   &stagger,        &mode,         &spacingPerp,
          &spacingPar,   &plateThickness, &endDistance, &maxPlateLength, &edgeDistance, &steelGrade};
}

bool IBoltDetails::IsComplete(const DetailsNeeds& needs) const {
  const bool hasSpacing = needs.direction == LoadDirection::Parallel ? IsGiven(spacingPar) || perRow == 1
                                                                     : IsGiven(spacingPerp) || rowsPerPlate == 1;
  return IsValid() && IsGiven(plateThickness) && hasSpacing && IsGiven(diameter) &&
         (endDistanceSteps != 0 || !needs.endDistance);
}

bool ILagScrewDetails::IsComplete(const DetailsNeeds& needs) const {
  const bool hasSpacing = needs.direction != LoadDirection::Parallel || IsGiven(spacingPar) || perRow == 1;
  return IsValid() && IsGiven(plateThickness) && hasSpacing && IsGiven(diameter) && IsGiven(lagScrewLength) &&
         (endDistanceSteps != 0 || !needs.endDistance);
}

bool IRivetDetails::IsComplete(const DetailsNeeds& needs) const {
  const bool singleLine = (needs.direction == LoadDirection::Parallel ? rowsPerPlate : perRow) == 1;
  return IsValid() && IsGiven(plateThickness) && (singleLine || (IsGiven(spacingPar) && IsGiven(spacingPerp))) &&
         IsGiven(rivetLength) && (IsGiven(edgeEndDistance) || !(needs.endDistance || needs.edgeDistance));
}

bool IShearPlateDetails::IsComplete(const DetailsNeeds& needs) const {
  const auto hasSpacing = [&](float spacing, LoadDirection needlessInOneRow) {
    return IsGiven(spacing) || perRow == 1 || (needs.direction == needlessInOneRow && rowsPerPlate == 1);
  };
  return (IsValid() || perRow == 1) && IsGiven(plateThickness) && plateSize != 0 &&
         hasSpacing(spacingPar, LoadDirection::Perpendicular) && hasSpacing(spacingPerp, LoadDirection::Parallel) &&
         (IsGiven(endDistance) || !needs.endDistance) && (IsGiven(edgeDistance) || !needs.edgeDistance);
}

const StockSize* FindStockSize(std::span<const StockSize> sizes, float size) {
  for (const StockSize& stock : sizes)
    if (IsSameSize(stock.size, size)) return &stock;
  return nullptr;
}
