#include "platform/ui/Dialog.h"

#include <QCloseEvent>
#include <QDialog>
#include <QFontDatabase>
#include <QGridLayout>
#include <QKeyEvent>
#include <QScreen>
#include <QStyle>
#include <QVBoxLayout>

#include "platform/ui/CommandWatch.h"
#include "platform/ui/Frame.h"
#include "platform/ui/forms/FormBody.h"
#include "platform/ui/qt/DialogPlace.h"
#include "platform/ui/qt/Events.h"

// Lets the dialog decide what Enter, Escape and the close box do.
class DialogWidget : public QDialog {
 public:
  DialogWidget(CDialog& dialog, QWidget* parent) : QDialog(parent), dialog_(dialog) {
    setWindowFlag(Qt::WindowContextHelpButtonHint, false);
  }
  void reject() override { dialog_.OnCancel(); }
  void accept() override { dialog_.OnOK(); }
  void Close(int result) {
    // While the window closes, a combo box would still choose the entry whose text was typed last.
    if (QWidget* focus = focusWidget()) focus->blockSignals(true);
    QDialog::done(result);
  }

 protected:
  void keyPressEvent(QKeyEvent* event) override {
    if (event->key() != Qt::Key_F1 || !HelpKey::Pressed()) QDialog::keyPressEvent(event);
  }
  void closeEvent(QCloseEvent* event) override {
    event->ignore();
    dialog_.OnCancel();
  }

 private:
  CDialog& dialog_;
};

namespace {

// Returns the width for the title, the frame's icon and up to three buttons. Some window managers use bold titles.
int TitleBarWidth(const QWidget* widget) {
  QFont font = QFontDatabase::systemFont(QFontDatabase::TitleFont);
  font.setBold(true);
  const int button = std::max(widget->style()->pixelMetric(QStyle::PM_TitleBarHeight), LineUnit(widget, 1.5));
  const int width = QFontMetrics(font).horizontalAdvance(widget->windowTitle()) + 4 * button;
  return std::min(width, widget->screen()->availableSize().width());
}

// Widens the window if its title would be cut off.
void KeepTitleWhole(QWidget* widget) {
  auto* form = dynamic_cast<QGridLayout*>(widget->layout());
  if (!form) return;
  auto* room = new QSpacerItem(0, 0);
  form->addItem(room, form->rowCount(), 0, 1, form->columnCount());
  const auto widen = [=] {
    const QMargins margins = form->contentsMargins();
    const int width = TitleBarWidth(widget) - margins.left() - margins.right();
    room->changeSize(std::max(width, room->sizeHint().width()), 0);
    form->invalidate();
  };
  QObject::connect(widget, &QWidget::windowTitleChanged, widget, widen);
  widen();
}

}  // namespace

CDialog::CDialog(int form, CWnd* parent) : formNumber_(form) {
  SetParent(parent);
  OnCommand(IDOK, &CDialog::OnOK);
  OnCommand(IDCANCEL, &CDialog::OnCancel);
}

void CDialog::Build(QWidget* widget) {
  Attach(widget, true);
  CreateContent(widget);
  const int margin = LineUnit(widget, embedded_ ? 0.6 : 0.8);
  widget->layout()->setContentsMargins(margin, margin, margin, margin);
  if (!embedded_) {
    KeepTitleWhole(widget);
    // A larger window would have no advantage: it keeps the size that its texts need.
    if (!IsFormWide() && !IsFormTall()) widget->layout()->setSizeConstraint(QLayout::SetFixedSize);
  }
}

void CDialog::CreateContent(QWidget* widget) {
  BuildForm(formNumber_, widget);
  if (!embedded_) SetWindowText(GetFormCaption());
}

void CDialog::Begin() {
  const bool takesFocus = OnInitDialog();
  if (embedded_ || !GetWidget()) return;
  FitScreen(GetWidget());
  if (takesFocus) SetFocus();
}

int CDialog::DoModal() {
  QWidget* owner = GetParent() && GetParent()->GetWidget() ? GetParent()->GetWidget()->window() : FindDialogOwner();
  Toolkit();
  auto* widget = new DialogWidget(*this, owner);
  modal_ = true;
  result_ = 0;
  Build(widget);
  Begin();
  // A dialog may end itself during initialisation.
  if (result_ == 0) WaitUntilRestored(owner);
  if (result_ == 0) RunDialog(*widget);
  Detach();
  CommandsChanged();  // commands of the window behind the dialog are available again
  return result_;
}

void CDialog::Create() {
  Toolkit();
  auto* widget =
      new DialogWidget(*this, GetParent() && GetParent()->GetWidget() ? GetParent()->GetWidget()->window() : nullptr);
  // While a tool window has the focus, the keys of the commands in the window behind it still work.
  widget->setWindowFlags(Qt::Tool);
  Build(widget);
  Begin();
}

void CDialog::CreateInside(CWnd& host) {
  BuildInside(host, host.GetWidget());
  Begin();
}

// Adds the form below the controls that the host already has.
void CDialog::BuildInside(CWnd& host, QWidget* outside) {
  SetParent(&host);
  embedded_ = true;
  if (!outside->layout()) {
    auto* layout = new QVBoxLayout(outside);
    layout->setContentsMargins(0, 0, 0, 0);
  }
  auto* widget = new QWidget(outside);
  outside->layout()->addWidget(widget);
  Build(widget);
}

void CDialog::EndDialog(int result) {
  result_ = result;
  if (auto* widget = dynamic_cast<DialogWidget*>(GetWidget()); widget && modal_) widget->Close(result);
}

void CDialog::DestroyWindow() {
  if (modal_) return EndDialog(IDCANCEL);
  ShowWindow(false);
}

bool CDialog::OnInitDialog() {
  UpdateData(false);
  return true;
}

void CDialog::OnOK() {
  if (embedded_ || !UpdateData(true)) return;
  modal_ ? EndDialog(IDOK) : DestroyWindow();
}

void CDialog::OnCancel() {
  if (embedded_) return;
  modal_ ? EndDialog(IDCANCEL) : DestroyWindow();
}
