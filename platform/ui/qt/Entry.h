#pragma once
// The text into which the user types, in a field or in a list that takes typed values.
#include <QLineEdit>
#include <QPointer>

// Returns the line of a field or a list into which the user types. Null if there is none.
QLineEdit* FindLine(QWidget* control);

// Gives a control the focus and marks its text, as the Tab key does, so that the user replaces the text by typing.
void GiveFocus(QWidget& control);

// Exists while the program writes into a field or a list. If the whole text was marked before, so is the new one: the
// user has come there by the Tab key, and typing must replace the text. This also holds for a field that was empty.
class MarkKeeper {
 public:
  explicit MarkKeeper(QWidget& control);
  ~MarkKeeper();

 private:
  QPointer<QLineEdit> marked_;
};
