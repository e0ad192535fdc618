// Tests that a group without a section gets the reason, and changes that really help.
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

using testing::IsSubstring;

class GroupRemedyTests : public ConceptTest {
 protected:
  // Draws a beam on two posts. Returns the messages of the run.
  std::string DesignBeam(double load) {
    Columns("A.1, B.1");
    Made(AddLineLoad(plan, {Type::Dead, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam("A.1, B.1"))}));
    return RunAgain();
  }
  std::string RunAgain() {
    report_ = Run().GetText(ResultFile::DesignReport);
    return TakeLog();
  }
  // Gives a group the material with which `text` begins.
  void ChooseMaterial(const std::string& group, const std::string& text) {
    DesignGroupRecord& record = Group(group);
    for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(MapUsageToDatabaseType(record.kind)))
      if (text == material->name || text.starts_with(material->name + " or ") ||
          text.starts_with(material->name + ".")) {
        StartGroupMaterial(record, *material, Workspace().settings);
        return;
      }
    ADD_FAILURE() << text;
  }
  std::string report_;
};
INSTANTIATE_TEST_SUITE_P(Countries, GroupRemedyTests, testing::Values(REGION::USA, REGION::Canada));

TEST_P(GroupRemedyTests, MaterialsThatPassAreNamedForBeamsAndPosts) {
  for (const auto& [group, span, height] : {std::tuple("Beam1", 8.0, 2.4), {"Column1", 3.0, 4.8}}) {
    SCOPED_TRACE(group);
    Start({0, span}, {0}, {height});
    UseMaterial("Beam1", MaterialType::Sawn);
    const std::string told = DesignBeam(5);
    EXPECT_PRED_FORMAT2(IsSubstring, Format("%s: The strongest section that was checked, ", group), told);
    EXPECT_PRED_FORMAT2(IsSubstring, "choose a material with larger sections, such as ", told);
    EXPECT_PRED_FORMAT2(IsSubstring, Format("%s: The strongest section that was checked, ", group), report_);
    ChooseMaterial(group, told.substr(told.find("such as ") + 8));
    EXPECT_EQ(RunAgain().find("No section passes"), std::string::npos);
  }
}

// The lateral stability of built-up beams counts one ply, unless the user chooses the full width.
TEST_P(GroupRemedyTests, BuiltUpBeamsThatNeedTheirFullWidthAreExplained) {
  int explained = 0;
  for (const double load : {2.0, 4.0, 6.0, 8.0, 10.0}) {
    SCOPED_TRACE(load);
    Start({0, 5}, {0}, {3});
    ChooseMaterial("Beam1", "Built-up");
    Group("Beam1").supportTop = LateralSupport::AtSupports;
    content.settings.gravity.BuiltupSinglePlyKL = false;
    const bool passes = DesignBeam(load).empty();
    const int plies = Group("Beam1").plies;
    EXPECT_EQ(report_.find("Full member width"), std::string::npos);
    content.settings.gravity.BuiltupSinglePlyKL = true;
    const std::string told = RunAgain();
    if (!passes || (told.empty() && Group("Beam1").plies <= std::max(plies, 3))) continue;
    ++explained;
    EXPECT_PRED_FORMAT2(IsSubstring, "\"Full member width\"", told + report_);
  }
  EXPECT_GT(explained, 0);
}

// The upper beams load the lower one through a post. While their group has no section, this load leaves out their
// weight. A change that doesn't suffice with their weight isn't proposed.
TEST_P(GroupRemedyTests, ProposedChangesSufficeWithTheWeightOfTheGroup) {
  const auto isFullWidthProposed = [&](double load) {
    Start({0, 4, 8}, {0}, {3, 6});
    content.settings.analysis.ManualSelfWeight = false;
    ChooseMaterial("Beam1", "Built-up");
    content.settings.gravity.BuiltupSinglePlyKL = true;
    Group("Beam1").supportTop = LateralSupport::AtSupports;
    Columns("A.1, C.1", 0);
    Columns("A.1, B.1, C.1", 1);
    Made(Beam("A.1, C.1", 0));
    for (const char* ends : {"A.1, B.1", "B.1, C.1"})
      Made(AddLineLoad(plan, {Type::Live, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam(ends, 1))}));
    return RunAgain().find("choose \"Full member width\"") != std::string::npos;
  };
  double greatest = 1;  // the greatest load for which the full width is proposed
  for (double step = 8; step > 0.02; step /= 2)
    if (isFullWidthProposed(greatest + step)) greatest += step;
  EXPECT_TRUE(isFullWidthProposed(greatest));
  content.settings.gravity.BuiltupSinglePlyKL = false;
  EXPECT_EQ(RunAgain().find("No section passes"), std::string::npos) << greatest;
}

// A short beam with a great load rests on a narrow girder. The message names a width with which its bearing passes.
TEST_P(GroupRemedyTests, WidthsAreNamedForBeamsThatFailOnBeams) {
  for (const bool builtUp : {false, true}) {
    SCOPED_TRACE(builtUp);
    std::string told;
    for (double load = 10; told.empty() && load < 200; load *= 1.05) {
      Start({0, 1, 2}, {0, 1.5}, {3});
      Group("Column1").materialName = "Timber-soft";
      if (builtUp)
        for (const char* group : {"Beam1", "Beam2"}) ChooseMaterial(group, "Built-up");
      Columns("A.1, C.1, B.2");
      Made(Beam("A.1, C.1"));
      Made(AddLineLoad(plan, {Type::Snow, PerMetre(load)}, {PlanItemKind::Beam, Made(Beam("B.1, B.2", 0, "Beam2"))}));
      told = RunAgain();
    }
    EXPECT_PRED_FORMAT2(IsSubstring, "fail in bearing", told);
    const std::string before = "Beams pass in bearing on one another if those of ";
    ASSERT_PRED_FORMAT2(IsSubstring, before, told);
    const std::string group = told.substr(told.find(before) + before.size(), 5);
    const std::string change = told.substr(told.find("at least ") + 9);
    if (builtUp)
      Group(group).pliesFrom = std::stoi(change);
    else
      Group(group).widthFrom =
          IsUSA() ? Metres(0.0254) * std::floor(std::stof(change)) : Metres(std::stof(change) / 1000);
    EXPECT_EQ(RunAgain(), "");
  }
}

TEST_P(GroupRemedyTests, AnotherSeriesOfIJoistsIsNamed) {
  double span = 4;
  for (std::string told; told.empty() && span < 12; span += 0.25) {
    Start({0, span}, {0, 3}, {3});
    ASSERT_TRUE(UseMaterial("Floor_Jst1", MaterialType::IJoist));
    Group("Wall1").depthFrom = Group("Wall1").depthTo = Metres(IsUSA() ? 0.1397 : 0.14);
    for (const char* wall : {"A.1, A.2", "B.1, B.2"}) Made(Wall(wall));
    Made(Joists("A.1, B.1, B.2, A.2"));
    AreaLoad("A.1, B.1, B.2, A.2", Type::Live, 2);
    told = RunAgain();
    if (told.empty()) continue;
    EXPECT_PRED_FORMAT2(IsSubstring, "To let a section pass, choose another series, such as ", told);
  }
  EXPECT_LT(span, 12);
}

}  // namespace
