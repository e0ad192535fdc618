#include "platform/ui/qt/FormBuilder.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QEvent>
#include <QGridLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QTabWidget>
#include <QTextBrowser>
#include <functional>
#include <set>

#include "platform/core/Errors.h"
#include "platform/core/Text.h"
#include "platform/ui/qt/TreeWidget.h"
#include "platform/ui/qt/Widgets.h"

namespace {

const std::set<std::string, std::less<>> knownOptions{
    "label",  "unit",     "width",   "lines",    "wide",     "entries", "columns", "editable",
    "sorted", "multiple", "checks",  "readonly", "password", "limit",   "spin",    "range",
    "three",  "manual",   "default", "hidden",   "disabled", "checked", "bold",    "large",
    "small",  "right",    "center",  "wrap",     "first",    "tip",     "icon"};

// Shows, hides, enables and disables captions together with the control that they belong to.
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

// A click ticks an empty box; only the next one leaves it open again.
class ThreeStateBox : public QCheckBox {
 public:
  explicit ThreeStateBox(QWidget* parent) : QCheckBox(parent) { setTristate(); }

 protected:
  void nextCheckState() override {
    setCheckState(checkState() == Qt::Unchecked ? Qt::Checked
                  : checkState() == Qt::Checked ? Qt::PartiallyChecked
                                                : Qt::Unchecked);
  }
};

// One item of the form on its way into a layout.
struct Placed {
  QWidget* caption = nullptr;
  QWidget* widget = nullptr;
  QLayout* layout = nullptr;  // instead of `widget`
  QWidget* unit = nullptr;
  QWidget* spin = nullptr;
  bool captionAbove = false;
  bool wide = false;     // takes the width that is left
  bool tall = false;     // takes the height that is left
  bool frame = false;    // a group or the like: may as well fill the width
  bool block = false;    // several controls
  bool compact = false;  // stands at its own size
};

void AddTo(QBoxLayout* layout, const Placed& placed, int stretch, Qt::Alignment alignment = {}) {
  if (placed.layout) {
    layout->addLayout(placed.layout, stretch);
  } else {
    layout->addWidget(placed.widget, stretch, alignment);
  }
}
void AddTo(QGridLayout* layout, const Placed& placed, int row, int column, int span, Qt::Alignment alignment = {}) {
  if (placed.layout) {
    layout->addLayout(placed.layout, row, column, 1, span, alignment);
  } else {
    layout->addWidget(placed.widget, row, column, 1, span, alignment);
  }
}

}  // namespace

class FormBuilder {
 public:
  FormBuilder(const CResources& resources, CWnd& owner, FormBody& body)
      : resources_(resources), owner_(owner), body_(body) {}

  void Build(const ResourceItem& form, QWidget* widget) {
    body_.number = form.number;
    body_.caption = form.text;
    parent_ = widget;
    const Placed root = Column(form);
    body_.wide = root.wide;
    body_.tall = root.tall;
    widget->setLayout(root.layout);
    ChooseDefaultButton();
  }

 private:
  [[noreturn]] void Fail(const ResourceItem& item, const std::string& reason) const {
    throw SuiteError(Format("Form %d, line %d: %s", body_.number, item.line, reason));
  }

  // --- containers ---

  int Gap(double lines) const { return LineUnit(parent_, lines); }

  Placed Column(const ResourceItem& container) {
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(Gap(0.5));
    grid->setVerticalSpacing(Gap(0.4));
    Placed column{.layout = grid, .block = true};
    bool aligned = false, wideField = false;
    int row = 0;
    ForEachItem(container, [&](const Placed& placed) {
      const bool field = !placed.captionAbove && placed.caption;
      if (placed.captionAbove && placed.caption) grid->addWidget(placed.caption, row++, 0, 1, 4);
      if (field) {
        aligned = true;
        wideField |= placed.wide;
        grid->addWidget(placed.caption, row, 0);
        Placed control = WithSpin(placed);
        AddTo(grid, control, row, 1, placed.unit ? 1 : 2, placed.compact ? Qt::AlignLeft : Qt::Alignment());
        if (placed.unit) grid->addWidget(placed.unit, row, 2);
      } else if (placed.unit || placed.spin) {
        auto* line = new QHBoxLayout;
        line->addWidget(placed.widget);
        if (placed.spin) line->addWidget(placed.spin);
        if (placed.unit) line->addWidget(placed.unit);
        line->addStretch();
        grid->addLayout(line, row, 0, 1, 4);
      } else {
        AddTo(grid, placed, row, 0, 4, placed.compact ? Qt::AlignLeft : Qt::Alignment());
      }
      grid->setRowStretch(row, placed.tall ? 1 : 0);
      column.tall |= placed.tall;
      column.wide |= placed.wide;
      column.frame |= placed.frame;
      ++row;
    });
    if (!column.tall) grid->setRowStretch(row, 1);
    grid->setColumnStretch(aligned && wideField ? 1 : 3, 1);
    return column;
  }

