#include "platform/ui/CommandWatch.h"

#include <QAbstractEventDispatcher>
#include <QEvent>
#include <set>

#include "platform/ui/Frame.h"
#include "platform/ui/qt/Toolkit.h"

// Calls the update handlers of all visible bars after an event, when the program is idle.
class CommandWatch : public QObject {
 public:
  static CommandWatch& Get() {
    static auto* watch = new CommandWatch;
    return *watch;
  }
  bool eventFilter(QObject*, QEvent* event) override {
    switch (event->type()) {
      case QEvent::KeyRelease:
      case QEvent::MouseButtonRelease:
      case QEvent::MouseButtonDblClick:
      case QEvent::FocusIn:
      case QEvent::WindowActivate:
      case QEvent::Shortcut: changed = true; break;
      default: break;
    }
    return false;
  }
  void Update() {
    if (!changed || updating_) return;
    changed = false;
    updating_ = true;
    const std::set<CFrameWnd*> all = frames;
    for (CFrameWnd* frame : all)
      if (frames.contains(frame)) frame->UpdateCommands();
    updating_ = false;
  }

  std::set<CFrameWnd*> frames;
  bool changed = true;

 private:
  CommandWatch() {
    Toolkit().installEventFilter(this);
    connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, this, [this] { Update(); });
  }
  bool updating_ = false;
};

void WatchCommands(CFrameWnd& frame) {
  CommandWatch::Get().frames.insert(&frame);
}
void ForgetCommands(CFrameWnd& frame) {
  CommandWatch::Get().frames.erase(&frame);
}

void CommandsChanged() {
  CommandWatch::Get().changed = true;
}
void UpdateCommandsNow() {
  CommandsChanged();
  CommandWatch::Get().Update();
}
