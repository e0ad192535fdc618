#pragma once
// The settings of Bindero, which are the same for all documents. The unit system is the process-wide DisplayUnitSystem.
#include <map>
#include <string>
#include <vector>

#include "common/materials/DatabaseList.h"
#include "connection/app/hosting/ConnectorCatalogue.h"

class Profile;

// The number format in which the sizes and offsets of members are shown to the user.
struct MemberInputFormat {
  bool fractionFormat = false;
  int metricPrecision = 3, imperialPrecision = 1;
  int fractionDenominator = 32;
};

struct BinderoSettings {
  static std::vector<int> ListO86Editions();  // the editions that the user can choose, the oldest first

  // Loads all settings except the catalogue, the databases and their folder. Also sets the process-wide units.
  void LoadSettings(const Profile& profile, const std::string& programFolder);
  void LoadDatabaseLists(const Profile& databaseIni);
  const std::vector<DatabaseListEntry>& GetDatabaseList(DatabaseType type) const;

  std::string profilePath, dataFolder, databaseFolder, pictureFolder, moduleFolder;
  ConnectorCatalogue catalogue;
  std::map<DatabaseType, std::vector<DatabaseListEntry>> databaseLists;

  int o86Edition = ListO86Editions().back();
  int outputOptions = 0;  // bits of ConnectionReportOption: the optional contents of the report
  // True if the profile says that the user designs non-residential buildings. This only matters for materials with two
  // species, one of them named "Industrial": new members then begin with the second species in the list, otherwise with
  // the first.
  bool prefersNonResidential = false;
  MemberInputFormat inputFormat;
  float beamSlope = 30, skewSlope = 45;  // degrees; slope of new sloped beams, and angle of new skewed members
  int defaultGauge = 10;
};
