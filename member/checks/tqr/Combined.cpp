#include "member/checks/tqr/Combined.h"

#include <algorithm>
#include <cmath>

#include "common/errors/ErrorCodes.h"
#include "common/loads/LoadCodes.h"
#include "member/checks/Fire.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/shared/SpanGeometry.h"
#include "member/checks/tqr/AdjustmentFactors.h"
#include "member/checks/tqr/Bending.h"
#include "member/checks/tqr/Stability.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float Nothing = 0.001f;  // smaller forces and moments are rounding errors
constexpr float MaxSlenderness = 50, MaxSlendernessInConstruction = 75;  // TQR 3.7.1.4
constexpr double ShearInBuckling = 11.8;                                 // Ks for pinned columns, TQR table 10.4.1.1
constexpr double Pi = 3.14159265358979;

// Buckling of the member in one direction.
struct Direction {
  float slenderness = 0, stress = INFINITY, CP = 1;  // stress: FcE
  bool tooSlender = false;
};

// The resistance of the member to compression, with the direction of buckling that governs.
struct Compression {
  enum Governing { Depth = 0, Width = 1, SinglePly = 2 };
  std::array<Direction, 3> directions;
  Governing governing = Depth;
  float CP = 1, builtUpFactor = 1;
  bool tooSlender = false, plyByPly = false;
};

// Returns c in the formula for the column stability factor CP, TQR 3.7.1.5.
float StabilityConstant(const Candidate& candidate) {
  return candidate.IsLumber() ? 0.8f : 0.9f;
}

// Returns the buckling stress of a panel for its apparent stiffness. TQR 10.3.7.
float PanelBucklingStress(const TQRCase& design, float length, float area) {
  const double stiffness = TQRPanelMinimumStiffness(design.candidate, length) * design.Adjust(TQRValue::Stability);
  return static_cast<float>(Pi * Pi * stiffness / (double(length) * length * area));
}

Direction BuckleTowards(const TQRCase& design, float length, float dimension, SectionAxis axis, float area,
                        float strength) {
  Direction direction;
  if (length <= 0 || dimension <= 0) return direction;
  const Candidate& candidate = design.candidate;
  direction.slenderness = length / dimension;
  if (candidate.Is(MaterialType::CLT)) {
    direction.slenderness = length / std::sqrt(12 * candidate.section.I / area);
    direction.stress = PanelBucklingStress(design, length, area);
    if (IsPanelColumn(design.run.member.service, candidate) &&
        axis == SectionAxis::Strong) {  // a narrow column can buckle in the plane of its layers
      direction.slenderness = std::max(direction.slenderness, length / dimension);
      direction.stress =
          std::min(direction.stress, TQRColumnBucklingStress(design.AdjustedMinimumModulus(axis), length / dimension));
    }
  } else {
    direction.stress = TQRColumnBucklingStress(design.AdjustedMinimumModulus(axis), direction.slenderness);
  }
  const float limit = design.run.member.service.underConstruction ? MaxSlendernessInConstruction : MaxSlenderness;
  direction.tooSlender = direction.slenderness > limit && !design.IsFire();
  direction.CP = TQRStabilityFactor(direction.stress / strength, StabilityConstant(candidate));
  return direction;
}

// Sets the resistance of a built-up column, which can buckle across its plies as one member with the factor
// Kf for its fasteners, or as single plies.
void ResistAs(bool plyByPly, float Kf, Compression& result) {
  const auto across = plyByPly ? Compression::SinglePly : Compression::Width;
  const Direction &depth = result.directions[Compression::Depth], &width = result.directions[across];
  const float factor = plyByPly || width.slenderness <= 0 ? 1 : Kf, CP = width.CP * factor;
  result.CP = std::min(depth.CP, CP);
  result.governing = CP < depth.CP ? across : Compression::Depth;
  result.builtUpFactor = CP < depth.CP ? factor : 1;
  result.tooSlender = depth.tooSlender || width.tooSlender;
  result.plyByPly = plyByPly;
}

