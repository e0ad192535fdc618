#pragma once
// How an entry of the wall form reaches the walls: the selected ones, with them those of their shear line where the
// settings want lines built alike, and all walls of their design group; or the standard wall that is being edited.
#include "layoutapp/choices/walls/WallLists.h"

struct WallScope {
  WallChoice chosen = WallChoice::Other;  // after which the rest of the construction follows
  bool withLine = true, withGroup = true;
};
using WallChange = std::function<void(WShearWall&, WStructure&)>;

// What the wall lacks for its type, for a user who changed walls in the form; `known`: it was of this type before.
Refusal FindWallFault(const LayoutInput& input, const WStructure& structure, const WShearWall& wall, bool several,
                      bool known = false);

// Refused, with nothing changed, when a wall would not stand as its type asks.
Refusal ChangeWalls(LayoutInput& input, WallFormChoices& choices, const WallScope& scope, const WallChange& change);

// Undo knows nothing of the library: walls of a group that it no longer has belong to none.
void FindDesignGroups(const StandardWalls& library, WWallArray& walls);
using GroupNames = std::set<std::string>;
// Those whose walls are built as their standard wall is. It doesn't take over what a design has found for them.
GroupNames FindGroupsLikeStandard(const StandardWalls& library, const WWallArray& walls);
// The standard walls of these groups become what their walls are. The names of those that were something else.
GroupNames FollowDesignGroups(StandardWalls& library, const WWallArray& walls, const GroupNames& groups);
