#include <gtest/gtest.h>

#include "common/text/Spelling.h"
#include "common/units/RegionScope.h"

TEST(Spelling, IsThatOfTheCountry) {
  struct {
    const char *written, *us, *canada;
  } const cases[] = {
      {"The storey is weak. Storeys above: two-storey", "The story is weak. Stories above: two-story",
       "The storey is weak. Storeys above: two-storey"},
      {"STOREY DRIFT, story drift", "STORY DRIFT, story drift", "STOREY DRIFT, storey drift"},
      {"Center of loads, 16 in on center", "Center of loads, 16 in on center", "Centre of loads, 16 in on centre"},
      {"the history of grey centrelines é", "the history of gray centrelines é", "the history of grey centrelines é"},
  };
  for (const auto& each : cases) {
    {
      const RegionScope us(REGION::USA);
      EXPECT_EQ(SpellForCountry(each.written), each.us);
    }
    const RegionScope canada(REGION::Canada);
    EXPECT_EQ(SpellForCountry(each.written), each.canada);
  }
}
