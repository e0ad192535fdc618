#include "platform/ui/driver/EntryUser.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>
#include <QMenuBar>
#include <QPlainTextEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <QShortcut>
#include <QStatusBar>
#include <QTabBar>
#include <QTest>
#include <QThread>
#include <QTimer>
#include <QToolButton>
#include <QTreeWidget>
#include <QWindow>
#include <deque>

#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/View.h"
#include "platform/ui/driver/RandomUser.h"
#include "platform/ui/driver/Reachable.h"
#include "platform/ui/forms/Widgets.h"
#include "platform/ui/qt/DialogPlace.h"

namespace {

QWidget* FindFront() {
  if (QWidget* popup = QApplication::activePopupWidget()) return popup;
  return QApplication::activeModalWidget();
}

QList<QWidget*> FindWindows() {
  QWidgetList windows = QApplication::topLevelWidgets();
  windows.removeIf([](const QWidget* window) { return !window->isVisible() || window->windowType() == Qt::ToolTip; });
  std::ranges::sort(windows, {}, [](const QWidget* window) { return window->windowTitle(); });
  return windows;
}

// --- what the windows show ---

void Describe(const QAbstractItemView& list, const QModelIndex& parent, std::string& text) {
  const QAbstractItemModel& rows = *list.model();
  for (int row = 0; row < rows.rowCount(parent); ++row) {
    text += "\n  ";
    for (int column = 0; column < rows.columnCount(parent); ++column) {
      const QModelIndex cell = rows.index(row, column, parent);
      text += S(cell.data().toString()) + (cell.data(Qt::CheckStateRole).toInt() ? "[x]" : "") + "; ";
    }
    const QModelIndex first = rows.index(row, 0, parent);
    if (list.selectionModel() && list.selectionModel()->isSelected(first)) text += "<selected>";
    Describe(list, first, text);
  }
}

// Returns the text and the state of all controls and drawings. Leaves out the status bar, which describes the control
// with the focus.
std::string DescribeScreen() {
  std::string text;
  for (const QWidget* window : FindWindows()) {
    text += Format("=== %s\n", S(window->windowTitle()) + (window->isWindowModified() ? "*" : ""));
    for (QWidget* widget : window->findChildren<QWidget*>()) {
      if (!widget->isVisible() || widget->window() != window) continue;
      const QWidget* around = widget;
      while (around && !qobject_cast<const QStatusBar*>(around)) around = around->parentWidget();
      if (around) continue;
      const bool drawn = IsDrawing(widget) && WindowOf(widget);
      const auto* list = qobject_cast<const QAbstractItemView*>(widget);
      const auto* tabs = qobject_cast<const QTabBar*>(widget);
      const auto* button = qobject_cast<const QAbstractButton*>(widget);
      if (!drawn && !list && !tabs && !button && !qobject_cast<const QLabel*>(widget) &&
          !qobject_cast<const QLineEdit*>(widget) && !qobject_cast<const QComboBox*>(widget) &&
          !qobject_cast<const QPlainTextEdit*>(widget) && !qobject_cast<const QTextEdit*>(widget))
        continue;
      const CWnd* control = WindowOf(widget);
      text += Format("%s %d%s: ", widget->metaObject()->className(), control ? control->GetDlgCtrlID() : 0,
                     widget->isEnabled() ? "" : " (disabled)");
      if (drawn) {
        text += "\n" + ReadPaintedText(*control);
      } else if (list) {
        if (!qobject_cast<const QHeaderView*>(widget)) Describe(*list, {}, text);
      } else if (tabs) {
        text += S(tabs->tabText(tabs->currentIndex()));
      } else {
        text += TextOf(widget) + (button && button->isChecked() ? " [x]" : "");
      }
      text += "\n";
    }
  }
  return text;
}

// --- the user ---

// True for keys that work on the text in the field, print, or end the program; F1 and Escape leave the entry alone.
bool IsOtherKey(const QKeySequence& key) {
  for (const char* other :
       {"Ctrl+Z", "Ctrl+Y", "Ctrl+Shift+Z", "Ctrl+X", "Ctrl+C", "Ctrl+V", "Del", "Ctrl+A", "Ctrl+P", "F1", "Esc",
        "Shift+F1", "Shift+Del", "Shift+Ins", "Ctrl+Ins", "Alt+F4", "Ctrl+Left", "Ctrl+Right"})
    if (key == QKeySequence(other)) return true;
  return key.isEmpty();
}

// Keeps the windows from being painted, which takes long. What they would show is read without that.
class NoPainting : public QObject {
 public:
  NoPainting() { qApp->installEventFilter(this); }

