#pragma once
// Functions for the position and size of dialogs.
#include "platform/ui/qt/Toolkit.h"

// Returns the window in front of which a dialog without a parent opens. This is the active window. If none is
// active, as directly after another dialog has closed, it is the last open dialog, or else the program's main
// window. Null if none of these is visible.
QWidget* FindDialogOwner();

// Sets the size of a dialog. If it is larger than the screen, it gets scroll bars, but its buttons stay visible.
void FitScreen(QWidget* dialog);
