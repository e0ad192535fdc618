#include "memberapp/ui/app/WSMemberDoc.h"

#include "common/documents/FrameTitles.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "member/model/EditionMembers.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/transfer/TransferFile.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "memberapp/ui/app/WSSectionsBar.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/input/floors/JoistCommands.h"
#include "platform/core/StringTable.h"

namespace {

constexpr struct {
  int command;
  ResultFile file;
} ResultCommands[] = {{MembrixCommand::DesignResults, ResultFile::DesignReport},
                      {MembrixCommand::DesignCheck, ResultFile::CheckReport},
                      {MembrixCommand::Analysis, ResultFile::Listing},
                      {MembrixCommand::DetailedCalculations, ResultFile::VibrationLog},
                      {MembrixCommand::Diagrams, ResultFile::DiagramData}};

bool CanHaveWebHoles(const WMember& member) {
  switch (member.GetProductCode()) {
    case ProductCode::PlatedTrussEndPosts:
    case ProductCode::PinnedTruss:
    case ProductCode::PlatedTruss:
    case ProductCode::PinnedTapered:
    case ProductCode::PinnedRidged: return true;
    default: return member.GetMaterialType() == MaterialType::IJoist || UsesPemroseLamRules(member);
  }
}

}  // namespace

WSMemberDoc::WSMemberDoc(DocumentKind kind) : content_(kind) {
  OnCommand(
      MembrixCommand::Run, [this] { OnRun(); }, [this](CCmdUI& ui) { ui.Enable(CanRun(content_)); });
  for (const auto& result : ResultCommands)
    OnCommand(
        result.command, [this, result] { ShowResultFrame(result.file); },
        [this, result](CCmdUI& ui) {
          ui.Enable(results_.IsAvailable(result.file));
          const WSTextFrame* frame = FindResultFrame(result.file);
          ui.SetRadio(frame && frame == WSApp::Get().GetMainFrame().MDIGetActive());
        });
  OnCommand(
      MembrixCommand::EnhancedDesignCheck, [this] { ToggleEnhancedCheck(); },
      [this](CCmdUI& ui) {
        ui.Enable(IsEnhancedCheckAvailable());
        ui.SetCheck(IsEnhancedCheckShown());
      });
  AddLoadPageCommand(MembrixCommand::ShowLoads, LoadPage::Loads);
  AddLoadPageCommand(MembrixCommand::ShowPointsOfInterest, LoadPage::PointsOfInterest);
}

WSMemberDoc::~WSMemberDoc() = default;

void WSMemberDoc::AddInputCommands(int showMember, int details) {
  OnCommand(
      showMember, [this] { GetFrame()->ShowMember(); },
      [this](CCmdUI& ui) { ui.SetRadio(GetFrame()->IsActive() && !GetFrame()->IsLoadViewShown()); });
  OnCommand(
      details,
      [this] {
        if (!CommitActivePane()) return;
        if (UsesEditionIJoistData(GetMember().GetMaterialType())) return EditIJoistDetails(*this);
        RunMemberDialog(MemberDialogRole::Details, *this);
      },
      [this](CCmdUI& ui) { ui.Enable(HasDetails() && HasMemberDialog(MemberDialogRole::Details, GetDocumentKind())); });
}

void WSMemberDoc::AddLoadPageCommand(int command, LoadPage page) {
  OnCommand(
      command, [this, page] { GetFrame()->ShowLoadPage(page); },
      [this, page](CCmdUI& ui) {
        ui.Show(page != LoadPage::WebHoles || GetEdition().webHoleInput);
        ui.Enable(ui.visible && CanShowLoadPage(page));
        ui.SetRadio(GetFrame()->IsActive() && GetFrame()->IsLoadViewShown() && loadViewPage == page);
      });
}

WSMemberDoc& WSMemberDoc::Of(const CView& view) {
  return dynamic_cast<WSMemberDoc&>(*view.GetDocument());
}

WSMemberFrame* WSMemberDoc::GetFrame() const {
  for (const CView* view : GetViews())
    if (auto* frame = dynamic_cast<WSMemberFrame*>(view->GetParentFrame())) return frame;
  return nullptr;
}

int WSMemberDoc::GetTitleMember() const {
  switch (GetMember().data.usage) {
    case Usage::Column: return TitleMember::Column;
    case Usage::WallStud: return TitleMember::Wall;
    case Usage::WallPanel: return TitleMember::WallPanel;
    case Usage::FloorJoist:
    case Usage::RoofJoist: return TitleMember::Joist;
    case Usage::FloorPanel: return TitleMember::FloorPanel;
    case Usage::RoofPanel: return TitleMember::RoofPanel;
    default: return content_.IsColumnDocument() ? TitleMember::Column : TitleMember::Beam;
  }
}

