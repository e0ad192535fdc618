#include "layoutapp/ui/settings/SettingPrompts.h"

#include "common/app/ui/settings/TitlePages.h"
#include "common/app/ui/settings/WSFormatPage.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/settings/WLSettingsSheet.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

struct PromptRow {
  int form;
  std::initializer_list<int> controls;
  int text;
};

const PromptRow prompts[] = {
    {DesignPage::Form, {DesignPage::WindMethod}, 21662},
    {DesignPage::Form, {DesignPage::LineTolerance}, 20268},
    {DesignPage::Form, {DesignPage::LevelOffset}, 21605},
    {DesignPage::Form, {DesignPage::WindCapacity, DesignPage::SeismicCapacity}, 21666},
    {DesignPage::Form, {DesignPage::WindDriftLimit}, 35501},
    {DesignPage::Form, {DesignPage::MoistureInService}, 21667},
    {DesignPage::Form, {DesignPage::MoistureAtFabrication}, 21668},
    {DesignPage::Form, {DesignPage::Temperature}, 21669},
    {DefaultsPage::Form, {DefaultsPage::Roof}, 21681},
    {DefaultsPage::Form, {DefaultsPage::RoofSlope}, 21682},
    {DefaultsPage::Form, {DefaultsPage::RoofOverhang}, 21683},
    {DefaultsPage::Form, {DefaultsPage::WallHeight}, 21675},
    {DefaultsPage::Form, {DefaultsPage::WallThickness}, 21676},
    {DefaultsPage::Form, {DefaultsPage::FloorDepth}, 21677},
    {DefaultsPage::Form, {DefaultsPage::OpeningHeight}, 21678},
    {DefaultsPage::Form, {DefaultsPage::SillHeight}, 21679},
    {DefaultsPage::Form,
     {DefaultsPage::FloorLoad, DefaultsPage::ExteriorWallLoad, DefaultsPage::InteriorWallLoad,
      DefaultsPage::CeilingLoad, DefaultsPage::RoofLoad, DefaultsPage::SnowLoad},
     21680},
    {DefaultsPage::Form, {DefaultsPage::WindSpeed}, 21684},
    {DefaultsPage::Form, {DefaultsPage::Importance}, 21685},
    {DefaultsPage::Form, {DefaultsPage::Exposure}, 21686},
    {DefaultsPage::Form, {DefaultsPage::StandardWall}, 21688},
    {DefaultsPage::Form, {DefaultsPage::TopStoreyWall}, 21689},
    {ViewPage::PlanForm, {ViewPage::GridSpacing}, 20286},
    {ViewPage::PlanForm, {ViewPage::GridInterval}, 20287},
    {ViewPage::PlanForm, {ViewPage::ZoomStep}, 21673},
    {ViewPage::PlanForm, {ViewPage::Top}, 20285},
    {ViewPage::PlanForm, {ViewPage::Bottom}, 20323},
    {ViewPage::PlanForm, {ViewPage::Left}, 20324},
    {ViewPage::PlanForm, {ViewPage::Right}, 20325},
    {OptionsPage::Form, {OptionsPage::FirstElevation + static_cast<int>(ElevationSwitch::ForceKey)}, 20261},
    {OptionsPage::Form, {OptionsPage::FirstElevation + static_cast<int>(ElevationSwitch::Sheathing)}, 20262},
    {OptionsPage::Form, {OptionsPage::FirstElevation + static_cast<int>(ElevationSwitch::Members)}, 20264},
    {SharedSettingForm::Format, {FormatForm::UnitSystem}, 20271},
    {SharedSettingForm::Format, {FormatForm::Section}, 21671},
    {SharedSettingForm::Format, {FormatForm::Force}, 20453},
    {SharedSettingForm::Format, {FormatForm::PrinterResultsFont}, 20273},
    {SharedSettingForm::Format, {FormatForm::ScreenResultsFont}, 20320},
    {SharedSettingForm::Format, {FormatForm::PrinterDiagramFont}, 20321},
    {SharedSettingForm::Format, {FormatForm::ScreenDiagramFont}, 20322},
    {SharedSettingForm::Company,
     {CompanyForm::Name, CompanyForm::Address, CompanyForm::Phone, CompanyForm::Fax},
     20260},
    {SharedSettingForm::Project,
     {ProjectLinesForm::Line1, ProjectLinesForm::Line2, ProjectLinesForm::Line3, ProjectLinesForm::Line4},
     20284},
};

}  // namespace

static void Prompt(CWnd& page, int control, const std::string& text) {
  page.Listen(control, Notify::FocusGained, [text] { WLApp::Get().GetMainFrame().SetMessageText(text); });
}

// Adds prompts that say in which drawings each load is shown, as in Uplift: shown in the plan.
static void PromptLoads(CWnd& page) {
  constexpr const char* places[] = {"plan", "elevation", "report"};
  for (const SettingRow& row : GetLoadRows()) {
    const int number = row.control - LoadsPage::FirstOption;
    const char* name = LoadDisplay::GetName(static_cast<LoadOption>(number % LoadsPage::PerView));
    Prompt(page, row.control, Format("%s: shown in the %s.", name, places[number / LoadsPage::PerView]));
  }
}

void ShowSettingPrompts(CWnd& page, int form) {
  if (form == LoadsPage::Form) PromptLoads(page);
  for (const PromptRow& row : prompts) {
    if (row.form != (form == ViewPage::ElevationForm ? int{ViewPage::PlanForm} : form)) continue;
    for (const int control : row.controls) Prompt(page, control, LoadText(row.text));
  }
}
