#include "platform/ui/Controls.h"

#include <QAbstractButton>
#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QDesktopServices>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QTabBar>
#include <QTabWidget>
#include <QTextEdit>
#include <QUrl>

#include "platform/core/Text.h"
#include "platform/ui/qt/TreeWidget.h"
#include "platform/ui/qt/Widgets.h"

namespace {

template <class T>
T& As(const CWnd* control) {
  return *static_cast<T*>(control->GetWidget());
}

}  // namespace

// --- static, button, edit ---

void CStatic::SetIcon(std::string_view name) {
  auto& label = As<QLabel>(this);
  const int size = LineUnit(&label, 2.4);
  label.setPixmap(FindIcon(name).pixmap(size, size));
}

int CButton::GetCheck() const {
  if (auto* check = dynamic_cast<QCheckBox*>(GetWidget()); check && check->checkState() == Qt::PartiallyChecked)
    return 2;
  return As<QAbstractButton>(this).isChecked();
}

void CButton::SetCheck(int state) {
  auto& button = As<QAbstractButton>(this);
  const QSignalBlocker quiet(&button);
  if (auto* check = dynamic_cast<QCheckBox*>(&button)) {
    check->setCheckState(state == 2 ? Qt::PartiallyChecked : state ? Qt::Checked : Qt::Unchecked);
    return;
  }
  if (dynamic_cast<QPushButton*>(&button) && state) button.setCheckable(true);
  // The last radio button of a group can only be cleared while the group lets it.
  QButtonGroup* group = button.group();
  if (group && !state) group->setExclusive(false);
  button.setChecked(state != 0);
  if (group && !state) group->setExclusive(true);
}

void CButton::SetIcon(std::string_view name) {
  As<QAbstractButton>(this).setIcon(FindIcon(name));
}
void CButton::SetDefault() {
  if (auto* button = dynamic_cast<QPushButton*>(GetWidget())) button->setDefault(true);
}
void CButton::Click() {
  As<QAbstractButton>(this).click();
}

void CEdit::SetReadOnly(bool readOnly) {
  if (auto* lines = dynamic_cast<QPlainTextEdit*>(GetWidget())) {
    lines->setReadOnly(readOnly);
  } else {
    As<QLineEdit>(this).setReadOnly(readOnly);
  }
}
void CEdit::LimitText(int characters) {
  if (auto* line = dynamic_cast<QLineEdit*>(GetWidget())) line->setMaxLength(characters);
}
void CEdit::SetSel(int start, int end) {
  if (auto* line = dynamic_cast<QLineEdit*>(GetWidget())) {
    line->setSelection(start, (end < 0 ? int(line->text().size()) : end) - start);
  } else {
    auto& lines = As<QPlainTextEdit>(this);
    QTextCursor cursor = lines.textCursor();
    cursor.setPosition(start);
    cursor.setPosition(end < 0 ? int(lines.toPlainText().size()) : end, QTextCursor::KeepAnchor);
    lines.setTextCursor(cursor);
  }
}
void CEdit::ReplaceSel(std::string_view text) {
  if (auto* line = dynamic_cast<QLineEdit*>(GetWidget())) {
    line->insert(Q(text));
  } else {
    As<QPlainTextEdit>(this).insertPlainText(Q(text));
  }
}

// --- combo box ---

int CComboBox::AddString(std::string_view text, int64_t data) {
  auto& combo = As<QComboBox>(this);
  int index = combo.count();
  if (combo.property("sorted").toBool())
    for (index = 0; index < combo.count() && CompareNoCase(GetLBText(index), text) <= 0;) ++index;
  return InsertString(index, text, data);
}

