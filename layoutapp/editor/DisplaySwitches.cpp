#include "layoutapp/editor/DisplaySwitches.h"

#include <algorithm>
#include <span>

#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "layoutapp/editor/LayoutCommands.h"

namespace {

using Kind = DisplaySwitch::Kind;

struct SwitchRow {
  Kind kind;
  int index;
  const char* name;
  bool (*isThere)() = [] { return true; };  // true if the running program has this switch
};
bool DrawsFraming() {
  return GetLayoutFeatures().framing;
}
bool HasForces() {
  return !IsForBracedWalls();
}
bool DesignsWalls() {
  return HasForces() && GetLayoutFeatures().design;
}

template <class Name>
constexpr int At(Name name) {
  return static_cast<int>(name);
}

constexpr SwitchRow Rows[] = {
    {Kind::Plan, At(PlanSwitch::WallNames), "Wall &Names"},
    {Kind::Plan, At(PlanSwitch::Key), "&Key"},
    {Kind::Plan, At(PlanSwitch::RoofOutline), "&Roof Outline"},
    {Kind::Plan, At(PlanSwitch::Columns), "&Columns", DrawsFraming},
    {Kind::Plan, At(PlanSwitch::Columns), "Required &Vertical Elements", DesignsWalls},
    {Kind::Plan, At(PlanSwitch::StandardWall), "&Standard Walls"},
    {Kind::Plan, At(PlanSwitch::DesignGroup), "&Design Groups", HasForces},
    {Kind::Plan, At(PlanSwitch::LoadCentre), "Center of &Loads", HasForces},
    {Kind::Plan, At(PlanSwitch::RigidityCentre), "Center of R&igidity", HasForces},
    {Kind::Plan, At(PlanSwitch::Overstrength), "&Overstrength", HasForces},
    {Kind::Plan, At(PlanSwitch::Bands), "&Braced Wall Bands", IsForBracedWalls},
    {Kind::Plan, At(PlanSwitch::LackOfBracing), "Areas That &Lack Bracing", IsForBracedWalls},
    {Kind::Plan, At(PlanSwitch::WallTypes), "&Types of Walls", IsForBracedWalls},
    {Kind::Plan, At(PlanSwitch::LackOfStrength), "Areas That Need Stronger &Framing", IsForBracedWalls},

    {Kind::Elevation, At(ElevationSwitch::WallNames), "Wall &Names"},
    {Kind::Elevation, At(ElevationSwitch::Sheathing), "&Sheathing"},
    {Kind::Elevation, At(ElevationSwitch::ForceKey), "&Key of Forces", HasForces},
    {Kind::Elevation, At(ElevationSwitch::Framing), "&Framing"},
    {Kind::Elevation, At(ElevationSwitch::BlockRoofs), "&Roofs"},
    {Kind::Elevation, At(ElevationSwitch::Members), "&Beams and Columns", DrawsFraming},
    {Kind::Elevation, At(ElevationSwitch::Members), "Posts Re&quired", DesignsWalls},
    {Kind::Elevation, At(ElevationSwitch::StandardWall), "S&tandard Walls"},
    {Kind::Elevation, At(ElevationSwitch::DesignGroup), "&Design Groups", HasForces},
    {Kind::Elevation, At(ElevationSwitch::Dimensions), "Di&mensions"},
    {Kind::Elevation, At(ElevationSwitch::OpeningDimensions), "Dimensions of &Openings"},
    {Kind::Elevation, At(ElevationSwitch::RoofPanels), "Roof &Panels"},
    {Kind::Elevation, At(ElevationSwitch::SegmentNames), "Names of Se&gments", HasForces},
    {Kind::Elevation, At(ElevationSwitch::SegmentValues), "&Values of Segments", HasForces},
    {Kind::Elevation, At(ElevationSwitch::ForceTransferRegions), "Forces around Op&enings", HasForces},
    {Kind::Elevation, At(ElevationSwitch::Straps), "Str&aps", HasForces},
    {Kind::Elevation, At(ElevationSwitch::Capacity), "&Capacity", HasForces},
    {Kind::Elevation, At(ElevationSwitch::LintelForces), "Forces on &Lintels", HasForces},

    {Kind::Section, At(ReportSwitch::DesignSettings), "&Design Settings"},
    {Kind::Section, At(ReportSwitch::Site), "S&ite"},
    {Kind::Section, At(ReportSwitch::Storeys), "&Levels"},
    {Kind::Section, At(ReportSwitch::Blocks), "&Blocks and Roofs"},
    {Kind::Section, At(ReportSwitch::Materials), "&Materials"},
    {Kind::Section, At(ReportSwitch::ShearLines), "S&hear Lines"},
    {Kind::Section, At(ReportSwitch::Cladding), "&Cladding and Nail Withdrawal"},
    {Kind::Section, At(ReportSwitch::ShearResults), "&Shear Results"},
    {Kind::Section, At(ReportSwitch::Pieces), "&Walls and Segments", IsUSA},  // always in Canadian reports
    {Kind::Section, At(ReportSwitch::Deflection), "De&flection"},
    {Kind::Section, At(ReportSwitch::HolddownDisplacement), "Hold-down Dis&placement"},
    {Kind::Section, At(ReportSwitch::SeismicDrift), "S&eismic Drift"},
    {Kind::Section, At(ReportSwitch::WindDrift), "Wi&nd Drift"},
};

struct CommandRange {
  int first, last;
};
constexpr CommandRange Pictures{LayoutCommand::FirstPicture, LayoutCommand::LastPicture};
constexpr CommandRange Loads{LayoutCommand::FirstLoad, LayoutCommand::LastLoad};
constexpr CommandRange Sections{LayoutCommand::FirstSection, LayoutCommand::LastSection};

constexpr bool Has(CommandRange range, int command) {
  return command >= range.first && command <= range.last;
}

std::optional<DisplaySwitch> FindRow(Kind kind, int index) {
  const auto* row = std::ranges::find_if(
      Rows, [&](const SwitchRow& each) { return each.kind == kind && each.index == index && each.isThere(); });
  if (row == std::end(Rows)) return {};
  return DisplaySwitch{.kind = kind, .index = index, .name = row->name};
}

// Switches for the report. All others are only for drawings.
constexpr LoadOption ReportOptions[] = {LoadOption::OnFaces,        LoadOption::OnLines,
                                        LoadOption::RigidDiaphragm, LoadOption::FlexibleDiaphragm,
                                        LoadOption::Seismic,        LoadOption::Governing,
                                        LoadOption::Uplift,         LoadOption::Dead,
                                        LoadOption::Cladding,       LoadOption::CombinedHolddowns,
                                        LoadOption::DragStruts,     LoadOption::DeflectionLevel,
                                        LoadOption::Masses,         LoadOption::Wind,
                                        LoadOption::Tension,        LoadOption::Compression};
constexpr LoadOption NotInPlan[] = {LoadOption::DesignLevel, LoadOption::DeflectionLevel, LoadOption::Tension};
// Switches for elevations, which show one shear line at a time, from one side.
constexpr LoadOption ElevationOptions[] = {
    LoadOption::OnFaces,       LoadOption::OnLines,       LoadOption::RigidDiaphragm, LoadOption::FlexibleDiaphragm,
    LoadOption::FromSouthWest, LoadOption::FromNorthEast, LoadOption::Seismic,        LoadOption::Governing,
    LoadOption::Uplift,        LoadOption::Dead,          LoadOption::Cladding,       LoadOption::CombinedHolddowns,
    LoadOption::HolddownParts, LoadOption::DragStruts,    LoadOption::Wind,           LoadOption::CollectorForces,
    LoadOption::Compression};
constexpr LoadOption AmericanOptions[] = {LoadOption::Minimum, LoadOption::DiaphragmForces,
                                          LoadOption::CollectorForces};

// Switches that are shared by plan and elevation: both show forces of the same kind, for the same kind of diaphragm.
constexpr LoadOption InBothDrawings[] = {LoadOption::RigidDiaphragm, LoadOption::FlexibleDiaphragm, LoadOption::Seismic,
                                         LoadOption::Wind, LoadOption::Governing};

bool Has(std::span<const LoadOption> options, LoadOption option) {
  return std::ranges::find(options, option) != options.end();
}

bool IsShownBy(LayoutTab tab, LoadOption option) {
  if (IsCanada() && Has(AmericanOptions, option)) return false;
  if (tab == LayoutTab::Plan) return !Has(NotInPlan, option);
  return Has(tab == LayoutTab::Elevation ? std::span<const LoadOption>(ElevationOptions) : ReportOptions, option);
}

std::optional<DisplaySwitch> FindLoadSwitch(int index, LayoutTab tab) {
  const auto option = static_cast<LoadOption>(index);
  const bool ofReport = tab == LayoutTab::Results;
  if (!HasForces() || !IsShownBy(tab, option)) return {};
  const bool sums = ofReport && option == LoadOption::DeflectionLevel;
  const int group = tab == LayoutTab::Plan        ? LoadDisplay::Plan
                    : tab == LayoutTab::Elevation ? LoadDisplay::Elevation
                                                  : LoadDisplay::Results;
  const bool elevation = tab == LayoutTab::Elevation;
  return DisplaySwitch{Kind::Load, index, group,
                       sums                                         ? "Sums on Faces"
                       : elevation && option == LoadOption::OnFaces ? "Force on the Line"
                       : elevation && option == LoadOption::OnLines ? "Shear along Walls"
                                                                    : LoadDisplay::GetName(option)};
}

// After this switch was switched on, changes the switches that depend on it. Wall names are followed either by the
// standard wall or by the design group, and a roof is shown together with its gables.
void SetWithOthers(DisplaySwitch::Kind kind, int index, LayoutOptions& options) {
  const auto settle = [&](auto& shows, auto standardWall, auto designGroup) {
    if (index == At(standardWall)) shows[designGroup] = false;
    if (index == At(designGroup)) shows[standardWall] = false;
  };
  if (kind == Kind::Plan) settle(options.plan, PlanSwitch::StandardWall, PlanSwitch::DesignGroup);
  if (kind != Kind::Elevation) return;
  settle(options.elevation, ElevationSwitch::StandardWall, ElevationSwitch::DesignGroup);
  if (index == At(ElevationSwitch::BlockRoofs)) options.elevation[ElevationSwitch::RoofPanels] = true;
}

template <class Options, class Found>
auto& Pick(const DisplaySwitch& which, Options& options, Found&& loads) {
  const size_t index = which.index;
  switch (which.kind) {
    case Kind::Plan: return options.plan.on[index];
    case Kind::Elevation: return options.elevation.on[index];
    case Kind::Section: return options.report.on[index];
    default: return loads.options[which.group].on[index];
  }
}

}  // namespace

