#include "member/checks/shared/CandidateAt.h"

#include "member/checks/floor/FloorComposite.h"
#include "member/checks/shared/Deflection.h"
#include "member/model/joist/DepthProfile.h"

CandidateAt::CandidateAt(const DesignedMember& member, const Candidate& candidate, float position) : whole_(candidate) {
  if (!member.changingDepth) return;
  local_ = candidate;
  local_->section = member.changingDepth->SectionAtLocation(position / member.Length()).ForPlies(candidate.plies);
}

void RecordGoverningSections(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!run.member.changingDepth) return;
  const auto governing = [&](const auto& check, auto curve) {
    const float x = (run.curves[check.entry].spans[check.span].*curve)[check.point].x;
    return CandidateAt(run.member, candidate, check.span, x);
  };
  ReferenceValues& values = results.reference;
  if (results.shear.entry >= 0) values.shearResistance = governing(results.shear, &SpanCurves::shears)->section.Vr;
  for (const int sign : {0, 1})
    if (const BendingResults::Sign& bending = results.bending.sign[sign]; bending.entry >= 0)
      values.taperedMomentResistance[sign] = governing(bending, &SpanCurves::moments)->section.Mr;
  if (results.deflection.entry < 0) return;
  const CandidateAt deflected = governing(results.deflection, &SpanCurves::deflections);
  results.deflection.stiffnessFactor = GetCompositeGain(run, *deflected);
  values.axes[0].stiffness = deflected->section.EI * results.deflection.stiffnessFactor;
  values.shearConstant = deflected->section.K / static_cast<float>(candidate.plies);
  results.deflection.shearStiffness = GetShearStiffness(*deflected);
}
