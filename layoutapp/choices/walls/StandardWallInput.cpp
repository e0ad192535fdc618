#include "layoutapp/choices/walls/StandardWallInput.h"

#include <algorithm>
#include <set>

#include "building/structure/LineMaterials.h"
#include "common/edition/Program.h"
#include "common/text/UnknownControl.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/walls/WallChanges.h"
#include "layoutapp/choices/walls/WallPlaceInput.h"
#include "layoutapp/files/StandardWallsFile.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum WallText : int {
  MakeStandard = 62123,
  DeleteStandard = 62124,
  GiveUpOwn = 62125,
  OtherEndStuds = 62168,
  WallsStay = 62180
};

ChoiceList ShowNewWalls(const LayoutInput& input, const StandardWalls& library) {
  ChoiceList list;
  for (const WShearWall* wall : library.walls) list.Add(wall->name);
  list.selected = FindModelOfNewWalls(input, library);
  return list;
}

// Returns a standard wall that is a design group and has the same construction as the wall, or null.
const WShearWall* FindGroupFor(const WallFormChoices& choices, const WShearWall& wall) {
  if (!choices.library) return nullptr;
  for (const WShearWall* standard : choices.library->walls)
    if (standard->standardWall != -1 &&
        IsSameDesign(GetConstruction(wall), GetConstruction(*standard), IgnoreInDesign::EndStuds))
      return standard;
  return nullptr;
}

// Returns a test that is true for a wall which is built like none of the standard walls.
auto IsOwn(const std::vector<WallOption>& standards) {
  return [&](const WShearWall& wall) {
    return std::ranges::none_of(standards, [&](const WallOption& standard) { return standard.isChosen(wall); });
  };
}

// Calls `build`, which gives the wall the construction of a standard wall. Tells the user if this changes the number of
// end studs. The user may not expect that, since the form ignores end studs when it names the standard wall of a wall.
void TellEndStuds(const LayoutInput& input, WShearWall& wall, const std::function<void(WShearWall&)>& build) {
  const std::array<int, 2> before = GetConstruction(wall).endStuds;
  build(wall);
  if (const std::array<int, 2> now = GetConstruction(wall).endStuds; now != before)
    input.editor.Tell(Format(LoadText(OtherEndStuds), now[0], now[1]));
}

Refusal ChooseStandard(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, int index) {
  if (!choices.library || index < 0) return {};
  if (choices.draft) {
    choices.draft->Choose(index);
    return {};
  }
  if (!shown)
    return input.editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
      content.settings.buildingDefaults.standardWalls[1] = choices.library->walls.GetAt(index)->name;
      return {};
    });
  const auto options = ListWallOptions(input, choices, shown, WallForm::StandardWall);
  if (index >= std::ssize(options)) return {};  // the last entry: walls with a construction of their own
  const std::string question = Format(LoadText(GiveUpOwn), options[static_cast<size_t>(index)].text);
  if (shown.Any(IsOwn(options)) && AskUser({question, Severity::Warning, Buttons::YesNo}) != Answer::Yes) return "";
  // Other walls in the former design group of the selected walls stay as they are. Other walls on the same shear line
  // only get the materials of the new standard wall.
  return ChangeWalls(input, choices, {.withGroup = false}, [&](WShearWall& wall, WStructure& structure) {
    const auto isWall = [&](int selected) { return structure.walls[selected] == &wall; };
    const auto& choose = options.at(static_cast<size_t>(index)).choose;
    if (std::ranges::any_of(input.editor.GetSelection().walls, isWall)) return TellEndStuds(input, wall, choose);
    WShearWall model(wall);
    choose(model);
    TakeMaterials(wall, model);
  });
}