// Returns the compression resistance. A built-up column can resist as one member or as single plies: the
// higher resistance counts. TQR 3.7.1, 15.3.
Compression ResistCompression(const TQRCase& design, int span, float area, float strength) {
  const DesignedMember& member = design.run.member;
  const DBSection& section = design.candidate.section;
  const ColumnLengths lengths = GetColumnLengths(member, span);
  const auto width = [&](float b) {
    return BuckleTowards(design, lengths.width, b, SectionAxis::Weak, area, strength);
  };

  Compression joined;
  joined.directions[Compression::Depth] =
      BuckleTowards(design, lengths.depth, section.d, SectionAxis::Strong, area, strength);
  if (!design.candidate.Is(MaterialType::CLT) || IsPanelColumn(member.service, design.candidate))
    joined.directions[Compression::Width] = width(section.b);

  const BuiltUpFastener fastener = GetCountedFastener(member.service, design.candidate);
  const bool builtUp = design.candidate.plies > 1 && fastener != BuiltUpFastener::NoPlies;
  if (builtUp) joined.directions[Compression::SinglePly] = width(design.candidate.PlyWidth());
  ResistAs(false, builtUp ? GetBuiltUpColumnFactor(fastener) : 1, joined);
  if (!builtUp) return joined;

  Compression plies = joined;
  ResistAs(true, 1, plies);
  const bool notJoined = fastener == BuiltUpFastener::NotConnected;
  return notJoined || (!plies.tooSlender && (joined.tooSlender || plies.CP > joined.CP)) ? plies : joined;
}

std::string TextOfSlenderness(const TQRCase& design, const Compression& compression) {
  const int limit =
      static_cast<int>(design.run.member.service.underConstruction ? MaxSlendernessInConstruction : MaxSlenderness);
  if (design.candidate.Is(MaterialType::CLT)) return Format(LoadText(1166), limit);
  const bool depth = compression.directions[Compression::Depth].tooSlender;
  const bool builtUp = design.candidate.plies > 1 && design.run.member.service.fastener != BuiltUpFastener::NoPlies;
  return Format(LoadText(builtUp ? 1747 : 182), depth ? "le/d" : "le/b", limit);
}

// The governing moment of one sign from lateral loads, and the moment of the eccentric axial load at the same place.
struct SideMoment {
  float value = 0, x = 0;
  float eccentric = 0;  // moment of the eccentric axial load at `x`

  // Returns the moment for the bending check, without its sign. `value` is the moment of the lateral loads. If the
  // eccentric load at the top of the column bends it the other way, its moment is subtracted.
  float Bending(float atTop) const { return std::fabs(value * atTop < 0 ? value + eccentric : value); }
};
struct Moments {
  SideMoment positive, negative;
  float eccentric = 0;
};

// The moment of an eccentric axial load at the top of a column.
struct TopMoment {
  float value = 0;
  // Only in a fire: a second moment at the top of the column, opposite to `value`. It decreases to 0 at the base, while
  // `value` acts along the whole column. CollectMoments adds it to the moments of the lateral loads.
  float opposed = 0;
};

// Returns the moments of the eccentric axial load. In a fire the axis of the residual
// section shifts, which changes the eccentricity.
std::vector<TopMoment> EccentricMoments(const TQRCase& design, float shift) {
  const float force = -design.combination.axialForce;
  if (!(shift > 0)) return {{force * design.combination.eccentricity}};
  const auto [one, other] = GetEccentricitiesInFire(design.run, design.entry, shift);
  std::vector<TopMoment> moments{{force * one}, {force * other}};
  if (one > shift) moments.push_back({-force * shift, force * (one - shift)});
  if (other < -shift) moments.push_back({force * shift, force * (other + shift)});
  return moments;
}

Moments CollectMoments(const TQRCase& design, int span, const TopMoment& top) {
  const DesignedMember& member = design.run.member;
  const float inAnalysis = -design.combination.axialForce * design.combination.eccentricity;
  Moments moments;
  moments.eccentric = std::fabs(top.value) > Nothing ? top.value : 0;
  for (const WeightedPoint& point : design.run.curves[design.entry].spans[span].moments) {
    const float share = ShareOfTopMoment(point.x / member.spans[span].length, member.endConditions);
    const SideMoment side{point.Total(design.candidate.weight) + (top.opposed - inAnalysis) * share, point.x,
                          moments.eccentric * share};
    SideMoment& worst = side.value > 0 ? moments.positive : moments.negative;
    if (std::fabs(side.value) > Nothing && side.Bending(top.value) > worst.Bending(top.value)) worst = side;
  }
  return moments;
}

