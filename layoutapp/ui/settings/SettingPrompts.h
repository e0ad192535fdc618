#pragma once

class CWnd;

// Explains a control of a settings page in the status bar of the main window while it has the focus.
void ShowSettingPrompts(CWnd& page, int form);
