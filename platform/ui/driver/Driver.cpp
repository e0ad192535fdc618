#include "platform/ui/driver/Driver.h"

#include <QAbstractButton>
#include <QCheckBox>
#include <QComboBox>
#include <QDeadlineTimer>
#include <QDropEvent>
#include <QFileDialog>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>
#include <QMenuBar>
#include <QMessageBox>
#include <QMimeData>
#include <QPageSetupDialog>
#include <QPrintDialog>
#include <QPushButton>
#include <QScrollArea>
#include <QSpinBox>
#include <QTabBar>
#include <QTabWidget>
#include <QTest>
#include <QTextBlock>
#include <QTextBrowser>
#include <QTimer>
#include <QToolBar>
#include <QTreeWidget>
#include <QWindow>
#include <deque>
#include <map>
#include <set>

#include "platform/core/Errors.h"
#include "platform/core/Text.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Progress.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

// Handles the modal dialogs that open during an action of the driver. Exceptions cannot pass through Qt's event loop,
// so an error is stored until the action has returned.
class DialogWatch {
 public:
  static DialogWatch& Get() {
    Toolkit();
    static auto* watch = new DialogWatch;
    return *watch;
  }
  void Begin() {
    if (depth_++ == 0) timer_.start(5);
  }
  void End() {
    if (--depth_ == 0) timer_.stop();
  }
  void ThrowFault() {
    if (depth_ > 0 || fault_.empty()) return;
    work.clear();
    throw SuiteError(std::exchange(fault_, {}));
  }

  std::deque<std::function<void(Driver&)>> work;
  std::deque<QString> menuEntries, fileNames, leftMargins;
  struct Printing {
    QString path;
    int firstPage, lastPage;
  };
  std::deque<Printing> printings;

 private:
  DialogWatch() {
    // Handles each timeout in an event of its own (queued). While a timeout is being handled, the timer doesn't fire
    // again, so a dialog that opens from another dialog would get no answer.
    QObject::connect(
        &timer_, &QTimer::timeout, &timer_, [this] { Look(); }, Qt::QueuedConnection);
  }

  void Look() {
    if (auto* menu = dynamic_cast<QMenu*>(QApplication::activePopupWidget())) return ChooseIn(*menu);
    QWidget* dialog = QApplication::activeModalWidget();
    if (!dialog || !dialog->isVisible() || known_.contains(dialog)) return;
    // Leaves the progress window of a run alone, unless the test has work to do in that window.
    const bool run = dynamic_cast<CProgressDialog*>(WindowOf(dialog));
    if (run && work.empty()) return;
    // The dialog is just opening, and is handled at the next timeout.
    if (!dialog->isActiveWindow()) return dialog->activateWindow();
    if (auto* files = dynamic_cast<QFileDialog*>(dialog); files && !fileNames.empty()) return EnterFileName(*files);
    if (auto* printing = dynamic_cast<QPrintDialog*>(dialog); printing && !printings.empty()) return Print(*printing);
    if (auto* setup = dynamic_cast<QPageSetupDialog*>(dialog); setup && !leftMargins.empty())
      return EnterLeftMargin(*setup);
    // The print dialog asks before it replaces a file.
    if (auto* box = dynamic_cast<QMessageBox*>(dialog);
        box && box->parentWidget() && dynamic_cast<QPrintDialog*>(box->parentWidget()->window()))
      return box->button(QMessageBox::Yes)->click();
    known_.insert(dialog);
    QPointer<QWidget> still = dialog;
    CWnd* window = WindowOf(dialog);
    try {
      if (auto* box = dynamic_cast<QMessageBox*>(dialog)) throw SuiteError("A message box opened: " + S(box->text()));
      if (!window || work.empty()) throw SuiteError("A dialog opened: " + S(dialog->windowTitle()));
      const auto next = std::move(work.front());
      work.pop_front();
      Driver driver(*window);
      next(driver);
      if (!run && still && still->isVisible()) throw SuiteError("A dialog stayed open: " + S(still->windowTitle()));
    } catch (const std::exception& error) {
      if (fault_.empty()) fault_ = error.what();
      if (auto* left = dynamic_cast<QDialog*>(still.data())) left->done(QDialog::Rejected);
    }
    known_.erase(dialog);
  }

