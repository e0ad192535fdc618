#pragma once
// The base of bolts and lag screws: their yield values in the report, and what their details panel asks.
#include <vector>

#include "connection/module/details/FastenerDetails.h"
#include "connection/module/host/IMethod.h"

// End distances that may be chosen, in steps of half a diameter.
struct EndDistanceRange {
  int least = 0, most = 0;
};

class IDowel : public IMethod {
 public:
  using IMethod::IMethod;

  std::array<float, 6> yieldValues{};  // kN: Im, Is, II, IIIm, IIIs, IV of the adopted selection
  int GetShearPlaneCount() const { return IsSeismic() ? 2 : 1; }
  void WriteAdditionalData(JointReport& report, int indent) const override;

  IBoltDetails& GetDetails() override = 0;  // an ILagScrewDetails for lag screws
  std::unique_ptr<DetailsChoices> MakeChoices() final;

  virtual float GetMinRowSpacing(float diameter) const = 0;
  virtual float GetMinSpacingInRow(float diameter) const = 0;
  virtual float GetStandardSpacingInRow(float diameter) const = 0;  // for the full design value

  // What fits the joint beside the other values of a pattern. Its diameter and both spacings are given; a count or an
  // end distance of 0 stands for the least. The greatest plate length is the user's, 0 when there is none.
  virtual int GetMaxRows(const IBoltDetails& pattern) const = 0;
  virtual int GetMaxPerRow(const IBoltDetails& pattern) const = 0;
  virtual float GetMaxRowSpacing(const IBoltDetails& pattern) const = 0;    // of at least two rows
  virtual float GetMaxSpacingInRow(const IBoltDetails& pattern) const = 0;  // of at least two in a row

  // Side plates only.
  virtual EndDistanceRange GetEndDistanceRange() const { return {}; }
  virtual float GetEndLength(const IBoltDetails&) const { return 0; }      // left for the end distance
  virtual float GetMinPlateLength(float /*diameter*/) const { return 0; }  // twice the end margin

  // Lag screws only: the stock lengths that neither penetrate too little nor come through, ascending.
  virtual std::vector<float> GetFittingLengths(float /*diameter*/, float /*plateThickness*/) const { return {}; }
};
