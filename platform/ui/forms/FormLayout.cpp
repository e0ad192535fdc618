#include <QCheckBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QTabBar>
#include <QTabWidget>
#include <functional>
#include <set>

#include "platform/core/Errors.h"
#include "platform/ui/Controls.h"
#include "platform/ui/forms/FormBuilder.h"
#include "platform/ui/forms/Widgets.h"

namespace {

// A frame around controls that leaves Enter to the default button of the form. On GNOME, a QGroupBox takes this key.
class GroupWidget : public QGroupBox {
 public:
  using QGroupBox::QGroupBox;

 protected:
  bool event(QEvent* event) override {
    const bool isEnter = event->type() == QEvent::KeyPress && IsEnter(*static_cast<QKeyEvent*>(event));
    return isEnter ? QWidget::event(event) : QGroupBox::event(event);
  }
};

const std::set<std::string, std::less<>> knownOptions{
    "label",    "unit",   "width",    "lines",    "wide",  "entries", "columns",  "editable", "sorted",
    "multiple", "checks", "readonly", "password", "limit", "spin",    "range",    "three",    "manual",
    "default",  "hidden", "disabled", "checked",  "bold",  "large",   "small",    "right",    "center",
    "wrap",     "first",  "tip",      "icon",     "fit",   "scroll",  "captions", "narrow",   "deletes"};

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

QLayout* Followed(const Placed& control, QWidget* unit, int gap) {
  auto* line = new QHBoxLayout;
  line->setSpacing(gap);
  AddTo(line, control, 0);
  line->addWidget(unit);
  return line;
}

// Makes buttons equally wide if a grid has only buttons.
void EvenOutButtons(QGridLayout& grid) {
  int width = 0;
  for (int i = 0; i < grid.count(); ++i) {
    const auto* button = dynamic_cast<QPushButton*>(grid.itemAt(i)->widget());
    if (!button) return;
    width = std::max(width, button->sizeHint().width());
  }
  for (int i = 0; i < grid.count(); ++i) grid.itemAt(i)->widget()->setMinimumWidth(width);
}

void TakeCaptions(Placed& to, const Placed& from) {
  to.captionGrids.insert(to.captionGrids.end(), from.captionGrids.begin(), from.captionGrids.end());
  to.captionWidth = std::max(to.captionWidth, from.captionWidth);
}

}  // namespace

void FormBuilder::Build(const ResourceItem& form, QWidget* widget) {
  body_.number = form.number;
  body_.caption = form.text;
  parent_ = widget;
  const Placed root = Column(form);
  body_.wide = root.wide;
  body_.tall = root.tall;
  widget->setLayout(root.layout);
  ChooseDefaultButton();
}

void FormBuilder::Fail(const ResourceItem& item, const std::string& reason) const {
  throw SuiteError(Format("Form %d, line %d: %s", body_.number, item.line, reason));
}

