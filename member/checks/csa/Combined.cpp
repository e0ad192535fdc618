#include "member/checks/csa/Combined.h"

#include <algorithm>
#include <cmath>

#include "common/materials/GradeSizes.h"
#include "member/checks/Fire.h"
#include "member/checks/csa/Bending.h"
#include "member/checks/csa/Compression.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/Messages.h"
#include "member/checks/csa/PanelHandbook.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/csa/SteelColumn.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/shared/SpanGeometry.h"

namespace {

using Factors = ModificationFactors;
constexpr float Nothing = 0.001f;  // forces and moments below this are rounding

struct Axial {
  float force = 0, resistance = 0, ratio = 0, sizeFactor = 1;
  LoadDuration duration;
  CSACompression compression;

  bool IsCompression() const { return force < 0; }
};

float TensionSizeFactor(const CSACase& design) {
  const Candidate& candidate = design.candidate.AsBuilt();
  if (candidate.Is(MaterialType::Sawn) && !IsLightFraming(candidate.grade.name))
    return std::min(CSALumberTensionFactor(std::max(candidate.section.b, candidate.section.d)),
                    FindLowerSizeFactor(design.run, candidate).value_or(INFINITY));
  if (candidate.Is(MaterialType::SCL))
    return CSACompositeLumberTensionFactor(candidate.material.productCode, design.run.member.Length(), candidate.grade);
  return 1;
}

// Returns the axial force, with its resistance for this load duration.
Axial ResistAxial(const CSACase& design, int span, float force, const LoadDuration& duration) {
  Axial axial;
  axial.force = force;
  axial.duration = duration;
  if (axial.IsCompression()) {
    axial.compression = CSAResistCompression(design, span, duration.factor);
    axial.resistance = axial.compression.resistance;
    axial.sizeFactor = axial.compression.Decisive().KZc;
  } else {
    axial.resistance = CSAResistTension(design, duration.factor);
    axial.sizeFactor = TensionSizeFactor(design);
  }
  axial.ratio = axial.compression.tooSlender ? design.run.FailingRatio()
                : axial.resistance > 0       ? std::fabs(force) / axial.resistance
                                             : NoResistance;
  return axial;
}

void Record(const CSACase& design, const Axial& axial, AxialResults& record) {
  if (axial.ratio <= record.ratio) return;
  const CSACompression& compression = axial.compression;
  record.ratio = axial.ratio;
  record.force = axial.force;
  record.resistance = axial.resistance;
  record.entry = design.entry;
  record.durationFactor = axial.duration.factor;
  record.sizeFactor = axial.sizeFactor;
  record.stabilityFactor = compression.Decisive().KC;
  record.governing = axial.IsCompression() ? static_cast<AxialMode>(compression.governing) : AxialMode::Tension;
  record.builtUpFactor = compression.builtUpFactor;
  for (size_t i = 0; i < record.direction.size(); ++i) {
    const CSACompression::Direction& direction = compression.directions[i];
    record.direction[i] = {direction.slenderness, direction.KC, direction.KZc, direction.resistance};
  }
}

// Returns the unbraced length of a column for a constant moment: only braces shorten
// it, as there are no points of zero moment.
float GetUnbracedLengthOfColumn(const CSACase& design, int span) {
  const DesignedMember& member = design.run.member;
  const ColumnLengths lengths = GetUnbracedColumnLengths(member, span);
  return std::min(member.spans[span].length, design.axis == SectionAxis::Strong ? lengths.width : lengths.depth);
}

// Returns the moment in a fire, which moves the centre of the section by `shift`, while the axial load stays in
// its place. `given`: the moment of the loads. `against`: true to leave out `given`, and to return the moment that
// the shift causes in the opposite direction.
CSAGoverningMoment AddShift(const CSACase& design, int span, const Axial& axial, float shift, bool against,
                            const CSAGoverningMoment& given) {
  const DesignedMember& member = design.run.member;
  const bool panel = design.candidate.Is(MaterialType::CLT), positive = against == std::signbit(given.moment);
  const float moment = std::fabs(axial.force) * shift + (against ? 0 : std::fabs(given.moment));
  CSAGoverningMoment bending = given;
  bending.moment = positive ? moment : -moment;
  if (given.ratio <= Nothing) bending.duration = axial.duration;
  if (!panel || given.ratio <= Nothing)
    bending.resistance = CSAResistMoment(design, bending.duration.factor, positive,
                                         GetSectionModulus(member.service, design.candidate, design.axis),
                                         GetUnbracedLengthOfColumn(design, span), member.spans[span].length);
  bending.ratio = bending.resistance.value > 0 ? moment / bending.resistance.value : NoResistance;
  return bending;
}

struct Interaction {
  float ratio = 0, euler = 0;              // euler: axial force divided by the buckling load of the member
  float moment = 0, momentResistance = 0;  // moment: including that from deflection
  float acrossRatio = 0;                   // ratio of the moment perpendicular to the plane of bending
};

struct AcrossPlane {
  float moment = 0, resistance = 0, euler = 0;
};

float MagnifyMoment(const CSACase& design, int span, float moment, float compression, float euler,
                    const FireResults& fire) {
  if (design.run.gravity.OmitSecondaryMoment) return moment;
  if (!IsPanelByHandbook(design)) return moment / (1 - euler);
  return design.IsFire() ? GetMagnifiedPanelMomentInFire(design, span, fire, euler)
                         : GetMagnifiedPanelMoment(design, span, moment, compression, euler);
}

// Returns the moment that a shift of the section's centre causes perpendicular to the plane of bending. In a panel
// this moment acts in the plane of the layers.
AcrossPlane ShiftAcross(const CSACase& design, const Candidate& candidate, int span, const Axial& axial, float shift) {
  if (!(shift > 0)) return {};
  const float force = std::fabs(axial.force), moment = force * shift, height = design.run.member.spans[span].length;
  const DBSection& section = candidate.section;
  const auto eulerRatio = [&](float load) { return axial.IsCompression() ? force / load : 0; };
  if (candidate.Is(MaterialType::CLT)) {
    const float modulus = section.cltEffectiveArea * section.d / 6, stiffening = modulus * section.d / 2 / section.I;
    const float resistance = CSAResistMoment(design, axial.duration.factor, true, section.S, 0, 0).value;
    return {moment, resistance * modulus / section.S, eulerRatio(CSAEulerLoad(design, span) * stiffening)};
  }
  const DesignRun run = TurnToOtherFace(design.run);
  Candidate turned = candidate;
  turned.factors = ComputeCSAFactors(run.member.service, candidate.AsBuilt());
  const CSACase square(run, turned, design.entry);
  const float unbraced = GetUnbracedLengthOfColumn(square, span);
  const float modulus = GetSectionModulus(run.member.service, turned, square.axis);
  const auto resist = [&](bool positive) {
    return CSAResistMoment(square, axial.duration.factor, positive, modulus, unbraced, height).value;
  };
  return {moment, std::min(resist(true), resist(false)), eulerRatio(CSAEulerLoad(square, span))};
}

// Combines axial force and bending, O86 6.5.9 and 7.5.12, for panels 8.4.6.
// Each resistance has the KD of its own loads.
Interaction Interact(const CSACase& design, int span, const Axial& axial, const CSAGoverningMoment& bending,
                     const AcrossPlane& across, const FireResults& fire) {
  Interaction result{.moment = bending.moment};
  const CSAMomentResistance& resistance = bending.resistance;
  if (resistance.TooSlender() || axial.compression.tooSlender) {
    result.ratio = design.run.FailingRatio();
    return result;
  }
  result.momentResistance = resistance.value;
  if (axial.IsCompression()) {
    result.euler = -axial.force / CSAEulerLoad(design, span);
    if (!(result.euler < 1 - 0.00001f)) {
      result.ratio = NoResistance;
      return result;
    }
    result.moment = MagnifyMoment(design, span, bending.moment, -axial.force, result.euler, fire);
  }
  const bool squared = axial.IsCompression() && (!design.candidate.Is(MaterialType::CLT) || IsPanelByHandbook(design));
  const float moment = std::fabs(result.moment);
  result.ratio = (squared ? axial.ratio * axial.ratio : axial.ratio) + (moment <= 0 ? 0
                                                                        : result.momentResistance > 0
                                                                            ? moment / result.momentResistance
                                                                            : NoResistance);
  if (!(across.moment > 0)) return result;
  const float left = design.run.gravity.OmitSecondaryMoment ? 1 : 1 - across.euler;
  result.acrossRatio =
      left > 0.00001f && across.resistance > 0 ? across.moment / (across.resistance * left) : NoResistance;
  result.ratio += result.acrossRatio;
  return result;
}

void Record(const CSACase& design, const Axial& axial, const CSAGoverningMoment& bending, const Interaction& together,
            CombinedResults& record) {
  RecordBuckling(design.entry, together.euler, bending.moment, record);
  if (together.ratio <= record.ratio) return;
  record.ratio = together.ratio;
  record.entry = design.entry;
  record.amplification = bending.moment != 0 ? std::fabs(together.moment / bending.moment) : 1;
  record.moment = bending.moment;
  record.amplifiedMoment = together.moment;
  record.momentResistance = together.momentResistance;
  record.axialForce = axial.force;
  record.axialResistance = axial.resistance;
  record.axialDuration = axial.duration.factor;
  record.bendingDuration = bending.duration.factor;
  record.sizeFactor = axial.sizeFactor;
  record.stabilityFactor = axial.compression.Decisive().KC;
  record.CL = bending.resistance.KL;
  record.CV = bending.resistance.KZbg;
  record.bendingStrength = design.BendingStrength(bending.moment >= 0);
  record.eccentricTerm = together.acrossRatio;
}

CSAMessage MessageOf(const Candidate& candidate) {
  return candidate.Is(MaterialType::CLT) ? CSAMessage::PanelSlenderness : CSAMessage::ColumnSlenderness;
}

}  // namespace

