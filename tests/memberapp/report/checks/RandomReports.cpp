// Columns drawn by lot: whoever signs their reports can follow with a calculator how axial force and bending add up.
// A long round: SUITE_ROUNDS=3000; SUITE_SEED names the first member.
#include <cmath>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "tests/member/Country.h"
#include "tests/member/design/RandomMember.h"
#include "tests/memberapp/report/checks/PrintedReport.h"

namespace {

constexpr double RoundedNumbers = 0.03;

// TQR 3.9.2 and 15.4, by the stresses among the calculations.
double CompressAndBendInUS(const PrintedReport& report) {
  const auto read = [&](const char* words) { return report.After(words).value_or(PrintedNumber()).value; };
  const double side = read("; fb = "), eccentric = read("e/d) = ") + read("e/b) = "), fc = read("; fc = ");
  if (const double FbE = read("; FbE = "); FbE > 0)
    return fc / read("; FcE2 = ") + std::pow((side + eccentric) / FbE, 2);
  const double FcE = read("; FcE = "), buckling = FcE > 0 ? fc / FcE : 0;
  return std::pow(fc / read("\n Fc' = "), 2) +
         (side + eccentric * (1 + 0.234 * buckling)) / read("): Fb' = ") / (1 - buckling);
}

// O86 6.5.9, by the rows of the check table: they show the parts again where those of the sum are others.
double CompressAndBendInCanada(const PrintedReport& report, bool negative) {
  const auto find = [&](const std::string& label, const std::string& capacity) {
    double ratio = 0;
    for (const PrintedCheck& row : report.checks)
      if (row.label.starts_with(label) && row.capacitySymbol == capacity && row.ratio) ratio = row.ratio->value;
    return ratio;
  };
  const bool shownAgain = find("Combined", "Mr") > 0;
  const double moment = find(shownAgain ? "Combined" : negative ? "Moment(-)" : "Moment(+)", "Mr");
  const double force = find(shownAgain ? "Combined" : "Axial", "Pr");
  return force * force + moment * report.After("\n 1/(1-Pf/Pe) = ").value_or(PrintedNumber{1}).value;
}

class RandomReports : public testing::TestWithParam<REGION> {};

TEST_P(RandomReports, ShowWhatAxialForceAndBendingAddUpTo) {
  const Country country(GetParam());
  const unsigned first = GetSetting("SUITE_SEED", 0), rounds = GetSetting("SUITE_ROUNDS", 250);
  int compared = 0;
  for (unsigned seed = first; seed < first + rounds; ++seed) {
    RandomMember drawn = RandomMember::Draw(seed);
    drawn.fireSides = 0;
    if (!drawn.IsUpright() || drawn.Is(MaterialType::Steel) || drawn.Is(MaterialType::CLT)) continue;
    SCOPED_TRACE(Format("seed %d\n%s", seed, drawn.Describe()));
    WMember member = drawn.Build();
    MErrorArray log;
    if (DesignMember(member, drawn.settings, log) != DesignOutcome::Designed) continue;
    WSSettings settings;
    settings.gravity = drawn.settings.gravity;
    settings.analysis = drawn.settings.analysis;
    const ReportInput input(member, settings, RunKind::Check);
    const CombinedResults& combined = input.designData.combined;
    const double ratio = std::max(combined.ratio, combined.ratioEccentric);
    if (!(ratio > 0.01 && ratio < 3) || combined.axialForce > 0) continue;  // beyond, rounding hides all
    const PrintedReport report(RenderText(BuildMemberReport(input)));
    EXPECT_NE(report.text.find("\n Combined  : LC #"), std::string::npos) << report.text;
    const double calculated =
        IsCanada() ? CompressAndBendInCanada(report, combined.moment < 0) : CompressAndBendInUS(report);
    EXPECT_NEAR(calculated, ratio, RoundedNumbers * (0.5 + ratio)) << report.text;
    ++compared;
  }
  EXPECT_GT(compared, 0);
}

INSTANTIATE_TEST_SUITE_P(Countries, RandomReports, testing::Values(REGION::USA, REGION::Canada));

}  // namespace
