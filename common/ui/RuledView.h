#pragma once
// A drawing of a model between two rulers. What the program wants to see fills the window, and what lies beyond it is
// scrolled to. It prints on one page, with what found no room in the drawing on more.
#include <functional>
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

  virtual ModelArea GetFittedArea() const = 0;
  virtual ModelArea GetScrollArea() const { return GetFittedArea(); }
  virtual CSize GetFittedSize() const { return GetOuterSize(); }  // of a window that the fitted area fills
  CSize GetFittedRoom() const;                                    // of the fitted area, in that window
  virtual int GetRulerSpacing() const { return 5; }               // pixels between the finest marks, at least
  // Calls the action while the units and formats of the document hold.
  virtual void WithFormats(const std::function<void(const WFormatSettings&)>& action) const = 0;
  virtual bool DrawContent(CDC& dc, const ModelWindow& window) = 0;  // false: something has found no room
  virtual void ShowPosition(const WPoint& position) const = 0;       // of the mouse, beside the drawing

  virtual PageHeader MakePrintHeader() const = 0;
  virtual ModelArea GetPrintedArea(CDC& dc, CSize page) const = 0;
  // Heights of a line of text across the page: on narrow paper the font of the settings shrinks for them, to 7 points.
  virtual double GetPrintedLines() const { return 0; }
  virtual std::string GetPrintFootnote(bool /*complete*/) const { return {}; }
  virtual std::vector<std::string> GetPrintAppendix() const { return {}; }  // where the drawing is not complete

  virtual void Refit();  // after a change of what there is to see
  // The user has moved the fitted area: there is room to scroll to its corner wherever it is.
  bool isMoved_ = false;
  void ScrollToFitted();  // brings the lower left corner of the fitted area into that of the window

  void OnCreate() override;
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  void OnMouseMove(const MousePress& mouse) override;

 private:
  friend class ModelRuler;
  CSize GetViewportSize() const;
  void PrintPage(CDC& dc, CPrintInfo& info, const WFormatSettings& format);
  bool PrintDrawing(CDC& dc, CRect& page);

  ModelRuler *topRuler_ = nullptr, *leftRuler_ = nullptr;
  ModelArea area_;
  double scale_ = 1;
};
