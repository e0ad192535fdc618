#pragma once
// The area and the grid of the plan or the elevation. Lengths in stored units.

class CArchive;
class Profile;

struct LayoutViewSettings {
  static constexpr int Schema = 1;
  enum View : int { Plan = 0, Elevation = 1 };
  explicit LayoutViewSettings(View view = Plan);  // sets the defaults of the program and its country

  float top = 0, right = 0, bottom = 0, left = 0;  // edges of the area shown
  // Distance between the points that a click in the plan can pick. The elevation has the same value.
  float gridSpacing = 0;
  int gridInterval = 0;  // distance between grid lines, in multiples of gridSpacing; 0: no lines

  bool storedSwitch = false;  // kept for files

  // Stored only in the profile.
  // True: shows the whole model instead of the area between `top`, `right`, `bottom` and
  // `left`. Initially true for the elevation.
  bool fitToModel = false;
  bool fitToWindow = false;  // the drawing follows the window's size
  int rulerSpacing = 5;      // pixels between the finest marks; for both views
  // Ratio by which a zoom command enlarges or reduces the shown area: 0.25 for a quarter of its width and height.
  float zoomStep = 0.25f;

  bool operator==(const LayoutViewSettings&) const = default;
  static float GetLeastGridSpacing();  // least value of gridSpacing, in stored units

  void Serialize(CArchive& archive, View view, float planGridSpacing);
  void SaveToProfile(Profile& profile, View view) const;
  void LoadFromProfile(const Profile& profile, View view);
};
