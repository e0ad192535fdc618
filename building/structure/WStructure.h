#pragma once
// All that a file holds of a building: what a user chose and what load generation left. Runs take a constant one, and
// what they find stands in their results.
#include <array>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/anchorage/WTiedownSystem.h"
#include "building/blocks/WBlock.h"
#include "building/lines/WShearLine.h"
#include "building/site/WBuildingSite.h"

// What the last load generation found and the file keeps. Directions: 0 N-S, 1 E-W.
struct LastGeneration {
  float redundancyFactor = 1;  // the largest that the last design has found
  float totalDeadWeight = 0;
  std::array<float, 2> baseShear{};
  float unlimitedSDS = 0;
  std::array<std::array<float, 2>, 2> sds{};  // by direction and force group
  // Whose loads they are; -1: none were generated, or not known.
  int lateralCode = -1;  // LateralCode
  int designCode = -1;   // year of O86, as the next in Canada alone
  int nbcEdition = -1;
  SeismicRun earthquake = SeismicRun::Design;  // that its seismic loads are of
  int shape = 0;                               // of the building then, see GetLoadShape; 0: not known
  // What is stored of each block's roof: where the ridge lies, how high above the eaves, and the slope of each side.
  using RoofMeasures = std::array<float, 6>;
  std::vector<RoofMeasures> roofs;
  // Kinds, by WLoadType, that were wanted and could not be made. The building lacks them until they are.
  std::array<bool, 7> missing{};
  // Kinds that fit the building no more: made from other weights or choices, see CompareLoadSources, or by rules of an
  // older program which could give too little, see LoadRules.
  std::array<bool, 7> ofOlderRules{};
  // Kinds that were made by another choice in the design settings.
  std::array<bool, 7> ofOtherChoice{};
  // What each kind was made from. Empty: not known, then a kind stays judged as it was when the file was saved.
  std::array<std::vector<float>, 7> sources;
  int masses = 0;  // that its seismic loads were made from, see GetMassSum
  // Kinds of which the user has deleted some loads since. The others stay, so that nothing seems to be missing.
  std::array<bool, 7> thinned{};
  bool highSpectrum = false;
  bool enclosureClassified = false;
  int enclosure = -1;                         // that the openings made, see ClassifyEnclosure; -1: not known
  int keptEnclosure = -1;                     // that the user has kept, though the openings made another one
  WBuildingSite site;                         // as it was then
  std::array<bool, 2> appliesTo{true, true};  // a wood-panel wall stands on every storey
};

// Where the objects of a list stand after some were removed; -1 for those.
using NewPositions = std::vector<int>;

// Objects name one another by their positions in these lists, corners by their positions in `points`. A copy is
// complete and leads only into itself.
class WStructure {
 public:
  WStructure();
  WStructure(const WStructure& other);
  WStructure& operator=(const WStructure& other);  // no move: it would leave the points behind

  WPointArray points;  // shared corners of blocks, walls, openings and joist areas
  WPolygon outline;    // only stored and compared
  WBlockArray blocks;
  WStoreyArray storeys;  // the last one is the roof level: only its elevation counts
  WWallArray walls;
  WDiaphragmArray joistAreas;
  WMemberArray beams, columns;  // program 6
  WLoadArray loads;             // entered and generated; those on one wall, area or member stand there
  std::vector<WHolddown> holddowns;
  std::vector<WTiedownComponents> tiedownComponents;
  WBuildingSite site;
  bool rigidAnalysis = true, flexibleAnalysis = true;
  LastGeneration generation;

  int optionA = 2, optionB = 1;  // of program 6; A: 1 allows skew walls
  int program6Value = -1, program7Value = 0;
  int bracingOption = 0;  // of program 16

  // Derived: UpdateShearLines makes them anew, and the faces of the storeys.
  std::vector<WShearLine> lines;
  std::vector<WTiedownSystem> tiedownRuns;

  int GetLevelCount() const;  // the roof is none
  const WStorey& GetStorey(int level) const { return storeys.at(level - 1); }
  bool AllowsSkewWalls() const { return optionA == 1; }

  // Edits leave points behind that no corner uses any more.
  void DropUnusedPoints();

  // Lists from which others name objects shrink only here.
  NewPositions RemoveWall(int wall);
  // With the walls that belong to it, and its loads. Positions of walls.
  NewPositions RemoveBlock(int block);

  // The archive is lent a StructureArchiving, which outlives it.
  void Serialize(CArchive& archive);

 private:
  void FollowPoints();
  void FollowMembers(const WStructure& other);
  std::vector<WMember*> GetAllMembers() const;
  void GiveBlocksStoreys();
  void SerializeSwitches(CArchive& archive, int schema);
};
