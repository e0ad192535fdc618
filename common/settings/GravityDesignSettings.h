#pragma once
// What steers the design of beams, joists, columns and studs. Lengths in stored units.

enum class DesignProcedure : int { ASD = 0, LRFD = 1 };

struct WGravityDesignSettings {
  WGravityDesignSettings();  // the defaults of the running region and edition

  float CaliforniaDeflectionLimit = 0;
  bool CaliforniaDsaCheck = false;
  bool ReroofingAllowance = false;
  bool IgnoreCantileverDeflection = false;
  bool CalculateKL = true;
  bool SclModulusTrueE = true;
  float TotalDeflectionFactor = 1.5f;
  int TemperatureFactor = 0;  // US: 0 up to 100 F, 1 up to 125 F, 2 up to 150 F
  float MaxFireRating = 120;  // minutes
  float FireRating = 60;      // required, minutes
  bool FireRatingCheck = true;
  bool OmitSecondaryMoment = false;  // columns: 1 / (1 - Pf/Pe) left out
  int SpanType = 0;                  // 0 design span, 1 clear span, 2 actual span
  int UnknownBearingType = 0;
  float MinBearingLengthExterior = 0.5f;
  float MinBearingLengthInterior = 0.5f;
  bool MinBearingLengthInDesignSpan = true;
  bool ResidentialUse = true;
  bool SlabVibration = true;
  bool BeamVibration = false;
  bool IJoistVibration = false;
  bool SolidMemberVibration = false;
  bool SlabVibrationByKind = true;
  float SpanAdjustment = 0;
  int FireMethod = 1;
  float DefaultEccentricity = 1.0f / 6;
  bool UseBeamStringerGrade = false;
  int VibrationMethodSawnLumber = 0;
  int VibrationMethodIJoist = 0;
  bool GlulamCasebBeam = true;
  bool GlulamCasebGreaterThana = true;
  bool LuZeroMoment = false;
  bool BuiltupSinglePlyKL = true;
  bool LegacyBuiltupKL = false;
  int O86Version = -1;  // year of CSA O86, -1 in the US
  int NBCversion = -1;
  int ASCEEdition = -1;  // year of ASCE 7, -1 in Canada
  bool UseO862024Fire = false;
  DesignProcedure Procedure = DesignProcedure::ASD;
  float BendRatio = 0.5f;
  bool SeparateDeflection = true;
  bool DeadDeflection = false;

  bool IsCodeEditionAtLeast(int year) const { return O86Version >= year; }
  bool IsLRFD() const { return Procedure == DesignProcedure::LRFD; }
};
