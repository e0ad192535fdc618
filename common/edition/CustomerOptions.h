#pragma once
// What the running edition offers. One record for the process, filled at start-up by InitEdition; tests may fill it for
// either country. Lengths given in mm or in are converted where they are used.
#include <array>
#include <string>

#include "common/edition/DeflectionLimitTable.h"

// The rows of the edition table. Rules ask for an option, never for one of these.
enum class OXRCustomer : int {
  Standard = 0,
  Kestrom,
  Tarnfeld,
  Drumlett,
  Gravenholt,
  Selvarn,
  Pernholm,
  Ulvenar,
  Ostrevin,
  Brevanne,
  Pemrose = 12,
  Morvik,
  Zelterra,
  Folvey,
  AnyOrDeveloper
};

struct CustomerOptions {
  OXRCustomer edition = OXRCustomer::Standard;

  // --- The programs: names, folders, boxes, help ---
  int officeChoice = -1;  // of two; -1 one office, -2 not chosen yet
  bool checkForUpdates = false;
  bool startupOption = true;  // set for the firms; nothing asks for it
  bool suiteFolders = true;   // folders, start documents and code PDFs of the suite
  bool englishUserGuide = false;
  bool frenchUserGuide = false;
  int titleStringId = 2;            // of Membrix
  int connectionTitleStringId = 0;  // of Bindero
  bool titleWithVersion = true;
  bool titleIsFormat = false;  // the title has a place for the version
  std::string companyText;     // page header, edition line
  bool countryInProductName = false;
  bool ownWelcomeBox = false;                    // with a template of its own
  int welcomeDialogId = 0;                       // that template
  bool ownAboutItem = false;                     // the about item of the menu has a text of its own
  std::string aboutItemText;                     // that text
  std::array<std::string, 3> regionVersionText;  // the country in the about box
  int folderVersionNumber = -1;                  // version in a data folder's name; nothing asks for it
  int beamResourceId = 0;                        // beam menu and toolbar without web holes; nothing asks for it
  bool databaseEditorAllowed = false;            // a firm's edition may start Tabwright
  bool projectCommandOpensCompany = false;       // the project command opens the settings at the company's page
  bool o86EditionMenus = false;                  // commands for the Canadian code
  bool tqrSince2018 = true;                      // US rules and texts of TQR 2018 and later instead of 2015

  // --- Materials and databases ---
  std::string productDatabaseName;  // of the edition's own materials in Canada
  std::string productDatabaseNameUS;
  // Nothing asks for these five.
  bool productFlagsRequired = false;      // the edition knows its materials by `productFlags`
  int productFlags = 0;                   // bit n: product n belongs to the edition
  bool productTextRequired = false;       // they carry its text too
  bool kind3DatabaseAsFirstKind = false;  // a database of kind 3 is taken for one of kind 1
  bool skipBuiltUpGrades = false;         // grades of built-up columns are not looked for at start-up
  bool shortMaterialLists = false;
  bool offersCLT = false;          // floor, roof and wall panels
  bool ijoistProductData = false;  // I-joists bring their own: bearing lengths, web stiffeners, reinforcement, floor
  bool flangeModulusByGrade = false;
  bool bearingByIJoistSection = false;  // since version 30 of the file
  bool listsExteriorBearing = false;    // in the grades of I-joists
  bool listsIntermediateBearing = false;
  bool systemFactorByGrade = false;      // off: I-joists are designed without load sharing
  bool listedPanelValues = false;        // CLT by the catalogue; off: computed from the layers
  bool alwaysLoadsFloorLibrary = false;  // strapping and floor assemblies, whatever the design code
  int productLine = 0;                   // the firm's joists
  std::string ownSpeciesName;            // what reports call the wood of its joists

  // --- New documents and defaults ---
  bool newBeamsAreJoists = false;
  int defaultSpeciesIndex = -1;  // -1 none
  int defaultGradeIndex = -1;
  bool bracedAlongTop = false;   // new beams are, and their slope is not called pitch
  bool offersPitch = false;      // slopes as rise and run
  bool texturesInPrint = false;  // by default, as the next four
  bool projectedSpanLines = false;
  int glulamGradeType = 0;
  bool printToFit = false;
  bool ignoresCantileversAtFirst = false;  // their deflections
  float defaultEccentricity = 0.1667f;     // of the loads on columns, in depths
  float leastBearingAtEnds = 0.5f;         // in, as the next
  float leastBearingInterior = 0.5f;
  float defaultBendRatio = 0.5f;
  float defaultBearingLength = 0;  // in; 0 the program's own
  float longestListedBearing = 0;  // in; 0 no limit
  int bearingLengthRule = -1;      // for new supports; -1 the program's own
  int defaultWebStiffeners = 0;    // 0 unknown
  bool ijoistsShareLoadAtFirst = true;
  bool vibrationDesignAtFirst = false;
  bool spacingsOfUS = false;             // in Canada too
  float extraSpacing = 0;                // mm: in the lists
  float defaultJoistSpacing = 0;         // mm
  bool fiveSpacings = false;             // in the lists of joists
  bool newTypeClearsLoads = false;       // of the member
  bool lineLoadsFollowMaterial = false;  // residential joists carry theirs on the design span only

