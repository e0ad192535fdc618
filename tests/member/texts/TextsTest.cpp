// Tests texts about members, and how typed sizes and bearing lengths are read.
#include "common/edition/EditionTable.h"
#include "member/results/WDesign.h"
#include "member/texts/MemberTexts.h"
#include "member/texts/SizeTexts.h"
#include "member/texts/SupportTexts.h"
#include "tests/member/Country.h"

namespace {

void AddLoad(WMember& member, WMemberLoadType type) {
  member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered))->SetMemberLoadType(type);
}

TEST(SizeTexts, USListsShowNominalSizesAndReadThem) {
  const Country us(REGION::USA);
  WBeam beam;
  beam.SetMaterial("Lumber-soft");
  beam.SetSpecies("D.Fir-L");
  beam.SetGrade("No.2");
  beam.SetWidth(1.5f, SizeForm::Actual);
  beam.SetDepth(9.25f, SizeForm::Actual);
  EXPECT_EQ(FormatSize(beam, SizeKind::Depth), "10");
  EXPECT_FLOAT_EQ(ParseSize(beam, SizeKind::Depth, "12").value, 11.25f);
  EXPECT_FLOAT_EQ(ParseSize(beam, SizeKind::Depth, "9.5").value, 9.5f) << "no listed size: as typed";
  EXPECT_FLOAT_EQ(ParseSize(beam, SizeKind::Depth, "(unknown)").value, 0);
  EXPECT_FALSE(ParseSize(beam, SizeKind::Depth, "deep"));
  const ChoiceList depths = SizeChoices(beam, SizeKind::Depth, true);
  EXPECT_EQ(depths.texts.front(), "(unknown)");
  EXPECT_EQ(depths.texts.at(depths.selected), "10");
  EXPECT_EQ(std::ranges::count(ListSectionTexts(beam), "2 x 10"), 1);
}

TEST(SizeTexts, CanadianListsShowMillimetres) {
  const Country canada(REGION::Canada);
  WBeam beam;
  beam.SetMaterial("Lumber-soft");
  beam.SetWidth(38, SizeForm::Actual);
  beam.SetDepth(235, SizeForm::Actual);
  EXPECT_EQ(FormatSize(beam, SizeKind::Width), "38");
  EXPECT_EQ(FormatSize(beam, SizeKind::Depth, true), "235 mm");
  EXPECT_FLOAT_EQ(ParseSize(beam, SizeKind::Depth, "235").value, 235);
}

TEST(SupportTexts, BearingLengthsAreFormattedAndParsed) {
  const Country canada(REGION::Canada);
  WSupportingMember support;
  EXPECT_EQ(GetBearingLengthText(support), "");
  EXPECT_EQ(GetBearingWidthText(support), "Same as beam");
  EXPECT_EQ(GetPointLoadBearingLengthText(support, false), "= Lb");
  EXPECT_EQ(GetLowerSupportText(support, true), "lower support = Lb");
  EXPECT_TRUE(SetBearingLengthText(support, "stud thickness"));
  EXPECT_EQ(support.support.bearingLength, BearingLength::SupportWidth);
  EXPECT_EQ(GetBearingLengthText(support), "Column width");
  EXPECT_TRUE(SetBearingLengthText(support, "89"));
  EXPECT_EQ(support.support.bearingLength, 89);
  for (const char* refused : {"eighty", "-40"}) EXPECT_FALSE(SetBearingLengthText(support, refused)) << refused;
  EXPECT_EQ(support.support.bearingLength, 89);
}

