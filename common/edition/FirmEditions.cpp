#include "common/edition/FirmEditions.h"

#include <span>
#include <variant>

#include "common/units/Units.h"

// Each list holds what an edition sets differently from the initial values.

namespace {

using O = CustomerOptions;

struct Setting {
  std::variant<int O::*, float O::*> field;
  float us, canada;
  constexpr Setting(int O::*f, int both) : Setting(f, both, both) {}
  constexpr Setting(int O::*f, int us, int canada) : field(f), us(float(us)), canada(float(canada)) {}
  constexpr Setting(float O::*f, float both) : Setting(f, both, both) {}
  constexpr Setting(float O::*f, float us, float canada) : field(f), us(us), canada(canada) {}
};

// clang-format off
constexpr Setting kKestrom[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::tqrShearOption, 1}, {&O::tqrBendingOption, 1},
    {&O::tqrDeflectionOption, 1}, {&O::editionProductFlag, 1}, {&O::settingsOptionB, 0}, {&O::graphicalOptionC, 0}};

constexpr Setting kTarnfeld[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1}, {&O::memberClassOption, 4},
    {&O::preferencesOption, 1}, {&O::loadViewOption, 1}, {&O::frenchUserGuide, 1}, {&O::titleStringId, 11329},
    {&O::regionOverride, 1}, {&O::ijoistDatabaseOption, 1}, {&O::designDriverOptionA, 1},
    {&O::gravityCanadaOption, 1}, {&O::csaCheckOptionA, 0, 1}, {&O::memberModelOptionA, 1}, {&O::ijoistDesign, 1},
    {&O::beamViewOptionD, 1}, {&O::noteStringId, 783}, {&O::ijoistHardwareSet, 0}, {&O::reportOptionD, 1},
    {&O::editionSpacing, 487.68f}, {&O::ijoistOptionB, 1}, {&O::sclWidthRange, 1}, {&O::diagramOptionA, 0},
    {&O::ijoistDefaultA, 0}, {&O::beamViewOptionF, 1}, {&O::vibrationOptionA, 1}, {&O::designDriverOptionC, 1},
    {&O::ijoistHardwareA, 1}, {&O::beamViewOptionG, 1}, {&O::designDriverOptionE, 1}, {&O::webHoleToolbar, 1},
    {&O::analysisOptionC, 1}, {&O::conceptOptionA, 0}, {&O::designDriverOptionF, 1}, {&O::ijoistOptionF, 1},
    {&O::ijoistOptionG, 0, 1}, {&O::ijoistValueA, 5174.0f}, {&O::ijoistValueB, 4826.0f}, {&O::ijoistValueC, 14.1f},
    {&O::ijoistValueD, 9.525f}, {&O::memberAppOptionA, 1}, {&O::ijoistLengthA, 25.4f}, {&O::ijoistRuleKind, 0},
    {&O::ijoistOptionN, 1}, {&O::memberAppOptionB, 1, 0}, {&O::settingsOptionB, 1}, {&O::graphicalOptionC, 0},
    {&O::graphicalOptionF, 1}, {&O::graphicalOptionG, 1}, {&O::graphicalOptionH, 1}, {&O::graphicalOptionI, 1},
    {&O::graphicalOptionK, 0}, {&O::graphicalOptionL, 1}, {&O::graphicalOptionM, 1}, {&O::graphicalOptionN, 0},
    {&O::reportOptionJ, 1}, {&O::graphicalOptionO, 1}, {&O::gradeListOptionA, 1}};

