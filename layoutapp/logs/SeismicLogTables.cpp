// The tables of the seismic log: from the weight to the force on each storey and its loads.
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/ForceCase.h"
#include "building/site/SiteTables.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/SeismicLogParts.h"

namespace {

constexpr std::array DirectionNames{"N-S", "E-W"};

const char* const ManualLoadsNote =
    "\nManually added or modified seismic loads and forces do not contribute to base shear.\n";

// Writes a value that seldom differs between the directions: once if it is the same for both, else both values.
template <class Write>
std::string WriteBoth(Write write) {
  const std::string first = write(0), second = write(1);
  return first == second ? first : first + "/" + second;
}

// --- table of the base shear ---

struct LoggedShear {
  int direction;
  const SeismicBaseShear& shear;
};
using ShearColumn = LogColumn<LoggedShear>;

ShearColumn Plain(const char* heading, int width, int decimals, float SeismicBaseShear::*value) {
  return {heading, width, [=](const LoggedShear& row) { return Format("%.*f", decimals, row.shear.*value); }};
}
// Returns a column with the coefficient times the weight, which is a force.
ShearColumn Share(const char* heading, float SeismicBaseShear::*coefficient) {
  return {heading, 9,
          [=](const LoggedShear& row) { return LogUnits().WriteForce(row.shear.*coefficient * row.shear.weight); }};
}

std::vector<LoggedShear> GetShearRows(const SeismicForces& forces) {
  return {{0, forces.baseShear[0]}, {1, forces.baseShear[1]}};
}

const ShearColumn Name{"Dir", 4, [](const LoggedShear& row) { return std::string(DirectionNames.at(row.direction)); }};
ShearColumn Weight() {
  return {"W (" + LogUnits().GetForce() + ")", 9,
          [](const LoggedShear& row) { return LogUnits().WriteForce(row.shear.weight); }};
}
ShearColumn Shear(const char* heading) {
  return {heading, 9, [](const LoggedShear& row) { return LogUnits().WriteForce(row.shear.shear); }};
}

// ASCE 7 and UBC: returns columns for the coefficient of the base shear, and for its limits.
std::vector<ShearColumn> GetCoefficientColumns() {
  return {Plain("Cscalc", 7, 4, &SeismicBaseShear::calculated), Plain("Csmax", 7, 4, &SeismicBaseShear::greatest),
          Plain("Csmin", 7, 4, &SeismicBaseShear::least), Plain("Cs", 7, 4, &SeismicBaseShear::coefficient),
          Shear(("V (" + LogUnits().GetForce() + ")").c_str())};
}

// Writes a note on one direction or on both; empty if it applies to neither.
std::string NoteDirections(bool northSouth, bool eastWest, const char* note) {
  if (!northSouth && !eastWest) return {};
  return Format("%s%s\n", northSouth && eastWest ? "" : northSouth ? "N-S: " : "E-W: ", note);
}

std::string WriteHeight(const SeismicForces& forces) {
  const LogUnits units;
  return Format("\nhn = %s %s", units.WriteLength(forces.height), units.GetLength());
}

std::string WriteAsceShear(const SeismicLogInput& log) {
  const SeismicForces& forces = log.GetForces();
  const auto& [first, second] = forces.baseShear;
  const std::vector<ShearColumn> building{
      Plain("Ie", 5, 2, &SeismicBaseShear::importance),
      {"SDC", 4, [&](const LoggedShear&) { return log.site.GetCategoryText(); }},
      Weight(),
      Plain("SDS", 7, 3, &SeismicBaseShear::unlimitedSds),
      Plain("SD1", 7, 3, &SeismicBaseShear::sd1),
      {"Cu", 7, [&](const LoggedShear&) { return Format("%.3f", log.site.GetCu()); }},
      Plain("Tmax", 7, 3, &SeismicBaseShear::periodLimit),
      Plain("Ta", 7, 3, &SeismicBaseShear::approximatePeriod),
      {"k", 7, [&](const LoggedShear&) {
         return WriteBoth([&](size_t d) { return Format("%.3f", forces.storeys.front().directions[d].exponent); });
       }}};
  std::vector<ShearColumn> columns{
      Name, Plain("R", 5, 1, &SeismicBaseShear::reduction), Plain("T", 7, 3, &SeismicBaseShear::period),
      Plain("SS", 6, 2, &SeismicBaseShear::ss), Plain("SDS", 7, 3, &SeismicBaseShear::sds)};
  for (ShearColumn& column : GetCoefficientColumns()) columns.push_back(std::move(column));
  std::string text = WriteLogTable(building, {{0, first}}) + "\n" + WriteLogTable(columns, GetShearRows(forces));
  text += WriteHeight(forces) +
          "\n\nThe first SDS value shown, used for Seismic Design Category, diaphragm\n design force limits, and "
          "out-of-plane forces, is not limited by ASCE 7 12.8.1.3.\nSDS values shown in lower table are for Cs and Ev "
          "calculations and may implement 12.8.1.3.\n";
  if (forces.category == 0) text += "Seismic Design Category A: Cs is 0.01, by ASCE 7 1.4.2.\n";
  text += NoteDirections(first.softSoil, second.softSoil,
                         "For site class D and T up to 1.5 Ts, Csmax does not limit Cs (ASCE 7 11.4.8).");
  text += NoteDirections(first.softSoilLongPeriod, second.softSoilLongPeriod,
                         "For site class D and T above 1.5 Ts, Cs is 1.5 Csmax (ASCE 7 11.4.8).");
  return text;
}

std::string WriteUbcShear(const SeismicLogInput& log) {
  std::vector<ShearColumn> columns{Name, Plain("I", 5, 2, &SeismicBaseShear::importance),
                                   Plain("R", 5, 1, &SeismicBaseShear::reduction),
                                   Plain("T", 7, 3, &SeismicBaseShear::period), Weight()};
  for (ShearColumn& column : GetCoefficientColumns()) columns.push_back(std::move(column));
  constexpr int nearSourceZone = 5;  // index of seismic zone 4 in the list of zones
  const WSeismicData& data = log.site.GetData();
  std::string text = WriteLogTable(columns, GetShearRows(log.GetForces())) + WriteHeight(log.GetForces());
  if (data.zone == nearSourceZone)
    text +=
        Format("; Z = %.2f; Nv = %.2f", GetZoneFactor(data.zone).value_or(0),
               GetNearSourceFactor(UbcCoefficient::Cv, data.sourceType, log.site.GetSourceKilometres()).value_or(1));
  return text + "\n";
}

std::string WriteNbcShear(const SeismicLogInput& log) {
  const SeismicForces& forces = log.GetForces();
  const bool since2015 = log.settings.IsNbcAtLeast(2015), since2020 = log.settings.IsNbcAtLeast(2020);
  std::vector<ShearColumn> columns{Name, Plain("Rd", 5, 2, &SeismicBaseShear::reduction),
                                   Plain("Ro", 5, 2, &SeismicBaseShear::overstrength),
                                   Plain("Ta", 6, 3, &SeismicBaseShear::period)};
  if (since2015 && !since2020) columns.push_back(Plain("F(Ta)", 6, 3, &SeismicBaseShear::siteCoefficient));
  columns.push_back(Plain("S(Ta)", 6, 3, &SeismicBaseShear::spectral));
  columns.push_back(Weight());
  columns.push_back(Plain("Mv", 6, 3, &SeismicBaseShear::higherModes));
  columns.push_back(Share("V calc", &SeismicBaseShear::calculated));
  columns.push_back({"V max", 9, [](const LoggedShear& row) {
                       const SeismicBaseShear& shear = row.shear;
                       return shear.limited ? LogUnits().WriteForce(shear.greatest * shear.weight) : "-";
                     }});
  columns.push_back(Share("V min", &SeismicBaseShear::least));
  columns.push_back(Shear("V des"));
  if (since2015) columns.push_back(Plain("J", 6, 3, &SeismicBaseShear::overturning));

  const SeismicBaseShear& any = forces.baseShear[0];
  return WriteLogTable(columns, GetShearRows(forces)) + WriteHeight(forces) +
         Format("; Ie = %.2f\nS(0.2) = %.3f; S(0.5) = %.3f; S(2.0) = %.3f\n", any.importance, any.shortSpectral,
                any.halfSpectral, any.longSpectral);
}

// --- table of the forces on each level ---

struct StoreyRow {
  int level;  // number of the level; 0: the row has the additional force at the top
  const SeismicForces& forces;

