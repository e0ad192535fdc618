#pragma once
// Places pictures under the plan, one level after the other. The user clicks a point of the picture and enters its
// position in the building, then clicks a second point and enters the distance between both.
#include <array>

#include "common/text/FieldState.h"
#include "layoutapp/document/LayoutContent.h"

struct PictureImport {
  enum class Step { FirstPoint, Place, SecondPoint, Distance };

  int levels = 1;  // number of levels with a picture of their own
  int level = 0;   // the level of the current picture; 0: none
  Step step = Step::FirstPoint;
  std::array<WPoint, 2> points;  // the two points that the user clicked on the picture
  WPoint place;                  // where the first point lies in the building
  float distance = 0;

  bool IsPicking() const { return level != 0 && (step == Step::FirstPoint || step == Step::SecondPoint); }
  void Begin(int ofLevel);
  void Pick(const WPoint& point);  // stores the point and goes to the next step
  void GoBack();
};

// Places the picture in the middle of the visible part of the plan. `aspect`: height / width of the picture.
void PlacePicture(WLLevelPicture& picture, const WPoint& low, const WPoint& high, float aspect);
// Moves and scales the picture so that the first point has the entered position and both points have the entered
// distance. Refuses if the points are the same.
Refusal CalibratePicture(WLLevelPicture& picture, const PictureImport& import);

// Returns the lowest level that has the same picture as `level`. The user places the picture only on
// that level, and the levels above follow.
int FindLowestWithPictureOf(const LayoutContent& content, int level);
void ReplacePicture(LayoutContent& content, int level, const WLLevelPicture& picture);

// Returns the lowest level without a picture; 0 if all levels have one.
int FindLevelWithoutPicture(const LayoutContent& content, const PictureImport& import);
// Gives each level without a picture that of the level below.
void FillUpperLevels(LayoutContent& content);
