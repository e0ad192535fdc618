#pragma once
#include <QEvent>
#include <QPointer>
#include <QTreeWidget>
#include <functional>

// Reports a new selection after the click or key that caused it has been handled: the callback may replace the rows,
// which the toolkit uses until then.
class SelectingTree : public QTreeWidget {
 public:
  explicit SelectingTree(QWidget* parent) : QTreeWidget(parent) {
    connect(this, &QTreeWidget::itemSelectionChanged, this, [this] {
      hasSelected_ = true;
      if (events_ == 0) TellNow();
    });
  }

  std::function<void()> selected;

 protected:
  bool event(QEvent* event) override {
    return TellAfter(event->type() == QEvent::KeyPress, [&] { return QTreeWidget::event(event); });
  }
  // A click below the rows keeps the selected row: the form still shows its values.
  QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex& row, const QEvent* event) const override {
    const bool keeps = selectionMode() == SingleSelection && !row.isValid() && event;
    return keeps ? QItemSelectionModel::NoUpdate : QTreeWidget::selectionCommand(row, event);
  }
  bool viewportEvent(QEvent* event) override {
    const QEvent::Type type = event->type();
    const bool mouse =
        type == QEvent::MouseButtonPress || type == QEvent::MouseButtonRelease || type == QEvent::MouseMove;
    return TellAfter(mouse, [&] { return QTreeWidget::viewportEvent(event); });
  }

 private:
  template <class Work>
  bool TellAfter(bool changes, Work work) {
    if (!changes) return work();
    const QPointer<SelectingTree> self(this);  // the event may close its window
    ++events_;
    const bool done = work();
    if (self && --events_ == 0) TellNow();
    return done;
  }
  void TellNow() {
    if (std::exchange(hasSelected_, false) && selected) selected();
  }

  int events_ = 0;
  bool hasSelected_ = false;
};
