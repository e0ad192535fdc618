#pragma once
// Settings list their profile keys once; saving and loading follow the list:
//   template <class Self, class Visit> static void ProfileKeys(Self& self, Visit&& key) {
//     key({"Gravity Design", "LuZeroMoment"}, self.LuZeroMoment);
//   }
#include <cstdlib>
#include <span>
#include <string>
#include <type_traits>

#include "platform/core/Profile.h"
#include "platform/core/Text.h"

struct ProfileKey {
  const char* section;
  const char* key;
  const char* oldSection = nullptr;  // where older profiles kept it
  const char* oldKey = nullptr;      // null: the same key
  int decimals = 2;
  bool applies = true;              // to this region and edition
  double least = -1e9, most = 1e9;  // a number outside counts as missing
};

// A value that the profile names by a text.
struct ProfileChoice {
  const char* text;
  int value;
};

class ProfileWriter {
 public:
  explicit ProfileWriter(Profile& profile) : profile_(profile) {}
  template <class T>
  void operator()(const ProfileKey& key, const T& value) {
    if (!key.applies) return;
    if constexpr (std::is_same_v<T, bool>)
      profile_.Set(key.section, key.key, value ? "Yes" : "No");
    else if constexpr (std::is_floating_point_v<T>)
      profile_.Set(key.section, key.key, Format("%.*f", key.decimals, value));
    else
      profile_.SetInt(key.section, key.key, static_cast<int>(value));
  }
  template <class T>
  void operator()(const ProfileKey& key, const T& value, std::span<const ProfileChoice> choices, int) {
    if (!key.applies) return;
    for (const ProfileChoice& choice : choices)
      if (choice.value == static_cast<int>(value)) return profile_.Set(key.section, key.key, choice.text);
  }

 private:
  Profile& profile_;
};

// A missing key and an impossible number leave the value as it was.
class ProfileReader {
 public:
  explicit ProfileReader(const Profile& profile) : profile_(profile) {}
  template <class T>
  void operator()(const ProfileKey& key, T& value) {
    const auto text = Find(key);
    if (!text) return;
    double number = 0;
    const bool isNumber = ParseNumber(*text, number);
    if constexpr (std::is_same_v<T, bool>)
      value = isNumber ? number != 0 : *text == "Yes";
    else if (isNumber && number >= key.least && number <= key.most)
      value = static_cast<T>(number);
  }
  // A text that names no choice stands for `other`.
  template <class T>
  void operator()(const ProfileKey& key, T& value, std::span<const ProfileChoice> choices, int other) {
    const auto text = Find(key);
    if (!text) return;
    value = static_cast<T>(other);
    for (const ProfileChoice& choice : choices)
      if (*text == choice.text) value = static_cast<T>(choice.value);
  }

 private:
  std::optional<std::string> Find(const ProfileKey& key) const {
    if (!key.applies) return {};
    if (auto text = profile_.Find(key.section, key.key)) return text;
    if (!key.oldSection) return {};
    return profile_.Find(key.oldSection, key.oldKey ? key.oldKey : key.key);
  }
  const Profile& profile_;
};
