#pragma once
// How the plan of a concept is shown, and how items are picked in it.

class Profile;

struct ConceptViewOptions {
  ConceptViewOptions();  // sets the defaults for the unit system of the display

  static constexpr int LeastPickTolerance = 5;
  int PickTolerance = LeastPickTolerance;  // greatest distance in pixels at which a click picks an item
  float WorkAreaX = 0, WorkAreaY = 0;      // size of the area shown, in stored lengths
  float SnapX = 0, SnapY = 0;  // distance between the points that a click can pick, in feet or metres as displayed
  bool MemberName = true, GroupName = false, SnappedCoord = true, GridElevation = true;  // which labels are shown

  bool operator==(const ConceptViewOptions&) const = default;
  // Writes the options to the profile, with lengths in feet or metres as displayed.
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
