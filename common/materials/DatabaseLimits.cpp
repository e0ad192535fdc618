#include "common/materials/DatabaseLimits.h"

#include <cmath>
#include <utility>

#include "common/materials/DerivedValues.h"
#include "common/materials/RecordFields.h"
#include "platform/core/Text.h"

namespace {

// Returns the unit of a limit. Limits of grades are in imperial units, those of sections in metric ones.
const char* GetUnit(ValueKind kind, bool metric) {
  switch (kind) {
    case ValueKind::Number: return "";
    case ValueKind::Stress: return metric ? " MPa" : " psi";
    case ValueKind::Length: return metric ? " mm" : " in";
    case ValueKind::Area: return metric ? " mm2" : " in2";
    case ValueKind::Modulus: return metric ? " mm3" : " in3";
    case ValueKind::Inertia: return metric ? " mm4" : " in4";
    case ValueKind::Force: return metric ? " N" : " lb";
    case ValueKind::Moment: return metric ? " N mm" : " lb in";
    case ValueKind::Stiffness: return metric ? " N mm2" : " lb in2";
    case ValueKind::StockLength: return metric ? " mm" : " ft";
    case ValueKind::ForcePerLength: return metric ? " N/mm" : " lb/in";
  }
  return "";
}

std::string Describe(std::string_view name, double value, double least, double most, const char* unit) {
  return Format("%s is %.6g%s, but must be from %.6g to %.6g%s", name, value, unit, least, most, unit);
}

bool IsPossible(double value, double least, double most) {
  constexpr double slack = 0.0005;  // tolerance for converted values
  return value == 0 || (value >= least * (1 - slack) && value <= most * (1 + slack));
}

// Returns the limits of a value. Strengths and bearing capacities without limits
// in the table of fields get general ones.
template <class Record>
std::pair<double, double> GetLimits(const RecordField<Record>& field, bool metric) {
  if (field.minimum != 0 || field.maximum != 0) return {field.minimum, field.maximum};
  constexpr double mostForce = 1e6, largestModulus = 2e7 * 0.006894757;  // N and MPa
  const double unit = metric ? 1 : ImperialPerMetric(field.kind);
  if (field.kind == ValueKind::Force) return {0, mostForce * unit};
  if (field.kind == ValueKind::Stress) return {0, largestModulus * unit};
  return {0, 0};
}

template <class Record>
std::string FindFault(const std::vector<RecordField<Record>>& fields, const Record& record, Facts facts,
                      bool limitsMetric, bool metric) {
  constexpr double steel = 10;  // the limits are for wood: steel may have ten times as much
  for (const RecordField<Record>& field : fields) {
    // Many values of steel have no limits, but a negative one would give resistances that aren't numbers.
    if (If(Fact::Steel).Holds(facts) && !(field.get(record) >= 0))
      return Format("%s is %.6g, but must not be negative", field.name, field.get(record));
    auto [least, most] = GetLimits(field, limitsMetric);
    if (most == 0 || !field.applies.Holds(facts)) continue;
    if (If(Fact::Steel).Holds(facts)) most *= steel;
    const double factor = limitsMetric == metric ? 1
                          : metric               ? ImperialPerMetric(field.kind)
                                                 : 1 / ImperialPerMetric(field.kind);
    const double value = field.get(record) * factor;
    if (!IsPossible(value, least, most))
      return Describe(field.name, value, least, most, GetUnit(field.kind, limitsMetric));
  }
  return {};
}

// Returns the first value of a steel section that is too large for its size. Reports list the size, but most of these
// values only count in the design. Beams have no wall thickness here, so they are compared with solid steel.
std::string FindSteelFault(const DBSection& tube) {
  constexpr double slack = 1.1;  // lists have rounded sizes
  const double d = tube.d, b = tube.b > 0 ? tube.b : d;
  const double wall = tube.wallT > 0 ? tube.wallT : std::max(b, d);
  const double innerB = std::max(0.0, b - 2 * wall), innerD = std::max(0.0, d - 2 * wall);
  // The values of a rectangular tube with sharp corners: those of real tubes are smaller.
  const double A = b * d - innerB * innerD;
  const double I = (b * d * d * d - innerB * innerD * innerD * innerD) / 12;
  const double Iy = (d * b * b * b - innerD * innerB * innerB * innerB) / 12;
  const struct {
    const char* name;
    double value, most;
  } values[] = {{"A", tube.A, A},
                {"I", tube.I, I},
                {"Iy", tube.Iy, Iy},
                {"Sx", tube.Sx, 2 * I / d},
                {"Sy", tube.Sy, 2 * Iy / b},
                {"Zx", tube.Zx, (b * d * d - innerB * innerD * innerD) / 4},
                {"Zy", tube.Zy, (d * b * b - innerD * innerB * innerB) / 4},
                {"rx", tube.rx, std::sqrt(I / A)},
                {"ry", tube.ry, std::sqrt(Iy / A)},
                {"J", tube.J, I + Iy}};
  for (const auto& [name, value, most] : values)
    if (value > slack * most) return Format("%s is %.6g, but this size allows at most %.6g", name, value, most);
  return {};
}

constexpr double leastGravity = 0.1, mostGravity = 2;

// Returns the specific gravity of a species, converted from the units in which files store it. 0: there is none.
float GetGravity(DBSpecies species, MaterialType type) {
  // I-joists have a modulus in place of the gravity, also in editions of firms that design them in another way.
  if (type == MaterialType::IJoist || type == MaterialType::Steel) return 0;
  ComputeDensity(species, type);
  return species.G;
}

}  // namespace

std::string FindValueFault(const MaterialDatabase& database) {
  const DatabaseFormat format = database.GetFormat();
  const Facts facts = format.GetFacts();
  const bool metric = database.material.unitSystem != 0;
  if (!IsPossible(database.material.coeffVarE, 0.05, 0.5))
    return Describe("The coefficient of variation of E", database.material.coeffVarE, 0.05, 0.5, "");
  for (const DatabaseSpecies& species : database.species) {
    const float gravity = GetGravity(species.record, format.materialType);
    if (!IsPossible(gravity, leastGravity, mostGravity))
      return species.record.name + ": " + Describe("the specific gravity", gravity, leastGravity, mostGravity, "");
    for (const DatabaseGrade& grade : species.grades) {
      std::string fault;
      for (const DBGrade& record : grade.records)
        if (fault.empty()) fault = FindFault(GradeFields(), record, facts, false, metric);
      for (const DBSection& section : grade.sections) {
        if (!fault.empty()) break;
        fault = FindFault(SectionFields(), section, facts, true, metric);
        if (fault.empty() && If(Fact::Steel).Holds(facts)) fault = FindSteelFault(section);
        if (!fault.empty()) fault = Format("the size %g x %g: ", section.b, section.d) + fault;
      }
      if (!fault.empty()) return Format("%s of %s: %s", grade.records.front().name, species.record.name, fault);
    }
  }
  return {};
}

ImpossibleMaterial::ImpossibleMaterial(const std::string& path, const std::string& valueFault)
    : FileError(Cause::Other, path, Format("%s contains an impossible value. %s.", path, valueFault)),
      fault(valueFault) {}

MaterialDatabase ReadPossibleDatabase(const std::string& path, DatabaseUnits units) {
  MaterialDatabase database = ReadDatabase(path, units);
  if (const std::string fault = FindValueFault(database); !fault.empty()) throw ImpossibleMaterial(path, fault);
  return database;
}
