// Tests the pages for supports and floors, and the dialogs for floors and I-joists, as a user operates them.
#include "common/edition/EditionTable.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "member/model/joist/PanelStiffness.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/document/StandardFloors.h"
#include "memberapp/ui/input/floors/FloorDialogs.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "tests/Folders.h"
#include "tests/member/FirmJoists.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class JoistDialogs : public MembrixCountryTest {
 protected:
  void NewIJoist() {
    NewBeam();
    Input()
        .Type(SpanForm::Length, IsUSA() ? "14\n1.5\n" : "4\n0.45\n")
        .Choose(MemberForm::Type, "Floor Joist")
        .Choose(ProductForm::Material, IsUSA() ? "I-joists PRI" : "I-joist generic");
    for (const int control : {ProductForm::Species, ProductForm::Grade}) ChooseLine(control, -1);
    ChooseLine(SpanForm::Cantilevers, 2);
    Doc().SetModifiedFlag(false);
  }
  // Chooses a line of a list if the list is enabled. -1: the last line.
  void ChooseLine(int control, int line) {
    auto& list = Doc().GetFrame()->GetInputPane().Control<CComboBox>(control);
    if (Input().IsEnabled(control)) Input().Choose(control, list.GetLBText(line < 0 ? list.GetCount() - 1 : line));
  }
  void LookAt(Driver& dialog, const std::string& name) {
    dialog.Settle().Grab(Format(BuildPath("%s-%s.png"), name, IsUSA() ? "us" : "ca"));
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>()) << name;
  }
  void LookAtForm(const std::string& name) {
    Look(name + (IsUSA() ? "-us" : "-ca"));
    EXPECT_EQ(Input().FindClipped(), std::vector<std::string>()) << name;
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, JoistDialogs, BothCountries);

class FloorLibraryDialog : public JoistDialogs {
 protected:
  void EditFloors(const std::function<void(Driver&)>& work) { Input().InDialog(work).Click(FloorPageForm::Details); }
};
INSTANTIATE_TEST_SUITE_P(Canada, FloorLibraryDialog, testing::Values(REGION::Canada));

TEST_P(JoistDialogs, HangersAndConnectionsFitThePage) {
  app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1366, 700));
  NewIJoist();
  for (const int control : {ProductForm::WidthFrom, ProductForm::DepthFrom}) ChooseLine(control, -1);
  Input().Choose(SupportForm::Type, "Simpson Hanger");
  ChooseLine(HangerForm::HeaderSize, -1);
  ChooseLine(HangerForm::Model, -1);
  LookAtForm("supports-hanger");
  for (const auto& support : Member().data.supportingMembers) support->SetSupportType(SupportType::Connection);
  Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::MemberChanged); });
  LookAtForm("supports-connection");
}

TEST_P(JoistDialogs, ACutoffLiesOnOneSideAndReachesFourFeetBack) {
  using namespace ReinforcementForm;
  NewIJoist();
  Input().InDialog([](Driver& dialog) { dialog.Click(IDOK); }).Click(ReinforcementPageForm::Edit);
  Input()
      .InDialog([](Driver& dialog) { dialog.Choose(Sides, "One side").Click(IDCANCEL); })
      .Click(ReinforcementPageForm::Edit);
  EXPECT_FALSE(Doc().IsModified());
  Input()
      .InDialog([&](Driver& dialog) {
        dialog.Choose(Sides, "Both sides").Choose(Thickness, IsUSA() ? "3/4" : "18.5");
        LookAt(dialog, "reinforcement");
        dialog.Choose(Material, "I-joist cutoff");
        EXPECT_EQ(dialog.Text(Sides), "One side");
        EXPECT_FALSE(dialog.IsEnabled(Thickness));
        dialog.Click(IDOK);
      })
      .Click(ReinforcementPageForm::Edit);
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(Member().iJoist.reinforcement.kind, ReinforcementKind::IJoist);
  EXPECT_FLOAT_EQ(Member().iJoist.reinforcement.backSpanLength, ToInternalLength(4, Imperial, Scale::Foot));
  EXPECT_TRUE(Doc().IsModified());
}

TEST_P(JoistDialogs, PanelsWithoutStrengthsAreReportedWhenChosen) {
  using namespace ReinforcementForm;
  NewIJoist();
  Input()
      .InDialog([&](Driver& dialog) {
        dialog.Choose(Material, IsUSA() ? "OSB floor" : "OSB");
        EXPECT_TRUE(user_.asked.empty());
        dialog.Choose(Sides, "One side").Choose(Sides, "Both sides").Click(IDOK);
      })
      .Click(ReinforcementPageForm::Edit);
  EXPECT_EQ(user_.asked.size(), 1u);
}

