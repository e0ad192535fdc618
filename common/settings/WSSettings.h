#pragma once
// All settings of Membrix as one value. The application's settings come from the profile, and each document stores some
// settings of its own. SettingsFor combines both to show, design or print the document.
#include "common/settings/AnalysisSettings.h"
#include "common/settings/CompanySettings.h"
#include "common/settings/DefaultSettings.h"
#include "common/settings/EditionValues.h"
#include "common/settings/FormatSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/settings/PreferencesSettings.h"
#include "common/settings/ProjectSettings.h"

// The settings that a beam, column or concept document stores.
struct WSSavedSettings {
  WLProjectSettings project;
  WFormatSettings format;  // only UnitSystem and UseSixteenths are used; all other formats come from the application
  WSavedPreferencesSettings preferences;
  WGravityDesignSettings gravity;
  WAnalysisSettings analysis;
  // Serialize leaves out these limits: each kind of document stores them in a place of its own.
  CantileverLimits cantileverLimits = WLDefaultSettings().GetCantileverLimits();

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

  WSSavedSettings GetSaved() const;  // returns the settings that a document stores
  void AssignFromSaved(const WSSavedSettings& saved);

  // Makes these units and formats those of the running program. Called when a document becomes the active one.
  void Apply() const;

  void LoadAllFromProfile(const Profile& profile);  // missing and impossible values get the defaults
  void SaveAllToProfile(Profile& profile) const;    // changes `profile` only: the caller writes its file
};

WSSettings SettingsFor(const WSSettings& application, const WSSavedSettings& document);

// Applies settings as long as the object exists, to work on a document that may not be the active one.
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
