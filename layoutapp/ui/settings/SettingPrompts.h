#pragma once

class CWnd;

// While a control of a settings page has the focus, the main window says at its foot what it is for.
void ShowSettingPrompts(CWnd& page, int form);
