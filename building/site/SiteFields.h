#pragma once
// What the lists of a site's stored fields have in common.
#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "platform/core/Fields.h"

// Fields that only the files of one country hold, from a schema on.
inline FieldInfo US(int since = 0, int until = INT_MAX) {
  return IsUSA() ? Since(since) | Until(until) : NotStored;
}
inline FieldInfo Canada(int since = 0, int until = INT_MAX) {
  return IsCanada() ? Since(since) | Until(until) : NotStored;
}
inline FieldInfo Pavrel(int since = 0) {
  return GetProgramId() == ProgramId::Pavrel ? Since(since) : NotStored;
}

// Numbers that were shown and typed again are the same.
struct SameEntry {
  bool operator()(float a, float b) const { return AreEqual(a, b); }
  template <class T>
  bool operator()(const T& a, const T& b) const {
    return a == b;
  }
};
