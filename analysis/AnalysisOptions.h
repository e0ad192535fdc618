#pragma once
// Settings of an analysis, other than the member and its loads.
#include <array>

#include "common/loads/LoadCodes.h"
#include "common/settings/AnalysisSettings.h"

enum class OXRDesignCode : int { CSA = 0, TQR = 1 };  // the standard of Canada or of the US

enum class ImportanceCategory : int { Low = 0, Normal = 1, High = 2, PostDisaster = 3, NormalPart9Snow = 4 };
enum class SustainedLiveSource : int { StorageAndEquipment = 0, LiquidsInTanks = 1 };

struct AnalysisSettings {
  AnalysisSettings() = default;
  explicit AnalysisSettings(const WAnalysisSettings& settings);

  BuildingCode designCode = BuildingCode::ASCE;  // US: the code for the load combinations
  bool designForConcentratedLoad = false;        // true: a moving live load of 2000 lb acts
  bool concentratedLiveStorage = false;          // the moving load counts as storage
  bool lrfdUsePt5Live = false;                   // 0.5 L instead of L in combinations led by a roof or wind load
  // US: the user's factors for allowable stress design, on dead loads and on all other loads.
  float deadLoadFactor = 1, otherThanDeadLoadFactor = 1;
  // Duration factors by load type. Wind and earthquakes share one; the place of roof live loads
  // holds the factor for construction loads.
  std::array<float, 9> durationFactors{0.9f, 1.0f, 1.15f, 1.6f, 1.25f, 1, 1, 1, 2.0f};
  float GetDuration(WMemberLoadType type) const { return durationFactors[static_cast<size_t>(type)]; }
  float GetConstructionDuration() const { return GetDuration(WMemberLoadType::RoofLive); }

  // US: limits the factor for impact to 1.6 for treated or incised wood, and to 1.0 for LRFD.
  void LimitLoadDurationForTreatedWood(bool treated, bool incised, bool lrfd);

  bool operator==(const AnalysisSettings&) const = default;
};

struct AnalysisCustomerOptions {
  OXRDesignCode standard = OXRDesignCode::TQR;
  int o86Edition = 2024;
  int nbcEdition = 2020;
  int asceEdition = 2022;
  bool fireCombinations = false;
  bool reducedFireLoads = false;  // Canada: fire combinations with 0.5 L and 0.25 S instead of the full loads

  bool ignoreAllFactors = false;
  bool useServiceFactorsForStrength = false;

  // Options that depend on the edition of the program.
  bool edgesOfRoundHoles = false;          // gives results at both edges of a round hole instead of only at its centre
  bool diagonalEdgesOfRoundHoles = false;  // also gives results at 45 degrees on the edge of a round hole
  bool partialLoadingAtHoles = false;      // adds combinations with spans that are loaded only up to a hole
  bool shearShareOfConcentratedLoad = false;  // increases the shear from the moving live load by 3/17
  float concentratedLoadDuration = 1;

  bool AnalyzeForCSA() const { return standard == OXRDesignCode::CSA; }
  bool UseASCEEditionOrNewer(int year) const { return asceEdition >= year; }
  bool operator==(const AnalysisCustomerOptions&) const = default;
};
