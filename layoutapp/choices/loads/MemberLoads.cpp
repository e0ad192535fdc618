#include "layoutapp/choices/loads/MemberLoads.h"

#include <algorithm>

#include "building/structure/FramingEdits.h"
#include "common/geometry/PlanSegments.h"
#include "common/loads/LoadTexts.h"
#include "common/text/UnknownControl.h"
#include "common/units/FieldLimits.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/FramingTools.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Returns the types of load that the user can put on members. In Canada, the values of RoofLive and
// StorageLiveUS mean live storage and soil.
std::vector<WMemberLoadType> GetKinds() {
  using enum WMemberLoadType;
  return {Dead, Live, Snow, Wind, RoofLive, Seismic, StorageLiveUS, Impact};
}

constexpr WDistribution Distributions[] = {WDistribution::Point, WDistribution::Line};

LoadOption GetOption(const WLoad& load) {
  switch (load.GetLoadType()) {
    case WLoadType::Seismic: return LoadOption::Seismic;
    case WLoadType::WindUplift: return LoadOption::Uplift;
    default: return LoadOption::Dead;  // all other loads are listed with the dead loads
  }
}

bool HasPlace(FramingPart part) {
  return part.kind == FramingKind::Beam || part.kind == FramingKind::Wall;
}

bool CanRepeat(const WLoad& load, FramingPart on) {
  return on.kind == FramingKind::Beam && load.GetDistribution() == WDistribution::Point;
}

QuantityField GetMagnitudeField(const WLoad& load) {
  return LimitedField::Load(load.GetDistribution() == WDistribution::Point  ? Quantity::Force
                            : load.GetDistribution() == WDistribution::Area ? Quantity::AreaLoad
                                                                            : Quantity::LineLoad);
}

std::pair<float, float> GetPlace(const WStructure& structure, const LoadOnPart& which) {
  const WLoad& load = *FindMemberLoad(structure, which);
  if (load.IsFullLength()) return {0, GetLoadedLength(structure, which.on)};
  return {load.GetStart(), load.GetEnd()};
}

std::vector<FramingPart> GetAllParts(const WStructure& structure) {
  std::vector<FramingPart> parts;
  for (const auto& [kind, count] : {std::pair(FramingKind::Beam, structure.beams.GetSize()),
                                    {FramingKind::Column, structure.columns.GetSize()},
                                    {FramingKind::JoistArea, structure.joistAreas.GetSize()},
                                    {FramingKind::Wall, structure.walls.GetSize()}})
    for (int position = 0; position < count; ++position) parts.push_back({kind, position});
  return parts;
}

int GetLevel(const WStructure& structure, FramingPart part) {
  switch (part.kind) {
    case FramingKind::Beam: return structure.beams.GetAt(part.position)->data.level;
    case FramingKind::Column: return structure.columns.GetAt(part.position)->data.level;
    case FramingKind::JoistArea: return structure.joistAreas.GetAt(part.position)->level;
    case FramingKind::Wall: break;
  }
  return structure.walls.GetAt(part.position)->level;
}

// Returns the selected loads that still exist.
std::vector<LoadOnPart> GetPicked(const LayoutInput& input) {
  std::vector<LoadOnPart> picked = input.editor.GetSelection().memberLoads;
  std::erase_if(picked, [&](const LoadOnPart& load) { return !FindMemberLoad(input.GetStructure(), load); });
  return picked;
}

Refusal ChangeLoads(const LayoutInput& input, const LayoutEditor::Edit& edit) {
  return input.editor.Change(LayoutHint::LoadsChanged, edit);
}

void Pick(const LayoutInput& input, std::vector<LoadOnPart> loads) {
  LayoutSelection selection = input.editor.GetSelection();
  selection.memberLoads = std::move(loads);
  input.editor.Select(std::move(selection));
}

}  // namespace

