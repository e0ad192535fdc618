#include "common/edition/FirmEditions.h"

#include <span>
#include <variant>

#include "common/units/Units.h"

// Each list holds what an edition sets differently from the initial values.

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

// clang-format off
constexpr Setting kKestrom[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::ownGlulamShear, true}, {&O::sizeFactorWithinFb, true},
    {&O::glulamModulusByDepth, true}, {&O::noLayupsOfGlulam, true}, {&O::logoAndDesignNotes, false}, {&O::versionInEditionLine, false}};

constexpr Setting kTarnfeld[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true}, {&O::mostPlies, 4},
    {&O::offersPitch, true}, {&O::concentratedLiveLoad, true}, {&O::frenchUserGuide, true}, {&O::titleStringId, 11329},
    {&O::spacingsOfUS, true}, {&O::bearingByIJoistSection, true}, {&O::vibrationLinesOnPage, true},
    {&O::omitsSecondaryMoment, true}, {&O::weakAxisOfSCLInCanada, false, true}, {&O::bearingLengthRule, 1}, {&O::ijoistProductData, true},
    {&O::editsTreatmentFactors, true}, {&O::ijoistNoteText, 783}, {&O::ijoistRuleSet, 0}, {&O::reinforcementRow, true},
    {&O::extraSpacing, 487.68f}, {&O::listsIntermediateBearing, true}, {&O::sclPliesByWidth, true}, {&O::headingOverReactions, false},
    {&O::ijoistsShareLoadAtFirst, false}, {&O::firmsForms, true}, {&O::compositeGainByDepth, true}, {&O::floorDeflectionCheck, true},
    {&O::reinforcesJoists, true}, {&O::reinforcementInForms, true}, {&O::checksWebHoles, true}, {&O::webHoleInput, true},
    {&O::partialLoadingAtHoles, true}, {&O::groupsEditMemberDetails, false}, {&O::vibrationByClearSpan, true}, {&O::roundedVibrationMethod, true},
    {&O::bridging, false, true}, {&O::webModulus, 5174.0f}, {&O::webModulusInSecondFormula, 4826.0f}, {&O::webGroove, 14.1f},
    {&O::webThickness, 9.525f}, {&O::alwaysLoadsFloorLibrary, true}, {&O::vibrationSpanTolerance, 25.4f}, {&O::vibrationSpanRounding, 0},
    {&O::axialStiffnessOfSection, true}, {&O::windInProfile, true, false}, {&O::logoAndDesignNotes, true}, {&O::versionInEditionLine, false},
    {&O::failureBanner, true}, {&O::supportsDrawnToLength, true}, {&O::tributaryWidthsOfIJoists, true}, {&O::loadsAreNamed, true},
    {&O::memberTitle, false}, {&O::companyBesideLogo, true}, {&O::narrowReactionTables, true}, {&O::threeLogos, false},
    {&O::importanceFactorNote, true}, {&O::sclNamedAsProduct, true}, {&O::shortMaterialLists, true}};

