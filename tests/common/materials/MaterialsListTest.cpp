#include <gtest/gtest.h>

#include "common/materials/MaterialsList.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"

namespace {

MaterialsListGroup Group(const char* name, Usage usage, const char* file, int plies = 1) {
  MaterialsListGroup group;
  group.name = name, group.usage = usage, group.databaseFile = file, group.plies = plies;
  group.section = 3;
  return group;
}

TEST(MaterialsList, IsPrintedFromTheInstalledMaterials) {
  const RegionScope us(REGION::USA);
  WLMaterialData catalogue;
  ASSERT_TRUE(catalogue.LoadInstalled());

  MaterialsListGroup beams = Group("Beam1", Usage::Beam, "US built-up.oxb", 2);
  for (float feet : {12.0f, 14.0f, 12.002f}) beams.members.push_back({.name = {}, .length = feet * 12});
  MaterialsListGroup joists = Group("Joist1", Usage::FloorJoist, "US lumber.oxj");
  joists.members.push_back({"Area A", 144, 10, 144, 120, 120, 17280});
  MaterialsListGroup left = Group("Post", Usage::Column, "US timber.oxc");
  left.designed = false;
  left.members.resize(3);

  const std::string list = WriteMaterialsList({joists, left, beams}, catalogue);
  for (const char* lines : {
           "MATERIALS LIST [units = feet]\n",
           "Beam1           Built-up        SS                  12  2    2      48\n"
           "                D.Fir-L         2 x 10              14  2    1      28\n"
           "                                                 Beam1 total:       76\n",
           "Joist1          Lumber-soft     Area A              12      10     120    120\n"
           "                D.Fir-L                             Trimmers:       20\n"
           "                SS                             Joist1 totals:      140    120\n",
           "Total Floor Area    =      120\n",
           "3. 3 building members have not been included",
       })
    EXPECT_NE(list.find(lines), std::string::npos) << lines << "in" << list;
  EXPECT_EQ(list.find("Post"), std::string::npos);
}

}  // namespace
