#include "platform/ui/forms/Widgets.h"

#include <QComboBox>
#include <QGuiApplication>
#include <QHeaderView>
#include <QKeyEvent>
#include <QScrollBar>
#include <QTimer>
#include <QVBoxLayout>

ListWidget::ListWidget(QWidget* parent) : SelectingTree(parent) {
  setRootIsDecorated(false);
  setUniformRowHeights(true);
  setAllColumnsShowFocus(true);
  setHeaderHidden(true);
  setColumnCount(1);
  setItemDelegate(new CellDelegate(this));
  setTextElideMode(Qt::ElideRight);
  header()->setStretchLastSection(true);
  header()->setHighlightSections(false);
  connect(header(), &QHeaderView::sectionResized, this, [this] {
    // The cursor shows that the user drags a border between two titles.
    if (!fitting_ && QGuiApplication::mouseButtons() && header()->cursor().shape() == Qt::SplitHCursor)
      resizedByUser_ = true;
  });
  connect(header(), &QHeaderView::sectionClicked, this, [this](int column) { clickedColumn = column; });
  // A click in the first column, or with a modifier key, only selects.
  connect(this, &QAbstractItemView::clicked, this, [this](const QModelIndex& cell) {
    if (cell.column() > 0 && !QGuiApplication::keyboardModifiers()) edit(cell, AllEditTriggers, nullptr);
  });
  columns.resize(1);
}

QTreeWidgetItem* ListWidget::NewRow(const std::vector<std::string>& texts, int64_t data) const {
  auto* item = new QTreeWidgetItem;
  for (int column = 0; column < int(texts.size()); ++column) item->setText(column, Q(texts[column]));
  for (int column = 0; column < columnCount(); ++column)
    item->setTextAlignment(column, Qt::Alignment(headerItem()->textAlignment(column)) | Qt::AlignVCenter);
  item->setData(0, Qt::UserRole, qlonglong(data));
  Qt::ItemFlags flags = Qt::ItemIsSelectable | Qt::ItemIsEnabled | Qt::ItemIsEditable;
  if (checkable) {
    flags |= Qt::ItemIsUserCheckable;
    item->setCheckState(0, Qt::Unchecked);
  }
  item->setFlags(flags);
  return item;
}

QSize ListWidget::sizeHint() const {
  const int rows = wantedCharacters.height() * (fontMetrics().height() * 3 / 2);
  const int head = isHeaderHidden() ? 0 : header()->sizeHint().height();
  return {CharacterUnit(this, wantedCharacters.width()) + 2 * frameWidth(), rows + head + 2 * frameWidth() + 2};
}

// Claims the Delete key for the list. Otherwise a menu command with the same key, for
// example for a drawing, would be called instead.
bool ListWidget::event(QEvent* event) {
  if (event->type() != QEvent::ShortcutOverride || !deleted || IsEditing() ||
      !static_cast<QKeyEvent*>(event)->matches(QKeySequence::Delete))
    return SelectingTree::event(event);
  event->accept();
  return true;
}

// The first arrow key selects the row with the focus, not the one after it.
void ListWidget::keyPressEvent(QKeyEvent* event) {
  const bool arrow = event->key() == Qt::Key_Down || event->key() == Qt::Key_Up;
  if (arrow && currentItem() && selectedItems().isEmpty()) {
    currentItem()->setSelected(true);
  } else if (event->matches(QKeySequence::Delete) && !IsEditing() && deleted) {
    deleted();
  } else if (!IsEnter(*event) || IsEditing() || selectedItems().isEmpty() || !entered || !entered()) {
    QTreeWidget::keyPressEvent(event);
  }
}

void ListWidget::showEvent(QShowEvent* event) {
  QTreeWidget::showEvent(event);
  FitColumns();
}

void ListWidget::resizeEvent(QResizeEvent* event) {
  QTreeWidget::resizeEvent(event);
  FillWidth();
}

// Widens the last column, which a hidden header doesn't do.
void ListWidget::FillWidth() {
  const int last = columnCount() - 1;
  if (isHeaderHidden() && last >= 0) setColumnWidth(last, viewport()->width() - header()->sectionPosition(last));
}

