#include "layoutapp/choices/loads/NewLoad.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "building/forces/LoadCases.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/PartialWind.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/loads/LoadPlaces.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum WLoadType;

// The types of load, in the order of the radio buttons.
constexpr WLoadType Types[] = {Seismic, WindShear, WindCladding, WindUplift, Dead, BuildingMass};
constexpr WExtentKind Sources[] = {WExtentKind::ShearLine, WExtentKind::Wall, WExtentKind::BuildingFace};
constexpr const char* SourceNames[] = {"Shear line", "Selected wall", "Building face"};
constexpr const char* FaceNames[] = {"North", "East", "South", "West"};

// True if the load can act on this kind of object. Only lateral loads act on building faces; uplift and
// dead loads act on shear lines and walls.
bool Offers(const WLoad& load, WExtentKind source) {
  return source != WExtentKind::BuildingFace || IsLateral(load.GetLoadType());
}
bool ChoosesSource(const WLoad& load) {
  return load.GetLoadType() != WindCladding && !IsLineForce(load);
}
bool Offers(const WLoad& load, WDistribution distribution, bool severalWalls) {
  switch (distribution) {
    case WDistribution::Point: return load.GetLoadType() != WindCladding && !severalWalls;
    case WDistribution::Line: return load.GetLoadType() != WindCladding && !IsLineForce(load);
    default: return load.GetLoadType() != Seismic && !IsLineForce(load);
  }
}

std::vector<WExtentKind> ListSources(const WLoad& load) {
  std::vector<WExtentKind> sources;
  for (const WExtentKind source : Sources)
    if (Offers(load, source)) sources.push_back(source);
  return sources;
}

FieldState ShowLevels(int control, int count, int chosen) {
  ChoiceList levels;
  for (int level = 1; level <= count; ++level) levels.Add(FormatInteger(level), level == chosen);
  return ShowChoices(control, std::move(levels)).EnabledIf(count > 1);
}

bool IsWindOnArea(const WLoad& load) {
  return load.GetDistribution() == WDistribution::Area && load.GetLoadType() == WindShear;
}

}  // namespace

NewLoad::NewLoad(const LayoutInput& input, const WLoad* last, std::optional<ShownLevels> listed)
    : suggested_(listed.value_or(ShownLevels{input.GetContent().level, input.GetContent().level})),
      walls_(input.editor.GetSelection().walls) {
  if (input.editor.GetSelection().wallsOfLoad && !walls_.empty()) walls_.resize(1);
  for (const WLoad* load : input.GetStructure().loads)
    if (load->GetOrigin() == WLoadOrigin::Entered && load->GetLoadType() == WindShear) windSide_ = load->GetWindSide();
  if (last) {
    load_.CopyFrom(*last);
    const bool stays = std::ranges::count(Types, load_.GetLoadType()) > 0;
    if (!stays) ChangeType(WindShear);
    const int level = std::min(last->GetLevel(), input.GetStructure().GetLevelCount());
    // By default, wind acts on the usual tributary height of the load's level. If the last load had
    // this height, the new load gets the usual height of its own level. Otherwise the user had
    // typed a height, and the new load keeps it.
    if (IsWindOnArea(load_) && level > 0) {
      hasOwnWidth_ = !AreEqual(load_.GetTributaryWidth(), GetHeightInWind(input.GetStructure(), level));
      if (!hasOwnWidth_) load_.SetTributaryWidth(0);
    }
  } else {
    load_.SetLoadType(WindShear);
    load_.SetWindSide(windSide_);
  }
  load_.SetPattern(WLoadPattern::None);
  load_.SetCaseSlot(WLateralCase::None);
  load_.SetSourceKind(WLoadSource::None);
  load_.SetDiaphragm(WDiaphragmMode::Both);
  load_.SetBlockIndex(-1);
  load_.SetMagnitudes(0);
  if (load_.GetFace() == WFaceIndex::None) load_.SetFace(WFaceIndex::South);
  if (!walls_.empty()) {
    line_ = std::max(0, FindLineOfWall(input.GetStructure().lines, walls_.front()));
    const WFaceIndex face = input.GetStructure().walls.GetAt(walls_.front())->GetStoreyWallIndex();
    if (face != WFaceIndex::None) load_.SetFace(face);
  }
  face_ = load_.GetFace();
  if (walls_.size() > 1)
    load_.SetExtentKind(WExtentKind::Wall);
  else if (!Offers(load_, load_.GetExtentKind()) || load_.GetExtentKind() > WExtentKind::BuildingFace)
    load_.SetExtentKind(WExtentKind::ShearLine);
  if (load_.GetExtentKind() == WExtentKind::Wall && walls_.empty()) load_.SetExtentKind(WExtentKind::ShearLine);
  SuggestLevels(input);
  Place(input, true);
  SuggestWidth(input);
}

