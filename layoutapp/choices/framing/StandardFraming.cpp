#include "layoutapp/choices/framing/StandardFraming.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "common/text/UnknownControl.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"

namespace {

const char* GetKindName(FramingKind kind) {
  return kind == FramingKind::Beam ? "beam" : kind == FramingKind::Column ? "column" : "joist area";
}

// Changes several members in one step, which the user can undo. If no member has changed, there is nothing to undo.
Refusal ChangeParts(const LayoutInput& input, FramingKind kind, const std::vector<int>& positions,
                    const std::function<Refusal(LayoutContent& content, int position)>& change) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    const LayoutSavedSettings settings = content.settings;
    bool isNew = false;
    for (const int position : positions) {
      const BuiltPart part = GetPart(content.structure, kind, position);
      const std::string group = part.GetGroup();
      const std::vector<uint8_t> stored = StoreConstruction(part);
      if (const Refusal refusal = change(content, position))  // if one member refuses, none is changed
        return position == positions.front() || refusal->empty() ? refusal : part.GetName() + ": " + *refusal;
      isNew |= part.GetGroup() != group || StoreConstruction(part) != stored;
    }
    return isNew || content.settings != settings ? Refusal() : Refusal("");
  });
}

}  // namespace

std::string GetStandardName(const StandardWalls& library, FramingKind kind, int index) {
  return GetPart(library, kind, index).GetName();
}

Refusal ChangeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices,
                      const std::function<Refusal(LayoutContent& content, int position)>& change) {
  static constexpr const char* Notices[] = {"All beams of the %s group will also have the selected change.",
                                            "All Columns of the %s group will also have the selected change.",
                                            "All joist areas of the %s group will also have the selected change."};
  std::vector<int> positions = GetSelected(input, kind);
  std::set<std::string> groups;
  for (const int position : positions) {
    const BuiltPart part = GetPart(input.GetStructure(), kind, position);
    if (choices.library && FindGroup(*choices.library, kind, part) != -1) groups.insert(part.GetGroup());
  }
  for (int i = 0; i < CountParts(input.GetStructure(), kind); ++i)
    if (groups.contains(GetPart(input.GetStructure(), kind, i).GetGroup()) && !std::ranges::count(positions, i))
      positions.push_back(i);
  if (Refusal refusal = ChangeParts(input, kind, positions, change)) return refusal;
  for (const int position : positions) {
    const BuiltPart part = GetPart(input.GetStructure(), kind, position);
    if (groups.contains(part.GetGroup()) && FollowGroup(*choices.library, kind, part) && choices.tellGroup)
      choices.tellGroup(Format(Notices[static_cast<int>(kind)], part.GetGroup()));
  }
  return {};
}

FieldStates DescribeStandards(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  const std::vector<int>& selected = GetSelected(input, kind);
  const bool editing = choices.draft.has_value();
  ChoiceList list;
  if (choices.library) {
    const StandardWalls& library = editing ? choices.draft->library : *choices.library;
    int chosen = editing ? choices.draft->chosen : *choices.current;
    if (!editing && !selected.empty()) {
      const auto find = [&](int position) {
        const BuiltPart part = GetPart(input.GetStructure(), kind, position);
        const int group = FindGroup(library, kind, part);
        return group == -1 ? FindStandard(library, kind, part) : group;
      };
      chosen = find(selected.front());
      for (const int position : selected)
        if (find(position) != chosen) chosen = -1;
    }
    for (int i = 0; i < CountStandards(library, kind); ++i) list.Add(GetStandardName(library, kind, i), i == chosen);
  }
  const bool offered = choices.library;
  const auto grouped = std::ranges::count_if(selected, [&](int position) {
    return offered && FindGroup(*choices.library, kind, GetPart(input.GetStructure(), kind, position)) != -1;
  });
  const bool isGroup = editing && !GetPart(choices.draft->library, kind, choices.draft->chosen).GetGroup().empty();
  FieldStates fields{
      ShowControl(StandardForm::Group).ShownIf(offered),
      ShowChoices(StandardForm::List, std::move(list))
          .WithCaption(editing            ? std::string("Standard ") + GetKindName(kind)
                       : selected.empty() ? "New ones as"
                                          : "Built as")
          .ShownIf(offered),
      ShowControl(StandardForm::EditLibrary).ShownIf(offered && !editing),
      ShowText(StandardForm::Name, editing ? GetStandardName(choices.draft->library, kind, choices.draft->chosen) : "")
          .ShownIf(editing),
      ShowCheck(StandardForm::InGroup, isGroup || (grouped > 0 && grouped == std::ssize(selected)))
          .WithCaption(editing ? "Design as a group" : "Design in group")
          .MixedIf(grouped > 0 && grouped < std::ssize(selected))
          .EnabledIf(editing || !selected.empty())
          .ShownIf(offered)};
  for (const int button :
       {StandardForm::New, StandardForm::Copy, StandardForm::Delete, StandardForm::Save, StandardForm::Cancel})
    fields.push_back(ShowControl(button).ShownIf(editing));
  return fields;
}

