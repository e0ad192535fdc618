#pragma once
// What the lists of a site's stored fields have in common.
#include <cmath>

#include "common/settings/SettingsArchive.h"
#include "common/units/Tolerances.h"
#include "platform/core/Fields.h"

// Fields that only the files of one country hold, from a schema on. In the other one they say nothing.
inline constexpr FieldInfo OfOtherCountry = NotStored | NotCompared;
inline FieldInfo US(int since = 0, int until = INT_MAX) {
  return IsUSA() ? Since(since) | Until(until) : OfOtherCountry;
}
inline FieldInfo Canada(int since = 0, int until = INT_MAX) {
  return IsCanada() ? Since(since) | Until(until) : OfOtherCountry;
}
// What only files of Pavrel hold: tagged, as the archive knows whose file it is.
inline constexpr FieldInfo OnlyPavrel{.quantity = 1};

// No number of a site is as large, and what is calculated from larger ones soon is no number at all.
inline bool IsPossible(float value) {
  return std::abs(value) < 1e9f;  // nor is infinity, nor what is no number
}

template <class T>
void ArchiveSite(CArchive& archive, T& record, int schema) {
  const bool ofPavrel = GetFileProgram(archive) == ProgramId::Pavrel;
  T::Fields(record, [&](const char*, auto& value, FieldInfo info = {}) {
    if (info.stored == Stored::Nowhere || schema < info.since || schema > info.until) return;
    if (info.quantity == OnlyPavrel.quantity && !ofPavrel) return;
    ArchiveField(archive, value, info);
    if constexpr (std::is_same_v<std::remove_reference_t<decltype(value)>, float>)
      if (!archive.IsStoring() && !IsPossible(value)) value = 0;  // damaged: not known, so no loads are made with it
  });
}

// Numbers that were shown and typed again are the same.
struct SameEntry {
  bool operator()(float a, float b) const { return AreEqual(a, b); }
  template <class T>
  bool operator()(const T& a, const T& b) const {
    return a == b;
  }
};
