#include "common/edition/FirmEditions.h"

#include <span>
#include <variant>

#include "common/units/Units.h"

// Each list holds what an edition sets differently from the initial values, in the order of CustomerOptions. Where
// there are two values, the first is that of the US.

namespace {

using O = CustomerOptions;

struct Setting {
  std::variant<bool O::*, int O::*, float O::*> field;
  float us, canada;
  constexpr Setting(bool O::*f, bool both) : Setting(f, both, both) {}
  constexpr Setting(bool O::*f, bool us, bool canada) : field(f), us(us), canada(canada) {}
  constexpr Setting(int O::*f, int both) : Setting(f, both, both) {}
  constexpr Setting(int O::*f, int us, int canada) : field(f), us(float(us)), canada(float(canada)) {}
  constexpr Setting(float O::*f, float both) : Setting(f, both, both) {}
  constexpr Setting(float O::*f, float us, float canada) : field(f), us(us), canada(canada) {}
};

constexpr Setting kKestrom[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    // What forms offer
    {&O::noLayupsOfGlulam, true},
    // Strength
    {&O::ownGlulamShear, true},
    {&O::sizeFactorWithinFb, true},
    {&O::glulamModulusByDepth, true},
    // The summary page
    {&O::logoAndDesignNotes, false},
    {&O::versionInEditionLine, false},
};

constexpr Setting kTarnfeld[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::frenchUserGuide, true},
    {&O::titleStringId, 11329},
    // Materials and databases
    {&O::shortMaterialLists, true},
    {&O::ijoistProductData, true},
    {&O::bearingByIJoistSection, true},
    {&O::listsIntermediateBearing, true},
    {&O::alwaysLoadsFloorLibrary, true},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true},
    {&O::bearingLengthRule, 1},
    {&O::ijoistsShareLoadAtFirst, false},
    {&O::spacingsOfUS, true},
    {&O::extraSpacing, 487.68f},
    // What forms offer
    {&O::firmsForms, true},
    {&O::groupsEditMemberDetails, false},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::windInProfile, true, false},
    // Plies
    {&O::mostPlies, 4},
    {&O::sclPliesByWidth, true},
    // Strength
    {&O::weakAxisOfSCLInCanada, false, true},
    {&O::omitsSecondaryMoment, true},
    // Bearing
    {&O::ijoistRuleSet, 0},
    // Reinforcement of I-joists
    {&O::reinforcesJoists, true},
    {&O::reinforcementInForms, true},
    // Holes and windows in webs
    {&O::webHoleInput, true},
    {&O::checksWebHoles, true},
    {&O::partialLoadingAtHoles, true},
    // Floors and vibration
    {&O::compositeGainByDepth, true},
    {&O::floorDeflectionCheck, true},
    {&O::bridging, false, true},
    {&O::axialStiffnessOfSection, true},
    {&O::vibrationByClearSpan, true},
    {&O::vibrationSpanRounding, 0},
    {&O::roundedVibrationMethod, true},
    {&O::webModulus, 5174.0f},
    {&O::webModulusInSecondFormula, 4826.0f},
    {&O::webGroove, 14.1f},
    {&O::webThickness, 9.525f},
    // The text file
    {&O::reinforcementRow, true},
    {&O::ijoistNoteText, 783},
    {&O::importanceFactorNote, true},
    // The summary page
    {&O::versionInEditionLine, false},
    {&O::vibrationLinesOnPage, true},
    {&O::memberTitle, false},
    {&O::sclNamedAsProduct, true},
    {&O::loadsAreNamed, true},
};

