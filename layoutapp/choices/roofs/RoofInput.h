#pragma once
// The form of a block's roof.
#include "layoutapp/choices/LayoutInput.h"

// The fields for the outline of the block have the same control numbers as in BlockForm.
namespace RoofForm {
enum : int {
  Block = 21300,
  Levels = 21303,
  Flat = 21311,
  AlongY = 21214,  // direction of the ridge
  AlongX = 21215,
  RidgeLocation = 21053,
  RidgeElevation = 21226,
  MatchOverhangs = 21237,
  SameSlopes = 21002,
  SameOppositeSlopes = 21353,
  CoversOpenGround = 91540,
  FirstEnd = 21233,  // frame around the roof types at the first end of the ridge
  SecondEnd = 21234,
  ToJoistAreas = 50066,
};
inline constexpr int FirstEndType[] = {21227, 21228, 21229}, SecondEndType[] = {21230, 21231, 21232};
inline constexpr int Slope[] = {21218, 21219, 21220, 21221};  // fields for the slope of the roof, by side of the block
inline constexpr int Overhang[] = {21222, 21223, 21224, 21225};
}  // namespace RoofForm

extern const LayoutSubject RoofInput;
