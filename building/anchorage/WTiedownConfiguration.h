#pragma once
#include "platform/core/Object.h"

class CArchive;

// How the hardware of a continuous tie-down rod sits at one wall end or one side of an opening.
struct WTiedownConfiguration {
  enum class FloorOption : int { CopyToFloors, AlignFloors, None };
  enum class AdjustOption : int { Adjust, CheckOnly, None };

  explicit WTiedownConfiguration(int level = 0);  // a rod reaches deeper below the lowest storey

  int endStudCount = 3, farStudCount = 3;  // on either side of the bay for the rod
  float offset = 0;                        // from the wall's end to the end studs
  float bayWidth = 0;
  float rodShift = 0;         // sideways, on this floor
  float topTermination = 0;   // from the rod's end to the top of the wall
  float bottomExtension = 0;  // of the rod below the wall
  float topBayWidth = 0;      // as entered for the top floor
  FloorOption floorOption = FloorOption::None;
  AdjustOption adjustOption = AdjustOption::None;
  int floor = 0, location = 0, side = 0;  // its place in the run
  int system = -1;                        // id of the run

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};
