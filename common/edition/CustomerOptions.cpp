#include "common/edition/CustomerOptions.h"

namespace {

constexpr DeflectionLimitTable initialLimitsUS{{{120, 120, 360, 360, 240, 480, 360, -1},
                                                {120, 120, 240, 240, 180, 240, 180, -1},
                                                {0, 0, 0, 0, 0, 0, 0, -1},
                                                {0, 0, 0, 0, 0, 0, 0, -1}}};
constexpr DeflectionLimitTable initialLimitsCanada{{{180, 180, 360, 360, 240, 480, 360, -1},
                                                    {180, 180, 180, 180, 180, 240, 180, -1},
                                                    {360, 360, 360, 360, 360, 360, 360, -1},
                                                    {0, 0, 0, 0, 0, 0, 0, -1}}};
constexpr DeflectionLimitTable standardLimitsUS{{{120, 120, 360, 360, 240, 480, 360, -1, 360, 240, 180, 240, 0},
                                                 {120, 120, 240, 240, 180, 240, 180, -1, 180, 180, 180, 180, 0},
                                                 {0, 0, 0, 0, 0, 0, 0, -1},
                                                 {0, 0, 0, 0, 0, 0, 0, -1}}};
constexpr DeflectionLimitTable standardLimitsCanada{{{180, 180, 360, 360, 240, 480, 360, -1, 360, 240, 180, 240, 0},
                                                     {180, 180, 180, 180, 180, 240, 180, -1, 180, 180, 180, 180, 0},
                                                     {360, 360, 360, 360, 360, 360, 360, -1, 360, 360, 360, 360, 0},
                                                     {0, 0, 0, 0, 0, 0, 0, -1}}};

}  // namespace

CustomerOptions& GetCustomer() {
  static CustomerOptions options = StandardCustomerOptions(false);
  return options;
}

const CustomerOptions& GetEdition() {
  return GetCustomer();
}

CustomerOptions InitialCustomerOptions(bool canada) {
  CustomerOptions options;
  options.beamResourceId = canada ? 1757 : 5;
  options.defaultDeflectionLimits = canada ? initialLimitsCanada : initialLimitsUS;
  options.edgesOfRoundHoles = options.partialLoadingAtHoles = true;
  options.publishedMinimumModulus = true;
  return options;
}

CustomerOptions StandardCustomerOptions(bool canada) {
  CustomerOptions options = InitialCustomerOptions(canada);
  options.defaultDeflectionLimits = canada ? standardLimitsCanada : standardLimitsUS;
  options.connectionTitleStringId = canada ? 8002 : 8014;
  options.o86EditionMenus = true;
  options.officeChoice = -2;
  options.checkForUpdates = true;
  options.englishUserGuide = true;
  options.offersPitch = true;
  options.concentratedLiveLoad = true;
  options.concentratedLiveLoadOnBeams = true;
  options.floorAssemblyInFiles = canada;
  options.pointLoadsAcrossJoists = true;
  options.panelLimitRows = 3;
  options.spanTables = true;
  options.spanTablesOfAllMaterials = true;
  options.offersCLT = true;
  options.panelVibration = true;
  options.builtUpConnections = true;
  options.floorLibrary = true;
  options.folderVersionNumber = canada ? 10 : -1;
  options.o86Fire2024 = canada;
  options.bearingByIJoistSection = true;
  options.joistLoadsOnBeams = true;
  options.fireMembranes = true;
  options.offersIgnoringCantilevers = true;
  options.deflectionLimitTable = true;
  options.twoPlyGlulamStuds = true;
  options.glulamPliesByWidth = true;
  options.glulamWideFrom = canada ? 5.5f * 25.4f : 5.5f;
  options.weakAxisOfSCLInCanada = canada;
  options.weakAxisOfSCLInUS = true;
  options.supportingMemberInFiles = true;
  options.ijoistProductData = true;
  options.repetitiveMemberCheck = !canada;
  options.ijoistRuleSet = 7;
  options.extraSpacing = 487.68f;
  options.defaultJoistSpacing = 406.4f;
  options.headingOverReactions = true;
  options.reactionsPerLength = true;
  options.compositeAction = true;
  options.compositeShare = -1;
  options.compositeWithOwnSheathing = true;
  options.reinforcesJoists = true;
  options.reinforcementInForms = true;
  options.reinforcesOnlyAtCantilevers = true;
  options.joistsAsReinforcement = true;
  options.reinforcementBears = true;
  options.cantileverRuleSet = 7;
  options.bearingBeyondLongest = true;
  options.searchesPanelThickness = true;
  options.cantileversAloneReinforced = true;
  options.checksWebHoles = true;
  options.webHoleInput = true;
  options.twoPlyCeilings = false;
  options.vibrationSpanTolerance = canada ? 1.0f : 25.4f;
  options.axialStiffnessOfSection = canada;
  options.companyText = "Fendral";
  options.speciesCaption = "Product";
  options.gradeCaption = "Series";
  options.hangerLibrary = true;
  options.spanTablesInBeta = true;
  options.checksValueRanges = false;
  return options;
}
