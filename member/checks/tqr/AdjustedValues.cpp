#include "member/checks/tqr/AdjustedValues.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/loads/LoadCodes.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/tqr/Stability.h"
#include "platform/core/Text.h"

namespace {

TQRProcedure ProcedureOf(const DesignRun& run, const WAnalysisResults& combination) {
  if (combination.isFire) return TQRProcedure::Fire;
  return run.gravity.IsLRFD() ? TQRProcedure::LRFD : TQRProcedure::ASD;
}

// Returns the product of CM, Ct and Ci for one design value.
float ServiceFactor(TQRValue value, const ModificationFactors& f) {
  switch (value) {
    case TQRValue::Bending: return f.WetServiceFb * f.TemperatureFactor * f.IncisingFactor;
    case TQRValue::Shear:
    case TQRValue::PanelShear: return f.WetServiceFv * f.TemperatureFactor * f.IncisingFactor;
    case TQRValue::CompressionParallel: return f.WetServiceFc * f.TemperatureFactor * f.IncisingFactor;
    case TQRValue::CompressionPerp: return f.WetServiceFcPerp * f.TemperatureFactor;  // the incising factor Ci is 1
    case TQRValue::Tension: return f.WetServiceFt * f.TemperatureFactorE * f.IncisingFactor;
    case TQRValue::Stability: return f.WetServiceE * f.TemperatureFactorE * f.IncisingFactorE;
  }
  return 1;
}

bool IsLaminated(const Candidate& candidate) {
  return candidate.Is(MaterialType::Glulam) || candidate.Is(MaterialType::SCL);
}

// True if each ply bends in the direction of its smaller dimension.
bool IsFlatwise(const Candidate& candidate, SectionAxis axis) {
  return (axis == SectionAxis::Weak) != (candidate.AsBuilt().PlyWidth() > candidate.AsBuilt().section.d);
}

// True if wind loads act on the face of the member. Vertical wind forces on a wall don't bend it.
bool HasWindOnFace(const WAnalysisResults& combination) {
  const auto isWind = [](const MemberLoad& load) { return LoadTypeIndex(load.loadType) == WMemberLoadType::Wind; };
  return std::ranges::any_of(combination.loads,
                             [&](const SpanLoads& span) { return std::ranges::any_of(span.onSpan, isWind); });
}

bool DependsOnDuration(TQRValue value) {
  return value != TQRValue::CompressionPerp && value != TQRValue::Stability;
}

}  // namespace

TQRCase::TQRCase(const DesignRun& run, const Candidate& candidate, int entry)
    : run(run),
      candidate(candidate),
      combination(run.Combination(entry)),
      procedure(ProcedureOf(run, combination)),
      entry(entry) {}

float TQRCase::BendingValue(SectionAxis axis, bool positiveMoment) const {
  const DBGrade& grade = candidate.grade;
  if (axis == SectionAxis::Weak && IsLaminated(candidate)) return grade.Fby;
  if (StandsOnCrossLayers(run.member.service, candidate)) return grade.Fb90;
  return positiveMoment || !(grade.FbComp > 0) ? grade.Fb : grade.FbComp;
}

float TQRCase::ShearValue(SectionAxis axis) const {
  const DBGrade& grade = candidate.grade;
  return axis == SectionAxis::Weak && IsLaminated(candidate) ? grade.Fvy : grade.Fv;
}

float TQRCase::CompressionValue() const {
  return StandsOnCrossLayers(run.member.service, candidate) ? candidate.grade.Fc90 : candidate.grade.Fc;
}

float TQRCase::TensionValue() const {
  return StandsOnCrossLayers(run.member.service, candidate) ? candidate.grade.Ft90 : candidate.grade.Ft;
}

float TQRCase::Modulus(SectionAxis axis) const {
  const DBGrade& grade = candidate.grade;
  const bool ownWeakValue = axis == SectionAxis::Weak && IsLaminated(candidate) && grade.E2 > 0.001f;
  const float E = ownWeakValue ? grade.E2 : TQRGlulamModulus(candidate);
  const bool trueModulus = candidate.Is(MaterialType::SCL) && run.gravity.SclModulusTrueE;
  return trueModulus && grade.ETrue > 0 && grade.E > 0 ? E * grade.ETrue / grade.E : E;
}

// Returns Cfu. Glulam is in flat use if it bends parallel to the wide faces of its laminations.
float TQRCase::FlatUseFactor(SectionAxis axis) const {
  const bool flat = candidate.Is(MaterialType::Glulam) ? axis == SectionAxis::Weak : IsFlatwise(candidate, axis);
  return flat ? candidate.factors.FlatUseFactor : 1;
}

