#include "platform/ui/qt/DialogPlace.h"

#include <QDialog>
#include <QDialogButtonBox>
#include <QEventLoop>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>
#include <QWindow>

#include "platform/ui/App.h"
#include "platform/ui/Frame.h"
#include "platform/ui/forms/FormBody.h"
#include "platform/ui/qt/Posted.h"

namespace {

// Removes the buttons that close a dialog from its form and returns them; null if there are none.
QLayout* TakeButtonRow(QLayout* form) {
  for (int i = form->count() - 1; i >= 0; --i) {
    if (QLayout* row = form->itemAt(i)->layout(); row && row->objectName() == ButtonRowName) {
      form->takeAt(i);
      return row;
    }
    // Qt's own dialogs have their buttons in this widget.
    if (auto* buttons = dynamic_cast<QDialogButtonBox*>(form->itemAt(i)->widget())) {
      form->removeWidget(buttons);
      auto* row = new QVBoxLayout;
      row->addWidget(buttons);
      return row;
    }
  }
  return nullptr;
}

int questionsAtOnce = 0;

}  // namespace

QuestionAtOnce::QuestionAtOnce() {
  ++questionsAtOnce;
}
QuestionAtOnce::~QuestionAtOnce() {
  --questionsAtOnce;
}

void Restore(QWidget& window) {
  window.setWindowState(window.windowState() & ~Qt::WindowMinimized);
}

void WaitUntilRestored(QWidget* owner) {
  if (!owner) return;
  // While a file was opened, for example, the program has not heard yet that the user has minimised the window.
  HoldPostedActions();
  QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
  ReleasePostedActions();
  if (!owner->isMinimized()) return;
  const QWidget* active = QApplication::activeWindow();
  if (questionsAtOnce > 0 || (active && !active->isMinimized())) return Restore(*owner);
  // Without being visible, this dialog blocks all other windows, as the one for which it waits would do. It blocks them
  // until the end of this function, so that no click comes before the other dialog.
  QDialog blocking(owner);
  blocking.setAttribute(Qt::WA_DontShowOnScreen);
  blocking.setWindowModality(Qt::ApplicationModal);
  QEventLoop waiting;
  QObject::connect(&blocking, &QDialog::finished, &waiting, &QEventLoop::quit);
  QObject::connect(
      owner->windowHandle(), &QWindow::windowStateChanged, &waiting,
      [&] {
        if (!owner->isMinimized()) waiting.quit();
      },
      Qt::QueuedConnection);
  QApplication::alert(owner);
  blocking.show();
  waiting.exec();
}

int RunDialog(QDialog& dialog) {
  const int result = dialog.exec();
  ActivateOwner(dialog.parentWidget());
  return result;
}

void ActivateOwner(QWidget* owner) {
  if (owner && !QApplication::activeWindow()) owner->activateWindow();
}

QWidget* FindDialogOwner() {
  const CWinApp* app = CWinApp::Get();
  const CFrameWnd* frame = app ? app->GetMainWnd() : nullptr;
  for (QWidget* window :
       {QApplication::activeWindow(), QApplication::activeModalWidget(), frame ? frame->GetWidget() : nullptr})
    if (window && window->isVisible()) return window;
  return nullptr;
}

void FitScreen(QWidget* widget) {
  // Leaves room for the title bar.
  const QSize room = widget->screen()->availableSize() - QSize(0, LineUnit(widget, 2));
  QLayout* form = widget->layout();
  const QSize wanted = widget->sizeHint();
  const QSize least = form->sizeConstraint() == QLayout::SetFixedSize ? wanted : form->minimumSize();
  if (least.width() <= room.width() && least.height() <= room.height()) {
    widget->resize(wanted.boundedTo(room));
    return;
  }
  auto* area = new QScrollArea(widget);
  area->setFrameShape(QFrame::NoFrame);
  area->setFocusPolicy(Qt::NoFocus);
  area->setWidgetResizable(true);
  auto* content = new QWidget(area);
  form->setSizeConstraint(QLayout::SetDefaultConstraint);
  QLayout* buttons = TakeButtonRow(form);
  content->setLayout(form);
  area->setWidget(content);
  // Scrolls to the control that gets the focus. The area itself does so only if the focus moves
  // from one of its own controls to another.
  QObject::connect(&Toolkit(), &QApplication::focusChanged, area, [area](QWidget*, QWidget* now) {
    if (now && area->isAncestorOf(now)) area->ensureWidgetVisible(now);
  });
  auto* outside = new QVBoxLayout(widget);
  outside->setContentsMargins(0, 0, 0, 0);
  outside->addWidget(area);
  if (buttons) {
    buttons->setContentsMargins(form->contentsMargins());
    outside->addLayout(buttons);
  }
  widget->setMinimumSize(0, 0);
  widget->setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
  widget->resize((wanted + QSize(area->verticalScrollBar()->sizeHint().width(), 0)).boundedTo(room));
}
