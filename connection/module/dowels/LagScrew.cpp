#include "connection/module/dowels/LagScrew.h"

#include <algorithm>

#include "common/units/UnitConversion.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/plates/PlateSteel.h"

namespace {

constexpr float Rounding = 0.001f;  // mm; tolerance for lengths that are equal in inches

// The length without thread in mm, for each length in LagScrewLengths. Only the thread resists withdrawal, so a
// greater value here makes the screw weaker.
constexpr float ShankLengths[] = {6.35f, 6.35f, 12.7f, 19.05f, 25.4f,  38.1f, 50.8f,
                                  63.5f, 76.2f, 88.9f, 101.6f, 114.3f, 127,   152.4f};
static_assert(std::size(ShankLengths) == std::size(LagScrewLengths));

float GetShankLength(float length) {
  const StockSize* stock = FindStockSize(LagScrewLengths, length);
  return stock ? ShankLengths[stock - LagScrewLengths] : 0;
}

float GetLagPenetrationDepth(const DowelLayout& screw) {
  return screw.screwLength - screw.thickness;
}

}  // namespace

float GetLagPenetration(const DowelLayout& screw) {
  const float depth = GetLagPenetrationDepth(screw);
  return depth + Rounding < 10 * screw.diameter ? depth - GetDowelDimensions(screw.diameter).tipLength / 2 : depth;
}

float GetLagThreadPenetration(const DowelLayout& screw) {
  const float outsideOrSmooth = std::max(screw.thickness, GetShankLength(screw.screwLength));
  return screw.screwLength - outsideOrSmooth - GetDowelDimensions(screw.diameter).tipLength;
}

// True if the penetration, without the tip, is less than TQR 12.1.4 requires.
bool IsLagPenetrationTooShort(const DowelLayout& screw) {
  const float withoutTip = GetLagPenetrationDepth(screw) - GetDowelDimensions(screw.diameter).tipLength;
  return withoutTip + Rounding < 4 * screw.diameter;
}

bool IsLagScrewThrough(const DowelLayout& screw, float memberThickness) {
  return memberThickness <= GetLagPenetrationDepth(screw) + Rounding;
}

std::vector<float> GetFittingLagLengths(float D, float plateThickness, float memberThickness) {
  std::vector<float> lengths;
  for (const StockSize& length : LagScrewLengths)
    if (DoesLagScrewFit({.diameter = D, .thickness = plateThickness, .screwLength = length.size}, memberThickness))
      lengths.push_back(length.size);
  return lengths;
}

float GetLongestLagLength(DowelLayout screw, float memberThickness) {
  for (size_t i = std::size(LagScrewLengths); i-- > 0;) {
    screw.screwLength = LagScrewLengths[i].size;
    if (!IsLagScrewThrough(screw, memberThickness)) return screw.screwLength;
  }
  return 0;
}

bool AnyLagScrewFits(const ModuleSettings& settings, float memberThickness) {
  return std::ranges::any_of(GetPlateThicknesses(settings), [&](float thickness) {
    return !GetFittingLagLengths(LagScrewDiameters[0].size, thickness, memberThickness).empty();
  });
}

JointRefusal CheckLagScrewLengths(const DowelTask& task) {
  if (AnyLagScrewFits(task.settings, task.member.breadth)) return {};
  return Refuse(Headline::InvalidMethod, DowelText::NoScrewLengthFits);
}

SearchLevel<DowelLayout> EachLagLengthThatFits(float memberThickness) {
  return [memberThickness](DowelLayout& trial, int index) {
    const bool isGiven = trial.screwLength != 0;
    if (index >= (isGiven ? 1 : std::ssize(LagScrewLengths))) return SearchStep::End;
    if (isGiven && !FindStockSize(LagScrewLengths, trial.screwLength)) return SearchStep::End;
    if (!isGiven) trial.screwLength = LagScrewLengths[index].size;
    if (IsLagScrewThrough(trial, memberThickness)) return SearchStep::End;
    return IsLagPenetrationTooShort(trial) ? SearchStep::Skip : SearchStep::Try;
  };
}

float GetLagBendingYield(float D) {
  return D <= 6.35f + Rounding ? 70000 : D <= 7.9375f + Rounding ? 60000 : 45000;
}

float ComputeWithdrawalDesignValue(const DowelTask& task, const DowelLayout& screw) {
  const IMember& wood = task.member;
  const float poundsPerInch = 1800 * std::pow(wood.G, 1.5f) * std::pow(screw.diameter / Inch, 0.75f);
  const float factors = (wood.IsWetService() ? 0.7f : 1) * wood.GetTemperatureFactor(MemberProperty::Compression) *
                        wood.GetTreatmentFactor();
  return PoundsToKilonewtons(poundsPerInch * GetLagThreadPenetration(screw) / Inch * factors);
}