constexpr Setting kDrumlett[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::englishUserGuide, false},
    {&O::titleStringId, 11326, 11327},
    // Materials and databases
    {&O::shortMaterialLists, true},
    {&O::ijoistProductData, true},
    {&O::bearingByIJoistSection, true},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true},
    {&O::extraSpacing, 487.68f},
    // What forms offer
    {&O::joistHeaders, true},
    {&O::repetitiveMemberCheck, true, false},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::concentratedLiveLoadOnBeams, true},
    {&O::pointLoadsAcrossJoists, true},
    // Strength
    {&O::systemFactorOfIJoists, true},
    {&O::systemFactorBySpecies, true},
    {&O::repetitiveFactorOfIJoists, true},
    // Bearing
    {&O::ijoistRuleSet, 1},
    {&O::leadsLoadsPastJoists, true},
    // Reinforcement of I-joists
    {&O::reinforcesJoists, true, false},
    {&O::reinforcementInForms, true, false},
    {&O::reinforcesOnlyAtCantilevers, true},
    {&O::longestReinforcedCantilever, 24.0f},
    {&O::cantileverRuleSet, 1},
    {&O::joistsAsReinforcement, true},
    {&O::checksReinforcementFasteners, true},
    {&O::reinforcementBears, true},
    // Holes and windows in webs
    {&O::webHoleInput, true},
    {&O::checksWebHoles, true},
    {&O::saysOpenings, true},
    {&O::edgesOfRoundHoles, true},
    {&O::partialLoadingAtHoles, true},
    // Deflection
    {&O::offersIgnoringCantilevers, true},
    {&O::signedDeflections, false},
    // Floors and vibration
    {&O::floorAssemblyInFiles, false, true},
    {&O::supportingMemberInFiles, true},
    {&O::vibrationByJoist, false, true},
    {&O::listedCompositeStiffness, true},
    {&O::bareJoistLimit, true},
    {&O::webModulus, 4482.0f},
    {&O::webGroove, 12.7f},
    {&O::webThickness, 9.525f},
    // The text file
    {&O::plainVibrationRatio, true},
    {&O::namesCombinationSource, false},
    // The summary page
    {&O::versionInEditionLine, false},
    {&O::failureBanner, false},
    {&O::memberTitle, false},
    {&O::plainSeparators, true},
    {&O::tributaryWidthsOfIJoists, false},
    {&O::headingOverReactions, true},
    {&O::reactionsPerLength, true},
    {&O::marksUplift, true},
    {&O::signedUplift, true},
    {&O::supportsDrawnToLength, false},
};

constexpr Setting kGravenholt[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11324},
    // What forms offer
    {&O::repetitiveMemberCheck, true, false},
    // Deflection
    {&O::alwaysDeadDeflection, true},
    // The summary page
    {&O::versionInEditionLine, false},
    {&O::tributaryWidthsOfIJoists, false},
};

constexpr Setting kSelvarn[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11325},
    // Materials and databases
    {&O::productFlagsRequired, true},
    {&O::productFlags, 0b1011},
    {&O::productTextRequired, true},
    {&O::productLine, 2},
    // New documents and defaults
    {&O::offersPitch, true},
    // What forms offer
    {&O::repetitiveMemberCheck, true, false},
    // Deflection
    {&O::offersIgnoringCantilevers, true},
};

constexpr Setting kPernholm[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11336},
    {&O::ownWelcomeBox, true},
    {&O::welcomeDialogId, 938},
    // New documents and defaults
    {&O::defaultSpeciesIndex, 0},
    {&O::defaultGradeIndex, 0},
    {&O::offersPitch, true},
    {&O::texturesInPrint, true},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::concentratedLiveLoadOnBeams, true},
    {&O::pointLoadsAcrossJoists, true},
    {&O::joistLoadsOnBeams, true},
    // Plies
    {&O::mostPlies, 4},
    // Strength
    {&O::noSystemFactorOfSCL, true},
    {&O::weakAxisOfSCLInCanada, true},
    {&O::weakAxisOfSCLInUS, true},
    {&O::ownDeepSCL, true},
    // Deflection
    {&O::deflectionLimitTable, true},
    // The text file
    {&O::designNoteText, 939},
    // The summary page
    {&O::logoWidth, 2},
    {&O::headingOverReactions, true},
    {&O::reactionsPerLength, true},
};