Placed FormBuilder::Column(const ResourceItem& container) {
  auto* grid = new QGridLayout;
  grid->setHorizontalSpacing(Gap(0.5));
  grid->setVerticalSpacing(Gap(0.4));
  Placed column{.layout = grid, .block = true};
  bool aligned = false, wideField = false;
  int row = 0;
  Placed groups;
  // Adds the items that cover all columns of the grid, after all others. Qt widens the columns in the order in which
  // items are added: if these items came first, they would make the last column wider than it has to be.
  std::vector<std::function<void()>> acrossAll;
  ForEachItem(container, [&](const Placed& placed) {
    if (placed.frame) TakeCaptions(groups, placed);
    const bool field = !placed.captionAbove && placed.caption;
    if (placed.captionAbove && placed.caption) grid->addWidget(placed.caption, row++, 0, 1, 4);
    if (field) {
      aligned = true;
      column.captionWidth = std::max(column.captionWidth, placed.caption->sizeHint().width());
      wideField |= placed.wide;
      grid->addWidget(placed.caption, row, 0);
      Placed control = WithSpin(placed);
      // Puts the unit directly behind a short field, even if other fields of the column are longer.
      const bool unitBeside = placed.unit && placed.compact;
      if (unitBeside) control = {.layout = Followed(control, placed.unit, grid->horizontalSpacing())};
      AddTo(grid, control, row, 1, placed.unit && !unitBeside ? 1 : 2,
            placed.compact ? Qt::AlignLeft : Qt::Alignment());
      if (placed.unit && !unitBeside) grid->addWidget(placed.unit, row, 2);
    } else if (placed.unit || placed.spin) {
      auto* line = new QHBoxLayout;
      line->addWidget(placed.widget);
      if (placed.spin) line->addWidget(placed.spin);
      if (placed.unit) line->addWidget(placed.unit);
      line->addStretch();
      acrossAll.push_back([=] { grid->addLayout(line, row, 0, 1, 4); });
    } else {
      acrossAll.push_back([=] { AddTo(grid, placed, row, 0, 4, placed.compact ? Qt::AlignLeft : Qt::Alignment()); });
    }
    grid->setRowStretch(row, placed.tall ? 1 : 0);
    column.tall |= placed.tall;
    column.wide |= placed.wide;
    column.frame |= placed.frame;
    ++row;
  });
  for (const auto& add : acrossAll) add();
  // Aligns the edits of groups that are above one another.
  for (QGridLayout* inner : groups.captionGrids) inner->setColumnMinimumWidth(0, groups.captionWidth);
  if (aligned) column.captionGrids = {grid};
  if (!aligned) TakeCaptions(column, groups);
  if (container.Has("captions")) {
    column.captionWidth = std::max(column.captionWidth, CharacterUnit(parent_, container.NumberAfter("captions")));
    grid->setColumnMinimumWidth(0, column.captionWidth);
  }
  EvenOutButtons(*grid);
  if (!column.tall) grid->setRowStretch(row, 1);
  grid->setColumnStretch(aligned && wideField ? 1 : 3, 1);
  return column;
}

Placed FormBuilder::Row(const ResourceItem& container) {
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
  int fieldHeight = 0;
  for (const Placed& placed : items)
    if (!placed.captionGrids.empty())
      if (const QLayoutItem* field = placed.captionGrids.front()->itemAtPosition(0, 1))
        fieldHeight = field->sizeHint().height();
  line->setSpacing(Gap(blocks ? 0.9 : 0.5));
  for (const Placed& placed : items) {
    const bool grows = row.wide ? placed.wide : placed.frame;
    const bool top = blocks && !placed.block && !placed.tall && !placed.captionAbove;
    // Next to fields, a check box is in the middle of their first line.
    if (top && qobject_cast<QCheckBox*>(placed.widget)) placed.widget->setMinimumHeight(fieldHeight);
    AddTo(line, Together(placed), grows ? 1 : 0, top ? Qt::AlignTop : Qt::Alignment());
  }
  if (!row.wide && !row.frame) line->addStretch(1);
  return row;
}

// Names controls without a caption by the headings of their row and column.
static void NameByHeadings(const std::vector<QWidget*>& cells, size_t across) {
  const auto give = [&](size_t cell, size_t heading, const char* which) {
    QWidget* text = cells[heading];
    if (heading != cell && (qobject_cast<QLabel*>(text) || qobject_cast<QAbstractButton*>(text)))
      cells[cell]->setProperty(which, QVariant::fromValue(text));
  };
  for (size_t cell = 0; cell < cells.size(); ++cell) {
    if (!cells[cell] || cells[cell]->property(CaptionProperty).isValid()) continue;
    give(cell, cell - cell % across, RowHeadingProperty);
    give(cell, cell % across, ColumnHeadingProperty);
  }
}

Placed FormBuilder::Grid(const ResourceItem& container) {
  const int across = container.number;
  if (across < 1) Fail(container, "a grid needs the number of its columns");
  auto* grid = new QGridLayout;
  grid->setHorizontalSpacing(Gap(0.6));
  grid->setVerticalSpacing(Gap(0.35));
  Placed result{.layout = grid, .block = true};
  int cell = 0;
  std::vector<QWidget*> cells;
  ForEachItem(container, [&](const Placed& placed) {
    cells.push_back(placed.widget);
    if (placed.widget || placed.layout)
      AddTo(grid, Together(placed), cell / across, cell % across, 1, placed.compact ? Qt::AlignLeft : Qt::Alignment());
    if (placed.wide) grid->setColumnStretch(cell % across, 1);
    result.wide |= placed.wide;
    ++cell;
  });
  EvenOutButtons(*grid);
  NameByHeadings(cells, static_cast<size_t>(across));
  if (!result.wide) grid->setColumnStretch(across, 1);
  grid->setRowStretch(cell / across + 1, 1);
  return result;
}