  // --- What forms offer ---
  bool noConceptMode = false;
  bool noJoistDetails = false;
  bool usageListOption = true;  // set by one edition; nothing asks for it
  bool roofBeamUsage = true;    // apart from that of floor beams
  bool roofPurlins = false;
  bool joistHeaders = false;
  bool saysApplication = false;    // for the member type; "Product options" for the material
  bool saysAxialRotation = false;  // for "Oblique angle"
  std::string speciesCaption;      // over the species of I-joists
  std::string gradeCaption;
  bool spansCentreToCentre = false;
  bool oneSpanOpenWebJoists = false;
  bool typedJoistDepths = false;    // between the listed ones
  bool typedSizesUnmarked = false;  // no "*" and no hint; the unit reads "/mem"
  bool sizesPerPly = true;          // of built-up members
  bool sheathingOnlyChosen = false;
  bool typedSheathingThickness = false;
  bool repetitiveMemberCheck = false;  // in place of the list of load sharing
  bool onlyTrussesShareLoad = false;
  bool editsTreatmentFactors = true;  // fire retardant and incising
  bool noTreatedIJoists = false;
  bool typedFireDuration = false;  // minutes
  bool firmsForms = false;         // bearing of notches and columns as two firms enter it
  bool hangerLibrary = false;      // joist hangers are chosen from it
  bool noLayupsOfGlulam = false;
  bool designPageOption = false;  // set for the firms; nothing asks for it
  bool spanTables = false;
  bool spanTablesOfAllMaterials = false;
  bool spanTablesInBeta = false;  // and called so
  bool webHoleTables = false;
  bool groupsEditMemberDetails = true;  // the design groups of a concept plan
  bool tellsOfChangedWidths = false;

  // --- Loads ---
  bool concentratedLiveLoad = false;  // 2000 lb, on joists and panels
  bool concentratedLiveLoadOnBeams = false;
  float concentratedLoadDuration = 1;  // factor
  bool shearShareOfConcentratedLoad = false;
  bool concentratedLoadSpreads = false;    // over adjacent joists
  bool ownConcentratedLoadLimits = false;  // deflection limits of its own
  float concentratedLoadLimitLive = 480;   // x of L/x
  float concentratedLoadLimitTotal = 240;
  bool pointLoadsAcrossJoists = false;  // a point load may be entered as a line load across joists and panels
  bool loadSideOfBeams = false;         // the face that a load comes from
  bool joistLoadsOnBeams = false;       // area loads of continuous joists
  bool inPlaneLoadsOnPanels = false;    // of walls
  bool noExteriorSurface = false;       // is entered
  bool eccentricityAsFraction = true;
  bool automaticEccentricity = true;  // of the loads on columns
  bool windInProfile = false;         // wind speed, importance and exposure are kept there

  // --- Plies ---
  int mostPlies = 5;  // unless the material sets them
  bool sclPliesByWidth = false;
  bool twoPlyGlulamStuds = false;
  bool glulamPliesByWidth = false;
  float glulamWideFrom = 0;  // in or mm, as stored
  int mostPliesOfNarrowGlulam = 2;
  int mostPliesOfWideGlulam = 1;
  bool builtUpConnections = false;       // and the net section at their bolts
  bool builtUpBeamsOfOwnGlulam = false;  // nothing asks for it

