#pragma once
#include "platform/ui/DataExchange.h"
#include "platform/ui/Wnd.h"

inline constexpr int IDOK = 1, IDCANCEL = 2, IDABORT = 3, IDRETRY = 4, IDIGNORE = 5, IDYES = 6, IDNO = 7, IDCLOSE = 8;

// A window that is made from a form. It is modal, modeless, or embedded in a view.
class CDialog : public CWnd {
 public:
  explicit CDialog(int form, CWnd* parent = nullptr);

  int DoModal();                  // returns the argument of EndDialog
  void Create();                  // modeless; hidden until ShowWindow
  void CreateInside(CWnd& host);  // without a frame; fills a view or an `area`
  void EndDialog(int result);
  void DestroyWindow();  // closes the dialog; its own handlers may call this

 protected:
  // For classes that put a dialog into their own window: BuildInside builds the form, and Begin fills it later.
  void BuildInside(CWnd& host, QWidget* outside);
  void Begin();

  // Called after the form was built. The base fills the controls. If it returns true, the first control gets the focus.
  virtual bool OnInitDialog();
  virtual void OnOK();      // checks and keeps the values, then closes
  virtual void OnCancel();  // also for Escape and the close button
  // Creates the content of the window. The base builds the form.
  virtual void CreateContent(QWidget* widget);

 private:
  friend class DialogWidget;
  friend class CPropertySheet;
  void Build(QWidget* widget);

  int formNumber_;
  int result_ = IDCANCEL;
  bool modal_ = false, embedded_ = false;
};
