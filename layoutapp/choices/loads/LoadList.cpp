#include "layoutapp/choices/loads/LoadList.h"

#include <algorithm>
#include <iterator>
#include <numeric>
#include <set>

#include "building/generation/wind/WindLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/PartialWind.h"
#include "common/text/NameList.h"
#include "layoutapp/choices/loads/LoadPlaces.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "platform/core/Text.h"

namespace {

using LoadListForm::Kinds;
using LoadListForm::KindSwitch;
using LoadListForm::Masses;
using LoadListForm::MassSwitch;

bool IsShown(const LayoutInput& input, const KindSwitch& kind) {
  return input.GetContent().settings.loadDisplay.Shows(LoadDisplay::LoadList, kind.option);
}

MassKind GetMassKind(const WLoad& load) {
  switch (load.GetSourceKind()) {
    case WLoadSource::FloorDead:
    case WLoadSource::CeilingDead: return MassKind::Floor;
    case WLoadSource::WallSelfWeight:
    case WLoadSource::WallAbove: return MassKind::Wall;
    case WLoadSource::RoofDead:
    case WLoadSource::GableEnd:
    case WLoadSource::Snow: return MassKind::Roof;
    default: return MassKind::Custom;
  }
}

// Filters loads by the walls that are selected in the plan: only loads on their shear lines and faces pass. Selected
// walls without a line and a face are ignored.
struct WallFilter {
  std::array<bool, 4> faces{};
  std::vector<int> lines;
  bool any = false;

  explicit WallFilter(const LayoutInput& input) : WallFilter(input.GetStructure(), input.editor.GetSelection().walls) {}
  WallFilter(const WStructure& structure, const std::vector<int>& selected) {
    for (const int index : selected) {
      const WShearWall* wall = structure.walls[index];
      if (!wall) continue;
      if (const int line = FindLineOfWall(structure.lines, index); line != -1 && !std::ranges::count(lines, line))
        lines.push_back(line);
      if (const WFaceIndex face = wall->GetStoreyWallIndex(); face != WFaceIndex::None)
        faces[static_cast<size_t>(face)] = true;
    }
    any = !lines.empty() || std::ranges::count(faces, true) > 0;
  }

  bool Passes(const WStructure& structure, const WLoad& load) const {
    if (!any) return true;
    if (ActsOnFace(load)) return load.GetFace() != WFaceIndex::None && faces[static_cast<size_t>(load.GetFace())];
    return std::ranges::count(lines, FindLineAtLoad(structure, load)) > 0;
  }
};

class ListedLoads {
 public:
  ListedLoads(const LayoutInput& input, const LoadListView& view)
      : input_(input), view_(view), walls_(input), levels_(GetShownLevels(input.GetStructure(), view)) {}

  bool Passes(const WLoad& load) const {
    const int level = std::max(load.GetLevel(), 1);  // loads on the foundation are listed with level 1
    return level >= levels_.first && level <= levels_.last && HasKind(load) &&
           walls_.Passes(input_.GetStructure(), load);
  }

 private:
  bool HasKind(const WLoad& load) const {
    if (input_.features.masses && load.GetLoadType() == WLoadType::BuildingMass) return view_.Shows(GetMassKind(load));
    if (!input_.features.filtersLoads) return true;
    const bool isLive = load.GetLoadType() == WLoadType::Live;  // the list shows live loads with the masses
    const auto* kind =
        std::ranges::find(Kinds, isLive ? WLoadType::BuildingMass : load.GetLoadType(), &KindSwitch::type);
    return kind != std::end(Kinds) && IsShown(input_, *kind);
  }

  const LayoutInput& input_;
  const LoadListView& view_;
  const WallFilter walls_;
  const ShownLevels levels_;
};

// Returns the selected loads that the list shows. Selected loads that the filter hides
// stay selected, but no command changes them.
std::vector<int> GetSelectedLoads(const LayoutInput& input, const LoadListView& view) {
  const ListedLoads filter(input, view);
  std::vector<int> selected = input.editor.GetSelection().loads;
  std::erase_if(selected, [&](int position) { return !filter.Passes(*input.GetStructure().loads.GetAt(position)); });
  return selected;
}

}  // namespace

ShownLevels GetShownLevels(const WStructure& structure, const LoadListView& view) {
  const int count = structure.GetLevelCount(), last = view.lastLevel ? std::min(view.lastLevel, count) : count;
  return {std::min(view.firstLevel, last), last};
}

