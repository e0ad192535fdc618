#include "member/design/csa/Bending.h"
#include "member/design/csa/MaterialFactors.h"

namespace {

class CSA : public DesignRules {
 public:
  ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const override {
    return ComputeCSAFactors(run.member.service, candidate);
  }
  void PrepareSupports(DesignRun&) const override {}
  bool CheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span,
                    MemberDesignData& results) const override {
    return CSACheckBending(run, candidate, entry, span, results);
  }
  // What has no check yet never passes.
  bool CheckShear(const DesignRun&, const Candidate&, int, int, MemberDesignData&) const override { return false; }
  bool CheckDeflection(const DesignRun&, const Candidate&, int, int, MemberDesignData&) const override { return false; }
  bool CheckCombined(const DesignRun&, const Candidate&, int, int, MemberDesignData&) const override { return false; }
  bool CheckBearing(const DesignRun&, const Candidate&, MemberDesignData&) const override { return false; }
};

}  // namespace

const DesignRules& CSARules() {
  static const CSA rules;
  return rules;
}
