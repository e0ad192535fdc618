#pragma once
// Texts in the status bar of the main window while a control has the focus.
#include <span>

class CWnd;

struct Prompt {
  int control, text;  // number of the control, and of the text about it
};
void AddPrompt(CWnd& form, const Prompt& prompt);
void AddPrompts(CWnd& form, std::span<const Prompt> prompts);
