#include "memberapp/concept/editor/PlanModes.h"

#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

namespace Text = PlanText;
using Mode = PlanEditMode;
using Kind = PlanItemKind;

// clang-format off
constexpr PlanModeRow Modes[] = {
    {Mode::Grid,      {},              21, Text::Grid,   3,  {Text::ClickForGridlines, Text::DoubleClickForGridlines, Text::OneGridline, Text::SeveralGridlines}},
    {Mode::Column,    Kind::Column,    22, Text::Column, 4,  {Text::ClickForColumn, Text::DoubleClickForColumn, Text::OneColumn, Text::SeveralColumns}},
    {Mode::Wall,      Kind::Wall,      23, Text::Wall,   5,  {Text::DragForWall, Text::DragForWall, Text::OneWall, Text::SeveralWalls}},
    {Mode::Beam,      Kind::Beam,      24, Text::Beam,   6,  {Text::DragForBeam, Text::DragForBeam, Text::OneBeam, Text::SeveralBeams}},
    {Mode::Joist,     Kind::JoistArea, 25, Text::Joist,  7,  {Text::ClickJoistCorners, Text::ClickJoistCorners, Text::OneJoistArea, Text::SeveralJoistAreas}},
    {Mode::Load,      Kind::Load,      26, Text::Load,   11, {Text::ClickForLoad, Text::DoubleClickForLoad, Text::OneLoad, Text::SeveralLoads}},
    {Mode::Reactions, {},           32815, Text::ReactionsOfStructure, 12, {}},
};
// clang-format on

bool HasGridpoint(const ConceptPlan& plan) {
  const auto has = [&](GridAxis axis) {
    return plan.gridlines.Find([&](const GRIDLINE& line) { return line.axis == axis; }) != NoSlot;
  };
  return has(GridAxis::NorthSouth) && has(GridAxis::EastWest);
}

}  // namespace

std::span<const PlanModeRow> GetPlanModes() {
  return Modes;
}

const PlanModeRow& GetPlanMode(PlanEditMode mode) {
  const auto* row = std::ranges::find(Modes, mode, &PlanModeRow::mode);
  return row == std::end(Modes) ? Modes[0] : *row;
}

// True if the plan has what new items of this mode need, such as two supports for a beam. Also true if the plan already
// has beams or joists for the mode to edit, even if their supports are gone.
bool HasWhatModeNeeds(const ConceptPlan& plan, PlanEditMode mode) {
  const auto count = [&](Kind kind) { return plan.GetSlots(kind).size(); };
  switch (mode) {
    case Mode::Column: return HasGridpoint(plan);
    case Mode::Wall: return HasGridpoint(plan) && plan.gridlines.GetCount() >= 3;
    case Mode::Beam: return count(Kind::Column) >= 2 || !plan.beams.IsEmpty();
    case Mode::Joist: return count(Kind::Wall) + count(Kind::Beam) >= 2 || !plan.joistAreas.IsEmpty();
    default: return true;
  }
}

int GetReactionsLegend() {
  if (IsMetric()) return IsUSA() ? Text::LegendUSMetric : Text::LegendCanadaMetric;
  if (Formats.ForceScale == Scale::Kip) return IsUSA() ? Text::LegendUSKips : Text::LegendCanadaKips;
  return IsUSA() ? Text::LegendUSPounds : Text::LegendCanadaPounds;
}

std::string GetLevelName(int index, int count) {
  return index + 1 == count ? LoadText(Text::Roof) : Format(LoadText(Text::Floor), index + 1);
}

std::string LevelLabel(std::string_view elevation, int index, int count) {
  return Format("%s\t%s", GetLevelName(index, count), elevation);
}

std::string LevelHeading(const ConceptPlan& plan, int index) {
  return GetLevelName(index, plan.GetLevelCount()) + ":  " + FormatPlanLength(plan.levels.at(index));
}

std::string FormatPlanLength(float length, bool label) {
  const SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  return Trim(FormatLength(length, {.label = label}));
}
