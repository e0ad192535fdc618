#pragma once
#include "platform/ui/Wnd.h"

class CDocument;
class CFrameWnd;

// Shows a document, or a part of it, inside a frame. The base draws: OnDraw paints from the document and changes
// nothing.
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

 protected:
  virtual void OnDraw(CDC&) {}
  void OnPaint(CDC& dc) override;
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
  void Create(CWnd& host, QWidget* parent, CDocument* document);

  void LeaveDocument();

  CDocument* document_ = nullptr;  // still known while the view's last handler runs
  bool told_ = false;              // by UpdateAllViews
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
