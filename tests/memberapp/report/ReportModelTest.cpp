#include <gtest/gtest.h>

#include "common/text/TextTools.h"
#include "common/units/RegionScope.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/tables/ProductTables.h"

namespace {

TEST(ReportText, NumbersKeepTheirColumn) {
  struct Case {
    double value;
    int width, precision;
    const char* text;
  };
  for (const Case& each : {Case{567.8, 4, 2, " 567"},
                           {123, 2, 0, "**"},
                           {-0.5, 6, 2, " -0.50"},
                           {0.999, 3, 2, "1.00"},
                           {-99.5, 3, 2, "-99"},
                           {-100, 3, 0, "***"},
                           {-131.99999, 6, 2, "  -132"},
                           {99.999, 5, 2, "   99"},
                           {-0.001, 5, 2, " 0.00"},
                           {1e30, 7, 0, "*******"}})
    EXPECT_EQ(FormatNumberToWidth(each.value, each.width, each.precision), each.text) << each.value;
  EXPECT_EQ(FormatMagnitudeToWidth(-250000, 6, 0), "-250e3");
  EXPECT_EQ(FormatMagnitudeToWidth(12345678, 6, 2), "1235e4");
}

TEST(ReportText, ARatioAboveOneNeverReadsAsOne) {
  const RegionScope usa(REGION::USA);
  for (const auto& [ratio, text] : {std::pair{1.0f, " 1.00"},
                                    {1.00002f, "1.00002"},
                                    {1.003f, "1.0030"},
                                    {1.005f, "1.0050"},
                                    {1.006f, " 1.01"},
                                    {NoResistance, " inf."}})
    EXPECT_EQ(FormatRatio(ratio), text);
  GetCustomer().strictRatioLimit = 1;
  EXPECT_EQ(FormatRatio(1.0003f), "100.030");
  EXPECT_EQ(FormatRatio(1.003f), "100.3");
}

TEST(ReportText, CapitalizesWordsAndNumbersNotesByLetter) {
  EXPECT_EQ(CapitalizeWords("SPRUCE-PINE-FIR NO.1/NO.2"), "Spruce-pine-fir No.1/No.2");
  EXPECT_EQ(CapitalizeWords(" pernHOLM LVL", 4), " Pernholm LVL");
  EXPECT_EQ(GetNoteMark(0) + GetNoteMark(25) + GetNoteMark(26) + GetNoteMark(52), "a z aaba");
}

TEST(ReportModel, TextIsAppendedToItsRowAndWidthsAreInCharacters) {
  ReportSection section;
  section.Write("100 %s");
  section.AddCell("½", 3);
  section.Print("|%s\n\n", "%d");
  section.Write("open");
  section.AddRule('=', 4);
  section.AddPicture();
  EXPECT_EQ(RenderText(section), "100 %s  ½|%d\n\nopen\n====\n");
}

TEST(ReportModel, AParagraphKeepsItsLinesUnlessOneIsTooLong) {
  ReportSection section;
  section.AddParagraph(" 1. Short\n    lines.\n");
  section.AddParagraph(" 2. " + std::string(70, 'x') + " goes over the edge of the page\n    and on.");
  EXPECT_EQ(RenderText(section),
            " 1. Short\n    lines.\n 2. " + std::string(70, 'x') + " goes\n    over the edge of the page and on.\n");
}

TEST(ReportModel, RecordsAreNumberedAndQuoted) {
  Report report;
  ReportSection& section = report.sections.emplace_back();
  section.RecordHeading(CsvLabel::ShearDesignResults);
  section.Record(CsvLabel::VfShearAnalysis, {" 1,2 ", "5/8\"\n", 1.0f / 3});
  section.RecordFailed(CsvLabel::PositiveBendingAnalysis, 1);
  section.RecordItem(CsvLabel::LbAt, 2, "  ");
  EXPECT_EQ(RenderText(report), "");
  EXPECT_EQ(
      RenderCsv(report),
      "Shear Design Results,0\nVf Shear Analysis,1,\"1,2\"\nVf Shear Design,2,\"5/8\"\"\"\nVf Shear Ratio,3,0.333333\n"
      "Bending (+) Analysis,4,Failed\nLb @  2,5,0\n");
}

}  // namespace
