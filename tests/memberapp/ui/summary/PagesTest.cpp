#include <gtest/gtest.h>

#include "common/ui/PageHeader.h"
#include "common/ui/pages/PageStrips.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/summary/SummaryPanels.h"

namespace {

using Pages = std::vector<StripPage>;

TEST(SummaryPages, APanelStaysWholeUnlessThatLeavesALargeGap) {
  const auto panels = [](double first) {
    return std::vector<PageStrip>{
        {.height = first, .opensPanel = true}, {.height = 20, .opensPanel = true}, {.height = 20}, {.height = 20}};
  };
  EXPECT_EQ(CutIntoPages(panels(40), 100, 100), (Pages{{0, 1, 2, 3}}));
  EXPECT_EQ(CutIntoPages(panels(50), 100, 100), (Pages{{0, 1, 2}, {3}}));
  EXPECT_EQ(CutIntoPages(panels(70), 100, 100), (Pages{{0}, {1, 2, 3}}));
  EXPECT_EQ(CutIntoPages(panels(500), 100, 100), (Pages{{0}, {1, 2, 3}}));
}

TEST(SummaryPages, AHeadingStaysWithItsFirstRowAndIsRepeated) {
  const PageStrip row{.height = 40, .headings = {1}};
  EXPECT_EQ(CutIntoPages({{.height = 60}, {.height = 10, .keptWithNext = true}, row, row, row}, 100, 100),
            (Pages{{0}, {1, 2, 3}, {1, 4}}));
}

TEST(SummaryPages, ALogoKeepsItsProportions) {
  EXPECT_EQ(FitRect({200, 100}, {10, 10, 110, 110}), CRect(10, 10, 110, 60));
  EXPECT_EQ(FitRect({200, 100}, {0, 0, 300, 100}), CRect(0, 0, 200, 100));
}

TEST(FastenerSchedule, OverlappingRegionsTakeNoFastenersAway) {
  FasteningResults fastening;
  fastening.base = {.rows = 2, .spacing = 12};
  EXPECT_EQ(CountBaseFasteners(fastening, 144, false), 24);
  EXPECT_EQ(CountBaseFasteners(fastening, 144, true), 36);
  // The two regions have their own fasteners. The base fasteners remain from 0 to 48 in and from 88 to 144 in, which
  // are 4 and 5 spacings of 12 in. In 2 rows, this makes 18.
  fastening.regions = {{.centre = 69, .width = 30, .spacing = 4}, {.centre = 63, .width = 30, .spacing = 4}};
  EXPECT_EQ(CountBaseFasteners(fastening, 144, false), 18);
  fastening.base.spacing = 0;
  EXPECT_EQ(CountBaseFasteners(fastening, 144, false), 0);
}

}  // namespace
