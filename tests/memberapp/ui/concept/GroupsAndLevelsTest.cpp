// Tests the dialogs of levels and of design groups.
#include "common/materials/MaterialDatabase.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/concept/groups/LevelsDraft.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/concept/ConceptWindowTest.h"

namespace {

using Kind = PlanItemKind;

class ConceptDialog : public ConceptWindowTest, public testing::WithParamInterface<REGION> {
 protected:
  ConceptDialog() : ConceptWindowTest(GetParam()) {
    DrawGrid();
    DrawFraming();
  }
  void Look(Driver& dialog, const std::string& name) {
    dialog.Settle().Grab(BuildPath("concept-") + name + (us_ ? "-us.png" : "-canada.png"));
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>()) << name;
  }
  void EditGroups(const char* mode, std::function<void(Driver&)> work) {
    Window().Press(mode).InDialog(std::move(work)).Press("Alt+G");
  }
  const DesignGroupRecord& Group(const char* name, Kind kind) {
    return Plan().groups[FindDesignGroup(Plan(), name, kind)];
  }

  const bool us_ = region_ == REGION::USA;
};

// All panels and the grades of one species are out of use, as after the command Ignore in Tabwright.
TEST_P(ConceptDialog, MaterialsThatAreOutOfUseDoNotAffectOthers) {
  const std::string path = PathOf(us_ ? "barn.qzau" : "barn.qzac"), list = app_->GetIniPath(OXRApp::DatabaseIni);
  ScriptedFiles files{path};
  Window().Press("Ctrl+S");
  const std::string file = FindPath(JoinPath(GetFolder(list), Group("Beam1", Kind::Beam).databaseFile));
  MaterialDatabase database = ReadDatabase(file);
  for (DatabaseGrade& grade : database.species.at(1).grades)
    for (DBGrade& set : grade.records) set.useFlags = 0;
  WriteDatabase(database, file);
  SaveTextFile(list, ReplaceAll(ReadTextFile(list), "\nSlab=1", "\nSlab=0"));
  Start({path});

  EXPECT_EQ(FindRunObstacle(Concept().GetContent()), "");
  EditGroups("Ctrl+B", [&](Driver& dialog) {
    const std::string grade = database.species[0].grades.at(1).records[0].name;
    dialog.Choose(ProductForm::Grade, grade).Choose(ProductForm::Species, database.species[1].record.name);
    EXPECT_NE(LastMessage().find("does not contain any grades"), std::string::npos) << LastMessage();
    EXPECT_EQ(dialog.Text(ProductForm::Grade), grade);
    dialog.Click(IDCANCEL);
  });
  EditGroups("Ctrl+J", [&](Driver& dialog) {
    dialog.Click(GroupsForm::Panels);
    EXPECT_EQ(LastMessage(), "No database defined for the selected type");
    dialog.Click(IDCANCEL);
  });
}

TEST_P(ConceptDialog, LevelsAreCopiedAndCancelUndoesAll) {
  using namespace LevelsForm;
  const auto addCopy = [&](Driver& dialog) {
    EXPECT_FALSE(dialog.IsEnabled(Copy) || dialog.IsEnabled(Delete));
    for (const int button : {Add, Modify}) {
      user_.asked.clear();
      dialog.Click(button);
      EXPECT_EQ(LastMessage(), "Level exists");
    }
    dialog.Type(Elevation, "21").Click(Copy).Type(Elevation, "0").Type(Elevation, "22");
    EXPECT_TRUE(dialog.IsOn(Copy));
    dialog.Press("Enter").Select(List, 0).Type(Elevation, "23").Click(Modify);
    EXPECT_TRUE(LastMessage().starts_with("New elevation must be within"));
    dialog.Select(List, 1);
    Look(dialog, "levels");
  };
  for (const int button : {IDCANCEL, IDOK}) {
    Window().InDialog([&](Driver& dialog) { addCopy(dialog), dialog.Click(button); }).Press("Alt+L");
    EXPECT_EQ(Plan().verticals.GetCount(), button == IDOK ? 10 : 5);
  }
  EXPECT_EQ(Bar().Text(ConceptBarForm::Level), "Roof");
  EXPECT_EQ(Plan().GetSlots(Kind::JoistArea, 1).size(), 2u);

  ScriptedUser user{Answer::Ok};
  Window().InDialog([](Driver& dialog) { dialog.Click(Delete).Click(IDOK); }).Press("Alt+L");
  EXPECT_EQ(Plan().verticals.GetCount(), 5);
  EXPECT_EQ(Concept().GetEditor().GetLevel(), 0);
}

