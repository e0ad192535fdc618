#include "connection/app/hosting/BinderoMessages.h"

#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

std::string ComposeMessage(int text, const std::string& detail) {
  return detail.empty() ? LoadText(text) : LoadText(text) + "\n[" + detail + "]";
}

void ShowError(int text, const std::string& detail) {
  TellUser(ComposeMessage(text, detail), Severity::Error, LoadText(BinderoMessage::ErrorCaption));
}

void ShowWarning(int text, const std::string& detail) {
  TellUser(ComposeMessage(text, detail), Severity::Warning, LoadText(BinderoMessage::WarningCaption));
}
