#include "member/checks/DesignRun.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/RecordReferenceValues.h"
#include "member/checks/tqr/AdjustedValues.h"
#include "member/checks/tqr/AdjustmentFactors.h"
#include "member/checks/tqr/Bearing.h"
#include "member/checks/tqr/Bending.h"
#include "member/checks/tqr/Combined.h"
#include "member/checks/tqr/Deflection.h"
#include "member/checks/tqr/Shear.h"

namespace {

class TQR : public DesignRules {
 public:
  ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const override {
    return ComputeTQRAdjustmentFactors(run.member.service, candidate, run);
  }
  ReferenceValues GetReferenceValues(const DesignRun& run, const Candidate& candidate, int entry) const override {
    const TQRCase design(run, candidate, entry);
    ReferenceValues values;
    for (const SectionAxis axis : {SectionAxis::Strong, SectionAxis::Weak})
      values.axes[axis == SectionAxis::Weak] = {
          .bending = {design.BendingValue(axis, true), design.BendingValue(axis, false)},
          .shear = design.ShearValue(axis),
          .modulus = design.Modulus(axis),
          .flatUseFactor = design.FlatUseFactor(axis),
          .wideFaceFactor = design.WideFaceFactor(axis),
          .factors = candidate.factors};
    values.compression = design.CompressionValue();
    values.tension = design.TensionValue();
    const float length = GetPanelBucklingLength(run.member, 0);
    if (length > 0 && candidate.Is(MaterialType::CLT) && run.member.service.IsVertical())
      values.panel.minimumStiffness = TQRPanelMinimumStiffness(candidate, length);
    RecordSectionValues(run, candidate, values);
    return values;
  }
  bool CheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span,
                    MemberDesignData& results) const override {
    return TQRCheckBending(run, candidate, entry, span, results);
  }
  bool CheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span,
                  MemberDesignData& results) const override {
    return TQRCheckShear(run, candidate, entry, span, results);
  }
  std::array<float, 2> GetDesignShears(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                       const MemberDesignData& results) const override {
    const TQREndShears ends = TQRDesignShears(TQRCase(run, candidate, entry), span, results);
    return {ends.left, ends.right};
  }
  DeflectionRule GetDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry,
                                   int span) const override {
    return TQRDeflectionRule(run, candidate, entry, span);
  }
  bool CheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                       MemberDesignData& results) const override {
    return TQRCheckDeflection(run, candidate, entry, span, results);
  }
  bool CheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span,
                     MemberDesignData& results) const override {
    return TQRCheckCombined(run, candidate, entry, span, results);
  }
  void PrepareSupports(DesignRun& run) const override { TQRPrepareSupports(run); }
  bool CheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                    const BearingScope& scope) const override {
    return TQRCheckBearing(run, candidate, results, scope);
  }
};

}  // namespace

const DesignRules& TQRRules() {
  static const TQR rules;
  return rules;
}
