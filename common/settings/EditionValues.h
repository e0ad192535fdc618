#pragma once
// Values that some firms' editions keep in the profile alone, without a page of the settings sheet.

class Profile;

struct EditionValues {
  EditionValues();  // the defaults of the running region

  float ReinforcementShear, ReinforcementBearing;  // Vr and Br of an I-joist's reinforcement, N per mm
  float WindSpeed = 100, ImportanceFactor = 1;
  int Exposure = 2;

  bool operator==(const EditionValues&) const = default;
  void SaveToProfile(Profile& profile) const;  // only those that the edition has
  void LoadFromProfile(const Profile& profile);
};
