#include "layoutapp/ui/app/LayoutViews.h"

#include <algorithm>
#include <iterator>

#include "layoutapp/ui/app/LogView.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/elevation/WLElevationView.h"
#include "layoutapp/ui/input/WLBlockInputView.h"
#include "layoutapp/ui/input/WLFramingInputViews.h"
#include "layoutapp/ui/input/WLImportInputView.h"
#include "layoutapp/ui/input/WLLoadGenerationInputView.h"
#include "layoutapp/ui/input/WLOpeningInputView.h"
#include "layoutapp/ui/input/WLRoofInputView.h"
#include "layoutapp/ui/input/WLWallInputView.h"
#include "layoutapp/ui/loads/WLLoadEditView.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "layoutapp/ui/products/HolddownProductsDlg.h"
#include "layoutapp/ui/report/WLEnhancedResultsView.h"
#include "layoutapp/ui/settings/WLSettingsSheet.h"
#include "layoutapp/ui/site/WSSiteDlg.h"

namespace {

template <class View>
std::unique_ptr<CView> Make() {
  return std::make_unique<View>();
}

struct ViewRow {
  LayoutTab tab;
  std::unique_ptr<CView> (*make)();
};
constexpr ViewRow Views[] = {
    {LayoutTab::Plan, Make<WLPlanView>},       {LayoutTab::Elevation, Make<WLElevationView>},
    {LayoutTab::GenerationLog, Make<LogView>}, {LayoutTab::WindLog, Make<LogView>},
    {LayoutTab::SeismicLog, Make<LogView>},    {LayoutTab::TorsionLog, Make<LogView>},
    {LayoutTab::WallDesignLog, Make<LogView>}, {LayoutTab::Results, Make<WLEnhancedResultsView>},
    {LayoutTab::Framing, Make<LogView>},
};

struct LayoutForm {
  LayoutAction action;
  std::unique_ptr<CView> (*make)();
};
constexpr LayoutForm Forms[] = {
    {LayoutAction::Import, Make<WLImportInputView>},  {LayoutAction::Blocks, Make<WLBlockInputView>},
    {LayoutAction::Walls, Make<WLWallInputView>},     {LayoutAction::Openings, Make<WLOpeningInputView>},
    {LayoutAction::Roofs, Make<WLRoofInputView>},     {LayoutAction::Generation, Make<WLLoadGenerationInputView>},
    {LayoutAction::Loads, Make<WLLoadEditView>},      {LayoutAction::Beams, Make<WLBeamInputView>},
    {LayoutAction::Columns, Make<WLColumnInputView>}, {LayoutAction::JoistAreas, Make<WLJoistInputView>},
};

struct DialogRow {
  LayoutDialog which;
  bool ofBuilding;
  void (*run)(WLDocument*);
};
const std::initializer_list<DialogRow> Dialogs = {
    {LayoutDialog::Settings, false, [](WLDocument* document) { EditLayoutSettings(document); }},
    {LayoutDialog::DefaultSettings, false,
     [](WLDocument* document) { EditLayoutSettings(document, SettingsPart::Defaults); }},
    {LayoutDialog::HolddownSettings, false,
     [](WLDocument* document) { EditLayoutSettings(document, SettingsPart::Holddowns); }},
    {LayoutDialog::LoadSettings, true, [](WLDocument* document) { EditLayoutSettings(document, SettingsPart::Loads); }},
    {LayoutDialog::ViewSettings, true,
     [](WLDocument* document) {
       const bool elevation = document->GetView().tab == LayoutTab::Elevation;
       EditLayoutSettings(document, elevation ? SettingsPart::ElevationView : SettingsPart::PlanView);
     }},
    {LayoutDialog::ProjectSettings, true,
     [](WLDocument* document) { EditLayoutSettings(document, SettingsPart::Project); }},
    {LayoutDialog::Products, false, [](WLDocument* document) { EditHolddownProducts(document); }},
    {LayoutDialog::Site, true, [](WLDocument* document) { EditSite(*document); }},
};

template <class Rows, class Key, class Member>
auto Find(const Rows& rows, Key key, Member member) {
  const auto found = std::ranges::find(rows, key, member);
  return found == std::end(rows) ? nullptr : &*found;
}

}  // namespace

bool HasLayoutView(LayoutTab tab) {
  return Find(Views, tab, &ViewRow::tab) != nullptr;
}
std::unique_ptr<CView> MakeLayoutView(LayoutTab tab) {
  const ViewRow* row = Find(Views, tab, &ViewRow::tab);
  return row ? row->make() : nullptr;
}

bool HasInputForm(LayoutAction action) {
  return Find(Forms, action, &LayoutForm::action) != nullptr;
}
std::unique_ptr<CView> MakeInputForm(LayoutAction action) {
  const LayoutForm* row = Find(Forms, action, &LayoutForm::action);
  return row ? row->make() : nullptr;
}

bool HasLayoutDialog(LayoutDialog which) {
  return Find(Dialogs, which, &DialogRow::which) != nullptr;
}
bool NeedsBuilding(LayoutDialog which) {
  const DialogRow* row = Find(Dialogs, which, &DialogRow::which);
  return row && row->ofBuilding;
}
void RunLayoutDialog(LayoutDialog which, WLDocument* document) {
  if (const DialogRow* row = Find(Dialogs, which, &DialogRow::which)) row->run(document);
}
