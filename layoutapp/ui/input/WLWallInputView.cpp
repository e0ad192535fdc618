#include "layoutapp/ui/input/WLWallInputView.h"

#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WShowOnceMessageBox.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

namespace {
constexpr int Form = 20154, GroupChanged = 62114, LineLoadChanged = 62144;
}  // namespace

WLWallInputView::WLWallInputView() : LayoutInputView(Form) {}

void WLWallInputView::BindSubjects() {
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  choices_.library = &workspace.standardWalls;
  choices_.products = &workspace.GetProducts();
  choices_.saveLibrary = [this, &workspace](const StandardWallDraft& saved, bool withWalls) {
    if (withWalls) WLDocument::Of(*this).StandardWallsSaved();
    TellFailures([&] {
      workspace.OfferStandardWallsOfBuilding();
      workspace.SaveStandardWalls();
      workspace.ChangeBuildingDefaults([&](BuildingDefaults& defaults) { saved.Follow(defaults); });
    });
  };
  choices_.tellGroup = [this, &workspace](const std::string& group) {
    workspace.standardWallsChanged = true;
    WShowOnceMessageBox(FormatNumbered(LoadText(GroupChanged), group), this).ShowOnce(workspace.groupNoticeToCome);
  };
  choices_.tellLineLoad = [this, &workspace](const std::string& line) {
    WShowOnceMessageBox(Format(LoadText(LineLoadChanged), line), this).ShowOnce(workspace.lineLoadNoticeToCome);
  };
  Bind([this](const LayoutInput& input) { return DescribeWalls(input, choices_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyWalls(input, choices_, entry); });
  constexpr int holddownTab = 2;
  const LayoutFeatures features = GetLayoutFeatures();
  if (features.designInput) Control<CTabCtrl>(WallForm::Details).ShowItem(holddownTab, features.holddowns);
  AddDialogButton(WallForm::Products, LayoutDialog::Products);
  AddDialogButton(WallForm::HolddownSettings, LayoutDialog::HolddownSettings);
  AddTiedownButtons(WallForm::RodDetails, /*ofOpening=*/false);
  AddPrompts();
}

void WLWallInputView::AddPrompts() {
  constexpr std::pair<int, int> prompts[] = {
      {WallForm::StandardWall, 21606}, {WallForm::Line, 21607},         {WallForm::Place, 21608},
      {WallForm::Start, 21609},        {WallForm::End, 21610},          {WallForm::Name, 20288},
      {WallForm::Type, 20289},         {WallForm::Material, 20292},     {WallForm::Thickness, 20293},
      {WallForm::Orientation, 20294},  {WallForm::Fastener, 20295},     {WallForm::FastenerSize, 20296},
      {WallForm::EdgeSpacing, 20297},  {WallForm::FieldSpacing, 20298}, {WallForm::Diameter, 20347},
      {WallForm::StudMaterial, 20299}, {WallForm::StudSpecies, 20300},  {WallForm::StudSpacing, 20301},
      {WallForm::EndStuds[0], 29072},  {WallForm::EndStuds[1], 29073}};
  for (const auto& [control, text] : prompts) AddPrompt(control, text);
}
