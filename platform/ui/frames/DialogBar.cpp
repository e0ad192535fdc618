#include <QDockWidget>
#include <QLayout>
#include <QShortcut>
#include <QToolBar>

#include "platform/ui/Controls.h"
#include "platform/ui/Form.h"
#include "platform/ui/Frame.h"
#include "platform/ui/frames/FrameParts.h"

static void GoToFirstControl(const std::vector<std::unique_ptr<CDialogBar>>& bars) {
  for (const auto& bar : bars)
    for (QWidget* control : bar->GetWidget()->findChildren<QWidget*>())
      if (control->isVisible() && control->isEnabled() && (control->focusPolicy() & Qt::TabFocus))
        return control->setFocus(Qt::ShortcutFocusReason);
}

CDialogBar& CFrameWnd::AddDialogBar(std::unique_ptr<CDialogBar> bar, DockSide side) {
  // The Tab key stays within the frame of a document.
  if (parts_->bars.empty() && dynamic_cast<CMDIFrameWnd*>(this))
    QObject::connect(new QShortcut(QKeySequence(Qt::Key_F8), parts_->window), &QShortcut::activated, parts_->window,
                     [this] { GoToFirstControl(parts_->bars); });
  CDialogBar& added = *bar;
  added.SetParent(this);
  auto* panel = new QWidget(parts_->window);
  added.Attach(panel, true);
  added.BuildForm(added.formNumber_, panel);
  const int margin = LineUnit(panel, 0.4);
  panel->layout()->setContentsMargins(margin, margin, margin, margin);
  if (side == DockSide::Top || side == DockSide::Bottom) {
    auto* holder = new QToolBar(parts_->window);
    holder->setMovable(false);
    holder->addWidget(panel);
    added.SetOuterWidget(holder);
    const Qt::ToolBarArea area = side == DockSide::Top ? Qt::TopToolBarArea : Qt::BottomToolBarArea;
    // The option `wide` of its form gives it a row of its own.
    if (added.GetResources().FindForm(added.formNumber_)->Has("wide")) parts_->window->addToolBarBreak(area);
    parts_->window->addToolBar(area, holder);
  } else {
    auto* holder = new QDockWidget(Q(added.GetFormCaption()), parts_->window);
    holder->setFeatures(QDockWidget::NoDockWidgetFeatures);
    holder->setWidget(panel);
    added.SetOuterWidget(holder);
    parts_->window->addDockWidget(side == DockSide::Left ? Qt::LeftDockWidgetArea : Qt::RightDockWidgetArea, holder);
  }
  parts_->bars.push_back(std::move(bar));
  added.OnCreate();
  return added;
}

void CDialogBar::UpdateCommands() {
  if (!IsWindowVisible()) return;
  for (CWnd* control : GetControls()) {
    auto* button = dynamic_cast<CButton*>(control);
    const int id = control->GetDlgCtrlID();
    if (!button || Handles(id, Notify::Clicked)) continue;
    const CCmdUI ui = QueryCommand(id);
    button->EnableWindow(ui.enabled);
    button->ShowWindow(ui.visible);
    if (ui.checkable) button->SetCheck(ui.checked);
    if (!ui.text.empty()) button->SetWindowText(ui.text);
  }
}
