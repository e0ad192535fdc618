#pragma once
// Draws, moves and deletes beams, columns and joist areas in plan. New parts are added at the end of
// their lists, so indices stay valid until a part is deleted. Callers have to update the shear lines
// afterwards, which also finds the supports again.
#include "building/structure/SupportSearch.h"
#include "common/text/FieldState.h"

// True if the building has beams, columns and joists. False if only its shear walls are designed.
bool FramesBuilding(const WStructure& structure);

// The angle at which new beams, or the sides of new joist areas, are drawn in plan.
struct DrawnAngle {
  float degrees = 0;
  // True: new beams are drawn only at the angle `degrees`, or perpendicular to it. False: at any angle.
  bool kept = false;
};

// The sections and materials that new beams, columns and joist areas start with.
struct FramingModels {
  FramingModels();  // solid timber members, with joists at a usual spacing
  WBeam beam;
  WColumn column;
  WDiaphragm joistArea;
  DrawnAngle beamAngle, areaAngle;
};

// Add a beam or a column that is built like `model`, and return its index. AddBeam returns -1 if the two points are the
// same. `slack`: a beam whose ends differ by less than this in x or y is made parallel to the axis.
int AddBeam(WStructure& structure, int level, const WPoint& from, const WPoint& to, const WMember& model, float slack);
int AddColumn(WStructure& structure, int level, const WPoint& at, const WMember& model);

// Moves a beam sideways, so that its line passes through the point `to`. The beam keeps its direction.
void MoveBeamAcross(WMember& beam, const WPoint& to);
// Places a beam between two points. Its loads keep their places in the building.
void PlaceBeam(WMember& beam, const WPoint& from, const WPoint& to);
void PlaceBeamEnd(WMember& beam, bool isStart, const WPoint& at);
// Moves the end of a beam that is nearer to `from`, along the axis of the beam. Returns
// false if nothing of the beam would remain.
bool MoveBeamEnd(WMember& beam, const WPoint& from, const WPoint& to);
void MoveColumn(WMember& column, const WPoint& to);
Refusal PlaceColumnTop(WStructure& structure, WMember& column, float elevation);

// Adds a joist area with three or four corners. The joists run in the direction in which they are supported and have
// the shortest span, or else as `model` says.
Refusal AddJoistArea(WStructure& structure, int level, const std::vector<WPoint>& corners, const WDiaphragm& model);
// The reason why a joist area that the user draws or drags is refused.
inline constexpr char TooNarrowArea[] = "A joist area cannot be that narrow.";
// Adds joist areas for the whole floor between the outer walls of a level.
Refusal AddJoistAreasFromWalls(WStructure& structure, int level, const WDiaphragm& model);
// Returns the area in plan between the outer walls of a level.
float GetFloorBetweenWalls(const WStructure& structure, int level);
// Adds rafters to all sloped roofs that have none. They run from eave to ridge, and belong to the level above the walls
// of the roof. The user has to draw the beams below ridges, hips and valleys.
Refusal AddJoistAreasFromRoofs(WStructure& structure, const WDiaphragm& model);
// True if the building has a sloped roof without rafters.
bool HasRoofToFrame(const WStructure& structure);
// Replaces the corners of a joist area. `corners`: three or four points.
void SetCorners(WDiaphragm& area, WPointArray corners);
Refusal PlaceJoistArea(WStructure& structure, int area, const WPointArray& corners);
// Adds a joist area and names it with the next free name: UD1, UD2 and so on.
WDiaphragm& AddNamed(WDiaphragmArray& areas, std::unique_ptr<WDiaphragm> area);
Refusal MoveJoistArea(WStructure& structure, int area, const WPoint& offset);
// Moves the corner at `from`, if there is one within `reach`, or else the nearest edge. Edges of
// neighbouring areas on the same line move too.
Refusal ReshapeJoistArea(WStructure& structure, int area, const WPoint& from, const WPoint& offset, float reach);

// Deletes beams, columns and joist areas. Walls in `parts` stay.
void RemoveParts(WStructure& structure, const std::vector<FramingPart>& parts);

// Numbers the beams (b1, b2 and so on) and the columns (c1, c2 and so on) from the lowest level
// up, and on each level from left to right.
void NumberFraming(WStructure& structure);
// Renames a part, and those of its loads that have its name.
void RenameWithLoads(std::string& name, WLoadArray& loads, const std::string& now);

// Functions for loads on a single beam, column, joist area or wall.

const WLoadArray& GetLoadsOn(const WStructure& structure, FramingPart part);
WLoadArray& GetLoadsOn(WStructure& structure, FramingPart part);
WLoad& AddLoadOn(WStructure& structure, FramingPart part, std::unique_ptr<WLoad> load);
// Returns the length of a beam or wall in plan. Loads on columns and joist areas have no
// position along a length, so their length is 0.
float GetLoadedLength(const WStructure& structure, FramingPart part);
// Places a load between two points of a part of this length. A load over the whole length will follow later changes of
// the length. Nothing changes if no part of the load would lie on the member.
void PlaceAlong(WLoad& load, float length, float start, float end);

// Returns the positions of a point load on a beam. With a spacing (`GetTributaryWidth`)
// the load repeats up to the end of the beam.
std::vector<float> GetForcePlaces(const WLoad& load, float length);

// Adds a load over a whole part, with a usual magnitude: 100 psf on a joist area, 200
// plf on a beam or wall, 1000 lb on a column.
WLoad& AddUsualLoad(WStructure& structure, FramingPart part, WMemberLoadType type);
