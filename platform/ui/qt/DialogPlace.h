#pragma once
// Position and size of dialogs.
#include "platform/ui/qt/Toolkit.h"

// Returns the window behind a dialog that has no parent. Directly after another dialog has closed, no window is active:
// then this is the dialog below that, or the program's window. Null if none is open.
QWidget* FindDialogOwner();

// Sets the size of a dialog. If it is larger than the screen, it gets scroll bars, but its buttons stay visible.
void FitScreen(QWidget* dialog);