constexpr Setting kDrumlett[] = {
    {&O::startupOption, false}, {&O::englishUserGuide, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true}, {&O::concentratedLiveLoad, true}, {&O::concentratedLiveLoadOnBeams, true}, {&O::titleStringId, 11326, 11327},
    {&O::floorAssemblyInFiles, false, true}, {&O::pointLoadsAcrossJoists, true}, {&O::bearingByIJoistSection, true},
    {&O::cantileverLimitLive, -1.0f}, {&O::cantileverLimitTotal, -1.0f}, {&O::offersIgnoringCantilevers, true}, {&O::plainVibrationRatio, true},
    {&O::signedDeflections, false}, {&O::leadsLoadsPastJoists, true}, {&O::supportingMemberInFiles, true}, {&O::ijoistProductData, true},
    {&O::repetitiveMemberCheck, true, false}, {&O::ijoistNoteText, 0}, {&O::ijoistRuleSet, 1}, {&O::extraSpacing, 487.68f},
    {&O::joistHeaders, true}, {&O::headingOverReactions, true}, {&O::reactionsPerLength, true},
    {&O::systemFactorOfIJoists, true}, {&O::listedCompositeStiffness, true}, {&O::bareJoistLimit, true},
    {&O::concentratedLoadDuration, 1.0f}, {&O::ownConcentratedLoadLimits, false}, {&O::concentratedLoadLimitLive, 480.0f},
    {&O::concentratedLoadLimitTotal, 240.0f}, {&O::shearShareOfConcentratedLoad, false}, {&O::longestReinforcedCantilever, 24.0f},
    {&O::reinforcesJoists, true, false}, {&O::reinforcementInForms, true, false}, {&O::reinforcesOnlyAtCantilevers, true}, {&O::joistsAsReinforcement, true},
    {&O::checksReinforcementFasteners, true}, {&O::reinforcementBears, true}, {&O::cantileverRuleSet, 1}, {&O::checksWebHoles, true},
    {&O::webHoleInput, true}, {&O::saysOpenings, true}, {&O::edgesOfRoundHoles, true}, {&O::partialLoadingAtHoles, true},
    {&O::webModulus, 4482.0f}, {&O::webGroove, 12.7f}, {&O::webThickness, 9.525f}, {&O::repetitiveFactorOfIJoists, true},
    {&O::systemFactorBySpecies, true}, {&O::vibrationByJoist, false, true}, {&O::logoAndDesignNotes, true}, {&O::versionInEditionLine, false},
    {&O::plainSeparators, true}, {&O::noFloorSentence, false}, {&O::failureBanner, false}, {&O::supportsDrawnToLength, false},
    {&O::tributaryWidthsOfIJoists, false}, {&O::loadsAreNamed, false}, {&O::listsCombinations, false}, {&O::memberTitle, false},
    {&O::companyBesideLogo, true}, {&O::narrowReactionTables, true}, {&O::marksUplift, true}, {&O::signedUplift, true},
    {&O::namesCombinationSource, false}, {&O::shortMaterialLists, true}};

constexpr Setting kGravenholt[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::titleStringId, 11324}, {&O::alwaysDeadDeflection, true},
    {&O::repetitiveMemberCheck, true, false}, {&O::logoAndDesignNotes, true}, {&O::versionInEditionLine, false}, {&O::failureBanner, true},
    {&O::supportsDrawnToLength, true}, {&O::tributaryWidthsOfIJoists, false}, {&O::companyBesideLogo, true}, {&O::narrowReactionTables, true}};

constexpr Setting kSelvarn[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::offersPitch, true}, {&O::productFlagsRequired, true},
    {&O::productFlags, 0b1011}, {&O::productTextRequired, true}, {&O::titleStringId, 11325}, {&O::offersIgnoringCantilevers, true},
    {&O::repetitiveMemberCheck, true, false}, {&O::logoAndDesignNotes, true}, {&O::productLine, 2}, {&O::narrowReactionTables, true}};

constexpr Setting kPernholm[] = {
    {&O::startupOption, false}, {&O::englishUserGuide, true}, {&O::suiteFolders, false}, {&O::mostPlies, 4},
    {&O::offersPitch, true}, {&O::defaultSpeciesIndex, 0}, {&O::defaultGradeIndex, 0}, {&O::concentratedLiveLoad, true},
    {&O::concentratedLiveLoadOnBeams, true}, {&O::titleStringId, 11336}, {&O::pointLoadsAcrossJoists, true}, {&O::texturesInPrint, true},
    {&O::projectedSpanLines, false}, {&O::joistLoadsOnBeams, true}, {&O::deflectionLimitTable, true}, {&O::noSystemFactorOfSCL, true},
    {&O::ownDeepSCL, true}, {&O::weakAxisOfSCLInCanada, true}, {&O::weakAxisOfSCLInUS, true}, {&O::leastBearingAtEnds, 0.5f},
    {&O::leastBearingInterior, 0.5f}, {&O::defaultBendRatio, 0.5f}, {&O::headingOverReactions, true}, {&O::reactionsPerLength, true},
    {&O::logoAndDesignNotes, true}, {&O::failureBanner, true}, {&O::supportsDrawnToLength, true}, {&O::tributaryWidthsOfIJoists, true},
    {&O::memberTitle, true}, {&O::companyBesideLogo, true}, {&O::narrowReactionTables, true}, {&O::designNoteText, 939},
    {&O::logoWidth, 2}, {&O::ownWelcomeBox, true}, {&O::welcomeDialogId, 938}};