const WLoad* FindMemberLoad(const WStructure& structure, const LoadOnPart& load) {
  const int count = load.on.kind == FramingKind::Beam        ? structure.beams.GetSize()
                    : load.on.kind == FramingKind::Column    ? structure.columns.GetSize()
                    : load.on.kind == FramingKind::JoistArea ? structure.joistAreas.GetSize()
                                                             : structure.walls.GetSize();
  return load.on.position >= 0 && load.on.position < count ? GetLoadsOn(structure, load.on)[load.position] : nullptr;
}

std::vector<LoadOnPart> GetShownMemberLoads(const LayoutInput& input, const LoadListView& view) {
  const WStructure& structure = input.GetStructure();
  std::vector<FramingPart> parts = GetSelectedParts(input.editor.GetSelection());
  if (parts.empty()) parts = GetAllParts(structure);
  const ShownLevels levels = GetShownLevels(structure, view);
  std::vector<LoadOnPart> shown;
  for (const FramingPart& part : parts) {
    if (const int level = GetLevel(structure, part); level < levels.first || level > levels.last) continue;
    const WLoadArray& loads = GetLoadsOn(structure, part);
    for (int i = 0; i < loads.GetSize(); ++i)
      if (loads.GetAt(i)->GetOrigin() == WLoadOrigin::Entered &&
          input.GetContent().settings.loadDisplay.Shows(LoadDisplay::LoadList, GetOption(*loads.GetAt(i))))
        shown.push_back({part, i});
  }
  return shown;
}

std::vector<std::string> GetMemberLoadColumns() {
  return {"Type", "On", "Lev", "From", "To", "Load"};
}

std::vector<std::string> GetMemberLoadRow(const WStructure& structure, const LoadOnPart& which) {
  const WLoad& load = *FindMemberLoad(structure, which);
  const auto [start, end] = GetPlace(structure, which);
  const bool isPoint = load.GetDistribution() == WDistribution::Point, placed = HasPlace(which.on);
  const std::string repeated = CanRepeat(load, which.on) && load.GetTributaryWidth() > 0
                                   ? Format("every %s", FormatLength(load.GetTributaryWidth(), {.label = true}))
                                   : std::string();
  std::string magnitude = Trim(load.FormatMagnitude(WLoadEnd::Start, true));
  if (!isPoint && load.GetMagnitude(WLoadEnd::Start) != load.GetMagnitude(WLoadEnd::End))
    magnitude = Trim(load.FormatMagnitude(WLoadEnd::Start)) + " ~ " + Trim(load.FormatMagnitude(WLoadEnd::End, true));
  return {GetLoadTypeName(load.GetMemberLoadType()),
          DescribePart(structure, which.on),
          FormatInteger(GetLevel(structure, which.on)),
          placed ? FormatLength(start, {.label = true}) : "",
          placed && !isPoint ? FormatLength(end, {.label = true}) : repeated,
          magnitude};
}

// --- the fields for loads on members ---

