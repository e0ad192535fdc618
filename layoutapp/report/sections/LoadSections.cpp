// Reports the entered and generated loads of the building, and the forces on its shear lines.
#include <algorithm>
#include <cmath>
#include <set>

#include "building/forces/LoadAssembly.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/WWindLoad.h"
#include "building/overturning/StandingWalls.h"
#include "building/walls/WallFraming.h"
#include "common/loads/LoadOrder.h"
#include "common/report/ReportTables.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "layoutapp/report/sections/WindLoadRows.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
using Attribute = WLoadAttribute;
using Load = const WLoad*;
using Loads = std::vector<Load>;
using LoadColumn = ReportColumn<Load>;

// The loads that a section lists: those on faces and building elements, forces on shear lines, or both.
enum class Listed { Intensities, LineForces, Everything };

class LoadTable {
 public:
  explicit LoadTable(const BuildingReportInput& input) : input_(input) {
    for (const WBlock* block : input.structure.blocks) listing_.blockNames.push_back(block->name);
    listing_.windMethod = input.settings.design.windMethod;
    listing_.codeYear = input.settings.design.nbcEdition;
    listing_.partialLoads = input.settings.design.windCase == 1;
    for (int wall = 0; wall < input.structure.walls.GetSize(); ++wall)
      for (const WLoad* load : GetLoadsOnLine(*input.structure.walls.GetAt(wall)))
        onWalls_.emplace_back(loadsOfWalls_.AddCopy(*load, true), FindLineOfWall(input.structure.lines, wall));
  }

  Loads Find(WLoadType type, Listed listed, std::vector<Attribute> order) const {
    WLoadArray found;
    const auto add = [&](WLoad* load) {
      const bool isForce = load->GetForceKind() == WForceKind::LineForce;
      if (load->GetLoadType() != type) return;
      if (listed == Listed::Everything || (listed == Listed::LineForces) == isForce) found.AddReference(load);
    };
    if (ShowsProfiles(listed)) {
      for (const auto& faces : input_.design->loads.faces)
        for (const RunLoads::Face& face : faces)
          for (WLoad* load : face.all)
            if (IsSum(load) && (type != WLoadType::Seismic || IsTowardsNorthOrEast(*load))) add(load);
    } else {
      for (WLoad* load : input_.structure.loads) add(load);
      for (const auto& [load, line] : onWalls_) add(load);
    }
    const Attribute first = order.front();
    SortByAttributes(found, {first, std::move(order)}, listing_);
    return {found.begin(), found.end()};
  }

  // --- texts of the cells ---

