#include <algorithm>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/units/QuantityText.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/KeySigns.h"
#include "layoutapp/drawing/LoadLegend.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle TextStyle{Blue}, SymbolStyle{Blue, Shade::Dark}, DeadStyle{Red, Shade::Dark},
    MassStyle{Magenta, Shade::Dark};

KeyEntry Text(std::string text, ItemStyle style = TextStyle) {
  return {.text = std::move(text), .style = style};
}
KeyEntry Signed(ShownPicture sign, std::string text, ItemStyle style = TextStyle) {
  return {.sign = std::move(sign), .signWidth = KeySign::Width, .text = std::move(text), .style = style};
}

// Returns an entry that keeps the space of its text even if the text isn't shown.
KeyEntry AtTimes(bool shown, const std::string& text, ItemStyle style = TextStyle) {
  return {.text = shown ? text : "", .style = style, .roomFor = text};
}

std::string DescribeCapacityFailure(const DrawingInput& input, DesignFailure failure) {
  const bool seismic = input.Shows(LoadDisplay::Plan, LoadOption::Seismic);
  const char* force = seismic ? "seismic" : "wind";
  if (input.content.action == LayoutAction::Generation) return Format("Red = Capacity failure for %s design.", force);
  if (input.content.action != LayoutAction::Loads) return "Red = Capacity failure.";
  const bool rigid = input.MakeFilter(LoadDisplay::Plan).GetDiaphragm() == WDiaphragmMode::Rigid;
  const std::string distribution =
      !failure.shear ? "C&C" : std::string(rigid ? "rigid" : "flexible") + (failure.cladding ? " and C&C" : "");
  if (input.Shows(LoadDisplay::Plan, LoadOption::Governing)) force = "governing wind or seismic";
  return Format("Red = Capacity failure for %s, %s design.", distribution, force);
}

// Explains why walls are red.
std::vector<KeyEntry> DescribeFailure(const DrawingInput& input, DesignFailure failure) {
  return {AtTimes(failure.shear || failure.cladding, DescribeCapacityFailure(input, failure), {Red}),
          AtTimes(failure.others, "Red = Failure of the wall, its ends or its drift: see the report.", {Red})};
}

KeyBlock ExplainWalls(const DrawingInput& input, DesignFailure failure) {
  const ItemStyle wall = GetWallStyle(input.content.action);
  const bool outlined = ShowsPicture(input);
  KeyBlock row{.inRow = true};
  const auto add = [&](ShapeFill fill, const char* text, ItemStyle style) {
    row.entries.push_back(Signed(KeySign::Sample(style, fill), text, style));
  };
  add(outlined ? ShapeFill::Diagonal : ShapeFill::Solid, IsUSA() ? "Segmented" : "Shearwall", wall);
  if (IsUSA()) {
    add(ShapeFill::DiagonalCrossed, "Perforated", wall);
    add(ShapeFill::Crossed, "FTAO", wall);
  }
  add(ShapeFill::White, "Non-shearwall", wall);
  add(ShapeFill::Solid, "Non-wood / Proprietary", {Grey, Shade::Dark});
  if (IsUSA() && !outlined) add(ShapeFill::Diagonal, "Aspect factor", wall);
  row.entries.push_back(Text("Orange = Selected wall(s)", {Orange}));
  std::ranges::copy(DescribeFailure(input, failure), std::back_inserter(row.entries));
  return row;
}

// Returns the key of the program for braced walls.
ShownKey ExplainBracing(const DrawingInput& input, const ShownBracing& bracing) {
  const ItemStyle wall = GetWallStyle(input.content.action), foundation{Grey, Shade::Dark};
  const bool byLength = input.content.structure.site.general.bracedByLength;
  std::string rules = "Maximum braced wall band spacing: " + FormatLength(bracing.greatestSpacing, {.label = true});
  if (!bracing.requiredFraming.empty()) {
    const char* better[] = {", B, C or D", ", C or D", " or D", ""};
    rules += "   Required framing type: " + bracing.requiredFraming + better[bracing.requiredFraming.front() - 'A'] +
             " (or gypsum on interior walls)";
  }
  KeyBlock walls{.inRow = true}, areas{.inRow = true};
  const auto add = [](KeyBlock& block, ItemStyle sample, const char* text, ItemStyle style,
                      ShapeFill fill = ShapeFill::Solid) {
    block.entries.push_back(Signed(KeySign::Sample(sample, fill), text, style));
  };
  add(walls, wall, "Braced wall", wall);
  add(walls, wall, "Non-braced", wall, ShapeFill::White);
  add(walls, foundation, "Foundation or lower level", foundation);
  add(walls, {Orange}, "Selected wall(s)", {Orange});
  add(walls, {Magenta}, byLength ? "Insufficient braced wall length" : "Insufficient braced wall percentage.",
      {Magenta, Shade::Dark});
  add(walls, {Red}, "Inadequate framing type", {Red});
  add(areas, {Grey, Shade::Light}, "Braced wall band", {Grey});
  add(areas, {Orange, Shade::Light}, "Requires braced wall band(s).", {Orange, Shade::Dark}, ShapeFill::Diagonal);
  add(areas, {Magenta, Shade::Light}, byLength ? "Requires braced wall length" : "Requires braced wall percentage.",
      {Magenta, Shade::Dark}, ShapeFill::Diagonal);
  add(areas, {Red, Shade::Light}, "Requires stronger framing.", {Red}, ShapeFill::Diagonal);
  return {{.entries = {Text(rules, {Black})}}, walls, areas};
}

