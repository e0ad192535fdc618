#include "platform/ui/driver/RandomUser.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>
#include <QMenuBar>
#include <QMessageBox>
#include <QScreen>
#include <QTest>
#include <QThread>
#include <QThreadPool>
#include <QTimer>
#include <QToolButton>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <random>

#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/driver/Reachable.h"
#include "platform/ui/qt/DialogPlace.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

const char* const usualValues[] = {"1",  "2",  "3",  "4",   "6",   "8",   "12",  "16",
                                   "24", "40", "89", "200", "0.5", "3.6", "1500"};
// clang-format off
const char* const oddValues[] = {
    "", " ", "0", "-0", "-1", "-12.5", "0.0001", "1e-30", "1e-45", "1e9", "1e20", "3e38", "-3e38", "1e39", "1e999", "NaN",
    "INF", "90", "89.999", "180", "360", "999", "9999", "32768", "99999", "2147483647", "4294967296",
    "999999999999999999999999999999", "0.00000000000000000001", "1/0", "0/0", "3 1/8", "5'-6 1/2\"", "'", "1,5", "1.2.3",
    ".", "-", "0x10", "12 ft", "%s%n%d", "%1 %2", "<b>&amp;", "a;b=c", "[x]", "a\\b", "A.1", "Z.99", "A.1, B.2",
    "Träger", "梁", "\U0001F332", "The quick brown fox jumps over the lazy dog, and then does it again, and once more"};
const char* const keys[] = {
    "Tab", "Tab", "Shift+Tab", "Return", "Escape", "Space", "Del", "Backspace", "Ins", "Up", "Down", "Left", "Right",
    "Home", "End", "PgUp", "PgDown", "Shift+Down", "Ctrl+Tab", "Ctrl+A", "Ctrl+C", "Ctrl+V", "Ctrl+X", "Ctrl+Z", "F1",
    "F2", "F4", "+", "-", "1", "7", "L", "Ctrl+R", "Ctrl+L", "Ctrl+F4"};
// clang-format on

// Paints windows only after every few events, as painting takes most of the time.
class SeldomPainter : public QObject {
 public:
  SeldomPainter() { qApp->installEventFilter(this); }
  ~SeldomPainter() override { Paint(); }

  void Paint() {
    for (const QPointer<QObject>& window : std::exchange(waiting_, {}))
      if (window) QCoreApplication::postEvent(window, new QEvent(QEvent::UpdateRequest));
    paints_ = true;
  }
  void Wait() { paints_ = false; }

 private:
  bool eventFilter(QObject* window, QEvent* event) override {
    if (paints_ || event->type() != QEvent::UpdateRequest || !window->isWidgetType()) return false;
    waiting_.emplace_back(window);
    return true;
  }
  std::vector<QPointer<QObject>> waiting_;
  bool paints_ = true;
};

class Session {
 public:
  Session(const RandomUser& user, int events) : user_(user), random_(user.seed), wanted_(events) {}

  int Run() {
    Wait();
    loop_.exec();
    return done_;
  }

 private:
  size_t Below(size_t count) { return random_() % count; }
  bool Chance(size_t percent) { return Below(100) < percent; }
  template <class List>
  auto Pick(const List& list) {
    return list[Below(std::size(list))];
  }
  QPoint PointIn(const QWidget& widget) { return {int(Below(widget.width())), int(Below(widget.height()))}; }
  Qt::KeyboardModifiers Held() {
    return Chance(80) ? Qt::NoModifier : Chance(50) ? Qt::ControlModifier : Qt::ShiftModifier;
  }
  void Tell(const std::string& event) {
    ++done_;
    user_.tell(event);
  }

  // Calls Step after a millisecond. Each call makes a new timer, since a timer doesn't fire while its own event is
  // handled, and that event may open a dialog.
  void Wait() {
    QTimer::singleShot(1, Qt::PreciseTimer, &loop_, [this] { Step(); });
  }

  // Sends the next event when the one before has ended, or has opened a window that waits for the user.
  void Step() {
    Wait();
    const int level = QThread::currentThread()->loopLevel();
    if (level <= busyLevel_) return;
    const int outer = std::exchange(busyLevel_, level);
    constexpr int EventsToAPicture = 6;
    done_ % EventsToAPicture == 0 ? painter_.Paint() : painter_.Wait();
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    UpdateCommandsNow();
    if (outer < 0 && user_.rest) user_.rest();
    if (QWidget* window = FindWindow(); window && done_ < wanted_)
      WorkIn(*window);
    else
      Leave();
    busyLevel_ = outer;
  }

  void Leave() {
    if (QWidget* popup = QApplication::activePopupWidget())
      popup->close();
    else if (QWidget* dialog = QApplication::activeModalWidget())
      Cancel(*dialog);
    else
      loop_.quit();
  }

