#include "platform/ui/qt/Toolkit.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QFileInfo>
#include <QGroupBox>
#include <QIconEngine>
#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QPlainTextEdit>
#include <QSvgRenderer>
#include <QTextEdit>

#include "platform/core/AskUser.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/ui/qt/Entry.h"
#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/Style.h"

namespace {

// A drawing of the icon set with one colour. It is painted in the palette's text colour, at any size.
class SymbolEngine : public QIconEngine {
 public:
  explicit SymbolEngine(QString path) : path_(std::move(path)) {}

  void paint(QPainter* painter, const QRect& area, QIcon::Mode mode, QIcon::State state) override {
    const qreal scale = painter->device()->devicePixelRatio();
    QPixmap drawn = pixmap(area.size() * scale, mode, state);
    drawn.setDevicePixelRatio(scale);
    painter->drawPixmap(area, drawn);
  }
  QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State) override {
    QPixmap drawn(size);
    drawn.fill(Qt::transparent);
    QPainter painter(&drawn);
    QSvgRenderer(path_).render(&painter, QRectF(QPointF(), QSizeF(size)));
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    const QPalette palette = QApplication::palette();
    painter.fillRect(drawn.rect(), mode == QIcon::Disabled   ? palette.color(QPalette::Disabled, QPalette::ButtonText)
                                   : mode == QIcon::Selected ? palette.color(QPalette::HighlightedText)
                                                             : IconColor());
    return drawn;
  }
  QIconEngine* clone() const override { return new SymbolEngine(path_); }

 private:
  QString path_;
};

// True for Ctrl+D, Ctrl+E, Ctrl+K and Ctrl+U. On X11, an edit would use these keys to delete its text or to move in
// it, but our menus have commands for them.
bool IsTerminalEditingKey(QEvent& event) {
  if (event.type() != QEvent::ShortcutOverride) return false;
  const auto& press = static_cast<QKeyEvent&>(event);
  return press.modifiers() == Qt::ControlModifier &&
         (press.key() == Qt::Key_D || press.key() == Qt::Key_E || press.key() == Qt::Key_K || press.key() == Qt::Key_U);
}

// True if the user presses the key for Undo or Redo in an edit without unfinished typing. The menu's
// command then undoes the last finished entry.
bool IsUndoOfEntered(QObject* receiver, QEvent& event) {
  if (event.type() != QEvent::ShortcutOverride) return false;
  auto& press = static_cast<QKeyEvent&>(event);
  const QLineEdit* edit = FindLine(dynamic_cast<QWidget*>(receiver));
  return edit && !edit->isModified() && (press.matches(QKeySequence::Undo) || press.matches(QKeySequence::Redo));
}

// True if a key is meant for a control of a form, although a command has the same key. The Delete key in a combo box, a
// check box or a button must not delete what is selected in a drawing.
bool IsKeyOfForm(QObject* receiver, QEvent& event) {
  if (event.type() != QEvent::ShortcutOverride) return false;
  auto& press = static_cast<QKeyEvent&>(event);
  const bool ofForm = dynamic_cast<const QComboBox*>(receiver) || dynamic_cast<const QAbstractButton*>(receiver);
  return (ofForm && press.matches(QKeySequence::Delete)) || IsEscapeFromTyping(receiver, press);
}

// Exceptions don't leave an event: the user is told, and the program continues with its documents open.
class GuardedApplication : public QApplication {
 public:
  using QApplication::QApplication;
  bool notify(QObject* receiver, QEvent* event) override {
    if (IsTerminalEditingKey(*event) || IsUndoOfEntered(receiver, *event)) return event->ignore(), false;
    if (IsKeyOfForm(receiver, *event)) return event->accept(), true;
    bool handled = true;
    TellFailures([&] {
      if (FocusWatch::MayReach(*receiver, *event))
        handled = QApplication::notify(receiver, event);
      else
        event->accept();
    });
    return handled;
  }
};

bool IsLink(const QLabel& label) {
  return label.property("address").isValid();
}

}  // namespace

