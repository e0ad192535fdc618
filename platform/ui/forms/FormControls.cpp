#include <QCheckBox>
#include <QComboBox>
#include <QEvent>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLabel>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QTextBrowser>
#include <QTimer>
#include <QVBoxLayout>
#include <algorithm>

#include "platform/ui/Controls.h"
#include "platform/ui/forms/FormBuilder.h"
#include "platform/ui/forms/TreeWidget.h"
#include "platform/ui/forms/Widgets.h"
#include "platform/ui/qt/Entry.h"
#include "platform/ui/qt/Events.h"

namespace {

// Shows, hides, enables and disables a caption together with its control.
class CaptionFollower : public QObject {
 public:
  CaptionFollower(QWidget* control, QWidget* caption) : QObject(caption), control_(control), caption_(caption) {
    control->installEventFilter(this);
  }
  bool eventFilter(QObject*, QEvent* event) override {
    switch (event->type()) {
      case QEvent::ShowToParent: caption_->show(); break;
      case QEvent::HideToParent: caption_->hide(); break;
      case QEvent::EnabledChange: caption_->setEnabled(control_->isEnabled()); break;
      default: break;
    }
    return false;
  }

 private:
  QWidget *control_, *caption_;
};

// Enter presses the button with the focus on every desktop, as on GNOME.
class ButtonWidget : public QPushButton {
 public:
  using QPushButton::QPushButton;

 protected:
  void keyPressEvent(QKeyEvent* event) override {
    if (!IsEnter(*event)) return QPushButton::keyPressEvent(event);
    if (!event->isAutoRepeat()) click();
  }
};

// A check box or option that leaves Enter to the default button of the form. On GNOME, Enter would change the choice.
template <class Choice>
class ChoiceWidget : public Choice {
 public:
  using Choice::Choice;

 protected:
  void keyPressEvent(QKeyEvent* event) override { IsEnter(*event) ? event->ignore() : Choice::keyPressEvent(event); }
};

// A click ticks an empty box. Only the next click gives the third state.
class ThreeStateBox : public ChoiceWidget<QCheckBox> {
 public:
  explicit ThreeStateBox(QWidget* parent) : ChoiceWidget(parent) { setTristate(); }

 protected:
  void nextCheckState() override {
    setCheckState(checkState() == Qt::Unchecked ? Qt::Checked
                  : checkState() == Qt::Checked ? Qt::PartiallyChecked
                                                : Qt::Unchecked);
  }
};

// A double click selects all of 12'-6". Otherwise typing would replace only the 12.
class WholeNumbers : public QObject {
 public:
  explicit WholeNumbers(QLineEdit* edit) : QObject(edit) { edit->installEventFilter(this); }
  bool eventFilter(QObject* edit, QEvent* event) override {
    const auto* field = static_cast<QLineEdit*>(edit);
    if (event->type() == QEvent::MouseButtonDblClick && std::ranges::none_of(field->text(), &IsLetter))
      QTimer::singleShot(0, field, &QLineEdit::selectAll);
    return false;
  }

 private:
  static bool IsLetter(QChar c) { return c.isLetter(); }
};

// The wheel scrolls the form, and doesn't change the value: the control that was used last may be under the mouse.
// After a first click or a double click, typing replaces the whole entry. For "(unknown)", it does so after any click.
class ComboWidget : public QComboBox {
 public:
  explicit ComboWidget(QWidget* parent) : QComboBox(parent) { setFocusPolicy(Qt::StrongFocus); }
  std::function<void()> returnPressed;

  // The list is as wide as its longest entry, if the screen is wide enough.
  void showPopup() override {
    const int scrollBar = count() > maxVisibleItems() ? view()->verticalScrollBar()->sizeHint().width() : 0;
    const int longest = view()->sizeHintForColumn(0) + scrollBar + 2 * view()->frameWidth();
    const int room = screen()->availableGeometry().right() - mapToGlobal(QPoint()).x();
    view()->setMinimumWidth(std::clamp(longest, 0, std::max(room, 0)));
    QComboBox::showPopup();
  }

