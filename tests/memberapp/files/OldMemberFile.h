#pragma once
// Writes member files of all earlier versions value by value, as the programs of that time did.
#include <cstring>

#include "common/edition/CustomerOptions.h"
#include "memberapp/files/MemberFiles.h"

// The version of a file, and the schema versions of its classes.
struct MemberFileLayout {
  int version, member, load, product, beam, column, joist, support, analysis, gravity, preferences, format;
};
inline constexpr MemberFileLayout MemberFileLayouts[] = {
    {0, 3, 2, 1, 1, 1, 1, 0, 0, 0, 0, 0},    {1, 4, 4, 1, 1, 1, 2, 1, 0, 2, 0, 1},
    {2, 5, 6, 1, 2, 2, 2, 2, 1, 3, 1, 1},    {3, 6, 9, 2, 2, 2, 3, 3, 1, 6, 1, 1},
    {4, 7, 11, 2, 3, 3, 3, 4, 2, 10, 2, 1},  {5, 12, 14, 2, 3, 3, 3, 6, 2, 13, 3, 1},
    {6, 16, 17, 2, 4, 4, 3, 7, 3, 17, 3, 1}, {7, 18, 20, 2, 4, 4, 3, 7, 3, 22, 3, 1},
    {7, 21, 20, 2, 4, 4, 3, 7, 3, 22, 3, 1}, {7, 27, 20, 2, 4, 4, 3, 7, 3, 22, 3, 1}};

// A 4x12 of 12 ft with 80 plf dead load and 200 plf live load, as a beam or a joist, or a column with 72 plf of wind
// load. In the settings, joists have clear spans.
class OldMemberFile {
 public:
  OldMemberFile(const MemberFileLayout& layout, MemberKind kind, int notches = 0)
      : is_(layout), kind_(kind), notches_(notches) {
    Put(is_.version);
    PutClasses();
    if (is_.version >= 6) Put("Membrix 10.4");
    Put("OXR39", KindCode());
    PutMember();
    PutSupport();
    PutSettings();
    if (is_.version >= 1) PutSupport();
    if (is_.version >= 4) Put(0);
    if (is_.version >= 5) Put("an-old-identifier");
  }

  std::vector<uint8_t> bytes;

 private:
  template <class T>
  void PutOne(T value) {
    static_assert(sizeof value <= 4);
    const auto* first = reinterpret_cast<const uint8_t*>(&value);
    bytes.insert(bytes.end(), first, first + sizeof value);
  }
  void PutOne(const char* text) {
    PutOne(static_cast<uint8_t>(std::strlen(text)));
    bytes.insert(bytes.end(), text, text + std::strlen(text));
  }
  void Put(auto... values) { (PutOne(values), ...); }
  void PutIf(bool present, auto... values) {
    if (present) Put(values...);
  }

  bool IsColumn() const { return kind_ == MemberKind::Column; }
  int KindCode() const { return IsColumn() ? 2 : kind_ == MemberKind::Joist; }
  static float Inches(float length) { return length * (IsUSA() ? 1 : 25.4f); }
  static const char* Grade() { return IsUSA() ? "No.2" : "No.1/No.2"; }
  static constexpr uint8_t NoByte = 0;
  static constexpr uint16_t NoWord = 0;  // an unused value of 16 bits, or the count of an empty list

  void PutClasses() {
    const std::pair<const char*, int> classes[] = {{"WPoint", 0},
                                                   {"WPolygon", 1},
                                                   {"WQuadrilateral", 0},
                                                   {"WMemberData", is_.member},
                                                   {"WLoad", is_.load},
                                                   {"WLStandardMembers", 0},
                                                   {"WLSavedDesignSettings", 3},
                                                   {"WLSavedFormatSettings", is_.format},
                                                   {"WLSavedViewSettings", 0},
                                                   {"WLSavedProjectSettings", 0},
                                                   {"WLSavedSettings", 3},
                                                   {"WLSavedLoadSettings", 1},
                                                   {"WLSavedDefaultSettings", 1},
                                                   {"WLine", 0},
                                                   {"WProduct", is_.product},
                                                   {"WBeamData", is_.beam},
                                                   {"WColumnData", is_.column},
                                                   {"WJoistData", is_.joist},
                                                   {"WWallStudData", 1},
                                                   {"WSupportingMemberData", is_.support},
                                                   {"WSavedAnalysisSettings", is_.analysis},
                                                   {"WSavedGravityDesignSettings", is_.gravity},
                                                   {"WSavedPreferencesSettings", is_.preferences},
                                                   {"WNotch", 1},
                                                   {"WIJoist", 4},
                                                   {"WFloor", 2},
                                                   {"WReinforcement", 1}};
    for (const auto& [name, schema] : std::span(classes).first(is_.version < 2 ? 24 : is_.version < 7 ? 26 : 27)) {
      Put(uint16_t(0xFFFF), uint16_t(schema), uint16_t(std::strlen(name)));
      bytes.insert(bytes.end(), name, name + std::strlen(name));
    }
  }

