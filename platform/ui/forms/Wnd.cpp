#include "platform/ui/Wnd.h"

#include <QAbstractButton>
#include <QGroupBox>
#include <QLabel>
#include <QLayout>
#include <QPushButton>
#include <QTimer>
#include <algorithm>
#include <iterator>
#include <vector>

#include "platform/core/AskUser.h"
#include "platform/core/Defects.h"
#include "platform/core/Errors.h"
#include "platform/core/Text.h"
#include "platform/ui/DataExchange.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Frame.h"
#include "platform/ui/forms/FormBody.h"
#include "platform/ui/qt/Entry.h"
#include "platform/ui/qt/Events.h"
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
  // The widget may be deleted first, with its parent.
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

namespace {

QWidget* GetCompanion(const QWidget* control, const char* which) {
  return control ? control->property(which).value<QWidget*>() : nullptr;
}
QWidget* GetCaptionWidget(QWidget* control) {
  const bool ownCaption =
      qobject_cast<QAbstractButton*>(control) || qobject_cast<QGroupBox*>(control) || qobject_cast<QLabel*>(control);
  return ownCaption ? control : GetCompanion(control, CaptionProperty);
}

}  // namespace

void CWnd::SetCaption(std::string_view text) {
  QWidget* caption = GetCaptionWidget(widget_);
  if (!caption) throw SuiteError(Format("Control %d has no caption in its form", id_));
  SetTextOf(caption, Q(text));
}
static std::string NameBy(const QWidget* caption) {
  std::string text = caption ? Trim(ReplaceAll(TextOf(caption), "&", "")) : std::string();
  if (text.ends_with(':')) text.pop_back();
  return Trim(text);
}
std::string CWnd::GetCaption() const {
  if (const std::string own = NameBy(GetCaptionWidget(widget_)); !own.empty()) return own;
  const std::string row = NameBy(GetCompanion(widget_, RowHeadingProperty)),
                    column = NameBy(GetCompanion(widget_, ColumnHeadingProperty));
  return row + (row.empty() || column.empty() ? "" : ": ") + column;
}
void CWnd::SetUnit(std::string_view text) {
  if (QWidget* unit = GetCompanion(widget_, UnitProperty)) SetTextOf(unit, Q(text));
}
std::string CWnd::GetUnit() const {
  const QWidget* unit = GetCompanion(widget_, UnitProperty);
  return unit ? TextOf(unit) : std::string();
}

void CWnd::EnableWindow(bool enable) {
  if (widget_) widget_->setEnabled(enable);
}
bool CWnd::IsWindowEnabled() const {
  return widget_ && widget_->isEnabled();
}
static void ForgetSizes(QLayout* layout) {
  if (!layout) return;
  for (int i = 0; i < layout->count(); ++i) ForgetSizes(layout->itemAt(i)->layout());
  layout->invalidate();
}