SectionAxis AxisOfBending(const ServiceConditions& service) {
  return IsGlulamWall(service) ? SectionAxis::Weak : service.LoadedAxis();
}

float ModulusInBending(const TQRCase& design) {
  return GetSectionModulus(design.run.member.service, design.candidate, AxisOfBending(design.run.member.service));
}

// Returns the distance between braces for a constant moment, which has no points
// of zero moment that could count as braces.
float GetUnbracedLengthOfColumn(const DesignedMember& member, int span, SectionAxis axis) {
  const ColumnLengths lengths = GetUnbracedColumnLengths(member, span);
  return std::min(member.spans[span].length, axis == SectionAxis::Strong ? lengths.width : lengths.depth);
}

// Returns the moment resistance at a place of the column. `isShifted`: a fire has shifted the axis,
// which causes a moment along the whole column.
TQRMomentResistance ResistMoment(const TQRCase& design, int span, float x, bool positive, bool isShifted) {
  const DesignedMember& member = design.run.member;
  const SectionAxis axis = AxisOfBending(member.service);
  const float unbraced = isShifted ? GetUnbracedLengthOfColumn(member, span, axis)
                                   : GetUnbracedLength(design.run, design.candidate, design.entry, span, x, positive);
  return TQRAllowableMoment(design, axis, TQRBendingStrength(design, axis, positive), ModulusInBending(design),
                            unbraced, isShifted ? member.spans[span].length : GetIntervalForVolume(design, span, x),
                            span);
}

// Returns the place of the top of a column, where an eccentric axial load bends it most.
float GetTop(const TQRCase& design, int span) {
  return design.run.member.spans[span].length;
}

struct Axial {
  float force = 0, area = 0, strength = 0, resistance = 0, ratio = 0;  // strength: Fc* or Ft'
  Compression compression;
  bool IsCompression() const { return force < 0; }

  void Resist(const DesignRun& run) {
    resistance = strength * area * (IsCompression() ? compression.CP : 1);
    ratio = compression.tooSlender ? run.FailingRatio() : resistance > 0 ? std::fabs(force) / resistance : NoResistance;
  }
};

// Bending perpendicular to the usual plane: a fire has shifted the axis in this direction too, along the whole column.
struct SquareBending {
  float moment = 0, buckling = 0, modulus = 0;
  bool isEdgewise = false;  // the section is deeper in this direction
  TQRMomentResistance resistance;
};

struct CombinedCase {
  float ratio = 0;
  // Moments that governed: from lateral loads, and from the eccentric axial load
  // at the top of the column. 0: didn't count.
  float moment = 0, eccentric = 0;
  float buckling = 0;
  // The buckling stresses FcE in the direction of the width, and FbE. Set if buckling sideways governs.
  float widthEulerStress = 0, bendingEulerStress = 0;
  float acrossRatio = 0;    // part of the ratio from bending perpendicular to the usual plane
  float modulusFactor = 1;  // section modulus that counts / that of ModulusInBending
  TQRMomentResistance resistance;

  // Records which moment governed if the lateral loads and the eccentric axial load bend the column in opposite
  // directions: the sum of both moments at a place within the column, or the moment of the axial load alone at the top.
  void CountOpposed(const SideMoment& side, float atTop, bool atTheEnd) {
    moment = atTheEnd ? 0 : side.value + side.eccentric;
    eccentric = atTheEnd ? atTop : 0;
  }
};

