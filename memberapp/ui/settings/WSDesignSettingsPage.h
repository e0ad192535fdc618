#pragma once
#include "memberapp/ui/settings/SettingsDraft.h"

namespace DesignSettingsForm {
enum : int {
  Form = 937,
  Code = 21860,
  Procedure = 1602,
  DeadDeflection = 1299,
  SeparateDeflection = 1263,
  IgnoreCantilever = 1246,
  Fire = 1483,
  FireDuration = 1475,
  TypedFireDuration = 1103,
  FireMethods = 1469,
  FireByNbc = 1467,
  FireByO86 = 1468,
  SclDeflection = 1605,
  TrueE = 1606,
  ApparentE = 1607,
  Stability = 1376,
  SawnStability = 1379,
  SawnStabilityTitle = 1544,
  AssumeKL = 1377,
  CalculateKL = 1378,
  ZeroMoment = 1501,
  BuiltUpWidthTitle = 1545,
  FullWidth = 1527,
  SinglePlyWidth = 1528,
  CanadianOptions = 1485,
  KBTitle = 1345,
  KBThreshold = 1281,
  SecondaryMoment = 1450,
  BeamStringerGrades = 1474,
  GlulamShear = 1486,
  SmallGlulamBeams = 1440,
  OnlyIfBetter = 1441,
  Vibration = 1452,
  VibrationMethods = 1588,
  SawnByO86 = 1589,
  SawnByNbc = 1590,
  IJoistByO86 = 1591,
  IJoistByReport = 1592,
  SclByO86 = 1613,
  // the only check box for vibration in some editions; all others have one for each kind of member
  FloorVibration = 1453,
  FloorPanelVibration = 1616,
  BeamVibration = 1454,
  IJoistVibration = 1455,
  SolidJoistVibration = 1456,
  SpanAdjustment = 1282,
};
}

// "Design": the code and its edition, deflections, fire, lateral stability and vibration.
class WSDesignSettingsPage : public WSSettingsPage {
 public:
  explicit WSDesignSettingsPage(SettingsDraft& draft);

 protected:
  bool OnInitDialog() override;
  void Exchange(CDataExchange& exchange) override;
  void ShowOffered() override;
  void ShowRules() override;
  void Reset() override;

 private:
  void ExchangeCode(CDataExchange& exchange);
  void ExchangeFire(CDataExchange& exchange);
  void ExchangeCanadianOptions(CDataExchange& exchange);
  void ApplyFloorPanelTotalLimit();
  void KeepToCode();
  void ShowClauses();

  const SettingsDraft& draft_;
  WGravityDesignSettings& gravity_;
};