// True if the load acts on the roof of a block, as uplift does in the loads-only program.
bool NewLoad::StandsOnRoof(const LayoutInput& input) const {
  return input.features.upliftByBlock && load_.GetLoadType() == WindUplift && walls_.size() < 2 &&
         input.GetStructure().blocks.GetSize() > 0;
}

void NewLoad::Place(const LayoutInput& input, bool setExtent) {
  const WStructure& structure = input.GetStructure();
  if (StandsOnRoof(input)) {
    load_.SetExtentKind(WExtentKind::RoofPanel);
    load_.SetBlockIndex(std::clamp(load_.GetBlockIndex(), 0, structure.blocks.GetSize() - 1));
    return PlaceOnRoof(*structure.blocks.GetAt(load_.GetBlockIndex()), load_, face_, setExtent);
  }
  load_.SetBlockIndex(-1);
  if (load_.GetExtentKind() == WExtentKind::RoofPanel) load_.SetExtentKind(WExtentKind::ShearLine);
  switch (load_.GetExtentKind()) {
    case WExtentKind::BuildingFace: return PlaceOnFace(structure, load_, face_, setExtent);
    case WExtentKind::Wall:
      return setExtent && !walls_.empty() ? PlaceOnWall(structure, load_, walls_.front()) : void();
    default: return PlaceOnShearLine(structure, load_, line_, setExtent);
  }
}

// Places the load again after its type or its object has changed. The extent that the user
// has typed stays if it fits the new object.
void NewLoad::PlaceAnew(const LayoutInput& input) {
  const WDistribution distribution = load_.GetDistribution();
  const bool isPoint = distribution == WDistribution::Point;
  // A line load covers the whole wall, shear line or face. So the load is placed as a line load first, to find out
  // whether the start and end that the user has typed still fit.
  load_.SetDistribution(WDistribution::Line);
  Place(input, true);
  const bool fits = hasOwnExtent_ && typed_.GetOrientation() == load_.GetLineOrientation() &&
                    typed_.GetStart() <= load_.GetEnd() && typed_.GetEnd() >= load_.GetStart() &&
                    (isPoint || typed_.GetLength() > DefaultTolerance);
  load_.SetDistribution(distribution);
  const bool stays = fits && FindField(DescribeLoadFields(input, load_), LoadForm::Start)->enabled;
  load_.SetStart(stays ? typed_.GetStart() : load_.GetStart());
  if (stays && !isPoint) load_.SetEnd(typed_.GetEnd());
}

FieldStates NewLoad::Describe(const LayoutInput& input) const {
  const WStructure& structure = input.GetStructure();
  const int levels = structure.GetLevelCount();
  const bool several = walls_.size() > 1, extended = input.features.fullRun;
  FieldStates fields{ShowLevels(NewLoadForm::FirstLevel, levels, firstLevel_),
                     ShowLevels(NewLoadForm::LastLevel, levels, lastLevel_)};
  for (size_t i = 0; i < std::size(Types); ++i)
    fields.push_back(ShowCheck(NewLoadForm::Type[i], load_.GetLoadType() == Types[i])
                         .EnabledIf(Types[i] != WindCladding || !several));
  for (int i = 0; i < 3; ++i) {
    const auto distribution = static_cast<WDistribution>(i);
    fields.push_back(ShowCheck(NewLoadForm::Distribution[i], load_.GetDistribution() == distribution)
                         .EnabledIf(Offers(load_, distribution, several)));
  }
  fields.push_back(ShowCheck(NewLoadForm::Force, IsLineForce(load_))
                       .EnabledIf(IsLateral(load_.GetLoadType()) && !several)
                       .ShownIf(extended));
  fields.push_back(ShowCheck(NewLoadForm::WallOnLine, load_.GetSourceKind() == WLoadSource::WallOnLine)
                       .EnabledIf(load_.GetLoadType() == Dead)
                       .ShownIf(extended && IsCanada()));

  ChoiceList sources, items;
  if (StandsOnRoof(input))
    for (int i = 0; i < structure.blocks.GetSize(); ++i)
      sources.Add(structure.blocks.GetAt(i)->name, i == load_.GetBlockIndex());
  else
    for (const WExtentKind source : ListSources(load_))
      sources.Add(SourceNames[static_cast<int>(source)], source == load_.GetExtentKind());
  fields.push_back(ShowChoices(NewLoadForm::Source, std::move(sources)).EnabledIf(ChoosesSource(load_) && !several));
  if (load_.GetExtentKind() == WExtentKind::ShearLine)
    for (int i = 0; i < std::ssize(structure.lines); ++i) items.Add(structure.lines[i].name, i == line_);
  if (load_.GetExtentKind() == WExtentKind::BuildingFace || load_.GetExtentKind() == WExtentKind::RoofPanel)
    for (int i = 0; i < 4; ++i) items.Add(FaceNames[i], i == static_cast<int>(load_.GetFace()));
  const bool hasItems = !items.texts.empty();
  fields.push_back(ShowChoices(NewLoadForm::SourceItem, std::move(items)).EnabledIf(hasItems));

  fields.push_back(ShowText(NewLoadForm::SourceText, load_.GetSourceText()).ShownIf(input.features.masses));
  for (FieldState field : DescribeLoadFields(input, load_)) {
    const bool ofOneWall = field.control == LoadForm::Start || field.control == LoadForm::End;
    if (several && (ofOneWall || field.control == LoadForm::Diaphragm)) field.enabled = false;
    if (field.control == LoadForm::MassNote)
      field.shown = load_.GetLoadType() == BuildingMass && load_.GetDistribution() == WDistribution::Area;
    fields.push_back(std::move(field));
  }
  return fields;
}

