// The wind log's table of each load: the factors from which its pressure comes, and what it does to the building.
#include <algorithm>
#include <array>

#include "building/generation/wind/WWindLoad.h"
#include "common/units/Tolerances.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"

namespace {

struct WindRow {
  const WindPressureSteps& steps;
  const WWindLoad& load;
  size_t zone = 0;  // of components: 0 end, 1 interior

  bool IsComponent() const { return load.GetLoadType() == WLoadType::WindCladding; }
};
using Cell = std::function<std::string(const WindRow&)>;

// A line of headings, and a cell for each word of it.
struct WindTable {
  std::string headings;
  bool toTheLeft = false;  // cells begin where their headings do; else they end there
  std::vector<Cell> cells;
};

// --- cells ---

std::string WritePressure(float stored) {
  const bool metric = IsMetric();
  return Format("%.*f", metric ? 3 : 2,
                FromInternalAreaLoad(stored, DisplayUnitSystem, metric ? Scale::Kilonewton : Scale::Pound,
                                     metric ? Scale::Metre : Scale::Foot));
}

Cell Factor(float WindPressureSteps::*value, int decimals = 3) {
  return [=](const WindRow& row) { return Format("%.*f", decimals, row.steps.*value); };
}
// Of main loads alone.
Cell MainFactor(float WindPressureSteps::*value, int decimals = 2) {
  return [=](const WindRow& row) { return row.IsComponent() ? "-" : Format("%.*f", decimals, row.steps.*value); };
}
Cell Length(float WindPressureSteps::*value) {
  return [=](const WindRow& row) { return LogUnits().WriteLength(row.steps.*value); };
}
std::string GetNothing(const WindRow&) {
  return "";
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
// A and B of the low-rise procedures.
std::string GetLowRiseCase(const WindRow& row) {
  const WLoadPattern pattern = row.load.GetPattern();
  if (pattern == WLoadPattern::None) return "-";
  const bool first = pattern == WLoadPattern::A1 || pattern == WLoadPattern::A2;
  return std::string(first ? "A" : "B") + (Has(row.load.target, WindTarget::FarFromEave) ? "8" : "");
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
std::string GetExposure(const WindRow& row) {  // Ce*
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

// --- tables ---

using Steps = WindPressureSteps;
const std::vector<Cell> Extent{GetStart, GetEnd}, Magnitudes{Magnitude(WLoadEnd::Start), Magnitude(WLoadEnd::End)};
const std::vector<Cell> Place{GetSurfaceLevel, GetFaceLetter, GetSide, GetZone};
const std::vector<Cell> LowRisePlace{
    GetSurfaceLevel, GetFaceLetter, GetSide, GetZone, GetCorner, GetLowRiseCase, Factor(&Steps::roofSlope, 1)};
const std::vector<Cell> Internal{GetInternalExposure, Factor(&Steps::internalGust, 2), Factor(&Steps::internal, 2)};
const std::vector<Cell> InternalBesideHill{Factor(&Steps::internalExposure), Factor(&Steps::internalGust, 2),
                                           Factor(&Steps::internal, 2)};

std::vector<Cell> Join(std::initializer_list<std::vector<Cell>> groups) {
  std::vector<Cell> cells;
  for (const std::vector<Cell>& group : groups) cells.insert(cells.end(), group.begin(), group.end());
  return cells;
}

WindTable GetAsceTable(const WindLogInput& log, bool components) {
  if (log.IsEnvelope()) {
    const char* headings =
        components
            ? " Lev  Fc Dir Zn  Wc LC Slope h      p      q        GCp  Kh   Kzt   Trib   Start End  Mag From   To"
            : " Lev  Fc Dir Zn  Wc LC Slope h       P     q        GCpf Kh   Kzt   Trib   Start End Mag From    To";
    return {headings, true,
            Join({LowRisePlace,
                  {Length(&Steps::height), GetPressure, GetVelocityPressure, GetExternal, Factor(&Steps::exposure),
                   Factor(&Steps::topography), GetTributaryExtent},
                  Extent,
                  {GetNothing},  // "Mag From" is one heading
                  Magnitudes})};
  }
  const std::vector<Cell> pressure{
      GetSurfaceLevel,
      GetFaceName,
      GetSideName,
      GetPressure,
      GetVelocityPressure,
      components ? Cell(GetExternal) : Cell(GetExternalWithGust),
      components ? Cell([](const WindRow&) { return "-"; }) : Cell(GetExternal),
      MainFactor(&Steps::gust, 3),
      [](const WindRow& row) { return row.IsComponent() ? "-" : LogUnits().WriteLength(row.steps.referenceHeight); },
      Factor(&Steps::exposure),
      Length(&Steps::height),
      Factor(&Steps::topography, 2),
      GetHillHeight,
      Factor(&Steps::roofSlope, 1),
      Factor(&Steps::depthToWidth, 2),
      Factor(&Steps::heightToDepth, 2)};
  if (components)
    return {"Level Face   Direction p      q    GCp    Cp     Gz    z-G   Kz    z-K  Kzt  z-Kzt theta  L/B   h/L  Mag",
            true, Join({pressure, {Magnitudes[0]}})};
  return {
      "Level Face   Direction p     q     GCp    Cp    Gz    z-G   Kz    z-K   Kzt z-Kzt theta L/B   h/L   Start  "
      "End    Mag(S) Mag(E)",
      true, Join({pressure, Extent, Magnitudes})};
}

// Before 2015 hills change Ce and Cg; since then they have a factor of their own.
WindTable GetNbcTable(const WindLogInput& log, bool components) {
  const bool lowRise = log.IsEnvelope(), hills = log.settings.IsNbcAtLeast(2015);
  const std::vector<Cell>& place = lowRise ? LowRisePlace : Place;
  const std::vector<Cell> exposure = hills ? std::vector<Cell>{Length(&Steps::height), GetHillHeight, GetPressure,
                                                               Factor(&Steps::exposure), Factor(&Steps::topography, 2)}
                                           : std::vector<Cell>{Length(&Steps::height), GetPressure, GetExposure};
  const std::vector<Cell> shape =
      lowRise ? std::vector<Cell>{GetExternal} : std::vector<Cell>{Factor(&Steps::gust, 2), GetExternal};
  const std::vector<Cell> trib{GetTributaryExtent};
  if (!components) {
    const char* headings =
        hills ? (lowRise
                     ? " Lev  Fc Dir Zn  WC LC Slope    h     z      p    Ce   Ct   CgCp  Trib  Start   End   Mag(S) "
                       "Mag(E) "
                     : " Lev  Fc Dir Zn     h      z      p    Ce   Ct   Cg    Cp   Trib  Start  End    Mag(S) Mag(E) ")
              : (lowRise ? " Lev  Fc Dir Zn  WC  LC  Slope    h     p    Ce*   CgCp  Trib  Start  End    Mag(S) Mag(E) "
                         : " Lev  Fc Dir Zn     h      p     Ce*   Cg*    Cp   Trib  Start  End    Mag(S) Mag(E) ");
    return {headings, false, Join({place, exposure, shape, trib, Extent, Magnitudes})};
  }
  const std::vector<Cell> magnitude{Magnitudes[0]};
  if (hills)
    return {lowRise ? " Lev  Fc Dir Zn  WC LC Slope    h     z      p    Ce   Ct   CgCp        Cei   Cgi   Cpi    Mag  "
                    : " Lev  Fc Dir Zn     h      z      p    Ce   Ct   Cg    Cp         Cei   Cgi   Cpi    Mag ",
            false, Join({place, exposure, shape, InternalBesideHill, magnitude})};
  return {lowRise ? " Lev  Fc Dir Zn   WC LC Slope    h     p    Ce*   CgCp  Trib  Cei   Cgi   Cpi    Mag  "
                  : " Lev  Fc Dir Zn     h      p     Ce*  Cg*   Cp   Trib  Cei   Cgi   Cpi    Mag  ",
          false, Join({place, exposure, shape, trib, Internal, magnitude})};
}

// A cell that is too wide pushes the next ones, which return to their places where there is room.
std::string WriteRow(const WindTable& table, const WindRow& row) {
  std::string line;
  size_t start = 0, end = 0;
  for (const Cell& cell : table.cells) {
    start = table.headings.find_first_not_of(' ', end);
    end = std::min(table.headings.find(' ', start), table.headings.size());
    const std::string text = cell(row);
    if (text.empty()) continue;
    const size_t place = table.toTheLeft ? start : end - std::min(end, text.size());
    line.resize(std::max(place, line.empty() ? 0 : line.size() + 1), ' ');
    line += text;
  }
  return line + "\n";
}

std::string WriteTable(WindTable table, const std::vector<WindRow>& rows) {
  const auto isOnHill = [](const WindRow& row) { return !RelativeEqual(row.steps.topography, 1); };
  if (std::ranges::none_of(rows, isOnHill)) std::ranges::replace(table.headings, '*', ' ');
  const std::string rule = std::string(table.headings.size(), '-') + "\n";
  std::string text = rule + table.headings + "\n" + rule;
  for (const WindRow& row : rows) text += WriteRow(table, row);
  return text;
}

// --- blocks ---

// The least loads have a pressure without factors, partial ones a share of the full ones.
std::vector<WindRow> FindRows(const WindLogInput& log, int block, WLoadType type) {
  std::vector<WindRow> rows;
  for (const WindPressureSteps& steps : log.steps) {
    const auto* load = dynamic_cast<const WWindLoad*>(log.structure.loads[steps.load]);
    if (!load || load->GetLoadType() != type || load->GetBlockIndex() != block) continue;
    if (load->GetCaseSlot() == WLateralCase::Minimum || load->GetCaseSlot() == WLateralCase::Partial) continue;
    rows.push_back({steps, *load});
    if (type == WLoadType::WindCladding) rows.push_back({steps, *load, 1});
  }
  return rows;
}

std::string WriteBlocks(const WindLogInput& log, WLoadType type, const char* system) {
  const LogUnits units;
  const bool components = type == WLoadType::WindCladding;
  const WindTable table = log.IsAsce() ? GetAsceTable(log, components) : GetNbcTable(log, components);
  std::string text;
  for (int i = 0; i < log.structure.blocks.GetSize(); ++i) {
    const std::vector<WindRow> rows = FindRows(log, i, type);
    if (rows.empty()) continue;
    const WBlock& block = *log.structure.blocks[i];
    const float middle = block.GetRoofHeight(WRoofHeight::Mean);
    const bool inside = components && !log.IsAsce();
    text += Format("\n%s - %s: EW x NS = %5s x %5s  %s = %5s\n", system, block.name,
                   units.WriteLength(block.GetSideLength(0)), units.WriteLength(block.GetSideLength(1)),
                   inside ? "Reference height h for Cei" : "Mean Roof Height",
                   units.WriteLength(inside ? rows.front().steps.internalHeight : middle)) +
            WriteTable(table, rows);
  }
  return text;
}

}  // namespace

std::string WriteMainWindLoads(const WindLogInput& log) {
  const std::string blocks = WriteBlocks(log, WLoadType::WindShear, "MWFRS");
  return blocks.empty() ? "" : "\nMAIN WIND FORCE RESISTING SYSTEM (MWFRS)\n" + blocks;
}

std::string WriteComponentWindLoads(const WindLogInput& log) {
  std::string text = WriteBlocks(log, WLoadType::WindCladding, "C&C");
  if (!text.empty()) text = "\n\nCOMPONENTS AND CLADDING (C&C)\n" + text;
  if (!text.empty() && log.IsAsce())
    text += Format("\nMag is at least %.0f psf, by ASCE 7 30.2.2.\n", log.wind.minimumWallPressure);
  return text;
}