FieldStates DescribeMemberLoads(const LayoutInput& input) {
  const WStructure& structure = input.GetStructure();
  const std::vector<LoadOnPart> picked = GetPicked(input);
  const WLoad* load = picked.size() == 1 ? FindMemberLoad(structure, picked.front()) : nullptr;
  const std::string place = load                ? "Load on " + DescribePart(structure, picked.front().on)
                            : picked.size() > 1 ? Format("%d loads are selected", static_cast<int>(picked.size()))
                                                : std::string("Selected load");
  FieldStates fields{ShowControl(LoadListForm::Place).WithCaption(place)};
  ChoiceList kinds, distributions;
  if (load) {
    for (const WMemberLoadType kind : GetKinds()) kinds.Add(GetLoadTypeName(kind), kind == load->GetMemberLoadType());
    for (const auto& [distribution, name] :
         {std::pair(WDistribution::Point, "At a point"), {WDistribution::Line, "Along a line"}})
      distributions.Add(name, load->GetDistribution() == distribution);
  }
  const bool placed = load && HasPlace(picked.front().on),
             isPoint = load && load->GetDistribution() == WDistribution::Point;
  const auto [start, end] = load ? GetPlace(structure, picked.front()) : std::pair(0.0f, 0.0f);
  const auto show = [&](int control, bool offered, const QuantityField& field, float value, const char* caption) {
    fields.push_back((offered ? ShowQuantity(control, field, value) : ShowText(control, "").WithUnit(field.GetUnit()))
                         .WithCaption(caption)
                         .EnabledIf(offered));
  };
  const QuantityField length{.kind = Quantity::Length},
      magnitude = load ? GetMagnitudeField(*load) : QuantityField{.kind = Quantity::LineLoad};
  fields.push_back(ShowChoices(MemberLoadForm::Kind, std::move(kinds)).EnabledIf(load));
  fields.push_back(ShowChoices(MemberLoadForm::Distribution, std::move(distributions)).EnabledIf(placed));
  show(LoadForm::Start, placed, length, start, isPoint ? "At" : "From");
  show(LoadForm::End, placed && !isPoint, length, end, "to");
  show(LoadForm::StartMagnitude, load, magnitude, load ? load->GetMagnitude(WLoadEnd::Start) : 0,
       isPoint ? "Force" : "Load from");
  show(LoadForm::EndMagnitude, placed && !isPoint, magnitude, load ? load->GetMagnitude(WLoadEnd::End) : 0, "to");
  const bool repeats = load && CanRepeat(*load, picked.front().on);
  const float apart = repeats ? load->GetTributaryWidth() : 0;
  fields.push_back(ShowText(LoadForm::TributaryWidth, apart > 0 ? length.Write(apart) : "")
                       .WithUnit(length.GetUnit())
                       .WithCaption("Again every")
                       .EnabledIf(repeats));
  const bool entered = input.GetContent().settings.analysis.ManualSelfWeight;
  fields.push_back(ShowCheck(MemberLoadForm::OwnWeightCounts, !entered));
  fields.push_back(ShowCheck(MemberLoadForm::OwnWeightEntered, entered));
  for (FieldState& field : HideControls(
           {LoadForm::Side, LoadForm::Diaphragm, LoadForm::MassNote, LoadListForm::Case, LoadListForm::Rename}))
    fields.push_back(std::move(field));
  fields.push_back(ShowControl(LoadListForm::Copy).EnabledIf(load));
  fields.push_back(ShowControl(LoadListForm::Delete).EnabledIf(!picked.empty()));
  return fields;
}

// --- taking what the user enters, and adding and deleting loads ---

namespace {

Refusal DeleteMemberLoads(const LayoutInput& input, std::vector<LoadOnPart> loads) {
  if (loads.empty()) return {};
  std::ranges::sort(loads, std::greater<>());
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    for (const LoadOnPart& load : loads) GetLoadsOn(content.structure, load.on).DeleteAt(load.position);
    Pick(input, {});
    return {};
  });
}

Refusal ApplyPlace(WLoad& load, float length, const FieldEntry& entry) {
  const bool whole = load.IsFullLength();
  float start = whole ? 0 : load.GetStart(), end = whole ? length : load.GetEnd();
  const bool isStart = entry.control == LoadForm::Start, isPoint = load.GetDistribution() == WDistribution::Point;
  const QuantityField field{
      .kind = Quantity::Length, .atLeast = isStart ? 0 : start, .atMost = isStart && !isPoint ? end : length};
  if (Refusal refusal = TakeTyped(entry, field, isStart ? start : end)) return refusal;
  if (!isPoint && end - start <= GetPlanTolerance()) return LoadText(LayoutText::LoadWithoutLength);
  PlaceAlong(load, length, start, isPoint ? start : end);
  return {};
}