TEST(SupportTexts, OfferTheWidthsOfTheSupportingMaterial) {
  const Country us(REGION::USA);
  const WBeam beam;
  WSupportingMember support;
  support.SetSupportType(SupportType::Wall);
  support.SetMaterial("Lumber-soft");
  support.SetSpecies("D.Fir-L");
  support.SetGrade("Stud");
  const std::vector<float> widths = GetBearingWidthChoices(support, SupportPlace::Exterior, beam);
  EXPECT_EQ(std::ranges::count(widths, 5.5f), 1);
  EXPECT_TRUE(std::ranges::is_sorted(widths));
  EXPECT_EQ(GetMaterialNames(SupportType::Connection).size(), 0u);
  EXPECT_EQ(GetMaterialNames(SupportType::SillPlate), std::vector<std::string>{"Sill plate"});

  WSupportingMember panel;
  panel.SetSupportType(SupportType::FloorPanel);
  panel.SetDefaultMaterial(DatabaseType::Slab);
  ASSERT_TRUE(panel.GetGrade());
  EXPECT_TRUE(GetBearingWidthChoices(panel, SupportPlace::Exterior, beam).empty());
}

TEST(SupportTexts, HeadersOfAHangerAreBeamsAndJoists) {
  const Country us(REGION::USA);
  const auto hasJoists = [] {
    return std::ranges::any_of(GetMaterialNames(SupportType::TableHanger),
                               [](const std::string& name) { return name.ends_with(" Joist"); });
  };
  EXPECT_TRUE(hasJoists());
  InitEdition(OXRCustomer::Ostrevin, REGION::USA);
  EXPECT_FALSE(hasJoists());
  EXPECT_FALSE(GetMaterialNames(SupportType::TableHanger).empty());
}

TEST(MemberTexts, LegendNamesTheLoadsThatAct) {
  {
    const Country canada(REGION::Canada);
    WBeam beam;
    EXPECT_EQ(GetLoadTypesLegend(beam), " Load Types:");
    for (auto type : {WMemberLoadType::Dead, WMemberLoadType::Wind, WMemberLoadType::Snow, WMemberLoadType::Live})
      AddLoad(beam, type);
    EXPECT_EQ(GetLoadTypesLegend(beam), " Load Types:  D=dead  W=wind  S=snow\n              L=live(use,occupancy)\n");
    AddLoad(beam, WMemberLoadType::ConcentratedLive);
    EXPECT_TRUE(GetLoadTypesLegend(beam).ends_with("  Lc=live(concentrated)\n"));
  }
  const Country us(REGION::USA);
  EXPECT_EQ(GetLoadTypesLegend(WBeam()), " Load Types:\n");
}

TEST(MemberTexts, EqualSupportsAreListedTogether) {
  const Country us(REGION::USA);
  WBeam beam;
  beam.BuildSupportList({0, 120, 240}, 2, Cantilevers::None);
  beam.CreateSupportingMembers();
  EXPECT_EQ(DescribeSupports(beam, true).text, "Supports: All - Non-wood");
  beam.GetSupportAt(1)->SetSupportType(SupportType::Hanger);
  EXPECT_EQ(DescribeSupports(beam, true).text, "Supports: 1,3 - Non-wood; 2 - Hanger;");
  WSupportingMember& hung = *beam.GetSupportAt(0);
  hung.SetSupportType(SupportType::TableHanger);
  hung.support.hanger.model = "LX28";
  hung.support.hanger.fasteners = "10-16d";
  for (const bool longForm : {false, true})
    EXPECT_EQ(DescribeSupports(beam, longForm).lines.at(0), "LX28 Hanger, 10-16d");
  beam.SetEndNotches(1, 2, NotchedEnds::Both, NotchKind::Bottom);
  EXPECT_EQ(DescribeNotches(beam).text, "Notches: 1,3 - bottom (depth = 1\",  length = 2\");");
  beam.SetEndNotches(1, 2, NotchedEnds::Last, NotchKind::Bottom);
  beam.beam->cantilevers = Cantilevers::First;
  EXPECT_EQ(DescribeNotches(beam).text, "Notches: 2 - bottom (depth = 1\",  length = 2\");")
      << "a free end is no support";
}

TEST(MemberTexts, BearingLengthOfAColumnNamesItsSide) {
  const Country us(REGION::USA);
  WColumn column;
  column.BuildSupportList({0, 96}, 1, Cantilevers::None);
  column.CreateSupportingMembers();
  WSupportingMember& base = *column.GetSupportAt(0);
  base.SetSupportType(SupportType::Beam);
  for (const LoadedFace face : {LoadedFace::Width, LoadedFace::Depth}) {
    column.column->loadedFace = face;
    base.SetBearingLength(BearingLength::SupportWidth);
    EXPECT_TRUE(DescribeSupports(column, true).text.ends_with("; Bearing length = column width (b)"));
    base.SetBearingLength(BearingLength::SupportDepth);
    EXPECT_TRUE(DescribeSupports(column, true).text.ends_with("; Bearing length = column depth (d)"));
  }
}