bool IsDisplayCommand(int command) {
  return Has(Pictures, command) || Has(Loads, command) || Has(Sections, command);
}

std::optional<DisplaySwitch> FindDisplaySwitch(int command, LayoutTab tab) {
  const bool drawing = tab == LayoutTab::Plan || tab == LayoutTab::Elevation;
  if (Has(Pictures, command) && drawing)
    return FindRow(tab == LayoutTab::Plan ? Kind::Plan : Kind::Elevation, command - Pictures.first);
  if (Has(Loads, command) && (drawing || tab == LayoutTab::Results)) return FindLoadSwitch(command - Loads.first, tab);
  if (Has(Sections, command) && tab == LayoutTab::Results) return FindRow(Kind::Section, command - Sections.first);
  return {};
}

bool IsOn(const DisplaySwitch& which, const LayoutOptions& options, const LoadDisplay& loads) {
  return Pick(which, options, loads);
}

namespace {

// True if the switch has an effect on the plan now. Loads are only shown while the user generates or edits them.
bool IsInPlan(LoadOption option, const LayoutContent& content) {
  constexpr LoadOption Generated[] = {LoadOption::NorthSouthLines,
                                      LoadOption::EastWestLines,
                                      LoadOption::OnFaces,
                                      LoadOption::FromSouthWest,
                                      LoadOption::FromNorthEast,
                                      LoadOption::Dead,
                                      LoadOption::Cladding,
                                      LoadOption::Masses,
                                      LoadOption::FromSouthEast,
                                      LoadOption::FromNorthWest,
                                      LoadOption::LowRiseNorthSouth,
                                      LoadOption::LowRiseEastWest,
                                      LoadOption::Minimum,
                                      LoadOption::LowRiseBoth,
                                      LoadOption::Full,
                                      LoadOption::Partial};
  constexpr LoadOption OfEarthquakes[] = {LoadOption::DiaphragmForces, LoadOption::CollectorForces, LoadOption::Masses};
  constexpr LoadOption OfWind[] = {LoadOption::LowRiseNorthSouth,
                                   LoadOption::LowRiseEastWest,
                                   LoadOption::LowRiseBoth,
                                   LoadOption::Minimum,
                                   LoadOption::Full,
                                   LoadOption::Partial,
                                   LoadOption::Cladding,
                                   LoadOption::Uplift};
  constexpr LoadOption OfCases[] = {
      LoadOption::OnFaces,         LoadOption::FromSouthWest, LoadOption::FromNorthEast,
      LoadOption::FromSouthEast,   LoadOption::FromNorthWest, LoadOption::LowRiseNorthSouth,
      LoadOption::LowRiseEastWest, LoadOption::Minimum,       LoadOption::Full,
      LoadOption::Partial};
  if (content.settings.loadDisplay.criticalOnly && content.action == LayoutAction::Loads && Has(OfCases, option))
    return false;
  const bool seismic = content.settings.loadDisplay.Shows(LoadDisplay::Plan, LoadOption::Seismic);
  if (Has(seismic ? std::span<const LoadOption>(OfWind) : OfEarthquakes, option)) return false;
  switch (content.action) {
    case LayoutAction::Loads: return true;
    case LayoutAction::Generation:
      if (Has(Generated, option)) return true;
      [[fallthrough]];
    case LayoutAction::Walls:
    case LayoutAction::Openings: return option == LoadOption::Seismic || option == LoadOption::Wind;
    default: return false;
  }
}

bool IsCentre(int index) {
  return index == At(PlanSwitch::LoadCentre) || index == At(PlanSwitch::RigidityCentre);
}

}  // namespace

