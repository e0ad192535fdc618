#include "member/checks/csa/Deflection.h"

#include "common/edition/EditionRules.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"

namespace {

float AboutOneAxis(const DesignRun& run, const Candidate& given, int entry, SectionAxis axis) {
  const CSACase design(run, given, entry, axis);
  const Candidate& candidate = design.candidate;
  const float factor = design.ServiceFactor(ModificationFactors::Modulus) * design.WideFaceFactor(true);
  if (candidate.Is(MaterialType::Steel) && axis == SectionAxis::Weak && candidate.section.I > 0)
    return candidate.section.EI * candidate.section.Iy / candidate.section.I;
  if (candidate.HasProductResistance()) return candidate.section.EI * factor;
  return design.DeflectionModulus() * factor *
         (axis == SectionAxis::Strong ? candidate.section.I : GetWeakAxisInertia(run.member.service, candidate));
}

}  // namespace

float CSABendingStiffness(const DesignRun& run, const Candidate& candidate, int entry) {
  const ServiceConditions& service = run.member.service;
  const auto about = [&](SectionAxis axis) { return AboutOneAxis(run, candidate, entry, axis); };
  const float EI =
      service.IsTurned() && !candidate.HasProductResistance()
          ? GetStiffnessOfTurned(about(SectionAxis::Strong), about(SectionAxis::Weak), service.orientationAngle)
          : about(service.LoadedAxis());
  return EI * candidate.compositeGain;
}

DeflectionRule CSADeflectionRule(const DesignRun& run, const Candidate& candidate, int entry, int span) {
  const float EI = CSABendingStiffness(run, candidate, entry);
  // The cross layers of panels creep, and so do those of columns cut from panels. In a panel on edge they don't.
  const bool creeps =
      candidate.Is(MaterialType::CLT) && !IsPanelOnEdge(run.member.service, candidate) && HasO86FireDesign(run.gravity);
  return {EI / GetShearDeflectionFactor(run, candidate, run.member.spans[span], EI) /
              GetNotchDeflectionFactor(run, candidate, span),
          creeps ? GetCreepFactor(run.gravity, run.settings, true) : 1, true};
}

bool CSACheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                        MemberDesignData& results) {
  const WAnalysisResults& combination = run.Combination(entry);
  if (combination.noDeflection || combination.isFire) return true;
  return CheckDeflections(run, candidate, entry, span, CSADeflectionRule(run, candidate, entry, span), results);
}
