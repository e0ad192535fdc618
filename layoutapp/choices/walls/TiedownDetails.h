#pragma once
// Edits how a continuous tie-down rod is placed at one end of a wall or one side of an opening. The building only
// changes when the user accepts the result.
#include "building/structure/TiedownEdits.h"
#include "common/text/FieldState.h"

namespace TiedownDetailsForm {
enum : int {
  Form = 50138,
  EndStuds = 50119,
  FarStuds = 1478,
  Offset = 50133,
  BayWidth = 50134,
  RodShift = 50136,
  TopTermination = 50127,   // distance from the end of the rod to the top of the highest wall
  BottomExtension = 50135,  // length of the rod below the lowest wall
  CopyToFloors = 50131,
  AlignFloors = 50128,
  LeaveFloors = 50132,
  Adjust = 50129,
  CheckOnly = 50130,
  LeaveRod = 1287,
};
}

// Returns the tie-down rod at this end of a wall or side of an opening, with the data to edit, or nothing if
// there is no rod. `level`: that of the wall.
std::optional<TiedownEdit> FindTiedown(const WStructure& structure, const WOpeningSide& side, int level);

class TiedownDetails {
 public:
  TiedownDetails(const WStructure& structure, const TiedownEdit& edit);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  const TiedownEdit& GetEdit() const { return edit_; }

 private:
  const WTiedownSystem& run_;
  const float wallHeight_;
  TiedownEdit edit_;
};
