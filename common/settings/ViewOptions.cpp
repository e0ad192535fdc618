#include "common/settings/ViewOptions.h"

#include <algorithm>

#include "common/settings/SettingsProfile.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr const char* section = "View Options";
constexpr float leastSnap = 0.01f, largestArea = 1000;

void ScaleWorkArea(ConceptViewOptions& options, float factor) {
  options.WorkAreaX *= factor;
  options.WorkAreaY *= factor;
}

template <class Visit>
void ProfileKeys(ConceptViewOptions& self, Visit&& key) {
  key({"Defaults", "PickTolerance"}, self.PickTolerance);
  key({.section = section, .key = "WorkAreaX", .least = 1, .most = largestArea}, self.WorkAreaX);
  key({.section = section, .key = "WorkAreaY", .least = 1, .most = largestArea}, self.WorkAreaY);
  key({.section = section, .key = "SnapX"}, self.SnapX);
  key({.section = section, .key = "SnapY"}, self.SnapY);
  key({section, "MemberName"}, self.MemberName);
  key({section, "GroupName"}, self.GroupName);
  key({section, "SnappedCoord"}, self.SnappedCoord);
  key({section, "GridElevation"}, self.GridElevation);
}

}  // namespace

ConceptViewOptions::ConceptViewOptions() : WorkAreaX(IsMetric() ? 20 : 60), WorkAreaY(IsMetric() ? 15 : 45) {
  ScaleWorkArea(*this, GetLongLengthUnit());
  SnapX = SnapY = IsMetric() ? 0.3f : 1.0f;
}

void ConceptViewOptions::SaveToProfile(Profile& profile) const {
  ConceptViewOptions written = *this;
  ScaleWorkArea(written, 1 / GetLongLengthUnit());
  ProfileKeys(written, ProfileWriter(profile));
}

void ConceptViewOptions::LoadFromProfile(const Profile& profile) {
  *this = ConceptViewOptions();
  ScaleWorkArea(*this, 1 / GetLongLengthUnit());
  ProfileKeys(*this, ProfileReader(profile));
  ScaleWorkArea(*this, GetLongLengthUnit());
  PickTolerance = std::max(PickTolerance, LeastPickTolerance);
  SnapX = std::max(SnapX, leastSnap);
  SnapY = std::max(SnapY, leastSnap);
}
