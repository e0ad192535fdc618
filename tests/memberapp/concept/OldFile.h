#pragma once
// An old file of packed records, written field by field, in millimetres and newtons.
#include <cstring>

#include "common/units/Units.h"
#include "member/records/PackedRecords.h"
#include "platform/core/Text.h"

class OldFile {
 public:
  OldFile(int version, size_t globalsSize) {
    for (char c : Format("OXR%02d", version)) bytes.push_back(static_cast<uint8_t>(c));
    Begin(globalsSize).Word(408, IsUSA());
  }
  OldFile& Begin(size_t size) {
    start_ = bytes.size();
    bytes.resize(start_ + size);
    return *this;
  }
  OldFile& Record(int slot, size_t size) { return Begin(2).Word(0, slot).Begin(size); }
  OldFile& EndLists(int count = 1) {
    for (int i = 0; i < count; ++i) Begin(2).Word(0, -1);
    return *this;
  }
  OldFile& Word(size_t place, int value) { return Put(place, &value, 2); }
  OldFile& Float(size_t place, float value) { return Put(place, &value, 4); }
  OldFile& Text(size_t place, const std::string& text) { return Put(place, text.data(), text.size()); }
  OldFile& Group(const DesignGroupRecord& group, size_t size) {
    return Record(0, size).Put(0, PackGroup(group).data(), size);
  }
  std::vector<uint8_t> bytes;

 private:
  OldFile& Put(size_t place, const void* data, size_t size) {
    std::memcpy(&bytes[start_ + place], data, size);
    return *this;
  }
  size_t start_ = 0;
};
