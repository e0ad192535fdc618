#pragma once
// Records of a fixed size, as in member data files: little-endian, with each field at a fixed place. One function lists
// the places, for reading and for writing:
//   void Exchange(PackedFields& fields, GRIDLINE& line) { fields.U16(0, line.number); … }
#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

class PackedFields {
 public:
  // Starts an empty record, into which fields are written. The bytes between them stay 0.
  explicit PackedFields(size_t size) : storing(true), bytes_(size) {}
  explicit PackedFields(std::vector<uint8_t> bytes) : storing(false), bytes_(std::move(bytes)) {}

  const bool storing;
  std::vector<uint8_t> TakeBytes() { return std::move(bytes_); }

  // Reads or writes whole numbers, switches and codes. A number that is too large for its
  // place becomes the largest one that fits.
  template <class T>
  void U8(size_t place, T& value) {
    Whole(place, 1, false, value);
  }
  template <class T>
  void U16(size_t place, T& value) {
    Whole(place, 2, false, value);
  }
  template <class T>
  void I16(size_t place, T& value) {
    Whole(place, 2, true, value);
  }
  void U32(size_t place, uint32_t& value) { Whole(place, 4, false, value); }
  template <class T>
  void I32(size_t place, T& value) {
    Whole(place, 4, true, value);
  }
  void F32(size_t place, float& value);
  void Text(size_t place, std::string& value);  // reads or writes a text of up to 15 characters

 private:
  template <class T>
  void Whole(size_t place, size_t size, bool isSigned, T& value) {
    if (storing)
      Put(place, size, isSigned, static_cast<int64_t>(value));
    else if constexpr (std::is_same_v<T, bool>)
      value = Get(place, size, isSigned) != 0;
    else
      value = static_cast<T>(Get(place, size, isSigned));
  }
  void Put(size_t place, size_t size, bool isSigned, int64_t value);
  int64_t Get(size_t place, size_t size, bool isSigned) const;

  std::vector<uint8_t> bytes_;
};
