#include "platform/ui/qt/Entry.h"

#include <QComboBox>

QLineEdit* FindLine(QWidget* control) {
  const auto* combo = dynamic_cast<const QComboBox*>(control);
  return combo ? combo->lineEdit() : dynamic_cast<QLineEdit*>(control);
}

void GiveFocus(QWidget& control) {
  // While a message box closes, our window isn't active yet. The field that had the focus gets no event then, so its
  // text would stay marked.
  if (QLineEdit* former = FindLine(control.window()->focusWidget())) former->deselect();
  control.setFocus(Qt::OtherFocusReason);
  if (QLineEdit* line = FindLine(&control)) line->selectAll();
}

MarkKeeper::MarkKeeper(QWidget& control) {
  QLineEdit* line = FindLine(&control);
  if (!line) return;
  const bool isMarked =
      line->text().isEmpty() ? control.window()->focusWidget() == &control : line->selectedText() == line->text();
  if (isMarked) marked_ = line;
}

MarkKeeper::~MarkKeeper() {
  if (marked_) marked_->selectAll();
}
