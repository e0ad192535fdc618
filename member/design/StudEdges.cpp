#include "member/design/StudEdges.h"

#include "common/materials/WLMaterialData.h"
#include "common/units/Units.h"
#include "member/results/MemberChecks.h"

namespace {

// True for US lumber whose nominal depth is at most five times its thickness: it is enough that one edge is held. TQR
// 4.4.1.3.
bool NeedsOneEdgeHeld(const Candidate& candidate) {
  constexpr float mostByRule = 5.001f;
  return IsUSA() && candidate.IsLumber() &&
         GetNominalLumberSize(candidate.section.d) <= mostByRule * GetNominalLumberSize(candidate.PlyWidth());
}

}  // namespace

bool FailsWithFreeEdge(const DesignRun& run, const Candidate& candidate, const MemberDesignData& found) {
  const ServiceConditions& service = run.member.service;
  const bool heldAlong = run.member.lateral.width == LateralSupport::Continuous && !service.bendsAboutWeakAxis;
  if (service.usage != Usage::WallStud || !heldAlong || service.sheathedBothSides || NeedsOneEdgeHeld(candidate) ||
      !PassesMemberChecks(found, nullptr))
    return false;
  DesignRun bare = run;
  bare.searching = true;
  // Boards or sheathing hold only one edge of the stud. The other edge is compressed by wind, and has no support over
  // the whole height. The held edge still prevents buckling under axial load.
  bare.member.lateral.width = LateralSupport::AtSupports;
  bare.member.lateral.widthLengthFactor = 0;
  bare.gravity.CalculateKL = true;  // O86 permits KL = 1 only for braced edges, and the compressed edge has no braces
  const DesignRules& rules = CurrentRules();
  MemberDesignData results = found;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry)
    if (!run.Combination(entry).isFire &&
        ((found.bendingLoadPresent && !rules.CheckBending(bare, candidate, entry, 0, results)) ||
         (found.axialLoadPresent && !rules.CheckCombined(bare, candidate, entry, 0, results))))
      return true;
  return false;
}
