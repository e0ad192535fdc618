#include "layoutapp/choices/framing/StandardFraming.h"

#include <algorithm>
#include <numeric>

#include "member/model/MemberProperties.h"
#include "platform/core/Text.h"

namespace {

const char* GetKindName(FramingKind kind) {
  return kind == FramingKind::Beam ? "beam" : kind == FramingKind::Column ? "column" : "joist area";
}

std::string* FindName(StandardWalls& library, FramingKind kind, int index) {
  if (kind == FramingKind::JoistArea) return &library.joistAreas.GetAt(index)->name;
  return &GetStandardMember(library, kind, index).data.description;
}

const std::vector<int>& GetSelected(const LayoutInput& input, FramingKind kind) {
  const LayoutSelection& selection = input.editor.GetSelection();
  return kind == FramingKind::Beam     ? selection.beams
         : kind == FramingKind::Column ? selection.columns
                                       : selection.joistAreas;
}

// --- how one is built ---

bool IsBuiltAlike(const WMember& a, const WMember& b) {
  return IsEqual(a, b);
}
bool IsBuiltAlike(const WDiaphragm& a, const WDiaphragm& b) {
  const WJoist &one = a.GetJoistModel(), &other = b.GetJoistModel();
  return AreEqual(a.spacing, b.spacing) && a.sides == b.sides && HasSameDesignInput(one, other) &&
         AreEqual(one.beam->topLateralSupport, other.beam->topLateralSupport) &&
         AreEqual(one.beam->bottomLateralSupport, other.beam->bottomLateralSupport);
}

void TakeConstruction(WMember& to, const WMember& from) {
  CopyPropertiesPartly(to, from, true);
  if (to.beam && from.beam) {
    to.beam->topLateralSupport = from.beam->topLateralSupport;
    to.beam->bottomLateralSupport = from.beam->bottomLateralSupport;
  }
  if (to.column && from.column) {
    const float panelLength = to.column->panelLength;
    to.column = from.column;
    to.column->panelLength = panelLength;
  }
}
void TakeConstruction(WDiaphragm& to, const WDiaphragm& from) {
  to.CopyConstruction(from);
}

// Calls it with the list of the structure or the library that holds this kind.
template <class Holder, class Do>
auto WithList(Holder& holder, FramingKind kind, Do&& act) {
  if (kind == FramingKind::JoistArea) return act(holder.joistAreas);
  return act(kind == FramingKind::Beam ? holder.beams : holder.columns);
}

// Where the structure has some built as standard `from` of the one library is, they are built as `to` of the other.
void Follow(WStructure& structure, FramingKind kind, const StandardWalls& before, const FramingChoices::Draft& draft) {
  WithList(structure, kind, [&](auto& parts) {
    const auto former = parts;  // each follows once
    for (int now = 0; now < std::ssize(draft.former); ++now) {
      if (draft.former[now] == -1) continue;
      const auto change = [&](const auto& old, const auto& standard) {
        for (int i = 0; i < parts.GetSize(); ++i)
          if (IsBuiltAlike(*former[i], *old[draft.former[now]])) TakeConstruction(*parts.GetAt(i), *standard[now]);
      };
      if constexpr (std::is_same_v<std::remove_cvref_t<decltype(parts)>, WDiaphragmArray>)
        change(before.joistAreas, draft.library.joistAreas);
      else
        kind == FramingKind::Beam ? change(before.beams, draft.library.beams)
                                  : change(before.columns, draft.library.columns);
    }
  });
}

int FindStandard(const StandardWalls& library, FramingKind kind, const WStructure& structure, int position) {
  const auto find = [](const auto& standards, const auto& part) {
    for (int i = 0; i < standards.GetSize(); ++i)
      if (IsBuiltAlike(*standards[i], part)) return i;
    return -1;
  };
  if (kind == FramingKind::Beam) return find(library.beams, *structure.beams[position]);
  if (kind == FramingKind::Column) return find(library.columns, *structure.columns[position]);
  return find(library.joistAreas, *structure.joistAreas[position]);
}

}  // namespace

int CountStandards(const StandardWalls& library, FramingKind kind) {
  return WithList(library, kind, [](const auto& list) { return list.GetSize(); });
}