  static std::string GetLevel(const Load& load) { return FormatInteger(load->GetLevel()); }
  static std::string GetLevelTitle(const Load& load) { return "Level " + GetLevel(load); }
  static std::string GetName(const Load& load) { return load->GetName(); }
  // Returns a text that names the level above. It follows the name of a wall on that level, half of whose weight acts
  // on this level. Otherwise the name could be read as that of a wall on this level.
  static std::string GetNextLevel(const Load& load) { return Format(", level %d", load->GetLevel() + 1); }
  static std::string GetWeighedName(const Load& load) {
    return load->GetName() + (load->GetSourceKind() == WLoadSource::WallAbove ? GetNextLevel(load) : "");
  }
  static std::string GetProfile(const Load& load) { return load->GetDistributionName(); }
  // Returns the kind of diaphragm, if a load applies to one kind only.
  static std::string GetOnlyDiaphragm(const Load& load) {
    return load->GetDiaphragm() == WDiaphragmMode::Both ? "" : load->GetDiaphragmName();
  }
  static std::string GetStart(const Load& load) { return FormatLength(load->GetStart()); }
  static std::string GetEnd(const Load& load) { return FormatLength(load->GetEnd()); }
  static std::string GetStartMagnitude(const Load& load) { return load->FormatMagnitude(WLoadEnd::Start); }
  static std::string GetEndMagnitude(const Load& load) { return load->FormatMagnitude(WLoadEnd::End); }
  static std::string GetSecondMagnitude(const Load& load) {
    return load->IsTrapezoidal() || load->IsTriangular() ? GetEndMagnitude(load) : "";
  }
  static std::string GetTributaryWidth(const Load& load) {
    return load->GetDistribution() == WDistribution::Area ? FormatLength(load->GetTributaryWidth()) : "";
  }
  static std::string GetFaceName(int face) {
    constexpr int North = 11245;
    return face < 0 ? "" : LoadText(North + face);
  }
  static std::string GetFace(const Load& load) { return GetFaceName(static_cast<int>(load->GetFace())); }
  std::string GetColumn(const Load& load, WLoadColumn column) const { return load->GetColumnText(column, listing_); }
  static bool IsSum(const Load& load) { return load->GetStage() == WLoadStage::Assembled; }
  std::string GetBlock(const Load& load) const {
    if (IsSum(load)) return "Accum.";
    const int block = load->GetBlockIndex();
    if (block == -1) return "Manual";
    if (block == -2) return "Accum.";
    return block >= 0 && block < std::ssize(listing_.blockNames) ? listing_.blockNames[block] : " - ";
  }
  std::string GetShearLine(const Load& load) const {
    const auto onWall = std::ranges::find(onWalls_, load, &std::pair<WLoad*, int>::first);
    const int line = onWall != onWalls_.end() ? onWall->second : FindLineOfLoad(input_.structure, *load);
    return line < 0 ? "" : input_.structure.lines[line].name;
  }
  // Returns the face of the building on which the wind blows, whether the load is pressure on this face or suction on
  // the opposite one. Returns -1 if the load has no face or no single wind direction.
  static int GetWindwardFace(const Load& load) {
    const int face = static_cast<int>(load->GetFace());
    const WWindSide side = load->GetWindSide();
    if (face < 0 || (side != WWindSide::Side0 && side != WWindSide::Side1)) return -1;
    return side == WWindSide::Side1 ? face : (face + 2) % 4;
  }
  static std::string GetWindDirection(const Load& load) {
    constexpr std::array fromFace{20026, 20028, 20027, 20029};  // N to S, E to W, S to N, W to E
    const int face = GetWindwardFace(load);
    return face < 0 ? load->GetDirectionText(load->GetWindSide(), true) : LoadText(fromFace[static_cast<size_t>(face)]);
  }
  static std::string GetCorner(const Load& load) {
    constexpr std::array corners{"SW", "NE", "SE", "NW"};
    const int corner = load->GetWindCorner();
    return corner < 0 ? "" : corners[static_cast<size_t>(corner)];
  }
  // Returns load case A or B for envelope procedures, and full, partial or minimum loads for others.
  std::string GetCase(const Load& load) const {
    const std::string text = GetCaseText(load->GetCaseSlot(), load->GetPattern());
    return text.empty() && !load->GetPatternText(listing_).empty() ? "Full" : text;
  }
  // Returns the name of the loaded element, without that of the block, which has its own column.
  std::string GetElement(const Load& load) const {
    if (IsSum(load)) return {};
    const std::string name = load->GetName(), block = GetBlock(load) + " ";
    return (name.starts_with(block) ? name.substr(block.size()) : name) +
           (IsOnWallAbove(load) ? GetNextLevel(load) : "");
  }

  auto Text(std::string (LoadTable::*get)(const Load&) const) const {
    return [this, get](const Load& load) { return (this->*get)(load); };
  }
  auto Text(WLoadColumn column) const {
    return [this, column](const Load& load) { return GetColumn(load, column); };
  }