  Placed Row(const ResourceItem& container) {
    auto* line = new QHBoxLayout;
    std::vector<Placed> items;
    ForEachItem(container, [&](const Placed& placed) { items.push_back(placed); });
    Placed row{.layout = line, .block = true};
    for (const Placed& placed : items) {
      row.wide |= placed.wide;
      row.tall |= placed.tall;
      row.frame |= placed.frame;
    }
    const bool blocks =
        std::any_of(items.begin(), items.end(), [](const Placed& p) { return p.block || p.captionAbove; });
    line->setSpacing(Gap(blocks ? 0.9 : 0.5));
    for (const Placed& placed : items) {
      const bool grows = row.wide ? placed.wide : placed.frame;
      const bool top = blocks && !placed.block && !placed.tall && !placed.captionAbove;
      AddTo(line, Together(placed), grows ? 1 : 0, top ? Qt::AlignTop : Qt::Alignment());
    }
    if (!row.wide && !row.frame) line->addStretch(1);
    return row;
  }

  Placed Grid(const ResourceItem& container) {
    const int across = container.number;
    if (across < 1) Fail(container, "a grid needs the number of its columns");
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(Gap(0.6));
    grid->setVerticalSpacing(Gap(0.35));
    Placed result{.layout = grid, .block = true};
    int cell = 0;
    ForEachItem(container, [&](const Placed& placed) {
      if (placed.widget || placed.layout)
        AddTo(grid, Together(placed), cell / across, cell % across, 1,
              placed.compact ? Qt::AlignLeft : Qt::Alignment());
      if (placed.wide) grid->setColumnStretch(cell % across, 1);
      result.wide |= placed.wide;
      ++cell;
    });
    if (!result.wide) grid->setColumnStretch(across, 1);
    grid->setRowStretch(cell / across + 1, 1);
    return result;
  }

  Placed Buttons(const ResourceItem& container) {
    auto* line = new QHBoxLayout;
    line->setSpacing(Gap(0.5));
    line->setContentsMargins(0, Gap(0.5), 0, 0);
    bool spaced = false;
    for (const ResourceItem& item : container.items) spaced |= item.kind == "space";
    if (!spaced) line->addStretch(1);
    ForEachItem(container, [&](const Placed& placed) {
      if (placed.widget && dynamic_cast<QPushButton*>(placed.widget))
        placed.widget->setMinimumWidth(CharacterUnit(parent_, 11));
      AddTo(line, placed, placed.wide ? 1 : 0);
    });
    return {.layout = line, .block = true};
  }

  Placed Group(const ResourceItem& item) {
    auto* group = new QGroupBox(Q(item.text), parent_);
    const Placed content = Inside(group, item);
    content.layout->setContentsMargins(Gap(0.7), Gap(0.5), Gap(0.7), Gap(0.7));
    Register<CStatic>(item, group);
    return {
        .widget = group, .wide = content.wide || item.Has("wide"), .tall = content.tall, .frame = true, .block = true};
  }

  Placed Tabs(const ResourceItem& item) {
    auto* tabs = new QTabWidget(parent_);
    tabs->setUsesScrollButtons(false);
    Placed result{.widget = tabs, .frame = true, .block = true};
    for (const ResourceItem& page : item.items) {
      if (page.kind != "tab") Fail(page, "only tabs stand in tabs");
      auto* widget = new QWidget(tabs);
      const Placed content = Inside(widget, page);
      content.layout->setContentsMargins(Gap(0.8), Gap(0.8), Gap(0.8), Gap(0.8));
      result.tall |= content.tall;
      result.wide |= content.wide;
      tabs->addTab(widget, Q(page.text));
    }
    if (item.items.empty()) {
      // Only the tabs: what they choose stands elsewhere.
      for (const std::string& entry : item.TextsAfter("entries")) tabs->addTab(new QWidget(tabs), Q(entry));
      tabs->setDocumentMode(true);
      tabs->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    }
    if (CWnd* control = Register<CTabCtrl>(item, tabs))
      QObject::connect(tabs, &QTabWidget::currentChanged, tabs, Teller(control, Notify::Selected));
    return result;
  }

