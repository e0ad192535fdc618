#pragma once
// Draws on a window, on a page, or into a recording. Coordinates are logical. Mode, origins and extents define how the
// window rectangle (logical) is mapped to the viewport rectangle (pixels of the device).
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/ui/Geometry.h"

class CWnd;
class QPainter;
class QPaintDevice;

using Color = uint32_t;  // 0xRRGGBB
constexpr Color Rgb(int red, int green, int blue) {
  return Color(red << 16 | green << 8 | blue);
}

enum class PenStyle { Solid, Dash, Dot, DashDot, None };
struct CPen {
  PenStyle style = PenStyle::Solid;
  double width = 0;  // logical units; 0: one pixel at any scale
  Color color = 0;
  bool operator==(const CPen&) const = default;
};

enum class BrushStyle { None, Solid, Horizontal, Vertical, FallingLines, RisingLines, Cross, DiagonalCross, Pattern };
struct CBrush {
  BrushStyle style = BrushStyle::None;
  Color color = 0xffffff;
  std::string pattern = {};  // for Pattern: the picture file that is repeated
  bool operator==(const CBrush&) const = default;
};

struct CFont {
  std::string face = "Arial";
  double points = 9;  // size on screen and on paper
  double height = 0;  // logical units; if it isn't 0, it replaces `points`
  int weight = 400;   // 700: bold
  bool italic = false, underline = false;
  double rotation = 0;  // degrees, counter-clockwise
  bool operator==(const CFont&) const = default;
};

struct TextMetrics {
  double height = 0, ascent = 0, descent = 0, averageWidth = 0, maxWidth = 0;
};

enum class MapMode {
  Text,         // unit: 1 pixel; y points down
  LoMetric,     // unit: 0.1 mm; y points up
  HiMetric,     // unit: 0.01 mm; y points up
  LoEnglish,    // unit: 0.01 inch; y points up
  HiEnglish,    // unit: 0.001 inch; y points up
  Twips,        // unit: 1/1440 inch; y points up
  Isotropic,    // unit set by SetWindowExt and SetViewportExt, equal in both directions
  Anisotropic,  // units set by SetWindowExt and SetViewportExt, one for each direction
};

// The place of a text relative to its reference point.
enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Baseline, Bottom };

enum class RasterMode { Copy, Xor, NotXor, Mask, Invert };

// Flags for DrawText, which can be added up.
enum DrawTextFlags : unsigned {
  DT_LEFT = 0,
  DT_CENTER = 1,
  DT_RIGHT = 2,
  DT_VCENTER = 4,
  DT_BOTTOM = 8,
  DT_WORDBREAK = 16,
  DT_END_ELLIPSIS = 32  // shortens a line that is wider than the area: "A long na…"
};

// A picture from a file of any usual kind, also SVG.
class CPicture {
 public:
  CPicture() = default;
  explicit CPicture(const std::string& path);
  bool IsEmpty() const { return !data_; }
  CSize GetSize() const;  // pixels; for SVG, the units of the drawing
  const std::string& GetPath() const { return path_; }
  // Returns why the file could not be read; empty if it was read, or doesn't exist.
  const std::string& GetRefusal() const { return refusal_; }

 private:
  friend class CDC;
  struct Data;
  std::string path_, refusal_;
  std::shared_ptr<const Data> data_;
};

// Something that was drawn, in logical coordinates.
struct DrawnItem {
  enum class Kind { Line, Polygon, Rectangle, Ellipse, Arc, Text, Fill, Picture };
  Kind kind;
  std::vector<CPoint> points;  // corners; for a text, its reference point
  std::string text = {};       // a text, or the path of a picture
  CPen pen = {};
  CBrush brush = {};
  CFont font = {};
  Color textColor = 0;
  bool operator==(const DrawnItem&) const = default;
};
using Drawing = std::vector<DrawnItem>;
// Returns one line for each item, such as "text 120,45 'B1'", with whole coordinates. Tests compare and print this.
std::string Describe(const Drawing& drawing);

class CDC {
 public:
  CDC(const CDC&) = delete;
  CDC& operator=(const CDC&) = delete;
  virtual ~CDC();

  bool IsPrinting() const { return printing_; }        // true also for the preview
  CSize GetDeviceSize() const { return deviceSize_; }  // in pixels
  double GetDpi() const { return dpi_; }

  // These functions set how logical coordinates are converted to pixels. LPtoDP converts to pixels, and DPtoLP back.
  void SetMapMode(MapMode mode);
  void SetWindowOrg(CPoint origin) { state_.windowOrigin = origin; }
  void SetWindowExt(CSize extent);
  void SetViewportOrg(CPoint origin) { state_.viewportOrigin = origin; }
  void SetViewportExt(CSize extent);
  CPoint LPtoDP(CPoint logical) const;
  CPoint DPtoLP(CPoint device) const;
  CSize LPtoDP(CSize logical) const;  // width and height are always positive
  CSize DPtoLP(CSize device) const;

