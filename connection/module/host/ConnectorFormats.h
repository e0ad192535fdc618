#pragma once
// Writes and reads the numbers of one connector. They have the display units of this connector, even if
// Bindero shows other numbers in other units.
#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "common/units/Units.h"

class Profile;

enum class JointQuantity { Diameter, Spacing, PlateThickness, Force, PlateSize, FastenerLength, Member };
enum class FormatUse { Input, Report, Drawing };

// Names the section of the profile, which is a file with settings, from which the number format for a quantity is read.
// Input fields, reports and drawings have formats of their own.
struct FormatSection {
  JointQuantity quantity;
  FormatUse use;
  const char* name;
};

class ConnectorFormats {
 public:
  UNIT_SYSTEM units = IsCanada() ? Metric : Imperial;
  // true: the least spacings of the design code are fractions of an inch. If they are
  // displayed in millimetres, they need decimals.
  bool codeIsImperial = IsUSA();

  // Reads the number formats from the profile. All connectors share some sections of the profile. `ownSections` lists
  // the sections for one kind of fastener, such as bolts: a format in these replaces the common one.
  void Read(const Profile& profile, std::span<const FormatSection> ownSections);
  ConnectorFormats In(UNIT_SYSTEM system) const;

  // Returns a length as text. Lengths in reports have their unit; those in panels and drawings don't.
  std::string Length(float mm, JointQuantity quantity, FormatUse use = FormatUse::Report) const;
  std::string BareLength(float mm, JointQuantity quantity, FormatUse use) const;
  std::string Force(float kN) const;  // returns the force as text with its unit
  std::string BareForce(float kN) const;
  std::string GetLengthUnit() const;
  std::string GetForceUnit() const;
  std::optional<float> ParseLength(std::string_view text) const;  // returns the length in mm

  // Rounds up to a length that can be displayed, so that the displayed size suffices.
  float RoundUp(float mm, JointQuantity quantity) const;

  // Returns half the smallest step that is shown, in mm or kN. Only for values that the user types: designs use
  // ModuleSettings::GetTolerance, which doesn't depend on the display units.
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
  float GetStep(const Style& style) const;  // the smallest displayed difference, mm
  std::string WriteLength(float mm, JointQuantity quantity, FormatUse use, bool label) const;

  std::array<std::array<Entry, 7>, 3> entries_;  // formats in the profile, by FormatUse and JointQuantity
};
