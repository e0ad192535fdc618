#include "connection/module/ui/SketchPainter.h"

#include <cmath>
#include <limits>

namespace {

constexpr double Margin = 0.04;  // share of the area, on each side

struct Look {
  CPen pen;
  CBrush brush;
};
constexpr Color Outline = Rgb(40, 40, 40), DimensionColour = Rgb(30, 70, 130), LoadColour = Rgb(176, 32, 32);

constexpr Color ExtensionColour = Rgb(140, 160, 190);

Look GetLook(SketchInk ink) {
  const auto filled = [](Color colour) { return Look{{.color = Outline}, {BrushStyle::Solid, colour}}; };
  switch (ink) {
    case SketchInk::Girder: return filled(Rgb(208, 208, 208));
    case SketchInk::Purlin: return filled(Rgb(234, 234, 234));
    case SketchInk::Steel: return filled(Rgb(255, 255, 255));
    case SketchInk::Fastener: return filled(Rgb(150, 158, 166));
    case SketchInk::Hidden: return {{.style = PenStyle::Dash, .color = Outline}, {}};
    case SketchInk::Thin: break;
  }
  return {{.color = Rgb(120, 120, 120)}, {}};
}

// The shapes and texts to paint, in logical units with y upwards, and the space that they need.
struct Sheet {
  struct Figure {
    Look look;
    std::vector<CPoint> points;
  };
  struct Label {
    CPoint centre;
    CSize size;
    std::string text;
    Color colour;
  };
  std::vector<Figure> figures;
  std::vector<Label> labels;
  static constexpr double Far = std::numeric_limits<double>::max();
  CPoint low{Far, Far}, high{-Far, -Far};

  CSize GetSize() const { return high - low; }
  void Include(CPoint point) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  void Add(const Look& look, std::vector<CPoint> points) {
    for (const CPoint point : points) Include(point);
    figures.push_back({look, std::move(points)});
  }
  void Add(CPoint centre, CSize size, const std::string& text, Color colour) {
    Include({centre.x - size.cx / 2, centre.y - size.cy / 2});
    Include({centre.x + size.cx / 2, centre.y + size.cy / 2});
    labels.push_back({centre, size, text, colour});
  }
  void Append(Sheet other, CSize shift) {
    for (Figure& figure : other.figures) {
      for (CPoint& point : figure.points) point = point + shift;
      figures.push_back(std::move(figure));
    }
    for (const Label& label : other.labels)
      labels.push_back({label.centre + shift, label.size, label.text, label.colour});
    Include(other.low + shift);
    Include(other.high + shift);
  }
};

// A text of a dimension chain, and its position along the chain.
struct ChainText {
  std::string text;
  CSize size;
  double middle, room;
};

// Moves texts that overlap apart, both by the same distance.
void Spread(std::vector<ChainText>& texts) {
  for (size_t round = 0; round < 10 * texts.size(); ++round)
    for (size_t i = 1; i < texts.size(); ++i) {
      const double overlap = (texts[i - 1].room + texts[i].room) / 2 - (texts[i].middle - texts[i - 1].middle);
      if (overlap <= 0) continue;
      texts[i - 1].middle -= overlap / 2;
      texts[i].middle += overlap / 2;
    }
}

class BandLayout {
 public:
  BandLayout(const CDC& dc, Sheet& sheet, const DimensionBand& band, double scale)
      : dc_(dc),
        sheet_(sheet),
        scale_(scale),
        line_(dc.GetTextMetrics().height),
        upright_(band.side == ViewSide::Left || band.side == ViewSide::Right),
        outwards_(band.side == ViewSide::Right || band.side == ViewSide::Top ? 1 : -1),
        out_(outwards_ * band.base * scale + 0.4 * line_) {
    for (const DimensionChain& chain : band.chains) AddChain(chain);
    if (!band.load.empty()) AddLoad(band.load, band.loadPosition * scale);
  }

 private:
  // Returns a point of the drawing. `along`: position along the side of the view on which the dimensions stand. `out`:
  // position perpendicular to that side, increasing outwards.
  CPoint At(double along, double out) const {
    return upright_ ? CPoint(outwards_ * out, along) : CPoint(along, outwards_ * out);
  }
  double Along(CPoint model) const { return (upright_ ? model.y : model.x) * scale_; }
  double Out(CPoint model) const { return outwards_ * (upright_ ? model.x : model.y) * scale_; }
  double Depth(CSize text) const { return upright_ ? text.cx : text.cy; }
  void AddLine(CPoint from, CPoint to, Color colour) { sheet_.Add({{.color = colour}, {}}, {from, to}); }

