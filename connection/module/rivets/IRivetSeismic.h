#pragma once
// The side plates of the hanger, riveted to both faces of the purlin against its pull-out load.
#include "connection/module/rivets/IRivetPar.h"
#include "connection/module/rivets/RivetMethod.h"

class IRivetSeismic : public RivetMethod {
 public:
  explicit IRivetSeismic(const IBeamToBeamSloped& joint) : RivetMethod(joint, PlateRole::Side) {}

  JointRefusal CheckConnection() const override { return {}; }  // the face plates ask for both members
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

  float pulledMiddle_ = 0;  // of the face plates' rivets
};
