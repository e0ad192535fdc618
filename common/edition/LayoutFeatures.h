#pragma once
// What the running program offers of the building program: Tolvane everything but a few things, the other programs that
// share its code less. Runs, forms and views are handed a copy, so that a test may switch a feature on.

struct LayoutFeatures {
  bool designsEachWall = true;      // every wall has a design of its own; more kinds of walls up to 3600 mm high
  bool escalatesHolddowns = false;  // the design chooses the hold-down arrangement, more where walls fail
  bool standardMembers = true;      // the library of standard walls
  bool design = true;               // walls are designed at all
  bool designInput = true;          // forms ask for what only a design needs
  bool levelsPerBlock = false;
  bool fullRun = true;       // all steps of a run, kinds of loads and diaphragms
  bool filtersLoads = true;  // the load list is shown by type
  bool holddowns = true;
  bool tiedowns = false;  // continuous rods
  bool exteriorOpenings = true, interiorOpenings = true;
  bool severalBlocks = true;
  bool seventhLoadKind = false, upliftByBlock = false, masses = false;
  bool loadsAsText = false;
  bool torsionLog = true, separateLogs = true, elevationPage = true;
  bool areaFollows = true;
  bool extendedLevels = true;  // up to 7 levels and a rooftop structure
  bool framing = false;        // beams, columns and joist areas are drawn and designed

  bool operator==(const LayoutFeatures&) const = default;
};

LayoutFeatures GetLayoutFeatures();  // of the running program and region
