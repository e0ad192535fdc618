#include <algorithm>
#include <bit>

#include "member/model/MemberProperties.h"
#include "member/results/WDesign.h"
#include "tests/memberapp/files/OldMemberFile.h"
#include "tests/memberapp/files/Requests.h"

namespace {

class OldVersions : public WindowlessCountry {
 protected:
  MemberContent Open(const MemberFileLayout& layout, MemberKind kind, int notches = 0) {
    const bool column = kind == MemberKind::Column;
    const std::string path = folder_ / (column ? "Old.qzc" : "Old.qzb");
    const std::vector<uint8_t> file = OldMemberFile(layout, kind, notches).bytes;
    SaveFile(path, file);
    const OpenedMember opened = OpenMemberDocument(path, DocumentKindFromExtension(path), Workspace(), log_).value();
    const MemberContent& content = opened.content;
    EXPECT_EQ(ReadFile(path), file);
    EXPECT_EQ(opened.modified, layout.version < 5);
    EXPECT_EQ(content.GetDocumentGuid() == "an-old-identifier", layout.version >= 5);
    EXPECT_EQ(content.savedByVersion.starts_with("Unknown (before"), layout.version < 6);
    EXPECT_EQ(content.settings.project.Lines[0], "Job 17");
    return content;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, OldVersions, testing::Values(REGION::USA, REGION::Canada));

// Calculated by hand for the US: bending 846.5 psi of 990 psi; live load deflection 0.1404 in of 0.4 in.
TEST_P(OldVersions, ABeamHasTheSameRatiosAfterItIsSavedAgain) {
  for (const MemberFileLayout& layout : MemberFileLayouts) {
    SCOPED_TRACE(layout.version);
    MemberContent old = Open(layout, MemberKind::Beam);
    SaveMemberDocument(old, folder_ / "New.qzb");
    MemberContent anew = OpenMemberDocument(folder_ / "New.qzb", DocumentKind::Beam, Workspace(), log_)->content;
    for (MemberContent* content : {&old, &anew}) {
      const RunResults results = Design(*content);
      ASSERT_TRUE(results.HasResults() && results.kind == RunKind::Check) << TakeLog();
      const MemberDesignData& design = *results.member->GetDesignResults(WDesignResults::Governing);
      EXPECT_NEAR(design.deflection.worst[LiveDeflection].ratio, 0.351, 0.003);
      // The beam has no wind load, so no load may be marked as wind on components and cladding.
      EXPECT_FALSE(std::ranges::any_of(content->GetMember().data.loads, &WLoad::IsCCMarked));
      if (IsCanada()) continue;
      EXPECT_NEAR(design.bending.sign[0].ratio, 0.855, 0.001);
      EXPECT_NEAR(design.shear.ratio, layout.support >= 1 ? 0.301 : 0.308, 0.001);
      EXPECT_EQ(content->settings.gravity.TotalDeflectionFactor,
                layout.analysis == 1 || layout.analysis == 2 ? 0.5f : 1.5f);
    }
    EXPECT_EQ(TakeLog(), "");
  }
}

TEST_P(OldVersions, TheLastStoredNotchBelongsToTheLastEnd) {
  for (const int notches : {1, 2}) {
    const MemberContent content = Open(MemberFileLayouts[4], MemberKind::Beam, notches);
    EXPECT_TRUE(content.GetMember().HasNotchAt(1));
    EXPECT_FLOAT_EQ(content.GetMember().GetNotchDepthAt(1), static_cast<float>(notches) * (IsUSA() ? 1 : 25.4f));
  }
}

TEST_P(OldVersions, AColumnIsReadCompletely) {
  for (const MemberFileLayout& layout : MemberFileLayouts) {
    SCOPED_TRACE(layout.version);
    MemberContent content = Open(layout, MemberKind::Column);
    EXPECT_FLOAT_EQ(content.GetMember().GetLength(), IsUSA() ? 144 : 3657.6f);
    EXPECT_EQ(content.GetMember().column->depthLengthFactor, 0.8f);
    EXPECT_TRUE(Design(content).HasResults()) << TakeLog();
  }
}

TEST_P(OldVersions, TheWindOnAColumnIsRaisedToStrengthLevel) {
  for (const MemberFileLayout& layout : MemberFileLayouts) {
    const ScriptedUser user{Answer::Yes};
    const MemberContent content = Open(layout, MemberKind::Column);
    const float plf =
        content.GetMember().data.loads[0]->GetMagnitude(WLoadEnd::Start) * (IsUSA() ? 12 : 1 / 0.0145939f);
    EXPECT_NEAR(plf, IsUSA() && layout.version < 4 ? 120 : 72, 0.01) << layout.version;
  }
}

// A column with an impossible Ke is refused, since its effective length would be infinite.
TEST_P(OldVersions, AColumnWithAnImpossibleKeIsRefused) {
  const std::array<uint8_t, 4> given = std::bit_cast<std::array<uint8_t, 4>>(0.8f),
                               impossible = std::bit_cast<std::array<uint8_t, 4>>(3.4e38f);
  for (const MemberFileLayout& layout : MemberFileLayouts) {
    std::vector<uint8_t> file = OldMemberFile(layout, MemberKind::Column, 0).bytes;
    const auto found = std::ranges::search(file, given);
    ASSERT_FALSE(found.empty()) << layout.version;
    std::ranges::copy(impossible, found.begin());
    SaveFile(folder_ / "Old.qzc", file);
    EXPECT_THROW(OpenMemberDocument(folder_ / "Old.qzc", DocumentKind::Column, Workspace(), log_), SuiteError)
        << layout.version;
  }
}

// Settings before schema 17 only have the first vibration method.
TEST_P(OldVersions, AJoistHasTheSheathingOfItsVibrationMethod) {
  for (const MemberFileLayout& layout : MemberFileLayouts) {
    const MemberContent content = Open(layout, MemberKind::Joist);
    EXPECT_EQ(content.GetMember().joist->sheathing.thicknessIndex, layout.gravity < 17 ? 4 : 2) << layout.version;
  }
}

// A value that an old file lacks becomes the usual one of that time, whatever the user prefers for new members.
TEST_P(OldVersions, PreferencesForNewMembersDoNotChangeOldOnes) {
  WSSettings& own = Workspace().settings;
  const WSSettings usual = own;
  for (const MemberFileLayout& layout : MemberFileLayouts)
    for (const MemberKind kind : {MemberKind::Beam, MemberKind::Joist, MemberKind::Column}) {
      own = usual;
      const MemberContent before = Open(layout, kind);
      own.gravity.SpanType = 2;
      own.gravity.UnknownBearingType = 1;
      own.gravity.BendRatio = 0.75f;
      own.gravity.DefaultEccentricity = 0.5f;
      own.gravity.GlulamCasebBeam = own.gravity.SeparateDeflection = false;
      own.analysis.LRFDUsePt5Live = true;
      own.analysis.RoofLiveLoadsAreConstruction = true;
      own.analysis.TwoSpanAreaSupportRatio = 0.5f;
      const MemberContent after = Open(layout, kind);
      EXPECT_TRUE(IsEqual(after.GetMember(), before.GetMember())) << layout.version;
      EXPECT_TRUE(after.settings.gravity == before.settings.gravity) << layout.version;
      EXPECT_EQ(after.settings.analysis.LRFDUsePt5Live, before.settings.analysis.LRFDUsePt5Live) << layout.version;
      const WMemberData& member = after.GetMember().data;
      EXPECT_EQ(member.unknownBearingRule, UnknownBearingRule::Exact) << layout.version;
      const bool bySettings = layout.member < 6 && layout.gravity >= 3 && kind == MemberKind::Joist;
      EXPECT_EQ(member.spanType, bySettings ? SpanType::Clear : SpanType::Design) << layout.version;
      EXPECT_EQ(member.kbThreshold, layout.gravity >= 22 ? 0.25f : WMemberData().kbThreshold) << layout.version;
    }
}

}  // namespace