// --- editing the library, and choosing a standard for members ---

namespace {

std::string FindFreeName(const FramingChoices::Draft& draft, FramingKind kind) {
  const auto isTaken = [&](const std::string& name) {
    for (int i = 0; i < CountStandards(draft.library, kind); ++i)
      if (GetStandardName(draft.library, kind, i) == name) return true;
    return false;
  };
  int number = 1;
  while (isTaken(Format("Standard %s %d", GetKindName(kind), number))) ++number;
  return Format("Standard %s %d", GetKindName(kind), number);
}

void Add(FramingChoices::Draft& draft, FramingKind kind, bool copy) {
  const std::string name = FindFreeName(draft, kind);
  StandardWalls& library = draft.library;
  if (kind == FramingKind::JoistArea)
    library.joistAreas.Add(std::make_unique<WDiaphragm>(copy ? *library.joistAreas.GetAt(draft.chosen) : WDiaphragm()));
  else if (kind == FramingKind::Beam)
    library.beams.Add(copy ? library.beams.GetAt(draft.chosen)->Clone() : std::make_unique<WBeam>());
  else
    library.columns.Add(copy ? library.columns.GetAt(draft.chosen)->Clone() : std::make_unique<WColumn>());
  draft.former.push_back(-1);
  draft.chosen = CountStandards(library, kind) - 1;
  const BuiltPart made = GetPart(library, kind, draft.chosen);
  made.GetName() = name;
  if (!copy || !made.GetGroup().empty()) made.GetGroup() = name;
}

void Begin(const LayoutInput& input, FramingKind kind, FramingChoices& choices) {
  const int count = CountStandards(*choices.library, kind);
  FramingChoices::Draft& draft = choices.draft.emplace(*choices.library);
  draft.former.resize(count);
  std::iota(draft.former.begin(), draft.former.end(), 0);
  if (count == 0) Add(draft, kind, false);  // another program may have saved an empty library
  draft.chosen = std::clamp(*choices.current, 0, CountStandards(draft.library, kind) - 1);
  input.editor.Select({});
}

bool IsSure(const std::string& question) {
  return AskUser({question, Severity::Question, Buttons::YesNo}) == Answer::Yes;
}

Refusal Delete(FramingChoices::Draft& draft, FramingKind kind) {
  if (CountStandards(draft.library, kind) < 2)
    return Format("You cannot delete the last standard %s, because new ones are made from it.", GetKindName(kind));
  if (!IsSure(
          Format("Delete the standard %s %s?", GetKindName(kind), GetStandardName(draft.library, kind, draft.chosen))))
    return "";
  if (kind == FramingKind::JoistArea)
    draft.library.joistAreas.DeleteAt(draft.chosen);
  else
    (kind == FramingKind::Beam ? draft.library.beams : draft.library.columns).DeleteAt(draft.chosen);
  draft.former.erase(draft.former.begin() + draft.chosen);
  draft.chosen = std::max(draft.chosen - 1, 0);
  return {};
}

Refusal Rename(FramingChoices::Draft& draft, FramingKind kind, const FieldEntry& entry) {
  std::string name;
  if (Refusal refusal = TakeText({.text = Trim(entry.text)}, name)) return refusal;
  if (name.empty()) return Format("Enter a name for the standard %s.", GetKindName(kind));
  for (int i = 0; i < CountStandards(draft.library, kind); ++i)
    if (i != draft.chosen && GetStandardName(draft.library, kind, i) == name)
      return Format("There is already another standard %s with the name %s.", GetKindName(kind), name);
  const BuiltPart renamed = GetPart(draft.library, kind, draft.chosen);
  renamed.GetName() = name;
  if (!renamed.GetGroup().empty()) renamed.GetGroup() = name;
  return {};
}

// Adapts a member of the building to the edited library. A member of a group takes over the changes of its standard,
// or leaves the group if the standard was deleted. If the user has turned a standard into a group, members that are
// built like this standard join the group.
void FollowLibrary(const BuiltPart& part, FramingKind kind, const StandardWalls& before,
                   const FramingChoices::Draft& draft) {
  const int group = FindGroup(before, kind, part), alike = group == -1 ? FindStandard(before, kind, part) : group;
  const auto found = std::ranges::find(draft.former, alike);
  const bool stays = alike != -1 && found != draft.former.end();
  if (group == -1 && (!stays || !GetPart(before, kind, alike).GetGroup().empty())) return;
  part.GetGroup().clear();
  if (!stays) return;
  const BuiltPart standard = GetPart(draft.library, kind, static_cast<int>(found - draft.former.begin()));
  if (standard.GetGroup().empty()) return;
  part.GetGroup() = standard.GetGroup();
  TakeConstruction(part, standard);
}

Refusal Save(const LayoutInput& input, FramingKind kind, FramingChoices& choices) {
  for (int i = 0; i < std::ssize(choices.draft->former); ++i) {
    const BuiltPart made = GetPart(choices.draft->library, kind, i);
    if (choices.draft->former[i] != -1 || made.member->data.product.HasMaterialAndSpecies()) continue;
    choices.draft->chosen = i;
    return Format("The new standard %s %s needs a material and a species.", GetKindName(kind), made.GetName());
  }
  const FramingChoices::Draft draft = *std::exchange(choices.draft, std::nullopt);
  std::vector<int> all(CountParts(input.GetStructure(), kind));
  std::iota(all.begin(), all.end(), 0);
  ChangeParts(input, kind, all, [&](LayoutContent& content, int position) -> Refusal {
    FollowLibrary(GetPart(content.structure, kind, position), kind, *choices.library, draft);
    return {};
  });
  *choices.current = draft.chosen;
  // The library may have newer standards of the other two kinds than the draft, so only this kind is replaced.
  switch (kind) {
    case FramingKind::Beam: choices.library->beams = draft.library.beams; break;
    case FramingKind::Column: choices.library->columns = draft.library.columns; break;
    default: choices.library->joistAreas = draft.library.joistAreas; break;
  }
  if (choices.saveLibrary) choices.saveLibrary();
  return {};
}

Refusal BuildAs(const LayoutInput& input, FramingKind kind, const FramingChoices& choices, int index) {
  const BuiltPart standard = GetPart(*choices.library, kind, index);
  const auto isOwn = [&](int position) {
    const BuiltPart part = GetPart(input.GetStructure(), kind, position);
    return FindGroup(*choices.library, kind, part) == -1 && FindStandard(*choices.library, kind, part) == -1;
  };
  const std::string question = Format(
      "Do you want to use the materials of %s? The materials that you entered will be lost.", standard.GetName());
  if (std::ranges::any_of(GetSelected(input, kind), isOwn) && !IsSure(question)) return "";
  return ChangeParts(input, kind, GetSelected(input, kind), [&](LayoutContent& content, int position) -> Refusal {
    const BuiltPart part = GetPart(content.structure, kind, position);
    TakeConstruction(part, standard);
    part.GetGroup() = standard.GetGroup();
    return {};
  });
}

Refusal JoinGroup(const LayoutInput& input, FramingKind kind, const FramingChoices& choices, bool join) {
  static constexpr const char* Missing[] = {
      "A standard beam must be selected to design the beam as part of a beam group.",
      "A standard Column must be selected to design the column as part of a column group.",
      "A standard joist area must be selected to design the joist area as part of a group."};
  return ChangeParts(input, kind, GetSelected(input, kind), [&](LayoutContent& content, int position) -> Refusal {
    const BuiltPart part = GetPart(content.structure, kind, position);
    const int standard = join ? FindStandard(*choices.library, kind, part) : -1;
    part.GetGroup() = standard == -1 ? "" : GetPart(*choices.library, kind, standard).GetGroup();
    return join && part.GetGroup().empty() ? Refusal(Missing[static_cast<int>(kind)]) : Refusal();
  });
}

}  // namespace

Refusal ApplyStandards(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry) {
  if (!choices.library) return {};
  if (!choices.draft) {
    if (entry.control == StandardForm::EditLibrary) Begin(input, kind, choices);
    if (entry.control == StandardForm::InGroup) return JoinGroup(input, kind, choices, entry.checked);
    if (entry.control != StandardForm::List || entry.index < 0) return {};
    if (!GetSelected(input, kind).empty()) return BuildAs(input, kind, choices, entry.index);
    *choices.current = entry.index;
    return {};
  }
  switch (entry.control) {
    case StandardForm::List: choices.draft->chosen = std::max(entry.index, 0); break;
    case StandardForm::Name: return Rename(*choices.draft, kind, entry);
    case StandardForm::InGroup: {
      const BuiltPart standard = GetPart(choices.draft->library, kind, choices.draft->chosen);
      standard.GetGroup() = entry.checked ? standard.GetName() : "";
      break;
    }
    case StandardForm::New:
    case StandardForm::Copy: Add(*choices.draft, kind, entry.control == StandardForm::Copy); break;
    case StandardForm::Delete: return Delete(*choices.draft, kind);
    case StandardForm::Save: return Save(input, kind, choices);
    case StandardForm::Cancel: choices.draft.reset(); break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}
