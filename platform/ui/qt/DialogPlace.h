#pragma once
// Functions for the position and size of dialogs.
#include "platform/ui/qt/Toolkit.h"

class QDialog;

// Returns the window in front of which a dialog without a parent opens. This is the active window. If none is
// active, as directly after another dialog has closed, it is the last open dialog, or else the program's main
// window. Null if none of these is visible.
QWidget* FindDialogOwner();

// Call this before a dialog or a message box opens in front of `owner`. If the user has minimised this window, waits
// until it is restored: a message would stand alone on the desktop, and some desktops would restore the window for it.
// If the user works in another window of the program, or a QuestionAtOnce exists, restores the window instead.
void WaitUntilRestored(QWidget* owner);
void Restore(QWidget& window);  // shows a minimised window again, at its former size

// Shows a dialog until the user closes it, and returns its result. After that, the window behind it is active.
int RunDialog(QDialog& dialog);
// Call this after a window in front of `owner` has closed. Without a window manager, no window of the program would get
// the keys that the user types.
void ActivateOwner(QWidget* owner);

// While this object exists, questions restore the window instead of waiting. For questions that the user causes while
// the window is minimised: when he closes it in the task bar, or logs out.
class QuestionAtOnce {
 public:
  QuestionAtOnce();
  ~QuestionAtOnce();
  QuestionAtOnce(const QuestionAtOnce&) = delete;
  QuestionAtOnce& operator=(const QuestionAtOnce&) = delete;
};

// Sets the size of a dialog. If it is larger than the screen, it gets scroll bars, but its buttons stay visible.
void FitScreen(QWidget* dialog);
