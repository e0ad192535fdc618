#pragma once
// All settings of Membrix as one value. The application owns those of the profile, each document its archived ones;
// SettingsFor joins the two for whoever shows, designs or prints that document.
#include "common/settings/AnalysisSettings.h"
#include "common/settings/CompanySettings.h"
#include "common/settings/DefaultSettings.h"
#include "common/settings/EditionValues.h"
#include "common/settings/FormatSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/settings/PreferencesSettings.h"
#include "common/settings/ProjectSettings.h"

// What a beam, column or concept document keeps.
struct WSSavedSettings {
  WLProjectSettings project;
  WFormatSettings format;  // the unit system and the sixteenths count; all else is the application's
  WSavedPreferencesSettings preferences;
  WGravityDesignSettings gravity;
  WAnalysisSettings analysis;
  CantileverLimits cantileverLimits = WLDefaultSettings().GetCantileverLimits();  // files hold them elsewhere

  bool operator==(const WSSavedSettings&) const = default;
  void Serialize(CArchive& archive);
};

struct WSSettings {
  WLCompanySettings company;
  WLProjectSettings project;
  WFormatSettings format;
  WLDefaultSettings defaults;
  WPreferencesSettings preferences;
  WLDesignNoteSettings notes;
  WGravityDesignSettings gravity;
  WAnalysisSettings analysis;
  EditionValues editionValues;

  bool operator==(const WSSettings&) const = default;

  WSSavedSettings GetSaved() const;  // the part that a document keeps
  void AssignFromSaved(const WSSavedSettings& saved);

  // Numbers are read and written in these units and formats from now on: when a document becomes the active one.
  void Apply() const;

  void LoadAllFromProfile(const Profile& profile);  // missing and impossible values: the defaults
  void SaveAllToProfile(Profile& profile) const;    // the caller saves the profile
};

WSSettings SettingsFor(const WSSettings& application, const WSSavedSettings& document);

// Applies settings for a scope: for work on a document that need not be the active one.
class AppliedSettings {
 public:
  [[nodiscard]] explicit AppliedSettings(const WSSettings& settings);
  ~AppliedSettings();
  AppliedSettings(const AppliedSettings&) = delete;
  AppliedSettings& operator=(const AppliedSettings&) = delete;

 private:
  UNIT_SYSTEM display_;
  NumberFormats formats_;
  UnitFormatCells cells_;
  bool percentRatios_;
};