 protected:
  void focusInEvent(QFocusEvent* event) override {
    QComboBox::focusInEvent(event);
    if (!lineEdit()) return;
    lineEdit()->installEventFilter(this);
    if (event->reason() == Qt::MouseFocusReason) SelectAll();
  }
  bool eventFilter(QObject* edit, QEvent* event) override {
    const bool again = event->type() == QEvent::MouseButtonPress && currentText().startsWith('(');
    if (edit == lineEdit() && (again || event->type() == QEvent::MouseButtonDblClick)) SelectAll();
    return QComboBox::eventFilter(edit, event);
  }
  void wheelEvent(QWheelEvent* event) override { event->ignore(); }
  void keyPressEvent(QKeyEvent* event) override {
    const QPointer<QComboBox> self = this;
    if (isEditable() && returnPressed && IsEnter(*event)) returnPressed();
    if (self) QComboBox::keyPressEvent(event);
  }

 private:
  // Waits until the click has set the cursor, which would end the selection.
  void SelectAll() { QTimer::singleShot(0, lineEdit(), &QLineEdit::selectAll); }
};

}  // namespace

std::function<void()> FormBuilder::Teller(const CWnd* control, Notify what) {
  return [&owner = owner_, id = control->GetDlgCtrlID(), what] { owner.Dispatch(id, what); };
}

// After Enter, the user may stay in the field. What he types then is the next entry, so it replaces the text.
std::function<void()> FormBuilder::EnterTeller(const CWnd* control) {
  return [tell = Teller(control, Notify::Return), field = QPointer(control->GetWidget())] {
    tell();
    if (field && field->hasFocus()) FindLine(field)->selectAll();
  };
}

// Adds the caption and the unit that are in the control's line.
void FormBuilder::Label(const ResourceItem& item, Placed& placed) {
  const int number = item.NumberAfter("label");
  if (!item.text.empty() || number != ResourceItem::NoNumber) {
    auto* label = new QLabel(Q(item.text), parent_);
    label->setBuddy(placed.widget);
    placed.caption = label;
    placed.widget->setProperty(CaptionProperty, QVariant::fromValue<QWidget*>(label));
    Register<CStatic>(item, number, label);
    new CaptionFollower(placed.widget, label);
  }
  if (item.Has("unit")) {
    auto* unit = new QLabel(Q(item.TextAfter("unit")), parent_);
    placed.unit = unit;
    placed.widget->setProperty(UnitProperty, QVariant::fromValue<QWidget*>(unit));
    Register<CStatic>(item, item.NumberAfter("unit"), unit);
    new CaptionFollower(placed.widget, unit);
  }
}

Placed FormBuilder::Text(const ResourceItem& item) {
  auto* label = new QLabel(Q(item.text), parent_);
  label->setTextInteractionFlags(Qt::NoTextInteraction);
  label->setAlignment((item.Has("right")    ? Qt::AlignRight
                       : item.Has("center") ? Qt::AlignHCenter
                                            : Qt::AlignLeft) |
                      Qt::AlignVCenter);
  if (item.Has("wrap")) {
    label->setWordWrap(true);
    label->setMinimumWidth(CharacterUnit(parent_, item.NumberAfter("width", 40)));
  } else if (item.Has("width")) {
    label->setMinimumWidth(CharacterUnit(parent_, item.NumberAfter("width")));
  }
  Register<CStatic>(item, label);
  return {.widget = label};
}

