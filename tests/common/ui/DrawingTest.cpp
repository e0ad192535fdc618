#include <gtest/gtest.h>

#include <algorithm>

#include "common/ui/ConceptScale.h"
#include "common/ui/Drawing.h"
#include "common/ui/ModelWindow.h"
#include "common/ui/Ruler.h"
#include "common/units/Units.h"

namespace {

std::vector<const DrawnItem*> Texts(const Drawing& drawing) {
  std::vector<const DrawnItem*> texts;
  for (const DrawnItem& item : drawing)
    if (item.kind == DrawnItem::Kind::Text) texts.push_back(&item);
  return texts;
}

std::vector<std::string> Labels(const MRuler& ruler, CSize size) {
  CRecordingDC dc(size);
  ruler.Draw(dc, size);
  std::vector<std::string> labels;
  for (const DrawnItem* text : Texts(dc.items)) labels.push_back(text->text);
  return labels;
}

TEST(ItemColours, HaveTheirShades) {
  EXPECT_EQ(GetItemColour(ItemColour::Green, Shade::Bright), Rgb(0, 255, 0));
  EXPECT_EQ(GetItemColour(ItemColour::Red, Shade::Bright), Rgb(255, 0, 0));
  EXPECT_EQ(GetItemColour(ItemColour::Yellow, Shade::Dark), Rgb(255, 255, 0));
  EXPECT_EQ(GetItemColour(static_cast<ItemColour>(12)), Rgb(0, 0, 0));
}

TEST(Dimension, IsDrawnNextToTheMeasuredLength) {
  CRecordingDC dc;
  DrawDimension(dc, {100, 200}, {400, 200}, "3 m");
  const DrawnItem& text = *Texts(dc.items).at(0);
  const CSize size = dc.GetTextExtent("3 m");
  EXPECT_NEAR(text.points[0].x, 250 - size.cx / 2, 1);                  // centred in the gap of the dimension line
  EXPECT_NEAR(text.points[0].y, 200 - 1.5 * size.cy - size.cy / 2, 1);  // the dimension line is above both points
  const bool struckThrough = std::ranges::any_of(dc.items, [](const DrawnItem& item) {
    return item.kind == DrawnItem::Kind::Line && item.points[0].y == item.points[1].y && item.points[0].x < 250 &&
           item.points[1].x > 250;
  });
  EXPECT_FALSE(struckThrough);

  CRecordingDC upright;
  DrawDimension(upright, {50, 10}, {50, 300}, "290");
  EXPECT_NEAR(Texts(upright.items).at(0)->font.rotation, 90, 1e-6);
  EXPECT_LT(Texts(upright.items).at(0)->points[0].x, 50);

  CRecordingDC none;
  DrawDimension(none, {1, 1}, {1, 1}, "0");
  EXPECT_TRUE(none.items.empty());
}

TEST(Ruler, LabelsItsSteps) {
  MRuler ruler(MRuler::Kind::Horizontal);
  ASSERT_TRUE(ruler.SetScale({0, 60, -5, {1, 5, 10}}));  // the step of -5 becomes 5, as the range increases
  EXPECT_EQ(Labels(ruler, {900, 24}).size(), 13u);
  ASSERT_TRUE(ruler.SetScale({1, 0, 0.25, {1, 5}}));
  EXPECT_EQ(Labels(ruler, {900, 24}), (std::vector<std::string>{"0.00", "0.25", "0.50", "0.75", "1.00"}));
  ASSERT_TRUE(ruler.SetScale({0, 1e9, 1, {1}}));
  EXPECT_LT(Labels(ruler, {900, 24}).size(), 40u);  // only as many labels as fit
  ASSERT_TRUE(ruler.SetScale({-1e30, 1e30, 1, {1, 5}}));
  EXPECT_TRUE(Labels(ruler, {900, 24}).empty());  // ticks would be too close together

  EXPECT_FALSE(ruler.SetScale({3, 3, 1, {1}}));
  EXPECT_FALSE(ruler.SetScale({0, 3, 1, {5, 1}}));
  EXPECT_FALSE(ruler.SetScale({0, 3, 0, {1}}));

  ruler.SetInches(96);
  EXPECT_EQ(Labels(ruler, {300, 24}), (std::vector<std::string>{"-1", "0", "1", "2"}));
}

TEST(ConceptScale, ConvertsToPixelsAndBack) {
  StartUnits(REGION::USA);
  Formats.LengthScale = Scale::Inch;
  const ConceptScale scale{.origin = {0, 100}, .scale = 12, .zoom = 2};
  EXPECT_EQ(scale.ConceptToDevice({60, 40}), CPoint(28, 10));
  EXPECT_EQ(scale.DeviceToConcept({28, 10}), CPoint(60, 40));
  StartUnits(REGION::USA);
}

// A plan of 1008 x 624 in, in a window of 1008 x 624 pixels.
TEST(ModelWindow, ShowsTheModelToScale) {
  const ModelArea limits{.low = {-144, -144}, .high = {864, 480}};
  const CRect window(0, 0, 1008, 624);
  EXPECT_EQ(limits.FitScale(window.Size()), 1);
  const ModelWindow plan = ModelWindow::Place(limits, 1, window, window);
  EXPECT_EQ(plan.ToPixel(ORIGIN), CPoint(144, 624 - 144));
  EXPECT_EQ(plan.ToModel({144 + 10, 624 - 144 - 20}), WPoint(10, 20));

  // Another object, which extends further to the left, widens the drawing by its length
  // and its margin. The scale stays the same.
  const ModelArea all = limits.Join({.low = {-200, 0}, .high = {100, 100}, .margins = {30, 30, 30, 30}}, 1);
  EXPECT_EQ(all.GetSize(1), CSize(1008 + 56 + 30, 624));

  const ModelAxes fromEast{1, 2};
  const ModelArea side{.low = {0, 0, 0}, .high = {0, 100, 50}, .axes = fromEast};
  const ModelWindow elevation = ModelWindow::Place(side, 0.5, {0, 0, 200, 100}, {});
  EXPECT_EQ(elevation.ToPixel({77, 10, 40}), CPoint(20, 20));
  EXPECT_EQ(fromEast.GetDepth(), 0);
}

}  // namespace
