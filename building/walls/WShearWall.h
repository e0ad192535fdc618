#pragma once
#include "building/framing/WFrame.h"
#include "building/walls/WPier.h"
#include "common/loads/WLoadArray.h"

enum class WWallDesign : int {
  Unset = -1,
  NotShearWall = 0,
  Segmented = 1,
  Perforated = 2,
  ForceTransfer = 3,  // around openings
  Proprietary = 5,
};

// A wall of the building.
class WShearWall : public WFrame {
  RUNTIME_CLASS_OF(WShearWall)
 public:
  using WFrame::WFrame;

  WWallDesign designType = WWallDesign::Unset;
  int blockIndex = -1;                                                 // of the block that it belongs to
  WFaceIndex faceIndex = WFaceIndex::None;                             // of the storey's face on which it stands
  std::array<WOpeningSide, 2> ends{WOpeningSide(1), WOpeningSide(1)};  // how its start and its end are held down
  WWallPiers piers;  // of force-transfer walls, as of the last BuildPiers; else empty

  WFaceIndex GetStoreyWallIndex() const { return IsInterior() ? WFaceIndex::None : faceIndex; }
  void BuildPiers(bool uniformHeights, const AspectFactor& factor) {
    piers = WWallPiers(*this, openings, uniformHeights, factor);
  }
  // How new openings are held down: their start side like the wall's end, their end side like its start.
  // `hasAnchorBolt` knows the hold-down products.
  std::array<WOpeningSide, 2> GetNewOpeningSides(const std::function<bool(int holddown)>& hasAnchorBolt) const;
  // Sets the factors of the wall's sides to those of the pier with the largest force for them; NoPier without any.
  int FindGoverningPier(int direction, int forceCase);
  // For a new height of the wall: openings that leave too little above them go. `isFinal`: the storey changes now.
  void RemoveOpeningsAbove(float height, bool isFinal);
  // What perforates the wall between two places along it. Low openings count a third of the wall's height.
  float GetPerforationOpeningArea(float from, float to) const;
};

using WWallArray = MPtrArray<WShearWall>;
