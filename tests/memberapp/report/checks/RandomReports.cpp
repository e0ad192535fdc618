// Tests random members: with a calculator, the reader of a report can verify how strengths follow from their factors,
// and how axial force and bending add up. For a long round set SUITE_ROUNDS=3000; SUITE_SEED selects the first member.
#include <algorithm>
#include <cmath>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "member/results/MemberChecks.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "tests/member/Country.h"
#include "tests/member/design/RandomMember.h"
#include "tests/memberapp/report/checks/PrintedReport.h"

namespace {

constexpr double RoundedNumbers = 0.03;

// Returns the interaction of compression and bending by TQR 3.9.2 and 15.4, from the stresses that the report prints.
double CompressAndBendInUS(const PrintedReport& report) {
  const auto read = [&](const char* words) { return report.After(words).value_or(PrintedNumber()).value; };
  const double side = read("; fb = "), eccentric = read("e/d) = ") + read("e/b) = "), fc = read("; fc = ");
  if (const double FbE = read("; FbE = "); FbE > 0)
    return fc / read("; FcE2 = ") + std::pow((side + eccentric) / FbE, 2);
  const double FcE = read("; FcE = "), buckling = FcE > 0 ? fc / FcE : 0;
  return std::pow(fc / read("\n Fc' = "), 2) +
         (side + eccentric * (1 + 0.234 * buckling)) / read("): Fb' = ") / (1 - buckling);
}

// Returns the interaction of compression and bending by O86 6.5.9, from the ratios in the check table. If
// compression or bending alone is worst under another combination, the table repeats both for the
// governing combination, in rows named "Combined".
double CompressAndBendInCanada(const PrintedReport& report, bool negative) {
  const auto find = [&](const std::string& label, const std::string& capacity) {
    double ratio = 0;
    for (const PrintedCheck& row : report.checks)
      if (row.label.starts_with(label) && row.capacitySymbol == capacity && row.ratio) ratio = row.ratio->value;
    return ratio;
  };
  const bool shownAgain = report.FindCheck("Combined");
  const double moment = find(shownAgain ? "Combined" : negative ? "Moment(-)" : "Moment(+)", "Mr");
  const double force = find(shownAgain ? "Combined" : "Axial", "Pr");
  return force * force + moment * report.After("\n 1/(1-Pf/Pe) = ").value_or(PrintedNumber{1}).value;
}

// Says which check of the report uses a row of printed factors. The design value of this check is `scale` times the
// strength in that row. In Canada, `scale` contains the section and phi.
struct Use {
  std::string check;
  double scale = 1;
};
std::map<std::string, Use> ListUses(double b, double d) {
  if (IsUSA())
    return {{"Fv'", {"Shear"}}, {"Fb'+", {"Bending(+)"}}, {"Fb'-", {"Bending(-)"}},
            {"Ft'", {"Axial"}}, {"Fc'", {"Axial"}},       {"Fc*", {"Axial Bearing"}}};
  const double area = b * d / 1000, modulus = area * d / 6000;  // kN and kN-m that cause 1 MPa
  return {{"Fv", {"Shear", 0.9 * area * 2 / 3}},
          {"Fb+", {"Moment(+)", 0.9 * modulus}},
          {"Fb-", {"Moment(-)", 0.9 * modulus}},
          {"Fcb", {"Axial b", 0.8 * area}},
          {"Fcd", {"Axial d", 0.8 * area}}};
}

class RandomReports : public testing::TestWithParam<REGION> {
 protected:
  template <class Wanted, class Read>
  void ForEachReport(Wanted wanted, Read read) {
    const Country country(GetParam());
    const unsigned first = GetSetting("SUITE_SEED", 0), rounds = GetSetting("SUITE_ROUNDS", 250);
    for (unsigned seed = first; seed < first + rounds; ++seed) {
      RandomMember drawn = RandomMember::Draw(seed);
      if (!wanted(drawn) || drawn.Is(MaterialType::Steel) || drawn.Is(MaterialType::CLT)) continue;
      drawn.fireSides = 0;
      drawn.wet = seed % 4 == 0;
      SCOPED_TRACE(Format("seed %d\n%s", seed, drawn.Describe()));
      WMember member = drawn.Build();
      MErrorArray log;
      if (DesignMember(member, drawn.settings, log) != DesignOutcome::Designed) continue;
      WSSettings settings;
      settings.gravity = drawn.settings.gravity;
      settings.analysis = drawn.settings.analysis;
      read(ReportInput(member, settings, RunKind::Check));
    }
  }
};

TEST_P(RandomReports, ContainAllValuesForTheInteractionOfAxialForceAndBending) {
  int compared = 0;
  ForEachReport([](const RandomMember& drawn) { return drawn.IsUpright(); },
                [&](const ReportInput& input) {
                  const CombinedResults& combined = input.designData.combined;
                  const double ratio = std::max(combined.ratio, combined.ratioEccentric);
                  // Below a ratio of 0.01 or above 2, the rounding of the printed numbers hides any error.
                  if (!(ratio > 0.01 && ratio < 2) || combined.axialForce > 0) return;
                  const PrintedReport report(RenderText(BuildMemberReport(input)));
                  EXPECT_NE(report.text.find("\n Combined  : LC #"), std::string::npos) << report.text;
                  const double calculated =
                      IsCanada() ? CompressAndBendInCanada(report, combined.moment < 0) : CompressAndBendInUS(report);
                  EXPECT_NEAR(calculated, ratio, RoundedNumbers * (0.5 + ratio)) << report.text;
                  ++compared;
                });
  EXPECT_GT(compared, 0);
}

TEST_P(RandomReports, NameAllFactorsOfAStrength) {
  int compared = 0;
  const auto isPlain = [](const RandomMember& drawn) {
    const bool notched = std::ranges::any_of(
        drawn.supports, [](const RandomMember::Support& support) { return support.notch.kind != NotchKind::None; });
    return !notched && drawn.turn == 0 && drawn.face == LoadedFace::Width && !drawn.Is(MaterialType::IJoist);
  };
  ForEachReport(isPlain, [&](const ReportInput& input) {
    const PrintedReport report(RenderText(BuildMemberReport(input)));
    SCOPED_TRACE(report.text);
    if (!report.checks.empty()) CheckRatios(report);
    const bool byForce = report.FindCheck("Shear") && report.FindCheck("Shear")->capacitySymbol == "Vr";
    for (const PrintedFactors& row : report.factors) {
      const auto uses = ListUses(input.section.b * input.designData.plies, input.section.d);
      const auto use = uses.find(row.symbol);
      const PrintedCheck* check = use == uses.end() ? nullptr : report.FindCheck(use->second.check);
      if (!check || (IsUSA() && byForce && row.symbol == "Fv'")) continue;
      ExpectPrinted(Multiply(report, row) * use->second.scale, check->capacity, row.line);
      ++compared;
    }
  });
  EXPECT_GT(compared, 0);
}

// If the list lacked a check, a member could fail although its report names another one as governing.
TEST_P(RandomReports, AMemberFailsIfAndOnlyIfAListedCheckFails) {
  int failing = 0;
  ForEachReport([](const RandomMember&) { return true; },
                [&](const ReportInput& input) {
                  const MemberDesignData& data = input.designData;
                  const auto checks = GetMemberChecks(data, input.fireDesignData, 0);
                  const bool passed = data.bearing.passed && data.bearing.upliftPassed &&
                                      std::ranges::all_of(checks, &MemberCheck::passed);
                  EXPECT_EQ(passed, !input.SectionFails()) << RenderText(BuildMemberReport(input));
                  failing += !passed;
                });
  EXPECT_GT(failing, 5);
}

INSTANTIATE_TEST_SUITE_P(Countries, RandomReports, testing::Values(REGION::USA, REGION::Canada));

}  // namespace