 private:
  // True if the load comes from the lower half of a wall on the next level, whose wind force acts on this level.
  bool IsOnWallAbove(const Load& load) const {
    const auto* wind = dynamic_cast<const WWindLoad*>(load);
    const WStructure& structure = input_.structure;
    const float slack = ToInternalLength(1, Metric, Scale::Millimetre);
    const int above = load->GetLevel() + 1;
    return wind && Has(wind->target, WindTarget::Wall) && above >= 1 && above <= structure.GetLevelCount() &&
           wind->baseElevation > structure.GetStorey(above).elevation - slack;
  }
  // True for loads to the north or to the east. Seismic loads in the opposite
  // direction are the same, so they aren't listed.
  static bool IsTowardsNorthOrEast(const WLoad& load) {
    const bool turned = load.GetFace() == WFaceIndex::North || load.GetFace() == WFaceIndex::East;
    return (load.GetWindSide() == WWindSide::Side1) != turned;
  }
  // True if the section lists the sum of all loads on each face instead of single loads.
  bool ShowsProfiles(Listed listed) const {
    return listed == Listed::Intensities && input_.design && input_.Shows(LoadOption::DeflectionLevel);
  }

  const BuildingReportInput& input_;
  WLoadListing listing_;
  WLoadArray loadsOfWalls_;
  std::vector<std::pair<WLoad*, int>> onWalls_;  // each load in `loadsOfWalls_` with its line
};

// Groups the loads in a table by level. Within a level, horizontal lines
// separate loads with different results of `name`.
std::vector<RowGroup<Load>> ByLevelAnd(std::function<std::string(const Load&)> name) {
  return {{GroupOpens::Headings, LoadTable::GetLevelTitle, LeastRoom}, {GroupOpens::Rule, std::move(name)}};
}
const std::vector<RowGroup<Load>> RulesBetweenLevels{{GroupOpens::Rule, LoadTable::GetLevel}};

constexpr const char* DesignedForNote =
    "Both the entered and the generated loads in this table are factored. Shear lines are designed for these loads.";

// Adds a note on a load factor. Pavrel leaves it out, since it only generates loads and doesn't factor them.
void AddLoadFactorNote(const BuildingReportInput& input, DocumentSection& section, const char* note, float factor) {
  if (input.features.fullRun) section.AddText(Format(note, factor));
}

// --- forces and loads on shear lines ---

void AddLineForces(const BuildingReportInput& input, DocumentSection& section, WLoadType type) {
  const LoadTable table(input);
  const Loads loads =
      table.Find(type, Listed::LineForces,
                 {Attribute::Level, Attribute::LineDirection, Attribute::LineConstant, Attribute::DirectionCode});
  if (loads.empty()) return;
  std::vector<LoadColumn> columns{
      Joining<Load>({"Shear\nLine", 8, Centre, table.Text(&LoadTable::GetShearLine)}),
      {"Level\n", 8, Centre, LoadTable::GetLevel},
      {"Profile\n", 10, Centre, LoadTable::GetProfile},
      {"Distribution\nMethod", 13, Centre, [](const Load& load) { return load->GetDiaphragmName(); }},
      {"Magnitude\n[%F]", 12, Right, LoadTable::GetStartMagnitude}};
  if (type == WLoadType::WindShear)
    columns.push_back({"Wind\nDirection", 12, Centre,
                       [](const Load& load) { return load->GetDirectionText(load->GetWindSide(), true); }});
  AddTable(section, columns, loads, RulesBetweenLevels);
  if (input.structure.rigidAnalysis && input.features.fullRun)
    section.AddText(
        "With a rigid diaphragm, these forces do not stay on their shear line, but are distributed to all lines of the "
        "level by rigidity.");
}

bool IsOfWall(const Load& load) {
  return load->GetSourceKind() == WLoadSource::WallOnLine;
}

