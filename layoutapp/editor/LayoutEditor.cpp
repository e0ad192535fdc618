#include "layoutapp/editor/LayoutEditor.h"

#include <algorithm>
#include <functional>
#include <map>

#include "building/generation/LoadSources.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/PartialWind.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LineMaterials.h"
#include "building/structure/UpdateShearLines.h"
#include "common/base/SetRevert.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "common/geometry/StoredNumber.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/ShownForces.h"
#include "layoutapp/editor/FramingLosses.h"
#include "layoutapp/editor/LevelFields.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// The actions whose changes can be undone. This includes loads, which may be deleted by accident.
constexpr LayoutAction Undoable[] = {LayoutAction::Blocks,     LayoutAction::Walls, LayoutAction::JoistAreas,
                                     LayoutAction::Openings,   LayoutAction::Roofs, LayoutAction::Loads,
                                     LayoutAction::Generation, LayoutAction::Beams, LayoutAction::Columns};

constexpr float LeastWallHeight = 0.001f, MostKilometres = 10;
constexpr int TooLargeText = 64850, LoadsTooLargeText = 64849, LineIsAlikeText = 62138, LineIsOfOneKindText = 62139,
              HeldOnAllSegmentsText = 62195;

struct StoreyOfBlock {
  int block = -1, storey = 0;
};

std::optional<StoreyOfBlock> FindStoreyWithoutHeight(const WBlockArray& blocks) {
  for (int block = 0; block < blocks.GetSize(); ++block) {
    const WStoreyArray& storeys = blocks.GetAt(block)->storeys;
    for (int storey = 0; storey + 1 < std::ssize(storeys); ++storey)  // the last storey is the roof
      if (storeys[storey].height <= LeastWallHeight) return StoreyOfBlock{block, storey};
  }
  return {};
}

// Refuses a building that reaches more than 10 km from the origin, where stored coordinates are too coarse for walls.
// Also refuses loads that are too large for a file.
Refusal RefuseIfTooLarge(const WStructure& structure) {
  const float most = ToInternalLength(1000 * MostKilometres, Metric, Scale::Metre);
  const auto isWithin = [&](float place) { return std::abs(place) <= most; };  // false for NaN, too
  const bool fits =
      std::ranges::all_of(structure.points, [&](const WPoint& at) { return isWithin(at.x) && isWithin(at.y); }) &&
      std::ranges::all_of(structure.storeys,
                          [&](const WStorey& at) { return isWithin(at.elevation) && isWithin(at.height); }) &&
      std::ranges::all_of(structure.blocks, [&](const WBlock* block) {
        const WPoint low = block->GetOrigin();
        for (const float place : {low.x, low.y, low.x + block->GetWidthX(), low.y + block->GetDepthY(),
                                  block->GetRidgeCoordinate(), block->GetRidgeElevation()})
          if (!isWithin(place)) return false;
        return std::ranges::all_of(block->panels, [&](const WRoofPanel& roof) { return isWithin(roof.overhang); });
      });
  // True if a file can store the load. With a larger one the building couldn't be saved.
  const auto isStored = [](const WLoad* load) {
    return IsStoredNumber(load->GetMagnitude(WLoadEnd::Start)) && IsStoredNumber(load->GetMagnitude(WLoadEnd::End));
  };
  if (fits && !std::ranges::all_of(structure.loads, isStored)) return LoadText(LoadsTooLargeText);
  if (fits) return {};
  return Format(LoadText(TooLargeText), FormatLength(most, {.precision = 0, .label = true}));
}

// Adapts the levels for load generation if the number of levels changes, unless the user has chosen only some of them.
void FollowLevelCount(int former, LayoutContent& content) {
  const int levels = content.structure.GetLevelCount();
  WLoadGenerationPreferences& chosen = content.generationPreferences;
  if (levels != former && chosen.GetFirstLevel() <= 1 && chosen.GetLastLevel() >= former) chosen.levels = {1, levels};
  if (levels > 1) return;
  // Irregularities between storeys need several levels. The site form doesn't offer them for a single level.
  using enum SiteIrregularity;
  for (const SiteIrregularity which : {SoftStorey, WeakStorey, InPlaneOffset, ExtremeWeakStorey})
    content.structure.site.seismic.SetIrregularity(which, BothDirections, false);
}

}  // namespace