KeyBlock ExplainColours(const DrawingInput& input, DesignFailure failure) {
  KeyBlock block{.entries = {Text("Orange = Selected wall(s)", {Orange})}};
  const bool designed = input.results && input.results->designed;
  if (AsksForDesign(input, LoadOption::DiaphragmForces) || AsksForDesign(input, LoadOption::CollectorForces))
    block.entries.push_back(AtTimes(!designed, "Fpx: after a design"));
  std::ranges::copy(DescribeFailure(input, failure), std::back_inserter(block.entries));
  const auto fails = [&](const HolddownResult& holddown) {
    return holddown.level == input.content.level && HasFailed(holddown) &&
           IsShownHolddown(input, LoadDisplay::Plan, holddown);
  };
  if (input.content.action == LayoutAction::Loads && input.features.holddowns)
    block.entries.push_back(AtTimes(input.results && std::ranges::any_of(input.results->holddowns, fails),
                                    "Red force = Hold-down or post fails.", {Red}));
  if (input.MakeFilter(LoadDisplay::Plan).GetDiaphragm() != WDiaphragmMode::Rigid) return block;
  if (input.options.plan[PlanSwitch::RigidityCentre])
    block.entries.push_back(AtTimes(designed, "CR  =  Center of Rigidity"));
  if (input.options.plan[PlanSwitch::LoadCentre] && !input.ShowsMinimumLoads())
    block.entries.push_back(Text("CL  =  Center of Loads"));
  return block;
}

// --- forces and loads ---

KeyBlock ExplainForces(const DrawingInput& input) {
  if (!GetLayoutFeatures().design) return {};
  const std::string unit = " (" + GetForceUnitLabel() + ")";
  KeyBlock block{.entries = {Signed(KeySign::Arrow(SymbolStyle), "Factored shearline force" + unit)}};
  if (ShowsCollectorForces(input)) {
    for (const char* line : {"for drag strut calculations", "based on Fpx, as per 12.10.2", "and 12.3.3.3"})
      block.entries.push_back(Signed({}, line));
    return block;
  }
  const auto head = [](ArrowHead shape) {
    ShownPicture sign;
    sign.Add(ShownArrow{.from = {KeySign::Width / 2, KeySign::Middle},
                        .to = {KeySign::Width / 2, KeySign::Middle},
                        .headTo = shape,
                        .size = SymbolSize::Greater,
                        .style = SymbolStyle});
    return sign;
  };
  block.entries.push_back(Signed(head(ArrowHead::Corner), "Factored hold-down force" + unit));
  ShownPicture compression = KeySign::Letter("C", SymbolStyle);
  compression.texts[0].anchor.x = KeySign::Width * 0.8f;
  compression.Add(ShownArrow{.from = {KeySign::Width / 4, KeySign::Middle},
                             .to = {KeySign::Width / 4, KeySign::Middle},
                             .headTo = ArrowHead::Dot,
                             .style = SymbolStyle});
  block.entries.push_back(Signed(std::move(compression), "Factored compression force" + unit));
  if (input.options.plan[PlanSwitch::Columns])
    block.entries.push_back(Signed(head(ArrowHead::Square), "Vertical element required"));
  if (input.Shows(LoadDisplay::Plan, LoadOption::DragStruts))
    block.entries.push_back(
        Signed(KeySign::Arrow(SymbolStyle, {ArrowHead::Dot, ArrowHead::Full}), "Drag strut force DS" + unit));
  return block;
}

// Explains the parts of hold-down forces, next to the signs of hold-downs, if the plan shows these parts.
KeyBlock ExplainParts(const DrawingInput& input) {
  const bool inParts = input.Shows(LoadDisplay::Plan, LoadOption::HolddownParts) &&
                       !input.Shows(LoadDisplay::Plan, LoadOption::CombinedHolddowns);
  if (!inParts || !GetLayoutFeatures().design) return {};
  return ExplainHolddownParts(input.Shows(LoadDisplay::Plan, LoadOption::Seismic), SymbolStyle, TextStyle);
}

