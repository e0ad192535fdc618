#pragma once
// Drives real windows by keys and clicks, as a user would, with or without a display. For tests and for pictures.
//
//   Driver user(*app.GetMainWnd());
//   user.Choose(57600);                              // a command, from menu, toolbar or key
//   user.Click(244).Choose(244, "Joists").Type(201, "No. 1\t");
//   user.InDialog([](Driver& dialog) { dialog.Type(201, "12").Click(1); }).Choose(32769);
//   user.Grab("/tmp/window.png");
//
// What a user could not do throws a SuiteError that says why: a control that is hidden or disabled, an entry that is
// not in the list, a command that is disabled. The tab that holds a control is opened first.
#include <functional>
#include <string>
#include <vector>

#include "platform/ui/Wnd.h"

class Driver {
 public:
  explicit Driver(CWnd& window) : window_(&window) {}
  CWnd& GetWindow() const { return *window_; }
  // Another window whose controls are meant from now on: a view, an embedded dialog, a dialog bar.
  Driver In(CWnd& window) const { return Driver(window); }

  Driver& Click(int control);  // button, check, radio, link; gives the focus to others
  Driver& DoubleClick(int control, int row = 0, int column = 0);  // a row of a list
  Driver& Select(int control, int row, bool add = false);         // a row of a list; `add` holds Ctrl
  Driver& Choose(int control, const std::string& entry);          // of a combo box, list, tabs or tree
  Driver& Type(int control, const std::string& text);  // in place of what stands there; "\t" leaves, "\n" is Enter
  Driver& TypeKeys(const std::string& text);           // into whatever has the focus
  Driver& Press(const std::string& keys);              // "Ctrl+S", "Escape", to whatever has the focus
  Driver& Choose(int command);                         // as its menu entry or toolbar button would

  std::string Caption(int command) const;  // as its menu entry shows it; empty when it is hidden
  bool IsOffered(int command) const;       // there and enabled

  // The mouse in a window that draws itself.
  Driver& ClickAt(CPoint point, const std::string& modifiers = "");
  Driver& RightClickAt(CPoint point);
  Driver& DoubleClickAt(CPoint point);
  Driver& DragFromTo(CPoint from, CPoint to);
  Driver& RightDragFromTo(CPoint from, CPoint to);
  Driver& MoveTo(CPoint point);  // no button held

  Driver& CloseTab();  // of a child window, by its cross

  Driver& DropFiles(const std::vector<std::string>& paths);  // on a main window, as from a file manager

  // What to do in the next dialogs that open, one for each. A dialog still open afterwards is a fault.
  Driver& InDialog(std::function<void(Driver& dialog)> work);

  // What to do in the progress window of the next run, which waits for it: a run may be faster than any click. It has
  // to cancel the run.
  Driver& InProgress(std::function<void(Driver& progress)> work);

  // What to type in the next dialog that asks for a file, before Enter.
  Driver& InFileDialog(const std::string& name);

  // The entry to choose in the next menu that opens by itself.
  Driver& InMenu(const std::string& entry);

  std::string Text(int control) const;
  bool IsOn(int control) const;  // ticked
  bool IsShown(int control) const;
  bool IsEnabled(int control) const;

  Driver& Run(const std::function<void()>& action);  // code of the program that may open dialogs
  Driver& Settle();                                  // until nothing is left to be done
  void Grab(const std::string& pngFile) const;
  // Controls that are cut off, or whose text is: one line for each. Empty when the window looks whole.
  std::vector<std::string> FindClipped() const;
  std::vector<int> GetTabOrder() const;

  static std::string FindInHelp(const std::string& words);  // the paragraph that is marked then
  static std::string TakeHelpPage();  // the file that the help window shows, which closes; empty while none is open
  static void SetFontScale(double scale);  // for windows made from now on

 private:
  CWnd& Reach(int control) const;
  CWnd* window_;
};