// --- taking what the user enters in the dialog ---

// Remembers the object that a wind or seismic load acts on, for the next such load. Returns false
// for other loads, which can't act on faces.
bool NewLoad::KeepSource() {
  const bool isSpread = IsLateral(load_.GetLoadType()) && !IsLineForce(load_);
  if (isSpread) lateralSource_ = load_.GetExtentKind();
  return isSpread;
}
void NewLoad::ReturnToSource() {
  const bool exists = lateralSource_ != WExtentKind::Wall || !walls_.empty();
  if (IsLateral(load_.GetLoadType()) && !IsLineForce(load_) && exists) load_.SetExtentKind(lateralSource_);
}

void NewLoad::ChangeType(WLoadType type) {
  if (load_.GetLoadType() == WindShear) windSide_ = load_.GetWindSide();
  const bool wasSpread = KeepSource();
  load_.SetDiaphragm(WDiaphragmMode::Both);
  load_.SetSourceKind(WLoadSource::None);
  load_.ChangeLoadType(type);
  load_.SetMemberLoadType(MemberLoadTypeOf(type));
  if (!wasSpread) ReturnToSource();
  load_.SetTributaryWidth(0);
  hasOwnWidth_ = false;
  if (type == WindShear) load_.SetWindSide(windSide_);
  if (type == WindUplift) load_.SetWindSide(WWindSide::Both);
}

// Suggests the height that wind acts on, until the user types one. There is no suggestion for dead loads: only the user
// knows how much of a floor or roof a line carries.
void NewLoad::SuggestWidth(const LayoutInput& input) {
  if (IsWindOnArea(load_) && IsNearZero(load_.GetTributaryWidth()))
    load_.SetTributaryWidth(GetHeightInWind(input.GetStructure(), std::min(firstLevel_, lastLevel_)));
}

// Suggests levels until the user chooses some: those for which the dialog was opened. Uplift and dead loads get one
// level only, since the design takes them down to the walls below.
void NewLoad::SuggestLevels(const LayoutInput& input) {
  if (hasOwnLevels_) return;
  firstLevel_ = suggested_.first;
  lastLevel_ = suggested_.last;
  const bool actsOnWalls = load_.GetLoadType() == WindUplift || load_.GetLoadType() == Dead;
  if (actsOnWalls && !StandsOnRoof(input)) firstLevel_ = lastLevel_ = ChooseLevelOnWalls(input);
  load_.SetLevel(std::min(firstLevel_, lastLevel_));
}

