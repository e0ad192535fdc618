#include "layoutapp/drawing/LoadSymbols.h"

#include "layoutapp/drawing/ShownElevation.h"

namespace {

constexpr ItemStyle LoadStyle{ItemColour::Blue, Shade::Dark};

void ShowLoads(const LoadFilter& filter, const LoadList& list, ShownPicture& picture) {
  for (const WLoad* load : list.loads) {
    if (load->GetLevel() < list.firstLevel || load->GetLevel() > list.lastLevel || !filter.Shows(*load)) continue;
    const WPoint from = load->GetStartPoint(), to = load->GetLine().GetPoint2();
    const ItemStyle style = list.style.value_or(LoadStyle);
    picture.Add(ShownShape{.item = ShownItem::Load, .points = {from, to}, .closed = false, .style = style});
    picture.Add(ShownText{.item = ShownItem::Load,
                          .text = load->FormatMagnitude(WLoadEnd::Start, true),
                          .anchor = (from + to) / 2,
                          .side = TextSide::Above,
                          .style = style});
  }
}

}  // namespace

void ShowLoadsInPlan(const DrawingInput& input, const LoadList& list, ShownPicture& picture) {
  ShowLoads(input.MakeFilter(LoadDisplay::Plan, list.face), list, picture);
}

void ShowLoadsInElevation(const DrawingInput& input, const ShownElevation&, const LoadList& list,
                          ShownPicture& picture) {
  ShowLoads(input.MakeFilter(LoadDisplay::Elevation, list.face), list, picture);
}