TEST_P(JoistDialogs, PinsAndReinforcementOfTheFirms) {
  UseEditionOf(JoistFirm::Pemrose);
  NewIJoist();
  Input().Choose(ReinforcementPageForm::Kind, "Two-Sides plywood");
  EXPECT_EQ(Member().iJoist.reinforcement.kind, ReinforcementKind::PanelTwoSides);
  LookAtForm("firm-reinforcement");

  UseEditionOf(JoistFirm::Ostrevin);
  NewIJoist();
  for (const int control : {ProductForm::WidthFrom, ProductForm::WidthTo, ProductForm::DepthFrom, ProductForm::DepthTo})
    ChooseLine(control, -1);
  MakeOpenWeb(Member(), ProductCode::PinnedTruss);
  Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::MemberReplaced); });
  Input().Choose(SupportForm::PinToEnd, PositiveSize.Write(Inches(2.75f)));
  EXPECT_FLOAT_EQ(Member().GetSupportAt(0)->support.pinToEndDistance, Inches(2.75f));
  LookAtForm("firm-pins");
}

TEST_P(JoistDialogs, TheFloorPageStatesTheCompositeActionThatTheEditionCounts) {
  if (IsCanada()) {
    UseEditionOf(JoistFirm::Morvik);
    NewIJoist();
    LookAtForm("firm-floor-page");
    Input()
        .InDialog([&](Driver& dialog) { LookAt(dialog, "firm-floor"), dialog.Click(IDOK); })
        .Click(FloorPageForm::Details);
    return;
  }
  UseEditionOf(JoistFirm::Pemrose);
  NewIJoist();
  EXPECT_EQ(Input().Text(FloorPageForm::Summary), "19/32\" nailed and glued plywood.\nComposite action factor 0.45.");
  LookAtForm("firm-floor-page");
  Input().Choose(FloorPageForm::SheathingFastening, "Nailed");
  EXPECT_TRUE(Input().Text(FloorPageForm::Summary).ends_with("No composite action."));
  Input().Choose(FloorPageForm::SheathingThickness, "7/8");
  Doc().DoSave(PathOf("Nailed.qzb"));
  Window().Run([&] { app_->CloseAllDocuments(), app_->OpenDocumentFile(PathOf("Nailed.qzb")); });
  EXPECT_EQ(Member().iJoist.ownFloor.subfloor.fastening, PanelAttachment::Nailed);
  EXPECT_FLOAT_EQ(Member().iJoist.ownFloor.subfloor.thickness, 0.875f);

  // The subfloor is glued. But a file of version 7 doesn't state this, so it counts as nailed.
  NewIJoist();
  Doc().DoSave(PathOf("Old.qzb"));
  std::vector<uint8_t> file = ReadFile(PathOf("Old.qzb"));
  file[0] = 7;
  SaveFile(PathOf("Old.qzb"), file);
  Window().Run([&] { app_->CloseAllDocuments(), app_->OpenDocumentFile(PathOf("Old.qzb")); });
  EXPECT_EQ(Member().iJoist.ownFloor.subfloor.fastening, PanelAttachment::Nailed);

  UseEditionOf(JoistFirm::Ostrevin);
  NewIJoist();
  Input().Click(FloorPageForm::Composite23);
  EXPECT_TRUE(Input().Text(FloorPageForm::Summary).starts_with("3/4” Glued/Nailed Deck"));
  LookAtForm("firm-deck");
}

TEST_P(JoistDialogs, DetailsOfAnEditionWithoutFloorLibrary) {
  UseEditionOf(JoistFirm::Ulvenar);
  NewBeam();
  Input().Type(SpanForm::Length, IsUSA() ? "14\n" : "4\n").Choose(MemberForm::Type, "Floor Joist");
  Window()
      .InDialog([&](Driver& dialog) { LookAt(dialog, "firm-details"), dialog.Click(IDOK); })
      .Choose(MembrixCommand::BeamDetails);
}

TEST_P(JoistDialogs, TheDetailsDialogOfAnIJoistChangesItsSupports) {
  using namespace IJoistForm;
  NewIJoist();
  Window().InDialog([](Driver& dialog) { dialog.Click(IDOK); }).Choose(MembrixCommand::BeamDetails);
  EXPECT_FALSE(Doc().IsModified());
  Window()
      .InDialog([&](Driver& dialog) {
        dialog.Type(ExteriorBearing, "0.5\t");
        EXPECT_EQ(dialog.Text(ExteriorBearing), "(unknown)");
        dialog.Type(ExteriorBearing, IsUSA() ? "3\t" : "76.2\t").Choose(IJoistForm::WebStiffeners, "Present");
        LookAt(dialog, "i-joist");
        dialog.Click(IDOK);
      })
      .Choose(MembrixCommand::BeamDetails);
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_FLOAT_EQ(Member().GetSupportAt(0)->support.bearingLength, ToInternalLength(3, Imperial, Scale::Inch));
  EXPECT_EQ(Member().GetSupportAt(1)->support.bearingLength, BearingLength::Unknown);
  EXPECT_EQ(Input().Text(SupportForm::WebStiffeners), "Present");
  EXPECT_TRUE(Doc().IsModified());
}