constexpr Setting kDrumlett[] = {
    {&O::startupOption, 0}, {&O::familyMenuEnabled, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1},
    {&O::preferencesOption, 1}, {&O::loadViewOption, 1}, {&O::designOptionA, 1}, {&O::titleStringId, 11326, 11327},
    {&O::floorAssemblyInFiles, 0, 1}, {&O::lamJoistSupportOption, 1}, {&O::ijoistDatabaseOption, 1},
    {&O::dimensionValue, -1.0f}, {&O::dimensionValueB, -1.0f}, {&O::cantileverOption, 1}, {&O::reportOptionA, 1},
    {&O::deflectionOptionA, 0}, {&O::ijoistOptionA, 1}, {&O::supportingMemberInFiles, 1}, {&O::ijoistDesign, 1},
    {&O::xmlOptionA, 1, 0}, {&O::noteStringId, 0}, {&O::ijoistHardwareSet, 1}, {&O::editionSpacing, 487.68f},
    {&O::floorVibrationOptionA, 1}, {&O::diagramOptionA, 1}, {&O::diagramOptionB, 1},
    {&O::csaMaterialFactorsOption, 1}, {&O::vibrationOptionB, 1}, {&O::vibrationOptionD, 1},
    {&O::analysisFactor, 1.0f}, {&O::altDeflectionLimits, 0}, {&O::altDeflectionLimitA, 480.0f},
    {&O::altDeflectionLimitB, 240.0f}, {&O::analysisOptionA, 0}, {&O::inputViewValueB, 24.0f},
    {&O::ijoistHardwareA, 1, 0}, {&O::beamViewOptionG, 1, 0}, {&O::ijoistHardwareB, 1}, {&O::ijoistHardwareC, 1},
    {&O::ijoistHardwareD, 1}, {&O::ijoistHardwareE, 1}, {&O::ijoistHardwareKind, 1}, {&O::designDriverOptionE, 1},
    {&O::webHoleToolbar, 1}, {&O::reportOptionF, 1}, {&O::analysisOptionB, 1}, {&O::analysisOptionC, 1},
    {&O::ijoistValueA, 4482.0f}, {&O::ijoistValueC, 12.7f}, {&O::ijoistValueD, 9.525f}, {&O::ijoistOptionI, 1},
    {&O::ijoistOptionK, 1}, {&O::ijoistDataCanada, 0, 1}, {&O::settingsOptionB, 1}, {&O::graphicalOptionC, 0},
    {&O::graphicalOptionD, 1}, {&O::graphicalOptionE, 0}, {&O::graphicalOptionF, 0}, {&O::graphicalOptionG, 0},
    {&O::graphicalOptionH, 0}, {&O::graphicalOptionI, 0}, {&O::graphicalOptionJ, 0}, {&O::graphicalOptionK, 0},
    {&O::graphicalOptionL, 1}, {&O::graphicalOptionM, 1}, {&O::graphicalOptionU, 1}, {&O::graphicalOptionV, 1},
    {&O::graphicalOptionW, 0}, {&O::gradeListOptionA, 1}};

constexpr Setting kGravenholt[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::titleStringId, 11324}, {&O::reportOptionB, 1},
    {&O::xmlOptionA, 1, 0}, {&O::settingsOptionB, 1}, {&O::graphicalOptionC, 0}, {&O::graphicalOptionF, 1},
    {&O::graphicalOptionG, 1}, {&O::graphicalOptionH, 0}, {&O::graphicalOptionL, 1}, {&O::graphicalOptionM, 1}};

constexpr Setting kSelvarn[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::preferencesOption, 1}, {&O::productFlagsRequired, 1},
    {&O::productFlags, 0b1011}, {&O::productTextRequired, 1}, {&O::titleStringId, 11325}, {&O::cantileverOption, 1},
    {&O::xmlOptionA, 1, 0}, {&O::settingsOptionB, 1}, {&O::editionProductKind, 2}, {&O::graphicalOptionM, 1}};

constexpr Setting kPernholm[] = {
    {&O::startupOption, 0}, {&O::familyMenuEnabled, 1}, {&O::familyEdition, 0}, {&O::memberClassOption, 4},
    {&O::preferencesOption, 1}, {&O::inputLimitA, 0}, {&O::inputLimitB, 0}, {&O::loadViewOption, 1},
    {&O::designOptionA, 1}, {&O::titleStringId, 11336}, {&O::lamJoistSupportOption, 1}, {&O::preferencesValueA, 1},
    {&O::preferencesValueB, 0}, {&O::beamGlobalOption, 1}, {&O::settingsOptionA, 1}, {&O::csaShearOption, 1},
    {&O::pemroseLamOption, 1}, {&O::csaCheckOptionA, 1}, {&O::beamViewOptionC, 1}, {&O::gravityValueC, 0.5f},
    {&O::gravityValueD, 0.5f}, {&O::gravityValueE, 0.5f}, {&O::diagramOptionA, 1}, {&O::diagramOptionB, 1},
    {&O::settingsOptionB, 1}, {&O::graphicalOptionF, 1}, {&O::graphicalOptionG, 1}, {&O::graphicalOptionH, 1},
    {&O::graphicalOptionK, 1}, {&O::graphicalOptionL, 1}, {&O::graphicalOptionM, 1}, {&O::noteStringIdA, 939},
    {&O::graphicalOptionS, 2}, {&O::welcomeDialogOption, 1}, {&O::welcomeDialogId, 938}};

