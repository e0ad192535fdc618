#include "common/settings/layout/LayoutViewSettings.h"

#include <algorithm>
#include <array>

#include "common/edition/Program.h"
#include "common/geometry/StoredNumber.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/UnitConversion.h"

namespace {

// Lists the profile keys of a view. Plan and elevation share the keys for the grid spacing and the rulers.
template <class Self, class Visit>
void ProfileKeys(Self& self, LayoutViewSettings::View view, Visit&& key) {
  const char* plan = "Plan View";
  const char* own = view == LayoutViewSettings::Plan ? plan : "Elevation View";
  const auto length = [](const char* section, const char* name) {
    return ProfileKey{.section = section, .key = name}.As(Quantity::Length);
  };
  key(length(own, "Top"), self.top);
  key(length(own, "Right"), self.right);
  key(length(own, "Bottom"), self.bottom);
  key(length(own, "Left"), self.left);
  key(length(plan, "Grid Spacing").Within(0.01, 1e5), self.gridSpacing);
  key(ProfileKey{own, "Grid Interval"}.Within(0, 1000), self.gridInterval);
  key({own, "Fit To Model"}, self.fitToModel);
  key({own, "Fit To Window"}, self.fitToWindow);
  key(ProfileKey{plan, "Ruler Spacing"}.Within(1, 1000), self.rulerSpacing);
  key(ProfileKey{own, "Zoom Step"}.Within(0.01, 1), self.zoomStep);
}

}  // namespace

LayoutViewSettings::LayoutViewSettings(View view) : fitToModel(view == Elevation), fitToWindow(true) {
  const UNIT_SYSTEM system = IsCanada() ? Metric : Imperial;
  const auto length = [&](float value) { return ToInternalLength(value, system, 1); };
  if (IsCanada()) {
    top = length(14400), right = length(24000), bottom = left = length(-4000);
    gridSpacing = length(IsForBracedWalls() ? 50 : 25);
    if (!IsMetric()) gridSpacing = ToInternalLength(3, Imperial, Scale::Inch);
    gridInterval = 80;
  } else {
    top = length(480), right = length(864), bottom = left = length(-144);
    gridSpacing = IsMetric() ? ToInternalLength(25, Metric, Scale::Millimetre) : length(1);
    gridInterval = 60;
  }
}

float LayoutViewSettings::GetLeastGridSpacing() {
  return IsMetric() ? ToInternalLength(10, Metric, Scale::Millimetre) : ToInternalLength(0.5f, Imperial, Scale::Inch);
}

void LayoutViewSettings::Serialize(CArchive& archive, View view, float planGridSpacing) {
  const int s = SettingsSchema(archive, "WLSavedViewSettings", Schema);
  archive& gridSpacing& gridInterval& storedSwitch& top& right& bottom& left;
  const LayoutViewSettings initial(view);
  const auto isSound = [](float length) { return IsStoredNumber(length); };
  if (archive.IsLoading() && !std::ranges::all_of(std::array{gridSpacing, top, right, bottom, left}, isSound))
    *this = initial;  // the file is damaged: all values get their defaults
  if (s > 0 || view == Plan) return;
  // The first files store an area and a grid spacing for the plan only. The elevation gets the default area.
  top = initial.top, right = initial.right, bottom = initial.bottom, left = initial.left;
  gridSpacing = planGridSpacing;
}

void LayoutViewSettings::SaveToProfile(Profile& profile, View view) const {
  ProfileKeys(*this, view, ProfileWriter(profile));
}

void LayoutViewSettings::LoadFromProfile(const Profile& profile, View view) {
  *this = LayoutViewSettings(view);
  ProfileKeys(*this, view, ProfileReader(profile));
}