  void ChooseIn(QMenu& menu) {
    const QString wanted = menuEntries.empty() ? QString() : menuEntries.front();
    if (!menuEntries.empty()) menuEntries.pop_front();
    for (QAction* action : menu.actions()) {
      if (QString(action->text()).remove('&').split('\t')[0] != wanted || !action->isEnabled()) continue;
      QTest::mouseClick(&menu, Qt::LeftButton, {}, menu.actionGeometry(action).center());
      return;
    }
    if (fault_.empty()) fault_ = "A menu opened that lacks the entry '" + S(wanted) + "'";
    menu.close();
  }

  void EnterFileName(QFileDialog& dialog) {
    auto* field = dialog.findChild<QLineEdit*>("fileNameEdit");
    field->setText(fileNames.front());
    fileNames.pop_front();
    QTest::keyClick(field, Qt::Key_Return);
  }

  void Print(QPrintDialog& dialog) {
    auto* printers = dialog.findChild<QComboBox*>("printers");
    printers->setCurrentIndex(printers->count() - 1);  // after the printers: "Print to File (PDF)"
    const auto [path, firstPage, lastPage] = printings.front();
    printings.pop_front();
    if (firstPage > 0) {
      dialog.findChild<QAbstractButton*>("printRange")->click();
      dialog.findChild<QSpinBox*>("from")->setValue(firstPage);
      dialog.findChild<QSpinBox*>("to")->setValue(lastPage);
    }
    if (path.isEmpty())
      dialog.findChild<QAbstractButton*>("fileBrowser")->click();
    else
      dialog.findChild<QLineEdit*>("filename")->setText(path);
    dialog.accept();
  }

  void EnterLeftMargin(QPageSetupDialog& dialog) {
    auto* field = dialog.findChild<QDoubleSpinBox*>("leftMargin");
    field->selectAll();
    QTest::keyClicks(field, leftMargins.front());
    leftMargins.pop_front();
    dialog.accept();
  }

  QTimer timer_;
  int depth_ = 0;
  std::set<QWidget*> known_;
  std::string fault_;
};

// In the next progress window that opens, waits until the run is cancelled, but for a limited time.
class RunHolder : public QObject {
 public:
  RunHolder() : QObject(qApp) { qApp->installEventFilter(this); }

 private:
  bool eventFilter(QObject* object, QEvent* event) override {
    auto* widget = event->type() == QEvent::Show ? qobject_cast<QWidget*>(object) : nullptr;
    if (auto* progress = widget ? dynamic_cast<CProgressDialog*>(WindowOf(widget)) : nullptr) {
      qApp->removeEventFilter(this);
      // Starts to wait only after the window has been shown, since it handles no events before that.
      QTimer::singleShot(0, this, [this, progress] { Hold(*progress); });
    }
    return false;
  }
  void Hold(const CProgressDialog& progress) {
    const QDeadlineTimer end(std::chrono::seconds(5));
    while (!progress.IsCancelled() && !end.hasExpired()) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    deleteLater();
  }
};

template <class Work>
void Act(Work work) {
  {
    DialogWatch::Get().Begin();
    const auto end = qScopeGuard([] { DialogWatch::Get().End(); });
    work();
    for (int round = 0; round < 3; ++round) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    UpdateCommandsNow();
  }
  DialogWatch::Get().ThrowFault();
}

[[noreturn]] void Fail(int control, const std::string& reason) {
  throw SuiteError(Format("Control %d: %s", control, reason));
}

QPoint At(CPoint point) {
  return QPointF(point.x, point.y).toPoint();
}

Qt::KeyboardModifiers Modifiers(const std::string& names) {
  Qt::KeyboardModifiers held;
  if (names.find("Ctrl") != names.npos) held |= Qt::ControlModifier;
  if (names.find("Shift") != names.npos) held |= Qt::ShiftModifier;
  if (names.find("Alt") != names.npos) held |= Qt::AltModifier;
  return held;
}

void TypeText(const std::string& text) {
  for (const QChar character : Q(text)) {
    QWidget* focus = QApplication::focusWidget();
    if (!focus) throw SuiteError("Nothing has the focus");
    if (character == '\t') {
      QTest::keyClick(focus, Qt::Key_Tab);
    } else if (character == '\n') {
      QTest::keyClick(focus, Qt::Key_Return);
    } else {
      QTest::sendKeyEvent(QTest::Click, focus, Qt::Key_unknown, QString(character), Qt::NoModifier);
    }
  }
}

