#pragma once

class CFrameWnd;

// To be called after a change that may enable, check or rename commands. Menus and toolbars follow when the program
// waits again. No call is needed after user input, posted actions and updates of views.
void CommandsChanged();
void UpdateCommandsNow();

// Start and end the updates of the menus and toolbars of a frame.
void WatchCommands(CFrameWnd& frame);
void ForgetCommands(CFrameWnd& frame);
