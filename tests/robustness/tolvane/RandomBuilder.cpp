#include "tests/robustness/tolvane/RandomBuilder.h"

#include <cmath>
#include <cstring>

#include "building/design/DesignBuilding.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/Restraints.h"
#include "building/structure/UpdateShearLines.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "layoutapp/files/LayoutArchive.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/logs/RunLogs.h"
#include "layoutapp/report/BuildingReport.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/run/FramingDesign.h"
#include "member/model/ModelMembers.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "tests/robustness/RandomEntry.h"

namespace {

struct Step {
  int command;
  LayoutAction action;
};
constexpr Step Steps[] = {
    {LayoutCommand::Blocks, LayoutAction::Blocks},     {LayoutCommand::Walls, LayoutAction::Walls},
    {LayoutCommand::Openings, LayoutAction::Openings}, {LayoutCommand::JoistAreas, LayoutAction::JoistAreas},
    {LayoutCommand::Beams, LayoutAction::Beams},       {LayoutCommand::Columns, LayoutAction::Columns},
    {LayoutCommand::Roofs, LayoutAction::Roofs},       {LayoutCommand::Generation, LayoutAction::Generation},
    {LayoutCommand::Loads, LayoutAction::Loads}};

constexpr LayoutAction FramingSteps[] = {LayoutAction::JoistAreas, LayoutAction::Beams, LayoutAction::Columns};

std::vector<uint8_t> Store(LayoutContent content) {
  std::vector<uint8_t> file;
  SettleRestraints(content.structure);
  StructureArchiving archiving;
  CArchive archive(file);
  LayoutArchive().Serialize(archive, content, archiving);
  return file;
}

std::string DescribeDifference(const std::vector<uint8_t>& one, const std::vector<uint8_t>& other) {
  const auto place = std::ranges::mismatch(one, other).in1 - one.begin();
  return Format("%d and %d bytes, from %d on", int(one.size()), int(other.size()), int(place));
}

// True if two lines of results are the same except for the last digits of their numbers.
bool AreAlike(const std::string& one, const std::string& other) {
  const std::vector<std::string> cells = Split(one, ','), others = Split(other, ',');
  return std::ranges::equal(cells, others, [](const std::string& a, const std::string& b) {
    char *endOfA = nullptr, *endOfB = nullptr;
    const double x = std::strtod(a.c_str(), &endOfA), y = std::strtod(b.c_str(), &endOfB);
    return a == b || (std::string_view(endOfA) == endOfB && std::abs(x - y) <= 1.01 + 0.005 * std::abs(x));
  });
}

// Returns the lines, but with two rows instead of one for both directions. A table joins two directions if all their
// numbers are the same, which may depend on the last digit.
std::vector<std::string> SplitByDirection(const std::vector<std::string>& lines) {
  std::vector<std::string> split;
  for (std::string line : lines) {
    const size_t known = split.size();
    for (const char* both : {",Both,", ",N-S,", ",E-W,"})
      if (const size_t place = line.find(both); place != line.npos && split.size() == known) {
        line.replace(place, strlen(both), ",,");
        split.push_back(line);
      }
    for (const char* one : {",S->N,", ",N->S,", ",W->E,", ",E->W,"}) line = ReplaceAll(line, one, ",,");
    split.push_back(std::move(line));
  }
  return split;
}

// Returns the sum of the loads of each kind, for each level and direction.
std::map<std::string, double> SumLoads(const WStructure& structure) {
  std::map<std::string, double> sums;
  for (const WLoad* load : structure.loads)
    sums[Format("%s, level %d, direction %d", GetLoadKindName(load->GetLoadType()), load->GetLevel(),
                int(load->GetLineOrientation()))] += load->GetTotal();
  return sums;
}

void ExpectPlaces(const ShownDrawing& drawing) {
  const ShownPicture& picture = drawing.picture;
  bool whole = true;
  const auto look = [&](const WPoint& at) {
    whole &= std::isfinite(at.x) && std::isfinite(at.y) && std::isfinite(at.z);
  };
  for (const ShownShape& shape : picture.shapes) std::ranges::for_each(shape.points, look);
  for (const ShownArrow& arrow : picture.arrows) look(arrow.from), look(arrow.to);
  for (const ShownMarker& marker : picture.markers) look(marker.at);
  for (const ShownText& text : picture.texts) look(text.anchor), ExpectNumbers(text.text);
  for (const ShownDimension& dimension : picture.dimensions) ExpectNumbers(dimension.text);
  for (const ShownKey* key : {&drawing.above, &drawing.below})
    for (const KeyBlock& block : *key)
      for (const KeyEntry& entry : block.entries) ExpectNumbers(entry.text);
  if (!whole) ReportFault("something is drawn at no place");
}

}  // namespace

