#pragma once
// Differences between the editions that are more than the value of an option. EditionTraits.cpp lists which edition has
// which traits. A rule asks for a trait, never for a firm.

enum class EditionTrait {
  // Traits that change design rules and initial values
  OwnGlulam,     // all glulam follows the rules of the firm
  OwnPanels,     // CLT has the names, symbols, bearings and limits of the firm
  OwnFireRules,  // the firm decides which members have a fire rating, and by which method
  OwnFloors,     // the floor library begins with the assemblies of the firm
  AutoEccentricityAtFirst,
  NoCreepAtFirst,        // the factor on dead load in the total deflection starts at 1
  FixedLeastBearing,     // the firm sets the least bearing lengths, not the user
  SinglePlyAtFirst,      // new columns and studs have one ply
  NoLoadSharingOfBeams,  // new beams don't share loads
  LoadSharingOfIJoists,  // new I-joists share loads
  NoLoadSharingOfCanadianSCL,
  NoSteel,
  HeadersOfBeamsOnly,  // hangers can't be fixed to joists, only to beams

  // Traits that change input forms
  TrussForm,        // form for trussed, tapered and ridged joists
  PinnedTrusses,    // pinned trusses have special supports, and forms ask for their composite action
  FixedConditions,  // the user can't enter lateral support, notches, oblique angles, incising and service conditions
  SingleBeamsOnly,  // the user can't enter a member type, plies, a spacing and a floor
  LongCaptions,     // forms say Stress Grade, and Modification factor parameters
  NoWebStiffeners,
  NoLayupChoice,  // the user can't choose between stress classes and combinations
  GlulamGroupAlways,
  NoEdgeBondingChoice,
  NoTemperatureOfSCL,
  PliesAlwaysConnected,  // in the US, the user can't choose plies that aren't adequately connected
  FireDetailsButton,     // the form for columns has a button for fire details
  FireMethodInSettings,  // in Canada, one fire method for all members is in the settings
  ShortDesignPage,       // the settings leave out secondary moment, glulam shear and beam vibration
  NoSolidWoodSettings,   // there are no settings for sawn lumber, SCL, joists and their vibration

  // Traits that change pictures and reports
  NoEdgeBracingDrawn,
  OwnJoistNames,  // joists have series, product and spacing as their name, and LVL has its own name
  // Headings of unused factors are left out, and graphical reports say Load case. A member that fails only in bearing,
  // or only in panel vibration, is reported in the colour of a caution.
  OwnReportWording,
  BindingStockLength,  // members longer than the stock length can't be made
  FloorOfOpenWebs,     // reports describe the floor of joists with open webs
  NoLumberBracingNote,
  OwnSCLNotes,

  // Traits that change the programs' names and help
  MakersOwn,          // the About box names no firm
  CompanyTextIsName,  // the text for the company already contains the name of the product
  OwnSponsorLine,
  ModifiedVersion,  // the edition has its own About item, line in the About box and history of changes

  // Traits that change Tabwright, the editor of material databases
  JoistProductsAndOptions,  // I-joists are listed by series instead of by product
  Applications,             // the form says Application instead of Member type, and Product Option instead of Grade
  EditsMakersCustomFiles,
  GlulamCombinationsOnly,  // glulam has no stress classes
};

bool EditionHas(EditionTrait trait);  // true if the running edition has the trait
