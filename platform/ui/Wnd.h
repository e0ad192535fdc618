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

// What a control reports to its form. It reports only what the user does; but an edit also reports
// when the program gives it a different text. Nothing is reported while UpdateData runs. A handler is
// not called again while it is still running.
enum class Notify {
  Clicked,        // button, check box, radio button, link; also a row of a list that was selected before
  DoubleClicked,  // list, tree
  Changed,        // text of an edit or of an editable combo box, position of a spin
  Selected,       // list, combo box, tree, tabs: another entry is selected
  Chosen,         // combo box: the user has chosen an entry, and the list has closed
  Edited,         // list: a cell has a new text
  ColumnClicked,  // list
  FocusGained,
  FocusLost,
  Return,        // Enter in an edit or an editable combo box
  RightClicked,  // list, tree
};

// The keys that are reported to a window, besides characters.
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
  std::string text;  // the typed character
  bool shift = false, ctrl = false, alt = false;
};
struct MousePress {
  CPoint point;  // pixels from the upper left corner of the window
  bool left = false, right = false, shift = false, ctrl = false;
};

enum class CursorShape {
  Arrow,
  Cross,
  Hand,
  SizeAll,
  SizeHorizontal,
  SizeVertical,
  SizeRising,   // arrows from the lower left to the upper right
  SizeFalling,  // arrows from the upper left to the lower right
  Text,
  Forbidden
};

// Any window: a frame, a view, a dialog or a control. A window that the program creates owns its widget. Controls are
// created by their form, and are found by their number.
class CWnd : public CCmdTarget {
 public:
  CWnd();
  ~CWnd() override;

  void SetWindowText(std::string_view text);
  std::string GetWindowText() const;
  void EnableWindow(bool enable = true);
  bool IsWindowEnabled() const;
  void ShowWindow(bool show = true);
  bool IsWindowVisible() const;  // false only if the window itself is hidden
  bool IsOnScreen() const;       // false also if a window around it is hidden
  void SetFocus();               // marks the text of a field, as the Tab key does
  bool HasFocus() const;         // true also if a window inside it has the focus
  // The caption before a control and the unit after it, as the form shows them. Buttons,
  // check boxes and groups contain their caption.
  void SetCaption(std::string_view text);
  std::string GetCaption() const;  // for use in a sentence: without '&' and ':'
  void SetUnit(std::string_view text);
  std::string GetUnit() const;
  void SetToolTip(std::string_view text);
  void SetCursor(CursorShape shape);
  void MoveWindow(const CRect& area);
  CRect GetWindowRect() const;  // in screen coordinates
  CRect GetClientRect() const;
  CPoint ClientToScreen(CPoint point) const;
  CPoint ScreenToClient(CPoint point) const;
  void Invalidate();  // the window will soon be painted again

  // Puts a window that draws itself into another window, such as a picture or an `area` of a form. It fills
  // that window, or is placed by MoveWindow.
  void CreateCanvas(CWnd& host, bool fill = true);

  int GetDlgCtrlID() const { return id_; }
  CWnd* GetParent() const { return parent_ && *parentAlive_ ? parent_ : nullptr; }
  CFrameWnd* GetParentFrame() const;  // the innermost frame around this window

  CWnd* GetDlgItem(int id) const;  // null if the form has no such control
  template <class T>
  T* GetDlgItem(int id) const {
    return dynamic_cast<T*>(GetDlgItem(id));
  }
  // Returns a control that the form must have. Throws if it is missing, with the numbers of the form and the control.
  template <class T>
  T& Control(int id) const {
    if (T* control = GetDlgItem<T>(id)) return *control;
    MissingControl(id);
  }
  // These functions change a control by its number. If the form lacks it, that is a defect
  // (Defects.h), unless the control is to be hidden.
  void SetDlgItemText(int id, std::string_view text);
  std::string GetDlgItemText(int id) const;
  void ShowDlgItem(int id, bool show = true);  // together with its caption and unit
  void EnableDlgItem(int id, bool enable = true);
  CWnd* GetFocus() const;  // the control of this form that has the focus; null if none has it
  // Returns the control that the Tab key reaches next.
  CWnd* GetNextDlgTabItem(const CWnd& from) const;

  // Moves values between the controls and the members, as DoDataExchange says. True reads the controls. Returns false
  // if a value was refused: the user has then got a message, and the control has the focus.
  bool UpdateData(bool saveAndValidate = true);

  // Adds a listener that is called before the handler of the form. Classes that help a form use this.
  void Listen(int control, Notify what, std::function<void()> listener);
  bool Handles(int control, Notify what) const;  // true if the form has a handler of its own

  // Runs an action after the handler that runs now, but only if this window still exists then.
  void Post(std::function<void()> action);
  void PostCommand(int id);

  // Only for platform/ui: the widget that shows the window, and the widget that is placed in the
  // layout, with scroll bars if there are any.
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

  // A window that draws itself overrides this function to paint itself, and
  // those below to handle the mouse and the keys.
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
  virtual bool OnKeyDown(const KeyPress&) { return false; }  // true: the window has used the key
  virtual void OnContextMenu(CPoint /*on the screen*/) {}
  virtual void OnSetFocus() {}
  virtual void OnKillFocus() {}
  // Called when F1 is pressed in a control of this window's form; 0: in the
  // window itself. Returns true if help was shown.
  virtual bool OnHelpInfo(int /*control*/) { return false; }

  CCmdTarget* GetNextTarget() override { return GetParent(); }
  // True if a click on a control without a handler is sent as a command, which the windows around this one may handle.
  virtual bool SendsClick(int control) const { return control >= 0x8000; }
  // Returns the resources with the forms and menus of this window. Windows of a module have their own.
  virtual const CResources& GetResources() const;

  // Connects the window with a widget. `owned`: the window also deletes the widget.
  void Attach(QWidget* widget, bool owned);
  void SetOuterWidget(QWidget* outer) { outer_ = outer; }
  void Detach();  // deletes the widget and its form; the members keep their values
  void SetParent(CWnd* parent) {
    parent_ = parent;
    if (parent) parentAlive_ = parent->alive_;
  }
  // Builds the numbered form inside `widget`, which must have no layout yet.
  void BuildForm(int formNumber, QWidget* widget);
  void BuildForm(const CResources& resources, int formNumber, QWidget* widget);
  std::string GetFormCaption() const;
  std::vector<CWnd*> GetControls() const;
  bool IsFormWide() const;  // true if the form contains something that gains by a wider window
  bool IsFormTall() const;
  QWidget* NewCanvas(QWidget* parent);  // creates a widget that passes its events to the functions above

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
  std::shared_ptr<bool> parentAlive_;  // false once the parent was deleted: a window may exist longer than its parent
  std::vector<std::shared_ptr<Notification>> notifications_;
  std::unique_ptr<FormBody> form_;
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
};

// If the user has typed a text but not left its control yet, passes the text to the form. Call this before saving and
// closing. False if the form refused the text: the caller should then stop, or it would use the older value.
bool CommitInput();
// True while a click is handled that has first finished an entry in a field.
bool HasClickEndedEntry();
// A form calls this after it has refused an entry and told the user why. The click or key with which the user
// left the control then has no other effect.
void RefuseInput();
