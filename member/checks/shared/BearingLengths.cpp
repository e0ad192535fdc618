#include "member/checks/shared/BearingLengths.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float MostHelp = 1.75f;
float ByCountry(float inches, float millimetres) {
  return IsCanada() ? ToInternalLength(millimetres, Metric, Scale::Millimetre)
                    : ToInternalLength(inches, Imperial, Scale::Inch);
}
float FullLength() {
  return ByCountry(6, 150);
}
float LengthOfHelp() {
  return ToInternalLength(0.375f, Imperial, Scale::Inch);
}

// Canada: between 100 and 150 mm, KB decreases from 1.10 to 1.00 by O86 table 6.5.6.6, that is to 1.3 - length / 500.
// The rule for shorter bearings, which adds 3/8 in to the length, would give more.
constexpr float TableFrom = 100, AtNoLength = 1.3f, Fall = 500;
bool IsInTable(float length) {
  return IsCanada() && FromInternalLength(length, Metric, Scale::Millimetre) > TableFrom;
}
float FactorOfTable(float length) {
  return AtNoLength - FromInternalLength(length, Metric, Scale::Millimetre) / Fall;
}
// Returns the bearing length that gives `needed` when it is multiplied by its KB from the table.
float LengthOfTable(float needed) {
  const float millimetres = FromInternalLength(needed, Metric, Scale::Millimetre);
  const float root = std::sqrt(std::max(0.0f, AtNoLength * AtNoLength - 4 * millimetres / Fall));
  return ToInternalLength((AtNoLength - root) * Fall / 2, Metric, Scale::Millimetre);
}

float RoundUp(float length, float increment) {
  return increment > 0.00001f ? static_cast<float>(RoundUpToMultiple(length, increment)) : length;
}

float NextListedLength(const DesignedMember& member, const DesignBearing& bearing, float required) {
  for (float listed : bearing.listedLengths)
    if (listed >= required - 0.00001f) return listed;
  return RoundUp(required, member.bearingIncrement);
}

}  // namespace

float BearingAreaFactor(float length) {
  if (length >= FullLength() || !(length > 0)) return 1;
  const float factor = std::min(MostHelp, (length + LengthOfHelp()) / length);
  return IsInTable(length) ? std::min(factor, FactorOfTable(length)) : factor;
}

float ReducedBearingLength(float needed) {
  // The bearing area factor reduces only needed lengths below this one. In Canada the factor is 1 at the full length of
  // 150 mm. In the US it is still above 1 just below the full length of 6 in.
  const float mostWithHelp = FullLength() + (IsCanada() ? 0 : LengthOfHelp());
  if (needed >= mostWithHelp) return needed;
  const float length = std::max(needed / MostHelp, needed - LengthOfHelp());
  const float byTable = LengthOfTable(needed);
  return std::min(FullLength(), IsInTable(byTable) ? std::max(length, byTable) : length);
}

float RoundUpToBuild(float length) {
  return RoundUp(length, ByCountry(1 / 16.0f, 1));
}

bool HasWoodBesideBearing(const DesignedMember& member, int support, float length) {
  if (member.IsEndSupport(support)) return false;
  const float reach = length / 2 + ByCountry(3, 75);
  const float location = member.supports[support].location;
  return reach < location && reach < member.Length() - location;
}

float CompressionPerpValue(const Candidate& candidate, float orientationAngle, bool bottomFace) {
  const DBGrade& grade = candidate.grade;
  const bool wideFaceDown = orientationAngle > 45.001f;
  if (candidate.Is(MaterialType::Glulam)) {
    if (wideFaceDown && grade.Fcpy > 0) return grade.Fcpy;
    if (!(grade.FcpComp > 0)) return grade.Fcp;
    // The tension laminations are at the bottom, and may be weaker in compression.
    return bottomFace && grade.Fcp > 0 ? std::min(grade.Fcp, grade.FcpComp) : grade.FcpComp;
  }
  if (candidate.Is(MaterialType::SCL) && orientationAngle > 0.001f && grade.Fcpy > 0) return grade.Fcpy;
  return grade.Fcp;
}

// Returns the strength perpendicular to grain. Plates lie flat, and laminated products are weaker in that position.
float CompressionPerpOfSupport(const DesignBearing& bearing) {
  const float onEdge = CompressionPerpValue(*bearing.wood, 0, false);
  const bool plate = bearing.type == SupportType::SillPlate || bearing.type == SupportType::Wall;
  return plate ? std::min(onEdge, CompressionPerpValue(*bearing.wood, 90, false)) : onEdge;
}

// Returns the strength of end grain. In cross-laminated timber only the layers parallel to the load
// resist it: five of nine in the thickest panel.
float CompressionOnEndOfSupport(const Candidate& wood) {
  return wood.grade.Fc * (wood.Is(MaterialType::CLT) ? 5 / 9.0f : 1);
}

float GetLoadOnSupport(const DesignRun& run, int entry, int support) {
  const auto& loads = run.Combination(entry).supports[support].pointLoads;
  return std::accumulate(loads.begin(), loads.end(), 0.0f);
}

bool TakesWideSquashBlocks(float bearingLength) {
  return bearingLength >= ToInternalLength(5, Imperial, Scale::Inch) + 0.001f;
}

float ChooseBearingLength(const DesignedMember& member, int support, float required) {
  const DesignBearing& bearing = member.supports[support].bearing;
  if (bearing.givenLength > 0.00001f) return bearing.givenLength;
  switch (member.bearingRule) {
    case UnknownBearingRule::Exact: return required;
    case UnknownBearingRule::Rounded: return RoundUp(required, member.bearingIncrement);
    case UnknownBearingRule::NextListed: return NextListedLength(member, bearing, required);
    case UnknownBearingRule::EndsRounded:
      return member.IsEndSupport(support) ? RoundUp(required, member.bearingIncrement)
                                          : NextListedLength(member, bearing, required);
  }
  return required;
}
