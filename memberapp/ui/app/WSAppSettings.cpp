// The settings commands. Settings that documents store go to the active document, and all others apply to the session.
// Saving as default writes both to the profile.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/settings/WSSettingsSheet.h"
#include "platform/core/File.h"
#include "platform/core/FolderAccess.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Copies the settings that these pages edit. `ofDocument`: the settings in `from` are those of an open document.
void CopyPages(unsigned pages, const WSSettings& from, WSSettings& to, bool ofDocument) {
  if (pages & SettingsPage::Company) to.company = from.company;
  if (pages & SettingsPage::Project) to.project = from.project;
  if (pages & SettingsPage::Preferences) {
    const WSavedPreferencesSettings former = std::exchange(to.preferences, from.preferences);
    // The page saves its settings as default unless the user objects. That a document makes span tables is no reason
    // for new documents to make them, too.
    if (ofDocument) static_cast<WSavedPreferencesSettings&>(to.preferences) = former;
  }
  if (pages & SettingsPage::Format) to.format = from.format;
  if (pages & SettingsPage::Notes) to.notes = from.notes;
  if (pages & SettingsPage::Design) {
    constexpr int row = DeflectionLimitRow::Total, column = DeflectionLimitColumn::FloorPanel;
    const WGravityDesignSettings former = std::exchange(to.gravity, from.gravity);
    CopyValuesOfOtherForms(former, to.gravity);
    // The design page also sets the edition of O86, on which the total deflection limit of floor
    // panels depends. So this limit is copied too.
    if (EditionHas(EditionTrait::OwnPanels))
      to.defaults.DeflectionLimits[row][column] = from.defaults.DeflectionLimits[row][column];
  }
  if (pages & SettingsPage::Defaults) {
    to.defaults = from.defaults;
    CopyDefaultPageValues(from.gravity, to.gravity);
    if (to.gravity.ResidentialUse != from.gravity.ResidentialUse)
      to.analysis.LineLoadsDesignSpanOnly = to.gravity.ResidentialUse = from.gravity.ResidentialUse;
    to.gravity.SpanType = from.gravity.SpanType;
    to.gravity.UnknownBearingType = from.gravity.UnknownBearingType;
  }
}

// Copies most load options from `own` to `taken`, such as the importance of a building: they belong to the loads for
// which they were chosen. `taken` only keeps the options that the program lists when it asks the user whether to
// restore the supplied settings, such as the load duration factors.
void KeepUnnamedLoadOptions(const WSSettings& own, WSSettings& taken) {
  const WAnalysisSettings named = std::exchange(taken.analysis, own.analysis);
  taken.analysis.ManualSelfWeight = named.ManualSelfWeight;
  taken.analysis.LineLoadsDesignSpanOnly = named.LineLoadsDesignSpanOnly;
  taken.analysis.IBCDeflection = named.IBCDeflection;
  taken.analysis.DurationFactors = named.DurationFactors;
  if (IsCanada()) taken.gravity.TotalDeflectionFactor = own.gravity.TotalDeflectionFactor;
}

// In some editions, new default limits for deflections also apply to the member that is being edited.
void TakeDefaultLimits(WSDocument* edited, const WLDefaultSettings& defaults) {
  auto* document = dynamic_cast<WSMemberDoc*>(edited);
  if (!document || !GetEdition().newLimitsReachMember) return;
  ApplyDefaultDeflectionLimits(document->GetMember(), defaults);
  document->SetModifiedFlag();
}

