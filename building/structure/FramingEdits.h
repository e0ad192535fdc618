#pragma once
// Beams, columns and joist areas that are drawn, moved and taken away in plan. Positions in the lists stay right but
// for those of what goes. Whoever calls these updates the shear lines afterwards, and so the supports.
#include "building/structure/SupportSearch.h"
#include "common/text/FieldState.h"

bool FramesBuilding(const WStructure& structure);  // else the program that can designs its shear walls alone

// How new beams and the sides of new joist areas lie in plan.
struct DrawnAngle {
  float degrees = 0;
  bool kept = false;  // beams are drawn along it, or at right angles to it
};

// What new parts are built like.
struct FramingModels {
  FramingModels();  // solid timber, and joists as they usually are
  WBeam beam;
  WColumn column;
  WDiaphragm joistArea;
  DrawnAngle beamAngle, areaAngle;
};

// Built as the models are. -1 when there is nothing between the places. `slack`: a beam that runs nearly along an axis
// does so.
int AddBeam(WStructure& structure, int level, const WPoint& from, const WPoint& to, const WMember& model, float slack);
int AddColumn(WStructure& structure, int level, const WPoint& at, const WMember& model);

void MoveBeamAcross(WMember& beam, const WPoint& to);  // without turning it
// Its loads stay where they stand.
void PlaceBeam(WMember& beam, const WPoint& from, const WPoint& to);
void PlaceBeamEnd(WMember& beam, bool isStart, const WPoint& at);
// The end that is nearer to the first place goes along the beam. False when nothing of the beam would remain.
bool MoveBeamEnd(WMember& beam, const WPoint& from, const WPoint& to);
void MoveColumn(WMember& column, const WPoint& to);
Refusal PlaceColumnTop(WStructure& structure, WMember& column, float elevation);

// Three or four corners in plan. The joists run the way in which they are supported and span least, or as `model` says.
Refusal AddJoistArea(WStructure& structure, int level, const std::vector<WPoint>& corners, const WDiaphragm& model);
inline constexpr char TooNarrowArea[] = "A joist area cannot be that narrow.";  // where one is drawn or dragged
// Between the outer walls of a level: the whole floor that they carry.
Refusal AddJoistAreasFromWalls(WStructure& structure, int level, const WDiaphragm& model);
float GetFloorBetweenWalls(const WStructure& structure, int level);  // in plan, of that
// Rafters for all sloped roofs that have none, from eave to ridge, on the level above their walls. Beams below ridge,
// hips and valleys are for the user to draw.
Refusal AddJoistAreasFromRoofs(WStructure& structure, const WDiaphragm& model);
bool HasRoofToFrame(const WStructure& structure);        // a sloped one without rafters
void SetCorners(WDiaphragm& area, WPointArray corners);  // three or four
Refusal PlaceJoistArea(WStructure& structure, int area, const WPointArray& corners);
// Under the next free name: UD1, UD2 …
WDiaphragm& AddNamed(WDiaphragmArray& areas, std::unique_ptr<WDiaphragm> area);
Refusal MoveJoistArea(WStructure& structure, int area, const WPoint& offset);
// The corner that is dragged, or else the edge, with those of neighbours on its line.
Refusal ReshapeJoistArea(WStructure& structure, int area, const WPoint& from, const WPoint& offset, float reach);

void RemoveParts(WStructure& structure, const std::vector<FramingPart>& parts);  // no walls

// From the lowest level up, from left to right: b1, b2 …, c1, c2 …
void NumberFraming(WStructure& structure);
// A part with those of its loads that are called after it.
void RenameWithLoads(std::string& name, WLoadArray& loads, const std::string& now);

// --- loads that stand on one part alone ---

const WLoadArray& GetLoadsOn(const WStructure& structure, FramingPart part);
WLoadArray& GetLoadsOn(WStructure& structure, FramingPart part);
WLoad& AddLoadOn(WStructure& structure, FramingPart part, std::unique_ptr<WLoad> load);
// Along beams and walls, in plan; 0 where loads have no place: on columns and joist areas.
float GetLoadedLength(const WStructure& structure, FramingPart part);
// Over the whole of it the load stays so when its length changes. Nothing happens where nothing of it would lie there.
void PlaceAlong(WLoad& load, float length, float start, float end);

// Where a force stands on a beam: at one place, or every so far from there on (`GetTributaryWidth`).
std::vector<float> GetForcePlaces(const WLoad& load, float length);

// A load over the whole of a part, as one usually begins with: 100 psf on a joist area, 200 plf on a beam or wall,
// 1000 lb on a column.
WLoad& AddUsualLoad(WStructure& structure, FramingPart part, WMemberLoadType type);