Refusal JoinGroup(LayoutInput& input, WallFormChoices& choices, bool join) {
  if (choices.draft) {
    choices.draft->SetInGroup(join);
    return {};
  }
  return ChangeWalls(input, choices, {.withGroup = false}, [&](WShearWall& wall, WStructure&) {
    if (join && wall.standardWall != -1) return;  // several walls may be selected, and some already be in a group
    const WShearWall* group = join ? FindGroupFor(choices, wall) : nullptr;
    if (!group) return wall.LeaveDesignGroup();
    TellEndStuds(input, wall, [&](WShearWall& joined) { SetConstruction(joined, GetConstruction(*group)); });
    wall.standardWall = group->standardWall;
    wall.standardWallName = group->name;
  });
}

void EditLibrary(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown) {
  if (!choices.library) return;
  int chosen = -1;
  if (shown) {
    const auto options = ListWallOptions(input, choices, shown, WallForm::StandardWall);
    const auto found = std::ranges::find_if(options, [&](const WallOption& each) { return shown.All(each.isChosen); });
    if (found != options.end()) chosen = static_cast<int>(found - options.begin());
  }
  // The construction of a wall that is built like no standard wall may become a new standard wall.
  std::optional<WShearWall> first;
  if (shown && chosen == -1 && AskUser({LoadText(MakeStandard), Severity::Question, Buttons::YesNo}) == Answer::Yes)
    first = shown.First();
  if (chosen == -1) chosen = FindModelOfNewWalls(input, *choices.library);
  choices.draft.emplace(*choices.library, chosen);
  if (!first) return;
  std::vector<const WShearWall*> founders;
  for (const int wall : input.editor.GetSelection().walls) founders.push_back(input.GetStructure().walls[wall]);
  choices.draft->AddFor(founders, *first);
}

// Saves the library. The walls of its design groups are changed in the same undo step.
Refusal SaveLibrary(LayoutInput& input, WallFormChoices& choices) {
  std::set<int> changed;
  bool holddownsGone = false;
  const int stateBefore = input.editor.GetDrawingState();
  choices.draft->TakeChangesOf(*choices.library);
  const Refusal refusal = input.Change([&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const WWallArray before = structure.walls;
    const std::vector<int> rebuilt = choices.draft->Follow(structure.walls);
    for (const int wall : rebuilt) {
      if (Refusal fault = FindWallFault(input, structure, *structure.walls.GetAt(wall), true)) return fault;
      if (Refusal fault = FindWetSheathing(input, *structure.walls.GetAt(wall), *before.GetAt(wall))) return fault;
      holddownsGone |= LosesHolddowns(*before.GetAt(wall), *structure.walls.GetAt(wall));
    }
    changed = {rebuilt.begin(), rebuilt.end()};
    const auto isOfOtherMaterial = [&](int wall) {
      return HasOtherMaterial(*structure.walls.GetAt(wall), *before.GetAt(wall));
    };
    if (std::ranges::any_of(rebuilt, isOfOtherMaterial))
      if (Refusal refusal = FollowMaterials(input, content, changed)) return refusal;
    const auto isRenamed = [&](int wall) {
      return before.GetAt(wall)->standardWall != structure.walls.GetAt(wall)->standardWall ||
             before.GetAt(wall)->standardWallName != structure.walls.GetAt(wall)->standardWallName;
    };
    for (int wall = 0; wall < before.GetSize(); ++wall)
      if (isRenamed(wall)) return {};
    return rebuilt.empty() ? Refusal("") : Refusal();
  });
  if (refusal) return refusal;
  if (holddownsGone) input.editor.Tell(LoadText(HolddownsGone));
  for (const auto& [standard, walls] : choices.draft->FindUnchanged(input.GetStructure().walls))
    input.editor.Tell(FormatNumbered(LoadText(WallsStay), standard, walls == 1 ? "1 wall" : Format("%d walls", walls)));
  const StandardWallDraft saved = *std::exchange(choices.draft, {});
  choices.library->walls = saved.GetLibrary().walls;
  FollowChangedGroups(input, choices, changed);
  input.editor.ChangeBeside(LayoutHint::SelectionChanged, [&](LayoutContent& content) -> Refusal {
    saved.Follow(content.settings.buildingDefaults);
    return {};
  });
  if (choices.saveLibrary) choices.saveLibrary(saved, input.editor.GetDrawingState() != stateBefore);
  return {};
}

}  // namespace

