#pragma once
// An old file of packed records, written field by field, in millimetres and newtons.
#include <cstring>

#include "common/units/Units.h"
#include "member/records/DesignGroupRecord.h"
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
  // Name, material and kind of that one, in a record with the values that a new group of an older program had.
  OldFile& Group(const DesignGroupRecord& group, size_t size) {
    Record(0, size).Text(0, group.name).Text(16, group.materialName).Text(32, group.databaseFile);
    Word(48, static_cast<int>(group.kind)).Word(74, 1).Word(76, -1).Word(78, -1).Word(82, 1).Word(90, 1);
    Word(92, 9999).Word(94, 9999).Word(96, -1).Word(158, 2).Word(160, 1).Word(178, 11);
    Float(114, -1).Float(122, 1).Float(126, -1).Float(130, 1).Float(138, 360).Float(142, 180);
    return size > 180 ? Float(180, 1).Float(184, 1) : *this;
  }
  // In the form of an archive.
  OldFile& Ints(std::initializer_list<int> values) {
    for (int value : values) Begin(4).Put(0, &value, 4);
    return *this;
  }
  OldFile& Floats(std::initializer_list<float> values) {
    for (float value : values) Begin(4).Float(0, value);
    return *this;
  }
  OldFile& String(const std::string& text) {
    return Begin(1 + text.size()).Text(0, static_cast<char>(text.size()) + text);
  }
  std::vector<uint8_t> bytes;

 private:
  OldFile& Put(size_t place, const void* data, size_t size) {
    std::memcpy(&bytes[start_ + place], data, size);
    return *this;
  }
  size_t start_ = 0;
};
