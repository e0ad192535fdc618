#pragma once
// What sets a firm's edition apart beside the values of its options. EditionTraits.cpp lists who has which; a rule asks
// for the trait, never for the firm.

enum class EditionTrait {
  // Design rules and their defaults
  OwnGlulam,     // all glulam follows the firm's rules
  OwnPanels,     // CLT has the firm's names, symbols, bearings and limits
  OwnFireRules,  // which members are rated, and by which method
  OwnFloors,     // the floor library begins with the firm's assemblies
  AutoEccentricityAtFirst,
  NoCreepAtFirst,        // the factor on dead load in the total deflection is 1
  FixedLeastBearing,     // the least bearing lengths are the firm's, not a setting
  SinglePlyAtFirst,      // of columns and studs
  NoLoadSharingOfBeams,  // at first
  LoadSharingOfIJoists,  // at first
  NoLoadSharingOfCanadianSCL,
  NoSteel,
  HeadersOfBeamsOnly,  // no hanger is nailed to a joist

  // Forms
  TrussForm,        // trussed, tapered and ridged joists
  PinnedTrusses,    // pins, the supports that fit them, composite action
  FixedConditions,  // no lateral support, notch, oblique angle, incising or service condition is entered
  SingleBeamsOnly,  // no member type, plies, spacing or floor is entered
  LongCaptions,     // "Stress Grade", "Modification factor parameters"
  NoWebStiffeners,
  NoLayupChoice,  // between stress classes and combinations
  GlulamGroupAlways,
  NoEdgeBondingChoice,
  NoTemperatureOfSCL,
  PliesAlwaysConnected,  // in the US
  FireDetailsButton,     // of columns
  FireMethodInSettings,  // Canada; elsewhere each member has its own
  ShortDesignPage,       // no secondary moment, glulam shear or beam vibration among the settings
  NoSolidWoodSettings,   // none for sawn lumber, SCL, joists and their vibration

  // Pictures and reports
  NoEdgeBracingDrawn,
  OwnJoistNames,       // by series and product, with the spacing; LVL by its own name
  OwnReportWording,    // "Load case", no unused factor headings, a single failure named
  BindingStockLength,  // a longer member is not made
  FloorOfOpenWebs,     // is described
  NoLumberBracingNote,
  OwnSCLNotes,

  // The programs' names and help
  MakersOwn,          // the about box names no firm
  CompanyTextIsName,  // it holds the product's name already
  OwnSponsorLine,
  ModifiedVersion,  // has its own about item, line in the about box and history of changes

  // Tabwright
  JoistProductsAndOptions,  // where others have the species and grades of I-joists
  Applications,             // for member types; grades are product options
  EditsMakersCustomFiles,
  GlulamCombinationsOnly,  // no stress classes
};

bool EditionHas(EditionTrait trait);  // the running one
