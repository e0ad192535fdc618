#pragma once
// Writes an old file of packed records field by field, in millimetres and newtons.
#include <cstring>

#include "common/loads/LoadCodes.h"
#include "common/units/UnitConversion.h"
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
  // Writes a record with the name, material and kind of this group. All other values are
  // those of a new group in an older program.
  OldFile& Group(const DesignGroupRecord& group, size_t size) {
    Record(0, size).Text(0, group.name).Text(16, group.materialName).Text(32, group.databaseFile);
    Word(48, static_cast<int>(group.kind)).Word(74, 1).Word(76, -1).Word(78, -1).Word(82, 1).Word(90, 1);
    Word(92, 9999).Word(94, 9999).Word(96, -1).Word(158, 2).Word(160, 1).Word(178, 11);
    Float(114, -1).Float(122, 1).Float(126, -1).Float(130, 1).Float(138, 360).Float(142, 180);
    return size > 180 ? Float(180, 1).Float(184, 1) : *this;
  }
  // These functions append numbers or a text without gaps, like the archives of older programs.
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

inline constexpr int OldConceptVersions[] = {23, 25, 27, 29, 31, 32, 34, 35, 36, 37, 38, 39};

// Returns a building with a wall that is 4 m long and 3 m high, and carries a line load of 2 kN/m.
inline OldFile MakeOldWallConcept(int version, const DesignGroupRecord& wall, const std::string& guid,
                                  int loadType = LoadCode::Dead) {
  const float metre = version < 35 ? 1000 : ToInternalLength(1, Metric, Scale::Metre),
              load = version < 35 ? 2 : ToInternalForce(2, Metric, Scale::Kilonewton) / metre;
  // Files of version 39 have space for two more levels, so the values behind the levels are 8 bytes further on.
  const size_t later = version == 39 ? 8 : 0, laterInLoad = later / 2;
  OldFile old(version, 590 + later);
  old.Text(204, "Barn").Word(414, 0).Float(418, 3 * metre).Word(446 + later, 1).Word(560 + later, 2);
  old.Word(574 + later, 0x0201).Word(576 + later, 200).Begin(48);
  old.Record(0, 10).Word(0, 1).Record(1, 10).Word(0, 2).Float(2, 4 * metre);
  old.Record(2, 10).Word(0, 1).Word(6, 1).EndLists(2);
  const int spacing = version == 23 ? 400 : version == 25 ? 16 : version < 35 || IsCanada() ? 4064 : 160;
  old.Group(wall, version <= 26 ? 188 : 330).Word(100, spacing).EndLists(2);
  old.Record(5, version <= 31 ? 312 : 1112).Text(0, "w1").Word(20, 1).Word(24, -1).Word(68, 1).Word(80, 2);
  old.Word(82, 2).EndLists(2).Record(0, 76 + laterInLoad).Word(16, 9473).Word(18, loadType).Float(22, load).Word(44, 1);
  old.Word(58 + laterInLoad, 2).Word(62 + laterInLoad, 1).Word(68 + laterInLoad, 2).Word(70 + laterInLoad, 2);
  old.EndLists();
  if (version > 36) old.Ints({0, 1, 0, 3, 1});
  if (version > 34) {
    // Settings of the project, the format and the preferences.
    old.String("Barn").String("").String("").String("").Begin(2).Ints({0, 1});
    // Settings of the gravity design.
    old.Floats({120, 0, 0}).Ints({0, 0, 0, 1, 1, 2}).Floats({1}).Ints({0, 0}).Floats({2}).Ints({1, 0});
    old.Floats({metre / 50, metre / 50}).Ints({1});
    // Settings of the analysis.
    old.Ints({0, 0, 0}).Floats({1, 1, 0.9f, 2, 1.25f, 1.6f, 1, 1.1f}).Ints({5, 1, 0, 0});
  }
  if (version > 37) old.String(guid);
  return old;
}

// Returns a beam of 4 m with a dead load of 2 kN/m and a seismic force of 8 kN.
inline OldFile MakeOldBeam(const DesignGroupRecord& group) {
  OldFile old(33, 590);
  old.Word(414, 1).Begin(48).EndLists(2).Group(group, 330).EndLists();
  old.Record(0, 1112).Text(0, "Lintel").Word(20, 1).Float(42, 4000).EndLists(3);
  old.Record(0, 76).Word(16, 9473).Word(18, 9481).Float(22, 2).Float(26, 2);
  old.Record(1, 76).Word(16, 9478).Word(18, 9495).Float(22, 8000).Float(30, 1000).EndLists();
  return old;
}

// Returns a column with a height of 3 m and an axial load of 9 kN.
inline OldFile MakeFirstVersionColumn(const DesignGroupRecord& group) {
  const bool canada = IsCanada();
  OldFile old(10, canada ? 560 : 586);
  old.Begin(48).EndLists(14 + 2).Group(group, canada ? 180 : 188).EndLists(2);
  old.Record(0, canada ? 1104 : 312).Word(20, 1).Float(canada ? 38 : 42, 3000).EndLists(2);
  old.Record(0, canada ? 80 : 76)
      .Word(16, 9479 - 512 * canada)
      .Word(18, 9481 - 512 * canada)
      .Float(22, 9000)
      .Float(26, 9000);
  if (canada) old.Float(42, 20);
  return old.EndLists();
}