constexpr Setting kUlvenar[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true}, {&O::offersPitch, true},
    {&O::bracedAlongTop, true}, {&O::concentratedLiveLoad, true}, {&O::noConceptMode, true}, {&O::noJoistDetails, true},
    {&O::titleStringId, 7500}, {&O::floorAssemblyInFiles, true}, {&O::pointLoadsAcrossJoists, true},
    {&O::kind3DatabaseAsFirstKind, true}, {&O::bearingByIJoistSection, true}, {&O::roofPurlins, true},
    {&O::offersIgnoringCantilevers, true}, {&O::plainVibrationRatio, true}, {&O::deflectionDefaultsForJoists, true},
    {&O::deflectionLimitTable, true}, {&O::signedDeflections, false}, {&O::newLimitsReachMember, true}, {&O::glulamGradeType, 1},
    {&O::namesGoverningCombinations, true}, {&O::ijoistProductData, true}, {&O::repetitiveMemberCheck, true}, {&O::listsExteriorBearing, true},
    {&O::extraSpacing, 487.68f}, {&O::defaultJoistSpacing, 609.6f}, {&O::fiveSpacings, true},
    {&O::defaultWebStiffeners, 0}, {&O::bearingDurationFactor, true}, {&O::bearingByFormula, true}, {&O::headingOverReactions, true},
    {&O::defaultBearingLength, 2.5f}, {&O::longestListedBearing, 5.0f}, {&O::systemFactorOfIJoists, true},
    {&O::onlyTrussesShareLoad, true}, {&O::ijoistsShareLoadAtFirst, false}, {&O::concentratedLoadDuration, 1.0f}, {&O::ownConcentratedLoadLimits, true},
    {&O::concentratedLoadLimitLive, 360.0f}, {&O::concentratedLoadLimitTotal, 240.0f}, {&O::shearShareOfConcentratedLoad, true},
    {&O::logoAndDesignNotes, true}, {&O::loadsAreNamed, true}, {&O::strictRatioLimit, true}, {&O::productLine, 7},
    {&O::saysApplication, true}, {&O::joistsNamedByDepth, true}, {&O::narrowReactionTables, true}, {&O::reactionsWithoutBearings, true},
    {&O::noFloorDescription, true}, {&O::bearingFractions, 4}, {&O::warnsOfUnlistedSizes, false}, {&O::signedUplift, true},
    {&O::numberedPlies, true}, {&O::ownWelcomeBox, true}, {&O::welcomeDialogId, 7501}, {&O::ownAboutItem, true},
    {&O::titleIsFormat, true}, {&O::oneSpanOpenWebJoists, true}, {&O::smallPictures, true}, {&O::typedSizesUnmarked, true},
    {&O::hangerLibrary, true}, {&O::noTreatedIJoists, true}};