// Returns the widget to click on: in a combo box for typed values, the field.
QWidget* TakesClicks(const CWnd& window) {
  if (const auto* list = dynamic_cast<QAbstractItemView*>(window.GetWidget())) return list->viewport();
  const auto* combo = dynamic_cast<QComboBox*>(window.GetWidget());
  return combo && combo->lineEdit() ? combo->lineEdit() : window.GetWidget();
}

}  // namespace

// As a user would, clicks on the tab with the control.
static void OpenTabsAround(QWidget* widget) {
  for (QWidget* outer = widget->parentWidget(); outer; outer = outer->parentWidget()) {
    auto* tabs = dynamic_cast<QTabWidget*>(outer);
    for (int i = 0; tabs && i < tabs->count(); ++i)
      if (i != tabs->currentIndex() && tabs->isTabEnabled(i) && tabs->isTabVisible(i) &&
          tabs->widget(i)->isAncestorOf(widget))
        Act([&] { QTest::mouseClick(tabs->tabBar(), Qt::LeftButton, {}, tabs->tabBar()->tabRect(i).center()); });
  }
}

CWnd& Driver::Reach(int control) const {
  CWnd* found = window_->GetDlgItem(control);
  if (!found) Fail(control, "the form lacks it");
  QWidget* widget = found->GetWidget();
  OpenTabsAround(widget);
  if (!widget->isVisible()) Fail(control, "it is hidden");
  if (!widget->isEnabled()) Fail(control, "it is disabled");
  const QWidget* modal = QApplication::activeModalWidget();
  if (modal && modal != widget->window()) Fail(control, "another window must be closed first");
  // A window that has just opened doesn't get the keys yet.
  widget->window()->activateWindow();
  if (!QTest::qWaitFor([&] { return QApplication::activeWindow() == widget->window(); }, 1000))
    Fail(control, "its window does not come to the front");
  for (QWidget* outer = widget->parentWidget(); outer; outer = outer->parentWidget())
    if (auto* scroll = dynamic_cast<QScrollArea*>(outer)) scroll->ensureWidgetVisible(widget);
  return *found;
}

// Clicks on a widget. The mouse stays where it is on the screen, also if the press moves the widget.
static void ClickOn(QWidget& widget, QPoint where, Qt::KeyboardModifiers held = {}) {
  const QPointer<QWidget> still = &widget;
  const QPoint onScreen = widget.mapToGlobal(where);
  QTest::mousePress(&widget, Qt::LeftButton, held, where);
  if (still) QTest::mouseRelease(still, Qt::LeftButton, held, still->mapFromGlobal(onScreen));
}

Driver& Driver::Click(int control) {
  QWidget* widget = Reach(control).GetWidget();
  Act([&] {
    const QPoint where = dynamic_cast<QAbstractButton*>(widget) && !dynamic_cast<QPushButton*>(widget)
                             ? QPoint(widget->height() / 2, widget->height() / 2)
                             : widget->rect().center();
    ClickOn(*widget, where);
  });
  return *this;
}

namespace {

QTreeWidget& RowList(CWnd& control, int row) {
  auto* list = dynamic_cast<QTreeWidget*>(control.GetWidget());
  if (!list || row < 0 || row >= list->topLevelItemCount())
    Fail(control.GetDlgCtrlID(), Format("there is no row %d", row));
  return *list;
}

QPoint CellCenter(QTreeWidget& list, int row, int column) {
  list.scrollToItem(list.topLevelItem(row));
  const QRect area = list.visualRect(list.model()->index(row, column));
  return {area.left() + std::min(area.width() / 2, 30), area.center().y()};
}

}  // namespace

Driver& Driver::Select(int control, int row, bool add) {
  QTreeWidget& list = RowList(Reach(control), row);
  Act([&] { ClickOn(*list.viewport(), CellCenter(list, row, 0), add ? Qt::ControlModifier : Qt::NoModifier); });
  return *this;
}