Placed FormBuilder::Buttons(const ResourceItem& container) {
  auto* line = new QHBoxLayout;
  line->setObjectName(ButtonRowName);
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

Placed FormBuilder::Group(const ResourceItem& item) {
  auto* group = new GroupWidget(Q(item.text), parent_);
  const Placed content = Inside(group, item);
  content.layout->setContentsMargins(Gap(0.7), Gap(0.5), Gap(0.7), Gap(0.7));
  Register<CStatic>(item, group);
  Placed placed{
      .widget = group, .wide = content.wide || item.Has("wide"), .tall = content.tall, .frame = true, .block = true};
  TakeCaptions(placed, content);
  return placed;
}

Placed FormBuilder::Tabs(const ResourceItem& item) {
  auto* tabs = new QTabWidget(parent_);
  tabs->setUsesScrollButtons(false);
  tabs->tabBar()->setFocusPolicy(Qt::StrongFocus);  // after a click on a tab, the Tab key goes to the page below it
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
    // Adds tabs without pages: the content that they choose is elsewhere in the form.
    for (const std::string& entry : item.TextsAfter("entries")) tabs->addTab(new QWidget(tabs), Q(entry));
    tabs->setDocumentMode(true);
    tabs->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
  }
  if (CWnd* control = Register<CTabCtrl>(item, tabs))
    QObject::connect(tabs, &QTabWidget::currentChanged, tabs, Teller(control, Notify::Selected));
  return result;
}

// Makes a row or a column that has a number of its own, so that the program can show, hide or enable it as a whole.
Placed FormBuilder::Block(const ResourceItem& item) {
  auto* widget = new QWidget(parent_);
  Placed content = Inside(widget, item);
  content.layout->setContentsMargins(0, 0, 0, 0);
  Register<CWnd>(item, widget);
  content.layout = nullptr;
  content.widget = widget;
  Label(item, content);
  return content;
}

// Builds a container's items as children of the widget.
Placed FormBuilder::Inside(QWidget* widget, const ResourceItem& item) {
  QWidget* outer = std::exchange(parent_, widget);
  const Placed content = item.kind == "row" ? Row(item) : Column(item);
  widget->setLayout(content.layout);
  parent_ = outer;
  return content;
}

void FormBuilder::ForEachItem(const ResourceItem& container, const std::function<void(const Placed&)>& place) {
  // Radio buttons of one container belong together, as do those at any depth inside a `choice`.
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

void FormBuilder::BeginChoice() {
  choice_.index = body_.choices.size();
  choice_.buttons = new QButtonGroup(parent_);
  body_.choices.emplace_back();
}

Placed FormBuilder::Make(const ResourceItem& item) {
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

void FormBuilder::ApplyOptions(const ResourceItem& item, Placed& placed) {
  QWidget* widget = placed.widget;
  if (item.Has("wide")) placed.wide = true, placed.compact = false;
  if (item.Has("narrow"))
    placed.wide = false, widget->setFixedWidth(CharacterUnit(parent_, item.NumberAfter("width", 20)));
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

Placed FormBuilder::WithSpin(const Placed& placed) {
  if (!placed.spin) return placed;
  auto* line = new QHBoxLayout;
  line->setSpacing(0);
  line->addWidget(placed.widget);
  line->addWidget(placed.spin);
  if (placed.compact) line->addStretch();
  return {.layout = line};
}

// Combines a control with its caption and unit in one layout.
Placed FormBuilder::Together(const Placed& placed) const {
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

void FormBuilder::ChooseDefaultButton() {
  auto ok = body_.controls.find(1);
  if (!body_.defaultButton && ok != body_.controls.end()) body_.defaultButton = ok->second->GetWidget();
  if (auto* button = dynamic_cast<QPushButton*>(body_.defaultButton.data())) button->setDefault(true);
}

const std::vector<CWnd*>* FormBody::FindChoice(const CWnd* radio) const {
  for (const std::vector<CWnd*>& choice : choices)
    if (std::find(choice.begin(), choice.end(), radio) != choice.end()) return &choice;
  return nullptr;
}

void BuildFormBody(const ResourceItem& form, const CResources& resources, CWnd& owner, QWidget* widget,
                   FormBody& body) {
  FormBuilder(resources, owner, body).Build(form, widget);
}
