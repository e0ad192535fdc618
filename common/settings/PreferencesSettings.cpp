#include "common/settings/PreferencesSettings.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"

namespace {

constexpr const char *section = "Preferences", *startup = "Startup", *defaults = "Defaults", *design = "Gravity Design";
constexpr ProfileChoice startModes[] = {{"CONCEPT", static_cast<int>(DocumentKind::Concept)},
                                        {"BEAM", static_cast<int>(DocumentKind::Beam)},
                                        {"COLUMN", static_cast<int>(DocumentKind::Column)}};
constexpr ProfileChoice saveModes[] = {{"Prompt", 0}, {"Always", 1}, {"Never", 2}};

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  key({startup, "Mode"}, self.StartMode, startModes);
  key({section, "MuteVerimond", defaults}, self.MuteVersionCheck, OneOrZero);
  key({section, "StockLengthWarning", defaults}, self.StockLengthWarning);
  key({section, "AdditionalData", defaults}, self.AdditionalData);
  key({section, "BitmapBeam", startup}, self.BitmapBeam);
  key({section, "BitmapBeamPrint", startup}, self.BitmapBeamPrint);
  key({section, "HorizontalDimensionLine", startup}, self.HorizontalDimensionLine);
  key({section, "SaveFilesInProjectFolder", startup}, self.SaveFilesInProjectFolder);
  key({.section = section, .key = "ReactionUDL", .oldSection = startup, .applies = GetEdition().reactionsPerLength},
      self.ReactionUDL);
  key({section, "ResultPercentage", startup}, self.ResultPercentage);
  key({section, "Pitch", startup}, self.Pitch);
  key({section, "DeleteSupports", startup}, self.DeleteSupports);
  key({section, "DoubleClick", startup}, self.DoubleClick);
  key({section, "MaterialsList", startup}, self.MaterialsList);
  key({section, "SaveMode", startup}, self.SaveMode, saveModes);
  key({.section = section, .key = "Glulam Grade Type", .least = -1, .most = 2}, self.GlulamGradeType);
  key({section, "DetailedBearing"}, self.DetailedBearing);
  key({section, "UseModalLoadView"}, self.UseModalLoadView);
  key({section, "SpanTableMode"}, self.SpanTableMode);
  key({section, "WebholeTableMode"}, self.WebholeTableMode);
  key({section, "RoundWebholeTable"}, self.RoundWebholeTable);
  key({section, "DuctWebholeTable"}, self.DuctWebholeTable);
  key({design, "MemberResults", startup}, self.MemberResults);
  key({design, "DesignByMember", startup}, self.DesignByMember);
}

}  // namespace

WSavedPreferencesSettings::WSavedPreferencesSettings() : GlulamGradeType(GetEdition().glulamGradeType) {}

bool WSavedPreferencesSettings::IsOptionFor(Usage usage) const {
  return SpanTableMode && usage != Usage::Column && usage != Usage::WallStud && usage != Usage::WallPanel;
}

void WSavedPreferencesSettings::DropTablesNotOffered() {
  if (!GetEdition().spanTables) SpanTableMode = false;
  if (!GetEdition().webHoleTables) WebholeTableMode = false;
}

void WSavedPreferencesSettings::Serialize(CArchive& archive) {
  const int schema = SettingsSchema(archive, "WSavedPreferencesSettings", Schema);
  if (archive.IsLoading()) *this = WSavedPreferencesSettings();
  archive& GlulamGradeType;
  if (schema >= 1) archive& SpanTableMode;
  if (schema >= 2) archive& WebholeTableMode;
  if (schema >= 3) archive& RoundWebholeTable& DuctWebholeTable;
  DropTablesNotOffered();
}

WPreferencesSettings::WPreferencesSettings()
    : BitmapBeamPrint(GetEdition().texturesInPrint),
      HorizontalDimensionLine(GetEdition().projectedSpanLines),
      Pitch(GetEdition().offersPitch),
      ResultPercentage(HasStrictRatioLimitAtFirst()) {}

void WPreferencesSettings::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, ProfileWriter(profile));
}

void WPreferencesSettings::LoadFromProfile(const Profile& profile) {
  *this = WPreferencesSettings();
  ProfileKeys(*this, ProfileReader(profile));
  DropTablesNotOffered();
}
