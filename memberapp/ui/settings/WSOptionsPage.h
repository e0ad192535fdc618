#pragma once
#include "memberapp/ui/settings/SettingsDraft.h"

namespace OptionsForm {
enum : int {
  Form = 121,
  StartConcept = 1025,
  StartBeam = 1026,
  StartColumn = 1027,
  PromptToSave = 1033,
  AlwaysSave = 1034,
  NeverSave = 1043,
  ConceptOptions = 1555,
  DoubleClick = 1094,
  DeleteSupports = 1099,
  MaterialsList = 1139,
  MemberResults = 1140,
  DesignByMember = 1150,
  FilesInProjectFolder = 1617,
  ModalLoads = 1470,
  Pitch = 1259,
  Percentages = 1504,
  AdditionalData = 1223,
  DetailedBearing = 1433,
  ReactionUDL = 1465,
  StockLength = 1051,
  ScreenTextures = 1328,
  PrintedTextures = 1466,
  ProjectedSpans = 1474,
  SpanTables = 1467,
  WholeInch = 1468,
  WebHoleTables = 1469,
  MaximumSpan = 1471,
  RoundHoles = 1472,
  DuctHoles = 1473,
  WebHoleOptions = 1476,
};
}

// "Preferences": start-up, saving, and what pictures and reports show.
class WSOptionsPage : public WSSettingsPage {
 public:
  explicit WSOptionsPage(SettingsDraft& draft);

 protected:
  void Exchange(CDataExchange& exchange) override;
  void ShowRules() override;
  void Reset() override;
};
