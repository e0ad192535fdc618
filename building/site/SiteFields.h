#pragma once
// Helpers for the lists of fields by which the data of a site are stored.
#include <cmath>

#include "common/settings/SettingsArchive.h"
#include "common/units/Tolerances.h"
#include "platform/core/Fields.h"

// The functions US and Canada mark fields that only files of that country have, in the schemas `since` to `until`. In
// the other country such a field is neither stored nor compared.
inline constexpr FieldInfo OfOtherCountry = NotStored | NotCompared;
inline FieldInfo US(int since = 0, int until = INT_MAX) {
  return IsUSA() ? Since(since) | Until(until) : OfOtherCountry;
}
inline FieldInfo Canada(int since = 0, int until = INT_MAX) {
  return IsCanada() ? Since(since) | Until(until) : OfOtherCountry;
}
// Marks fields that only files of Pavrel have. The archive knows which program a file belongs to.
inline constexpr FieldInfo OnlyPavrel{.quantity = 1};

// True if a number read from a file can be a value of a site. Calculations with larger numbers soon end in infinity.
inline bool IsPossible(float value) {
  return std::abs(value) < 1e9f;  // also false for infinity and NaN
}

template <class T>
void ArchiveSite(CArchive& archive, T& record, int schema) {
  const bool ofPavrel = GetFileProgram(archive) == ProgramId::Pavrel;
  T::Fields(record, [&](const char*, auto& value, FieldInfo info = {}) {
    if (info.stored == Stored::Nowhere || schema < info.since || schema > info.until) return;
    if (info.quantity == OnlyPavrel.quantity && !ofPavrel) return;
    ArchiveField(archive, value, info);
    if constexpr (std::is_same_v<std::remove_reference_t<decltype(value)>, float>)
      if (!archive.IsStoring() && !IsPossible(value)) value = 0;  // damaged file; 0 means not known: no loads are made
  });
}

// Compares numbers with a tolerance, as a number that was shown and typed again has to count as the same.
struct SameEntry {
  bool operator()(float a, float b) const { return AreEqual(a, b); }
  template <class T>
  bool operator()(const T& a, const T& b) const {
    return a == b;
  }
};