void AddLineLoads(const BuildingReportInput& input, DocumentSection& section, WLoadType type) {
  const LoadTable table(input);
  const Loads loads = table.Find(
      type, Listed::Everything,
      {Attribute::Level, Attribute::LineDirection, Attribute::LineConstant, Attribute::Start, Attribute::Face});
  if (loads.empty()) return;
  const bool uplift = type == WLoadType::WindUplift;
  const auto withMark = [](auto get) {
    return [get](const Load& load) {
      const std::string text = get(load);
      return text.empty() ? text : text + (IsOfWall(load) ? "*" : " ");
    };
  };
  std::vector<LoadColumn> columns;
  if (IsCanada())
    columns.push_back(Joining(InWords<Load>({"Applied to\n", uplift ? 15 : 20, Left, LoadTable::GetName})));
  columns.push_back(
      Joining<Load>({"Shear\nLine", IsCanada() && uplift ? 8 : 10, Centre, table.Text(&LoadTable::GetShearLine)}));
  columns.push_back(Joining<Load>({"Level\n", 8, Centre, LoadTable::GetLevel}, 2));
  if (uplift) columns.push_back({IsCanada() ? "Dir\n" : "Direction\n", 10, Centre, table.Text(WLoadColumn::Direction)});
  columns.push_back({"Profile\n", IsCanada() ? 8 : 10, Centre, LoadTable::GetProfile});
  columns.push_back({"Tributary\nWidth [%L]", 10, Centre, LoadTable::GetTributaryWidth});
  columns.push_back({"Location [%L]\nStart", 10, Right, LoadTable::GetStart});
  columns.push_back({"<\nEnd", 10, Right, LoadTable::GetEnd});
  columns.push_back({"Mag [%F,%Q,%P]\nStart", IsCanada() ? 12 : 11, Right, withMark(LoadTable::GetStartMagnitude)});
  columns.push_back({"<\nEnd", 10, Right, withMark(LoadTable::GetSecondMagnitude)});
  AddTable(section, columns, loads, RulesBetweenLevels);
  const auto isWithoutDoors = [](const Load& load) { return IsWeightWithoutDoors(*load); };
  if (std::ranges::any_of(loads, isWithoutDoors))
    section.AddText(
        "* The dead load of the wall resists uplift, except over door openings. Do not include masonry veneer in this "
        "dead load: the foundation supports the veneer.");
  if (std::ranges::any_of(loads, [&](const Load& load) { return IsOfWall(load) && !isWithoutDoors(load); }))
    section.AddText(
        "* This dead load of a wall was entered or copied, and resists uplift over its whole length, also over door "
        "openings. Do not include the weight of the wall at doors, or masonry veneer.");
  const auto shakes = [](const WLoad* load) { return load->GetLoadType() == WLoadType::BuildingMass; };
  if (type == WLoadType::Dead && !std::ranges::all_of(loads, IsOfWall) &&
      std::ranges::any_of(input.structure.loads, shakes))
    section.AddText(
        "Dead loads that you entered resist uplift, but are not included in the seismic weight. Also enter these dead "
        "loads as building masses.");
}

// --- notes on wind ---

std::string GetShedNote(const BuildingReportInput& input) {
  if (input.settings.design.windMethod != WWindMethod::AsceGeneral) return {};
  const auto isShed = [](const WBlock* block) { return block->HasVerticalPlane(); };
  if (std::none_of(input.structure.blocks.begin(), input.structure.blocks.end(), isShed)) return {};
  return "The vertical high side of a monoslope roof has the wind pressures of a wall.";
}

// Pavrel: lists the wind directions for which there are loads.
void AddWindDirections(const BuildingReportInput& input, const Loads& loads, DocumentSection& section) {
  if (input.features.fullRun) return;
  std::set<int> faces;
  for (const Load& load : loads)
    if (load->GetOrigin() != WLoadOrigin::Entered) faces.insert(LoadTable::GetWindwardFace(load));
  faces.erase(-1);
  std::string names;
  for (const int face : faces) AppendToList(names, LoadTable::GetFaceName(face));
  if (!names.empty()) section.AddText("Wind loads were generated for these wind directions: " + names + ".");
}

