#include "platform/ui/Progress.h"

#include <QApplication>
#include <algorithm>

#include "platform/core/AskUser.h"
#include "platform/ui/Controls.h"
#include "platform/ui/forms/OwnForms.h"
#include "platform/ui/qt/DialogPlace.h"
#include "platform/ui/qt/Posted.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

// Time between two updates of the progress bar, short enough to look smooth.
constexpr auto pumpInterval = std::chrono::milliseconds(30);

// Shows the window, or if its owner is minimised, only blocks the other windows until the owner is restored.
void ShowWithOwner(QWidget& window) {
  const bool isHidden = window.parentWidget() && window.parentWidget()->isMinimized();
  if (window.isVisible() && (isHidden || !window.testAttribute(Qt::WA_DontShowOnScreen))) return;
  window.hide();
  window.setAttribute(Qt::WA_DontShowOnScreen, isHidden);
  window.show();
}

}  // namespace

CProgressDialog::CProgressDialog(std::string caption, CWnd* parent)
    : CProgressDialog(Layout{0, 3, 4, IDCANCEL}, parent) {
  caption_ = std::move(caption);
}
CProgressDialog::CProgressDialog(const Layout& layout, CWnd* parent) : CDialog(layout.form, parent), layout_(layout) {
  OnCommand(layout.cancel, [this] { OnCancel(); });
}

void CProgressDialog::CreateContent(QWidget* widget) {
  if (layout_.form) return CDialog::CreateContent(widget);
  BuildForm(OwnForms(), OwnForm::Progress, widget);
  SetWindowText(caption_);
}

void CProgressDialog::Open(int total, std::string_view text) {
  total_ = std::max(total, 1);
  position_ = 0;
  cancelled_ = false;
  if (IsHiddenRun()) return;
  if (!std::exchange(open_, true)) {
    HoldPostedActions();
    Create();
  }
  GetWidget()->setWindowModality(Qt::ApplicationModal);
  if (auto* bar = GetDlgItem<CProgressCtrl>(layout_.bar)) bar->SetRange(0, total_);
  if (!text.empty()) SetDlgItemText(layout_.text, text);
  Pump();
}

void CProgressDialog::SetText(std::string_view text) {
  SetDlgItemText(layout_.text, text);
  if (open_) Pump();
}

bool CProgressDialog::SetPosition(int position) {
  position_ = std::clamp(position, 0, total_);
  if (open_ && std::chrono::steady_clock::now() - lastPump_ >= pumpInterval) Pump();
  return !cancelled_;
}

void CProgressDialog::Pump() {
  ShowWithOwner(*GetWidget());
  if (auto* bar = GetDlgItem<CProgressCtrl>(layout_.bar)) bar->SetPos(position_);
  QApplication::processEvents();
  lastPump_ = std::chrono::steady_clock::now();
}

void CProgressDialog::Close() {
  if (!std::exchange(open_, false)) return;
  const bool wasActive = QApplication::activeWindow();  // otherwise the user works in another program
  std::unique_ptr<QWidget> window(GetWidget());
  QWidget* owner = window->parentWidget();
  Detach();
  // After a short run, the desktop may only now report that this window is active. If the window still existed, the
  // program would believe that, and ignore the keys that the user types in its other windows.
  window.reset();
  // On some desktops, a minimised window would come back when the results are shown.
  WaitUntilRestored(owner);
  if (wasActive) ActivateOwner(owner);
  ReleasePostedActions();
}