constexpr Setting kUlvenar[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 7500},
    {&O::titleIsFormat, true},
    {&O::ownWelcomeBox, true},
    {&O::welcomeDialogId, 7501},
    {&O::ownAboutItem, true},
    // Materials and databases
    {&O::kind3DatabaseAsFirstKind, true},
    {&O::ijoistProductData, true},
    {&O::bearingByIJoistSection, true},
    {&O::listsExteriorBearing, true},
    {&O::productLine, 7},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::bracedAlongTop, true},
    {&O::offersPitch, true},
    {&O::glulamGradeType, 1},
    {&O::defaultBearingLength, 2.5f},
    {&O::longestListedBearing, 5.0f},
    {&O::ijoistsShareLoadAtFirst, false},
    {&O::extraSpacing, 487.68f},
    {&O::defaultJoistSpacing, 609.6f},
    {&O::fiveSpacings, true},
    // What forms offer
    {&O::noConceptMode, true},
    {&O::noJoistDetails, true},
    {&O::roofPurlins, true},
    {&O::saysApplication, true},
    {&O::oneSpanOpenWebJoists, true},
    {&O::typedSizesUnmarked, true},
    {&O::repetitiveMemberCheck, true},
    {&O::onlyTrussesShareLoad, true},
    {&O::noTreatedIJoists, true},
    {&O::hangerLibrary, true},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::shearShareOfConcentratedLoad, true},
    {&O::ownConcentratedLoadLimits, true},
    {&O::concentratedLoadLimitLive, 360.0f},
    {&O::pointLoadsAcrossJoists, true},
    // Strength
    {&O::systemFactorOfIJoists, true},
    {&O::strictRatioLimit, true},
    // Bearing
    {&O::bearingDurationFactor, true},
    {&O::bearingByFormula, true},
    // Deflection
    {&O::deflectionLimitTable, true},
    {&O::offersIgnoringCantilevers, true},
    {&O::deflectionDefaultsForJoists, true},
    {&O::newLimitsReachMember, true},
    {&O::signedDeflections, false},
    // Floors and vibration
    {&O::floorAssemblyInFiles, true},
    // The text file
    {&O::reactionsWithoutBearings, true},
    {&O::plainVibrationRatio, true},
    {&O::joistsNamedByDepth, true},
    {&O::numberedPlies, true},
    {&O::bearingFractions, 4},
    {&O::noFloorDescription, true},
    {&O::warnsOfUnlistedSizes, false},
    // The summary page
    {&O::loadsAreNamed, true},
    {&O::headingOverReactions, true},
    {&O::signedUplift, true},
    {&O::smallPictures, true},
};

constexpr Setting kOstrevin[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 116},
    {&O::ownWelcomeBox, true},
    {&O::welcomeDialogId, 596},
    {&O::ownAboutItem, true},
    // Materials and databases
    {&O::ijoistProductData, true},
    {&O::bearingByIJoistSection, true},
    {&O::listsExteriorBearing, true},
    {&O::productLine, 8},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::bracedAlongTop, true},
    {&O::offersPitch, true},
    {&O::projectedSpanLines, true},
    {&O::defaultBearingLength, 1.5f},
    {&O::longestListedBearing, 7.25f},
    {&O::ijoistsShareLoadAtFirst, false},
    {&O::extraSpacing, 487.68f},
    {&O::defaultJoistSpacing, 609.6f},
    {&O::fiveSpacings, true},
    // What forms offer
    {&O::noConceptMode, true},
    {&O::noJoistDetails, true},
    {&O::saysApplication, true},
    {&O::oneSpanOpenWebJoists, true},
    {&O::typedJoistDepths, true},
    {&O::typedSizesUnmarked, true},
    {&O::repetitiveMemberCheck, true},
    {&O::onlyTrussesShareLoad, true},
    {&O::noTreatedIJoists, true},
    {&O::hangerLibrary, true},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::concentratedLoadSpreads, true},
    {&O::ownConcentratedLoadLimits, true},
    {&O::concentratedLoadLimitLive, 360.0f},
    // Plies
    {&O::builtUpConnections, true},
    // Strength
    {&O::systemFactorOfIJoists, true},
    {&O::taperedJoistLimits, true},
    {&O::strictRatioLimit, true},
    // Bearing
    {&O::bearingDurationFactor, true},
    {&O::bearingByFormula, true},
    {&O::ijoistRuleSet, 6},
    // Holes and windows in webs
    {&O::webHoleInput, true},
    {&O::checksWebHoles, true},
    // Deflection
    {&O::deflectionLimitTable, true},
    {&O::offersIgnoringCantilevers, true},
    {&O::deflectionDefaultsForJoists, true},
    {&O::newLimitsReachMember, true},
    {&O::signedDeflections, false},
    // Floors and vibration
    {&O::floorAssemblyInFiles, true},
    {&O::compositeAction, true},
    // The text file
    {&O::reactionsWithoutBearings, true},
    {&O::plainVibrationRatio, true},
    {&O::joistsNamedByDepth, true},
    {&O::numberedPlies, true},
    {&O::bearingFractions, 16},
    {&O::noFloorDescription, true},
    {&O::warnsOfUnlistedSizes, false},
    // The summary page
    {&O::vibrationInHeading, true},
    {&O::loadsAreNamed, true},
    {&O::headingOverReactions, true},
    {&O::signedUplift, true},
    {&O::smallPictures, true},
    {&O::openWebDetails, false},
};

