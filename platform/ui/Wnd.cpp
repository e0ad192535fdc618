#include "platform/ui/Wnd.h"

#include <QComboBox>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPainter>
#include <QTimer>
#include <QVBoxLayout>
#include <deque>

#include "platform/core/Errors.h"
#include "platform/core/Text.h"
#include "platform/ui/DC.h"
#include "platform/ui/DataExchange.h"
#include "platform/ui/Frame.h"
#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/FormBuilder.h"
#include "platform/ui/qt/Posted.h"

CWnd::CWnd() = default;

CWnd::~CWnd() {
  *alive_ = false;
  FocusWatch::Forget(*this);
  if (!widget_) return;
  if (auto* events = dynamic_cast<WindowEvents*>(widget_)) events->Release();
  if (WindowOf(widget_) == this) SetWindowOf(widget_, nullptr);
  if (owned_) delete GetOuterWidget();
}

void CWnd::Attach(QWidget* widget, bool owned) {
  widget_ = widget;
  owned_ = owned;
  if (!WindowOf(widget)) SetWindowOf(widget, this);
  // The widget may go first, with the one that it stands in.
  QObject::connect(widget, &QObject::destroyed, widget, [this, alive = std::weak_ptr(alive_)] {
    if (auto still = alive.lock(); still && *still) widget_ = outer_ = nullptr;
  });
}

void CWnd::Detach() {
  FocusWatch::Forget(*this);
  QWidget* widget = std::exchange(widget_, nullptr);
  if (widget && owned_) {
    SetWindowOf(widget, nullptr);
    widget->hide();
    widget->deleteLater();
  }
  form_.reset();
}

void CWnd::SetWindowText(std::string_view text) {
  if (widget_) SetTextOf(widget_, Q(text));
}
std::string CWnd::GetWindowText() const {
  return widget_ ? TextOf(widget_) : std::string();
}

void CWnd::EnableWindow(bool enable) {
  if (widget_) widget_->setEnabled(enable);
}
bool CWnd::IsWindowEnabled() const {
  return widget_ && widget_->isEnabled();
}
void CWnd::ShowWindow(bool show) {
  if (widget_) GetOuterWidget()->setVisible(show);
}
bool CWnd::IsWindowVisible() const {
  return widget_ && !GetOuterWidget()->isHidden();
}
void CWnd::SetFocus() {
  if (!widget_) return;
  if (!form_) return widget_->setFocus(Qt::OtherFocusReason);
  // The first control of a form that can take it.
  for (QWidget* next = widget_->nextInFocusChain(); next != widget_; next = next->nextInFocusChain())
    if (widget_->isAncestorOf(next) && next->focusPolicy() & Qt::TabFocus && next->isEnabled() && !next->isHidden())
      return next->setFocus(Qt::OtherFocusReason);
}
bool CWnd::HasFocus() const {
  const QWidget* focus = QApplication::focusWidget();
  return widget_ && focus && (focus == widget_ || widget_->isAncestorOf(focus));
}
void CWnd::SetToolTip(std::string_view text) {
  if (widget_) widget_->setToolTip(Q(text));
}
void CWnd::SetCursor(CursorShape shape) {
  static constexpr Qt::CursorShape shapes[] = {
      Qt::ArrowCursor,   Qt::CrossCursor,     Qt::PointingHandCursor, Qt::SizeAllCursor, Qt::SizeHorCursor,
      Qt::SizeVerCursor, Qt::SizeBDiagCursor, Qt::SizeFDiagCursor,    Qt::IBeamCursor,   Qt::ForbiddenCursor};
  if (widget_) widget_->setCursor(shapes[int(shape)]);
}
void CWnd::SetBold(bool bold) {
  if (!widget_) return;
  QFont font = widget_->font();
  font.setBold(bold);
  widget_->setFont(font);
}

void CWnd::MoveWindow(const CRect& area) {
  if (widget_) widget_->setGeometry(QRectF(area.left, area.top, area.Width(), area.Height()).toRect());
}
CRect CWnd::GetWindowRect() const {
  if (!widget_) return {};
  const QPoint corner = widget_->mapToGlobal(QPoint());
  return {CPoint(corner.x(), corner.y()), CSize(widget_->width(), widget_->height())};
}
CRect CWnd::GetClientRect() const {
  return widget_ ? CRect(0, 0, widget_->width(), widget_->height()) : CRect();
}
CPoint CWnd::ClientToScreen(CPoint point) const {
  const QPointF moved = widget_ ? widget_->mapToGlobal(QPointF(point.x, point.y)) : QPointF(point.x, point.y);
  return {moved.x(), moved.y()};
}
CPoint CWnd::ScreenToClient(CPoint point) const {
  const QPointF moved = widget_ ? widget_->mapFromGlobal(QPointF(point.x, point.y)) : QPointF(point.x, point.y);
  return {moved.x(), moved.y()};
}
void CWnd::Invalidate() {
  if (widget_) widget_->update();
}
void CWnd::SetCapture() {
  if (widget_) widget_->grabMouse();
}
void CWnd::ReleaseCapture() {
  if (widget_ && QWidget::mouseGrabber() == widget_) widget_->releaseMouse();
}