WMember& GetStandardMember(StandardWalls& library, FramingKind kind, int index) {
  if (kind == FramingKind::JoistArea) return library.joistAreas.GetAt(index)->GetJoistModel();
  return *(kind == FramingKind::Beam ? library.beams : library.columns).GetAt(index);
}

// Those that came with the program have no name of their own.
std::string GetStandardName(const StandardWalls& library, FramingKind kind, int index) {
  const std::string& name = *FindName(const_cast<StandardWalls&>(library), kind, index);
  return name.empty() ? Format("Standard %s %d", GetKindName(kind), index + 1) : name;
}

std::vector<int> FindAlike(const WStructure& structure, FramingKind kind, std::vector<int> positions) {
  return WithList(structure, kind, [&](const auto& parts) {
    const std::vector<int> models = positions;
    for (int i = 0; i < parts.GetSize(); ++i)
      if (!std::ranges::count(models, i) &&
          std::ranges::any_of(models, [&](int model) { return IsBuiltAlike(*parts[i], *parts[model]); }))
        positions.push_back(i);
    return positions;
  });
}

// The standard that the first selected one is built as; -1 without one.
static int FindGroup(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  const std::vector<int>& selected = GetSelected(input, kind);
  if (!choices.library || selected.empty()) return -1;
  return FindStandard(*choices.library, kind, input.GetStructure(), selected.front());
}

Refusal ChangeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices,
                      const std::function<Refusal(LayoutContent& content, int position)>& change) {
  static constexpr const char* Notices[] = {"All beams of the %s group will also have the selected change.",
                                            "All Columns of the %s group will also have the selected change.",
                                            "All joist areas of the %s group will also have the selected change."};
  const int group = choices.inGroup ? FindGroup(input, kind, choices) : -1;
  std::vector<int> positions = GetSelected(input, kind);
  if (group != -1) positions = FindAlike(input.GetStructure(), kind, std::move(positions));
  const Refusal refusal = input.Change([&](LayoutContent& content) -> Refusal {
    for (const int position : positions)
      if (Refusal one = change(content, position)) return one;
    return {};
  });
  if (refusal || group == -1 || FindGroup(input, kind, choices) == group) return refusal;
  // The standard stays what its group is built like.
  const WStructure& structure = input.GetStructure();
  const int changed = positions.front();
  if (kind == FramingKind::JoistArea)
    TakeConstruction(*choices.library->joistAreas.GetAt(group), *structure.joistAreas[changed]);
  else
    TakeConstruction(GetStandardMember(*choices.library, kind, group),
                     *(kind == FramingKind::Beam ? structure.beams : structure.columns)[changed]);
  if (choices.tellGroup)
    choices.tellGroup(Format(Notices[static_cast<int>(kind)], GetStandardName(*choices.library, kind, group)));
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
      chosen = FindStandard(library, kind, input.GetStructure(), selected.front());
      for (const int position : selected)
        if (FindStandard(library, kind, input.GetStructure(), position) != chosen) chosen = -1;
    }
    for (int i = 0; i < CountStandards(library, kind); ++i) list.Add(GetStandardName(library, kind, i), i == chosen);
  }
  const bool offered = choices.library;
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
      ShowCheck(StandardForm::InGroup, choices.inGroup && (editing || FindGroup(input, kind, choices) != -1))
          .WithCaption(editing ? "Design as a group" : "Design in group")
          .EnabledIf(editing || !selected.empty())
          .ShownIf(offered)};
  for (const int button :
       {StandardForm::New, StandardForm::Copy, StandardForm::Delete, StandardForm::Save, StandardForm::Cancel})
    fields.push_back(ShowControl(button).ShownIf(editing));
  return fields;
}

// --- entries ---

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
    library.joistAreas.Add(std::make_unique<WDiaphragm>(copy ? *library.joistAreas[draft.chosen] : WDiaphragm()));
  else if (kind == FramingKind::Beam)
    library.beams.Add(copy ? library.beams[draft.chosen]->Clone() : std::make_unique<WBeam>());
  else
    library.columns.Add(copy ? library.columns[draft.chosen]->Clone() : std::make_unique<WColumn>());
  draft.former.push_back(-1);
  draft.chosen = CountStandards(library, kind) - 1;
  *FindName(library, kind, draft.chosen) = name;
}

