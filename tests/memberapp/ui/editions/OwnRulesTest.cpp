// What single editions do in their own way, from the form to the results.
#include "common/edition/Program.h"
#include "member/model/MemberProperties.h"
#include "member/model/ModelMembers.h"
#include "memberapp/choices/InputControls.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

template <OXRCustomer Edition>
struct InEdition : MembrixTest {
  InEdition() : MembrixTest(REGION::USA, Edition) {}
};
using FolveyEdition = InEdition<OXRCustomer::Folvey>;
using PemroseEdition = InEdition<OXRCustomer::Pemrose>;
using ShearWallProgram = InEdition<OXRCustomer::Standard>;

// 48 in beyond the support: L/120 is supplied, L/60 is typed, and without a limit half of the span's 200 holds.
TEST_F(FolveyEdition, ACantileverHasTheLimitsOfTheSettings) {
  NewLoaded();
  Member().BuildSupportList({0, 96, 144}, 2, Cantilevers::Last);
  Member().CreateSupportingMembers();
  Member().data.totalDeflectionLimit = 200;
  Window().Choose(MembrixCommand::Run).Run([&] { Doc().ChooseSuggestedSection(0); });
  float& limit =
      app_->GetSettings().defaults.DeflectionLimits[DeflectionLimitRow::Total][DeflectionLimitColumn::Cantilever];
  for (const auto& [entered, printed] :
       {std::pair{limit, "0.40 =  L/120"}, {60, "0.80 =  L/60"}, {0, "0.48 =  L/100"}}) {
    limit = entered;
    Window().Choose(MembrixCommand::Run);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, printed, Doc().GetResults().GetText(ResultFile::CheckReport));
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

TEST_F(ShearWallProgram, LeavesPlaceAndSpansOfAMemberToItsBuilding) {
  WBeam model, beam(WPoint(100, 50), WPoint(100, 290));
  model.beam->topLateralSupport = 24;
  for (const ProgramId program : {ProgramId::Membrix, ProgramId::ShearWalls}) {
    const SetRevert running(RunningProgram, program);
    const bool inBuilding = program == ProgramId::ShearWalls;
    WBeam placed = beam;
    CopyPropertiesPartly(placed, model, /*all=*/true);
    EXPECT_EQ(placed.beam->topLateralSupport == 24, inBuilding);
    placed.BuildSupportList({0, 120, 240}, 2, Cantilevers::None);
    EXPECT_EQ(placed.GetPoint1() == beam.GetPoint1(), inBuilding);
    EXPECT_EQ(HasSameDesignInput(placed, model), inBuilding);
    EXPECT_EQ(ResultFileName(DocumentKind::Beam, ResultFile::Document, "B1", {}), inBuilding ? "B1.qzb" : "");
    WColumn braced, column;
    braced.column->widthLateralSupport = 24;
    CopyPropertiesPartly(column, braced, /*all=*/true);
    EXPECT_EQ(column.column->widthLateralSupport == 24, inBuilding);
  }
}

TEST_F(ShearWallProgram, BeginsItsLibraryWithModels) {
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
