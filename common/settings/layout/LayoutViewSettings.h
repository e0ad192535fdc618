#pragma once
// The area and the grid of the plan or the elevation. Lengths in stored units.

class CArchive;
class Profile;

struct LayoutViewSettings {
  static constexpr int Schema = 1;
  enum View : int { Plan = 0, Elevation = 1 };
  explicit LayoutViewSettings(View view = Plan);  // the defaults of the running region and program

  float top = 0, right = 0, bottom = 0, left = 0;  // of the area shown
  float gridSpacing = 0;                           // the step of points picked in the plan; both views share it
  int gridInterval = 0;                            // a grid line every so many steps, 0 none

  bool storedSwitch = false;  // kept for files

  // In the profile alone.
  bool fitToModel = false;   // instead of the area above; the elevation's choice at first
  bool fitToWindow = false;  // the drawing follows the window's size
  int rulerSpacing = 5;      // pixels between the finest marks; of both views
  float zoomStep = 0.25f;    // of the area shown

  bool operator==(const LayoutViewSettings&) const = default;
  static float GetLeastGridSpacing();  // of the display

  void Serialize(CArchive& archive, View view, float planGridSpacing);
  void SaveToProfile(Profile& profile, View view) const;
  void LoadFromProfile(const Profile& profile, View view);
};
