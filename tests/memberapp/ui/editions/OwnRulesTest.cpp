// Tests the special rules of single editions, from the form to the results.
#include "common/app/ui/settings/TitlePages.h"
#include "common/edition/EditionTable.h"
#include "common/edition/Program.h"
#include "member/model/EditionMembers.h"
#include "member/model/MemberProperties.h"
#include "member/model/ModelMembers.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/ui/settings/WSDefaultSettingsPage.h"
#include "memberapp/ui/settings/WSDesignSettingsPage.h"
#include "platform/ui/PropertySheet.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

template <OXRCustomer Edition, REGION Country = REGION::USA>
struct InEdition : MembrixTest {
  InEdition() : MembrixTest(Country, Edition) {}

  enum Page { Design = 1, Defaults = 2 };
  void EditSettings(Page page, const std::function<void(Driver)>& edit) {
    Window().InDialog([&](Driver& sheet) {
      auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
      sheet.Run([&] { pages.SetActivePage(page); });
      edit(sheet.In(pages.GetPage(page)));
      sheet.Click(IDOK);
    });
    Window().Choose(MembrixCommand::Settings);
  }
};
using FolveyEdition = InEdition<OXRCustomer::Folvey>;
using PemroseEdition = InEdition<OXRCustomer::Pemrose>;
using CanadianPemrose = InEdition<OXRCustomer::Pemrose, REGION::Canada>;
using MorvikEdition = InEdition<OXRCustomer::Morvik>;
using CanadianTarnfeld = InEdition<OXRCustomer::Tarnfeld, REGION::Canada>;
using ZelterraEdition = InEdition<OXRCustomer::Zelterra>;
using UlvenarEdition = InEdition<OXRCustomer::Ulvenar>;
using ShearWallProgram = InEdition<OXRCustomer::Standard>;

// The cantilever is 48 in long. The program supplies a deflection limit of L/120, and the test types L/60. Without a
// limit for cantilevers, L/100 applies: half of the 200 in the limit of the span, L/200.
TEST_F(FolveyEdition, ACantileverHasTheLimitsOfItsDocument) {
  NewLoaded();
  Member().BuildSupportList({0, 96, 144}, 2, Cantilevers::Last);
  Member().CreateSupportingMembers();
  Member().data.totalDeflectionLimit = 200;
  Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
  float& limit = Doc().GetDocumentSettings().cantileverLimits[DeflectionLimitRow::Total];
  for (const auto& [entered, printed] :
       {std::pair{limit, "0.40 =  L/120"}, {60, "0.80 =  L/60"}, {0, "0.48 =  L/100"}}) {
    limit = entered;
    Window().Choose(MembrixCommand::Run);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, printed, Doc().GetResults().GetText(ResultFile::CheckReport));
  }
}

TEST_F(FolveyEdition, TheSettingsButtonOpensThePageOfTheCompany) {
  bool found = false;
  Window().InDialog([&](Driver& sheet) {
    const auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
    found = dynamic_cast<WSCompanyPage*>(&pages.GetPage(pages.GetActiveIndex())) != nullptr;
    sheet.Click(IDCANCEL);
  });
  Window().Choose(MembrixCommand::SettingsButton);
  EXPECT_TRUE(found);
}

TEST_F(FolveyEdition, OnlyNewDefaultsReplaceTheLimitsOfTheMember) {
  NewLoaded();
  Input().Type(CriteriaForm::LiveLimit, "600\t");
  EditSettings(Design, [](Driver page) { page.Click(DesignSettingsForm::DeadDeflection); });
  EXPECT_EQ(Member().data.liveDeflectionLimit, 600);
  EditSettings(Defaults, [](Driver page) { page.Type(DefaultSettingsForm::FloorBeamLive, "420"); });
  EXPECT_EQ(Input().Text(CriteriaForm::LiveLimit), "420");
}

