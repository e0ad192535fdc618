#pragma once
#include <string>

class Profile;

// The user's company, as printed on reports.
struct WLCompanySettings {
  std::string Name, Address, Phone, Fax;
  std::string Logo;  // path of a picture

  bool operator==(const WLCompanySettings&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);  // missing values become empty
};