 private:
  bool eventFilter(QObject* window, QEvent* event) override {
    return event->type() == QEvent::UpdateRequest && window->isWidgetType();
  }
};

class Session {
 public:
  explicit Session(const EntryUser& user) : user_(user), random_(user.seed) {}

  std::optional<EntryUser::Result> Run() {
    PlanEntry();
    Wait();
    loop_.exec();
    if (result_) CountPair();
    return result_;
  }

 private:
  using Work = std::function<void()>;
  using Target = QPointer<QWidget>;

  size_t Below(size_t count) { return random_() % count; }
  bool Chance(size_t percent) { return Below(100) < percent; }
  template <class List>
  auto Pick(const List& list) {
    return list[Below(std::size(list))];
  }

  // --- steps ---

  // Adds a step after those that are planned, and pauses until the program has handled it.
  void Plan(Work work) {
    plan_.push_back(std::move(work));
    plan_.insert(plan_.end(), 3, Work());
  }
  void Wait() {
    // Not QTimer::singleShot: without a delay, that would call Step in an endless loop.
    auto* timer = new QTimer(&loop_);
    timer->setSingleShot(true);
    QObject::connect(timer, &QTimer::timeout, timer, [this, timer] {
      timer->deleteLater();
      Step();
    });
    timer->start(0);
  }
  // Does the next step when the one before has ended, or has opened a window that waits for the user.
  void Step() {
    Wait();
    const int level = QThread::currentThread()->loopLevel();
    if (level <= busyLevel_) return;
    const int outer = std::exchange(busyLevel_, level);
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);  // puts controls where the user sees them
    UpdateCommandsNow();
    if (!plan_.empty()) {
      const Work work = std::move(plan_.front());
      plan_.pop_front();
      if (work) work();
    } else if (QWidget* front = FindFront()) {
      Close(*front);
    } else {
      loop_.quit();
    }
    busyLevel_ = outer;
  }
  void Close(QWidget& window) {
    constexpr int MostTries = 3;
    const CWnd* dialog = WindowOf(&window);
    const CWnd* ok = dialog ? dialog->GetDlgItem(IDOK) : nullptr;
    if (ok && ++closed_ <= MostTries) return ClickOn(ok->GetWidget(), ok->GetWidget()->rect().center());
    if (closed_ > 10 * MostTries) _exit(0);  // no answer closes this dialog
    ++closed_;
    window.close();
  }

  // Leaves out recent files, which depend on what other copies of the program have opened.
  static void OnlyOwn(std::vector<QAction*>& commands) {
    std::erase_if(commands, [](const QAction* command) { return command->data().toInt() <= 0; });
  }

  // --- going to a form ---

  QWidget* FindWindow() {
    if (QWidget* front = FindFront()) return front;
    QWidgetList windows = FindWindows();
    windows.removeIf([](const QWidget* window) { return !WindowOf(window); });
    std::ranges::stable_sort(windows, {}, [](const QWidget* window) { return !window->findChild<QMenuBar*>(); });
    return windows.empty() ? nullptr : windows[Chance(85) ? 0 : Below(windows.size())];
  }
  std::vector<QWidget*> FindInputs(QWidget& window) {
    std::vector<QWidget*> inputs;
    for (QWidget* widget : window.findChildren<QWidget*>()) {
      const auto* tool = qobject_cast<QToolButton*>(widget);
      const int command = tool && tool->defaultAction() ? tool->defaultAction()->data().toInt() : 0;
      if (IsReachable(widget, &window) && IsInput(widget) && command != ID_FILE_PRINT_DIRECT) inputs.push_back(widget);
    }
    return inputs;
  }

  // True for commands after which a program with documents may have no form left.
  static bool LeavesDocument(const QAction* command) {
    const int id = command ? command->data().toInt() : 0;
    return id == ID_FILE_NEW || id == ID_FILE_OPEN || id == ID_FILE_CLOSE;
  }

