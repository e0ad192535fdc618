// Calculates the bearings of random level beams and joists a second time, from their
// reactions and directly by the standards.
// For a long run: SUITE_ROUNDS=2000 test_member --gtest_filter='*PlainBearings*'. SUITE_SEED selects the first member.
#include <cmath>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "platform/core/Text.h"
#include "tests/member/Country.h"
#include "tests/member/design/RandomMember.h"

namespace {

class PlainBearing {
 public:
  PlainBearing(const RandomMember& drawn, const WMember& member, int support)
      : drawn_(drawn), member_(member), analysis_(member.data.product.analyses.front()), support_(support) {}

  // Returns force / strength, without the help of the wood next to the bearing.
  float OwnRatio(float length) const { return LargestDemand() / (AcrossGrain() * SizeFactor() * Width() * length); }
  // Returns force / strength of the plate or beam below, which is longer than the member is wide.
  float SupportRatio(float length) const {
    const WSupportingMember& below = *member_.GetSupportAt(support_);
    const GradeEntry& grade = *below.GetGrade();
    const bool layered =
        below.support.type == SupportType::SillPlate || below.GetMaterialType() == MaterialType::Glulam;
    const float lying = IsCanada() && layered ? 1 + 0.15f * std::clamp(length / 38 - 1, 0.0f, 1.0f) : 1;
    const float strength = (grade.FcpComp > 0 ? grade.FcpComp : grade.Fcp) * lying * MostHelp(Width());
    return LargestDemand() / (strength * Width() * length);
  }
  // Returns the greatest factor for the wood next to a bearing: TQR 3.10.4, O86 table 6.5.6.6.
  static float MostHelp(float length) {
    if (IsUSA()) return length < 6 ? std::min(1.75f, 1 + 0.375f / length) : 1;
    const float table = length > 100 ? 1.3f - length / 500 : 2;
    return length < 150 ? std::min({1.75f, 1 + 9.525f / length, table}) : 1;
  }

 private:
  float Width() const { return drawn_.turn == 90 ? drawn_.section.section->d : Thickness(); }
  float Thickness() const { return drawn_.section.section->b * static_cast<float>(drawn_.section.plies); }
  float AcrossGrain() const {
    const GradeEntry& grade = *drawn_.section.grade;
    const bool laminated = drawn_.Is(MaterialType::Glulam);
    if (grade.Fcpy > 0 && (laminated ? drawn_.turn == 90 : drawn_.Is(MaterialType::SCL) && drawn_.turn > 0))
      return grade.Fcpy;
    return laminated && grade.FcpComp > 0 && grade.Fcp > 0 ? std::min(grade.Fcp, grade.FcpComp) : grade.Fcp;
  }
  float SizeFactor() const {  // KZcp of O86
    const DBSection& section = *drawn_.section.section;
    if (IsUSA() || (drawn_.turn > 0 && drawn_.turn < 90)) return 1;
    const float thickness = drawn_.Is(MaterialType::Glulam) ? 38 : section.d;
    const float ratio = drawn_.turn == 90 ? thickness / Thickness() : section.b / thickness;
    return 1 + 0.15f * std::clamp(ratio - 1, 0.0f, 1.0f);
  }

  static float DeadFactor(const WAnalysisResults& entry) { return entry.factors[0] > 0 ? entry.factors[0] : 1; }
  float Reaction(const WAnalysisResults& entry) const {
    return entry.supports[support_].reaction + entry.supports[support_].uplift;
  }
  float OwnWeight() const {  // the reaction to the own weight, without a load factor
    const WAnalysisResults& unit = analysis_.results[0];
    return Reaction(unit) / DeadFactor(unit) * member_.results.analysisSelfWeight;
  }
  float LargestDemand() const {
    float largest = 0;
    for (int i = 1; i < analysis_.combinationCount; ++i) {
      const WAnalysisResults& entry = analysis_.results[i];
      if (entry.isFire) continue;
      const float force = Reaction(entry) + OwnWeight() * DeadFactor(entry);
      const float factor = IsCanada() ? 0.8f * Duration(i) : drawn_.settings.gravity.IsLRFD() ? 1.67f * 0.9f : 1;
      largest = std::max(largest, force / factor);
    }
    return largest;
  }
  float Duration(int entry) const {  // load duration factor: O86 5.3.2
    const WAnalysisResults& at = analysis_.results[entry];
    if (std::fabs(at.durationFactor - 1) > 0.001f) return at.durationFactor;
    const auto part = [&, parts = analysis_.EffectsByLoadType(entry, LoadEffect::Reaction, support_, 0, false)](
                          FactorSlot slot) { return parts[static_cast<size_t>(slot)]; };
    using enum FactorSlot;
    const float lasting = part(D) + part(Ds) + part(H) + part(Ls) + OwnWeight();
    const float standard = part(L) * (at.principalLoad == PrincipalLoad::Snow ? 0.5f : 1) +
                           part(S) * (at.principalLoad == PrincipalLoad::Live ? 0.5f : 1);
    if (std::fabs(standard) < 0.001f || lasting / standard <= -1) return 0.65f;
    return std::clamp(1 - 0.5f * std::log10(std::max(lasting / standard, 1.0f)), 0.65f, 1.0f);
  }

  const RandomMember& drawn_;
  const WMember& member_;
  const WAnalysis& analysis_;
  const int support_;
};

class PlainBearings : public testing::TestWithParam<REGION> {
 protected:
  const Country country_{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(, PlainBearings, testing::Values(REGION::USA, REGION::Canada));

TEST_P(PlainBearings, AgreeWithTheDesign) {
  int compared = 0;
  const unsigned first = GetSetting("SUITE_SEED", 1), rounds = GetSetting("SUITE_ROUNDS", 100);
  for (unsigned seed = first; seed < first + rounds; ++seed) {
    RandomMember drawn = RandomMember::Draw(seed);
    drawn.slope = 0;
    const bool ofSteel = drawn.Is(MaterialType::Steel) && !drawn.IsUpright();  // steel beams may have bearings on wood
    if (!(drawn.CanBeNotched() || ofSteel) || drawn.Is(MaterialType::CLT)) continue;
    WMember member = drawn.Build();
    MErrorArray log;
    if (DesignMember(member, drawn.settings, log) != DesignOutcome::Designed) continue;
    SCOPED_TRACE(Format("seed %u: ", seed) + drawn.Describe());
    const auto& supports = member.GetDesignResults(WDesignResults::Governing)->bearing.supports;
    for (int i = 0; i < std::ssize(supports); ++i) {
      const SupportType type = drawn.supports[i].type;
      if (member.IsFreeEnd(i) || type == SupportType::Hanger) continue;
      const BearingResults::Support& at = supports[i];
      const PlainBearing plain(drawn, member, i);
      if (!ofSteel) {
        const float alone = plain.OwnRatio(at.length), slack = 0.002f * alone + 0.0001f;
        const float most = member.IsEndSupport(i) ? 1 : PlainBearing::MostHelp(at.length);
        EXPECT_LE(at.ratio, alone + slack) << i;
        EXPECT_GE(at.ratio, alone / most - slack) << i;  // not all combinations may count the wood next to the bearing
      }
      if (type == SupportType::SillPlate || type == SupportType::Beam)
        EXPECT_NEAR(at.supportRatio, plain.SupportRatio(at.length), 0.002f * at.supportRatio + 0.0001f) << i;
      ++compared;
    }
  }
  EXPECT_GE(compared, rounds / 2);
}

}  // namespace
