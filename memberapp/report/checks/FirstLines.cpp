// Writes the first lines of a report: the result, what to build, and the assumptions of the program.
// Readers who stop here know the essentials.
#include <algorithm>
#include <set>

#include "common/edition/CustomerOptions.h"
#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "member/model/DesignCases.h"
#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"
#include "memberapp/report/notes/DesignNotes.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "platform/core/Text.h"

namespace {

// True if the design chose the length of the bearing: the bearing is then just as long as it has to be.
bool IsLengthFound(const ReportInput& input, int support) {
  const WSupportingMember* at = input.member.GetSupportAt(support);
  if (input.IsUpright() || !at) return false;
  const float entered = at->support.bearingLength;
  return entered == BearingLength::Unknown || entered == 0;
}

void AddBearingChecks(const ReportInput& input, std::vector<MemberCheck>& checks) {
  const BearingResults& bearing = input.designData.bearing;
  for (int i = 0; i < std::ssize(bearing.supports); ++i) {
    const BearingResults::Support& at = bearing.supports[i];
    const std::string place =
        input.IsUpright() ? "at the base" : Format("at support %d", i + !input.member.HasStartCantilever());
    const float own = PointLoadsGovern(bearing, i) ? at.nearSupport.ratio : at.ratio;
    const float ratio = std::max({own, at.supportRatio, at.fire.ratio});
    const auto add = [&](MemberCheckKind kind, const char* name, bool passed, float found) {
      checks.push_back({kind, Format("%s %s", name, place), GoverningCriterion::Unknown, passed || found <= 1, found});
    };
    if (!bearing.passed || !IsLengthFound(input, i)) add(MemberCheckKind::Bearing, "bearing", bearing.passed, ratio);
    add(MemberCheckKind::Uplift, "uplift", bearing.upliftPassed, at.upliftRatio);
  }
}

// Returns the governing check. A violated rule without a ratio comes before all ratios.
MemberCheck FindGoverning(const ReportInput& input) {
  const MemberDesignData* charred = input.member.data.product.GetDesignResults(WDesignResults::Fire);
  std::vector<MemberCheck> checks =
      GetMemberChecks(input.designData, charred, input.member.data.fireDesign.requiredMinutes);
  AddBearingChecks(input, checks);
  const auto broken = std::ranges::find_if(checks, &MemberCheck::BreaksRule);
  return broken != checks.end() ? *broken : *std::ranges::max_element(checks, {}, &MemberCheck::ratio);
}

std::string DescribeSection(const ReportInput& input) {
  const WProduct& product = input.member.data.product;
  return Format("%s, %s,%s%s", product.GetSpeciesName(), product.GetGradeName(),
                FormatSectionSize(input, product.GetSection()), FormatPlies(input));
}

}  // namespace

std::string DescribeGoverningCheck(const ReportInput& input) {
  const MemberCheck governing = FindGoverning(input);
  const std::string name = governing.name + (governing.inFire ? " in fire" : "");
  if (!governing.HasPrintableRatio()) return Format("Governing: %s.", name);
  if (governing.ratio <= 0.001f) return "";
  const char* unit = GetEdition().strictRatioLimit ? " %" : "";  // this edition or setting shows ratios in percent
  return Format("Governing: %s, %s%s.", name, Trim(FormatRatio(governing.ratio)), unit);
}

static std::vector<WarningToConfirm> ListWarningsToConfirm(const ReportInput& input) {
  std::vector<WarningToConfirm> warnings = ListFloorWarnings(input);
  std::ranges::move(ListCutWarnings(input), std::back_inserter(warnings));
  return warnings;
}

std::string ListWhatToConfirm(const ReportInput& input) {
  std::vector<std::string> subjects;
  for (const WarningToConfirm& warning : ListWarningsToConfirm(input))
    if (!std::ranges::count(subjects, warning.subject)) subjects.push_back(warning.subject);
  if (OmitsSecondaryMoment({input, input.designData})) subjects.push_back("secondary moment (not included)");
  subjects.push_back(DescribeAssumptions(input));
  return JoinTexts(subjects);
}

std::string DescribeWhatToConfirm(const ReportInput& input) {
  const bool warns = !ListWarningsToConfirm(input).empty() || OmitsSecondaryMoment({input, input.designData});
  const char* where = warns ? "the warnings and the design notes" : "the design notes";
  const std::string list = ListWhatToConfirm(input);
  return list.empty() ? "" : Format("Confirm: %s. See %s.", list, where);
}

void PrintFirstLines(const ReportInput& input, ReportSection& out) {
  const bool fails = input.SectionFails();
  const std::string verdict = fails ? "FAILURE – " + JoinTexts(GetFailedCriteria(input), ", ") + "."
                                    : "PASS – all checks that were made are satisfied.";
  out.AddParagraph(verdict + " " + DescribeGoverningCheck(input), fails ? ReportColour::Warning : ReportColour::Plain);
  out.AddParagraph(input.designData.FindMessage(ErrorCode::GradeNotInSize),
                   fails ? ReportColour::Warning : ReportColour::Plain);
  out.AddParagraph((fails ? "Checked: " : "Build: ") + DescribeSection(input));
  out.AddParagraph(DescribeWhatToConfirm(input));
}
