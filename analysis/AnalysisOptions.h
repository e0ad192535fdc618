#pragma once
// What the caller chooses for an analysis beside the member and its loads.
#include <array>

#include "common/loads/LoadCodes.h"
#include "common/settings/AnalysisSettings.h"

enum class OXRDesignCode : int { CSA = 0, TQR = 1 };  // the standard: Canada, US

enum class ImportanceCategory : int { Low = 0, Normal = 1, High = 2, PostDisaster = 3, NormalPart9Snow = 4 };
enum class SustainedLiveSource : int { StorageAndEquipment = 0, LiquidsInTanks = 1 };

struct AnalysisSettings {
  AnalysisSettings() = default;
  explicit AnalysisSettings(const WAnalysisSettings& settings);

  BuildingCode designCode = BuildingCode::ASCE;           // US
  bool designForConcentratedLoad = false;                 // the moving 2000 lb live load
  bool concentratedLiveStorage = false;                   // that load is storage
  bool lrfdUsePt5Live = false;                            // 0.5 L beside a leading roof or wind load
  float deadLoadFactor = 1, otherThanDeadLoadFactor = 1;  // US, allowable stress design
  // By load type. Wind's is also that of earthquakes; in the place of roof live loads stands that of construction.
  std::array<float, 9> durationFactors{0.9f, 1.0f, 1.15f, 1.6f, 1.25f, 1, 1, 1, 2.0f};
  float GetDuration(WMemberLoadType type) const { return durationFactors[static_cast<size_t>(type)]; }
  float GetConstructionDuration() const { return GetDuration(WMemberLoadType::RoofLive); }

  // US: impact lasts no longer than 1.6 on treated or incised wood, 1.0 under LRFD.
  void LimitLoadDurationForTreatedWood(bool treated, bool incised, bool lrfd);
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

  // Chosen by the edition.
  bool edgesOfRoundHoles = false;             // results at both edges of a round hole, not at its centre only
  bool diagonalEdgesOfRoundHoles = false;     // and at 45 degrees
  bool partialLoadingAtHoles = false;         // spans loaded up to each hole only
  bool shearShareOfConcentratedLoad = false;  // 3/17 more shear from the moving live load
  float concentratedLoadDuration = 1;

  bool AnalyzeForCSA() const { return standard == OXRDesignCode::CSA; }
  bool UseASCEEditionOrNewer(int year) const { return asceEdition >= year; }
};
