#include "member/checks/tqr/Deflection.h"

#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"

namespace {

float AboutOneAxis(const TQRCase& design, SectionAxis axis) {
  const Candidate& candidate = design.candidate;
  const float E = design.Modulus(axis) * design.WideFaceFactor(axis);
  if (axis == SectionAxis::Strong) return E * candidate.section.I;
  return E * GetWeakAxisInertia(design.run.member.service, candidate);
}

}  // namespace

float TQRBendingStiffness(const TQRCase& design) {
  const Candidate& candidate = design.candidate;
  const ServiceConditions& service = design.run.member.service;
  const float adjustment = design.StiffnessFactor() * design.RepetitiveFactor(true) * candidate.compositeGain;
  if (candidate.HasProductResistance()) return candidate.section.EI * adjustment;
  if (!service.IsTurned()) return AboutOneAxis(design, service.LoadedAxis()) * adjustment;
  return adjustment * GetStiffnessOfTurned(AboutOneAxis(design, SectionAxis::Strong),
                                           AboutOneAxis(design, SectionAxis::Weak), service.orientationAngle);
}

float TQREffectiveStiffness(const TQRCase& design, const DesignSpan& span) {
  // Service conditions reduce bending and shear stiffness equally, so the ratio of
  // the two is that of the tabulated values.
  const float EI = TQRBendingStiffness(design), service = design.StiffnessFactor();
  return EI / GetShearDeflectionFactor(design.run, design.candidate, span, service > 0 ? EI / service : EI);
}

DeflectionRule TQRDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span) {
  const TQRCase design(run, candidate, entry);
  const bool creepsTwice = candidate.Is(MaterialType::CLT) || !run.member.service.dryService;
  const float creep =
      design.combination.flags.IsShortTerm() ? 1 : GetCreepFactor(run.gravity, run.settings, creepsTwice);
  return {TQREffectiveStiffness(design, run.member.spans[span]) / GetNotchDeflectionFactor(run, candidate, span),
          creep};
}

bool TQRCheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results) {
  const TQRCase design(run, candidate, entry);
  if (design.combination.noDeflection || design.IsFire()) return true;
  results.deflection.repetitiveFactor = design.RepetitiveFactor(true);
  results.deflection.wideFaceFactorE = candidate.factors.WideFaceFactorE;
  return CheckDeflections(run, candidate, entry, span, TQRDeflectionRule(run, candidate, entry, span), results);
}