CFrameWnd* CWnd::GetParentFrame() const {
  for (CWnd* parent = GetParent(); parent; parent = parent->GetParent())
    if (auto* frame = dynamic_cast<CFrameWnd*>(parent)) return frame;
  return nullptr;
}

// --- forms ---

const CResources& CWnd::GetResources() const {
  return GetParent() ? GetParent()->GetResources() : CResources::Program();
}

void CWnd::BuildForm(int formNumber, QWidget* widget) {
  BuildForm(GetResources(), formNumber, widget);
}
void CWnd::BuildForm(const CResources& resources, int formNumber, QWidget* widget) {
  const ResourceItem* form = resources.FindForm(formNumber);
  if (!form) throw SuiteError(Format("There is no form %d", formNumber));
  FocusWatch::Start();
  form_ = std::make_unique<FormBody>();
  BuildFormBody(*form, resources, *this, widget, *form_);
}

std::string CWnd::GetFormCaption() const {
  return form_ ? form_->caption : std::string();
}
std::vector<CWnd*> CWnd::GetControls() const {
  std::vector<CWnd*> controls;
  if (form_)
    for (const auto& [id, control] : form_->controls) controls.push_back(control.get());
  return controls;
}
bool CWnd::IsFormWide() const {
  return form_ && form_->wide;
}
bool CWnd::IsFormTall() const {
  return form_ && form_->tall;
}

CWnd* CWnd::GetDlgItem(int id) const {
  if (!form_) return nullptr;
  auto found = form_->controls.find(id);
  return found == form_->controls.end() ? nullptr : found->second.get();
}

void CWnd::MissingControl(int id) const {
  throw SuiteError(Format("Form %d has no such control %d", form_ ? form_->number : 0, id));
}

void CWnd::SetDlgItemText(int id, std::string_view text) {
  if (CWnd* control = GetDlgItem(id)) control->SetWindowText(text);
}
std::string CWnd::GetDlgItemText(int id) const {
  const CWnd* control = GetDlgItem(id);
  return control ? control->GetWindowText() : std::string();
}
void CWnd::ShowDlgItem(int id, bool show) {
  if (CWnd* control = GetDlgItem(id)) control->ShowWindow(show);
}
void CWnd::EnableDlgItem(int id, bool enable) {
  if (CWnd* control = GetDlgItem(id)) control->EnableWindow(enable);
}

CWnd* CWnd::GetFocus() const {
  if (!form_) return nullptr;
  for (QWidget* widget = QApplication::focusWidget(); widget; widget = widget->parentWidget())
    for (const auto& [id, control] : form_->controls)
      if (control->widget_ == widget) return control.get();
  return nullptr;
}

CWnd* CWnd::GetNextDlgTabItem(const CWnd& from) const {
  if (!form_ || !from.widget_) return nullptr;
  for (QWidget* next = from.widget_->nextInFocusChain(); next != from.widget_; next = next->nextInFocusChain()) {
    CWnd* window = WindowOf(next);
    if (window && window->GetParent() == this && next->isVisible() && next->isEnabled() &&
        next->focusPolicy() & Qt::TabFocus)
      return window;
  }
  return nullptr;
}

bool CWnd::UpdateData(bool saveAndValidate) {
  if (!form_ || form_->exchanging) return false;
  form_->exchanging = true;
  auto done = qScopeGuard([this] { form_->exchanging = false; });
  CDataExchange exchange(*this, saveAndValidate);
  try {
    DoDataExchange(exchange);
    return true;
  } catch (const CDataExchange::Failed&) {
    return false;
  }
}

// --- notifications ---

bool CWnd::Handles(int control, Notify what) const {
  for (const auto& entry : notifications_)
    if (entry->what == what && control >= entry->first && control <= entry->last) return true;
  return what == Notify::Clicked && HasCommand(control);
}

void CWnd::Dispatch(int control, Notify what) {
  if (!*alive_ || !form_ || form_->exchanging) return;
  const auto alive = alive_;
  FocusWatch::Flush();
  if (!*alive) return;
  for (auto entry = notifications_.rbegin(); entry != notifications_.rend(); ++entry) {
    if ((*entry)->what != what || control < (*entry)->first || control > (*entry)->last) continue;
    const std::shared_ptr<Notification> found = *entry;  // outlives the window, should the handler close it
    if (found->running) return;
    found->running = true;
    auto done = qScopeGuard([&] { found->running = false; });
    found->handler(control);
    return;
  }
  if (what == Notify::Clicked && (HasCommand(control) || SendsClick(control))) SendCommand(control);
}