int FindModelOfNewWalls(const LayoutInput& input, const StandardWalls& library) {
  return library.Find(MakeWallModels(library, input.GetContent().settings.buildingDefaults).interior.name);
}

void DescribeStandardWall(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                          FieldStates& fields) {
  const bool editing = choices.draft.has_value();
  ChoiceList list;
  if (editing) {
    for (const WShearWall* wall : choices.draft->GetLibrary().walls)
      list.Add(wall->name, wall == &choices.draft->GetWall());
  } else if (shown) {
    const std::vector<WallOption> options = ListWallOptions(input, choices, shown, WallForm::StandardWall);
    for (const WallOption& option : options) list.Add(option.text, shown.All(option.isChosen));
    if (choices.library && shown.All(IsOwn(options))) list.Add("As entered below", true);
  } else if (choices.library) {
    list = ShowNewWalls(input, *choices.library);
  }
  // If a line has only one material, an entry changes all its walls, so the caption names the line.
  const std::string lines = shown && !editing && input.settings.design.sameMaterials ? NameSelectedLines(input) : "";
  fields.push_back(ShowControl(WallForm::Construction)
                       .WithCaption(editing          ? "Edit standard wall"
                                    : !shown         ? "New interior walls"
                                    : !lines.empty() ? "Construction of " + lines
                                                     : "Construction"));
  fields.push_back(ShowChoices(WallForm::StandardWall, std::move(list))
                       .WithCaption(editing ? "Wall" : "Built as")
                       .EnabledIf(choices.library));
  fields.push_back(ShowControl(WallForm::EditLibrary).EnabledIf(choices.library).ShownIf(!editing));
  fields.push_back(ShowControl(WallForm::Library).ShownIf(editing));
  for (const int button :
       std::initializer_list<int>{WallForm::New, WallForm::Copy, WallForm::Delete, WallForm::Save, WallForm::Cancel})
    fields.push_back(ShowControl(button).ShownIf(editing));
  fields.push_back(ShowText(WallForm::Name, editing ? choices.draft->GetWall().name : "").ShownIf(editing));
  const bool mayJoin = editing || shown.All([&](const WShearWall& wall) {
    return wall.standardWall != -1 || FindGroupFor(choices, wall);
  });
  fields.push_back(
      ShowSharedCheck(WallForm::InGroup, shown, [](const WShearWall& wall) { return wall.standardWall != -1; })
          .WithCaption(editing ? "Design as a group" : "Design in group")
          .EnabledIf(shown && mayJoin));
}

Refusal ApplyStandardWall(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown,
                          const FieldEntry& entry) {
  if (entry.control == WallForm::StandardWall) return ChooseStandard(input, choices, shown, entry.index);
  if (entry.control == WallForm::InGroup) return shown ? JoinGroup(input, choices, entry.checked) : Refusal();
  if (entry.control == WallForm::EditLibrary) {
    EditLibrary(input, choices, shown);
    return {};
  }
  if (!choices.draft) return {};
  StandardWallDraft& draft = *choices.draft;
  switch (entry.control) {
    case WallForm::Name: return draft.Rename(Trim(entry.text));
    case WallForm::New:
      draft.Add(StandardWalls::MakeBuiltIn(input.settings.design.o86Edition).walls.GetAt(0)[0]);
      draft.SetInGroup(!IsForBracedWalls());
      break;
    case WallForm::Copy: draft.Add(WShearWall(draft.GetWall())); break;
    case WallForm::Delete: {
      const std::string question = Format(LoadText(DeleteStandard), draft.GetWall().name);
      const bool isSure = draft.IsLast() || AskUser({question, Severity::Question, Buttons::YesNo}) == Answer::Yes;
      return isSure ? draft.Delete() : "";
    }
    case WallForm::Save: return SaveLibrary(input, choices);
    case WallForm::Cancel: choices.draft.reset(); break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}
