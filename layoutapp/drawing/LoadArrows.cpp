#include "layoutapp/drawing/LoadArrows.h"

#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

WLoadArray TakeLastStage(const WLoadArray& loads) {
  for (const WLoadStage stage : {WLoadStage::Accumulated, WLoadStage::Assembled})
    if (WLoadArray last = loads.FindByStage(stage); !last.IsEmpty()) return last;
  return loads.FindByStage(WLoadStage::Given);
}

float GetArrowLength(float intensity, float largest) {
  constexpr float Least = 1.1f, Growth = 1.9f;
  const float share = largest > 0 ? std::min(std::abs(intensity) / largest, 1.0f) : 0;
  return std::copysign(Least + Growth * share, intensity);
}

void AddArrowRow(const ArrowRow& row, ShownPicture& picture) {
  const auto add = [&](const WPoint& at, const WPoint& to, ShownOffset tail, ShownOffset tip, ArrowHead atTail,
                       ArrowHead atTip) {
    picture.Add(ShownArrow{.item = ShownItem::Load,
                           .from = at,
                           .to = to,
                           .headFrom = atTail,
                           .headTo = atTip,
                           .size = SymbolSize::Lesser,
                           .style = row.style,
                           .offsetFrom = tail,
                           .offsetTo = tip});
  };
  const auto getTail = [&](float length) { return row.base + row.outwards * std::abs(length); };
  const int count = std::max(row.count, 0);
  for (int i = 0; i <= count; ++i) {
    const float share = count == 0 ? 0 : static_cast<float>(i) / static_cast<float>(count);
    const float length = row.lengths[0] + (row.lengths[1] - row.lengths[0]) * share;
    const WPoint at = row.from + (row.to - row.from) * share;
    const bool away = length < 0;
    add(at, at, getTail(length), row.base, away ? row.atTips : row.atTails, away ? row.atTails : row.atTips);
  }
  if (count > 0)
    add(row.from, row.to, getTail(row.lengths[0]), getTail(row.lengths[1]), ArrowHead::None, ArrowHead::None);
}

static std::string DescribeWithSigns(const WLoad& load) {
  const std::string end = load.FormatMagnitude(WLoadEnd::End, true);
  const float atStart = load.GetMagnitude(WLoadEnd::Start), atEnd = load.GetMagnitude(WLoadEnd::End);
  if (load.GetDistribution() == WDistribution::Point || RelativeEqual(atStart, atEnd))
    return load.FormatMagnitude(WLoadEnd::Start, true);
  return Trim(load.FormatMagnitude(WLoadEnd::Start)) + " ~ " + Trim(end);
}

std::string DescribeIntensity(const WLoad& load, const LayoutOptions& options) {
  const std::string text = DescribeWithSigns(load);
  // The user can hide the minus signs, since the arrows already show the direction of the load.
  return options.showLoadSigns ? text : ReplaceAll(text, "-", "");
}
