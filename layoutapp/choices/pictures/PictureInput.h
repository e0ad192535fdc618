#pragma once
// The form for importing pictures that are shown below the plan.
#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/editor/PictureImport.h"

namespace PictureForm {
enum : int {
  Levels = 21467,
  Start = 21466,
  Heading = 21465,
  Instruction = 21197,
  PlaceX = 21196,
  PlaceY = 21198,
  Distance = 22052,
  Next = 21215,
  Back = 21216,
};
inline constexpr int MostLevels = 8;
// The controls of the first level. Those of the other levels have the numbers that follow.
inline constexpr int LevelRow = 21469, Choose = 21477, FileName = 21485;
}  // namespace PictureForm

FieldStates DescribePictures(const LayoutInput& input, const PictureImport& import);
// Takes all entries except the choice of a file.
Refusal ApplyPictures(LayoutInput& input, PictureImport& import, const FieldEntry& entry);
// Takes the picture that the user has chosen for a level.
Refusal TakePicture(LayoutInput& input, PictureImport& import, int level, const WLLevelPicture& picture);