// Returns the ratio for compression and bending by TQR 3.9.2, with eccentric loads by 15.4. `modulusFactor`: by which
// the section modulus of ModulusInBending is multiplied.
CombinedCase CompressAndBend(const TQRCase& design, int span, const SideMoment& side, float eccentric, bool isShifted,
                             float axialRatio, float buckling, float modulusFactor = 1) {
  const bool isAtTop = std::fabs(eccentric) > std::fabs(side.value);
  const float resulting = isAtTop ? eccentric : side.value;
  CombinedCase result;
  result.moment = side.value;
  result.eccentric = eccentric;
  result.buckling = buckling;
  result.resistance = ResistMoment(design, span, isAtTop ? GetTop(design, span) : side.x, resulting >= 0, isShifted);
  result.resistance.value *= modulusFactor;
  result.modulusFactor = modulusFactor;
  if (result.resistance.TooSlender()) {
    result.ratio = design.run.FailingRatio();
  } else if (!(result.resistance.value > 0)) {
    result.ratio = NoResistance;
  } else {
    // Moments of opposite signs reduce each other within the column, but not at the end where the axial load acts. So
    // the ratio is calculated for both places.
    const bool relieved = side.value * eccentric < 0;
    const float sideRatio = side.Bending(eccentric) / result.resistance.value;
    const float eccentricRatio = std::fabs(eccentric) / result.resistance.value;
    const TQRInteraction together{axialRatio, sideRatio, relieved ? 0 : eccentricRatio, buckling};
    const TQRInteraction atTheEnd{axialRatio, 0, eccentricRatio, buckling};
    result.ratio = std::max(together.Ratio(), atTheEnd.Ratio());
    if (relieved) result.CountOpposed(side, eccentric, atTheEnd.Ratio() > together.Ratio());
  }
  return result;
}

int GetPlane(const Axial& axial, SectionAxis axis) {
  if (axis == SectionAxis::Strong) return Compression::Depth;
  return axial.compression.plyByPly ? Compression::SinglePly : Compression::Width;
}

// Returns Kf if joined plies buckle together in the direction of the width, otherwise 1.
float GetFactorOfJoinedPlies(const TQRCase& design, const Axial& axial) {
  const BuiltUpFastener fastener = design.run.member.service.fastener;
  const bool joined = design.candidate.plies > 1 && fastener != BuiltUpFastener::NoPlies && !axial.compression.plyByPly;
  return joined && axial.IsCompression() ? GetBuiltUpColumnFactor(fastener) : 1;
}

// Checks the second condition of TQR 3.9.2 and 15.4: a column that bends edgewise can buckle sideways under compression
// and bending.
void BuckleSideways(const TQRCase& design, const Axial& axial, const SideMoment& side, float eccentric,
                    CombinedCase& result) {
  const Candidate& candidate = design.candidate;
  const bool bendsAcrossWidth = AxisOfBending(design.run.member.service) == SectionAxis::Weak;
  const bool bendsFlatwise = bendsAcrossWidth && candidate.PlyWidth() <= candidate.section.d;
  if (bendsFlatwise || candidate.Is(MaterialType::CLT) || !(result.resistance.value > 0)) return;
  const Compression& compression = axial.compression;
  const float stress = bendsAcrossWidth ? compression.directions[Compression::Depth].stress
                                        : compression.directions[GetPlane(axial, SectionAxis::Weak)].stress *
                                              GetFactorOfJoinedPlies(design, axial);
  const float atTheEnd = std::fabs(eccentric), along = side.Bending(eccentric);
  const bool relieved = side.value * eccentric < 0;
  const float moment = std::max(atTheEnd, relieved ? along : along + atTheEnd);
  const float FbE = result.resistance.buckling;
  const float ratio = TQRSidewaysBuckling(-axial.force / axial.area / stress, moment / ModulusInBending(design) / FbE);
  if (!(ratio > result.ratio)) return;
  result.ratio = ratio;
  result.widthEulerStress = stress;
  result.bendingEulerStress = FbE;
  if (relieved) result.CountOpposed(side, eccentric, atTheEnd > along);
}

// Returns the ratio for bending in both directions, TQR 15.4-1 and 15.4-2. Edgewise bending
// increases the effect of flatwise bending.
float BendBothWays(const TQRCase& design, float axialRatio, float side, float eccentric, const CombinedCase& inPlane,
                   const SquareBending& across) {
  struct Direction {
    float side, eccentric, buckling, modulus;
    const TQRMomentResistance& resistance;

    float Ratio(float turning) const {
      const float left = 1 - buckling - turning, amplified = eccentric * (1 + 0.234f * (buckling + turning));
      if (side + eccentric == 0) return 0;
      return left > 0.00001f && resistance.value > 0 ? (side + amplified) / (resistance.value * left) : NoResistance;
    }
  };
  const Direction given{side, eccentric, inPlane.buckling, ModulusInBending(design), inPlane.resistance};
  const Direction square{0, across.moment, across.buckling, across.modulus, across.resistance};
  const Direction &edgewise = across.isEdgewise ? square : given, &flatwise = across.isEdgewise ? given : square;
  const float stress = (edgewise.side + edgewise.eccentric) / edgewise.modulus / edgewise.resistance.buckling;
  const float turning = stress * stress;
  return std::max(axialRatio * axialRatio + edgewise.Ratio(0) + flatwise.Ratio(turning), flatwise.buckling + turning);
}

