#include "memberapp/ui/diagrams/WSPictureView.h"

#include "common/ui/pages/PageStrips.h"
#include "member/model/joist/DepthProfile.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/diagrams/MemberPicture.h"
#include "memberapp/ui/diagrams/PictureStyle.h"
#include "platform/core/Text.h"

WSMemberDoc& WSPictureView::GetMemberDocument() const {
  return WSMemberDoc::Of(*this);
}

void WSPictureView::OnDraw(CDC& dc) {
  const CRect area = GetClientRect();
  dc.FillRect(area, Rgb(255, 255, 255));
  LayOut(dc, area).Paint(dc);
  const std::string notice = GetNotice();
  if (notice.empty()) return;
  constexpr double height = 26, margin = 12;
  CRect band = area;
  band.bottom = band.top + height;
  const CSavedDC saved(dc);
  dc.FillRect(band, SheetColour::Warning);
  dc.SetFont({.points = 10, .weight = 700});
  dc.SetTextColor(Rgb(255, 255, 255));
  band.DeflateRect(margin, 0);
  dc.DrawText(notice, band, DT_VCENTER | DT_END_ELLIPSIS);
}

CRect WSPictureView::BeginPage(CDC& dc, CPrintInfo& info, const PageHeader& header) {
  PrintPageHeader(dc, info, header);
  const CPoint corner = dc.DPtoLP(info.drawRect.TopLeft());
  return {corner, dc.DPtoLP(info.drawRect.BottomRight()) - corner};
}

void WSPictureView::OnPrint(CDC& dc, CPrintInfo& info) {
  PageHeader header = MakePageHeader(GetMemberDocument());
  header.caption = GetNotice();
  LayOut(dc, BeginPage(dc, info, header)).Paint(dc);
}

void WSPictureView::OnContextMenu(CPoint screenPoint) {
  GetMemberDocument().ShowContextMenu(screenPoint, false);
}

void WSInputDiagramView::OnUpdate(CView*, int hint, CObject*) {
  const bool column = GetMemberDocument().GetContent().IsColumnDocument();
  if (hint == MemberHint::LoadsChanged || hint == MemberHint::ShowLoads || hint == MemberHint::ShowOpenings)
    showsLoads_ = true;
  else if (hint == MemberHint::MemberChanged || (column && hint == MemberHint::Redraw))
    showsLoads_ = false;
  Invalidate();
}

std::string WSInputDiagramView::GetNotice() const {
  return GetMemberDocument().GetPlanNotice();
}

LoadsPicture WSInputDiagramView::DescribeLoads(const WSSettings& settings) const {
  const WSMemberDoc& document = GetMemberDocument();
  using Subject = LoadsPicture::Subject;
  const Subject subject = document.loadViewPage == LoadPage::Loads      ? Subject::Loads
                          : document.loadViewPage == LoadPage::WebHoles ? Subject::Openings
                                                                        : Subject::PointsOfInterest;
  return {document.GetMember(),
          settings,
          subject,
          document.loadSelection.combineInDrawing,
          document.GetContent().GetSelectedLoad(),
          document.loadSelection.showsInPlane};
}

std::string WSInputDiagramView::GetResultsCaption() const {
  const WSMemberDoc& document = GetMemberDocument();
  const RunResults& results = document.GetResults();
  const WMember& member = document.GetMember();
  if (!results.HasResults() || !results.member || !document.AreResultsCurrent() || member.IsSectionUnknown() ||
      !member.GetSection() || !results.member->data.product.IsSameSelection(member.data.product))
    return {};
  const AppliedSettings units(document.GetSettings());
  const WProduct& product = member.data.product;
  const std::string size = HasChangingDepth(member) ? " " + FormatChangingDepth(member)
                                                    : FormatSectionSize(member.GetSection(), member.GetMaterialType(),
                                                                        member.IsSteel() && member.IsColumnLike());
  const std::string plies = CountFixedPlies(member) > 1 ? Format(", %d-ply", CountFixedPlies(member)) : "";
  return Format("%s, %s, %s,%s%s", product.GetMaterialName(), product.GetSpeciesName(), product.GetGradeName(), size,
                plies);
}

Sketch WSBeamInputDiagramView::LayOut(CDC& dc, const CRect& area) const {
  const WSSettings settings = GetMemberDocument().GetSettings();
  if (ShowsLoads()) return LayOutBeamLoads(dc, area, DescribeLoads(settings));
  return LayOutBeamPicture(dc, area, GetMemberDocument().GetMember(), settings, GetResultsCaption());
}

Sketch WSColumnInputDiagramView::LayOut(CDC& dc, const CRect& area) const {
  const WSSettings settings = GetMemberDocument().GetSettings();
  if (ShowsLoads()) return LayOutColumnLoads(dc, area, DescribeLoads(settings));
  return LayOutColumnPicture(dc, area, GetMemberDocument().GetMember(), settings, GetResultsCaption());
}
