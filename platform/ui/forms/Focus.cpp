#include <QComboBox>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTimer>
#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "platform/ui/Frame.h"
#include "platform/ui/Help.h"
#include "platform/ui/PropertySheet.h"
#include "platform/ui/forms/Widgets.h"
#include "platform/ui/qt/Events.h"

namespace {

struct FocusMove {
  CWnd* form;
  int control;
  Notify what;
};
std::deque<FocusMove> focusMoves;
struct FocusedControl {
  CWnd* form = nullptr;
  int control = 0;
};
FocusedControl focused;
std::vector<FocusedControl> underDialogs;  // the control with the focus when each open dialog appeared
bool refused = false;

// Activates the view in which the user works, as commands go to it.
void ActivateViewAround(const QWidget* widget) {
  for (; widget; widget = widget->parentWidget())
    if (auto* view = dynamic_cast<CView*>(WindowOf(widget)))
      if (CFrameWnd* frame = view->GetParentFrame()) return frame->SetActiveView(view);
}

bool IsInModalDialog(const QWidget* widget) {
  return widget && widget->window()->isModal();
}

void FocusMoved(QWidget*, QWidget* to) {
  // Another program, a message box or one of our dialogs is in front: the form keeps its current control.
  if (!to) return;
  if (to->window()->windowType() == Qt::Popup) return;  // the open list of a combo box: the focus stays there
  const auto isInSameWindow = [&](const FocusedControl& at) { return at.form->GetWidget()->window() == to->window(); };
  if (const auto back = std::ranges::find_if(underDialogs, isInSameWindow); back != underDialogs.end()) {
    focused = *back;
    underDialogs.erase(back, underDialogs.end());
  } else if (focused.form && IsInModalDialog(to) && !isInSameWindow(focused)) {
    if (!WindowOf(to->window())) return;  // a message box has no form
    underDialogs.push_back(std::exchange(focused, {}));
  }
  ActivateViewAround(to);
  CWnd* control = nullptr;
  for (QWidget* widget = to; widget && !control; widget = widget->isWindow() ? nullptr : widget->parentWidget())
    control = WindowOf(widget);
  CWnd* form = control ? control->GetParent() : nullptr;
  const int id = control ? control->GetDlgCtrlID() : 0;
  if (form == focused.form && id == focused.control) return;
  if (focused.form) focusMoves.push_back({focused.form, focused.control, Notify::FocusLost});
  focused = {form, id};
  if (form) focusMoves.push_back({form, id, Notify::FocusGained});
  QTimer::singleShot(0, qApp, &FocusWatch::Flush);
}

}  // namespace

void FocusWatch::Start() {
  static const bool started = [] {
    QObject::connect(&Toolkit(), &QApplication::focusChanged, qApp, &FocusMoved);
    return true;
  }();
  (void)started;
}

void FocusWatch::Flush() {
  while (!focusMoves.empty()) {
    const FocusMove move = focusMoves.front();
    focusMoves.pop_front();
    move.form->Dispatch(move.control, move.what);
  }
}

void FocusWatch::Commit() {
  Flush();
  if (!focused.form) return;
  CWnd* control = focused.form->GetDlgItem(focused.control);
  QWidget* widget = control ? control->GetWidget() : nullptr;
  if (auto* list = dynamic_cast<ListWidget*>(widget); list && list->IsEditing()) return list->setFocus();
  auto* combo = dynamic_cast<QComboBox*>(widget);
  auto* edit = combo ? combo->lineEdit() : dynamic_cast<QLineEdit*>(widget);
  auto* lines = dynamic_cast<QPlainTextEdit*>(widget);
  if (edit && edit->isModified()) {
    edit->setModified(false);
  } else if (lines && lines->document()->isModified()) {
    lines->document()->setModified(false);
  } else {
    return;
  }
  focused.form->Dispatch(focused.control, Notify::FocusLost);
}
bool FocusWatch::WasRefused() {
  return refused;
}

bool CommitInput() {
  FocusWatch::Commit();
  return !refused;
}
void RefuseInput() {
  refused = true;
  QTimer::singleShot(0, qApp, [] { refused = false; });
}

void FocusWatch::Forget(const CWnd& window) {
  std::erase_if(underDialogs, [&](const FocusedControl& at) { return at.form == &window; });
  std::erase_if(focusMoves, [&](const FocusMove& move) { return move.form == &window; });
  if (focused.form == &window) focused = {};
}

bool HelpKey::Pressed() {
  // Asks the control, then the windows around it, from the inside outwards.
  const auto explain = [](CWnd* window, int id) {
    for (; window; window = window->GetParent()) {
      if (window->OnHelpInfo(std::exchange(id, 0))) return true;
      // A sheet is not a parent of its pages, so the page that it shows is asked here.
      const auto* sheet = dynamic_cast<const CPropertySheet*>(window);
      if (sheet && static_cast<CWnd&>(sheet->GetPage(sheet->GetActiveIndex())).OnHelpInfo(0)) return true;
    }
    return false;
  };
  const QWidget* widget = QApplication::focusWidget();
  while (widget && !WindowOf(widget)) widget = widget->parentWidget();
  CWnd* control = WindowOf(widget);
  const int id = control ? control->id_ : 0;
  if (explain(id ? control->GetParent() : control, id)) return true;
  // If the focus is in a bar, the program explains the window in front.
  const auto* program = dynamic_cast<const CMDIFrameWnd*>(WindowOf(QApplication::activeWindow()));
  CMDIChildWnd* front = program ? program->MDIGetActive() : nullptr;
  CWnd* view = front ? front->GetActiveView() : nullptr;
  return explain(view ? view : front, 0) || ShowFirstHelpPage();
}
