#pragma once
#include <algorithm>

#include "platform/core/Fields.h"

// The number of the form in which an archive holds a record: that of the newest field in its list. So a field that
// joins the list with the next number raises it.
template <class List>
int GetNewestForm(List&& visitFields) {
  int newest = 0;
  visitFields([&](const char*, const auto&, FieldInfo info = {}) { newest = std::max(newest, info.since); });
  return newest;
}

// The newest form of a record that lists its fields itself.
template <class T>
int GetNewestForm() {
  const T any;
  return GetNewestForm([&](auto&& field) { T::Fields(any, field); });
}
