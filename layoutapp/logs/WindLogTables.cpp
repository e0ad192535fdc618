// The wind log's table of loads: the factors that give the pressure of each load, and its effect on the building.
#include <algorithm>
#include <array>

#include "building/generation/wind/WWindLoad.h"
#include "common/edition/Program.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"
#include "layoutapp/report/sections/WindLoadRows.h"

namespace {

struct WindRow {
  const WindPressureSteps& steps;
  const WWindLoad& load;
  size_t zone = 0;  // for components: 0 is the end zone, 1 the interior zone

  bool IsComponent() const { return load.GetLoadType() == WLoadType::WindCladding; }
};
using Cell = std::function<std::string(const WindRow&)>;
using Columns = std::vector<LogColumn<WindRow>>;

// --- texts of the cells ---

std::string WritePressure(float stored) {
  const bool metric = IsMetric();
  return Format("%.*f", metric ? 3 : 2,
                FromInternalAreaLoad(stored, DisplayUnitSystem, metric ? Scale::Kilonewton : Scale::Pound,
                                     metric ? Scale::Metre : Scale::Foot));
}

Cell Factor(float WindPressureSteps::*value, int decimals = 3) {
  return [=](const WindRow& row) { return Format("%.*f", decimals, row.steps.*value); };
}
Cell Length(float WindPressureSteps::*value) {
  return [=](const WindRow& row) { return LogUnits().WriteLength(row.steps.*value); };
}

std::string GetSurfaceLevel(const WindRow& row) {
  return Has(row.load.target, WindTarget::Roof) ? "Roof" : std::to_string(row.load.GetLevel());
}
std::string GetFaceLetter(const WindRow& row) {
  return std::string(1, "NESW"[static_cast<int>(row.load.GetFace())]);
}
std::string GetFaceName(const WindRow& row) {
  constexpr std::array names{"North", "East", "South", "West"};
  const bool endZone = row.IsComponent() && row.zone == 0;
  return std::string(names.at(static_cast<size_t>(row.load.GetFace()))) + (endZone ? " E" : "");
}
bool IsLeeward(const WindRow& row) {
  return Has(row.load.target, WindTarget::Leeward | WindTarget::ParallelLeeward);
}
std::string GetSide(const WindRow& row) {
  return IsLeeward(row) ? "LW" : "WW";
}
std::string GetSideName(const WindRow& row) {
  return IsLeeward(row) ? "Leeward" : "Windward";
}
std::string GetZone(const WindRow& row) {
  if (row.IsComponent()) return row.zone == 0 ? "End" : "Int";
  return row.load.GetPattern() == WLoadPattern::None ? "-" : row.steps.zone;
}
std::string GetCorner(const WindRow& row) {
  constexpr std::array corners{"SW", "NE", "SE", "NW"};
  const int corner = row.load.GetWindCorner();
  return corner < 0 ? "-" : corners.at(static_cast<size_t>(corner));
}
// Returns the case of the low-rise procedures, A or B.
std::string GetLowRiseCase(const WindRow& row) {
  const WLoadPattern pattern = row.load.GetPattern();
  if (pattern == WLoadPattern::None) return "-";
  const bool first = pattern == WLoadPattern::A1 || pattern == WLoadPattern::A2;
  return std::string(first ? "A" : "B") + (Has(row.load.target, WindTarget::FarFromEave) ? "8" : "");
}

// True for load case 2, in which only a share of the full wind acts. The site data in the log describe this case.
bool IsPartial(const WindRow& row) {
  return row.load.GetCaseSlot() == WLateralCase::Partial;
}
std::string GetWindCase(const WindRow& row) {
  return IsPartial(row) ? "2" : "1";
}

std::string GetPressure(const WindRow& row) {
  return WritePressure(row.steps.pressure[row.zone]);
}
std::string GetVelocityPressure(const WindRow& row) {
  return WritePressure(row.steps.velocityPressure);
}
std::string GetExternal(const WindRow& row) {
  return Format("%.3f", row.steps.external[row.zone]);
}
std::string GetExternalWithGust(const WindRow& row) {
  return Format("%.3f", row.steps.external[row.zone] * row.steps.gust);
}
// Returns the factor Ce*, the exposure factor with the effect of hills.
std::string GetExposure(const WindRow& row) {
  return Format("%.3f", row.steps.exposure * row.steps.topography);
}
std::string GetInternalExposure(const WindRow& row) {
  return Format("%.3f", row.steps.internalExposure * row.steps.topography);
}
std::string GetHillHeight(const WindRow& row) {
  return RelativeEqual(row.steps.topography, 1) ? "-" : LogUnits().WriteLength(row.steps.height);
}
std::string GetTributaryExtent(const WindRow& row) {
  return LogUnits().WriteLength(std::max(row.load.tributaryExtent[0], row.load.tributaryExtent[1]));
}
std::string GetStart(const WindRow& row) {
  return LogUnits().WriteLength(row.load.GetStart());
}
std::string GetEnd(const WindRow& row) {
  return LogUnits().WriteLength(row.load.GetEnd());
}
Cell Magnitude(WLoadEnd end) {
  return [=](const WindRow& row) {
    if (row.IsComponent()) return WritePressure(row.load.GetMagnitude(row.zone == 0 ? WLoadEnd::End : WLoadEnd::Start));
    const float magnitude = row.load.GetMagnitude(end);
    return row.load.GetDistribution() == WDistribution::Area ? WritePressure(magnitude)
                                                             : LogUnits().WriteLineLoad(magnitude);
  };
}

// --- columns of the tables ---

using Steps = WindPressureSteps;

Columns Join(std::initializer_list<Columns> groups) {
  Columns columns;
  for (const Columns& group : groups) columns.insert(columns.end(), group.begin(), group.end());
  return columns;
}

Columns GetCases(bool partial) {
  return partial ? Columns{{"Case", 4, GetWindCase}} : Columns();
}

Columns GetPlace(bool lowRise) {
  const Columns place{{"Lev", 4, GetSurfaceLevel}, {"Fc", 2, GetFaceLetter}, {"Dir", 3, GetSide}, {"Zn", -3, GetZone}};
  if (!lowRise) return place;
  return Join({place, {{"WC", 2, GetCorner}, {"LC", -2, GetLowRiseCase}, {"Slope", 5, Factor(&Steps::roofSlope, 1)}}});
}

Columns GetExtent() {
  return {{"Start", 6, GetStart}, {"End", 6, GetEnd}};
}
Columns GetMagnitudes() {
  return {{"Mag(S)", 7, Magnitude(WLoadEnd::Start)}, {"Mag(E)", 7, Magnitude(WLoadEnd::End)}};
}

Columns GetAsceColumns(const WindLogInput& log, bool components, bool partial) {
  if (log.IsEnvelope())
    return Join({GetPlace(/*lowRise=*/true),
                 {{"h", 6, Length(&Steps::height)},
                  {components ? "p" : "P", 7, GetPressure},
                  {"q", 6, GetVelocityPressure},
                  {components ? "GCp" : "GCpf", 6, GetExternal},
                  {"Kh", 5, Factor(&Steps::exposure)},
                  {"Kzt", 5, Factor(&Steps::topography)},
                  {"Trib", 6, GetTributaryExtent}},
                 GetExtent(),
                 GetMagnitudes()});
  const auto onlyMain = [components](Cell cell) { return components ? [](const WindRow&) { return "-"; } : cell; };
  const Columns place{{"Level", -5, GetSurfaceLevel}, {"Face", -7, GetFaceName}, {"Direction", -9, GetSideName}};
  const Columns pressure{{"p", 7, GetPressure},
                         {"q", 6, GetVelocityPressure},
                         {"GCp", 6, components ? Cell(GetExternal) : Cell(GetExternalWithGust)},
                         {"Cp", 6, onlyMain(GetExternal)},
                         {"Gz", 5, onlyMain(Factor(&Steps::gust))},
                         {"z-G", 6, onlyMain(Length(&Steps::referenceHeight))},
                         {"Kz", 5, Factor(&Steps::exposure)},
                         {"z-K", 6, Length(&Steps::height)},
                         {"Kzt", 4, Factor(&Steps::topography, 2)},
                         {"z-Kzt", 6, GetHillHeight},
                         {"theta", 5, Factor(&Steps::roofSlope, 1)},
                         {"L/B", 5, Factor(&Steps::depthToWidth, 2)},
                         {"h/L", 5, Factor(&Steps::heightToDepth, 2)}};
  if (components) return Join({place, pressure, {{"Mag", 7, Magnitude(WLoadEnd::Start)}}});
  return Join({place, GetCases(partial), pressure, {{"Trib", 5, GetTributaryExtent}}, GetExtent(), GetMagnitudes()});
}

Columns GetOlderColumns(const WindLogInput& log, bool components) {
  const Columns place{{"Level", -5, GetSurfaceLevel}, {"Face", -7, GetFaceName}, {"Direction", -9, GetSideName}},
      depth{{"L/B", 5, Factor(&Steps::depthToWidth, 2)}, {"h/L", 5, Factor(&Steps::heightToDepth, 2)}};
  const auto onlyMain = [components](Cell cell) { return components ? [](const WindRow&) { return "-"; } : cell; };
  const Columns pressure = log.code == WindCode::NormalForce
                               ? Columns{{"p", 7, GetPressure},
                                         {"Cq", 6, GetExternal},
                                         {"Ce", 5, Factor(&Steps::exposure)},
                                         {"z", 6, Length(&Steps::height)},
                                         {"theta", 5, Factor(&Steps::roofSlope, 1)}}
                               : Join({{{"p", 7, GetPressure},
                                        {"GCp", 6, GetExternalWithGust},
                                        {"Cp", 6, onlyMain(GetExternal)},
                                        {"Gh", 5, onlyMain(Factor(&Steps::gust))},
                                        {"Kz", 5, Factor(&Steps::exposure)},
                                        {"z", 6, Length(&Steps::height)},
                                        {"theta", 5, Factor(&Steps::roofSlope, 1)}},
                                       depth,
                                       components ? Columns{{"GCpi", 5, Factor(&Steps::internal, 2)}} : Columns()});
  if (components) return Join({place, pressure, {{"Mag", 7, Magnitude(WLoadEnd::Start)}}});
  return Join({place, pressure, {{"Trib", 5, GetTributaryExtent}}, GetExtent(), GetMagnitudes()});
}

// Returns the columns with the factors of the NBC. Before 2015, hills change Ce and Cg, which are then marked.
// Since 2015, hills have a factor of their own.
Columns GetNbcColumns(const WindLogInput& log, bool components, bool onHill, bool partial) {
  const bool lowRise = log.IsEnvelope(), hills = log.settings.IsNbcAtLeast(2015);
  const char* mark = onHill ? "*" : "";
  const Columns exposure =
      hills ? Columns{{"h", 6, Length(&Steps::height)},
                      {"z", 6, GetHillHeight},
                      {"p", 7, GetPressure},
                      {"Ce", 5, Factor(&Steps::exposure)},
                      {"Ct", 5, Factor(&Steps::topography, 2)}}
            : Columns{
                  {"h", 6, Length(&Steps::height)}, {"p", 7, GetPressure}, {std::string("Ce") + mark, 5, GetExposure}};
  const Columns shape =
      lowRise ? Columns{{"CgCp", 6, GetExternal}}
              : Columns{{hills ? "Cg" : std::string("Cg") + mark, 5, Factor(&Steps::gust, 2)}, {"Cp", 6, GetExternal}};
  const Columns trib{{"Trib", 6, GetTributaryExtent}};
  if (!components)
    return Join({GetPlace(lowRise), GetCases(partial), exposure, shape, trib, GetExtent(), GetMagnitudes()});
  return Join({GetPlace(lowRise),
               exposure,
               shape,
               hills ? Columns() : trib,
               {{"Cei", 5, hills ? Factor(&Steps::internalExposure) : Cell(GetInternalExposure)},
                {"Cgi", 5, Factor(&Steps::internalGust, 2)},
                {"Cpi", 5, Factor(&Steps::internal, 2)},
                {"Mag", 7, Magnitude(WLoadEnd::Start)}}});
}

std::string WriteTable(const WindLogInput& log, bool components, const std::vector<WindRow>& rows) {
  const bool onHill =
      std::ranges::any_of(rows, [](const WindRow& row) { return !RelativeEqual(row.steps.topography, 1); });
  const bool partial = std::ranges::any_of(rows, IsPartial);
  return WriteLogTable(log.IsOlder()  ? GetOlderColumns(log, components)
                       : log.IsAsce() ? GetAsceColumns(log, components, partial)
                                      : GetNbcColumns(log, components, onHill, partial),
                       rows);
}

// --- a table for each block ---

// Returns the loads of one type on a block, each with the steps of its pressure. Leaves out
// minimum loads, whose pressure has no factors.
std::vector<WindRow> FindRows(const WindLogInput& log, int block, WLoadType type) {
  std::vector<WindRow> rows;
  for (const WindPressureSteps& steps : log.steps) {
    const auto* load = dynamic_cast<const WWindLoad*>(log.structure.loads[steps.load]);
    if (!load || load->GetLoadType() != type || load->GetBlockIndex() != block) continue;
    if (load->GetCaseSlot() == WLateralCase::Minimum) continue;
    rows.push_back({steps, *load});
    if (type == WLoadType::WindCladding) rows.push_back({steps, *load, 1});
  }
  return rows;
}

std::string WriteBlocks(const WindLogInput& log, WLoadType type, const char* system) {
  const LogUnits units;
  const bool components = type == WLoadType::WindCladding;
  std::string text;
  for (int i = 0; i < log.structure.blocks.GetSize(); ++i) {
    const std::vector<WindRow> rows = FindRows(log, i, type);
    if (rows.empty()) continue;
    const WBlock& block = *log.structure.blocks.GetAt(i);
    const float middle = block.GetRoofHeight(WRoofHeight::Mean);
    const bool inside = components && log.code == WindCode::Nbc;
    text +=
        Format("\n%s - %s: EW x NS = %5s x %5s  %s = %5s\n", system, block.name,
               units.WriteLength(block.GetSideLength(Side::North)), units.WriteLength(block.GetSideLength(Side::East)),
               inside ? "Reference height h for Cei" : "Mean Roof Height",
               units.WriteLength(inside ? rows.front().steps.internalHeight : middle)) +
        WriteTable(log, components, rows);
  }
  return text;
}

}  // namespace

