#include "platform/ui/forms/HelpPages.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollBar>
#include <QShortcut>
#include <QTextBlock>
#include <QTextTable>

#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

// Adds lines and space to Markdown tables, which come without any.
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

// Returns the anchor of a heading: "#wind-loads" links to "Wind loads".
QString NameAnchor(const QString& heading) {
  static const QRegularExpression dropped("[^\\w\\- ]");
  return heading.toLower().remove(dropped).replace(' ', '-');
}

// Adds space above headings, and lets lines of code wrap, so that there is no scroll bar for them.
void SpaceParagraphs(QTextBrowser& window) {
  for (QTextBlock block = window.document()->begin(); block.isValid(); block = block.next()) {
    QTextBlockFormat format = block.blockFormat();
    const bool heading = format.headingLevel() > 0;
    if (heading && block.previous().isValid()) format.setTopMargin(LineUnit(&window, 0.8));
    format.setNonBreakableLines(false);
    QTextCursor cursor(block);
    cursor.setBlockFormat(format);
    if (!heading) continue;
    QTextCharFormat anchor;
    anchor.setAnchor(true);
    anchor.setAnchorNames({NameAnchor(block.text())});
    cursor.movePosition(QTextCursor::EndOfBlock, QTextCursor::KeepAnchor);
    cursor.mergeCharFormat(anchor);
  }
}

// True if the text has all words. Symbols such as R must be separate words; a sign such as # may touch others.
// "holddown" also finds hold-downs, and "storey" a story.
bool HasAll(const QString& text, const QStringList& words) {
  constexpr int longestSymbol = 2;
  const auto simplify = [](QString written) { return written.toLower().remove('-').replace("storey", "story"); };
  const QString simple = simplify(text);
  return std::all_of(words.begin(), words.end(), [&](const QString& word) {
    const auto getEnd = [&](QChar last) {
      return word.size() <= longestSymbol && last.isLetterOrNumber() ? "\\b" : "";
    };
    return simple.contains(
        QRegularExpression(getEnd(word.front()) + QRegularExpression::escape(simplify(word)) + getEnd(word.back())));
  });
}

QTextBlock FindBlock(QTextBlock block, const QStringList& words) {
  while (block.isValid() && !HasAll(block.text(), words)) block = block.next();
  return block;
}

QByteArray Spell(const QByteArray& page) {
  return HelpPages::spell ? QByteArray::fromStdString(HelpPages::spell(page.toStdString())) : page;
}

}  // namespace

HelpPages::HelpPages() : line_(new QLineEdit(this)) {
  setWindowTitle("Help");
  setOpenExternalLinks(true);
  setFrameShape(QFrame::NoFrame);
  QPalette colours = palette();  // found text stays marked while the focus is in the search line
  colours.setColor(QPalette::Inactive, QPalette::Highlight, colours.color(QPalette::Active, QPalette::Highlight));
  colours.setColor(QPalette::Inactive, QPalette::HighlightedText,
                   colours.color(QPalette::Active, QPalette::HighlightedText));
  setPalette(colours);
  document()->setDocumentMargin(LineUnit(this, 1));
  document()->setIndentWidth(LineUnit(this, 1.5));
  line_->setPlaceholderText("Find in all pages (Ctrl+F)");
  line_->setClearButtonEnabled(true);
  setViewportMargins(0, line_->sizeHint().height(), 0, 0);
  connect(new QShortcut(QKeySequence(Qt::Key_Escape), this), &QShortcut::activated, this, &QWidget::close);
  connect(new QShortcut(QKeySequence::Find, this), &QShortcut::activated, line_, [this] {
    line_->setFocus();
    line_->selectAll();
  });
  connect(line_, &QLineEdit::returnPressed, this, [this] {
    const bool found = Find(line_->text());
    line_->setStyleSheet(found ? "" : "color: #b00000");
    line_->setToolTip(found ? "" : "No page contains all of these words.");
  });
  connect(line_, &QLineEdit::textEdited, line_, [this] { line_->setStyleSheet(""); });
  connect(this, &QTextBrowser::sourceChanged, this, &HelpPages::PreparePage);
  const QSize room = screen()->availableSize() - QSize(0, LineUnit(this, 2));  // leaves room for the title bar
  resize(QSize(LineUnit(this, 42), LineUnit(this, 42)).boundedTo(room));
}

void HelpPages::SetFolders(const QStringList& folders, const QString& firstPage) {
  folders_ = folders;
  firstPage_ = firstPage;
}

bool HelpPages::Find(const QString& text) {
  const QStringList words = text.split(QRegularExpression("\\s+"), Qt::SkipEmptyParts);
  if (words.isEmpty()) return false;
  const auto show = [&](const QTextBlock& block) {
    QTextCursor cursor(block);
    cursor.movePosition(QTextCursor::EndOfBlock, QTextCursor::KeepAnchor);
    setTextCursor(cursor);
    verticalScrollBar()->setValue(verticalScrollBar()->value() + cursorRect().top() - viewport()->height() / 3);
  };
  // Pressing Enter again continues after the marked text.
  const QTextCursor marked = textCursor();
  const QTextBlock from =
      marked.hasSelection() ? document()->findBlock(marked.selectionEnd()).next() : document()->begin();
  if (const QTextBlock block = FindBlock(from, words); block.isValid()) return show(block), true;

  const QStringList pages = ListPages();
  const qsizetype current = pages.indexOf(QFileInfo(source().toLocalFile()).canonicalFilePath());
  for (qsizetype i = 1; i <= pages.size(); ++i) {
    const QString& path = pages[(current + i) % pages.size()];
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) continue;
    QTextDocument page;
    page.setMarkdown(QString::fromUtf8(Spell(file.readAll())));
    if (!FindBlock(page.begin(), words).isValid()) continue;
    setSource(QUrl::fromLocalFile(path));
    show(FindBlock(document()->begin(), words));
    return true;
  }
  return false;
}

QVariant HelpPages::loadResource(int type, const QUrl& name) {
  const QVariant resource = QTextBrowser::loadResource(type, name);
  return type == QTextDocument::MarkdownResource ? QVariant(Spell(resource.toByteArray())) : resource;
}

QStringList HelpPages::ListPages() const {
  QStringList pages;
  for (const QString& folder : folders_)
    for (const QFileInfo& file : QDir(folder).entryInfoList({"*.md"}, QDir::Files, QDir::Name)) {
      const QString path = file.canonicalFilePath();
      if (file.completeBaseName() == firstPage_)
        pages.prepend(path);
      else
        pages.append(path);
    }
  return pages;
}

void HelpPages::PreparePage(const QUrl& url) {
  RuleTables(*this);
  SpaceParagraphs(*this);
  if (url.hasFragment()) scrollToAnchor(url.fragment());  // source() is still the address of the page before
}

void HelpPages::resizeEvent(QResizeEvent* event) {
  QTextBrowser::resizeEvent(event);
  line_->setGeometry(0, 0, width(), line_->sizeHint().height());
}