// Explains the column for load cases, which shows the corner from which the wind comes, its load case, or both. Empty
// if the loads have neither corners nor load cases.
std::string ExplainLoadCases(const LoadTable& table, const Loads& loads) {
  std::set<std::string> cases;
  for (const Load& load : loads) cases.insert(table.GetCase(load));
  const std::string terms = ExplainTerms({{"A", "wind across the ridge"},
                                          {"B", "wind along the ridge"},
                                          {"Full", "full loads"},
                                          {"Part", "partial loads"},
                                          {"Min", "minimum loads"}},
                                         cases);
  const bool corners = std::ranges::any_of(loads, [](const Load& load) { return !LoadTable::GetCorner(load).empty(); });
  if (!corners && terms.empty()) return {};
  return std::string("Load Case - ") + (corners ? "corner from which the wind comes" : "") +
         (corners && !terms.empty() ? ", and " : "") + terms + "; ";
}

void AddWindNotes(const BuildingReportInput& input, const Loads& loads, const std::string& loadCases,
                  DocumentSection& section) {
  const bool sums = LoadTable::IsSum(loads.front());
  const auto isOfArea = [](const Load& load) { return load->GetDistribution() == WDistribution::Area; };
  section.AddNote(
      Format("Legend: Block - %s; %s - building face. A row with several faces stands for one load on each of these "
             "faces. For each face, the wind comes from the direction that makes this face windward or leeward, as "
             "listed. %sWnd Dir - wind direction; Surf Dir - windward or leeward surface; Prof - profile%s.",
             sums ? "Accum.: the sum of all loads on the face" : "the block for which the load was generated",
             IsCanada() ? "BF" : "F", loadCases,
             std::ranges::any_of(loads, isOfArea) ? "; Trib Ht - tributary height of area loads" : ""));
  if (IsUSA() && !input.settings.design.HasOlderWind() &&
      !RelativeEqual(input.structure.site.wind.pressureConstant, 0.00256f))
    section.AddText(
        Format("The velocity pressure was calculated with the constant %.5f from the file of the building. This "
               "constant is higher than the 0.00256 of ASCE 7, which is on the safe side.",
               input.structure.site.wind.pressureConstant));
  for (const std::string& note :
       {GetLowRoofNote(input.structure, input.settings.design.windMethod), GetShedNote(input)})
    if (!note.empty()) section.AddText(note);
  AddLoadFactorNote(input, section,
                    "All loads entered by the user or generated by program are specified (unfactored) loads. The "
                    "program applies a load factor of %.2f to wind loads before distributing them to the shearlines.",
                    input.settings.design.windLoadFactor);
}

}  // namespace

