#pragma once
// The steps in which braced wall bands are checked, in their order. Each step writes its results into the BracingRun.
#include "building/bracing/BandSegments.h"

void MakeBands(BracingRun& run);
void FinishBandEnds(BracingRun& run);
void EvaluateBandPercentages(BracingRun& run);
void EvaluateBandLengths(BracingRun& run);
enum class LeaveOut { Failing, LackingPanels };
void CheckBandSpacing(BracingRun& run, LeaveOut which);
// If the exterior walls of a basement stand too far apart, marks the bands between them that are missing or too weak.
void MarkInteriorBands(BracingRun& run);
void MarkBands(BracingRun& run);

// Adds up the lengths of wall segments. Where segments overlap, the length counts once.
class PanelSum {
 public:
  void Add(float start, float end);
  float GetTotal() const { return total_; }

 private:
  float total_ = 0, lastEnd_ = -BandLimits::None;
};