int CComboBox::InsertString(int index, std::string_view text, int64_t data) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  const int selected = combo.currentIndex();
  const QString shown = combo.currentText();
  combo.insertItem(index, Q(text), qlonglong(data));
  // Qt selects the first entry by itself; here nothing is selected until somebody does.
  combo.setCurrentIndex(selected < 0 ? -1 : selected + (index <= selected));
  if (combo.isEditable()) combo.setEditText(shown);
  return index;
}
void CComboBox::DeleteString(int index) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  const int selected = combo.currentIndex();
  combo.removeItem(index);
  combo.setCurrentIndex(selected == index ? -1 : selected - (index < selected));
}
void CComboBox::ResetContent() {
  const QSignalBlocker quiet(GetWidget());
  As<QComboBox>(this).clear();
}
int CComboBox::GetCount() const {
  return As<QComboBox>(this).count();
}
int CComboBox::GetCurSel() const {
  const auto& combo = As<QComboBox>(this);
  // What the user typed is an entry only when it reads so.
  if (combo.isEditable() && combo.currentText() != combo.itemText(combo.currentIndex())) return -1;
  return combo.currentIndex();
}
void CComboBox::SetCurSel(int index) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  combo.setCurrentIndex(index);
  if (combo.isEditable()) combo.setEditText(index < 0 ? QString() : combo.itemText(index));
}
std::string CComboBox::GetLBText(int index) const {
  return S(As<QComboBox>(this).itemText(index));
}
void CComboBox::SetItemData(int index, int64_t data) {
  As<QComboBox>(this).setItemData(index, qlonglong(data));
}
int64_t CComboBox::GetItemData(int index) const {
  return As<QComboBox>(this).itemData(index).toLongLong();
}

namespace {

template <class Matches>
int FindAround(int count, int after, Matches matches) {
  for (int step = 1; step <= count; ++step) {
    const int index = (std::max(after, -1) + step) % count;
    if (matches(index)) return index;
  }
  return -1;
}

}  // namespace

int CComboBox::FindString(std::string_view start, int after) const {
  return FindAround(GetCount(), after, [&](int i) { return StartsWithNoCase(GetLBText(i), start); });
}
int CComboBox::FindStringExact(std::string_view text, int after) const {
  return FindAround(GetCount(), after, [&](int i) { return EqualNoCase(GetLBText(i), text); });
}
int CComboBox::SelectString(std::string_view start, int after) {
  const int found = FindString(start, after);
  if (found >= 0) SetCurSel(found);
  return found;
}
void CComboBox::SetEditable(bool editable) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  combo.setEditable(editable);
  if (!editable) return;
  combo.setInsertPolicy(QComboBox::NoInsert);
  combo.setCompleter(nullptr);
}

// --- list ---

namespace {

ListWidget& List(const CWnd* control) {
  return As<ListWidget>(control);
}

// Runs a change of the list that its user did not make.
template <class Change>
void Quietly(const CWnd* control, Change change) {
  ListWidget& list = List(control);
  const QSignalBlocker quiet(&list);
  change(list);
  list.FitColumnsSoon();
}

}  // namespace

void CListCtrl::SetColumns(const std::vector<ListColumn>& columns) {
  Quietly(this, [&](ListWidget& list) {
    list.columns.assign(columns.size(), {});
    list.setColumnCount(int(columns.size()));
    bool titled = false;
    for (int i = 0; i < int(columns.size()); ++i) {
      list.columns[i].width = columns[i].width;
      list.headerItem()->setText(i, Q(columns[i].title));
      const Qt::Alignment side = columns[i].align == Align::Right    ? Qt::AlignRight
                                 : columns[i].align == Align::Center ? Qt::AlignHCenter
                                                                     : Qt::AlignLeft;
      list.headerItem()->setTextAlignment(i, side | Qt::AlignVCenter);
      titled |= !columns[i].title.empty();
    }
    list.setHeaderHidden(!titled);
  });
}
int CListCtrl::GetColumnCount() const {
  return List(this).columnCount();
}

int CListCtrl::AddString(std::string_view text, int64_t data) {
  return AddRow({std::string(text)}, data);
}
int CListCtrl::AddRow(const std::vector<std::string>& texts, int64_t data) {
  return InsertRow(GetCount(), texts, data);
}
int CListCtrl::InsertRow(int row, const std::vector<std::string>& texts, int64_t data) {
  Quietly(this, [&](ListWidget& list) { list.insertTopLevelItem(row, list.NewRow(texts, data)); });
  return row;
}
void CListCtrl::DeleteRow(int row) {
  Quietly(this, [&](ListWidget& list) { delete list.takeTopLevelItem(row); });
}
void CListCtrl::ResetContent() {
  Quietly(this, [](ListWidget& list) { list.clear(); });
}
int CListCtrl::GetCount() const {
  return List(this).topLevelItemCount();
}

