#pragma once
// Bolts and lag screws under a load with a component along the grain and one across it. The member must take the
// fasteners in both directions; the distances that follow are in DowelDistances.h.
#include "connection/module/dowels/IBoltPar.h"
#include "connection/module/dowels/IBoltPerp.h"

class IBoltCombined : public IBolt {
 public:
  IBoltCombined(const DowelTask& task, const ParallelRoom& along, const PerpendicularRoom& across)
      : IBolt(task), along_(task, along), across_(task, across) {}

  JointRefusal CheckConnection() const override {
    if (JointRefusal refusal = across_.CheckConnection()) return refusal;
    return along_.CheckConnection();
  }

  // Where one component is missing, the rules of the other direction hold alone.
  float GetAvailableInRowLength(const DowelLayout& layout) const final {
    if (task.IsParallelOnly()) return along_.GetAvailableInRowLength(layout);
    if (task.IsPerpendicularOnly()) return across_.GetAvailableInRowLength(layout);
    return GetAvailableLengthAtAngle(layout);
  }

 protected:
  virtual float GetAvailableLengthAtAngle(const DowelLayout& layout) const = 0;

 private:
  IBoltPar along_;
  IBoltPerp across_;
};

using ILagScrewCombined = ILagScrew<IBoltCombined>;
