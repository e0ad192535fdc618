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

namespace {

// A panel next to the documents. After its last control, Qt would go to the document window that was created next, and
// bring it to the front. Here Tab leads back to the current document.
class PanelBesideDocuments : public QWidget {
 public:
  PanelBesideDocuments(const CMDIFrameWnd& frame, QWidget* parent) : QWidget(parent), frame_(frame) {}

 protected:
  bool focusNextPrevChild(bool next) override {
    const CMDIChildWnd* document = frame_.MDIGetActive();
    CView* view = document ? document->GetActiveView() : nullptr;
    if (!view || HasFurtherControl(next)) return QWidget::focusNextPrevChild(next);
    view->SetFocus();
    return true;
  }

 private:
  bool HasFurtherControl(bool next) const {
    const QWidget* const from = focusWidget();
    if (!from) return false;
    const auto follow = [next](const QWidget* at) {
      return next ? at->nextInFocusChain() : at->previousInFocusChain();
    };
    const QWidget* at = follow(from);
    while (at != from && !(at->isVisible() && at->isEnabled() && (at->focusPolicy() & Qt::TabFocus) &&
                           !at->focusProxy() && !from->isAncestorOf(at)))
      at = follow(at);
    return at != from && isAncestorOf(at);
  }

  const CMDIFrameWnd& frame_;
};

}  // namespace

CDialogBar& CFrameWnd::AddDialogBar(std::unique_ptr<CDialogBar> bar, DockSide side) {
  const auto* mdi = dynamic_cast<CMDIFrameWnd*>(this);
  // In a document's frame, the Tab key doesn't leave the frame.
  if (parts_->bars.empty() && mdi)
    QObject::connect(new QShortcut(QKeySequence(Qt::Key_F8), parts_->window), &QShortcut::activated, parts_->window,
                     [this] { GoToFirstControl(parts_->bars); });
  CDialogBar& added = *bar;
  added.SetParent(this);
  auto* panel = mdi ? new PanelBesideDocuments(*mdi, parts_->window) : new QWidget(parts_->window);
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
    // If its form has the option `wide`, the bar gets a row of its own.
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
