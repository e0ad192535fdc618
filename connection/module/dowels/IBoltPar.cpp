#include "connection/module/dowels/IBoltPar.h"

#include <algorithm>

#include "connection/module/details/FastenerDetails.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/WoodAtFasteners.h"

namespace {

constexpr int SpacingSteps = 8;
constexpr float NoRoom = -1e6f;

float GetEndDistance(int steps, float D) {
  return static_cast<float>(steps) * D / IBoltDetails::StepsPerDiameter;
}

}  // namespace

float IBoltPar::GetPlateEndDistance(float D) const {
  if (!room.crossPlateThickness) return GetSteelMinimumEdgeDistance(D);
  return GetSteelEdgeDistance(D, *room.crossPlateThickness + GetDowelDimensions(D).headHeight);
}

float IBoltPar::GetAvailableEndDistance(const DowelLayout& layout) const {
  return room.length + room.endOffset - GetSteelMinimumEdgeDistance(layout.diameter) - layout.GetRowLength();
}

float IBoltPar::GetOuterEdgeDistance(const DowelLayout& layout) const {
  return std::max(GetMinimumEdgeDistance(task, layout.diameter, layout.GetRowSpacingInUse()),
                  GetSteelMinimumEdgeDistance(layout.diameter));
}

int IBoltPar::GetEndDistanceStepMin() const {
  return GetFullEndDistanceMultiple(task);
}

float IBoltPar::GetAvailableInRowLength(const DowelLayout& layout) const {
  const float D = layout.diameter, steel = GetSteelMinimumEdgeDistance(D), edge = GetOuterEdgeDistance(layout);
  const float across = room.width - std::max(edge, room.topOffset + steel) - std::max(edge, room.bottomOffset + steel);
  if (layout.GetRowSpread() > across + tolerance || layout.rows > GetMaxHolesInSection(task, D, room.width))
    return NoRoom;
  // The user chooses the end distance in steps of half a bolt diameter. If the plate is a little too short for the
  // chosen distance, the distance may be shorter by up to one step.
  const float end = std::max(GetMinimumEndDistance(task, D), GetEndDistance(layout.endSteps - 1, D));
  return room.length - steel - std::max(end - room.endOffset, GetPlateEndDistance(D));
}

float IBoltPar::GetGroupLength(const DowelLayout& layout) const {
  const float needed =
      GetOuterEdgeDistance(layout) + layout.GetRowSpread() + GetSteelMinimumEdgeDistance(layout.diameter);
  return std::max(needed, room.leastPlateWidth);
}

bool IBoltPar::HasRoomForOne(float D) const {
  ParallelRoom whole = room;
  whole.topOffset = whole.bottomOffset = 0;
  return IBoltPar(task, whole).Fits({.diameter = D});
}

JointRefusal IBoltPar::CheckConnection() const {
  const float D = GetSmallestDiameter();
  const float end = std::max(GetPlateEndDistance(D), GetMinimumEndDistance(task, D) - room.endOffset);
  const float needed = end + GetSteelMinimumEdgeDistance(D) - tolerance;
  const bool isTooSmall = task.isLagScrew ? 2 * GetOuterEdgeDistance({.diameter = D}) - tolerance > room.width
                                          : needed > std::min(room.length, room.width);
  if (isTooSmall)
    return Refuse(Headline::InvalidMethod, task.isLagScrew ? DowelText::TooNarrowForScrews : DowelText::TooNarrow);
  if (JointRefusal refusal =
          CheckNetSection(room.width, task.isLagScrew ? DowelText::ScrewTakesTooMuch : DowelText::BoltTakesTooMuch))
    return refusal;
  return HasRoomForOne(D) ? JointRefusal() : Refuse(Headline::InvalidMethod, DowelText::NoRoomForOne);
}

int IBoltPar::GetStartSizeIndex() const {
  int index = IBolt::GetStartSizeIndex();
  while (index > 0 && !HasRoomForOne(GetDowelDiameters(task.isLagScrew)[index].size)) --index;
  return index;
}