void Begin(const LayoutInput& input, FramingKind kind, FramingChoices& choices) {
  const int count = CountStandards(*choices.library, kind);
  FramingChoices::Draft& draft = choices.draft.emplace(*choices.library);
  draft.former.resize(count);
  std::iota(draft.former.begin(), draft.former.end(), 0);
  if (count == 0) Add(draft, kind, false);  // a library of another program
  draft.chosen = std::clamp(*choices.current, 0, CountStandards(draft.library, kind) - 1);
  input.editor.Select({});
}

Refusal Delete(FramingChoices::Draft& draft, FramingKind kind) {
  if (CountStandards(draft.library, kind) < 2)
    return Format("The last standard %s can't be deleted: new ones are made from it.", GetKindName(kind));
  WithList(draft.library, kind, [&](auto& list) { list.DeleteAt(draft.chosen); });
  draft.former.erase(draft.former.begin() + draft.chosen);
  draft.chosen = std::max(draft.chosen - 1, 0);
  return {};
}

Refusal Rename(FramingChoices::Draft& draft, FramingKind kind, const FieldEntry& entry) {
  std::string name;
  if (Refusal refusal = TakeText({.text = Trim(entry.text)}, name)) return refusal;
  if (name.empty()) return Format("A standard %s needs a name.", GetKindName(kind));
  for (int i = 0; i < CountStandards(draft.library, kind); ++i)
    if (i != draft.chosen && GetStandardName(draft.library, kind, i) == name)
      return Format("Another standard %s has the name %s.", GetKindName(kind), name);
  *FindName(draft.library, kind, draft.chosen) = name;
  return {};
}

void Save(const LayoutInput& input, FramingKind kind, FramingChoices& choices) {
  const FramingChoices::Draft draft = *std::exchange(choices.draft, std::nullopt);
  if (choices.inGroup)
    input.Change([&](LayoutContent& content) -> Refusal {
      Follow(content.structure, kind, *choices.library, draft);
      return {};
    });
  *choices.current = draft.chosen;
  *choices.library = draft.library;
  if (choices.saveLibrary) choices.saveLibrary();
}

Refusal BuildAs(const LayoutInput& input, FramingKind kind, const FramingChoices& choices, int standard) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    for (const int position : GetSelected(input, kind)) {
      if (kind == FramingKind::JoistArea)
        TakeConstruction(*content.structure.joistAreas.GetAt(position), *choices.library->joistAreas[standard]);
      else
        TakeConstruction(
            *(kind == FramingKind::Beam ? content.structure.beams : content.structure.columns).GetAt(position),
            GetStandardMember(*choices.library, kind, standard));
    }
    return {};
  });
}

}  // namespace

Refusal ApplyStandards(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry) {
  if (entry.control == StandardForm::InGroup) {
    static constexpr const char* Missing[] = {
        "A standard beam must be selected to design the beam as part of a beam group.",
        "A standard Column must be selected to design the column as part of a column group.",
        "A standard joist area must be selected to design the joist area as part of a group."};
    choices.inGroup = entry.checked && (choices.draft || FindGroup(input, kind, choices) != -1);
    return entry.checked && !choices.inGroup ? Refusal(Missing[static_cast<int>(kind)]) : Refusal();
  }
  if (!choices.library) return {};
  if (!choices.draft) {
    if (entry.control == StandardForm::EditLibrary) Begin(input, kind, choices);
    if (entry.control != StandardForm::List || entry.index < 0) return {};
    if (!GetSelected(input, kind).empty()) return BuildAs(input, kind, choices, entry.index);
    *choices.current = entry.index;
    return {};
  }
  switch (entry.control) {
    case StandardForm::List: choices.draft->chosen = std::max(entry.index, 0); break;
    case StandardForm::Name: return Rename(*choices.draft, kind, entry);
    case StandardForm::New:
    case StandardForm::Copy: Add(*choices.draft, kind, entry.control == StandardForm::Copy); break;
    case StandardForm::Delete: return Delete(*choices.draft, kind);
    case StandardForm::Save: Save(input, kind, choices); break;
    case StandardForm::Cancel: choices.draft.reset(); break;
    default: break;
  }
  return {};
}
