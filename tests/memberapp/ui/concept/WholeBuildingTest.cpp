// Follows a building of two storeys from the first click to its reactions, including a restart.
#include "common/materials/DerivedValues.h"
#include "common/materials/RecordNumbers.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/concept/groups/LevelsDraft.h"
#include "memberapp/ui/concept/ConceptDialogs.h"
#include "memberapp/ui/concept/WSElevationView.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "platform/ui/FileDialog.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/concept/ConceptWindowTest.h"

namespace {

using Type = WMemberLoadType;

class WholeBuilding : public ConceptWindowTest, public testing::WithParamInterface<REGION> {
 protected:
  WholeBuilding() : ConceptWindowTest(GetParam()) {}
  void Look(const std::string& name) { MembrixTest::Look("concept-" + name + (us_ ? "-us" : "-canada")); }
  std::string Print(const std::string& name) {
    return ConceptWindowTest::Print("concept-" + name + (us_ ? "-us" : "-canada"));
  }

  void AddRoof() {
    Window().InDialog([&](Driver& dialog) {
      dialog.Type(LevelsForm::Elevation, us_ ? "20" : "6")
          .Click(LevelsForm::Add)
          .Select(LevelsForm::List, 0)
          .Click(IDOK);
    });
    Window().Press("Alt+L");
  }

  void DrawBuilding() {
    const double width = app_->GetMainWnd()->GetClientRect().Width();
    DrawGrid();
    AddRoof();
    DrawFraming();
    Look("joists");
    Window().Press("Ctrl+B").InDialog([](Driver& dialog) {
      const auto& materials = dialog.GetWindow().Control<CComboBox>(ProductForm::Material);
      dialog.Choose(ProductForm::Material, materials.GetLBText(materials.FindString("Glulam")));
      dialog.Choose(GroupsForm::FireSides, "0").Click(IDOK);
    });
    Window().Press("Alt+G");
    EXPECT_EQ(user_.asked.size(), us_ ? 0u : 1u) << "Canadian glulam begins with a fire, which is told";
    user_.asked.clear();
    DrawAreaLoad("Dead", us_ ? "15" : "0.75");
    DrawAreaLoad("Live", us_ ? "40" : "1.9");
    Look("loads");
    Window().Press("Ctrl+Up");
    DrawFraming();
    DrawAreaLoad("Dead", us_ ? "15" : "0.75");
    DrawAreaLoad("Snow", us_ ? "30" : "1.5");
    ASSERT_EQ(LastMessage(), "");
    EXPECT_EQ(app_->GetMainWnd()->GetClientRect().Width(), width);  // the data bar hasn't widened the window
  }

  // Returns the weight of the section that the Run reported, per length; for joists and studs per area.
  float Weight(const std::string& name) {
    const DesignGroupRecord& group =
        Plan().groups[Plan().groups.Find([&](const DesignGroupRecord& one) { return one.name == name; })];
    const MaterialEntry& material = *FindGroupMaterial(group);
    const int species = FindRecordPosition(material, group.species);
    const GradeEntry* grade = GetGradeRecord(material, species, GetGradePosition(material, group.species, group.grade));
    const float density = GetUnitWeight(*GetSpeciesRecord(material, species), grade, material.materialType);
    return group.width * group.depth * density / (group.spacing > 0 ? group.spacing : 1);
  }

