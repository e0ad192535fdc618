#include "common/settings/layout/MemberCodes.h"

#include "common/settings/GravityDesignSettings.h"
#include "common/settings/VibrationMethods.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Units.h"

void FollowBuildingCodes(WGravityDesignSettings& members, const LayoutDesignSettings& building) {
  // Members of a building follow the same ASCE 7-16 as its loads. In later editions, snow loads
  // are no longer for allowable stress design.
  constexpr int asceOfBuildings = 2016;
  if (IsUSA()) {
    members.ASCEEdition = asceOfBuildings;
    return;
  }
  members.O86Version = building.o86Edition;
  members.NBCversion = building.nbcEdition;
  KeepVibrationToEdition(members);
}
