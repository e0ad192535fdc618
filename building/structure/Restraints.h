#pragma once
// The hold-downs and tie-downs of a building: its own copies of products, which wall ends and openings name by number.
#include <functional>

#include "building/structure/WStructure.h"

// The default is the building's first one. Null for none and for an unknown number.
const WHolddown* FindHolddown(const WStructure& structure, int id);
const WTiedownComponents* FindTiedownComponents(const WStructure& structure, int id);
// For WShearWall::GetNewOpeningSides.
std::function<bool(int holddown)> KnowsAnchorBolts(const WStructure& structure);

// 2 for an anchor bolt above the lowest level, which goes through the floor to a second hold-down below.
int GetAttachmentCode(const WStructure& structure, int holddown, int level);
// Changes the restraints of a wall that was made for another level than its model: an anchor bolt above the lowest
// level goes through the floor, and a rod reaches deeper below the lowest one.
void FitRestraintsToLevel(const WStructure& structure, WShearWall& wall);

// Wherever `id` stands, the other one does.
void ReplaceHolddown(WStructure& structure, int id, int other);
void ReplaceTiedownComponents(WStructure& structure, int id, int other);

// A number that the building does not know is the default. In files without a sum, which are of earlier versions,
// nobody chose to have none: there that is the default too, but on proprietary walls.
void SettleRestraints(WStructure& structure, bool keepsNone = false);