  // Opens another view or dialog, or uses a control of the present one.
  void GoOn() {
    QWidget* window = FindWindow();
    if (!window) return;
    if (auto* menu = qobject_cast<QMenu*>(window)) return ChooseIn(*menu);
    if (!WindowOf(window)) return void(window->close());  // the dialogs for printers and fonts belong to Qt
    std::vector<QWidget*> inputs = FindInputs(*window);
    if (window->isModal() && std::ranges::none_of(inputs, &TakesTyping) && Chance(50)) return Close(*window);
    std::vector<QAction*> commands;
    if (const auto* bar = window->findChild<QMenuBar*>()) CollectCommands(bar->actions(), commands);
    OnlyOwn(commands);
    const bool staysInDocument = window->findChild<QMdiArea*>() && Chance(90);
    if (staysInDocument) std::erase_if(commands, &LeavesDocument);
    if (!commands.empty() && Chance(30)) {
      QAction* command = Pick(commands);
      Tell("go on with " + S(command->text()));
      return command->trigger();
    }
    std::erase_if(inputs, [&](const QWidget* input) {
      const CWnd* control = WindowOf(input);
      const auto* tool = qobject_cast<const QToolButton*>(input);
      return (control && (control->GetDlgCtrlID() == IDOK || control->GetDlgCtrlID() == IDCANCEL)) ||
             (staysInDocument && tool && LeavesDocument(tool->defaultAction())) || input->inherits("CloseButton");
    });
    if (!inputs.empty()) DescribeUse (*Pick(inputs))();
  }

  // --- the entry and the next control ---

  // Often stays in the present form for the next entry.
  void PlanEntry(bool stay = false) {
    if (++entries_ > user_.entries) return;
    if (!stay || Chance(40))
      for (size_t steps = 1 + Below(4); steps > 0; --steps) Plan([this] { GoOn(); });
    // Without a window manager, a window that opens or is clicked on doesn't become active, and gets no keys.
    Plan([this] {
      if (QWidget* window = FindWindow(); window && !window->isActiveWindow()) window->activateWindow();
    });
    Plan([this] { ChooseEntry(); });
  }

  void ChooseEntry() {
    while (QWidget* popup = QApplication::activePopupWidget()) popup->close();
    constexpr int MostTries = 12;  // some programs have fields only in their dialogs
    if (FindFields().empty()) {
      if (++tries_ < MostTries) --entries_;
      return PlanEntry();
    }
    tries_ = closed_ = 0;
    const uint32_t seed = random_();
    const std::optional<EntryEnd> end = user_.copy();
    if (!end) return PlanEntry(true);
    result_.emplace();
    end_ = *end;
    constexpr uint32_t MostPairs = 8;
    for (uint32_t pair = 0; pair <= seed % MostPairs; ++pair)
      Plan([=, this] {
        random_.seed(seed + pair);  // so that all copies choose the same
        EnterAndGoOn();
      });
    Plan([this] {
      CountPair();
      Tell("look");
      result_->screen = DescribeScreen();
    });
  }

  std::vector<QWidget*> FindFields() {
    QWidget* window = QApplication::activeWindow();  // the keys of commands work only there
    std::vector<QWidget*> fields = window && WindowOf(window) ? FindInputs(*window) : std::vector<QWidget*>();
    std::erase_if(fields, [](const QWidget* input) { return !TakesTyping(input); });
    return fields;
  }

