#pragma once
#include "platform/ui/DataExchange.h"
#include "platform/ui/Wnd.h"

inline constexpr int IDOK = 1, IDCANCEL = 2, IDABORT = 3, IDRETRY = 4, IDIGNORE = 5, IDYES = 6, IDNO = 7, IDCLOSE = 8;

// A window made from a form: modal, modeless, or embedded in a view.
class CDialog : public CWnd {
 public:
  explicit CDialog(int form, CWnd* parent = nullptr);

  int DoModal();                  // returns what EndDialog was given
  void Create();                  // modeless; stays hidden until ShowWindow
  void CreateInside(CWnd& host);  // without a frame of its own, filling a view or an `area`
  void EndDialog(int result);
  void DestroyWindow();  // closes it; safe inside its own handlers

 protected:
  // For dialogs that others put into their own windows: builds the form, and later fills it.
  void BuildInside(CWnd& host, QWidget* outside);
  void Begin();

  // After the form is built. The base fills the controls; true leaves the focus to the first of them.
  virtual bool OnInitDialog();
  virtual void OnOK();      // checks and keeps the values, then closes
  virtual void OnCancel();  // also Escape and the close box
  // Makes what stands in the window; the base builds the form.
  virtual void CreateContent(QWidget* widget);

 private:
  friend class DialogWidget;
  friend class CPropertySheet;
  void Build(QWidget* widget);

  int formNumber_;
  int result_ = IDCANCEL;
  bool modal_ = false, embedded_ = false;
};
