#include "member/records/PackedFields.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "platform/core/Errors.h"
#include "platform/core/OneLine.h"
#include "platform/core/Text.h"

namespace {
constexpr size_t textSize = 16;  // bytes of a text field, with the NUL at its end
}

void PackedFields::Put(size_t place, size_t size, bool isSigned, int64_t value) {
  const int64_t range = int64_t(1) << (8 * size);
  value = std::clamp(value, isSigned ? -range / 2 : 0, (isSigned ? range / 2 : range) - 1);
  for (size_t i = 0; i < size; ++i) bytes_.at(place + i) = static_cast<uint8_t>(value >> (8 * i));
}

int64_t PackedFields::Get(size_t place, size_t size, bool isSigned) const {
  int64_t value = 0;
  for (size_t i = 0; i < size; ++i) value |= int64_t(bytes_.at(place + i)) << (8 * i);
  const int64_t range = int64_t(1) << (8 * size);
  return isSigned && value >= range / 2 ? value - range : value;
}

void PackedFields::F32(size_t place, float& value) {
  uint32_t bits = std::bit_cast<uint32_t>(value);
  U32(place, bits);
  value = std::bit_cast<float>(bits);
  if (!std::isfinite(value))
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a value is not a number.");
}

void PackedFields::Text(size_t place, std::string& value) {
  if (storing) {
    const std::string text = ToStoredText(value);
    if (text.size() >= textSize)
      throw SuiteError(
          Format("The name \"%s\" is too long: the file can store at most %d characters.", value, textSize - 1));
    std::ranges::copy(text, bytes_.begin() + static_cast<std::ptrdiff_t>(place));
    return;
  }
  const auto start = bytes_.begin() + static_cast<std::ptrdiff_t>(place);
  value = ToOneLine(FromWindows1252(std::string(start, std::find(start, start + textSize - 1, 0))));
}
