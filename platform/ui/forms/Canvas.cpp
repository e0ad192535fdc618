#include <QMouseEvent>
#include <QPainter>
#include <QVBoxLayout>

#include "platform/core/AskUser.h"
#include "platform/core/Defects.h"
#include "platform/ui/DC.h"
#include "platform/ui/Wnd.h"
#include "platform/ui/qt/Events.h"

QWidget* CWnd::NewCanvas(QWidget* parent) {
  return new WindowEvents(*this, parent);
}

void CWnd::CreateCanvas(CWnd& host, bool fill) {
  QWidget* outside = host.GetWidget();
  SetParent(&host);
  Attach(NewCanvas(outside), true);
  if (!fill) return;
  if (!outside->layout()) (new QVBoxLayout(outside))->setContentsMargins(0, 0, 0, 0);
  outside->layout()->addWidget(GetWidget());
}

WindowEvents::WindowEvents(CWnd& owner, QWidget* parent) : QWidget(parent), owner_(&owner) {
  setFocusPolicy(Qt::ClickFocus);
  setMouseTracking(true);
}

namespace {

MousePress Press(const QSinglePointEvent& event) {
  const QPointF at = event.position();
  return {.point = {at.x(), at.y()},
          .left = event.buttons().testFlag(Qt::LeftButton),
          .right = event.buttons().testFlag(Qt::RightButton),
          .shift = event.modifiers().testFlag(Qt::ShiftModifier),
          .ctrl = event.modifiers().testFlag(Qt::ControlModifier)};
}

Key KeyOf(int key) {
  switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter: return Key::Enter;
    case Qt::Key_Escape: return Key::Escape;
    case Qt::Key_Tab:
    case Qt::Key_Backtab: return Key::Tab;
    case Qt::Key_Backspace: return Key::Backspace;
    case Qt::Key_Delete: return Key::Delete;
    case Qt::Key_Insert: return Key::Insert;
    case Qt::Key_Home: return Key::Home;
    case Qt::Key_End: return Key::End;
    case Qt::Key_PageUp: return Key::PageUp;
    case Qt::Key_PageDown: return Key::PageDown;
    case Qt::Key_Left: return Key::Left;
    case Qt::Key_Right: return Key::Right;
    case Qt::Key_Up: return Key::Up;
    case Qt::Key_Down: return Key::Down;
    default:
      if (key >= Qt::Key_F1 && key <= Qt::Key_F12) return Key(int(Key::F1) + key - Qt::Key_F1);
      return key < Qt::Key_Escape ? Key::Character : Key::None;
  }
}

KeyPress Press(const QKeyEvent& event) {
  return {.key = KeyOf(event.key()),
          .text = S(event.text()),
          .shift = event.modifiers().testFlag(Qt::ShiftModifier),
          .ctrl = event.modifiers().testFlag(Qt::ControlModifier),
          .alt = event.modifiers().testFlag(Qt::AltModifier)};
}

}  // namespace

// Passes an event to the window object. Shows exceptions to the user here, since
// they must not pass through functions of Qt.
bool WindowEvents::event(QEvent* event) {
  bool handled = true;
  TellFailures([&] { handled = owner_ ? HandOn(event) : QWidget::event(event); });
  return handled;
}

bool WindowEvents::HandOn(QEvent* event) {
  const auto alive = owner_->alive_;
  switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove: Mouse(*static_cast<QMouseEvent*>(event)); return true;
    case QEvent::Leave: owner_->OnMouseLeave(); break;
    case QEvent::Wheel: {
      auto& wheel = *static_cast<QWheelEvent*>(event);
      MousePress at = Press(wheel);
      const QPointF here = mapFromGlobal(wheel.globalPosition());  // an entry that ended just now may have scrolled it
      at.point = {here.x(), here.y()};
      if (owner_->OnMouseWheel(at, wheel.angleDelta().y() / 120.0)) return true;
      break;
    }
    case QEvent::KeyPress:
      if (owner_->OnKeyDown(Press(*static_cast<QKeyEvent*>(event)))) return true;
      break;
    case QEvent::ContextMenu: {
      const QPoint at = static_cast<QContextMenuEvent*>(event)->globalPos();
      owner_->OnContextMenu({at.x(), at.y()});
      return true;
    }
    case QEvent::Resize: owner_->OnSize({width(), height()}); break;
    case QEvent::FocusIn: owner_->OnSetFocus(); break;
    case QEvent::FocusOut: owner_->OnKillFocus(); break;
    default: break;
  }
  return *alive ? QWidget::event(event) : true;
}

void WindowEvents::Mouse(QMouseEvent& event) {
  const MousePress press = Press(event);
  const bool right = event.button() == Qt::RightButton;
  if (event.type() != QEvent::MouseMove && !right && event.button() != Qt::LeftButton) return;
  switch (event.type()) {
    case QEvent::MouseButtonPress: right ? owner_->OnRButtonDown(press) : owner_->OnLButtonDown(press); break;
    case QEvent::MouseButtonRelease: right ? owner_->OnRButtonUp(press) : owner_->OnLButtonUp(press); break;
    case QEvent::MouseButtonDblClick: right ? owner_->OnRButtonDown(press) : owner_->OnLButtonDblClk(press); break;
    default: owner_->OnMouseMove(press); break;
  }
}

void WindowEvents::paintEvent(QPaintEvent* event) {
  if (!owner_) return;
  QPainter painter(this);
  CDC dc(&painter, *this, logicalDpiY(), {width(), height()}, false);
  const QRect& area = event->rect();
  dc.IntersectClipRect({CPoint(area.x(), area.y()), CSize(area.width(), area.height())});
  try {
    owner_->OnPaint(dc);
  } catch (const std::exception& error) {
    // Shows no message box: closing it would paint the window again, with the same error.
    ReportDefect(error.what());
    painter.end();
    painter.begin(this);
    painter.fillRect(rect(), palette().base());
    painter.drawText(rect(), Qt::AlignCenter | Qt::TextWordWrap, "This cannot be drawn: " + Q(error.what()));
  }
}
