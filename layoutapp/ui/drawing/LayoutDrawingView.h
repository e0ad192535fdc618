#pragma once
// The base of the plan and the elevation. The wheel zooms, and dragging with the right button moves the drawing.
// Captions and key stay at the edges of the window.
#include <optional>

#include "common/settings/layout/LayoutSettings.h"
#include "common/ui/RuledView.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

class PicturePainter;
class WLDocument;

class LayoutDrawingView : public RuledView {
 public:
  void OnUpdate(CView* sender, int hint, CObject* object) override;

  LayoutViewSettings::View GetKind() const {
    return settings_ == &LayoutParts::plan ? LayoutViewSettings::Plan : LayoutViewSettings::Elevation;
  }
  // Returns height divided by width of the visible area between captions and key.
  // Returns nothing before the window has a size.
  std::optional<float> GetProportion() const;

 protected:
  // `settings`: the part of the building's settings that stores the visible area.
  explicit LayoutDrawingView(LayoutViewSettings LayoutParts::*settings);

  WLDocument& GetDoc() const;
  const ShownDrawing& GetDrawing() const;  // drawing of the building as it is now
  virtual ShownDrawing Describe(const DrawingInput& input) const = 0;
  virtual bool ShowsForces() const = 0;
  virtual bool FollowsSelection() const { return false; }  // true: the drawing depends on the selection
  ModelAxes GetAxes() const { return {GetDrawing().across, GetDrawing().up}; }
  virtual bool ShowsGrid() const { return true; }
  virtual void DrawBehind(CDC&, const ModelWindow&) const {}
  // Draws what is being edited on top of the drawing. Isn't called for printing.
  virtual void DrawEdited(PicturePainter&) const {}

  ModelArea GetFittedArea() const override;
  ModelArea GetScrollArea() const override;
  CSize GetFittedSize() const override;
  int GetRulerSpacing() const override { return area_.rulerSpacing; }
  void WithFormats(const std::function<void(const WFormatSettings&)>& action) const override;
  bool DrawContent(CDC& dc, const ModelWindow& window) override;
  ModelArea GetPrintedArea(CDC& dc, CSize page) const override;
  std::string GetPrintFootnote(bool complete) const override;

  void OnInitialUpdate() override;
  void OnMouseMove(const MousePress& mouse) override;
  bool OnMouseWheel(const MousePress& mouse, double steps) override;
  void OnMouseLeave() override;
  void OnRButtonDown(const MousePress& mouse) override;
  void OnRButtonUp(const MousePress& mouse) override;
  void OnContextMenu(CPoint screenPoint) override;
  virtual int GetContextMenu() const = 0;
  virtual void ShowCursor(const MousePress&) {}
  void FitForNow(bool fit) { fitsForNow_ = mustScroll_ = fit; }
  bool IsPanned() const { return panned_.has_value(); }

 private:
  bool IsFitted() const { return area_.fitToModel || fitsForNow_; }
  ModelArea FitAround(const ShownDrawing& drawing, double largestShare = 1) const;
  struct Strips {
    double above = 0, below = 0;
  };
  Strips GetStrips() const;
  void ChangeArea(const std::function<void(LayoutViewSettings&)>& change);
  void ChangeAreaSoon(std::function<void(LayoutViewSettings&)> change);
  void KeepArea();  // stores the visible area in the document
  void ShowArea();
  void ToggleGrid();

  LayoutViewSettings LayoutParts::*const settings_;
  LayoutViewSettings area_;  // the visible area, which the document stores
  bool mustScroll_ = false;  // scrolls to the fitted drawing when it is painted next
  bool fitsForNow_ = false;  // shows the whole drawing until the user zooms; the document doesn't store this
  mutable ShownDrawing drawing_;
  mutable bool isCurrent_ = false;  // false: the drawing is updated when it becomes visible
  bool mustFit_ = true;
  struct Pan {
    CPoint from, to;               // places of the mouse on the screen: at the start of the drag, and now
    double height = 0;             // height of the visible area when the drag began
    std::optional<WPoint> corner;  // corner of the area before the drag
    bool hasMoved = false;
  };
  void PanTo(Pan& pan);
  std::optional<Pan> panned_;  // the drag with the right mouse button; empty: there is none
  int hiddenGrid_ = 0;         // interval of the hidden grid
  CSize paintedSize_;          // size of the window when the drawing was last fitted to it
};