float CSAResistTension(const CSACase& design, float duration) {
  return design.ResistanceFactor(0.9f) * design.TensionStrength() * duration * design.SystemFactor(Factors::Tension) *
         design.ServiceFactor(Factors::TensionParallel) * design.FireFactor() * TensionSizeFactor(design) *
         GetGrossArea(design.run.member.service, design.candidate);
}

LoadDuration CSAAxialDuration(const DesignRun& run, const Candidate& candidate, int entry) {
  const CombinationCurves& curves = run.curves[entry];
  return CSALoadDuration(run, candidate, entry, LoadEffect::Axial, 0, 0,
                         curves.axialForce.ownWeight * candidate.weight / curves.deadFactor);
}

bool CSACheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span,
                      MemberDesignData& results) {
  const float force = run.curves[entry].axialForce.Total(candidate.weight);
  if (candidate.Is(MaterialType::IJoist) || std::fabs(force) < Nothing) return true;
  if (candidate.Is(MaterialType::Steel)) return CSACheckSteelColumn(run, candidate, entry, span, results);
  const CSACase design(run, candidate, entry);
  const Axial axial = ResistAxial(design, span, force, CSAAxialDuration(run, candidate, entry));
  Record(design, axial, results.axial);
  results.Critical(entry).axial = std::max(results.Critical(entry).axial, axial.ratio);
  RecordDuration(run, entry, 0, KdFactors::Axial, axial.duration, results);
  bool passed = !run.Exceeds(axial.ratio);
  if (axial.compression.tooSlender) AddMessage(run, MessageOf(candidate), results);

  const CSAGoverningMoment given = CSAFindGoverningMoment(run, candidate, entry, span, results);
  const bool charredPanel = design.IsFire() && candidate.Is(MaterialType::CLT);
  const auto [shift, shiftAcross] =
      design.IsFire() ? GetAxisShift(run, candidate, results.fire) : std::array<float, 2>{};
  const AcrossPlane across = ShiftAcross(design, candidate, span, axial, shiftAcross);
  const auto check = [&](const CSAGoverningMoment& bending) {
    if (run.searching && !passed) return;
    if (bending.ratio <= Nothing && across.moment == 0 && !(charredPanel && IsPanelByHandbook(design))) return;
    const Interaction interaction = Interact(design, span, axial, bending, across, results.fire);
    Record(design, axial, bending, interaction, results.combined);
    results.Critical(entry).axial = std::max(results.Critical(entry).axial, interaction.ratio);
    passed = passed && !run.Exceeds(interaction.ratio);
  };
  check(charredPanel || shift > 0 ? AddShift(design, span, axial, shift, false, given) : given);
  if (!charredPanel && shift > 0) check(AddShift(design, span, axial, shift, true, given));
  if (!passed) results.axial.passed = false;
  return passed;
}
