#include <gtest/gtest.h>

#include "member/texts/LoadNames.h"

namespace {

WLoad& Add(WLoadArray& loads, const std::string& name, WMemberLoadType type = WMemberLoadType::Live) {
  WLoad& load = *loads.AddNew();
  load.SetMemberLoadType(type);
  load.SetName(name);
  return load;
}

TEST(LoadNames, AreShortAndUnique) {
  WLoadArray loads;
  Add(loads, "Load1");
  WLoad& load = Add(loads, "Load3");
  EXPECT_EQ(ValidateLoadName(loads, load, " \tCrane"), "");
  EXPECT_EQ(load.GetName(), "Crane");
  EXPECT_EQ(ValidateLoadName(loads, load, "Crane"), "") << "its own name";
  EXPECT_EQ(ValidateLoadName(loads, load, "Load1"),
            "Load  name not unique. Give this load another name, or leave the name empty.");
  EXPECT_EQ(ValidateLoadName(loads, load, "123456789012345"), "");
  EXPECT_EQ(ValidateLoadName(loads, load, "1234567890123456"), "Load  name invalid");
  EXPECT_EQ(load.GetName(), "123456789012345");
}

TEST(LoadNames, DefaultsAreTheNextFreeNumber) {
  WLoadArray loads;
  Add(loads, "Load1");
  Add(loads, "Load3");
  WLoad fresh;
  EXPECT_EQ(ValidateLoadName(loads, fresh, ""), "");
  EXPECT_EQ(fresh.GetName(), "Load4");
  EXPECT_EQ(ValidateLoadName(loads, fresh, "", {.firstNumber = 0}), "");
  EXPECT_EQ(fresh.GetName(), "Load2");
  WLoad& hole = Add(loads, "", WMemberLoadType::WebHole);
  ValidateLoadName(loads, hole, "", {.firstNumber = 0});
  EXPECT_EQ(hole.GetName(), "Web hole1");
  EXPECT_EQ(ValidateLoadName(loads, hole, "Load1"),
            "Web hole name not unique. Give this web hole another name, or leave the name empty.");
}

}  // namespace