Placed FormBuilder::Edit(const ResourceItem& item) {
  const int lines = item.NumberAfter("lines", 1);
  Placed placed;
  if (lines > 1) {
    auto* edit = new QPlainTextEdit(Q(""), parent_);
    edit->setAcceptDrops(false);  // as for the fields of one line
    edit->setTabChangesFocus(true);
    edit->setReadOnly(item.Has("readonly"));
    edit->setMinimumSize(CharacterUnit(parent_, item.NumberAfter("width", 30)), LineUnit(parent_, lines + 0.8));
    edit->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    placed = {.widget = edit, .captionAbove = true, .wide = true, .tall = true};
    if (CWnd* control = Register<CEdit>(item, edit))
      QObject::connect(edit, &QPlainTextEdit::textChanged, edit, Teller(control, Notify::Changed));
  } else {
    auto* edit = new QLineEdit(parent_);
    edit->setAcceptDrops(false);  // the window opens a file that is dropped here
    if (item.Has("password")) edit->setEchoMode(QLineEdit::Password);
    if (item.Has("right")) edit->setAlignment(Qt::AlignRight);
    if (item.Has("limit")) edit->setMaxLength(item.NumberAfter("limit"));
    edit->setReadOnly(item.Has("readonly"));
    const int width = CharacterUnit(parent_, item.NumberAfter("width", 12)) + LineUnit(parent_, 0.8);
    placed = {.widget = edit, .compact = item.Has("width")};
    new WholeNumbers(edit);
    edit->setMinimumWidth(width);
    if (placed.compact && !item.Has("wide")) edit->setMaximumWidth(width);
    if (CWnd* control = Register<CEdit>(item, edit)) {
      QObject::connect(edit, &QLineEdit::textChanged, edit, Teller(control, Notify::Changed));
      QObject::connect(edit, &QLineEdit::returnPressed, edit, EnterTeller(control));
    }
    if (item.Has("spin")) AddSpin(item, edit, placed);
  }
  Label(item, placed);
  return placed;
}

void FormBuilder::AddSpin(const ResourceItem& item, QLineEdit* edit, Placed& placed) {
  auto* spin = new SpinWidget(parent_, edit);
  placed.spin = spin;
  new CaptionFollower(edit, spin);
  if (const std::vector<int> range = item.NumbersAfter("range"); range.size() == 2)
    spin->lowest = range[0], spin->highest = range[1];
  if (CWnd* control = Register<CSpinButtonCtrl>(item, item.NumberAfter("spin"), spin))
    spin->changed = Teller(control, Notify::Changed);
}

Placed FormBuilder::Combo(const ResourceItem& item) {
  auto* combo = new ComboWidget(parent_);
  combo->setSizeAdjustPolicy(QComboBox::AdjustToContents);
  combo->setMaxVisibleItems(20);
  Placed placed{.widget = combo, .compact = item.Has("width")};
  const int width = CharacterUnit(parent_, item.NumberAfter("width", 10)) + LineUnit(parent_, 2);
  combo->setMinimumWidth(width);
  if (item.Has("width") && !item.Has("wide")) combo->setFixedWidth(width);
  combo->setProperty("sorted", item.Has("sorted"));
  auto* control = Register<CComboBox>(item, combo);
  if (control) {
    QObject::connect(combo, &QComboBox::currentIndexChanged, combo, Teller(control, Notify::Selected));
    QObject::connect(combo, &QComboBox::activated, combo, Teller(control, Notify::Chosen));
    QObject::connect(combo, &QComboBox::editTextChanged, combo, [combo, tell = Teller(control, Notify::Changed)] {
      if (combo->lineEdit() && combo->lineEdit()->isModified()) tell();
    });
    combo->returnPressed = EnterTeller(control);
    control->SetEditable(item.Has("editable"));
    for (const std::string& entry : item.TextsAfter("entries")) control->AddString(entry);
  }
  if (item.Has("limit") && combo->lineEdit()) combo->lineEdit()->setMaxLength(item.NumberAfter("limit"));
  Label(item, placed);
  return placed;
}

