#include "layoutapp/ui/settings/WLSettingsSheet.h"

#include "common/app/ui/settings/TitlePages.h"
#include "common/app/ui/settings/WSFormatPage.h"
#include "common/edition/Program.h"
#include "layoutapp/choices/framing/StandardFraming.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/drawing/LayoutDrawingView.h"
#include "layoutapp/ui/products/HolddownProductsDlg.h"
#include "layoutapp/ui/settings/SettingPrompts.h"
#include "layoutapp/ui/settings/WLSettingsPage.h"
#include "member/model/ModelMembers.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int CaptionText = 20036;

// The pages of all programs use the same bits for their parts.
static_assert(SettingsPage::Company == unsigned{SettingsPart::Company});
static_assert(SettingsPage::Project == unsigned{SettingsPart::Project});
static_assert(SettingsPage::Format == unsigned{SettingsPart::Format});

// In the US, the program offers only inches and pounds.
class WLFormatPage : public WSFormatPage {
 public:
  using WSFormatPage::WSFormatPage;

 protected:
  void ShowRules() override {
    WSFormatPage::ShowRules();
    constexpr int WhyImperial = 91541;
    EnableDlgItem(FormatForm::UnitSystem, IsCanada());
    ShowDlgItem(WhyImperial, IsUSA());
    ShowDlgItem(FormatForm::Sixteenths, false);  // no field of this program shows sixteenths of an inch
  }
};

using Page = std::unique_ptr<CPropertyPage>;
struct PageRow {
  unsigned part;
  Page (*make)(LayoutSettingsDraft&);
  bool (*isOffered)(const LayoutFeatures&) = [](const LayoutFeatures&) { return true; };
};

template <int Form, unsigned Part, SettingRows (*GetRows)()>
Page Make(LayoutSettingsDraft& draft) {
  return std::make_unique<WLSettingsPage>(Form, Part, draft, GetRows());
}
// Adds the prompts of this program to a page that all programs have.
template <class Shared, int Form>
class WithPrompts : public Shared {
 public:
  explicit WithPrompts(EditedSettings edited) : Shared(std::move(edited), Form) {}

 protected:
  bool OnInitDialog() override {
    ShowSettingPrompts(*this, Form);
    return Shared::OnInitDialog();
  }
};
template <class Shared, int Form>
Page MakeShared(LayoutSettingsDraft& draft) {
  return std::make_unique<WithPrompts<Shared, Form>>(ShareDraft(draft));
}
template <int Form, unsigned Part, LayoutViewSettings::View View>
Page MakeView(LayoutSettingsDraft& draft) {
  return std::make_unique<WLSettingsPage>(Form, Part, draft, GetViewRows(View), [](const LayoutSettingsDraft& entered) {
    return FindFaultOfArea(entered, View);
  });
}

// True if the program has the pages for loads and for design methods. The program for braced walls has neither.
bool DesignsShearWalls(const LayoutFeatures&) {
  return !IsForBracedWalls();
}

constexpr PageRow pageRows[] = {
    {SettingsPart::Design, Make<DesignPage::Form, SettingsPart::Design, GetDesignRows>, DesignsShearWalls},
    {SettingsPart::Defaults, Make<DefaultsPage::Form, SettingsPart::Defaults, GetDefaultsRows>},
    {SettingsPart::Holddowns, Make<HolddownPage::Form, SettingsPart::Holddowns, GetHolddownRows>,
     [](const LayoutFeatures& features) { return features.holddowns; }},
    {SettingsPart::Loads, Make<LoadsPage::Form, SettingsPart::Loads, GetLoadRows>, DesignsShearWalls},
    {SettingsPart::PlanView, MakeView<ViewPage::PlanForm, SettingsPart::PlanView, LayoutViewSettings::Plan>},
    {SettingsPart::ElevationView,
     MakeView<ViewPage::ElevationForm, SettingsPart::ElevationView, LayoutViewSettings::Elevation>,
     [](const LayoutFeatures& features) { return features.elevationPage; }},
    {SettingsPart::Company, MakeShared<WSCompanyPage, SharedSettingForm::Company>},
    {SettingsPart::Project, MakeShared<WSProjectLinesPage, SharedSettingForm::Project>},
    {SettingsPart::Format, MakeShared<WLFormatPage, SharedSettingForm::Format>},
    {SettingsPart::Options, Make<OptionsPage::Form, SettingsPart::Options, GetOptionRows>},
};

int FindStartPage(unsigned startPage, const LayoutFeatures& features) {
  int index = 0;
  for (const PageRow& row : pageRows) {
    if (row.part == startPage) return index;
    index += row.isOffered(features);
  }
  return 0;
}

bool ConcernsResults(const LayoutSavedSettings& a, const LayoutSavedSettings& b) {
  return a.design != b.design || a.holddowns != b.holddowns || a.buildingDefaults != b.buildingDefaults;
}