constexpr Setting kUlvenar[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1}, {&O::preferencesOption, 1},
    {&O::inputViewOption, 1}, {&O::loadViewOption, 1}, {&O::noConceptMode, 1}, {&O::noJoistDetails, 1},
    {&O::titleStringId, 7500}, {&O::floorAssemblyInFiles, 1}, {&O::lamJoistSupportOption, 1},
    {&O::kind3DatabaseAsFirstKind, 1}, {&O::ijoistDatabaseOption, 1}, {&O::startupTextOption, 1},
    {&O::cantileverOption, 1}, {&O::reportOptionA, 1}, {&O::deflectionDefaultsForJoists, 1},
    {&O::settingsOptionA, 1}, {&O::deflectionOptionA, 0}, {&O::beamViewOptionB, 1}, {&O::preferencesValueC, 1},
    {&O::reportOptionC, 1}, {&O::ijoistDesign, 1}, {&O::xmlOptionA, 1}, {&O::databaseOptionA, 1},
    {&O::editionSpacing, 487.68f}, {&O::editionSpacingB, 609.6f}, {&O::bearingListOption, 1},
    {&O::supportingMemberValue, 0}, {&O::ijoistOptionC, 1}, {&O::ijoistOptionD, 1}, {&O::diagramOptionA, 1},
    {&O::inputDefaultA, 2.5f}, {&O::inputDefaultB, 5.0f}, {&O::csaMaterialFactorsOption, 1},
    {&O::loadSharingOption, 1}, {&O::ijoistDefaultA, 0}, {&O::analysisFactor, 1.0f}, {&O::altDeflectionLimits, 1},
    {&O::altDeflectionLimitA, 360.0f}, {&O::altDeflectionLimitB, 240.0f}, {&O::analysisOptionA, 1},
    {&O::settingsOptionB, 1}, {&O::graphicalOptionI, 1}, {&O::strictRatioLimit, 1}, {&O::editionProductKind, 7},
    {&O::gradeListOption, 1}, {&O::reportOptionG, 1}, {&O::graphicalOptionM, 1}, {&O::reportOptionH, 1},
    {&O::reportOptionI, 1}, {&O::reportKindA, 4}, {&O::reportOptionK, 0}, {&O::graphicalOptionV, 1},
    {&O::reportOptionM, 1}, {&O::welcomeDialogOption, 1}, {&O::welcomeDialogId, 7501}, {&O::aboutItemOption, 1},
    {&O::titleIsFormat, 1}, {&O::beamViewOptionH, 1}, {&O::beamDocOptionC, 1}, {&O::sizeLimitOptionB, 1},
    {&O::beamViewOptionI, 1}, {&O::treatmentOption, 1}};

