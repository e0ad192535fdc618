#include "common/connections/DowelGroups.h"

#include <algorithm>

#include "common/connections/CMaterial.h"
#include "common/connections/DowelDesign.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Profile.h"

namespace {

enum : int { Glulam = 1, MachineGraded = 2, Composite = 6 };
constexpr int SprucePineFir = 2;

}  // namespace

int FastenerCount(int rows, int perRow, bool staggered) {
  return rows * perRow + (staggered ? (rows - 1) * (perRow - 1) : 0);
}

float MainPenetration(const WoodToWoodFastening& f) {
  return std::min(f.mainThickness, f.length - f.sideThickness - (f.deductTip ? f.diameter : 0));
}

float TQRLateralValue(const WoodToWoodFastening& fastening, float bendingYield, bool doubleShear) {
  const float D = InInches(fastening.diameter);
  const float Z = YieldLimitValue({.diameter = D,
                                   .bendingYield = bendingYield,
                                   .mainStrength = DowelBearingStrength(fastening.mainGravity, D, GrainAngle::Parallel),
                                   .sideStrength = DowelBearingStrength(fastening.sideGravity, D, GrainAngle::Parallel),
                                   .mainBearing = InInches(MainPenetration(fastening)),
                                   .sideBearing = InInches(fastening.sideThickness),
                                   .doubleShear = doubleShear});
  return ToInternalForce(Z * static_cast<float>(fastening.count), Imperial, Scale::Pound);
}

float TQRLateralValuePerpendicular(float diameter, float sideBearing, float mainBearing, float gravity,
                                   float degreesToGrain) {
  const float Fe = DowelBearingPerpendicular(diameter, gravity);
  return YieldLimitValue({diameter, 45000, Fe, Fe, mainBearing, sideBearing, GetKTheta(degreesToGrain)});
}

float CSADowelLateralResistance(const WoodToWoodFastening& fastening, const CSANailOptions& options) {
  CSADowel nail = MakeNail(InMillimetres(fastening.diameter), InMillimetres(fastening.sideThickness),
                           InMillimetres(MainPenetration(fastening)), fastening.sideGravity, fastening.mainGravity);
  if (options.panelSideMember) nail.sideStrength = 104 * fastening.sideGravity * (1 - 0.1f * nail.diameter);
  if (options.steelYield > 0) nail.steelYield = options.steelYield;
  const float newtons = CSAUnitLateralYield(nail) * options.factor * static_cast<float>(fastening.count);
  return ToInternalForce(newtons, Metric, Scale::Newton);
}

float CSABoltLateralResistance(float gravity, float diameter, float thickness, float modification, int shearPlanes,
                               int count) {
  const float f = CSAEmbeddingPerpendicular(gravity, diameter) * modification;
  return 0.8f * CSAUnitLateralYield({diameter, 310, f, f, f, thickness, thickness}) *
         static_cast<float>(shearPlanes * count);
}

float FactorByFastenerCase(CSAFastenerType type, CSAMoisture moisture, bool restrainsShrinkage) {
  constexpr float restrained[] = {1, 0.67f, 0.4f, 0.27f}, unrestrained[] = {1, 0.67f, 1, 0.67f},
                  rivets[] = {1, 0.8f, 0.9f, 0.8f}, others[] = {1, 0.67f, 0.8f, 0.67f};
  const int column = static_cast<int>(moisture);
  if (type == CSAFastenerType::Bolt || type == CSAFastenerType::LagScrew)
    return restrainsShrinkage ? restrained[column] : unrestrained[column];
  return type == CSAFastenerType::Rivet ? rivets[column] : others[column];
}

float WidthFactor(int type, float millimetres) {
  if (millimetres > 88.99999f) return 1;
  return type == 1 || type == 3 ? 0.85f : 0.75f;
}

