#pragma once
// Design values that users can only change in the profile, since no page of the settings sheet shows them. Only the
// editions for some firms write them there.

class Profile;

struct EditionValues {
  EditionValues();  // sets the defaults of the program's country

  // Resistances of an I-joist's reinforcement, in N/mm: to shear per depth (Vr), and to bearing per length (Br).
  float ReinforcementShear, ReinforcementBearing;
  float WindSpeed = 100, ImportanceFactor = 1;
  int Exposure = 2;

  bool operator==(const EditionValues&) const = default;
  void SaveToProfile(Profile& profile) const;  // writes only values that the running edition has
  void LoadFromProfile(const Profile& profile);
};