constexpr Setting kOstrevin[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1}, {&O::preferencesOption, 1},
    {&O::inputViewOption, 1}, {&O::loadViewOption, 1}, {&O::noConceptMode, 1}, {&O::noJoistDetails, 1},
    {&O::titleStringId, 116}, {&O::floorAssemblyInFiles, 1}, {&O::preferencesValueB, 1},
    {&O::kind3DatabaseAsFirstKind, 0}, {&O::designCheckOptionA, 1}, {&O::ijoistDatabaseOption, 1},
    {&O::cantileverOption, 1}, {&O::reportOptionA, 1}, {&O::deflectionDefaultsForJoists, 1},
    {&O::settingsOptionA, 1}, {&O::deflectionOptionA, 0}, {&O::beamViewOptionB, 1}, {&O::reportOptionC, 1},
    {&O::ijoistDesign, 1}, {&O::sectionTextOption, 1}, {&O::xmlOptionA, 1}, {&O::ijoistHardwareSet, 6},
    {&O::databaseOptionA, 1}, {&O::memberDesignOptionA, 1}, {&O::editionSpacing, 487.68f},
    {&O::editionSpacingB, 609.6f}, {&O::bearingListOption, 1}, {&O::supportingMemberValue, 0}, {&O::ijoistOptionC, 1},
    {&O::ijoistOptionD, 1}, {&O::diagramOptionA, 1}, {&O::inputDefaultA, 1.5f}, {&O::inputDefaultB, 7.25f},
    {&O::csaMaterialFactorsOption, 1}, {&O::loadSharingOption, 1}, {&O::ijoistDefaultA, 0}, {&O::vibrationOptionE, 1},
    {&O::analysisFactor, 1.0f}, {&O::altDeflectionLimits, 1}, {&O::altDeflectionLimitA, 360.0f},
    {&O::altDeflectionLimitB, 240.0f}, {&O::loadFormatOption, 1}, {&O::designDriverOptionE, 1},
    {&O::webHoleToolbar, 1}, {&O::settingsOptionB, 1}, {&O::graphicalOptionI, 1}, {&O::strictRatioLimit, 1},
    {&O::editionProductKind, 8}, {&O::gradeListOption, 1}, {&O::reportOptionG, 1}, {&O::graphicalOptionM, 1},
    {&O::reportOptionH, 1}, {&O::reportOptionI, 1}, {&O::reportKindA, 16}, {&O::graphicalOptionP, 1},
    {&O::reportOptionK, 0}, {&O::graphicalOptionV, 1}, {&O::reportOptionM, 1}, {&O::welcomeDialogOption, 1},
    {&O::welcomeDialogId, 596}, {&O::aboutItemOption, 1}, {&O::beamViewOptionH, 1}, {&O::beamDocOptionC, 1},
    {&O::sizeLimitOptionB, 1}, {&O::beamViewOptionI, 1}, {&O::treatmentOption, 1}, {&O::graphicalOptionX, 0}};

constexpr Setting kBrevanne[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::memberClassOption, 4}, {&O::preferencesOption, 1},
    {&O::loadViewOption, 1}, {&O::designOptionA, 1}, {&O::titleStringId, 11335}, {&O::settingsOptionA, 1},
    {&O::xmlOptionA, 1, 0}, {&O::graphicalOptionM, 1}, {&O::graphicalOptionS, 1}};