  const StoreySeismicForces& Get() const { return forces.storeys.at(static_cast<size_t>(level - 1)); }
  // Returns the sum of the forces on this level and all above it.
  float GetShear(size_t direction) const {
    float sum = 0;
    for (size_t i = static_cast<size_t>(level - 1); i < forces.storeys.size(); ++i)
      sum += forces.storeys[i].directions[direction].force;
    return sum;
  }
};
using StoreyColumn = LogColumn<StoreyRow>;

std::vector<StoreyRow> GetStoreyRows(const SeismicForces& forces) {
  std::vector<StoreyRow> rows;
  for (int level = 1; level <= std::ssize(forces.storeys); ++level) rows.push_back({level, forces});
  return rows;
}

template <class Get>
StoreyColumn ForceColumn(const std::string& heading, Get get) {
  return {heading, 9, [=](const StoreyRow& row) { return LogUnits().WriteForce(get(row)); }};
}

std::vector<StoreyColumn> GetWeightColumns() {
  const LogUnits units;
  return {
      {"Level", 5, [](const StoreyRow& row) { return std::to_string(row.level); }},
      {"hx (" + units.GetLength() + ")", 8, [=](const StoreyRow& row) { return units.WriteLength(row.Get().height); }},
      ForceColumn("wx (" + units.GetForce() + ")", [](const StoreyRow& row) { return row.Get().weight; }),
      {"hx * wx", 10, [=](const StoreyRow& row) {
         // Height and weight are rounded as printed, so that readers who multiply them get the printed product.
         double height = 0, weight = 0;
         ParseNumber(units.WriteLength(row.Get().height), height);
         ParseNumber(units.WriteForce(row.Get().weight), weight);
         return Format("%.1f", height * weight);
       }}};
}

void AddForces(std::vector<StoreyColumn>& columns, const char* symbol, float (*get)(const StoreyRow&, size_t),
               size_t direction) {
  columns.push_back(ForceColumn(Format("%s %s", symbol, DirectionNames[direction]),
                                [=](const StoreyRow& row) { return get(row, direction); }));
}
float GetStoreyForce(const StoreyRow& row, size_t direction) {
  return row.Get().directions[direction].force;
}
// Returns the factor by which P-delta raised the storey's part of the base shear.
float GetSwayFactor(const StoreyRow& row, size_t direction) {
  const SeismicBaseShear& shear = row.forces.baseShear[direction];
  const bool top = row.level == std::ssize(row.forces.storeys);
  const float part =
      row.Get().directions[direction].share * (shear.shear - shear.topForce) + (top ? shear.topForce : 0);
  return part > 0 ? GetStoreyForce(row, direction) / part : 1;
}
float GetStoreyShear(const StoreyRow& row, size_t direction) {
  return row.GetShear(direction);
}

std::string WriteTopForces(const SeismicForces& forces) {
  const LogUnits units;
  return Format("Ft, part of Fx on the highest level: N-S %s, E-W %s\n", units.WriteForce(forces.baseShear[0].topForce),
                units.WriteForce(forces.baseShear[1].topForce));
}

// --- table of the seismic loads ---

struct LoggedLoad {
  const WLoad* load;
};

std::string WriteMagnitude(const WLoad& load, WLoadEnd end) {
  const float magnitude = load.GetMagnitude(end);
  return load.GetDistribution() == WDistribution::Point ? LogUnits().WriteForce(magnitude)
                                                        : LogUnits().WriteLineLoad(magnitude);
}

std::vector<LoggedLoad> FindSeismicLoads(const WStructure& structure, int level) {
  std::vector<LoggedLoad> found;
  for (const WLoad* load : structure.loads)
    if (load->GetLoadType() == WLoadType::Seismic && load->GetOrigin() == WLoadOrigin::Generated &&
        load->GetLevel() == level)
      found.push_back({load});
  return found;
}

}  // namespace