std::string CListCtrl::GetText(int row, int column) const {
  const QTreeWidgetItem* item = List(this).topLevelItem(row);
  return item ? S(item->text(column)) : std::string();
}
void CListCtrl::SetText(int row, int column, std::string_view text) {
  Quietly(this, [&](ListWidget& list) {
    if (QTreeWidgetItem* item = list.topLevelItem(row)) item->setText(column, Q(text));
  });
}
int64_t CListCtrl::GetItemData(int row) const {
  const QTreeWidgetItem* item = List(this).topLevelItem(row);
  return item ? item->data(0, Qt::UserRole).toLongLong() : 0;
}
void CListCtrl::SetItemData(int row, int64_t data) {
  if (QTreeWidgetItem* item = List(this).topLevelItem(row)) item->setData(0, Qt::UserRole, qlonglong(data));
}
void CListCtrl::SetItemIcon(int row, std::string_view name, int column) {
  if (QTreeWidgetItem* item = List(this).topLevelItem(row)) item->setIcon(column, FindIcon(name));
}
void CListCtrl::SetItemBold(int row, bool bold) {
  QTreeWidgetItem* item = List(this).topLevelItem(row);
  if (!item) return;
  for (int column = 0; column < GetColumnCount(); ++column) {
    QFont font = List(this).font();
    font.setBold(bold);
    item->setFont(column, font);
  }
}
void CListCtrl::SetItemEnabled(int row, bool enabled) {
  if (QTreeWidgetItem* item = List(this).topLevelItem(row)) item->setDisabled(!enabled);
}

std::vector<int> CListCtrl::GetSelItems() const {
  std::vector<int> rows;
  for (int row = 0; row < GetCount(); ++row)
    if (List(this).topLevelItem(row)->isSelected()) rows.push_back(row);
  return rows;
}
int CListCtrl::GetCurSel() const {
  const std::vector<int> rows = GetSelItems();
  return rows.empty() ? -1 : rows[0];
}
void CListCtrl::SetCurSel(int row) {
  Quietly(this, [&](ListWidget& list) {
    list.clearSelection();
    QTreeWidgetItem* item = row < 0 ? nullptr : list.topLevelItem(row);
    list.setCurrentItem(item);
    if (item) item->setSelected(true);
  });
}
void CListCtrl::SetSel(int row, bool select) {
  Quietly(this, [&](ListWidget& list) {
    if (QTreeWidgetItem* item = list.topLevelItem(row)) item->setSelected(select);
  });
}
void CListCtrl::EnsureVisible(int row) {
  if (const QTreeWidgetItem* item = List(this).topLevelItem(row)) List(this).scrollToItem(item);
}
int CListCtrl::FindStringExact(std::string_view text, int column) const {
  for (int row = 0; row < GetCount(); ++row)
    if (EqualNoCase(GetText(row, column), text)) return row;
  return -1;
}

void CListCtrl::SetCheckable(bool checkable) {
  Quietly(this, [&](ListWidget& list) {
    list.checkable = checkable;
    for (int row = 0; row < list.topLevelItemCount(); ++row)
      list.topLevelItem(row)->setData(0, Qt::CheckStateRole, checkable ? QVariant(Qt::Unchecked) : QVariant());
  });
}
bool CListCtrl::GetCheck(int row) const {
  const QTreeWidgetItem* item = List(this).topLevelItem(row);
  return item && item->checkState(0) == Qt::Checked;
}
void CListCtrl::SetCheck(int row, bool on) {
  Quietly(this, [&](ListWidget& list) {
    if (QTreeWidgetItem* item = list.topLevelItem(row)) item->setCheckState(0, on ? Qt::Checked : Qt::Unchecked);
  });
}

void CListCtrl::SetColumnEditable(int column, bool editable, const std::vector<std::string>& entries) {
  ListWidget& list = List(this);
  ListWidget::Column& changed = list.columns.at(column);
  changed.editable = editable;
  changed.entries.clear();
  for (const std::string& entry : entries) changed.entries << Q(entry);
  list.setEditTriggers(QAbstractItemView::DoubleClicked | QAbstractItemView::EditKeyPressed |
                       QAbstractItemView::AnyKeyPressed);
}
void CListCtrl::EditCell(int row, int column) {
  ListWidget& list = List(this);
  if (QTreeWidgetItem* item = list.topLevelItem(row)) {
    list.setCurrentItem(item, column);
    list.editItem(item, column);
  }
}
void CListCtrl::SetCellCheck(std::function<bool(int, int, const std::string&)> check) {
  List(this).cellCheck = std::move(check);
}
bool CListCtrl::IsEditing() const {
  return List(this).IsEditing();
}
CListCtrl::Edit CListCtrl::GetLastEdit() const {
  return List(this).lastEdit;
}
int CListCtrl::GetClickedColumn() const {
  return List(this).clickedColumn;
}

