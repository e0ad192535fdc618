#include "layoutapp/drawing/LoadSymbols.h"

#include <algorithm>

namespace {

constexpr ItemStyle LoadStyle{ItemColour::Blue, Shade::Dark};

void ShowLoad(const WLoad& load, int index, ShownPicture& picture) {
  const WPoint from = load.GetStartPoint(), to = load.GetLine().GetPoint2();
  picture.Add(
      ShownShape{.item = ShownItem::Load, .index = index, .points = {from, to}, .closed = false, .style = LoadStyle});
  picture.Add(ShownText{.item = ShownItem::Load,
                        .index = index,
                        .text = load.FormatMagnitude(WLoadEnd::Start, true),
                        .anchor = (from + to) / 2,
                        .side = TextSide::Above,
                        .style = LoadStyle});
}

void ShowLoads(const LoadSymbolsInput& input, ShownPicture& picture) {
  const WLoadArray& loads = input.content.structure.loads;
  for (int i = 0; i < loads.GetSize(); ++i)
    if (loads[i]->GetLevel() >= input.firstLevel && loads[i]->GetLevel() <= input.lastLevel)
      ShowLoad(*loads[i], i, picture);
}

}  // namespace

void ShowLoadsInPlan(const LoadSymbolsInput& input, ShownPicture& picture) {
  ShowLoads(input, picture);
}
void ShowLoadsInElevation(const LoadSymbolsInput& input, ShownPicture& picture) {
  ShowLoads(input, picture);
}
