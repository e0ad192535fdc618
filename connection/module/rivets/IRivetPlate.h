#pragma once
// A steel plate with rows of timber rivets. Their holes don't reduce its net area.
#include "connection/module/plates/IPlate.h"

// The pattern of rivets on the plate. A row runs along the plate's length.
struct RivetPattern {
  int rows = 0, perRow = 0;
  float rowSpacing = 0, spacingInRow = 0;
  float rivetLength = 0;
};

class IRivetPlate : public IPlate {
 public:
  using IPlate::IPlate;

  // Sets the pattern and computes the plate's size from it. The four edge distances have to be set before.
  void SetLayout(const RivetPattern& pattern, float plateThickness);
  const RivetPattern& GetLayout() const { return pattern_; }
  // Side plates: true if the purlin can't have rivets. Nails or short screws then keep it in its seat.
  bool isNailed = false;

  FastenerLayout GetFastenerLayout() const override;
  void WriteReport(JointReport& report) const override;

 private:
  RivetPattern pattern_;
};
