// The list of a member's loads, points of interest or openings, and the commands that change it.
#include <algorithm>

#include "common/loads/LoadTexts.h"
#include "common/text/UnknownControl.h"
#include "member/texts/LoadNames.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberContent.h"
#include "platform/core/AskUser.h"

namespace {

using Type = WMemberLoadType;

LoadPage GetPageOf(const WLoad& load) {
  if (IsOpeningType(load.GetMemberLoadType())) return LoadPage::WebHoles;
  return load.GetMemberLoadType() == Type::PointOfInterest ? LoadPage::PointsOfInterest : LoadPage::Loads;
}

int FindRow(const std::vector<WLoad*>& rows, const WLoad* load) {
  const auto found = std::ranges::find(rows, load);
  return found == rows.end() ? -1 : static_cast<int>(found - rows.begin());
}
int FindSelectedRow(const LoadInput& input) {
  return FindRow(ListLoads(input.GetMember(), input.page), input.content->GetSelectedLoad());
}
int& RememberedRow(LoadInput& input) {
  return input.loads.rows[static_cast<size_t>(input.page)];
}

WLoadArray& GetListOf(WMember& member, const WLoad& load) {
  return IsInPlaneOrientation(load.GetOrientation()) ? member.data.inPlaneLoads : member.data.loads;
}

// --- the rows of the list ---

struct ListedLoad {
  const WMember& member;
  const WLoad& load;
  const LoadEntry entry = MakeLoadEntry(member, load);
  const EntryLayout layout = LayOutEntry(member, entry);
};

std::string WriteName(const ListedLoad& row) {
  return ReplaceAll(row.load.GetName(), "\t", " ");
}

std::string WriteType(const ListedLoad& row) {
  const WMemberData& data = row.member.data;
  if (row.entry.type == Type::PointOfInterest) return "Pt of Interest";
  if (IsOpeningType(row.entry.type)) return GetOpeningName(row.member, row.entry.type);
  return GetLoadTypeName(row.entry.type, {.plain = true,
                                          .construction = IsUSA() && data.liveLoadsAreConstruction,
                                          .roofConstruction = data.roofLiveLoadsAreConstruction});
}

std::string WriteShape(const ListedLoad& row) {
  if (row.entry.concentrated) return "Concentrated";
  return row.entry.pointAsLine ? "Point UDL" : GetShapeName(row.member, row.entry.shape);
}

template <size_t Index>
std::string WriteNumber(const ListedLoad& row) {
  const EntryLayout::Field& field = row.layout.fields[Index];
  const std::string text = field.fixedText.value_or(row.entry.texts[Index]);
  const bool isBareNumber = !text.empty() && std::isdigit(static_cast<unsigned char>(text.back())) &&
                            text.find_first_of("'\"") == std::string::npos;
  return isBareNumber ? text + " " + GetEntryUnit(*field.quantity) : text;
}

std::string WritePattern(const ListedLoad& row) {
  return row.entry.pattern ? "P" : "";
}
std::string WriteExterior(const ListedLoad& row) {
  return row.entry.exterior || row.entry.type == Type::Snow ? "Ext" : "";
}
std::string WriteFace(const ListedLoad& row) {
  return row.entry.orientation == WLoadOrientation::Transverse ? "Top" : row.load.GetOrientationText();
}
std::string WriteOrientation(const ListedLoad& row) {
  return row.load.GetOrientationText();
}

struct LoadColumn {
  const char* title;
  std::string (*write)(const ListedLoad&);
  bool shown = true;
};

std::vector<LoadColumn> ListColumns(const LoadInput& input) {
  using namespace EntryField;
  const WMember& member = input.GetMember();
  std::vector<LoadColumn> columns{{"Name", WriteName}};
  if (input.page == LoadPage::PointsOfInterest)
    columns.insert(columns.end(), {{"Type", WriteType}, {"Location", WriteNumber<FirstLocation>}});
  else if (input.page == LoadPage::WebHoles)
    columns.insert(columns.end(), {{"Type", WriteType, GetEdition().kindsOfOpenings},
                                   {"Shape", WriteShape},
                                   {"Size", WriteNumber<FirstValue>},
                                   {"Height", WriteNumber<SecondValue>},
                                   {"Center location", WriteNumber<FirstLocation>},
                                   {"From bottom", WriteNumber<SecondLocation>, IsPemroseLamDryBeam(member)}});
  else
    columns.insert(columns.end(), {{"Type", WriteType},
                                   {"Distribution", WriteShape},
                                   {"Magnitude", WriteNumber<FirstValue>},
                                   {"Width / end", WriteNumber<SecondValue>},
                                   {member.IsColumnLike() ? "Ecc. / at" : "At / from", WriteNumber<FirstLocation>},
                                   {"To", WriteNumber<SecondLocation>},
                                   {"Pattern", WritePattern, !member.IsColumnLike() && member.GetSpanCount() > 1},
                                   {"Exterior", WriteExterior, IsCanada()},
                                   {"Location", WriteFace, HasFaceLocations(member)},
                                   {"Orientation", WriteOrientation, HasInPlaneLoads(member)}});
  std::erase_if(columns, [](const LoadColumn& column) { return !column.shown; });
  return columns;
}

std::string FormatLoadRow(const ListedLoad& row, const std::vector<LoadColumn>& columns) {
  std::string text;
  for (const LoadColumn& column : columns) text += column.write(row) + '\t';
  text.pop_back();
  return text;
}

FieldStates DescribeList(const LoadInput& input) {
  using namespace LoadForm;
  const WMember& member = input.GetMember();
  const LoadEntry& entry = input.draft.entry;
  const std::vector<LoadColumn> columns = ListColumns(input);
  const WLoad* selected = input.content->GetSelectedLoad();
  ChoiceList rows;
  for (const WLoad* load : ListLoads(member, input.page))
    rows.Add(FormatLoadRow({member, *load}, columns), load == selected);
  // The user can't add or delete the moving concentrated load and the reinforced opening here: other controls do that.
  const bool chosen = rows.selected >= 0, reinforced = entry.type == WMemberLoadType::ReinforcedOpening;
  const bool onReinforced = chosen && selected->GetMemberLoadType() == WMemberLoadType::ReinforcedOpening;
  const bool points = input.page == LoadPage::PointsOfInterest;
  return {ShowChoices(List, rows),
          ShowControl(Add).EnabledIf(!entry.concentrated && !reinforced),
          ShowControl(Modify).EnabledIf(chosen && reinforced == onReinforced),
          ShowControl(Delete).EnabledIf(chosen && !entry.concentrated && !onReinforced),
          ShowControl(DeleteAll).EnabledIf(!rows.texts.empty()),
          ShowControl(Repeat)
              .WithCaption(LoadText(points ? LoadInputText::RepeatPoint : LoadInputText::RepeatLoad))
              .ShownIf(!member.IsColumnLike() && input.page != LoadPage::WebHoles),
          ShowCheck(CombineInDrawing, input.loads.combineInDrawing).ShownIf(input.page == LoadPage::Loads)};
}

// --- the commands that change the list ---

Refusal NameLoad(const LoadInput& input, WLoad& load, const std::string& typed) {
  const WMember& member = input.GetMember();
  const LoadNaming naming{static_cast<int>(ListLoads(member, input.page).size()), !IsPemroseLamDryBeam(member)};
  const std::string reason = ValidateLoadName(member.GetAllLoads(), load, typed, naming);
  return reason.empty() ? Refusal() : reason;
}

Refusal CheckRoom(const LoadInput& input) {
  const WMember& member = input.GetMember();
  const int rows = static_cast<int>(ListLoads(member, input.page).size());
  if (rows >= MostLoads) return Format(LoadText(LoadInputText::MostLoads), MostLoads);
  for (int span = 0; input.page == LoadPage::Loads && span < member.GetSpanCount(); ++span)
    if (CountLoadsOnSpan(member, span) >= MostLoadsOnSpan)
      return Format(LoadText(LoadInputText::MostLoadsOnSpan), MostLoadsOnSpan);
  const bool beam = IsPemroseLamDryBeam(member);
  const int mostOpenings = IsIndustrialSpecies(member) ? 8 : 6;
  if (input.page == LoadPage::WebHoles && (beam || UsesEditionIJoistData(member.GetMaterialType())) &&
      rows >= mostOpenings)
    return Format(LoadText(beam ? LoadInputText::MostOpenings : LoadInputText::MostWebHoles), mostOpenings);
  return {};
}

void EndEditing(LoadInput& input, const WLoad* load) {
  SelectLoadInDocument(input, load);
  input.draft.taken = input.draft.entry;
  input.nextControl = input.page == LoadPage::Loads ? LoadForm::Name : LoadForm::FirstLocation;
  LoadsChanged(input);
}

Refusal OnAddLoad(LoadInput& input) {
  EntryNumbers numbers;
  Refusal refusal = CheckRoom(input);
  if (refusal || (refusal = ValidateEntry(input, nullptr, numbers))) return refusal;
  input.nextControl = LoadForm::Name;
  if (const WLoad* load = AppendLoad(input, input.draft.entry, numbers, refusal)) EndEditing(input, load);
  return refusal;
}

// True if the user hasn't changed the location. The load then keeps its stored position. Reading the same text again
// could move the load, since a run may have changed the bearing lengths from which locations are measured.
bool StaysInPlace(const LoadEntry& listed, const LoadEntry& entry) {
  return !entry.concentrated && entry.shape == listed.shape && entry.orientation == listed.orientation &&
         entry.texts[EntryField::FirstLocation] == listed.texts[EntryField::FirstLocation] &&
         entry.texts[EntryField::SecondLocation] == listed.texts[EntryField::SecondLocation];
}

// Call this after a load got a new name. `typed` holds values that the user typed for loads, such as tributary widths,
// by the name of the load. Enters the value of this load under its new name.
void FollowName(std::map<std::string, float>& typed, const WMember& member, const std::string& before,
                const std::string& name) {
  const auto known = typed.find(before);
  if (name == before || known == typed.end()) return;
  typed[name] = known->second;
  if (!std::ranges::count(member.GetAllLoads(), before, &WLoad::GetName)) typed.erase(before);
}

Refusal OnModifyLoad(LoadInput& input) {
  WMember& member = input.GetMember();
  WLoad& load = *input.content->GetSelectedLoad();
  const LoadEntry& entry = input.draft.entry;
  EntryNumbers numbers;
  if (Refusal refusal = ValidateEntry(input, &load, numbers)) return refusal;
  input.nextControl = LoadForm::Name;
  const std::string nameBefore = load.GetName();
  if (Refusal refusal = Trim(entry.name).empty() ? Refusal() : NameLoad(input, load, entry.name)) return refusal;
  for (std::map<std::string, float>* typed : {&input.selection.typedWidths, &input.draft.typedEccentricities})
    FollowName(*typed, member, nameBefore, load.GetName());
  WLoadArray& before = GetListOf(member, load);
  const bool stays = StaysInPlace(input.draft.taken, entry);
  const std::array place{load.GetStart(), load.GetEnd(), load.GetInitialStart(), load.GetInitialEnd()};
  const std::array locations{load.GetLocation(WLoadEnd::Start), load.GetLocation(WLoadEnd::End)};
  WriteEntryIntoLoad(member, entry, numbers, load);
  if (stays) {
    load.SetStart(place[0]);
    load.SetEnd(place[1]);
    load.SetInitialStart(place[2]);
    load.SetInitialEnd(place[3]);
    load.SetLocations(locations[0], locations[1]);
  }
  load.SetDefaultMark(false);
  if (WLoadArray& after = GetListOf(member, load); &after != &before) after.Add(before.RemoveObject(&load));
  EndEditing(input, &load);
  return {};
}

void OnDeleteLoad(LoadInput& input) {
  RememberedRow(input) = std::max(FindSelectedRow(input) - 1, 0);
  DeleteLoad(input, *input.content->GetSelectedLoad());
  SyncSelection(input);
  input.nextControl = LoadForm::Name;
  LoadsChanged(input);
}

bool ConfirmDeletion(const LoadInput& input) {
  const auto stays = [](const WLoad* load) { return load->GetMemberLoadType() == Type::ReinforcedOpening; };
  const std::vector<WLoad*> loads = ListLoads(input.GetMember(), input.page);
  const auto count = std::ssize(loads) - std::ranges::count_if(loads, stays);
  return count < 2 || AskUser({Format(LoadText(LoadInputText::AskDeleteAll), count), Severity::Warning,
                               Buttons::OkCancel}) == Answer::Ok;
}

void OnDeleteAllLoads(LoadInput& input) {
  if (!ConfirmDeletion(input)) return;
  if (input.page == LoadPage::Loads) SetConcentratedLiveLoad(input, false);
  for (const WLoad* load : ListLoads(input.GetMember(), input.page))
    if (load->GetMemberLoadType() != Type::ReinforcedOpening) DeleteLoad(input, *load);
  // A joist that was taken from a building has the loads from there. If wind lifts the joists of a
  // sloped roof, only the component of their own weight perpendicular to the roof counts. Without these
  // loads, the whole own weight counts again.
  if (input.page == LoadPage::Loads) input.content->ownWeightPart = 1;
  SyncSelection(input);
  input.nextControl = LoadForm::Name;
  LoadsChanged(input);
}

Refusal ApplyList(LoadInput& input, const FieldEntry& entry) {
  switch (entry.control) {
    case LoadForm::Add: return OnAddLoad(input);
    case LoadForm::Modify: return OnModifyLoad(input);
    case LoadForm::Delete: OnDeleteLoad(input); break;
    case LoadForm::DeleteAll: OnDeleteAllLoads(input); break;
    case LoadForm::CombineInDrawing: input.loads.combineInDrawing = entry.checked; break;
    case LoadForm::List:
      RememberedRow(input) = entry.index;
      SyncSelection(input);
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

}  // namespace

const LoadSubject LoadList{DescribeList, ApplyList};

std::vector<WLoad*> ListLoads(const WMember& member, LoadPage page) {
  std::vector<WLoad*> loads;
  for (WLoad* load : member.GetAllLoads())
    if (GetPageOf(*load) == page) loads.push_back(load);
  return loads;
}

std::vector<std::string> GetLoadColumns(const LoadInput& input) {
  std::vector<std::string> titles;
  for (const LoadColumn& column : ListColumns(input)) titles.push_back(column.title);
  return titles;
}

void SelectLoadInDocument(LoadInput& input, const WLoad* load) {
  input.content->SelectLoad(load);
  RememberedRow(input) = std::max(FindSelectedRow(input), 0);
}

void SyncSelection(LoadInput& input) {
  const std::vector<WLoad*> rows = ListLoads(input.GetMember(), input.page);
  const size_t row = RememberedRow(input);
  const WLoad* load = rows.empty() ? nullptr : rows[row < rows.size() ? row : 0];
  SelectLoadInDocument(input, load);
  ShowLoadInEntry(input, load);
}

void DeleteLoad(LoadInput& input, const WLoad& load) {
  input.draft.claddingWind = UsesCladdingWind(input);  // keeps this option if the last load that stores it is deleted
  input.selection.typedWidths.erase(load.GetName());   // a new load may get the name of the deleted one
  input.draft.typedEccentricities.erase(load.GetName());
  if (input.content->GetSelectedLoad() == &load) input.content->SelectLoad(nullptr);
  WMemberData& data = input.GetMember().data;
  (data.loads.IndexOf(&load) >= 0 ? data.loads : data.inPlaneLoads).Delete(&load);
  input.modified = true;
}

WLoad* AppendLoad(LoadInput& input, const LoadEntry& entry, const EntryNumbers& numbers, Refusal& refusal) {
  WMember& member = input.GetMember();
  auto load = std::make_unique<WLoad>(WLoadOrigin::Entered);
  WriteEntryIntoLoad(member, entry, numbers, *load);
  if ((refusal = NameLoad(input, *load, entry.name))) return nullptr;
  if (UsesCladdingWind(input)) load->SetCCMarker(true);
  load->SetOwner(&member);
  WLoadArray& list = GetListOf(member, *load);
  return list.Add(std::move(load));
}

// Notes that the user has changed the list. If it is the list of loads, also updates the automatic eccentricities on a
// column, and corrects the entries that no longer fit the new loads.
void LoadsChanged(LoadInput& input) {
  input.modified = true;
  if (input.page != LoadPage::Loads) return;
  if (input.GetMember().IsColumnLike()) UpdateEccentricities(input);
  input.Changed(MemberChange::Loads);
  FollowChanges(input);
}
