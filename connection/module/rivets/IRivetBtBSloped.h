#pragma once
// Designs the rivets between the hanger's face plates and the sloped girder.
#include "connection/module/rivets/RivetMethod.h"

class IRivetBtBSloped : public RivetMethod {
 public:
  explicit IRivetBtBSloped(const IBeamToBeamSloped& joint) : RivetMethod(joint, PlateRole::Face) {}

  JointRefusal CheckConnection() const override;  // checks whether girder and purlin can have rivets
  JointRefusal SelectFasteners(const DesignPass& pass) override;
  bool HoldsPull(const FacePull& pull) override;
  std::unique_ptr<IRivet> MakeGroup() const override;

 protected:
  RivetTask GetTask() const override;
};
