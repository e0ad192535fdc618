#pragma once
// Where a building stands: everything that wind and seismic loads ask of the place, and the codes by which they are
// made.
#include "building/site/WSeismicData.h"
#include "building/site/WSiteData.h"
#include "building/site/WWindData.h"
#include "platform/core/Object.h"

// An object, as generated wind loads refer to it in files.
struct WBuildingSite : CObject {
  WBuildingSite();  // the defaults of the running region

  WSiteData general;
  LateralCode designCode = LateralCode::US;  // not stored: that of the settings
  WWindData wind;
  WSeismicData seismic;

  bool operator==(const WBuildingSite& other) const {
    return general == other.general && wind == other.wind && seismic == other.seismic;
  }
  void Serialize(CArchive& archive) override;
};
