#include "connection/app/views/ChoiceViews.h"

#include "connection/app/views/BinderoColors.h"
#include "connection/app/views/CKrovelChildWnd.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/StringTable.h"

namespace {

namespace ChoiceText {
enum : int { ChooseTopology = 6021, ChooseConnector = 6022 };
}

// Distances in pixels.
constexpr double Margin = 24, HeadingHeight = 44, Gap = 16;
constexpr double BesidePicture = 40, AbovePicture = 16, LabelHeight = 48, RadioRadius = 6;

void DrawRadioButton(CDC& dc, CPoint centre, bool on) {
  CRect ring(centre, CSize());
  ring.InflateRect(RadioRadius, RadioRadius);
  dc.SetPen({.color = on ? BinderoColor::Accent : BinderoColor::Faint});
  dc.SetBrush({BrushStyle::Solid, BinderoColor::Paper});
  dc.Ellipse(ring);
  if (!on) return;
  ring.DeflateRect(RadioRadius / 2, RadioRadius / 2);
  dc.SetBrush({BrushStyle::Solid, BinderoColor::Accent});
  dc.Ellipse(ring);
}

}  // namespace

void PictureGridView::OnUpdate(CView*, int, CObject*) {
  pictures_ = ListPictures();
  for (int n = 0; n < std::ssize(pictures_); ++n)
    if (pictures_[n].choice == CKrovelDoc::Of(*this).GetDesign().GetChoice()) pointedAt_ = n;
  LayoutCells();
}

// Updates the status bar, which still describes the control that had the focus before.
void PictureGridView::OnActivateView(bool activate, CView*, CView*) {
  if (activate) Post([this] { PointAt(pointedAt_); });
}

CSize PictureGridView::GetCellSize() const {
  const int edge = CKrovelDoc::Of(*this).GetCatalogue().pictureSize;
  return {edge + 2 * BesidePicture, AbovePicture + edge + LabelHeight};
}

void PictureGridView::LayoutCells() {
  const CSize cell = GetCellSize();
  columns_ = std::max(1, static_cast<int>((GetClientRect().Width() - 2 * Margin + Gap) / (cell.cx + Gap)));
  const int last = std::max(static_cast<int>(pictures_.size()) - 1, 0);
  SetScrollSizes(MapMode::Text, {cell.cx + 2 * Margin, GetCellRect(last).bottom + Margin});
}

CRect PictureGridView::GetCellRect(int picture) const {
  const CSize cell = GetCellSize();
  const int column = picture % columns_, row = picture / columns_;
  return {CPoint(Margin + column * (cell.cx + Gap), Margin + HeadingHeight + row * (cell.cy + Gap)), cell};
}

int PictureGridView::FindPictureAt(CPoint point) const {
  for (int n = 0; n < std::ssize(pictures_); ++n)
    if (GetCellRect(n).PtInRect(point)) return n;
  return -1;
}

void PictureGridView::OnDraw(CDC& dc) {
  dc.FillRect(GetClientRect(), BinderoColor::Paper);
  dc.SetTextColor(BinderoColor::Ink);
  dc.SetFont({.points = 13, .weight = 700});
  dc.TextOut(Margin, Margin, LoadText(GetHeadingText()));
  dc.SetFont({.points = 10});
  for (int n = 0; n < std::ssize(pictures_); ++n) DrawCell(dc, n);
}

void PictureGridView::DrawCell(CDC& dc, int n) const {
  const Picture& picture = pictures_[n];
  const CRect cell = GetCellRect(n);
  const bool pointedAt = n == pointedAt_;
  dc.SetPen({.color = pointedAt ? BinderoColor::Accent : BinderoColor::Rule});
  dc.SetBrush({BrushStyle::Solid, BinderoColor::Paper});
  dc.Rectangle(cell);
  DrawPicture(
      dc, picture.choice,
      {cell.left + BesidePicture, cell.top + AbovePicture, cell.right - BesidePicture, cell.bottom - LabelHeight});

  CRect label(cell.left + 1, cell.bottom - LabelHeight + Gap / 2, cell.right - 1, cell.bottom - 1);
  if (pointedAt) dc.FillRect(label, BinderoColor::AccentFill);
  DrawRadioButton(dc, {label.left + Gap, label.CenterPoint().y},
                  picture.choice == CKrovelDoc::Of(*this).GetDesign().GetChoice());
  label.left += Gap + 2 * RadioRadius;
  dc.DrawText(picture.name, label, DT_VCENTER | DT_WORDBREAK);
}

