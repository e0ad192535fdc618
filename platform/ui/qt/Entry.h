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
class FieldWriter {
 public:
  explicit FieldWriter(QWidget& control);
  ~FieldWriter();

 private:
  QPointer<QLineEdit> line_;
  QString former_;
  bool isMarked_ = false;
};

// Keeps the present text of a field as the one to which the Escape key returns.
void KeepText(QLineEdit& line);
// True if the Escape key is pressed in a field of a main window in which the user has typed. In a dialog, this key
// closes the window.
bool IsEscapeFromTyping(QObject* receiver, const QKeyEvent& press);
// Shows the kept text again, as if the user had typed it, and marks it.
void DropTyped(QWidget& control);
