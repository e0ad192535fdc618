#pragma once
#include "platform/core/Object.h"

class CArchive;

// How a continuous tie-down rod and the studs beside it are placed at one end of a wall or one side of an opening.
struct WTiedownConfiguration {
  enum class FloorOption : int { CopyToFloors, AlignFloors, None };
  enum class AdjustOption : int { Adjust, CheckOnly, None };

  // Sets the usual values of this level: on level 1 the rod reaches further below the wall.
  explicit WTiedownConfiguration(int level = 0);

  // Numbers of studs on either side of the bay in which the rod stands.
  int endStudCount = 3, farStudCount = 3;
  float offset = 0;  // from the end of the wall to the end studs
  float bayWidth = 0;
  float rodShift = 0;         // from the middle of the bay to the rod; positive: away from the end of the wall
  float topTermination = 0;   // from the end of the rod to the top of the wall
  float bottomExtension = 0;  // length of the rod below the wall
  float topBayWidth = 0;      // bay width that was entered for the top floor
  FloorOption floorOption = FloorOption::None;
  AdjustOption adjustOption = AdjustOption::None;
  int floor = 0, location = 0, side = 0;  // place in the tie-down run, see WTiedownSystem::Floor
  int system = -1;                        // id of the tie-down run; -1: none

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};