constexpr Setting kBrevanne[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11335},
    // New documents and defaults
    {&O::offersPitch, true},
    // What forms offer
    {&O::repetitiveMemberCheck, true, false},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::concentratedLiveLoadOnBeams, true},
    // Plies
    {&O::mostPlies, 4},
    // Deflection
    {&O::deflectionLimitTable, true},
    // The summary page
    {&O::logoWidth, 1},
};

constexpr Setting kPemrose[] = {
    // The programs: names, folders, boxes, help
    {&O::checkForUpdates, true},
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11328, 11322},
    {&O::connectionTitleStringId, 11387, 11386},
    {&O::countryInProductName, true},
    {&O::databaseEditorAllowed, true},
    // Materials and databases
    {&O::offersCLT, true},
    {&O::ijoistProductData, true},
    {&O::bearingByIJoistSection, true},
    {&O::listsIntermediateBearing, true},
    {&O::listedPanelValues, true},
    {&O::productLine, 3},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true},
    {&O::leastBearingAtEnds, 1.5f},
    {&O::leastBearingInterior, 3.0f},
    {&O::defaultBendRatio, 0.0f},
    {&O::ijoistsShareLoadAtFirst, false},
    {&O::vibrationDesignAtFirst, false, true},
    {&O::spacingsOfUS, true},
    {&O::extraSpacing, 487.68f},
    {&O::defaultJoistSpacing, 406.4f},
    {&O::lineLoadsFollowMaterial, true},
    // What forms offer
    {&O::saysAxialRotation, true},
    {&O::sizesPerPly, false},
    {&O::sheathingOnlyChosen, true},
    {&O::repetitiveMemberCheck, true, false},
    {&O::noTreatedIJoists, true},
    {&O::firmsForms, true},
    {&O::noLayupsOfGlulam, true},
    {&O::spanTables, true},
    {&O::webHoleTables, true},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::concentratedLiveLoadOnBeams, true},
    {&O::pointLoadsAcrossJoists, true},
    {&O::joistLoadsOnBeams, true},
    // Plies
    {&O::sclPliesByWidth, true},
    {&O::twoPlyGlulamStuds, true},
    {&O::glulamPliesByWidth, true},
    {&O::glulamWideFrom, 5.5f, 5.5f * 25.4f},
    {&O::builtUpConnections, true},
    {&O::builtUpBeamsOfOwnGlulam, false, true},
    // Strength
    {&O::systemFactorBySpecies, true},
    {&O::repetitiveFactorOfIJoists, true},
    {&O::weakAxisOfSCLInCanada, false, true},
    {&O::weakAxisOfSCLInUS, true, false},
    {&O::weakAxisOfCustomGlulam, false, true},
    {&O::ownRulesOfDryBeams, true},
    {&O::glulamBendingByPlyWidth, true},
    {&O::o86Fire2024, false, true},
    // Bearing
    {&O::leastBearingAlways, true},
    {&O::longestInteriorBearing, 139.7f},
    {&O::shortestJoistBearingInterior, 44.5f},
    {&O::longestJoistBearingInterior, 88.9f},
    {&O::shortestJoistBearingAtEnds, 88.9f},
    {&O::longestJoistBearingAtEnds, 88.9f},
    {&O::bearingDurationFactor, true},
    {&O::ijoistRuleSet, 3},
    {&O::squashBlocks, true},
    // Reinforcement of I-joists
    {&O::reinforcesJoists, true},
    {&O::reinforcementInForms, true},
    {&O::cantileverRuleSet, 3},
    {&O::cutoffBeforeTwoPanels, true},
    {&O::reinforcementBears, true},
    {&O::reinforcementStiffens, false},
    {&O::bearingBeyondLongest, true},
    // Holes and windows in webs
    {&O::webHoleInput, true},
    {&O::checksWebHoles, true},
    {&O::kindsOfOpenings, true},
    {&O::glulamOpenings, true},
    {&O::ductChases, true},
    {&O::partialLoadingAtHoles, true},
    // Deflection
    {&O::deflectionLimitTable, true},
    {&O::panelLimitRows, 3},
    {&O::offersIgnoringCantilevers, true},
    {&O::deflectionLimitsOfResults, false, true},
    // Floors and vibration
    {&O::floorLibrary, false, true},
    {&O::floorAssemblyInFiles, false, true},
    {&O::vibrationByMemberKind, true},
    {&O::residentialUse, true},
    {&O::panelVibration, true},
    {&O::fixedSpanAdjustment, true},
    {&O::compositeAction, true},
    {&O::noCompositeRoofJoists, true},
    {&O::sixSubfloors, true, false},
    {&O::strappingAtBracing, true},
    {&O::axialStiffnessOfSection, true},
    {&O::vibrationSpanTolerance, 0.254f},
    {&O::vibrationSpanRounding, 0},
    // The text file
    {&O::productReportedInForces, 1},
    {&O::plainVibrationRatio, true},
    {&O::joistsNamedByFirm, true},
    {&O::bearingFractions, 16},
    {&O::ijoistNoteText, 842, 841},
    {&O::designNoteText, 716},
    {&O::importanceFactorNote, true},
    {&O::thinSubfloorNote, true},
    {&O::saysYesAndNo, true},
    // The summary page
    {&O::logoWidth, 1},
    {&O::vibrationInHeading, true},
    {&O::memberTitle, false},
    {&O::materialInSectionLine, false},
    {&O::loadsAreNamed, true},
    {&O::headingOverReactions, true},
    {&O::reactionsPerLength, true},
    {&O::reactionsByLoadType, false, true},
};

