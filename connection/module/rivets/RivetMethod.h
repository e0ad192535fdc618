#pragma once
// Designs the riveted plates of a hanger. Reads the details that the user has entered, searches for a layout of rivets,
// and writes the report. The derived classes describe the loads of the face plates and of the side plates.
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
  // Stores the layout that a search has found. If the search found that these plates can't have rivets, returns the
  // reason, with "Face Plates" or "Side Plates" in its text.
  JointRefusal Adopt(RivetSelection selection, const DetailsNeeds& needs);

  IRivetDetails details_;
  IRivetPlate plate_;
  RivetSelection selection_;
};
