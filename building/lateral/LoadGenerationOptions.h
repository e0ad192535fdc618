#pragma once
// Which loads the user wants to generate, and which were generated.
#include <array>

#include "common/loads/LoadCodes.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "platform/core/Object.h"

class CArchive;
class WLoad;
enum class WindSurface : int { Walls = 0, Roofs = 1, GableEnds = 2 };
// Gravity loads that can be generated. All except live loads are dead loads of the building.
enum class GravityKind : int {
  Floor = 0,
  ExteriorWall = 1,
  InteriorWall = 2,
  Ceiling = 3,
  Roof = 4,
  Snow = 5,
  Live = 6
};

// Options of load generation that are stored twice: as the user has chosen them for the next time
// (WLoadGenerationPreferences), and as they were when the present loads were generated (WLoadGenerationHistory).
class WLoadGenerationOptions {
 public:
  explicit WLoadGenerationOptions(const BuildingDefaults::Gravity& defaults = {});

  std::array<bool, 3> surfaces{true, true, true};    // by WindSurface: true if it gets wind loads
  WDistribution distribution = WDistribution::Line;  // kind of wind and seismic loads: Line or Area
  // By GravityKind: true if these loads are generated.
  std::array<bool, 7> gravityKinds{true, true, true, false, true, false, false};
  // Weight of each GravityKind, as force per area.
  std::array<float, 7> gravityIntensities{};
  int joistFilter = -2;      // direction of seismic loads: 0 or 1 only this one, -2 both
  float wallWindLength = 0;  // only for ProgramId::Pavrel: the wind area of cladding loads

  bool IsSurfaceSelected(WindSurface surface) const { return surfaces[static_cast<size_t>(surface)]; }
  bool IsGravityKindSelected(GravityKind kind) const { return gravityKinds[static_cast<size_t>(kind)]; }
  float GetGravityIntensity(GravityKind kind) const { return gravityIntensities[static_cast<size_t>(kind)]; }
  bool AnySurface() const { return surfaces[0] || surfaces[1] || surfaces[2]; }
  bool AnyGravityKind() const;  // true if any dead load is selected

  bool operator==(const WLoadGenerationOptions& other) const;

 protected:
  void SerializeOptions(CArchive& archive);
};

inline constexpr int AnyDirection = -2;

// What the user has chosen to generate.
class WLoadGenerationPreferences : public WLoadGenerationOptions {
 public:
  explicit WLoadGenerationPreferences(const BuildingDefaults::Gravity& defaults = {}, bool all = true);

  std::array<int, 2> levels{1, 1};  // first and last level, in either order
  int directionSelector = 0;        // 0: wind on every face; 1 to 4: only on face 0 to 3
  int axisSelector = 0;             // 0 both axes, 1 east-west, 2 north-south
  std::array<bool, 7> kinds{};      // by WLoadType: true if the user selected these loads
  bool simpleRoofLoads = true;      // gravity loads of the roof are spread over its plan, as on a floor
  bool keepGravityLoads = false;    // seismic loads follow from the existing gravity loads
  bool wallSelfWeightOnWalls = true;
  bool wallLineDeadLoads = true;
  bool excludesCoveredRoofs = false;  // no wind on parts of a roof that lie inside another block
  bool hipEndsModelled = false;  // hip ends have wind zones of their own; false: the same zones as other roof slopes
  bool worstSlopes = false;      // opposite roof panels with different slopes get the worse wind; not stored

  int GetFirstLevel() const { return std::min(levels[0], levels[1]); }
  int GetLastLevel() const { return std::max(levels[0], levels[1]); }
  bool IsKindSelected(WLoadType kind) const;
  void SelectKind(WLoadType kind, bool on);
  // True if the user has selected loads of this kind, level, face and wind side. `face`: 0 to 3 or AnyDirection.
  bool IsSelected(WLoadType kind, int level, int face, WWindSide side) const;
  bool AnySelected() const;
  void SetAll(bool on);
  // True if these preferences include the load, so that generating or deleting replaces it.
  // `surface`: of a wind load; null for other loads.
  bool SelectsLoad(const WLoad& load, const WindSurface* surface = nullptr) const;

  bool operator==(const WLoadGenerationPreferences& other) const;
  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// The kinds, levels, faces and sides for which loads are generated, or were generated before.
class WLoadGenerationHistory : public WLoadGenerationOptions {
 public:
  WLoadGenerationHistory();
  explicit WLoadGenerationHistory(const WLoadGenerationPreferences& preferences);

  bool IsKindSelected(WLoadType kind) const;
  bool IsSelected(WLoadType kind, int level, int face, WWindSide side) const;
  void SelectKind(WLoadType kind, bool on);
  bool AnySelected() const;
  void SetAll(bool on);
  void Add(const WLoadGenerationHistory& other);  // adds what a later run generated

  bool operator==(const WLoadGenerationHistory& other) const;
  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);

 private:
  static constexpr int Kinds = 7, Levels = 9, Faces = 4, Sides = 2;
  bool& At(int kind, int slot, int face, int side) {
    return marks_[((kind * Levels + slot) * Faces + face) * Sides + side];
  }
  bool At(int kind, int slot, int face, int side) const {
    return marks_[((kind * Levels + slot) * Faces + face) * Sides + side];
  }
  std::array<bool, Kinds * Levels * Faces * Sides> marks_{};  // a mark for each load kind, level, face and side
};