std::vector<int> GetShownLoads(const LayoutInput& input, const LoadListView& view) {
  const WStructure& structure = input.GetStructure();
  const ListedLoads filter(input, view);
  WLoadArray shown;
  for (WLoad* load : structure.loads)
    if (filter.Passes(*load)) shown.AddReference(load);
  SortByAttributes(shown, {.primary = view.order}, GetLoadListing(input.GetContent()));

  std::vector<const WLoad*> all(structure.loads.begin(), structure.loads.end());
  std::vector<int> byAddress(all.size());
  std::iota(byAddress.begin(), byAddress.end(), 0);
  const auto address = [&](int index) { return all[index]; };
  std::ranges::sort(byAddress, std::less<>(), address);
  std::vector<int> positions;
  for (const WLoad* load : shown)
    positions.push_back(*std::ranges::lower_bound(byAddress, load, std::less<>(), address));
  return positions;
}

namespace {

// Names the types of load that are shown, such as: Wind Shear, Dead Loads. If only masses are filtered, it names the
// hidden ones, such as: All Loads but Roof Masses.
std::string DescribeKinds(const LayoutInput& input, const LoadListView& view, bool ofWalls) {
  std::vector<std::string> shown, hidden;
  if (input.features.filtersLoads) {
    for (const KindSwitch& kind : Kinds) (IsShown(input, kind) ? shown : hidden).push_back(kind.name);
    if (shown.empty()) return "No Loads";
    if (!hidden.empty()) return (ofWalls ? "" : "All ") + JoinTexts(shown) + " Loads";
  } else if (input.features.masses) {
    for (const MassSwitch& mass : Masses)
      if (!view.Shows(mass.kind)) hidden.push_back(mass.name);
  }
  return hidden.empty() ? "All Loads" : "All Loads but " + JoinTexts(hidden) + " Masses";
}

std::string DescribeWalls(const LayoutInput& input) {
  static constexpr const char* Faces[] = {"North", "East", "South", "West"};
  const WallFilter walls(input);
  std::vector<std::string> faces, lines;
  for (size_t face = 0; face < std::size(Faces); ++face)
    if (walls.faces[face]) faces.push_back(Faces[face]);
  for (const int line : walls.lines) lines.push_back(input.GetStructure().lines[line].name);
  std::string text;
  if (!faces.empty()) text = " on " + JoinTexts(faces) + " Building Face";
  if (!lines.empty()) text += (faces.empty() ? " on Shearline " : " and Shearline ") + JoinTexts(lines);
  return text;
}

}  // namespace

std::string DescribeShownLoads(const LayoutInput& input, const LoadListView& view) {
  const std::string walls = DescribeWalls(input);
  return DescribeKinds(input, view, !walls.empty()) + walls + ".";
}

std::vector<std::string> GetLoadColumns(const LayoutInput& input) {
  const bool cases = input.GetContent().settings.design.HasWindCases();
  return {"Type", "Block", "Lev", "Dir", cases ? "LC" : "A/B", "Face", "Element", "Profile"};
}

std::vector<std::string> GetLoadRow(const WLoad& load, const WLoadListing& listing) {
  std::vector<std::string> texts;
  for (int column = 0; column <= static_cast<int>(WLoadColumn::Kind); ++column)
    texts.push_back(load.GetColumnText(static_cast<WLoadColumn>(column), listing));
  return texts;
}

// --- the form of the load list ---

