#include "member/design/MemberDesign.h"

#include "common/errors/MError.h"
#include "member/design/DesignProcess.h"
#include "member/results/WDesign.h"

void ForgetDesign(WMember& member) {
  member.data.product.analyses.clear();
  member.data.product.designs.clear();
  member.results.candidates.clear();
  member.results.closest.reset();
  member.results.diagrams.reset();
  member.results.vibrationCalculation.clear();
  member.results.analysisSelfWeight = 0;
  member.results.ownWeightPart = 1;
  member.data.fireDesign.limitStatus = FramingLimit::None;
  member.data.fireDesign.achievedMinutes = 0;
  member.results.passed = member.results.fireRatingLowered = false;
}

DesignOutcome DesignMember(WMember& member, const DesignSettings& settings, MErrorArray& log) {
  ForgetDesign(member);
  DesignProcess process(member, settings, log);
  if (!process.Prepare()) return DesignOutcome::Refused;
  const bool found = process.Design();
  // Long bearings may leave no clear span to analyse.
  if ((found || process.AnalysisFailed()) && !process.LeavesClearSpans()) return DesignOutcome::Refused;
  if (found) process.AskForEnoughBearing();
  process.HandBack(member);
  return found ? DesignOutcome::Designed : DesignOutcome::NoSection;
}

DesignOutcome AnalyzeMemberOnly(WMember& member, const DesignSettings& settings, MErrorArray& log) {
  ForgetDesign(member);
  DesignProcess process(member, settings, log);
  const bool analysed = process.Analyze();
  process.HandBack(member);
  return analysed ? DesignOutcome::Designed : DesignOutcome::NoSection;
}
