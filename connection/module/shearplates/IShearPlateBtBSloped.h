#pragma once
// Fastens the face plates of a hanger to a sloped girder with shear plates: reads the user's details, selects the
// shear plates for the loads, and reports them.
#include "connection/module/details/FastenerDetails.h"
#include "connection/module/host/IMethod.h"
#include "connection/module/shearplates/IShearPlate.h"
#include "connection/module/shearplates/IShearPlatePlate.h"

class IShearPlateBtBSloped : public IMethod {
 public:
  explicit IShearPlateBtBSloped(const IBeamToBeamSloped& joint) : IMethod(joint, PlateRole::Face) {}

  IShearPlateDetails& GetDetails() override { return details_; }
  ShearPlateLayout GetGivenLayout() const;
  void TransferResultsToDetails() override;
  std::unique_ptr<DetailsChoices> MakeChoices() override;

  JointRefusal CheckConnection() const override;
  JointRefusal SelectFasteners(const DesignPass& pass) override;
  bool PassesWithOtherSize(const std::function<bool()>& passes) override;
  const ShearPlateSelection& GetSelection() const { return selection_; }  // the result of the last design
  IShearPlatePlate& GetPlate() override { return plate_; }

  void WriteStandards(JointReport& report) const override;
  void WriteResistance(JointReport& report, int indent) const override;
  void WriteFailure(JointReport& report) const override;
  void WriteWarnings(JointReport& report) const override;

 private:
  bool AreDetailsComplete() const;

  IShearPlateDetails details_;
  ShearPlateSelection selection_;
  IShearPlatePlate plate_;
};