constexpr Setting kPemrose[] = {
    {&O::checkForUpdates, 1}, {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1},
    {&O::memberClassOption, 5}, {&O::preferencesOption, 1}, {&O::loadViewOption, 1}, {&O::designOptionA, 1},
    {&O::titleStringId, 11328, 11322}, {&O::connectionTitleStringId, 11387, 11386}, {&O::floorAssemblyInFiles, 0, 1},
    {&O::sheathingOption, 1}, {&O::databaseEditorAllowed, 1}, {&O::reportNoteOption, 1},
    {&O::lamJoistSupportOption, 1}, {&O::floorVibrationOption, 1}, {&O::conceptGridMode, 3},
    {&O::conceptGridOption, 1}, {&O::preferencesGateA, 1}, {&O::preferenceOptionForAllMembers, 0},
    {&O::preferencesGateB, 1}, {&O::conceptFloorOption, 1}, {&O::panelOption, 1}, {&O::gravityDefaultA, 1},
    {&O::skipRunPrecheck, 0}, {&O::designCheckOptionA, 1}, {&O::floorLibrary, 0, 1}, {&O::designCheckOptionB, 0},
    {&O::o86FireOption, 0, 1}, {&O::regionOverride, 1}, {&O::ijoistDatabaseOption, 1}, {&O::shearOptionA, 0},
    {&O::beamGlobalOption, 1}, {&O::bendingOptionA, 1}, {&O::designSettingsOptionA, 0}, {&O::noPrimaryDatabase, 0},
    {&O::usageListOption, 1}, {&O::loadInputOptionA, 0}, {&O::designOptionB, 1}, {&O::cantileverOption, 1},
    {&O::gravityValueA, 0}, {&O::reportOptionA, 1}, {&O::settingsOptionA, 1}, {&O::deflectionCheckOptionA, 0, 1},
    {&O::designOptionC, 0, 1}, {&O::deflectionOptionA, 1}, {&O::weakAxisOption, 0, 1}, {&O::glulamOptionA, 1},
    {&O::glulamWidthRange, 1}, {&O::glulamWidthLimit, 5.5f, 5.5f * 25.4f}, {&O::glulamWidthCaseBelow, 2},
    {&O::glulamWidthCaseAbove, 1}, {&O::editionProductFlag, 1}, {&O::pemroseSingleSpanOption, 1},
    {&O::supportRuleOption, 1}, {&O::csaCheckOptionA, 0, 1}, {&O::beamViewOptionC, 1, 0}, {&O::beamDocOptionA, 1},
    {&O::gravityValueC, 1.5f}, {&O::gravityValueD, 3.0f}, {&O::reportOptionC, 1}, {&O::designOptionD, 1},
    {&O::gravityValueE, 0.0f}, {&O::ijoistDesign, 1}, {&O::beamViewOptionD, 1}, {&O::xmlOptionA, 1, 0},
    {&O::noteStringId, 842, 841}, {&O::ijoistHardwareSet, 3}, {&O::ijoistEndValueA, 139.7f}, {&O::floorValueA, 44.5f},
    {&O::floorValueB, 88.9f}, {&O::floorValueC, 88.9f}, {&O::floorValueD, 88.9f}, {&O::floorOptionA, 1},
    {&O::beamViewOptionE, 0, 1}, {&O::editionSpacing, 487.68f}, {&O::editionSpacingB, 406.4f}, {&O::ijoistOptionB, 1},
    {&O::ijoistOptionC, 1}, {&O::sclWidthRange, 1}, {&O::diagramOptionA, 1}, {&O::diagramOptionB, 1},
    {&O::ijoistDefaultA, 0}, {&O::beamViewOptionF, 1}, {&O::vibrationOptionE, 1}, {&O::vibrationOptionH, 1, 0},
    {&O::ijoistHardwareA, 1}, {&O::beamViewOptionG, 1}, {&O::ijoistHardwareE, 1}, {&O::ijoistHardwareKind, 3},
    {&O::ijoistHardwareF, 1}, {&O::ijoistHardwareH, 0}, {&O::ijoistHardwareI, 1}, {&O::designDriverOptionE, 1},
    {&O::webHoleToolbar, 1}, {&O::loadInputOptionB, 1}, {&O::loadInputOptionC, 1}, {&O::analysisOptionC, 1},
    {&O::graphicalOptionB, 1}, {&O::designDriverOptionF, 0}, {&O::ijoistOptionF, 0}, {&O::ijoistOptionH, 0},
    {&O::ijoistOptionI, 1}, {&O::ijoistOptionJ, 1}, {&O::ijoistOptionK, 1}, {&O::ijoistLengthA, 0.254f},
    {&O::ijoistRuleKind, 0}, {&O::ijoistOptionN, 1}, {&O::gravitySettingsOptionA, 1}, {&O::gravitySettingsOptionB, 1},
    {&O::settingsOptionB, 1}, {&O::graphicalOptionC, 1}, {&O::graphicalOptionF, 1}, {&O::graphicalOptionG, 1},
    {&O::graphicalOptionH, 1}, {&O::graphicalOptionI, 1}, {&O::graphicalOptionK, 0}, {&O::graphicalOptionL, 1},
    {&O::editionProductKind, 3}, {&O::graphicalOptionM, 1}, {&O::reportOptionJ, 1}, {&O::noteStringIdA, 716},
    {&O::reportKindA, 16}, {&O::graphicalOptionP, 1}, {&O::graphicalOptionR, 0}, {&O::graphicalOptionS, 1},
    {&O::ijoistOptionO, 0}, {&O::ijoistOptionP, 1}, {&O::graphicalOptionT, 0, 1}, {&O::reportKindB, 1},
    {&O::pageHeaderOption, 1}, {&O::reportOptionN, 1}, {&O::sizeLimitOption, 0}, {&O::graphicalOptionW, 1},
    {&O::treatmentOption, 1}, {&O::reportOptionO, 1}, {&O::ijoistOptionQ, 1}};