bool Confirm(int text) {
  return AskUser({LoadText(text), Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

}  // namespace

void WSApp::AddSettingsCommands() {
  constexpr int CompanyTab = 4;
  OnCommand(MembrixCommand::Settings, [this] { EditSettings(SettingsPage::All); });
  OnCommand(MembrixCommand::SettingsButton,
            [this] { EditSettings(SettingsPage::All, GetEdition().projectCommandOpensCompany ? CompanyTab : 0); });
  OnCommand(MembrixCommand::SaveSettingsAsDefault, &WSApp::OnSaveSettingsAsDefault);
  OnCommand(MembrixCommand::RestoreSuppliedSettings, &WSApp::OnRestoreSuppliedSettings);
}

WSSettings WSApp::GetActiveSettings() const {
  return GetActiveDocument() ? GetActiveDocument()->GetSettings() : GetSettings();
}

void WSApp::ApplyActiveSettings() const {
  GetActiveSettings().Apply();
}

const WGravityDesignSettings* WSApp::GetDesignSettings() const {
  return GetActiveDocument() ? &GetActiveDocument()->GetDocumentSettings().gravity : &GetSettings().gravity;
}

SettingsDraft WSApp::DraftActiveSettings() const {
  SettingsDraft draft{.settings = GetActiveSettings(), .hasDocument = GetActiveDocument() != nullptr};
  if (const WSMemberDoc* document = GetCurrentMemberDocument()) draft.TakeFromMember(document->GetMember());
  // The settings sheet also shows the snap distances of the open concept. They are in the units of the concept, so they
  // are only taken if the settings have the same unit system.
  for (const WSDocument* concept_ : GetDocuments(DocumentKind::Concept))
    if (concept_->GetSettings().format.UnitSystem == draft.settings.format.UnitSystem)
      draft.view = concept_->GetViewDraft();
  return draft;
}

void WSApp::EditSettings(unsigned pages, int startPage) {
  WSDocument* const edited = GetActiveDocument();
  if (edited && !edited->CommitActivePane()) return;
  SettingsDraft first = DraftActiveSettings();
  if (IsProjectOpen()) {
    first.settings.project = project_.GetDescription();
    first.maxOpenFiles = project_.GetMaxOpenFiles();
  }
  WSSettingsSheet sheet(GetMainWnd(), pages, startPage, first);
  if (sheet.DoModal() != IDOK) return;

  const SettingsDraft& draft = sheet.GetDraft();
  if (IsProjectOpen()) {
    project_.SetDescription(draft.settings.project);
    project_.SetMaxOpenFiles(draft.maxOpenFiles);
  }
  // The buttons of the project page may have closed the edited document. Then the settings only apply to the session.
  const std::vector<WSDocument*> open = GetDocuments();
  TakeSettings(draft.settings, std::find(open.begin(), open.end(), edited) == open.end() ? nullptr : edited);
  for (WSDocument* concept_ : GetDocuments(DocumentKind::Concept))
    if (draft.view) concept_->TakeViewDraft(*draft.view);
  SaveAsDefault(draft);
}

// Applies settings to the session and to one document. Other documents only take
// over the units and the project description.
void WSApp::TakeSettings(const WSSettings& settings, WSDocument* target) {
  const WFormatSettings format = target ? target->GetSettings().format : GetSettings().format;
  const bool unitsChanged =
      format.UnitSystem != settings.format.UnitSystem || format.UseSixteenths != settings.format.UseSixteenths;
  const WLDefaultSettings before = target ? target->GetSettings().defaults : GetSettings().defaults;
  if (settings.defaults.DeflectionLimits != before.DeflectionLimits) TakeDefaultLimits(target, settings.defaults);
  GetSettings() = SettingsFor(settings, GetSettings().GetSaved());
  if (!target) GetSettings().defaults = settings.defaults;  // new documents begin with these defaults
  if (auto* document = dynamic_cast<WSMemberDoc*>(target))
    if (std::exchange(document->GetMember().data.kbThreshold, settings.gravity.BendRatio) != settings.gravity.BendRatio)
      document->SetModifiedFlag();
  if (!target) currentKind_ = GetSettings().preferences.StartMode;
  for (WSDocument* document : GetDocuments()) {
    WSSavedSettings own = document == target ? settings.GetSaved() : document->GetDocumentSettings();
    if (unitsChanged) own.format = settings.format;
    if (IsProjectOpen()) own.project = project_.GetDescription();
    document->TakeSettings(own);
  }
  ApplyActiveSettings();
}

void WSApp::SaveAsDefault(const SettingsDraft& draft) {
  if (draft.savedAsDefault == 0) return;
  const UNIT_SYSTEM formerUnits = GetSettings().format.UnitSystem;
  workspace_->SaveAsDefault(
      [&](WSSettings& stored) { CopyPages(draft.savedAsDefault, draft.settings, stored, draft.hasDocument); });
  ApplyActiveSettings();
  if (draft.savedAsDefault & SettingsPage::View) {  // stores the default view of new plans
    ConceptViewOptions options = draft.view->options;
    if (draft.view->window != ConceptViewDraft::Window::Plan) {  // an elevation's viewing area doesn't suit new plans
      options.WorkAreaX = workspace_->viewOptions.WorkAreaX;
      options.WorkAreaY = workspace_->viewOptions.WorkAreaY;
    }
    SaveDefaultView(options, draft.settings.format.UnitSystem);
  } else if (GetSettings().format.UnitSystem != formerUnits) {
    SaveDefaultView(workspace_->viewOptions, formerUnits);
  }
}

void WSApp::SaveDefaultView(const ConceptViewOptions& options, UNIT_SYSTEM units) {
  workspace_->viewOptions = ConvertViewOptions(options, units, GetSettings().format.UnitSystem);
  workspace_->SaveViewOptions();
}

void WSApp::OnSaveSettingsAsDefault() {
  const std::string path = GetProfile().GetPath(), folder = ::GetFolder(path);
  // The profile is replaced by a new file, so the folder has to be writable too.
  if (const std::string obstacle = FindWriteObstacle(folder); !obstacle.empty())
    return TellUser(Format(LoadText(AppText::FolderReadOnly), folder, obstacle));
  if (FileExists(path) && IsReadOnly(path)) return TellUser(LoadText(AppText::ProfileReadOnly));
  if (!Confirm(IsCanada() ? AppText::SaveDefaultsCanada : AppText::SaveDefaultsUS)) return;
  if (GetActiveDocument() && !GetActiveDocument()->CommitActivePane()) return;
  SettingsDraft active = DraftActiveSettings();
  active.settings.project = GetSettings().project;
  KeepUnnamedLoadOptions(GetSettings(), active.settings);
  const UNIT_SYSTEM formerUnits = std::exchange(GetSettings(), active.settings).format.UnitSystem;
  workspace_->RefreshDefaultMembers();
  workspace_->SaveSettings();
  if (active.view && active.view->window == ConceptViewDraft::Window::Plan)
    SaveDefaultView(active.view->options, active.settings.format.UnitSystem);
  else
    SaveDefaultView(workspace_->viewOptions, formerUnits);
}

void WSApp::OnRestoreSuppliedSettings() {
  if (!Confirm(IsCanada() ? AppText::RestoreCanada : AppText::RestoreUS)) return;
  if (GetActiveDocument() && !GetActiveDocument()->CommitActivePane()) return;
  WSSettings supplied;
  const WSSettings active = GetActiveSettings();
  supplied.project = active.project;
  // The user chooses this type together with the grade of the member, not in the settings.
  supplied.preferences.GlulamGradeType = active.preferences.GlulamGradeType;
  supplied.gravity.CaliforniaDsaCheck = active.gravity.CaliforniaDsaCheck;  // stays: no form could set it again
  KeepUnnamedLoadOptions(active, supplied);
  const WSSettings defaults = GetSettings();
  workspace_->ResetSettings();
  GetSettings().project = defaults.project;
  KeepUnnamedLoadOptions(defaults, GetSettings());
  WSMemberDoc* const document = GetCurrentMemberDocument();
  float& creep = supplied.gravity.TotalDeflectionFactor;
  if (document && IsUSA() && !AreEqual(creep, 1)) creep = GetUsualCreepFactor(document->GetMember(), false);
  TakeDefaultLimits(document, supplied.defaults);
  TakeSettings(supplied, GetActiveDocument());
  if (!document) return;
  WMember& member = document->GetMember();
  member.data.unknownBearingRule = static_cast<UnknownBearingRule>(supplied.gravity.UnknownBearingType);
  if (!member.IsColumnLike()) member.data.spanType = static_cast<SpanType>(supplied.gravity.SpanType);
  document->ContentChanged(nullptr, MemberHint::SettingsChanged);
}

void WSApp::SetUpdateCheckSetting(int setting) {
  GetSettings().preferences.MuteVersionCheck = setting != 0;
  UpdateProfile(GetProfile(), [&](WSSettings& stored) { stored.preferences.MuteVersionCheck = setting != 0; });
}
