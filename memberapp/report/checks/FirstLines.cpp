// How the check ended, what to build, and what the program has assumed: whoever reads no further knows it.
#include <algorithm>
#include <set>

#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "member/records/ConceptOutcome.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/notes/DesignNotes.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "platform/core/Text.h"

namespace {

struct Check {
  std::string name;
  float ratio = 0;
};

// The ratios that the table of the checks and that of the bearings show.
Check FindGoverning(const ReportInput& input) {
  const WMember& member = input.member;
  const GoverningCheck strength = FindGoverningCheck(member.data.product, member.data.fireDesign.requiredMinutes);
  Check governing{GetCriterionText(strength.criterion) + (strength.inFire ? " in fire" : ""), strength.ratio};
  const BearingResults& bearing = input.designData.bearing;
  for (int i = 0; i < std::ssize(bearing.supports); ++i) {
    const BearingResults::Support& at = bearing.supports[i];
    const float own = PointLoadsGovern(bearing, i) ? at.nearSupport.ratio : at.ratio;
    const float ratio = std::max({own, at.supportRatio, at.upliftRatio, at.fire.ratio});
    if (ratio <= governing.ratio) continue;
    governing = {
        input.IsUpright() ? "bearing at the base" : Format("bearing at support %d", i + !member.HasStartCantilever()),
        ratio};
  }
  return governing;
}

std::string DescribeSection(const ReportInput& input) {
  const WProduct& product = input.member.data.product;
  return Format("%s, %s,%s%s", product.GetSpeciesName(), product.GetGradeName(),
                FormatSectionSize(input, product.GetSection()), FormatPlies(input));
}

}  // namespace

std::string DescribeGoverningCheck(const ReportInput& input) {
  const Check governing = FindGoverning(input);
  const bool known = governing.ratio > 0.001f && governing.ratio < NoResistance;
  return known ? Format("Governing: %s, %s.", ToLower(governing.name), Trim(FormatRatio(governing.ratio))) : "";
}

std::string DescribeWhatToConfirm(const ReportInput& input) {
  const std::string assumed = DescribeAssumptions(input);
  return assumed.empty() ? "" : "Confirm: " + assumed + ". See the design notes.";
}

void PrintFirstLines(const ReportInput& input, ReportSection& out) {
  const bool fails = input.SectionFails();
  const std::string verdict = fails ? "FAILURE – " + JoinTexts(GetFailedCriteria(input), ", ") + "."
                                    : "PASS – all checks that were made are satisfied.";
  out.AddParagraph(verdict + " " + DescribeGoverningCheck(input), fails ? ReportColour::Warning : ReportColour::Plain);
  out.AddParagraph("Build: " + DescribeSection(input));
  out.AddParagraph(DescribeWhatToConfirm(input));
}