void WriteWindLoads(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const LoadTable table(input);
  const Loads loads = table.Find(WLoadType::WindShear, Listed::Intensities,
                                 {Attribute::Level, Attribute::Block, Attribute::WindCorner, Attribute::DirectionCode,
                                  Attribute::Pattern, Attribute::Face, Attribute::Start, Attribute::Kind});
  if (loads.empty()) return;
  if (LoadTable::IsSum(loads.front())) {
    section.title = "Wind Loads, Summed on Faces";
    section.runningTitle = section.title + ", continued";
  }
  using Row = WindLoadRow;
  const auto of = [](auto get) { return [get](const Row& row) { return get(row.load); }; };
  const auto block = of(table.Text(&LoadTable::GetBlock));
  const std::vector<ReportColumn<Row>> columns{
      InWords<Row>({"%1\nBlock\n", 12, Left, block}),
      {IsCanada() ? "\nBF\n" : "\nF\n", 5, Centre, [](const Row& row) { return row.faces; }},
      InWords<Row>({"\nElement\n", 11, Left, of(table.Text(&LoadTable::GetElement))}),
      {"\nLoad\nCase", 7, Centre, [](const Row& row) { return row.corners; }},
      Joining<Row>({"\n<\n<", 5, Centre, of(table.Text(&LoadTable::GetCase))}),
      {"\nWnd\nDir", 8, Centre, [](const Row& row) { return row.direction; }},
      {"\nSurf\nDir", 6, Centre, [](const Row& row) { return row.surface; }},
      {"\nProf\n", 6, Centre, of(LoadTable::GetProfile)},
      {"\nDiaph-\nragm", 6, Centre, of(LoadTable::GetOnlyDiaphragm)},
      {"\nLocation [%L]\nStart", 8, Right, of(LoadTable::GetStart)},
      {"\n<\nEnd", 8, Right, of(LoadTable::GetEnd)},
      {"Magnitude\n[%F,%Q,%P]\nStart", 9, Right, of(LoadTable::GetStartMagnitude)},
      {"<\n<\nEnd", 9, Right, of(LoadTable::GetSecondMagnitude)},
      {"Trib\nHt\n[%L]", 6, Right, of(LoadTable::GetTributaryWidth)}};
  // Loads on north and south faces don't share rows with those on east and west faces.
  const auto rest = [&](const Load& load) {
    std::string text = LoadTable::GetLevel(load) + (static_cast<int>(load->GetFace()) % 2 == 0 ? "|NS" : "|EW");
    const Row alone{load, "", "", "", ""};
    for (const std::string& cell : GetCells(columns, alone)) text += "|" + cell;
    return text;
  };
  AddTable(section, columns,
           JoinWindLoads(loads, {.face = table.Text(WLoadColumn::Face),
                                 .corner = LoadTable::GetCorner,
                                 .direction = LoadTable::GetWindDirection,
                                 .surface = [](const Load& load) { return load->GetWindSideName(true); },
                                 .rest = rest}),
           {{GroupOpens::Headings, of(LoadTable::GetLevelTitle), LeastRoom}, {GroupOpens::Rule, block}});
  AddWindNotes(input, loads, ExplainLoadCases(table, loads), section);
  AddWindDirections(input, loads, section);
}

void WriteSeismicLoads(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const LoadTable table(input);
  const Loads loads = table.Find(WLoadType::Seismic, Listed::Intensities,
                                 {Attribute::Level, Attribute::Face, Attribute::Start, Attribute::Kind});
  if (loads.empty()) return;
  const std::vector<LoadColumn> columns{{"%1\nForce\nDir", 10, Centre, table.Text(WLoadColumn::Direction)},
                                        {"\nProfile\n", 10, Centre, LoadTable::GetProfile},
                                        {"\nDiaphragm\n", 10, Centre, LoadTable::GetOnlyDiaphragm},
                                        {"\nLocation [%L]\nStart", 10, Right, LoadTable::GetStart},
                                        {"\n<\nEnd", 10, Right, LoadTable::GetEnd},
                                        {"\nMag [%F,%Q,%P]\nStart", 14, Right, LoadTable::GetStartMagnitude},
                                        {"\n<\nEnd", 14, Right, LoadTable::GetEndMagnitude}};
  AddTable(section, columns, loads, ByLevelAnd(table.Text(WLoadColumn::Direction)));
  if (IsUSA())
    AddLoadFactorNote(
        input, section,
        "All loads entered by the user or generated by program are specified (unfactored) loads. The "
        "program applies a load factor of %.2f and redundancy factor to seismic loads before distributing "
        "them to the shearlines.",
        input.settings.design.seismicLoadFactor);
  else
    section.AddText(DesignedForNote);
}

