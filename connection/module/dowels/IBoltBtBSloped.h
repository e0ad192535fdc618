#pragma once
// The face plates of the hanger, bolted through the sloped girder or fastened to it with lag screws.
#include <map>

#include "connection/module/dowels/DowelMethod.h"

class IBoltSkewed;

class IBoltBtBSloped : public DowelMethod {
 public:
  explicit IBoltBtBSloped(const IBeamToBeamSloped& joint) : DowelMethod(joint, PlateRole::Face) {}
  void BeginDesign() override { searches_.clear(); }
  JointRefusal SelectFasteners(const DesignPass& pass) override;
  bool PassesWithOtherSize(const std::function<bool()>& passes) override;

 protected:
  DowelTask GetTask() const override;
  std::unique_ptr<IBolt> MakeGroup(const IBoltDetails& details) const override;
  virtual DowelSelection Search(const DesignPass& pass) const;

 private:
  const DowelSelection& SearchOnce(const DesignPass& pass);
  void LayOutPlate();

  // The fasteners that were found for the face plates since this design began. The key consists of all values on which
  // the search for them depends, such as the loads, the size of the seat and the details that the user entered.
  std::map<std::vector<float>, DowelSelection> searches_;
};

class ILagScrewBtBSloped : public IBoltBtBSloped {
 public:
  using IBoltBtBSloped::IBoltBtBSloped;

  ILagScrewDetails& GetDetails() override { return screwDetails_; }
  void TransferResultsToDetails() override;
  bool HoldsPull(const FacePull& pull) override;
  std::vector<float> GetFittingLengths(float diameter, float plateThickness) const override;

 protected:
  const IBoltDetails& GetUserDetails() const override { return screwDetails_; }
  DowelTask GetTask() const override;
  std::unique_ptr<IBolt> MakeGroup(const IBoltDetails& details) const override;
  DowelSelection Search(const DesignPass& pass) const override;

 private:
  ILagScrewDetails screwDetails_;
};
