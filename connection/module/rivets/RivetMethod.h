#pragma once
// The common part of the methods for riveted hanger plates, from the user's details through the search to the report.
#include "connection/module/host/IMethod.h"
#include "connection/module/rivets/IRivet.h"
#include "connection/module/rivets/IRivetPlate.h"

JointRefusal CheckRivetedMember(const RivetTask& task);  // refuses members that can't have rivets

class RivetMethod : public IMethod {
 public:
  RivetMethod(const IBeamToBeamSloped& joint, PlateRole role) : IMethod(joint, role), plate_(role) {}

  IRivetDetails& GetDetails() override { return details_; }
  void TransferResultsToDetails() override;
  std::unique_ptr<DetailsChoices> MakeChoices() override;
  IRivetPlate& GetPlate() override { return plate_; }
  const RivetSelection& GetSelection() const { return selection_; }  // result of the last design

  // Returns a group of rivets for this joint, with which the search can try
  // layouts. It may use all the room in the joint.
  virtual std::unique_ptr<IRivet> MakeGroup() const = 0;

  void WriteStandards(JointReport& report) const override;
  void WriteResistance(JointReport& report, int indent) const override;
  void WriteFailure(JointReport& report) const override;

 protected:
  virtual RivetTask GetTask() const = 0;
  // Reads the preferred rivet length from the profile. `missing`: the length if there is no entry. `otherwise`: the
  // length if the entry is no length of a rivet.
  float ReadPreferredLength(const char* section, float missing, float otherwise) const;
  // Stores the result of a search, or returns its refusal with the name of the plates.
  JointRefusal Adopt(RivetSelection selection, const DetailsNeeds& needs);

  IRivetDetails details_;
  IRivetPlate plate_;
  RivetSelection selection_;
};