void PictureGridView::PointAt(int picture) {
  if (picture < 0 || picture >= std::ssize(pictures_)) return;
  pointedAt_ = picture;
  if (CFrameWnd* frame = GetParentFrame()) frame->SetMessageText(pictures_[picture].prompt);
  Invalidate();
}

void PictureGridView::Choose(int picture) {
  if (picture < 0 || picture >= std::ssize(pictures_)) return;
  PointAt(picture);
  CKrovelChildWnd::Of(*this).ApplySelection(pictures_[picture].choice);
}

void PictureGridView::OnLButtonDown(const MousePress& press) {
  Choose(FindPictureAt(press.point));
}

void PictureGridView::OnMouseMove(const MousePress& press) {
  const int picture = FindPictureAt(press.point);
  SetCursor(picture < 0 ? CursorShape::Arrow : CursorShape::Hand);
  PointAt(picture);
}

bool PictureGridView::OnKeyDown(const KeyPress& press) {
  switch (press.key) {
    case Key::Left: PointAt(pointedAt_ - 1); break;
    case Key::Right: PointAt(pointedAt_ + 1); break;
    case Key::Up: PointAt(pointedAt_ - columns_); break;
    case Key::Down: PointAt(pointedAt_ + columns_); break;
    default:
      if (press.key != Key::Enter && press.text != " ") return false;
      Choose(pointedAt_);
      return true;
  }
  ScrollToShow(GetCellRect(pointedAt_));
  return true;
}

// --- the view in which the user chooses a topology ---

std::vector<PictureGridView::Picture> CGeneralView::ListPictures() const {
  const CKrovelDoc& document = CKrovelDoc::Of(*this);
  std::vector<Picture> pictures;
  for (const ConnectionChoice& choice : document.GetCatalogue().ListTopologies(document.GetDesign().GetChoice())) {
    const CTopologyDefn& topology = *document.GetCatalogue().GetTopology(choice);
    pictures.push_back({choice, topology.name, topology.caption});
  }
  return pictures;
}

void CGeneralView::DrawPicture(CDC& dc, const ConnectionChoice& choice, const CRect& area) const {
  const CKrovelDoc& document = CKrovelDoc::Of(*this);
  if (const CPicture* picture = document.GetPicture(*document.GetCatalogue().GetTopology(choice)))
    dc.DrawPicture(*picture, area);
}

int CGeneralView::GetHeadingText() const {
  return ChoiceText::ChooseTopology;
}

// --- the view in which the user chooses a connector ---

std::vector<PictureGridView::Picture> CMethodView::ListPictures() const {
  const ConnectionDesign& design = CKrovelDoc::Of(*this).GetDesign();
  std::vector<Picture> pictures;
  for (const int n : design.GetHost().GetUsableConnectors()) {
    pictures.push_back({design.GetChoice().WithConnector(n), design.GetTopology()->connectors[n].name,
                        design.GetHost().GetConnectorObject(n)->GetTitle()});
  }
  return pictures;
}

void CMethodView::DrawPicture(CDC& dc, const ConnectionChoice& choice, const CRect& area) const {
  const ConnectorHost& host = CKrovelDoc::Of(*this).GetDesign().GetHost();
  if (const IjtvObj* connector = host.GetConnectorObject(choice.connectorIndex)) connector->DrawPicture(dc, area);
}

int CMethodView::GetHeadingText() const {
  return ChoiceText::ChooseConnector;
}
