#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/ui/CmdTarget.h"
#include "platform/ui/Geometry.h"

class CDataExchange;
class CDC;
class CFrameWnd;
class CResources;
class CWnd;
class QWidget;
struct FormBody;

// What a control tells the form that it stands in. Only what the user does is told; but an edit also tells when code
// writes a different text into it. Nothing is told while UpdateData runs, and a handler is never entered again while
// it still works, whatever it writes.
enum class Notify {
  Clicked,        // button, check, radio, link; a row of a list, selected before or not
  DoubleClicked,  // list, tree
  Changed,        // text of an edit or of an editable combo box, position of a spin
  Selected,       // list, combo box, tree, tabs: another selection
  Chosen,         // combo box: the list closed with an entry taken
  Edited,         // list: a cell took a new text
  ColumnClicked,  // list
  FocusGained,
  FocusLost,
  Return,        // Enter in an edit or an editable combo box
  RightClicked,  // list, tree
};

// Keys that a window can be told about beside characters.
enum class Key {
  None,
  Character,
  Enter,
  Escape,
  Tab,
  Backspace,
  Delete,
  Insert,
  Home,
  End,
  PageUp,
  PageDown,
  Left,
  Right,
  Up,
  Down,
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12
};
struct KeyPress {
  Key key = Key::None;
  std::string text;  // the character typed
  bool shift = false, ctrl = false, alt = false;
};
struct MousePress {
  CPoint point;  // pixels from the window's upper left corner
  bool left = false, right = false, shift = false, ctrl = false;
};

enum class CursorShape {
  Arrow,
  Cross,
  Hand,
  SizeAll,
  SizeHorizontal,
  SizeVertical,
  SizeRising,   // towards the upper right corner
  SizeFalling,  // towards the lower right corner
  Text,
  Forbidden
};

// Any window: a frame, a view, a dialog, a control. Those that a program makes itself own what is on the screen;
// controls are made by their form and are reached by their number.
class CWnd : public CCmdTarget {
 public:
  CWnd();
  ~CWnd() override;

  void SetWindowText(std::string_view text);
  std::string GetWindowText() const;
  void EnableWindow(bool enable = true);
  bool IsWindowEnabled() const;
  void ShowWindow(bool show = true);
  bool IsWindowVisible() const;  // as asked for, also while the window that it stands in is hidden
  bool IsOnScreen() const;       // false also then
  void SetFocus();
  bool HasFocus() const;  // it, or a window inside it
  // What a form has put before and behind a control. A button, a box or a group is its own caption.
  void SetCaption(std::string_view text);
  std::string GetCaption() const;  // as a name in a sentence: without '&' and ':'
  void SetUnit(std::string_view text);
  std::string GetUnit() const;
  void SetToolTip(std::string_view text);
  void SetCursor(CursorShape shape);
  void MoveWindow(const CRect& area);
  CRect GetWindowRect() const;  // on the screen
  CRect GetClientRect() const;
  CPoint ClientToScreen(CPoint point) const;
  CPoint ScreenToClient(CPoint point) const;
  void Invalidate();  // paints again soon

  // Puts a window that draws itself into another one: a picture, an `area` of a form. It fills it, or is placed by
  // MoveWindow.
  void CreateCanvas(CWnd& host, bool fill = true);

  int GetDlgCtrlID() const { return id_; }
  CWnd* GetParent() const { return parent_ && *parentAlive_ ? parent_ : nullptr; }
  CFrameWnd* GetParentFrame() const;  // the innermost frame around this window

  // Controls of this window's form.
  CWnd* GetDlgItem(int id) const;  // null when the form lacks it
  template <class T>
  T* GetDlgItem(int id) const {
    return dynamic_cast<T*>(GetDlgItem(id));
  }
  // The same where the form must have it: throws, naming form and number, when it has not.
  template <class T>
  T& Control(int id) const {
    if (T* control = GetDlgItem<T>(id)) return *control;
    MissingControl(id);
  }
  // A control that the form lacks is a defect (Defects.h), unless it is to be hidden.
  void SetDlgItemText(int id, std::string_view text);
  std::string GetDlgItemText(int id) const;
  void ShowDlgItem(int id, bool show = true);  // with its caption and unit
  void EnableDlgItem(int id, bool enable = true);
  CWnd* GetFocus() const;  // the control of this form that has the focus, or null
  // The control that the Tab key reaches next.
  CWnd* GetNextDlgTabItem(const CWnd& from) const;

  // Moves values between the controls and the members (DoDataExchange): true reads the controls. False when a check
  // failed; then its message was shown and the focus stands in the control.
  bool UpdateData(bool saveAndValidate = true);

