#include "memberapp/ui/inputbase/ExposedSidesSketch.h"

#include <algorithm>

#include "member/model/Membrane.h"
#include "platform/ui/DC.h"

namespace {

constexpr Color Wood = Rgb(226, 192, 150), Outline = Rgb(120, 92, 60), Flame = Rgb(222, 84, 36);

}  // namespace

void ExposedSidesSketch::Show(const WMember& member) {
  for (size_t side = 0; side < exposed_.size(); ++side)
    exposed_[side] = member.data.fireDesign.exposed[static_cast<size_t>(GetSideInSection(member, FireSide(side)))];
  const bool onItsSide = GetSideInSection(member, FireSide::Bottom) != FireSide::Bottom;
  const float width = member.GetWidthValue(), depth = member.GetDepthValue();
  flat_ = member.IsSlab() || (member.GetSection() && (onItsSide ? depth > width : width > depth));
  Invalidate();
}

void ExposedSidesSketch::OnPaint(CDC& dc) {
  const CRect area = GetClientRect();
  const double size = std::min(area.Width(), area.Height()), flame = size / 14;
  const double halfWidth = size * (flat_ ? 0.4 : 0.24), halfDepth = size * (flat_ ? 0.2 : 0.4);
  const double x = area.Width() / 2, y = area.Height() / 2;
  const CRect section(x - halfWidth, y - halfDepth, x + halfWidth, y + halfDepth);
  const auto reach = [&](FireSide side) { return exposed_[static_cast<size_t>(side)] ? flame : 0; };
  dc.FillRect({section.left - reach(FireSide::Left), section.top - reach(FireSide::Top),
               section.right + reach(FireSide::Right), section.bottom + reach(FireSide::Bottom)},
              Flame);
  dc.SetPen({.color = Outline});
  dc.SetBrush({BrushStyle::Solid, Wood});
  dc.Rectangle(section);
}
