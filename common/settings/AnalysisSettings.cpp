#include "common/settings/AnalysisSettings.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/settings/SettingLimits.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/Units.h"

namespace {

constexpr const char* section = "Analysis";
constexpr int firstWithOwnCode = 3;  // documents of an older schema always use ASCE 7, whatever code they store
constexpr ProfileChoice selfWeights[] = {{"Automatic", 0}, {"Manual", 1}};

bool IsKnown(BuildingCode code) {
  using enum BuildingCode;
  return code == IBC || code == SBC || code == UBC || code == BOCA || code == ASCE;
}

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  const auto duration = [&](const char* name, int index) {
    key(ProfileKey{section, name, "Load Duration"}.Within(0.1, 5).TypedIn(SettingLimits::LoadDuration).OnlyIf(IsUSA()),
        self.DurationFactors[index]);
  };
  duration("CD_Dead", 0);
  duration("CD_Live", 1);
  duration("CD_Snow", 2);
  duration("CD_WindEq", 3);
  duration("CD_RoofLive", 4);
  duration("CD_Impact", 8);
  key({.section = section, .key = "LRFDUSEPT5L", .applies = IsUSA()}, self.LRFDUsePt5Live);
  key({section, "SelfWeight", "Definition"}, self.ManualSelfWeight, selfWeights);
  key({section, "IBCDeflection"}, self.IBCDeflection);
  key({section, "LineLoadsDesignSpanOnly"}, self.LineLoadsDesignSpanOnly, OneOrZero);
  key({section, "LiveLoadsAreConstruction"}, self.LiveLoadsAreConstruction);
  key({section, "RoofLiveLoadsAreConstruction"}, self.RoofLiveLoadsAreConstruction);
  key({section, "UseAutoEccentricity"}, self.UseAutoEccentricity);
  key({section, "TwoSpanAreaSupport"}, self.TwoSpanAreaSupport);
  key(ProfileKey{section, "TwoSpanAreaSupportRatio"}.Within(0.01, 100), self.TwoSpanAreaSupportRatio);
  key({section, "ContinuousAreaLoad"}, self.ContinuousAreaLoad);
  key(ProfileKey{section, "ImportanceFactor"}.Within(0, 4), self.ImportanceFactor);
  key(ProfileKey{section, "PermanentLiveType"}.Within(0, 1), self.PermanentLiveType);
}

}  // namespace

WAnalysisSettings::WAnalysisSettings() {
  UseAutoEccentricity = EditionHas(EditionTrait::AutoEccentricityAtFirst);
  LineLoadsDesignSpanOnly = GetEdition().residentialUse;
  if (IsCanada()) {
    LoadFactors = {1.25f, 1.5f};
    DurationFactors.fill(-1);
    ApplyCanadianDurations();
  } else {
    DurationFactors = {0.9f, 1.0f, 1.15f, 1.6f, 1.25f, -1, 1.6f, -1, 2.0f};
  }
}

void WAnalysisSettings::ApplyCanadianDurations() {
  if (!IsCanada()) return;
  auto& k = DurationFactors;
  k = {0.65f, 1.0f, 1.0f, 1.15f, 0.65f, k[5], -1, k[7], 1.15f};
}

void WAnalysisSettings::Serialize(CArchive& archive) {
  const int schema = SettingsSchema(archive, "WSavedAnalysisSettings", Schema);
  archive& ReservedAnalysisValue& DesignForConcentratedLoad& HasConcentratedLoads;
  // Documents store the load factors, but the factors in documents aren't used.
  std::array<float, 2> factors = LoadFactors;
  archive& factors[0] & factors[1];
  for (int index : {0, 8, 4, 3, 1, 2}) archive& DurationFactors[index];
  BuildingCode code = DesignCode;
  archive& code& ManualSelfWeight;
  if (schema >= firstWithOwnCode && IsKnown(code)) DesignCode = code;
  if (schema >= 1)
    archive& LineLoadsDesignSpanOnly& IBCDeflection;
  else
    LineLoadsDesignSpanOnly = true, IBCDeflection = false;
  if (IsUSA() && schema >= 2)
    archive& LRFDUsePt5Live;
  else if (archive.IsLoading())
    LRFDUsePt5Live = false;
  ApplyCanadianDurations();
  if (archive.IsLoading()) ProfileKeys(*this, StoredSettingCheck(archive));
}

void WAnalysisSettings::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, ProfileWriter(profile));
}

void WAnalysisSettings::LoadFromProfile(const Profile& profile) {
  *this = WAnalysisSettings();
  if (GetEdition().residentialUse)
    LineLoadsDesignSpanOnly =
        EqualNoCase(profile.Find("Definition", "PemroseSettings").value_or("Residential"), "Residential");
  ProfileKeys(*this, ProfileReader(profile));
}
