#pragma once

class CFrameWnd;

// Something happened after which commands may be enabled, checked or named differently. Bars follow as soon as the
// program waits again; user input, posted actions and updates of views say so by themselves.
void CommandsChanged();
void UpdateCommandsNow();

// Frames whose bars are kept up to date.
void WatchCommands(CFrameWnd& frame);
void ForgetCommands(CFrameWnd& frame);
