#include "memberapp/choices/floors/FloorDraft.h"

#include <algorithm>

#include "common/units/AreaLoads.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/floors/FloorLayers.h"
#include "platform/core/AskUser.h"

namespace {

enum DraftText : int {
  ReallyDelete = 495,
  InUse = 496,
  ReallyRename = 497,
  SameName = 498,
  NoCustomFloor = 1349,
  NewFloorName = 4043,
  NoName = 27219
};
constexpr int LongestName = 60;

bool Confirm(int question) {
  return AskUser({LoadText(question), Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

std::string DescribePredefined(const WFloor& floor) {
  return Format("%s\nLive Load Deflection Limit: L / %2.0f\nLive Load: %2.1f psf;\nDead Load: %2.1f psf",
                floor.spanCode == 1 ? "Multiple Spans;" : "Simple Span;", floor.deflectionLimit, InPsf(floor.liveLoad),
                InPsf(floor.deadLoad));
}

}  // namespace

FloorDraft::FloorDraft(const WFloorArray& library, const WIJoist& joist, const IJoistOwner& owner) : owner_(owner) {
  if (owner.HasOwnFloor())
    floors_.push_back({joist.ownFloor, joist.ownFloor.name});
  else
    for (const WFloor& floor : library) floors_.push_back({floor, floor.name});
  if (floors_.empty()) floors_.emplace_back();
  if (const DraftFloor* named = Find(joist.floorName)) current_ = named - floors_.data();
  TakeKnownStrap(floors_[current_].floor, owner_);
}

bool FloorDraft::Has(bool predefined) const {
  return std::ranges::any_of(floors_, [&](const DraftFloor& each) { return each.floor.standard == predefined; });
}

const FloorDraft::DraftFloor* FloorDraft::Find(const std::string& name) const {
  const auto found = std::ranges::find_if(floors_, [&](const DraftFloor& each) { return each.floor.name == name; });
  return found == floors_.end() ? nullptr : &*found;
}

FieldStates FloorDraft::DescribeLibrary() const {
  using namespace FloorForm;
  const WFloor& floor = GetCurrentFloor();
  const bool library = !owner_.HasOwnFloor(), predefined = library && floor.standard;
  ChoiceList names;
  for (const DraftFloor& each : floors_)
    if (each.floor.standard == floor.standard) names.Add(each.floor.name, &each.floor == &floor);
  FieldState name = ShowEditableChoices(Name, names, floor.name).ShownIf(library);
  name.editable = !predefined;
  return {ShowControl(LibraryGroup).ShownIf(library),
          ShowCheck(ShowPredefined, predefined).EnabledIf(Has(true)).ShownIf(library),
          ShowCheck(ShowCustom, !predefined).EnabledIf(Has(false)).ShownIf(library),
          name,
          ShowControl(Add).ShownIf(library),
          ShowControl(Delete).EnabledIf(!predefined && floors_.size() > 1).ShownIf(library),
          ShowCheck(AddAsCopy, addAsCopy_).ShownIf(library),
          ShowCheck(SaveAsDefault, current_ == default_).EnabledIf(current_ != default_).ShownIf(library),
          ShowControl(PredefinedGroup).ShownIf(predefined),
          ShowText(PredefinedText, predefined ? DescribePredefined(floor) : "").ShownIf(predefined)};
}

FieldStates FloorDraft::Describe() const {
  FieldStates fields = DescribeLibrary();
  for (FieldState& field : DescribeFloorLayers(GetCurrentFloor(), owner_)) fields.push_back(std::move(field));
  return fields;
}

Refusal FloorDraft::Apply(const FieldEntry& entry) {
  const Refusal refusal = Enter(entry);
  // If the user has just chosen another floor, the strapping below its joists may have a size that the catalogue lacks.
  TakeKnownStrap(floors_[current_].floor, owner_);
  return refusal;
}

Refusal FloorDraft::Enter(const FieldEntry& entry) {
  using namespace FloorForm;
  switch (entry.control) {
    case ShowPredefined:
    case ShowCustom: ShowKind(entry.control == ShowPredefined); break;
    case Name: return OnFloorName(entry);
    case Add: OnAddFloor(); break;
    case Delete: return OnDeleteFloor();
    case AddAsCopy: addAsCopy_ = entry.checked; break;
    case SaveAsDefault: default_ = current_; break;
    default: return ApplyFloorLayers(floors_[current_].floor, owner_, entry);
  }
  return {};
}

void FloorDraft::ShowKind(bool predefined) {
  const auto first =
      std::ranges::find_if(floors_, [&](const DraftFloor& each) { return each.floor.standard == predefined; });
  if (first != floors_.end()) current_ = first - floors_.begin();
}

// Shows the floor whose name the user has chosen from the list. If the user has typed a name
// instead, the shown floor gets this name.
Refusal FloorDraft::OnFloorName(const FieldEntry& entry) {
  if (entry.index >= 0) {
    current_ = Find(FindField(DescribeLibrary(), FloorForm::Name)->choices->texts.at(entry.index)) - floors_.data();
    return {};
  }
  const std::string name = Trim(entry.text);
  if (name.empty()) return LoadText(NoName);
  if (Find(name)) return LoadText(SameName);
  return TakeText({.text = name}, floors_[current_].floor.name, LongestName);
}

void FloorDraft::OnAddFloor() {
  WFloor added = addAsCopy_ ? GetCurrentFloor() : WFloor();
  added.standard = false;
  int number = 0;
  do added.name = Format("%s%d", LoadText(NewFloorName), ++number);
  while (Find(added.name));
  current_ = floors_.size();
  floors_.push_back({std::move(added)});
}

Refusal FloorDraft::OnDeleteFloor() {
  const std::string oldName = floors_[current_].oldName;
  if (!oldName.empty()) {
    if (isInUse && isInUse(oldName)) return Format(LoadText(InUse), GetCurrentFloor().name);
    if (!Confirm(ReallyDelete)) return "";
  }
  floors_.erase(floors_.begin() + static_cast<ptrdiff_t>(current_));
  default_ = default_ == current_ ? 0 : default_ - (default_ > current_);
  if (current_ > 0) --current_;
  if (GetCurrentFloor().standard) ShowKind(false);
  return {};
}

Refusal FloorDraft::CheckFloorNames() const {
  if (owner_.HasOwnFloor()) return {};
  if (!Has(false)) return LoadText(NoCustomFloor);
  for (const DraftFloor& each : floors_)
    if (Find(each.floor.name) != &each) return LoadText(SameName);
  return GetNewNames().empty() || Confirm(ReallyRename) ? Refusal() : "";
}

WFloorArray FloorDraft::GetLibrary() const {
  WFloorArray library;
  library.push_back(floors_[default_].floor);
  for (size_t i = 0; i < floors_.size(); ++i)
    if (i != default_) library.push_back(floors_[i].floor);
  return library;
}

std::map<std::string, std::string> FloorDraft::GetNewNames() const {
  std::map<std::string, std::string> names;
  for (const DraftFloor& each : floors_)
    if (!each.oldName.empty() && each.oldName != each.floor.name) names[each.oldName] = each.floor.name;
  return names;
}
