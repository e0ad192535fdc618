#pragma once
// Draws and designs buildings without opening the window of the program, with the same mouse actions
// and forms as a user. Lengths are in feet in the US and in metres in Canada. Typed values are in the
// units that the form shows. Messages go to the error stream. If the program asks a question, the
// answer is the one that leads to the larger force.
#include <filesystem>

#include "common/app/OXRApp.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/report/BuildingReport.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/run/LayoutRun.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "tests/platform/core/TestFolder.h"

class HouseDriver {
 public:
  struct Form {
    std::function<FieldStates(const LayoutInput&)> describe;
    std::function<Refusal(LayoutInput&, const FieldEntry&)> apply;
  };

  explicit HouseDriver(REGION region) : scope_(region) {
    setenv("SUITE_DATA", folder_.path.c_str(), 1);
    app_.InitInstance(SuiteBuild{region});
    workspace_ = LayoutWorkspace::Start(app_);
    walls_.library = &workspace_->standardWalls;
    walls_.products = openings_.products = &workspace_->GetProducts();
  }
  void Begin() {
    editor_.reset();
    content_ = workspace_->MakeNewContent();
    SettingsFor(workspace_->settings, content_.settings).Apply();
    editor_ = std::make_unique<LayoutEditor>(content_);
    editor_->getWallModels = [this] { return workspace_->MakeWallModels(content_); };
  }
  LayoutEditor& GetEditor() { return *editor_; }
  const LayoutWorkspace& GetWorkspace() const { return *workspace_; }
  const WStructure& GetStructure() const { return content_.structure; }
  static double GetUnit() { return IsUSA() ? 12 : 1000; }  // Returns the stored length of 1 ft or 1 m.

  // Drags the mouse from one point to another. `shift`: holds the Shift key, which
  // moves the wall or block at the first point.
  void Drag(double x1, double y1, double x2, double y2, bool shift = false) {
    const auto at = [](double x, double y) { return WPoint(float(x * GetUnit()), float(y * GetUnit())); };
    PlanTools tools(*editor_);
    PlanMouse mouse{.position = at(x1, y1), .tolerance = 1, .shift = shift};
    tools.Press(mouse);
    mouse.position = at(x2, y2);
    tools.Move(mouse), tools.Release(mouse);
  }
  void SelectWalls(const std::function<bool(const WShearWall&)>& test) {
    LayoutSelection selection;
    for (int i = 0; i < GetStructure().walls.GetSize(); ++i)
      if (test(*GetStructure().walls[i])) selection.walls.push_back(i);
    editor_->Select(selection);
  }

  // These functions return the forms for the selected walls or openings, and for the site.
  Form GetWalls() {
    return {[this](const LayoutInput& input) { return DescribeWalls(input, walls_); },
            [this](LayoutInput& input, const FieldEntry& entry) { return ApplyWalls(input, walls_, entry); }};
  }
  Form GetOpenings() {
    return {[this](const LayoutInput& input) { return DescribeOpenings(input, openings_); },
            [this](LayoutInput& input, const FieldEntry& entry) { return ApplyOpenings(input, openings_, entry); }};
  }
  static Form GetSite(SiteRows (*rows)()) {
    return {[=](const LayoutInput& input) {
              return DescribeSite(rows(), {input.GetStructure(), input.settings});
            },
            [=](LayoutInput& input, const FieldEntry& entry) -> Refusal {
              SiteDraft draft(input.GetStructure(), input.settings);
              if (Refusal refusal = ApplySite(rows(), draft, entry)) return refusal;
              return input.Change([&](LayoutContent& content) -> Refusal {
                content.structure.site = draft.GetResult();
                return {};
              });
            }};
  }
  // Types a value, chooses the line of a list that begins with `text`, ticks a box or presses a
  // button. False if the form doesn't accept it.
  bool Set(const Form& form, int control, const std::string& text = "", bool ticked = true) {
    const LayoutSettings settings = SettingsFor(workspace_->settings, content_.settings);
    const AppliedSettings applied(settings);
    LayoutInput input{*editor_, settings, GetLayoutFeatures()};
    const FieldStates fields = form.describe(input);
    const FieldState* field = FindField(fields, control);
    if (!field || !field->IsOffered()) return false;
    FieldEntry entry = MakeEntry(*field, text);
    entry.checked = ticked;
    if (field->choices && entry.index < 0) {
      const auto& lines = field->choices->texts;
      const auto found = std::ranges::find_if(lines, [&](const auto& line) { return line.starts_with(text); });
      if (found == lines.end()) return false;
      entry.index = int(found - lines.begin()), entry.text = *found;
    }
    return !form.apply(input, entry);
  }
  bool Set(const Form& form, int control, double value) { return Set(form, control, Format("%g", value)); }

