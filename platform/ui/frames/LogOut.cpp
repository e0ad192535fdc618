#include "platform/ui/frames/LogOut.h"

#include <QPointer>
#include <QSessionManager>
#include <QThread>
#include <algorithm>
#include <utility>

#include "platform/ui/App.h"
#include "platform/ui/qt/DialogPlace.h"
#include "platform/ui/qt/Posted.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

bool agreed = false;  // the user has agreed to the log-out, and hasn't worked since
bool answered = false;

class SessionWatch : public QObject {
 public:
  using QObject::QObject;

 private:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() == QEvent::KeyPress || event->type() == QEvent::MouseButtonPress) agreed = false;
    if (event->type() != QEvent::Quit || !CWinApp::Get()) return false;
    LogOut::End();
    return true;
  }
};

}  // namespace

void LogOut::Watch() {
  static const bool watches = [] {
    qApp->installEventFilter(new SessionWatch(qApp));
    QObject::connect(
        qApp, &QGuiApplication::commitDataRequest, qApp,
        [](QSessionManager& session) {
          if (!CWinApp::Get() || !session.allowsInteraction()) return;
          Ask() ? session.release() : session.cancel();
        },
        Qt::DirectConnection);
    return true;
  }();
  (void)watches;
}

bool LogOut::Ask() {
  const QuestionAtOnce question;
  return agreed = CWinApp::Get()->SaveAllModified();
}

void LogOut::End() {
  CFrameWnd* window = CWinApp::Get() ? CWinApp::Get()->GetMainWnd() : nullptr;
  if (!window) return;
  // An open dialog, and the function that opened it, still need the documents.
  QWidget* popup = QApplication::activePopupWidget();
  if (const QPointer<QWidget> open = popup ? popup : QApplication::activeModalWidget()) {
    open->close();
    const bool stays = open && open->isVisible();
    if (!stays || ArePostedActionsHeld()) PostAction(&LogOut::End);
    return;
  }
  if (ArePostedActionsHeld() || QThread::currentThread()->loopLevel() > 1) return PostAction(&LogOut::End);

  // The window may ask about something else, such as the project. If the user cancels that, the changes still count.
  std::vector<CDocument*> changed;
  if (agreed)
    for (const auto& each : CWinApp::Get()->GetDocTemplates())
      for (const auto& document : each->GetDocuments())
        if (document->IsModified()) changed.push_back(document.get());
  for (CDocument* document : changed) document->SetModifiedFlag(false);
  answered = std::exchange(agreed, false);
  window->CloseWindow();
  answered = false;
  for (const auto& each : CWinApp::Get()->GetDocTemplates())
    for (const auto& document : each->GetDocuments())
      if (std::ranges::count(changed, document.get()) > 0) document->SetModifiedFlag();
}

bool LogOut::IsAnswered() {
  return answered;
}