bool FitsWindMethod(const DisplaySwitch& which, const LayoutContent& content) {
  if (which.kind != Kind::Load || which.group != LoadDisplay::Plan) return true;
  const LayoutDesignSettings& design = content.settings.design;
  switch (static_cast<LoadOption>(which.index)) {
    case LoadOption::LowRiseNorthSouth:
    case LoadOption::LowRiseEastWest: return design.IsEnvelope();
    case LoadOption::LowRiseBoth: return design.IsEnvelope() && content.structure.blocks.GetSize() == 1;
    case LoadOption::Full:
    case LoadOption::Partial: return design.HasWindCases();
    case LoadOption::Minimum: return !design.HasOlderWind();
    default: return true;
  }
}

bool IsOffered(const DisplaySwitch& which, const LayoutContent& content, const LayoutOptions& options) {
  const LoadDisplay& loads = content.settings.loadDisplay;
  if (which.kind == Kind::Plan && IsCentre(which.index))
    return (content.action == LayoutAction::Generation || content.action == LayoutAction::Loads) &&
           loads.Shows(LoadDisplay::Plan, LoadOption::RigidDiaphragm);
  if (which.kind == Kind::Elevation && which.index == At(ElevationSwitch::RoofPanels))
    // Block roofs include the panels, so the switch for panels has no effect while block roofs are shown.
    return !options.elevation[ElevationSwitch::BlockRoofs];
  if (which.kind == Kind::Plan && which.index == At(PlanSwitch::Columns)) return content.action == LayoutAction::Loads;
  if (which.kind != Kind::Load) return true;
  const auto option = static_cast<LoadOption>(which.index);
  if (which.group == LoadDisplay::Plan && option == LoadOption::Partial &&
      !content.structure.loads.HasPartialWindCase())
    return false;
  if (which.group == LoadDisplay::Plan) return FitsWindMethod(which, content) && IsInPlan(option, content);
  const bool ofHolddowns =
      which.group == LoadDisplay::Results && (option == LoadOption::Tension || option == LoadOption::Compression);
  return !ofHolddowns || loads.Shows(LoadDisplay::Results, LoadOption::CombinedHolddowns);
}

