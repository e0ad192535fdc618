#pragma once
// A steel plate with rows of timber rivets. Their holes are not taken off its section.
#include "connection/module/plates/IPlate.h"

// As it is set out on the plate; a row runs along the plate's length.
struct RivetPattern {
  int rows = 0, perRow = 0;
  float rowSpacing = 0, spacingInRow = 0;
  float rivetLength = 0;
};

class IRivetPlate : public IPlate {
 public:
  using IPlate::IPlate;

  // The size follows from the pattern and the four edge distances, which are set before.
  void SetLayout(const RivetPattern& pattern, float plateThickness);
  const RivetPattern& GetLayout() const { return pattern_; }

  FastenerLayout GetFastenerLayout() const override;
  void WriteReport(JointReport& report) const override;

 private:
  RivetPattern pattern_;
};
