#include "platform/ui/Help.h"

#include <QScreen>
#include <QShortcut>
#include <QTextBlock>
#include <QTextBrowser>
#include <QTextTable>
#include <QWhatsThis>

#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

std::string helpFolder, firstTopic;

// Markdown's tables come without any room around their texts.
void RuleTables(QTextBrowser& window) {
  for (QTextFrame* frame : window.document()->rootFrame()->childFrames()) {
    auto* table = qobject_cast<QTextTable*>(frame);
    if (!table) continue;
    QTextTableFormat format = table->format();
    format.setBorderCollapse(true);
    format.setBorder(1);
    format.setBorderStyle(QTextFrameFormat::BorderStyle_Solid);
    format.setCellSpacing(0);
    format.setBorderBrush(window.palette().mid());
    format.setCellPadding(LineUnit(&window, 0.25));
    format.setTopMargin(LineUnit(&window, 0.5));
    format.setBottomMargin(LineUnit(&window, 0.5));
    table->setFormat(format);
  }
}

// Lines of code would push a scroll bar in, and headings cling to what stands above them.
void SpaceParagraphs(QTextBrowser& window) {
  for (QTextBlock block = window.document()->begin().next(); block.isValid(); block = block.next()) {
    QTextBlockFormat format = block.blockFormat();
    if (format.headingLevel() > 0) format.setTopMargin(LineUnit(&window, 0.8));
    format.setNonBreakableLines(false);
    QTextCursor(block).setBlockFormat(format);
  }
}

QTextBrowser& HelpWindow() {
  static QPointer<QTextBrowser> window;
  if (!window) {
    Toolkit();
    window = new QTextBrowser;
    window->setWindowTitle("Help");
    window->setOpenExternalLinks(true);
    window->setFrameShape(QFrame::NoFrame);
    window->document()->setDocumentMargin(LineUnit(window, 1));
    QObject::connect(new QShortcut(QKeySequence(Qt::Key_Escape), window), &QShortcut::activated, window,
                     &QWidget::close);
    window->document()->setIndentWidth(LineUnit(window, 1.5));
    QObject::connect(window, &QTextBrowser::sourceChanged, window, [] {
      RuleTables(*window);
      SpaceParagraphs(*window);
    });
    const QSize room = window->screen()->availableSize() - QSize(0, LineUnit(window, 2));  // below the title bar
    window->resize(QSize(LineUnit(window, 42), LineUnit(window, 42)).boundedTo(room));
  }
  return *window;
}

}  // namespace

void SetHelpFolder(const std::string& folder, const std::string& firstPage) {
  helpFolder = folder;
  firstTopic = firstPage;
}

bool ShowFirstHelpPage() {
  return !helpFolder.empty() && ShowHelp(firstTopic);
}

bool ShowHelpOnFocus() {
  return HelpKey::Pressed();
}

bool ShowHelp(std::string_view topic) {
  for (const char* extension : {"", ".htm", ".md"}) {
    const std::string path = JoinPath(helpFolder, std::string(topic) + extension);
    if (helpFolder.empty() || topic.empty() || !FileExists(path)) continue;
    QTextBrowser& window = HelpWindow();
    // A dialog would lock any window but its own.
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
