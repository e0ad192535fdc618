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
  // Reports an event of a control after the toolkit has handled the event that caused it, but before anything else that
  // the user does.
  static void ReportSoon(CWnd& form, int control, Notify what);
  static void Commit();
  // Finishes an entry before the user does the next thing without leaving the field first, that is before a mouse
  // press, the wheel or the key of a command reaches anything else. Otherwise the entry would be read too late: when
  // another row is selected, or when the field shows its old value again. After the Tab key, finishes the entry before
  // the next key. Returns false if the event has to be dropped, because the entry is refused.
  static bool MayReach(QObject& receiver, QEvent& event);
  // Lets the Tab key stop only once in each group of options, at the chosen one. The toolkit would go to the option
  // that had the focus last, and at first to each option.
  static void StopAtChosenOptions(const QWidget& window);
  static bool WasRefused();  // true if RefuseInput was called during the current event
  static void Forget(const CWnd& window);
};
