#pragma once
// How pictures below the plan are brought to their place and size, one level after the other: a point of the picture is
// clicked and its place in the building entered, then a second one and their true distance.
#include <array>

#include "common/text/FieldState.h"
#include "layoutapp/document/LayoutContent.h"

struct PictureImport {
  enum class Step { FirstPoint, Place, SecondPoint, Distance };

  int levels = 1;  // that have a picture of their own
  int level = 0;   // that is being placed; 0 none
  Step step = Step::FirstPoint;
  std::array<WPoint, 2> points;  // clicked on the picture
  WPoint place;                  // of the first one, in the building
  float distance = 0;

  bool IsPicking() const { return level != 0 && (step == Step::FirstPoint || step == Step::SecondPoint); }
  void Begin(int ofLevel);
  void Pick(const WPoint& point);  // and the next step
  void GoBack();
};

// In the middle of the part of the plan that is in sight. `aspect`: height over width of the picture.
void PlacePicture(WLLevelPicture& picture, const WPoint& low, const WPoint& high, float aspect);
// Moves and scales the picture so that its first point lies at the place and both are as far apart as entered. Refused
// when they are one.
Refusal CalibratePicture(WLLevelPicture& picture, const PictureImport& import);

// Levels above may show the same one. The lowest of them is placed, and the others follow.
int FindLowestWithPictureOf(const LayoutContent& content, int level);
void ReplacePicture(LayoutContent& content, int level, const WLLevelPicture& picture);

int FindLevelWithoutPicture(const LayoutContent& content, const PictureImport& import);  // 0 when all have theirs
// Levels above the last picture show that one.
void FillUpperLevels(LayoutContent& content);
