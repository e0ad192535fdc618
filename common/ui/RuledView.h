#pragma once
// Shows a drawing of a model between two rulers. The area that the program chooses fills the window, and the user can
// scroll to the rest. The drawing is printed on one page. Texts that have no room in it follow on further pages.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/ui/ModelWindow.h"
#include "common/ui/PageHeader.h"
#include "platform/ui/View.h"

class ModelRuler;
struct WFormatSettings;

class RuledView : public CScrollView {
 public:
  ModelWindow GetWindow() const;

 protected:
  RuledView() { EnablePrinting(); }

  // The fitted area is the part of the model that fills the window until the user scrolls.
  virtual ModelArea GetFittedArea() const = 0;
  virtual ModelArea GetScrollArea() const { return GetFittedArea(); }
  // The window size at which the fitted area fills the window.
  virtual CSize GetFittedSize() const { return GetOuterSize(); }
  // Returns the part of GetFittedSize that is left for the drawing, without rulers and scroll bars.
  CSize GetFittedRoom() const;
  virtual int GetRulerSpacing() const { return 5; }  // least distance of ticks, in pixels
  // Calls `action` with the units and formats of the document.
  virtual void WithFormats(const std::function<void(const WFormatSettings&)>& action) const = 0;
  virtual bool DrawContent(CDC& dc, const ModelWindow& window) = 0;  // returns false if a text had no room
  virtual void ShowPosition(const WPoint& position) const = 0;       // shows the mouse's position next to the drawing

  virtual PageHeader MakePrintHeader() const = 0;
  virtual ModelArea GetPrintedArea(CDC& dc, CSize page) const = 0;
  // Returns the page width that the drawing needs, in heights of a text line. On narrower paper the font from the
  // settings is reduced, but not below 7 points.
  virtual double GetPrintedLines() const { return 0; }
  virtual std::string GetPrintFootnote(bool /*complete*/) const { return {}; }
  virtual std::vector<std::string> GetPrintAppendix() const { return {}; }  // texts that have no room in the drawing

  virtual void Refit();  // call this after the area to be shown has changed
  // True if the user has zoomed or moved the fitted area. The view then adds room above this area and to the right of
  // it. So the lower left corner of the area can be scrolled to that of the window.
  bool isMoved_ = false;
  void ScrollToFitted();  // to the lower left corner of the fitted area
  // True if the drawing has a new size, and the window hasn't scrolled to it yet. A click would miss what the user saw.
  bool IsScrollDue() const { return scrollsDue_ > 0; }

  void OnCreate() override;
  void OnDraw(CDC& dc) override;
  bool OnPreparePrinting(CPrintInfo& info) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  void OnMouseMove(const MousePress& mouse) override;

 private:
  friend class ModelRuler;
  CSize GetViewportSize() const;
  void PrintPage(CDC& dc, CPrintInfo& info, const WFormatSettings& format);
  bool PrintDrawing(CDC& dc, CRect& page);
  void ScrollSoon(std::function<CPoint()> findCorner);

  ModelRuler *topRuler_ = nullptr, *leftRuler_ = nullptr;
  ModelArea area_;
  double scale_ = 1;
  int scrollsDue_ = 0;
  std::optional<CPoint> keptCorner_;  // where the last of these scrolls leads, if it keeps the drawing in place
};