TEST_P(JoistDialogs, ARoofJoistHasSheathingOfItsOwnAndNoFloorOfTheLibrary) {
  using namespace FloorForm;
  NewIJoist();
  WIJoist joist;
  joist.ownFloor.subfloor.fastening = PanelAttachment::NailedAndGlued;
  WSFloorDlg sheathing(joist, {.usage = Usage::RoofJoist}, app_->GetMainWnd());
  Window()
      .InDialog([&](Driver& dialog) {
        dialog.Choose(SubfloorFastening, "Nailed");
        LookAt(dialog, "sheathing");
        dialog.Click(IDOK);
      })
      .Run([&] { sheathing.DoModal(); });
  EXPECT_TRUE(sheathing.HaveFloorsChanged());
  EXPECT_EQ(joist.ownFloor.subfloor.fastening, PanelAttachment::Nailed);
}

TEST_P(FloorLibraryDialog, KeepsANewFloorAsTheDefaultAfterARestartAndNothingAfterCancel) {
  using namespace FloorForm;
  NewIJoist();
  EditFloors([](Driver& dialog) { dialog.Click(Add).Click(Add).Click(IDCANCEL); });
  EXPECT_EQ(GetFloorAssemblies().size(), 1u);
  EditFloors([&](Driver& dialog) {
    dialog.Click(Add).Choose(SubfloorMaterial, "OSB").Choose(SubfloorThickness, "22").Click(BracingDoubled);
    dialog.Choose(BracingRows, "2").Click(HasTopping).Choose(ToppingStrength, "30").Click(HasStrapping);
    dialog.Choose(CeilingThickness, "15.875").Click(SaveAsDefault);
    LookAt(dialog, "floor");
    dialog.Click(IDOK);
  });
  EXPECT_EQ(Input().Text(FloorPageForm::FloorType), "Floor 1");
  EXPECT_TRUE(Doc().IsModified());
  LookAtForm("floor-page");

  Start();
  NewIJoist();
  const WFloor& floor = *Member().iJoist.GetFloor(false);
  EXPECT_EQ(floor.name, "Floor 1");
  EXPECT_EQ(floor.subfloor, (WSubfloor{SubfloorKind::OSB, 22}));
  EXPECT_EQ(floor.bracing, (WBracing{.rows = 2}));
  EXPECT_EQ(floor.topping.strength, 30);
  EXPECT_FLOAT_EQ(floor.ceiling.thickness, 15.875f);
}

TEST_P(FloorLibraryDialog, LeavesTheSubfloorThatCountsForAJoistOfLumber) {
  NewIJoist();
  WSSheathing& own = Member().joist->sheathing;
  own.attachment = PanelAttachment::Nailed;
  own.compositeAction = 0;
  EditFloors([](Driver& dialog) { dialog.Choose(FloorForm::SubfloorFastening, "Nailed and glued").Click(IDOK); });
  EXPECT_EQ(Member().iJoist.GetFloor(false)->subfloor.fastening, PanelAttachment::NailedAndGlued);
  EXPECT_EQ(Member().joist->sheathing.compositeAction, 0);
  EXPECT_TRUE(Doc().IsModified());
}

// The strapping of the floor is from another catalogue. An unknown strap adds no stiffness and has no sizes to
// choose from, so the dialog offers a known one.
TEST_P(FloorLibraryDialog, OffersAKnownStrapInPlaceOfOneThatIsGone) {
  using namespace FloorForm;
  NewIJoist();
  WStrapping& strapping = GetFloorAssemblies().front().strapping;
  strapping.present = true;
  strapping.species = strapping.grade = "Gone";
  EditFloors([](Driver& dialog) {
    EXPECT_NE(dialog.Text(StrappingSpecies), "Gone");
    EXPECT_NE(dialog.Text(StrappingDepth), "");
    dialog.Click(IDOK);
  });
  EXPECT_TRUE(GetFloorAssemblies().front().strapping.GetProduct().GetSection());
}

