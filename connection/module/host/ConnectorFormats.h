#pragma once
// How one connector writes and reads its numbers: in its own display units, whatever the host's formats are.
#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "common/units/Units.h"

class Profile;

enum class JointQuantity { Diameter, Spacing, PlateThickness, Force, PlateSize, FastenerLength, Member };
enum class FormatUse { Input, Report, Drawing };

// The section of the profile that holds a format.
struct FormatSection {
  JointQuantity quantity;
  FormatUse use;
  const char* name;
};

class ConnectorFormats {
 public:
  UNIT_SYSTEM units = IsCanada() ? Metric : Imperial;
  bool codeIsImperial = IsUSA();  // spacings are steps of an inch then, which whole millimetres would change

  void Read(const Profile& profile, std::span<const FormatSection> ownSections);  // of the fastener, which come first
  ConnectorFormats In(UNIT_SYSTEM system) const;

  // Report lengths carry their unit; those of panels and drawings do not.
  std::string Length(float mm, JointQuantity quantity, FormatUse use = FormatUse::Report) const;
  std::string BareLength(float mm, JointQuantity quantity, FormatUse use) const;
  std::string Force(float kN) const;  // with its unit
  std::string BareForce(float kN) const;
  std::string GetLengthUnit() const;
  std::string GetForceUnit() const;
  std::optional<float> ParseLength(std::string_view text) const;  // mm

  float RoundUp(float mm, JointQuantity quantity) const;  // a required size, so that no less is shown

  // Half the smallest step that is shown, in mm or kN. For what the user types; designs take
  // ModuleSettings::GetTolerance, which no display unit changes.
  float GetRoundingTolerance(JointQuantity quantity) const;

 private:
  struct Entry {
    std::optional<int> metricPrecision, imperialPrecision, denominator;
    std::optional<bool> fractions;
  };
  struct Style {
    int precision, denominator;
    bool fractions;
  };
  Style GetStyle(JointQuantity quantity, FormatUse use) const;
  float GetStep(const Style& style) const;  // the smallest that is shown, mm
  std::string WriteLength(float mm, JointQuantity quantity, FormatUse use, bool label) const;

  std::array<std::array<Entry, 7>, 3> entries_;  // by use and quantity
};
