#include "common/edition/CustomerOptions.h"

namespace {

using Limits = std::array<std::array<float, 13>, 4>;  // x of L/x; -1 not offered

constexpr Limits initialLimitsUS{{{120, 120, 360, 360, 240, 480, 360, -1},
                                  {120, 120, 240, 240, 180, 240, 180, -1},
                                  {0, 0, 0, 0, 0, 0, 0, -1},
                                  {0, 0, 0, 0, 0, 0, 0, -1}}};
constexpr Limits initialLimitsCanada{{{180, 180, 360, 360, 240, 480, 360, -1},
                                      {180, 180, 180, 180, 180, 240, 180, -1},
                                      {360, 360, 360, 360, 360, 360, 360, -1},
                                      {0, 0, 0, 0, 0, 0, 0, -1}}};
constexpr Limits standardLimitsUS{{{120, 120, 360, 360, 240, 480, 360, -1, 360, 240, 180, 240, 0},
                                   {120, 120, 240, 240, 180, 240, 180, -1, 180, 180, 180, 180, 0},
                                   {0, 0, 0, 0, 0, 0, 0, -1},
                                   {0, 0, 0, 0, 0, 0, 0, -1}}};
constexpr Limits standardLimitsCanada{{{180, 180, 360, 360, 240, 480, 360, -1, 360, 240, 180, 240, 0},
                                       {180, 180, 180, 180, 180, 240, 180, -1, 180, 180, 180, 180, 0},
                                       {360, 360, 360, 360, 360, 360, 360, -1, 360, 360, 360, 360, 0},
                                       {0, 0, 0, 0, 0, 0, 0, -1}}};

}  // namespace

CustomerOptions& GetCustomer() {
  static CustomerOptions options = StandardCustomerOptions(false);
  return options;
}

CustomerOptions InitialCustomerOptions(bool canada) {
  CustomerOptions options;
  options.beamResourceId = canada ? 1757 : 5;
  options.defaultDeflectionLimits = canada ? initialLimitsCanada : initialLimitsUS;
  return options;
}

CustomerOptions StandardCustomerOptions(bool canada) {
  CustomerOptions options = InitialCustomerOptions(canada);
  options.defaultDeflectionLimits = canada ? standardLimitsCanada : standardLimitsUS;
  options.connectionTitleStringId = canada ? 8002 : 8014;
  options.o86EditionMenus = 1;
  options.officeChoice = -2;
  options.checkForUpdates = 1;
  options.familyMenuEnabled = 1;
  options.preferencesOption = 1;
  options.loadViewOption = 1;
  options.designOptionA = 1;
  options.floorAssemblyInFiles = canada;
  options.lamJoistSupportOption = 1;
  options.conceptGridMode = 3;
  options.preferencesGateA = 1;
  options.preferenceOptionForAllMembers = 1;
  options.conceptFloorOption = 1;
  options.panelOption = 1;
  options.designCheckOptionA = 1;
  options.floorLibrary = 1;
  options.folderVersionNumber = canada ? 10 : -1;
  options.o86FireOption = canada;
  options.ijoistDatabaseOption = 1;
  options.beamGlobalOption = 1;
  options.inputViewOptionA = 1;
  options.cantileverOption = 1;
  options.settingsOptionA = 1;
  options.glulamOptionA = 1;
  options.glulamWidthRange = 1;
  options.glulamWidthLimit = canada ? 5.5f * 25.4f : 5.5f;
  options.csaCheckOptionA = canada;
  options.beamViewOptionC = 1;
  options.supportingMemberInFiles = 1;
  options.ijoistDesign = 1;
  options.xmlOptionA = !canada;
  options.ijoistHardwareSet = 7;
  options.editionSpacing = 487.68f;
  options.editionSpacingB = 406.4f;
  options.diagramOptionA = 1;
  options.diagramOptionB = 1;
  options.vibrationOptionE = 1;
  options.vibrationValueA = -1;
  options.vibrationOptionF = 1;
  options.ijoistHardwareA = 1;
  options.beamViewOptionG = 1;
  options.ijoistHardwareB = 1;
  options.ijoistHardwareC = 1;
  options.ijoistHardwareE = 1;
  options.ijoistHardwareKind = 7;
  options.ijoistHardwareI = 1;
  options.ijoistHardwareK = 1;
  options.designDriverOptionD = 1;
  options.designDriverOptionE = 1;
  options.webHoleToolbar = 1;
  options.ijoistOptionJ = 0;
  options.ijoistLengthA = canada ? 1.0f : 25.4f;
  options.ijoistOptionN = canada;
  options.companyText = "Fendral";
  options.gradeCaptionA = "Product";
  options.gradeCaptionB = "Series";
  options.beamViewOptionI = 1;
  options.optionsPageOption = 1;
  options.columnCheckOption = 1;
  options.checksValueRanges = 0;
  return options;
}
