#include "building/site/WWindData.h"

#include <algorithm>

#include "building/site/SiteFields.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/UnitConversion.h"

namespace {

const CRuntimeClass& classRecord = RegisterClass({"WWindData", 14, nullptr, nullptr});

float MilesPerHour(float speed) {
  constexpr float secondsPerHour = 3600;
  return ToInternalLength(speed, Imperial, Scale::Mile) / secondsPerHour;
}

// Converts hundreds of feet, or in Canada hundreds of metres, to the stored unit.
float Hundreds(float length) {
  constexpr float hundred = 100;
  return IsUSA() ? ToInternalLength(length * hundred, Imperial, Scale::Foot)
                 : ToInternalLength(length * hundred, Metric, Scale::Metre);
}

struct StoredWindData : WWindData {
  template <class Self, class Visit>
  static void Fields(Self& w, Visit&& field) {
    int droppedCode = 0;
    float droppedNumber = 0;
    field("Damping", w.damping[0], Since(12) | OnlyPavrel);
    field("Damping", w.damping[1], Since(12) | OnlyPavrel);
    field("Frequency", w.frequency[0], Since(12) | OnlyPavrel);
    field("Frequency", w.frequency[1], Since(12) | OnlyPavrel);
    field("", droppedCode, Until(2) | NotCompared);
    field("Exposure", w.exposure);
    field("ImportanceFactor", w.importanceFactor);
    field("Speed", w.speed);
    field("USOption", w.usOption, IsUSA() ? FieldInfo() : Until(2));
    field("Openings", w.openings, Since(3));

    const FieldInfo topography = IsUSA() ? Since(6) : Since(4);
    field("Topography", w.topography, topography);
    field("HillHeight", w.hillHeight, topography);
    field("HillLength", w.hillLength, topography);
    field("CrestDistance", w.crestDistance, topography);
    field("UpwindOfCrest", w.upwindOfCrest, topography);

    field("", droppedNumber, US(3, 5) | NotCompared);
    field("", droppedNumber, US(3, 5) | NotCompared);
    field("GustFactor", w.gustFactor, US(3));
    field("Flexible", w.flexible, US(3));
    field("Eccentricity", w.eccentricity[0], US(7));
    field("Eccentricity", w.eccentricity[1], US(7));
    field("Directional", w.directional, US(7));
    field("AirDensity", w.airDensity, US(9));
    field("Option3", w.option3, US(9));
    field("GroundElevation", w.groundElevation, US(9));
    field("PressureConstant", w.pressureConstant, US(9));
    field("Option4", w.option4, US(9));
    field("Case2Share", w.case2Share, US(10));
    field("EccentricityRatio", w.eccentricityRatio[0], US(10));
    field("EccentricityRatio", w.eccentricityRatio[1], US(10));
    field("MinimumWallPressure", w.minimumWallPressure, US(10));
    field("MinimumRoofPressure", w.minimumRoofPressure, US(10));
    field("ServiceSpeed", w.serviceSpeed, US(13));
    field("ElevationFactor", w.elevationFactor, US(14));
    field("ElevationOption", w.elevationOption, US(14));

    field("Pressure", w.pressure, Canada(4));
    field("", droppedNumber, Canada(4, 7) | NotCompared);
    field("InternalGustFactor", w.internalGustFactor, Canada(8));
    field("TerrainDistance", w.terrainDistance, Canada(8));
  }
};

}  // namespace

WWindData::WWindData()
    : exposure(IsUSA() ? 2 : 1),
      speed(MilesPerHour(130)),
      serviceSpeed(MilesPerHour(100)),
      hillHeight(Hundreds(1)),
      hillLength(Hundreds(2)),
      crestDistance(Hundreds(0.5f)) {}

bool WWindData::operator==(const WWindData& other) const {
  return EqualFields(StoredWindData(*this), StoredWindData(other), SameEntry());
}

void WWindData::Serialize(CArchive& archive) {
  StoredWindData stored(*this);
  ArchiveSite(archive, stored, SettingsSchema(archive, classRecord));
  *this = stored;
  if (archive.IsStoring()) return;
  // The minimum pressures of the code. Older programs stored 0.6 times these, but loads are now multiplied by 0.6 when
  // they are generated: the factor must not count twice.
  const WWindData byCode;
  minimumWallPressure = std::max(byCode.minimumWallPressure, minimumWallPressure);
  minimumRoofPressure = std::max(byCode.minimumRoofPressure, minimumRoofPressure);
}

float WWindData::GetSpeedRatio() const {
  const float ratio = serviceSpeed / speed;
  constexpr float Absurd = 10;
  return ratio > 0 && ratio < Absurd ? ratio * ratio : 1;  // no sensible ratio, as in damaged files: no reduction
}
