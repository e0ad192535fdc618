// The controls for loads in the data bar of concept mode. They show the selected loads, or
// the values for the next load that is drawn.
#include "common/text/UnknownControl.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/editor/PlanLoadUnits.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using namespace ConceptBarForm;
using Type = WMemberLoadType;

template <class Value>
struct Named {
  Value value;
  const char* name;
};
constexpr Named<Type> TypesUS[] = {{Type::Dead, "Dead"},          {Type::Live, "Live"},
                                   {Type::Snow, "Snow"},          {Type::Wind, "Wind"},
                                   {Type::RoofLive, "Roof Live"}, {Type::Impact, "Impact"},
                                   {Type::Seismic, "Earthquake"}, {Type::StorageLiveUS, "Live Storage"}};
constexpr Named<Type> TypesCanada[] = {{Type::Dead, "Dead"},
                                       {Type::Live, "Live"},
                                       {Type::Snow, "Snow"},
                                       {Type::Wind, "Wind"},
                                       {Type::StorageLiveCanada, "Live storage"},
                                       {Type::Seismic, "Earthquake"},
                                       {Type::SoilDead, "Dead (soil)"}};
constexpr Named<WDistribution> Distributions[] = {
    {WDistribution::Line, "Line"}, {WDistribution::Area, "Area"}, {WDistribution::Point, "Point"}};
constexpr Named<int> Importances[] = {
    {0, "Low"}, {1, "Normal"}, {2, "High"}, {3, "Post-disaster"}, {4, "Normal, Part 9 Snow"}};
constexpr Named<int> StorageKinds[] = {{0, "Storage, equipment"}, {1, "Controlled fluids"}};

// Returns the importance categories. The last one isn't meant for buildings, but for the documents of single members. A
// plan may still have it from the default settings: then it is listed too.
std::span<const Named<int>> GetImportances(int category) {
  return std::span(Importances).first(category == 4 ? 5 : 4);
}

std::span<const Named<Type>> GetTypes() {
  if (IsCanada()) return TypesCanada;
  return TypesUS;
}

template <class Rows, class Value>
FieldState ShowNamed(int control, const Rows& rows, const Value& chosen) {
  ChoiceList list;
  for (const auto& row : rows) list.Add(row.name, row.value == chosen);
  return ShowChoices(control, list);
}

CommonLoad GetShownLoad(const PlanEditor& editor) {
  const PlanLoadInput& input = editor.loadInput;
  if (editor.GetMode() != PlanEditMode::Load || editor.GetSelection().empty())
    return {input.type, input.distribution, input.magnitude};
  return FindCommonLoad(editor.GetPlan(), editor.GetSelection());
}

std::vector<int> ListLoads(const PlanEditor& editor) {
  if (editor.GetMode() != PlanEditMode::Load) return {};
  const std::vector<int>&selection = editor.GetSelection(), &near = editor.GetNearLoads();
  const bool picked = selection.empty() || (selection.size() == 1 && std::ranges::count(near, selection[0]));
  return picked ? near : selection;
}

FieldState DescribeLoadList(const PlanEditor& editor) {
  ChoiceList names;
  for (const int slot : ListLoads(editor))
    names.Add(editor.GetPlan().loads[slot].name, editor.GetSelection() == std::vector{slot});
  const std::string text = editor.GetSelection().size() > 1 ? LoadText(PlanText::Multiple) : "";
  return ShowEditableChoices(Loads, names, text).EnabledIf(!names.texts.empty());
}

void ChangeSelectedLoads(PlanEditor& editor, const std::function<void(PlanLoadValue&)>& change) {
  for (const int slot : editor.GetSelection()) {
    const LOAD& load = editor.GetPlan().loads[slot];
    PlanLoadValue value{LoadTypeIndex(load.loadType), load.startMagnitude};
    change(value);
    SetLoadValue(editor.GetContent().plan, slot, value);
  }
  editor.Select(editor.GetSelection());
  editor.PlanChanged();
}

Refusal ChooseType(PlanEditor& editor, Type type) {
  for (const int slot : editor.GetSelection()) {
    const LOAD& load = editor.GetPlan().loads[slot];
    if (ExceedsRoofLiveLimit(GetPlanLoadDistribution(load), {type, load.startMagnitude}))
      return LoadText(PlanText::RoofLiveLimit);
  }
  if (!editor.GetSelection().empty()) {
    if (!ConfirmPlanChange(LoadText(PlanText::AskChangeLoadType))) return DeclinedByUser;
    ChangeSelectedLoads(editor, [&](PlanLoadValue& value) { value.type = type; });
  }
  editor.loadInput.type = type;
  return {};
}

