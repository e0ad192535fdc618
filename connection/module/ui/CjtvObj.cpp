#include "connection/module/ui/CjtvObj.h"

#include "connection/module/ui/DetailsPanel.h"
#include "connection/module/ui/HangerSketch.h"
#include "connection/module/ui/SketchPainter.h"
#include "platform/core/Archive.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"

namespace {

namespace DrawingText {
enum : int { NotAvailable = 489, ReferToResults = 491, ForDetails = 492 };
}

constexpr char UnknownId[] = "{00000000-0000-0000-C000-000000000046}";
constexpr char ResultsExtension[] = ".rlt";

ConnectorResultSize MeasureResults(const std::string& text) {
  ConnectorResultSize size{static_cast<int>(std::ranges::count(text, '\n'))};
  for (const std::string& line : Split(text, '\n'))
    size.longest = std::max(size.longest, static_cast<int>(CharacterCount(line)) + 1);
  return size;
}

// Writes a note in place of the drawing of a design that fails, so that nobody builds it.
void WriteFailureNote(CDC& dc, const CRect& area) {
  const CSavedDC saved(dc);
  dc.SetFont({.points = 16, .weight = 700});
  dc.SetTextAlign(AlignX::Center, AlignY::Top);
  const double line = std::copysign(dc.GetTextMetrics().height * 1.2, area.Height());
  double y = area.top + area.Height() / 3;
  for (const int text : {DrawingText::NotAvailable, DrawingText::ReferToResults, DrawingText::ForDetails}) {
    dc.TextOut(area.CenterPoint().x, y, ModuleText(text));
    y += line;
  }
}

}  // namespace

ModuleResult AnswerInterface(IUnknown& self, std::string_view ownId, std::string_view id, IUnknown*& object) {
  object = nullptr;
  if (!EqualNoCase(id, UnknownId) && !EqualNoCase(id, ownId)) return ModuleResult::NoInterface;
  self.AddRef();
  object = &self;
  return ModuleResult::Ok;
}

CjtvObj::CjtvObj(const ConnectorKind& kind) : connector_(kind) {}

CjtvObj::~CjtvObj() = default;

ModuleResult CjtvObj::QueryInterface(std::string_view id, IUnknown*& object) {
  return AnswerInterface(*this, connector_.kind.interfaceId, id, object);
}

void CjtvObj::SetUnits(UNIT_SYSTEM units) {
  connector_.SetUnits(units);
  ShowDetails();
}

void CjtvObj::ReadSettings(const std::string& profilePath) {
  connector_.ReadSettings(profilePath);
  ShowDetails();
}

bool CjtvObj::CheckInput(const CWorksheet& worksheet) {
  refusal_ = connector_.CheckInput(worksheet);
  RefreshDetailsPanels();
  return !refusal_;
}

bool CjtvObj::Design(std::string& path, const CWorksheet& worksheet, bool, int reportOptions) {
  path = WithExtension(path, ResultsExtension);
  resultSize_ = {};
  refusal_ = connector_.Design(worksheet);
  ShowDetails();
  if (refusal_) return false;
  const std::string results =
      connector_.WriteResults({.additionalData = (reportOptions & ConnectionReportOption::AdditionalData) != 0,
                               .steelDesign = (reportOptions & ConnectionReportOption::SteelDesign) != 0});
  SaveDerivedFile(path, results);
  resultSize_ = MeasureResults(results);
  return true;
}

ConnectorMessage CjtvObj::GetDesignMessage() const {
  if (!refusal_) return {};
  return {ModuleText(static_cast<int>(refusal_->headline)), refusal_->detail};
}

void CjtvObj::SetCaption(CWnd& window) const {
  window.SetWindowText(ModuleText(connector_.kind.caption));
}

void CjtvObj::DrawConnection(CDC& dc, CRect area, bool printing) const {
  const PlateHanger* hanger = connector_.GetHanger();
  if (!hanger) return;
  if (printing && !(IsSelectionAdequate() && IsDesignAdequate())) return WriteFailureNote(dc, area);
  PaintSketch(dc, SketchHanger(*hanger, connector_.GetJoint().settings.formats), area);
}

void CjtvObj::DrawPicture(CDC& dc, CRect area) const {
  const CPicture picture(FindResource(JoinPath("jtv/pictures", connector_.kind.picture)));
  if (!picture.IsEmpty()) dc.DrawPicture(picture, area);
}

// Returns the size of the printed drawing. Its scale is such that the thinnest plate is 1 mm thick on paper.
CRect CjtvObj::GetPrintExtent(CDC& dc) const {
  const PlateHanger* hanger = connector_.GetHanger();
  if (!hanger) return {};
  const double step = std::max(1.0f, std::min(hanger->face.thickness, hanger->bearing.thickness));
  const double millimetre = dc.DPtoLP(CSize(dc.GetDpi() / 25.4, 0)).cx;
  return {{}, MeasureSketch(dc, SketchHanger(*hanger, connector_.GetJoint().settings.formats), millimetre / step)};
}

void CjtvObj::CreateDetailsPanels(CWnd& area, CWnd* hints) {
  DestroyDetailsPanels();
  panel_ = std::make_unique<DetailsPanel>(connector_, hints);
  panel_->CreateInside(area);
}

void CjtvObj::RefreshDetailsPanels() {
  if (panel_) panel_->Refresh();
}

void CjtvObj::DestroyDetailsPanels() {
  panel_.reset();
}

void CjtvObj::ShowDetails() {
  if (panel_) panel_->ShowDetails();
}

bool CjtvObj::TransferResultsToDetails() {
  const bool transferred = connector_.TransferResultsToDetails();
  ShowDetails();
  return transferred;
}

void CjtvObj::SerializeDetails(CArchive& archive) {
  connector_.SerializeDetails(archive);
  if (archive.IsLoading()) ShowDetails();
}