Driver& Driver::DoubleClick(int control, int row, int column) {
  QTreeWidget& list = RowList(Reach(control), row);
  Act([&] {
    const QPoint where = CellCenter(list, row, column);
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, where);
    // True if the first click has opened an editor in the cell, which would get the second click.
    const bool landsInEditor = list.viewport()->childAt(where) != nullptr;
    if (!landsInEditor) QTest::mouseDClick(list.viewport(), Qt::LeftButton, {}, where);
  });
  return *this;
}

Driver& Driver::Choose(int control, const std::string& entry) {
  QWidget* widget = Reach(control).GetWidget();
  if (auto* combo = dynamic_cast<QComboBox*>(widget)) {
    const int index = combo->findText(Q(entry), Qt::MatchFixedString | Qt::MatchCaseSensitive);
    if (index < 0) Fail(control, Format("it has no entry '%s'", entry));
    Act([&] {
      combo->setFocus(Qt::MouseFocusReason);
      // Opens the list and clicks on the entry.
      combo->showPopup();
      QAbstractItemView* list = combo->view();
      const QModelIndex row = combo->model()->index(index, combo->modelColumn(), combo->rootModelIndex());
      list->scrollTo(row);
      QTest::qWait(1);
      list->setCurrentIndex(row);
      QTest::keyClick(list, Qt::Key_Return);
      if (combo->view()->isVisible()) combo->hidePopup();
    });
    if (combo->currentText() != Q(entry) && combo->isVisible() && combo->findText(Q(entry)) == index) return *this;
    return *this;
  }
  if (auto* tabs = dynamic_cast<QTabWidget*>(widget)) {
    for (int i = 0; i < tabs->count(); ++i)
      if (QString(tabs->tabText(i)).remove('&') == Q(entry)) {
        Act([&] { QTest::mouseClick(tabs->tabBar(), Qt::LeftButton, {}, tabs->tabBar()->tabRect(i).center()); });
        return *this;
      }
  }
  if (auto* list = dynamic_cast<QTreeWidget*>(widget)) {
    const QList<QTreeWidgetItem*> found = list->findItems(Q(entry), Qt::MatchExactly | Qt::MatchRecursive);
    if (!found.isEmpty()) {
      Act([&] {
        list->scrollToItem(found[0]);
        QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, list->visualItemRect(found[0]).center());
      });
      return *this;
    }
  }
  Fail(control, Format("it has no entry '%s'", entry));
}

Driver& Driver::Type(int control, const std::string& text) {
  QWidget* widget = Reach(control).GetWidget();
  Act([&] {
    widget->setFocus(Qt::MouseFocusReason);
    if (auto* combo = dynamic_cast<QComboBox*>(widget); combo && combo->lineEdit()) combo->lineEdit()->selectAll();
    if (auto* edit = dynamic_cast<QLineEdit*>(widget)) edit->selectAll();
    if (text.empty()) QTest::keyClick(widget, Qt::Key_Delete);
    TypeText(text);
  });
  return *this;
}

Driver& Driver::TypeKeys(const std::string& text) {
  Act([&] { TypeText(text); });
  return *this;
}

Driver& Driver::Press(const std::string& keys) {
  Act([&] {
    const QKeySequence sequence(Q(keys));
    // Without a window manager, no window is active after a dialog closes, and keys would be lost.
    if (QWidget* window = window_->GetWidget()->window(); !window->isActiveWindow()) {
      window->activateWindow();
      QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    }
    QWidget* focus = QApplication::focusWidget();
    if (!focus) focus = window_->GetWidget();
    for (int i = 0; i < sequence.count(); ++i) {
      // A menu may be open, for example after the first key of "Alt+F, C". It then gets the next key.
      const QPointer menu = dynamic_cast<QMenu*>(QApplication::activePopupWidget());
      const bool inMenu = menu;
      QTest::keyClick(inMenu ? menu.data() : focus, sequence[i].key(), sequence[i].keyboardModifiers());
      if (inMenu && !menu) throw SuiteError("A menu was destroyed while it handled a key");
    }
  });
  return *this;
}

