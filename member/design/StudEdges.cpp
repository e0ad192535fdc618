#include "member/design/StudEdges.h"

#include "common/materials/WLMaterialData.h"
#include "common/units/Units.h"
#include "member/checks/shared/Columns.h"
#include "member/results/MemberChecks.h"

namespace {

// True for US lumber whose nominal depth is at most five times its thickness: it is enough that one edge is held. TQR
// 4.4.1.3.
bool NeedsOneEdgeHeld(const Candidate& candidate) {
  constexpr float mostByRule = 5.001f;
  return IsUSA() && candidate.IsLumber() &&
         GetNominalLumberSize(candidate.section.d) <= mostByRule * GetNominalLumberSize(candidate.PlyWidth());
}

// True if something may hold only one edge of the member: boards or sheathing along a stud, and along a post also
// girts, which are entered as a distance. The same entry for a stud means blocking, which holds both edges.
bool MayBeHeldOnOneSide(const DesignedMember& member) {
  const float spacing = member.lateral.width;
  if (member.service.usage == Usage::WallStud)
    return spacing == LateralSupport::Continuous && !member.service.sheathedBothSides;
  return member.service.usage == Usage::Column && spacing >= LateralSupport::Continuous && spacing < member.Length();
}

}  // namespace

bool FailsWithFreeEdge(const DesignRun& run, const Candidate& candidate, const MemberDesignData& found) {
  if (!MayBeHeldOnOneSide(run.member) || run.member.service.bendsAboutWeakAxis || NeedsOneEdgeHeld(candidate) ||
      !PassesMemberChecks(found, nullptr))
    return false;
  DesignRun bare = run;
  bare.searching = true;
  // One edge of the member is compressed by wind, and has no support over the whole height. The held edge still
  // prevents buckling under axial load, so the effective length stays.
  bare.member.lateral.width = LateralSupport::AtSupports;
  bare.member.lateral.widthLengthFactor = GetColumnLengths(run.member, 0).width / run.member.Length();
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
