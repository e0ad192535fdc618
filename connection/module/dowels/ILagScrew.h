#pragma once
// A group of lag screws. It is derived from the group of bolts for the same load direction, and also chooses the length
// of the screws so that they fit the member.
#include "connection/module/dowels/IBolt.h"
#include "connection/module/dowels/LagScrew.h"

template <class Bolts>
class ILagScrew : public Bolts {
 public:
  template <class... Place>
  explicit ILagScrew(const DowelTask& task, const Place&... place) : Bolts(WithScrews(task), place...) {}

  JointRefusal CheckConnection() const override {
    if (JointRefusal refusal = CheckLagScrewLengths(this->task)) return refusal;
    return Bolts::CheckConnection();
  }

 protected:
  SearchLevel<DowelLayout> ScrewLengths() const { return EachLagLengthThatFits(this->task.member.breadth); }

 private:
  static DowelTask WithScrews(DowelTask task) {
    task.isLagScrew = true;
    return task;
  }
};
