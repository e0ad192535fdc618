#pragma once
// Timber rivets at the end of a member, loaded along its grain. Rows run along the grain, Sp apart.
#include "connection/module/rivets/IRivet.h"

class IRivetPar : public IRivet {
 public:
  struct Room {
    float plateLength;  // from the member's end
    float rowSpan;      // between the outer rows
  };
  IRivetPar(const RivetTask& task, Room room) : IRivet(task), room_(room) {}

  JointRefusal CheckDetails(const IRivetDetails& details) const override;
  JointRefusal CheckPattern(const IRivetDetails& details) const;  // the distances alone
  int GetMaxRows() const override;
  int GetMaxRivetsPerRow() const override;
  RivetDistanceRange GetEdgeEndRange(const IRivetDetails& layout) const override;

 protected:
  SearchOrder GetSearchOrder() const override;
  std::vector<float> GetEdgeEndChoices(const IRivetDetails& layout) const override;
  bool Fits(const IRivetDetails& layout) const override { return FindObstacle(layout) == 0; }

 private:
  int FindObstacle(const IRivetDetails& layout) const;  // its text; 0 when there is none

  Room room_;
};