void CListCtrl::Reorder(const std::vector<int>& order) {
  Quietly(this, [&](ListWidget& list) {
    const std::vector<int> selected = GetSelItems();
    QList<QTreeWidgetItem*> former, rows;
    while (list.topLevelItemCount() > 0) former << list.takeTopLevelItem(0);
    for (int row : order) rows << std::exchange(former[row], nullptr);
    for (QTreeWidgetItem* left : former)
      if (left) rows << left;
    list.addTopLevelItems(rows);
    for (int i = 0; i < int(order.size()); ++i)
      if (std::find(selected.begin(), selected.end(), order[i]) != selected.end()) rows[i]->setSelected(true);
  });
}

// --- tree ---

namespace {

TreeWidget& Tree(const CWnd* control) {
  return As<TreeWidget>(control);
}
QTreeWidgetItem* Branch(const CWnd* control, CTreeCtrl::Item item) {
  return Tree(control).Find(item);
}
CTreeCtrl::Item NumberOf(const QTreeWidgetItem* item) {
  return item ? item->data(0, TreeWidget::Number).toLongLong() : 0;
}

void Forget(TreeWidget& tree, const QTreeWidgetItem* item) {
  for (int i = 0; i < item->childCount(); ++i) Forget(tree, item->child(i));
  tree.items.erase(NumberOf(item));
}

}  // namespace

CTreeCtrl::Item CTreeCtrl::InsertItem(std::string_view text, Item parent, int64_t data) {
  TreeWidget& tree = Tree(this);
  const QSignalBlocker quiet(&tree);
  auto* item = new QTreeWidgetItem(QStringList(Q(text)));
  const Item number = ++tree.lastNumber;
  item->setData(0, TreeWidget::Number, qlonglong(number));
  item->setData(0, Qt::UserRole, qlonglong(data));
  tree.items[number] = item;
  (parent ? tree.Find(parent) : tree.invisibleRootItem())->addChild(item);
  return number;
}
void CTreeCtrl::DeleteItem(Item item) {
  TreeWidget& tree = Tree(this);
  const QSignalBlocker quiet(&tree);
  QTreeWidgetItem* branch = tree.Find(item);
  if (!branch) return;
  Forget(tree, branch);
  delete branch;
}
void CTreeCtrl::DeleteAllItems() {
  TreeWidget& tree = Tree(this);
  const QSignalBlocker quiet(&tree);
  tree.clear();
  tree.items.clear();
}
std::string CTreeCtrl::GetItemText(Item item) const {
  const QTreeWidgetItem* branch = Branch(this, item);
  return branch ? S(branch->text(0)) : std::string();
}
void CTreeCtrl::SetItemText(Item item, std::string_view text) {
  if (QTreeWidgetItem* branch = Branch(this, item)) branch->setText(0, Q(text));
}
int64_t CTreeCtrl::GetItemData(Item item) const {
  const QTreeWidgetItem* branch = Branch(this, item);
  return branch ? branch->data(0, Qt::UserRole).toLongLong() : 0;
}
void CTreeCtrl::SetItemData(Item item, int64_t data) {
  if (QTreeWidgetItem* branch = Branch(this, item)) branch->setData(0, Qt::UserRole, qlonglong(data));
}
void CTreeCtrl::SetItemIcon(Item item, std::string_view name) {
  if (QTreeWidgetItem* branch = Branch(this, item)) branch->setIcon(0, FindIcon(name));
}
void CTreeCtrl::SetItemBold(Item item, bool bold) {
  if (QTreeWidgetItem* branch = Branch(this, item)) {
    QFont font = Tree(this).font();
    font.setBold(bold);
    branch->setFont(0, font);
  }
}
CTreeCtrl::Item CTreeCtrl::GetSelectedItem() const {
  const QList<QTreeWidgetItem*> selected = Tree(this).selectedItems();
  return selected.isEmpty() ? 0 : NumberOf(selected[0]);
}
void CTreeCtrl::SelectItem(Item item) {
  const QSignalBlocker quiet(GetWidget());
  Tree(this).setCurrentItem(Branch(this, item));
}
CTreeCtrl::Item CTreeCtrl::GetParentItem(Item item) const {
  const QTreeWidgetItem* branch = Branch(this, item);
  return branch ? NumberOf(branch->parent()) : 0;
}
std::vector<CTreeCtrl::Item> CTreeCtrl::GetChildren(Item item) const {
  std::vector<Item> children;
  const QTreeWidgetItem* branch = item ? Branch(this, item) : Tree(this).invisibleRootItem();
  for (int i = 0; branch && i < branch->childCount(); ++i) children.push_back(NumberOf(branch->child(i)));
  return children;
}
void CTreeCtrl::Expand(Item item, bool expand) {
  if (QTreeWidgetItem* branch = Branch(this, item)) branch->setExpanded(expand);
}
void CTreeCtrl::EnsureVisible(Item item) {
  if (const QTreeWidgetItem* branch = Branch(this, item)) Tree(this).scrollToItem(branch);
}

