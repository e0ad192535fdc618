#pragma once
// Bolts and lag screws under a load that is neither parallel nor perpendicular to grain. The member has to have room
// for the fasteners in both directions. The distances for such loads are in DowelDistances.h.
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

  // Returns the length that a row may have. If the load has only one component, only the rules of that direction apply.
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
