#include <QAbstractScrollArea>
#include <QButtonGroup>
#include <QComboBox>
#include <QContextMenuEvent>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QShortcutEvent>
#include <QTimer>
#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "platform/ui/Frame.h"
#include "platform/ui/Help.h"
#include "platform/ui/PropertySheet.h"
#include "platform/ui/forms/Widgets.h"
#include "platform/ui/qt/Entry.h"
#include "platform/ui/qt/Events.h"

namespace {

// A changed focus or an edited cell that the form doesn't know yet.
struct PendingReport {
  CWnd* form;
  int control;
  Notify what;
};
std::deque<PendingReport> pending;
struct FocusedControl {
  CWnd* form = nullptr;
  int control = 0;
};
FocusedControl focused;
std::vector<FocusedControl> underDialogs;  // the control with the focus when each open dialog appeared
bool refused = false;
bool clickEndedEntry = false;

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
  if (focused.form) pending.push_back({focused.form, focused.control, Notify::FocusLost});
  focused = {form, id};
  if (form) pending.push_back({form, id, Notify::FocusGained});
  QTimer::singleShot(0, qApp, &FocusWatch::Flush);
}

// Returns the widget into which the user types: the control with the focus, or the open editor of a list's cell.
const QWidget* FindEntry() {
  const CWnd* control = focused.form ? focused.form->GetDlgItem(focused.control) : nullptr;
  const auto* list = control ? dynamic_cast<const ListWidget*>(control->GetWidget()) : nullptr;
  return list && list->IsEditing() ? QApplication::focusWidget() : control ? control->GetWidget() : nullptr;
}

// True if `widget` is a part of `control`, its menu or its open list. These are windows of their own.
bool IsPartOf(const QWidget* widget, const QWidget* control) {
  while (widget && widget != control) widget = widget->parentWidget();
  return widget;
}

// True if a dialog or message box is in front of the control with the focus. An entry there waits until it is closed.
bool IsEntryBehindDialog() {
  const QWidget* dialog = QApplication::activeModalWidget();
  return dialog && focused.form && !IsPartOf(focused.form->GetWidget(), dialog);
}

// True if an event at `widget` only concerns the control into which the user types. A field of one line passes the
// wheel on to the form, which then scrolls.
bool StaysInEntry(const QWidget& widget, const QWidget* entry, bool isWheel) {
  if (!entry || !IsPartOf(&widget, entry)) return false;
  return !isWheel || dynamic_cast<const QAbstractScrollArea*>(entry) || widget.window() != entry->window();
}

// Finishes the entry in the control with the focus, unless the event stays in this control. Returns false if the entry
// is refused, or if `receiver` has vanished with the change.
bool FinishEntryFor(QObject& receiver, bool isWheel) {
  if (IsEntryBehindDialog()) return true;
  const QPointer<QObject> still = &receiver;
  const auto* widget = qobject_cast<QWidget*>(&receiver);
  const bool stays = widget != nullptr && StaysInEntry(*widget, FindEntry(), isWheel);
  stays ? FocusWatch::Flush() : FocusWatch::Commit();
  // The form may have got more lines. A list that opens now has to open at the new place of its control.
  QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
  return still && !FocusWatch::WasRefused() && (!widget || widget->isVisible());
}

// Escape drops the entry, and F1 explains the field.
bool IsKeyOfEntry(const QShortcutEvent& shortcut) {
  return shortcut.key() == QKeySequence(Qt::Key_Escape) || shortcut.key() == QKeySequence(Qt::Key_F1);
}

// True for Ctrl+Tab, which leads to another document although it isn't the key of a command.
bool IsKeyToOtherDocument(const QKeyEvent& press) {
  return press.modifiers() & Qt::ControlModifier && (press.key() == Qt::Key_Tab || press.key() == Qt::Key_Backtab);
}

// Finishes the entry in the control that was left before this key. If the program is busy, the key may arrive earlier
// than the report of that, and would be mixed with the text that the form now suggests. Returns false if the entry is
// refused, or if `receiver` has vanished with the change.
bool FinishEntryForKey(QObject& receiver, const QKeyEvent& press) {
  if (IsEntryBehindDialog()) return true;
  const QPointer<QObject> still = &receiver;
  const bool wasRefused = std::exchange(refused, false);  // by an earlier event, so this key isn't dropped
  IsKeyToOtherDocument(press) ? FocusWatch::Commit() : FocusWatch::Flush();
  const QWidget* window = QApplication::activeWindow();
  if (window && (press.key() == Qt::Key_Tab || press.key() == Qt::Key_Backtab))
    FocusWatch::StopAtChosenOptions(*window);
  return !std::exchange(refused, refused || wasRefused) && still;
}

// Got a press that was dropped. The rest of this click is dropped, too.
QPointer<QObject> dropped;

// The control that was pressed, and how far the end of the entry has moved it since.
QPointer<QObject> moved;
QPoint movedBy;

// Returns the place of a widget on the screen.
QPoint FindPlace(const QObject& widget) {
  return static_cast<const QWidget&>(widget).mapToGlobal(QPoint());
}