void AddAcross(const TQRCase& design, const Axial& axial, const SideMoment& side, float eccentric,
               const SquareBending& across, CombinedCase& result) {
  if (!(across.moment > 0) || result.ratio >= NoResistance) return;
  const float inPlane = result.ratio;
  if (!axial.IsCompression() || across.resistance.TooSlender()) {
    result.ratio += across.resistance.value > 0 ? across.moment / across.resistance.value : NoResistance;
    result.acrossRatio = result.ratio - inPlane;
    return;
  }
  const bool relieved = side.value * eccentric < 0;
  const float atTop = std::fabs(eccentric), along = side.Bending(eccentric);
  const float together = BendBothWays(design, axial.ratio, along, relieved ? 0 : atTop, result, across);
  const float atTheEnd = BendBothWays(design, axial.ratio, 0, atTop, result, across);
  result.ratio = std::max({result.ratio, together, atTheEnd});
  result.acrossRatio = result.ratio - inPlane;
  result.widthEulerStress = result.bendingEulerStress = 0;
  if (relieved) result.CountOpposed(side, eccentric, atTheEnd > together);
}

// Checks tension and bending, TQR 3.9.1: the face in tension without the stability factor, the face
// in compression without the volume factor.
CombinedCase StretchAndBend(const TQRCase& design, int span, const SideMoment& side, float eccentric, bool isShifted,
                            float axialRatio, float axialStress) {
  // Moments of opposite signs reduce each other within the column, but not at its top.
  const bool relieved = side.value * eccentric < 0;
  const float within = relieved ? side.value + side.eccentric : side.value + eccentric;
  const bool isAtTop = std::fabs(eccentric) > std::fabs(relieved ? within : side.value);
  const float resulting = relieved && isAtTop ? eccentric : within, moment = std::fabs(resulting);
  const float modulus = ModulusInBending(design);
  CombinedCase result;
  result.moment = resulting;
  result.resistance = ResistMoment(design, span, isAtTop ? GetTop(design, span) : side.x, resulting >= 0, isShifted);
  const TQRMomentResistance& resistance = result.resistance;
  if (!(resistance.strength > 0)) {
    result.ratio = resistance.TooSlender() ? design.run.FailingRatio() : NoResistance;
    return result;
  }
  const float tension = axialRatio + moment / (resistance.strength * std::min(1.0f, resistance.CV));
  const float compression = (moment - axialStress * modulus) / (resistance.strength * resistance.CL);
  result.ratio = std::max(tension, compression);
  return result;
}

// Returns the axial force with its resistance: for compression by TQR 3.6.3 and 3.10.1, for tension by 3.8.1.
Axial CheckAxial(const TQRCase& design, int span) {
  const Candidate& candidate = design.candidate;
  const ModificationFactors& factors = candidate.factors;
  Axial axial;
  axial.force = design.run.curves[design.entry].axialForce.Total(candidate.weight);
  axial.area = GetGrossArea(design.run.member.service, candidate);
  if (std::fabs(axial.force) < Nothing) return axial;
  if (axial.IsCompression()) {
    axial.strength = design.CompressionValue() * factors.SizeFactorFc * design.Adjust(TQRValue::CompressionParallel);
    axial.compression = ResistCompression(design, span, axial.area, axial.strength);
  } else {
    axial.strength = TQRTensionStrength(design);
  }
  axial.Resist(design.run);
  return axial;
}