std::vector<uint8_t> Store(const WStructure& structure) {
  const SetRevert display(DisplayUnitSystem, StoredUnitSystem);  // new settings use the display units
  LayoutContent content;
  content.structure = structure;
  // Leaves out a value that depends on the weights, which undo doesn't restore.
  content.structure.generation.ofOlderRules.fill(false);
  // Leaves out a value that depends on the last design.
  content.structure.generation.redundancyFactor = 1;
  return Store(std::move(content));
}

void ExpectSameResults(const LayoutContent& building, const LayoutContent& other, const LayoutWorkspace& workspace,
                       const std::string& how) {
  const auto design = [&](const LayoutContent& content) {
    WProgress nobodyWatches;
    LayoutResults results;
    results.design = std::make_shared<const BuildingDesignResults>(
        DesignBuilding(content.structure, MakeDesignInput(content, RunExtent::Design), nobodyWatches));
    results.settings = SettingsFor(workspace.settings, content.settings);
    return SplitByDirection(Split(RenderResultsCsv(content, results, results.settings), '\n'));
  };
  const std::vector<std::string> before = design(building), after = design(other);
  if (const auto [one, two] = std::ranges::mismatch(before, after, AreAlike);
      before.size() != after.size() || one != before.end())
    ReportFault(how + " it has other results: " + (one == before.end() ? "more" : *one) +
                "\n  then: " + (two == after.end() ? "fewer" : *two));
}

void DrawingStates::Check(const LayoutEditor& editor, const std::string& gesture) {
  const auto [known, isNew] = buildings_.try_emplace(editor.GetDrawingState());
  std::vector<uint8_t> building = Store(editor.GetStructure());
  if (!isNew && known->second != building)
    ReportFault(Format("after %s: state %d is another building: %s", gesture, known->first,
                       DescribeDifference(known->second, building)));
  known->second = std::move(building);
  constexpr size_t MostStates = 30;
  if (buildings_.size() > MostStates) buildings_.erase(buildings_.begin());
}

RandomBuilder::RandomBuilder(LayoutEditor& editor, LayoutWorkspace& workspace, Round& round)
    : editor_(editor), workspace_(workspace), round_(round) {
  walls_.library = &workspace.standardWalls;
  walls_.products = openings_.products = &workspace.GetProducts();
  framing_.library = &workspace.standardWalls;
}

float RandomBuilder::Foot() const {
  return IsMetricBasis() ? 300 : 12;
}

void RandomBuilder::Work(int gestures) {
  for (; gestures > 0; --gestures) {
    MakeGesture();
    CountOutcome("gestures");
  }
}

void RandomBuilder::MakeGesture() {
  std::string gesture = "drag";
  const size_t what = round_.Below(100);
  if (what < 8) {
    gesture = "go on", GoOn();
  } else if (what < 14) {
    gesture = what < 11 ? "undo" : "redo";
    TellStep(gesture);
    for (size_t times = 1 + round_.Below(3); times > 0; --times) what < 11 ? editor_.Undo() : editor_.Redo();
  } else if (what < 18) {
    gesture = "delete";
    TellStep(gesture);
    if (Chance(15) && tools_.CanSelectAll()) tools_.SelectAll();
    if (tools_.CanJoinWalls() && Chance(50)) tools_.JoinWalls();
    if (tools_.CanDelete()) tools_.Delete();
  } else if (what < 21) {
    gesture = "site", EnterSite();
  } else if (what < 24) {
    gesture = "settings", EnterSettings();
  } else if (what < 60) {
    gesture = "entry", EnterInForm();
  } else if (GetContent().action == LayoutAction::Loads) {
    gesture = "load", EnterLoad();
  } else {
    Drag();
  }
  CheckState(gesture);
}

