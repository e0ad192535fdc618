#pragma once
// Designs the bolted or lag-screwed plates of a hanger. Reads the details that the user has entered,
// searches for a layout of fasteners, and writes the report. The derived classes describe the loads
// of the face plates and of the side plates.
#include "connection/module/dowels/IBolt.h"
#include "connection/module/dowels/IBoltPlate.h"
#include "connection/module/host/IDowel.h"

// returns the message that the entered details of these plates don't fit the member
JointRefusal RefuseDetailsOf(PlateRole role);

class DowelMethod : public IDowel {
 public:
  DowelMethod(const IBeamToBeamSloped& joint, PlateRole role) : IDowel(joint, role), plate_(role) {}

  IBoltDetails& GetDetails() override { return details_; }
  void TransferResultsToDetails() override;
  IBoltPlate& GetPlate() override { return plate_; }
  const DowelSelection& GetSelection() const { return selection_; }  // result of the last design

  JointRefusal CheckConnection() const override { return MakeGroup(GetUserDetails())->CheckConnection(); }
  void WriteResistance(JointReport& report, int indent) const override;
  void WriteFailure(JointReport& report) const override;
  void WriteWarnings(JointReport& report) const override;

  float GetMinRowSpacing(float diameter) const override;
  float GetMinSpacingInRow(float diameter) const override;
  float GetStandardSpacingInRow(float diameter) const override;
  int GetMaxRows(const IBoltDetails& pattern) const override;
  int GetMaxPerRow(const IBoltDetails& pattern) const override;
  float GetMaxRowSpacing(const IBoltDetails& pattern) const override;
  float GetMaxSpacingInRow(const IBoltDetails& pattern) const override;

 protected:
  virtual const IBoltDetails& GetUserDetails() const { return details_; }
  virtual DowelTask GetTask() const = 0;
  // Returns a fastener group with the details of the user. The group may use all the room that the joint has.
  virtual std::unique_ptr<IBolt> MakeGroup(const IBoltDetails& details) const = 0;

  static DowelLayout ToLayout(const IBoltDetails& details);
  // Stores the layout that a search has found. If the search found that these plates can't
  // have such fasteners, returns the reason.
  JointRefusal Adopt(DowelSelection selection, const DetailsNeeds& needs);
  JointRefusal RefuseDetails() const { return RefuseDetailsOf(role); }

  IBoltPlate plate_;
  DowelSelection selection_;

 private:
  IBoltDetails details_;
};