void ListWidget::FitColumnsSoon() {
  if (fitPending_) return;
  fitPending_ = true;
  QTimer::singleShot(0, this, [this] { FitColumns(); });
}

void ListWidget::FitColumns() {
  fitPending_ = false;
  if (resizedByUser_) return;
  fitting_ = true;
  for (int column = 0; column + 1 < columnCount(); ++column) {
    resizeColumnToContents(column);
    const int wanted = columns[column].width ? CharacterUnit(this, columns[column].width) : columnWidth(column);
    setColumnWidth(column, std::max(wanted, columnWidth(column)) + CharacterUnit(this, 1));
  }
  FillWidth();
  fitting_ = false;
}

bool ListWidget::edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) {
  if (index.isValid() && !columns[index.column()].editable) return false;
  return QTreeWidget::edit(index, trigger, event);
}

void ListWidget::EditAgain(const QModelIndex& cell, const QString& text) {
  if (!cell.isValid()) return;
  setCurrentIndex(cell);
  QTreeWidget::edit(cell);
  auto* edit = viewport()->findChild<QLineEdit*>();
  if (!edit) return;
  edit->setText(text);
  edit->selectAll();
}

QWidget* CellDelegate::createEditor(QWidget* parent, const QStyleOptionViewItem& option,
                                    const QModelIndex& index) const {
  const ListWidget::Column& column = list_->columns[index.column()];
  if (column.entries.isEmpty()) return QStyledItemDelegate::createEditor(parent, option, index);
  auto* combo = new QComboBox(parent);
  combo->addItems(column.entries);
  return combo;
}

void CellDelegate::setEditorData(QWidget* editor, const QModelIndex& index) const {
  if (auto* combo = dynamic_cast<QComboBox*>(editor)) {
    combo->setCurrentIndex(combo->findText(index.data().toString()));
  } else {
    QStyledItemDelegate::setEditorData(editor, index);
  }
}

void CellDelegate::setModelData(QWidget* editor, QAbstractItemModel* model, const QModelIndex& index) const {
  const QString former = index.data().toString();
  const auto* combo = dynamic_cast<QComboBox*>(editor);
  const auto* edit = dynamic_cast<QLineEdit*>(editor);
  const QString text = combo ? combo->currentText() : edit ? edit->text() : former;
  if (list_->cellCheck && !list_->cellCheck(index.row(), index.column(), S(text))) {
    const QPersistentModelIndex cell = index;  // the editor closes now: open it again with the typed text
    QTimer::singleShot(0, list_, [list = list_, cell, text] { list->EditAgain(cell, text); });
    RefuseInput();
    return;
  }
  if (text == former) return;
  model->setData(index, text);
  list_->lastEdit = {index.row(), index.column(), S(former)};
  if (list_->edited) list_->edited();
}

SpinWidget::SpinWidget(QWidget* parent, QLineEdit* edit) : QWidget(parent), edit_(edit), up_(this), down_(this) {
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setSpacing(0);
  const int height = edit->sizeHint().height();
  for (QToolButton* button : {&up_, &down_}) {
    button->setArrowType(button == &up_ ? Qt::UpArrow : Qt::DownArrow);
    button->setAutoRepeat(true);
    button->setAutoRaise(true);
    button->setFocusPolicy(Qt::NoFocus);
    button->setFixedSize(height * 3 / 4, height / 2);
    layout->addWidget(button);
  }
  connect(&up_, &QToolButton::clicked, this, [this] { Step(1); });
  connect(&down_, &QToolButton::clicked, this, [this] { Step(-1); });
  edit->installEventFilter(this);
}

int SpinWidget::Position() const {
  return edit_->text().trimmed().toInt();
}

void SpinWidget::Place(int position) {
  SetTextOf(edit_, QString::number(std::clamp(position, std::min(lowest, highest), std::max(lowest, highest))));
}

void SpinWidget::Step(int delta) {
  if (!isEnabled()) return;
  Place(Position() + delta);
  if (changed) changed();
}

bool SpinWidget::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::KeyPress) {
    const int key = static_cast<QKeyEvent*>(event)->key();
    if (key == Qt::Key_Up || key == Qt::Key_Down) {
      Step(key == Qt::Key_Up ? 1 : -1);
      return true;
    }
  }
  return QWidget::eventFilter(watched, event);
}