// --- Choosing what to draw next, and drags with the mouse ---

bool RandomBuilder::IsOffered(int command) const {
  return GetCommandState(command, editor_, LayoutView(), workspace_.settings.options).enabled;
}

void RandomBuilder::GoOn() {
  const auto* now = std::ranges::find(Steps, GetContent().action, &Step::action);
  const auto* next = now;
  while (next < std::end(Steps) && (next == now || !IsOffered(next->command))) ++next;
  const Step& step = next < std::end(Steps) && Chance(75) ? *next : round_.Pick(Steps);
  if (!IsOffered(step.command)) return;
  TellStep(Format("action %d", int(step.action)));
  editor_.SetAction(step.action);
  if (Chance(60) && IsOffered(LayoutCommand::CopyLevelUp)) editor_.CopyLevelUp();
  if (Chance(30)) editor_.SetLevel(1 + int(round_.Below(4)));
}

// Returns a point in the plan: often one where something begins or ends, so that drawn lines meet.
PlanMouse RandomBuilder::PickPlace() {
  PlanMouse mouse{.position = {float(round_.Below(120)) / 2 * Foot(), float(round_.Below(80)) / 2 * Foot()},
                  .tolerance = Foot() / 2,
                  .shift = Chance(20),
                  .ctrl = Chance(10)};
  const WStructure& structure = GetStructure();
  if (const WWallArray& walls = structure.walls; !walls.IsEmpty() && Chance(60)) {
    const WShearWall& wall = *walls[int(round_.Below(walls.GetSize()))];
    const float share = Chance(50) ? float(round_.Below(2)) : float(round_.Below(9)) / 8;
    mouse.position = (wall.GetLowEnd() + wall.GetBaseDirection() * share).InPlan();
  } else if (const WBlockArray& blocks = structure.blocks; !blocks.IsEmpty() && Chance(60)) {
    const WBlock& block = *blocks[int(round_.Below(blocks.GetSize()))];
    mouse.position = block.GetOrigin();
    if (Chance(50)) mouse.position.x += block.GetWidthX();
    if (Chance(50)) mouse.position.y += block.GetDepthY();
  }
  mouse.position.z = 0;
  return mouse;
}

void RandomBuilder::Drag() {
  const PlanMouse from = PickPlace();
  PlanMouse to = Chance(30) ? from : PickPlace();
  if (Chance(40)) (Chance(50) ? to.position.x : to.position.y) = Chance(50) ? from.position.x : from.position.y;
  TellStep(Format("drag from %g, %g to %g, %g", from.position.x, from.position.y, to.position.x, to.position.y));
  tools_.Press(from);
  tools_.Move(to);
  tools_.GetPreview();
  tools_.GetCursor(to);
  if (Chance(5)) tools_.Abort();
  tools_.Release(to);
}

// --- Random entries in forms ---

