#pragma once

class CFrameWnd;

// Call this after a change that may enable, check or rename commands. Menus and toolbars are updated when the program
// waits for the user again. User input, posted actions and updates of views need no call.
void CommandsChanged();
void UpdateCommandsNow();

// Start and end the updates of the menus and toolbars of a frame.
void WatchCommands(CFrameWnd& frame);
void ForgetCommands(CFrameWnd& frame);
