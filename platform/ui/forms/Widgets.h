#pragma once
#include <QKeyEvent>
#include <QLineEdit>
#include <QStyledItemDelegate>
#include <QToolButton>
#include <functional>
#include <map>

#include "platform/ui/Controls.h"
#include "platform/ui/forms/SelectingTree.h"
#include "platform/ui/qt/Toolkit.h"

inline bool IsEnter(const QKeyEvent& event) {
  return event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
}

// The list of CListCtrl: rows without branches, columns as wide as their texts, cells that can be edited.
class ListWidget : public SelectingTree {
 public:
  explicit ListWidget(QWidget* parent);

  QTreeWidgetItem* NewRow(const std::vector<std::string>& texts, int64_t data) const;
  void FitColumnsSoon();
  bool IsEditing() const { return state() == EditingState; }
  QSize sizeHint() const override;

  struct Column {
    int width = 0;
    bool editable = false;
    QStringList entries;
  };
  std::vector<Column> columns;
  QSize wantedCharacters{24, 6};  // wanted size of the list: width in characters, and number of lines
  bool checkable = false;
  CListCtrl::Edit lastEdit;
  int clickedColumn = -1;
  std::function<bool()> entered;  // Enter on a row; returns true if the form has handled it
  std::function<void()> edited;   // the user has changed a cell, see `lastEdit`
  std::function<void()> deleted;  // the Delete key; empty: the key does nothing
  std::function<bool(int, int, const std::string&)> cellCheck;
  void EditAgain(const QModelIndex& cell, const QString& text);

 protected:
  bool event(QEvent* event) override;
  bool edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void showEvent(QShowEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;

 private:
  void FitColumns();
  void FillWidth();
  bool fitPending_ = false, resizedByUser_ = false, fitting_ = false;
};

class CellDelegate : public QStyledItemDelegate {
 public:
  explicit CellDelegate(ListWidget* list) : QStyledItemDelegate(list), list_(list) {}
  QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
  void setEditorData(QWidget* editor, const QModelIndex& index) const override;
  void setModelData(QWidget* editor, QAbstractItemModel* model, const QModelIndex& index) const override;

 private:
  ListWidget* list_;
};

// Two arrows next to an edit, which raise or lower its number.
class SpinWidget : public QWidget {
 public:
  SpinWidget(QWidget* parent, QLineEdit* edit);
  void Step(int delta);  // changes the number as a click on an arrow does
  int Position() const;
  void Place(int position);  // writes a number within the range into the edit, without calling `changed`

  int lowest = 0, highest = 100;
  std::function<void()> changed;

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  QLineEdit* edit_;
  QToolButton up_, down_;
};
