#include "platform/ui/View.h"

#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>
#include <cmath>

#include "platform/ui/App.h"
#include "platform/ui/Document.h"
#include "platform/ui/Frame.h"
#include "platform/ui/forms/FormBody.h"

namespace {

constexpr double screenDpi = 96;

}  // namespace

CView::~CView() {
  LeaveDocument();
  if (CFrameWnd* frame = GetParentFrame()) frame->ForgetView(*this);
}

void CView::LeaveDocument() {
  if (std::exchange(told_, false)) std::erase(document_->views_, this);
}

void CView::Create(CWnd& host, QWidget* parent, CDocument* document) {
  SetParent(&host);
  document_ = document;
  if (document) document->views_.push_back(this);
  told_ = document != nullptr;
  Attach(CreateWidget(parent), true);
  OnCreate();
}

QWidget* CView::CreateWidget(QWidget* parent) {
  QWidget* canvas = NewCanvas(parent);
  QPalette colours = canvas->palette();
  colours.setColor(QPalette::Window, colours.color(QPalette::Base));
  canvas->setPalette(colours);
  canvas->setAutoFillBackground(true);
  return canvas;
}

bool CView::IsActiveView() const {
  const CFrameWnd* frame = GetParentFrame();
  return frame && frame->GetActiveView() == this;
}

void CView::OnInitialUpdate() {
  OnUpdate(nullptr, 0, nullptr);
}
void CView::OnUpdate(CView*, int, CObject*) {
  Invalidate();
}
void CView::OnPaint(CDC& dc) {
  OnPrepareDC(dc, nullptr);
  OnDraw(dc);
}
CCmdTarget* CView::GetPartner() {
  return document_;
}

// Scales a drawing that is made in pixels, so that it has the same size on paper as on the screen.
void CView::OnPrepareDC(CDC& dc, CPrintInfo* info) {
  if (!info) return;
  dc.SetMapMode(MapMode::Anisotropic);
  dc.SetWindowExt({screenDpi, screenDpi});
  dc.SetViewportExt({dc.GetDpi(), dc.GetDpi()});
}

CPoint CView::ToLogical(CPoint pixels) {
  CMeasureDC dc(GetClientRect().Size());
  OnPrepareDC(dc, nullptr);
  return dc.DPtoLP(pixels);
}
CPoint CView::ToPixels(CPoint logical) {
  CMeasureDC dc(GetClientRect().Size());
  OnPrepareDC(dc, nullptr);
  return dc.LPtoDP(logical);
}

void CView::EnablePrinting() {
  OnCommand(ID_FILE_PRINT, [this] { PrintView(*this); });
  OnCommand(ID_FILE_PRINT_DIRECT, [this] { PrintView(*this, true); });
  OnCommand(ID_FILE_PRINT_PREVIEW, [this] { PreviewView(*this); });
}

namespace {

// A scroll area with space for rulers next to its content.
class RuledScroll : public QScrollArea {
 public:
  using QScrollArea::QScrollArea;
  void SetRulers(QWidget* top, QWidget* left, int size) {
    top_ = top;
    left_ = left;
    size_ = size;
    for (QWidget* ruler : {top, left}) ruler->setParent(this);
    setViewportMargins(size, size, 0, 0);
    for (QScrollBar* bar : {horizontalScrollBar(), verticalScrollBar()})
      connect(bar, &QScrollBar::valueChanged, this, [this] { PlaceRulers(); });
    PlaceRulers();
    for (QWidget* ruler : {top, left}) ruler->show();
  }

 protected:
  void resizeEvent(QResizeEvent* event) override {
    QScrollArea::resizeEvent(event);
    PlaceRulers();
  }

 private:
  void PlaceRulers() {
    if (!top_ || !left_) return;
    const QRect inside = viewport()->geometry();
    top_->setGeometry(inside.left(), inside.top() - size_, inside.width(), size_);
    left_->setGeometry(inside.left() - size_, inside.top(), size_, inside.height());
    top_->update();
    left_->update();
  }
  QPointer<QWidget> top_, left_;
  int size_ = 0;
};

}  // namespace

QWidget* CScrollView::CreateWidget(QWidget* parent) {
  auto* scroll = new RuledScroll(parent);
  scroll->setFrameShape(QFrame::NoFrame);
  scroll->setFocusPolicy(Qt::ClickFocus);  // the Tab key goes to what it contains
  scroll->setBackgroundRole(QPalette::Base);
  scroll->setWidgetResizable(true);
  QWidget* canvas = CView::CreateWidget(nullptr);
  canvas->setFocusPolicy(Qt::StrongFocus);
  scroll->setWidget(canvas);
  SetOuterWidget(scroll);
  return canvas;
}

