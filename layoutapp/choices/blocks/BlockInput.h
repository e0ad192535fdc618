#pragma once
// The form for the blocks and the levels of the building.
#include "layoutapp/choices/LayoutInput.h"

namespace BlockForm {
enum : int {
  Name = 21195,
  OriginX = 21192,
  WidthX = 21194,
  OriginY = 21193,
  DepthY = 21191,
  Levels = 21161,
  Foundation = 21057,
  Rigid = 21832,
  Flexible = 21833,
  HeightUnit = 21569,
  DepthUnit = 21572,
  ShrinkageUnit = 21786,
  BoltUnit = 21787,
  ShrinkageHeading = 48531,
  BoltHeading = 48532,
  ElevationUnit = 21157,
  Diaphragms = 48534,
  // The next controls are only in the program for braced walls.
  Bracing = 48535,
  Basement = 21834,
  FloorLoad = 21317,
  RoofLoad = 21338,
  WallLoad = 21329,
  PartitionLoad = 21330,
  Construction = 50061,
  Framing = 21450,  // how the building is framed; only in the program that frames buildings
  // Controls for the deflection of each storey in an earthquake. P-delta effects of
  // these deflections increase the seismic loads.
  Sway = 48580,
  SwayUnit = 48583,
  ElasticSway = 48453,
};
inline constexpr int Veneer[] = {50098, 50099};  // drop-down lists for the cladding of N-S and of E-W walls
// The table of levels has one row of controls per level. The last row shown is the roof.
inline constexpr int MostRows = 9;
inline constexpr int Caption[MostRows] = {48500, 48501, 48502, 48503, 48504, 48505, 48506, 48507, 48508};
inline constexpr int Elevation[MostRows] = {21166, 21162, 21163, 21164, 21165, 21570, 21571, 21573, 21574};
inline constexpr int FloorDepth[MostRows] = {21066, 21067, 21068, 21069, 21070, 21071, 21072, 21089, 21090};
inline constexpr int WallHeight[MostRows - 1] = {21150, 21151, 21152, 21153, 21154, 21155, 21156, 21158};
inline constexpr int Shrinkage[MostRows - 1] = {21073, 21074, 21075, 21076, 21077, 21078, 21087, 21088};
inline constexpr int SwayOfLevel[2][MostRows - 1] = {{21851, 21852, 21853, 21854, 21855, 21856, 21863, 21864},
                                                     {21857, 21858, 21859, 21860, 21861, 21862, 21865, 21866}};
inline constexpr int SwayCaption[MostRows - 1] = {48584, 48585, 48586, 48587, 48588, 48589, 48590, 48591};
// Lists in which the user chooses the last level of a group of levels with the same dimensions.
inline constexpr int LastOfGroup[MostRows - 1] = {21825, 21826, 21827, 21828, 21829, 21830, 48592, 48593};
inline constexpr int BoltLength[MostRows - 1] = {21079, 21080, 21081, 21082, 21083, 21084, 21085, 21086};
}  // namespace BlockForm

extern const LayoutSubject BlockInput, LevelInput, DiaphragmInput, BracingInput, SwayInput;

// Returns the selected block, or the only one if there is just one; -1 if the user has to select a block.
int GetInputBlock(const LayoutInput& input);

// Describe and change the place and size of a block in plan: its corner with the lowest x and y, and its lengths along
// x and y. The form for the block's roof shows these fields too.
FieldStates DescribeOutline(const LayoutInput& input, int block, bool enabled);
Refusal ApplyOutline(LayoutInput& input, int block, const FieldEntry& entry);
// Returns the names of all blocks, with `block` chosen.
ChoiceList ListBlocks(const LayoutInput& input, int block);