void TakeIntoBuilding(WLDocument& document, LayoutSavedSettings settings, bool renewsLoads) {
  LayoutEditor& editor = document.GetEditor();
  const auto edit = [&](LayoutContent& content) -> Refusal {
    ApplySettings(content, settings, [&](const std::string& notice) { editor.Tell(notice); });
    return {};
  };
  const LayoutSavedSettings& former = document.GetContent().settings;
  // Of the formats for numbers, a building stores only the unit system.
  const WFormatSettings chosen = std::exchange(settings.format, former.format);
  settings.format.UnitSystem = chosen.UnitSystem;
  if (ConcernsResults(former, settings))
    document.Change(LayoutHint::SettingsChanged, edit);
  else if (former != settings)
    editor.ChangeBeside(LayoutHint::SettingsChanged, edit);
  else {  // nothing has changed in the building, but perhaps in other settings
    WLApp::Get().ApplySettings();
    document.ChangeView([](LayoutView&) {}, LayoutHint::SettingsChanged);
  }
  if (renewsLoads) document.GenerateLoads();
}

// Restores the standard walls, and adds those that the walls of the open building were made from.
void ResetStandardWalls(LayoutWorkspace& workspace, WLDocument* document, int o86Edition) {
  workspace.ResetStandardWalls(o86Edition);
  if (document)
    document->GetEditor().ChangeBeside(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      workspace.MatchStandardWalls(content.structure.walls);
      JoinFramingGroups(content.structure, workspace.standardWalls);
      return {};
    });
  TellFailures([&] { workspace.SaveStandardWalls(); });
}

constexpr FramingKind framingKinds[] = {FramingKind::Beam, FramingKind::Column, FramingKind::JoistArea};

std::vector<std::string> GetStandardNames(const StandardWalls& library, FramingKind kind) {
  std::vector<std::string> names;
  for (int i = 0; i < CountStandards(library, kind); ++i) names.push_back(GetStandardName(library, kind, i));
  return names;
}

}  // namespace

void ChooseStandardFraming(LayoutWorkspace& workspace, const BuildingDefaults& defaults) {
  const std::string* chosen[] = {&defaults.standardBeams[0], &defaults.standardColumn, &defaults.standardAreas[0]};
  int* current[] = {&CurrentStandardBeamIndex, &CurrentStandardColumnIndex, &workspace.standardJoistArea};
  for (size_t i = 0; i < std::size(framingKinds); ++i) {
    const std::vector<std::string> names = GetStandardNames(workspace.standardWalls, framingKinds[i]);
    const auto found = std::ranges::find(names, *chosen[i]);
    if (found != names.end()) *current[i] = static_cast<int>(found - names.begin());
  }
}

WLSettingsSheet::WLSettingsSheet(CWnd* parent, LayoutSettingsDraft draft, unsigned startPage)
    : CPropertySheet(LoadText(CaptionText), parent, FindStartPage(startPage, draft.features)),
      draft_(std::move(draft)) {
  for (const PageRow& row : pageRows)
    if (row.isOffered(draft_.features)) AddPage(*pages_.emplace_back(row.make(draft_)));
}

void EditLayoutSettings(WLDocument* document, unsigned startPage) {
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  LayoutSettingsDraft first{.settings = document ? document->GetSettings() : workspace.settings};
  if (document) {
    first.structure = &document->GetContent().structure;
    if (!first.structure->blocks.IsEmpty()) first.gridOfBuilding = first.settings.plan.gridSpacing;
    for (const CView* view : document->GetViews())
      if (const auto* drawing = dynamic_cast<const LayoutDrawingView*>(view)) {
        float& proportion = first.viewProportions[drawing->GetKind()];
        proportion = drawing->GetProportion().value_or(proportion);
      }
  }
  first.editProducts = [document] { EditHolddownProducts(document); };
  const WWallArray& walls = workspace.standardWalls.walls;
  for (int i = 0; i < walls.GetSize(); ++i) first.standardWalls.push_back(walls.GetAt(i)->name);
  const WallModels usual = MakeWallModels(workspace.standardWalls, first.settings.buildingDefaults);
  first.usualStandardWalls = {usual.exterior.name, usual.interior.name};
  for (size_t i = 0; i < std::size(framingKinds); ++i)
    first.standardFraming[i] = GetStandardNames(workspace.standardWalls, framingKinds[i]);
  const BuildingDefaults former = first.settings.buildingDefaults;
  WLSettingsSheet sheet(&WLApp::Get().GetMainFrame(), std::move(first), startPage);
  bool renewsLoads = false;
  sheet.mayTake = [&](const LayoutSettings& settings) {
    renewsLoads = false;
    if (!document || !WouldOutdateLoads(document->GetContent(), settings.GetSaved())) return true;
    const Answer choice = AskUser({LoadText(LayoutText::LoadsAreOld), Severity::Question, Buttons::YesNoCancel});
    renewsLoads = choice == Answer::Yes;
    return choice != Answer::Cancel;
  };
  const int answer = sheet.DoModal();
  WLApp::Get().GetMainFrame().ShowState();  // removes the dialog's prompts from the status bar
  if (answer != IDOK) return;

  const LayoutSettingsDraft& draft = sheet.GetDraft();
  if (draft.resetsStandardWalls) ResetStandardWalls(workspace, document, draft.settings.design.o86Edition);
  if (draft.settings.buildingDefaults != former) ChooseStandardFraming(workspace, draft.settings.buildingDefaults);
  TellFailures([&] { workspace.TakeSettings(draft.settings, document != nullptr, draft.savedAsDefault); });
  if (document)
    TakeIntoBuilding(*document, draft.settings.GetSaved(), renewsLoads);
  else
    WLApp::Get().ApplySettings();
}
