#pragma once
// Designs the rivets between the hanger's side plates and both faces of the purlin, which resist its pull-out load.
#include "connection/module/rivets/IRivetPar.h"
#include "connection/module/rivets/RivetMethod.h"

class IRivetSeismic : public RivetMethod {
 public:
  explicit IRivetSeismic(const IBeamToBeamSloped& joint) : RivetMethod(joint, PlateRole::Side) {}

  JointRefusal CheckConnection() const override { return {}; }  // the method for the face plates checks both members
  JointRefusal CheckPurlin() const { return CheckRivetedMember(GetTask()); }
  bool CanHoldSeatMoment() const override { return !CheckPurlin(); }
  JointRefusal SelectFasteners(const DesignPass& pass) override;
  std::unique_ptr<IRivet> MakeGroup() const override;
  float GetMaxPlateLength() const override;

 protected:
  RivetTask GetTask() const override;

 private:
  IRivetPar MakeGroup(float heightShare) const;
  RivetSelection DesignSidePlate(const IRivetDetails& details) const;
  RivetSelection CheckSidePlate(IRivetDetails details) const;
  void SizePlate(const IRivetDetails& layout);

  float pulledMiddle_ = 0;  // height of the middle of those rivets in the face plates that are pulled out
};