  // Cancels a dialog. A question with Yes and No can't be cancelled, so one of them is chosen. If no answer closes a
  // dialog, this stops reporting events, so that it counts as a hang.
  void Cancel(QWidget& dialog) {
    constexpr int MostTries = 500;
    if (++cancelled_ < MostTries) user_.tell("cancel " + Name(&dialog));
    if (auto* box = qobject_cast<QMessageBox*>(&dialog))
      Pick(box->buttons())->click();
    else
      dialog.close();
  }

  QWidget* FindWindow() {
    if (QWidget* popup = QApplication::activePopupWidget()) return popup;
    if (QWidget* dialog = QApplication::activeModalWidget()) return dialog;
    QWidgetList windows = QApplication::topLevelWidgets();
    windows.removeIf([](const QWidget* window) { return !window->isVisible() || !WindowOf(window); });
    std::ranges::sort(windows, {}, [](const QWidget* window) { return window->windowTitle(); });
    return windows.empty() ? nullptr : Pick(windows);
  }

  void WorkIn(QWidget& window) {
    if (auto* menu = qobject_cast<QMenu*>(&window)) return ChooseIn(*menu);
    if (auto* files = qobject_cast<QFileDialog*>(&window)) return ChooseFile(*files);
    if (auto* box = qobject_cast<QMessageBox*>(&window)) {
      QAbstractButton* button = Pick(box->buttons());
      const bool isSeen = box->screen()->availableGeometry().contains(button->mapToGlobal(button->rect().center()));
      Tell(Format("answer %s%s to: %s", S(button->text()), isSeen ? "" : ", beyond the screen,", S(box->text())));
      return button->click();
    }
    // An invisible dialog waits until the window behind it is restored, and opens a message then.
    if (window.testAttribute(Qt::WA_DontShowOnScreen))
      return window.parentWidget()->isMinimized() ? Restore(*window.parentWidget()) : void();
    // Closes open lists, and the dialogs for printers and fonts, which belong to Qt.
    if (!WindowOf(&window)) return void(window.close());
    if (window.isMinimized()) return Restore(window);
    if (!window.isActiveWindow()) {
      const QPointer<QWidget> still = &window;
      window.activateWindow();
      QCoreApplication::processEvents();
      if (!still || (QApplication::activeModalWidget() && QApplication::activeModalWidget() != still)) return;
    }
    const size_t what = Below(100);
    if (what < 14 && ChooseCommand(window)) return;
    if (what >= 14 && what < 26) return PressKey(window);
    if (what == 26) return Resize(window);
    if (what >= 27 && what < 31 && window.isModal()) return Confirm(window);
    if (what == 27) return Minimise(window);
    UseControl(window);
  }

  void ChooseIn(QMenu& menu) {
    std::vector<QAction*> commands;
    CollectCommands(menu.actions(), commands);
    if (commands.empty() || Chance(20)) return void(menu.close());
    QAction* command = Pick(commands);
    Tell("menu entry " + S(command->text()));
    if (!menu.actions().contains(command)) return void(menu.close());
    menu.setActiveAction(command);
    QTest::keyClick(&menu, Qt::Key_Return);
  }

  void ChooseFile(QFileDialog& dialog) {
    const QDir folder(Q(user_.folder));
    const QString filter = dialog.selectedNameFilter();
    const QStringList patterns = filter.section('(', -1).remove(')').split(' ');
    QStringList names = folder.entryList(Chance(80) ? patterns : QStringList(), QDir::Files, QDir::Name);
    if (dialog.acceptMode() == QFileDialog::AcceptSave)
      names << "Job"
            << "Träger 1"
            << "100%s"
            << "Beam 12\" deep"
            << "odd.name";
    const QString name = names.empty() || Chance(15) ? QString() : Pick(names);
    Tell("choose the file " + S(name));
    const QPointer<QDialog> still = &dialog;
    if (!name.isEmpty()) {
      dialog.findChild<QLineEdit*>("fileNameEdit")->setText(folder.filePath(name));
      still->accept();
    }
    if (still && still->isVisible()) still->reject();
  }

  bool ChooseCommand(QWidget& window) {
    std::vector<QAction*> commands;
    if (const auto* bar = window.findChild<QMenuBar*>(); bar && bar->window() == &window)
      CollectCommands(bar->actions(), commands);
    if (commands.empty()) return false;
    QAction* command = Pick(commands);
    Tell("command " + S(command->text()));
    command->trigger();
    return true;
  }

  void PressKey(QWidget& window) {
    const char* name = Pick(keys);
    QWidget* focus = window.focusWidget() ? window.focusWidget() : &window;
    Tell(Format("key %s in %s", name, Name(focus)));
    const QKeyCombination key = QKeySequence(name)[0];
    Press(focus, key.key(), key.keyboardModifiers());
  }

