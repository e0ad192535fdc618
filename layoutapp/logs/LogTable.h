#pragma once
// Tables of the logs: cells stand right-aligned below their headings, a blank apart. A number too wide for its column
// pushes the rest of its line.
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

template <class Row>
struct LogColumn {
  std::string heading;
  int width;
  std::function<std::string(const Row&)> cell;
};

template <class Row>
std::string WriteLogTable(const std::vector<LogColumn<Row>>& columns, const std::vector<Row>& rows) {
  const auto writeLine = [&](const auto& getCell) {
    std::string line;
    for (const LogColumn<Row>& column : columns) {
      const int width = std::max(column.width, static_cast<int>(CharacterCount(column.heading)));
      line += Format(" %*s", width, std::string(getCell(column)));
    }
    return line;
  };
  const std::string headings = writeLine([](const LogColumn<Row>& column) { return column.heading; });
  const std::string rule = std::string(CharacterCount(headings), '-') + "\n";
  std::string text = rule + headings + "\n" + rule;
  for (const Row& row : rows) text += writeLine([&](const LogColumn<Row>& column) { return column.cell(row); }) + "\n";
  return text;
}

// Numbers in the units of the logs: feet and pounds or kips, metres and kilonewtons.
struct LogUnits {
  UNIT_SYSTEM system = DisplayUnitSystem;
  UNITS length = IsMetric() ? Scale::Metre : Scale::Foot;
  UNITS force = Formats.ForceScale;

  std::string GetLength() const { return GetLengthUnitLabel(system, length); }
  std::string GetForce() const { return GetForceUnitLabel(system, force); }
  int GetForceDecimals() const { return force == Scale::Pound ? 0 : 2; }
  std::string WriteLength(float stored) const { return Format("%.2f", FromInternalLength(stored, system, length)); }
  std::string WriteForce(float stored) const {
    return Format("%.*f", GetForceDecimals(), FromInternalForce(stored, system, force));
  }
  std::string WriteLineLoad(float stored) const {
    return Format("%.*f", GetForceDecimals() + 1, FromInternalForcePerLength(stored, system, force, length));
  }
};