namespace {

// Returns the wind load case of the code to which a generated load belongs; empty if there is none.
std::string DescribeCase(const WLoad& load) {
  static constexpr const char* Corners[] = {"SW", "NE", "SE", "NW"};
  if (load.GetCaseSlot() == WLateralCase::Minimum) return "minimum wind load case";
  if (load.GetCaseSlot() == WLateralCase::Partial) return "case 2 wind load";
  std::string text;
  if (load.GetPattern() == WLoadPattern::A1 || load.GetPattern() == WLoadPattern::A2) text = "Low rise Case A; ";
  if (load.GetPattern() == WLoadPattern::B1 || load.GetPattern() == WLoadPattern::B2) text = "Low rise Case B; ";
  const int corner = load.GetWindCorner();
  return corner == -1 ? text : text + "wind from " + Corners[corner] + " corner.";
}

FieldState ShowLevels(int control, int from, int to, int chosen) {
  ChoiceList levels;
  for (int level = from; level <= to; ++level) levels.Add(FormatInteger(level), level == chosen);
  return ShowChoices(control, std::move(levels)).EnabledIf(from < to);
}

void DescribeSelected(const LayoutInput& input, const LoadListView& view, FieldStates& fields) {
  const std::vector<int> selected = GetSelectedLoads(input, view);
  const size_t count = selected.size();
  const WLoad* load = count == 1 ? input.GetStructure().loads[selected.front()] : nullptr;
  const std::string place = load        ? DescribeLoadPlace(input.GetStructure(), *load)
                            : count > 1 ? Format("%d loads are selected", static_cast<int>(count))
                                        : std::string("Selected load");
  fields.push_back(ShowControl(LoadListForm::Place).WithCaption(place));
  const std::string windCase = load ? DescribeCase(*load) : "";
  fields.push_back(ShowText(LoadListForm::Case, windCase).ShownIf(!windCase.empty()));
  for (FieldState field : DescribeLoadFields(input, load ? *load : WLoad())) {
    if (!load) {
      field.enabled = false;
      if (field.text) field.text = "";
      if (field.choices) field.choices = ChoiceList();
    }
    fields.push_back(std::move(field));
  }
  for (const int control : {LoadListForm::Rename, LoadListForm::Copy})
    fields.push_back(ShowControl(control).EnabledIf(load));
  fields.push_back(ShowControl(LoadListForm::Delete).EnabledIf(count > 0));
}

}  // namespace

FieldStates DescribeLoadList(const LayoutInput& input, const LoadListView& view) {
  const ShownLevels levels = GetShownLevels(input.GetStructure(), view);
  const int count = input.GetStructure().GetLevelCount();
  const ListedLoads filter(input, view);
  const auto isShown = [&](const WLoad* load) { return filter.Passes(*load); };
  const bool hasRows = view.onMembers ? !GetShownMemberLoads(input, view).empty()
                                      : std::ranges::any_of(input.GetStructure().loads, isShown);
  FieldStates fields{ShowText(LoadListForm::Caption, DescribeShownLoads(input, view)),
                     ShowLevels(LoadListForm::FirstLevel, 1, count, levels.first),
                     ShowLevels(LoadListForm::LastLevel, levels.first, count, levels.last),
                     ShowControl(LoadListForm::DeleteAll).EnabledIf(hasRows), ShowControl(LoadListForm::ShowAll)};
  for (const KindSwitch& kind : Kinds)
    fields.push_back(ShowCheck(kind.control, IsShown(input, kind)).ShownIf(input.features.filtersLoads));
  for (const MassSwitch& mass : Masses)
    fields.push_back(ShowCheck(mass.control, view.Shows(mass.kind)).ShownIf(input.features.masses));
  fields.push_back(ShowCheck(LoadListForm::OfBuilding, !view.onMembers).ShownIf(input.features.framing));
  fields.push_back(ShowCheck(LoadListForm::OnMembers, view.onMembers).ShownIf(input.features.framing));
  if (view.onMembers) {
    for (FieldState& field : DescribeMemberLoads(input)) fields.push_back(std::move(field));
  } else {
    DescribeSelected(input, view, fields);
    for (FieldState& field : HideControls({MemberLoadForm::Kind, MemberLoadForm::Distribution,
                                           MemberLoadForm::OwnWeightCounts, MemberLoadForm::OwnWeightEntered}))
      fields.push_back(std::move(field));
  }
  return fields;
}

namespace {

Refusal ChangeLoads(const LayoutInput& input, const LayoutEditor::Edit& edit) {
  return input.editor.Change(LayoutHint::LoadsChanged, edit);
}

void SelectLoads(LayoutEditor& editor, std::vector<int> loads) {
  LayoutSelection selection = editor.GetSelection();
  selection.loads = std::move(loads);
  editor.Select(std::move(selection));
}

// Returns the load that replaces an entered wind load in the partial wind case. Null if there is none, or if the
// user has changed the values of that load.
WLoad* FindShare(
    const LayoutContent& content, const WLoad& load,
    const std::function<bool(const WLoad*)>& isMeant = [](const WLoad*) { return true; }) {
  if (load.GetLoadType() != WLoadType::WindShear || load.GetCaseSlot() == WLateralCase::Partial) return nullptr;
  const WLoad expected = MakePartialWind(load, content.structure.site.wind.case2Share);
  for (WLoad* each : content.structure.loads)
    if (each != &load && each->GetCaseSlot() == WLateralCase::Partial && each->GetOrigin() == load.GetOrigin() &&
        isMeant(each) && *each == expected)
      return each;
  return nullptr;
}

}  // namespace

