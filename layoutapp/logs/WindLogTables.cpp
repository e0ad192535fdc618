// The wind log's table of each load: the factors from which its pressure comes, and what it does to the building.
#include <cmath>

#include "building/generation/wind/WWindLoad.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"

namespace {

struct WindRow {
  const WindPressureSteps& steps;
  const WWindLoad& load;
  size_t zone = 0;  // of components: 0 end, 1 interior

  // The least loads of ASCE 7 have a pressure without factors.
  bool HasFactors() const { return steps.velocityPressure > 0; }
};
using WindColumn = LogColumn<WindRow>;
using Columns = std::vector<WindColumn>;

// --- cells ---

std::string WritePressure(float stored) {
  const bool metric = IsMetric();
  return Format("%.*f", metric ? 3 : 2,
                FromInternalAreaLoad(stored, DisplayUnitSystem, metric ? Scale::Kilonewton : Scale::Pound,
                                     metric ? Scale::Metre : Scale::Foot));
}
std::string GetPressureUnit() {
  return IsMetric() ? "kPa" : "psf";
}

WindColumn Factor(const char* heading, int width, int decimals, float WindPressureSteps::*value) {
  return {heading, width, [=](const WindRow& row) {
            return row.HasFactors() ? Format("%.*f", decimals, row.steps.*value) : std::string("-");
          }};
}
WindColumn External(const char* heading) {
  return {heading, 6, [](const WindRow& row) {
            return row.HasFactors() ? Format("%.3f", row.steps.external[row.zone]) : std::string("-");
          }};
}
WindColumn Length(const char* heading, int width, float (*get)(const WindRow&)) {
  return {heading, width, [=](const WindRow& row) { return LogUnits().WriteLength(get(row)); }};
}

std::string GetSurfaceLevel(const WindRow& row) {
  return Has(row.load.target, WindTarget::Roof) ? "Roof" : std::to_string(row.load.GetLevel());
}
std::string GetFaceLetter(const WindRow& row) {
  const int face = static_cast<int>(row.load.GetFace());
  return face < 0 ? "-" : std::string(1, "NESW"[face]);
}
std::string GetSide(const WindRow& row) {
  return Has(row.load.target, WindTarget::Leeward | WindTarget::ParallelLeeward) ? "LW" : "WW";
}
std::string GetCorner(const WindRow& row) {
  constexpr std::array corners{"SW", "NE", "SE", "NW"};
  const int corner = row.load.GetWindCorner();
  return corner < 0 ? "-" : corners.at(static_cast<size_t>(corner));
}
// A and B of the envelope procedures.
std::string GetEnvelopeCase(const WindRow& row) {
  if (row.load.GetCaseSlot() == WLateralCase::Minimum) return "Min";
  const WLoadPattern pattern = row.load.GetPattern();
  if (pattern == WLoadPattern::None) return "-";
  return pattern == WLoadPattern::A1 || pattern == WLoadPattern::A2 ? "A" : "B";
}
std::string GetTorsionCase(const WindRow& row) {
  if (row.load.GetCaseSlot() == WLateralCase::Minimum) return "Min";
  return row.load.GetCaseSlot() == WLateralCase::Partial ? "2" : "1";
}

float GetTributaryExtent(const WindRow& row) {
  return std::max(row.load.tributaryExtent[0], row.load.tributaryExtent[1]);
}
std::string WriteMagnitude(const WindRow& row, WLoadEnd end) {
  const float magnitude = row.load.GetMagnitude(end);
  const bool perArea = row.load.GetDistribution() == WDistribution::Area;
  return perArea ? WritePressure(magnitude) : LogUnits().WriteLineLoad(magnitude);
}

// --- columns ---

void Append(Columns& columns, Columns more) {
  for (WindColumn& column : more) columns.push_back(std::move(column));
}

Columns GetPlaceColumns() {
  return {{"Lev", 4, GetSurfaceLevel}, {"Fc", 2, GetFaceLetter}, {"Dir", 3, GetSide}};
}
WindColumn Pressure() {
  return {"p", 7, [](const WindRow& row) { return WritePressure(row.steps.pressure[row.zone]); }};
}
WindColumn VelocityPressure() {
  return {"q", 6, [](const WindRow& row) {
            return row.HasFactors() ? WritePressure(row.steps.velocityPressure) : std::string("-");
          }};
}
Columns GetExtentColumns() {
  return {Length("Start", 6, [](const WindRow& row) { return row.load.GetStart(); }),
          Length("End", 6, [](const WindRow& row) { return row.load.GetEnd(); })};
}
Columns GetHeightColumns(const WindLogInput& log) {
  if (log.IsAsce())
    return {Factor("Kz", 6, 3, &WindPressureSteps::exposure), Factor("Kzt", 6, 3, &WindPressureSteps::topography)};
  return {Factor("Ce", 6, 3, &WindPressureSteps::exposure), Factor("Ct", 6, 3, &WindPressureSteps::topography)};
}
WindColumn Height() {
  return {"h", 6, [](const WindRow& row) {
            return row.HasFactors() ? LogUnits().WriteLength(row.steps.height) : std::string("-");
          }};
}

Columns GetMainColumns(const WindLogInput& log) {
  Columns columns = GetPlaceColumns();
  if (log.IsEnvelope()) {
    columns.push_back({"Zn", 3, [](const WindRow& row) { return row.steps.zone.empty() ? "-" : row.steps.zone; }});
    columns.push_back({"WC", 2, GetCorner});
    columns.push_back({"LC", 3, GetEnvelopeCase});
    columns.push_back(Factor("Slope", 5, 1, &WindPressureSteps::roofSlope));
  } else if (log.settings.HasWindCases()) {
    columns.push_back({"Case", 4, GetTorsionCase});
  }
  columns.push_back(Height());
  columns.push_back(Pressure());
  if (log.IsAsce()) columns.push_back(VelocityPressure());
  Append(columns, GetHeightColumns(log));
  if (log.IsEnvelope()) {
    columns.push_back(External(log.IsAsce() ? "GCpf" : "CgCp"));
  } else {
    columns.push_back(Factor(log.IsAsce() ? "Gz" : "Cg", 5, 3, &WindPressureSteps::gust));
    columns.push_back(External("Cp"));
  }
  if (log.settings.windMethod == WWindMethod::AsceGeneral)
    Append(columns,
           {Factor("theta", 5, 1, &WindPressureSteps::roofSlope), Factor("L/B", 5, 2, &WindPressureSteps::depthToWidth),
            Factor("h/L", 5, 2, &WindPressureSteps::heightToDepth)});
  columns.push_back(Length("Trib", 6, GetTributaryExtent));
  Append(columns, GetExtentColumns());
  columns.push_back({"Mag(S)", 8, [](const WindRow& row) { return WriteMagnitude(row, WLoadEnd::Start); }});
  columns.push_back({"Mag(E)", 8, [](const WindRow& row) { return WriteMagnitude(row, WLoadEnd::End); }});
  return columns;
}

Columns GetComponentColumns(const WindLogInput& log) {
  Columns columns = GetPlaceColumns();
  columns.push_back({"Zn", 3, [](const WindRow& row) { return std::string(row.zone == 0 ? "End" : "Int"); }});
  columns.push_back(Height());
  columns.push_back(Pressure());
  if (log.IsAsce()) columns.push_back(VelocityPressure());
  Append(columns, GetHeightColumns(log));
  if (log.IsAsce()) {
    Append(columns, {External("GCp"), Factor("GCpi", 5, 2, &WindPressureSteps::internal)});
  } else {
    if (!log.IsEnvelope()) columns.push_back(Factor("Cg", 5, 3, &WindPressureSteps::gust));
    Append(columns,
           {External(log.IsEnvelope() ? "CgCp" : "Cp"), Factor("Cei", 6, 3, &WindPressureSteps::internalExposure),
            Factor("Cgi", 5, 2, &WindPressureSteps::internalGust), Factor("Cpi", 5, 2, &WindPressureSteps::internal)});
  }
  Append(columns, GetExtentColumns());
  columns.push_back({"Mag", 7, [](const WindRow& row) {
                       return WritePressure(row.load.GetMagnitude(row.zone == 0 ? WLoadEnd::End : WLoadEnd::Start));
                     }});
  return columns;
}

// --- blocks ---

std::vector<WindRow> FindRows(const WindLogInput& log, int block, WLoadType type) {
  std::vector<WindRow> rows;
  for (const WindPressureSteps& steps : log.steps) {
    const auto* load = dynamic_cast<const WWindLoad*>(log.structure.loads[steps.load]);
    if (!load || load->GetLoadType() != type || load->GetBlockIndex() != block) continue;
    rows.push_back({steps, *load});
    if (type == WLoadType::WindCladding) rows.push_back({steps, *load, 1});
  }
  return rows;
}

std::string WriteBlocks(const WindLogInput& log, WLoadType type, const char* title, const char* system,
                        const Columns& columns) {
  const LogUnits units;
  std::string text;
  for (int i = 0; i < log.structure.blocks.GetSize(); ++i) {
    const std::vector<WindRow> rows = FindRows(log, i, type);
    if (rows.empty()) continue;
    const WBlock& block = *log.structure.blocks[i];
    text += Format("\n%s - %s: EW x NS = %s x %s  Mean Roof Height = %s\n", system, block.name,
                   units.WriteLength(block.GetSideLength(0)), units.WriteLength(block.GetSideLength(1)),
                   units.WriteLength(block.GetRoofHeight(WRoofHeight::Mean))) +
            WriteLogTable(columns, rows);
  }
  return text.empty() ? text : std::string("\n") + title + text;
}

std::string WriteUnits() {
  const LogUnits units;
  return Format("Units: %s, %s, %s, %s\n", units.GetLength(), GetPressureUnit(), units.GetForce(),
                GetForcePerLengthUnitLabel(units.system, {units.force, units.length}));
}

}  // namespace

std::string WriteMainWindLoads(const WindLogInput& log) {
  return WriteUnits() + WriteBlocks(log, WLoadType::WindShear, "MAIN WIND FORCE RESISTING SYSTEM (MWFRS)\n", "MWFRS",
                                    GetMainColumns(log));
}

std::string WriteComponentWindLoads(const WindLogInput& log) {
  std::string text =
      WriteBlocks(log, WLoadType::WindCladding, "COMPONENTS AND CLADDING (C&C)\n", "C&C", GetComponentColumns(log));
  if (!text.empty() && log.IsAsce())
    text += Format("\nMag is at least %.0f psf, by ASCE 7 30.2.2.\n", log.wind.minimumWallPressure);
  return text;
}
