#include "member/checks/csa/Bearing.h"
#include "member/checks/csa/Bending.h"
#include "member/checks/csa/Combined.h"
#include "member/checks/csa/Deflection.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/Shear.h"
#include "member/checks/csa/ShearSections.h"

namespace {

class CSA : public DesignRules {
 public:
  ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const override {
    return ComputeCSAFactors(run.member.service, candidate);
  }
  void PrepareSupports(DesignRun& run) const override { CSAPrepareSupports(run); }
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
