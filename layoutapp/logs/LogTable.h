#pragma once
// Tables of the logs. Cells are aligned with the end of their headings, with a blank between columns. A number too wide
// for its column shifts the rest of its line.
#include <algorithm>
#include <cstdlib>
#include <functional>
#include <string>
#include <vector>

#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

template <class Row>
struct LogColumn {
  std::string heading;
  // The width in characters. Negative for columns with words, which are aligned with the start of the heading.
  int width;
  std::function<std::string(const Row&)> cell;
};

template <class Row>
std::string WriteLogTable(const std::vector<LogColumn<Row>>& columns, const std::vector<Row>& rows) {
  const auto writeLine = [&](const auto& getCell) {
    std::string line;
    for (const LogColumn<Row>& column : columns) {
      const int width = std::max(std::abs(column.width), static_cast<int>(CharacterCount(column.heading)));
      line += Format(" %*s", column.width < 0 ? -width : width, std::string(getCell(column)));
    }
    return line;
  };
  const std::string headings = writeLine([](const LogColumn<Row>& column) { return column.heading; });
  const std::string rule = std::string(CharacterCount(headings), '-') + "\n";
  std::string text = rule + headings + "\n" + rule;
  for (const Row& row : rows) text += writeLine([&](const LogColumn<Row>& column) { return column.cell(row); }) + "\n";
  return text;
}

// Returns the number without the minus sign that is left when rounding gives zero.
inline std::string WithoutNegativeZero(const std::string& number) {
  return number.starts_with("-") && number.find_first_not_of("-0.") == std::string::npos ? number.substr(1) : number;
}

// Writes numbers in the units of the logs: feet and pounds or kips, metres and kilonewtons.
struct LogUnits {
  UNIT_SYSTEM system = DisplayUnitSystem;
  UNITS length = IsMetric() ? Scale::Metre : Scale::Foot;
  UNITS force = Formats.ForceScale;

  std::string GetLength() const { return GetLengthUnitLabel(system, length); }
  std::string GetForce() const { return GetForceUnitLabel(system, force); }
  int GetForceDecimals() const { return force == Scale::Pound ? 0 : 2; }
  std::string WriteLength(float stored) const { return Write(FromInternalLength(stored, system, length), 2); }
  std::string WriteForce(float stored) const {
    return Write(FromInternalForce(stored, system, force), GetForceDecimals());
  }
  std::string WriteLineLoad(float stored) const {
    return Write(FromInternalForcePerLength(stored, system, force, length), GetForceDecimals() + 1);
  }

 private:
  static std::string Write(float value, int decimals) { return WithoutNegativeZero(Format("%.*f", decimals, value)); }
};