std::string WriteBaseShear(const SeismicLogInput& log) {
  std::string text = "Total Design Base Shear:\n\n";
  switch (log.site.GetData().standard) {
    case LoadStandard::Asce7: text += WriteAsceShear(log); break;
    case LoadStandard::UBC: text += WriteUbcShear(log); break;
    case LoadStandard::NBC: text += WriteNbcShear(log); break;
  }
  return text + ManualLoadsNote;
}

// Writes what the weight of each level consists of. A level has the upper half of its own
// walls, and the lower half of the walls above.
std::string WriteWeights(const SeismicLogInput& log) {
  struct Part {
    const char* name;
    WLoadSource source;
  };
  constexpr Part parts[] = {{"Floors", WLoadSource::FloorDead},     {"Ceilings", WLoadSource::CeilingDead},
                            {"Roofs", WLoadSource::RoofDead},       {"Snow", WLoadSource::Snow},
                            {"Walls", WLoadSource::WallSelfWeight}, {"above", WLoadSource::WallAbove},
                            {"Gables", WLoadSource::GableEnd},      {"Entered", WLoadSource::None}};
  std::vector<StoreyColumn> columns{{"Level", 5, [](const StoreyRow& row) { return std::to_string(row.level); }}};
  for (const Part& part : parts)
    columns.push_back(ForceColumn(part.name, [&log, source = part.source](const StoreyRow& row) {
      return GetWeightFrom(log.structure, row.level, source);
    }));
  columns.push_back(ForceColumn("wx", [](const StoreyRow& row) { return row.Get().weight; }));
  const LogUnits units;
  return Format(
             "\nWeights of the Levels (%s), with the upper half of their walls and the lower half of the walls "
             "above:\n\n",
             units.GetForce()) +
         WriteLogTable(columns, GetStoreyRows(log.GetForces()));
}