void WSMemberDoc::ContentChanged(CView* sender, int hint) {
  SetModifiedFlag();
  UpdateAllViews(sender, hint);
}

void WSMemberDoc::SetPlanChanged(bool changed) {
  if (std::exchange(planChanged_, changed) == changed) return;
  const AppliedSettings applied(GetSettings());
  UpdateAllViews(nullptr, MemberHint::PlanChanged);
  if (WSMemberFrame* frame = GetFrame()) frame->UpdateFrameTitle();
}

std::string WSMemberDoc::GetPlanNotice() const {
  return planChanged_ ? LoadText(DocumentText::PlanChanged) : "";
}

std::string WSMemberDoc::GetOutdatedNotice() const {
  return planChanged_ ? GetPlanNotice() : WSDocument::GetOutdatedNotice();
}

// The title of the frame and the suggested sections depend on the member's use and material, so they are updated too.
void WSMemberDoc::SetModifiedFlag(bool modified) {
  WSDocument::SetModifiedFlag(modified);
  if (WSMemberFrame* frame = GetFrame()) frame->UpdateFrameTitle();
  RefreshSectionsBar();
}

void WSMemberDoc::RefreshSectionsBar() {
  if (WSApp::Get().GetActiveDocument() == this) WSApp::Get().GetMainFrame().GetSectionsBar().FillSectionsList(*this);
}

void WSMemberDoc::ActivateDocument() {
  WSDocument::ActivateDocument();
  RefreshSectionsBar();
}

bool WSMemberDoc::CommitActivePane() {
  if (!WSDocument::CommitActivePane()) return false;
  const AppliedSettings applied(GetSettings());
  return !GetFrame() || GetFrame()->CommitInputPane();
}

void WSMemberDoc::TakeSettings(const WSSavedSettings& settings) {
  const WSSettings joined = SettingsFor(WSApp::Get().GetSettings(), settings);
  const AppliedSettings applied(joined);
  WMember& member = GetMember();
  // Panels are designed as a strip that is one foot or one metre wide, depending on the display units.
  const bool stripChanged =
      settings.format.UnitSystem != content_.settings.format.UnitSystem && (member.IsSlab() || member.IsCLT());
  const std::string before = MarkDesign();
  if (DiffersFromOwn(settings)) SetModifiedFlag();
  if (settings.gravity.TemperatureFactor != content_.settings.gravity.TemperatureFactor)
    member.data.temperature = static_cast<ServiceTemperature>(settings.gravity.TemperatureFactor);
  ChangeSettings(content_, settings);
  if (joined.preferences.UseModalLoadView) GetFrame()->ReturnToInputView();
  content_.settings = settings;
  if (MarkDesign() != before) SetModifiedFlag();
  if (GetReportSettings(results_.settings, joined) != results_.settings && AreResultsCurrent()) {
    RenewReportsOf(results_, GetFileName());
    NoteFormerMaterials();
  }
  WSDocument::TakeSettings(settings);
  RefreshSectionsBar();
  if (stripChanged && results_.member && CanRun(content_)) RunQuietly();
}

// --- The classes of beam documents and of column documents ---

WSBeamDoc::WSBeamDoc() : WSMemberDoc(DocumentKind::Beam) {
  AddInputCommands(MembrixCommand::ShowBeam, MembrixCommand::BeamDetails);
  AddLoadPageCommand(MembrixCommand::ShowWebHoles, LoadPage::WebHoles);
}

void WSBeamDoc::ActivateDocument() {
  WSMemberDoc::ActivateDocument();
  if (!GetFrame()) return;
  const std::string message = DropHolesThatDoNotFit(GetMember());
  if (message.empty()) return;
  ContentChanged(nullptr, MemberHint::LoadsChanged);
  GetFrame()->Post([message] { TellUser(message); });
}

bool WSBeamDoc::CanShowLoadPage(LoadPage page) const {
  const WMember& member = GetMember();
  if (member.GetSpanCount() == 0) return false;
  if (page != LoadPage::WebHoles) return true;
  return CanHaveWebHoles(member) && !GetContent().settings.preferences.IsOptionFor(member.data.usage);
}

bool WSBeamDoc::HasDetails() const {
  return !GetEdition().noJoistDetails || GetMember().GetMaterialType() != MaterialType::IJoist;
}

WSColumnDoc::WSColumnDoc() : WSMemberDoc(DocumentKind::Column) {
  AddInputCommands(MembrixCommand::ShowColumn, MembrixCommand::ColumnDetails);
}

bool WSColumnDoc::CanShowLoadPage(LoadPage page) const {
  const WMember& member = GetMember();
  if (page == LoadPage::Loads && NeedsNoLoad(GetContent())) return false;
  return (member.GetSpanCount() > 0 && member.GetTotalLength() > 0) || GetFrame()->HasTypedLength();
}
