#pragma once
#include <QWidget>

#include "platform/ui/qt/Toolkit.h"

// Passes the events of a widget to its window object.
class WindowEvents : public QWidget {
 public:
  WindowEvents(CWnd& owner, QWidget* parent);
  void Release() { owner_ = nullptr; }  // called when the window object is deleted

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;

 private:
  bool HandOn(QEvent* event);
  void Mouse(QMouseEvent& event);
  CWnd* owner_;
};

// Asks the windows around the focus for help, starting with the innermost.
class HelpKey {
 public:
  static bool Pressed();
};

// Tells forms which of their controls got and lost the focus, after the event that moved it.
class FocusWatch {
 public:
  static void Start();
  static void Flush();  // reports pending changes before anything else is reported
  static void Commit();
  static bool WasRefused();  // true if RefuseInput was called during the current event
  static void Forget(const CWnd& window);
};
