#pragma once
// The options of the running edition. Some firms have their own edition of the programs, and options say how the
// editions differ. The process has one record, which InitEdition fills at start-up; tests may fill it for Canada or the
// US. Options in mm or inches are converted to stored units where they are used.
#include <array>
#include <string>

#include "common/edition/DeflectionLimitTable.h"

// The editions of the programs: the standard one, and those of the firms. The edition table has the same order. Rules
// test an option of the edition, never the edition itself.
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

  // --- Options for the programs' names, folders, message boxes and help ---
  int officeChoice = -1;  // 0 or 1: the chosen office; -1: there is only one; -2: not chosen yet
  bool checkForUpdates = false;
  bool startupOption = true;  // not used
  bool suiteFolders = true;   // the programs of the suite share folders, and can open design codes as PDF
  bool englishUserGuide = false;
  bool frenchUserGuide = false;
  int titleStringId = 2;            // number of the title text of Membrix
  int connectionTitleStringId = 0;  // number of the title text of Bindero
  bool titleWithVersion = true;
  bool titleIsFormat = false;  // the title has a placeholder for the version
  std::string companyText;     // name of the company in page headers, and in the line that names the edition
  bool countryInProductName = false;
  bool ownWelcomeBox = false;                    // the welcome box has a template of its own
  int welcomeDialogId = 0;                       // number of the template for the edition's own welcome box
  bool ownAboutItem = false;                     // the About item of the menu has a text of its own
  std::string aboutItemText;                     // text of the About item
  std::array<std::string, 3> regionVersionText;  // version text of the program, by country; empty: the usual text
  int folderVersionNumber = -1;                  // version in the name of the data folder; not used
  int beamResourceId = 0;                        // menu and toolbar for beams without web holes; not used
  bool databaseEditorAllowed = false;            // in a firm's edition, Membrix can start Tabwright
  bool projectCommandOpensCompany = false;       // the project command opens the settings at the company's page
  bool o86EditionMenus = false;                  // menus have commands for the Canadian code
  bool tqrSince2018 = true;                      // US rules and texts of TQR 2018 and later instead of 2015

  // --- Options for materials and databases ---
  std::string productDatabaseName;  // name of the material that is the firm's own LVL, in Canada
  std::string productDatabaseNameUS;
  // The next five options are not used.
  bool productFlagsRequired = false;  // the edition knows its materials by `productFlags`
  int productFlags = 0;               // bit n is set: product n belongs to the edition
  bool productTextRequired = false;
  bool kind3DatabaseAsFirstKind = false;
  bool skipBuiltUpGrades = false;  // start-up doesn't look for the grades of built-up columns
  bool shortMaterialLists = false;
  bool offersCLT = false;          // CLT panels for floors, roofs and walls
  bool ijoistProductData = false;  // I-joists have data for bearing, web stiffeners, reinforcement and floors
  bool flangeModulusByGrade = false;
  bool bearingByIJoistSection = false;  // files since version 30 list bearing lengths for each I-joist section
  bool listsExteriorBearing = false;    // grades of I-joists list bearing lengths for end supports
  bool listsIntermediateBearing = false;
  bool systemFactorByGrade = false;  // grades list the system factor of I-joists
  bool listedPanelValues = false;    // CLT has the values of the catalogue; off: they are calculated from the layers
  bool alwaysLoadsFloorLibrary = false;  // loads the strapping and floor assemblies in the US, too
  int productLine = 0;                   // number of the firm's product line of joists; 0: none
  std::string ownSpeciesName;            // the species name that reports show for the firm's joists

  // --- Options for new documents and their initial values ---
  bool newBeamsAreJoists = false;
  int defaultSpeciesIndex = -1;  // species of new members; -1: none
  int defaultGradeIndex = -1;
  bool bracedAlongTop = false;  // new beams are braced all along the top; forms say Slope, not Pitch
  bool offersPitch = false;     // slopes can be entered as rise and run
  // The next five options are initial values of settings that the user can change.
  bool texturesInPrint = false;
  bool projectedSpanLines = false;
  int glulamGradeType = 0;
  bool printToFit = false;
  bool ignoresCantileversAtFirst = false;  // at first, the deflection of cantilevers is ignored
  float defaultEccentricity = 0.1667f;     // eccentricity of the loads on columns, as a ratio of the column's depth
  float leastBearingAtEnds = 0.5f;         // least length of end bearings, in inches
  float leastBearingInterior = 0.5f;
  float defaultBendRatio = 0.5f;
  float defaultBearingLength = 0;  // in inches; 0: the usual length of the program
  float longestListedBearing = 0;  // longest bearing that forms list, in inches; 0: 100 in
  // The members whose least bearing length is fixed, whatever the settings say. 0: beams; 1: joists; -1: none.
  int bearingLengthRule = -1;
  int defaultWebStiffeners = 0;  // web stiffeners of new I-joists, as a value of WebStiffeners; 0: unknown
  bool ijoistsShareLoadAtFirst = true;
  bool vibrationDesignAtFirst = false;
  bool spacingsOfUS = false;             // in Canada, the standard joist spacings are those of the US
  float extraSpacing = 0;                // mm; one more spacing in the lists of joist spacings; 0: none
  float defaultJoistSpacing = 0;         // mm; spacing of new joists; 0: the usual one
  bool fiveSpacings = false;             // lists for joists have five spacings instead of three
  bool newTypeClearsLoads = false;       // if the member type changes, the loads of the member are deleted
  bool lineLoadsFollowMaterial = false;  // in residential buildings, line loads on joists end with the design span

  // --- Options for what input forms offer ---
  bool noConceptMode = false;
  bool noJoistDetails = false;
  bool usageListOption = true;  // not used
  bool roofBeamUsage = true;    // roof beams and floor beams are different member types
  bool roofPurlins = false;
  bool joistHeaders = false;
  bool saysApplication = false;    // forms call the member type Application, and the material Product options
  bool saysAxialRotation = false;  // forms say Axial rotation instead of Oblique angle
  std::string speciesCaption;      // caption of the species list for I-joists
  std::string gradeCaption;
  bool spansCentreToCentre = false;
  bool oneSpanOpenWebJoists = false;
  bool typedJoistDepths = false;  // the user can type depths between the listed ones
  // Captions of sizes that the user can type have no asterisk, and the form has no footnote. The unit of a
  // width says "per member" instead of "per ply".
  bool typedSizesUnmarked = false;
  bool sizesPerPly = true;  // sizes of built-up members are those of one ply
  bool sheathingOnlyChosen = false;
  bool typedSheathingThickness = false;
  bool repetitiveMemberCheck = false;  // a check box replaces the list of load sharing cases
  bool onlyTrussesShareLoad = false;
  bool editsTreatmentFactors = true;  // the user can edit the factors for fire retardant treatment and incising
  bool noTreatedIJoists = false;
  bool typedFireDuration = false;  // the user types the fire duration, in minutes
  // Input forms work as some firms prefer. For example, US columns have a button for fire details, and in Canada the
  // length of a bottom notch is always that of the bearing.
  bool firmsForms = false;
  bool hangerLibrary = false;  // joist hangers can be chosen from a library
  bool noLayupsOfGlulam = false;
  bool designPageOption = false;  // not used
  bool spanTables = false;
  bool spanTablesOfAllMaterials = false;
  bool spanTablesInBeta = false;  // span tables are still called beta
  bool webHoleTables = false;
  bool groupsEditMemberDetails = true;  // a button in the dialog for I-joists can open the member details
  bool tellsOfChangedWidths = false;

  // --- Options for loads ---
  bool concentratedLiveLoad = false;  // joists and panels can have a concentrated live load of 2000 lb
  bool concentratedLiveLoadOnBeams = false;
  float concentratedLoadDuration = 1;  // load duration factor for the concentrated live load
  bool shearShareOfConcentratedLoad = false;
  bool concentratedLoadSpreads = false;    // adjacent joists carry a part of the concentrated live load
  bool ownConcentratedLoadLimits = false;  // the concentrated live load has its own deflection limits
  float concentratedLoadLimitLive = 480;   // limit for deflection by the concentrated live load: x of L/x
  float concentratedLoadLimitTotal = 240;
  bool pointLoadsAcrossJoists = false;  // a point load may be entered as a line load across joists and panels
  bool loadSideOfBeams = false;         // the user enters the side of the beam on which a load acts
  bool joistLoadsOnBeams = false;       // beams can have area loads from continuous joists
  bool inPlaneLoadsOnPanels = false;    // wall panels can have loads in their plane
  bool noExteriorSurface = false;       // the user can't mark live loads as acting on an exterior surface
  bool eccentricityAsFraction = true;
  bool automaticEccentricity = true;  // the program finds the eccentricity of axial loads on columns
  bool windInProfile = false;         // the settings file also stores wind speed, importance and exposure

  // --- Options for the plies of built-up members ---
  int mostPlies = 5;  // largest number of plies, unless the material has a limit of its own
  bool sclPliesByWidth = false;
  bool twoPlyGlulamStuds = false;
  bool glulamPliesByWidth = false;
  float glulamWideFrom = 0;  // in or mm; `mostPliesOfWideGlulam` applies from this width on
  int mostPliesOfNarrowGlulam = 2;
  int mostPliesOfWideGlulam = 1;
  bool builtUpConnections = false;       // plies can be connected, and bolts reduce the net section
  bool builtUpBeamsOfOwnGlulam = false;  // not used

  // --- Options for design strengths ---
  bool noSystemFactorOfSCL = false;
  bool systemFactorOfIJoists = false;      // the system factor of I-joists is 1.07, not 1
  bool systemFactorBySpecies = false;      // the system factor depends on the species of the I-joist's flanges
  bool repetitiveFactorOfIJoists = false;  // I-joists up to 610 mm apart get a system factor for load sharing
  bool weakAxisOfSCLInCanada = false;      // in Canada, SCL has strengths for bending about the weak axis
  bool weakAxisOfSCLInUS = false;
  bool weakAxisOfCustomGlulam = false;   // in Canada, custom glulam has strengths about the weak axis
  bool ownDeepSCL = false;               // SCL deeper than 14 in needs at least two plies
  bool ownRulesOfDryBeams = false;       // the firm's glulam beams can have holes if they stay dry
  bool ownGlulamShear = false;           // the firm's glulam has a shear factor that depends on the size
  bool sizeFactorWithinFb = false;       // the listed Fb already includes the size factor about the weak axis
  bool glulamModulusByDepth = false;     // the firm's glulam has a lower modulus if it is deeper than 18 in
  bool glulamBendingByPlyWidth = false;  // the size factor of glulam depends on the width of a ply, not of a lamination
  bool ijoistShearBesideSupport = false;  // loads near a support don't count for the shear in I-joists
  bool noShearRowWhenInclined = false;    // in Canada, reports of inclined members show shear only if it fails
  bool omitsSecondaryMoment = false;
  bool publishedMinimumModulus = false;  // Emin is rounded to 10 000 psi
  bool noFireDesign = false;
  bool fireMembranes = false;       // walls and joists can have fire-resistant membranes, in Canada
  bool o86Fire2024 = false;         // the user can choose fire design by CSA O86-24
  bool taperedJoistLimits = false;  // checks the depth range and the uplift of tapered joists
  bool skipRunPrecheck = false;     // CLT can be designed by Canadian codes before 2014, which have no rules for it
  bool strictRatioLimit = false;    // reports show design ratios in percent, and the limit is 1.0005, not 1.005

  // --- Options for bearing ---
  // The design may choose bearings that are shorter than the least length in the settings, if the settings exclude this
  // length from the design span. In the US, the user also can't edit load duration factors.
  bool keepsRequiredBearing = false;
  bool leastBearingAlways = false;  // the required bearing length is never below the least length of the edition
  bool ownLongestEndBearing = false;
  float longestEndBearing = 0;  // mm, like the next five options
  float longestInteriorBearing = 0;
  float shortestJoistBearingInterior = 0;
  float longestJoistBearingInterior = 0;
  float shortestJoistBearingAtEnds = 0;
  float longestJoistBearingAtEnds = 0;
  bool bearingDurationFactor = false;  // listed bearing resistances depend on load duration
  bool bearingByFormula = false;       // some I-joists have a formula for their bearing resistance
  int ijoistRuleSet = -1;              // number of the firm's rules for bearing, reinforcement and web holes; -1: none
  bool squashBlocks = false;           // squash blocks carry point loads that stand on the joist over a support
  bool leadsLoadsPastJoists = false;   // like `squashBlocks`, but reports have no row for the blocks

  // --- Options for the reinforcement of I-joists ---
  bool reinforcesJoists = false;  // reinforces I-joists at supports, and repeats the design until nothing changes
  bool reinforcementInForms = false;
  bool reinforcesOnlyAtCantilevers = false;  // reinforces I-joists only next to cantilevers
  // If the user leaves the kind of reinforcement to the program, the program reinforces for shear, not for bending.
  bool reinforcesByShearWhereAsked = false;
  // Point loads on a cantilever also cause reinforcement. Has no effect with `reinforcesOnlyAtCantilevers`.
  bool reinforcesEndSupports = true;
  bool cantileversAloneReinforced = false;  // every cantilever is reinforced, even without a point load
  float longestReinforcedCantilever = -1;   // longest cantilever that is reinforced, in inches; -1: no limit
  // Length in mm. A point load farther than this from the support needs no reinforcement, and reinforcement
  // doesn't stiffen a cantilever longer than this.
  float reinforcementReach = 609.6f;
  int cantileverRuleSet = -1;  // number of the firm's rules for reinforced cantilevers; -1: none
  bool joistsAsReinforcement = false;
  bool cutoffBeforeTwoPanels = false;
  bool searchesPanelThickness = false;  // the program finds the panel thickness; off: the user chooses it
  bool checksReinforcementFasteners = false;
  bool reinforcementBears = false;  // reinforcement increases the bearing resistance
  bool reinforcementStiffens = true;
  bool reinforcementOfProfile = false;  // the settings file has the resistances of reinforcement, Vr and Br
  bool bearingBeyondLongest = false;    // reinforced I-joists may need longer bearings than the longest listed one

  // --- Options for holes and windows in webs ---
  bool webHoleInput = false;    // toolbar and load form have a page for web holes
  bool checksWebHoles = false;  // checks web holes, draws them and reports them
  bool saysOpenings = false;    // texts say openings instead of holes
  bool kindsOfOpenings = false;
  bool glulamOpenings = false;
  bool ductChases = false;
  bool reinforcedWindows = false;
  bool placesWindows = false;
  bool edgesOfRoundHoles = false;  // the analysis has results at both edges of a round hole
  bool partialLoadingAtHoles = false;

  // --- Options for deflections ---
  bool deflectionLimitTable = false;               // the settings have a deflection limit for each member type
  DeflectionLimitTable defaultDeflectionLimits{};  // x of each limit L/x, by kind of limit and of member
  int panelLimitRows = 0;                          // rows for panels in the table of deflection limits; 0: it has none
  // The first version of member files that store deflection limits for cantilevers. 0: the edition has no such limits.
  int cantileverLimitsSinceVersion = 0;
  float cantileverLimitLive = -1;  // largest live load deflection of a cantilever, in inches; -1: no limit
  float cantileverLimitPermanent = -1;
  float cantileverLimitTotal = -1;
  bool offersIgnoringCantilevers = false;
  bool deflectionDefaultsForJoists = false;  // roof I-joists start with the limits of roof joists
  bool deflectionLimitsOfResults = false;    // not used
  bool newLimitsReachMember = false;         // new limits in the settings also change the open member
  bool signedDeflections = true;             // reports show deflections with a sign, positive downward
  bool alwaysDeadDeflection = false;         // reports always have a row for the deflection under dead load

  // --- Options for floors and vibration ---
  bool floorLibrary = false;          // the program has floor assemblies, and dialogs and results for them
  bool floorAssemblyInFiles = false;  // files store the floor assembly with the joist
  bool supportingMemberInFiles = false;
  bool vibrationByMemberKind = false;
  bool vibrationByJoist = false;  // each joist has a switch for vibration design, in Canada
  bool residentialUse = false;
  bool panelVibration = false;       // checks the vibration of floor panels, with an adjustable longest span
  bool fixedSpanAdjustment = false;  // the longest span of floor panels is always adjusted by 10 %
  bool compositeAction = false;      // sheathing makes joists stiffer
  float compositeShare = 0;          // ratio of full composite action that counts; below 0: entered for each member
  bool compositeWithOwnSheathing = false;
  bool compositeGainByDepth = false;
  bool listedCompositeStiffness = false;
  bool noCompositeRoofJoists = false;  // not used
  bool bareJoistLimit = false;         // limits the deflection of the joist without its floor
  bool floorDeflectionCheck = false;
  bool noVibrationOfHeaders = false;
  bool subfloorsByThicknessClass = false;  // subfloors come in two thicknesses
  bool sixSubfloors = false;
  bool fourSubfloors = false;
  bool strongbacks = false;
  bool bridging = true;                 // can be chosen as bracing of joists
  bool strapsFromFirstSupport = false;  // off: straps are placed from midspan
  bool strappingAtBracing = false;
  bool twoPlyCeilings = true;
  bool noTopping = false;
  bool axialStiffnessOfSection = false;  // off: the axial stiffness of I-joists is calculated from flanges and web
  bool vibrationByClearSpan = false;
  bool vibrationSpanLessBearing = false;
  float vibrationSpanTolerance = 25.4f;  // in mm; a search for the longest span ends when steps get smaller than this
  int vibrationSpanRounding = 1;  // 0: none; 1: adds an inch to the longest span; 2: rounds it up to whole inches
  bool roundedVibrationMethod = false;
  bool twoVibrationFormulas = false;  // the vibration criterion has two formulas instead of three
  float webModulus = 0;               // modulus of elasticity of the webs of I-joists, in MPa
  float webModulusInSecondFormula = 0;
  float webGroove = 0;  // depth of the groove in each flange that holds the web, in mm
  float webThickness = 0;

  // --- Options for member files ---
  bool oldVersionWarning = false;  // warns about member files of `warnedFileVersion`
  int warnedFileVersion = 23;
  std::string oldVersionWarningText;

  // --- Options for the design report ---
  bool reactionsWithoutBearings = false;   // the heading for reactions of I-joists doesn't mention bearings
  bool namesGoverningCombinations = true;  // reports name the governing combinations of bearings, shear and moment
  bool reinforcementRow = false;
  int productReportedInForces = 0;  // product whose checks are reported as forces, not stresses; 0: none; 1: all
  bool plainVibrationRatio = false;
  bool joistsNamedByDepth = false;
  bool joistsNamedByFirm = false;
  bool numberedPlies = false;
  int bearingFractions = 2;  // least denominator of fractions of an inch in the bearing lengths of I-joists
  bool noFloorDescription = false;
  int ijoistNoteText = 0;
  int designNoteText = 0;
  bool importanceFactorNote = false;
  bool thinSubfloorNote = false;
  bool warnsOfUnlistedSizes = true;
  bool warnsOfLargeDeflection = false;
  // The form says Yes or No for web stiffeners, and reports describe floors without the word Vibration.
  bool saysYesAndNo = false;
  bool namesCombinationSource = true;

  // --- Options for the summary page ---
  bool summaryPageTitle = true;  // the page has a title, and opens after a run
  bool logoAndDesignNotes = true;
  int logoWidth = 0;  // share of the page width for the logo; 0: half; 1: two fifths; 2: one fifth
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
  bool loadsAreNamed = false;  // the first column of the load table is called Name, not Load
  bool listsCombinations = false;
  bool tributaryWidthsOfIJoists = true;
  bool narrowReactionTables = true;
  bool headingOverReactions = false;
  bool reactionsPerLength = false;   // reactions of joists can be shown per unit length
  bool reactionsByLoadType = false;  // reports in Canada list the reactions by load type
  bool marksUplift = false;
  bool signedUplift = false;  // uplift has a sign in the US, and spacings say o/c instead of c/c
  bool smallPictures = false;
  bool supportsDrawnToLength = true;
  bool openWebDetails = true;

  // --- Options for Tabwright, the editor of material databases ---
  bool checksValueRanges = true;     // refuses values outside the range of each field; off: only impossible values
  bool offersLappedShear = true;     // databases for nailed joints and shear walls can be created
  bool standardMaintenance = false;  // standard databases can be changed without an option on the command line
  bool ownDatabasesOnly = false;     // custom databases of other editions are read-only
  bool readOnlyDatabases = false;    // no database can be changed
  int initialMemberType = 0;
  int initialDatabaseType = 0;  // 0: standard databases are shown first; 1: custom ones
};

const CustomerOptions& GetEdition();  // returns the options of the running edition
CustomerOptions& GetCustomer();  // the options of the running edition, to be changed; only for this folder and tests

// Returns the initial values of all options. The edition of each firm changes some of them.
CustomerOptions InitialCustomerOptions(bool canada);
// Returns the options of the standard edition.
CustomerOptions StandardCustomerOptions(bool canada);
