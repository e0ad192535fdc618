#include "platform/ui/qt/Entry.h"

#include <QComboBox>
#include <QKeyEvent>

#include "platform/ui/qt/Toolkit.h"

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

static constexpr char KeptText[] = "keptText";

FieldWriter::FieldWriter(QWidget& control) : line_(FindLine(&control)) {
  if (!line_) return;
  former_ = line_->text();
  isMarked_ = former_.isEmpty() ? control.window()->focusWidget() == &control : line_->selectedText() == former_;
}

FieldWriter::~FieldWriter() {
  if (!line_) return;
  if (isMarked_) line_->selectAll();
  if (line_->text() != former_) KeepText(*line_);  // some forms repeat the text after each key
}

void KeepText(QLineEdit& line) {
  line.setProperty(KeptText, line.text());
}

bool IsEscapeFromTyping(QObject* receiver, const QKeyEvent& press) {
  if (press.key() != Qt::Key_Escape || press.modifiers() != Qt::NoModifier) return false;
  auto* control = dynamic_cast<QWidget*>(receiver);
  const QLineEdit* line = FindLine(control);
  return line && WindowOf(control) && control->window()->windowType() == Qt::Window &&
         line->text() != line->property(KeptText).toString();
}

void DropTyped(QWidget& control) {
  const QPointer<QLineEdit> line = FindLine(&control);
  line->selectAll();
  line->insert(line->property(KeptText).toString());
  if (!line) return;
  line->setModified(false);
  line->selectAll();
}
