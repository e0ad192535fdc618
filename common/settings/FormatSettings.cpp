#include "common/settings/FormatSettings.h"

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"

namespace {

constexpr const char* section = "Format";
constexpr ProfileChoice unitSystems[] = {{"Imperial", Imperial}, {"English", Imperial}, {"Metric", Metric}};
constexpr ProfileChoice lengthUnits[] = {{"Inches", Scale::Inch}, {"Feet", Scale::Foot}};
constexpr ProfileChoice forceUnits[] = {{"Pounds", Scale::Pound}, {"Kips", Scale::Kip}};
constexpr ProfileChoice formats[] = {{"Fraction", 1}, {"Decimal", 0}};

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  key({section, "Unit System", "Definition", "Units"}, self.UnitSystem, unitSystems);
  key({section, "Length Units"}, self.LengthUnits, lengthUnits);
  key({section, "Force Units", "Definition", "ForceUnits"}, self.ForceUnits, forceUnits);
  key({section, "Section Format", "Definition", "MemberFormat"}, self.SectionFormat, formats);
  key({section, "Distance Format", "Definition", "Format"}, self.DistanceFormat, formats);
  key({"Preferences", "PrintToFit", "Defaults"}, self.PrintToFit);
  key(ProfileKey{section, "Printer Results Font", "Font", "ResultsPrint"}.Within(4, 72), self.FontSizes[0][0]);
  key(ProfileKey{section, "Screen Results Font", "Font", "ResultsScreen"}.Within(4, 72), self.FontSizes[0][1]);
  key(ProfileKey{section, "Printer Diagram Font", "Font", "DiagramPrint"}.Within(4, 72), self.FontSizes[1][0]);
  key(ProfileKey{section, "Screen Diagram Font", "Font", "DiagramScreen"}.Within(4, 72), self.FontSizes[1][1]);
  key({section, "Use Sixteenths"}, self.UseSixteenths);
  key({section, "Fractions", "Definition"}, self.Fractions);
}

}  // namespace

WFormatSettings::WFormatSettings()
    : UnitSystem(IsUSA() ? Imperial : Metric), PrintToFit(GetEdition().printToFit), Fractions(UnitSystem == Imperial) {
  LengthUnits = Fractions ? Scale::Inch : Scale::Foot;
}

void WFormatSettings::Apply() const {
  DisplayUnitSystem = UnitSystem;
  auto& imperial = UnitFormatTable[Imperial];
  const auto cell = [&](Quantity kind) -> UnitFormatCell& { return imperial[static_cast<int>(kind)]; };
  Formats.ImperialLengthStyle = LengthUnits;
  cell(Quantity::Force).scales.first = ForceUnits;
  cell(Quantity::Force).decimals = ForceUnits == Scale::Kip ? 3 : 0;
  cell(Quantity::ShortLength).fractionFormat = SectionFormat;
  // Only inches are written as fractions. A profile may ask for halves of feet,
  // but such lengths would be up to 3 in wrong.
  cell(Quantity::Length).fractionFormat = LengthUnits == Scale::Inch ? DistanceFormat : FRACTION_FORMAT::Decimal;
  cell(Quantity::Length).fractionDenominator = 2;
  SetUnitFormats(true);
}

NumberFormats WFormatSettings::GetFormats(Quantity length) const {
  const SetRevert unchanged(Formats, Formats);
  SetUnitFormats(length == Quantity::Length);
  const bool feetAndInches = length == Quantity::Length && LengthUnits == Scale::Inch;
  if (feetAndInches && !IsMetric()) Formats.LengthPrecision = 1;
  Formats.ImperialLengthStyle = length == Quantity::Length ? LengthUnits : 1;
  return Formats;
}

void WFormatSettings::Serialize(CArchive& archive) {
  int16_t system = static_cast<int16_t>(UnitSystem);
  archive& system;
  UnitSystem = system == Imperial ? Imperial : Metric;
  if (SettingsSchema(archive, "WLSavedFormatSettings", Schema) > 0) archive& UseSixteenths;
}

void WFormatSettings::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, ProfileWriter(profile));
}

void WFormatSettings::LoadFromProfile(const Profile& profile) {
  *this = WFormatSettings();
  ProfileKeys(*this, ProfileReader(profile));
}
