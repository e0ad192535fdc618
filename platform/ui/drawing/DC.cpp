#include "platform/ui/DC.h"

#include <QBuffer>
#include <QFontMetricsF>
#include <QImage>
#include <QImageReader>
#include <QPainter>
#include <QPainterPath>
#include <QSvgRenderer>
#include <algorithm>
#include <cmath>

#include "platform/core/Defects.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/qt/SafeDrawing.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

constexpr double screenDpi = 96;
constexpr double hatchSpacing = 7;  // distance between the lines of a hatch, in pixels of a screen

// The measures of a font in pixels of a device. They are taken at one large size and scaled, so that a text needs the
// same room, and is wrapped at the same words, on every device.
class TextRuler {
 public:
  TextRuler(QFont font, double pixels) : metrics_(Large(font)), scale_(pixels / reference) {}
  double Ascent() const { return metrics_.ascent() * scale_; }
  double Descent() const { return metrics_.descent() * scale_; }
  double Height() const { return metrics_.height() * scale_; }
  double AverageWidth() const { return metrics_.averageCharWidth() * scale_; }
  double MaxWidth() const { return metrics_.maxWidth() * scale_; }
  double Width(std::string_view text) const { return metrics_.horizontalAdvance(Q(text)) * scale_; }

 private:
  static constexpr int reference = 256;
  static QFont& Large(QFont& font) {
    font.setPixelSize(reference);
    return font;
  }
  QFontMetricsF metrics_;
  double scale_;
};

double UnitsPerInch(MapMode mode) {
  switch (mode) {
    case MapMode::LoMetric: return 254;
    case MapMode::HiMetric: return 2540;
    case MapMode::LoEnglish: return 100;
    case MapMode::HiEnglish: return 1000;
    case MapMode::Twips: return 1440;
    default: return 0;
  }
}

}  // namespace

struct CPicture::Data {
  QImage image;
  std::unique_ptr<QSvgRenderer> drawing;
};

// True for drawings and other markup. No format of pixels begins with such a bracket.
static bool IsMarkup(const QByteArray& content) {
  constexpr std::string_view before("\xEF\xBB\xBF\xFE\xFF \t\r\n\0", 10);  // marks of the encoding, and blanks
  const auto first = std::ranges::find_if(content, [&](char c) { return before.find(c) == before.npos; });
  return first != content.end() && *first == '<';
}

static QByteArray ReadPicture(const std::string& path) {
  const std::vector<uint8_t> file = ReadFile(path, LargestPicture);
  const QByteArray content(reinterpret_cast<const char*>(file.data()), std::ssize(file));
  if (content.startsWith("\x1F\x8B")) return {};  // compressed drawings aren't read
  return IsMarkup(content) ? MakeSafeDrawing(content) : content;
}

// No view shows as many pixels as a scanned sheet can have, so a smaller copy of a large picture is kept.
static QSize GetShownSize(const QSize& size) {
  constexpr int MostPixels = 20'000'000;
  const double pixels = double(size.width()) * size.height();
  if (pixels <= MostPixels) return size;
  return (size * std::sqrt(MostPixels / pixels)).expandedTo({1, 1}).boundedTo({MostPixels, MostPixels});
}

