#pragma once
// Signs for the key: small pictures that look like the items they explain. Their unit is the height of a line of text.
#include "layoutapp/drawing/ShownShapes.h"

namespace KeySign {

inline constexpr float Width = 1.8f, Middle = 0.5f;

// Returns a sign for a wall or post: a rectangle with the same filling as in the drawing.
inline ShownPicture Sample(ItemStyle style, ShapeFill fill) {
  ShownPicture sign;
  const auto add = [&](ShapeFill with) {
    sign.Add(ShownShape{.points = {{0, 0.2f}, {Width, 0.2f}, {Width, 0.8f}, {0, 0.8f}}, .style = style, .fill = with});
  };
  add(ShapeFill::White);
  if (fill != ShapeFill::White) add(fill);
  return sign;
}

struct Heads {
  ArrowHead from = ArrowHead::None, to = ArrowHead::Full;
};
inline ShownPicture Arrow(ItemStyle style, Heads heads = {}, SymbolSize size = SymbolSize::Normal) {
  ShownPicture sign;
  sign.Add(ShownArrow{.from = {heads.from == ArrowHead::Dot ? 0.3f : 0, Middle},  // 0.3: space for the dot at the start
                      .to = {Width, Middle},
                      .headFrom = heads.from,
                      .headTo = heads.to,
                      .size = size,
                      .style = style});
  return sign;
}
inline ShownPicture Upright(ItemStyle style, Heads heads, bool down, int count = 1) {
  ShownPicture sign;
  for (int i = 0; i < count; ++i) {
    const float x = Width / 2 + (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * 0.6f;
    const float foot = heads.from == ArrowHead::Dot ? 0.25f : 0;  // 0.25: space for the dot at the foot of the arrow
    sign.Add(ShownArrow{.from = {x, down ? 1 : foot},
                        .to = {x, down ? foot : 1},
                        .headFrom = heads.from,
                        .headTo = heads.to,
                        .style = style});
  }
  return sign;
}
inline ShownPicture Letter(const char* letter, ItemStyle style) {
  ShownPicture sign;
  sign.Add(ShownText{.text = letter, .anchor = {Width / 2, Middle}, .style = style, .needed = true});
  return sign;
}

}  // namespace KeySign
