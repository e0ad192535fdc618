#pragma once
// How the plan of a concept is shown, and how items are picked in it.

class Profile;

struct ConceptViewOptions {
  ConceptViewOptions();  // the defaults of the display's unit system

  static constexpr int LeastPickTolerance = 5;
  int PickTolerance = LeastPickTolerance;                                                // pixels
  float WorkAreaX = 0, WorkAreaY = 0;                                                    // stored lengths
  float SnapX = 0, SnapY = 0;                                                            // feet or metres, as displayed
  bool MemberName = true, GroupName = false, SnappedCoord = true, GridElevation = true;  // labels

  bool operator==(const ConceptViewOptions&) const = default;
  // The profile stores feet or metres, as displayed.
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
