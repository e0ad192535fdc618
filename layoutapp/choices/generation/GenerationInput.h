#pragma once
// The form in which the user chooses the loads to generate from the building and its site.
#include "layoutapp/choices/LayoutInput.h"

namespace GenerationForm {
enum : int {
  FirstLevel = 21285,
  LastLevel = 21286,
  Wind = 21321,
  Walls = 21004,
  Roofs = 21005,
  GableEnds = 21006,
  Cladding = 21002,
  UncoveredRoofs = 21003,
  HipsAsSides = 21818,    // US, envelope procedure: hip ends take the wind like the sides of a roof
  HipsWithZones = 21209,  // US, envelope procedure: hip ends get wind loads of their own
  CladdingArea = 21859,   // area of one component of a wall or roof; only in the loads-only program
  WindDirection = 21283,
  Faces = 21051,
  LineLoads = 21084,
  AreaLoads = 21085,
  Seismic = 21322,
  SeismicDirection = 21052,
  FrequentRun = 21086,  // NBC from 2020: generates loads for the more frequent earthquake
  KeepWeights = 21083,
  RoofAtEaves = 21350,
  // Two check boxes for the dead loads that walls get: their own weight, and the dead load that the user has
  // entered in the wall form. Both resist uplift.
  OnWalls = 21090,
  EnteredOnWalls = 21091,
  Generate = 21345,
  GenerateAnew = 21344,
  Delete = 20003,
  ShowLoads = 21346,
};
// By GravityKind: the check box of each weight, and the field for the weight. Only the
// loads-only program shows the last kind, live load.
inline constexpr int Weight[] = {21314, 21327, 21328, 21335, 21337, 21331, 21843};
inline constexpr int WeightLoad[] = {21317, 21330, 21329, 21336, 21338, 21332, 21844};
}  // namespace GenerationForm

// What the form remembers while all wind loads are switched off.
struct GenerationChoices {
  bool cladding = true;
};

FieldStates DescribeGeneration(const LayoutInput& input);
Refusal ApplyGeneration(LayoutInput& input, GenerationChoices& choices, const FieldEntry& entry);

// Returns why nothing can be generated with these choices; empty if there is no reason.
Refusal CheckGeneration(const WLoadGenerationPreferences& preferences);