void CWnd::ShowWindow(bool show) {
  if (!widget_) return;
  QWidget* widget = GetOuterWidget();
  const bool changes = widget->isHidden() == show;
  widget->setVisible(show);
  if (!changes || widget->isWindow()) return;
  // Qt updates the size of a page behind another tab only when that page comes to the front.
  // Until then, the form would use the old size.
  for (QWidget* around = widget->parentWidget(); around && !around->isVisible(); around = around->parentWidget()) {
    ForgetSizes(around->layout());
    around->updateGeometry();
  }
}
bool CWnd::IsWindowVisible() const {
  return widget_ && !GetOuterWidget()->isHidden();
}
bool CWnd::IsOnScreen() const {
  return widget_ && widget_->isVisible();
}
void CWnd::SetFocus() {
  if (!widget_) return;
  if (!form_) return GiveFocus(*widget_);
  FocusWatch::StopAtChosenOptions(*widget_);
  // Chooses the first control of a form that can have the focus. If that is a button, chooses the default button, as
  // Enter presses the button with the focus.
  const auto canTakeFocus = [this](const QWidget* control) {
    return control && control->focusPolicy() & Qt::TabFocus && control->isEnabled() && control->isVisibleTo(widget_);
  };
  for (QWidget* next = widget_->nextInFocusChain(); next != widget_; next = next->nextInFocusChain()) {
    if (!widget_->isAncestorOf(next) || !canTakeFocus(next)) continue;
    QWidget* usual = form_->defaultButton;
    return GiveFocus(dynamic_cast<QPushButton*>(next) && canTakeFocus(usual) ? *usual : *next);
  }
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
CFrameWnd* CWnd::GetParentFrame() const {
  for (CWnd* parent = GetParent(); parent; parent = parent->GetParent())
    if (auto* frame = dynamic_cast<CFrameWnd*>(parent)) return frame;
  return nullptr;
}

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

CWnd* CWnd::GetExpectedItem(int id) const {
  CWnd* control = GetDlgItem(id);
  if (!control && form_) ReportDefect(Format("Form %d has no control %d", form_->number, id));
  return control;
}

void CWnd::SetDlgItemText(int id, std::string_view text) {
  if (CWnd* control = GetExpectedItem(id)) control->SetWindowText(text);
}
std::string CWnd::GetDlgItemText(int id) const {
  const CWnd* control = GetExpectedItem(id);
  return control ? control->GetWindowText() : std::string();
}
void CWnd::ShowDlgItem(int id, bool show) {
  if (CWnd* control = show ? GetExpectedItem(id) : GetDlgItem(id)) control->ShowWindow(show);
}
void CWnd::EnableDlgItem(int id, bool enable) {
  if (CWnd* control = GetExpectedItem(id)) control->EnableWindow(enable);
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

bool CWnd::Handles(int control, Notify what) const {
  for (const auto& entry : notifications_)
    if (!entry->listens && entry->what == what && control >= entry->first && control <= entry->last) return true;
  return what == Notify::Clicked && HasCommand(control);
}

void CWnd::Listen(int control, Notify what, std::function<void()> listener) {
  AddNotification({.first = control,
                   .last = control,
                   .what = what,
                   .handler = [listener = std::move(listener)](int) { listener(); },
                   .listens = true});
}

void CWnd::Dispatch(int control, Notify what) {
  if (!*alive_ || !form_ || form_->exchanging) return;
  const auto alive = alive_;
  // First reports changes of the focus, in the order in which they happened, and then what they caused.
  if (what != Notify::FocusGained && what != Notify::FocusLost) FocusWatch::Flush();
  if (!*alive) return;
  // If the form refused the entry that was made before a click, the click on a button is ignored. A click on a check
  // box or radio button has already changed its state on the screen, so the form must be notified.
  const CWnd* sender = GetDlgItem(control);
  const QPointer<QLineEdit> line = what == Notify::Changed ? nullptr : FindLine(sender ? sender->widget_ : nullptr);
  const auto entered = qScopeGuard([&] {
    if (line) KeepText(*line);
  });
  const auto* button = sender ? qobject_cast<QAbstractButton*>(sender->widget_) : nullptr;
  if (what == Notify::Clicked && FocusWatch::WasRefused() && button && !button->isCheckable() && control != IDCANCEL)
    return;
  const bool heard = Tell(control, what, true);
  if (!*alive || Tell(control, what, false) || heard) return;
  if (what == Notify::Clicked && (HasCommand(control) || SendsClick(control))) SendCommand(control);
}

// Calls the handler that was added last. False if there is none.
bool CWnd::Tell(int control, Notify what, bool listeners) {
  for (auto entry = notifications_.rbegin(); entry != notifications_.rend(); ++entry) {
    const std::shared_ptr<Notification> found = *entry;  // outlives the window, in case the handler closes it
    if (found->listens != listeners || found->what != what || control < found->first || control > found->last) continue;
    if (found->running) return true;
    found->running = true;
    auto done = qScopeGuard([&] { found->running = false; });
    TellFailures([&] { found->handler(control); });
    return true;
  }
  return false;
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

// Holds objects that were passed to DeleteLater, until none of their handlers can be running. Qt deletes this holder
// when the event loop is back at the level where the deletion was requested. If holders of earlier requests still exist
// then, the objects move to the last of those holders, since earlier objects may still need them: a view needs its
// document, for example. Windows don't move: they are deleted together with this holder.
class Grave : public QObject {
 public:
  explicit Grave(std::unique_ptr<CObject> object) {
    objects_.push_back(std::move(object));
    graves_.push_back(this);
  }
  ~Grave() override {
    const auto own = std::ranges::find(graves_, this);
    if (own != graves_.begin())
      for (std::unique_ptr<CObject>& object : objects_)
        if (!dynamic_cast<CWnd*>(object.get())) (*std::prev(own))->objects_.push_back(std::move(object));
    graves_.erase(own);
    for (std::unique_ptr<CObject>& object : objects_) object.reset();
  }

 private:
  static inline std::vector<Grave*> graves_;  // holders that still exist, in the order of their requests
  std::vector<std::unique_ptr<CObject>> objects_;
};

}  // namespace

void DeleteLater(std::unique_ptr<CObject> object) {
  if (!object) return;
  if (auto* window = dynamic_cast<CWnd*>(object.get())) window->ShowWindow(false);
  (new Grave(std::move(object)))->deleteLater();
}
