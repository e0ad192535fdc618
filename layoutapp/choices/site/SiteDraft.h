#pragma once
// The site dialog as a list of rows. Each row has a control, and says how it is shown, how an entry is taken and what
// follows from the entry. The dialog edits a draft.
#include <functional>
#include <vector>

#include "building/site/FollowSite.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutSettings.h"
#include "common/text/FieldState.h"

struct SiteDraft {
  WBuildingSite first, site;  // the site when the dialog was opened, and the edited site
  const LayoutSettings& settings;
  const WStructure& structure;  // the building on the site

  SiteDraft(const WStructure& structure, const LayoutSettings& settings);
  SiteFacts GetFacts() const;
  WSeismicSite GetSeismic() const { return {site, settings.design, site.seismic.chosenRun}; }
  void Follow(SiteEntry changed);
  // Returns the edited site. The dialog only chooses which earthquake's accelerations it shows: the earthquake for
  // which loads are generated stays as it was.
  WBuildingSite GetResult() const;
};

struct SiteRow {
  using Condition = std::function<bool(const SiteDraft&)>;
  int control = 0;
  std::function<FieldState(const SiteDraft&)> describe;
  std::function<Refusal(SiteDraft&, const FieldEntry&)> apply = {};
  std::vector<SiteEntry> follows = {};
  std::vector<Condition> enabled = {};

  SiteRow Then(SiteEntry entry) &&;
  SiteRow EnabledIf(Condition condition) &&;
};
using SiteRows = std::vector<SiteRow>;
// Return the rows of the dialog that the country of the running program needs.
SiteRows GetWindRows();
SiteRows GetSeismicRows();

FieldStates DescribeSite(const SiteRows& rows, const SiteDraft& draft);
// Takes an entry, and changes everything that follows from it.
Refusal ApplySite(const SiteRows& rows, SiteDraft& draft, const FieldEntry& entry);

// What the user is asked before the dialog closes, in this order and each question once.
struct SiteQuestions {
  bool missingCoefficients = false;  // the user has to enter soil coefficients or accelerations
  bool longPeriods = false;          // periods exceed the limit of the code, and will be reduced to it
  bool changed = false;
};
SiteQuestions FindSiteQuestions(const SiteDraft& draft);
// Returns the question about periods that exceed the limit of the code.
std::string AskForShorterPeriods(const SiteDraft& draft);

namespace SiteForm {
enum : int {
  US = 20235,
  Canada = 20236,
  // Controls for wind
  Importance = 21252,
  Speed = 21238,
  ServiceSpeed = 21958,
  Exposure = 21253,
  Openings = 21258,
  ComputeOpenings = 21264,
  Topography = 21059,
  HillHeight = 21280,
  HillLength = 21281,
  CrestDistance = 21282,
  Upwind = 21414,
  Flexible = 21271,
  Case2Share = 21276,
  GustFactor = 21270,
  EccentricityNS = 21275,
  EccentricityEW = 21272,
  MinimumWall = 21845,
  MinimumRoof = 21066,
  GroundElevation = 21834,
  ElevationFactor = 48456,
  Pressure = 21278,
  InternalGust = 21492,
  WindImportance = 21362,
  TerrainDistance = 21259,
  Bracing = 21860,
  Location = 48600,
  WindMethod = 48601,
  // Controls for earthquakes
  SiteClass = 21254,
  Sa02 = 21579,
  Sa05 = 21298,
  Sa10 = 21580,
  Sa20 = 21300,
  Sa50 = 21303,
  PGA = 21305,
  SaHeading = 48662,
  FHeading = 48616,
  F02 = 21307,
  F05 = 21308,
  F10 = 21309,
  F20 = 21310,
  F50 = 21311,
  Fa = 21374,
  Fv = 21061,
  ClassDOption = 21263,
  ClassBOption = 21265,
  EnteredFa = 21266,
  EnteredFv = 21267,
  Category = 21248,
  IrregularityNote = 21741,
  TorsionByProgram = 50028,
  RedundancyNS = 21828,
  RedundancyEW = 21827,
  BearingWall = 21801,
  BuildingFrame = 21209,
  RNS = 21805,
  REW = 21804,
  CdNS = 21803,
  CdEW = 21802,
  RoNS = 21353,
  RoEW = 21354,
  PeriodByProgram = 21348,
  PeriodNS = 21244,
  PeriodEW = 21247,
  Procedure = 21292,
  Ie = 21361,
  Material = 21826,
  StructuralSystem = 21814,
  System = 21069,
  DesignRun = 21084,
  FrequentRun = 21086,
  // The next controls are only for UBC 1997.
  Zone = 21207,
  SourceType = 21255,
  SourceDistance = 48651,
  Ca = 48652,
  Cv = 48653,
  // The next controls are only for the dynamic procedure for wind in Canada.
  DynamicWind = 48654,
  FrequencyNS = 48655,
  FrequencyEW = 48656,
  DampingNS = 48657,
  DampingEW = 48658,
  HazardLink = 50011,  // opens the hazard maps of the code
};
// The fields and headings that are hidden for UBC 1997, because only ASCE 7 needs them.
inline constexpr int NotForUbc[] = {Sa02,  Sa10,         Fa,           Fv,         EnteredFa,       EnteredFv,
                                    48602, 48603,        ClassDOption, Category,   ClassBOption,    RedundancyNS,
                                    48661, RedundancyEW, 48660,        HazardLink, IrregularityNote};
// The fields and headings that are hidden in the Canadian program for braced walls, because its rules don't need them.
inline constexpr int NotForBracedWalls[] = {Importance,
                                            TerrainDistance,
                                            Openings,
                                            InternalGust,
                                            WindImportance,
                                            48614,
                                            Topography,
                                            HillHeight,
                                            HillLength,
                                            CrestDistance,
                                            Upwind,
                                            Procedure,
                                            SiteClass,
                                            Ie,
                                            DesignRun,
                                            FrequentRun,
                                            Sa05,
                                            Sa10,
                                            Sa20,
                                            Sa50,
                                            PGA,
                                            F02,
                                            F05,
                                            F10,
                                            F20,
                                            F50,
                                            Fa,
                                            Fv,
                                            Category,
                                            48615,
                                            Material,
                                            StructuralSystem,
                                            System,
                                            RNS,
                                            REW,
                                            RoNS,
                                            RoEW,
                                            PeriodNS,
                                            PeriodEW,
                                            PeriodByProgram,
                                            WindMethod,
                                            48616,
                                            48617,
                                            48618,
                                            48619,
                                            48620,
                                            48621};
// The check boxes by SiteIrregularity in ascending order, each for north-south and east-west.
inline constexpr int Irregularities[7][2] = {{50014, 50013}, {50018, 50019}, {50021, 50022}, {50016, 50017},
                                             {50023, 50024}, {21003, 50025}, {50026, 50027}};
}  // namespace SiteForm