constexpr Setting kOstrevin[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true}, {&O::offersPitch, true},
    {&O::bracedAlongTop, true}, {&O::concentratedLiveLoad, true}, {&O::noConceptMode, true}, {&O::noJoistDetails, true},
    {&O::titleStringId, 116}, {&O::floorAssemblyInFiles, true}, {&O::projectedSpanLines, true},
    {&O::kind3DatabaseAsFirstKind, false}, {&O::builtUpConnections, true}, {&O::bearingByIJoistSection, true},
    {&O::offersIgnoringCantilevers, true}, {&O::plainVibrationRatio, true}, {&O::deflectionDefaultsForJoists, true},
    {&O::deflectionLimitTable, true}, {&O::signedDeflections, false}, {&O::newLimitsReachMember, true}, {&O::namesGoverningCombinations, true},
    {&O::ijoistProductData, true}, {&O::typedJoistDepths, true}, {&O::repetitiveMemberCheck, true}, {&O::ijoistRuleSet, 6},
    {&O::listsExteriorBearing, true}, {&O::taperedJoistLimits, true}, {&O::extraSpacing, 487.68f},
    {&O::defaultJoistSpacing, 609.6f}, {&O::fiveSpacings, true}, {&O::defaultWebStiffeners, 0}, {&O::bearingDurationFactor, true},
    {&O::bearingByFormula, true}, {&O::headingOverReactions, true}, {&O::defaultBearingLength, 1.5f}, {&O::longestListedBearing, 7.25f},
    {&O::systemFactorOfIJoists, true}, {&O::onlyTrussesShareLoad, true}, {&O::ijoistsShareLoadAtFirst, false}, {&O::compositeAction, true},
    {&O::concentratedLoadDuration, 1.0f}, {&O::ownConcentratedLoadLimits, true}, {&O::concentratedLoadLimitLive, 360.0f},
    {&O::concentratedLoadLimitTotal, 240.0f}, {&O::concentratedLoadSpreads, true}, {&O::checksWebHoles, true},
    {&O::webHoleInput, true}, {&O::logoAndDesignNotes, true}, {&O::loadsAreNamed, true}, {&O::strictRatioLimit, true},
    {&O::productLine, 8}, {&O::saysApplication, true}, {&O::joistsNamedByDepth, true}, {&O::narrowReactionTables, true},
    {&O::reactionsWithoutBearings, true}, {&O::noFloorDescription, true}, {&O::bearingFractions, 16}, {&O::vibrationInHeading, true},
    {&O::warnsOfUnlistedSizes, false}, {&O::signedUplift, true}, {&O::numberedPlies, true}, {&O::ownWelcomeBox, true},
    {&O::welcomeDialogId, 596}, {&O::ownAboutItem, true}, {&O::oneSpanOpenWebJoists, true}, {&O::smallPictures, true},
    {&O::typedSizesUnmarked, true}, {&O::hangerLibrary, true}, {&O::noTreatedIJoists, true}, {&O::openWebDetails, false}};

constexpr Setting kBrevanne[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::mostPlies, 4}, {&O::offersPitch, true},
    {&O::concentratedLiveLoad, true}, {&O::concentratedLiveLoadOnBeams, true}, {&O::titleStringId, 11335}, {&O::deflectionLimitTable, true},
    {&O::repetitiveMemberCheck, true, false}, {&O::narrowReactionTables, true}, {&O::logoWidth, 1}};