  // Sends the key through the window, as the desktop does: the control may no longer exist when the key is released.
  static void Press(QWidget* focus, Qt::Key key, Qt::KeyboardModifiers held = {}) {
    if (focus) QTest::keyPress(focus->window()->windowHandle(), key, held);
  }

  void Resize(QWidget& window) {
    const QSize size{int(200 + Below(1300)), int(150 + Below(850))};
    Tell(Format("resize to %d x %d", size.width(), size.height()));
    window.resize(size);
  }

  void Minimise(QWidget& window) {
    Tell("minimise " + Name(&window));
    window.showMinimized();
  }
  void Restore(QWidget& window) {
    Tell("restore " + Name(&window));
    ::Restore(window);
  }

  void Confirm(QWidget& dialog) {
    const CWnd* ok = WindowOf(&dialog)->GetDlgItem(IDOK);
    if (ok && IsReachable(ok->GetWidget(), &dialog)) return Use(*ok->GetWidget());
    Tell("close " + Name(&dialog));
    dialog.close();
  }

  void UseControl(QWidget& window) {
    std::vector<QWidget*> inputs, drawings;
    for (QWidget* widget : window.findChildren<QWidget*>()) {
      if (!IsReachable(widget, &window)) continue;
      const auto* tool = qobject_cast<QToolButton*>(widget);
      const QAction* command = tool ? tool->defaultAction() : nullptr;
      if (command && (command->data().toInt() == ID_FILE_PRINT_DIRECT || Chance(70))) continue;
      if (IsInput(widget)) inputs.push_back(widget);
      if (IsDrawing(widget)) drawings.push_back(widget);
    }
    if (!drawings.empty() && Below(inputs.size() + 15) < 15) return UseMouse(*Pick(drawings));
    if (inputs.empty()) return PressKey(window);
    Use(*Pick(inputs));
  }

  // Types into a control, chooses one of its entries or clicks on it. First gives it the focus: this commits what was
  // typed in another control, and may remove this one.
  void Use(QWidget& widget) {
    const QPointer<QWidget> still = &widget;
    user_.tell("go to " + Name(&widget));
    if (widget.focusPolicy() & Qt::ClickFocus) widget.setFocus(Qt::MouseFocusReason);
    if (!still || !IsReachable(&widget, widget.window())) return;
    auto* combo = qobject_cast<QComboBox*>(&widget);
    if (combo && combo->isEditable() && Chance(40)) return TypeInto(*combo->lineEdit());
    if (combo) return ChooseEntry(*combo);
    if (auto* edit = qobject_cast<QLineEdit*>(&widget)) return TypeInto(*edit);
    if (auto* button = qobject_cast<QAbstractButton*>(&widget)) {
      Tell("click " + Name(button));
      return button->click();
    }
    auto* list = qobject_cast<QAbstractItemView*>(&widget);
    if (list && list->model()->rowCount() > 0 && Chance(70)) return ClickRow(*list);
    auto* scroll = qobject_cast<QAbstractScrollArea*>(&widget);
    UseMouse(scroll ? *scroll->viewport() : widget);
  }