  void PutLine() { Put(0, 1, 0.f, 0.f, Inches(144)); }

  void PutLoad(int type, float plf) {
    const int s = is_.load;
    const float intensity = plf * (IsUSA() ? 1.f / 12 : 0.0145939f), length = Inches(144);
    if (s < 3) {
      Put("Load", 1, type, 0.f, 0.f, length);
    } else {
      Put(0, NoWord);
      PutLine();
      Put("Load", type);
    }
    Put(intensity, intensity, 0, 1, -1, 0, 0, Inches(12), 0, 1);
    Put(0, 0, 0, 0, 0);
    PutIf(s >= 4, type == 0 ? 0 : 6, 0, 1, length, 0.f, -1);
    PutIf(s >= 5 && IsUSA(), 0);
    PutIf(s >= 5, 0);
    PutIf(s >= 6, NoByte);
    PutIf(s >= 7, 0.f, length);
    PutIf(s >= 9, 0.f);
    PutIf(s >= 11, 0, 0.f);
    for (int since : {12, 13}) PutIf(s >= since, 0.f);
    PutIf(s >= 14, "");
    for (int since : {15, 16}) PutIf(s >= since, 0);
    PutIf(s >= 17, NoByte);
    for (int since : {18, 19, 20}) PutIf(s >= since, 0);
  }

  void PutMemberData() {
    const int s = is_.member;
    const float width = IsUSA() ? 3.5f : 89, depth = IsUSA() ? 11.25f : 286;
    const int list = KindCode(), usage = IsColumn() ? 0 : 2 + list;
    Put("Lumber-soft", "D.Fir-L", Grade(), IsUSA() ? 4.f : width, IsUSA() ? 12.f : depth, 1, 0);
    PutIf(is_.product >= 2, "");
    Put(list, usage, 0, "B1", 0, 0, 0, 0, 0, 0, 0, 1, 0.f, 0.f, -1);
    for (int end = 0; end < 2; ++end) {
      Put(1, width, depth);
      PutIf(s >= 20, 0.f);
    }
    Put(1, 1, 0, 0, 0, 0, 1.f, 0, 0, 360.f, 240.f, 0, 0, 0);
    Put(uint16_t(IsColumn() ? 1 : 2));
    if (IsColumn()) {
      PutLoad(3, 72);
    } else {
      PutLoad(0, 80);
      PutLoad(1, 200);
    }
    Put(Inches(1), 0, 0, 0);
    Put(0.f, Inches(144), 0.f, 0.f, 0.f, 0.f);
    PutIf(s >= 4, 0.f);
    Put(uint16_t(0x100));
    PutIf(s < 26, NoByte);
    Put(NoWord, 0, NoWord, NoByte, 360.f);
    PutIf(s >= 5, NoByte, NoByte, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f, 0.f);
    PutIf(s >= 6, 0, 0, Inches(0.5f), 0, NoWord);
    PutIf(s >= 7, 0, 1.f, 1.f);
    if (s >= 8 && !IsColumn()) PutIJoist();
    PutIf(s >= 9, 0);
    PutIf(s >= 10, 0, 0, 0, 0);
    PutIf(s >= 11, 0, 0);
    PutIf(s >= 12, 0.f, 0, 0);
    PutIf(s >= 13, 0.f);
    PutIf(s >= 16, 0);
    PutIf(s >= 17, 0, 0);
    PutIf(s >= 14, NoWord);
    PutIf(s >= 18, 0);
    // Schema 19 adds an unused hanger. Its two sizes have 8 bytes each, written as two zeros.
    PutIf(s >= 19, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, "", "", 0);
    PutIf(s >= 21, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, NoByte, 0, 0, 0.f);
    PutIf(s >= 22, 0, 0, 0, 0, 0.f, NoByte);
    PutIf(s >= 23, 0.25f, 0);
    PutIf(s >= 24, 0.f, 0.f, 0, 0.95f, 0.8f);
  }

  void PutIJoist() {
    Put("", 0, 0, 0, 0, 0, 0);
    if (IsUSA()) return;
    Put("Floor", 0, Inches(0.625f), 0, 0, 0.f, 0, 0, 0, 0.f, 0.f, "", "", "", 0.f, 0.f, "", 0, 0.f);
    PutIf(GetCustomer().strongbacks, 0, 0);
    Put(0.f);
  }