Placed FormBuilder::List(const ResourceItem& item) {
  auto* list = new ListWidget(parent_);
  list->wantedCharacters = {item.NumberAfter("width", 24), item.NumberAfter("lines", 6)};
  list->checkable = item.Has("checks");
  list->setSelectionMode(item.Has("multiple") ? QAbstractItemView::ExtendedSelection
                                              : QAbstractItemView::SingleSelection);
  list->setMinimumSize((list->sizeHint() * 0.6).boundedTo({QWIDGETSIZE_MAX, LineUnit(parent_, 8)}));
  Placed placed{.widget = list, .captionAbove = true, .wide = true, .tall = true};
  if (auto* control = Register<CListCtrl>(item, list)) {
    std::vector<ListColumn> columns;
    for (const std::string& title : item.TextsAfter("columns")) columns.push_back({.title = title});
    if (!columns.empty()) control->SetColumns(columns);
    for (const std::string& entry : item.TextsAfter("entries")) control->AddString(entry);
    list->selected = Teller(control, Notify::Selected);
    QObject::connect(list, &QTreeWidget::itemDoubleClicked, list, Teller(control, Notify::DoubleClicked));
    QObject::connect(list->header(), &QHeaderView::sectionClicked, list, Teller(control, Notify::ColumnClicked));
    list->entered = [&owner = owner_, id = item.number] {  // Enter on a row works like a double click
      const bool handled = owner.Handles(id, Notify::DoubleClicked);
      if (handled) owner.Dispatch(id, Notify::DoubleClicked);
      return handled;
    };
    if (const int button = item.NumberAfter("deletes"))
      list->deleted = [&owner = owner_, button, kept = QPointer<QWidget>(list)] {
        if (auto* pressed = owner.GetDlgItem<CButton>(button))
          As<QAbstractButton>(pressed).click();  // does nothing if the button is disabled
        // The list gets the focus again, so that the next Delete key deletes the next row.
        if (kept) kept->setFocus();
      };
    // The form may replace the rows or open a message box. While the cell closes, either would destroy its editor,
    // which the toolkit still uses.
    list->edited = [&owner = owner_, id = item.number] { FocusWatch::ReportSoon(owner, id, Notify::Edited); };
    QObject::connect(list, &QTreeWidget::itemClicked, list, Teller(control, Notify::Clicked));
    TellRightClicks(list, control);
  }
  Label(item, placed);
  return placed;
}

void FormBuilder::TellRightClicks(QWidget* widget, const CWnd* control) {
  widget->setContextMenuPolicy(Qt::CustomContextMenu);
  QObject::connect(widget, &QWidget::customContextMenuRequested, widget, Teller(control, Notify::RightClicked));
}

Placed FormBuilder::Tree(const ResourceItem& item) {
  auto* tree = new TreeWidget(parent_);
  tree->wantedCharacters = {item.NumberAfter("width", 24), item.NumberAfter("lines", 10)};
  Placed placed{.widget = tree, .captionAbove = true, .wide = true, .tall = true};
  if (CWnd* control = Register<CTreeCtrl>(item, tree)) {
    tree->selected = Teller(control, Notify::Selected);
    QObject::connect(tree, &QTreeWidget::itemDoubleClicked, tree, Teller(control, Notify::DoubleClicked));
    TellRightClicks(tree, control);
  }
  Label(item, placed);
  return placed;
}

Placed FormBuilder::Check(const ResourceItem& item) {
  QCheckBox* check = item.Has("three") ? new ThreeStateBox(parent_) : new ChoiceWidget<QCheckBox>(parent_);
  check->setText(Q(item.text));
  if (item.Has("checked")) check->setChecked(true);
  if (CWnd* control = Register<CButton>(item, check)) {
    if (item.Has("manual")) {
      // The tick stays the same until the form's code changes it.
      QObject::connect(check, &QCheckBox::clicked, check, [check, tell = Teller(control, Notify::Clicked)](bool now) {
        check->setChecked(!now);
        tell();
      });
    } else {
      QObject::connect(check, &QCheckBox::clicked, check, Teller(control, Notify::Clicked));
    }
  }
  return {.widget = check, .compact = true};
}

Placed FormBuilder::Radio(const ResourceItem& item) {
  auto* radio = new ChoiceWidget<QRadioButton>(Q(item.text), parent_);
  if (!choice_.buttons || item.Has("first")) BeginChoice();
  choice_.buttons->addButton(radio);
  if (item.Has("checked")) radio->setChecked(true);
  if (CWnd* control = Register<CButton>(item, radio)) {
    body_.choices[choice_.index].push_back(control);
    QObject::connect(radio, &QRadioButton::clicked, radio, Teller(control, Notify::Clicked));
  }
  return {.widget = radio, .compact = true};
}