// --- making changes, and updating what depends on them ---

// Finds the new positions of the selected walls after others were removed.
class LayoutEditor::SelectedWalls {
 public:
  explicit SelectedWalls(const WWallArray& walls) : before_(walls.begin(), walls.end()) {}

  std::vector<int> Find(const WWallArray& now, const std::vector<int>& selected) const {
    if (now.GetSize() == std::ssize(before_) && std::ranges::equal(now, before_)) return selected;
    const auto stays = [&](const WShearWall* wall) { return now.IndexOf(wall) != -1; };
    std::vector<int> found;
    // If all walls are new, the whole structure was replaced by a copy with the same order of walls.
    const bool replaced = std::ranges::none_of(before_, stays);
    for (const int wall : selected)
      if (const int position = replaced ? wall : now.IndexOf(before_.at(wall)); now[position])
        found.push_back(position);
    return found;
  }

 private:
  const std::vector<const WShearWall*> before_;
};

LayoutEditor::LayoutEditor(LayoutContent& content) : content_(content) {}
LayoutEditor::~LayoutEditor() = default;

LayoutEditor::State LayoutEditor::GetState() const {
  const FramingAside aside(content_.structure);
  return {content_, selection_, roofChoices_, state_, results_, cutOpenings_};
}

Refusal LayoutEditor::Try(const State& before, const Edit& edit) {
  const SetRevert changing(changing_, true);
  const auto putBack = [&] {
    content_ = before.content;
    UpdateFraming(content_.structure);
    selection_ = before.selection;
    cutOpenings_ = before.cutOpenings;
    notices_.clear();
  };
  try {
    Refusal refusal = edit(content_);
    if (refusal) putBack();
    return refusal;
  } catch (...) {
    putBack();
    throw;
  }
}

Refusal LayoutEditor::Change(LayoutHint hint, const Edit& edit, const std::string& cause) {
  if (changing_) return edit(content_);  // this edit is a part of another change
  State before = GetState();
  const SelectedWalls walls(content_.structure.walls);
  const FramingLosses findLosses = RememberFraming(content_.structure);
  movedBy_.reset();
  const Refusal refusal = Try(before, [&](LayoutContent& content) {
    Refusal reason = edit(content);
    if (!reason) reason = RefuseIfTooLarge(content.structure);
    if (reason) return reason;
    KeepSelection(before, walls, hint);
    FollowEdit(before.content, walls);
    for (const std::string& loss : findLosses(content.structure, selection_, cause)) Tell(loss);
    return reason;
  });
  if (refusal) return refusal->empty() ? Refusal() : refusal;
  if (wallOfLikeOpenings != -1) {
    const std::vector<int> found = walls.Find(content_.structure.walls, {wallOfLikeOpenings});
    wallOfLikeOpenings = found.empty() ? -1 : found.front();
  }
  KeepForUndo(std::move(before), hint);
  state_ = ++lastState_;
  Announce(hint);
  return {};
}

// Updates the selection, unless the edit has made one of its own.
void LayoutEditor::KeepSelection(const State& before, const SelectedWalls& walls, LayoutHint hint) {
  if (selection_ != before.selection) return;
  const WStructure& structure = content_.structure;
  selection_.walls = walls.Find(structure.walls, selection_.walls);
  selection_.framed = -1;  // an edit creates all studs and joists again, so none of them stays selected
  // If loads were generated again or deleted, the indices of the selected loads are no longer valid.
  if (hint == LayoutHint::Generated || structure.loads.GetSize() < before.content.structure.loads.GetSize())
    selection_.loads.clear();
}

