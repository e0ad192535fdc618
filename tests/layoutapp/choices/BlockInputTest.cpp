// Tests how the user enters the size of a block, without opening a window.
#include <gtest/gtest.h>

#include "common/units/QuantityText.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/document/NewBuilding.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

class BlockSizes : public testing::TestWithParam<REGION> {
 protected:
  static float Feet(float length) { return ToInternalLength(length, Imperial, Scale::Foot); }
  void Draw(const WPoint& low, const WPoint& high) {
    WStructure& structure = content_.structure;
    ASSERT_TRUE(structure.blocks.AddNewBlock({Feet(low.x), Feet(low.y)}, {Feet(high.x), Feet(high.y)},
                                             structure.storeys, 1, {}));
  }
  Refusal Type(int block, int control, float feet) {
    return ApplyOutline(input_, block, {.control = control, .text = FormatLength(Feet(feet), {})});
  }

  const TolvaneTexts texts_;
  const Country country_{GetParam()};
  LayoutContent content_;
  LayoutSettings settings_;
  LayoutEditor editor_{content_};
  LayoutInput input_{editor_, settings_, GetLayoutFeatures()};
};
INSTANTIATE_TEST_SUITE_P(Countries, BlockSizes, testing::Values(REGION::USA, REGION::Canada));

// A garage touches each side of the house once. Wherever it stands, a new size moves the side that touches nothing.
TEST_P(BlockSizes, LeaveTheSideInPlaceThatTouchesTheHouse) {
  struct Case {
    const char* about;
    WPoint low, high;  // the garage; the house reaches from 0, 0 to 40, 24
    int control;
  };
  constexpr int Width = BlockForm::WidthX, Depth = BlockForm::DepthY;
  for (const Case& each : {Case{"north", {0, 24}, {20, 44}, Depth}, Case{"south", {0, -20}, {20, 0}, Depth},
                           Case{"east", {40, 0}, {60, 20}, Width}, Case{"west", {-20, 0}, {0, 20}, Width}})
    for (const float size : {24, 16}) {
      SCOPED_TRACE(testing::Message() << each.about << ", " << size);
      content_ = LayoutContent();
      BeginBuilding(content_);
      Draw({0, 0}, {40, 24});
      Draw(each.low, each.high);
      ASSERT_FALSE(Type(1, each.control, size));
      const WBlock& garage = *content_.structure.blocks[1];
      const int axis = each.control == Width ? 0 : 1;
      const float more = size - 20, rounding = Feet(0.03f);
      const bool growsDown = each.low[axis] < 0;
      EXPECT_NEAR(garage.GetLow()[axis], Feet(each.low[axis] - (growsDown ? more : 0)), rounding);
      EXPECT_NEAR(garage.GetHigh()[axis], Feet(each.high[axis] + (growsDown ? 0 : more)), rounding);
      EXPECT_NEAR(garage.GetLow()[1 - axis], Feet(each.low[1 - axis]), rounding);
      EXPECT_NEAR(garage.GetHigh()[1 - axis], Feet(each.high[1 - axis]), rounding);
    }
}

}  // namespace
