#include "platform/ui/driver/Reachable.h"

#include <QAbstractScrollArea>
#include <QComboBox>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>

#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/qt/Toolkit.h"

bool IsInput(const QWidget* widget) {
  for (const char* kind : {"QAbstractButton", "QComboBox", "QLineEdit", "QAbstractItemView", "QTabBar", "QTextEdit",
                           "QPlainTextEdit", "QSplitterHandle"})
    if (widget->inherits(kind)) return !qobject_cast<QComboBox*>(widget->parentWidget());
  return false;
}

bool IsDrawing(const QWidget* widget) {
  const QWidget* parent = widget->parentWidget();
  const auto* scroll = parent ? qobject_cast<const QAbstractScrollArea*>(parent) : nullptr;
  const bool ours = WindowOf(widget) || (scroll && scroll->viewport() == widget && WindowOf(scroll));
  return ours && !widget->layout() && widget->metaObject() == &QWidget::staticMetaObject && widget->height() > 60;
}

bool IsReachable(const QWidget* widget, const QWidget* window) {
  if (!widget->isVisible() || !widget->isEnabled() || widget->window() != window) return false;
  if (widget->width() < 1 || widget->height() < 1) return false;
  for (; widget; widget = widget->parentWidget())
    if (auto* frame = qobject_cast<const QMdiSubWindow*>(widget); frame && frame->mdiArea())
      return frame->mdiArea()->viewMode() != QMdiArea::TabbedView || frame == frame->mdiArea()->currentSubWindow();
  return true;
}

void CollectCommands(const QList<QAction*>& entries, std::vector<QAction*>& commands) {
  for (QAction* entry : entries) {
    const int id = entry->data().toInt();
    if (!entry->isVisible() || !entry->isEnabled() || entry->isSeparator()) continue;
    if (QMenu* menu = entry->menu()) {
      emit menu->aboutToShow();
      CollectCommands(menu->actions(), commands);
    } else if (id != ID_APP_EXIT && id != ID_FILE_PRINT_DIRECT) {
      commands.push_back(entry);
    }
  }
}

std::string Name(const QWidget* widget) {
  const CWnd* control = WindowOf(widget);
  return Format("%s %d '%.30s'", widget->metaObject()->className(), control ? control->GetDlgCtrlID() : 0,
                TextOf(widget));
}
