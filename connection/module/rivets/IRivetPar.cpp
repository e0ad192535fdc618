#include "connection/module/rivets/IRivetPar.h"

#include <algorithm>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"

int IRivetPar::GetMaxRows() const {
  return MostParRows;
}

int IRivetPar::GetMaxRivetsPerRow() const {
  return MostParPerRow;
}

RivetDistanceRange IRivetPar::GetEdgeEndRange(const IRivetDetails& layout) const {
  const IRivetDetails least = WithLeastPattern(layout);
  return {GetMinEndDistance(IsNil(task.parallelLoad) && task.couple <= 0 ? 0 : least.rowsPerPlate),
          room_.plateLength - GetRowSpan(least.perRow, least.spacingPerp) - RivetSteelMargin};
}

int IRivetPar::FindObstacle(const IRivetDetails& layout) const {
  const RivetDistanceRange range = GetEdgeEndRange(layout);
  const IRivetDetails least = WithLeastPattern(layout);
  const float a = layout.edgeEndDistance;
  if (range.least > range.most + tolerance) return RivetText::RowDoesNotFitPlate;
  if (a > range.most + tolerance) return RivetText::EndTooLarge;
  if (a > 0 && a < range.least - tolerance) return RivetText::EndTooSmall;
  if (!IsSpanAllowed(task.member, least.rowsPerPlate, least.spacingPar)) return RivetText::GreenSpan;
  if (GetRowSpan(least.rowsPerPlate, least.spacingPar) > room_.rowSpan + tolerance) return RivetText::RowsDoNotFit;
  return 0;
}

JointRefusal IRivetPar::CheckPattern(const IRivetDetails& details) const {
  const int obstacle = FindObstacle(details);
  return obstacle != 0 ? Refuse(Headline::InvalidDetails, obstacle) : JointRefusal();
}

JointRefusal IRivetPar::CheckDetails(const IRivetDetails& details) const {
  if (JointRefusal refusal = IRivet::CheckDetails(details)) return refusal;
  return CheckPattern(details);
}

// Returns the order in which the search varies the layout. If a moment (`task.couple`) rotates the plates, it begins
// with wide groups, since these resist the moment with the fewest rivets.
IRivet::SearchOrder IRivetPar::GetSearchOrder() const {
  const Level fits = [this](const IRivetDetails& trial, int index) {
    return index == 0 && Fits(trial) ? SearchStep::Try : SearchStep::End;
  };
  if (task.couple > 0) return {{}, {SpacingsPerp(), PerRow(), Rows(), SpacingsPar(), fits}};
  return {{}, {SpacingsPerp(), PerRow(), SpacingsPar(), Rows()}};
}

std::vector<float> IRivetPar::GetEdgeEndChoices(const IRivetDetails& layout) const {
  const RivetDistanceRange range = GetEdgeEndRange(layout);
  std::vector<float> choices{range.least};
  while (choices.back() + DistanceStep <= range.most) choices.push_back(choices.back() + DistanceStep);
  return choices;
}