  void ChooseEntry(QComboBox& combo) {
    if (combo.count() == 0) return;
    const int entry = int(Below(combo.count()));
    Tell(Format("choose '%s' in %s", S(combo.itemText(entry)), Name(&combo)));
    const QPointer<QComboBox> still = &combo;
    combo.showPopup();
    if (!still) return;
    combo.view()->setCurrentIndex(combo.model()->index(entry, 0));
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier),
        before(QEvent::ShortcutOverride, Qt::Key_Return, {});
    QCoreApplication::sendEvent(combo.view(), &before);
    if (still && combo.view()->isVisible()) QCoreApplication::sendEvent(combo.view(), &enter);
    if (still && combo.view()->isVisible()) combo.hidePopup();
  }

  void TypeInto(QLineEdit& edit) {
    const std::string value = MakeTypedText(random_, S(edit.text()));
    const Qt::Key end = Pick(std::array{Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Return, Qt::Key_unknown});
    Tell(Format("type '%s' %s in %s", value, S(QKeySequence(end).toString()), Name(&edit)));
    const QPointer<QLineEdit> still = &edit;
    edit.selectAll();
    if (value.empty()) Press(still, Qt::Key_Delete);
    for (const char32_t character : Q(value).toUcs4()) {
      QKeyEvent key(QEvent::KeyPress, Qt::Key_unknown, Qt::NoModifier, QString::fromUcs4(&character, 1));
      if (still && still->isVisible()) QCoreApplication::sendEvent(still, &key);
    }
    if (end != Qt::Key_unknown) Press(still, end);
  }

  void ClickRow(QAbstractItemView& list) {
    const QAbstractItemModel& rows = *list.model();
    QModelIndex cell = rows.index(int(Below(rows.rowCount())), int(Below(std::max(1, rows.columnCount()))));
    while (rows.rowCount(cell) > 0 && Chance(75)) cell = rows.index(int(Below(rows.rowCount(cell))), 0, cell);
    list.scrollTo(cell);
    Click(*list.viewport(), list.visualRect(cell).center(), Chance(25));
  }

  static void Send(const QPointer<QWidget>& widget, QEvent::Type type, QPoint at, Qt::MouseButton button,
                   Qt::MouseButtons down, Qt::KeyboardModifiers held = {}) {
    if (!widget || !widget->isVisible()) return;
    QMouseEvent event(type, at, widget->mapToGlobal(at), button, down, held);
    QCoreApplication::sendEvent(widget, &event);
  }

  void Click(QWidget& target, QPoint at, bool twice, Qt::MouseButton button = Qt::LeftButton) {
    const Qt::KeyboardModifiers held = Held();
    Tell(Format("%s click at %d, %d in %s",
                twice                      ? "double"
                : button == Qt::LeftButton ? "left"
                                           : "right",
                at.x(), at.y(), Name(WindowOf(&target) ? &target : target.parentWidget())));
    const QPointer<QWidget> widget = &target;
    Send(widget, QEvent::MouseButtonPress, at, button, button, held);
    Send(widget, QEvent::MouseButtonRelease, at, button, {}, held);
    if (!twice) return;
    Send(widget, QEvent::MouseButtonDblClick, at, button, button, held);
    Send(widget, QEvent::MouseButtonRelease, at, button, {}, held);
  }

  // Clicks or drags at random points, or turns the wheel. Often uses points that
  // were used before, so that drawn lines meet.
  void UseMouse(QWidget& target) {
    const auto somewhere = [&] {
      if (visited_.size() < 8) visited_.push_back(PointIn(target));
      return Chance(50) ? Pick(visited_) : PointIn(target);
    };
    const QPoint at = somewhere();
    const size_t what = Below(100);
    if (what < 55) return Click(target, at, what < 8);
    if (what < 62) return Click(target, at, false, Qt::RightButton);
    if (what < 68) return TurnWheel(target, at);
    const QPoint to = Chance(85) ? somewhere() : somewhere() * 3 - QPoint(900, 700);
    Tell(Format("drag from %d, %d to %d, %d in %s", at.x(), at.y(), to.x(), to.y(), Name(&target)));
    const QPointer<QWidget> widget = &target;
    Send(widget, QEvent::MouseMove, at, Qt::NoButton, {});
    Send(widget, QEvent::MouseButtonPress, at, Qt::LeftButton, Qt::LeftButton);
    for (const QPoint way : {(at + to) / 2, to}) Send(widget, QEvent::MouseMove, way, Qt::NoButton, Qt::LeftButton);
    if (widget && Chance(10)) PressKey(*widget->window());
    Send(widget, QEvent::MouseButtonRelease, to, Qt::LeftButton, {});
  }

  void TurnWheel(QWidget& widget, QPoint at) {
    const int turn = (int(Below(21)) - 10) * 120;
    Tell(Format("turn the wheel by %d in %s", turn, Name(&widget)));
    QWheelEvent event(at, widget.mapToGlobal(at), {}, {0, turn}, Qt::NoButton, Held(), Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(&widget, &event);
  }

  const RandomUser& user_;
  std::mt19937 random_;
  const int wanted_;
  int done_ = 0, cancelled_ = 0, busyLevel_ = -1;
  std::vector<QPoint> visited_;
  SeldomPainter painter_;
  QEventLoop loop_;
};

}  // namespace

std::string MakeTypedText(std::mt19937& random, const std::string& shown) {
  constexpr double factors[] = {0.5, 0.8, 0.9, 1.1, 1.25, 2, 4};
  const size_t kind = random() % 100, which = random();
  double number = 0;  // the number at the start of the shown text
  std::from_chars(shown.data(), shown.data() + shown.size(), number);
  if (kind < 40 && number != 0 && std::isfinite(number))
    return Format("%g", number * factors[which % std::size(factors)]);
  return kind < 70 ? usualValues[which % std::size(usualValues)] : oddValues[which % std::size(oddValues)];
}

int RandomUser::Work(int events) const {
  Toolkit().setQuitOnLastWindowClosed(false);
  return Session(*this, events).Run();
}

void EndHelperThreads() {
  QThreadPool::globalInstance()->waitForDone();
  // The pool is done when its threads have ended their work. They exist a little longer, and may hold locks of the
  // memory meanwhile.
  const auto countThreads = [] {
    const std::filesystem::directory_iterator threads("/proc/self/task");
    return std::distance(begin(threads), end(threads));
  };
  for (int waits = 0; countThreads() > 1 && waits < 10000; ++waits) QThread::msleep(1);
}