constexpr Setting kMorvik[] = {
    {&O::officeChoice, -2}, {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1},
    {&O::preferencesOption, 1}, {&O::loadViewOption, 1}, {&O::titleStringId, 11323}, {&O::jointOption, 1},
    {&O::floorAssemblyInFiles, 1}, {&O::loadSideOption, 1}, {&O::regionOverride, 1}, {&O::ijoistDatabaseOption, 1},
    {&O::shearOptionA, 0}, {&O::cantileverOption, 1}, {&O::memberModelOptionA, 0}, {&O::supportingMemberInFiles, 1},
    {&O::reportOptionC, 1}, {&O::ijoistDesign, 1}, {&O::beamViewOptionD, 1}, {&O::xmlOptionA, 1, 0},
    {&O::noteStringId, 0}, {&O::ijoistHardwareSet, 4}, {&O::editionSpacing, 487.68f}, {&O::editionSpacingB, 406.4f},
    {&O::floorVibrationOptionA, 1}, {&O::ijoistOptionB, 1}, {&O::sclWidthRange, 1}, {&O::ijoistOptionE, 1},
    {&O::databaseOptionB, 1}, {&O::ijoistDefaultA, 0}, {&O::vibrationOptionE, 1, 0}, {&O::vibrationValueA, 0.45f},
    {&O::vibrationOptionG, 1, 0}, {&O::ijoistHardwareA, 1}, {&O::beamViewOptionG, 1}, {&O::ijoistHardwareE, 0},
    {&O::ijoistHardwareH, 0}, {&O::ijoistHardwareI, 1}, {&O::ijoistHardwareLength, 304.8f},
    {&O::ijoistHardwareJ, 0, 1}, {&O::ijoistHardwareK, 1}, {&O::designDriverOptionE, 1}, {&O::webHoleToolbar, 1},
    {&O::loadInputOptionB, 1}, {&O::ijoistDesignOptionA, 1}, {&O::analysisOptionC, 1}, {&O::runOptionA, 1},
    {&O::conceptOptionA, 0}, {&O::designDriverOptionF, 1}, {&O::ijoistOptionF, 0}, {&O::ijoistValueA, 5174.0f},
    {&O::ijoistValueC, 14.1f}, {&O::ijoistValueD, 9.525f}, {&O::memberAppOptionA, 1}, {&O::ijoistOptionL, 1},
    {&O::ijoistLengthA, 10.16f}, {&O::ijoistRuleKind, 2}, {&O::ijoistOptionM, 1}, {&O::settingsOptionB, 1},
    {&O::graphicalOptionC, 0}, {&O::graphicalOptionF, 1}, {&O::graphicalOptionG, 1}, {&O::graphicalOptionH, 0},
    {&O::graphicalOptionI, 1}, {&O::graphicalOptionK, 0}, {&O::graphicalOptionL, 1}, {&O::editionProductKind, 13},
    {&O::graphicalOptionM, 1}, {&O::reportOptionJ, 1}, {&O::reportKindA, 16}, {&O::graphicalOptionQ, 1},
    {&O::skipBuiltUpGrades, 1}};

