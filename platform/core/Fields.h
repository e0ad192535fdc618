#pragma once
// Classes with stored fields list these in one function, which storing and comparing both use:
//   template <class Self, class Visit> static void Fields(Self& self, Visit&& field) {
//     field("Depth", self.depth);
//     field("Tapered", self.tapered, Since(2) | As(Stored::Word));
//   }
#include <climits>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "platform/core/Archive.h"

enum class Stored : uint8_t { AsIs, Byte, Word, Int, Float, Nowhere };

struct FieldInfo {
  int since = 0;        // first schema that holds the field
  int until = INT_MAX;  // last schema that holds the field
  // The first and the last version of the libraries of standard members and walls that contain the field. AsSchema:
  // libraries contain the field in the same schemas as documents (`since` to `until`). Never: no library contains it.
  static constexpr int AsSchema = -1, Never = INT_MAX;
  int librarySince = AsSchema, libraryUntil = INT_MAX;
  Stored stored = Stored::AsIs;
  bool compared = true;
  int quantity = -1;  // the kind of number, for units and forms; its meaning depends on the class

  constexpr FieldInfo operator|(const FieldInfo& other) const {
    FieldInfo both = *this;
    if (other.since != 0) both.since = other.since;
    if (other.until != INT_MAX) both.until = other.until;
    if (other.librarySince != AsSchema) both.librarySince = other.librarySince;
    if (other.libraryUntil != INT_MAX) both.libraryUntil = other.libraryUntil;
    if (other.stored != Stored::AsIs) both.stored = other.stored;
    if (!other.compared) both.compared = false;
    if (other.quantity != -1) both.quantity = other.quantity;
    return both;
  }
};
constexpr FieldInfo Since(int schema) {
  return {.since = schema};
}
constexpr FieldInfo Until(int schema) {
  return {.until = schema};
}
constexpr FieldInfo Library(int since, int until = INT_MAX) {
  return {.librarySince = since, .libraryUntil = until};
}
inline constexpr FieldInfo NotInLibrary{.librarySince = FieldInfo::Never};
constexpr FieldInfo As(Stored stored) {
  return {.stored = stored};
}
inline constexpr FieldInfo NotStored{.stored = Stored::Nowhere};
inline constexpr FieldInfo NotCompared{.compared = false};

// Skips a number that only older files contain, as in field("", DroppedNumber, Until(2));
struct DroppedInt {
  void Serialize(CArchive& archive) const {
    int32_t value = 0;
    archive& value;
  }
  bool operator==(const DroppedInt&) const = default;
};
inline constexpr DroppedInt DroppedNumber;

inline bool IsInArchive(const CArchive& archive, const FieldInfo& info, int schema) {
  if (info.stored == Stored::Nowhere) return false;
  if (!archive.context.libraryForm || info.librarySince == FieldInfo::AsSchema)
    return schema >= info.since && schema <= info.until;
  if (info.librarySince == FieldInfo::Never) return false;
  if (archive.IsStoring()) return info.libraryUntil == INT_MAX;
  return archive.context.libraryVersion >= info.librarySince && archive.context.libraryVersion <= info.libraryUntil;
}

template <class T>
void ArchiveField(CArchive& archive, T& value, const FieldInfo& info) {
  if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    switch (info.stored) {
      case Stored::AsIs: archive& value; break;
      case Stored::Byte: archive.As<uint8_t>(value); break;
      case Stored::Word: archive.As<int16_t>(value); break;
      case Stored::Int: archive.As<int32_t>(value); break;
      case Stored::Float: archive.As<float>(value); break;
      case Stored::Nowhere: break;
    }
  } else if constexpr (requires { archive& value; }) {
    archive& value;
  } else {
    value.Serialize(archive);
  }
}

// Reads or writes the fields that T::Fields lists, but only those that a record with this schema number contains.
template <class T>
void ArchiveFields(CArchive& archive, T& record, int schema) {
  T::Fields(record, [&](const char*, auto& value, FieldInfo info = {}) {
    if (IsInArchive(archive, info, schema)) ArchiveField(archive, value, info);
  });
}

// True if all fields that count for comparisons are equal in `a` and `b`. `same` compares two
// values, for example floats with a tolerance.
template <class T, class Same = std::equal_to<>>
bool EqualFields(const T& a, const T& b, Same same = {}) {
  std::vector<const void*> values;
  T::Fields(a, [&](const char*, const auto& value, FieldInfo = {}) { values.push_back(&value); });
  bool equal = true;
  size_t index = 0;
  T::Fields(b, [&](const char*, const auto& value, FieldInfo info = {}) {
    using Value = std::remove_cvref_t<decltype(value)>;
    if (info.compared && !same(*static_cast<const Value*>(values[index]), value)) equal = false;
    ++index;
  });
  return equal;
}
