#pragma once
// The user's choices about start-up, saving, pictures and the content of reports.
#include "common/documents/ResultFiles.h"
#include "common/materials/MaterialCodes.h"

class CArchive;
class Profile;

enum class SaveBeforeRun : int { Prompt = 0, Always = 1, Never = 2 };

// The preferences that a document stores.
struct WSavedPreferencesSettings {
  static constexpr int Schema = 3;
  WSavedPreferencesSettings();  // sets the defaults of the program's edition

  int GlulamGradeType = 0;
  bool SpanTableMode = false;  // true: a run makes a table of spans instead of a design
  bool WebholeTableMode = false;
  bool RoundWebholeTable = true, DuctWebholeTable = false;

  bool operator==(const WSavedPreferencesSettings&) const = default;
  // True if the span table is switched on, and exists for members of this usage.
  bool IsOptionFor(Usage usage) const;
  void Serialize(CArchive& archive);

 protected:
  void DropTablesNotOffered();
};

struct WPreferencesSettings : WSavedPreferencesSettings {
  WPreferencesSettings();

  DocumentKind StartMode = DocumentKind::Beam;
  bool StockLengthWarning = true;
  bool AdditionalData = true;  // adds the design calculations to the summary of a member's results
  bool BitmapBeam = true;      // draws members with a wood texture on the screen
  bool BitmapBeamPrint = false;
  bool HorizontalDimensionLine = false;
  bool SaveFilesInProjectFolder = true;  // result files are next to their document
  bool Pitch = false;                    // slopes as rise over run
  bool DoubleClick = false;
  bool DeleteSupports = true;
  bool MaterialsList = true;
  SaveBeforeRun SaveMode = SaveBeforeRun::Prompt;
  int ReactionUDL = 0;  // 1: shows the reactions of joists per unit length; 0: as forces
  bool DetailedBearing = true;
  bool UseModalLoadView = true;
  // Only for concept documents. MemberResults: the report has results for each member, not only for each group.
  // DesignByMember: these results are for the section that suits the member alone, not for that of its group.
  bool MemberResults = true, DesignByMember = true;
  // Kept until the program ends. SpanTableWholeInch: rounds the spans of a span table down to whole inches.
  // WebHoleTableMaximumSpan: adds the greatest span of each joist to a table of web holes.
  bool SpanTableWholeInch = true, WebHoleTableMaximumSpan = false;
  bool MuteVersionCheck = false;
  bool ResultPercentage = false;  // shows design ratios in percent; WSSettings::Apply passes the choice to the edition

  bool operator==(const WPreferencesSettings&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