constexpr Setting kPemrose[] = {
    {&O::checkForUpdates, true}, {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true},
    {&O::mostPlies, 5}, {&O::offersPitch, true}, {&O::concentratedLiveLoad, true}, {&O::concentratedLiveLoadOnBeams, true},
    {&O::titleStringId, 11328, 11322}, {&O::connectionTitleStringId, 11387, 11386}, {&O::floorAssemblyInFiles, false, true},
    {&O::sheathingOnlyChosen, true}, {&O::databaseEditorAllowed, true}, {&O::saysAxialRotation, true},
    {&O::pointLoadsAcrossJoists, true}, {&O::noCompositeRoofJoists, true}, {&O::panelLimitRows, 3},
    {&O::roofBeamUsage, true}, {&O::spanTables, true}, {&O::spanTablesOfAllMaterials, false},
    {&O::webHoleTables, true}, {&O::offersCLT, true}, {&O::panelVibration, true}, {&O::fixedSpanAdjustment, true},
    {&O::skipRunPrecheck, false}, {&O::builtUpConnections, true}, {&O::floorLibrary, false, true}, {&O::keepsRequiredBearing, false},
    {&O::o86Fire2024, false, true}, {&O::spacingsOfUS, true}, {&O::bearingByIJoistSection, true}, {&O::ijoistShearBesideSupport, false},
    {&O::joistLoadsOnBeams, true}, {&O::glulamBendingByPlyWidth, true}, {&O::typedFireDuration, false}, {&O::noFireDesign, false},
    {&O::usageListOption, true}, {&O::inPlaneLoadsOnPanels, false}, {&O::listedPanelValues, true}, {&O::offersIgnoringCantilevers, true},
    {&O::ignoresCantileversAtFirst, false}, {&O::plainVibrationRatio, true}, {&O::deflectionLimitTable, true}, {&O::deflectionLimitsOfResults, false, true},
    {&O::builtUpBeamsOfOwnGlulam, false, true}, {&O::signedDeflections, true}, {&O::weakAxisOfCustomGlulam, false, true}, {&O::twoPlyGlulamStuds, true},
    {&O::glulamPliesByWidth, true}, {&O::glulamWideFrom, 5.5f, 5.5f * 25.4f}, {&O::mostPliesOfNarrowGlulam, 2},
    {&O::mostPliesOfWideGlulam, 1}, {&O::noLayupsOfGlulam, true}, {&O::ownRulesOfDryBeams, true},
    {&O::automaticEccentricity, true}, {&O::weakAxisOfSCLInCanada, false, true}, {&O::weakAxisOfSCLInUS, true, false}, {&O::lineLoadsFollowMaterial, true},
    {&O::leastBearingAtEnds, 1.5f}, {&O::leastBearingInterior, 3.0f}, {&O::namesGoverningCombinations, true}, {&O::leastBearingAlways, true},
    {&O::defaultBendRatio, 0.0f}, {&O::ijoistProductData, true}, {&O::editsTreatmentFactors, true}, {&O::repetitiveMemberCheck, true, false},
    {&O::ijoistNoteText, 842, 841}, {&O::ijoistRuleSet, 3}, {&O::longestInteriorBearing, 139.7f}, {&O::shortestJoistBearingInterior, 44.5f},
    {&O::longestJoistBearingInterior, 88.9f}, {&O::shortestJoistBearingAtEnds, 88.9f}, {&O::longestJoistBearingAtEnds, 88.9f}, {&O::squashBlocks, true},
    {&O::vibrationDesignAtFirst, false, true}, {&O::extraSpacing, 487.68f}, {&O::defaultJoistSpacing, 406.4f}, {&O::listsIntermediateBearing, true},
    {&O::bearingDurationFactor, true}, {&O::sclPliesByWidth, true}, {&O::headingOverReactions, true}, {&O::reactionsPerLength, true},
    {&O::ijoistsShareLoadAtFirst, false}, {&O::firmsForms, true}, {&O::compositeAction, true}, {&O::sixSubfloors, true, false},
    {&O::reinforcesJoists, true}, {&O::reinforcementInForms, true}, {&O::reinforcementBears, true}, {&O::cantileverRuleSet, 3},
    {&O::cutoffBeforeTwoPanels, true}, {&O::reinforcementStiffens, false}, {&O::bearingBeyondLongest, true}, {&O::checksWebHoles, true},
    {&O::webHoleInput, true}, {&O::kindsOfOpenings, true}, {&O::ductChases, true}, {&O::partialLoadingAtHoles, true},
    {&O::glulamOpenings, true}, {&O::vibrationByClearSpan, false}, {&O::roundedVibrationMethod, false}, {&O::vibrationSpanLessBearing, false},
    {&O::repetitiveFactorOfIJoists, true}, {&O::twoPlyCeilings, true}, {&O::systemFactorBySpecies, true}, {&O::vibrationSpanTolerance, 0.254f},
    {&O::vibrationSpanRounding, 0}, {&O::axialStiffnessOfSection, true}, {&O::vibrationByMemberKind, true}, {&O::residentialUse, true},
    {&O::logoAndDesignNotes, true}, {&O::versionInEditionLine, true}, {&O::failureBanner, true}, {&O::supportsDrawnToLength, true},
    {&O::tributaryWidthsOfIJoists, true}, {&O::loadsAreNamed, true}, {&O::memberTitle, false}, {&O::companyBesideLogo, true},
    {&O::productLine, 3}, {&O::narrowReactionTables, true}, {&O::importanceFactorNote, true}, {&O::designNoteText, 716},
    {&O::bearingFractions, 16}, {&O::vibrationInHeading, true}, {&O::materialInSectionLine, false}, {&O::logoWidth, 1},
    {&O::noTopping, false}, {&O::strappingAtBracing, true}, {&O::reactionsByLoadType, false, true}, {&O::productReportedInForces, 1},
    {&O::countryInProductName, true}, {&O::joistsNamedByFirm, true}, {&O::sizesPerPly, false}, {&O::namesCombinationSource, true},
    {&O::noTreatedIJoists, true}, {&O::thinSubfloorNote, true}, {&O::saysYesAndNo, true}};

