#pragma once
// Adds lag screws to the bolts of any load direction: their length has to fit the member, and is searched too.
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