std::string DescribeGenerated(const DrawingInput& input) {
  const LayoutDesignSettings design = input.GetSettingsOfWind();
  const bool seismic = input.Shows(LoadDisplay::Plan, LoadOption::Seismic);
  if (IsCanada()) {
    const WWindMethod method = design.IsEnvelope() ? WWindMethod::LowRise : WWindMethod::General;
    return seismic ? "Unfactored generated seismic load"
                   : "Unfactored generated wind load, " + GetWindMethodText(design, method);
  }
  if (seismic) return "Unfactored generated seismic shear load";
  const std::string wind = "Unfactored generated wind shear load using ";
  if (design.HasOlderWind()) return wind + GetWindMethodText(design, design.windMethod);
  if (design.IsEnvelope()) return wind + "Envelope method";
  if (input.ShowsMinimumLoads()) return wind + "Minimum loads";
  return wind + (input.ShowsPartialLoads() ? "Directional method, Case 2" : "Directional method, Case 1");
}

ShownPicture MarkedLoad(bool crossed, ItemStyle style) {
  ShownPicture sign;
  for (const float x : {0.4f, KeySign::Width - 0.4f})
    sign.Add(ShownMarker{.at = {x, KeySign::Middle}, .crossed = crossed, .style = style});
  sign.Add(ShownArrow{.from = {0.4f, KeySign::Middle},
                      .to = {KeySign::Width - 0.4f, KeySign::Middle},
                      .headTo = ArrowHead::None,
                      .style = style});
  return sign;
}

KeyBlock ExplainLoads(const DrawingInput& input) {
  const bool generation = input.content.action == LayoutAction::Generation;
  const bool seismic = input.Shows(LoadDisplay::Plan, LoadOption::Seismic);
  const std::string force = GetForceUnitLabel(), line = GetForcePerLengthUnitLabel(),
                    both = " (" + line + "," + force + ")";
  KeyBlock block;
  block.entries.push_back(
      Signed(KeySign::Upright(TextStyle, {}, true, 3),
             (generation ? DescribeGenerated(input) : "Unfactored applied shear load") + " (" + line + ")"));
  if (generation && !seismic) {
    if (input.Shows(LoadDisplay::Plan, LoadOption::Dead))
      block.entries.push_back(Signed(MarkedLoad(true, DeadStyle), "Unfactored dead load" + both));
    return block;
  }
  if (ShowsDiaphragmForces(input)) {
    block.entries.push_back(Signed({}, "based on Fpx for diaphragm design,"));
    block.entries.push_back(Signed(KeySign::Arrow(TextStyle), "Applied point load or discontinuous shearline force"));
    block.entries.push_back(Signed({}, "factored for overstrength as per 12.2.2.1"));
    return block;
  }
  if (input.Shows(LoadDisplay::Plan, LoadOption::Dead) && !ShowsCollectorForces(input))
    block.entries.push_back(Signed(MarkedLoad(true, DeadStyle), "Unfactored dead load" + both));
  if (seismic && input.Shows(LoadDisplay::Plan, LoadOption::Masses))
    block.entries.push_back(Signed(MarkedLoad(true, MassStyle), "Generated building mass" + both));
  if (!generation && !seismic && input.Shows(LoadDisplay::Plan, LoadOption::Uplift))
    block.entries.push_back(Signed(MarkedLoad(false, DeadStyle), "Unfactored uplift wind load" + both));
  if (ShowsWeightAreas(input))
    block.entries.push_back(Signed(KeySign::Letter("F1", MassStyle), "Floor area 1 for mass generation"));
  block.entries.push_back(
      Signed(KeySign::Arrow(TextStyle),
             (generation ? "Generated point load from wall" : "Applied point load or discontinuous shearline force") +
                 std::string(" (") + force + ")"));
  return block;
}

}  // namespace

ShownKey MakePlanKey(const DrawingInput& input, const ShownBracing& bracing, DesignFailure failure) {
  if (!input.options.plan[PlanSwitch::Key]) return {};
  switch (input.content.action) {
    case LayoutAction::Walls:
    case LayoutAction::Openings:
      if (IsForBracedWalls()) return ExplainBracing(input, bracing);
      return {ExplainWalls(input, failure)};
    case LayoutAction::Generation: return {ExplainLoads(input), ExplainColours(input, failure)};
    case LayoutAction::Loads:
      return {ExplainForces(input), ExplainParts(input), ExplainLoads(input), ExplainColours(input, failure)};
    default: return {};
  }
}