  // The wall on A carries half a span of joists, as a load per length. Each column on B carries a whole span of joists
  // times half a beam, and each column on C half of that.
  // US: a live load of 40 psf causes 40 x 6 = 240 plf on the wall, 40 x 12 x 8 = 3840 lb on B and 1920 lb on C.
  // Canada: a live load of 1.9 kPa causes 1.9 x 1.8 = 3.42 kN/m on the wall, 1.9 x 3.6
  // x 2.4 = 16.416 kN on B and 8.208 kN on C.
  // The snow load is 30 / 40 of this, or 1.5 / 1.9 in Canada, and so is the sum of the dead loads on both levels. The
  // weight of the members is added to the dead loads.
  void ExpectReactionsOfHandCalculation() {
    const float onWall = us_ ? 240 / 12.0f : 3.42f, onInnerColumn = us_ ? 3840 : 16416;
    const float snow = us_ ? 30 / 40.0f : 1.5f / 1.9f;
    const float height = us_ ? 240 : 6000;
    const std::map<int, BaseReaction>& reactions = Concept().GetResults().baseReactions;
    ASSERT_EQ(reactions.size(), 5u);
    for (const auto& [slot, reaction] : reactions) {
      const BEAM& member = Plan().verticals[slot];
      const std::string line = GetGridlineName(Plan().gridlines[member.points[0].northSouth]);
      const float live = line == "A" ? onWall : line == "B" ? onInnerColumn : onInnerColumn / 2;
      const auto of = [&peak = reaction.peak](Type type) { return peak[static_cast<size_t>(type)]; };
      EXPECT_NEAR(of(Type::Live), live, 0.002 * live) << member.name;
      EXPECT_NEAR(of(Type::Snow), snow * live, 0.002 * live) << member.name;
      // The floor area that a column supports, or the width of floor that the wall on A supports.
      const float floor = live / (us_ ? 40 / 144.0f : 1.9e-3f);
      const float dead =
          snow * live + floor * (Weight("Floor_Jst1") + Weight("Roof_Jst1")) +
          (line == "A" ? height * Weight("Wall1") : height * Weight("Column1") + Bays(4 / 3.0f) * Weight("Beam1"));
      EXPECT_NEAR(of(Type::Dead), dead, 0.0005 * dead) << member.name;
    }
  }