  // --- Strength ---
  bool noSystemFactorOfSCL = false;
  bool systemFactorOfIJoists = false;      // 1.07
  bool systemFactorBySpecies = false;      // of the flanges
  bool repetitiveFactorOfIJoists = false;  // by spacing
  bool weakAxisOfSCLInCanada = false;      // has values
  bool weakAxisOfSCLInUS = false;
  bool weakAxisOfCustomGlulam = false;    // Canada
  bool ownDeepSCL = false;                // over 14 in
  bool ownRulesOfDryBeams = false;        // of the firm's glulam
  bool ownGlulamShear = false;            // the section has a factor
  bool sizeFactorWithinFb = false;        // about the weak axis
  bool glulamModulusByDepth = false;      // lower beyond a limit
  bool glulamBendingByPlyWidth = false;   // off: by the width of the laminations
  bool ijoistShearBesideSupport = false;  // off: at its face
  bool noShearRowWhenInclined = false;    // Canada
  bool omitsSecondaryMoment = false;
  bool publishedMinimumModulus = false;  // Emin rounded to 10 000 psi
  bool noFireDesign = false;
  bool fireMembranes = false;       // of walls and joists, in Canada
  bool o86Fire2024 = false;         // fire design by CSA O86-24 can be chosen
  bool taperedJoistLimits = false;  // their range of depths and their uplift are checked
  bool skipRunPrecheck = false;     // a Canadian one
  bool strictRatioLimit = false;    // ratios in percent, largest 1.0005 instead of 1.005

  // --- Bearing ---
  bool keepsRequiredBearing = false;  // though more is provided; load-duration factors cannot be entered
  bool leastBearingAlways = false;    // fixed and least lengths
  bool ownLongestEndBearing = false;
  float longestEndBearing = 0;  // mm, as all that follow
  float longestInteriorBearing = 0;
  float shortestJoistBearingInterior = 0;
  float longestJoistBearingInterior = 0;
  float shortestJoistBearingAtEnds = 0;
  float longestJoistBearingAtEnds = 0;
  bool bearingDurationFactor = false;  // of listed values
  bool bearingByFormula = false;       // of some I-joists
  int ijoistRuleSet = -1;              // for bearing, reinforcement and web holes; -1 none
  bool squashBlocks = false;           // under point loads on a support
  bool leadsLoadsPastJoists = false;   // the same without a row in the report

  // --- Reinforcement of I-joists ---
  bool reinforcesJoists = false;  // at supports; the design repeats until it settles
  bool reinforcementInForms = false;
  bool reinforcesOnlyAtCantilevers = false;  // with the kind that the user chose
  bool reinforcesByShearWhereAsked = false;  // and only there
  bool reinforcesEndSupports = true;  // and counts loads on the cantilever; not with `reinforcesOnlyAtCantilevers`
  bool cantileversAloneReinforced = false;  // without a point load
  float longestReinforcedCantilever = -1;   // in; -1 no limit
  float reinforcementReach = 609.6f;        // mm: longest cantilever that it counts for, farthest point load
  int cantileverRuleSet = -1;               // -1 none
  bool joistsAsReinforcement = false;
  bool cutoffBeforeTwoPanels = false;
  bool searchesPanelThickness = false;  // in place of the plain list of kinds
  bool checksReinforcementFasteners = false;
  bool reinforcementBears = false;  // adds bearing resistance
  bool reinforcementStiffens = true;
  bool reinforcementOfProfile = false;  // strength by [Reinforcement] Vr, Br
  bool bearingBeyondLongest = false;    // what is required may exceed what the product allows

  // --- Holes and windows in webs ---
  bool webHoleInput = false;    // toolbar, mode of the load form
  bool checksWebHoles = false;  // draws and reports them
  bool saysOpenings = false;    // for "holes"
  bool kindsOfOpenings = false;
  bool glulamOpenings = false;
  bool ductChases = false;
  bool reinforcedWindows = false;
  bool placesWindows = false;
  bool edgesOfRoundHoles = false;  // are analysed
  bool partialLoadingAtHoles = false;

  // --- Deflection ---
  bool deflectionLimitTable = false;               // by member type
  DeflectionLimitTable defaultDeflectionLimits{};  // x of L/x by member; row 3 is also asked by usage
  int panelLimitRows = 0;                          // rows of that table for panels; 0 no panels
  int cantileverLimitsSinceVersion = 0;            // of the settings' file; 0 that row is left out
  float cantileverLimitLive = -1;                  // in or mm, as stored; -1 none
  float cantileverLimitPermanent = -1;
  float cantileverLimitTotal = -1;
  bool offersIgnoringCantilevers = false;
  bool deflectionDefaultsForJoists = false;  // roof I-joists take the limits of roof joists
  bool deflectionLimitsOfResults = false;    // nothing asks for it
  bool newLimitsReachMember = false;         // the open one
  bool signedDeflections = true;             // downward is positive
  bool alwaysDeadDeflection = false;         // has a row