Placed FormBuilder::Button(const ResourceItem& item) {
  auto* button = new ButtonWidget(Q(item.text), parent_);
  button->setAutoDefault(false);
  if (item.Has("icon")) button->setIcon(FindIcon(item.TextAfter("icon")));
  if (CWnd* control = Register<CButton>(item, button))
    QObject::connect(button, &QPushButton::clicked, button, Teller(control, Notify::Clicked));
  if (item.Has("default")) body_.defaultButton = button;
  return {.widget = button, .compact = true};
}

Placed FormBuilder::Link(const ResourceItem& item) {
  auto* label = new QLabel(parent_);
  label->setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
  if (auto* control = Register<CLinkCtrl>(item, label)) {
    control->SetLink(item.text, "");
    QObject::connect(label, &QLabel::linkActivated, label, [&owner = owner_, control] {
      if (!owner.Handles(control->GetDlgCtrlID(), Notify::Clicked)) return control->Open();
      owner.Dispatch(control->GetDlgCtrlID(), Notify::Clicked);
    });
  }
  return {.widget = label, .compact = true};
}

Placed FormBuilder::Icon(const ResourceItem& item) {
  auto* label = new QLabel(parent_);
  const std::string name = item.TextAfter("icon");
  if (auto* control = Register<CStatic>(item, label)) control->SetIcon(name);
  if (item.Has("lines")) {
    const int size = LineUnit(label, item.NumberAfter("lines", 1));
    label->setPixmap(FindIcon(name).pixmap(size, size));
  }
  return {.widget = label, .compact = true};
}

Placed FormBuilder::Progress(const ResourceItem& item) {
  auto* bar = new QProgressBar(parent_);
  bar->setMinimumWidth(CharacterUnit(parent_, item.NumberAfter("width", 30)));
  Placed placed{.widget = bar, .frame = true};
  Register<CProgressCtrl>(item, bar);
  Label(item, placed);
  placed.captionAbove = placed.caption != nullptr;
  return placed;
}

Placed FormBuilder::RichText(const ResourceItem& item) {
  auto* text = new QTextBrowser(parent_);
  text->setOpenLinks(false);
  text->setMinimumSize(CharacterUnit(parent_, item.NumberAfter("width", 40)),
                       LineUnit(parent_, item.NumberAfter("lines", 8) + 0.8));
  Placed placed{.widget = text, .captionAbove = true, .wide = true, .tall = true};
  Register<CRichEditCtrl>(item, text);
  Label(item, placed);
  return placed;
}

namespace {

// Is as wide as its content needs, and has a scroll bar if that is too tall.
class ScrolledColumn : public QScrollArea {
 public:
  ScrolledColumn(QWidget* parent, QWidget* content) : QScrollArea(parent) {
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
    setWidgetResizable(true);
    setWidget(new QWidget);
    auto* column = new QVBoxLayout(widget());
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(content);
    column->addStretch(1);
  }
  QSize sizeHint() const override {
    return {widget()->sizeHint().width() + verticalScrollBar()->sizeHint().width(), 0};
  }

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override {
    if (event->type() == QEvent::LayoutRequest) updateGeometry();
    return QScrollArea::eventFilter(watched, event);
  }
};

}  // namespace

Placed FormBuilder::Area(const ResourceItem& item) {
  auto* area = new QWidget(parent_);
  Register<CWnd>(item, area);
  if (item.Has("scroll")) return {.widget = new ScrolledColumn(parent_, area), .tall = true, .block = true};
  area->setMinimumSize(CharacterUnit(parent_, item.NumberAfter("width", 20)),
                       LineUnit(parent_, item.NumberAfter("lines", 5)));
  if (!item.Has("fit")) return {.widget = area, .wide = true, .tall = true, .block = true};
  area->setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Minimum);
  return {.widget = area, .block = true};
}

Placed FormBuilder::Space(const ResourceItem&) {
  auto* gap = new QWidget(parent_);
  gap->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Minimum);
  return {.widget = gap, .wide = true};
}

Placed FormBuilder::Line(const ResourceItem&) {
  auto* rule = new QFrame(parent_);
  rule->setFrameStyle(QFrame::HLine | QFrame::Sunken);
  return {.widget = rule};
}