  bool GenerateLoads() {
    return GenerateLayoutLoadsAnew(*editor_, {*workspace_, folder_ / "house"}).outcome == LateralOutcome::Done;
  }
  // Generates the loads again and designs the building. Writes the building, its report and its results to `base` plus
  // their extensions, unless `base` is empty.
  RunReport Design(const std::string& base) {
    const LayoutRunPlace place{*workspace_, folder_ / "house"};
    const RunReport loads = GenerateLayoutLoadsAnew(*editor_, place);
    return loads.outcome == LateralOutcome::Done ? RunDesign(base) : loads;
  }
  // Opens a building and designs it with the loads of its file.
  RunReport DesignFile(const std::string& path) {
    editor_.reset();
    content_ = OpenBuilding(path, *workspace_).content;
    SettingsFor(workspace_->settings, content_.settings).Apply();
    editor_ = std::make_unique<LayoutEditor>(content_);
    editor_->getWallModels = [this] { return workspace_->MakeWallModels(content_); };
    return RunDesign("");
  }
  // Designs the building after a change. `newLoads`: generates the loads again first.
  RunReport DesignAgain(bool newLoads) { return newLoads ? Design("") : RunDesign(""); }
  // Enters the walls as they were designed, and designs the building again.
  RunReport DesignAccepted(const std::string& base) {
    const auto accept = [&](LayoutContent& content) { return TakeDesigns(content, editor_->GetResults()); };
    if (const Refusal refusal = editor_->Change(LayoutHint::ModelChanged, accept))
      return {LateralOutcome::Refused, false, *refusal};
    return RunDesign(base);
  }

 private:
  RunReport RunDesign(const std::string& base) {
    const RunReport report = RunLayoutDesign(*editor_, {*workspace_, folder_ / "house"});
    if (base.empty()) return report;
    const LayoutResults& results = editor_->GetResults();
    const LayoutSettings settings = SettingsFor(workspace_->settings, content_.settings);
    const AppliedSettings applied(settings);
    const ReportChoice choice{.settings = settings};
    WriteLayoutFile(base + (IsUSA() ? ".qswu" : ".qswc"), content_);
    SaveTextFile(base + ".txt", Describe(BuildBuildingReport(BuildingReportInput(content_, results, choice))));
    SaveTextFile(base + ".csv", RenderResultsCsv(content_, results, results.settings));
    return report;
  }

  class WithoutWindow : public OXRApp {
   public:
    ProgramId GetProgramId() const override { return ProgramId::Tolvane; }
    int GetMainMenuId() const override { return LayoutText::ProgramTitle; }
    std::string_view GetPartnerProgram() const override { return "membrix"; }
  };

  const TestFolder folder_;
  const RegionScope scope_;
  WithoutWindow app_;
  std::unique_ptr<LayoutWorkspace> workspace_;
  LayoutContent content_;
  std::unique_ptr<LayoutEditor> editor_;
  WallFormChoices walls_;
  OpeningChoices openings_;
};
