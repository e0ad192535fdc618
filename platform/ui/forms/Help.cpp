#include "platform/ui/Help.h"

#include <QPointer>
#include <QWhatsThis>
#include <utility>

#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/ui/forms/HelpPages.h"
#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

std::string helpFolder, firstTopic;
// The manual pages that all programs share, relative to the program's folder.
constexpr const char* ManualFolder = "../../common/manual";

HelpPages& HelpWindow() {
  static QPointer<HelpPages> window;
  if (!window) {
    Toolkit();
    window = new HelpPages;
  }
  return *window;
}

}  // namespace

void SetHelpFolder(const std::string& folder, const std::string& firstPage) {
  helpFolder = folder;
  firstTopic = firstPage;
}

void SetHelpSpelling(std::function<std::string(std::string)> spell) {
  HelpPages::spell = std::move(spell);
}

bool ShowFirstHelpPage() {
  return !helpFolder.empty() && ShowHelp(firstTopic);
}

void ShowBeforeYouSign() {
  ShowHelp(std::string(ManualFolder) + "/before-you-sign");
}

bool ShowHelpOnFocus() {
  return HelpKey::Pressed();
}

bool ShowHelp(std::string_view topic) {
  for (const char* extension : {"", ".htm", ".md"}) {
    const std::string path = JoinPath(helpFolder, std::string(topic) + extension);
    if (helpFolder.empty() || topic.empty() || !FileExists(path)) continue;
    HelpPages& window = HelpWindow();
    window.SetFolders({Q(JoinPath(helpFolder, ManualFolder)), Q(helpFolder)}, "before-you-sign");
    // An open dialog blocks all windows except its own.
    if (QWidget* dialog = QApplication::activeModalWidget(); dialog != window.parentWidget())
      window.setParent(dialog, Qt::Window);
    window.setSource(QUrl::fromLocalFile(Q(path)));
    window.show();
    window.raise();
    window.activateWindow();
    return true;
  }
  TellUser("There is no help on this subject.", Severity::Information);
  return false;
}

void ShowHelpPopup(std::string_view text, CPoint screenPoint) {
  Toolkit();
  QWhatsThis::showText(QPointF(screenPoint.x, screenPoint.y).toPoint(), Q(text).toHtmlEscaped());
}