IBolt::Level IBoltPar::EndDistances() const {
  return [this](DowelLayout& trial, int index) {
    const int steps = GetEndDistanceStepMin() + index;
    if (steps > GetEndDistanceStepMax()) return SearchStep::End;
    if (trial.endSteps != 0 && trial.endSteps != steps) return SearchStep::Skip;
    trial.endSteps = steps;
    trial.endDistance = std::min(GetEndDistance(steps, trial.diameter), GetAvailableEndDistance(trial) + tolerance);
    if (trial.endDistance < GetEndDistance(steps, trial.diameter)) trial.endDistance -= tolerance;
    // The edge of the plate, or its weld, may need a greater end distance than the wood.
    trial.endDistance = std::max(trial.endDistance, room.endOffset + GetPlateEndDistance(trial.diameter));
    return Fits(trial) ? SearchStep::Try : SearchStep::End;
  };
}

IBolt::Level IBoltPar::FullDistancesWhereHopeless() const {
  return [this](DowelLayout& trial, int index) {
    if (index > 0) return SearchStep::End;
    DowelLayout full = trial;
    if (full.spacing == 0) full.spacing = GetFullSpacingInRow(full.diameter);
    if (full.endSteps == 0) full.endSteps = GetEndDistanceStepMax();
    full.endDistance = GetEndDistance(full.endSteps, full.diameter);
    if (IsHopeless(full)) trial = full;
    return SearchStep::Try;
  };
}

std::vector<IBolt::Level> IBoltPar::GetSearchOrder() const {
  return {PerRow(), Rows(), FullDistancesWhereHopeless(), Spacings(SpacingSteps), EndDistances()};
}

void IBoltPar::ComputeMemberResistance(const DowelLayout& layout, DowelResistance& resistance) const {
  if (task.endInTension || (!task.isLagScrew && layout.perRow > 1))
    resistance.rowTearOut = GetTotalRowTearOut(task, layout);
  if (!task.endInTension) return;
  resistance.netTension = GetNetSectionTension(task, layout);
  if (layout.rows > 1) resistance.groupTearOut = GetGroupTearOut(task, layout);
}

DowelSelection ILagScrewPar::SelectFasteners(const DowelLayout& seed, bool smallerSizesToo) const {
  DowelSelection selection = IBoltPar::SelectFasteners(seed, smallerSizesToo);
  const int mostRows = GetMaxHolesInSection(task, std::max(seed.diameter, GetSmallestDiameter()), task.member.depth);
  if (selection.refusal && task.endInTension && seed.rows > mostRows)
    selection.refusal = Refuse(Headline::FailedDesign, DowelText::DetailsTakeTooMuch);
  return selection;
}

float ILagScrewPar::GetAvailableInRowLength(const DowelLayout& layout) const {
  constexpr float WidestSpread = 5 * Inch;  // greatest distance between the outer rows, TQR 12.5.1.3
  if (task.endInTension && layout.GetRowSpread() > WidestSpread + tolerance) return NoRoom;
  return IBoltPar::GetAvailableInRowLength(layout);
}

std::vector<IBolt::Level> ILagScrewPar::GetSearchOrder() const {
  if (isSidePlate_) return {PerRow(), Rows(), Spacings(SpacingSteps), ScrewLengths(), EndDistances()};
  const Level fullDistances = [this](DowelLayout& trial, int index) {
    if (index > 0) return SearchStep::End;
    if (trial.spacing == 0 && trial.perRow > 1)
      trial.spacing = std::min(GetFullSpacingInRow(trial.diameter), GetMaxSpacingInRow(trial));
    trial.endDistance =
        std::min(GetEndDistance(GetEndDistanceStepMax(), trial.diameter), GetAvailableEndDistance(trial));
    return SearchStep::Try;
  };
  return {Rows(), PerRow(), fullDistances, ScrewLengths()};
}
