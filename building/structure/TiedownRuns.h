#pragma once
// Finds continuous tie-down rods. Where wall ends with tie-downs stand above each
// other, one rod runs through all their floors.
#include "building/structure/WStructure.h"

struct PieceRules;

struct LayoutDesignSettings;

// What a rod meets on a level. Files store these numbers.
enum class TiedownPlace : int {
  NotHeld = 0,     // the side of an opening, without any hold-down or tie-down
  Held = 1,        // an end with a tie-down
  WithinWall = 2,  // the middle of a wall
  Excluded = 3,    // a segment that is too slender to resist forces
  HeldDown = 4,    // an end with a hold-down
  InOpening = 5,   // no rod can pass here
  NoWall = 6,      // no rod can pass here
  OutsideRun = 7,
  NoShearWall = 9,
  WithinDesign = 10,  // an opening in a wall that is only held down at its ends
  ShortPiece = 11,
};

// Finds all runs of tie-down rods, and stores in each tie-down of a wall or opening to which run it belongs.
void UpdateTiedownRuns(WStructure& structure, const LayoutDesignSettings& settings);
void ComputeRodLengths(const WStructure& structure, WTiedownSystem& run);
// A rod that is held on a level may pass through levels below without being held there. Returns the lowest
// of these levels, or `level` itself if there are none. Through all of them the rod elongates as a whole,
// and the shrinkage of the floors adds up.
int FindLowestFreeLevel(const WTiedownSystem& run, int level);
float GetStretchedLength(const WTiedownSystem& run, int level);

// Returns the tie-down on this level of a run, or null if there is no wall.
const WTiedownConfiguration* GetConfiguration(const WStructure& structure, const WTiedownSystem& run, int level);

// Coordinates of studs and rod along the wall. They are measured inwards from the end of the wall or the edge of an
// opening. `configuration`: the tie-down on this level, or one of another level for comparison.
struct TiedownGeometry {
  // Places of the end studs, which stand between the edge and the rod: their outer face, centre and inner face.
  float studOuter = 0, studCentre = 0, studEdge = 0;
  float rod = 0;
  // Place of the studs on the other side of the rod: their face that is turned away from it.
  float farStud = 0;
};
TiedownGeometry GetTiedownGeometry(const WStructure& structure, const WTiedownSystem& run, int level,
                                   const WTiedownConfiguration& configuration);

// True if a segment of a wall has room for the studs and the rod. Two tie-downs may have to share
// the segment. `end`: 0 its start, 1 its end.
bool FitsTiedown(const WShearWall& wall, int piece, int end, TiedownPlace place, const PieceRules& rules);
const WTiedownConfiguration& GetPieceConfiguration(const WShearWall& wall, int piece, int end);