constexpr Setting kMorvik[] = {
    {&O::officeChoice, -2}, {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true},
    {&O::offersPitch, true}, {&O::concentratedLiveLoad, true}, {&O::titleStringId, 11323}, {&O::flangeModulusByGrade, true},
    {&O::floorAssemblyInFiles, true}, {&O::loadSideOfBeams, true}, {&O::spacingsOfUS, true}, {&O::bearingByIJoistSection, true},
    {&O::ijoistShearBesideSupport, false}, {&O::offersIgnoringCantilevers, true}, {&O::bearingLengthRule, 0}, {&O::supportingMemberInFiles, true},
    {&O::namesGoverningCombinations, true}, {&O::ijoistProductData, true}, {&O::editsTreatmentFactors, true}, {&O::repetitiveMemberCheck, true, false},
    {&O::ijoistNoteText, 0}, {&O::ijoistRuleSet, 4}, {&O::extraSpacing, 487.68f}, {&O::defaultJoistSpacing, 406.4f},
    {&O::joistHeaders, true}, {&O::listsIntermediateBearing, true}, {&O::sclPliesByWidth, true}, {&O::strongbacks, true},
    {&O::systemFactorByGrade, true}, {&O::ijoistsShareLoadAtFirst, false}, {&O::compositeAction, true, false}, {&O::compositeShare, 0.45f},
    {&O::subfloorsByThicknessClass, true, false}, {&O::reinforcesJoists, true}, {&O::reinforcementInForms, true}, {&O::reinforcementBears, false},
    {&O::reinforcementStiffens, false}, {&O::bearingBeyondLongest, true}, {&O::reinforcementReach, 304.8f},
    {&O::reinforcesEndSupports, false, true}, {&O::searchesPanelThickness, true}, {&O::checksWebHoles, true}, {&O::webHoleInput, true},
    {&O::kindsOfOpenings, true}, {&O::reinforcedWindows, true}, {&O::partialLoadingAtHoles, true}, {&O::placesWindows, true},
    {&O::groupsEditMemberDetails, false}, {&O::vibrationByClearSpan, true}, {&O::roundedVibrationMethod, false}, {&O::webModulus, 5174.0f},
    {&O::webGroove, 14.1f}, {&O::webThickness, 9.525f}, {&O::alwaysLoadsFloorLibrary, true}, {&O::twoVibrationFormulas, true},
    {&O::vibrationSpanTolerance, 10.16f}, {&O::vibrationSpanRounding, 2}, {&O::strapsFromFirstSupport, true}, {&O::logoAndDesignNotes, true},
    {&O::versionInEditionLine, false}, {&O::failureBanner, true}, {&O::supportsDrawnToLength, true}, {&O::tributaryWidthsOfIJoists, false},
    {&O::loadsAreNamed, true}, {&O::memberTitle, false}, {&O::companyBesideLogo, true}, {&O::productLine, 13},
    {&O::narrowReactionTables, true}, {&O::importanceFactorNote, true}, {&O::bearingFractions, 16}, {&O::noRuleAboveCantilevers, true},
    {&O::skipBuiltUpGrades, true}};