  const bool us_ = region_ == REGION::USA;
};

TEST_P(WholeBuilding, IsDrawnRunSavedAndReopened) {
  ASSERT_NO_FATAL_FAILURE(DrawBuilding());
  EXPECT_EQ(Plan().groups[Plan().joistAreas[0].group].kind, Usage::FloorJoist);
  EXPECT_EQ(Plan().groups[Plan().joistAreas[2].group].kind, Usage::RoofJoist);
  DesignGroupRecord& beams = Concept().GetContent().plan.groups[Plan().groups.Find(
      [](const DesignGroupRecord& group) { return group.name == "Beam1"; })];
  beams.widthFrom = beams.widthTo = us_ ? 5.125f : 130;  // narrower beams would fail in bearing on their columns
  const std::string name = us_ ? "house.qzau" : "house.qzac";
  ScriptedFiles files{PathOf(name), PathOf(name)};
  Window().Press("Ctrl+R");
  EXPECT_EQ(LastMessage(), "");
  const auto names = [&](const char* title) {
    return Concept().GetResults().GetText(ResultFile::DesignReport).find(Format("\n%-25s", title)) != std::string::npos;
  };
  EXPECT_TRUE(names("Untitled"));
  Window().Press("Ctrl+S");
  EXPECT_TRUE(names("house"));
  EXPECT_EQ(ActiveView().GetParentFrame()->GetWindowText(), "house.qd: Results by Group");
  Look("groups");
  Window().Press("Ctrl+Alt+M");
  Look("members");
  Window().Press("Ctrl+M");
  Look("materials");
  Window().Press("Alt+R");
  ExpectReactionsOfHandCalculation();
  Look("reactions");
  const std::string page = Print("reactions");
  EXPECT_NE(page.find(us_ ? "3840 L" : "16.42 L"), std::string::npos);
  for (const std::string& text : {page, Prompt()}) EXPECT_EQ(text.find("importance") == std::string::npos, us_) << text;

  Window().Press("Ctrl+G");
  Mouse().ClickAt(At(0.5f, 0));
  Window().Press("Ctrl+E");
  Look("section");
  EXPECT_NE(Print("section").find("Gridline 1: East-West"), std::string::npos);
  for (const char* entry : {"First N-S Gridline", "Tile with Grid View"})
    Window().InMenu(entry).In(ActiveView()).RightClickAt({200, 200});
  Look("tiled");
  Window().Press("Ctrl+M");
  EXPECT_GT(ActiveView().GetParentFrame()->GetClientRect().Height(), 400);  // high enough to read the report
  Window().Press("Ctrl+S");

  Start();
  Window().Press("Ctrl+O");
  ASSERT_TRUE(WSConceptDoc::Find());
  EXPECT_TRUE(Window().IsOffered(ConceptCommand::ResultsByGroup));
  Window().Press("Ctrl+R");
  ExpectReactionsOfHandCalculation();
  EXPECT_EQ(LastMessage(), "");

  Window().Press("Ctrl+M");
  EXPECT_EQ(Print("current").find("OUTDATED"), std::string::npos);
  WSSavedSettings settings = Concept().GetDocumentSettings();
  settings.gravity.TotalDeflectionFactor += 1;
  Window().Run([&] { Concept().TakeSettings(settings); });
  EXPECT_NE(ActiveView().GetParentFrame()->GetWindowText().find("outdated"), std::string::npos);
  EXPECT_NE(Print("outdated").find("OUTDATED"), std::string::npos);
}

TEST_P(WholeBuilding, AMemberGoesIntoItsOwnModeWithItsLoads) {
  DrawGrid();
  DrawFraming();
  DrawAreaLoad("Snow", us_ ? "30" : "1.5");
  Concept().GetContent().plan.beams[0].name = "B/1.2";
  const struct {
    const char *mode, *key;
    CPoint at;
    DocumentKind kind;
  } cases[] = {{"Ctrl+B", "Alt+B", At(1, 0.5f), DocumentKind::Beam},
               {"Ctrl+C", "Alt+C", At(1, 0), DocumentKind::Column},
               {"Ctrl+W", "Alt+C", At(0, 0.5f), DocumentKind::Column},
               {"Ctrl+J", "Alt+B", At(0.5f, 0.5f), DocumentKind::Beam}};
  for (const auto& each : cases) {
    Window().Press(each.mode);
    Mouse().ClickAt(each.at);
    const PlanItem item = Concept().GetEditor().GetSelectedItems().at(0);
    if (item.kind == PlanItemKind::JoistArea)
      Window().InDialog([](Driver& dialog) { dialog.Choose(JoistSelectionForm::Side, "A.2 - B.2").Click(IDOK); });
    Window().Press(each.key);
    ASSERT_TRUE(app_->GetCurrentMemberDocument()) << LastMessage();
    EXPECT_EQ(Doc().GetDocumentKind(), each.kind);
    EXPECT_EQ(Member().data.description, Plan().GetName(item));
    EXPECT_EQ(Doc().GetTitle(), ReplaceAll(Plan().GetName(item), "/", "-")) << "a name for the file";
    EXPECT_EQ(Doc().GetFrame()->GetJobTitle().find(Doc().GetTitle() + " "), 0u) << "B/1.2 and B/1.3 differ";
    EXPECT_TRUE(Member().HasLoadOfType(Type::Snow));
    if (item.kind == PlanItemKind::Beam) Look("transferred");
    Window().Press("Alt+O");
  }
  EXPECT_EQ(LastMessage(), "");
}

// The example has two bays in each direction. Its beams are continuous, so the middle
// column carries 5/4 of the live load on a bay:
// US: 40 psf x 12 x 12 x 1.25 = 7200 lb. Canada: 1.9 kPa x 3.6 x 3.6 x 1.25 = 30.78 kN.
TEST_P(WholeBuilding, TheExampleOpensAndEveryGroupGetsASection) {
  const std::string name = us_ ? "concept-usa.qzau" : "concept-canada.qzac";
  SaveFile(PathOf(name), ReadFile(SourcePath("examples/membrix/") + name));
  Start({PathOf(name)});
  ASSERT_TRUE(WSConceptDoc::Find());
  EXPECT_FALSE(Concept().IsModified());
  Window().Press("Ctrl+R");
  EXPECT_EQ(LastMessage(), "");
  const auto& peak = Concept().GetResults().baseReactions.at(FindColumnAt(Plan(), Point("B.2"), 0)).peak;
  const float live = us_ ? 7200 : 30780;
  EXPECT_NEAR(peak[static_cast<size_t>(Type::Live)], live, 0.002 * live);
  EXPECT_NEAR(peak[static_cast<size_t>(Type::Snow)], live * (us_ ? 30 / 40.0f : 1.5f / 1.9f), 0.002 * live);
}

INSTANTIATE_TEST_SUITE_P(Countries, WholeBuilding, BothCountries);

}  // namespace