// Returns a smaller copy of a picture. It is made strip by strip: Qt first converts what it scales, and a picture in
// black and white would then take 32 times its memory.
static QImage Shrink(const QImage& image, const QSize& size) {
  constexpr int StripHeight = 16;
  QImage copy(size, image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
  const auto rowAt = [&](int y) { return static_cast<int>(int64_t{y} * image.height() / size.height()); };
  for (int top = 0; top < size.height(); top += StripHeight) {
    const int rows = std::min(StripHeight, size.height() - top), from = rowAt(top);
    const QImage strip = image.copy(0, from, image.width(), std::max(rowAt(top + rows) - from, 1))
                             .convertToFormat(copy.format())
                             .scaled(size.width(), rows, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                             .convertToFormat(copy.format());
    for (int row = 0; row < rows; ++row)
      std::copy_n(strip.constScanLine(row), 4 * size_t(size.width()), copy.scanLine(top + row));
  }
  return copy;
}

// Turns a picture as the camera or scanner has noted in its file.
static QImage Turn(const QImage& image, QImageIOHandler::Transformations how) {
  const bool mirrored = how & QImageIOHandler::TransformationMirror,
             flipped = how & QImageIOHandler::TransformationFlip;
  const QImage turned = mirrored || flipped ? image.mirrored(mirrored, flipped) : image;
  return how & QImageIOHandler::TransformationRotate90 ? turned.transformed(QTransform().rotate(90)) : turned;
}

// Reads a picture with less than 1.5 GB of memory. A sheet of 36 by 48 inches takes 620 MB at 300 dots per inch.
static QImage ReadImage(const std::string& path) {
  constexpr int MostMegabytes = 1024, MostInTwoCopies = 700;  // most formats keep a second copy while they are read
  constexpr int64_t MostPixelsOfJpeg = 160'000'000;           // the library may need 6 more bytes for each
  QByteArray content = ReadPicture(path);
  const auto read = [&](const QByteArray& format) {
    QBuffer buffer(&content);
    QImageReader reader(&buffer, format);
    const QSize size = reader.size();
    QImageReader::setAllocationLimit(reader.format() == "png" ? MostMegabytes : MostInTwoCopies);
    if (reader.format() == "jpeg") {
      if (int64_t{size.width()} * size.height() > MostPixelsOfJpeg)
        throw SuiteError(Format("The picture has more than %d pixels, which is the limit.", MostPixelsOfJpeg));
      if (GetShownSize(size) != size) reader.setScaledSize(GetShownSize(size));
    }
    const QImage image = reader.read();
    const QSize shown = GetShownSize(image.size());
    return Turn(shown == image.size() ? image : Shrink(image, shown), reader.transformation());
  };
  const QImage image = read({});
  // Some formats can't be recognised by their content.
  return image.isNull() ? read(Q(GetExtension(path)).mid(1).toLatin1()) : image;
}

CPicture::CPicture(const std::string& path) : path_(path) {
  auto data = std::make_shared<Data>();
  try {
    if (path.ends_with(".svg")) {
      data->drawing = std::make_unique<QSvgRenderer>(ReadPicture(path));
      if (!data->drawing->isValid()) return;
    } else {
      data->image = ReadImage(path);
      if (data->image.isNull()) return;
    }
  } catch (const FileError& error) {
    if (error.cause != FileError::Cause::NotFound) refusal_ = error.what();
    return;
  } catch (const SuiteError& error) {
    refusal_ = Format("%s can't be shown: %s", path, error.what());
    return;
  }
  data_ = std::move(data);
}

CSize CPicture::GetSize() const {
  if (!data_) return {};
  const QSize size = data_->drawing ? data_->drawing->defaultSize() : data_->image.size();
  return {size.width(), size.height()};
}

// Functions that make Qt objects from the settings of a CDC, and draw with them.
struct CDC::Tools {
  // Returns the point in pixels, moved closer if it is very far away: dashes and hatches that
  // go far beyond the device would take hours.
  static QPointF Point(const CDC& dc, CPoint logical) {
    constexpr double farthest = 1e6;
    const CPoint p = dc.LPtoDP(logical);
    if (std::isnan(p.x) || std::isnan(p.y)) {
      ReportDefect("A point that is no number is drawn");
      return {};
    }
    return {std::clamp(p.x, -farthest, farthest), std::clamp(p.y, -farthest, farthest)};
  }
  static QRectF Rect(const CDC& dc, const CRect& logical) {
    return QRectF(Point(dc, logical.TopLeft()), Point(dc, logical.BottomRight())).normalized();
  }

  // Returns the width of the thinnest line. On paper, this is more than a pixel, which would be too small to see.
  static double OnePixel(const CDC& dc) { return dc.printing_ ? dc.dpi_ / 144 : 1; }
  static double Width(const CDC& dc, const CPen& pen) {
    const double scale = std::sqrt(std::abs(dc.ScaleX() * dc.ScaleY()));
    return std::max(pen.width * scale, OnePixel(dc));
  }
  static QPen Pen(const CDC& dc) {
    static constexpr Qt::PenStyle styles[] = {Qt::SolidLine, Qt::DashLine, Qt::DotLine, Qt::DashDotLine, Qt::NoPen};
    const CPen& pen = dc.state_.pen;
    return QPen(QColor(pen.color), Width(dc, pen), styles[int(pen.style)], Qt::FlatCap, Qt::MiterJoin);
  }

  // Moves a point to whole pixels, so that thin lines are sharp. Not needed on paper.
  static QPointF Snapped(const CDC& dc, QPointF point) {
    if (dc.printing_) return point;
    const bool odd = int(std::lround(Width(dc, dc.state_.pen))) % 2 == 1;
    return odd ? QPointF(std::floor(point.x()) + 0.5, std::floor(point.y()) + 0.5)
               : QPointF(std::round(point.x()), std::round(point.y()));
  }
  static QPolygonF Polygon(const CDC& dc, const std::vector<CPoint>& points) {
    QPolygonF polygon;
    for (const CPoint& point : points) polygon << Snapped(dc, Point(dc, point));
    return polygon;
  }

  static void Outline(const CDC& dc, const QPainterPath& path) {
    if (dc.state_.pen.style == PenStyle::None) return;
    dc.painter_->strokePath(path, Pen(dc));
  }

  static void Fill(const CDC& dc, const QPainterPath& path) {
    const CBrush& brush = dc.state_.brush;
    if (brush.style == BrushStyle::None) return;
    QPainter& painter = *dc.painter_;
    if (brush.style == BrushStyle::Solid) return painter.fillPath(path, QColor(brush.color));
    if (dc.state_.opaque) painter.fillPath(path, Qt::white);
    if (brush.style == BrushStyle::Pattern) {
      QBrush texture(QImage(Q(brush.pattern)));
      texture.setTransform(QTransform::fromScale(dc.dpi_ / screenDpi, dc.dpi_ / screenDpi));
      return painter.fillPath(path, texture);
    }
    painter.save();
    painter.setClipPath(path, Qt::IntersectClip);
    painter.setPen(QPen(QColor(brush.color), OnePixel(dc)));
    Hatch(painter, path.boundingRect(), brush.style, hatchSpacing * dc.dpi_ / screenDpi);
    painter.restore();
  }

  // Draws the lines of a hatch. They lie on a grid that is fixed to the device,
  // so that neighbouring areas fit together.
  static void Hatch(QPainter& painter, const QRectF& area, BrushStyle style, double spacing) {
    const auto lines = [&](double first, double last, auto line) {
      for (double at = std::floor(first / spacing) * spacing; at <= last; at += spacing) painter.drawLine(line(at));
    };
    const double height = area.height();
    if (style == BrushStyle::Horizontal || style == BrushStyle::Cross)
      lines(area.top(), area.bottom(), [&](double y) { return QLineF(area.left(), y + 0.5, area.right(), y + 0.5); });
    if (style == BrushStyle::Vertical || style == BrushStyle::Cross)
      lines(area.left(), area.right(), [&](double x) { return QLineF(x + 0.5, area.top(), x + 0.5, area.bottom()); });
    if (style == BrushStyle::RisingLines || style == BrushStyle::DiagonalCross)
      lines(area.left() + area.top(), area.right() + area.bottom(),
            [&](double sum) { return QLineF(sum - area.top(), area.top(), sum - area.top() - height, area.bottom()); });
    if (style == BrushStyle::FallingLines || style == BrushStyle::DiagonalCross)
      lines(area.left() - area.bottom(), area.right() - area.top(), [&](double difference) {
        return QLineF(difference + area.top(), area.top(), difference + area.bottom(), area.bottom());
      });
  }

  static double FontPixels(const CDC& dc) {
    const CFont& font = dc.state_.font;
    return std::max(font.height != 0 ? std::abs(font.height * dc.ScaleY()) : font.points * dc.dpi_ / 72, 1.0);
  }
  static QFont Font(const CDC& dc) {
    const CFont& wanted = dc.state_.font;
    QFont font(Q(wanted.face));
    font.setPointSizeF(FontPixels(dc) * 72 / dc.device_.logicalDpiY());
    font.setWeight(QFont::Weight(wanted.weight));
    font.setItalic(wanted.italic);
    font.setUnderline(wanted.underline);
    font.setHintingPreference(QFont::PreferNoHinting);  // hinting would move the letters on a screen
    return font;
  }
  static TextRuler Ruler(const CDC& dc) { return {Font(dc), FontPixels(dc)}; }

  static void Raster(const CDC& dc) {
    const RasterMode mode = dc.state_.raster;
    static constexpr QPainter::CompositionMode modes[] = {
        QPainter::CompositionMode_SourceOver, QPainter::RasterOp_SourceXorDestination,
        QPainter::RasterOp_NotSourceXorDestination, QPainter::RasterOp_SourceAndDestination,
        QPainter::RasterOp_NotDestination};
    // Lines can't be combined with the picture below them on paper, so they are drawn as usual.
    dc.painter_->setCompositionMode(modes[dc.printing_ ? 0 : int(mode)]);
    dc.painter_->setRenderHint(QPainter::Antialiasing, mode == RasterMode::Copy);
  }

  static void Shape(const CDC& dc, const QPainterPath& path) {
    Raster(dc);
    Fill(dc, path);
    Outline(dc, path);
  }
};

CDC::CDC(QPainter* painter, QPaintDevice& device, double dpi, CSize size, bool printing)
    : painter_(painter), device_(device), dpi_(dpi), deviceSize_(size), printing_(printing) {
  state_.clip = {0, 0, size.cx, size.cy};
}
CDC::~CDC() = default;

void CDC::Note(DrawnItem::Kind kind, std::vector<CPoint> points, std::string_view text) {
  if (!drawing_) return;
  DrawnItem item{.kind = kind, .points = std::move(points), .text = std::string(text)};
  const bool area = kind != DrawnItem::Kind::Line && kind != DrawnItem::Kind::Arc;
  if (kind == DrawnItem::Kind::Text) {
    item.font = state_.font;
    item.textColor = state_.textColor;
  } else if (kind != DrawnItem::Kind::Picture) {
    item.pen = state_.pen;
    if (area) item.brush = state_.brush;
  }
  drawing_->push_back(std::move(item));
}

std::string Describe(const Drawing& drawing) {
  static constexpr const char* kinds[] = {"line", "polygon", "rectangle", "ellipse", "arc", "text", "fill", "picture"};
  std::string text;
  for (const DrawnItem& item : drawing) {
    text += kinds[int(item.kind)];
    for (const CPoint& point : item.points) text += Format(" %d,%d", std::lround(point.x), std::lround(point.y));
    if (!item.text.empty()) text += " '" + item.text + "'";
    text += '\n';
  }
  return text;
}

void CDC::SetMapMode(MapMode mode) {
  state_.mode = mode;
  if (mode == MapMode::Text) {
    state_.window = state_.viewport = {1, 1};
  } else if (const double units = UnitsPerInch(mode)) {
    state_.window = {units, units};
    state_.viewport = {dpi_, -dpi_};
  }
}

void CDC::SetWindowExt(CSize extent) {
  if (state_.mode < MapMode::Isotropic || extent.cx == 0 || extent.cy == 0) return;
  state_.window = extent;
  EqualiseUnits();
}
void CDC::SetViewportExt(CSize extent) {
  if (state_.mode < MapMode::Isotropic || extent.cx == 0 || extent.cy == 0) return;
  state_.viewport = extent;
  EqualiseUnits();
}

// Makes the scale equal in both directions, by reducing the greater one.
void CDC::EqualiseUnits() {
  if (state_.mode != MapMode::Isotropic) return;
  const double scale = std::min(std::abs(ScaleX()), std::abs(ScaleY()));
  state_.viewport.cx = std::copysign(scale * std::abs(state_.window.cx), state_.viewport.cx);
  state_.viewport.cy = std::copysign(scale * std::abs(state_.window.cy), state_.viewport.cy);
}

CPoint CDC::LPtoDP(CPoint p) const {
  return {(p.x - state_.windowOrigin.x) * ScaleX() + state_.viewportOrigin.x,
          (p.y - state_.windowOrigin.y) * ScaleY() + state_.viewportOrigin.y};
}
CPoint CDC::DPtoLP(CPoint p) const {
  return {(p.x - state_.viewportOrigin.x) / ScaleX() + state_.windowOrigin.x,
          (p.y - state_.viewportOrigin.y) / ScaleY() + state_.windowOrigin.y};
}
CSize CDC::LPtoDP(CSize size) const {
  return {std::abs(size.cx * ScaleX()), std::abs(size.cy * ScaleY())};
}
CSize CDC::DPtoLP(CSize size) const {
  return {std::abs(size.cx / ScaleX()), std::abs(size.cy / ScaleY())};
}

void CDC::LineTo(CPoint point) {
  const CPoint from = std::exchange(state_.position, point);
  Polyline({from, point});
}

void CDC::Polyline(const std::vector<CPoint>& points) {
  Note(DrawnItem::Kind::Line, points);
  if (!painter_ || points.size() < 2) return;
  QPainterPath path;
  path.addPolygon(Tools::Polygon(*this, points));
  Tools::Raster(*this);
  Tools::Outline(*this, path);
}

void CDC::Polygon(const std::vector<CPoint>& points) {
  Note(DrawnItem::Kind::Polygon, points);
  if (!painter_ || points.size() < 2) return;
  QPainterPath path;
  path.setFillRule(Qt::WindingFill);
  path.addPolygon(Tools::Polygon(*this, points));
  path.closeSubpath();
  Tools::Shape(*this, path);
}

void CDC::Rectangle(const CRect& area) {
  Note(DrawnItem::Kind::Rectangle, {area.TopLeft(), area.BottomRight()});
  if (!painter_) return;
  QPainterPath path;
  const QRectF device = Tools::Rect(*this, area);
  path.addRect(QRectF(Tools::Snapped(*this, device.topLeft()), Tools::Snapped(*this, device.bottomRight())));
  Tools::Shape(*this, path);
}

void CDC::Ellipse(const CRect& area) {
  Note(DrawnItem::Kind::Ellipse, {area.TopLeft(), area.BottomRight()});
  if (!painter_) return;
  QPainterPath path;
  path.addEllipse(Tools::Rect(*this, area));
  Tools::Shape(*this, path);
}

void CDC::Arc(const CRect& ellipse, CPoint start, CPoint end) {
  Note(DrawnItem::Kind::Arc, {ellipse.TopLeft(), ellipse.BottomRight(), start, end});
  if (!painter_) return;
  const QRectF area = Tools::Rect(*this, ellipse);
  const auto angle = [&](CPoint ray) {
    const QPointF from = Tools::Point(*this, ray) - area.center();
    return std::atan2(-from.y() * area.width(), from.x() * area.height()) * 180 / M_PI;
  };
  double span = angle(end) - angle(start);
  if (span <= 0) span += 360;
  QPainterPath path;
  path.arcMoveTo(area, angle(start));
  path.arcTo(area, angle(start), span);
  Tools::Raster(*this);
  Tools::Outline(*this, path);
}

void CDC::FillRect(const CRect& area, Color color) {
  if (drawing_)
    drawing_->push_back({.kind = DrawnItem::Kind::Fill,
                         .points = {area.TopLeft(), area.BottomRight()},
                         .brush = {BrushStyle::Solid, color}});
  if (!painter_) return;
  Tools::Raster(*this);
  const QRectF device = Tools::Rect(*this, area);
  painter_->fillRect(printing_ ? device : QRectF(device.toRect()), QColor(color));
}

void CDC::DrawPicture(const CPicture& picture, const CRect& area, bool keepProportions) {
  Note(DrawnItem::Kind::Picture, {area.TopLeft(), area.BottomRight()}, picture.GetPath());
  if (!painter_ || picture.IsEmpty()) return;
  QRectF device = Tools::Rect(*this, area);
  const CSize size = picture.GetSize();
  if (keepProportions && size.cx > 0 && size.cy > 0)
    device.setSize(QSizeF(size.cx, size.cy).scaled(device.size(), Qt::KeepAspectRatio));
  painter_->setCompositionMode(QPainter::CompositionMode_SourceOver);
  painter_->setRenderHint(QPainter::SmoothPixmapTransform);
  if (picture.data_->drawing) {
    picture.data_->drawing->render(painter_, device);
  } else {
    painter_->drawImage(device, picture.data_->image);
  }
}

void CDC::TextOut(CPoint point, std::string_view text) {
  Note(DrawnItem::Kind::Text, {point}, text);
  if (!painter_) return;
  const TextRuler ruler = Tools::Ruler(*this);
  const double width = ruler.Width(text);
  const double x = state_.alignX == AlignX::Left ? 0 : state_.alignX == AlignX::Right ? -width : -width / 2;
  const double y = state_.alignY == AlignY::Top        ? ruler.Ascent()
                   : state_.alignY == AlignY::Baseline ? 0
                                                       : -ruler.Descent();
  painter_->save();
  painter_->setCompositionMode(QPainter::CompositionMode_SourceOver);
  painter_->setRenderHint(QPainter::TextAntialiasing);
  painter_->translate(Tools::Point(*this, point));
  painter_->rotate(-state_.font.rotation);
  if (state_.opaque) painter_->fillRect(QRectF(x, y - ruler.Ascent(), width, ruler.Height()), Qt::white);
  painter_->setPen(QColor(state_.textColor));
  painter_->setFont(Tools::Font(*this));
  painter_->drawText(QPointF(x, y), Q(text));
  painter_->restore();
}

namespace {

std::vector<std::string> BreakLines(std::string_view text, double width, const TextRuler& ruler, bool wrap) {
  std::vector<std::string> lines;
  for (const std::string& paragraph : Split(text, '\n')) {
    if (!wrap) {
      lines.push_back(paragraph);
      continue;
    }
    std::string line;
    for (const std::string& word : Split(paragraph, ' ')) {
      const std::string longer = line.empty() ? word : line + " " + word;
      if (!line.empty() && ruler.Width(longer) > width) {
        lines.push_back(std::exchange(line, word));
      } else {
        line = longer;
      }
    }
    lines.push_back(line);
  }
  return lines;
}

}  // namespace

namespace {

std::string Shortened(const std::string& line, double width, const TextRuler& ruler) {
  if (ruler.Width(line) <= width) return line;
  size_t characters = CharacterCount(line);
  std::string shown;
  do {
    shown = LeftCharacters(line, --characters) + "…";
  } while (characters > 0 && ruler.Width(shown) > width);
  return shown;
}

}  // namespace

void CDC::DrawText(std::string_view text, const CRect& area, unsigned flags) {
  const TextRuler ruler = Tools::Ruler(*this);
  const QRectF device = Tools::Rect(*this, area);
  const std::vector<std::string> lines = BreakLines(text, device.width(), ruler, flags & DT_WORDBREAK);
  const double height = ruler.Height() * double(lines.size());
  double y = device.top();
  if (flags & DT_VCENTER) y += (device.height() - height) / 2;
  if (flags & DT_BOTTOM) y = device.bottom() - height;
  const AlignX side = flags & DT_CENTER ? AlignX::Center : flags & DT_RIGHT ? AlignX::Right : AlignX::Left;
  const double x = side == AlignX::Left ? device.left() : side == AlignX::Right ? device.right() : device.center().x();
  const auto former = std::pair(state_.alignX, state_.alignY);
  SetTextAlign(side, AlignY::Top);
  for (const std::string& line : lines) {
    const std::string shown = flags & DT_END_ELLIPSIS ? Shortened(line, device.width(), ruler) : line;
    if (!shown.empty()) TextOut(DPtoLP(CPoint(x, y)), shown);
    y += ruler.Height();
  }
  SetTextAlign(former.first, former.second);
}

double CDC::GetTextHeight(std::string_view text, double width) const {
  const TextRuler ruler = Tools::Ruler(*this);
  const double lines = double(BreakLines(text, std::abs(width * ScaleX()), ruler, true).size());
  return std::abs(lines * ruler.Height() / ScaleY());
}

CSize CDC::GetTextExtent(std::string_view text) const {
  const TextRuler ruler = Tools::Ruler(*this);
  return DPtoLP(CSize(ruler.Width(text), ruler.Height()));
}

TextMetrics CDC::GetTextMetrics() const {
  const TextRuler ruler = Tools::Ruler(*this);
  const auto down = [&](double pixels) { return std::abs(pixels / ScaleY()); };
  const auto across = [&](double pixels) { return std::abs(pixels / ScaleX()); };
  return {.height = down(ruler.Height()),
          .ascent = down(ruler.Ascent()),
          .descent = down(ruler.Descent()),
          .averageWidth = across(ruler.AverageWidth()),
          .maxWidth = across(ruler.MaxWidth())};
}

void CDC::IntersectClipRect(const CRect& area) {
  const QRectF device = Tools::Rect(*this, area);
  CRect box;
  box.IntersectRect(state_.clip, {device.left(), device.top(), device.right(), device.bottom()});
  state_.clip = box;
  if (painter_) painter_->setClipRect(device, Qt::IntersectClip);
}

void CDC::ExcludeClipRect(const CRect& area) {
  if (!painter_) return;
  const CRect& box = state_.clip;
  QPainterPath path;
  path.setFillRule(Qt::OddEvenFill);
  path.addRect(QRectF(box.left, box.top, box.Width(), box.Height()));
  path.addRect(Tools::Rect(*this, area).intersected(path.boundingRect()));
  painter_->setClipPath(path, Qt::IntersectClip);
}

CRect CDC::GetClipBox() const {
  const CPoint a = DPtoLP(state_.clip.TopLeft()), b = DPtoLP(state_.clip.BottomRight());
  CRect box(a.x, a.y, b.x, b.y);
  box.NormalizeRect();
  return box;
}

int CDC::SaveDC() {
  saved_.push_back(state_);
  if (painter_) painter_->save();
  return int(saved_.size());
}

void CDC::RestoreDC(int saved) {
  const size_t level = saved < 0 ? saved_.size() : size_t(saved);
  while (level > 0 && saved_.size() >= level) {
    state_ = saved_.back();
    saved_.pop_back();
    if (painter_) painter_->restore();
  }
}

struct CMeasureDC::Device {
  explicit Device(double dpi) : image(1, 1, QImage::Format_RGB32) {
    Toolkit();  // fonts need a running toolkit
    image.setDotsPerMeterX(int(std::lround(dpi / 0.0254)));
    image.setDotsPerMeterY(int(std::lround(dpi / 0.0254)));
  }
  QImage image;
};

CMeasureDC::CMeasureDC() : CMeasureDC(CSize(800, 600)) {}
CMeasureDC::CMeasureDC(CSize size, double dpi) : CMeasureDC(std::make_shared<Device>(dpi), size, dpi) {}
CMeasureDC::CMeasureDC(std::shared_ptr<Device> device, CSize size, double dpi)
    : CDC(nullptr, device->image, dpi, size, false), held_(std::move(device)) {}