constexpr Setting kZelterra[] = {
    {&O::startupOption, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 1}, {&O::memberClassOption, 4},
    {&O::preferencesOption, 1}, {&O::loadViewOption, 1}, {&O::titleStringId, 11331, 11330},
    {&O::floorAssemblyInFiles, 0, 1}, {&O::sheathingOption, 0}, {&O::databaseEditorAllowed, 1},
    {&O::reportNoteOption, 0}, {&O::designPageOption, 1}, {&O::lamJoistSupportOption, 1}, {&O::regionOverride, 1},
    {&O::ijoistDatabaseOption, 1}, {&O::cantileverOption, 1}, {&O::gravityValueA, 0}, {&O::designOptionC, 0},
    {&O::deflectionOptionA, 1}, {&O::weakAxisOption, 0}, {&O::editionProductFlag, 0}, {&O::beamViewOptionC, 1, 0},
    {&O::reportOptionC, 1}, {&O::ijoistEndOption, 1}, {&O::ijoistEndValue, 88.9f}, {&O::ijoistDesign, 1},
    {&O::beamViewOptionD, 1}, {&O::xmlOptionA, 1, 0}, {&O::noteStringId, 0}, {&O::ijoistHardwareSet, 5},
    {&O::editionSpacing, 487.68f}, {&O::editionSpacingB, 406.4f}, {&O::sclWidthRange, 0}, {&O::diagramOptionA, 1},
    {&O::diagramOptionB, 1}, {&O::ijoistDefaultA, 0}, {&O::beamViewOptionF, 0}, {&O::vibrationOptionE, 1, 0},
    {&O::subfloorOption, 1}, {&O::ijoistHardwareA, 1}, {&O::beamViewOptionG, 1}, {&O::ijoistHardwareB, 1},
    {&O::ijoistHardwareE, 1}, {&O::ijoistHardwareKind, 5}, {&O::ijoistHardwareF, 0}, {&O::ijoistHardwareG, 0},
    {&O::ijoistHardwareH, 0}, {&O::ijoistHardwareI, 1}, {&O::designDriverOptionD, 1}, {&O::designDriverOptionE, 1},
    {&O::webHoleToolbar, 1}, {&O::loadInputOptionB, 1}, {&O::loadInputOptionC, 1}, {&O::analysisOptionC, 1},
    {&O::designDriverOptionF, 1}, {&O::ijoistOptionF, 0}, {&O::ijoistOptionH, 0}, {&O::ijoistOptionI, 1},
    {&O::ijoistOptionJ, 1}, {&O::ijoistOptionK, 1}, {&O::ijoistLengthA, 0.254f}, {&O::ijoistRuleKind, 1},
    {&O::ijoistOptionN, 1}, {&O::settingsOptionB, 1}, {&O::graphicalOptionC, 0}, {&O::graphicalOptionF, 1},
    {&O::graphicalOptionG, 1}, {&O::graphicalOptionH, 1}, {&O::graphicalOptionI, 1}, {&O::graphicalOptionK, 0},
    {&O::graphicalOptionL, 1}, {&O::editionProductKind, 14}, {&O::graphicalOptionM, 1}, {&O::reportOptionJ, 1},
    {&O::graphicalOptionO, 1}, {&O::reportKindA, 4}, {&O::graphicalOptionP, 1}, {&O::graphicalOptionR, 0},
    {&O::graphicalOptionS, 1}, {&O::ijoistOptionP, 0}, {&O::reportKindB, 15}, {&O::sizeLimitOption, 0},
    {&O::graphicalOptionW, 1}, {&O::treatmentOption, 1}, {&O::gradeListOptionA, 1}, {&O::loadInputOptionD, 1}};

constexpr Setting kFolvey[] = {
    {&O::startupOption, 0}, {&O::familyMenuEnabled, 0}, {&O::familyEdition, 0}, {&O::newDocumentKind, 0},
    {&O::preferencesOption, 1}, {&O::inputLimitB, 0}, {&O::noConceptMode, 1}, {&O::titleStringId, 11334},
    {&O::lamJoistSupportOption, 0}, {&O::projectCommandKind, 1}, {&O::beamViewOptionA, 1},
    {&O::kind3DatabaseAsFirstKind, 1}, {&O::designCheckOptionA, 1}, {&O::shearOptionB, 1}, {&O::beamGlobalOption, 1},
    {&O::cantileverOption, 1}, {&O::gravityValueA, 0}, {&O::settingsOptionA, 1}, {&O::defaultValuesFileVersion, 34},
    {&O::beamViewOptionB, 1}, {&O::noteStringId, 0}, {&O::diagramOptionA, 1}, {&O::diagramOptionB, 0},
    {&O::settingsOptionB, 1}, {&O::graphicalOptionC, 1}, {&O::graphicalOptionF, 1}, {&O::graphicalOptionG, 1},
    {&O::graphicalOptionH, 0}, {&O::graphicalOptionI, 1}, {&O::graphicalOptionL, 1}, {&O::graphicalOptionM, 1},
    {&O::reportOptionJ, 1}, {&O::graphicalOptionS, 1}};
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
  const char *companyText = "", *gradeCaptionA = "", *gradeCaptionB = "";
  bool skipsBuiltUpGradesInStandardRelease = false;
  const char *aboutItemText = "", *productDatabaseName = "", *defaultSpecies = "";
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
    options.gradeCaptionA = firm.gradeCaptionA;
    options.gradeCaptionB = firm.gradeCaptionB;
    if (firm.skipsBuiltUpGradesInStandardRelease) options.skipBuiltUpGrades = VersionKind == VERSION_KIND::Standard;
    options.aboutItemText = firm.aboutItemText;
    options.productDatabaseName = options.productDatabaseNameUS = firm.productDatabaseName;
    options.defaultSpecies = firm.defaultSpecies;
  }
}