  void AddChain(const DimensionChain& chain) {
    const double tick = 0.2 * line_, line = out_ + 0.4 * line_;
    for (const CPoint point : chain.points) {
      const double along = Along(point);
      AddLine(At(along, std::min(Out(point) + tick, line)), At(along, line + tick), ExtensionColour);
      AddLine(At(along, line) - CSize(tick, tick), At(along, line) + CSize(tick, tick), DimensionColour);
    }
    std::vector<ChainText> texts;
    for (size_t i = 0; i < chain.texts.size(); ++i) {
      if (chain.texts[i].empty()) continue;
      const double from = Along(chain.points[i]), to = Along(chain.points[i + 1]);
      AddLine(At(from, line), At(to, line), DimensionColour);
      const CSize size = dc_.GetTextExtent(chain.texts[i]);
      texts.push_back({chain.texts[i], size, (from + to) / 2, upright_ ? size.cy : size.cx + 0.5 * line_});
    }
    Spread(texts);
    const double textsBegin = line + 1.5 * tick;
    out_ = textsBegin;
    for (const ChainText& text : texts) {
      sheet_.Add(At(text.middle, textsBegin + Depth(text.size) / 2), text.size, text.text, DimensionColour);
      out_ = std::max(out_, textsBegin + Depth(text.size));
    }
  }

  void AddLoad(const std::string& text, double along) {
    const double near = out_ + 0.5 * line_, far = near + 2.2 * line_;
    const double tip = upright_ ? far : near, neck = tip + (upright_ ? -0.8 : 0.8) * line_;
    AddLine(At(along, near), At(along, far), LoadColour);
    sheet_.Add({{.color = LoadColour}, {BrushStyle::Solid, LoadColour}},
               {At(along, tip), At(along - 0.25 * line_, neck), At(along + 0.25 * line_, neck)});
    const CSize size = dc_.GetTextExtent(text);
    sheet_.Add(upright_ ? At(along + line_, near + size.cx / 2) : At(along, far + 0.6 * line_), size, text, LoadColour);
  }

