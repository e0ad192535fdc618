#pragma once
// All data of a building that a file stores: what the user entered, and what load generation computed. A design run
// reads a constant structure and stores its results elsewhere.
#include <array>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/anchorage/WTiedownSystem.h"
#include "building/blocks/WBlock.h"
#include "building/lines/WShearLine.h"
#include "building/site/WBuildingSite.h"

// What a file stores about the last load generation. Directions: 0 N-S, 1 E-W.
struct LastGeneration {
  float redundancyFactor = 1;  // largest redundancy factor in the last design
  float totalDeadWeight = 0;
  std::array<float, 2> baseShear{};
  float unlimitedSDS = 0;
  // Short-period acceleration SDS behind the seismic loads, by direction. Files store it twice for each direction.
  std::array<std::array<float, 2>, 2> sds{};
  // The codes for which the loads were generated. -1: none were generated, or the code isn't known.
  int lateralCode = -1;  // design code for lateral loads, a value of LateralCode
  int designCode = -1;   // Canada: edition of O86, by its year
  int nbcEdition = -1;
  SeismicRun earthquake = SeismicRun::Design;  // the earthquake for which seismic loads were generated
  int shape = 0;                               // checksum of the building's shape, from GetLoadShape; 0: not known
  // Stored measures of a block's roof: the position of the ridge, its height
  // above the eaves, and the slope of each side.
  using RoofMeasures = std::array<float, 6>;
  std::vector<RoofMeasures> roofs;
  // By WLoadType: loads that the user wanted, but that couldn't be generated. They are still missing.
  std::array<bool, 7> missing{};
  // By WLoadType: loads that no longer fit the building. Either they were made from other weights or choices (see
  // CompareLoadSources), or an older program made them by rules that could give too small loads (see LoadRules).
  std::array<bool, 7> ofOlderRules{};
  // By WLoadType: loads that were generated with another choice in the design settings.
  std::array<bool, 7> ofOtherChoice{};
  // By WLoadType: the values from which the loads were made. Empty: not known. Such loads
  // keep the state that the file says they have.
  std::array<std::vector<float>, 7> sources;
  int masses = 0;  // checksum of the masses behind the generated seismic loads, from GetMassSum
  // By WLoadType: true if the user has since changed or deleted some of the generated loads,
  // so that the remaining ones may be too few.
  std::array<bool, 7> thinned{};
  bool highSpectrum = false;
  bool enclosureClassified = false;
  int enclosure = -1;      // from ClassifyEnclosure; -1: not known
  int keptEnclosure = -1;  // kept by the user, though the openings lead to another one
  WBuildingSite site;      // the site for which the loads were generated
  // Canada, by direction: true if the seismic factors may be used for this building. False if they require wood-panel
  // walls on every level, but a level has none.
  std::array<bool, 2> appliesTo{true, true};
};

// The new indices of the objects in a list after some were removed. -1: this one was removed.
using NewPositions = std::vector<int>;

// A building. Its objects refer to each other by their indices in these lists, and to their corners by indices in
// `points`. So a copy is complete and never refers to the original.
class WStructure {
 public:
  WStructure();
  // There is no move: moved walls, blocks and other objects would still refer to `points` of the other building.
  WStructure(const WStructure& other);
  WStructure& operator=(const WStructure& other);

  WPointArray points;  // shared corners of blocks, walls, openings and joist areas
  WPolygon outline;    // stored in files; nothing else uses it
  WBlockArray blocks;
  WStoreyArray storeys;  // the last one is the roof, of which only the elevation counts
  WWallArray walls;
  WDiaphragmArray joistAreas;
  WMemberArray beams, columns;  // only in ProgramId::ShearWalls
  // Entered and generated loads. Those on a single wall, joist area or member are stored there instead.
  WLoadArray loads;
  std::vector<WHolddown> holddowns;
  std::vector<WTiedownComponents> tiedownComponents;
  WBuildingSite site;
  bool rigidAnalysis = true, flexibleAnalysis = true;
  LastGeneration generation;

  // `optionA` in ProgramId::ShearWalls: 1 if skew walls are allowed, 2 if only shear
  // walls are designed. `optionB` is only stored.
  int optionA = 2, optionB = 1;
  int program6Value = -1, program7Value = 0;
  int bracingOption = 0;  // ProgramId::Strutwell; not 0: there is a basement

  // Derived data that files don't need. UpdateShearLines computes them, and the faces of the storeys.
  std::vector<WShearLine> lines;
  std::vector<WTiedownSystem> tiedownRuns;

  int GetLevelCount() const;  // returns the number of levels without the roof level
  const WStorey& GetStorey(int level) const { return storeys.at(level - 1); }
  bool AllowsSkewWalls() const { return optionA == 1; }

  // Removes the points that no corner uses any more. Edits leave such points behind.
  void DropUnusedPoints();

  // Removes a wall and corrects the indices of the others. No other function may remove objects
  // from lists that are referred to by index.
  NewPositions RemoveWall(int wall);
  // Removes a block with its walls and loads, and returns the new indices of the walls.
  NewPositions RemoveBlock(int block);

  // Reads or writes the building. The archive has to be lent a StructureArchiving that lives longer than the archive.
  void Serialize(CArchive& archive);

 private:
  void FollowPoints();
  void FollowMembers(const WStructure& other);
  std::vector<WMember*> GetAllMembers() const;
  void GiveBlocksStoreys();
  void SerializeSwitches(CArchive& archive, int schema);
};
