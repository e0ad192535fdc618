#include "platform/ui/View.h"

#include <QScrollArea>
#include <QVBoxLayout>

#include "platform/ui/Document.h"
#include "platform/ui/Frame.h"
#include "platform/ui/qt/FormBuilder.h"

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
  OnDraw(dc);
}
CCmdTarget* CView::GetPartner() {
  return document_;
}

QWidget* CFormView::CreateWidget(QWidget* parent) {
  auto* scroll = new QScrollArea(parent);
  scroll->setFrameShape(QFrame::NoFrame);
  scroll->setWidgetResizable(true);
  auto* page = new QWidget;
  scroll->setWidget(page);
  BuildForm(formNumber_, page);
  const int margin = LineUnit(page, 0.8);
  page->layout()->setContentsMargins(margin, margin, margin, margin);
  return scroll;
}

void CFormView::OnInitialUpdate() {
  UpdateData(false);
  CView::OnInitialUpdate();
}