TEST_P(FloorLibraryDialog, RenamesAFloorInEveryOpenDocumentAndDeletesNoneThatIsUsed) {
  using namespace FloorForm;
  NewIJoist();
  const WMember& other = Member();
  NewIJoist();
  ScriptedUser user{Answer::Ok, Answer::Ok, Answer::Ok};
  EditFloors([](Driver& dialog) {
    dialog.Click(Add).Choose(Name, "default floor").Click(Delete).Type(Name, "Floor 1\t");
    dialog.Choose(Name, "default floor").Type(Name, "Hall\t").Click(IDOK);
  });
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_EQ(user.asked[0].text, "Cannot delete floor default floor because it is currently in use by an I-Joist. ");
  EXPECT_EQ(other.iJoist.floorName, "Hall");
  EXPECT_EQ(Member().iJoist.floorName, "Hall");
}

TEST_P(FloorLibraryDialog, APredefinedFloorBringsItsLoadsAndFollowsTheNumberOfSpans) {
  InitEdition(OXRCustomer::Pemrose, region_);
  CompleteStandardFloors(GetFloorAssemblies());
  NewBeam();
  Input().Type(SpanForm::Length, "4\n").Choose(MemberForm::Type, "Floor Joist");
  const auto hasCeiling = [&] { return Member().joist->gypsumCeiling; };
  EXPECT_FALSE(hasCeiling()) << "as the floor that the form names";
  Input().Click(FloorPageForm::Predefined).Choose(FloorPageForm::Underside, "With blocking/ceiling");
  EXPECT_TRUE(hasCeiling());
  Input().Click(FloorPageForm::Custom);
  EXPECT_FALSE(hasCeiling());
  EXPECT_GT(GetPanelStiffness(Member().joist->sheathing).EIPerpendicular, 0);
  Input()
      .Click(FloorPageForm::Predefined)
      .Choose(FloorPageForm::Number, "A3")
      .Choose(FloorPageForm::Underside, "With blocking/ceiling");
  EXPECT_EQ(Member().joist->floorConstruction, FloorConstruction::BridgingAndFurredCeiling);
  EXPECT_EQ(Member().data.liveDeflectionLimit, 480);
  EXPECT_EQ(Member().data.loads.GetSize(), 2);
  LookAtForm("floor-page-edition");
  Input().Choose(ProductForm::Material, "I-joist generic");
  EditFloors([](Driver& dialog) {
    EXPECT_FALSE(dialog.IsShown(FloorForm::CompositeAction)) << "the design of this edition does not read it";
    dialog.Click(IDCANCEL);
  });
  Input().Type(SpanForm::Length, "4\n");
  EXPECT_EQ(Member().iJoist.floorName, "A4 With blocking/ceiling");
}

// Predefined floors of group C have a dead load of 35 psf. Floor C1 has a subfloor of 15.5 mm OSB.
TEST_P(FloorLibraryDialog, APredefinedFloorBringsLoadsAndLimitsThatACustomFloorRemoves) {
  InitEdition(OXRCustomer::Pemrose, region_);
  CompleteStandardFloors(GetFloorAssemblies());
  NewBeam();
  Input().Type(SpanForm::Length, "4\n").Choose(MemberForm::Type, "Floor Joist");
  const std::string limit = Input().Text(CriteriaForm::LiveLimit);
  const auto dead = [&] {
    const WLoadArray loads = Member().data.loads.FindByMemberLoadType(WMemberLoadType::Dead);
    const float load = loads.IsEmpty() ? 0 : loads[0]->GetMagnitude(WLoadEnd::Start);
    return InPsf(load);
  };
  ScriptedUser user;
  Input().Click(FloorPageForm::Predefined).Choose(FloorPageForm::Number, "C1");
  EXPECT_NEAR(dead(), 35, 0.01);
  EXPECT_EQ(Input().Text(CriteriaForm::LiveLimit), "480");
  Input().Choose(ProductForm::Spacing, "610");
  EXPECT_EQ(Member().joist->sheathing.thickness, 15.5f);
  Input().Click(FloorPageForm::Custom);
  EXPECT_EQ(dead(), 0);
  EXPECT_EQ(Input().Text(CriteriaForm::LiveLimit), limit);
  ASSERT_FALSE(user.asked.empty());
  EXPECT_EQ(user.asked.back().text, "The loads that came with floor C1 Bare have been removed.");

  Input().Choose(ProductForm::Material, "I-joist generic");
  EditFloors(
      [](Driver& dialog) { dialog.Click(FloorForm::ShowPredefined).Choose(FloorForm::Name, "B1 Bare").Click(IDOK); });
  EXPECT_NEAR(dead(), 30, 0.01);
  EXPECT_EQ(Input().Text(CriteriaForm::LiveLimit), "480");
}

}  // namespace