  const CDC& dc_;
  Sheet& sheet_;
  const double scale_, line_;
  const bool upright_;
  const int outwards_;
  double out_;  // where the next dimension chain stands, increasing outwards
};

Sheet LayOutView(const CDC& dc, const SketchView& view, double scale) {
  Sheet sheet;
  for (const SketchShape& shape : view.shapes) {
    std::vector<CPoint> points;
    for (const CPoint point : shape.points) points.emplace_back(point.x * scale, point.y * scale);
    sheet.Add(GetLook(shape.ink), std::move(points));
  }
  for (const DimensionBand& band : view.bands) BandLayout(dc, sheet, band, scale);
  for (const SketchNote& note : view.notes) {
    const CSize size = dc.GetTextExtent(note.text);
    sheet.Add({note.point.x * scale + size.cx / 2, note.point.y * scale + size.cy / 2}, size, note.text,
              DimensionColour);
  }
  return sheet;
}

enum class ViewOrder { SideBySide, Stacked };

void AddCaption(const CDC& dc, Sheet& view, const std::vector<std::string>& caption, double below) {
  const double line = dc.GetTextMetrics().height;
  CPoint place((view.low.x + view.high.x) / 2, below - 1.2 * line);
  for (const std::string& text : caption) {
    view.Add(place, dc.GetTextExtent(text), text, Outline);
    place.y -= 1.1 * line;
  }
}

Sheet LayOutSketch(const CDC& dc, const Sketch& sketch, double scale, ViewOrder arrangement) {
  const double gap = 1.5 * dc.GetTextMetrics().height;
  std::vector<Sheet> views;
  double bottom = 0;
  for (const SketchView& view : sketch) {
    views.push_back(LayOutView(dc, view, scale));
    bottom = std::min(bottom, views.back().low.y);
  }
  Sheet sheet;
  const bool stacked = arrangement == ViewOrder::Stacked;
  double next = 0;
  for (size_t i = 0; i < views.size(); ++i) {
    Sheet& view = views[i];
    AddCaption(dc, view, sketch[i].caption, stacked ? view.low.y : bottom);
    const CSize size = view.GetSize();
    const CSize shift = stacked ? CSize(-view.low.x - size.cx / 2, -next - view.high.y) : CSize(next - view.low.x, 0);
    next += (stacked ? size.cy : size.cx) + gap;
    sheet.Append(std::move(view), shift);
  }
  return sheet;
}

// Returns a simpler sketch that needs the same space at any scale. It is faster to lay out, since
// fasteners may have thousands of corners.
Sketch ReduceToBounds(const Sketch& sketch) {
  Sketch reduced;
  for (const SketchView& view : sketch) {
    Sheet bounds;
    for (const SketchShape& shape : view.shapes)
      for (const CPoint point : shape.points) bounds.Include(point);
    reduced.push_back({{{SketchInk::Thin, {bounds.low, bounds.high}}}, view.bands, view.notes, view.caption});
  }
  return reduced;
}

// Returns the longer side of the drawn views in mm, without the dimension lines around them.
double MeasureJoint(const Sketch& sketch) {
  Sheet joint;
  for (const SketchView& view : sketch)
    for (const SketchShape& shape : view.shapes)
      for (const CPoint point : shape.points) joint.Include(point);
  return std::max(joint.GetSize().cx, joint.GetSize().cy);
}

// Returns the greatest scale at which the sketch fits, found by bisection since texts keep their size.
// Returns the least scale if not even that fits.
double FitScale(const CDC& dc, const Sketch& sketch, CSize room, ViewOrder arrangement) {
  // The least scale, as a share of the scale at which the views fill the room without texts. With a lower share, more
  // sketches would fit, but their views would be tiny.
  constexpr double LeastShare = 0.02;
  constexpr int Halvings = 8;
  double tooLarge = std::max(room.cx, room.cy) / MeasureJoint(sketch), fits = LeastShare * tooLarge;
  for (int i = 0; i < Halvings; ++i) {
    const double scale = std::sqrt(fits * tooLarge);
    const CSize size = LayOutSketch(dc, sketch, scale, arrangement).GetSize();
    (size.cx <= room.cx && size.cy <= room.cy ? fits : tooLarge) = scale;
  }
  return fits;
}

// True if the sketch fits, and the joint is large enough for its dimensions not to overlap.
bool IsLegible(const Sheet& sheet, double joint, CSize room) {
  constexpr double LeastShare = 0.1;
  const CSize size = sheet.GetSize();
  return size.cx <= room.cx && size.cy <= room.cy && joint >= LeastShare * std::max(room.cx, room.cy);
}

// Lays out the sketch. The views are stacked if that makes them clearly larger. The
// font shrinks until the views are legible.
Sheet FitSketch(CDC& dc, const Sketch& sketch, CSize room) {
  constexpr double SmallestPoints = 4, Smaller = 0.9;
  const Sketch bounds = ReduceToBounds(sketch);
  const double length = MeasureJoint(sketch);
  for (CFont font = dc.GetFont();;) {
    const double beside = FitScale(dc, bounds, room, ViewOrder::SideBySide);
    const double stacked = FitScale(dc, bounds, room, ViewOrder::Stacked);
    const ViewOrder arrangement = stacked > 1.15 * beside ? ViewOrder::Stacked : ViewOrder::SideBySide;
    const double scale = arrangement == ViewOrder::Stacked ? stacked : beside;
    if (font.points <= SmallestPoints || IsLegible(LayOutSketch(dc, bounds, scale, arrangement), length * scale, room))
      return LayOutSketch(dc, sketch, scale, arrangement);
    font.points *= Smaller;
    dc.SetFont(font);
  }
}

// Paints the sheet. Extension lines are painted last and leave out the texts, so that those of outer dimensions
// seem to pass behind the texts of inner ones.
void PaintSheet(CDC& dc, const Sheet& sheet, auto&& place) {
  const auto paint = [&](bool extensionLines) {
    for (Sheet::Figure figure : sheet.figures) {
      if ((figure.look.pen.color == ExtensionColour) != extensionLines) continue;
      for (CPoint& point : figure.points) point = place(point);
      dc.SetPen(figure.look.pen);
      dc.SetBrush(figure.look.brush);
      if (figure.look.brush.style == BrushStyle::None)
        dc.Polyline(figure.points);
      else
        dc.Polygon(figure.points);
    }
  };
  paint(false);
  dc.SetOpaque(false);
  dc.SetTextAlign(AlignX::Center, AlignY::Top);
  for (const Sheet::Label& label : sheet.labels) {
    dc.SetTextColor(label.colour);
    dc.TextOut(place(label.centre + CSize(0, label.size.cy / 2)), label.text);
  }
  for (const Sheet::Label& label : sheet.labels) {
    const CSize half(label.size.cx / 2 + label.size.cy / 8, label.size.cy / 2);
    const CPoint from = place(label.centre - half), to = place(label.centre + half);
    dc.ExcludeClipRect({from.x, from.y, to.x, to.y});
  }
  paint(true);
}

}  // namespace

void PaintSketch(CDC& dc, const Sketch& sketch, const CRect& area) {
  const CSize size(std::abs(area.Width()), std::abs(area.Height()));
  if (size.cx == 0 || size.cy == 0) return;
  const CSavedDC saved(dc);
  const Sheet sheet = FitSketch(dc, sketch, {size.cx * (1 - 2 * Margin), size.cy * (1 - 2 * Margin)});

  const double down = dc.LPtoDP(CPoint(0, 1)).y > dc.LPtoDP(CPoint(0, 0)).y ? 1 : -1;
  const double left = std::max(area.CenterPoint().x - sheet.GetSize().cx / 2, std::min(area.left, area.right));
  const double top = area.CenterPoint().y - down * size.cy * (0.5 - Margin);
  PaintSheet(dc, sheet, [&](CPoint p) { return CPoint(left + p.x - sheet.low.x, top + down * (sheet.high.y - p.y)); });
}

CSize MeasureSketch(const CDC& dc, const Sketch& sketch, double scale) {
  const CSize size = LayOutSketch(dc, sketch, scale, ViewOrder::SideBySide).GetSize();
  return {std::round(size.cx / (1 - 2 * Margin)), std::round(size.cy / (1 - 2 * Margin))};
}
