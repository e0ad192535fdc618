#include <QScreen>

#include "platform/ui/Frame.h"
#include "platform/ui/frames/FrameParts.h"

QWidget* CPopupFrame::CreateFrameWidget() {
  QWidget* widget = CFrameWnd::CreateFrameWidget();
  widget->setWindowFlags(Qt::Dialog | Qt::WindowCloseButtonHint | Qt::WindowTitleHint);
  return widget;
}

void CPopupFrame::Create(CFrameWnd& owner, const CreateContext& context, int resource) {
  SetParent(&owner);
  LoadFrame(resource, context);
  InitialUpdateFrame(false);
  FitToView();
}

void CPopupFrame::FitToView() {
  QWidget* window = GetWidget();
  const QRect screen = window->screen()->availableGeometry();
  const QSize size = window->sizeHint().boundedTo(screen.size());
  const CRect owner = GetParent()->GetWindowRect();
  const int left = std::min(int(owner.right), screen.right() + 1) - size.width();
  const int top = int(owner.top + (owner.Height() - size.height()) / 2);
  window->setGeometry(
      QRect(QPoint(std::max(left, screen.left()),
                   std::clamp(top, screen.top(), std::max(screen.top(), screen.bottom() + 1 - size.height()))),
            size));
}
