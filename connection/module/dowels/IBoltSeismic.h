#pragma once
// The side plates of the hanger, bolted through the purlin against its pull-out load.
#include "connection/module/dowels/DowelMethod.h"

class IBoltPar;

class IBoltSeismic : public DowelMethod {
 public:
  explicit IBoltSeismic(const IBeamToBeamSloped& joint) : DowelMethod(joint, PlateRole::Side) {}
  JointRefusal SelectFasteners(const DesignPass& pass) override;

  EndDistanceRange GetEndDistanceRange() const override;
  float GetEndLength(const IBoltDetails& pattern) const override;
  float GetMaxPlateLength() const override;
  float GetMinPlateLength(float diameter) const override;

 protected:
  DowelTask GetTask() const override;
  std::unique_ptr<IBolt> MakeGroup(const IBoltDetails& details) const override;

 private:
  IBoltPar MakeGroup(const IBoltDetails& details, float heightShare) const;
  JointRefusal DesignSidePlates(const IBoltDetails& details);
  JointRefusal LayOutWithoutLoad(const IBoltDetails& details);
  void LayOutSidePlates(const IBoltPar& group, const DowelLayout& layout);

  // Heights above the seat: the top of the face plates, and the middle of their fasteners that hold the
  // pull-out load. Both are 0 without such a load.
  float pulledHeight_ = 0, pulledMiddle_ = 0;
};
