#include "layoutapp/choices/loads/BuildingLoadFields.h"

#include <algorithm>

#include "building/forces/LoadCases.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/BuildingLimits.h"
#include "common/text/UnknownControl.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"

namespace {

using enum WLoadType;

const QuantityField Place{.kind = Quantity::Length}, Width{.kind = Quantity::Length},
    Area{.kind = Quantity::Area, .above = 0, .atMost = 1e10f};

bool IsPoint(const WLoad& load) {
  return load.GetDistribution() == WDistribution::Point;
}
// True if the user can enter where the load begins and ends. Pressures on components act on whole walls,
// and lateral forces on whole shear lines.
bool HasPlace(const WLoad& load) {
  return load.GetLoadType() != WindCladding && !(IsLineForce(load) && IsLateral(load.GetLoadType()));
}
bool HasTributaryWidth(const WLoad& load) {
  return load.GetDistribution() == WDistribution::Area && load.GetLoadType() != WindCladding;
}

// True if the load has a field for the area of the component, on which its pressure depends.
// Only the Canadian loads-only program has it.
bool HasTributaryArea(const LayoutInput& input, const WLoad& load) {
  return IsCanada() && input.features.masses && load.GetLoadType() == WindCladding &&
         input.GetContent().settings.design.windMethod == WWindMethod::LowRise;
}

ChoiceList ListSides(const WLoad& load) {
  ChoiceList list;
  for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1, WWindSide::Both}) {
    WLoad named = load;
    named.SetWindSide(side);
    const bool alongLine = IsLineForce(load) || load.GetLoadType() == WindUplift;
    list.Add(alongLine ? load.GetDirectionText(side) : named.GetWindSideName(), load.GetWindSide() == side);
  }
  return list;
}

// True if the user can choose for which kind of diaphragm the load is used.
bool ChoosesDiaphragm(const LayoutInput& input, const WLoad& load) {
  if (IsLineForce(load)) return IsLateral(load.GetLoadType());
  // The choice is offered with the general method of ASCE 7, and for a load that is already for one kind of diaphragm.
  const bool isOffered = input.GetContent().settings.design.windMethod == WWindMethod::AsceGeneral ||
                         load.GetDiaphragm() >= WDiaphragmMode::Flexible;
  return load.GetLoadType() == WindShear && load.GetOrigin() == WLoadOrigin::Entered && isOffered;
}

ChoiceList ListDiaphragms(const WLoad& load) {
  ChoiceList list;
  for (const WDiaphragmMode mode : {WDiaphragmMode::Both, WDiaphragmMode::Flexible, WDiaphragmMode::Rigid}) {
    WLoad named = load;
    named.SetDiaphragm(mode);
    list.Add(named.GetDiaphragmName(), load.GetDiaphragm() == mode);
  }
  return list;
}

}  // namespace

bool IsLineForce(const WLoad& load) {
  return load.GetForceKind() == WForceKind::LineForce;
}

FieldStates DescribeLoadFields(const LayoutInput& input, const WLoad& load) {
  const std::string axis = load.GetLineOrientation() == WLineOrientation::ConstantY ? "x" : "y";
  const bool isCladding = load.GetLoadType() == WindCladding, isPoint = IsPoint(load);
  const bool isWind = isCladding || load.GetLoadType() == WindShear || load.GetLoadType() == WindUplift;
  const QuantityField magnitude = BuildingLimits::Magnitude(load);
  const bool isNegativeMass = load.GetLoadType() == BuildingMass && load.GetMagnitude(WLoadEnd::Start) < 0 &&
                              load.GetDistribution() == WDistribution::Area;
  FieldStates fields{
      ShowQuantity(LoadForm::Start, Place, load.GetStart())
          .WithCaption((isPoint ? "At " : "From ") + axis)
          .EnabledIf(HasPlace(load)),
      ShowQuantity(LoadForm::End, Place, load.GetEnd()).WithCaption("to " + axis).EnabledIf(HasPlace(load) && !isPoint),
      ShowQuantity(LoadForm::StartMagnitude, magnitude, load.GetMagnitude(WLoadEnd::Start))
          .WithCaption(isCladding ? "Interior zone"
                       : isPoint  ? "Force"
                                  : "Load from"),
      ShowQuantity(LoadForm::EndMagnitude, magnitude, load.GetMagnitude(WLoadEnd::End))
          .WithCaption(isCladding ? "end zone" : "to")
          .EnabledIf(!isPoint),
      ShowChoices(LoadForm::Side, ListSides(load)).EnabledIf(isWind),
      ShowChoices(LoadForm::Diaphragm, ListDiaphragms(load)).EnabledIf(ChoosesDiaphragm(input, load)),
      ShowControl(LoadForm::MassNote).ShownIf(isNegativeMass)};
  if (HasTributaryArea(input, load)) {
    fields.push_back(ShowQuantity(LoadForm::TributaryWidth, Area, load.GetArea()).WithCaption("On area"));
    return fields;
  }
  const bool wide = HasTributaryWidth(load);
  fields.push_back((wide ? ShowQuantity(LoadForm::TributaryWidth, Width, load.GetTributaryWidth())
                         : ShowText(LoadForm::TributaryWidth, "").WithUnit(Width.GetUnit()))
                       .WithCaption(IsLateral(load.GetLoadType()) ? "On height" : "On width")
                       .EnabledIf(wide));
  return fields;
}