// Returns the compression resistances to try together with bending; the best one counts. If the plies of a column
// resist more as single plies, this adds the resistance as one member, which may be better under bending.
std::vector<Axial> ListWays(const TQRCase& design, const Axial& axial) {
  const BuiltUpFastener fastener = GetCountedFastener(design.run.member.service, design.candidate);
  std::vector<Axial> ways{axial};
  if (!axial.compression.plyByPly || fastener == BuiltUpFastener::NotConnected) return ways;
  Axial joined = axial;
  ResistAs(false, GetBuiltUpColumnFactor(fastener), joined.compression);
  joined.Resist(design.run);
  if (!joined.compression.tooSlender) ways.push_back(joined);
  return ways;
}

void Record(const TQRCase& design, const Axial& axial, MemberDesignData& results) {
  if (design.IsFire()) {
    (axial.IsCompression() ? results.fire.factorFc : results.fire.factorFt) =
        TQRFactorsOf(axial.IsCompression() ? TQRValue::CompressionParallel : TQRValue::Tension).fire;
    if (axial.IsCompression()) results.fire.factorFcE = TQRFactorsOf(TQRValue::Stability).fire;
  }
  AxialResults& record = results.axial;
  // Records the greatest compression stress without buckling. It may be from another
  // combination than the one that governs for buckling.
  const float pressed = axial.strength > 0 ? -axial.force / axial.area / axial.strength : 0;
  if (pressed > record.fcRatio) record.fcStar = axial.strength, record.fcRatio = pressed;
  // A column that is too slender fails under each combination: the one with the greatest force is recorded.
  if (std::pair(axial.ratio, std::fabs(axial.force)) <= std::pair(record.ratio, std::fabs(record.force))) return;
  const Compression& compression = axial.compression;
  record.ratio = axial.ratio;
  record.force = axial.force;
  record.resistance = axial.resistance;
  record.entry = design.entry;
  record.durationFactor = design.combination.durationFactor;
  record.sizeFactor =
      axial.IsCompression() ? design.candidate.factors.SizeFactorFc : design.candidate.factors.SizeFactorFt;
  record.stabilityFactor = compression.tooSlender ? InvalidSlenderness : compression.CP;
  record.governing = axial.IsCompression() ? static_cast<AxialMode>(compression.governing) : AxialMode::Tension;
  record.builtUpFactor = compression.builtUpFactor;
  const Direction& governing = compression.directions[compression.governing];
  record.eulerStress = std::isfinite(governing.stress) ? governing.stress : 0;
  for (size_t i = 0; i < record.direction.size(); ++i) {
    const Direction& direction = compression.directions[i];
    record.direction[i] = {direction.slenderness, direction.CP, record.sizeFactor,
                           axial.strength * direction.CP * axial.area};
    if (direction.slenderness > 0 && !design.candidate.Is(MaterialType::CLT))
      RecordMinimumModulus(design, i == Compression::Depth ? SectionAxis::Strong : SectionAxis::Weak, results.bending);
  }
}

void Record(const TQRCase& design, const Axial& axial, const CombinedCase& combined, float eccentric,
            MemberDesignData& results) {
  CombinedResults& record = results.combined;
  RecordBuckling(design.entry, combined.buckling, combined.moment, record);
  if (combined.ratio <= std::max(record.ratio, record.ratioEccentric)) return;

  const TQRMomentResistance& resistance = combined.resistance;
  const float modulus = ModulusInBending(design) * combined.modulusFactor;
  const bool isEccentric = eccentric != 0 || combined.acrossRatio > 0;
  record.ratio = isEccentric ? 0 : combined.ratio;
  record.ratioEccentric = isEccentric ? combined.ratio : 0;
  record.entry = design.entry;
  record.widthEulerStress = combined.widthEulerStress;
  record.bendingEulerStress = combined.bendingEulerStress;
  record.amplification = combined.buckling < 1 && combined.bendingEulerStress == 0 ? 1 / (1 - combined.buckling) : 0;
  record.momentResistance = resistance.value;
  record.axialForce = axial.force;
  record.axialResistance = axial.resistance;
  record.axialDuration = record.bendingDuration = design.combination.durationFactor;
  record.sizeFactor =
      axial.IsCompression() ? design.candidate.factors.SizeFactorFc : design.candidate.factors.SizeFactorFt;
  record.stabilityFactor = axial.compression.tooSlender ? InvalidSlenderness : axial.compression.CP;
  record.builtUpFactor = axial.compression.builtUpFactor;
  record.CL = resistance.CL;
  record.CV = resistance.CV;
  record.Cr = design.RepetitiveFactor();
  record.bendingStrength = modulus > 0 ? resistance.value / modulus : 0;
  record.compressionStrength = axial.area > 0 ? axial.resistance / axial.area : 0;
  record.stress = axial.area > 0 ? std::fabs(axial.force) / axial.area : 0;
  record.moment = combined.moment;
  record.eulerStress = combined.buckling > 0 ? record.stress / combined.buckling : 0;
  record.eccentricMoment = combined.eccentric;
  record.eccentricTerm = combined.acrossRatio;
}