  // The functions that set a pen, a brush, a font, a colour or a mode return the former value.
  CPen SetPen(const CPen& pen) { return std::exchange(state_.pen, pen); }
  CBrush SetBrush(const CBrush& brush) { return std::exchange(state_.brush, brush); }
  CFont SetFont(const CFont& font) { return std::exchange(state_.font, font); }
  Color SetTextColor(Color color) { return std::exchange(state_.textColor, color); }
  // Sets whether texts and hatches get a white background.
  bool SetOpaque(bool opaque) { return std::exchange(state_.opaque, opaque); }
  RasterMode SetRasterMode(RasterMode mode) { return std::exchange(state_.raster, mode); }
  void SetTextAlign(AlignX x, AlignY y) { state_.alignX = x, state_.alignY = y; }
  const CPen& GetPen() const { return state_.pen; }
  const CBrush& GetBrush() const { return state_.brush; }
  const CFont& GetFont() const { return state_.font; }

  void MoveTo(CPoint point) { state_.position = point; }
  void MoveTo(double x, double y) { MoveTo(CPoint(x, y)); }
  void LineTo(CPoint point);
  void LineTo(double x, double y) { LineTo(CPoint(x, y)); }
  void Polyline(const std::vector<CPoint>& points);
  void Polygon(const std::vector<CPoint>& points);
  void Rectangle(const CRect& area);
  void Ellipse(const CRect& area);
  // Draws an arc counter-clockwise, from the ray through `start` to the ray through `end`.
  void Arc(const CRect& ellipse, CPoint start, CPoint end);
  void FillRect(const CRect& area, Color color);  // without an outline
  void DrawPicture(const CPicture& picture, const CRect& area, bool keepProportions = true);

  void TextOut(CPoint point, std::string_view text);
  void TextOut(double x, double y, std::string_view text) { TextOut(CPoint(x, y), text); }
  void DrawText(std::string_view text, const CRect& area, unsigned flags = DT_LEFT);
  double GetTextHeight(std::string_view text, double width) const;  // of a text that is wrapped at `width`
  CSize GetTextExtent(std::string_view text) const;                 // in logical units, for a text without rotation
  TextMetrics GetTextMetrics() const;

  // Later drawing appears only inside `area`, or with ExcludeClipRect only outside it.
  void IntersectClipRect(const CRect& area);
  void ExcludeClipRect(const CRect& area);
  CRect GetClipBox() const;  // in logical coordinates; left and top are the smaller values

  int SaveDC();
  void RestoreDC(int saved = -1);  // -1: the state that was saved last

  // From now on, everything that is drawn is also added to `drawing`.
  void Record(Drawing* drawing) { drawing_ = drawing; }

 protected:
  // If `painter` is null, nothing appears, but texts can still be measured.
  CDC(QPainter* painter, QPaintDevice& device, double dpi, CSize size, bool printing);

 private:
  friend class WindowEvents;
  friend class PageRun;
  struct State {
    MapMode mode = MapMode::Text;
    CPoint windowOrigin, viewportOrigin;
    CSize window{1, 1}, viewport{1, 1};
    CPen pen;
    CBrush brush{BrushStyle::Solid, 0xffffff};
    CFont font;
    Color textColor = 0;
    bool opaque = false;
    RasterMode raster = RasterMode::Copy;
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    CPoint position;
    CRect clip;  // box around the area in which drawing appears, in pixels
  };
  struct Tools;
  void EqualiseUnits();
  double ScaleX() const { return state_.viewport.cx / state_.window.cx; }
  double ScaleY() const { return state_.viewport.cy / state_.window.cy; }
  void Note(DrawnItem::Kind kind, std::vector<CPoint> points, std::string_view text = {});

  QPainter* painter_;
  QPaintDevice& device_;
  double dpi_;
  CSize deviceSize_;
  bool printing_;
  Drawing* drawing_ = nullptr;
  State state_;
  std::vector<State> saved_;
};

// Measures texts and converts coordinates like a window, but paints nothing.
class CMeasureDC : public CDC {
 public:
  CMeasureDC();
  explicit CMeasureDC(CSize size, double dpi = 96);

 private:
  struct Device;
  explicit CMeasureDC(std::shared_ptr<Device> device, CSize size, double dpi);
  std::shared_ptr<Device> held_;
};

// Records what is drawn, for tests and exports.
class CRecordingDC : public CMeasureDC {
 public:
  explicit CRecordingDC(CSize size = {800, 600}, double dpi = 96) : CMeasureDC(size, dpi) { Record(&items); }
  Drawing items;
};

// Restores all settings of the device context at the end of a block.
class CSavedDC {
 public:
  explicit CSavedDC(CDC& dc) : dc_(dc), saved_(dc.SaveDC()) {}
  ~CSavedDC() { dc_.RestoreDC(saved_); }
  CSavedDC(const CSavedDC&) = delete;
  CSavedDC& operator=(const CSavedDC&) = delete;

 private:
  CDC& dc_;
  int saved_;
};