// This edition has no panels, so it has no settings for their vibration.
TEST_F(CanadianTarnfeld, TheSettingsOfferVibrationMethodsOnlyForJoists) {
  using namespace DesignSettingsForm;
  NewBeam();
  EditSettings(Design, [](Driver page) {
    EXPECT_TRUE(page.IsShown(SawnByNbc) && page.IsShown(IJoistByReport));
    EXPECT_FALSE(page.IsShown(FloorVibration) || page.IsShown(SpanAdjustment));
    page.Click(SawnByNbc);
  });
  EXPECT_EQ(Doc().GetSettings().gravity.VibrationMethodSawnLumber, 1);
}

// This firm limits the live load deflection of floors of I-joists to L/360, other editions to L/480.
TEST_F(MorvikEdition, NewJoistsHaveTheLimitsOfTheFirm) {
  NewBeam();
  EXPECT_TRUE(Member().IsJoist());
  EXPECT_EQ(Input().Text(CriteriaForm::LiveLimit), "360");
}

// New joists of this firm have a glued subfloor, which also makes joists of lumber stiffer. The report warns of it
// until the user has entered the subfloor.
TEST_F(ZelterraEdition, TheFormAsksForTheSubfloorOnLumberJoists) {
  NewLoaded();
  Input().Choose(MemberForm::Type, "Floor Joist").Choose(ProductForm::Material, "Lumber-soft");
  Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
  const auto report = [&] {
    Window().Choose(MembrixCommand::Run);
    return Doc().GetResults().GetText(ResultFile::CheckReport);
  };
  const auto ratio = [&] {
    return Doc().GetResults().member->data.product.GetDesignResults(WDesignResults::Governing)->deflection.ratio;
  };
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "ASSUMED for deflection", report());
  const float glued = ratio();
  Input().Choose(FloorPageForm::SheathingFastening, "Nailed");
  EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "ASSUMED", report());
  EXPECT_GT(ratio(), 1.1f * glued);
  Input().Choose(FloorPageForm::SheathingFastening, "Nailed and glued");
  EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "ASSUMED", report());
}

TEST_F(UlvenarEdition, APurlinIsDesignedWithoutSpacing) {
  NewLoaded();
  const auto report = [&] {
    Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
    Window().Choose(MembrixCommand::Run);
    return Doc().GetResults().GetText(ResultFile::CheckReport);
  };
  Input().Choose(MemberForm::Type, "Roof Joist");
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "[in] spacing", report());
  Input().Choose(MemberForm::Type, "Roof Purlins");
  EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "[in] spacing", report());
  EXPECT_EQ(Member().GetSpacing(), 0);
}

TEST_F(PemroseEdition, OtherBuildingsThanHousesBeginWithTheSecondMaterial) {
  NewBeam();
  EXPECT_EQ(Input().Choose(MemberForm::Type, "Floor Beam").Text(ProductForm::Material), "Lumber-soft");
  EditSettings(Defaults, [](Driver page) { page.Click(DefaultSettingsForm::NonResidential); });
  EXPECT_EQ(Input().Choose(MemberForm::Type, "Roof Beam").Text(ProductForm::Material), "Timber-soft");
  EXPECT_EQ(Input().Choose(MemberForm::Type, "Floor Joist").Text(ProductForm::Material), "Lumber-soft");
  EXPECT_FALSE(Doc().GetContent().settings.analysis.LineLoadsDesignSpanOnly);
}

// The span is 12 ft between the middles of the firm's least bearings of 3 in, though 9/16 in would bear the load.
TEST_F(PemroseEdition, TheMemberLengthIncludesTheLeastBearings) {
  NewLoaded();
  Input().Choose(MemberForm::Type, "Floor Beam");
  Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
  EXPECT_NEAR(Doc().GetResults().member->GetOverallLength(), 147, 0.01);
}

TEST_F(PemroseEdition, PanelsKeepTheirMinimumBearingAndFollowTheVibrationSetting) {
  NewLoaded();
  Input().Choose(MemberForm::Type, "Floor Panel");
  const WGravityDesignSettings& gravity = Doc().GetContent().settings.gravity;
  EditSettings(Defaults, [](Driver page) { page.Type(DefaultSettingsForm::EndBearing, "0.5"); });
  EXPECT_EQ(Member().GetMinimumBearingLength(0, gravity), 1.5f);
  EXPECT_TRUE(IsPanelWithEditionOption(Member(), gravity));
  EditSettings(Design, [](Driver page) { page.Click(DesignSettingsForm::FloorPanelVibration); });
  EXPECT_FALSE(IsPanelWithEditionOption(Member(), gravity));
}

