#pragma once
// The features of the running program for buildings. Tolvane has nearly all of them; other programs that share its code
// have fewer. Runs, forms and views get a copy, so that a test can switch a feature on.

struct LayoutFeatures {
  // True if each wall gets its own design; false if the walls of a shear line are designed as one wall. If true, walls
  // in Canada that are higher than 3600 mm can only be of types with hold-downs on all segments.
  bool designsEachWall = true;
  bool escalatesHolddowns = false;  // the design adds hold-downs where walls fail
  bool standardMembers = true;      // there is a library of standard walls
  bool design = true;               // walls are designed
  bool designInput = true;          // forms ask for input that only a design needs
  bool levelsPerBlock = false;
  bool fullRun = true;       // runs have all steps, and all kinds of loads and diaphragms
  bool filtersLoads = true;  // the load list can be filtered by type
  bool holddowns = true;
  bool tiedowns = false;  // continuous rods can hold walls down
  bool exteriorOpenings = true, interiorOpenings = true;
  bool severalBlocks = true;
  bool seventhLoadKind = false, upliftByBlock = false, masses = false;
  bool loadsAsText = false;
  bool torsionLog = true, separateLogs = true, elevationPage = true;
  bool areaFollows = true;
  bool extendedLevels = true;  // up to 7 levels and a rooftop structure
  bool framing = false;        // beams, columns and joist areas can be drawn and designed

  bool operator==(const LayoutFeatures&) const = default;
};

LayoutFeatures GetLayoutFeatures();  // returns the features of the running program in its country