// Updates shear lines, materials and loads of the walls after an edit of the drawing.
void LayoutEditor::FollowEdit(const LayoutContent& before, const SelectedWalls& walls) {
  WStructure& structure = content_.structure;
  const LayoutDesignSettings& settings = content_.settings.design;
  const auto findWall = [&](int wall) -> const WShearWall* {
    const std::vector<int> found = walls.Find(structure.walls, {wall});
    return found.empty() ? nullptr : structure.walls[found.front()];
  };
  cutOpenings_.FollowEdit(structure, [&](int wall) {
    const int known = before.structure.walls.GetSize();  // new walls come after the known ones
    return wall < known ? structure.walls.IndexOf(findWall(wall)) : wall;
  });
  CarryChosenLines(before.structure, structure, findWall, settings.lineTolerance);
  UpdateShearLines(structure, settings);
  // If the whole building was moved, its walls and weights count as unchanged.
  WStructure moved;
  if (movedBy_) MoveBuilding(moved = before.structure, *movedBy_);
  const WStructure& former = movedBy_ ? moved : before.structure;
  if (settings.sameMaterials)
    for (const std::string& line : MakeLinesAlike(structure, former.walls))
      Tell(Format(LoadText(LineIsAlikeText), line));
  else if (IsUSA())
    for (const std::string& line : MakeNewcomersOfOneKind(structure, former.walls))
      Tell(Format(LoadText(LineIsOfOneKindText), line));
  LoadNewcomers(structure, former.walls);
  if (!movedBy_) CarryEnteredLoads(before.structure, structure, findWall);
  if (NeedsPartialWind(structure, settings) && !NeedsPartialWind(before.structure, before.settings.design))
    AddPartialWind(structure);
  FollowLevelCount(former.GetLevelCount(), content_);
  if (movedBy_) FollowMasses(structure, GetMassSum(before.structure));
  if (content_.progress.loadsGenerated) FollowWallWeights(former);
  CompareLoads();
  content_.progress.hasBlocks = !structure.blocks.IsEmpty();
}

void LayoutEditor::FollowWallWeights(const WStructure& former) {
  WStructure& structure = content_.structure;
  const auto getChoice = [&](WLoadType kind) { return GetWallChoice(structure, kind, content_.generationPreferences); };
  const int masses = GetMassSum(structure);
  if (!FollowWalls(former, structure, getChoice(WLoadType::Dead), getChoice(WLoadType::Seismic))) return;
  selection_.loads.clear();
  // If the user has changed building masses since the loads were generated, the seismic loads need a new distribution.
  // They then stay outdated. Otherwise they follow the masses.
  if (masses == structure.generation.masses) FollowMasses(structure, masses);
}

// Checks whether generated loads are still up to date. Weights, settings and generation preferences aren't undone,
// so this has to be checked for each state.
void LayoutEditor::CompareLoads() {
  CompareLoadSources(content_.structure, content_.settings, content_.generationPreferences);
}

void LayoutEditor::KeepForUndo(State before, LayoutHint hint) {
  const LayoutContent& former = before.content;
  const bool ofSettings = hint == LayoutHint::SettingsChanged;
  const bool movesBuilding = ofSettings && (former.settings.holddowns != content_.settings.holddowns ||
                                            former.structure.storeys != content_.structure.storeys ||
                                            former.structure.site != content_.structure.site);
  // The limits for braced walls also depend on the default snow load and the default wall thickness.
  const bool movesLimits =
      ofSettings && IsForBracedWalls() && former.settings.buildingDefaults != content_.settings.buildingDefaults;
  // Framing results are discarded, since undo doesn't restore the settings with which the framing was designed.
  const WSSavedSettings& formerOfMembers = former.settings;
  if (ofSettings || formerOfMembers != content_.settings) results_.framingState = results_.framingLoadsState = 0;
  // These changes clear the undo history: earlier states wouldn't fit the new settings, and results for
  // former products would seem to be up to date.
  if (former.settings.design != content_.settings.design || movesBuilding || movesLimits ||
      hint == LayoutHint::ProductsChanged)
    ForgetStates();
  else if (!ofSettings)
    KeepState(std::move(before));
}

Refusal LayoutEditor::ChangeBeside(LayoutHint hint, const Edit& edit) {
  const Refusal refusal = Try(GetState(), edit);
  if (refusal) return refusal->empty() ? Refusal() : refusal;
  CompareLoads();
  Announce(hint);
  return {};
}

void LayoutEditor::SetRoofChoices(const RoofChoices& choices) {
  if (choices == roofChoices_) return;
  KeepState(GetState());
  roofChoices_ = choices;
  Announce(LayoutHint::SelectionChanged);
}

void LayoutEditor::KeepState(State before) {
  undo_.push_back(std::move(before));
  if (undo_.size() > MostStates) undo_.erase(undo_.begin());
  redo_.clear();
}

void LayoutEditor::Tell(std::string notice) {
  // Several walls or members may cause the same message, which is shown only once.
  const bool isKnown = std::ranges::find(notices_, notice) != notices_.end();
  if (!isKnown) notices_.push_back(std::move(notice));
}