  // Types into a field, and then uses another control, unless the entry is refused.
  void EnterAndGoOn() {
    CountPair();
    if (endsInDrawing_) return;
    while (QWidget* popup = QApplication::activePopupWidget()) popup->close();
    QWidget* front = FindFront();
    if (front && !front->isActiveWindow()) front->activateWindow();
    const std::vector<QWidget*> fields = FindFields();
    if (fields.empty()) return front ? Close(*front) : void();
    const Target field = Pick(fields);
    BringToFront(*field);
    const std::string shown = TextOf(field);
    std::string text = MakeTypedText(random_, shown);
    if (text == shown) text += "1";
    if (DropsByEscape(*field->window()) && Chance(20)) return DropEntry(field, text);
    if (Chance(20)) return TypeTwice(field, text);
    const Work next = ChooseNext(*field->window(), *field, FindInputs(*field->window()));
    const bool isFast = Chance(50);
    const std::deque<Work> later = std::exchange(plan_, {});
    Plan([=] {
      if (field) Show(*field);
    });
    Plan([=, this] { Type(field, text); });
    if (end_ != EntryEnd::NextControl) {
      Plan([this] {
        Tell("Tab");
        Press("Tab");
      });
      Plan([=, this] {
        const QWidget* focus = QApplication::focusWidget();
        const bool refused = field && field->isAncestorOf(focus);
        result_->refused |= refused;
        isTyped_ &= !refused;
        // Some commands depend on the view in which the user works. Shift+Tab may lead to another control of this view.
        if (field && focus && FindView(field) != FindView(focus)) field->setFocus(Qt::BacktabFocusReason);
      });
    } else if (isFast) {
      while (!plan_.back()) plan_.pop_back();
    }
    Plan([next, this] {
      sent_ = 0;
      if (isTyped_) next();
    });
    Plan([this] {
      if (end_ != EntryEnd::NextControl || !isTyped_ || sent_ > 0) return;
      Press("Tab");  // the next control was hidden or disabled
      sent_ = 0;
    });
    plan_.insert(plan_.end(), later.begin(), later.end());
  }
  // Types into a field, and then presses Escape or closes the dialog. Both drop the entry, so the result has to be the
  // same as without it.
  void DropEntry(const Target& field, const std::string& text) {
    const bool inDialog = field->window()->isModal(), byKey = Chance(50) || !inDialog;
    const std::deque<Work> later = std::exchange(plan_, {});
    Plan([=] {
      if (field) Show(*field);
    });
    Plan([=, this] { end_ == EntryEnd::NextControl ? Type(field, text) : void(ClickInto(field)); });
    Plan([=, this] {
      if (!field || !isTyped_) return;
      Tell(byKey ? "drop it with Escape" : "drop it with the close box");
      if (!inDialog && end_ != EntryEnd::NextControl) return;  // there, commands have this key if nothing was typed
      if (byKey) return Press("Esc");
      ++sent_;
      field->window()->close();
    });
    plan_.insert(plan_.end(), later.begin(), later.end());
  }
  // Types into a field, and after the Tab key into the next one. The second text has to replace what stands there, so
  // the result has to be the same as with Ctrl+A before it. A fast user types before the program has read the first
  // text.
  void TypeTwice(const Target& field, const std::string& text) {
    const std::string second = MakeTypedText(random_, text);
    const bool isFast = Chance(50) && end_ == EntryEnd::NextControl;
    const Work type = [=, this] {
      if (!isTyped_) return;
      SendKey(Qt::Key_Shift);  // the program reads the first text now, which may move the focus
      QWidget* focus = QApplication::focusWidget();
      if (!focus || !TakesTyping(focus) || qobject_cast<QPlainTextEdit*>(focus)) return;
      Tell(Format("type '%s' into %s", second, Name(focus)));
      if (end_ != EntryEnd::NextControl) Press("Ctrl+A");
      for (const char32_t character : Q(second).toUcs4()) SendKey(Qt::Key_unknown, QString::fromUcs4(&character, 1));
    };
    const std::deque<Work> later = std::exchange(plan_, {});
    Plan([=] {
      if (field) Show(*field);
    });
    Plan([=, this] { Type(field, text); });
    Plan([=, this] {
      if (!isTyped_) return;
      Tell("Tab");
      SendKey(Qt::Key_Tab);
      if (isFast) type();
    });
    if (!isFast) Plan(type);
    Plan([this] { Press("Tab"); });
    plan_.insert(plan_.end(), later.begin(), later.end());
  }
  void CountPair() {
    if (std::exchange(sent_, 0) > 0) ++result_->pairs;
  }

  // True for main windows, and for dialogs that can drop all entries. The other dialogs save each entry at once, and
  // keep the last one, too.
  static bool DropsByEscape(const QWidget& window) {
    if (!window.isModal()) return window.windowType() == Qt::Window;
    const QList<QAbstractButton*> buttons = window.findChildren<QAbstractButton*>();
    return std::ranges::any_of(buttons, [](const QAbstractButton* button) { return S(button->text()) == "Cancel"; });
  }

