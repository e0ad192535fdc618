#include "common/settings/CompanySettings.h"

#include "platform/core/Profile.h"

namespace {

template <class Self, class Visit>
void ForEachKey(Self& self, Visit&& visit) {
  visit("Name", self.Name);
  visit("Address", self.Address);
  visit("Phone", self.Phone);
  visit("Fax", self.Fax);
  visit("Logo", self.Logo);
}

}  // namespace

void WLCompanySettings::SaveToProfile(Profile& profile) const {
  ForEachKey(*this, [&](const char* key, const std::string& text) { profile.Set("Company", key, text); });
}
void WLCompanySettings::LoadFromProfile(const Profile& profile) {
  ForEachKey(*this, [&](const char* key, std::string& text) { text = profile.Get("Company", key); });
}