float TQRCase::WideFaceFactor(SectionAxis axis) const {
  return IsFlatwise(candidate, axis) ? candidate.factors.WideFaceFactorE : 1;
}

float TQRCase::Adjust(TQRValue value) const {
  const float duration = DependsOnDuration(value) ? combination.durationFactor : 1;
  const float service = IsFire() ? 1 : ServiceFactor(value, candidate.factors);
  return duration * service * candidate.factors.FireRetardantFactor * TQRProcedureFactor(value, procedure);
}

float TQRCase::AdjustProduct(TQRValue value) const {
  return IsFire() ? Adjust(value) / TQRFactorsOf(value).fire : Adjust(value);
}

float TQRCase::StiffnessFactor() const {
  return ServiceFactor(TQRValue::Stability, candidate.factors) * candidate.factors.FireRetardantFactor;
}

float TQRCase::RepetitiveFactor(bool stiffness) const {
  const ModificationFactors& factors = candidate.factors;
  const ServiceConditions& service = run.member.service;
  const bool windOnStud = service.usage == Usage::WallStud && service.loadSharing != LoadSharing::None &&
                          run.settings.DesignCode != BuildingCode::UBC && HasWindOnFace(combination);
  if (stiffness) return windOnStud && factors.UsesStudRepetitiveFactor ? factors.StudRepetitiveFactor : 1;
  if (IsFire()) return 1;
  return windOnStud ? factors.StudRepetitiveFactor : factors.RepetitiveMemberFactor;
}

float TQRCase::MinimumModulus(SectionAxis axis) const {
  const DBGrade& grade = candidate.grade;
  const bool glulam = candidate.Is(MaterialType::Glulam), composite = candidate.Is(MaterialType::SCL);
  const bool ownWeakValue = axis == SectionAxis::Weak && (glulam || composite) && grade.E2 > 0.001f;
  if (composite && grade.ETrue > 0) {
    const float E = ownWeakValue && grade.E > 0 ? grade.ETrue * grade.E2 / grade.E : grade.ETrue;
    return TQRMinimumModulus(E, candidate.material.coeffVarE, false) / 1.03f;
  }
  const float E = ownWeakValue                                         ? grade.E2
                  : StandsOnCrossLayers(run.member.service, candidate) ? grade.ET
                                                                       : TQRGlulamModulus(candidate);
  const float Emin = TQRMinimumModulus(E, candidate.material.coeffVarE, glulam);
  const bool published = GetEdition().publishedMinimumModulus && !composite;
  // The factor for timbers laid flat applies to the rounded value of the tables.
  const float onItsFlat = IsFlatwise(candidate, axis) ? candidate.factors.FlatBucklingFactor : 1;
  return (published ? TQRPublishedModulus(Emin) : Emin) * WideFaceFactor(axis) * onItsFlat;
}

float TQRCase::AdjustedMinimumModulus(SectionAxis axis) const {
  return MinimumModulus(axis) * Adjust(TQRValue::Stability);
}

void RecordMinimumModulus(const TQRCase& design, SectionAxis axis, BendingResults& bending) {
  const int index = axis == SectionAxis::Weak;
  bending.emin[index] = design.MinimumModulus(axis);
  const EminSource source = axis == SectionAxis::Weak ? EminSource::WeakAxis : EminSource::StrongAxis;
  bending.eminSource =
      bending.eminSource == EminSource::None || bending.eminSource == source ? source : EminSource::Both;
}

bool IsSpecialGlulam(const DBMaterial& material) {
  return material.materialType == MaterialType::Glulam && StartsWithNoCase(material.name, "KSW");
}

bool IsSpecialGlulamGrade(const DBMaterial& material, const std::string& grade) {
  if (!IsSpecialGlulam(material)) return false;
  return StartsWithNoCase(grade, "30F") || StartsWithNoCase(grade, "29F") || StartsWithNoCase(grade, "28F");
}

float TQRGlulamModulus(const Candidate& candidate) {
  constexpr float listed = 2.1e6f, deep = 2.0e6f, tolerance = 7250, depthLimit = 18.1f;
  const float E = candidate.grade.E;
  const bool lowered = GetEdition().glulamModulusByDepth && candidate.section.d > depthLimit &&
                       std::fabs(E - listed) < tolerance &&
                       IsSpecialGlulamGrade(candidate.material, candidate.grade.name);
  return lowered ? deep : E;
}
