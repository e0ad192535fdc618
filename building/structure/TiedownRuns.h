#pragma once
// Continuous tie-down rods: where ends that are held by them stand above one another, one rod runs through the floors.
#include "building/structure/WStructure.h"

struct PieceRules;

struct LayoutDesignSettings;

// What stands on a level where a rod might run. Stored.
enum class TiedownPlace : int {
  NotHeld = 0,     // the side of an opening, without any restraint
  Held = 1,        // by a tie-down
  WithinWall = 2,  // no end stands there
  Excluded = 3,    // the piece does not count: too high for its length
  HeldDown = 4,    // by a hold-down
  InOpening = 5,   // nothing can run there
  NoWall = 6,      // likewise
  OutsideRun = 7,
  NoShearWall = 9,
  WithinDesign = 10,  // the opening of a wall that is held at its ends alone
  ShortPiece = 11,
};

// Finds them anew and tells the ends of walls and openings to which one they belong.
void UpdateTiedownRuns(WStructure& structure, const LayoutDesignSettings& settings);
void ComputeRodLengths(const WStructure& structure, WTiedownSystem& run);
// Where the rod of a held floor is held below it: the lowest level through which it passes freely. There it stretches,
// and the shrinkage of the floors adds up.
int FindLowestFreeLevel(const WTiedownSystem& run, int level);
float GetStretchedLength(const WTiedownSystem& run, int level);

// How the end is held that stands in a run on this level; null without a wall there.
const WTiedownConfiguration* GetConfiguration(const WStructure& structure, const WTiedownSystem& run, int level);

// Along the wall, from its end or the edge of an opening inwards. `configuration`: of this level or, to compare, of
// another one.
struct TiedownGeometry {
  float studOuter = 0, studCentre = 0, studEdge = 0;  // of the end studs
  float rod = 0;
  float farStud = 0;  // the far side of the studs beyond the rod
};
TiedownGeometry GetTiedownGeometry(const WStructure& structure, const WTiedownSystem& run, int level,
                                   const WTiedownConfiguration& configuration);

// Whether studs and rod find room on a piece of the wall, which two of them may share. `end`: 0 its start, 1 its end.
bool FitsTiedown(const WShearWall& wall, int piece, int end, TiedownPlace place, const PieceRules& rules);
const WTiedownConfiguration& GetPieceConfiguration(const WShearWall& wall, int piece, int end);
