#include "platform/core/Text.h"
#include "platform/ui/Controls.h"
#include "platform/ui/forms/TreeWidget.h"
#include "platform/ui/forms/Widgets.h"

namespace {

ListWidget& List(const CWnd* control) {
  return As<ListWidget>(control);
}

// Changes the list without signals, as the user didn't make the change.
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
  list.setEditTriggers(QAbstractItemView::EditKeyPressed | QAbstractItemView::AnyKeyPressed);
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
CTreeCtrl::Item CTreeCtrl::GetSelectedItem() const {
  const QList<QTreeWidgetItem*> selected = Tree(this).selectedItems();
  return selected.isEmpty() ? 0 : NumberOf(selected[0]);
}
void CTreeCtrl::SelectItem(Item item) {
  const QSignalBlocker quiet(GetWidget());
  Tree(this).setCurrentItem(Branch(this, item));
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