TEST_P(ConceptDialog, AnElevationIsReadWhenItIsComplete) {
  using namespace LevelsForm;
  const std::string typed = us_ ? "25 1/2" : "7500 mm";
  Window().InDialog([&](Driver& dialog) {
    EXPECT_EQ(dialog.TypeKeys(typed).Text(Elevation), typed);
    EXPECT_TRUE(user_.asked.empty()) << LastMessage();
    dialog.Press("Enter").Click(Elevation).TypeKeys("no length").Click(IDOK);
    EXPECT_EQ(std::exchange(user_.asked, {}).size(), 1u);
    dialog.Click(IDOK);
  });
  Window().Press("Alt+L");
  EXPECT_FLOAT_EQ(Plan().levels.back(), us_ ? 306 : 7500);
  Window().InDialog([](Driver& dialog) { dialog.TypeKeys("no length").Press("Escape"); }).Press("Alt+L");
  EXPECT_TRUE(user_.asked.empty()) << LastMessage();
}

TEST_P(ConceptDialog, ALongNameIsRefusedWithTheLimit) {
  EditGroups("Ctrl+B", [&](Driver& dialog) {
    dialog.Type(GroupsForm::Name, "Girder of the garage").Click(GroupsForm::Add);
    EXPECT_EQ(LastMessage(), "Name must be 15 characters or less.");
    dialog.Click(IDCANCEL);
  });
}

// OK drops what was typed for a new level or group, if the button "Add" was forgotten. So the user is asked first.
TEST_P(ConceptDialog, OKDropsNoNewLevelOrGroupWithoutAQuestion) {
  const size_t levels = Plan().levels.size();
  const int groups = Plan().groups.GetCount();
  ScriptedUser user{Answer::Cancel, Answer::Cancel, Answer::Ok};
  Window().InDialog([&](Driver& dialog) {
    dialog.Type(LevelsForm::Elevation, us_ ? "25" : "7.5").Click(IDOK);
    EXPECT_EQ(user.asked.size(), 1u);
    dialog.Click(LevelsForm::Add).Click(IDOK);
  });
  Window().Press("Alt+L");
  EXPECT_EQ(Plan().levels.size(), levels + 1);
  EditGroups("Ctrl+B", [&](Driver& dialog) {
    dialog.Type(GroupsForm::Name, "Girder").Click(IDOK);
    EXPECT_EQ(user.asked.size(), 2u);
    dialog.Click(GroupsForm::Add).Type(GroupsForm::Name, "Other").Click(IDOK);
  });
  EXPECT_EQ(user.asked.size(), 3u);
  EXPECT_EQ(Plan().groups.GetCount(), groups + 1);
}

TEST_P(ConceptDialog, ANewGroupTakesTheChangesAndItsMembersGetItsMaterial) {
  using namespace GroupsForm;
  const std::string first = Group("Beam1", Kind::Beam).materialName;
  std::string glulam, species, grade;
  // Canadian glulam begins with a fire design, so a message about the fire design comes first.
  const std::initializer_list<Answer> answers{Answer::Yes, Answer::Ok, Answer::No, Answer::Ok},
      withFire{Answer::Ok, Answer::Yes, Answer::Ok, Answer::No, Answer::Ok};
  ScriptedUser user(us_ ? answers : withFire);
  EditGroups("Ctrl+B", [&](Driver& dialog) {
    auto& materials = dialog.GetWindow().Control<CComboBox>(ProductForm::Material);
    dialog.Choose(ProductForm::Material, glulam = materials.GetLBText(materials.FindString("Glulam")));
    auto& grades = dialog.GetWindow().Control<CComboBox>(ProductForm::Grade);
    dialog.Choose(ProductForm::Grade, grade = grades.GetLBText(grades.GetCount() - 1));
    species = dialog.Text(ProductForm::Species);
    dialog.Choose(FireSides, "0").Choose(FireSides, "3").Type(LiveLimit, "480\t").Type(Name, "Girder").Click(Add);
    EXPECT_EQ(dialog.Text(FireDuration), "60");
    dialog.Type(FireDuration, "999\t").Choose(FireSides, "0");
    Look(dialog, "beam-groups");
    dialog.Click(Add).Select(List, 0).Click(Delete).Select(List, 2).Click(Delete).Click(IDOK);
  });
  ASSERT_GE(user.asked.size(), 3u);
  EXPECT_TRUE(user.asked[us_ ? 1 : 2].text.starts_with("Maximum fire rating is"));
  EXPECT_EQ(user.asked.back().text, "Group Beam1 in use, cannot be deleted");
  EXPECT_EQ(Group("Beam1", Kind::Beam).materialName, first);
  EXPECT_EQ(Group("Girder", Kind::Beam).liveLimit, 480);
  EXPECT_EQ(Concept().GetEditor().GetGroupChoices().size(), 2u);

  DrawAreaLoad("Snow", us_ ? "30" : "1.5");
  Window().Press("Ctrl+B");
  Mouse().ClickAt(At(1, 0.5f));
  ScriptedUser agrees{Answer::Yes};
  Bar().Choose(ConceptBarForm::Group, "Girder");
  Window().Press("Alt+B");
  const WProduct& product = Member().data.product;
  EXPECT_EQ(product.GetMaterialName(), glulam);
  EXPECT_EQ(product.GetSpeciesName(), species);
  EXPECT_EQ(product.GetGradeName(), grade);
}