  // A row or column with a number of its own is shown, hidden and enabled as a whole.
  Placed Block(const ResourceItem& item) {
    auto* widget = new QWidget(parent_);
    Placed content = Inside(widget, item);
    content.layout->setContentsMargins(0, 0, 0, 0);
    Register<CWnd>(item, widget);
    content.layout = nullptr;
    content.widget = widget;
    return content;
  }

  // Builds a container's items as children of a widget of its own.
  Placed Inside(QWidget* widget, const ResourceItem& item) {
    QWidget* outer = std::exchange(parent_, widget);
    const Placed content = item.kind == "row" ? Row(item) : Column(item);
    widget->setLayout(content.layout);
    parent_ = outer;
    return content;
  }

  void ForEachItem(const ResourceItem& container, const std::function<void(const Placed&)>& place) {
    // Radio buttons of one container belong together, and those below a `choice` at any depth.
    const Choice outer = choice_;
    if (container.kind == "choice") {
      BeginChoice();
      choice_.shared = true;
    } else if (!choice_.shared) {
      choice_ = {};
    }
    for (const ResourceItem& item : container.items) {
      for (const ResourceWord& option : item.options)
        if (!option.quoted && !isdigit(static_cast<unsigned char>(option.text[0])) && option.text[0] != '-' &&
            !knownOptions.contains(option.text))
          Fail(item, Format("unknown option '%s'", option.text));
      if (item.kind == "include") {
        const ResourceItem* other = resources_.FindForm(item.number);
        if (!other) Fail(item, Format("there is no form %d to include", item.number));
        if (++depth_ > 8) Fail(item, "forms include one another");
        ForEachItem(*other, place);
        --depth_;
      } else {
        place(Make(item));
      }
    }
    choice_ = outer;
  }

  void BeginChoice() {
    choice_.index = body_.choices.size();
    choice_.buttons = new QButtonGroup(parent_);
    body_.choices.emplace_back();
  }

  // --- items ---

  Placed Make(const ResourceItem& item) {
    using Maker = Placed (FormBuilder::*)(const ResourceItem&);
    static const std::map<std::string, Maker, std::less<>> makers{
        {"column", &FormBuilder::Column},     {"choice", &FormBuilder::Column}, {"row", &FormBuilder::Row},
        {"grid", &FormBuilder::Grid},         {"group", &FormBuilder::Group},   {"tabs", &FormBuilder::Tabs},
        {"buttons", &FormBuilder::Buttons},   {"text", &FormBuilder::Text},     {"edit", &FormBuilder::Edit},
        {"combo", &FormBuilder::Combo},       {"list", &FormBuilder::List},     {"tree", &FormBuilder::Tree},
        {"check", &FormBuilder::Check},       {"radio", &FormBuilder::Radio},   {"button", &FormBuilder::Button},
        {"link", &FormBuilder::Link},         {"icon", &FormBuilder::Icon},     {"progress", &FormBuilder::Progress},
        {"richtext", &FormBuilder::RichText}, {"area", &FormBuilder::Area},     {"space", &FormBuilder::Space},
        {"line", &FormBuilder::Line},         {"skip", &FormBuilder::Skip}};
    const auto maker = makers.find(item.kind);
    if (maker == makers.end()) Fail(item, Format("unknown kind '%s'", item.kind));
    const bool numbered = item.number != ResourceItem::NoNumber;
    const bool block = item.kind == "row" || item.kind == "column" || item.kind == "choice";
    Placed placed = block && numbered ? Block(item) : (this->*maker->second)(item);
    if (placed.widget) ApplyOptions(item, placed);
    return placed;
  }

