#include "connection/app/views/CMaterialView.h"

#include "connection/app/views/BinderoColors.h"
#include "connection/app/views/BinderoCommands.h"
#include "connection/app/views/CKrovelDoc.h"
#include "connection/app/views/CMaterialDialog.h"
#include "connection/app/views/OutputViews.h"
#include "platform/core/StringTable.h"
#include "platform/ui/App.h"

namespace Form = MaterialViewForm;

namespace {

namespace ViewText {
enum : int {
  Plan = 6007,
  Elevation = 6008,
  Footer = 50021,
  DesignFailed = 50022,
  DesignOfFormerDetails = 61229,
  FixedDetailsTooWeak = 61231,
  NeedsFasteningAtTop,
  NeedsReinforcedGirder,
  NeedsShearCheckOfPurlin,
  NeedsBackingPlate
};
}

const CFont HeadlineFont{.points = 11, .weight = 700}, TextFont{.points = 10};
constexpr double Margin = 16, MessageRoom = 130, LargestSketch = 340;  // pixels; the message stands above the sketch

void DrawSheet(CDC& dc, CRect area) {
  area.DeflateRect(0.5, 0.5);
  dc.SetPen({.color = BinderoColor::Rule});
  dc.SetBrush({BrushStyle::Solid, BinderoColor::Paper});
  dc.Rectangle(area);
}

// Reduces the font in a small window, where large dimension texts would leave no room for the drawing.
CFont FitFont(CFont font, const CRect& area) {
  constexpr double FullWidth = 640, FullHeight = 420, LeastScale = 0.6;  // pixels; smaller areas reduce the font
  font.points *= std::clamp(std::min(area.Width() / FullWidth, area.Height() / FullHeight), LeastScale, 1.0);
  return font;
}

// The pictures of the topology and of the connector, side by side.
class ChosenPictures : public CWnd {
 public:
  explicit ChosenPictures(const CKrovelDoc& document) : document_(document) {}

 protected:
  void OnPaint(CDC& dc) override {
    constexpr double Gap = 6, Border = 3;
    const ConnectionDesign& design = document_.GetDesign();
    if (!design.GetConnector()) return;
    const double edge = std::min(GetClientRect().Height(), (GetClientRect().Width() - Gap) / 2);
    CRect first(0, 0, edge, edge), second(edge + Gap, 0, 2 * edge + Gap, edge);
    for (CRect* square : {&first, &second}) {
      DrawSheet(dc, *square);
      square->DeflateRect(Border, Border);
    }
    if (const CPicture* picture = document_.GetPicture(*design.GetTopology())) dc.DrawPicture(*picture, first);
    design.GetConnector()->DrawPicture(dc, second);
  }

 private:
  const CKrovelDoc& document_;
};

}  // namespace

// --- the drawing of the connection, or a sketch of its members ---

CRect ConnectionSketch::GetLayoutSquare() const {
  const CRect client = GetClientRect();
  const double below = client.Height() - MessageRoom - 3 * Margin;
  const double side = std::clamp(std::min(client.Width() - 2 * Margin, below), 1.0, LargestSketch);
  return {CPoint((client.Width() - side) / 2, MessageRoom + (below - side) / 4), CSize(side, side)};
}

double ConnectionSketch::DrawMessage(CDC& dc, const std::string& text, const CFont& font, Color color,
                                     double top) const {
  const double width = GetClientRect().Width() - 2 * Margin;
  dc.SetFont(font);
  dc.SetTextColor(color);
  const double height = dc.GetTextHeight(text, width);
  dc.DrawText(text, {CPoint(Margin, top), CSize(width, height + 1)}, DT_WORDBREAK);
  return top + height + Margin / 2;
}

void ConnectionSketch::OnPaint(CDC& dc) {
  const ConnectionDesign& design = document_.GetDesign();
  CRect area = GetClientRect();
  DrawSheet(dc, area);
  if (!design.IsDesigned()) {
    double top = DrawMessage(dc, design.GetMessage().headline, HeadlineFont, BinderoColor::Ink, Margin);
    top = DrawMessage(dc, design.GetMessage().detail, TextFont, BinderoColor::Ink, top);
    if (top <= GetLayoutSquare().top) DrawMembers(dc);
    return;
  }
  const auto write = [&](int text, Color color) {
    area.top = DrawMessage(dc, LoadText(text), HeadlineFont, color, std::max(area.top, Margin));
  };
  if (design.HasNewDetails()) {
    write(ViewText::DesignOfFormerDetails, BinderoColor::Failure);
  } else if (!design.IsAdequate()) {
    write(ViewText::DesignFailed, BinderoColor::Failure);
  } else {
    const IjtvObj& connector = *design.GetConnector();
    if (connector.NeedsFasteningAtTop()) write(ViewText::NeedsFasteningAtTop, BinderoColor::Ink);
    if (connector.NeedsReinforcedGirder()) write(ViewText::NeedsReinforcedGirder, BinderoColor::Ink);
    if (connector.NeedsShearCheckOfPurlin()) write(ViewText::NeedsShearCheckOfPurlin, BinderoColor::Ink);
    if (connector.NeedsBackingPlate()) write(ViewText::NeedsBackingPlate, BinderoColor::Ink);
  }
  if (!design.HasNewDetails() && !design.IsAdequate() && design.GetConnector()->HasFixedDetails())
    area.top = DrawMessage(dc, LoadText(ViewText::FixedDetailsTooWeak), TextFont, BinderoColor::Ink, area.top);
  DrawDesignedConnection(dc, document_, area, FitFont(document_.GetAppearance().drawingFont, area), false);
}