void CScrollView::SetScrollSizes(MapMode mode, CSize size) {
  mode_ = mode;
  size_ = size;
  fitted_ = false;
  CMeasureDC dc;
  dc.SetMapMode(mode);
  const CSize pixels = dc.LPtoDP(size);
  const auto limit = [](double length) { return int(std::ceil(std::min(length, double(QWIDGETSIZE_MAX)))); };
  GetWidget()->setMinimumSize(limit(pixels.cx), limit(pixels.cy));
  Invalidate();
}

void CScrollView::SetScaleToFitSize(CSize size) {
  size_ = size;
  fitted_ = true;
  GetWidget()->setMinimumSize(0, 0);
  Invalidate();
}

void CScrollView::OnPrepareDC(CDC& dc, CPrintInfo* info) {
  if (!fitted_) {
    if (mode_ == MapMode::Text) return CView::OnPrepareDC(dc, info);
    return dc.SetMapMode(mode_);
  }
  const CRect page = info ? info->drawRect : CRect(CPoint(0, 0), dc.GetDeviceSize());
  const bool up = size_.cy < 0;
  dc.SetMapMode(MapMode::Anisotropic);
  dc.SetWindowExt({size_.cx, std::abs(size_.cy)});
  dc.SetViewportExt({page.Width(), up ? -page.Height() : page.Height()});
  dc.SetViewportOrg({page.left, up ? page.bottom : page.top});
}

void CScrollView::ScrollToShow(const CRect& logical) {
  const CPoint corner = ToPixels(logical.TopLeft()), other = ToPixels(logical.BottomRight());
  auto* scroll = static_cast<QScrollArea*>(GetOuterWidget());
  const QRect area = QRectF(QPointF(corner.x, corner.y), QPointF(other.x, other.y)).normalized().toAlignedRect();
  scroll->ensureVisible(area.center().x(), area.center().y(), area.width() / 2 + 1, area.height() / 2 + 1);
}

CSize CScrollView::GetOuterSize() const {
  const QSize size = GetOuterWidget()->size();
  return {double(size.width()), double(size.height())};
}

CPoint CScrollView::GetDeviceScrollPosition() const {
  const QPoint hidden = GetWidget()->pos();
  return {-hidden.x(), -hidden.y()};
}
CPoint CScrollView::GetScrollPosition() {
  return ToLogical(GetDeviceScrollPosition());
}
void CScrollView::SetRulers(std::unique_ptr<CWnd> top, std::unique_ptr<CWnd> left, int pixels) {
  topRuler_ = std::move(top);
  leftRuler_ = std::move(left);
  for (CWnd* ruler : {topRuler_.get(), leftRuler_.get()}) ruler->CreateCanvas(*this, false);
  static_cast<RuledScroll*>(GetOuterWidget())->SetRulers(topRuler_->GetWidget(), leftRuler_->GetWidget(), pixels);
}
void CScrollView::ScrollToPosition(CPoint logical) {
  const CPoint corner = ToPixels(logical);
  auto* scroll = static_cast<QScrollArea*>(GetOuterWidget());
  scroll->horizontalScrollBar()->setValue(int(std::lround(corner.x)));
  scroll->verticalScrollBar()->setValue(int(std::lround(corner.y)));
}

namespace {

// A scroll area that asks for the size that its form needs.
class FormScroll : public QScrollArea {
 public:
  using QScrollArea::QScrollArea;
  QSize sizeHint() const override {
    const QSize form = widget() ? widget()->sizeHint() : QSize();
    return form + QSize(verticalScrollBar()->sizeHint().width(), 0);
  }
};

}  // namespace

QWidget* CFormView::CreateWidget(QWidget* parent) {
  auto* scroll = new FormScroll(parent);
  scroll->setFocusPolicy(Qt::ClickFocus);
  scroll->setFrameShape(QFrame::NoFrame);
  scroll->setWidgetResizable(true);
  auto* inside = new QWidget;
  auto* page = new QWidget(inside);
  BuildForm(formNumber_, page);
  const int margin = LineUnit(page, 0.8);
  page->layout()->setContentsMargins(margin, margin, margin, margin);
  // If more width is no use to a form, it keeps its own width, at the left.
  auto* line = new QHBoxLayout(inside);
  line->setContentsMargins(0, 0, 0, 0);
  line->addWidget(page, IsFormWide() ? 1 : 0);
  if (!IsFormWide()) line->addStretch(1);
  scroll->setWidget(inside);
  SetOuterWidget(scroll);
  return page;
}

void CFormView::OnInitialUpdate() {
  UpdateData(false);
  CView::OnInitialUpdate();
}