// ASCE 7 12.2.5.2: warns if posts with fixed bases, which alone resist an earthquake, have more
// than 15 % of their axial capacity in use.
void CheckCantileverPost(const TQRCase& design, const Axial& axial, MemberDesignData& results) {
  constexpr int text = 64967;
  constexpr float most = 0.15f;
  const auto isEarthquake = [](const MemberLoad& load) {
    return LoadTypeIndex(load.loadType) == WMemberLoadType::Seismic;
  };
  const auto isPushed = [&](const SpanLoads& span) { return std::ranges::any_of(span.onSpan, isEarthquake); };
  const bool alone = design.run.member.endConditions == EndConditions::FixedBaseFreeTop;
  if (alone && !design.run.searching && axial.IsCompression() && axial.ratio > most &&
      std::ranges::any_of(design.combination.loads, isPushed))
    results.AddMessage(ErrorCode::Unspecified, LoadText(text));
}

SquareBending ShiftAcross(const TQRCase& design, int span, const Axial& axial, float shift) {
  SquareBending across;
  if (!(shift > 0)) return across;
  const Candidate& candidate = design.candidate;
  const DBSection& section = candidate.section;
  across.moment = std::fabs(design.combination.axialForce) * shift;
  if (candidate.Is(MaterialType::CLT)) {  // in this direction CLT bends in the plane of its layers
    across.modulus = section.cltEffectiveArea * section.d / 6;
    across.isEdgewise = true;
    across.resistance = TQRAllowableMoment(design, SectionAxis::Strong, 0, section.S, 0, 0, span);
    across.resistance.value *= across.modulus / section.S;
    across.buckling = std::fabs(axial.force) / axial.area / axial.compression.directions[Compression::Depth].stress;
    return across;
  }
  const DesignRun run = TurnToOtherFace(design.run);
  const ServiceConditions& service = run.member.service;
  Candidate turned = candidate;
  turned.factors = ComputeTQRAdjustmentFactors(service, candidate.AsBuilt(), run);
  const TQRCase square(run, turned, design.entry);
  const SectionAxis axis = service.LoadedAxis();
  const float height = run.member.spans[span].length, unbraced = GetUnbracedLengthOfColumn(run.member, span, axis);
  across.modulus = GetSectionModulus(service, turned, axis);
  across.isEdgewise = (axis == SectionAxis::Strong) == (section.d >= candidate.PlyWidth());
  across.buckling = std::fabs(axial.force) / axial.area / axial.compression.directions[GetPlane(axial, axis)].stress;
  for (const bool positive : {true, false}) {
    const TQRMomentResistance resistance = TQRAllowableMoment(square, axis, TQRBendingStrength(square, axis, positive),
                                                              across.modulus, unbraced, height, span);
    if (positive || resistance.value < across.resistance.value) across.resistance = resistance;
  }
  return across;
}

