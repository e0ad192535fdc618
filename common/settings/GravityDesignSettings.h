#pragma once
#include "common/materials/MaterialCodes.h"

class CArchive;
class Profile;

enum class DesignProcedure : int { ASD = 0, LRFD = 1 };

// Settings for the design of beams, joists, columns and studs. Lengths in stored units, fire times in minutes.
struct WGravityDesignSettings {
  static constexpr int Schema = 24;
  WGravityDesignSettings();  // sets the defaults of the program's country and edition

  float CaliforniaDeflectionLimit = 0;  // kept for older files and profiles; no rule uses it
  bool CaliforniaDsaCheck = false;
  bool ReroofingAllowance = false;  // kept for older files and profiles; no rule uses it
  bool IgnoreCantileverDeflection = false;
  bool CalculateKL = true;
  bool SclModulusTrueE = true;
  float TotalDeflectionFactor = 1.5f;
  int TemperatureFactor = 0;  // US: 0 up to 100 F, 1 up to 125 F, 2 up to 150 F
  float MaxFireRating = 120;
  float FireRating = 60;  // the required fire resistance
  bool FireRatingCheck = true;
  bool OmitSecondaryMoment = false;  // true: columns are designed without the factor 1 / (1 - Pf/Pe)
  int SpanType = 0;                  // 0 design span, 1 clear span, 2 actual span
  int UnknownBearingType = 0;
  float MinBearingLengthExterior = 0;
  float MinBearingLengthInterior = 0;
  bool MinBearingLengthInDesignSpan = true;
  bool ResidentialUse = true;
  bool SlabVibration = true;
  bool BeamVibration = false;
  bool IJoistVibration = false;
  bool SolidMemberVibration = false;
  bool SlabVibrationByKind = true;
  float SpanAdjustment = 0;  // percent that is added to the span permitted by vibration
  int FireMethod = 1;
  float DefaultEccentricity = 1.0f / 6;
  bool UseBeamStringerGrade = false;
  int VibrationMethodSawnLumber = 0;
  int VibrationMethodIJoist = 0;
  bool GlulamCasebBeam = true;
  bool GlulamCasebGreaterThana = true;
  bool LuZeroMoment = false;
  bool BuiltupSinglePlyKL = true;
  // True for documents from the time when the plies of a built-up member were assumed to resist torsion
  // together when KL was computed. Not stored.
  bool LegacyBuiltupKL = false;
  int O86Version = -1;  // year of CSA O86, -1 in the US
  int NBCversion = -1;
  int ASCEEdition = -1;  // year of ASCE 7, -1 in Canada
  bool UseO862024Fire = false;
  DesignProcedure Procedure = DesignProcedure::ASD;
  float BendRatio = 0.5f;
  bool SeparateDeflection = true;
  bool DeadDeflection = false;

  // Kept for documents; nothing reads them.
  float ReservedLength = 0;
  int ReservedValue = 0;

  bool operator==(const WGravityDesignSettings&) const = default;

  bool IsCodeEditionAtLeast(int year) const { return O86Version >= year; }
  bool IsLRFD() const { return Procedure == DesignProcedure::LRFD; }
  // Returns the number of the vibration method: 0 for the formula of CSA O86, 1
  // to 3 for older formulas, -1 for no check.
  int GetVibrationMethodForMaterial(MaterialType type) const;
  bool GetVibrationCheck(Usage usage, MaterialType type, ProductCode product) const;
  bool UsesNbc2020PanelRule(MaterialType type) const;

  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);  // missing keys get the defaults
};