TEST(MemberTexts, EachCandidateHasASummaryLine) {
  const Country us(REGION::USA);
  WBeam beam;
  beam.SetMaterial("Lumber-soft");
  beam.SetSpecies("D.Fir-L");
  beam.SetGrade("No.2");
  beam.SetWidth(1.5f, SizeForm::Actual);
  beam.SetDepth(9.25f, SizeForm::Actual);
  beam.BuildSupportList({0, 120}, 1, Cantilevers::None);
  WProduct& candidate = beam.AddCandidate(beam.data.product);
  candidate.plies = 2;
  MemberDesignData& found =
      candidate.designs.emplace_back().results.emplace_back(WDesignResults{WDesignResults::Governing, {}}).data;
  found.shear.ratio = 0.5f;
  found.bending.sign[0].ratio = 0.75f;
  found.deflection.worst[LiveDeflection].ratio = 0.4f;
  found.deflection.worst[TotalDeflection].ratio = 0.6f;
  found.bearing.supports.resize(2);
  found.bearing.supports[0].requiredLength = found.bearing.supports[1].requiredLength = 1.5f;
  BuildProductSummaries(beam);
  EXPECT_EQ(beam.results.summaryLines,
            std::vector<std::string>{"2-ply 2x10 (3.0 x 9.25): Shear 50%, Bending 75%, Live Deflection 40%, Total "
                                     "Deflection 60%, Min. Bearing 1.5"});
  ASSERT_EQ(beam.results.tableLines.size(), 2u);
  EXPECT_EQ(beam.results.tableLines[1], "2- 2x10:  50%      75%      40%       60%     1.5");

  struct Case {
    Cantilevers cantilevers;
    std::vector<float> needed;
    const char* told;
  };
  for (const Case& c : {Case{Cantilevers::None, {1, 2, 3.5f, 1.5f}, "Min. End Bearing 1.5, Min. Int. Bearing 3.5"},
                        Case{Cantilevers::First, {0, 1, 2, 1.5f}, "Min. End Bearing 1.5, Min. Int. Bearing 2.0"},
                        Case{Cantilevers::Both, {0, 1, 2, 0}, "Min. End Bearing -, Min. Int. Bearing 2.0"}}) {
    beam.BuildSupportList({0, 120, 240, 360}, 3, c.cantilevers);
    auto& supports = beam.results.candidates.front().designs.front().results.front().data.bearing.supports;
    supports.resize(c.needed.size());
    for (size_t i = 0; i < c.needed.size(); ++i) supports[i].requiredLength = c.needed[i];
    BuildProductSummaries(beam);
    EXPECT_TRUE(beam.results.summaryLines.front().ends_with(c.told)) << beam.results.summaryLines.front();
  }
}

TEST(MemberTexts, PanelWidthIsThatOfTheDesignStrip) {
  const Country us(REGION::USA);
  WBeam panel;
  panel.data.databaseType = DatabaseType::Slab;
  panel.SetUsage(Usage::FloorPanel);
  panel.SetMaterial("CLT");
  panel.SetSpecies("S-P-F");
  panel.SetGrade("E1");
  panel.BuildSupportList({0, 120}, 1, Cantilevers::None);
  panel.SetWidth(12, SizeForm::Nominal);
  panel.SetDepth(panel.GetWidthRecord()->sections.front().d, SizeForm::Actual);
  panel.AddCandidate(panel.data.product);
  BuildProductSummaries(panel);
  ASSERT_EQ(panel.results.summaryLines.size(), 1u);
  EXPECT_NE(panel.results.summaryLines.front().find("(12.0 x 4.13)"), std::string::npos)
      << panel.results.summaryLines.front();
}

}  // namespace