  // Writes a list of notches at the bottom of the member, with depths of 1 in, 2 in and so on. The last notch belongs
  // to the last end of the member. Next follow the cantilevers, and in old files the ends that have notches.
  void PutNotches() {
    Put(uint16_t(notches_));
    for (int i = 1; i <= notches_; ++i) Put(0, 0, Inches(3), Inches(static_cast<float>(i)), 0.f, 0.f);
    Put(0);
    PutIf(is_.beam < 4, notches_ ? NotchKind::Bottom : NotchKind::None, notches_ ? 2 : -1);
  }

  void PutMember() {
    PutLine();
    PutMemberData();
    if (IsColumn()) {
      Put(0, 0, -1.f, 1.f);
      PutIf(is_.column < 3, 0.f);
      Put(-1.f, 0.8f);
      PutIf(is_.column < 3, 0.f);
      PutIf(is_.column == 2, 0);
      return PutIf(is_.column >= 4, 0.f);
    }
    PutNotches();
    Put(0.f, -1.f, 0);
    PutIf(is_.beam == 2 || is_.beam == 3, NoByte, 0);
    PutIf(is_.beam >= 3, 0);
    if (kind_ != MemberKind::Joist) return;
    Put(Inches(24), 4, 1, 0);  // subfloor for the first vibration method: thickness number 4
    PutIf(is_.joist >= 2, 0.f);
    PutIf(is_.joist >= 3, 0, 2, 0, 0, -1, 0, 0, 0, 1200.f, 1, 0.f);  // subfloor for later vibration methods
  }

  // Writes a support that isn't wood and is 3.5 in long.
  void PutSupport() {
    const int s = is_.support;
    Put(0, "", "", "", 0.f, 0.f, 1, 0);
    PutIf(is_.product >= 2, "");
    PutIf(s >= 1, 5, Inches(3.5f), 0);
    PutIf(s >= 2, 1, -1.f, 0, 0, 0, 0);
    PutIf(s >= 3, -1.f, -1.f, 1);
    PutIf(s >= 4, 0);
    PutIf(s >= 5, 2);
    PutIf(s >= 6, -1.f);
    PutIf(s >= 7, 1);
  }

  void PutGravitySettings() {
    const int s = is_.gravity;
    Put(120.f);
    PutIf(s < 20, 0.f);
    Put(0.f);
    PutIf(s == 0, 0.f, 0.f);
    Put(0, 0, 0, 1, 1);
    PutIf(s == 0, 0, 0);
    Put(0);
    PutIf(s >= 1, Inches(1), 0);
    PutIf(s >= 2, 0);
    PutIf(s > 2 || (s == 2 && IsUSA()), 1.5f, 1);
    PutIf(s >= 3, kind_ == MemberKind::Joist ? 1 : 0, Inches(0.5f), Inches(0.5f), 1);
    for (int since : {4, 5, 6}) PutIf(s >= since, 0);
    PutIf(s >= 7, 1.f / 6);
    PutIf(s >= 8, 0);
    PutIf(s >= 9, 0, 1, 1);
    for (int since : {10, 11}) PutIf(s >= since, 0);
    PutIf(s >= 12, IsUSA() ? -1 : 2014);
    PutIf(s >= 13, 0);
    PutIf(s >= 15, 0.f);
    PutIf(s >= 16, IsUSA() ? -1 : 2015);
    PutIf(s >= 17, 0, 0);
    PutIf(s >= 18 && IsUSA(), 0);
    PutIf(s >= 19, 1);
    PutIf(s >= 21, 1, 1, 1);
    PutIf(s >= 22, 0.25f, 1, 0);
  }

  void PutSettings() {
    Put("Job 17", "", "", "", uint16_t(IsUSA() ? 0 : 1));
    PutIf(is_.format >= 1, 1);
    Put(0);
    for (int since : {1, 2, 3, 3}) PutIf(is_.preferences >= since, 0);
    PutGravitySettings();
    Put(0, 0, 0, 1.f, 1.f, 0.9f, 2.f, 1.25f, 1.6f, 1.f, 1.15f, 5, 0);
    PutIf(is_.analysis >= 1, 1, 1);  // the second 1: only the creep of permanent loads counts in the total deflection
    PutIf(is_.analysis >= 2 && IsUSA(), 0);
  }

  MemberFileLayout is_;
  MemberKind kind_;
  const int notches_;
};