  static const CView* FindView(const QWidget* widget) {
    const CView* view = nullptr;
    for (; widget && !view; widget = widget->parentWidget()) view = dynamic_cast<const CView*>(WindowOf(widget));
    return view;
  }

  static bool TakesTyping(const QWidget* input) {
    if (const auto* edit = qobject_cast<const QLineEdit*>(input)) return !edit->isReadOnly();
    if (const auto* lines = qobject_cast<const QPlainTextEdit*>(input)) return !lines->isReadOnly();
    const auto* combo = qobject_cast<const QComboBox*>(input);
    return combo && combo->isEditable();
  }

  // Gives a field the focus, and selects its text. Returns false if another control covers the field.
  bool ClickInto(const Target& field) {
    auto* combo = qobject_cast<QComboBox*>(field);
    const Target edit = combo ? combo->lineEdit() : field.data();
    if (edit) ClickOn(edit, edit->rect().center());
    isTyped_ = edit && edit->hasFocus();
    if (!isTyped_) return false;
    if (auto* line = qobject_cast<QLineEdit*>(edit)) line->selectAll();
    if (auto* lines = qobject_cast<QPlainTextEdit*>(edit)) lines->selectAll();
    return true;
  }
  void Type(const Target& field, const std::string& text) {
    if (!field) return;
    Tell(Format("type '%s' into %s", text, Name(field)));
    if (!ClickInto(field)) return;
    if (text.empty()) Press("Del");
    for (const char32_t character : Q(text).toUcs4())
      if (QWidget* focus = QApplication::focusWidget())
        QTest::sendKeyEvent(QTest::Click, focus, Qt::Key_unknown, QString::fromUcs4(&character, 1), Qt::NoModifier);
  }

  Work ChooseNext(QWidget& window, const QWidget& field, const std::vector<QWidget*>& inputs) {
    const size_t what = Below(100);
    if (what < 3 && !window.isModal())
      return [this, still = Target(&window)] {
        if (!still) return;
        Tell("close " + Name(still));
        ++sent_;
        still->close();
      };
    if (what < 12)
      if (auto* bar = window.findChild<QMenuBar*>(); bar && !bar->actions().empty()) return DescribeMenu(*bar);
    if (what < 27)
      if (const Work work = DescribeKey(window, field)) return work;
    std::vector<QWidget*> drawings;
    for (QWidget* widget : window.findChildren<QWidget*>())
      if (IsReachable(widget, &window) && IsDrawing(widget) && !IsInput(widget->parentWidget()))
        drawings.push_back(widget);
    if (what < 39) {
      QWidget* turned = Chance(50) && !drawings.empty() ? Pick(drawings) : Pick(inputs);
      const Qt::KeyboardModifiers held = Chance(30) ? Qt::ControlModifier : Qt::NoModifier;
      const int turn = Chance(50) ? 120 : -120;
      return [=, this, still = Target(turned)] { TurnWheel(still, turn, held); };
    }
    if (what < 52 && !drawings.empty()) return DescribeDrawing(*Pick(drawings));
    if (what < 58 && !window.isModal()) return DescribeWindow(window);
    std::vector<QWidget*> others = inputs;
    for (QWidget* bar : window.findChildren<QScrollBar*>())
      if (IsReachable(bar, &window)) others.push_back(bar);
    std::erase_if(others, [&](QWidget* input) { return input == &field || field.isAncestorOf(input); });
    return others.empty() ? Work([] {}) : DescribeUse(*Pick(others));
  }