  // For helpers that serve a form: told before the form's own handler.
  void Listen(int control, Notify what, std::function<void()> listener);
  bool Handles(int control, Notify what) const;  // by a handler of its own

  // Runs after the present handler, and only if this window still exists then.
  void Post(std::function<void()> action);
  void PostCommand(int id);

  // For the layer itself: what shows the window, and what stands in the layout around it, scroll bars included.
  QWidget* GetWidget() const { return widget_; }
  QWidget* GetOuterWidget() const { return outer_ ? outer_ : widget_; }

 protected:
  virtual void DoDataExchange(CDataExchange&) {}

  template <class T>
  void On(int control, Notify what, void (T::*handler)()) {
    AddNotification({control, control, what, [this, handler](int) { (static_cast<T*>(this)->*handler)(); }});
  }
  template <class T>
  void OnRange(int first, int last, Notify what, void (T::*handler)(int)) {
    AddNotification({first, last, what, [this, handler](int id) { (static_cast<T*>(this)->*handler)(id); }});
  }
  void On(int control, Notify what, std::function<void()> handler) {
    AddNotification({control, control, what, [handler = std::move(handler)](int) { handler(); }});
  }

  // Mouse, keys and painting of a window that draws itself.
  virtual void OnPaint(CDC&) {}
  virtual void OnSize(CSize) {}
  virtual void OnLButtonDown(const MousePress&) {}
  virtual void OnLButtonUp(const MousePress&) {}
  virtual void OnLButtonDblClk(const MousePress&) {}
  virtual void OnRButtonDown(const MousePress&) {}
  virtual void OnRButtonUp(const MousePress&) {}
  virtual void OnMouseMove(const MousePress&) {}
  virtual bool OnMouseWheel(const MousePress&, double /*steps*/) { return false; }
  virtual void OnMouseLeave() {}
  virtual bool OnKeyDown(const KeyPress&) { return false; }  // true: done with
  virtual void OnContextMenu(CPoint /*on the screen*/) {}
  virtual void OnSetFocus() {}
  virtual void OnKillFocus() {}
  // F1 was pressed in a control of this window's form (0: in the window itself). True when help was given.
  virtual bool OnHelpInfo(int /*control*/) { return false; }

  CCmdTarget* GetNextTarget() override { return GetParent(); }
  // Whether a click on a control that nobody here handles is a command for those further out.
  virtual bool SendsClick(int control) const { return control >= 0x8000; }
  // Where forms and menus are looked up: a module's windows have their own.
  virtual const CResources& GetResources() const;

  // Takes hold of a widget: one that it owns, or one that something else does.
  void Attach(QWidget* widget, bool owned);
  void SetOuterWidget(QWidget* outer) { outer_ = outer; }
  void Detach();  // ends the widget and its form; the members stay
  void SetParent(CWnd* parent) {
    parent_ = parent;
    if (parent) parentAlive_ = parent->alive_;
  }
  // Builds the numbered form inside `widget`, which must have no layout yet.
  void BuildForm(int formNumber, QWidget* widget);
  void BuildForm(const CResources& resources, int formNumber, QWidget* widget);
  std::string GetFormCaption() const;
  std::vector<CWnd*> GetControls() const;
  bool IsFormWide() const;  // holds something that gains by a wider window
  bool IsFormTall() const;
  QWidget* NewCanvas(QWidget* parent);  // a widget that hands its events to the functions above

 private:
  friend class CFrameWnd;
  friend class FormBuilder;
  friend class WindowEvents;
  friend class CDataExchange;
  friend class FocusWatch;
  friend class HelpKey;

  struct Notification {
    int first, last;
    Notify what;
    std::function<void(int)> handler;
    bool running = false;
    bool listens = false;
  };
  void AddNotification(Notification entry) {
    notifications_.push_back(std::make_shared<Notification>(std::move(entry)));
  }
  void Dispatch(int control, Notify what);
  bool Tell(int control, Notify what, bool listeners);
  CWnd* GetExpectedItem(int id) const;
  [[noreturn]] void MissingControl(int id) const;

  QWidget* widget_ = nullptr;
  QWidget* outer_ = nullptr;
  bool owned_ = false;
  int id_ = 0;
  CWnd* parent_ = nullptr;
  std::shared_ptr<bool> parentAlive_;  // a window that is deleted later may outlive the one around it
  std::vector<std::shared_ptr<Notification>> notifications_;
  std::unique_ptr<FormBody> form_;
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
};

// Saving and closing begin with it: a text that the user typed but has not left yet goes to its form now, as if he had.
// False when the form refused it: then what the user asked for should not go on with the older value.
bool CommitInput();
// Said by a form after it has told the user so. The click or key that made him leave the control does nothing more.
void RefuseInput();