// Returns the level on which uplift or a dead load begins to act: that of the walls that the user has selected. On
// another shear line, uplift acts on the highest level with walls, as it comes from the roof. A dead load acts on the
// level of the plan there, or on the nearest one with walls.
int NewLoad::ChooseLevelOnWalls(const LayoutInput& input) const {
  const WStructure& structure = input.GetStructure();
  const bool isSelected = !walls_.empty() && !input.editor.GetSelection().wallsOfLoad &&
                          line_ == FindLineOfWall(structure.lines, walls_.front());
  if (load_.GetExtentKind() == WExtentKind::Wall || isSelected) return structure.walls.GetAt(walls_.front())->level;
  const int shown = input.GetContent().level;
  std::vector<int> levels;
  if (line_ < std::ssize(structure.lines))
    for (const int wall : structure.lines[line_].walls) levels.push_back(structure.walls.GetAt(wall)->level);
  if (levels.empty()) return shown;
  if (load_.GetLoadType() == WindUplift) return std::ranges::max(levels);
  return std::ranges::min(levels, {}, [&](int level) { return std::abs(level - shown); });
}

// Adapts the load to the chosen levels. The height that wind acts on becomes that of the
// new storey, but a typed start or end stays.
void NewLoad::ChangeLevels(const LayoutInput& input) {
  hasOwnLevels_ = true;
  load_.SetLevel(std::min(firstLevel_, lastLevel_));
  if (load_.GetLoadType() == WindShear && !hasOwnWidth_) load_.SetTributaryWidth(0);
  SuggestWidth(input);
  PlaceAnew(input);
}

Refusal NewLoad::Apply(const LayoutInput& input, const FieldEntry& entry) {
  if (const int type = FindControl(NewLoadForm::Type, entry.control); type != -1) {
    ChangeType(Types[type]);
    if (walls_.size() > 1) load_.SetExtentKind(WExtentKind::Wall);
    SuggestLevels(input);
    SuggestWidth(input);
    PlaceAnew(input);
    return {};
  }
  if (const int distribution = FindControl(NewLoadForm::Distribution, entry.control); distribution != -1) {
    if (load_.ChangeDistribution(static_cast<WDistribution>(distribution))) {
      load_.SetTributaryWidth(0);
      hasOwnWidth_ = false;
    }
    SuggestWidth(input);
    if (distribution != 0) PlaceAnew(input);
    return {};
  }
  switch (entry.control) {
    case NewLoadForm::FirstLevel: firstLevel_ = entry.index + 1; return ChangeLevels(input), Refusal();
    case NewLoadForm::LastLevel: lastLevel_ = entry.index + 1; return ChangeLevels(input), Refusal();
    case NewLoadForm::Force:
      KeepSource();
      load_.ChangeForceKind(entry.checked ? WForceKind::LineForce : WForceKind::Intensity);
      load_.SetMagnitudes(0);
      ReturnToSource();
      break;
    case NewLoadForm::WallOnLine:
      load_.SetSourceKind(entry.checked ? WLoadSource::WallOnLine : WLoadSource::None);
      return {};
    case NewLoadForm::SourceText: {
      std::string text;
      if (Refusal refusal = TakeText(entry, text)) return refusal;
      load_.SetSourceText(text);
      return {};
    }
    case NewLoadForm::Source: {
      if (StandsOnRoof(input)) {
        load_.SetBlockIndex(entry.index);
        break;
      }
      const WExtentKind source = ListSources(load_)[entry.index];
      if (source == WExtentKind::Wall && walls_.empty()) return LoadText(LayoutText::SelectWallFirst);
      load_.ChangeExtentKind(source);
      break;
    }
    case NewLoadForm::SourceItem:
      if (load_.GetExtentKind() == WExtentKind::BuildingFace || load_.GetExtentKind() == WExtentKind::RoofPanel)
        face_ = static_cast<WFaceIndex>(entry.index);
      else
        line_ = entry.index;
      break;
    default: {
      const Refusal refusal = ApplyLoadField(load_, entry);
      if (refusal) return refusal;
      if (entry.control == LoadForm::Start || entry.control == LoadForm::End) {
        hasOwnExtent_ = true;
        typed_ = load_.GetLine();
      }
      hasOwnWidth_ |= entry.control == LoadForm::TributaryWidth;
      return refusal;
    }
  }
  SuggestLevels(input);
  SuggestWidth(input);
  PlaceAnew(input);
  return {};
}

// --- checking the new load, and adding it to the building ---

