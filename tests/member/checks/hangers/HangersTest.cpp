#include "common/errors/ErrorCodes.h"
#include "member/checks/hangers/HangerCheck.h"
#include "tests/member/design/CanadianDesign.h"
#include "tests/member/design/DesignFixture.h"
#include "tests/member/design/TestedMember.h"

namespace {

class Hangers : public TQRDesign {
 protected:
  // A catalogue of two hangers for joists of 1.5 by 9.25 in.
  class Shelf : public HangerCatalogue {
   public:
    std::vector<Hanger> Find(const HangerRequest& request) const override {
      if (request.depth != 9.25f) return {};
      Hanger light{.model = "Light",
                   .details = {},
                   .download = 1000,
                   .largestDownload = 1200,
                   .uplift = 400,
                   .bearingLength = 1.75f,
                   .nails = {{HangerNails::Face, 10, "16d"}, {HangerNails::Top, 4, "10d"}}};
      Hanger heavy = light;
      heavy.model = "Heavy";
      heavy.download = 2500;
      heavy.largestDownload = 3000;
      heavy.needsBackBlock = true;
      return {light, heavy};
    }
  } shelf_;

  bool Select(float load, float duration = 1) {
    SetSection(1.5f, 9.25f);
    LoadSimpleBeam(120, load);  // each end carries the load on 60 in
    analysis_.combinationCount = 2;
    analysis_.results[1].durationFactor = duration;
    for (DesignSupport& support : run_.member.supports) {
      support.bearing.type = SupportType::TableHanger;
      support.bearing.hangerChoice.model = chosen_;
    }
    return SelectEndHangers(run_, candidate_, shelf_, results_);
  }
  const BearingResults::Support& First() const { return results_.bearing.supports[0]; }
  std::string chosen_;
};

TEST_F(Hangers, TheFirstHangerThatCarriesTheReactionIsChosen) {
  EXPECT_TRUE(Select(1000 / 60.0f));
  EXPECT_EQ(First().hanger, "Light");
  EXPECT_EQ(First().hangerNails, "F 10-16d, T 4-10d");
  EXPECT_FLOAT_EQ(First().length, 1.75f);
  EXPECT_TRUE(Select(20));
  EXPECT_EQ(First().hanger, "Heavy");
  EXPECT_EQ(First().hangerNails, "F 10-16d, T 4-10d, w/ backer block");
  EXPECT_FLOAT_EQ(First().ratio, 1200.0f / 2500);
}

TEST_F(Hangers, ShortLoadsRaiseTheResistanceUpToThatOfTheSteel) {
  EXPECT_TRUE(Select(1150 / 60.0f, 1.15f));
  EXPECT_EQ(First().hanger, "Light");
  EXPECT_TRUE(Select(1250 / 60.0f, 1.6f));
  EXPECT_EQ(First().hanger, "Heavy");
}

// An allowable load of 1000 lb corresponds to 1728 lb under factored floor loads. The steel fails at 1800 lb.
TEST_F(Hangers, FactoredLoadsAreComparedWithNominalResistances) {
  run_.gravity.Procedure = DesignProcedure::LRFD;
  EXPECT_TRUE(Select(1700 / 60.0f, 0.8f));
  EXPECT_EQ(First().hanger, "Light");
  EXPECT_NEAR(First().capacity, 1728, 1);
  EXPECT_TRUE(Select(1750 / 60.0f, 0.8f));
  EXPECT_EQ(First().hanger, "Heavy");
}

TEST_F(Hangers, OnlyTheHangerThatTheUserChoseIsChecked) {
  chosen_ = "Light";
  EXPECT_FALSE(Select(20));
  EXPECT_EQ(First().hanger, "Light");
  EXPECT_FLOAT_EQ(First().ratio, 1.2f);
  chosen_ = "Discontinued";
  EXPECT_TRUE(Select(20));
  EXPECT_EQ(First().hanger, "Heavy");
}

TEST_F(Hangers, SeatIsLongEnoughForTheMember) {
  Select(5);
  results_.bearing.supports[0].requiredLength = 2;
  EXPECT_FALSE(SelectEndHangers(run_, candidate_, shelf_, results_));
  EXPECT_FLOAT_EQ(First().ratio, 2 / 1.75f);
}

TEST_F(Hangers, AreCheckedForUplift) {
  EXPECT_FALSE(Select(-10, 1.6f));
  EXPECT_FLOAT_EQ(First().upliftRatio, 600.0f / 400);
  EXPECT_FALSE(results_.bearing.upliftPassed);
  EXPECT_TRUE(Select(-5, 1.6f));
}

// The listed 400 lb are for a load duration factor of 1.6. In LRFD, 250 lb x 3.32 x 0.65 = 539.5 lb resist wind.
TEST_F(Hangers, UpliftInStrengthDesign) {
  run_.gravity.Procedure = DesignProcedure::LRFD;
  EXPECT_TRUE(Select(-530 / 60.0f));
  EXPECT_NEAR(First().upliftRatio, 530 / 539.5f, 0.002f);
  EXPECT_FALSE(Select(-550 / 60.0f));
}

TEST_F(Hangers, ReportsThatNoHangerWasFound) {
  Select(5);
  EXPECT_FALSE(First().lacksHanger);
  SetSection(1.5f, 11.25f);
  EXPECT_TRUE(SelectEndHangers(run_, candidate_, shelf_, results_));
  EXPECT_EQ(First().hanger, "");
  EXPECT_TRUE(First().lacksHanger);
  EXPECT_EQ(results_.FindMessage(ErrorCode::NoHangerFits),
            "No listed hanger fits at support 1. You must verify the hanger there.");
}

TEST_F(Hangers, ResistLessInLightOrWetWood) {
  Select(5);
  const auto download = [&](float joist, float header) {
    candidate_.species.G = joist;
    run_.member.supports[0].bearing.headerGravity = header;
    return FindFittingHangers(run_.member, candidate_, 0, GetHangerCatalogue()).at(0).download;
  };
  EXPECT_FLOAT_EQ(download(0.5f, 0), 1300);
  EXPECT_FLOAT_EQ(download(0.43f, 0.5f), 1300 * 0.86f);
  EXPECT_FLOAT_EQ(download(0.5f, 0.35f), 1300 * 0.86f * 0.35f / 0.42f);
  EXPECT_FLOAT_EQ(download(0, 0.42f), 1300 * 0.86f) << "only the header is known";
  // The laminations of glulam may be lighter than the species that it is named after.
  candidate_.material.materialType = MaterialType::Glulam;
  candidate_.grade.SGTop = 0.42f;
  EXPECT_FLOAT_EQ(download(0.5f, 0.5f), 1300 * 0.86f);
  candidate_.grade.SGTop = 0.5f, candidate_.grade.SGSide = 0.43f;  // hem-fir laminations inside, Douglas fir outside
  EXPECT_FLOAT_EQ(download(0.5f, 0.5f), 1300 * 0.86f);
  candidate_.material.materialType = MaterialType::Sawn;
  run_.member.service.dryService = false;
  EXPECT_FLOAT_EQ(download(0.5f, 0.5f), 1300 * 0.7f);
}

// A joist 9.25 in deep with a notch of 2 in hangs by the remaining 7.25 in.
TEST_F(Hangers, AreChosenForTheDepthThatANotchLeaves) {
  Select(5);
  run_.member.supports[0].notch = {.face = NotchKind::Bottom, .depth = 2, .length = 2};
  EXPECT_EQ(FindFittingHangers(run_.member, candidate_, 0, GetHangerCatalogue()).at(0).model, "Generic face 2x8");
  run_.member.supports[0].notch.depth = 1;
  EXPECT_TRUE(FindFittingHangers(run_.member, candidate_, 0, GetHangerCatalogue()).empty());
}

// Nails need a header of ten diameters for their full capacity: 1.62 in for 16d.
TEST_F(Hangers, ResistLessOnThinHeaders) {
  const auto download = [](float header) {
    return GetHangerCatalogue().Find({.width = 3, .depth = 9.25f, .headerWidth = header}).at(0).download;
  };
  EXPECT_FLOAT_EQ(download(0), 1690);
  EXPECT_FLOAT_EQ(download(3), 1690);
  EXPECT_FLOAT_EQ(download(1.5f), 1690 * 1.5f / 1.62f);
  EXPECT_FLOAT_EQ(download(0.95f), 0);  // the header is thinner than six nail diameters

  // The flanges of a top-flange hanger rest on the header, and the nails in the face of the header resist uplift.
  const HangerRequest joist{.material = MaterialType::IJoist,
                            .width = 2.5f,
                            .depth = 9.5f,
                            .headerWidth = 1.25f,
                            .style = HangerStyle::TopFlange};
  const Hanger flange = GetHangerCatalogue().Find(joist).at(0);
  EXPECT_FLOAT_EQ(flange.download, 1300);
  EXPECT_FLOAT_EQ(flange.uplift, 100 * 1.25f / 1.48f);
}

// The listed hanger has 4 nails in the top of the header and 2 in its face. A nailer on a steel beam takes only the 4.
TEST_F(Hangers, HaveNoFaceNailsOnANailer) {
  HangerRequest joist{.material = MaterialType::IJoist, .width = 2.5f, .depth = 9.5f, .style = HangerStyle::TopFlange};
  EXPECT_EQ(GetHangerCatalogue().Find(joist).at(0).DescribeNails(), "F 2-10d, T 4-10d");
  joist.nailer = true;
  const Hanger onNailer = GetHangerCatalogue().Find(joist).at(0);
  EXPECT_EQ(onNailer.DescribeNails(), "T 4-10d");
  EXPECT_FLOAT_EQ(onNailer.download, 1300 * 4 / 6.0f);
  EXPECT_FLOAT_EQ(onNailer.uplift, 0);
}

TEST_F(Hangers, NeedABackerBlockOnAnIJoist) {
  Select(5);
  DesignBearing& bearing = run_.member.supports[0].bearing;
  const auto nails = [&] {
    return FindFittingHangers(run_.member, candidate_, 0, GetHangerCatalogue())[0].DescribeNails();
  };
  EXPECT_EQ(nails(), "F 8-10d, S 4-10d");
  bearing.headerIsIJoist = true;
  EXPECT_EQ(nails(), "F 8-10d, S 4-10d, w/ backer block");
  EXPECT_FLOAT_EQ(GetNailedGravity(MaterialType::IJoist, nullptr, nullptr), 0.42f);
}

TEST_F(Hangers, TheInstalledTableIsRead) {
  const HangerCatalogue& table = GetHangerCatalogue();
  const std::vector<Hanger> solid = table.Find({.width = 1.5f, .depth = 9.25f});
  ASSERT_FALSE(solid.empty());
  EXPECT_FLOAT_EQ(solid[0].download, 1300);
  EXPECT_FALSE(table.Find({.material = MaterialType::IJoist, .width = 2.5f, .depth = 11.875f}).empty());
  EXPECT_TRUE(table.Find({.width = 8, .depth = 30}).empty());
  EXPECT_TRUE(ReadHangerTable("no such file")->Find({.width = 1.5f, .depth = 9.25f}).empty());
}

// Dead load alone has a load duration factor of 0.65. Short loads don't raise the listed capacity.
TEST_F(CanadianDesign, HangersCarryLessUnderLastingLoads) {
  struct Shelf : HangerCatalogue {
    std::vector<Hanger> Find(const HangerRequest&) const override {
      return {{.model = "Only", .details = {}, .download = 5000, .bearingLength = 45}};
    }
  };
  Analyse({3000}, {Uniform(1)});
  for (DesignSupport& support : run_.member.supports) support.bearing.type = SupportType::TableHanger;
  EXPECT_TRUE(SelectEndHangers(run_, candidate_, Shelf(), results_));
  EXPECT_NEAR(results_.bearing.supports[0].ratio, 1.4f * 1500 / (0.65f * 5000), 0.001f);
}

using enum WMemberLoadType;
using HungInTheUS = TestedInTheUS;

TEST_F(HungInTheUS, NoHangerIsNamedWhereNoneFits) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 11.5f, 15.5f), 120);
  Line(beam, Dead, 20);
  beam.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
  EXPECT_GT(Design(beam).bearing.supports[0].requiredLength, 0);
  EXPECT_TRUE(Logged("No listed hanger fits at support 1"));
  EXPECT_EQ(beam.GetSupportAt(0)->support.type, SupportType::Hanger);
}

// The search looks for a hanger for each section. If the table has none for the lightest section, the
// hangers of the others still have to be checked.
TEST_F(HungInTheUS, ASearchStillChecksHangersIfTheLightestSectionHasNone) {
  WBeam beam = BracedBeam(Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", 11.5f, 15.5f), 120);
  beam.data.depth = {};
  Line(beam, Dead, 20);
  beam.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
  Design(beam);
  EXPECT_TRUE(Logged("No listed hanger fits at support 1"));
  EXPECT_EQ(beam.GetSupportAt(0)->support.type, SupportType::TableHanger);
}

}  // namespace
