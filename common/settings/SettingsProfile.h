#pragma once
// Each settings class lists its profile keys once. Saving, loading and checking use that list:
//   template <class Self, class Visit> static void ProfileKeys(Self& self, Visit&& key) {
//     key({"Gravity Design", "LuZeroMoment"}, self.LuZeroMoment);
//     key(ProfileKey{"Gravity Design", "BendRatio"}.Within(0, 1), self.BendRatio);
//   }
#include <optional>
#include <span>
#include <string>
#include <type_traits>

#include "common/units/QuantityField.h"
#include "common/units/Units.h"
#include "platform/core/Archive.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

struct ProfileKey {
  const char* section;
  const char* key;
  const char* oldSection = nullptr;  // the section in older profiles; null: the same section
  const char* oldKey = nullptr;      // the key in older profiles; null: the same key
  bool applies = true;               // false: the program's country or edition has no such setting
  double least = -1e9, most = 1e9;
  std::optional<Quantity> quantity = {};  // kind of a value that the profile stores with its unit, like 6 in or 0.5 kPa
  QuantityField (*getField)() = nullptr;  // returns the field in which users type the value; its limits apply too
  std::optional<float> usual = {};        // replaces a value that the field refuses; empty: the nearest limit does

  ProfileKey Within(double from, double to) const {
    ProfileKey limited = *this;
    limited.least = from;
    limited.most = to;
    return limited;
  }
  ProfileKey OnlyIf(bool condition) const {
    ProfileKey limited = *this;
    limited.applies = condition;
    return limited;
  }
  ProfileKey As(Quantity kind) const {
    ProfileKey withUnit = *this;
    withUnit.quantity = kind;
    return withUnit;
  }
  ProfileKey TypedIn(QuantityField (*field)(), std::optional<float> usualValue = {}) const {
    ProfileKey typed = *this;
    typed.getField = field;
    typed.usual = usualValue;
    return typed;
  }
  // True if the number is within `least` and `most`. Allows for rounding: a
  // float may exceed its limit by the last digit.
  bool Admits(double number) const { return number >= least - 1e-6 && number <= most + 1e-6; }
  // Returns a sentence with the limits of the field in which users type the
  // value; empty if the field accepts the number.
  std::string FindFaultOfField(double number) const;
};

// One choice of a setting, as text in the profile and as value in the program. If several texts have
// the same value, the first text is written.
struct ProfileChoice {
  const char* text;
  int value;
};
using ProfileChoices = std::span<const ProfileChoice>;
inline constexpr ProfileChoice YesOrNo[] = {{"Yes", 1}, {"No", 0}, {"1", 1}, {"0", 0}};
inline constexpr ProfileChoice OneOrZero[] = {{"1", 1}, {"0", 0}, {"Yes", 1}, {"No", 0}};

class ProfileWriter {
 public:
  explicit ProfileWriter(Profile& profile) : profile_(profile) {}
  template <class T>
  void operator()(const ProfileKey& key, const T& value) {
    if constexpr (std::is_same_v<T, bool>)
      (*this)(key, value, YesOrNo);
    else if (key.applies && key.quantity)
      profile_.Set(key.section, key.key, WriteQuantity(*key.quantity, static_cast<float>(value)));
    else if (key.applies)
      profile_.SetNumber(key.section, key.key, static_cast<double>(value));
  }
  template <class T>
  void operator()(const ProfileKey& key, const T& value, ProfileChoices choices) {
    if (!key.applies) return;
    for (const ProfileChoice& choice : choices)
      if (choice.value == static_cast<int>(value)) return profile_.Set(key.section, key.key, choice.text);
  }

 private:
  static std::string WriteQuantity(Quantity kind, float value);

  Profile& profile_;
};

// Reads settings from the profile. A setting stays unchanged if its key is missing or empty. It also stays unchanged if
// the value is beyond the limits, and a message then reports this value.
class ProfileReader {
 public:
  explicit ProfileReader(const Profile& profile) : profile_(profile) {}
  template <class T>
  void operator()(const ProfileKey& key, T& value) const {
    if constexpr (std::is_same_v<T, bool>)
      (*this)(key, value, YesOrNo);
    else if (const std::optional<double> number = ReadNumber(key))
      value = static_cast<T>(*number);
  }
  template <class T>
  void operator()(const ProfileKey& key, T& value, ProfileChoices choices) const {
    if (const std::optional<int> code = ReadChoice(key, choices)) value = static_cast<T>(*code);
  }

 private:
  std::string Find(const ProfileKey& key) const;
  std::optional<double> ReadNumber(const ProfileKey& key) const;
  std::optional<int> ReadChoice(const ProfileKey& key, ProfileChoices choices) const;
  void TellRefused(const ProfileKey& key, const std::string& text) const;

  const Profile& profile_;
};

// Checks the settings of a document. Throws an ArchiveError for a value that no version of the program
// could store. If only the form refuses a value, the nearest one that the form accepts replaces the
// value, and a message reports the change.
class StoredSettingCheck {
 public:
  explicit StoredSettingCheck(const CArchive& archive) : archive_(archive) {}
  template <class T>
  void operator()(const ProfileKey& key, T& value) const {
    if (const std::optional<float> taken = FindReplacement(key, static_cast<double>(value)))
      value = static_cast<T>(*taken);
  }
  template <class T>
  void operator()(const ProfileKey& key, const T& value, ProfileChoices choices) const {
    bool listed = false;
    for (const ProfileChoice& choice : choices) listed = listed || choice.value == static_cast<int>(value);
    Require(key, listed);
  }

 private:
  static void Require(const ProfileKey& key, bool possible);
  std::optional<float> FindReplacement(const ProfileKey& key, double value) const;

  const CArchive& archive_;
};
