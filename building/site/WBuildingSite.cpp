#include "building/site/WBuildingSite.h"

#include "common/settings/SettingsArchive.h"
#include "common/units/Units.h"

namespace {
const CRuntimeClass& classRecord = RegisterClass({"WSiteData", 5, nullptr, nullptr});
}

// Reads or writes the general data of the site. In files the importance and the first bracing option share one integer.
void WSiteData::Serialize(CArchive& archive) {
  constexpr int importanceBits = 7, optionBit = 8;
  const int schema = SettingsSchema(archive, classRecord);
  int word = static_cast<int>(importance) | (bracingOption ? optionBit : 0);
  archive& word;
  importance = static_cast<Importance>(word & importanceBits);
  bracingOption = (word & optionBit) != 0;
  if (schema >= 4) archive& bracedByLength;
  if (schema >= 5) archive& veneer[0] & veneer[1];
}

WBuildingSite::WBuildingSite() : designCode(IsUSA() ? LateralCode::US : LateralCode::NBC) {}

void WBuildingSite::Serialize(CArchive& archive) {
  general.Serialize(archive);
  wind.Serialize(archive);
  seismic.Serialize(archive);
}