namespace {

// Returns the action of a menu or toolbar, with its state updated.
QAction& FindCommand(const CWnd& window, int command) {
  QAction* found = nullptr;
  for (QAction* action : window.GetWidget()->window()->findChildren<QAction*>())
    if (action->data().toInt() == command && !action->associatedObjects().isEmpty()) found = action;
  if (!found) throw SuiteError(Format("No menu or toolbar has the command %d", command));
  for (QObject* place : found->associatedObjects())
    if (auto* menu = dynamic_cast<QMenu*>(place)) emit menu->aboutToShow();
  return *found;
}

}  // namespace

std::string Driver::Caption(int command) const {
  const QAction& action = FindCommand(*window_, command);
  return action.isVisible() ? S(action.text().split('\t')[0].remove('&')) : std::string();
}
bool Driver::IsOffered(int command) const {
  const QAction& action = FindCommand(*window_, command);
  return action.isVisible() && action.isEnabled();
}

Driver& Driver::Choose(int command) {
  QAction& action = FindCommand(*window_, command);
  if (!action.isVisible()) throw SuiteError(Format("The command %d is hidden", command));
  if (!action.isEnabled()) throw SuiteError(Format("The command %d is disabled", command));
  Act([&] { action.trigger(); });
  return *this;
}

Driver& Driver::ClickAt(CPoint point, const std::string& modifiers) {
  Act([&] {
    const QPointer<QWidget> clicked = TakesClicks(*window_);
    const QPoint place = clicked->mapToGlobal(At(point));
    QTest::mousePress(clicked, Qt::LeftButton, Modifiers(modifiers), At(point));
    // The program may scroll a drawing after the press. The mouse doesn't move with it.
    QCoreApplication::processEvents();
    if (clicked) QTest::mouseRelease(clicked, Qt::LeftButton, Modifiers(modifiers), clicked->mapFromGlobal(place));
  });
  return *this;
}
Driver& Driver::RightClickAt(CPoint point) {
  Act([&] { QTest::mouseClick(window_->GetWidget(), Qt::RightButton, {}, At(point)); });
  return *this;
}
Driver& Driver::DoubleClickAt(CPoint point) {
  Act([&] {
    QTest::mouseClick(TakesClicks(*window_), Qt::LeftButton, {}, At(point));
    QTest::mouseDClick(TakesClicks(*window_), Qt::LeftButton, {}, At(point));
  });
  return *this;
}
static void DragMouse(QWidget& widget, Qt::MouseButton button, QPoint from, QPoint to) {
  QTest::mousePress(&widget, button, {}, from);
  for (const QPoint& way : {(from + to) / 2, to}) {
    QMouseEvent move(QEvent::MouseMove, way, widget.mapToGlobal(way), Qt::NoButton, button, Qt::NoModifier);
    QCoreApplication::sendEvent(&widget, &move);
  }
  QTest::mouseRelease(&widget, button, {}, to);
}
Driver& Driver::DragFromTo(CPoint from, CPoint to) {
  Act([&] { DragMouse(*window_->GetWidget(), Qt::LeftButton, At(from), At(to)); });
  return *this;
}
Driver& Driver::RightDragFromTo(CPoint from, CPoint to) {
  Act([&] { DragMouse(*window_->GetWidget(), Qt::RightButton, At(from), At(to)); });
  return *this;
}