constexpr Setting kMorvik[] = {
    // The programs: names, folders, boxes, help
    {&O::officeChoice, -2},
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11323},
    // Materials and databases
    {&O::skipBuiltUpGrades, true},
    {&O::ijoistProductData, true},
    {&O::flangeModulusByGrade, true},
    {&O::bearingByIJoistSection, true},
    {&O::listsIntermediateBearing, true},
    {&O::systemFactorByGrade, true},
    {&O::alwaysLoadsFloorLibrary, true},
    {&O::productLine, 13},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true},
    {&O::bearingLengthRule, 0},
    {&O::ijoistsShareLoadAtFirst, false},
    {&O::spacingsOfUS, true},
    {&O::extraSpacing, 487.68f},
    {&O::defaultJoistSpacing, 406.4f},
    // What forms offer
    {&O::joistHeaders, true},
    {&O::repetitiveMemberCheck, true, false},
    {&O::groupsEditMemberDetails, false},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::loadSideOfBeams, true},
    // Plies
    {&O::sclPliesByWidth, true},
    // Bearing
    {&O::ijoistRuleSet, 4},
    // Reinforcement of I-joists
    {&O::reinforcesJoists, true},
    {&O::reinforcementInForms, true},
    {&O::reinforcesEndSupports, false, true},
    {&O::reinforcementReach, 304.8f},
    {&O::searchesPanelThickness, true},
    {&O::reinforcementStiffens, false},
    {&O::bearingBeyondLongest, true},
    // Holes and windows in webs
    {&O::webHoleInput, true},
    {&O::checksWebHoles, true},
    {&O::kindsOfOpenings, true},
    {&O::reinforcedWindows, true},
    {&O::placesWindows, true},
    {&O::partialLoadingAtHoles, true},
    // Deflection
    {&O::offersIgnoringCantilevers, true},
    // Floors and vibration
    {&O::floorAssemblyInFiles, true},
    {&O::supportingMemberInFiles, true},
    {&O::compositeAction, true, false},
    {&O::compositeShare, 0.45f},
    {&O::subfloorsByThicknessClass, true, false},
    {&O::strongbacks, true},
    {&O::strapsFromFirstSupport, true},
    {&O::vibrationByClearSpan, true},
    {&O::vibrationSpanTolerance, 10.16f},
    {&O::vibrationSpanRounding, 2},
    {&O::twoVibrationFormulas, true},
    {&O::webModulus, 5174.0f},
    {&O::webGroove, 14.1f},
    {&O::webThickness, 9.525f},
    // The text file
    {&O::bearingFractions, 16},
    {&O::importanceFactorNote, true},
    // The summary page
    {&O::versionInEditionLine, false},
    {&O::noRuleAboveCantilevers, true},
    {&O::memberTitle, false},
    {&O::loadsAreNamed, true},
    {&O::tributaryWidthsOfIJoists, false},
};

