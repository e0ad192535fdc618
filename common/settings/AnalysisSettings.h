#pragma once
#include <array>
#include <string>

class CArchive;
class Profile;

// The building codes for the US. The chosen one determines the load combinations of a member.
enum class BuildingCode : int { IBC = 0, SBC = 1, UBC = 2, BOCA = 3, ASCE = 5 };

// Settings for the analysis of a member.
struct WAnalysisSettings {
  static constexpr int Schema = 3;
  WAnalysisSettings();  // sets the defaults of the program's country and edition

  int DesignForConcentratedLoad = 0;
  bool HasConcentratedLoads = false;
  std::array<float, 2> LoadFactors{1.0f, 1.0f};  // for dead loads, and for all other loads
  // Factors for the duration of load, by load type: 0 dead, 1 live, 2 snow, 3 wind and earthquake, 4 roof live, 8
  // impact. US users can change these six. The factors of Canada are fixed.
  std::array<float, 9> DurationFactors{};
  BuildingCode DesignCode = BuildingCode::ASCE;
  bool ManualSelfWeight = false;
  bool LRFDUsePt5Live = false;
  bool IBCDeflection = false;
  bool LineLoadsDesignSpanOnly = false;
  bool LiveLoadsAreConstruction = false;
  bool RoofLiveLoadsAreConstruction = false;
  bool UseAutoEccentricity = false;
  bool TwoSpanAreaSupport = false;  // kept for older files and profiles; no rule uses it
  bool ContinuousAreaLoad = false;
  float TwoSpanAreaSupportRatio = 1;
  int ImportanceFactor = 1;
  int PermanentLiveType = 0;

  int ReservedAnalysisValue = 0;  // kept for documents; nothing reads it

  bool operator==(const WAnalysisSettings&) const = default;
  void ApplyCanadianDurations();  // sets DurationFactors in Canada; does nothing in the US

  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