void LayoutEditor::TellGoneFraming(const std::string& gone) {
  if (!gone.empty())
    Tell(Format("This framing no longer fits the roof. It was deleted, with the loads on it: %s.", gone));
}

void LayoutEditor::SetWallHeight(const LevelRange& levels, float height) {
  TellUnfitOpenings(cutOpenings_.SetWallHeight(content_.structure, levels, height));
}

void LayoutEditor::TellUnfitOpenings(const CutOpenings::Names& openings) {
  const auto& [lowered, lost] = openings;
  std::string notice = lowered.empty() ? "" : Format(LoadText(LayoutText::OpeningsLowered), lowered);
  if (!lost.empty()) notice += (notice.empty() ? "" : " ") + Format(LoadText(LayoutText::OpeningsLost), lost);
  if (!notice.empty()) Tell(std::move(notice));
}

void LayoutEditor::Announce(LayoutHint hint) {
  // Settings also change in the states for undo and redo: undo must not bring back former settings.
  if (hint == LayoutHint::SettingsChanged)
    for (States* states : {&undo_, &redo_})
      for (State& state : *states) state.content.settings = content_.settings;
  if (onChanged) onChanged(hint);
  for (const std::string& notice : std::exchange(notices_, {}))
    if (onNotice) onNotice(notice);
}

void LayoutEditor::Select(LayoutSelection selection) {
  if (selection == selection_) return;
  selection_ = std::move(selection);
  if (!changing_) Announce(LayoutHint::SelectionChanged);
}

// --- undo and redo ---

bool LayoutEditor::CanUndo() const {
  return !undo_.empty() && std::ranges::count(Undoable, content_.action);
}

bool LayoutEditor::HasJustDeleted() const {
  if (!CanUndo()) return false;
  const WStructure &before = undo_.back().content.structure, &now = content_.structure;
  const auto countOpenings = [](const WStructure& structure) {
    size_t count = 0;
    for (const WShearWall* wall : structure.walls) count += wall->openings.size();
    return count;
  };
  // Generated loads don't count, since they can be generated again.
  const auto countLoads = [](const WStructure& structure) {
    return std::ranges::count_if(structure.loads,
                                 [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Entered; });
  };
  const auto isShorter = [&](auto list) { return (now.*list).GetSize() < (before.*list).GetSize(); };
  return isShorter(&WStructure::blocks) || isShorter(&WStructure::walls) || isShorter(&WStructure::joistAreas) ||
         isShorter(&WStructure::beams) || isShorter(&WStructure::columns) ||
         countOpenings(now) < countOpenings(before) || countLoads(now) < countLoads(before);
}

void LayoutEditor::Undo() {
  if (CanUndo()) Swap(undo_, redo_);
}
void LayoutEditor::Redo() {
  if (CanRedo()) Swap(redo_, undo_);
}

void LayoutEditor::Swap(States& from, States& to) {
  State earlier = std::move(from.back());
  from.pop_back();
  to.push_back(GetState());
  // When the user chooses between the design earthquake and the more frequent one, this also sets whether existing dead
  // loads are kept. So undo restores this preference too.
  if (content_.structure.site.seismic.chosenRun != earlier.content.structure.site.seismic.chosenRun)
    content_.generationPreferences.keepGravityLoads = earlier.content.generationPreferences.keepGravityLoads;
  // The levels for load generation depend on the number of levels.
  if (content_.structure.GetLevelCount() != earlier.content.structure.GetLevelCount())
    content_.generationPreferences.levels = earlier.content.generationPreferences.levels;
  if (content_.structure.walls.GetSize() != earlier.content.structure.walls.GetSize()) wallOfLikeOpenings = -1;
  content_.structure = earlier.content.structure;
  UpdateFraming(content_.structure);
  // The weights are the only setting that a form next to the drawing changes, so undo restores them.
  content_.settings.buildingDefaults.gravity = earlier.content.settings.buildingDefaults.gravity;
  content_.progress.Restore(earlier.content.progress);
  CompareLoads();
  content_.level = earlier.content.level;  // shows the level on which the change was undone
  selection_ = std::move(earlier.selection);
  roofChoices_ = earlier.roofChoices;
  cutOpenings_ = std::move(earlier.cutOpenings);
  state_ = earlier.number;
  static_cast<GenerationResults&>(results_) = std::move(earlier.generation);
  Announce(LayoutHint::Everything);
}