constexpr Setting kZelterra[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::titleStringId, 11331, 11330},
    {&O::databaseEditorAllowed, true},
    // Materials and databases
    {&O::shortMaterialLists, true},
    {&O::ijoistProductData, true},
    {&O::bearingByIJoistSection, true},
    {&O::productLine, 14},
    // New documents and defaults
    {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true},
    {&O::ijoistsShareLoadAtFirst, false},
    {&O::spacingsOfUS, true},
    {&O::extraSpacing, 487.68f},
    {&O::defaultJoistSpacing, 406.4f},
    // What forms offer
    {&O::sizesPerPly, false},
    {&O::repetitiveMemberCheck, true, false},
    {&O::noTreatedIJoists, true},
    {&O::designPageOption, true},
    // Loads
    {&O::concentratedLiveLoad, true},
    {&O::pointLoadsAcrossJoists, true},
    {&O::noExteriorSurface, true},
    // Plies
    {&O::mostPlies, 4},
    // Strength
    {&O::systemFactorBySpecies, true},
    {&O::repetitiveFactorOfIJoists, true},
    {&O::weakAxisOfSCLInUS, true, false},
    // Bearing
    {&O::ownLongestEndBearing, true},
    {&O::longestEndBearing, 88.9f},
    {&O::ijoistRuleSet, 5},
    // Reinforcement of I-joists
    {&O::reinforcesJoists, true},
    {&O::reinforcementInForms, true},
    {&O::reinforcesOnlyAtCantilevers, true},
    {&O::cantileversAloneReinforced, true},
    {&O::cantileverRuleSet, 5},
    {&O::reinforcementBears, true},
    {&O::reinforcementStiffens, false},
    {&O::bearingBeyondLongest, true},
    // Holes and windows in webs
    {&O::webHoleInput, true},
    {&O::checksWebHoles, true},
    {&O::kindsOfOpenings, true},
    {&O::ductChases, true},
    {&O::partialLoadingAtHoles, true},
    // Deflection
    {&O::offersIgnoringCantilevers, true},
    // Floors and vibration
    {&O::floorAssemblyInFiles, false, true},
    {&O::compositeAction, true, false},
    {&O::fourSubfloors, true},
    {&O::axialStiffnessOfSection, true},
    {&O::vibrationByClearSpan, true},
    {&O::vibrationSpanTolerance, 0.254f},
    // The text file
    {&O::productReportedInForces, 15},
    {&O::bearingFractions, 4},
    {&O::importanceFactorNote, true},
    // The summary page
    {&O::logoWidth, 1},
    {&O::versionInEditionLine, false},
    {&O::vibrationInHeading, true},
    {&O::memberTitle, false},
    {&O::materialInSectionLine, false},
    {&O::sclNamedAsProduct, true},
    {&O::loadsAreNamed, true},
    {&O::headingOverReactions, true},
    {&O::reactionsPerLength, true},
};

constexpr Setting kFolvey[] = {
    // The programs: names, folders, boxes, help
    {&O::startupOption, false},
    {&O::suiteFolders, false},
    {&O::englishUserGuide, false},
    {&O::titleStringId, 11334},
    {&O::projectCommandOpensCompany, true},
    // Materials and databases
    {&O::kind3DatabaseAsFirstKind, true},
    // New documents and defaults
    {&O::defaultGradeIndex, 0},
    {&O::offersPitch, true},
    // What forms offer
    {&O::noConceptMode, true},
    {&O::spansCentreToCentre, true},
    // Loads
    {&O::joistLoadsOnBeams, true},
    // Plies
    {&O::builtUpConnections, true},
    // Strength
    {&O::noShearRowWhenInclined, true},
    // Deflection
    {&O::deflectionLimitTable, true},
    {&O::cantileverLimitsSinceVersion, 34},
    {&O::offersIgnoringCantilevers, true},
    {&O::newLimitsReachMember, true},
    // The text file
    {&O::importanceFactorNote, true},
    // The summary page
    {&O::logoWidth, 1},
    {&O::loadsAreNamed, true},
    {&O::tributaryWidthsOfIJoists, false},
    {&O::headingOverReactions, true},
};

struct Limit {
  int row, column;
  float ratio;
};

