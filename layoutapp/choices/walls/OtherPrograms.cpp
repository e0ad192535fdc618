#include "layoutapp/choices/walls/OtherPrograms.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "building/bracing/PanelRating.h"
#include "common/edition/Program.h"
#include "common/units/Numerics.h"
#include "layoutapp/choices/HideFields.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/walls/WallInput.h"

namespace {

constexpr int OfHolddowns[] = {WallForm::EndStudsTable,    WallForm::EndStudsStart,    WallForm::EndStudsEnd,
                               WallForm::EndStudsCaption,  WallForm::EndStuds[0],      WallForm::EndStuds[1],
                               WallForm::RestraintKind[0], WallForm::RestraintKind[1], WallForm::Holddown[0],
                               WallForm::Holddown[1],      WallForm::RodDetails[0],    WallForm::RodDetails[1],
                               WallForm::ThroughFloor[0],  WallForm::ThroughFloor[1],  WallForm::OpeningsFollow,
                               WallForm::Products,         WallForm::HolddownSettings};
// Controls for forces, which prescriptive rules don't need.
constexpr int OfForces[] = {WallForm::DeadLoad,    WallForm::LoadsWholeLine, WallForm::InGroup,
                            WallForm::Proprietary, WallForm::NotDesigned,    WallForm::Capacity[0],
                            WallForm::Capacity[1], WallForm::Deflection[0],  WallForm::Deflection[1]};
constexpr int OfPlace[] = {WallForm::Selected, WallForm::Names, WallForm::Place, WallForm::Start, WallForm::End};

void SetCaption(FieldStates& fields, int control, const char* caption) {
  const auto field = std::ranges::find(fields, control, &FieldState::control);
  if (field != fields.end()) field->caption = caption;
}

// Shows the coordinates of a wall's ends if only one wall is selected.
void ShowCoordinates(const WallFormChoices& choices, const ShownWalls& shown, FieldStates& fields) {
  const bool framed = GetProgramId() == ProgramId::ShearWalls;
  const bool one = framed && !choices.draft && shown.walls.size() == 1;
  const WPoint low = one ? shown.First().GetLowEnd() : WPoint(), high = one ? shown.First().GetHighEnd() : WPoint();
  const bool alongX = one && shown.First().GetOrientation() == WLineOrientation::ConstantY,
             skew = one && shown.First().GetOrientation() == WLineOrientation::Skew;
  if (!framed) {
    HideFields(fields, std::array<int, 4>{WallForm::EndXRow, WallForm::EndX, WallForm::Angle, WallForm::KeepAngle});
    return;
  }
  const QuantityField place{.kind = Quantity::Length}, degrees{.style = {.precision = 1}};
  const auto show = [&](int control, const char* caption, float value, bool enabled) {
    std::erase_if(fields, [&](const FieldState& field) { return field.control == control; });
    const QuantityField& field = control == WallForm::Angle ? degrees : place;
    fields.push_back(ShowQuantity(control, field, value).EnabledIf(enabled).WithCaption(caption));
    if (!enabled) fields.back().text = "";
  };
  show(WallForm::Place, "Start x", low.x, one);
  show(WallForm::Start, "Start y", low.y, one);
  show(WallForm::EndX, "End x", high.x, alongX || skew);
  show(WallForm::End, "End y", high.y, one && !alongX);
  show(WallForm::Angle, "Angle", skew ? RadiansToDegrees(shown.First().GetPlanAngle()) : 0, skew);
  fields.push_back(ShowCheck(WallForm::KeepAngle, choices.keepsAngle).EnabledIf(skew));
}

// Returns the framing type of the shown side, by the rules for braced walls that the site requires.
std::string DescribeBracingSide(const LayoutInput& input, const ShownWalls& shown) {
  if (!shown || IsSpecialWall(shown.First())) return {};
  const int side = shown.sides.front();
  if (input.GetStructure().site.general.bracedByLength)
    return "Framing type: " + GetDesignationName(GetSideDesignation(shown.First(), side));
  const bool gypsum = shown.Side().sheathing.GetDesignClass() == SheathingClass::Gypsum;
  return gypsum || shown.walls.size() > 1 ? ""
                                          : "Framing type: " + FormatPanelGrade(GetPanelGrade(shown.First(), side));
}

}  // namespace

void FitToProgram(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                  FieldStates& fields) {
  ShowCoordinates(choices, shown, fields);
  const bool braced = IsForBracedWalls();
  fields.push_back(ShowText(WallForm::Bracing, braced ? DescribeBracingSide(input, shown) : "").ShownIf(braced));
  if (!input.features.holddowns) HideFields(fields, OfHolddowns);
  if (!input.features.designInput) {
    for (FieldState& field : fields)
      if (std::ranges::find(OfPlace, field.control) == std::end(OfPlace)) field.shown = false;
    return;
  }
  if (!braced) return;
  HideFields(fields, OfForces);
  SetCaption(fields, WallForm::Type, "Wall type");
  SetCaption(fields, WallForm::Line, "Band");
}