std::vector<RandomBuilder::Form> RandomBuilder::GetForms() {
  const auto shared = [](const LayoutSubject& subject) { return Form{subject.describe, subject.apply}; };
  const auto frame = [this](FramingKind kind) -> std::vector<Form> {
    framing_.current = kind == FramingKind::Beam     ? &CurrentStandardBeamIndex
                       : kind == FramingKind::Column ? &CurrentStandardColumnIndex
                                                     : &workspace_.standardJoistArea;
    framing_.drawnAngle = kind == FramingKind::Beam ? &workspace_.beamAngle : &workspace_.areaAngle;
    FramingChoices& choices = framing_;
    return {{[=, &choices](const LayoutInput& input) { return DescribePlace(input, kind, choices); },
             [=, &choices](LayoutInput& input, const FieldEntry& entry) {
               return ApplyPlace(input, kind, choices, entry);
             }},
            {[=, &choices](const LayoutInput& input) { return DescribeStandards(input, kind, choices); },
             [=, &choices](LayoutInput& input, const FieldEntry& entry) {
               return ApplyStandards(input, kind, choices, entry);
             }},
            {[=, &choices](const LayoutInput& input) { return DescribeMembers(input, kind, choices); },
             [=, &choices](LayoutInput& input, const FieldEntry& entry) {
               return ApplyToMembers(input, kind, choices, entry);
             }}};
  };
  const auto own = [](auto describe, auto apply, auto& choices) {
    return Form{[=, &choices](const LayoutInput& input) { return describe(input, choices); },
                [=, &choices](LayoutInput& input, const FieldEntry& entry) { return apply(input, choices, entry); }};
  };
  switch (GetContent().action) {
    case LayoutAction::Blocks:
      return {shared(BlockInput), shared(LevelInput), shared(DiaphragmInput), shared(BracingInput), shared(SwayInput)};
    case LayoutAction::Roofs: return {shared(RoofInput)};
    case LayoutAction::Walls: return {own(DescribeWalls, ApplyWalls, walls_)};
    case LayoutAction::Openings: return {own(DescribeOpenings, ApplyOpenings, openings_)};
    case LayoutAction::Generation:
      return {{DescribeGeneration, [this](LayoutInput& input, const FieldEntry& entry) {
                 return ApplyGeneration(input, generation_, entry);
               }}};
    case LayoutAction::Loads: return {own(DescribeLoadList, ApplyLoadList, loads_)};
    case LayoutAction::JoistAreas: return frame(FramingKind::JoistArea);
    case LayoutAction::Beams: return frame(FramingKind::Beam);
    case LayoutAction::Columns: return frame(FramingKind::Column);
    default: return {};
  }
}

// Returns the files with the form that stands beside the plan.
FormFiles RandomBuilder::GetFormFiles() const {
  switch (GetContent().action) {
    case LayoutAction::Walls: return {"tolvane/forms/walls"};
    case LayoutAction::Openings: return {"tolvane/forms/openings"};
    case LayoutAction::Generation:
    case LayoutAction::Loads: return {"tolvane/forms/loads"};
    case LayoutAction::JoistAreas:
    case LayoutAction::Beams:
    case LayoutAction::Columns: return {"tolvane/forms/framing", "common/forms/members"};
    default: return {"tolvane/forms/structure"};
  }
}

FieldStates RandomBuilder::TakeFormInputs(FieldStates fields) const {
  fields = TakeInputs(std::move(fields), GetFormFiles());
  // Beams and columns have a caption with the number of a field for joist areas.
  const LayoutAction action = GetContent().action;
  if (action == LayoutAction::Beams || action == LayoutAction::Columns)
    std::erase_if(fields, [](const FieldState& field) { return field.control == FramingForm::Caption; });
  return fields;
}

std::optional<FieldEntry> RandomBuilder::MakeEntry(const FieldStates& fields) {
  const bool frames = std::ranges::count(FramingSteps, GetContent().action) > 0;
  return PickEntry(fields, round_, frames ? GetPlainTexts() : std::set<int>());
}

void RandomBuilder::EnterInForm() {
  const std::vector<Form> forms = GetForms();
  if (forms.empty()) return;
  const LayoutSettings settings = GetSettings();
  const AppliedSettings applied(settings);
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const Form& form = round_.Pick(forms);
  if (Chance(30))
    TypeAgain([&] { return TakeFormInputs(form.describe(input)); },
              [&](const FieldEntry& entry) { return form.apply(input, entry); }, round_, GetPlainTexts());
  if (const auto entry = MakeEntry(TakeFormInputs(form.describe(input))))
    if (const Refusal refusal = form.apply(input, *entry)) ExpectNumbers(*refusal);
  for (const Form& each : forms)
    for (const FieldState& field : each.describe(input)) ExpectNumbers(field.GetText());
}

