#pragma once
// Drives real windows with keys and clicks, as a user would, with or without a display. For tests and pictures.
//
//   Driver user(*app.GetMainWnd());
//   user.Choose(57600);                              // a command, from menu, toolbar or key
//   user.Click(244).Choose(244, "Joists").Type(201, "No. 1\t");
//   user.InDialog([](Driver& dialog) { dialog.Type(201, "12").Click(1); }).Choose(32769);
//   user.Grab("/tmp/window.png");
//
// Anything that a user could not do throws a SuiteError with the reason: a hidden or disabled control, an entry that is
// not in the list, a disabled command. The tab with the control is opened first.
#include <functional>
#include <string>
#include <vector>

#include "platform/ui/Wnd.h"

class Driver {
 public:
  explicit Driver(CWnd& window) : window_(&window) {}
  CWnd& GetWindow() const { return *window_; }
  // Returns a driver for the controls of another window: a view, an embedded dialog, a dialog bar.
  Driver In(CWnd& window) const { return Driver(window); }

  Driver& Click(int control);  // button, check, radio, link; other controls get the focus
  Driver& DoubleClick(int control, int row = 0, int column = 0);  // double-clicks on a row of a list
  Driver& Select(int control, int row, bool add = false);         // clicks on a row of a list; `add` holds Ctrl
  Driver& Choose(int control, const std::string& entry);          // chooses an entry of a combo box, list, tabs or tree
  Driver& Type(int control, const std::string& text);  // replaces the text; "\t" leaves the field, "\n" is Enter
  Driver& TypeKeys(const std::string& text);           // types into the control with the focus
  // Presses a key such as "Ctrl+S" or "Escape" in the control with the focus.
  Driver& Press(const std::string& keys);
  Driver& Choose(int command);  // runs a command, as its menu entry or toolbar button does

  std::string Caption(int command) const;  // the text of the command's menu entry; empty if the entry is hidden
  bool IsOffered(int command) const;       // true if the command has a menu entry or button, and is enabled

  // Click, drag or move the mouse in a window that does its own drawing. Points are pixels in that window.
  Driver& ClickAt(CPoint point, const std::string& modifiers = "");
  Driver& RightClickAt(CPoint point);
  Driver& DoubleClickAt(CPoint point);
  Driver& DragFromTo(CPoint from, CPoint to);
  Driver& RightDragFromTo(CPoint from, CPoint to);
  Driver& MoveTo(CPoint point);  // moves the mouse without pressing a button
  // Turns the wheel, away from the user if `steps` is positive.
  Driver& TurnWheelAt(CPoint point, int steps, const std::string& modifiers = "");

  Driver& CloseTab();  // closes a child window, as the cross on its tab does

  Driver& DropFiles(const std::vector<std::string>& paths);  // drops files on a window, as from a file manager

  // Calls `work` with the next dialog that opens. `work` has to close the dialog, which is an error if it stays open.
  // Each further call of InDialog is for one more dialog.
  Driver& InDialog(std::function<void(Driver& dialog)> work);

  // Calls `progress` with the progress window of the next run. `progress` must cancel the run, which waits for that:
  // it might otherwise end before any click.
  Driver& InProgress(std::function<void(Driver& progress)> work);

  // Types `name` and Enter into the next file dialog that opens.
  Driver& InFileDialog(const std::string& name);

  // Prints to a PDF file, in the next print dialog that opens. Replaces the file if it exists. If `path` is empty,
  // opens the file dialog behind "...", for which InFileDialog gives the name. `firstPage` 0: prints all pages.
  Driver& InPrintDialog(const std::string& path, int firstPage = 0, int lastPage = 0);

  // Types a left margin into the next page setup that opens, and confirms it.
  Driver& InPageSetup(const std::string& leftMargin);

  // Chooses an entry in the next menu that opens by itself, such as a context menu.
  Driver& InMenu(const std::string& entry);

  std::string Text(int control) const;
  bool IsOn(int control) const;  // true if the check box or radio button is ticked
  bool IsShown(int control) const;
  bool IsEnabled(int control) const;

  Driver& Run(const std::function<void()>& action);  // runs code of the program that may open dialogs
  Driver& Settle();                                  // waits until all events are handled
  void Grab(const std::string& pngFile) const;
  // Returns a line for each control that is cut off, or whose text is. Empty if everything is visible.
  std::vector<std::string> FindClipped() const;
  // Returns the controls that the keyboard reaches, in the order of the Tab key. Options are reached by arrow keys,
  // too.
  std::vector<int> GetTabOrder() const;

  static std::string FindInHelp(const std::string& words);  // searches the help window, returns the paragraph found
  static std::string ClickInHelp(const std::string& link);  // clicks a link, returns the paragraph at the top then
  static std::string TakeHelpPage();       // closes the help window and returns its file; empty if none is open
  static void SetFontScale(double scale);  // scales the letters in windows that are created later

 private:
  CWnd& Reach(int control) const;
  CWnd* window_;
};
