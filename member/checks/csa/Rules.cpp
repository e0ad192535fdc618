#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/Bearing.h"
#include "member/checks/csa/Bending.h"
#include "member/checks/csa/Combined.h"
#include "member/checks/csa/Deflection.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/Shear.h"
#include "member/checks/csa/ShearSections.h"
#include "member/checks/shared/RecordReferenceValues.h"

namespace {

class CSA : public DesignRules {
 public:
  ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const override {
    return ComputeCSAFactors(run.member.service, candidate);
  }
  void PrepareSupports(DesignRun& run) const override { CSAPrepareSupports(run); }
  ReferenceValues GetReferenceValues(const DesignRun& run, const Candidate& candidate, int entry) const override {
    ReferenceValues values;
    for (const SectionAxis axis : {SectionAxis::Strong, SectionAxis::Weak}) {
      const CSACase design(run, candidate, entry, axis);
      values.axes[axis == SectionAxis::Weak] = {
          .bending = {design.BendingStrength(true), design.BendingStrength(false)},
          .shear = design.ShearStrength(),
          .modulus = design.DeflectionModulus(),
          .wideFaceFactor = design.WideFaceFactor(true),
          .factors = design.candidate.factors,
          .sizeColumn = design.sizeColumn,
          .asLumber = design.IsGlulamAsLumber()};
    }
    const CSACase loaded(run, candidate, entry);
    values.compression = loaded.CompressionStrength();
    values.tension = loaded.TensionStrength();
    values.stabilityModulus = loaded.StabilityModulus();
    RecordSectionValues(run, candidate, values);
    return values;
  }
  bool CheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span,
                    MemberDesignData& results) const override {
    return CSACheckBending(run, candidate, entry, span, results);
  }
  bool CheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span,
                  MemberDesignData& results) const override {
    return CSACheckShear(run, candidate, entry, span, results);
  }
  std::array<float, 2> GetDesignShears(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                       const MemberDesignData& results) const override {
    const auto sections = CSAFindShearSections(run, candidate, entry, span, results);
    return {sections[0].shear, sections[1].shear};
  }
  DeflectionRule GetDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry,
                                   int span) const override {
    return CSADeflectionRule(run, candidate, entry, span);
  }
  bool CheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                       MemberDesignData& results) const override {
    return CSACheckDeflection(run, candidate, entry, span, results);
  }
  bool CheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span,
                     MemberDesignData& results) const override {
    return CSACheckCombined(run, candidate, entry, span, results);
  }
  bool CheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                    const BearingScope& scope) const override {
    return CSACheckBearing(run, candidate, results, scope);
  }
};

}  // namespace

const DesignRules& CSARules() {
  static const CSA rules;
  return rules;
}