// Returns the weights that the user has entered for the building masses. Empty if earlier masses were kept, since the
// entered weights may have changed after that.
std::string DescribeWeights(const BuildingReportInput& input) {
  const WLoadGenerationPreferences& chosen = input.preferences;
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::BuildingMass && load.GetOrigin() == WLoadOrigin::Generated;
  };
  if (chosen.keepGravityLoads || !input.structure.loads.FindMatch(isGenerated) ||
      input.structure.generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)])
    return {};
  constexpr std::pair<GravityKind, const char*> kinds[] = {{GravityKind::Floor, "floors"},
                                                           {GravityKind::ExteriorWall, "exterior walls"},
                                                           {GravityKind::InteriorWall, "interior walls"},
                                                           {GravityKind::Ceiling, "ceilings below roofs"},
                                                           {GravityKind::Roof, "roofs"}};
  std::vector<std::string> weights, others;
  for (const auto& [kind, name] : kinds)
    if (!chosen.IsGravityKindSelected(kind))
      others.push_back(name);
    else
      weights.push_back(std::string(name) + " " + FormatAreaLoad(chosen.GetGravityIntensity(kind), {.label = true}) +
                        (kind == GravityKind::Roof ? " of their plan" : ""));
  const float share = GetSeismicSnowShare(input.structure.site, input.settings);
  const GravityChoice snow{chosen, share, input.settings.design.designCode};
  if (CountsSnow(input.structure.site, input.settings.design) && GetSeismicSnow(snow) > 0)
    weights.push_back(Format("%g %% of the snow load of %s", std::round(10000 * share) / 100,
                             FormatAreaLoad(chosen.GetGravityIntensity(GravityKind::Snow), {.label = true})));
  if (weights.empty()) return {};
  return " Weights as entered: " + JoinInSentence(weights) + "." +
         (others.empty() ? "" : " No weight was entered for " + JoinInSentence(others) + ".");
}

void WriteBuildingMasses(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const LoadTable table(input);
  Loads loads = table.Find(WLoadType::BuildingMass, Listed::Everything,
                           {Attribute::Level, Attribute::Direction, Attribute::Source, Attribute::Block,
                            Attribute::LineDirection, Attribute::LineConstant, Attribute::Start});
  if (loads.empty()) return;
  // On each level, loads that act in both directions come last, in a group of their own.
  const auto getDirection = table.Text(WLoadColumn::Direction);
  const auto isOfBoth = [&](const Load& load) { return getDirection(load) == "Both"; };
  std::ranges::stable_sort(loads, {}, [&](const Load& load) { return std::pair(-load->GetLevel(), isOfBoth(load)); });
  const std::vector<LoadColumn> columns{
      {"%1\nForce\nDir", 8, Centre, getDirection},
      Joining(InWords<Load>({"\nBuilding\nElement", 20, Left, LoadTable::GetWeighedName})),
      InWords<Load>({"\nBlock\n|", 11, Centre, table.Text(WLoadColumn::Source)}),
      Joining<Load>({"\nWall\nLine", 6, Centre, table.Text(&LoadTable::GetShearLine)}),
      {"\nProfile\n", 8, Centre, LoadTable::GetProfile},
      {"\nLocation [%L]\nStart", 10, Right, LoadTable::GetStart},
      {"\n<\nEnd", 10, Right, LoadTable::GetEnd},
      {"Magnitude\n[%F,%Q,%P]\nStart", 10, Right, LoadTable::GetStartMagnitude},
      {"<\n<\nEnd", 10, Right, LoadTable::GetEndMagnitude},
      {"Trib\nWidth\n[%L]", 7, Right, LoadTable::GetTributaryWidth}};
  AddTable(section, columns, loads, ByLevelAnd(table.Text(WLoadColumn::Direction)));
  section.AddNote(
      "Building masses are the unfactored weights from which the seismic loads are generated. For each direction of "
      "force, the weight of a floor or roof is divided between two opposite sides of its block. To get the weight per "
      "area, add the magnitudes at both sides, and divide the sum by the distance between these sides (for a roof, "
      "including the eaves). The masses of a level include the upper half of its walls and the lower half of the walls "
      "above." +
      DescribeWeights(input));
}