constexpr Setting kZelterra[] = {
    {&O::startupOption, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, true}, {&O::mostPlies, 4},
    {&O::offersPitch, true}, {&O::concentratedLiveLoad, true}, {&O::titleStringId, 11331, 11330},
    {&O::floorAssemblyInFiles, false, true}, {&O::sheathingOnlyChosen, false}, {&O::databaseEditorAllowed, true},
    {&O::saysAxialRotation, false}, {&O::designPageOption, true}, {&O::pointLoadsAcrossJoists, true}, {&O::spacingsOfUS, true},
    {&O::bearingByIJoistSection, true}, {&O::offersIgnoringCantilevers, true}, {&O::ignoresCantileversAtFirst, false}, {&O::builtUpBeamsOfOwnGlulam, false},
    {&O::signedDeflections, true}, {&O::weakAxisOfCustomGlulam, false}, {&O::noLayupsOfGlulam, false}, {&O::weakAxisOfSCLInUS, true, false},
    {&O::namesGoverningCombinations, true}, {&O::ownLongestEndBearing, true}, {&O::longestEndBearing, 88.9f}, {&O::ijoistProductData, true},
    {&O::editsTreatmentFactors, true}, {&O::repetitiveMemberCheck, true, false}, {&O::ijoistNoteText, 0}, {&O::ijoistRuleSet, 5},
    {&O::extraSpacing, 487.68f}, {&O::defaultJoistSpacing, 406.4f}, {&O::sclPliesByWidth, false}, {&O::headingOverReactions, true},
    {&O::reactionsPerLength, true}, {&O::ijoistsShareLoadAtFirst, false}, {&O::firmsForms, false}, {&O::compositeAction, true, false},
    {&O::fourSubfloors, true}, {&O::reinforcesJoists, true}, {&O::reinforcementInForms, true}, {&O::reinforcesOnlyAtCantilevers, true},
    {&O::reinforcementBears, true}, {&O::cantileverRuleSet, 5}, {&O::cutoffBeforeTwoPanels, false}, {&O::reinforcementOfProfile, false},
    {&O::reinforcementStiffens, false}, {&O::bearingBeyondLongest, true}, {&O::cantileversAloneReinforced, true}, {&O::checksWebHoles, true},
    {&O::webHoleInput, true}, {&O::kindsOfOpenings, true}, {&O::ductChases, true}, {&O::partialLoadingAtHoles, true},
    {&O::vibrationByClearSpan, true}, {&O::roundedVibrationMethod, false}, {&O::vibrationSpanLessBearing, false}, {&O::repetitiveFactorOfIJoists, true},
    {&O::twoPlyCeilings, true}, {&O::systemFactorBySpecies, true}, {&O::vibrationSpanTolerance, 0.254f}, {&O::vibrationSpanRounding, 1},
    {&O::axialStiffnessOfSection, true}, {&O::logoAndDesignNotes, true}, {&O::versionInEditionLine, false}, {&O::failureBanner, true},
    {&O::supportsDrawnToLength, true}, {&O::tributaryWidthsOfIJoists, true}, {&O::loadsAreNamed, true}, {&O::memberTitle, false},
    {&O::companyBesideLogo, true}, {&O::productLine, 14}, {&O::narrowReactionTables, true}, {&O::importanceFactorNote, true},
    {&O::sclNamedAsProduct, true}, {&O::bearingFractions, 4}, {&O::vibrationInHeading, true}, {&O::materialInSectionLine, false},
    {&O::logoWidth, 1}, {&O::strappingAtBracing, false}, {&O::productReportedInForces, 15}, {&O::sizesPerPly, false},
    {&O::namesCombinationSource, true}, {&O::noTreatedIJoists, true}, {&O::shortMaterialLists, true}, {&O::noExteriorSurface, true}};

constexpr Setting kFolvey[] = {
    {&O::startupOption, false}, {&O::englishUserGuide, false}, {&O::suiteFolders, false}, {&O::newBeamsAreJoists, false},
    {&O::offersPitch, true}, {&O::defaultGradeIndex, 0}, {&O::noConceptMode, true}, {&O::titleStringId, 11334},
    {&O::pointLoadsAcrossJoists, false}, {&O::projectCommandOpensCompany, true}, {&O::spansCentreToCentre, true},
    {&O::kind3DatabaseAsFirstKind, true}, {&O::builtUpConnections, true}, {&O::noShearRowWhenInclined, true}, {&O::joistLoadsOnBeams, true},
    {&O::offersIgnoringCantilevers, true}, {&O::ignoresCantileversAtFirst, false}, {&O::deflectionLimitTable, true}, {&O::cantileverLimitsSinceVersion, 34},
    {&O::newLimitsReachMember, true}, {&O::ijoistNoteText, 0}, {&O::headingOverReactions, true}, {&O::reactionsPerLength, false},
    {&O::logoAndDesignNotes, true}, {&O::versionInEditionLine, true}, {&O::failureBanner, true}, {&O::supportsDrawnToLength, true},
    {&O::tributaryWidthsOfIJoists, false}, {&O::loadsAreNamed, true}, {&O::companyBesideLogo, true}, {&O::narrowReactionTables, true},
    {&O::importanceFactorNote, true}, {&O::logoWidth, 1}};
// clang-format on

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
