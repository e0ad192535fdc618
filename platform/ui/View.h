#pragma once
#include "platform/ui/DC.h"
#include "platform/ui/Print.h"
#include "platform/ui/Wnd.h"

class CDocument;
class CFrameWnd;

// Shows a document, or a part of it, inside a frame. OnDraw paints the document, and changes nothing. Marks, and lines
// that follow the mouse, belong to the view; OnDraw paints them last.
class CView : public CWnd {
 public:
  CView() = default;
  ~CView() override;

  CDocument* GetDocument() const { return document_; }
  bool IsActiveView() const;

  // Called when the document has its content. Some documents call it again when they get new content.
  virtual void OnInitialUpdate();
  // Called when something in the document has changed. `sender`: the view that changed
  // it. `hint` and `object`: what has changed.
  virtual void OnUpdate(CView* sender, int hint, CObject* object);
  // Called when this view becomes the active one, which gets the commands, and when another view becomes active.
  virtual void OnActivateView(bool /*activate*/, CView* /*activated*/, CView* /*deactivated*/) {}

  // Convert between pixels of the view and logical coordinates of its drawing.
  CPoint ToLogical(CPoint pixels);
  CPoint ToPixels(CPoint logical);

 protected:
  virtual void OnDraw(CDC&) {}
  // Sets mapping and origins, on the screen (`info` is null) and for each page.
  virtual void OnPrepareDC(CDC& dc, CPrintInfo* info);
  void OnPaint(CDC& dc) override;

  // Gives this view the commands for printing. Its constructor has to call this.
  void EnablePrinting();
  virtual bool OnPreparePrinting(CPrintInfo&) { return true; }  // false: there will be no job
  virtual void OnBeginPrinting(CDC&, CPrintInfo&) {}            // measures, and counts the pages
  virtual void OnPrint(CDC& dc, CPrintInfo&) { OnDraw(dc); }    // prints one page
  virtual void OnEndPrinting(CDC&, CPrintInfo&) {}

  // Creates the widget. That of the base is empty, and OnDraw paints it.
  virtual QWidget* CreateWidget(QWidget* parent);
  // Called after the widget was created, and before the document has its content.
  virtual void OnCreate() {}
  CCmdTarget* GetPartner() override;

 private:
  friend class CDocument;
  friend class CFrameWnd;
  friend class CMDIFrameWnd;
  friend class CSplitterWnd;
  friend class PageRun;
  void Create(CWnd& host, QWidget* parent, CDocument* document);
  void LeaveDocument();

  CDocument* document_ = nullptr;  // stays valid while the last handler of the view runs
  bool told_ = false;              // true: UpdateAllViews includes this view
};

// A drawing that is larger than its window, or fitted into it.
class CScrollView : public CView {
 public:
  // Sets the size of the drawing in units of the mode. The upper left corner of
  // the drawing is (0, 0), even if y points up.
  void SetScrollSizes(MapMode mode, CSize size);
  // Fits a drawing of this size into the window, without scroll bars. If the height is
  // negative, y points up from the lower edge.
  void SetScaleToFitSize(CSize size);
  CSize GetTotalSize() const { return size_; }
  CSize GetOuterSize() const;  // pixels of the window, with its rulers and scroll bars
  void ScrollToShow(const CRect& logical);
  // The logical point in the upper left corner of the window.
  CPoint GetScrollPosition();
  void ScrollToPosition(CPoint logical);
  // Adds windows above the drawing and at its left. They don't scroll with the drawing,
  // but are painted again after every scroll.
  void SetRulers(std::unique_ptr<CWnd> top, std::unique_ptr<CWnd> left, int pixels);
  // Returns how many pixels of the drawing are hidden at the left and at the top. The rulers begin at this value.
  CPoint GetDeviceScrollPosition() const;

 protected:
  QWidget* CreateWidget(QWidget* parent) override;
  void OnPrepareDC(CDC& dc, CPrintInfo* info) override;

 private:
  MapMode mode_ = MapMode::Text;
  CSize size_;
  bool fitted_ = false;
  std::unique_ptr<CWnd> topRuler_, leftRuler_;
};

// A view that is made from a form. It scrolls if its frame is too small.
class CFormView : public CView {
 public:
  explicit CFormView(int form) : formNumber_(form) {}
  void OnInitialUpdate() override;  // fills the controls

 protected:
  QWidget* CreateWidget(QWidget* parent) override;

 private:
  int formNumber_;
};