std::string WriteStoreyForces(const SeismicLogInput& log) {
  const SeismicForces& forces = log.GetForces();
  const bool asce = log.site.GetData().standard == LoadStandard::Asce7;
  const bool withSway = log.site.GetData().standard == LoadStandard::NBC && log.settings.pDelta;
  const bool withJx = log.site.GetData().standard == LoadStandard::NBC && log.settings.IsNbcAtLeast(2015);
  std::vector<StoreyColumn> columns = GetWeightColumns();
  if (withSway)
    columns.push_back(
        ForceColumn("Lx", [&log](const StoreyRow& row) { return log.structure.GetStorey(row.level).liveWeight; }));
  if (asce)
    columns.push_back({"Cvx", 6, [&](const StoreyRow& row) {
                         if (forces.category == 0) return std::string("-");
                         return WriteBoth([&](size_t d) { return Format("%.3f", row.Get().directions[d].share); });
                       }});
  for (size_t direction : {0, 1}) {
    AddForces(columns, "Fx", GetStoreyForce, direction);
    if (withJx)
      columns.push_back(
          {"Jx", 6, [=](const StoreyRow& row) { return Format("%.3f", row.Get().directions[direction].overturning); }});
    if (withSway)
      columns.push_back(
          {"AMPx", 6, [=](const StoreyRow& row) { return Format("%.3f", GetSwayFactor(row, direction)); }});
  }
  for (size_t direction : {0, 1}) AddForces(columns, "Vx", GetStoreyShear, direction);
  const LogUnits units;
  return Format("\nDistribution of Base Shear to Levels (units = %s, %s):\n\n", units.GetLength(), units.GetForce()) +
         WriteLogTable(columns, GetStoreyRows(forces)) + (asce ? "" : WriteTopForces(forces)) +
         "\nManually added or modified seismic loads and forces are not included in the\ndistribution of base "
         "shear.\n";
}

std::string WriteSeismicLoads(const SeismicLogInput& log) {
  const LogUnits units;
  const std::string lineLoad = GetForcePerLengthUnitLabel(units.system, {units.force, units.length});
  const std::vector<LogColumn<LoggedLoad>> columns{
      {"Dir.", 4,
       [](const LoggedLoad& row) { return std::string(DirectionNames.at(GetDirection(row.load->GetFace()))); }},
      {"Start", 9, [=](const LoggedLoad& row) { return units.WriteLength(row.load->GetStart()); }},
      {"End", 9, [=](const LoggedLoad& row) { return units.WriteLength(row.load->GetEnd()); }},
      {"Profile", 8, [](const LoggedLoad& row) { return row.load->GetDistributionName(); }},
      {"From", 9, [](const LoggedLoad& row) { return WriteMagnitude(*row.load, WLoadEnd::Start); }},
      {"To", 9, [](const LoggedLoad& row) { return WriteMagnitude(*row.load, WLoadEnd::End); }}};
  std::string text;
  for (int level = 1; level <= log.structure.GetLevelCount(); ++level) {
    const std::vector<LoggedLoad> loads = FindSeismicLoads(log.structure, level);
    if (loads.empty()) continue;
    text +=
        Format("\nUnfactored seismic loads for Level %d - Magnitude (%s, %s)\n", level, units.GetForce(), lineLoad) +
        WriteLogTable(columns, loads);
  }
  return text.empty() ? "\nThe building contains no generated seismic loads. If you did not enter seismic\nloads "
                        "yourself, generate them again.\n"
                      : text;
}