CombinedCase Combine(const TQRCase& design, int span, const Axial& axial, const SideMoment& side, float eccentric,
                     const std::array<float, 2>& shift) {
  const ServiceConditions& service = design.run.member.service;
  const int plane =
      IsPanelColumn(service, design.candidate) ? axial.compression.governing : GetPlane(axial, AxisOfBending(service));
  const bool isShifted = shift[0] > 0;
  const float stress = std::fabs(axial.force) / axial.area;
  const float buckling = stress / axial.compression.directions[plane].stress;
  CombinedCase combined = axial.IsCompression()
                              ? CompressAndBend(design, span, side, eccentric, isShifted, axial.ratio, buckling)
                              : StretchAndBend(design, span, side, eccentric, isShifted, axial.ratio, stress);
  // Joined plies that bend across their faces are checked in two ways: bent as loose plies that buckle as one solid
  // piece, and bent and buckled as one piece that the fasteners weaken.
  const float Kf = GetFactorOfJoinedPlies(design, axial);
  if (Kf < 1 && AxisOfBending(service) == SectionAxis::Weak) {
    const float plies = static_cast<float>(design.candidate.plies);
    const CombinedCase joined =
        CompressAndBend(design, span, side, eccentric, isShifted, axial.ratio, buckling / Kf, Kf * plies);
    if (joined.ratio > combined.ratio) combined = joined;
  }
  if (axial.IsCompression()) BuckleSideways(design, axial, side, eccentric, combined);
  AddAcross(design, axial, side, eccentric, ShiftAcross(design, span, axial, shift[1]), combined);
  return combined;
}

// Checks the axial force together with the moments. `shift`: the distances by which a fire moves the axis, in the
// plane of bending and perpendicular to it.
bool CheckWithMoments(const TQRCase& design, int span, const std::vector<Axial>& ways, const TopMoment& top,
                      const std::array<float, 2>& shift, MemberDesignData& results) {
  const Moments moments = CollectMoments(design, span, top);
  bool passed = true;
  for (const SideMoment& side : {moments.positive, moments.negative}) {
    if (side.value == 0 && moments.eccentric == 0 && !(shift[1] > 0)) continue;
    const Axial* best = nullptr;
    CombinedCase combined;
    for (const Axial& axial : ways) {
      const CombinedCase way = Combine(design, span, axial, side, moments.eccentric, shift);
      if (best == nullptr || way.ratio < combined.ratio) best = &axial, combined = way;
    }
    Record(design, *best, combined, moments.eccentric, results);
    results.Critical(design.entry).axial = std::max(results.Critical(design.entry).axial, combined.ratio);
    passed = passed && !design.run.Exceeds(combined.ratio);
  }
  return passed;
}

}  // namespace

float TQRTensionStrength(const TQRCase& design) {
  const ModificationFactors& factors = design.candidate.factors;
  const float strength = design.TensionValue() * factors.SizeFactorFt * design.Adjust(TQRValue::Tension);
  return design.candidate.Is(MaterialType::SCL) ? strength * std::min(1.0f, factors.SizeFactorFb) : strength;
}

float TQRPanelMinimumStiffness(const Candidate& candidate, float length) {
  const DBSection& section = candidate.section;
  const double shear = section.cltGA > 0 ? ShearInBuckling * section.EI / (section.cltGA * double(length) * length) : 0;
  const float minimum = TQRMinimumModulus(1, candidate.material.coeffVarE, false);  // per unit of E
  return static_cast<float>(section.EI / (1 + shear) * minimum);
}

float TQRInteraction::Ratio() const {
  if (!(buckling < 1 - 0.00001f)) return NoResistance;
  return axial * axial + (side + eccentric * (1 + 0.234f * buckling)) / (1 - buckling);
}

bool TQRCheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span,
                      MemberDesignData& results) {
  if (candidate.Is(MaterialType::IJoist)) return true;
  const TQRCase design(run, candidate, entry);
  const Axial axial = CheckAxial(design, span);
  if (std::fabs(axial.force) < Nothing) return true;
  Record(design, axial, results);
  CheckCantileverPost(design, axial, results);
  results.Critical(entry).axial = std::max(results.Critical(entry).axial, axial.ratio);
  if (axial.compression.tooSlender && !run.searching)
    results.AddMessage(44, TextOfSlenderness(design, axial.compression));
  bool passed = !run.Exceeds(axial.ratio);

  if (axial.area > 0 && !axial.compression.tooSlender && (passed || !run.searching)) {
    const auto shift = design.IsFire() ? GetAxisShift(run, candidate, results.fire) : std::array<float, 2>{};
    const std::vector<Axial> ways = ListWays(design, axial);
    for (const TopMoment& top : EccentricMoments(design, shift[0]))
      passed = CheckWithMoments(design, span, ways, top, shift, results) && passed;
  }
  if (!passed) results.axial.passed = false;
  return passed;
}
