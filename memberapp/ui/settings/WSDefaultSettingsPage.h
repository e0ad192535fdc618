#pragma once
#include "memberapp/ui/settings/SettingsDraft.h"

namespace DefaultSettingsForm {
enum : int {
  Form = 1096,
  Limits = 1497,
  PermanentHeading = 1524,
  LiveLoadNote = 1498,
  WithCeiling = 1495,
  FloorBeamLive = 1510,
  EndBearing = 1436,
  InteriorBearing = 1517,
  BearingInDesignSpan = 1437,
  Eccentricity = 1282,
  Materials = 1536,
  NonResidential = 1538,
  Residential = 1537,
};
}

// "Default Values": the deflection limits of new members, least bearing lengths, and the eccentricity of column loads.
class WSDefaultSettingsPage : public WSSettingsPage {
 public:
  explicit WSDefaultSettingsPage(SettingsDraft& draft);

 protected:
  void Exchange(CDataExchange& exchange) override;
  void ShowOffered() override;
  void Reset() override;

 private:
  void ExchangeLimits(CDataExchange& exchange);
  void TakeCeilingLimits();
};