void CWnd::Post(std::function<void()> action) {
  PostAction([alive = alive_, action = std::move(action)] {
    if (*alive) action();
  });
}
void CWnd::PostCommand(int id) {
  Post([this, id] { SendCommand(id); });
}

namespace {

// Qt deletes the holder once the event loop is back where it stood when the deletion was asked for.
class Grave : public QObject {
 public:
  explicit Grave(std::unique_ptr<CObject> object) : object_(std::move(object)) {}

 private:
  std::unique_ptr<CObject> object_;
};

}  // namespace

void DeleteLater(std::unique_ptr<CObject> object) {
  if (!object) return;
  if (auto* window = dynamic_cast<CWnd*>(object.get())) window->ShowWindow(false);
  (new Grave(std::move(object)))->deleteLater();
}

// --- focus ---

namespace {

struct FocusMove {
  CWnd* form;
  int control;
  Notify what;
};
std::deque<FocusMove> focusMoves;
struct {
  CWnd* form = nullptr;
  int control = 0;
} focused;

// Commands go to the view in which the user works.
void ActivateViewAround(const QWidget* widget) {
  for (; widget; widget = widget->parentWidget())
    if (auto* view = dynamic_cast<CView*>(WindowOf(widget)))
      if (CFrameWnd* frame = view->GetParentFrame()) return frame->SetActiveView(view);
}

bool IsInModalDialog(const QWidget* widget) {
  return widget && widget->window()->isModal();
}

void FocusMoved(QWidget*, QWidget* to) {
  // Another program, a message box or a dialog of ours comes and goes: the form still works on the same control.
  if (!to) return;
  if (to->window()->windowType() == Qt::Popup) return;  // the open list of a combo box belongs to it
  if (focused.form && IsInModalDialog(to) && to->window() != focused.form->GetWidget()->window()) return;
  ActivateViewAround(to);
  CWnd* control = nullptr;
  for (QWidget* widget = to; widget && !control; widget = widget->isWindow() ? nullptr : widget->parentWidget())
    control = WindowOf(widget);
  CWnd* form = control ? control->GetParent() : nullptr;
  const int id = control ? control->GetDlgCtrlID() : 0;
  if (form == focused.form && id == focused.control) return;
  if (focused.form) focusMoves.push_back({focused.form, focused.control, Notify::FocusLost});
  focused = {form, id};
  if (form) focusMoves.push_back({form, id, Notify::FocusGained});
  QTimer::singleShot(0, qApp, &FocusWatch::Flush);
}

}  // namespace

void FocusWatch::Start() {
  static const bool started = [] {
    QObject::connect(&Toolkit(), &QApplication::focusChanged, qApp, &FocusMoved);
    return true;
  }();
  (void)started;
}

void FocusWatch::Flush() {
  while (!focusMoves.empty()) {
    const FocusMove move = focusMoves.front();
    focusMoves.pop_front();
    move.form->Dispatch(move.control, move.what);
  }
}

void FocusWatch::Commit() {
  Flush();
  if (!focused.form) return;
  CWnd* control = focused.form->GetDlgItem(focused.control);
  QWidget* widget = control ? control->GetWidget() : nullptr;
  auto* combo = dynamic_cast<QComboBox*>(widget);
  auto* edit = combo ? combo->lineEdit() : dynamic_cast<QLineEdit*>(widget);
  if (!edit || !edit->isModified()) return;
  edit->setModified(false);
  focused.form->Dispatch(focused.control, Notify::FocusLost);
}
void CommitInput() {
  FocusWatch::Commit();
}

void FocusWatch::Forget(const CWnd& window) {
  std::erase_if(focusMoves, [&](const FocusMove& move) { return move.form == &window; });
  if (focused.form == &window) focused = {};
}

bool HelpKey::Pressed() {
  const QWidget* widget = QApplication::focusWidget();
  while (widget && !WindowOf(widget)) widget = widget->parentWidget();
  const CWnd* control = WindowOf(widget);
  int id = control ? control->id_ : 0;
  for (CWnd* window = id ? control->GetParent() : WindowOf(widget); window; window = window->GetParent())
    if (window->OnHelpInfo(std::exchange(id, 0))) return true;
  return false;
}

// --- events of windows that draw themselves ---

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
  setFocusPolicy(Qt::StrongFocus);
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

bool WindowEvents::event(QEvent* event) {
  if (!owner_) return QWidget::event(event);
  const auto alive = owner_->alive_;
  switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove: Mouse(*static_cast<QMouseEvent*>(event)); return true;
    case QEvent::Leave: owner_->OnMouseLeave(); break;
    case QEvent::Wheel: {
      auto& wheel = *static_cast<QWheelEvent*>(event);
      if (owner_->OnMouseWheel(Press(wheel), wheel.angleDelta().y() / 120.0)) return true;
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
  owner_->OnPaint(dc);
}