void ChangePartialShare(LayoutContent& content, float share) {
  std::vector<std::pair<WLoad*, const WLoad*>> shares;
  for (const WLoad* load : content.structure.loads) {
    const auto isFree = [&](const WLoad* each) {
      return std::ranges::none_of(shares, [&](const auto& known) { return known.first == each; });
    };
    if (load->GetOrigin() != WLoadOrigin::Entered) continue;
    if (WLoad* partial = FindShare(content, *load, isFree)) shares.emplace_back(partial, load);
  }
  for (const auto& [partial, load] : shares) partial->CopyFrom(MakePartialWind(*load, share));
  content.structure.site.wind.case2Share = share;
}

namespace {

// Returns the loads to delete: the chosen ones, and the partial loads that belong to chosen wind loads, since a partial
// case needs its full load. If several wind loads have equal partial loads, one partial load is deleted for each.
std::set<const WLoad*> FindLoadsToDelete(const LayoutContent& content, const std::vector<int>& positions) {
  std::set<const WLoad*> chosen, shares;
  for (const int position : positions) chosen.insert(content.structure.loads[position]);
  for (const int position : positions) {
    const WLoad& load = *content.structure.loads.GetAt(position);
    const WLoad* share =
        FindShare(content, load, [&](const WLoad* each) { return chosen.contains(each) && !shares.contains(each); });
    if (!share) share = FindShare(content, load, [&](const WLoad* each) { return !shares.contains(each); });
    if (share) shares.insert(share);
  }
  chosen.merge(shares);
  return chosen;
}

Refusal DeleteLoads(const LayoutInput& input, const std::vector<int>& positions) {
  if (positions.empty()) return {};
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    WLoadArray& loads = content.structure.loads;
    const std::set<const WLoad*> gone = FindLoadsToDelete(content, positions);
    for (int i = loads.GetSize() - 1; i >= 0; --i)
      if (gone.contains(loads[i])) {
        NoteTouchedLoad(content.structure, *loads.GetAt(i));
        loads.DeleteAt(i);
      }
    content.progress.loadsGenerated =
        std::ranges::any_of(loads, [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Generated; });
    SelectLoads(input.editor, {});
    return {};
  });
}

// Copies a load. The copy counts as entered by the user, so that generating loads doesn't replace it.
Refusal CopyLoad(const LayoutInput& input, int from) {
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    WLoadArray& loads = content.structure.loads;
    const WLoad* share = FindShare(content, *loads.GetAt(from));
    const auto add = [&](const WLoad& load) {
      loads.Add(std::make_unique<WLoad>(load, WLoadOrigin::Entered))->SetBlockIndex(-1);
      return loads.GetSize() - 1;
    };
    const int copy = add(*loads.GetAt(from));
    if (share) add(*share);
    SelectLoads(input.editor, {copy});
    return {};
  });
}

Refusal ChangeDisplay(const LayoutInput& input, const std::function<void(LoadDisplay&)>& change) {
  return input.editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
    change(content.settings.loadDisplay);
    return {};
  });
}

// Calculates a generated pressure anew after the area of the component has changed.
void RenewPressure(LayoutContent& content, WLoad& load) {
  auto* wind = dynamic_cast<WWindLoad*>(&load);
  if (!wind || load.GetLoadType() != WLoadType::WindCladding || !content.structure.blocks[load.GetBlockIndex()]) return;
  wind->lacksMagnitudes = true;
  ComputeWindMagnitudes(content.structure, content.settings.design);
}

// Sets the range of levels shown. If it goes up to the highest level, it will include levels that are added later.
void SelectLevels(const WStructure& structure, LoadListView& view, const FieldEntry& entry) {
  auto [first, last] = GetShownLevels(structure, view);
  if (entry.control == LoadListForm::FirstLevel)
    first = entry.index + 1;
  else
    last = first + entry.index;
  view.firstLevel = first;
  view.lastLevel = last >= structure.GetLevelCount() ? 0 : std::max(first, last);
}

}  // namespace