  // --- Floors and vibration ---
  bool floorLibrary = false;          // floor assemblies, detailed dialogs, floor lines in results
  bool floorAssemblyInFiles = false;  // with the joist
  bool supportingMemberInFiles = false;
  bool vibrationByMemberKind = false;
  bool vibrationByJoist = false;  // Canada
  bool residentialUse = false;
  bool panelVibration = false;       // with the adjustment of its span
  bool fixedSpanAdjustment = false;  // 10 %
  bool compositeAction = false;      // sheathing stiffens joists
  float compositeShare = 0;          // of the full; below 0 the member's own
  bool compositeWithOwnSheathing = false;
  bool compositeGainByDepth = false;
  bool listedCompositeStiffness = false;
  bool noCompositeRoofJoists = false;  // nothing asks for it
  bool bareJoistLimit = false;         // deflection without the floor
  bool floorDeflectionCheck = false;
  bool noVibrationOfHeaders = false;
  bool subfloorsByThicknessClass = false;  // of three lists of one firm each
  bool sixSubfloors = false;
  bool fourSubfloors = false;
  bool strongbacks = false;
  bool bridging = true;                 // among the bracing
  bool strapsFromFirstSupport = false;  // off: from midspan
  bool strappingAtBracing = false;
  bool twoPlyCeilings = true;
  bool noTopping = false;
  bool axialStiffnessOfSection = false;  // of I-joists; off: of flanges and web
  bool vibrationByClearSpan = false;
  bool vibrationSpanLessBearing = false;
  float vibrationSpanTolerance = 25.4f;  // mm
  int vibrationSpanRounding = 1;         // 1: an inch more, 2: up to whole inches
  bool roundedVibrationMethod = false;
  bool twoVibrationFormulas = false;  // of three
  float webModulus = 0;               // MPa
  float webModulusInSecondFormula = 0;
  float webGroove = 0;  // mm
  float webThickness = 0;

  // --- Files ---
  bool oldVersionWarning = false;  // about member files of `warnedFileVersion`
  int warnedFileVersion = 23;
  std::string oldVersionWarningText;

  // --- The text file ---
  bool reactionsWithoutBearings = false;   // in the heading of I-joists
  bool namesGoverningCombinations = true;  // of bearings, shear and moment
  bool reinforcementRow = false;
  int productReportedInForces = 0;  // a product code; 1: all
  bool plainVibrationRatio = false;
  bool joistsNamedByDepth = false;
  bool joistsNamedByFirm = false;
  bool numberedPlies = false;
  int bearingFractions = 2;  // of I-joists, of an inch; finer where the length needs it
  bool noFloorDescription = false;
  int ijoistNoteText = 0;
  int designNoteText = 0;
  bool importanceFactorNote = false;
  bool thinSubfloorNote = false;
  bool warnsOfUnlistedSizes = true;
  bool warnsOfLargeDeflection = false;
  bool saysYesAndNo = false;  // for brackets and "Vibration:"
  bool namesCombinationSource = true;

  // --- The summary page ---
  bool summaryPageTitle = true;  // and the page opens after a run
  bool logoAndDesignNotes = true;
  int logoWidth = 0;  // 0: half the page
  bool threeLogos = false;
  bool companyBesideLogo = true;
  bool versionInEditionLine = true;
  bool failureBanner = true;
  bool vibrationInHeading = false;
  bool vibrationLinesOnPage = false;
  bool noRuleAboveCantilevers = false;
  bool memberTitle = true;
  bool materialInSectionLine = true;
  bool sclNamedAsProduct = false;
  bool plainSeparators = false;
  bool noFloorSentence = false;
  bool loadsAreNamed = false;  // "Name" heads the first column
  bool listsCombinations = false;
  bool tributaryWidthsOfIJoists = true;
  bool narrowReactionTables = true;
  bool headingOverReactions = false;
  bool reactionsPerLength = false;   // of joists
  bool reactionsByLoadType = false;  // Canada
  bool marksUplift = false;
  bool signedUplift = false;  // "o/c" for "c/c"
  bool smallPictures = false;
  bool supportsDrawnToLength = true;
  bool openWebDetails = true;

  // --- Tabwright ---
  bool checksValueRanges = true;     // refuses values outside the range of each field, not only impossible ones
  bool offersLappedShear = true;     // databases for nailed joints and shear walls
  bool standardMaintenance = false;  // standard databases may be changed without a word on the command line
  bool ownDatabasesOnly = false;     // custom databases of other editions are read-only
  bool readOnlyDatabases = false;    // all databases are
  int initialMemberType = 0;
  int initialDatabaseType = 0;  // 1 custom
};

const CustomerOptions& GetEdition();  // the running one
CustomerOptions& GetCustomer();       // the same, for this folder, which fills it, and for tests

// The initial values, which the firms' editions start from.
CustomerOptions InitialCustomerOptions(bool canada);
// The standard edition.
CustomerOptions StandardCustomerOptions(bool canada);
