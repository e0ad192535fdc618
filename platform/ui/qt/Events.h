#pragma once
#include <QWidget>

#include "platform/ui/qt/Toolkit.h"

// Hands the events of a widget to the window that speaks for it.
class WindowEvents : public QWidget {
 public:
  WindowEvents(CWnd& owner, QWidget* parent);
  void Release() { owner_ = nullptr; }  // its window is going

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;

 private:
  bool HandOn(QEvent* event);
  void Mouse(QMouseEvent& event);
  CWnd* owner_;
};

// Asks the windows around the focus for help, innermost first.
class HelpKey {
 public:
  static bool Pressed();
};

// Tells forms which of their controls gained and lost the focus, after the event that moved it.
class FocusWatch {
 public:
  static void Start();
  static void Flush();  // tells what is still to be told, before anything else is
  static void Commit();
  static bool WasRefused();  // by RefuseInput, during the event that is being handled
  static void Forget(const CWnd& window);
};