TEST_P(ConceptDialog, EveryMaterialOfEveryKindCanBeChosen) {
  using namespace GroupsForm;
  const auto tryMaterials = [&](Driver& dialog, const char* picture) {
    Look(dialog, picture);
    auto& materials = dialog.GetWindow().Control<CComboBox>(ProductForm::Material);
    for (int i = materials.GetCount() - 1; i >= 0; --i) {
      const std::string name = materials.GetLBText(i);
      dialog.Choose(ProductForm::Material, name);
      EXPECT_EQ(dialog.Text(ProductForm::Material), name);
      EXPECT_NE(dialog.Text(ProductForm::Grade), "") << name;
    }
  };
  EditGroups("Ctrl+C", [&](Driver& dialog) { tryMaterials(dialog, "column-groups"), dialog.Click(IDCANCEL); });
  EditGroups("Ctrl+W", [&](Driver& dialog) {
    tryMaterials(dialog, "wall-groups");
    tryMaterials(dialog.Click(FloorOrWallPanel), "wall-panel-groups");
    dialog.Click(IDCANCEL);
  });
  EditGroups("Ctrl+J", [&](Driver& dialog) {
    EXPECT_EQ(dialog.Text(Name), "Roof_Jst1");
    tryMaterials(dialog.Click(FloorOrWallPanel), "joist-groups");
    dialog.Type(ProductForm::Spacing, us_ ? "19.2\t" : "500\t").Choose(ProductForm::WidthFrom, us_ ? "2" : "38");
    dialog.InDialog([&](Driver& details) { Look(details, "floor-details"), details.Click(IDOK); }).Click(Details);
    tryMaterials(dialog.Click(Panels), "panel-groups");
    dialog.Click(IDOK);
  });
  EXPECT_FLOAT_EQ(Group("Floor_Jst1", Kind::JoistArea).spacing, us_ ? 19.2f : 500);
  EXPECT_NEAR(Group("Floor_Jst1", Kind::JoistArea).widthTo, us_ ? 1.5 : 38, 0.11);
}

TEST_P(ConceptDialog, AGroupOfIJoistsKeepsItsBearing) {
  EditGroups("Ctrl+J", [&](Driver& dialog) {
    dialog.Choose(ProductForm::Material, us_ ? "I-joists PRI" : "I-joist generic");
    dialog.InDialog([&](Driver& details) {
      Look(details, "i-joist-group");
      details.Type(IJoistForm::ExteriorBearing, us_ ? "2.5" : "63.5").Click(IDOK);
    });
    dialog.Click(GroupsForm::Details).Click(IDOK);
  });
  EXPECT_NEAR(Group("Roof_Jst1", Kind::JoistArea).iJoist.value().exteriorBearing, 63.5, 0.01);
}

// The dialog edits a copy of the groups, which contains new groups that the
// document lacks. Their floors must be kept too.
TEST_P(ConceptDialog, GroupsKeepTheirFloorWhenAnotherTakesItsName) {
  using namespace GroupsForm;
  if (us_) return;  // US groups don't use the floors of the library
  const std::string first = GetFloorAssemblies().front().name;
  ScriptedUser user{Answer::Ok, Answer::Ok, Answer::Ok};
  EditGroups("Ctrl+J", [&](Driver& dialog) {
    dialog.Click(FloorOrWallPanel).Choose(ProductForm::Material, "I-joist generic");
    dialog.Type(Name, "Second").Click(Add).Type(Name, "Third").Click(Add);
    dialog.InDialog([&](Driver& details) {
      details.InDialog([&](Driver& floors) {
        floors.Click(FloorForm::Add).Choose(FloorForm::Name, first).Type(FloorForm::Name, "Hall\t");
        floors.Choose(FloorForm::Name, "Floor 1").Type(FloorForm::Name, first + "\t").Click(IDOK);
      });
      details.Click(IJoistForm::EditFloor).Click(IDOK);
    });
    dialog.Click(Details).Click(IDOK);
  });
  EXPECT_EQ(Group("Second", Kind::JoistArea).floorName, "Hall");
  EXPECT_EQ(Group("Third", Kind::JoistArea).floorName, first);
}

INSTANTIATE_TEST_SUITE_P(Countries, ConceptDialog, BothCountries);

}  // namespace
