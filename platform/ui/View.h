#pragma once
#include "platform/ui/DC.h"
#include "platform/ui/Print.h"
#include "platform/ui/Wnd.h"

class CDocument;
class CFrameWnd;

// Shows a document, or a part of it, inside a frame. The base draws: OnDraw paints from the document and changes
// nothing. Rubber lines and marks are state of the view that OnDraw paints last.
class CView : public CWnd {
 public:
  CView() = default;
  ~CView() override;

  CDocument* GetDocument() const { return document_; }
  bool IsActiveView() const;

  // Called once the document is filled; by some documents again, when they are filled anew.
  virtual void OnInitialUpdate();
  // Something in the document changed. `sender` is the view that changed it, `hint` and `object` say what.
  virtual void OnUpdate(CView* sender, int hint, CObject* object);
  // This view becomes, or ceases to be, the one that commands go to.
  virtual void OnActivateView(bool /*activate*/, CView* /*activated*/, CView* /*deactivated*/) {}

  // Pixels of the view as logical coordinates of its drawing, and back.
  CPoint ToLogical(CPoint pixels);
  CPoint ToPixels(CPoint logical);

 protected:
  virtual void OnDraw(CDC&) {}
  // Sets mapping and origins, on the screen (`info` is null) and for each page.
  virtual void OnPrepareDC(CDC& dc, CPrintInfo* info);
  void OnPaint(CDC& dc) override;

  // --- printing; EnablePrinting in the constructor gives the view the commands for it ---
  void EnablePrinting();
  virtual bool OnPreparePrinting(CPrintInfo&) { return true; }  // false: no job
  virtual void OnBeginPrinting(CDC&, CPrintInfo&) {}            // measures, and counts the pages
  virtual void OnPrint(CDC& dc, CPrintInfo&) { OnDraw(dc); }    // one page
  virtual void OnEndPrinting(CDC&, CPrintInfo&) {}

  // Makes the widget; the base makes an empty one that OnDraw paints.
  virtual QWidget* CreateWidget(QWidget* parent);
  // After the widget is made, before the document is filled.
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

  CDocument* document_ = nullptr;  // still known while the view's last handler runs
  bool told_ = false;              // by UpdateAllViews
};

// A drawing that is larger than its window, or fitted into it.
class CScrollView : public CView {
 public:
  // The drawing's size in units of the mode, from its upper left corner; with y up that lies at (0, 0) too.
  void SetScrollSizes(MapMode mode, CSize size);
  // Fits the size into the window, without scroll bars; a negative height lets y grow upwards from the lower edge.
  void SetScaleToFitSize(CSize size);
  CSize GetTotalSize() const { return size_; }
  CSize GetOuterSize() const;  // pixels of the window with its rulers and scroll bars
  void ScrollToShow(const CRect& logical);
  // What stands in the upper left corner of the window.
  CPoint GetScrollPosition();
  void ScrollToPosition(CPoint logical);
  // Windows that draw themselves above and at the left of the drawing, and stay when it scrolls. They are painted anew
  // after every scroll.
  void SetRulers(std::unique_ptr<CWnd> top, std::unique_ptr<CWnd> left, int pixels);
  // Pixels of the drawing that have scrolled out at the left and at the top: what a ruler begins with.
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

// A view made from a form. It scrolls when its frame is too small.
class CFormView : public CView {
 public:
  explicit CFormView(int form) : formNumber_(form) {}
  void OnInitialUpdate() override;  // fills the controls

 protected:
  QWidget* CreateWidget(QWidget* parent) override;

 private:
  int formNumber_;
};