void RandomBuilder::EnterSite() {
  const LayoutSettings settings = GetSettings();
  const AppliedSettings applied(settings);
  SiteDraft draft(GetStructure(), settings);
  for (size_t entries = 1 + round_.Below(4); entries > 0; --entries) {
    const SiteRows rows = Chance(50) ? GetWindRows() : GetSeismicRows();
    if (const auto entry = MakeEntry(TakeInputs(DescribeSite(rows, draft), {"tolvane/forms/site"})))
      ApplySite(rows, draft, *entry);
    TypeAgain([&] { return TakeInputs(DescribeSite(rows, draft), {"tolvane/forms/site"}); },
              [&](const FieldEntry& entry) { return ApplySite(rows, draft, entry); }, round_);
  }
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    content.structure.site = draft.GetResult();
    return {};
  });
}

void RandomBuilder::EnterSettings() {
  using MakeRows = SettingRows (*)();
  static constexpr MakeRows Pages[] = {GetDesignRows, GetDesignRows, GetHolddownRows, GetDefaultsRows, GetLoadRows};
  const LayoutSettings settings = GetSettings();
  const AppliedSettings applied(settings);
  LayoutSettingsDraft draft{.settings = settings, .structure = &GetStructure()};
  for (size_t entries = 1 + round_.Below(3); entries > 0; --entries) {
    const SettingRows rows = round_.Pick(Pages)();
    if (const auto entry = MakeEntry(TakeInputs(Describe(rows, draft), {"tolvane/forms/settings"})))
      Apply(rows, draft, *entry);
    TypeAgain([&] { return TakeInputs(Describe(rows, draft), {"tolvane/forms/settings"}); },
              [&](const FieldEntry& entry) { return Apply(rows, draft, entry); }, round_);
  }
  editor_.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
    ApplySettings(content, draft.settings.GetSaved(), [](const std::string&) {});
    return {};
  });
}

void RandomBuilder::EnterLoad() {
  const LayoutSettings settings = GetSettings();
  const AppliedSettings applied(settings);
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  NewLoad load(input, nullptr);
  for (size_t entries = 2 + round_.Below(6); entries > 0; --entries)
    if (const auto entry = MakeEntry(TakeInputs(load.Describe(input), {"tolvane/forms/loads"})))
      load.Apply(input, *entry);
  TypeAgain([&] { return TakeInputs(load.Describe(input), {"tolvane/forms/loads"}); },
            [&](const FieldEntry& entry) { return load.Apply(input, entry); }, round_);
  if (!load.Check(input)) load.Add(input);
}

// --- Generating loads, designing and saving ---

void RandomBuilder::GenerateAndDesign() {
  const LayoutRunPlace place{workspace_, JoinPath(round_.folder, "House")};
  TellStep("generate loads");
  if (IsOffered(LayoutCommand::Generation) && !CheckGeneration(GetContent().generationPreferences))
    ExpectNumbers(GenerateLayoutLoads(editor_, place).message);
  generatedFor_ = GetContent().generationPreferences;
  CheckState("generation");
  Look();
  if (IsOffered(LayoutCommand::DesignFraming) && Chance(30)) DesignFraming();
  if (!IsOffered(LayoutCommand::Design)) return;
  ExpectPassToRestOnNumbers([&] {
    WProgress nobodyWatches;
    const LayoutContent& content = GetContent();
    return DesignBuilding(content.structure, MakeDesignInput(content, RunExtent::Design), nobodyWatches).passed;
  });
  TellStep("design and report");
  const RunReport run = RunLayoutDesign(editor_, place);
  CountOutcome(run.outcome != LateralOutcome::Done ? "not designed" : run.passed ? "passed" : "failed");
  ExpectNumbers(run.message);
  const LayoutSettings settings = GetSettings();
  const AppliedSettings applied(settings);
  const LayoutResults& results = editor_.GetResults();
  const ReportChoice choice{.settings = settings};
  ExpectNumbers(Describe(BuildBuildingReport(BuildingReportInput(GetContent(), results, choice))));
  if (results.design) ExpectNumbers(RenderResultsCsv(GetContent(), results, results.settings));
  for (const RunLog& log : GetRunLogs()) ExpectNumbers(WriteRunLog(log, results, ""));
  Look();
  if (Chance(20) && IsOffered(LayoutCommand::ApplyDesigns))
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) { return TakeDesigns(content, results); });
  CheckState("design");
}