QApplication& Toolkit() {
  if (qApp) return *qApp;
  static int count = 1;
  static std::string name(GetFileName(ProgramPath()));  // the desktop uses it to find the windows' menu entry
  static char* arguments[] = {name.data(), nullptr};
  // Never deleted: static windows may still be destroyed after main.
  static auto* application = new GuardedApplication(count, arguments);
  QGuiApplication::setDesktopFileName(Q(name));
  ApplyStyle(*application);
  return *application;
}

QIcon FindIcon(std::string_view name) {
  if (name.empty()) return {};
  if (name.starts_with('/')) return QIcon(Q(name));
  if (name.find('/') != name.npos) return QIcon(Q(FindResource(name)));  // a path such as "membrix/icons/run.svg"
  // The icon set's signs for saving are arrows, which look like "download".
  if (name == "document-save") name = "media-floppy";
  if (name == "document-save-as") name = "document-edit";
  for (const char* folder :
       {"actions", "status", "places", "devices", "apps", "mimetypes", "categories", "emblems", "legacy", "ui"}) {
    const QString path = QString("/usr/share/icons/Adwaita/scalable/%1/%2-symbolic.svg").arg(folder, Q(name));
    if (QFileInfo::exists(path)) return QIcon(new SymbolEngine(path));
  }
  return {};
}

int LineUnit(const QWidget* widget, double lines) {
  return qRound(widget->fontMetrics().height() * lines);
}
int CharacterUnit(const QWidget* widget, double characters) {
  return qRound(widget->fontMetrics().horizontalAdvance('0') * characters);
}

CWnd* WindowOf(const QWidget* widget) {
  return widget ? static_cast<CWnd*>(widget->property("window").value<void*>()) : nullptr;
}
void SetWindowOf(QWidget* widget, CWnd* window) {
  widget->setProperty("window", QVariant::fromValue<void*>(window));
}

std::string TextOf(const QWidget* widget) {
  if (auto* label = dynamic_cast<const QLabel*>(widget))
    return S(IsLink(*label) ? label->property("caption").toString() : label->text());
  if (auto* edit = dynamic_cast<const QLineEdit*>(widget)) return S(edit->text());
  if (auto* edit = dynamic_cast<const QPlainTextEdit*>(widget)) return S(edit->toPlainText());
  if (auto* edit = dynamic_cast<const QTextEdit*>(widget)) return S(edit->toPlainText());
  if (auto* combo = dynamic_cast<const QComboBox*>(widget)) return S(combo->currentText());
  if (auto* button = dynamic_cast<const QAbstractButton*>(widget)) return S(button->text());
  if (auto* group = dynamic_cast<const QGroupBox*>(widget)) return S(group->title());
  return S(widget->windowTitle().replace("[*]", widget->isWindowModified() ? "*" : ""));
}

void SetTextOf(QWidget* widget, const QString& text) {
  if (auto* label = dynamic_cast<QLabel*>(widget)) {
    label->setProperty("caption", text);
    label->setText(IsLink(*label) ? QString("<a href=\"#\">%1</a>").arg(text.toHtmlEscaped()) : text);
  } else if (auto* edit = dynamic_cast<QLineEdit*>(widget)) {
    const FieldWriter writer(*edit);
    if (edit->text() != text) edit->setText(text);
    edit->setModified(false);
  } else if (auto* edit = dynamic_cast<QPlainTextEdit*>(widget)) {
    if (edit->toPlainText() != text) edit->setPlainText(text);
  } else if (auto* edit = dynamic_cast<QTextEdit*>(widget)) {
    edit->setPlainText(text);
  } else if (auto* combo = dynamic_cast<QComboBox*>(widget)) {
    const QSignalBlocker quiet(combo);
    const FieldWriter writer(*combo);
    const int entry = combo->findText(text, Qt::MatchFixedString);
    if (entry >= 0 || !combo->isEditable()) combo->setCurrentIndex(entry);
    if (combo->isEditable()) combo->setEditText(text);
  } else if (auto* button = dynamic_cast<QAbstractButton*>(widget)) {
    button->setText(text);
  } else if (auto* group = dynamic_cast<QGroupBox*>(widget)) {
    group->setTitle(text);
  } else {
    widget->setWindowTitle(text);
  }
}
