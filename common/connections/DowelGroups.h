#pragma once
// Computes the strength of groups of nails, screws and bolts between wood members, with the tables that this
// needs. Lengths and forces are in stored units.
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Profile;

// Returns the number of fasteners. A staggered pattern has an additional fastener in the middle of each group of four.
int FastenerCount(int rows, int perRow, bool staggered);

struct WoodToWoodFastening {
  int count = 1;
  float diameter = 0, length = 0;
  float mainThickness = 0, sideThickness = 0;
  float mainGravity = 0, sideGravity = 0;
  bool deductTip = false;  // the tip, as long as the diameter, doesn't bear
};
float MainPenetration(const WoodToWoodFastening& fastening);

// Returns the reference value of the group, with the angle factor for a load perpendicular
// to the grain. `bendingYield`: Fyb in psi.
float TQRLateralValue(const WoodToWoodFastening& fastening, float bendingYield, bool doubleShear);
// Returns the lateral value of one bolt in single shear. The load is perpendicular to the grain of both members, which
// are of equal wood. In inches and pounds.
float TQRLateralValuePerpendicular(float diameter, float sideBearing, float mainBearing, float gravity,
                                   float degreesToGrain = 90);

struct CSANailOptions {
  float factor = 1;
  float steelYield = 0;  // MPa; 0: the value for a nail of this diameter
  bool panelSideMember = false;
};
float CSADowelLateralResistance(const WoodToWoodFastening& fastening, const CSANailOptions& options);
// Returns the factored resistance perpendicular to the grain of members of equal thickness. In millimetres and newtons.
float CSABoltLateralResistance(float gravity, float diameter, float thickness, float modification, int shearPlanes,
                               int count);

// The types of fasteners in O86. With the moisture condition, the type determines the service condition factor KSF.
enum class CSAFastenerType : int { Bolt, SplitRing, ShearPlate, LagScrew, Nail, Rivet };
enum class CSAMoisture : int { Dry, WetService, GreenFabrication, WetAndGreen };
// Returns KSF. `restrainsShrinkage`: true if fasteners on one plate are spread perpendicular to the grain, so that
// the plate prevents the wood from shrinking.
float FactorByFastenerCase(CSAFastenerType type, CSAMoisture moisture, bool restrainsShrinkage);
float WidthFactor(int type, float millimetres);

// Returns the wet service factor CM of dowels under lateral load. `moistureCode`: the US code 100,
// 102, 104 or 105; 0 is returned for others.
float ServiceConditionFactor(int moistureCode, float inchDiameter, int rows, int perRow, bool rowsAlongGrain);
// Returns the temperature factor Ct of a connection. `temperatureClass`: 0, 1 or 2; 0 is returned for others.
float FactorByType(int temperatureClass, bool wet);
// Returns the bending yield strength of a nail in psi. `nailKind`: 1 to 4; `position`: in the list of sizes of this
// kind. Returns 0 if there is no such nail.
float TabulatedValue(int nailKind, int position);

// Returns the relative density for connections in Canada, or 0 if the material lacks this species group.
float GetSpecificGravity(int materialType, int speciesGroup, int gravityClass = -1);
// Returns the density class of machine-graded Spruce-Pine-Fir, which is denser if it is
// stiffer. `E`: in MPa. Returns -1 for other wood.
int GetMSRGravityClass(int speciesGroup, int materialType, float E);
// Finds the species group to which a species belongs. The profile has a list of names for each group.
class SpeciesLists {
 public:
  explicit SpeciesLists(const Profile& profile);
  int GetSpeciesGroup(std::string_view species) const;  // -1: in no group

 private:
  std::vector<std::vector<std::string>> groups_;
};

// Returns the entries of a list of bolt diameters: "(unknown)", then the sizes from 1/4 in to 1 in by eighths.
std::span<const char* const> GetBoltDiameterNames(bool bothUnits, bool imperial);
