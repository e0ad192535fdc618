#pragma once
// Timber rivets at the end of a member under a load parallel to grain. Their rows
// run along the grain, at a distance of Sp.
#include "connection/module/rivets/IRivet.h"

class IRivetPar : public IRivet {
 public:
  struct Room {
    float plateLength;  // length of the plate, from the member's end
    float rowSpan;      // largest distance between the outer rows
  };
  IRivetPar(const RivetTask& task, Room room) : IRivet(task), room_(room) {}

  JointRefusal CheckDetails(const IRivetDetails& details) const override;
  JointRefusal CheckPattern(const IRivetDetails& details) const;  // checks only whether the rivets have room
  int GetMaxRows() const override;
  int GetMaxRivetsPerRow() const override;
  RivetDistanceRange GetEdgeEndRange(const IRivetDetails& layout) const override;

 protected:
  SearchOrder GetSearchOrder() const override;
  std::vector<float> GetEdgeEndChoices(const IRivetDetails& layout) const override;
  bool Fits(const IRivetDetails& layout) const override { return FindObstacle(layout) == 0; }

 private:
  // Returns the number of the text that says why the layout has no room in the joint, or 0 if it has room.
  int FindObstacle(const IRivetDetails& layout) const;

  Room room_;
};