void Toggle(const DisplaySwitch& which, LayoutOptions& options, LoadDisplay& loads) {
  const bool on = !IsOn(which, options, loads);
  if (which.kind == Kind::Load) {
    const auto option = static_cast<LoadOption>(which.index);
    const auto set = [&](int group) {
      const auto of = static_cast<LoadDisplay::Group>(group);
      if (loads.Shows(of, option) != on) loads.Set(of, option, on);
    };
    set(which.group);
    if (which.group != LoadDisplay::Results && Has(InBothDrawings, option))
      set(LoadDisplay::Plan), set(LoadDisplay::Elevation);
    return;
  }
  Pick(which, options, loads) = on;
  if (on) SetWithOthers(which.kind, which.index, options);
}

namespace {
constexpr LoadOption LoadTables[] = {LoadOption::OnFaces,  LoadOption::Uplift, LoadOption::Dead,
                                     LoadOption::Cladding, LoadOption::Masses, LoadOption::OnLines};
}

bool ShowsLoadTables(const LoadDisplay& loads) {
  return std::ranges::any_of(LoadTables, [&](LoadOption option) { return loads.Shows(LoadDisplay::Results, option); });
}

void ToggleLoadTables(LoadDisplay& loads) {
  const bool on = !ShowsLoadTables(loads);
  for (const LoadOption option : LoadTables) loads.options[LoadDisplay::Results][option] = on;
}
