#include "common/settings/EditionValues.h"

#include "common/edition/CustomerOptions.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/Units.h"

namespace {

template <class Self, class Visit>
void ProfileKeys(Self& self, bool writing, Visit&& key) {
  const bool reinforcement = !writing || GetEdition().reinforcementOfProfile, wind = GetEdition().windInProfile;
  key({.section = "Reinforcement", .key = "Vr", .applies = reinforcement, .least = 0}, self.ReinforcementShear);
  key({.section = "Reinforcement", .key = "Br", .applies = reinforcement, .least = 0}, self.ReinforcementBearing);
  key(ProfileKey{"Load Duration", "WindSpeed"}.OnlyIf(wind), self.WindSpeed);
  key(ProfileKey{"Load Duration", "ImportanceFactor"}.OnlyIf(wind), self.ImportanceFactor);
  key(ProfileKey{"Load Duration", "Exposure"}.OnlyIf(wind), self.Exposure);
}

}  // namespace

EditionValues::EditionValues()
    : ReinforcementShear(IsCanada() ? 24.066f : 13.235f), ReinforcementBearing(IsCanada() ? 67.314f : 53.489f) {}

void EditionValues::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, true, ProfileWriter(profile));
}

void EditionValues::LoadFromProfile(const Profile& profile) {
  *this = EditionValues();
  ProfileKeys(*this, false, ProfileReader(profile));
}
