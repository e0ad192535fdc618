#pragma once
// Settings for generating wind and seismic loads, distributing them to the shear walls, and designing these. Lengths in
// stored units. "fixed": no page, file or profile changes the value.
#include <array>

#include "common/loads/LoadCodes.h"

class CArchive;
class Profile;

// SBC, UBC and BOCA: the Standard, the Uniform and the BOCA National Building Code, which
// preceded the US code. No form offers the first.
enum class LateralCode : int { US = 0, SBC = 1, UBC = 2, BOCA = 3, NBC = 4 };
enum class LoadStandard : int { Asce7 = 0, UBC = 1, NBC = 2 };
enum class ForceSharing : int { ByCapacity = 0, ByStiffness = 3 };
enum class WindHeight : int { Eave = 0, MeanRoof = 1, Ridge = 2 };
enum class AnchorageRule : int { OverrideHolddown = 0, RestrictMaterials = 1, Both = 2 };
enum class ForceBasis : int { Required = 0, WallCapacity = 1 };

// One number for wind and one for earthquakes.
struct ByForce {
  float wind = 1, seismic = 1;
  float operator[](WForceGroup group) const { return group == WForceGroup::Seismic ? seismic : wind; }
  bool operator==(const ByForce&) const = default;
};

struct LayoutDesignSettings {
  static constexpr int Schema = 32;
  LayoutDesignSettings();  // the defaults of the running region and program

  // The standards.
  LateralCode designCode = LateralCode::US;
  int o86Edition = -1, nbcEdition = -1;  // years, -1 in the US
  LoadStandard seismicStandard = LoadStandard::Asce7;
  WWindMethod windMethod = WWindMethod::AsceGeneral;
  bool logLogSpectrum = false;  // S(T) between the given periods; from NBC 2020
  WindHeight heightForWind = WindHeight::MeanRoof;
  bool wholeBuildingRatio = true;  // height to width of the whole building, not of each block

  // Factors on loads and strengths.
  float windLoadFactor = 0.6f;  // by code: allowable stress design 0.6, 1 for winds of the older codes; 1.4 Canada
  float seismicLoadFactor = 0.7f;
  ByForce deadLoadFactor{0.6f, 0.6f};
  ByForce capacityFactor;                                                  // factors that the user has entered
  float windToSeismic = 1.4f, pressureFactor = 1.6f, loadDuration = 1.6f;  // fixed; 1 in Canada

  // Shear lines, and how forces are distributed among them and their walls.
  float lineTolerance = 0;      // walls this close to each other form a line
  float levelOffsetFactor = 1;  // between levels: times the floor depth
  ForceSharing distribution = ForceSharing::ByStiffness;
  bool distributeInLine = true;  // in a line, too, forces are distributed by stiffness
  int maxRedistributions = 100;
  bool worstDiaphragm = true;    // each wall gets one construction, sufficient for flexible and rigid diaphragms
  bool torsionByProgram = true;  // fixed
  float accidentalEccentricity = 0.05f;  // fixed: of the plan dimension
  bool sameMaterials = false;            // all walls of a line have the same materials

  // What counts as a shear wall.
  bool woodOnlySeismic = false;    // gypsum, fibreboard and lumber don't count against earthquakes
  bool woodOnlyWind = false;       // fixed
  bool woodOnlyForGreen = false;   // woodOnlySeismic was set because of green lumber
  bool allowNarrow = true;         // US: wood panels up to 3.5 high to 1 long, reduced above 2
  bool ignoreBesideNarrow = true;  // US: next to narrow wood panels, other materials don't count; needs allowNarrow
  bool ignoreWithoutWood = false;  // US: walls without wood panels don't count; on unless distribution is by stiffness
  bool anyAspect = false;          // fixed
  AnchorageRule anchorageRule = AnchorageRule::OverrideHolddown;  // fixed
  bool douglasFirPlywood = false;                                 // Canada, from O86-19

  // Deflection, drift and moisture.
  bool calculateDeflection = true;
  bool fourTerm = false;       // the deflection's equation with four terms
  bool checkWindDrift = true;  // US
  int windDriftLimit = 500;    // height divided by this
  enum MoistureTime : int { InService = 0, AtFabrication = 1 };
  std::array<float, 2> moisture{0.10f, 0.19f};  // of the lumber, as a fraction, by MoistureTime
  int temperatureRange = 0;                     // US: up to 100, 125, 150 F

  // Force transfer, and forces under NBC 2010.
  bool fullLengthStraps = true;  // one strap over all openings
  ForceBasis dragStrutBasis = ForceBasis::Required, holddownBasis = ForceBasis::Required;

  // Settings for the load generation in Pavrel.
  int windCase = 1;                               // ASCE 7 27.3.5: 0 full loads, 1 partial loads with torsion
  std::array<bool, 2> wholeBuilding{true, true};  // by direction: the building as one, not each block
  bool pDelta = false, dynamicWind = false;

  // Kept for files.
  int storedWallOption = 2;
  float storedWindEccentricity = 0.15f, storedWindShare = 0.75f;

  bool operator==(const LayoutDesignSettings&) const = default;

  bool IsO86AtLeast(int year) const { return o86Edition >= year; }
  bool IsNbcAtLeast(int year) const { return nbcEdition >= year; }
  // True for the low-rise methods, whose pressures are those of the building's envelope.
  bool IsEnvelope() const { return windMethod == WWindMethod::LowRise || windMethod == WWindMethod::AsceLowRise; }
  // True if there are both full loads and partial loads with torsion.
  bool HasWindCases() const {
    return windMethod == WWindMethod::AsceGeneral || (windMethod == WWindMethod::General && IsNbcAtLeast(2020));
  }
  // True for the wind methods of the codes before ASCE 7-16: the normal force method, the velocity pressure method.
  bool HasOlderWind() const { return designCode != LateralCode::NBC && windMethod < WWindMethod::AsceGeneral; }
  bool HasAsceEarthquakes() const { return designCode != LateralCode::NBC && designCode != LateralCode::UBC; }
  bool DistributesByStiffness() const { return distribution == ForceSharing::ByStiffness && distributeInLine; }

  float GetDryLimit(MoistureTime time) const;  // the greatest moisture content that counts as dry
  bool IsDry(MoistureTime time) const { return moisture[time] <= GetDryLimit(time); }
  float GetUsualMoisture(MoistureTime time, bool dry) const;  // for lumber without other information
  bool OffersWindMethod(WWindMethod method) const;
  void SetCode(LateralCode code);  // also sets the factors and methods of the code

  // Changes settings that others rule out to the value that is still possible.
  void MakeConsistent();

  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
