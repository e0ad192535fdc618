#pragma once
// All that a run needs in addition to the structure. It is complete when the run starts: a run never asks the user.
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

// Questions to answer before loads are generated. Without an answer the run takes the larger force.
enum class RunQuestion : int {
  RaiseReduction = 20186,       // Yes: use the higher R of wood panels; No: keep the entered R
  RaiseReductionMixed = 20213,  // Yes: use the higher R of wood panels; No: design other panels for earthquakes too
  LowerReduction = 20214,       // Yes: use the lower R of other panels; No: ignore these panels in earthquakes
  RaiseRd = 24083,              // Canada, Yes: use the higher Rd and Ro of wood panels; No: keep the entered ones
  RaiseRdMixed = 24084,         // Canada, Yes: use the higher Rd and Ro of wood panels; No: include gypsum board
  LowerRdMixed = 24085,         // Canada, Yes: use the lower Rd of wood panels with gypsum; No: ignore the gypsum
  LowerRdGypsum = 24086,        // Canada, Yes: use the lower Rd and Ro of gypsum board alone; No: ignore the gypsum
  LowerRdWideRoof = 21078,      // Canada, Yes: use the lower Rd for a wide roof on gypsum board walls; No: keep Rd
  Enclosure = 20771,            // Yes: use the enclosure class that was computed from the openings
  ContinueSeismic = 1,  // Yes: generate seismic loads although limits of the method are exceeded; No: generate none
  ContinueWind = 2,
};
enum class RunAnswer : int { Yes, No, Cancel };
using RunAnswers = std::map<RunQuestion, RunAnswer>;

struct OpenQuestion {
  RunQuestion question = RunQuestion::Enclosure;
  std::vector<std::string> values;    // the values that the question names
  RunAnswer safe = RunAnswer::No;     // the answer that gives the larger force
  RunAnswer preset = RunAnswer::Yes;  // the answer that Enter gives
};

// Entries that still have the defaults of a new building, such as the studs. Once the user has confirmed a default, it
// isn't reported again until its value changes. These numbers are stored in files.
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
  // 12 stands for hold-downs with take-up.
  ThinOsb = 13,
};
using ConfirmedEntry = std::vector<float>;  // the number of an EntryAsNew, then its values

enum class RunExtent : int {
  LoadsOnly,  // loads on faces and shear lines
  Forces,     // also forces on lines and walls, for the views
  Design,
};

struct GenerationInput {
  LayoutParts settings;
  LayoutFeatures features = GetLayoutFeatures();
  ProgramId program = GetProgramId();
  WLoadGenerationPreferences preferences;
  WLoadGenerationHistory history;  // what earlier runs generated
  RunAnswers answers;
  SeismicRun seismicRun = SeismicRun::Design;  // NBC from 2020 also has a second, more frequent earthquake
};

struct DesignInput {
  LayoutParts settings;
  LayoutFeatures features = GetLayoutFeatures();
  ProgramId program = GetProgramId();
  WHolddown defaultHolddown;  // the default product; the structure holds all others
  RunExtent extent = RunExtent::Design;
  RunAnswers answers;
  SeismicRun seismicRun = SeismicRun::Design;
  std::vector<ConfirmedEntry> confirmed = {};
  bool isTrial = false;  // true: a failure ends the design early, with the findings so far
};

// Returns the user's answer, or the safe one if there is none.
RunAnswer GetAnswer(const RunAnswers& answers, const OpenQuestion& question);
