#include "layoutapp/editor/PictureImport.h"

#include <algorithm>

void PictureImport::Begin(int ofLevel) {
  const int before = levels;
  *this = {};
  levels = before;
  level = ofLevel;
}

void PictureImport::Pick(const WPoint& point) {
  if (!IsPicking()) return;
  const bool isFirst = step == Step::FirstPoint;
  points[isFirst ? 0 : 1] = point.InPlan();
  step = isFirst ? Step::Place : Step::Distance;
}

void PictureImport::GoBack() {
  if (step != Step::FirstPoint) step = static_cast<Step>(static_cast<int>(step) - 1);
}

void PlacePicture(WLLevelPicture& picture, const WPoint& low, const WPoint& high, float aspect) {
  const WPoint room = high - low;
  const float width = std::min(room.x, room.y / aspect);
  picture.size = {width, width * aspect};
  picture.origin = (low + (room - picture.size) / 2).InPlan();
  picture.hasScale = false;
}

Refusal CalibratePicture(WLLevelPicture& picture, const PictureImport& import) {
  const float apart = (import.points[1] - import.points[0]).GetPlanLength();
  if (apart <= import.points[0].GetResolution())
    return "The two points are the same. Go back and click the second point farther away.";
  const float factor = import.distance / apart;
  picture.origin = (picture.origin - import.points[0]) * factor + import.place;
  picture.size *= factor;
  picture.hasScale = true;
  return {};
}

int FindLowestWithPictureOf(const LayoutContent& content, int level) {
  const auto found = std::ranges::find(content.pictures, content.pictures.at(level - 1));
  return static_cast<int>(found - content.pictures.begin()) + 1;
}

void ReplacePicture(LayoutContent& content, int level, const WLLevelPicture& picture) {
  const auto first = content.pictures.begin() + level - 1;
  const WLLevelPicture former = *first;
  if (former.IsGiven()) std::replace(first, content.pictures.end(), former, picture);
  *first = picture;
}

int FindLevelWithoutPicture(const LayoutContent& content, const PictureImport& import) {
  for (int level = 1; level <= import.levels; ++level)
    if (!content.pictures.at(level - 1).IsGiven()) return level;
  return 0;
}

void FillUpperLevels(LayoutContent& content) {
  for (size_t i = 1; i < content.pictures.size(); ++i)
    if (!content.pictures[i].IsGiven()) content.pictures[i] = content.pictures[i - 1];
}
