#pragma once
// One wood member of a joint as the design sees it, with the factors that follow from its service conditions.
#include <algorithm>
#include <optional>
#include <string>

#include "common/materials/MaterialCodes.h"
#include "connection/module/host/ModuleTexts.h"

class CMaterial;
class JointReport;
struct ModuleSettings;

enum class MemberProperty { Tension, Shear, Compression };
enum class SideMemberSteel { A36, A653 };

struct IMember {
  std::string name;  // like "Girder" or "Purlin"
  bool isColumn = false;

  MaterialType materialType = MaterialType::Sawn;
  std::string materialName, speciesName, gradeName;
  // US: 0 to 3 by specific gravity, for shear plates. Canada: 0 D.Fir-L, 1 Hem-Fir, 2 S-P-F, 3 Northern.
  int speciesGroup = -1;
  float breadth = 0, depth = 0;  // size of all plies together
  int plies = 1;
  bool isBuiltUp = false;
  bool isDatabaseSection = false;
  bool hasOwnValues = false;  // true: the design values are from the user's own database
  std::string nominalBreadth, nominalDepth;

  int serviceCode = 100;     // a ServiceCode: moisture in service and at fabrication
  int temperatureClass = 0;  // US: 0 to 2, the higher the warmer
  // Factor for wood treated with chemicals: Cft in the US, and KT in Canada, which also
  // includes incised lumber. Empty: not treated.
  std::optional<float> treatmentFactor;
  bool isIncised = false;  // true: the wood is incised; only in Canada

  // The girder has the purlin's gravity load as its `perpendicularLoad`, and no `parallelLoad`: each fastener group
  // splits that load by the slope. The purlin's `parallelLoad` is the pull-out load.
  float perpendicularLoad = 0, parallelLoad = 0;
  // Durations of `perpendicularLoad` and `parallelLoad`, as values of ConnectionDuration.
  int perpendicularDuration = 101, parallelDuration = 101;
  // Duration of the load on the member's fasteners. This is the gravity load for the
  // girder, and the pull-out load for the purlin.
  int duration = 101;

  float Fcp = 0, Fv = 0, Ft = 0, E = 0;
  float sideFcp = 0;          // strength Fcp on the side faces, where glulam and composite lumber have less
  bool lacksSideFcp = false;  // true: the database has no such strength for this layered wood, so `sideFcp` is Fcp
  float G = 0;
  bool isHardwood = false;      // US: true if the species belongs to a group of hardwoods
  bool isSouthernPine = false;  // US
  // Size factors: `shearMultiplier` on the shear strength Fv, in Canada called Kz, and
  // `sizeFactor` on the tension strength Ft.
  float shearMultiplier = 1, sizeFactor = 1;

  // Reads the material from its database, and sets size, service conditions and design values.
  JointRefusal LoadMaterial(const CMaterial& material, const ModuleSettings& settings);
  void WriteDescription(JointReport& report, int count = 1) const;
  // Describes a steel side member. `gauge`: the gauge of a steel sheet, or 0 for a
  // sheet that has none. Empty for a steel plate.
  void WriteSteelDescription(JointReport& report, int count, std::optional<int> gauge, SideMemberSteel steel) const;

  float GetPlyBreadth() const { return breadth / static_cast<float>(plies); }
  bool IsGlulam() const { return materialType == MaterialType::Glulam; }
  bool IsTimber() const;
  bool IsLumber() const;  // true for sawn wood that isn't timber
  bool IsWetService() const;
  // Returns the factor for the design values. The user may enter a factor greater than 1, but it counts
  // as 1, since no treatment strengthens wood.
  float GetTreatmentFactor() const { return std::min(treatmentFactor.value_or(1), 1.0f); }

  // US: factors on the design values of this member.
  float GetTemperatureFactor(MemberProperty property) const;  // factor Ct; that of fasteners is the one for Compression
  float GetPropertyWetServiceFactor(MemberProperty property) const;         // wet service factor CM
  float GetShearReductionFactor() const { return IsGlulam() ? 0.72f : 1; }  // Cvr of glulam, TQR 5.3.10

  // Strengths of the wood in MPa, for the resistance of timber rivets by O86-09 10.7.2. Species group 2 is S-P-F, and
  // group 6 has the same strengths here.
  float GetPerpStrength() const { return 0.83f; }
  float GetTensileStrength() const { return speciesGroup == 2 || speciesGroup == 6 ? 17.0f : 20.4f; }
  float GetShearStrength() const { return 2.0f; }
};

// Returns the load duration factor for a code of ConnectionDuration: CD for the US codes from 100
// on, and KD for the Canadian codes 0 to 2.
float GetLoadDurationFactorByCode(int code);
