// Tests the windows for continuous tie-down rods, which no program offers yet.
#include "building/structure/UpdateShearLines.h"
#include "layoutapp/ui/input/TiedownDetailsDlg.h"
#include "layoutapp/ui/products/HolddownProductsDlg.h"
#include "platform/core/Text.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class TiedownWindows : public TolvaneTest {};
INSTANTIATE_TEST_SUITE_P(Countries, TiedownWindows, BothCountries);

TEST_P(TiedownWindows, AProductCanBeRenamed) {
  LayoutWorkspace& workspace = app_->GetWorkspace();
  ASSERT_FALSE(workspace.GetProducts().tiedowns.empty());
  HolddownProducts edited;
  Window().InDialog([&](Driver& dialog) {
    dialog.Grab(Format("%stie-down products %s.png", BuildPath(), IsCanada() ? "Canada" : "US"));
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>());
    dialog.Type(TiedownForm::ShortName, "Mine").Click(IDCANCEL);
  });
  Window().Run([&] {
    TiedownProductsDlg dialog(&app_->GetMainFrame(), workspace.GetProductFile(), workspace.GetProducts());
    dialog.DoModal();
    edited = dialog.GetProducts();
  });
  EXPECT_EQ(edited.FindTiedown(edited.defaultTiedown)->shortName, "Mine");
  EXPECT_TRUE(user_.asked.empty());
}

// Otherwise the next key would press the button beside "Add", which deletes.
TEST_P(TiedownWindows, TheUserNamesANewProductAtOnce) {
  using namespace TiedownForm;
  LayoutWorkspace& workspace = app_->GetWorkspace();
  ScriptedUser user{Answer::Yes};  // the tie-down lacks its components, and is given up
  Window().InDialog([&](Driver& dialog) {
    for (const auto& [add, field] : {std::pair<int, int>{AddDevice, FirstOfDevice + ToModel},
                                     {AddRod, FirstOfRod + ToModel},
                                     {AddPlate, FirstOfPlate + ToModel},
                                     {Add, Name}}) {
      dialog.Click(add).TypeKeys("My 2");
      EXPECT_EQ(dialog.Text(field), "My 2");
    }
    dialog.Click(IDCANCEL);
  });
  Window().Run([&] {
    TiedownProductsDlg(&app_->GetMainFrame(), workspace.GetProductFile(), workspace.GetProducts()).DoModal();
  });
}

TEST_P(TiedownWindows, ARodIsChangedOnEveryFloorAtOnce) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2").Press("Ctrl+U");
  const auto getWalls = [&]() -> const WWallArray& { return Doc().GetContent().structure.walls; };
  Window().Run([&] {
    Doc().Change(LayoutHint::Everything, [](LayoutContent& content) -> Refusal {
      for (WShearWall* wall : content.structure.walls)
        for (WOpeningSide& end : wall->ends) end.restraint = EndRestraint::Tiedown;
      return {};
    });
  });
  const WShearWall& lowest = *getWalls()[0];
  const auto edit = FindTiedown(Doc().GetContent().structure, lowest.ends[0], lowest.level);
  ASSERT_TRUE(edit);
  Window().InDialog([&](Driver& dialog) {
    dialog.Grab(Format("%stie-down %s.png", BuildPath(), IsCanada() ? "Canada" : "US"));
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>());
    dialog.Type(TiedownDetailsForm::EndStuds, "2").Click(TiedownDetailsForm::CopyToFloors).Click(IDOK);
  });
  Window().Run([&] { EditTiedownOf(Doc(), *edit, 0); });
  const auto countChanged = [&] {
    return std::ranges::count_if(getWalls(), [](const WShearWall* wall) {
      return std::ranges::any_of(wall->ends, [](const WOpeningSide& end) { return end.tiedown.endStudCount == 2; });
    });
  };
  EXPECT_EQ(countChanged(), 2);  // one wall on each level has changed
  EXPECT_TRUE(user_.asked.empty());
  Window().Press("Ctrl+Z");
  EXPECT_EQ(countChanged(), 0);
}

}  // namespace