Refusal NewLoad::Check(const LayoutInput&) const {
  const bool atStart = !IsNearZero(load_.GetMagnitude(WLoadEnd::Start)),
             atEnd = !IsNearZero(load_.GetMagnitude(WLoadEnd::End));
  const bool isPoint = load_.GetDistribution() == WDistribution::Point;
  const bool loaded = isPoint ? atStart : load_.GetLoadType() == WindCladding ? atStart && atEnd : atStart || atEnd;
  if (!loaded) return LoadText(LayoutText::LoadWithoutMagnitude);
  if (Refusal refusal = CheckSign(load_)) return refusal;
  if (isPoint || load_.GetLoadType() == WindCladding) return {};
  if (load_.GetLength() <= DefaultTolerance) return LoadText(LayoutText::LoadWithoutLength);
  if (load_.GetDistribution() == WDistribution::Area && IsNearZero(load_.GetTributaryWidth()))
    return LoadText(LayoutText::LoadWithoutWidth);
  return {};
}

namespace {

// Returns the load for the partial wind case; null if the code doesn't ask for that case.
std::unique_ptr<WLoad> MakePartialLoad(const LayoutContent& content, const WLoad& load) {
  if (load.GetLoadType() != WindShear || !NeedsPartialWind(content.structure, content.settings.design)) return nullptr;
  return std::make_unique<WLoad>(MakePartialWind(load, content.structure.site.wind.case2Share));
}

// Switches on the display of the type of load that was just entered.
void ShowKind(LayoutContent& content, WLoadType type) {
  LoadDisplay& display = content.settings.loadDisplay;
  const auto show = [&](LoadDisplay::Group group, LoadOption option) {
    if (!display.Shows(group, option)) display.Set(group, option, true);
  };
  const bool isWind = type == WindShear || type == WindCladding || type == WindUplift;
  if (type == Seismic || type == BuildingMass) show(LoadDisplay::Plan, LoadOption::Seismic);
  if (isWind) show(LoadDisplay::Plan, LoadOption::Wind);
  if (isWind && !display.Shows(LoadDisplay::Plan, LoadOption::FromNorthEast))
    show(LoadDisplay::Plan, LoadOption::FromSouthWest);
  const auto* kind = std::ranges::find(LoadListForm::Kinds, type, &LoadListForm::KindSwitch::type);
  if (kind != std::end(LoadListForm::Kinds)) show(LoadDisplay::LoadList, kind->option);
}

}  // namespace

std::vector<std::unique_ptr<WLoad>> NewLoad::Make(const LayoutInput& input) const {
  const WStructure& structure = input.GetStructure();
  std::vector<std::unique_ptr<WLoad>> loads;
  const auto [low, high] = std::minmax(firstLevel_, lastLevel_);
  const size_t count = std::max<size_t>(walls_.size() > 1 ? walls_.size() : 1, 1);
  for (size_t i = 0; i < count; ++i)
    for (int level = low; level <= high; ++level) {
      NewLoad onLevel(*this);
      onLevel.load_.SetLevel(level);
      if (level != low) onLevel.PlaceAnew(input);  // lines and faces differ between levels
      auto load = std::make_unique<WLoad>(onLevel.load_, WLoadOrigin::Entered);
      const bool onLine = load->GetSourceKind() == WLoadSource::WallOnLine;
      load->SetWallPartFlag(onLine);
      load->SetStage(onLine ? WLoadStage::Apart : WLoadStage::Given);
      load->SetForceGroup(WForceGroup::Both);
      if (IsWindOnArea(*load) && !hasOwnWidth_) load->SetTributaryWidth(GetHeightInWind(structure, level));
      if (count > 1) PlaceOnWall(structure, *load, walls_[i]);
      if (level != low && load_.GetLoadType() == Dead) {
        if (count == 1 && hasOwnExtent_) load->SetStart(load_.GetStart()), load->SetEnd(load_.GetEnd());
        if (!CutToWalls(structure, *load)) continue;  // no wall on this level carries the load
      }
      const int line = FindLineAtLoad(structure, *load);
      load->SetDefaultName(line == -1 ? "" : structure.lines[line].name);
      std::unique_ptr<WLoad> partial = MakePartialLoad(input.GetContent(), *load);
      loads.push_back(std::move(load));
      if (partial) loads.push_back(std::move(partial));
    }
  return loads;
}

Refusal NewLoad::Add(const LayoutInput& input) const {
  if (Refusal refusal = Check(input)) return refusal;
  return input.editor.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    std::vector<int> added;
    for (std::unique_ptr<WLoad>& load : Make(input)) {
      content.structure.loads.Add(std::move(load));
      added.push_back(content.structure.loads.GetSize() - 1);
    }
    content.progress.loadsReviewed = true;
    ShowKind(content, load_.GetLoadType());
    SelectNewLoads(input.editor, std::move(added));
    return {};
  });
}