// Changes a point load into a line load, or the reverse. The total force stays the same. A point load acts at the
// centroid of the former line load; a line load covers the whole length.
void ChangeDistribution(WLoad& load, float length, WDistribution distribution) {
  if (load.GetDistribution() == distribution) return;
  if (load.IsFullLength()) PlaceAlong(load, length, 0, length);
  const bool toPoint = distribution == WDistribution::Point;
  const float start = load.GetStart(), end = load.GetEnd();
  const float force =
      toPoint ? load.GetTotal()
              : load.GetMagnitude(WLoadEnd::Start) * static_cast<float>(GetForcePlaces(load, length).size());
  const float centre = IsNearZero(force) ? (start + end) / 2 : std::clamp(load.GetMoment(0) / force, start, end);
  load.SetDistribution(distribution);
  load.SetTributaryWidth(0);
  load.SetMagnitudes(toPoint ? force : force / length);
  toPoint ? PlaceAlong(load, length, centre, centre) : PlaceAlong(load, length, 0, length);
}

// Sets the distance at which a point load is repeated. An empty entry means that it acts at one place only.
Refusal ApplyInterval(WLoad& load, float length, const FieldEntry& entry) {
  const QuantityField field{.kind = Quantity::Length, .above = GetPlanTolerance(), .atMost = length};
  float apart = Trim(entry.text).empty() ? 0 : load.GetTributaryWidth();
  if (!Trim(entry.text).empty())
    if (Refusal refusal = TakeTyped(entry, field, apart)) return refusal;
  load.SetTributaryWidth(apart);
  return {};
}

Refusal ApplyTo(WLoad& load, float length, const FieldEntry& entry) {
  switch (entry.control) {
    case MemberLoadForm::Kind:
      load.SetMemberLoadType(GetKinds().at(entry.index));
      load.SetLoadType(LoadTypeOf(load.GetMemberLoadType()));
      return {};
    case MemberLoadForm::Distribution: ChangeDistribution(load, length, Distributions[entry.index]); return {};
    case LoadForm::Start:
    case LoadForm::End: return ApplyPlace(load, length, entry);
    case LoadForm::TributaryWidth: return ApplyInterval(load, length, entry);
    case LoadForm::StartMagnitude:
    case LoadForm::EndMagnitude: return ApplyLoadField(load, entry);
    default: return ReportUnknownControl(entry.control);
  }
}

}  // namespace

Refusal ApplyMemberLoads(const LayoutInput& input, const LoadListView& view, const FieldEntry& entry) {
  const std::vector<LoadOnPart> picked = GetPicked(input);
  if (entry.control == LoadListForm::DeleteAll) return DeleteMemberLoads(input, GetShownMemberLoads(input, view));
  if (entry.control == LoadListForm::Delete) return DeleteMemberLoads(input, picked);
  if (entry.control == MemberLoadForm::OwnWeightCounts || entry.control == MemberLoadForm::OwnWeightEntered)
    return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
      content.settings.analysis.ManualSelfWeight = entry.control == MemberLoadForm::OwnWeightEntered;
      return {};
    });
  if (picked.size() != 1) return {};
  const LoadOnPart& which = picked.front();
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    WLoad& load = *GetLoadsOn(structure, which.on).GetAt(which.position);
    if (entry.control != LoadListForm::Copy) {
      const WLoad before = load;
      if (Refusal refusal = ApplyTo(load, GetLoadedLength(structure, which.on), entry)) return refusal;
      return load == before ? Refusal("") : Refusal();
    }
    AddLoadOn(structure, which.on, std::make_unique<WLoad>(load, WLoadOrigin::Entered));
    Pick(input, {{which.on, GetLoadsOn(structure, which.on).GetSize() - 1}});
    return {};
  });
}

Refusal AddMemberLoad(const LayoutInput& input) {
  const std::vector<FramingPart> parts = GetSelectedParts(input.editor.GetSelection());
  if (parts.empty()) return "Select the object in the plan on which the load acts.";
  return ChangeLoads(input, [&](LayoutContent& content) -> Refusal {
    std::vector<LoadOnPart> added;
    for (const FramingPart& part : parts) {
      AddUsualLoad(content.structure, part, WMemberLoadType::Dead);
      added.push_back({part, GetLoadsOn(content.structure, part).GetSize() - 1});
    }
    Pick(input, std::move(added));
    return {};
  });
}