void RandomBuilder::DesignFraming() {
  TellStep("framing");
  const auto parts = GetPartsToDesign(GetContent(), editor_.GetSelection());
  ExpectNumbers(WriteFramingReport(::DesignFraming(GetContent(), GetSettings(), parts)));
}

void RandomBuilder::Look() {
  TellStep("draw");
  UpdateForces(editor_);
  const LayoutSettings settings = GetSettings();
  const AppliedSettings applied(settings);
  LayoutView view;
  const int lines = int(std::ssize(GetStructure().lines));
  view.line = lines > 0 ? int(round_.Below(lines)) : -1;
  view.elevationLevels = {1, GetStructure().GetLevelCount()};
  const DrawingInput input{.content = GetContent(),
                           .selection = editor_.GetSelection(),
                           .options = settings.options,
                           .view = view,
                           .results = editor_.GetShownResults(),
                           .framingLoads = editor_.GetShownFramingLoads()};
  ExpectPlaces(DescribePlan(input));
  ExpectPlaces(DescribeElevation(input));
}

void RandomBuilder::CompareLoads() {
  TellStep("compare loads");
  WProgress nobodyWatches;
  const auto design = DesignBuilding(GetStructure(), MakeDesignInput(GetContent(), RunExtent::Design), nobodyWatches);
  if (!design.passed) return CountOutcome("does not pass");
  LayoutContent afresh = GetContent();
  afresh.generationPreferences = generatedFor_;
  LayoutEditor editor(afresh);
  editor.getWallModels = editor_.getWallModels;
  editor.getFramingModels = editor_.getFramingModels;
  const LayoutRunPlace place{workspace_, JoinPath(round_.folder, "Again")};
  if (GenerateLayoutLoads(editor, place).outcome != LateralOutcome::Done) return CountOutcome("no loads");
  const std::map<std::string, double> now = SumLoads(GetStructure()), then = SumLoads(afresh.structure);
  for (const auto& [name, total] : then) {
    const auto found = now.find(name);
    const double known = found == now.end() ? 0 : found->second;
    if (std::abs(total) > 1.03 * std::abs(known) + 10) ReportFault(Format("%s: %g, anew %g", name, known, total));
  }
  CountOutcome("loads of now");
}

void RandomBuilder::SaveAndOpen() {
  TellStep("save and open");
  const std::string path = JoinPath(round_.folder, IsUSA() ? "Saved.qswu" : "Saved.qswc");
  WriteLayoutFile(path, GetContent());
  LayoutContent opened = ReadLayoutFile(path, workspace_.settings).content;
  UpdateShearLines(opened.structure, opened.settings.design);
  const std::vector<uint8_t> saved = Store(GetStructure()), again = Store(opened.structure);
  if (saved != again) ReportFault("opened again it differs: " + DescribeDifference(saved, again));
  const LayoutSavedSettings &now = GetContent().settings, &then = opened.settings;
  // The comparison takes most formats from `own`, because they belong to the program and not to the document.
  const LayoutSettings& own = workspace_.settings;
  if (SettingsFor(own, now) != SettingsFor(own, then) &&
      RunningProgram != ProgramId::Pavrel)  // Pavrel's files don't have the design's settings
    ReportFault(Format("opened again it has other settings: design %d, hold-downs %d, defaults %d, loads %d, views %d",
                       now.design == then.design, now.holddowns == then.holddowns,
                       now.buildingDefaults == then.buildingDefaults, now.loadDisplay == then.loadDisplay,
                       now.plan == then.plan && now.elevation == then.elevation));
  TellStep("open and design");
  opened = OpenBuilding(path, workspace_).content;
  // Opening changes wet lumber to dry if there is sheathing that must stay dry, and tells the user.
  opened.settings = GetContent().settings;
  if (!IsOffered(LayoutCommand::Design)) return;
  ExpectSameResults(GetContent(), opened, workspace_, "opened again");
  CountOutcome("opened again");
}
