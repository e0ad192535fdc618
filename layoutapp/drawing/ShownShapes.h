#pragma once
// The contents of a drawing as data: shapes and texts in model lengths, in the order of painting, each with its colour
// and the reason for that. The functions in this folder describe plan and elevation; the windows paint them.
#include <string>
#include <vector>

#include "common/geometry/WPoint.h"
#include "common/settings/ItemColours.h"

struct ItemStyle {
  ItemColour colour = ItemColour::Black;
  Shade shade = Shade::Normal;
  bool operator==(const ItemStyle&) const = default;
};

enum class ShownItem { Grid, Block, Roof, Wall, Opening, JoistArea, Load, Line, Mark, Beam, Column };

// The reason for the look of an item. The key explains the reasons that occur.
enum class ShownAs {
  Plain,
  Selected,
  OfSelectedLine,  // shares a shear line with a selected wall
  LevelBelow,
  Background,  // not edited in the present action
  Fails,       // the design of the item fails
};

enum class ShapeFill { None, White, Solid, Diagonal, Crossed, DiagonalCrossed, Horizontal, Vertical };
enum class ShapeLine { Thin, Bold, Dashed, Dotted };

struct ShownShape {
  ShownItem item = ShownItem::Wall;
  int index = -1;  // index in the structure's list; for an opening, the index of its wall
  std::vector<WPoint> points;
  bool closed = true;
  ItemStyle style;
  ShapeFill fill = ShapeFill::None;
  ShapeLine line = ShapeLine::Thin;
  ShownAs reason = ShownAs::Plain;
  bool operator==(const ShownShape&) const = default;
};

// The distance of a symbol or text from its place in the model, to the right and up. The unit is the height of a line
// of text, so it doesn't depend on the scale.
struct ShownOffset {
  float across = 0, up = 0;
  ShownOffset operator+(ShownOffset other) const { return {across + other.across, up + other.up}; }
  ShownOffset operator*(float factor) const { return {across * factor, up * factor}; }
  bool operator==(const ShownOffset&) const = default;
};

enum class TextSide { Centre, Above, Below, Left, Right };

struct ShownText {
  ShownItem item = ShownItem::Wall;
  int index = -1;
  std::string text;  // may have several lines, which are shown or left out together
  WPoint anchor;
  TextSide side = TextSide::Centre;  // side of the point `anchor`, or the opposite side if there is no room
  bool upwards = false;              // rotated, to be read from the right
  ItemStyle style;
  ShownOffset offset = {};  // from the point `anchor` to the text
  bool bold = false;
  bool keepsSide = false;  // never moves to the opposite side, where it would seem to belong to another item
  bool needed = false;     // shown even if it covers another text
  bool namesWall = false;  // left out where it would be nearer to another parallel wall than to its own
  bool operator==(const ShownText&) const = default;
};

// Symbols of loads and forces are as large as the texts, so their size doesn't depend on the scale.
enum class SymbolSize { Small, Lesser, Normal, Greater, Large };
enum class ArrowHead {
  None,
  Full,
  Left,  // the left half of an arrowhead, as seen towards the tip
  Right,
  Dot,
  Corner,  // a triangle that doesn't turn with the arrow; its right angle is at the lower left
  Plate,   // a hold-down: a plate with a stem
  Square,  // a square around the end of the arrow
};

struct ShownArrow {
  ShownItem item = ShownItem::Load;
  int index = -1;
  WPoint from, to;
  ArrowHead headFrom = ArrowHead::None, headTo = ArrowHead::Full;
  SymbolSize size = SymbolSize::Normal;
  ItemStyle style;
  bool heavy = false;                          // a thick line
  ShownOffset offsetFrom = {}, offsetTo = {};  // from the points `from` and `to` to the ends of the drawn arrow
  bool operator==(const ShownArrow&) const = default;
};

// A force that points out of the drawing or into it.
struct ShownMarker {
  ShownItem item = ShownItem::Load;
  int index = -1;
  WPoint at;
  bool crossed = false;
  ItemStyle style;
  ShownOffset offset = {};
  bool operator==(const ShownMarker&) const = default;
};

// A length between two places, written on a dimension line next to them.
struct ShownDimension {
  WPoint from, to;
  std::string text;
  float away = 1;  // distance in heights of a line of text: below or at the right; negative: above or at the left
  ItemStyle style = {ItemColour::Black};
  bool yields = false;  // true: moved or left out if it would cover the text of a load or force
  bool operator==(const ShownDimension&) const = default;
};

struct ShownPicture {
  std::vector<ShownShape> shapes;
  std::vector<ShownArrow> arrows;
  std::vector<ShownMarker> markers;
  std::vector<ShownDimension> dimensions;
  std::vector<ShownText> texts;

  void Add(ShownShape shape) { shapes.push_back(std::move(shape)); }
  void Add(ShownArrow arrow) { arrows.push_back(std::move(arrow)); }
  void Add(ShownMarker marker) { markers.push_back(std::move(marker)); }
  void Add(ShownDimension dimension) { dimensions.push_back(std::move(dimension)); }
  void Add(ShownText text) { texts.push_back(std::move(text)); }
  // Returns the extent of all shapes except for grid, loads and marks; false if there are no such shapes.
  bool GetExtent(WPoint& low, WPoint& high) const;
  bool operator==(const ShownPicture&) const = default;
};

// A part of the texts around a drawing: key, legends and tables. `sign` is a small picture, as high as a line of text.
struct KeyEntry {
  ShownPicture sign = {};
  float signWidth = 0;  // width of the sign; 0: no space before the text
  std::string text = {};
  ItemStyle style = {};
  bool bold = false;
  std::string roomFor = {};  // a text that may appear later; its space is kept, so that the drawing doesn't move
  bool operator==(const KeyEntry&) const = default;
};
struct KeyBlock {
  std::vector<KeyEntry> entries;
  bool inRow = false;  // true: entries stand side by side; false: below one another, with the next block beside them
  bool operator==(const KeyBlock&) const = default;
};
using ShownKey = std::vector<KeyBlock>;

struct ShownDrawing {
  ShownPicture picture;
  std::vector<WPoint> behind;  // corners of a scanned drawing, which has to be visible too
  ShownKey above, below;       // at the edges of the window or page, independent of the visible part of the picture
  float room = 2.5f;           // space for texts around the building, in heights of a line of text
  // Space that is added to `room` on one side of the drawing. Negative: that side has less space.
  float moreAtLeft = 0, moreAtRight = 0, moreAbove = 0, moreBelow = 0;
  int across = 0, up = 1;  // axes of the model that run to the right and upwards in the drawing
  bool GetExtent(WPoint& low, WPoint& high) const;  // returns the extent with `behind`; false if the picture is empty
  bool operator==(const ShownDrawing&) const = default;
};