  Work DescribeMenu(QMenuBar& bar) {
    QList<QAction*> titles = bar.actions();
    titles.removeIf([](const QAction* title) { return !title->isVisible() || !title->isEnabled(); });
    if (titles.empty()) return [] {};
    const QPointer<QAction> title = Pick(titles);
    const QString key = Chance(40) ? QKeySequence::mnemonic(title->text()).toString() : QString();
    return [=, this, still = Target(&bar)] {
      if (!still || !title) return;  // another document has another menu
      Tell("menu " + S(title->text()) + (key.isEmpty() ? "" : " by " + S(key)));
      key.isEmpty() ? ClickOn(still, qobject_cast<QMenuBar*>(still)->actionGeometry(title).center()) : Press(key);
      plan_.push_front([this] {
        if (auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget())) ChooseIn(*menu);
      });
    };
  }
  void ChooseIn(QMenu& menu) {
    std::vector<QAction*> commands;
    CollectCommands(menu.actions(), commands);
    std::erase_if(commands, [&](QAction* command) { return !menu.actions().contains(command); });
    OnlyOwn(commands);
    if (commands.empty()) return void(menu.close());
    QAction* command = Pick(commands);
    Tell("menu entry " + S(command->text()));
    menu.setActiveAction(command);
    QTest::keyClick(&menu, Qt::Key_Return);
  }

  // Returns the child window around a widget, or nothing.
  static const QWidget* FindChild(const QWidget* widget) {
    while (widget && !qobject_cast<const QMdiSubWindow*>(widget)) widget = widget->parentWidget();
    return widget;
  }
  // Chooses the key of a command, or that of a letter that is underlined. Child windows side by side with that of the
  // field get no keys.
  Work DescribeKey(const QWidget& window, const QWidget& field) {
    std::vector<QKeySequence> keys;
    for (const auto* key : window.findChildren<QShortcut*>()) {
      const auto* owner = qobject_cast<const QWidget*>(key->parent());  // may be the help, which is a window of its own
      const bool works = key->isEnabled() && owner && owner->window() == &window;
      if (works && !IsOtherKey(key->key())) keys.push_back(key->key());
    }
    for (const QWidget* widget : window.findChildren<QWidget*>()) {
      const auto* button = qobject_cast<const QAbstractButton*>(widget);
      const auto* label = qobject_cast<const QLabel*>(widget);
      const QString text = button ? button->text() : label && label->buddy() ? label->text() : QString();
      const QKeySequence key = QKeySequence::mnemonic(text);
      const QWidget* child = FindChild(widget);
      const bool works = IsReachable(widget, &window) && (!child || child == FindChild(&field));
      if (works && !key.isEmpty()) keys.push_back(key);
    }
    if (keys.empty()) return {};
    return [this, key = Pick(keys).toString()] {
      Tell("key " + S(key));
      Press(key);
      constexpr int ButtonPressedByKey = 120;  // Qt shows a button pressed for 100 ms, and only then clicks on it
      if (key.startsWith("Alt+")) plan_.push_front([] { QThread::msleep(ButtonPressedByKey); });
    };
  }

  // Plans the return to a window, where the user can go on typing. He ends the entry there.
  void ComeBack(const Target& window, const Work& comeBack) {
    const Work activate = [window] {
      if (window) window->activateWindow();
    };
    const Work steps[] = {comeBack, {}, activate, {}, {}, [this] { Press("Tab"); }};
    plan_.insert(plan_.begin(), std::begin(steps), std::end(steps));
  }
  Work DescribeWindow(QWidget& window) {
    const Target still = &window;
    const size_t which = Below(3);
    if (which == 0)
      return [=, this] {
        Tell("minimise and restore the window");
        ++sent_;
        still->showMinimized();
        ComeBack(still, [still] {
          if (still) Restore(*still);
        });
      };
    if (which == 1)
      return [=, this] {
        Tell("another window, and back");
        ++sent_;
        const Target other = new QWidget;
        other->show();
        other->activateWindow();
        ComeBack(still, [other] { delete other; });
      };
    return [this] {
      Tell("key Ctrl+Tab");
      Press("Ctrl+Tab");
    };
  }

  // Plans a click or drag in a drawing. No entries follow: this click may only finish the entry before it, and then the
  // drawing differs.
  Work DescribeDrawing(QWidget& drawing) {
    endsInDrawing_ = true;
    // A drawing may be larger than its window. Scrolling it would change what it shows.
    const QRect area = drawing.visibleRegion().isEmpty() ? drawing.rect() : drawing.visibleRegion().boundingRect();
    const auto somewhere = [&] { return area.topLeft() + QPoint(int(Below(area.width())), int(Below(area.height()))); };
    const QPoint from = somewhere(), to = Chance(60) ? from : somewhere();
    const Qt::MouseButton button = Chance(80) ? Qt::LeftButton : Qt::RightButton;
    const Target still = &drawing;
    const Work use = [=, this] {
      if (!still) return;
      Tell(Format("drag from %d, %d to %d, %d in %s", from.x(), from.y(), to.x(), to.y(), Name(still)));
      DragIn(still, from, to, button);
    };
    return [=, this] {
      if (!still) return;
      if (result_) result_->isInDrawing = true;
      if (end_ == EntryEnd::EntryOnly) return;
      still->visibleRegion().contains(from) ? use() : ShowThen(still, use);
    };
  }

  // Returns what a user would do with a control.
  Work DescribeUse(QWidget& control) {
    const Target still = &control;
    const size_t which = random_(), other = random_();
    const bool opensMenu = Chance(10);
    // The user aims at a tab before the entry is finished, which may close other tabs.
    const auto* bar = qobject_cast<const QTabBar*>(&control);
    const int tab = bar && bar->count() > 0 ? int(which % bar->count()) : 0;
    const Work use = [=, this] {
      if (!still || !IsReachable(still, still->window())) return;
      Tell("use " + Name(still));
      if (opensMenu) return OpenContextMenu(*still);
      if (auto* combo = qobject_cast<QComboBox*>(still)) return OpenCombo(*combo, which);
      if (auto* tabs = qobject_cast<QTabBar*>(still))
        return tab < tabs->count() ? ClickOn(still, tabs->tabRect(tab).center()) : void();
      if (auto* head = qobject_cast<QHeaderView*>(still))
        return ClickOn(head->viewport(), {head->sectionViewportPosition(int(which % std::max(head->count(), 1))) + 8,
                                          head->height() / 2});
      if (auto* list = qobject_cast<QAbstractItemView*>(still)) return ClickCell(*list, which, other);
      if (still->inherits("QSplitterHandle"))
        return DragIn(still, still->rect().center(), still->rect().center() + QPoint(40, 40), Qt::LeftButton);
      const bool ticks = qobject_cast<QAbstractButton*>(still) && !still->inherits("QPushButton");
      ClickOn(still, ticks ? QPoint(still->height() / 2, still->height() / 2) : still->rect().center());
    };
    return [=, this] { ShowThen(still, use); };
  }
  void OpenContextMenu(QWidget& control) {
    auto* scroll = qobject_cast<QAbstractScrollArea*>(&control);
    QWidget& clicked = scroll ? *scroll->viewport() : control;
    Tell("right click");
    DragIn(&clicked, clicked.rect().center(), clicked.rect().center(), Qt::RightButton);
    plan_.push_front([this] {
      if (auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget())) ChooseIn(*menu);
    });
  }
  void OpenCombo(QComboBox& combo, size_t which) {
    ClickOn(&combo, {combo.width() - 8, combo.height() / 2});
    plan_.push_front([this, which, still = QPointer(&combo)] {
      if (!still || !still->view()->isVisible() || still->count() == 0) return;
      const int entry = int(which % still->count());
      Tell("choose " + S(still->itemText(entry)));
      still->view()->setCurrentIndex(still->model()->index(entry, 0));
      QTest::keyClick(still->view(), Qt::Key_Return);
    });
  }
  void ClickCell(QAbstractItemView& list, size_t row, size_t column) {
    const QAbstractItemModel& model = *list.model();
    if (model.rowCount() == 0) return ClickOn(list.viewport(), list.viewport()->rect().center());
    const QModelIndex cell = model.index(int(row % model.rowCount()), int(column % std::max(model.columnCount(), 1)));
    const bool twice = row % 7 == 0;
    Tell(Format("%s row %d, column %d", twice ? "double click on" : "click on", cell.row(), cell.column()));
    list.scrollTo(cell);
    const QPoint middle = list.visualRect(cell).center();
    const QPoint at{std::min(middle.x(), list.visualRect(cell).left() + 30), middle.y()};
    ClickOn(list.viewport(), at, twice);
  }

  // --- mouse and keys ---

  void Tell(const std::string& event) { user_.tell(event); }

  // Scrolls the forms around a control, as the user can only click on what he sees.
  static void Show(QWidget& widget) {
    for (QWidget* outer = widget.parentWidget(); outer; outer = outer->parentWidget())
      if (auto* scroll = qobject_cast<QScrollArea*>(outer)) scroll->ensureWidgetVisible(&widget);
  }

  static void BringToFront(QWidget& widget) {
    for (QWidget* outer = &widget; outer; outer = outer->parentWidget())
      if (auto* document = qobject_cast<QMdiSubWindow*>(outer); document && document->mdiArea())
        document->mdiArea()->setActiveSubWindow(document);
    Show(widget);
  }

  // The form needs a moment to scroll.
  void ShowThen(const Target& widget, const Work& use) {
    if (widget) Show(*widget);
    plan_.push_front(use);
    plan_.insert(plan_.begin(), 3, Work());
  }

  // Sends mouse events through the window, as the desktop does.
  template <class Events>
  void Send(const Target& widget, QPoint at, Events send) {
    if (!widget || !widget->isVisible()) return;
    QWidget* window = widget->window();
    const QPoint place = widget->mapTo(window, at);
    const QWidget* hit = window->childAt(place);  // a scroll bar may cover the place
    if (!hit || !(hit == widget || widget->isAncestorOf(hit))) return void(result_ && (result_->isCovered = true));
    ++sent_;
    send(window->windowHandle(), place);
  }
  // Presses a button of the mouse and releases it at the same place of the window, also if the press has moved the
  // control. Between both, the program handles the press.
  void ClickOn(const Target& widget, QPoint at, bool twice = false) {
    Send(widget, at, [=](QWindow* window, QPoint place) {
      if (twice) return QTest::mouseDClick(window, Qt::LeftButton, {}, place);
      const QPointer<QWindow> still = window;
      QTest::mousePress(window, Qt::LeftButton, {}, place);
      if (still) QTest::mouseRelease(window, Qt::LeftButton, {}, place);
    });
  }
  void DragIn(const Target& widget, QPoint from, QPoint to, Qt::MouseButton button) {
    Send(widget, from, [=](QWindow* window, QPoint place) {
      const QPointer<QWindow> still = window;
      const QPoint end = place + to - from;
      QTest::mousePress(window, button, {}, place);
      if (still && from != to) QTest::mouseMove(window, end);
      if (still) QTest::mouseRelease(window, button, {}, end);
    });
  }
  void TurnWheel(const Target& widget, int turn, Qt::KeyboardModifiers held) {
    if (!widget || !widget->isVisible()) return;
    Tell(Format("turn the wheel by %d in %s", turn, Name(widget)));
    // Near the corner: the middle of the visible part moves when a scroll bar vanishes.
    const QRect visible = widget->visibleRegion().boundingRect();
    const QPoint at = visible.topLeft() + QPoint(std::min(visible.width() / 2, 40), std::min(visible.height() / 2, 40));
    QWheelEvent event(at, widget->mapToGlobal(at), {}, {0, turn}, Qt::NoButton, held, Qt::NoScrollPhase, false);
    ++sent_;
    QCoreApplication::sendEvent(widget, &event);
  }
  // Sends a key without a pause, in which the program would handle other events.
  void SendKey(Qt::Key key, const QString& text = {}) {
    const QWidget* focus = QApplication::focusWidget();
    const QPointer<QWindow> window = focus ? focus->window()->windowHandle() : nullptr;
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
      QKeyEvent event(type, key, Qt::NoModifier, text);
      if (window) QCoreApplication::sendEvent(window, &event);
    }
    ++sent_;
  }
  void Press(const QString& keys) {
    const QWidget* focus = QApplication::focusWidget();
    const QKeyCombination key = QKeySequence(keys)[0];
    if (!focus) return;
    ++sent_;
    QTest::keyClick(focus->window()->windowHandle(), key.key(), key.keyboardModifiers());
  }

  const EntryUser& user_;
  const NoPainting noPainting_;
  std::mt19937 random_;
  std::deque<Work> plan_;
  bool isTyped_ = false, endsInDrawing_ = false;
  EntryEnd end_ = EntryEnd::NextControl;
  int busyLevel_ = -1, closed_ = 0, entries_ = 0, tries_ = 0, sent_ = 0;
  std::optional<EntryUser::Result> result_;
  QEventLoop loop_;
};

}  // namespace

std::optional<EntryUser::Result> EntryUser::Work() const {
  Toolkit().setQuitOnLastWindowClosed(false);
  return Session(*this).Run();
}