// --- taking what the user enters for a load ---

namespace {

// Sets the start of a load. If the end would lie before the new start, the load keeps its length and moves.
Refusal ApplyStart(WLoad& load, const FieldEntry& entry) {
  float start = load.GetStart();
  const float length = load.GetLength();
  if (Refusal refusal = TakeTyped(entry, BuildingLimits::Place(), start)) return refusal;
  load.SetStart(start);
  if (load.GetEnd() <= start) load.SetEnd(start + length);
  return {};
}

Refusal ApplyEnd(WLoad& load, const FieldEntry& entry) {
  QuantityField field = BuildingLimits::Place();
  field.atLeast = {}, field.above = load.GetStart();
  float end = load.GetEnd();
  if (Refusal refusal = TakeTyped(entry, field, end)) return refusal;
  load.SetEnd(end);
  return {};
}

// Sets the magnitude at one end. The end of a uniform load follows its start; an end with a value of its own stays.
// For wind on components, start and end stand for the interior zone and the end zone, and the pressure in the end zone
// is never less than in the interior zone.
Refusal ApplyMagnitude(WLoad& load, const FieldEntry& entry) {
  const bool isStart = entry.control == LoadForm::StartMagnitude;
  const WLoadEnd end = isStart ? WLoadEnd::Start : WLoadEnd::End;
  float value = load.GetMagnitude(end);
  if (const auto done = TakeChange(entry, BuildingLimits::Magnitude(load), value)) return *done;
  const float atStart = load.GetMagnitude(WLoadEnd::Start), atEnd = load.GetMagnitude(WLoadEnd::End);
  const bool varies = !IsPoint(load) && !AreEqual(atStart, atEnd);
  const bool keepsEnd = load.GetLoadType() == WindCladding ? atStart < atEnd && value < atEnd : varies;
  load.SetMagnitude(end, value);
  load.ClearFlagBits(WindOfAllowableStress);
  if (isStart && !keepsEnd) load.SetMagnitude(WLoadEnd::End, value);
  return {};
}

}  // namespace

Refusal ApplyLoadField(WLoad& load, const FieldEntry& entry) {
  switch (entry.control) {
    case LoadForm::Start: return ApplyStart(load, entry);
    case LoadForm::End: return ApplyEnd(load, entry);
    case LoadForm::StartMagnitude:
    case LoadForm::EndMagnitude: return ApplyMagnitude(load, entry);
    case LoadForm::TributaryWidth: {
      if (load.GetLoadType() == WindCladding) {
        float area = load.GetArea();
        Refusal refusal = TakeTyped(entry, Area, area);
        if (!refusal) load.SetArea(area);
        return refusal;
      }
      float width = load.GetTributaryWidth();
      Refusal refusal = TakeTyped(entry, BuildingLimits::TributaryWidth(), width);
      if (!refusal) load.SetTributaryWidth(width);
      return refusal;
    }
    case LoadForm::Side: load.SetWindSide(static_cast<WWindSide>(entry.index)); return {};
    case LoadForm::Diaphragm: load.SetDiaphragm(static_cast<WDiaphragmMode>(entry.index - 1)); return {};
    default: return ReportUnknownControl(entry.control);
  }
}

Refusal CheckSign(const WLoad& load) {
  if (ActsAgainstWind(load))
    return load.GetWindSide() == WWindSide::Both
               ? "This load is for wind from both sides, and always acts in the direction of the wind. Enter it as a "
                 "positive value: a negative value would reduce the force on the building."
               : LoadText(LayoutText::LeewardAgainstWind);
  if (IsNegativeUplift(load))
    return "Enter uplift as a positive value: a negative value would act downward on the wall.";
  if (IsNegativeEarthquake(load))
    return "Seismic loads act in both directions. Enter each of them once, as a positive value: a negative value would "
           "be subtracted from the others.";
  return {};
}