// Allowed are four plies of 1-3/4 in, two plies of other widths below 5-1/2 in, and one ply from 5-1/2 in on.
TEST_F(CanadianPemrose, WideGlulamHasOnePly) {
  WBeam beam;
  ASSERT_TRUE(beam.SetMaterial("Glulam"));
  for (const auto& [width, most] : {std::pair{44.45f, 4}, {89.0f, 2}, {137.0f, 2}, {139.7f, 1}, {184.0f, 1}}) {
    beam.data.width = {width, width};
    EXPECT_EQ(beam.GetDefaultMaxPlies(), most) << width;
    EXPECT_FALSE(ExceedsEditionPlyLimit(most, width, beam)) << width;
    EXPECT_TRUE(ExceedsEditionPlyLimit(most + 1, width, beam)) << width;
  }
}

TEST_F(PemroseEdition, OnlyTheLineLoadsOfJoistsEndWithTheDesignSpan) {
  const auto designSpanOnly = [&] { return Doc().GetContent().settings.analysis.LineLoadsDesignSpanOnly; };
  NewBeam();
  EXPECT_TRUE(designSpanOnly());
  Input().Choose(MemberForm::Type, "Floor Beam");
  EXPECT_FALSE(designSpanOnly());
  Input().Choose(MemberForm::Type, "Roof Joist");
  EXPECT_TRUE(designSpanOnly());
  NewColumn();
  EXPECT_FALSE(designSpanOnly());
}

TEST_F(ShearWallProgram, AModelChangesNeitherPlaceNorSpansOfAMember) {
  WBeam model, beam(WPoint(100, 50), WPoint(100, 290));
  model.beam->topLateralSupport = 24;
  for (const ProgramId program : {ProgramId::Membrix, ProgramId::ShearWalls}) {
    const SetRevert running(RunningProgram, program);
    const bool inBuilding = program == ProgramId::ShearWalls;
    InitEdition(OXRCustomer::Standard, Region);
    EXPECT_EQ(GetCustomer().offersCLT, !inBuilding);
    WBeam placed = beam;
    // `true`: also copies the use of the model, and in a building its lateral supports. The spans are never copied.
    CopyPropertiesPartly(placed, model, true);
    EXPECT_EQ(placed.beam->topLateralSupport == 24, inBuilding);
    placed.BuildSupportList({0, 120, 240}, 2, Cantilevers::None);
    EXPECT_EQ(placed.GetPoint1() == beam.GetPoint1(), inBuilding);
    EXPECT_EQ(HasSameDesignInput(placed, model), inBuilding);
    EXPECT_EQ(ResultFileName(DocumentKind::Beam, ResultFile::Document, "B1", {}), inBuilding ? "B1.qzb" : "");
    WColumn braced, column;
    braced.column->widthLateralSupport = 24;
    CopyPropertiesPartly(column, braced, true);
    EXPECT_EQ(column.column->widthLateralSupport == 24, inBuilding);
  }
}

TEST_F(ShearWallProgram, HasModelsForBeamsAndColumns) {
  const SetRevert running(RunningProgram, ProgramId::ShearWalls);
  const SetRevert current(CurrentStandardBeamIndex, 1);
  WBeam glulam;
  ASSERT_TRUE(glulam.SetMaterial("Glulam") && glulam.SetSpecies("Western Species") && glulam.SetGrade("24F-V4"));
  const auto roof = MakeModel(BeamModel::Roof, &glulam);
  EXPECT_EQ(roof->data.description, "Roof Beam - Beam Model");
  EXPECT_EQ(roof->GetGrade(), glulam.GetGrade());
  EXPECT_EQ(roof->results.standardIndex, 1);
  EXPECT_EQ(MakeModel(ColumnModel::BuiltUp)->data.product.GetMaterialName(), "Built-up");
  EXPECT_EQ(MakeModel(ColumnModel::Timber)->data.product.GetMaterialName(), "Timber-soft");
}

}  // namespace
