#pragma once
#include <string>

class Profile;

// What the user prints on reports.
struct WLCompanySettings {
  std::string Name, Address, Phone, Fax;
  std::string Logo;  // path of a picture

  bool operator==(const WLCompanySettings&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);  // what is missing becomes empty
};
