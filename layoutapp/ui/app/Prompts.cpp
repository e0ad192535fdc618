#include "layoutapp/ui/app/Prompts.h"

#include "common/text/Spelling.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/StringTable.h"

void AddPrompt(CWnd& form, const Prompt& prompt) {
  form.Listen(prompt.control, Notify::FocusGained,
              [text = prompt.text] { WLApp::Get().GetMainFrame().SetMessageText(SpellForCountry(LoadText(text))); });
}

void AddPrompts(CWnd& form, std::span<const Prompt> prompts) {
  for (const Prompt& prompt : prompts)
    if (form.GetDlgItem(prompt.control)) AddPrompt(form, prompt);  // the form of another country may lack the control
}
