#pragma once
// What a view shows of a building, as data: outlines and texts in lengths of the model, in the order in which they are
// painted, each with its colour and the reason for it. Plan and elevation are described here and painted by their
// windows.
#include <string>
#include <vector>

#include "common/geometry/WPoint.h"
#include "common/settings/ItemColours.h"

struct ItemStyle {
  ItemColour colour = ItemColour::Black;
  Shade shade = Shade::Normal;
  bool operator==(const ItemStyle&) const = default;
};

enum class ShownItem { Grid, Block, Roof, Wall, Opening, JoistArea, Load };

// Why something is shown as it is; the key explains those that occur.
enum class ShownAs {
  Plain,
  Selected,
  OfSelectedLine,  // on one shear line with a selected wall
  LevelBelow,
  Background,  // not edited in the present action
  NotDesigned,
  Fails,
};

enum class ShapeFill { None, White, Solid, Diagonal, Crossed, DiagonalCrossed, Horizontal, Vertical };
enum class ShapeLine { Thin, Bold, Dashed };

struct ShownShape {
  ShownItem item = ShownItem::Wall;
  int index = -1;  // position in the structure's list; of an opening that of its wall
  std::vector<WPoint> points;
  bool closed = true;
  ItemStyle style;
  ShapeFill fill = ShapeFill::None;
  ShapeLine line = ShapeLine::Thin;
  ShownAs reason = ShownAs::Plain;
};

enum class TextSide { Centre, Above, Below, Left, Right };

struct ShownText {
  ShownItem item = ShownItem::Wall;
  int index = -1;
  std::string text;
  WPoint anchor;
  TextSide side = TextSide::Centre;
  bool upwards = false;  // written from below
  ItemStyle style;
};

// Symbols of loads and forces keep their size at every scale: they are as large as the texts.
enum class SymbolSize { Small, Lesser, Normal, Greater, Large };
enum class ArrowHead {
  None,
  Full,
  Left,  // the half on the left, seen towards the tip
  Right,
  Dot,
  Corner,  // a right angle at the lower left, whatever the direction
  Plate,   // with a stem: a hold-down
};

struct ShownArrow {
  ShownItem item = ShownItem::Load;
  int index = -1;
  WPoint from, to;
  ArrowHead headFrom = ArrowHead::None, headTo = ArrowHead::Full;
  SymbolSize size = SymbolSize::Normal;
  ItemStyle style;
  bool heavy = false;  // the line
};

// A force that comes out of the drawing, or goes into it.
struct ShownMarker {
  ShownItem item = ShownItem::Load;
  int index = -1;
  WPoint at;
  bool crossed = false;
  ItemStyle style;
};

struct ShownPicture {
  std::vector<ShownShape> shapes;
  std::vector<ShownArrow> arrows;
  std::vector<ShownMarker> markers;
  std::vector<ShownText> texts;

  void Add(ShownShape shape) { shapes.push_back(std::move(shape)); }
  void Add(ShownArrow arrow) { arrows.push_back(std::move(arrow)); }
  void Add(ShownMarker marker) { markers.push_back(std::move(marker)); }
  void Add(ShownText text) { texts.push_back(std::move(text)); }
  // Around all shapes but the grid; false when there are none.
  bool GetExtent(WPoint& low, WPoint& high) const;
};