  void ApplyOptions(const ResourceItem& item, Placed& placed) {
    QWidget* widget = placed.widget;
    if (item.Has("wide")) placed.wide = true, placed.compact = false;
    if (item.Has("disabled")) widget->setEnabled(false);
    if (item.Has("tip")) widget->setToolTip(Q(item.TextAfter("tip")));
    if (item.Has("bold") || item.Has("large") || item.Has("small")) {
      QFont font = widget->font();
      font.setBold(item.Has("bold"));
      if (item.Has("large")) font.setPointSizeF(font.pointSizeF() * 1.35);
      if (item.Has("small")) font.setPointSizeF(font.pointSizeF() * 0.9);
      widget->setFont(font);
    }
    if (item.Has("hidden")) {
      widget->hide();
      for (QWidget* other : {placed.caption, placed.unit, placed.spin})
        if (other) other->hide();
    }
  }

  // Makes the object that speaks for a numbered widget.
  template <class T>
  T* Register(const ResourceItem& item, QWidget* widget) {
    return Register<T>(item, item.number, widget);
  }
  template <class T>
  T* Register(const ResourceItem& item, int number, QWidget* widget) {
    if (number == ResourceItem::NoNumber) return nullptr;
    auto control = std::make_unique<T>();
    T* result = control.get();
    static_cast<CWnd*>(result)->Attach(widget, false);
    static_cast<CWnd*>(result)->SetParent(&owner_);
    static_cast<CWnd*>(result)->id_ = number;
    if (!body_.controls.emplace(number, std::move(control)).second)
      Fail(item, Format("the number %d stands twice in the form", number));
    return result;
  }

  std::function<void()> Teller(const CWnd* control, Notify what) {
    return [&owner = owner_, id = control->GetDlgCtrlID(), what] { owner.Dispatch(id, what); };
  }

  // Gives a control the caption and the unit that its line names.
  void Label(const ResourceItem& item, Placed& placed) {
    const int number = item.NumberAfter("label");
    if (!item.text.empty() || number != ResourceItem::NoNumber) {
      auto* label = new QLabel(Q(item.text), parent_);
      label->setBuddy(placed.widget);
      placed.caption = label;
      Register<CStatic>(item, number, label);
      new CaptionFollower(placed.widget, label);
    }
    if (item.Has("unit")) {
      auto* unit = new QLabel(Q(item.TextAfter("unit")), parent_);
      placed.unit = unit;
      Register<CStatic>(item, item.NumberAfter("unit"), unit);
      new CaptionFollower(placed.widget, unit);
    }
  }

  static Placed WithSpin(const Placed& placed) {
    if (!placed.spin) return placed;
    auto* line = new QHBoxLayout;
    line->setSpacing(0);
    line->addWidget(placed.widget);
    line->addWidget(placed.spin);
    if (placed.compact) line->addStretch();
    return {.layout = line};
  }

