#include "common/settings/WSSettings.h"

#include "common/edition/EditionTable.h"

namespace {

template <class Self, class Visit>
void ForEachPart(Self& self, Visit&& visit) {
  visit(self.company);
  visit(self.project);
  visit(self.format);
  visit(self.defaults);
  visit(self.preferences);
  visit(self.notes);
  visit(self.gravity);
  visit(self.analysis);
  visit(self.editionValues);
}

}  // namespace

void WSSavedSettings::Serialize(CArchive& archive) {
  project.Serialize(archive);
  format.Serialize(archive);
  preferences.Serialize(archive);
  gravity.Serialize(archive);
  analysis.Serialize(archive);
}

WSSavedSettings WSSettings::GetSaved() const {
  return {project, format, preferences, gravity, analysis, defaults.GetCantileverLimits()};
}

void WSSettings::AssignFromSaved(const WSSavedSettings& saved) {
  project = saved.project;
  format.UnitSystem = saved.format.UnitSystem;
  format.UseSixteenths = saved.format.UseSixteenths;
  static_cast<WSavedPreferencesSettings&>(preferences) = saved.preferences;
  gravity = saved.gravity;
  analysis = saved.analysis;
  if (GetEdition().cantileverLimitsSinceVersion) defaults.SetCantileverLimits(saved.cantileverLimits);
}

void WSSettings::Apply() const {
  format.Apply();
  SetStrictRatioLimit(preferences.ResultPercentage);
}

void WSSettings::LoadAllFromProfile(const Profile& profile) {
  ForEachPart(*this, [&](auto& part) { part.LoadFromProfile(profile); });
}

void WSSettings::SaveAllToProfile(Profile& profile) const {
  ForEachPart(*this, [&](const auto& part) { part.SaveToProfile(profile); });
}

WSSettings SettingsFor(const WSSettings& application, const WSSavedSettings& document) {
  WSSettings joined = application;
  joined.AssignFromSaved(document);
  return joined;
}

AppliedSettings::AppliedSettings(const WSSettings& settings)
    : display_(DisplayUnitSystem),
      formats_(Formats),
      cells_(UnitFormatTable),
      percentRatios_(GetEdition().strictRatioLimit) {
  settings.Apply();
}

AppliedSettings::~AppliedSettings() {
  DisplayUnitSystem = display_;
  Formats = formats_;
  UnitFormatTable = cells_;
  SetStrictRatioLimit(percentRatios_);
}
