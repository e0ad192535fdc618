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

enum class ShownItem { Grid, Block, Roof, Wall, Opening, JoistArea, Load, Line, Mark, Beam, Column };

// Why something is shown as it is; the key explains those that occur.
enum class ShownAs {
  Plain,
  Selected,
  OfSelectedLine,  // on one shear line with a selected wall
  LevelBelow,
  Background,  // not edited in the present action
  Fails,       // its design
};

enum class ShapeFill { None, White, Solid, Diagonal, Crossed, DiagonalCrossed, Horizontal, Vertical };
enum class ShapeLine { Thin, Bold, Dashed, Dotted };

struct ShownShape {
  ShownItem item = ShownItem::Wall;
  int index = -1;  // position in the structure's list; of an opening that of its wall
  std::vector<WPoint> points;
  bool closed = true;
  ItemStyle style;
  ShapeFill fill = ShapeFill::None;
  ShapeLine line = ShapeLine::Thin;
  ShownAs reason = ShownAs::Plain;
  bool operator==(const ShownShape&) const = default;
};

// What keeps its size at every scale stands this far from its place in the model: heights of a line of text, to the
// right and up.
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
  std::string text;  // of several lines, it is written or left out as a whole
  WPoint anchor;
  TextSide side = TextSide::Centre;  // of the anchor; it goes to the other side where there is no room
  bool upwards = false;              // written from below
  ItemStyle style;
  ShownOffset offset = {};  // of the anchor
  bool bold = false;
  bool keepsSide = false;  // on the other side it would belong to something else
  bool needed = false;     // written even where it covers another one
  bool operator==(const ShownText&) const = default;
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
  Square,  // around the place
};

struct ShownArrow {
  ShownItem item = ShownItem::Load;
  int index = -1;
  WPoint from, to;
  ArrowHead headFrom = ArrowHead::None, headTo = ArrowHead::Full;
  SymbolSize size = SymbolSize::Normal;
  ItemStyle style;
  bool heavy = false;                          // the line
  ShownOffset offsetFrom = {}, offsetTo = {};  // of the two ends
  bool operator==(const ShownArrow&) const = default;
};

// A force that comes out of the drawing, or goes into it.
struct ShownMarker {
  ShownItem item = ShownItem::Load;
  int index = -1;
  WPoint at;
  bool crossed = false;
  ItemStyle style;
  ShownOffset offset = {};
  bool operator==(const ShownMarker&) const = default;
};

// A length between two places, written on a line beside them.
struct ShownDimension {
  WPoint from, to;
  std::string text;
  float away = 1;  // heights of a line of text: below or at the right; negative above or at the left
  ItemStyle style = {ItemColour::Black};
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
  // Around the building: all shapes but grid, loads and marks; false when there are none.
  bool GetExtent(WPoint& low, WPoint& high) const;
  bool operator==(const ShownPicture&) const = default;
};

// What stands below a drawing: the key, legends and tables. Signs are pictures of their own, in heights of a line of
// text, and as high as one.
struct KeyEntry {
  ShownPicture sign = {};
  float signWidth = 0;  // 0: the text begins at once
  std::string text = {};
  ItemStyle style = {};
  bool bold = false;
  std::string roomFor = {};  // of one that comes and goes, while there is no text: the drawing beside it stays
  bool operator==(const KeyEntry&) const = default;
};
struct KeyBlock {
  std::vector<KeyEntry> entries;
  bool inRow = false;  // beside one another over the whole width; else below one another, beside the next block
  bool operator==(const KeyBlock&) const = default;
};
using ShownKey = std::vector<KeyBlock>;

struct ShownDrawing {
  ShownPicture picture;
  std::vector<WPoint> behind;  // corners of a scanned drawing: it is in sight too
  ShownKey above, below;       // at the edges of the window or page, whatever part of the picture is in sight
  float room = 2.5f;           // for texts around the building: heights of a line of text
  float moreAtLeft = 0, moreAtRight = 0, moreAbove = 0, moreBelow = 0;  // or less than that
  int across = 0, up = 1;                                               // the coordinates of the model that are seen
  bool GetExtent(WPoint& low, WPoint& high) const;                      // likewise, with what is behind
  bool operator==(const ShownDrawing&) const = default;
};