float ServiceConditionFactor(int moistureCode, float inchDiameter, int rows, int perRow, bool rowsAlongGrain) {
  if (moistureCode == ServiceCode::USDry) return 1;
  if (moistureCode == ServiceCode::USWetService || moistureCode == ServiceCode::USWetBoth) return 0.7f;
  if (moistureCode != ServiceCode::USWetFabrication) return 0;
  if (inchDiameter < 0.24999f) return 0.7f;
  const bool shrinksFreely = rows == 1 && (perRow == 1 || rowsAlongGrain);
  return shrinksFreely ? 1 : 0.4f;
}

float FactorByType(int temperatureClass, bool wet) {
  constexpr float factors[][2] = {{1, 1}, {0.8f, 0.7f}, {0.7f, 0.5f}};
  return temperatureClass >= 0 && temperatureClass <= 2 ? factors[temperatureClass][wet] : 0;
}

float TabulatedValue(int nailKind, int position) {
  constexpr float ksi[][13] = {{0, 100, 100, 100, 100, 100, 100, 100, 90, 90, 90},
                               {0, 100, 100, 100, 0, 100, 100, 90, 90, 80, 80, 0, 70},
                               {0, 100, 100, 100, 0, 90, 90, 90},
                               {0, 0, 0, 100, 0, 100}};
  if (nailKind < 1 || nailKind > 4 || position < 0 || position > 12) return 0;
  return 1000 * ksi[nailKind - 1][position];
}

float GetSpecificGravity(int materialType, int speciesGroup, int gravityClass) {
  constexpr float glulam[] = {0.49f, 0.46f, 0.44f, 0, 0, 0, 0.47f, 0},
                  composite[] = {0, 0, 0, 0, 0.49f, 0.42f, 0, 0.42f}, sawn[] = {0.49f, 0.46f, 0.42f, 0.35f, 0, 0, 0, 0},
                  byClass[] = {0.42f, 0.47f, 0.5f};
  if (speciesGroup < 0 || speciesGroup >= std::ssize(sawn)) return 0;
  if (materialType == MachineGraded && speciesGroup == SprucePineFir)
    return gravityClass >= 0 && gravityClass < std::ssize(byClass) ? byClass[gravityClass] : 0;
  return (materialType == Glulam ? glulam : materialType == Composite ? composite : sawn)[speciesGroup];
}

int GetMSRGravityClass(int speciesGroup, int materialType, float E) {
  if (speciesGroup != SprucePineFir || (materialType != MachineGraded && materialType != Composite)) return -1;
  return E < 11701 ? 0 : E < 13101 ? 1 : 2;
}

SpeciesLists::SpeciesLists(const Profile& profile) {
  constexpr int MostGroups = 7, MostNames = 1000;
  const int groups = std::min(profile.GetInt("Species", "NumSpecies"), MostGroups);
  for (int group = 1; group <= groups; ++group) {
    const std::string section = "Species" + std::to_string(group);
    std::vector<std::string>& names = groups_.emplace_back();
    const int count = std::min(profile.GetInt(section, "NumNames"), MostNames);
    for (int name = 1; name <= count; ++name) names.push_back(profile.Get(section, "Name" + std::to_string(name)));
  }
}

int SpeciesLists::GetSpeciesGroup(std::string_view species) const {
  for (int group = 0; group < std::ssize(groups_); ++group)
    if (std::ranges::count(groups_[group], species) > 0) return group;
  return -1;
}

std::span<const char* const> GetBoltDiameterNames(bool bothUnits, bool imperial) {
  static constexpr const char* names[][8] = {
      {"(unknown)", "1/4\" (6.35 mm)", "3/8\" (9.53 mm)", "1/2\" (12.7 mm)", "5/8\" (15.9 mm)", "3/4\" (19.1 mm)",
       "7/8\" (22.3 mm)", " 1\"  (25.4 mm)"},
      {"(unknown)", "1/4\"", "3/8\"", "1/2\"", "5/8\"", "3/4\"", "7/8\"", " 1\""},
      {"(unknown)", "6.35 mm", "9.525 mm", "12.7 mm", "15.875 mm", "19.05 mm", "22.225 mm", "25.4 mm"}};
  return names[bothUnits ? 0 : imperial ? 1 : 2];
}
