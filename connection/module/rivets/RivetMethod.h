#pragma once
// What the riveted plates of a hanger share: from the user's details through the search to the report.
#include "connection/module/host/IMethod.h"
#include "connection/module/rivets/IRivet.h"
#include "connection/module/rivets/IRivetPlate.h"

JointRefusal CheckRivetedMember(const RivetTask& task);  // can rivets carry a load in it?

class RivetMethod : public IMethod {
 public:
  RivetMethod(const IBeamToBeamSloped& joint, PlateRole role) : IMethod(joint, role), plate_(role) {}

  IRivetDetails& GetDetails() override { return details_; }
  void TransferResultsToDetails() override;
  std::unique_ptr<DetailsChoices> MakeChoices() override;
  IRivetPlate& GetPlate() override { return plate_; }
  const RivetSelection& GetSelection() const { return selection_; }  // of the last design

  virtual std::unique_ptr<IRivet> MakeGroup() const = 0;  // with all the room that the joint has

  void WriteStandards(JointReport& report) const override;
  void WriteResistance(JointReport& report, int indent) const override;
  void WriteFailure(JointReport& report) const override;

 protected:
  virtual RivetTask GetTask() const = 0;
  // From the profile; `otherwise` for a length that no rivet has.
  float ReadPreferredLength(const char* section, float missing, float otherwise) const;
  // Takes the outcome of a search over; its refusal with the plates' name, when it has one.
  JointRefusal Adopt(RivetSelection selection, const DetailsNeeds& needs);

  IRivetDetails details_;
  IRivetPlate plate_;
  RivetSelection selection_;
};
