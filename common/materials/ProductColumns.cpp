#include "common/materials/ProductColumns.h"

#include <algorithm>
#include <stdexcept>

namespace {

using P = ProductColumn;

constexpr P takeupDevices[] = {
    {"ModelNumber", P::Text, P::None, "name"},
    {"MinRodDiameter", P::Number, P::Length, "least rod diameter in"},
    {"MaxRodDiameter", P::Number, P::Length, "largest rod diameter in"},
    {"Width", P::Number, P::Length, "width in"},
    {"Length", P::Number, P::Length, "length in"},
    {"MaxShrinkageCompensation", P::Number, P::Length, "maximum shrinkage compensation in"},
    {"AllowableLoad", P::Number, P::Force, "allowable load lb"},
    {"SeatingIncrement", P::Number, P::Length, "seating increment in"},
    {"Deflection", P::Number, P::Length, "deflection at allowable load in"},
    {"CheckCompatibility", P::Switch, P::None, "check compatibility"},
    {"Abbrev", P::Text, P::None, "short name"},
};
constexpr P bearingPlates[] = {
    {"ModelNumber", P::Text, P::None, "name"},
    {"Width", P::Number, P::Length, "width in"},
    {"Length", P::Number, P::Length, "length in"},
    {"Thickness", P::Number, P::Length, "thickness in"},
    {"HoleDiameter", P::Number, P::Length, "hole diameter in"},
    {"AllowableLoadDF", P::Number, P::Force, "allowable DF lb"},
    {"AllowableLoadSP", P::Number, P::Force, "allowable SP lb"},
    {"AllowableLoadHF", P::Number, P::Force, "allowable HF lb"},
    {"AllowableLoadSPF", P::Number, P::Force, "allowable SPF lb"},
    {"Abbrev", P::Text, P::None, "short name"},
};
constexpr P rods[] = {
    {"ModelNumber", P::Text, P::None, "name"},
    {"RodDiameter", P::Number, P::Length, "diameter in"},
    {"TensionCapacity", P::Number, P::Force, "allowable tension lb"},
    {"Abbrev", P::Text, P::None, "short name"},
};
constexpr P compatibility[] = {
    {"TakeupDeviceID", P::Link, P::None, "take-up device"},
    {"BearingPlateID", P::Link, P::None, "bearing plate"},
};
constexpr P tiedowns[] = {
    {"Name", P::Text, P::None, "name"},
    {"ShortName", P::Text, P::None, "short name"},
    {"TakeupDeviceID", P::Link, P::None, "take-up device"},
    {"BearingPlateID", P::Link, P::None, "bearing plate"},
    {"RodID", P::Link, P::None, "rod"},
    {"DefaultTiedown", P::Switch, P::None, "default"},
};
constexpr P holddowns[] = {
    {"strName", P::Text, P::None, "name"},
    {"strType", P::Text, P::None, "type"},
    {"bDefaultHolddown", P::Switch, P::None, "default"},
    {"bElongationSlippageCombined", P::Switch, P::None, "elongation and slippage combined"},
    {"bAlwaysUseDisplacementAtMaxCapacity", P::Switch, P::None, "always displacement at capacity"},
    {"bShrinkageCompensatingHolddown", P::Switch, P::None, "shrinkage compensating"},
    {"bBoltFasteners", P::Switch, P::None, "bolts"},
    {"fFastenerDiameter", P::Number, P::Length, "fastener diameter in"},
    {"nNumberOfFasteners", P::Count, P::None, "fasteners"},
    {"fVerticalBoltDiameter", P::Number, P::Length, "vertical bolt diameter in"},
    {"fVerticalBoltMaximumLength", P::Number, P::Length, "vertical bolt maximum length in"},
    {"fAnchorBoltCentreLine", P::Number, P::Length, "anchor bolt centre line in"},
    {"ShortName", P::Text, P::None, "short name"},
};
constexpr P displacements[] = {
    {"nHolddownID", P::Link, P::None, "name"},
    {"fStudWidth", P::Number, P::Length, "stud width in"},
    {"fStudDepth", P::Number, P::Length, "stud depth in"},
    {"fCapacity", P::Number, P::Force, "capacity lb"},
    {"fCapacitySPF", P::Number, P::Force, "capacity SPF lb"},
    {"fDisplacement", P::Number, P::Length, "displacement in"},
    {"fDisplacementStrength", P::Number, P::Length, "displacement at strength in"},
    {"strNote", P::Text, P::None, "note"},
};

constexpr ProductTable tables[] = {
    {"Hold-downs", holddowns, true},
    {"Displacements", displacements, true},
    {"TakeupDevice", takeupDevices},
    {"Bearing Plates", bearingPlates},
    {"Rods", rods},
    {"Compatibility", compatibility},
    {"Tie Down Systems", tiedowns},
};

std::string Declare(const ProductColumn& column) {
  const char* type = column.kind == P::Text ? " TEXT" : column.kind == P::Number ? " REAL" : " INTEGER";
  return "[" + std::string(column.name) + "]" + type;
}

}  // namespace

std::span<const ProductTable> GetProductTables() {
  return tables;
}

const ProductTable& GetProductTable(std::string_view name) {
  const auto found = std::ranges::find(tables, name, &ProductTable::name);
  if (found == std::end(tables)) throw std::logic_error("There is no product table " + std::string(name));
  return *found;
}

std::string MakeCreateStatement(const ProductTable& table) {
  std::string statement = "CREATE TABLE [" + std::string(table.name) + "] (ID INTEGER PRIMARY KEY AUTOINCREMENT";
  for (const ProductColumn& column : table.columns) statement += ", " + Declare(column);
  return statement + ")";
}

std::string MakeAddColumnStatement(const ProductTable& table, const ProductColumn& column) {
  return "ALTER TABLE [" + std::string(table.name) + "] ADD COLUMN " + Declare(column);
}
