#pragma once
// Data of the place where a building stands: all that wind and seismic loads need, and the codes for these loads.
#include "building/site/WSeismicData.h"
#include "building/site/WSiteData.h"
#include "building/site/WWindData.h"
#include "platform/core/Object.h"

// Derives from CObject since generated wind loads refer to the site in files.
struct WBuildingSite : CObject {
  WBuildingSite();  // sets the defaults of the program's country

  WSiteData general;
  LateralCode designCode = LateralCode::US;  // not stored: taken from the settings
  WWindData wind;
  WSeismicData seismic;

  bool operator==(const WBuildingSite& other) const {
    return general == other.general && wind == other.wind && seismic == other.seismic;
  }
  void Serialize(CArchive& archive) override;
};
