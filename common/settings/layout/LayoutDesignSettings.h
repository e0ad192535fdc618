#pragma once
// Settings for generating wind and seismic loads, distributing them to the shear walls, and designing these. Lengths in
// stored units. "fixed": no page, file or profile changes the value.
#include <array>

#include "common/loads/LoadCodes.h"

class CArchive;
class Profile;

// Building codes. SBC, UBC and BOCA are the Standard, the Uniform and the BOCA National Building Code, which preceded
// the present US code. No form offers SBC.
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
  LayoutDesignSettings();  // sets the defaults of the program and its country

  // Codes, their editions and their methods.
  LateralCode designCode = LateralCode::US;
  int o86Edition = -1, nbcEdition = -1;  // years, -1 in the US
  LoadStandard seismicStandard = LoadStandard::Asce7;
  WWindMethod windMethod = WWindMethod::AsceGeneral;
  bool logLogSpectrum = false;  // interpolates S(T) on logarithmic scales; from NBC 2020
  WindHeight heightForWind = WindHeight::MeanRoof;
  // True: the limits of low-rise wind methods apply to the height-to-width ratio
  // of the whole building, not of each block.
  bool wholeBuildingRatio = true;

  // Factors on loads and strengths.
  float windLoadFactor = 0.6f;  // US: 0.6 for allowable stress design, 1 for wind loads of the older codes; Canada: 1.4
  float seismicLoadFactor = 0.7f;
  ByForce deadLoadFactor{0.6f, 0.6f};
  ByForce capacityFactor;  // on the shear strength of walls, entered by the user
  // Fixed, and all 1 in Canada. Wind forces are divided by windToSeismic to compare them with seismic forces. The other
  // two values are US factors on the strength of sheathing and of its nails under wind pressure.
  float windToSeismic = 1.4f, pressureFactor = 1.6f, loadDuration = 1.6f;

  // Shear lines, and how forces are distributed among them and their walls.
  float lineTolerance = 0;  // walls this close to each other form a line
  // Walls on different levels form a line if they are at most this factor x floor depth apart.
  float levelOffsetFactor = 1;
  ForceSharing distribution = ForceSharing::ByStiffness;
  bool distributeInLine = true;  // forces are distributed by stiffness among the walls of a line, too
  int maxRedistributions = 100;
  bool worstDiaphragm = true;    // each wall gets one construction, sufficient for flexible and rigid diaphragms
  bool torsionByProgram = true;  // no rule uses this value
  float accidentalEccentricity = 0.05f;  // fixed: ratio to the building's plan dimension
  bool sameMaterials = false;            // all walls of a line have the same materials

  // What counts as a shear wall.
  bool woodOnlySeismic = false;    // gypsum, fibreboard and lumber don't count against earthquakes
  bool woodOnlyWind = false;       // fixed: gypsum, fibreboard and lumber count against wind
  bool woodOnlyForGreen = false;   // woodOnlySeismic was set because of green lumber
  bool allowNarrow = true;         // US: wood panels count up to height / length = 3.5, with less strength above 2
  bool ignoreBesideNarrow = true;  // US: next to narrow wood panels, other materials don't count; needs allowNarrow
  bool ignoreWithoutWood = false;  // US: walls without wood panels don't count; on unless distribution is by stiffness
  bool anyAspect = false;          // fixed: walls that are too slender don't count
  // Fixed: if no construction is strong enough, the program adds hold-downs that the user hasn't chosen.
  AnchorageRule anchorageRule = AnchorageRule::OverrideHolddown;
  bool douglasFirPlywood = false;  // Canada, from O86-19: all wood panels have the density of Douglas fir plywood

  // Deflection, drift and moisture.
  bool calculateDeflection = true;
  bool fourTerm = false;       // computes deflections with the equation of four terms, not three
  bool checkWindDrift = true;  // US: checks the storey drift under wind
  int windDriftLimit = 500;    // the greatest drift under wind is the storey height divided by this
  enum MoistureTime : int { InService = 0, AtFabrication = 1 };
  std::array<float, 2> moisture{0.10f, 0.19f};  // of the lumber, as a fraction, by MoistureTime
  int temperatureRange = 0;                     // US: 0 up to 100 F, 1 up to 125 F, 2 up to 150 F

  // Straps of force-transfer walls.
  bool fullLengthStraps = true;  // one strap over all openings
  // The forces that drag struts and hold-downs are designed for. Only NBC 2010 offers a choice.
  ForceBasis dragStrutBasis = ForceBasis::Required, holddownBasis = ForceBasis::Required;

  // Settings for the load generation in Pavrel, the program for loads.
  int windCase = 1;  // ASCE 7 27.3.5: 0 full loads, 1 partial loads with torsion
  // By wind direction. True: the gust factor is computed with the width of the whole building, not of each block.
  std::array<bool, 2> wholeBuilding{true, true};
  bool pDelta = false, dynamicWind = false;

  // Kept for files; no rule uses these values.
  int storedWallOption = 2;
  float storedWindEccentricity = 0.15f, storedWindShare = 0.75f;

  bool operator==(const LayoutDesignSettings&) const = default;

  bool IsO86AtLeast(int year) const { return o86Edition >= year; }
  bool IsNbcAtLeast(int year) const { return nbcEdition >= year; }
  // True for the low-rise methods, whose pressures are those of the building's envelope.
  bool IsEnvelope() const { return windMethod == WWindMethod::LowRise || windMethod == WWindMethod::AsceLowRise; }
  // True if the wind method has both full loads and partial loads with torsion.
  bool HasWindCases() const {
    return windMethod == WWindMethod::AsceGeneral || (windMethod == WWindMethod::General && IsNbcAtLeast(2020));
  }
  // True for the wind methods of the codes before ASCE 7-16: the normal force method, the velocity pressure method.
  bool HasOlderWind() const { return designCode != LateralCode::NBC && windMethod < WWindMethod::AsceGeneral; }
  bool HasAsceEarthquakes() const { return designCode != LateralCode::NBC && designCode != LateralCode::UBC; }
  bool DistributesByStiffness() const { return distribution == ForceSharing::ByStiffness && distributeInLine; }

  float GetDryLimit(MoistureTime time) const;  // the greatest moisture content that counts as dry
  bool IsDry(MoistureTime time) const { return moisture[time] <= GetDryLimit(time); }
  // Returns the moisture content that is assumed if only dry or wet is given.
  float GetUsualMoisture(MoistureTime time, bool dry) const;
  bool OffersWindMethod(WWindMethod method) const;
  void SetCode(LateralCode code);  // also sets the factors and methods of the code

  // If two settings contradict each other, changes one of them to a value that is possible.
  void MakeConsistent();

  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
