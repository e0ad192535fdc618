#include <gtest/gtest.h>

#include "common/base/SetRevert.h"
#include "common/documents/FrameTitles.h"
#include "common/documents/ResultFiles.h"
#include "common/edition/EditionRules.h"
#include "common/edition/Spacings.h"
#include "common/loads/LoadTexts.h"
#include "common/settings/FormatSettings.h"
#include "common/text/ChoiceList.h"
#include "common/text/CodeTexts.h"
#include "common/text/TextTools.h"
#include "common/units/RegionScope.h"

TEST(CodeTexts, ClauseNumbersAreThoseOfTheEditionOfO86) {
  struct {
    const char* text;
    int year;
    const char* renumbered;
  } const cases[] = {
      {"10.5.3", 2009, "10.5.3"},
      {"10.5.3", 2014, "12.5.3"},
      {"10.7.2.3", 2019, "12.7.3.3"},
      {"5.5.9", 2019, "6.5.8"},
      {"10.2.1.4", 2014, "12.2.1.5"},
      {"10.2.1.4", 2019, "12.2.1.6"},
      {"O86 5.5.6.2.2 or 6.5.8.2: Cc > 50", 2014, "O86 6.5.6.2.2 or 7.5.8.2: Cc > 50"},
      {"Table 10.2.2.3.4B, 10.4.4.6.", 2019, "Table 12.3, 12.4.4.6.1."},
      {"Vr = %10.2f kN at 110.5 mm, factor 10.", 2019, "Vr = %10.2f kN at 110.5 mm, factor 10."},
  };
  for (const auto& c : cases) EXPECT_EQ(RenumberClauses(c.text, c.year), c.renumbered) << c.text;
  EXPECT_EQ(GetAsceEditionText("ASCE 7-16 2.4", 2022), "ASCE 7-22 2.4");
}

TEST(TextTools, FormatDatesAndNames) {
  std::tm time{};
  time.tm_year = 126, time.tm_mon = 11, time.tm_mday = 16, time.tm_hour = 16, time.tm_min = 7, time.tm_wday = 3;
  EXPECT_EQ(FormatDateStamp("day month,year hour:minute", time), "16 Dec,2026 16:07");
  EXPECT_EQ(FormatDateStamp("date", time), "Wed");
  EXPECT_TRUE(EqualIgnoringChars("Redwood (o.g.)", "redwood og", " .,-/()", true));
}

TEST(LoadTexts, TypeNamesIncludeHowTheMemberUsesTheLoad) {
  RegionScope canada(REGION::Canada);
  EXPECT_EQ(GetLoadTypeName(WMemberLoadType::Live, {.exterior = true}), "Live ext");
  EXPECT_EQ(GetLoadTypeName(WMemberLoadType::Live, {.plain = true, .exterior = true}), "Live");
  EXPECT_EQ(GetLoadTypeName(WMemberLoadType::StorageLiveCanada, {.exterior = true, .storageKind = 0}),
            "Live ext(stor.)");
  EXPECT_EQ(GetLoadTypeName(WMemberLoadType::SoilDead), "Dead (soil)");
  RegionScope usa(REGION::USA);
  EXPECT_EQ(GetLoadTypeName(WMemberLoadType::RoofLive), "Roof live");
  EXPECT_EQ(GetLoadTypeName(WMemberLoadType::StorageLiveUS), "Live storage");
  EXPECT_EQ(GetDistributionName(WLoadShape::PartialLine), "Partial UDL");
}

TEST(ResultFiles, HaveNamesByDocumentKind) {
  EXPECT_EQ(DocumentKindFromExtension("a.qzbc"), DocumentKind::Beam);
  EXPECT_EQ(DocumentKindFromExtension("a.qb"), DocumentKind::None);
  EXPECT_EQ(DocumentKindFromExtension("a.QDM"), DocumentKind::Concept);
  EXPECT_EQ(DocumentKindFromExtension(".qzb"), DocumentKind::None);
  EXPECT_EQ(ResultIndexFromExtension("a.qz"), ResultFile::FirstVersionDocument);
  EXPECT_EQ(ResultIndexFromExtension("a.qcg"), ResultFile::DiagramData);
  EXPECT_EQ(ResultIndexFromExtension("a.txt"), ResultFile::None);

  const OutputPlace beside{.besideDocument = true};
  EXPECT_EQ(ResultFileName(DocumentKind::Beam, ResultFile::DesignReport, "/jobs/v1.2/Beam.qzb", beside),
            "/jobs/v1.2/Beam.qbd");
  EXPECT_EQ(ResultFileName(DocumentKind::Concept, ResultFile::VibrationLog, "/jobs/a.qza", beside), "");
}

TEST(FrameTitles, NameTheDocumentAndTheView) {
  EXPECT_EQ(MakeFrameTitle("C:\\Jobs\\Beam1.qzb:2", {.view = 15}), "Beam1.qzb: Analysis Results");
  EXPECT_EQ(MakeFrameTitle("a.qzb", {.view = 11, .document = DocumentKind::Beam, .member = 7, .subView = 2}),
            "a.qzb: Joist Web holes");
  EXPECT_EQ(MakeFrameTitle("a.qzb", {.view = 99}), "a.qzb");
}