constexpr Limit kTarnfeldLimits[] = {{0, 5, 360}, {1, 2, 240}};
constexpr Limit kDrumlettLimits[] = {{0, 5, 480}};
constexpr Limit kPernholmLimits[] = {{1, 2, 240}};
constexpr Limit kUlvenarLimits[] = {{0, 2, 240}, {1, 2, 180}};
constexpr Limit kOstrevinLimits[] = {{0, 2, 240}, {1, 2, 180}};
constexpr Limit kBrevanneLimits[] = {{1, 2, 240}, {1, 3, 240}, {1, 4, 240}};
constexpr Limit kMorvikLimits[] = {{0, 5, 360}};
constexpr Limit kZelterraLimits[] = {{0, 6, 240}};
constexpr Limit kFolveyLimits[] = {{0, 7, 180}, {1, 0, 180}, {1, 2, 240}, {1, 7, 120}, {2, 7, 180}};
constexpr Limit kPemroseLimits[] = {{0, 0, 180},  {0, 1, 180},  {0, 2, 360},  {0, 5, 480},  {0, 8, 360},
                                    {0, 9, 240},  {0, 10, 180}, {0, 11, 240}, {1, 0, 180},  {1, 1, 180},
                                    {1, 2, 240},  {1, 5, 240},  {1, 8, 180},  {1, 9, 180},  {1, 10, 180},
                                    {1, 11, 180}, {2, 8, 360},  {2, 9, 360},  {2, 10, 360}, {2, 11, 360}};

struct Firm {
  OXRCustomer edition;
  std::span<const Setting> settings;
  std::span<const Limit> deflectionLimits;
  const char *companyText = "", *speciesCaption = "", *gradeCaption = "";
  bool skipsBuiltUpGradesInStandardRelease = false;
  const char *aboutItemText = "", *productDatabaseName = "", *ownSpeciesName = "";
};
const Firm kFirms[] = {
    {OXRCustomer::Kestrom, kKestrom, {}, "", "", "", false},
    {OXRCustomer::Tarnfeld, kTarnfeld, kTarnfeldLimits, "Tarnfeld", "", "", true},
    {OXRCustomer::Drumlett, kDrumlett, kDrumlettLimits, "Drumlett Fendral", "", "", true},
    {OXRCustomer::Gravenholt, kGravenholt, {}, "", "", "", false},
    {OXRCustomer::Selvarn, kSelvarn, {}, "", "", "", false, "", "Dravonne LVL"},
    {OXRCustomer::Pernholm, kPernholm, kPernholmLimits, "Pernholm", "", "", false},
    {OXRCustomer::Ulvenar, kUlvenar, kUlvenarLimits, "Ulvenar", "Type", "", false, "About Ulvenar Membrix"},
    {OXRCustomer::Ostrevin, kOstrevin, kOstrevinLimits, "Ostrevin", "Type", "", false, "About Ostrevin"},
    {OXRCustomer::Brevanne, kBrevanne, kBrevanneLimits, "Brevanne", "", "", true},
    {OXRCustomer::Pemrose, kPemrose, kPemroseLimits, "Pemrose", "Series", "Product", false, "", "", "S-P-F"},
    {OXRCustomer::Morvik, kMorvik, kMorvikLimits, "Morvik Fendral", "Product Type", "Flange Material", false},
    {OXRCustomer::Zelterra, kZelterra, kZelterraLimits, "Zelterra Fendral", "Series", "Product", false},
    {OXRCustomer::Folvey, kFolvey, kFolveyLimits, "Fendral Membrix for Folvey", "", "", false},
};

}  // namespace

void ApplyFirmEdition(OXRCustomer edition, bool canada, CustomerOptions& options) {
  for (const Firm& firm : kFirms) {
    if (firm.edition != edition) continue;
    for (const Setting& setting : firm.settings) {
      const float value = canada ? setting.canada : setting.us;
      std::visit(
          [&](auto field) { options.*field = static_cast<std::remove_cvref_t<decltype(options.*field)>>(value); },
          setting.field);
    }
    for (const auto& [row, column, ratio] : firm.deflectionLimits) options.defaultDeflectionLimits[row][column] = ratio;
    options.companyText = firm.companyText;
    options.speciesCaption = firm.speciesCaption;
    options.gradeCaption = firm.gradeCaption;
    if (firm.skipsBuiltUpGradesInStandardRelease) options.skipBuiltUpGrades = VersionKind == VERSION_KIND::Standard;
    options.aboutItemText = firm.aboutItemText;
    options.productDatabaseName = options.productDatabaseNameUS = firm.productDatabaseName;
    options.ownSpeciesName = firm.ownSpeciesName;
  }
}