void ConnectionSketch::DrawMembers(CDC& dc) const {
  const ConnectionDesign& design = document_.GetDesign();
  const MemberLayout& layout = design.GetLayout();
  const CRect square = GetLayoutSquare();
  dc.SetFont(TextFont);
  for (const int depth : {0, 1}) {
    for (int member = 0; member < std::ssize(design.GetWorksheet().members); ++member) {
      if (layout.shapes[member].depth != depth) continue;
      std::vector<CPoint> outline;
      for (const LayoutPoint corner : layout.shapes[member].corners)
        outline.emplace_back(square.left + corner.x * square.Width(), square.top + corner.y * square.Height());
      const bool selected = member == panel_.GetSelectedMember();
      dc.SetPen({.color = selected ? BinderoColor::Accent : BinderoColor::Faint});
      dc.SetBrush({BrushStyle::Solid, selected ? BinderoColor::AccentFill : BinderoColor::Wood});
      dc.Polygon(outline);

      const CSavedDC saved(dc);
      CRect diagonal(outline[0].x, outline[0].y, outline[2].x, outline[2].y);
      diagonal.NormalizeRect();
      CFont font = TextFont;
      font.rotation = diagonal.Height() > diagonal.Width() ? 90 : 0;
      dc.SetFont(font);
      dc.SetTextAlign(AlignX::Center, AlignY::Top);
      const double half = dc.GetTextMetrics().height / 2;
      dc.TextOut(diagonal.CenterPoint() - (font.rotation ? CSize(half, 0) : CSize(0, half)),
                 design.GetWorksheet().GetMember(member)->caption);
    }
  }
  dc.SetTextColor(BinderoColor::Faint);
  dc.DrawText(LoadText(layout.isElevation ? ViewText::Elevation : ViewText::Plan),
              {square.left, square.bottom + Margin / 2, square.right, square.bottom + 2 * Margin}, DT_CENTER);
}

void ConnectionSketch::OnLButtonDown(const MousePress& press) {
  const CRect square = GetLayoutSquare();
  const CSize inside = press.point - square.TopLeft();
  const int member =
      document_.GetDesign().GetLayout().FindShapeAt({inside.cx / square.Width(), inside.cy / square.Height()});
  if (member >= 0) panel_.SelectMember(member);
}

// --- the view with the input and the drawing ---

CMaterialView::CMaterialView() : CFormView(Form::Form) {
  OnCommand(BinderoCommand::InputChanged, &CMaterialView::OnInputChanged);
  OnCommand(DetailsChangedCommand, [this] { sketch_->Invalidate(); });  // the sketch then says that it is outdated
}

CMaterialView::~CMaterialView() = default;

void CMaterialView::OnInitialUpdate() {
  CKrovelDoc& document = CKrovelDoc::Of(*this);
  const IjtvObj& connector = *document.GetDesign().GetConnector();
  SetDlgItemText(Form::ConnectorName, connector.GetTitle());
  connector.SetCaption(Control<CWnd>(Form::Description));
  SetDlgItemText(Form::Footer, LoadText(ViewText::Footer));

  memberInputPanel_ = std::make_unique<CMaterialDialog>(document, [this] { sketch_->Invalidate(); });
  memberInputPanel_->CreateInside(Control<CWnd>(Form::Panels));
  detailsPanels_ =
      document.CreateDetailsPanels(Control<CWnd>(Form::Panels), CWinApp::Get()->GetMainWnd()->GetStatusBarWindow());
  pictures_ = std::make_unique<ChosenPictures>(document);
  pictures_->CreateCanvas(Control<CWnd>(Form::Pictures));
  sketch_ = std::make_unique<ConnectionSketch>(document, *memberInputPanel_);
  sketch_->CreateCanvas(Control<CWnd>(Form::Drawing));
  document.UpdateDesign();
  // When the view comes to the front, the input of the selected member gets the keyboard focus. SelectMember does that.
  Post([this] { memberInputPanel_->SelectMember(memberInputPanel_->GetSelectedMember()); });
}

void CMaterialView::OnUpdate(CView*, int hint, CObject*) {
  if (hint == CKrovelDoc::SettingsChanged) memberInputPanel_->ConvertUnits();
  sketch_->Invalidate();
}

bool CMaterialView::HasTypedEntry() const {
  return memberInputPanel_ && memberInputPanel_->HasTypedEntry();
}

void CMaterialView::OnInputChanged() {
  if (!CommitInput()) return;
  CKrovelDoc& document = CKrovelDoc::Of(*this);
  document.GetDesign().MarkOutOfDate();
  document.UpdateDesign();
  memberInputPanel_->PointToMissingInput();
}