void LayoutEditor::ForgetStates() {
  undo_.clear();
  redo_.clear();
}

// --- choosing what the user edits, and the level of the plan ---

Refusal LayoutEditor::SetAction(LayoutAction action) {
  const LayoutAction previous = content_.action;
  const LayoutProgress before = content_.progress;
  const Refusal refusal = Try(GetState(), [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    LayoutProgress& progress = content.progress;
    if (previous == LayoutAction::Blocks && action != previous && action != LayoutAction::Import &&
        structure.blocks.IsEmpty())
      return LoadText(LayoutText::DrawBlockFirst);
    if (const auto storey = FindStoreyWithoutHeight(structure.blocks))
      return Format("Block %d, Storey %d has an invalid wall height.", storey->block + 1, storey->storey + 1);

    if (action == LayoutAction::Walls && !progress.wallsSetUp && !structure.blocks.IsEmpty()) {
      SetUpLevel(structure, 1, getWallModels ? getWallModels() : WallModels());
      UpdateShearLines(structure, content.settings.design);
      progress.wallsSetUp = true;
      content.level = 1;
    }
    if (action == LayoutAction::Roofs) progress.roofsSetUp = true;
    // Removes pictures without a scale, since walls traced from them would have a wrong size.
    if (action != LayoutAction::Import)
      std::ranges::replace_if(content.pictures, std::logical_not(), WLLevelPicture(), &WLLevelPicture::hasScale);
    if (action == LayoutAction::Generation && !progress.loadsGenerated)
      content.generationPreferences.levels = {1, structure.GetLevelCount()};
    if (action == LayoutAction::Loads && progress.loadsGenerated) progress.loadsReviewed = true;
    content.action = action;
    content.level = std::clamp(content.level, 1, std::max(GetHighestShownLevel(content), 1));
    return {};
  });
  if (refusal) return refusal;
  if (action != previous) ForgetStates();
  // Deselects beams, columns and joist areas, unless the user goes on to edit loads: only
  // the form for loads needs this selection.
  if (action != previous && action != LayoutAction::Loads)
    selection_.beams = selection_.columns = selection_.joistAreas = {};
  SelectBlockToShape();
  if (action != previous) ShowWeights(previous);
  // The option Governing chooses among forces. If it stayed on, the drawings would show no generated loads.
  LoadDisplay& shown = content_.settings.loadDisplay;
  if (action == LayoutAction::Generation && shown.Shows(LoadDisplay::Plan, LoadOption::Governing)) {
    for (const auto drawing : {LoadDisplay::Plan, LoadDisplay::Elevation}) shown.Set(drawing, LoadOption::Wind, true);
    ShowForcesThatThereAre(content_);
  }
  const LayoutProgress& now = content_.progress;
  if (now.wallsSetUp != before.wallsSetUp || now.roofsSetUp != before.roofsSetUp) state_ = ++lastState_;
  Announce(LayoutHint::ActionChanged);
  return {};
}

// While roofs are edited, selects the first block if none is selected, so that the form shows its roof.
void LayoutEditor::SelectBlockToShape() {
  if (content_.action == LayoutAction::Roofs && !content_.structure.blocks[selection_.block])
    selection_ = {.block = content_.structure.blocks.IsEmpty() ? -1 : 0};
}

// Shows either dead loads or building masses in the plan, since they would overlap. The masses are shown while loads
// are generated, unless the user has left the dead loads on.
void LayoutEditor::ShowWeights(LayoutAction previous) {
  const auto hasLoads = [](LayoutAction action) {
    return action == LayoutAction::Generation || action == LayoutAction::Loads;
  };
  auto& shown = content_.settings.loadDisplay.options[LoadDisplay::Plan];
  if (hasLoads(previous)) showsDead_[previous] = shown[LoadOption::Dead];
  if (!hasLoads(content_.action)) return;
  if (const auto left = showsDead_.find(content_.action); left != showsDead_.end())
    shown[LoadOption::Dead] = left->second;
  shown[LoadOption::Masses] = content_.action == LayoutAction::Generation && !shown[LoadOption::Dead];
}

