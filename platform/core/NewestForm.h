#pragma once
#include <algorithm>

#include "platform/core/Fields.h"

// Returns the version number for a record in an archive: that of its newest field. So a new field with the next number
// also increases the version of the record.
template <class List>
int GetNewestForm(List&& visitFields) {
  int newest = 0;
  visitFields([&](const char*, const auto&, FieldInfo info = {}) { newest = std::max(newest, info.since); });
  return newest;
}

// Returns the version number for a record type T, whose function T::Fields lists the fields.
template <class T>
int GetNewestForm() {
  const T any;
  return GetNewestForm([&](auto&& field) { T::Fields(any, field); });
}
