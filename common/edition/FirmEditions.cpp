#include "common/edition/FirmEditions.h"

#include <initializer_list>
#include <span>
#include <variant>

#include "common/units/Units.h"

namespace {

using enum OXRCustomer;
using O = CustomerOptions;

// A set of editions, with one bit for each.
struct Firms {
  unsigned bits = 0;
  constexpr Firms(std::initializer_list<OXRCustomer> editions) {
    for (const OXRCustomer edition : editions) bits |= 1u << static_cast<int>(edition);
  }
  constexpr bool Has(OXRCustomer edition) const { return (bits >> static_cast<int>(edition) & 1) != 0; }
};
constexpr Firms AllFirms{Kestrom,  Tarnfeld, Drumlett, Gravenholt, Selvarn,  Pernholm, Ulvenar,
                         Ostrevin, Brevanne, Pemrose,  Morvik,     Zelterra, Folvey};

// The value of an option in the editions of `firms`, if it isn't the initial one.
struct Setting {
  std::variant<bool O::*, int O::*, float O::*> field;
  float us, canada;
  Firms firms;
  constexpr Setting(bool O::*f, bool both, Firms who) : Setting(f, both, both, who) {}
  constexpr Setting(bool O::*f, bool us, bool canada, Firms who) : field(f), us(us), canada(canada), firms(who) {}
  constexpr Setting(int O::*f, int both, Firms who) : Setting(f, both, both, who) {}
  constexpr Setting(int O::*f, int us, int canada, Firms who)
      : field(f), us(float(us)), canada(float(canada)), firms(who) {}
  constexpr Setting(float O::*f, float both, Firms who) : Setting(f, both, both, who) {}
  constexpr Setting(float O::*f, float us, float canada, Firms who) : field(f), us(us), canada(canada), firms(who) {}
};

// The values of options in the firms' editions, in the order of CustomerOptions. If an option has
// two values, the first one is for the US.
constexpr Setting kSettings[] = {
    // Firms' options for the programs' names, folders, message boxes and help
    {&O::officeChoice, -2, {Morvik}},
    {&O::checkForUpdates, true, {Pemrose}},
    {&O::startupOption, false, AllFirms},
    {&O::suiteFolders, false, AllFirms},
    {&O::englishUserGuide, false, {Drumlett, Folvey}},
    {&O::frenchUserGuide, true, {Tarnfeld}},
    {&O::titleStringId, 11329, {Tarnfeld}},
    {&O::titleStringId, 11326, 11327, {Drumlett}},
    {&O::titleStringId, 11324, {Gravenholt}},
    {&O::titleStringId, 11325, {Selvarn}},
    {&O::titleStringId, 11336, {Pernholm}},
    {&O::titleStringId, 7500, {Ulvenar}},
    {&O::titleStringId, 116, {Ostrevin}},
    {&O::titleStringId, 11335, {Brevanne}},
    {&O::titleStringId, 11328, 11322, {Pemrose}},
    {&O::titleStringId, 11323, {Morvik}},
    {&O::titleStringId, 11331, 11330, {Zelterra}},
    {&O::titleStringId, 11334, {Folvey}},
    {&O::connectionTitleStringId, 11387, 11386, {Pemrose}},
    {&O::titleIsFormat, true, {Ulvenar}},
    {&O::countryInProductName, true, {Pemrose}},
    {&O::ownWelcomeBox, true, {Pernholm, Ulvenar, Ostrevin}},
    {&O::welcomeDialogId, 938, {Pernholm}},
    {&O::welcomeDialogId, 7501, {Ulvenar}},
    {&O::welcomeDialogId, 596, {Ostrevin}},
    {&O::ownAboutItem, true, {Ulvenar, Ostrevin}},
    {&O::databaseEditorAllowed, true, {Pemrose, Zelterra}},
    {&O::projectCommandOpensCompany, true, {Folvey}},
    // Firms' options for materials and databases
    {&O::productFlagsRequired, true, {Selvarn}},
    {&O::productFlags, 0b1011, {Selvarn}},
    {&O::productTextRequired, true, {Selvarn}},
    {&O::kind3DatabaseAsFirstKind, true, {Ulvenar, Folvey}},
    {&O::skipBuiltUpGrades, true, {Morvik}},
    {&O::shortMaterialLists, true, {Tarnfeld, Drumlett, Zelterra}},
    {&O::offersCLT, true, {Pemrose}},
    {&O::ijoistProductData, true, {Tarnfeld, Drumlett, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::flangeModulusByGrade, true, {Morvik}},
    {&O::bearingByIJoistSection, true, {Tarnfeld, Drumlett, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::listsExteriorBearing, true, {Ulvenar, Ostrevin}},
    {&O::listsIntermediateBearing, true, {Tarnfeld, Pemrose, Morvik}},
    {&O::systemFactorByGrade, true, {Morvik}},
    {&O::listedPanelValues, true, {Pemrose}},
    {&O::alwaysLoadsFloorLibrary, true, {Tarnfeld, Morvik}},
    {&O::productLine, 2, {Selvarn}},
    {&O::productLine, 7, {Ulvenar}},
    {&O::productLine, 8, {Ostrevin}},
    {&O::productLine, 3, {Pemrose}},
    {&O::productLine, 13, {Morvik}},
    {&O::productLine, 14, {Zelterra}},
    // Firms' options for new documents
    {&O::newBeamsAreJoists, true, {Tarnfeld, Drumlett, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::defaultSpeciesIndex, 0, {Pernholm}},
    {&O::defaultGradeIndex, 0, {Pernholm, Folvey}},
    {&O::bracedAlongTop, true, {Ulvenar, Ostrevin}},
    {&O::offersPitch,
     true,
     {Tarnfeld, Drumlett, Selvarn, Pernholm, Ulvenar, Ostrevin, Brevanne, Pemrose, Morvik, Zelterra, Folvey}},
    {&O::texturesInPrint, true, {Pernholm}},
    {&O::projectedSpanLines, true, {Ostrevin}},
    {&O::glulamGradeType, 1, {Ulvenar}},
    {&O::leastBearingAtEnds, 1.5f, {Pemrose}},
    {&O::leastBearingInterior, 3.0f, {Pemrose}},
    {&O::defaultBendRatio, 0.0f, {Pemrose}},
    {&O::defaultBearingLength, 2.5f, {Ulvenar}},
    {&O::defaultBearingLength, 1.5f, {Ostrevin}},
    {&O::longestListedBearing, 5.0f, {Ulvenar}},
    {&O::longestListedBearing, 7.25f, {Ostrevin}},
    {&O::bearingLengthRule, 1, {Tarnfeld}},
    {&O::bearingLengthRule, 0, {Morvik}},
    {&O::ijoistsShareLoadAtFirst, false, {Tarnfeld, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::vibrationDesignAtFirst, false, true, {Pemrose}},
    {&O::spacingsOfUS, true, {Tarnfeld, Pemrose, Morvik, Zelterra}},
    {&O::extraSpacing, 487.68f, {Tarnfeld, Drumlett, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::defaultJoistSpacing, 609.6f, {Ulvenar, Ostrevin}},
    {&O::defaultJoistSpacing, 406.4f, {Pemrose, Morvik, Zelterra}},
    {&O::fiveSpacings, true, {Ulvenar, Ostrevin}},
    {&O::lineLoadsFollowMaterial, true, {Pemrose}},
    // Firms' options for input forms
    {&O::noConceptMode, true, {Ulvenar, Ostrevin, Folvey}},
    {&O::noJoistDetails, true, {Ulvenar, Ostrevin}},
    {&O::roofPurlins, true, {Ulvenar}},
    {&O::joistHeaders, true, {Drumlett, Morvik}},
    {&O::saysApplication, true, {Ulvenar, Ostrevin}},
    {&O::saysAxialRotation, true, {Pemrose}},
    {&O::spansCentreToCentre, true, {Folvey}},
    {&O::oneSpanOpenWebJoists, true, {Ulvenar, Ostrevin}},
    {&O::typedJoistDepths, true, {Ostrevin}},
    {&O::typedSizesUnmarked, true, {Ulvenar, Ostrevin}},
    {&O::sizesPerPly, false, {Pemrose, Zelterra}},
    {&O::sheathingOnlyChosen, true, {Pemrose}},
    {&O::repetitiveMemberCheck, true, false, {Drumlett, Gravenholt, Selvarn, Brevanne, Pemrose, Morvik, Zelterra}},
    {&O::repetitiveMemberCheck, true, {Ulvenar, Ostrevin}},
    {&O::onlyTrussesShareLoad, true, {Ulvenar, Ostrevin}},
    {&O::noTreatedIJoists, true, {Ulvenar, Ostrevin, Pemrose, Zelterra}},
    {&O::firmsForms, true, {Tarnfeld, Pemrose}},
    {&O::hangerLibrary, true, {Ulvenar, Ostrevin}},
    {&O::noLayupsOfGlulam, true, {Kestrom, Pemrose}},
    {&O::designPageOption, true, {Zelterra}},
    {&O::spanTables, true, {Pemrose}},
    {&O::webHoleTables, true, {Pemrose}},
    {&O::groupsEditMemberDetails, false, {Tarnfeld, Morvik}},
    // Firms' options for loads
    {&O::concentratedLiveLoad,
     true,
     {Tarnfeld, Drumlett, Pernholm, Ulvenar, Ostrevin, Brevanne, Pemrose, Morvik, Zelterra}},
    {&O::concentratedLiveLoadOnBeams, true, {Drumlett, Pernholm, Brevanne, Pemrose}},
    {&O::shearShareOfConcentratedLoad, true, {Ulvenar}},
    {&O::concentratedLoadSpreads, true, {Ostrevin}},
    {&O::ownConcentratedLoadLimits, true, {Ulvenar, Ostrevin}},
    {&O::concentratedLoadLimitLive, 360.0f, {Ulvenar, Ostrevin}},
    {&O::pointLoadsAcrossJoists, true, {Drumlett, Pernholm, Ulvenar, Pemrose, Zelterra}},
    {&O::loadSideOfBeams, true, {Morvik}},
    {&O::joistLoadsOnBeams, true, {Pernholm, Pemrose, Folvey}},
    {&O::noExteriorSurface, true, {Zelterra}},
    {&O::windInProfile, true, false, {Tarnfeld}},
    // Firms' options for the plies of built-up members
    {&O::mostPlies, 4, {Tarnfeld, Pernholm, Brevanne, Zelterra}},
    {&O::sclPliesByWidth, true, {Tarnfeld, Pemrose, Morvik}},
    {&O::twoPlyGlulamStuds, true, {Pemrose}},
    {&O::glulamPliesByWidth, true, {Pemrose}},
    {&O::glulamWideFrom, 5.5f, 5.5f * 25.4f, {Pemrose}},
    {&O::builtUpConnections, true, {Ostrevin, Pemrose, Folvey}},
    {&O::builtUpBeamsOfOwnGlulam, false, true, {Pemrose}},
    // Firms' options for design strengths
    {&O::noSystemFactorOfSCL, true, {Pernholm}},
    {&O::systemFactorOfIJoists, true, {Drumlett, Ulvenar, Ostrevin}},
    {&O::systemFactorBySpecies, true, {Drumlett, Pemrose, Zelterra}},
    {&O::repetitiveFactorOfIJoists, true, {Drumlett, Pemrose, Zelterra}},
    {&O::weakAxisOfSCLInCanada, false, true, {Tarnfeld, Pemrose}},
    {&O::weakAxisOfSCLInCanada, true, {Pernholm}},
    {&O::weakAxisOfSCLInUS, true, {Pernholm}},
    {&O::weakAxisOfSCLInUS, true, false, {Pemrose, Zelterra}},
    {&O::weakAxisOfCustomGlulam, false, true, {Pemrose}},
    {&O::ownDeepSCL, true, {Pernholm}},
    {&O::ownRulesOfDryBeams, true, {Pemrose}},
    {&O::ownGlulamShear, true, {Kestrom}},
    {&O::sizeFactorWithinFb, true, {Kestrom}},
    {&O::glulamModulusByDepth, true, {Kestrom}},
    {&O::glulamBendingByPlyWidth, true, {Pemrose}},
    {&O::noShearRowWhenInclined, true, {Folvey}},
    {&O::omitsSecondaryMoment, true, {Tarnfeld}},
    {&O::o86Fire2024, false, true, {Pemrose}},
    {&O::taperedJoistLimits, true, {Ostrevin}},
    {&O::strictRatioLimit, true, {Ulvenar, Ostrevin}},
    // Firms' options for the design of bearings
    {&O::leastBearingAlways, true, {Pemrose}},
    {&O::ownLongestEndBearing, true, {Zelterra}},
    {&O::longestEndBearing, 88.9f, {Zelterra}},
    {&O::longestInteriorBearing, 139.7f, {Pemrose}},
    {&O::shortestJoistBearingInterior, 44.5f, {Pemrose}},
    {&O::longestJoistBearingInterior, 88.9f, {Pemrose}},
    {&O::shortestJoistBearingAtEnds, 88.9f, {Pemrose}},
    {&O::longestJoistBearingAtEnds, 88.9f, {Pemrose}},
    {&O::bearingDurationFactor, true, {Ulvenar, Ostrevin, Pemrose}},
    {&O::bearingByFormula, true, {Ulvenar, Ostrevin}},
    {&O::ijoistRuleSet, 0, {Tarnfeld}},
    {&O::ijoistRuleSet, 1, {Drumlett}},
    {&O::ijoistRuleSet, 6, {Ostrevin}},
    {&O::ijoistRuleSet, 3, {Pemrose}},
    {&O::ijoistRuleSet, 4, {Morvik}},
    {&O::ijoistRuleSet, 5, {Zelterra}},
    {&O::squashBlocks, true, {Pemrose}},
    {&O::leadsLoadsPastJoists, true, {Drumlett}},
    // Firms' options for the reinforcement of I-joists
    {&O::reinforcesJoists, true, {Tarnfeld, Pemrose, Morvik, Zelterra}},
    {&O::reinforcesJoists, true, false, {Drumlett}},
    {&O::reinforcementInForms, true, {Tarnfeld, Pemrose, Morvik, Zelterra}},
    {&O::reinforcementInForms, true, false, {Drumlett}},
    {&O::reinforcesOnlyAtCantilevers, true, {Drumlett, Zelterra}},
    {&O::reinforcesEndSupports, false, true, {Morvik}},
    {&O::cantileversAloneReinforced, true, {Zelterra}},
    {&O::longestReinforcedCantilever, 24.0f, {Drumlett}},
    {&O::reinforcementReach, 304.8f, {Morvik}},
    {&O::cantileverRuleSet, 1, {Drumlett}},
    {&O::cantileverRuleSet, 3, {Pemrose}},
    {&O::cantileverRuleSet, 5, {Zelterra}},
    {&O::joistsAsReinforcement, true, {Drumlett}},
    {&O::cutoffBeforeTwoPanels, true, {Pemrose}},
    {&O::searchesPanelThickness, true, {Morvik}},
    {&O::checksReinforcementFasteners, true, {Drumlett}},
    {&O::reinforcementBears, true, {Drumlett, Pemrose, Zelterra}},
    {&O::reinforcementStiffens, false, {Pemrose, Morvik, Zelterra}},
    {&O::bearingBeyondLongest, true, {Pemrose, Morvik, Zelterra}},
    // Firms' options for holes and windows in webs
    {&O::webHoleInput, true, {Tarnfeld, Drumlett, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::checksWebHoles, true, {Tarnfeld, Drumlett, Ostrevin, Pemrose, Morvik, Zelterra}},
    {&O::saysOpenings, true, {Drumlett}},
    {&O::kindsOfOpenings, true, {Pemrose, Morvik, Zelterra}},
    {&O::glulamOpenings, true, {Pemrose}},
    {&O::ductChases, true, {Pemrose, Zelterra}},
    {&O::reinforcedWindows, true, {Morvik}},
    {&O::placesWindows, true, {Morvik}},
    // Firms' options for deflections
    {&O::deflectionLimitTable, true, {Pernholm, Ulvenar, Ostrevin, Brevanne, Pemrose, Folvey}},
    {&O::panelLimitRows, 3, {Pemrose}},
    {&O::cantileverLimitsSinceVersion, 34, {Folvey}},
    {&O::offersIgnoringCantilevers, true, {Drumlett, Selvarn, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra, Folvey}},
    {&O::deflectionDefaultsForJoists, true, {Ulvenar, Ostrevin}},
    {&O::deflectionLimitsOfResults, false, true, {Pemrose}},
    {&O::newLimitsReachMember, true, {Ulvenar, Ostrevin, Folvey}},
    {&O::signedDeflections, false, {Drumlett, Ulvenar, Ostrevin}},
    {&O::alwaysDeadDeflection, true, {Gravenholt}},
    // Firms' options for floors and vibration
    {&O::floorLibrary, false, true, {Pemrose}},
    {&O::floorAssemblyInFiles, false, true, {Drumlett, Pemrose, Zelterra}},
    {&O::floorAssemblyInFiles, true, {Ulvenar, Ostrevin, Morvik}},
    {&O::supportingMemberInFiles, true, {Drumlett, Morvik}},
    {&O::vibrationByMemberKind, true, {Pemrose}},
    {&O::vibrationByJoist, false, true, {Drumlett}},
    {&O::residentialUse, true, {Pemrose}},
    {&O::panelVibration, true, {Pemrose}},
    {&O::fixedSpanAdjustment, true, {Pemrose}},
    {&O::compositeAction, true, {Ostrevin, Pemrose}},
    {&O::compositeAction, true, false, {Morvik, Zelterra}},
    {&O::compositeShare, 0.45f, {Morvik}},
    {&O::compositeGainByDepth, true, {Tarnfeld}},
    {&O::listedCompositeStiffness, true, {Drumlett}},
    {&O::noCompositeRoofJoists, true, {Pemrose}},
    {&O::bareJoistLimit, true, {Drumlett}},
    {&O::floorDeflectionCheck, true, {Tarnfeld}},
    {&O::subfloorsByThicknessClass, true, false, {Morvik}},
    {&O::sixSubfloors, true, false, {Pemrose}},
    {&O::fourSubfloors, true, {Zelterra}},
    {&O::strongbacks, true, {Morvik}},
    {&O::bridging, false, true, {Tarnfeld}},
    {&O::strapsFromFirstSupport, true, {Morvik}},
    {&O::strappingAtBracing, true, {Pemrose}},
    {&O::axialStiffnessOfSection, true, {Tarnfeld, Pemrose, Zelterra}},
    {&O::vibrationByClearSpan, true, {Tarnfeld, Morvik, Zelterra}},
    {&O::vibrationSpanTolerance, 0.254f, {Pemrose, Zelterra}},
    {&O::vibrationSpanTolerance, 10.16f, {Morvik}},
    {&O::vibrationSpanRounding, 0, {Tarnfeld, Pemrose}},
    {&O::vibrationSpanRounding, 2, {Morvik}},
    {&O::roundedVibrationMethod, true, {Tarnfeld}},
    {&O::twoVibrationFormulas, true, {Morvik}},
    {&O::webModulus, 5174.0f, {Tarnfeld, Morvik}},
    {&O::webModulus, 4482.0f, {Drumlett}},
    {&O::webModulusInSecondFormula, 4826.0f, {Tarnfeld}},
    {&O::webGroove, 14.1f, {Tarnfeld, Morvik}},
    {&O::webGroove, 12.7f, {Drumlett}},
    {&O::webThickness, 9.525f, {Tarnfeld, Drumlett, Morvik}},
    // Firms' options for the design report
    {&O::reactionsWithoutBearings, true, {Ulvenar, Ostrevin}},
    {&O::reinforcementRow, true, {Tarnfeld}},
    {&O::productReportedInForces, 1, {Pemrose}},
    {&O::productReportedInForces, 15, {Zelterra}},
    {&O::plainVibrationRatio, true, {Drumlett, Ulvenar, Ostrevin, Pemrose}},
    {&O::joistsNamedByDepth, true, {Ulvenar, Ostrevin}},
    {&O::joistsNamedByFirm, true, {Pemrose}},
    {&O::numberedPlies, true, {Ulvenar, Ostrevin}},
    {&O::bearingFractions, 4, {Ulvenar, Zelterra}},
    {&O::bearingFractions, 16, {Ostrevin, Pemrose, Morvik}},
    {&O::noFloorDescription, true, {Ulvenar, Ostrevin}},
    {&O::ijoistNoteText, 783, {Tarnfeld}},
    {&O::ijoistNoteText, 842, 841, {Pemrose}},
    {&O::designNoteText, 939, {Pernholm}},
    {&O::designNoteText, 716, {Pemrose}},
    {&O::importanceFactorNote, true, {Tarnfeld, Pemrose, Morvik, Zelterra, Folvey}},
    {&O::thinSubfloorNote, true, {Pemrose}},
    {&O::warnsOfUnlistedSizes, false, {Ulvenar, Ostrevin}},
    {&O::saysYesAndNo, true, {Pemrose}},
    {&O::namesCombinationSource, false, {Drumlett}},
    // Firms' options for the summary page of reports
    {&O::logoAndDesignNotes, false, {Kestrom}},
    {&O::logoWidth, 2, {Pernholm}},
    {&O::logoWidth, 1, {Brevanne, Pemrose, Zelterra, Folvey}},
    {&O::versionInEditionLine, false, {Kestrom, Tarnfeld, Drumlett, Gravenholt, Morvik, Zelterra}},
    {&O::failureBanner, false, {Drumlett}},
    {&O::vibrationInHeading, true, {Ostrevin, Pemrose, Zelterra}},
    {&O::vibrationLinesOnPage, true, {Tarnfeld}},
    {&O::noRuleAboveCantilevers, true, {Morvik}},
    {&O::memberTitle, false, {Tarnfeld, Drumlett, Pemrose, Morvik, Zelterra}},
    {&O::materialInSectionLine, false, {Pemrose, Zelterra}},
    {&O::sclNamedAsProduct, true, {Tarnfeld, Zelterra}},
    {&O::plainSeparators, true, {Drumlett}},
    {&O::loadsAreNamed, true, {Tarnfeld, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra, Folvey}},
    {&O::tributaryWidthsOfIJoists, false, {Drumlett, Gravenholt, Morvik, Folvey}},
    {&O::headingOverReactions, true, {Drumlett, Pernholm, Ulvenar, Ostrevin, Pemrose, Zelterra, Folvey}},
    {&O::reactionsPerLength, true, {Drumlett, Pernholm, Pemrose, Zelterra}},
    {&O::reactionsByLoadType, false, true, {Pemrose}},
    {&O::marksUplift, true, {Drumlett}},
    {&O::signedUplift, true, {Drumlett, Ulvenar, Ostrevin}},
    {&O::smallPictures, true, {Ulvenar, Ostrevin}},
    {&O::supportsDrawnToLength, false, {Drumlett}},
    {&O::openWebDetails, false, {Ostrevin}},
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
  std::span<const Limit> deflectionLimits;
  const char *companyText = "", *speciesCaption = "", *gradeCaption = "";
  bool skipsBuiltUpGradesInStandardRelease = false;
  const char *aboutItemText = "", *productDatabaseName = "", *ownSpeciesName = "";
};
const Firm kFirms[] = {
    {Kestrom, {}, "", "", "", false},
    {Tarnfeld, kTarnfeldLimits, "Tarnfeld", "", "", true},
    {Drumlett, kDrumlettLimits, "Drumlett Fendral", "", "", true},
    {Gravenholt, {}, "", "", "", false},
    {Selvarn, {}, "", "", "", false, "", "Dravonne LVL"},
    {Pernholm, kPernholmLimits, "Pernholm", "", "", false},
    {Ulvenar, kUlvenarLimits, "Ulvenar", "Type", "", false, "About Ulvenar Membrix"},
    {Ostrevin, kOstrevinLimits, "Ostrevin", "Type", "", false, "About Ostrevin"},
    {Brevanne, kBrevanneLimits, "Brevanne", "", "", true},
    {Pemrose, kPemroseLimits, "Pemrose", "Series", "Product", false, "", "", "S-P-F"},
    {Morvik, kMorvikLimits, "Morvik Fendral", "Product Type", "Flange Material", false},
    {Zelterra, kZelterraLimits, "Zelterra Fendral", "Series", "Product", false},
    {Folvey, kFolveyLimits, "Fendral Membrix for Folvey", "", "", false},
};

}  // namespace

void ApplyFirmEdition(OXRCustomer edition, bool canada, CustomerOptions& options) {
  for (const Setting& setting : kSettings) {
    if (!setting.firms.Has(edition)) continue;
    const float value = canada ? setting.canada : setting.us;
    std::visit([&](auto field) { options.*field = static_cast<std::remove_cvref_t<decltype(options.*field)>>(value); },
               setting.field);
  }
  for (const Firm& firm : kFirms) {
    if (firm.edition != edition) continue;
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
