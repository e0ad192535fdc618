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

  std::array<float, 6> yieldValues{};  // yield limits in kN, in the modes Im, Is, II, IIIm, IIIs and IV
  int GetShearPlaneCount() const { return IsSeismic() ? 2 : 1; }
  void WriteAdditionalData(JointReport& report, int indent) const override;

  IBoltDetails& GetDetails() override = 0;  // an ILagScrewDetails for lag screws
  std::unique_ptr<DetailsChoices> MakeChoices() final;

  virtual float GetMinRowSpacing(float diameter) const = 0;
  virtual float GetMinSpacingInRow(float diameter) const = 0;
  virtual float GetStandardSpacingInRow(float diameter) const = 0;  // the spacing that gives the full design value

  // The next four functions return the largest value that fits the joint together with the other values of `pattern`.
  // The pattern must have a diameter and both spacings. If a count or an end distance in it is 0, the least possible
  // one is assumed. If the greatest plate length is 0, the user has set no limit.
  virtual int GetMaxRows(const IBoltDetails& pattern) const = 0;
  virtual int GetMaxPerRow(const IBoltDetails& pattern) const = 0;
  virtual float GetMaxRowSpacing(const IBoltDetails& pattern) const = 0;    // greatest spacing where two rows fit
  virtual float GetMaxSpacingInRow(const IBoltDetails& pattern) const = 0;  // greatest spacing where two fasteners fit

  // The next three functions are only for side plates. The first one returns
  // the end distances that the user may choose.
  virtual EndDistanceRange GetEndDistanceRange() const { return {}; }
  virtual float GetEndLength(const IBoltDetails&) const { return 0; }  // plate length left for the end distance
  // Returns the length of a plate with a single bolt of this diameter in its
  // middle, at the least distance from both ends.
  virtual float GetMinPlateLength(float /*diameter*/) const { return 0; }

  // Only for lag screws. Returns the stock lengths of this diameter that penetrate far enough behind a plate of this
  // thickness, but don't go through the wood. The shortest comes first.
  virtual std::vector<float> GetFittingLengths(float /*diameter*/, float /*plateThickness*/) const { return {}; }
};