  // A control with its caption and unit as one thing.
  Placed Together(const Placed& placed) const {
    if (!placed.caption && !placed.unit && !placed.spin) return placed;
    auto* line = new QBoxLayout(placed.captionAbove ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    line->setSpacing(Gap(0.3));
    if (placed.caption) line->addWidget(placed.caption);
    AddTo(line, WithSpin(placed), 1);
    if (placed.unit) line->addWidget(placed.unit);
    Placed together = placed;
    together.layout = line;
    together.widget = nullptr;
    return together;
  }

  Placed Text(const ResourceItem& item) {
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

  Placed Edit(const ResourceItem& item) {
    const int lines = item.NumberAfter("lines", 1);
    Placed placed;
    if (lines > 1) {
      auto* edit = new QPlainTextEdit(Q(""), parent_);
      edit->setTabChangesFocus(true);
      edit->setReadOnly(item.Has("readonly"));
      edit->setMinimumSize(CharacterUnit(parent_, item.NumberAfter("width", 30)), LineUnit(parent_, lines + 0.8));
      edit->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
      placed = {.widget = edit, .captionAbove = true, .wide = true, .tall = true};
      if (CWnd* control = Register<CEdit>(item, edit))
        QObject::connect(edit, &QPlainTextEdit::textChanged, edit, Teller(control, Notify::Changed));
    } else {
      auto* edit = new QLineEdit(parent_);
      if (item.Has("password")) edit->setEchoMode(QLineEdit::Password);
      if (item.Has("right")) edit->setAlignment(Qt::AlignRight);
      if (item.Has("limit")) edit->setMaxLength(item.NumberAfter("limit"));
      edit->setReadOnly(item.Has("readonly"));
      const int width = CharacterUnit(parent_, item.NumberAfter("width", 12)) + LineUnit(parent_, 0.8);
      placed = {.widget = edit, .compact = item.Has("width")};
      edit->setMinimumWidth(width);
      if (placed.compact && !item.Has("wide")) edit->setMaximumWidth(width);
      if (CWnd* control = Register<CEdit>(item, edit)) {
        QObject::connect(edit, &QLineEdit::textChanged, edit, Teller(control, Notify::Changed));
        QObject::connect(edit, &QLineEdit::returnPressed, edit, Teller(control, Notify::Return));
      }
      if (item.Has("spin")) AddSpin(item, edit, placed);
    }
    Label(item, placed);
    return placed;
  }

  void AddSpin(const ResourceItem& item, QLineEdit* edit, Placed& placed) {
    auto* spin = new SpinWidget(parent_, edit);
    placed.spin = spin;
    new CaptionFollower(edit, spin);
    if (const std::vector<int> range = item.NumbersAfter("range"); range.size() == 2)
      spin->lowest = range[0], spin->highest = range[1];
    if (CWnd* control = Register<CSpinButtonCtrl>(item, item.NumberAfter("spin"), spin))
      spin->changed = Teller(control, Notify::Changed);
  }

  Placed Combo(const ResourceItem& item) {
    auto* combo = new QComboBox(parent_);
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
      control->SetEditable(item.Has("editable"));
      for (const std::string& entry : item.TextsAfter("entries")) control->AddString(entry);
    }
    if (item.Has("limit") && combo->lineEdit()) combo->lineEdit()->setMaxLength(item.NumberAfter("limit"));
    Label(item, placed);
    return placed;
  }

  Placed List(const ResourceItem& item) {
    auto* list = new ListWidget(parent_);
    list->wantedCharacters = {item.NumberAfter("width", 24), item.NumberAfter("lines", 6)};
    list->checkable = item.Has("checks");
    list->setSelectionMode(item.Has("multiple") ? QAbstractItemView::ExtendedSelection
                                                : QAbstractItemView::SingleSelection);
    list->setMinimumSize(list->sizeHint() * 0.6);
    Placed placed{.widget = list, .captionAbove = true, .wide = true, .tall = true};
    if (auto* control = Register<CListCtrl>(item, list)) {
      std::vector<ListColumn> columns;
      for (const std::string& title : item.TextsAfter("columns")) columns.push_back({.title = title});
      if (!columns.empty()) control->SetColumns(columns);
      for (const std::string& entry : item.TextsAfter("entries")) control->AddString(entry);
      QObject::connect(list, &QTreeWidget::itemSelectionChanged, list, Teller(control, Notify::Selected));
      QObject::connect(list, &QTreeWidget::itemDoubleClicked, list, Teller(control, Notify::DoubleClicked));
      QObject::connect(list->header(), &QHeaderView::sectionClicked, list, Teller(control, Notify::ColumnClicked));
      list->edited = Teller(control, Notify::Edited);
      if (list->checkable) QObject::connect(list, &QTreeWidget::itemClicked, list, Teller(control, Notify::Clicked));
      TellRightClicks(list, control);
    }
    Label(item, placed);
    return placed;
  }

  void TellRightClicks(QWidget* widget, const CWnd* control) {
    widget->setContextMenuPolicy(Qt::CustomContextMenu);
    QObject::connect(widget, &QWidget::customContextMenuRequested, widget, Teller(control, Notify::RightClicked));
  }

  Placed Tree(const ResourceItem& item) {
    auto* tree = new TreeWidget(parent_);
    tree->wantedCharacters = {item.NumberAfter("width", 24), item.NumberAfter("lines", 10)};
    Placed placed{.widget = tree, .captionAbove = true, .wide = true, .tall = true};
    if (CWnd* control = Register<CTreeCtrl>(item, tree)) {
      QObject::connect(tree, &QTreeWidget::itemSelectionChanged, tree, Teller(control, Notify::Selected));
      QObject::connect(tree, &QTreeWidget::itemDoubleClicked, tree, Teller(control, Notify::DoubleClicked));
      TellRightClicks(tree, control);
    }
    Label(item, placed);
    return placed;
  }

  Placed Check(const ResourceItem& item) {
    auto* check = item.Has("three") ? new ThreeStateBox(parent_) : new QCheckBox(parent_);
    check->setText(Q(item.text));
    if (item.Has("checked")) check->setChecked(true);
    if (CWnd* control = Register<CButton>(item, check)) {
      if (item.Has("manual")) {
        // The tick stays as it was until the form's code sets another.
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

  Placed Radio(const ResourceItem& item) {
    auto* radio = new QRadioButton(Q(item.text), parent_);
    if (!choice_.buttons || item.Has("first")) BeginChoice();
    choice_.buttons->addButton(radio);
    if (item.Has("checked")) radio->setChecked(true);
    if (CWnd* control = Register<CButton>(item, radio)) {
      body_.choices[choice_.index].push_back(control);
      QObject::connect(radio, &QRadioButton::clicked, radio, Teller(control, Notify::Clicked));
    }
    return {.widget = radio, .compact = true};
  }

  Placed Button(const ResourceItem& item) {
    auto* button = new QPushButton(Q(item.text), parent_);
    button->setAutoDefault(false);
    if (item.Has("icon")) button->setIcon(FindIcon(item.TextAfter("icon")));
    if (CWnd* control = Register<CButton>(item, button))
      QObject::connect(button, &QPushButton::clicked, button, Teller(control, Notify::Clicked));
    if (item.Has("default")) body_.defaultButton = button;
    return {.widget = button, .compact = true};
  }

  void ChooseDefaultButton() {
    auto ok = body_.controls.find(1);
    if (!body_.defaultButton && ok != body_.controls.end()) body_.defaultButton = ok->second->GetWidget();
    if (auto* button = dynamic_cast<QPushButton*>(body_.defaultButton.data())) button->setDefault(true);
  }

  Placed Link(const ResourceItem& item) {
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

  Placed Icon(const ResourceItem& item) {
    auto* label = new QLabel(parent_);
    if (auto* control = Register<CStatic>(item, label)) control->SetIcon(item.TextAfter("icon"));
    return {.widget = label, .compact = true};
  }

  Placed Progress(const ResourceItem& item) {
    auto* bar = new QProgressBar(parent_);
    bar->setMinimumWidth(CharacterUnit(parent_, item.NumberAfter("width", 30)));
    Placed placed{.widget = bar, .frame = true};
    Register<CProgressCtrl>(item, bar);
    Label(item, placed);
    placed.captionAbove = placed.caption != nullptr;
    return placed;
  }

  Placed RichText(const ResourceItem& item) {
    auto* text = new QTextBrowser(parent_);
    text->setOpenLinks(false);
    text->setMinimumSize(CharacterUnit(parent_, item.NumberAfter("width", 40)),
                         LineUnit(parent_, item.NumberAfter("lines", 8) + 0.8));
    Placed placed{.widget = text, .captionAbove = true, .wide = true, .tall = true};
    Register<CRichEditCtrl>(item, text);
    Label(item, placed);
    return placed;
  }

  Placed Area(const ResourceItem& item) {
    auto* area = new QWidget(parent_);
    area->setMinimumSize(CharacterUnit(parent_, item.NumberAfter("width", 20)),
                         LineUnit(parent_, item.NumberAfter("lines", 5)));
    Register<CWnd>(item, area);
    return {.widget = area, .wide = true, .tall = true, .block = true};
  }

  Placed Space(const ResourceItem&) {
    auto* gap = new QWidget(parent_);
    gap->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Minimum);
    return {.widget = gap, .wide = true};
  }

  Placed Line(const ResourceItem&) {
    auto* rule = new QFrame(parent_);
    rule->setFrameStyle(QFrame::HLine | QFrame::Sunken);
    return {.widget = rule};
  }

  Placed Skip(const ResourceItem&) { return {}; }

  const CResources& resources_;
  CWnd& owner_;
  FormBody& body_;
  QWidget* parent_ = nullptr;
  // The choice that the next radio button joins.
  struct Choice {
    QButtonGroup* buttons = nullptr;
    size_t index = 0;
    bool shared = false;  // also by the radio buttons of containers below
  };
  Choice choice_;
  int depth_ = 0;
};

const std::vector<CWnd*>* FormBody::FindChoice(const CWnd* radio) const {
  for (const std::vector<CWnd*>& choice : choices)
    if (std::find(choice.begin(), choice.end(), radio) != choice.end()) return &choice;
  return nullptr;
}

void BuildFormBody(const ResourceItem& form, const CResources& resources, CWnd& owner, QWidget* widget,
                   FormBody& body) {
  FormBuilder(resources, owner, body).Build(form, widget);
}
