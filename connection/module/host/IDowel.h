#pragma once
// The base class of bolts and lag screws: yield values for the report, and limits for the panel of details.
#include <vector>

#include "connection/module/details/FastenerDetails.h"
#include "connection/module/host/IMethod.h"

// End distances that the user may choose, in steps of half a diameter.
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
  virtual float GetStandardSpacingInRow(float diameter) const = 0;  // the spacing that gives the full design value

  // The next four functions return the largest value that fits the joint together with the other values of
  // `pattern`, which has a diameter and both spacings. A count or an end distance of 0 means the least. The
  // greatest plate length is the user's; 0: none.
  virtual int GetMaxRows(const IBoltDetails& pattern) const = 0;
  virtual int GetMaxPerRow(const IBoltDetails& pattern) const = 0;
  virtual float GetMaxRowSpacing(const IBoltDetails& pattern) const = 0;    // of at least two rows
  virtual float GetMaxSpacingInRow(const IBoltDetails& pattern) const = 0;  // of at least two in a row

  // The next three functions are only for side plates. The first one returns
  // the end distances that the user may choose.
  virtual EndDistanceRange GetEndDistanceRange() const { return {}; }
  virtual float GetEndLength(const IBoltDetails&) const { return 0; }      // length that remains for the end distance
  virtual float GetMinPlateLength(float /*diameter*/) const { return 0; }  // twice the end margin

  // Only for lag screws: returns the stock lengths that penetrate far enough but don't go through, ascending.
  virtual std::vector<float> GetFittingLengths(float /*diameter*/, float /*plateThickness*/) const { return {}; }
};