Refusal ChooseDistribution(PlanEditor& editor, WDistribution distribution) {
  if (!editor.GetSelection().empty()) return LoadText(PlanText::DistributionIsFixed);
  editor.AbortPendingCreation();
  editor.loadInput.distribution = distribution;
  return {};
}

Refusal EnterMagnitude(PlanEditor& editor, const std::string& text) {
  if (editor.GetSelection().empty()) {
    PlanLoadInput& input = editor.loadInput;
    input.magnitude = text;
    const std::optional<float> typed = ReadMagnitude(input.distribution, text);
    const auto question =
        typed ? QuestionLoad(input.type, GetMagnitudeField(input.distribution), *typed) : std::nullopt;
    if (question) TellUser(*question);
    return {};
  }
  const CommonLoad shown = GetShownLoad(editor);
  const std::optional<float> typed = ReadMagnitude(*shown.distribution, text);
  if (!typed) return LoadText(PlanText::InvalidMagnitude);
  const bool roofLive = std::ranges::any_of(editor.GetSelection(), [&](int slot) {
    return LoadTypeIndex(editor.GetPlan().loads[slot].loadType) == Type::RoofLive;
  });
  const float magnitude = LimitRoofLiveLoad(*shown.distribution, {roofLive ? Type::RoofLive : Type::Live, *typed});
  const QuantityField field = GetMagnitudeField(*shown.distribution);
  if (field.Write(magnitude) == shown.magnitude) return {};
  const Answer answer =
      AskUser({FormatNumbered(LoadText(PlanText::AskChangeMagnitude), field.Write(magnitude), field.GetUnit()),
               Severity::Question, Buttons::YesNoCancel});
  if (answer == Answer::Cancel) return DeclinedByUser;
  if (answer == Answer::No)  // the user wants this value for the next load only
    editor.ClearSelection();
  else
    ChangeSelectedLoads(editor, [&](PlanLoadValue& value) { value.magnitude = magnitude; });
  editor.loadInput.magnitude = field.Write(magnitude);
  return {};
}

}  // namespace

std::string GetLoadLabel(const LOAD& load) {
  const auto type = std::ranges::find(GetTypes(), LoadTypeIndex(load.loadType), &Named<Type>::value);
  const QuantityField field = GetMagnitudeField(GetPlanLoadDistribution(load));
  return Format("%s: %s %s %s", load.name, type == GetTypes().end() ? "" : type->name, field.Write(load.startMagnitude),
                field.GetUnit());
}

FieldStates DescribePlanLoads(const PlanEditor& editor) {
  const bool loads = editor.GetMode() == PlanEditMode::Load;
  const CommonLoad shown = GetShownLoad(editor);
  const bool alike = shown.distribution.has_value();
  const WAnalysisSettings& analysis = editor.GetContent().settings.analysis;
  return {DescribeLoadList(editor).ShownIf(loads),
          ShowNamed(LoadType, GetTypes(), shown.type).EnabledIf(alike).ShownIf(loads),
          ShowNamed(Distribution, Distributions, shown.distribution).EnabledIf(alike).ShownIf(loads),
          ShowText(Magnitude, shown.magnitude)
              .WithUnit(alike ? GetMagnitudeField(*shown.distribution).GetUnit() : "")
              .EnabledIf(alike)
              .ShownIf(loads),
          ShowNamed(Importance, GetImportances(analysis.ImportanceFactor), analysis.ImportanceFactor)
              .ShownIf(loads && IsCanada()),
          ShowNamed(LiveStorage, StorageKinds, analysis.PermanentLiveType).ShownIf(loads && IsCanada())};
}

Refusal ApplyPlanLoads(PlanEditor& editor, const FieldEntry& entry) {
  if (entry.control == Magnitude) return EnterMagnitude(editor, entry.text);
  if (entry.index < 0) return entry.control == Loads ? RenameSelected(editor, entry) : Refusal();
  WAnalysisSettings& analysis = editor.GetContent().settings.analysis;
  switch (entry.control) {
    case Loads: editor.Select({ListLoads(editor).at(entry.index)}); return {};
    case LoadType: return ChooseType(editor, GetTypes()[entry.index].value);
    case Distribution: return ChooseDistribution(editor, Distributions[entry.index].value);
    case Importance: analysis.ImportanceFactor = Importances[entry.index].value; break;
    case LiveStorage: analysis.PermanentLiveType = StorageKinds[entry.index].value; break;
    default: return ReportUnknownControl(entry.control);
  }
  editor.PlanChanged();
  return {};
}
