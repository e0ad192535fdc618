#pragma once
// How an entry in the wall form changes walls. It changes the selected walls and all walls of their design groups. If
// the settings require lines of one construction, it also changes the other walls on the line. While the library is
// edited, it changes only the chosen standard wall.
#include <map>
#include <set>

#include "layoutapp/choices/walls/WallLists.h"

struct WallScope {
  WallChoice chosen = WallChoice::Other;  // the value that was chosen; the rest of the construction is adjusted to it
  bool withLine = true, withGroup = true;
};
using WallChange = std::function<void(WShearWall&, WStructure&)>;

// Returns what the wall lacks for its type, as a message in the wall form. `known`: the wall had this type before.
Refusal FindWallFault(const LayoutInput& input, const WStructure& structure, const WShearWall& wall, bool several,
                      bool known = false);

// Refuses new sheathing that has to stay dry, if the settings say that it gets wet.
Refusal FindWetSheathing(const LayoutInput& input, const WShearWall& wall, const WShearWall& former);

// True if the wall has become proprietary and so has lost hold-downs that were chosen for it.
// HolddownsGone is the message about this.
bool LosesHolddowns(const WShearWall& former, const WShearWall& now);
inline constexpr int HolddownsGone = 62175;

// HasOtherMaterial: true if the wall has got other materials. After such a change, FollowMaterials adjusts the settings
// and the other walls on the lines, and adds these walls to `changed`.
bool HasOtherMaterial(const WShearWall& wall, const WShearWall& former);
Refusal FollowMaterials(const LayoutInput& input, LayoutContent& content, std::set<int>& changed);

// Changes the walls of the form. Refuses without any change if a wall would not meet the requirements of its type.
Refusal ChangeWalls(LayoutInput& input, WallFormChoices& choices, const WallScope& scope, const WallChange& change);

// Gives standard walls the new construction of the walls in their design groups, and tells the user.
// `followed`: other groups that the user has to know about, since their walls have changed in something that
// standard walls don't have, such as hold-downs.
void FollowChangedGroups(const LayoutInput& input, WallFormChoices& choices, const std::set<int>& changed,
                         std::set<std::string> followed = {});
// The design groups that walls belong to. True: the walls are built like their standard wall. False: a design has found
// another construction for them, which the standard wall doesn't take over.
using GroupsInUse = std::map<std::string, bool>;
GroupsInUse FindGroupsInUse(const StandardWalls& library, const WWallArray& walls);
// Updates the library after undo, so that standard walls still match the walls of their groups. `before`: the
// groups before undo. Undo doesn't restore the library, so walls leave a group that the library no longer has.
// Returns false if the library stays as it was.
bool FollowDesignGroups(StandardWalls& library, WWallArray& walls, const GroupsInUse& before);
