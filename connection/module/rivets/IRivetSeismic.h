#pragma once
// Designs the rivets between the hanger's side plates and both faces of the purlin, which resist its pull-out load.
#include "connection/module/rivets/IRivetPar.h"
#include "connection/module/rivets/RivetMethod.h"

class IRivetSeismic : public RivetMethod {
 public:
  explicit IRivetSeismic(const IBeamToBeamSloped& joint) : RivetMethod(joint, PlateRole::Side) {}

  // Refuses nothing, since the object for the rivets of the face plates checks both girder and purlin.
  JointRefusal CheckConnection() const override { return {}; }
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