void LayoutEditor::SetLevel(int level) {
  if (!HaveAllLevelsWalls(content_)) return;
  level = std::clamp(level, 1, GetHighestShownLevel(content_));
  if (std::exchange(content_.level, level) == level) return;
  selection_ = {};
  SelectBlockToShape();
  Announce(LayoutHint::LevelChanged);
}

// Replaces proprietary standard walls by the built-in ones. A standard wall becomes proprietary if its design group is
// entered as the concrete walls of a basement, and the walls of the next storey don't have their strength.
static WallModels ReplaceProprietary(WallModels models, int o86Edition) {
  constexpr int Exterior = 0, Interior = 3;  // numbers of the built-in standard walls
  if (models.exterior.IsProprietary()) models.exterior = WShearWall(Exterior, o86Edition);
  if (models.interior.IsProprietary()) models.interior = WShearWall(Interior, o86Edition);
  return models;
}

Refusal LayoutEditor::CopyLevelUp() {
  const int from = GetHighestLevelWithWalls(content_.structure);
  const int top = content_.structure.GetLevelCount();
  if (from == 0 || from >= top) return {};
  const Refusal refusal = Change(LayoutHint::Everything, [&](LayoutContent& content) -> Refusal {
    const UnfitOpenings unfit = ::CopyLevelUp(
        content.structure, from, from + 1,
        ReplaceProprietary(getWallModels ? getWallModels() : WallModels(), content.settings.design.o86Edition));
    TellUnfitOpenings({cutOpenings_.AddCopied(content.structure, from, from + 1), unfit.lost});
    if (!unfit.narrowed.empty()) Tell(Format(LoadText(LayoutText::OpeningsNarrowed), unfit.narrowed));
    if (const std::string left = NameWallsWithoutUpperOne(content.structure, from); !left.empty())
      Tell(FormatNumbered(LoadText(LayoutText::InnerWallsNotCopied), left, std::to_string(from + 1)));
    if (const std::string held =
            IsCanada() && GetLayoutFeatures().holddowns ? HoldAllSegmentsBelow(content.structure, from + 1) : "";
        !held.empty())
      Tell(Format(LoadText(HeldOnAllSegmentsText), held));
    if (GetLayoutFeatures().framing) {
      CopyJoistAreasUp(content.structure, from, from + 1);
      NumberFraming(content.structure);
    }
    content.level = from + 1;
    content.progress.allLevelsSetUp = content.level == top;
    selection_ = {};
    return {};
  });
  if (!refusal && content_.progress.allLevelsSetUp) ForgetStates();
  return refusal;
}

// --- results of designs and load generation ---

void LayoutEditor::SetResults(LayoutResults results, LayoutHint hint) {
  results_ = std::move(results);
  content_.progress.designed = results_.design != nullptr;
  if (results_.design) {
    const float factor = results_.design->redundancy.GetLargest();
    const float former = std::exchange(content_.structure.generation.redundancyFactor, factor);
    if (factor != former) results_.forcesState = 0;  // forces depend on the redundancy factor
  }
  Announce(hint);
}

// True if the results of the design still fit the building. Changed weights or choices can make generated loads
// outdated after the design, or up to date again: a new design would then have another result.
bool LayoutEditor::AreResultsCurrent() const {
  if (!results_.design || results_.designState != state_) return false;
  const auto& designed = results_.design->structure;
  return !designed || designed->generation.ofOlderRules == content_.structure.generation.ofOlderRules;
}

const BuildingDesignResults* LayoutEditor::GetShownResults() const {
  if (AreResultsCurrent()) return results_.design.get();
  return AreForcesCurrent() ? results_.forces.get() : nullptr;
}

const FramingLoads* LayoutEditor::GetShownFramingLoads() const {
  return results_.framingLoadsState == state_ ? results_.framingLoads.get() : nullptr;
}

void LayoutEditor::SetForces(std::shared_ptr<const BuildingDesignResults> forces) {
  results_.forces = std::move(forces);
  results_.forcesState = state_;
}

void LayoutEditor::Reset(std::map<std::string, std::string> earlierLogs) {
  ForgetStates();
  selection_ = {};
  wallOfLikeOpenings = -1;
  roofChoices_ = {};
  cutOpenings_ = {};
  showsDead_.clear();
  results_ = {};
  results_.earlierLogs = std::move(earlierLogs);
  state_ = ++lastState_;
  SelectBlockToShape();
}
