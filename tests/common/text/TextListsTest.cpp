#include <gtest/gtest.h>

#include <algorithm>

#include "common/edition/FormTemplates.h"
#include "common/text/MessageTables.h"
#include "common/text/TextLists.h"
#include "common/units/RegionScope.h"

TEST(TextLists, ImportanceIsListedByRankAndStoredByCode) {
  const auto occupancy = GetImportanceCategories(2);
  EXPECT_EQ(occupancy[0].text, "Category 1. Essential");
  EXPECT_EQ(occupancy[0].code, 3);
  EXPECT_EQ(GetImportanceCategories(4)[0].text, "Low (low-occupancy farm, minor storage)");
  EXPECT_EQ(GetImportanceCategories(4, true)[3].text, "Post-disaster");
  EXPECT_EQ(GetImportanceCategories(1, true)[1].text, "Category II - All others ");  // stored with the blank at its end
}

TEST(TextLists, ContainCladdingsAndIrregularities) {
  EXPECT_EQ(std::ranges::count(GetCladdings(), 1, &Cladding::leastStoreys), 8);
  EXPECT_EQ(GetCladdings().size(), 26);
  EXPECT_EQ(GetCladdings()[10].text, "Masonry bottom storey, 1 face, fully clad");
  EXPECT_EQ(GetIrregularities(2010).size(), 9);
  EXPECT_EQ(GetIrregularities(2015).size(), 10);
  EXPECT_EQ(GetIrregularities(2020).size(), 11);
  EXPECT_EQ(GetIrregularities(2010)[1].clauses, "7(1)(c)\nJ-126");
}

TEST(TextLists, FindTheCodeOfAText) {
  EXPECT_EQ(FindSupportKind("bottom plate"), 2);
  EXPECT_EQ(FindSupportKind("NONE"), 5);
  EXPECT_EQ(FindSupportKind("Floor panel"), 6);
  EXPECT_EQ(FindSupportKind("Cloud"), -1);
  EXPECT_EQ(FindListCode("anchor bolt", "HAS ANCHOR BOLT"), 1);
  EXPECT_EQ(FindListCode("floor construction", "with ceiling", false), -1);
  EXPECT_EQ(GetListText("web hole shape", 14), "Oblong");
  EXPECT_EQ(GetListText("anchor bolt", 2), "");
}

TEST(TextLists, DependOnCountryAndDisplayUnits) {
  const RegionScope us(REGION::USA);
  EXPECT_EQ(GetScrewSizes(5).back(), "0.185 x 6\"");
  EXPECT_EQ(BeamFormTemplateId(), 928);
  const RegionScope canada(REGION::Canada);
  EXPECT_EQ(GetScrewSizes(5).back(), "4.7 x 152.4 mm");
  EXPECT_EQ(ColumnFormTemplateId(), 915);
}

TEST(MessageTables, ListTheTextsOfLoadProblemsAfterTheirHeading) {
  const RegionScope canada(REGION::Canada);
  EXPECT_EQ(GetLoadProblemTextIds(1u << 8, 2010), (std::vector{20879, 22076}));
  EXPECT_EQ(GetLoadProblemTextIds(1u << 8 | 1u << 17, 2015), (std::vector{20878, 20880, 20879, 21089}));
  EXPECT_TRUE(GetLoadProblemTextIds(0, 2015).empty());
  EXPECT_EQ(GetDesignProblemTextIds(2), std::vector{20957});
  EXPECT_EQ(GetConceptPromptId(ConceptPrompt::ReactionsLegend, PromptState::Creating), 910);
}
