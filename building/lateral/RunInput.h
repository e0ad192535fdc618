#pragma once
// All that a run is told besides the structure. Read once; a run asks nobody.
#include <array>
#include <map>
#include <string>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/lateral/LoadGenerationOptions.h"
#include "building/site/WSeismicData.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "common/settings/layout/LayoutParts.h"

// What has to be decided before loads are generated. Unanswered, the larger force is taken.
enum class RunQuestion : int {
  RaiseReduction = 20186,       // to the R of wood panels; No keeps the entered one
  RaiseReductionMixed = 20213,  // the same with other materials on the walls
  LowerReduction = 20214,       // to the R of other materials
  RaiseRd = 24083,              // Canada: to Rd and Ro of wood panels
  RaiseRdMixed = 24084,         // the same with gypsum on the walls
  LowerRdMixed = 24085,         // to those of both together
  LowerRdGypsum = 24086,        // where walls are of gypsum alone
  LowerRdWideRoof = 21078,      // the same below a wide roof
  Enclosure = 20771,            // Yes takes the one computed from the openings
  ContinueSeismic = 1,          // though the method's limits are exceeded; No makes no seismic loads
  ContinueWind = 2,
};
enum class RunAnswer : int { Yes, No, Cancel };
using RunAnswers = std::map<RunQuestion, RunAnswer>;

struct OpenQuestion {
  RunQuestion question = RunQuestion::Enclosure;
  std::vector<std::string> values;  // that its text names
  RunAnswer safe = RunAnswer::No;   // with the larger force
};

// What is still as in every new building, and what it is: "studs", and their gravity. Who has confirmed it is told no
// more, until it is something else. Their numbers are stored.
enum class EntryAsNew : int {
  WindSpeed = 0,
  Accelerations = 1,
  SnowOfPlace = 2,
  WindOfPlace = 3,
  Terrain = 4,
  InnerWalls = 5,
  Studs = 6,
  Panels = 7,
  InnerStuds = 8,
  Weights = 9,
  Site = 10,
  EnteredMasses = 11,
};
using ConfirmedEntry = std::vector<float>;  // an EntryAsNew, and its values

enum class RunExtent : int {
  LoadsOnly,  // loads on faces and lines
  Forces,     // of lines and walls, for the views
  Design,
};

struct GenerationInput {
  LayoutParts settings;
  LayoutFeatures features = GetLayoutFeatures();
  ProgramId program = GetProgramId();
  WLoadGenerationPreferences preferences;
  WLoadGenerationHistory history;  // what earlier runs made
  RunAnswers answers;
  SeismicRun seismicRun = SeismicRun::Design;  // NBC from 2020: the second, more frequent earthquake
};

struct DesignInput {
  LayoutParts settings;
  LayoutFeatures features = GetLayoutFeatures();
  ProgramId program = GetProgramId();
  WHolddown defaultHolddown;  // the product; all others stand in the structure
  RunExtent extent = RunExtent::Design;
  RunAnswers answers;
  SeismicRun seismicRun = SeismicRun::Design;
  std::vector<ConfirmedEntry> confirmed = {};
};

// The answer that was given, else the safe one.
RunAnswer GetAnswer(const RunAnswers& answers, const OpenQuestion& question);