namespace {

// Names the sides with minimum loads. Users of Pavrel take its loads into other programs, and have
// to know that minimum loads are among them.
std::string TellLeastLoads(const WindLogInput& log) {
  if (!IsPavrel()) return {};
  constexpr std::array names{"North", "East", "South", "West"};
  std::string sides;
  for (size_t side = 0; side < names.size(); ++side) {
    const bool has = std::ranges::any_of(log.structure.loads, [&](const WLoad* load) {
      return load->GetLoadType() == WLoadType::WindShear && load->GetCaseSlot() == WLateralCase::Minimum &&
             static_cast<size_t>(load->GetFace()) == side;
    });
    if (has) AppendToList(sides, names[side]);
  }
  if (sides.empty()) return {};
  return Format("\nThe minimum wind loads of ASCE 7 %s are a separate load case, on the sides %s.\n",
                log.IsEnvelope() ? "28.3.4" : "27.1.5", sides);
}

}  // namespace

std::string WriteMainWindLoads(const WindLogInput& log) {
  const std::string blocks = WriteBlocks(log, WLoadType::WindShear, "MWFRS");
  const bool tellsUplift = log.code != WindCode::Nbc && !log.IsEnvelope();
  const std::string uplift = tellsUplift ? WriteBlocks(log, WLoadType::WindUplift, "Uplift") : "";
  const char* inside = log.code == WindCode::NormalForce ? "" : ", with GCp - GCpi in place of GCp";
  const std::string lowRoofs = GetLowRoofNote(log.structure, log.settings.windMethod);
  return (blocks.empty() ? ""
                         : "\nMAIN WIND FORCE RESISTING SYSTEM (MWFRS)\n" + blocks + TellLeastLoads(log) +
                               (lowRoofs.empty() ? "" : "\n" + lowRoofs + "\n")) +
         (uplift.empty() ? "" : "\nUPLIFT OF ROOFS" + std::string(inside) + "\n" + uplift);
}

std::string WriteComponentWindLoads(const WindLogInput& log) {
  std::string text = WriteBlocks(log, WLoadType::WindCladding, "C&C");
  if (!text.empty()) text = "\n\nCOMPONENTS AND CLADDING (C&C)\n" + text;
  if (!text.empty() && log.IsAsce())
    text += "\nMag is at least " + WriteLeastPressure(log.wind.minimumWallPressure) + ", by ASCE 7 30.2.2.\n";
  return text;
}
