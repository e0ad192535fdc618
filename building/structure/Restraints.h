#pragma once
// Finds the hold-downs and tie-downs of wall ends and openings, which store the number
// of a product in the building's own list.
#include <functional>

#include "building/structure/WStructure.h"

// Return the product with this number, or the first one if the number stands for the default. Null if there is no
// hold-down or tie-down, or if the number is unknown.
const WHolddown* FindHolddown(const WStructure& structure, int id);
const WTiedownComponents* FindTiedownComponents(const WStructure& structure, int id);
// Returns a function for WShearWall::GetNewOpeningSides, which is true for hold-down products with an anchor bolt.
std::function<bool(int holddown)> KnowsAnchorBolts(const WStructure& structure);

// Returns how a hold-down is attached. 2: an anchor bolt above the lowest level, which goes through the floor
// to a second hold-down below. 1: any other.
int GetAttachmentCode(const WStructure& structure, int holddown, int level);
// Adjusts the restraints of a wall that was copied from another level. Above the lowest level, an anchor bolt goes
// through the floor. Below a wall of the lowest level, a tie-down rod is longer than below the walls of other levels.
void FitRestraintsToLevel(const WStructure& structure, WShearWall& wall);

// Replace the product number `id` by `other` on all walls and openings.
void ReplaceHolddown(WStructure& structure, int id, int other);
void ReplaceTiedownComponents(WStructure& structure, int id, int other);

// Sets unknown product numbers of walls and openings to the default. `keepsNone`: having no hold-down is a valid
// choice. In files of earlier versions, which have no checksum, nobody could choose that. So their walls without a
// hold-down get the default, too, except for proprietary walls.
void SettleRestraints(WStructure& structure, bool keepsNone = false);