TEST(FormatSettings, FormatSizesAndDistancesSeparately) {
  RegionScope usa(REGION::USA);
  WFormatSettings settings;
  settings.UnitSystem = Imperial;
  settings.LengthUnits = Scale::Inch;
  settings.Apply();
  const NumberFormats before = Formats;
  {
    SetRevert sizes(Formats, settings.GetFormats(Quantity::ShortLength));
    EXPECT_EQ(FormatLength(66.5f, {.label = true}), "66-1/2\"");
  }
  SetRevert distances(Formats, settings.GetFormats(Quantity::Length));
  EXPECT_EQ(FormatLength(66.5f, {.label = true}), "5'-6.5\"");
  EXPECT_EQ(before.LengthScale, Formats.LengthScale);

  settings.DistanceFormat = FRACTION_FORMAT::Fractions;
  settings.Apply();
  EXPECT_EQ(FormatLength(66.6f), "5' 6-1/2");
  EXPECT_EQ(FormatLength(5.125f, {.length = Scale::Inch}), "5-1/8");  // sizes aren't rounded to half inches

  settings.LengthUnits = Scale::Foot;  // profiles may contain this unit; it must not give 5-1/2'
  settings.Apply();
  EXPECT_EQ(FormatLength(63, {.label = true}), "5.25'");
}

TEST(Spacings, StandardSpacingsDependOnTheUnitSystem) {
  RegionScope canada(REGION::Canada);
  EXPECT_FLOAT_EQ(SnapSpacing(406.4f, Metric), 400);
  EXPECT_FLOAT_EQ(SnapSpacing(450, Metric), 450);
  EXPECT_FLOAT_EQ(SnapSpacing(400, Imperial), 406.4f);
  EXPECT_FLOAT_EQ(GetDefaultSpacing(Usage::FloorJoist, MaterialType::Sawn), 400);
  EXPECT_FLOAT_EQ(GetDefaultSpacing(Usage::FloorJoist, MaterialType::IJoist), 406.4f);
  EXPECT_EQ(SpacingChoices(MaterialType::Sawn).texts, (std::vector<std::string>{"300", "400", "488", "600"}));
  EXPECT_EQ(FireRatingChoices(75), (ChoiceList{{"45 min", "1 h", "1.5 h", "2 h"}, 1}));
  EXPECT_EQ(FireRatingChoices(120, true), (ChoiceList{{"45 min", "1 h", "1.5 h"}, -1}));
  DisplayUnitSystem = Imperial;
  EXPECT_FLOAT_EQ(GetDefaultSpacing(Usage::FloorJoist, MaterialType::Sawn), 406.4f);
  for (const UNITS style : {1, 12}) {  // spacings stay in inches even if distances are in feet
    const SetRevert distances(Formats.ImperialLengthStyle, style);
    EXPECT_EQ(SpacingChoices(MaterialType::Sawn).texts, (std::vector<std::string>{"12", "16", "19.2", "24"}));
  }

  RegionScope usa(REGION::USA);
  EXPECT_FLOAT_EQ(SnapSpacing(16, Metric), 16);
  EXPECT_FLOAT_EQ(GetDefaultSpacing(Usage::WallStud, MaterialType::Sawn), 24);
  EXPECT_EQ(FireRatingChoices(45, true), (ChoiceList{{"1 h", "1.5 h", "2 h"}, 0}));
}

TEST(EditionRules, OfTheStandardEditionInBothCountries) {
  DBMaterial glulam;
  glulam.materialType = MaterialType::Glulam;
  RegionScope canada(REGION::Canada);
  EXPECT_FALSE(MaterialAllowsFireDesign(MaterialType::Sawn));
  EXPECT_TRUE(MaterialAllowsFireDesign(MaterialType::Glulam));
  EXPECT_FALSE(HasWeakAxisProperties(&glulam));
  EXPECT_FALSE(IsPemroseLamMaterial(&glulam, false));
  glulam.productCode = ProductCode::PemroseGlulamWeakAxis;
  EXPECT_TRUE(HasWeakAxisProperties(&glulam));
  EXPECT_TRUE(IsPemroseLamMaterial(&glulam, false));
  EXPECT_FALSE(IsPemroseLamMaterial(&glulam, true));
  RegionScope usa(REGION::USA);
  EXPECT_TRUE(MaterialAllowsFireDesign(MaterialType::Sawn));
  EXPECT_FALSE(MaterialAllowsFireDesign(MaterialType::IJoist));
}

TEST(ChoiceList, MarksTheSelectedLine) {
  RegionScope usa(REGION::USA);
  Formats.ZeroTextId = 11071;
  EXPECT_EQ(IntegerRangeChoices(0, 2, 6, 4, false), (ChoiceList{{"None", "2", "4", "6"}, 2}));
  EXPECT_EQ(IntegerRangeChoices(2, 1, 4, 0, true), (ChoiceList{{"None", "2", "3", "4"}, 0}));
  EXPECT_EQ(NumberRangeChoices(0.1f, 0.1f, 0.3f, 0.2f, false), (ChoiceList{{"0.1", "0.2", "0.3"}, 1}));
  const std::string names[] = {"", "1/4", "3/8"};
  const float sizes[] = {0, 6.35f, 9.525f};
  EXPECT_EQ(NamedChoices(names, sizes, 9.525f), (ChoiceList{{"None", "1/4", "3/8"}, 2}));
  const float lengths[] = {0, 0.5f, 0.75f};
  const NumberStyle style{
      .length = 1, .precision = 2, .fractions = FRACTION_FORMAT::Fractions, .denominator = 16, .label = true};
  EXPECT_EQ(LengthChoices(lengths, 0.74f, style), (ChoiceList{{"None", "1/2\"", "3/4\""}, 2}));
}