void WriteCladdingPressures(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const LoadTable table(input);
  const Loads found =
      table.Find(WLoadType::WindCladding, Listed::Everything,
                 {Attribute::Level, Attribute::Block, Attribute::DirectionCode, Attribute::Face, Attribute::Start});
  if (found.empty()) return;
  using Row = WindLoadRow;
  const auto of = [](auto get) { return [get](const Row& row) { return get(row.load); }; };
  std::vector<ReportColumn<Row>> columns{
      InWords<Row>({"Block\n", 14, Centre, of(table.Text(&LoadTable::GetBlock))}),
      InWords<Row>({"Building\nFace", 20, Centre, [](const Row& row) { return row.faces; }}),
      {"Wind\nDirection", 14, Centre, [](const Row& row) { return row.surface; }},
      Joining<Row>({"Level\n|", 8, Centre, of(LoadTable::GetLevel)}),
      {"Magnitude [%P]\nInterior", 12, Right, of(LoadTable::GetStartMagnitude)},
      {"<\nEnd Zone", 12, Right, of(LoadTable::GetEndMagnitude)}};
  // Canada, low buildings: the pressure depends on the size of the component, which the user of Pavrel enters.
  if (IsCanada() && !input.features.fullRun && input.settings.design.windMethod == WWindMethod::LowRise)
    columns.insert(columns.begin() + 4, {"Area\n[m^2]", 8, Right, [](const Row& row) {
                                           return Format("%.2f",
                                                         FromInternalArea(row.load->GetArea(), Metric, Scale::Metre));
                                         }});
  const auto none = [](const Load&) { return std::string(); };
  const auto rest = [&](const Load& load) {
    std::string text;
    for (const std::string& cell : GetCells(columns, Row{load, "", "", "", ""})) text += cell + "|";
    return text;
  };
  // Several walls of a face with the same pressure share a row.
  Loads loads;
  std::set<std::string> shown;
  std::ranges::copy_if(found, std::back_inserter(loads), [&](const Load& load) {
    return shown.insert(LoadTable::GetFace(load) + load->GetWindSideName() + rest(load)).second;
  });
  AddTable(section, columns,
           JoinWindLoads(loads, {.face = LoadTable::GetFace,
                                 .corner = none,
                                 .direction = none,
                                 .surface = [](const Load& load) { return load->GetWindSideName(); },
                                 .rest = rest}),
           {{GroupOpens::Rule, of(LoadTable::GetLevel)}});
  AddLoadFactorNote(input, section,
                    "The pressures in this table are specified (unfactored). The program applies a load factor of "
                    "%.2f to the wind pressures before it checks sheathing and nails.",
                    input.settings.design.windLoadFactor);
}

void WriteDeadLineLoads(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  AddLineLoads(input, section, WLoadType::Dead);
}

void WriteUpliftLineLoads(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  AddLineLoads(input, section, WLoadType::WindUplift);
  if (section.blocks.empty()) return;
  AddLoadFactorNote(input, section,
                    "All wind uplift loads are specified (unfactored) loads. The program applies a load factor of %.2f "
                    "to these loads when they are used to create hold-down forces.",
                    input.settings.design.windLoadFactor);
  AddLoadFactorNote(input, section,
                    "If you enter the reactions of trusses as wind uplift: reactions usually include load factors, so "
                    "divide them by %.2f. The weight of the roof is usually already subtracted from the reactions: "
                    "then do not enter this weight as a dead load.",
                    input.settings.design.windLoadFactor);
}

void WriteWindLineForces(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  AddLineForces(input, section, WLoadType::WindShear);
  if (!section.blocks.empty() && input.features.fullRun)
    section.AddText(
        "Wind forces that you enter on shear lines are assumed to be factored. The program does not apply a load "
        "factor to these forces.");
}

void WriteSeismicLineForces(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  AddLineForces(input, section, WLoadType::Seismic);
  if (section.blocks.empty()) return;
  if (IsCanada()) return section.AddText(DesignedForNote);
  AddLoadFactorNote(input, section,
                    "Seismic forces that you enter on shear lines are assumed to include the load factor of %.2f. The "
                    "program multiplies these forces by the redundancy factor.",
                    input.settings.design.seismicLoadFactor);
}
