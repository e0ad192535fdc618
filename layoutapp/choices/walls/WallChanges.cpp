#include "layoutapp/choices/walls/WallChanges.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "building/framing/Fasteners.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/walls/ForceTransfer.h"
#include "layoutapp/document/ApplySettings.h"
#include "platform/core/Archive.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum ChangeText : int {
  NeedsWoodPanels = 62111,
  HasOpenings = 62112,
  LineFollows = 62113,
  MustStayDry = 62117,
  NeedsStiffness = 62122,
  HeldEverywhere = 62136,
  StudsMoved = 62137
};

// Those of the same line and level: shear walls for a shear wall, others for others.
std::vector<int> FindLineMates(const WStructure& structure, int wall) {
  std::vector<int> found;
  const int line = FindLineOfWall(structure.lines, wall);
  if (line == -1) return found;
  const WShearWall& own = *structure.walls[wall];
  for (const int other : structure.lines[line].walls) {
    const WShearWall& beside = *structure.walls[other];
    if (other != wall && beside.level == own.level && beside.IsShearWall() == own.IsShearWall()) found.push_back(other);
  }
  return found;
}

bool AreInOneGroup(const WShearWall& a, const WShearWall& b) {
  return a.standardWall != -1 && a.standardWall == b.standardWall && a.standardWallName == b.standardWallName;
}

// To which a change of one wall goes on.
std::vector<int> FindFollowers(const LayoutInput& input, const WStructure& structure, const WallScope& scope,
                               int wall) {
  std::vector<int> found;
  if (scope.withLine && input.settings.design.sameMaterials) found = FindLineMates(structure, wall);
  if (!scope.withGroup) return found;
  for (int other = 0; other < structure.walls.GetSize(); ++other)
    if (AreInOneGroup(*structure.walls[wall], *structure.walls[other])) found.push_back(other);
  return found;
}

bool HasWoodPanel(const WShearWall& wall) {
  return std::ranges::any_of(wall.sides, [](const SheathingSide& side) {
    return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
  });
}

// All that a document keeps of the wall.
std::vector<uint8_t> Store(const WShearWall& wall) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  WShearWall(wall).Serialize(archive);
  float pinned = wall.pinnedLine.value_or(NAN);
  archive& pinned;
  return bytes;
}

// What followed from an entry in other fields of the form, and is told.
std::set<std::string> ChangeWall(const LayoutInput& input, const WallScope& scope, const WallChange& change,
                                 bool ofLibrary, WShearWall& wall, WStructure& structure) {
  const WallType before = wall.type;
  change(wall, structure);
  WallConstruction construction = GetConstruction(wall);
  MakeConsistent(construction, scope.chosen,
                 {.settings = input.settings.design,
                  .escalatesHolddowns = input.features.escalatesHolddowns,
                  .wallHeight = ofLibrary ? 0 : wall.GetHeight(WHeightOf::Lower)});
  std::set<std::string> told;
  if (construction.holddownArrangement != wall.holddownArrangement) told.insert(LoadText(HeldEverywhere));
  if (!AreEqual(construction.studSpacing, wall.spacing))
    told.insert(Format(LoadText(StudsMoved), FormatFastenerSpacing(construction.studSpacing, true)));
  wall.type = before;
  SetConstruction(wall, construction);
  if (wall.openingsFollowHolddowns) wall.SetOpeningsFollowHolddowns(true);
  return told;
}

bool AreCompatible(const ISheathing& a, const ISheathing& b) {
  const SheathingClass ofA = a.GetDesignClass(), ofB = b.GetDesignClass();
  if (ofA == SheathingClass::None || ofB == SheathingClass::None) return true;
  return ofA == ofB && a.IsPlaster() == b.IsPlaster();
}

// LTRP 4.3.5.5: walls of one line have the same kind of material on a side, though not the same panels. The others of
// the line, and their design groups, follow those that were changed. Names of the lines on which any did.
std::set<std::string> KeepLinesCompatible(WStructure& structure, std::set<int>& done) {
  std::set<std::string> lines;
  std::vector<int> open(done.begin(), done.end());
  while (!open.empty()) {
    const int wall = open.back();
    open.pop_back();
    const WShearWall& model = *structure.walls[wall];
    if (!model.IsShearWall() || model.IsProprietary()) continue;
    for (const int other : FindLineMates(structure, wall)) {
      WShearWall& beside = *structure.walls[other];
      if (done.contains(other) || beside.IsProprietary()) continue;
      bool follows = false;
      for (const size_t side : {0u, 1u}) {
        if (AreCompatible(model.sides[side].sheathing, beside.sides[side].sheathing)) continue;
        beside.sides[side] = model.sides[side];
        follows = true;
      }
      if (!follows) continue;
      lines.insert(structure.lines[FindLineOfWall(structure.lines, other)].name);
      done.insert(other);
      open.push_back(other);
      for (int mate = 0; mate < structure.walls.GetSize(); ++mate) {
        if (done.contains(mate) || !AreInOneGroup(beside, *structure.walls[mate])) continue;
        structure.walls[mate]->sides = beside.sides;
        done.insert(mate);
        open.push_back(mate);
      }
    }
  }
  return lines;
}

}  // namespace

