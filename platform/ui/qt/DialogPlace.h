#pragma once
// Where a dialog stands, and how much of the screen it takes.
#include "platform/ui/qt/Toolkit.h"

// The window that a dialog without a parent stands over. When another dialog has just closed, no window is active for a
// moment: then it is the dialog below that, or the program's window. Null if none is open.
QWidget* FindDialogOwner();

// Gives a dialog its size. What is larger than the screen is scrolled; its buttons stay in sight.
void FitScreen(QWidget* dialog);
