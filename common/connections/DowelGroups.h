#pragma once
// Groups of nails, screws and bolts between wood members, and the tables that their design needs.
// Lengths and forces are in stored units.
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Profile;

// Staggered patterns have one more fastener between every four.
int FastenerCount(int rows, int perRow, bool staggered);

struct WoodToWoodFastening {
  int count = 1;
  float diameter = 0, length = 0;
  float mainThickness = 0, sideThickness = 0;
  float mainGravity = 0, sideGravity = 0;
  bool deductTip = false;  // the last diameter of the length does not bear
};
float MainPenetration(const WoodToWoodFastening& fastening);

// Reference value of the group, with the angle factor of a load across the grain. Fyb in psi.
float TQRLateralValue(const WoodToWoodFastening& fastening, float bendingYield, bool doubleShear);
// One bolt in single shear across the grain of two members of one wood. Inches, pounds.
float TQRLateralValuePerpendicular(float diameter, float sideBearing, float mainBearing, float gravity,
                                   float degreesToGrain = 90);

struct CSANailOptions {
  float factor = 1;
  float steelYield = 0;  // MPa; 0: that of a nail of the diameter
  bool panelSideMember = false;
};
float CSADowelLateralResistance(const WoodToWoodFastening& fastening, const CSANailOptions& options);
// Factored, across the grain of members of one thickness. Millimetres, newtons.
float CSABoltLateralResistance(float gravity, float diameter, float thickness, float modification, int shearPlanes,
                               int count);

// Service condition factor KSF of O86.
enum class CSAFastenerType : int { Bolt, SplitRing, ShearPlate, LagScrew, Nail, Rivet };
enum class CSAMoisture : int { Dry, WetService, GreenFabrication, WetAndGreen };
// `restrainsShrinkage`: the fasteners are spread across the grain on one plate.
float FactorByFastenerCase(CSAFastenerType type, CSAMoisture moisture, bool restrainsShrinkage);
float WidthFactor(int type, float millimetres);

// Wet service factor CM of a dowel under lateral load, by the US moisture code 100, 102, 104 or 105; else 0.
float ServiceConditionFactor(int moistureCode, float inchDiameter, int rows, int perRow, bool rowsAlongGrain);
// Temperature factor Ct of a connection in class 0, 1 or 2; else 0.
float FactorByType(int temperatureClass, bool wet);
// Bending yield strength of a nail, psi, by kind 1 to 4 and place in its list of sizes; 0 where there is no such nail.
float TabulatedValue(int nailKind, int position);

// Relative density for connections in Canada; 0 where the material has no such species group.
float GetSpecificGravity(int materialType, int speciesGroup, int gravityClass = -1);
// Machine-graded Spruce-Pine-Fir is the denser the stiffer it is (E in MPa); -1 for all other wood.
int GetMSRGravityClass(int speciesGroup, int materialType, float E);

// The names of the species of each group, as a profile lists them.
class SpeciesLists {
 public:
  explicit SpeciesLists(const Profile& profile);
  int GetSpeciesGroup(std::string_view species) const;  // -1: in none

 private:
  std::vector<std::vector<std::string>> groups_;
};

// "(unknown)", then 1/4 in to 1 in by eighths.
std::span<const char* const> GetBoltDiameterNames(bool bothUnits, bool imperial);