// Sends an event of the mouse to the control that was pressed as if it was still under the mouse. Otherwise a button
// that has moved would not be clicked. Returns false if the control hasn't moved.
bool SendToMoved(QObject& receiver, const QMouseEvent& event) {
  if (&receiver != moved) return false;
  const QPointer<QObject> control = std::exchange(moved, nullptr);
  QMouseEvent there(event.type(), event.position() + movedBy, event.scenePosition() + movedBy,
                    event.globalPosition() + movedBy, event.button(), event.buttons(), event.modifiers(),
                    event.pointingDevice());
  QCoreApplication::sendEvent(&receiver, &there);
  if (event.type() == QEvent::MouseMove) moved = control;
  return true;
}

}  // namespace

bool FocusWatch::MayReach(QObject& receiver, QEvent& event) {
  switch (event.type()) {
    case QEvent::Shortcut: return IsKeyOfEntry(static_cast<QShortcutEvent&>(event)) || FinishEntryFor(receiver, false);
    case QEvent::KeyPress:
      if (!FinishEntryForKey(receiver, static_cast<QKeyEvent&>(event))) return false;
      if (!IsEscapeFromTyping(&receiver, static_cast<QKeyEvent&>(event))) return true;
      DropTyped(static_cast<QWidget&>(receiver));
      return false;
    case QEvent::Wheel: return !receiver.isWidgetType() || FinishEntryFor(receiver, true);
    case QEvent::MouseButtonPress:
      dropped = moved = nullptr;
      clickEndedEntry = false;
      break;
    case QEvent::MouseButtonDblClick:
      if (&receiver == dropped) return false;
      break;
    case QEvent::MouseButtonRelease:
      return &receiver != dropped && !SendToMoved(receiver, static_cast<QMouseEvent&>(event));
    case QEvent::MouseMove:
      if (!static_cast<QMouseEvent&>(event).buttons()) return true;
      return &receiver != dropped && !SendToMoved(receiver, static_cast<QMouseEvent&>(event));
    case QEvent::ContextMenu:
      return &receiver != dropped || static_cast<QContextMenuEvent&>(event).reason() != QContextMenuEvent::Mouse;
    default: return true;
  }
  if (!receiver.isWidgetType()) return true;
  const QPointer<QObject> pressed = &receiver;
  const QPoint place = FindPlace(receiver);
  if (!FinishEntryFor(receiver, false)) {
    dropped = pressed;
    return false;
  }
  movedBy = FindPlace(receiver) - place;
  if (!movedBy.isNull()) moved = pressed;
  return true;
}

void FocusWatch::StopAtChosenOptions(const QWidget& window) {
  const auto canStop = [&](const QAbstractButton* option) {
    return option && option->isEnabled() && option->isVisibleTo(&window);
  };
  for (const QButtonGroup* group : window.findChildren<QButtonGroup*>()) {
    const QList<QAbstractButton*> options = group->buttons();
    const auto withFocus = std::ranges::find_if(options, &QWidget::hasFocus);
    const QAbstractButton* stop = withFocus != options.end() ? *withFocus : group->checkedButton();
    if (!canStop(stop)) {
      const auto first = std::ranges::find_if(options, canStop);
      if (first == options.end()) continue;
      stop = *first;
    }
    for (QAbstractButton* option : options) option->setFocusPolicy(option == stop ? Qt::StrongFocus : Qt::ClickFocus);
  }
}

void FocusWatch::Start() {
  static const bool started = [] {
    QObject::connect(&Toolkit(), &QApplication::focusChanged, qApp, &FocusMoved);
    return true;
  }();
  (void)started;
}

void FocusWatch::Flush() {
  while (!pending.empty()) {
    const PendingReport report = pending.front();
    pending.pop_front();
    report.form->Dispatch(report.control, report.what);
  }
}

void FocusWatch::ReportSoon(CWnd& form, int control, Notify what) {
  pending.push_back({&form, control, what});
  QTimer::singleShot(0, qApp, &Flush);
}

void FocusWatch::Commit() {
  Flush();
  if (!focused.form) return;
  CWnd* control = focused.form->GetDlgItem(focused.control);
  QWidget* widget = control ? control->GetWidget() : nullptr;
  if (auto* list = dynamic_cast<ListWidget*>(widget); list && list->IsEditing()) {
    list->setFocus();  // closes the cell
    return Flush();
  }
  QLineEdit* edit = FindLine(widget);
  auto* lines = dynamic_cast<QPlainTextEdit*>(widget);
  if (edit && edit->isModified()) {
    edit->setModified(false);
    // When the user leaves a combo box in which he has typed the text of an entry, Qt selects this entry.
    if (edit != widget) emit edit->editingFinished();
    if (!focused.form || refused) return;
  } else if (lines && lines->document()->isModified()) {
    lines->document()->setModified(false);
  } else {
    return;
  }
  clickEndedEntry = true;
  focused.form->Dispatch(focused.control, Notify::FocusLost);
}
bool FocusWatch::WasRefused() {
  return refused;
}

bool CommitInput() {
  FocusWatch::Commit();
  return !refused;
}
bool HasClickEndedEntry() {
  return clickEndedEntry;
}
void RefuseInput() {
  refused = true;
  QTimer::singleShot(0, qApp, [] { refused = false; });
}

void FocusWatch::Forget(const CWnd& window) {
  std::erase_if(underDialogs, [&](const FocusedControl& at) { return at.form == &window; });
  std::erase_if(pending, [&](const PendingReport& report) { return report.form == &window; });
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
