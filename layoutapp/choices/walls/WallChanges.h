#pragma once
// How an entry of the wall form reaches the walls: the selected ones, with them those of their shear line where the
// settings want lines built alike, and all walls of their design group; or the standard wall that is being edited.
#include <map>
#include <set>

#include "layoutapp/choices/walls/WallLists.h"

struct WallScope {
  WallChoice chosen = WallChoice::Other;  // after which the rest of the construction follows
  bool withLine = true, withGroup = true;
};
using WallChange = std::function<void(WShearWall&, WStructure&)>;

// What the wall lacks for its type, for a user who changed walls in the form; `known`: it was of this type before.
Refusal FindWallFault(const LayoutInput& input, const WStructure& structure, const WShearWall& wall, bool several,
                      bool known = false);

// Sheathing that the wall didn't have before, and that must stay dry where the settings say that it gets wet.
Refusal FindWetSheathing(const LayoutInput& input, const WShearWall& wall, const WShearWall& former);

// The wall has become proprietary, and hold-downs that were chosen for it are gone. The text that tells so.
bool LosesHolddowns(const WShearWall& former, const WShearWall& now);
inline constexpr int HolddownsGone = 62175;

// What other materials of these walls ask of the settings and of the walls beside them, which then belong to them.
bool HasOtherMaterial(const WShearWall& wall, const WShearWall& former);
Refusal FollowMaterials(const LayoutInput& input, LayoutContent& content, std::set<int>& changed);

// Refused, with nothing changed, when a wall would not stand as its type asks.
Refusal ChangeWalls(LayoutInput& input, WallFormChoices& choices, const WallScope& scope, const WallChange& change);

// The standard walls of their groups become what these walls are now, and the user is told. So he is of groups whose
// other walls have `followed` in what no standard wall has, as their hold-downs.
void FollowChangedGroups(const LayoutInput& input, WallFormChoices& choices, const std::set<int>& changed,
                         std::set<std::string> followed = {});
// The groups that walls are in: whether these are built as their standard wall is. It doesn't take over what a design
// has found for them.
using GroupsInUse = std::map<std::string, bool>;
GroupsInUse FindGroupsInUse(const StandardWalls& library, const WWallArray& walls);
// Standard walls stay what the walls of their groups are built like, also when a change of these is undone. `before`:
// the groups until then. Undo knows nothing of the library: walls of a group that it no longer has belong to none.
// False when the library is as it was.
bool FollowDesignGroups(StandardWalls& library, WWallArray& walls, const GroupsInUse& before);