Refusal FindWallFault(const LayoutInput& input, const WStructure& structure, const WShearWall& wall, bool several,
                      bool known) {
  if (wall.IsProprietary() && input.settings.design.distribution == ForceSharing::ByCapacity)
    return LoadText(NeedsStiffness);
  if (wall.IsProprietary() && !wall.openings.empty()) return Format(LoadText(HasOpenings), wall.GetBaseName());
  if (wall.type == WallType::Perforated && !HasWoodPanel(wall)) return LoadText(NeedsWoodPanels);
  if (wall.type != WallType::ForceTransfer) return {};
  const LayoutDesignSettings& design = input.settings.design;
  const PieceRules rules{.settings = design, .seismicCategory = GetWallCategory(structure.site, design)};
  if (const auto fault = CheckForceTransfer(wall, rules))
    return DescribeForceTransferFault(*fault, wall,
                                      known ? ForceTransferEdit::ForceTransferWalls : ForceTransferEdit::WallForm,
                                      several, design.o86Edition);
  return {};
}

Refusal ChangeWalls(LayoutInput& input, WallFormChoices& choices, const WallScope& scope, const WallChange& change) {
  if (choices.draft) {
    WShearWall changed = choices.draft->GetWall();
    WStructure none;
    ChangeWall(input, scope, change, true, changed, none);
    if (changed.type == WallType::Perforated && !HasWoodPanel(changed)) return LoadText(NeedsWoodPanels);
    choices.draft->GetWall() = changed;
    return {};
  }
  std::set<int> targets;
  const Refusal refusal = input.Change([&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    std::vector<int> open = input.editor.GetSelection().walls;
    bool isNew = false;
    std::set<std::string> told;
    while (!open.empty()) {
      const int i = open.back();
      open.pop_back();
      if (!targets.insert(i).second) continue;
      WShearWall& wall = *structure.walls[i];
      const WShearWall former = wall;
      told.merge(ChangeWall(input, scope, change, false, wall, structure));
      std::ranges::copy_if(FindFollowers(input, structure, scope, i), std::back_inserter(open),
                           [&](int other) { return !targets.contains(other); });
      const auto findFault = [&](const WShearWall& each) {
        return FindWallFault(input, structure, each, targets.size() + open.size() > 1,
                             former.type == WallType::ForceTransfer);
      };
      if (Refusal fault = findFault(wall); fault && fault != findFault(former)) return fault;
      isNew |= Store(wall) != Store(former);
    }
    if (!isNew) return "";  // nothing to undo
    for (const std::string& notice : told) input.editor.Tell(notice);
    if (scope.chosen == WallChoice::Material) {
      LayoutDesignSettings& design = content.settings.design;
      if (!design.IsDry(LayoutDesignSettings::InService) && NeedsDryService(structure)) return LoadText(MustStayDry);
      CheckGreenLumber(structure, design, [&](const std::string& notice) { input.editor.Tell(notice); });
    }
    const bool checksLines = IsUSA() && input.features.designsEachWall && !input.settings.design.sameMaterials;
    if (scope.chosen == WallChoice::Material && checksLines)
      for (const std::string& line : KeepLinesCompatible(structure, targets))
        input.editor.Tell(Format(LoadText(LineFollows), line));
    return {};
  });
  if (refusal || !choices.library) return refusal;
  const WWallArray& walls = input.GetStructure().walls;
  GroupNames groups;
  if (scope.withGroup)
    for (const int wall : targets) groups.insert(walls[wall]->standardWallName);
  for (const std::string& name : FollowDesignGroups(*choices.library, walls, groups))
    if (choices.tellGroup) choices.tellGroup(name);
  return {};
}

void FindDesignGroups(const StandardWalls& library, WWallArray& walls) {
  for (WShearWall* wall : walls) {
    if (wall->standardWall == -1) continue;
    const WShearWall* standard = library.walls[library.Find(wall->standardWallName)];
    if (standard && standard->standardWall != -1)
      wall->standardWall = standard->standardWall;
    else
      wall->LeaveDesignGroup();
  }
}

// One wall stands for its group.
static const WShearWall* FindWallOfGroup(const WWallArray& walls, const std::string& group) {
  return walls.FindMatch(
      [&](const WShearWall& wall) { return wall.standardWall != -1 && wall.standardWallName == group; });
}
static bool IsLikeStandard(const WShearWall& standard, const WShearWall& wall) {
  return IsSameDesign(GetConstruction(standard), GetConstruction(wall));
}

GroupNames FindGroupsLikeStandard(const StandardWalls& library, const WWallArray& walls) {
  GroupNames found;
  for (const WShearWall* standard : library.walls)
    if (const WShearWall* wall = FindWallOfGroup(walls, standard->name); wall && IsLikeStandard(*standard, *wall))
      found.insert(standard->name);
  return found;
}

GroupNames FollowDesignGroups(StandardWalls& library, const WWallArray& walls, const GroupNames& groups) {
  GroupNames changed;
  for (WShearWall* standard : library.walls) {
    const WShearWall* wall = groups.contains(standard->name) ? FindWallOfGroup(walls, standard->name) : nullptr;
    if (!wall || IsLikeStandard(*standard, *wall)) continue;
    SetConstruction(*standard, GetConstruction(*wall));
    changed.insert(standard->name);
  }
  return changed;
}