Refusal ApplyLoadList(LayoutInput& input, LoadListView& view, const FieldEntry& entry) {
  const auto* kind = std::ranges::find(Kinds, entry.control, &KindSwitch::control);
  if (kind != std::end(Kinds))
    return ChangeDisplay(
        input, [&](LoadDisplay& display) { display.Set(LoadDisplay::LoadList, kind->option, entry.checked); });
  if (const auto* mass = std::ranges::find(Masses, entry.control, &MassSwitch::control); mass != std::end(Masses)) {
    view.Shows(mass->kind) = entry.checked;
    return {};
  }
  switch (entry.control) {
    case LoadListForm::ShowAll:
      view.masses.fill(true);
      return ChangeDisplay(input, [&](LoadDisplay& display) {
        for (const KindSwitch& each : Kinds) display.Set(LoadDisplay::LoadList, each.option, true);
      });
    case LoadListForm::FirstLevel:
    case LoadListForm::LastLevel: SelectLevels(input.GetStructure(), view, entry); return {};
    case LoadListForm::OfBuilding:
    case LoadListForm::OnMembers: view.onMembers = entry.control == LoadListForm::OnMembers; return {};
    default: break;
  }
  if (view.onMembers) return ApplyMemberLoads(input, view, entry);
  switch (entry.control) {
    case LoadListForm::DeleteAll: return DeleteLoads(input, GetShownLoads(input, view));
    case LoadListForm::Delete: return DeleteLoads(input, GetSelectedLoads(input, view));
    default: break;
  }
  const std::vector<int> selected = GetSelectedLoads(input, view);
  if (selected.size() != 1) return {};
  if (entry.control == LoadListForm::Copy) return CopyLoad(input, selected.front());
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    WLoad& load = *content.structure.loads.GetAt(selected.front());
    const WLoad before = load;
    WLoad* partial = FindShare(content, load);
    if (Refusal refusal = ApplyLoadField(load, entry)) return refusal;
    if (load == before) return "";  // an entry such as 10.0 for 10 keeps the design results
    if (Refusal refusal = CheckSign(load); refusal && !CheckSign(before)) return refusal;
    if (entry.control == LoadForm::TributaryWidth)
      RenewPressure(content, load);
    else
      NoteTouchedLoad(content.structure, load);
    if (partial) partial->CopyFrom(MakePartialWind(load, content.structure.site.wind.case2Share));
    return {};
  });
}

void SelectNewLoads(LayoutEditor& editor, std::vector<int> loads) {
  const LayoutContent& content = editor.GetContent();
  const WStructure& structure = content.structure;
  LayoutSelection selection = editor.GetSelection();
  const auto showsAll = [&](const std::vector<int>& walls) {
    const WallFilter filter(structure, walls);
    return std::ranges::all_of(loads, [&](int load) { return filter.Passes(structure, *structure.loads.GetAt(load)); });
  };
  if (!showsAll(selection.walls)) {
    std::vector<int> walls;
    for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
      const WallFilter ofWall(structure, {wall});
      const auto isOnWall = [&](int load) {
        return ofWall.any && ofWall.Passes(structure, *structure.loads.GetAt(load));
      };
      if (structure.walls.GetAt(wall)->level == content.level && std::ranges::any_of(loads, isOnWall))
        walls.push_back(wall);
    }
    // Without selected walls, the list shows all loads.
    if (!showsAll(walls)) walls.clear();
    selection = {.walls = std::move(walls), .wallsOfLoad = true};
  }
  selection.loads = std::move(loads);
  editor.Select(std::move(selection));
}

void ShowLevelsOfSelected(const WStructure& structure, const LayoutSelection& selection, LoadListView& view) {
  const ShownLevels shown = GetShownLevels(structure, view);
  std::vector<int> levels;
  for (const int load : selection.loads) levels.push_back(structure.loads.GetAt(load)->GetLevel());
  if (levels.empty()) return;
  const auto [low, high] = std::ranges::minmax(levels);
  if (low > shown.last) view.lastLevel = high < structure.GetLevelCount() ? high : 0;
  if (high < shown.first) view.firstLevel = low;
}

Refusal RenameLoad(const LayoutInput& input, int load, const std::string& name) {
  std::string taken;
  if (Refusal refusal = TakeText({.text = name}, taken)) return refusal;
  if (taken.empty() || taken == input.GetStructure().loads.GetAt(load)->GetName()) return {};
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    content.structure.loads.GetAt(load)->SetName(taken);
    return {};
  });
}