Driver& Driver::DropFiles(const std::vector<std::string>& paths) {
  QList<QUrl> urls;
  for (const std::string& path : paths) urls.append(QUrl::fromLocalFile(Q(path)));
  QMimeData data;
  data.setUrls(urls);
  const QWidget* widget = window_->GetWidget();
  QWindow* window = widget->window()->windowHandle();
  const QPoint place = widget->mapTo(widget->window(), widget->rect().center());
  Act([&] {
    QDragEnterEvent enter(place, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(window, &enter);
    QDropEvent drop(place, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(window, &drop);
  });
  return Settle();
}

Driver& Driver::MoveTo(CPoint point) {
  QWidget* widget = window_->GetWidget();
  QMouseEvent move(QEvent::MouseMove, At(point), widget->mapToGlobal(At(point)), Qt::NoButton, {}, Qt::NoModifier);
  Act([&] { QCoreApplication::sendEvent(widget, &move); });
  return *this;
}

Driver& Driver::TurnWheelAt(CPoint point, int steps, const std::string& modifiers) {
  QWidget* widget = window_->GetWidget();
  QWheelEvent turn(At(point), widget->mapToGlobal(At(point)), {}, {0, steps * QWheelEvent::DefaultDeltasPerStep},
                   Qt::NoButton, Modifiers(modifiers), Qt::NoScrollPhase, false);
  Act([&] { QCoreApplication::sendEvent(widget, &turn); });
  return *this;
}

Driver& Driver::InMenu(const std::string& entry) {
  DialogWatch::Get().menuEntries.push_back(Q(entry));
  return *this;
}

Driver& Driver::InDialog(std::function<void(Driver&)> work) {
  DialogWatch::Get().work.push_back(std::move(work));
  return *this;
}

Driver& Driver::InProgress(std::function<void(Driver&)> work) {
  new RunHolder;
  return InDialog(std::move(work));
}

Driver& Driver::InFileDialog(const std::string& name) {
  DialogWatch::Get().fileNames.push_back(Q(name));
  return *this;
}

Driver& Driver::InPrintDialog(const std::string& path, int firstPage, int lastPage) {
  DialogWatch::Get().printings.push_back({Q(path), firstPage, lastPage});
  return *this;
}

Driver& Driver::InPageSetup(const std::string& leftMargin) {
  DialogWatch::Get().leftMargins.push_back(Q(leftMargin));
  return *this;
}

std::string Driver::Text(int control) const {
  const CWnd* found = window_->GetDlgItem(control);
  if (!found) Fail(control, "the form lacks it");
  return found->GetWindowText();
}
bool Driver::IsOn(int control) const {
  const auto* button = window_->GetDlgItem<CButton>(control);
  return button && button->GetCheck() == 1;
}
bool Driver::IsShown(int control) const {
  const CWnd* found = window_->GetDlgItem(control);
  return found && found->GetWidget()->isVisible();
}
bool Driver::IsEnabled(int control) const {
  const CWnd* found = window_->GetDlgItem(control);
  return found && found->IsWindowEnabled();
}

Driver& Driver::Run(const std::function<void()>& action) {
  Act(action);
  return *this;
}

Driver& Driver::CloseTab() {
  QWidget* tab = window_->GetOuterWidget();
  return Run([tab] { tab->close(); });
}

Driver& Driver::Settle() {
  Act([] {});
  return *this;
}

void Driver::Grab(const std::string& pngFile) const {
  Act([] {});
  if (!window_->GetWidget()->grab().save(Q(pngFile))) throw SuiteError("Cannot write " + pngFile);
}

// True if the widget is on a tab behind the current one. Qt keeps the frames of these tabs small, but "visible".
static bool IsBehindAnotherTab(const QWidget* widget) {
  for (; widget; widget = widget->parentWidget())
    if (auto* frame = dynamic_cast<const QMdiSubWindow*>(widget); frame && frame->mdiArea())
      return frame->mdiArea()->viewMode() == QMdiArea::TabbedView && frame != frame->mdiArea()->currentSubWindow();
  return false;
}

// Returns the texts with a marked letter: Alt and that letter lead to the control.
static QStringList FindTexts(QWidget& widget) {
  QStringList texts;
  if (const auto* button = dynamic_cast<QAbstractButton*>(&widget)) texts << button->text();
  if (const auto* group = dynamic_cast<QGroupBox*>(&widget)) texts << group->title();
  if (const auto* label = dynamic_cast<QLabel*>(&widget); label && label->buddy()) texts << label->text();
  if (const auto* tabs = dynamic_cast<QTabBar*>(&widget))
    for (int tab = 0; tab < tabs->count(); ++tab) texts << tabs->tabText(tab);
  if (const auto* menu = dynamic_cast<QMenuBar*>(&widget))
    for (const QAction* action : menu->actions())
      if (action->isVisible()) texts << action->text();
  return texts;
}

// Reports keys that two visible items share: the first press of such a key doesn't choose either of them.
static void AddSharedKeys(QWidget& window, std::vector<std::string>& faults) {
  std::map<QString, QStringList> users;
  for (QWidget* widget : window.findChildren<QWidget*>()) {
    if (!widget->isVisible() || IsBehindAnotherTab(widget)) continue;
    for (const QString& text : FindTexts(*widget))
      if (const QKeySequence key = QKeySequence::mnemonic(text); !key.isEmpty()) users[key.toString()] << text;
  }
  for (const auto& [key, texts] : users)
    if (texts.size() > 1) faults.push_back(Format("%s belongs to: %s", S(key), S(texts.join(", "))));
}

std::vector<std::string> Driver::FindClipped() const {
  std::vector<std::string> faults;
  const auto note = [&](const QWidget* widget, const char* what) {
    const CWnd* window = WindowOf(widget);
    const int id = window ? window->GetDlgCtrlID() : 0;
    const int line = int(TextOf(widget).find('\n'));
    faults.push_back(Format("%s %d '%s'", what, id, TextOf(widget).substr(0, line < 0 ? 40 : line)));
  };
  for (const QWidget* widget : window_->GetWidget()->findChildren<QWidget*>()) {
    if (!widget->isVisible() || IsBehindAnotherTab(widget)) continue;
    auto* label = dynamic_cast<const QLabel*>(widget);
    const bool button = dynamic_cast<const QAbstractButton*>(widget) && !TextOf(widget).empty();
    if (label && label->wordWrap()) {
      if (label->heightForWidth(label->width()) > label->height()) note(widget, "text cut");
    } else if (label || button) {
      if (widget->sizeHint().width() > widget->width() || widget->sizeHint().height() > widget->height() + 1)
        note(widget, "text cut");
    } else if (dynamic_cast<const QGroupBox*>(widget) || dynamic_cast<const QTabBar*>(widget) ||
               dynamic_cast<const QComboBox*>(widget)) {
      if (widget->minimumSizeHint().width() > widget->width()) note(widget, "cut");
    } else if (dynamic_cast<const QToolBar*>(widget)) {
      if (widget->sizeHint().width() > widget->width()) note(widget, "toolbar cut");
    }
    const QWidget* parent = widget->parentWidget();
    const bool scrolledPage = !widget->layout() && parent && dynamic_cast<const QScrollArea*>(parent->parentWidget());
    if (WindowOf(widget) && parent && !widget->isWindow() && !scrolledPage &&
        !parent->rect().contains(widget->geometry()))
      note(widget, "outside its group");
  }
  AddSharedKeys(*window_->GetWidget(), faults);
  return faults;
}

std::vector<int> Driver::GetTabOrder() const {
  std::vector<int> order;
  const QWidget* window = window_->GetWidget();
  for (const QWidget* next = window->nextInFocusChain(); next != window; next = next->nextInFocusChain()) {
    const CWnd* control = WindowOf(next);
    if (control && control->GetParent() == window_ && next->isVisible() && next->isEnabled() &&
        (next->focusPolicy() & Qt::TabFocus || next->inherits("QRadioButton")))
      order.push_back(control->GetDlgCtrlID());
  }
  return order;
}

void Driver::SetFontScale(double scale) {
  static const double normal = Toolkit().font().pointSizeF();
  QFont font = Toolkit().font();
  font.setPointSizeF(normal * scale);
  Toolkit().setFont(font);
}

std::string Driver::FindInHelp(const std::string& words) {
  for (QWidget* window : QApplication::topLevelWidgets()) {
    auto* help = qobject_cast<QTextBrowser*>(window);
    if (!help || !help->isVisible()) continue;
    auto* line = help->findChild<QLineEdit*>();
    line->setText(Q(words));
    QTest::keyClick(line, Qt::Key_Return);
    return S(help->textCursor().selectedText());
  }
  return {};
}

std::string Driver::ClickInHelp(const std::string& link) {
  for (QWidget* window : QApplication::topLevelWidgets()) {
    auto* help = qobject_cast<QTextBrowser*>(window);
    if (!help || !help->isVisible()) continue;
    help->moveCursor(QTextCursor::Start);
    if (!help->find(Q(link))) return {};
    QTest::mouseClick(help->viewport(), Qt::LeftButton, {}, help->cursorRect().center() - QPoint(5, 0));
    return S(help->cursorForPosition(QPoint(20, 10)).block().text());
  }
  return {};
}

std::string Driver::TakeHelpPage() {
  for (QWidget* window : QApplication::topLevelWidgets()) {
    auto* help = qobject_cast<QTextBrowser*>(window);
    if (help && help->isVisible() && help->close()) return S(help->source().fileName());
  }
  return {};
}
