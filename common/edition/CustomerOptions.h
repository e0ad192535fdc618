#pragma once
// What the running edition offers. One record for the process, filled at start-up by InitEdition; tests may fill it for
// either country. Switches are 1 for on. Lengths given in mm are converted where they are used.
#include <array>
#include <string>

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

  int officeChoice = -1;      // one office
  int checkForUpdates = 0;    // update check
  int startupOption = 1;      // start-up
  int familyMenuEnabled = 0;  // user-guide command
  int familyEdition = 1;      // folders, start documents and code PDFs of the suite
  int newDocumentKind = 0;    // new beam documents hold a joist
  int memberClassOption = 5;  // largest number of plies unless the material sets one
  int preferencesOption = 0;  // slopes as rise/run: offered, on by default
  int inputLimitA = -1;       // default species and grade index
  int inputLimitB = -1;       // default species and grade index
  int inputViewOption = 0;    // new beams braced along the top
  int loadViewOption = 0;     // concentrated live load (2000 lb check) on joists and panels
  int designOptionA = 0;      // also on beams
  // name of the edition's own materials database under Canadian design; a database of that name belongs to the edition
  std::string productDatabaseName;
  std::string productDatabaseNameUS;  // the same under US design
  int productFlagsRequired = 0;       // the edition recognises its materials by product bits (next field)
  int productFlags = 0;               // bit set of the product numbers that belong to the edition (bit n = product n)
  // the product must also carry the edition's product text (string 1367) in the database text
  int productTextRequired = 0;
  // concept commands disabled (update handlers of commands 772 and 32804 disable when set; the options page hides a
  // page)
  int noConceptMode = 0;
  // when set, the beam document's Details command (32791) is disabled for members of database type 4
  int noJoistDetails = 0;
  // the edition offers the French user guide: main menu 926 instead of 2, command 32842 enabled
  int frenchUserGuide = 0;
  int titleStringId = 2;            // window title
  int connectionTitleStringId = 0;  // title of Bindero
  int titleWithVersion = 1;         // window title
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  int jointOption = 0;
  int floorAssemblyInFiles = 0;           // the whole floor is archived with the joist
  int sheathingOption = 0;                // or only chosen
  int databaseEditorAllowed = 0;          // command 899 (start Tabwright) enabled also in a firm's edition
  int reportNoteOption = 0;               // "Axial rotation" for "Oblique angle"
  int designPageOption = 0;               // for the firms' data only
  int beamResourceId = 0;                 // beam menu and toolbar without web holes
  int oldVersionWarning = 0;              // the member-file reader warns about files of the warned version
  int warnedFileVersion = 23;             // the file version that is warned about
  std::string oldVersionWarningText;      // the warning text (null by default)
  int lamJoistSupportOption = 0;          // a point load on joists and panels may be entered as a line load across them
  int loadSideOption = 0;                 // face of a load on beams
  int floorVibrationOption = 0;           // roof joists without composite action
  int projectCommandKind = 0;             // argument 4 instead of 0 for the project command 32799
  int beamViewOptionA = 0;                // "Spans (c/c)"
  int conceptGridMode = 0;                // number of panel rows in the deflection defaults
  int conceptGridOption = 1;              // floor beams and roof beams are two usages
  int preferencesValueA = 0;              // defaults: textures in print, projected span lines, glulam grade type
  int preferencesValueB = 0;              // defaults: textures in print, projected span lines, glulam grade type
  int formatText = 0;                     // default of "print to fit"
  int kind3DatabaseAsFirstKind = 0;       // materials: a database of kind 3 is treated as kind 1
  int preferencesGateA = 0;               // span tables are offered
  int preferenceOptionForAllMembers = 0;  // and for every material
  int preferencesGateB = 0;               // web-hole tables are not offered
  int conceptFloorOption = 0;             // CLT is offered: floor, roof and wall panels
  int panelOption = 0;                    // vibration check of panels, its span adjustment, non-structural contribution
  int gravityDefaultA = 0;                // span adjustment fixed at 10 %; off: the user's, from 0
  int skipRunPrecheck = 0;                // the Run command omits a Canadian pre-check when set
  int codeEditionYearChoice = 1;          // US rules and texts of TQR 2018 and later instead of 2015
  int designCheckOptionA = 0;             // connections of built-up members, net section at bolts
  int floorLibrary = 0;                   // library of floor assemblies, detailed floor dialogs, floor lines in results
  int o86EditionMenus = 0;       // Canadian code commands; 0 until start-up sets it, whatever the data signature
  int folderVersionNumber = -1;  // version in a data folder's name
  int designCheckOptionB = 0;    // required bearing length kept though more is provided; load-duration factors locked
  int o86FireOption = 0;         // fire design by CSA O86-24 can be chosen; default duration
  int regionOverride = 0;        // US spacings in Canada
  // sections of I-joist files of version 30 and later carry bearing lengths and capacities
  int ijoistDatabaseOption = 0;
  int startupTextOption = 0;            // roof purlins (usage 6)
  int designDriverOptionA = 0;          // vibration lines on the graphical page
  int graphicalOptionA = 1;             // graphical page with its title
  int shearOptionA = 0;                 // I-joist shear taken at a distance from the support; off: at the support face
  int shearOptionB = 0;                 // no ordinary shear row for inclined members (Canada)
  int beamGlobalOption = 0;             // beams may carry area loads from continuous joists
  int gravityCanadaOption = 0;          // secondary moment omitted
  int bendingOptionA = 0;               // glulam bending by lamination breadth
  int designSettingsOptionA = 0;        // fire duration typed in minutes
  int noPrimaryDatabase = 0;            // no fire design at all
  int usageListOption = 1;              // set by one edition; no effect is known
  int inputViewOptionA = 0;             // fire membranes of walls and joists (used in Canada only)
  int loadInputOptionA = 0;             // in-plane loads on wall panels
  int designOptionB = 0;                // CLT values from the catalogue; off: computed from the layers
  float dimensionValue = -1;            // absolute cantilever limits: live, permanent, total
  float dimensionValueA = -1;           // absolute cantilever limits: live, permanent, total
  float dimensionValueB = -1;           // absolute cantilever limits: live, permanent, total
  int cantileverOption = 0;             // the user may ignore cantilever deflections
  int gravityValueA = 0;                // defaults: cantilever deflections ignored
  int reportOptionA = 0;                // plain vibration ratio
  int deflectionDefaultsForJoists = 0;  // roof I-joists take the limits of roof joists
  int settingsOptionA = 0;              // table of default deflection limits
  int deflectionCheckOptionA = 0;       // limits from the results
  int defaultValuesFileVersion = 0;     // cantilever row of the deflection defaults
  std::array<std::array<float, 13>, 4> defaultDeflectionLimits{};  // row 3 is also asked by usage
  int designOptionC = 0;                                           // built-up beams of a firm's glulam
  int deflectionOptionA = 1;                     // deflections keep their sign; reports show downward as positive
  int beamViewOptionB = 0;                       // changed deflection defaults reach the open member
  std::array<std::string, 3> regionVersionText;  // as in
  int skipBuiltUpGrades = 0;                     // start-up does not look for the built-up column grades when set
  int tqrShearOption = 0;                        // a firm's glulam: shear
  int tqrBendingOption = 0;                      // size factor in Fb (word 204)
  int reportOptionB = 0;                         // dead-load deflection always
  int tqrDeflectionOption = 0;                   // moduli (word 206)
  int weakAxisOption = 0;                        // a firm's glulam and deep SCL
  int glulamOptionA = 0;                         // ply limits of glulam with product codes 22, 23
  int glulamWidthRange = 0;                      // ply limits of glulam with product codes 22, 23
  float glulamWidthLimit = 0;                    // width limit; most plies below and from it
  int glulamWidthCaseBelow = 2;                  // width limit; most plies below and from it
  int glulamWidthCaseAbove = 1;                  // width limit; most plies below and from it
  int editionProductFlag = 0;                    // a firm's glulam and deep SCL
  int preferencesValueC = 0;                     // defaults: textures in print, projected span lines, glulam grade type
  int pemroseSingleSpanOption = 0;               // a firm's glulam and deep SCL
  int supportRuleOption = 1;                     // automatic eccentricity of column loads
  // defaults: eccentricity; least bearing length at end and interior supports (in); bend ratio
  float gravityValueB = 0.1667f;
  int csaShearOption = 0;       // no system factor for SCL
  int pemroseLamOption = 0;     // a firm's glulam and deep SCL
  int csaCheckOptionA = 0;      // SCL has weak-axis values in Canada
  int beamViewOptionC = 0;      // the same in the US
  int beamDocOptionA = 0;       // design option word by usage
  int designDriverOptionB = 0;  // reinforcement only where asked
  int memberModelOptionA = -1;  // default bearing lengths; smallest (overrides) and largest listed
  // defaults: eccentricity; least bearing length at end and interior supports (in); bend ratio
  float gravityValueC = 0.5f;
  // defaults: eccentricity; least bearing length at end and interior supports (in); bend ratio
  float gravityValueD = 0.5f;
  int ijoistOptionA = 0;            // load groups
  int supportingMemberInFiles = 0;  // beam files carry the supporting member
  int reportOptionC = 1;            // governing combination of bearings; V and M in calculations
  int designOptionD = 0;            // fixed and least bearing lengths always apply
  // defaults: eccentricity; least bearing length at end and interior supports (in); bend ratio
  float gravityValueE = 0.5f;
  int ijoistEndOption = 0;   // firms' bearing lengths
  float ijoistEndValue = 0;  // firms' bearing lengths
  // I-joists (material type 4) bring their own product data: bearing lengths, web stiffeners, reinforcement, floor,
  // own Details dialog; no ...
  int ijoistDesign = 0;
  int sectionTextOption = 0;         // typed depths
  int beamViewOptionD = 1;           // fire-retardant and incising factors can be edited
  int xmlOptionA = 0;                // "Repetitive member" check instead of the load-sharing list
  int noteStringId = 0;              // product line; its two notes; its name
  int ijoistHardwareSet = -1;        // rule set for bearing, reinforcement strength and web holes; -1 none
  float ijoistEndValueA = 0;         // firms' bearing lengths
  int reportOptionD = 0;             // reinforcement row
  std::string defaultSpecies;        // product line; its two notes; its name
  float floorValueA = 0;             // firms' bearing lengths
  float floorValueB = 0;             // firms' bearing lengths
  float floorValueC = 0;             // firms' bearing lengths
  float floorValueD = 0;             // firms' bearing lengths
  int floorOptionA = 0;              // squash blocks
  int databaseOptionA = 0;           // further bearing values in I-joist grades
  int memberDesignOptionA = 0;       // tapered I-joists: depth range and uplift checked
  int inputViewValueA = 0;           // sheathing thickness typed freely
  int beamViewOptionE = 0;           // vibration on by default
  float editionSpacing = 0;          // mm: extra entry in spacing lists
  float editionSpacingB = 0;         // default spacing of I-joists
  int bearingListOption = 0;         // five spacings
  int floorVibrationOptionA = 0;     // joist headers
  int supportingMemberValue = 0;     // default web stiffeners; 0 unknown
  int ijoistOptionB = 0;             // further bearing values in I-joist grades
  int ijoistOptionC = 0;             // firms' bearing: load duration
  int ijoistOptionD = 0;             // other methods
  int sclWidthRange = 0;             // plies of SCL by width
  int ijoistOptionE = 0;             // strongbacks
  int diagramOptionA = 0;            // heading over the reactions of the picture
  int diagramOptionB = 0;            // joist reactions can be shown per length
  float inputDefaultA = 0;           // default bearing lengths; smallest (overrides) and largest listed
  float inputDefaultB = 0;           // default bearing lengths; smallest (overrides) and largest listed
  int csaMaterialFactorsOption = 0;  // system factor 1.07 for I-joists
  int databaseOptionB = 0;           // by grade. Off: I-joists are designed without load sharing
  int loadSharingOption = 0;         // load sharing by product code
  // new I-joists carry the load-sharing flag; the design gives them no factor for it (ijoistOptionI)
  int ijoistDefaultA = 1;
  int beamViewOptionF = 0;          // firms' forms
  int vibrationOptionA = 0;         // tables of two firms; bare-joist deflection
  int designDriverOptionC = 0;      // floor-span check
  int vibrationOptionB = 0;         // tables of two firms; bare-joist deflection
  int reportOptionE = 0;            // notes and headings, in the order of the names
  int vibrationOptionC = 0;         // vibration check can be switched off per joist
  int vibrationOptionD = 0;         // tables of two firms; bare-joist deflection
  int vibrationOptionE = 0;         // sheathing stiffens joists
  float vibrationValueA = 0;        // share of full composite action; below 0 the member's own
  int vibrationOptionF = 0;         // its stiffness comes from the joist's own sheathing
  int vibrationOptionG = 0;         // firms' subfloor thicknesses and stiffnesses
  int vibrationOptionH = 0;         // firms' subfloor thicknesses and stiffnesses
  int subfloorOption = 0;           // firms' subfloor thicknesses and stiffnesses
  float analysisFactor = 1;         // load-duration factor of that load
  int altDeflectionLimits = 0;      // own deflection limits for the concentrated live load
  float altDeflectionLimitA = 480;  // own deflection limits for the concentrated live load
  float altDeflectionLimitB = 240;  // own deflection limits for the concentrated live load
  int analysisOptionA = 0;          // shear share of the concentrated load
  int loadFormatOption = 0;         // that load spreads over adjacent joists
  float inputViewValueB = -1;       // longest cantilever that may be reinforced (in)
  // reinforcement of I-joists at supports is offered, designed and counted; the design repeats until it settles
  int ijoistHardwareA = 0;
  int beamViewOptionG = 0;      // reinforcement inputs in forms
  int ijoistHardwareB = 0;      // only supports beside a cantilever are reinforced, with the kind the user chose
  int ijoistHardwareC = 0;      // a piece of I-joist may serve as reinforcement
  int ijoistHardwareD = 0;      // shear of reinforcement fasteners
  int ijoistHardwareE = 0;      // reinforcement adds bearing resistance
  int ijoistHardwareKind = -1;  // rule set for cantilever reinforcement; -1 none
  int ijoistHardwareF = 0;      // cutoff tried before two panels
  int ijoistHardwareG = 0;      // strength per length from the profile ([Reinforcement] Vr, Br)
  int ijoistHardwareH = 1;      // reinforcement adds stiffness
  int ijoistHardwareI = 0;      // a required bearing length may exceed the product's largest
  float ijoistHardwareLength = 609.6f;  // mm: longest cantilever that reinforcement counts for; farthest point load
  int ijoistHardwareJ = 1;  // end supports and loads on the cantilever count; no effect while ijoistHardwareB is on
  // the design searches the panel thickness; the plain kind list of the I-joist dialog is hidden
  int ijoistHardwareK = 0;
  int designDriverOptionD = 0;  // a cantilever alone, without a point load, makes its support reinforceable
  int designDriverOptionE = 0;  // web holes are checked, drawn and reported
  int webHoleToolbar = 0;       // web holes are entered: toolbar, mode of the load form
  int reportOptionF = 0;        // the word "openings" for "holes"
  int analysisOptionB = 0;      // engine: edges of round holes
  int loadInputOptionB = 0;     // several kinds of openings
  int loadInputOptionC = 0;     // duct chases
  int ijoistDesignOptionA = 0;  // reinforced window openings: checked
  int analysisOptionC = 0;      // partial loading at holes
  int runOptionA = 0;           // placed
  int graphicalOptionB = 0;     // glulam openings
  int conceptOptionA = 1;       // groups use the member details dialog
  int designDriverOptionF = 0;  // vibration by clear span
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  int ijoistOptionF = 0;
  int ijoistOptionG = 1;  // bridging is a bracing type
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  float ijoistValueA = 0;
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  float ijoistValueB = 0;
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  float ijoistValueC = 0;
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  float ijoistValueD = 0;
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  int ijoistOptionH = 0;
  int ijoistOptionI = 0;  // repetitive factor of I-joists by spacing
  int ijoistOptionJ = 1;  // firms' floors and their wording: two-ply ceilings, no topping, "Yes" and "No"
  // start-up loads the strapping database and the floor-assembly library whatever the design code
  int memberAppOptionA = 0;
  int ijoistOptionK = 0;  // by species
  // firms' vibration-controlled span: exponents, third formula, bearing deducted, flange modulus, web and flange sizes
  int ijoistOptionL = 0;
  float ijoistLengthA = 25.4f;     // mm: tolerance of the vibration-controlled span
  int ijoistRuleKind = 1;          // its rounding
  int ijoistOptionM = 0;           // strapping from the first support
  int ijoistOptionN = 0;           // axial stiffness of I-joists from the section record
  int ijoistDataCanada = 0;        // chosen per joist (Canada)
  int gravitySettingsOptionA = 0;  // vibration switched per member kind
  int gravitySettingsOptionB = 0;  // residential use
  // [Load Duration] WindSpeed, ImportanceFactor and Exposure are read from and written to the profile only when set
  int memberAppOptionB = 0;
  int settingsOptionB = 1;      // logo and design notes
  int graphicalOptionC = 1;     // version in the edition line
  int graphicalOptionD = 0;     // plain separators
  int graphicalOptionE = 0;     // no blank header lines, no floor sentence
  int graphicalOptionF = 1;     // banner when the section fails
  int graphicalOptionG = 1;     // supports drawn to their bearing length
  int graphicalOptionH = 1;     // tributary widths on I-joists
  int graphicalOptionI = 0;     // first load column headed "Name"
  int graphicalOptionJ = 0;     // list of combinations and load legend
  int graphicalOptionK = 1;     // member title
  int graphicalOptionL = 1;     // company and project beside the logo
  int strictRatioLimit = 0;     // ratios in percent, limit 5
  int beamDocOptionB = 0;       // loads reset with the member type
  int editionProductKind = 0;   // product line; its two notes; its name
  int gradeListOption = 0;      // captions "Product options", "Application"
  int reportOptionG = 0;        // I-joists named by depth
  int graphicalOptionM = 1;     // narrow reaction tables
  std::string companyText;      // page header, edition line
  int graphicalOptionN = 0;     // three logos
  int reportOptionH = 0;        // notes and headings, in the order of the names
  int reportOptionI = 0;        // notes and headings, in the order of the names
  int reportOptionJ = 0;        // notes and headings, in the order of the names
  int graphicalOptionO = 0;     // joist name
  int noteStringIdA = 0;        // product line; its two notes; its name
  int reportKindA = 2;          // I-joist bearing lengths print in halves of an inch, finer where the length needs it
  int graphicalOptionP = 0;     // vibration criterion in the heading
  int graphicalOptionQ = 0;     // no separator, row shift
  int graphicalOptionR = 1;     // material name
  int graphicalOptionS = 0;     // 0: the logo takes half the width
  int ijoistOptionO = 0;        // firms' floors and their wording: two-ply ceilings, no topping, "Yes" and "No"
  int ijoistOptionP = 0;        // firms' floors and their wording: two-ply ceilings, no topping, "Yes" and "No"
  int graphicalOptionT = 0;     // factored reactions by load type (Canada)
  int reportKindB = 0;          // a product code (1: all) reported in forces, with the procedure in the title
  int reportOptionK = 1;        // warning on sizes that the database lacks
  int graphicalOptionU = 0;     // uplift marker, floor summary
  int reportOptionL = 0;        // notes and headings, in the order of the names
  int graphicalOptionV = 0;     // signed uplift, "o/c"
  int reportOptionM = 0;        // numbered plies
  int welcomeDialogOption = 0;  // the welcome box uses the edition's own template (next field)
  int welcomeDialogId = 0;      // dialog template id of the edition's welcome box
  int aboutItemOption = 0;      // the about item of the menu carries the edition's text (next field)
  std::string aboutItemText;    // text of the about item
  int titleIsFormat = 0;        // window title
  int pageHeaderOption = 0;     // page header and report option
  int reportOptionN = 0;        // firm's product name
  std::string gradeCaptionA;    // captions over species and grade of I-joists
  std::string gradeCaptionB;    // captions over species and grade of I-joists
  int sizeLimitOption = 1;      // size unit reads "/ply" for built-up materials
  int graphicalOptionW = 1;     // source of the load combinations is printed
  int beamViewOptionH = 0;      // open-web joists have one span
  int beamDocOptionC = 0;       // small pictures
  int beamDocOptionD = 0;       // message on changed widths
  int sizeLimitOptionB = 0;     // no "*" and no hint for sizes that can be typed; unit reads "/mem"
  int beamViewOptionI = 0;      // joist hangers are selected from the hanger library
  int treatmentOption = 0;      // no fire-retardant for I-joists
  int gradeListOptionA = 0;     // shorter material lists
  int loadInputOptionD = 0;     // no exterior-surface check
  int loadInputOptionE = 1;     // eccentricities shown as fractions
  int reportOptionO = 0;        // notes and headings, in the order of the names
  int graphicalOptionX = 1;     // open-web joist details
  int ijoistOptionQ = 0;        // firms' floors and their wording: two-ply ceilings, no topping, "Yes" and "No"
  int optionsPageOption = 0;    // span tables are called "(Beta feature)"
  int columnCheckOption = 0;    // Emin rounded to 10 000 psi, as published

  // Tabwright
  int checksValueRanges = 1;    // refuses values outside the range of each field, not only impossible ones
  int offersLappedShear = 1;    // databases for nailed joints and shear walls
  int standardMaintenance = 0;  // standard databases may be changed without a word on the command line
  int ownDatabasesOnly = 0;     // custom databases of other editions are read-only
  int readOnlyDatabases = 0;    // all databases are
  int initialMemberType = 0;
  int initialDatabaseType = 0;  // 1 custom
};

CustomerOptions& GetCustomer();

// The initial values, which the firms' editions start from.
CustomerOptions InitialCustomerOptions(bool canada);
// The standard edition.
CustomerOptions StandardCustomerOptions(bool canada);