// --- tabs, spin, progress, rich text, link ---

int CTabCtrl::GetItemCount() const {
  return As<QTabWidget>(this).count();
}
int CTabCtrl::GetCurSel() const {
  return As<QTabWidget>(this).currentIndex();
}
void CTabCtrl::SetCurSel(int index) {
  // The pages are turned by a signal of the tab bar, so only the tabs themselves are silenced.
  const QSignalBlocker quiet(GetWidget());
  As<QTabWidget>(this).setCurrentIndex(index);
}
void CTabCtrl::SetItemText(int index, std::string_view text) {
  As<QTabWidget>(this).setTabText(index, Q(text));
}
std::string CTabCtrl::GetItemText(int index) const {
  return S(As<QTabWidget>(this).tabText(index));
}
void CTabCtrl::ShowItem(int index, bool show) {
  As<QTabWidget>(this).setTabVisible(index, show);
}
void CTabCtrl::EnableItem(int index, bool enable) {
  As<QTabWidget>(this).setTabEnabled(index, enable);
}
int CTabCtrl::InsertItem(int index, std::string_view text) {
  const QSignalBlocker quiet(GetWidget());
  return As<QTabWidget>(this).insertTab(index, new QWidget, Q(text));
}
void CTabCtrl::DeleteItem(int index) {
  const QSignalBlocker quiet(GetWidget());
  delete As<QTabWidget>(this).widget(index);
}

void CSpinButtonCtrl::SetRange(int lowest, int highest) {
  auto& spin = As<SpinWidget>(this);
  spin.lowest = lowest;
  spin.highest = highest;
}
int CSpinButtonCtrl::GetPos() const {
  return As<SpinWidget>(this).Position();
}
void CSpinButtonCtrl::SetPos(int position) {
  As<SpinWidget>(this).Place(position);
}
void CSpinButtonCtrl::SetDeltaHandler(std::function<bool(int, int)> handler) {
  As<SpinWidget>(this).deltaHandler = std::move(handler);
}

void CProgressCtrl::SetRange(int lowest, int highest) {
  As<QProgressBar>(this).setRange(lowest, highest);
}
void CProgressCtrl::SetPos(int position) {
  As<QProgressBar>(this).setValue(position);
}
int CProgressCtrl::GetPos() const {
  return As<QProgressBar>(this).value();
}

void CRichEditCtrl::Clear() {
  As<QTextEdit>(this).clear();
}
void CRichEditCtrl::Append(std::string_view text, const Style& style) {
  auto& edit = As<QTextEdit>(this);
  QTextCharFormat format;
  format.setFontWeight(style.bold ? QFont::Bold : QFont::Normal);
  format.setFontItalic(style.italic);
  format.setFontUnderline(style.underline);
  if (style.color) format.setForeground(QColor(QRgb(style.color)));
  if (style.points > 0) format.setFontPointSize(style.points);
  if (!style.face.empty()) format.setFontFamilies({Q(style.face)});
  QTextCursor end(edit.document());
  end.movePosition(QTextCursor::End);
  end.insertText(Q(text), format);
}

void CLinkCtrl::SetLink(std::string_view text, std::string_view address) {
  GetWidget()->setProperty("address", Q(address));
  SetWindowText(text);
}
std::string CLinkCtrl::GetAddress() const {
  return S(GetWidget()->property("address").toString());
}
void CLinkCtrl::Open() const {
  if (const std::string address = GetAddress(); !address.empty()) QDesktopServices::openUrl(QUrl(Q(address)));
}
