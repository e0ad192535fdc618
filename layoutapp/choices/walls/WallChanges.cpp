#include "layoutapp/choices/walls/WallChanges.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "building/capacity/PanelTables.h"
#include "building/capacity/SideStrength.h"
#include "building/framing/Fasteners.h"
#include "building/structure/LineMaterials.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/walls/ForceTransfer.h"
#include "layoutapp/document/ApplySettings.h"
#include "member/texts/SizeTexts.h"
#include "platform/core/Archive.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum ChangeText : int {
  NeedsWoodPanels = 62111,
  HasOpenings = 62112,
  LineFollows = 62113,
  GetsWet = 62117,
  NeedsStiffness = 62122,
  HeldEverywhere = 62136,
  StudsMoved = 62137,
  EdgesBlocked = 62141,
  OtherStuds = 62142,
  OtherLumber = 62143
};

// Returns the other walls on the same line and level that are shear walls like this one, or partitions like this one.
std::vector<int> FindLineMates(const WStructure& structure, int wall) {
  std::vector<int> found;
  const int line = FindLineOfWall(structure.lines, wall);
  if (line == -1) return found;
  const WShearWall& own = *structure.walls.GetAt(wall);
  for (const int other : structure.lines[line].walls) {
    const WShearWall& beside = *structure.walls.GetAt(other);
    if (other != wall && beside.level == own.level && beside.IsShearWall() == own.IsShearWall()) found.push_back(other);
  }
  return found;
}

bool AreInOneGroup(const WShearWall& a, const WShearWall& b) {
  return a.standardWall != -1 && a.standardWall == b.standardWall && a.standardWallName == b.standardWallName;
}

// Returns the walls that have to change together with this wall, because they are on its line or in its design group.
std::vector<int> FindFollowers(const LayoutInput& input, const WStructure& structure, const WallScope& scope,
                               int wall) {
  std::vector<int> found;
  if (scope.withLine && input.settings.design.sameMaterials) found = FindLineMates(structure, wall);
  if (!scope.withGroup) return found;
  for (int other = 0; other < structure.walls.GetSize(); ++other)
    if (AreInOneGroup(*structure.walls.GetAt(wall), *structure.walls.GetAt(other))) found.push_back(other);
  return found;
}

bool HasWoodPanel(const WShearWall& wall) {
  return std::ranges::any_of(wall.sides, [](const SheathingSide& side) {
    return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
  });
}

// Returns everything that a document stores of the wall.
std::vector<uint8_t> Store(const WShearWall& wall) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  WShearWall(wall).Serialize(archive);
  float pinned = wall.pinnedLine.value_or(NAN);
  archive& pinned;
  return bytes;
}

// Removes the blocking from a side that has just got gypsum board, unless the stud spacing requires blocking. The
// blocking was for the former panel or board, and the user hasn't chosen it for the new one.
void UnblockNewGypsum(WallConstruction& construction, const WallConstruction& former, float height) {
  for (const size_t side : {0u, 1u}) {
    SheathingSide& now = construction.sides[side];
    const SheathingSide& before = former.sides[side];
    const bool isSame = now.sheathing.material == before.sheathing.material &&
                        AreEqual(now.sheathing.thickness, before.sheathing.thickness);
    if (isSame || now.sheathing.GetDesignClass() != SheathingClass::Gypsum) continue;
    if (before.sheathing.GetDesignClass() != SheathingClass::Gypsum || GetFixedBlocking(before, height)) {
      now.fastening.blocked = false;
      now.fastening.blocked = !MaySpan(now, construction.studSpacing);
    }
  }
}

// True if a choice has also changed other values of the lumber: a new material may lack the former species or
// grade, and a new species the former grade.
bool IsOtherLumber(const IProduct& now, const IProduct& before) {
  const bool material = now.GetMaterialName() != before.GetMaterialName(),
             species = now.GetSpeciesName() != before.GetSpeciesName(),
             grade = now.GetGradeName() != before.GetGradeName();
  return (material && species) || ((material || species) && grade);
}

// Changes a wall, and makes its construction consistent. Returns messages about other fields of
// the form that have changed with the entry.
std::set<std::string> ChangeWall(const LayoutInput& input, const WallScope& scope, const WallChange& change,
                                 bool ofLibrary, WShearWall& wall, WStructure& structure) {
  const WallType before = wall.type;
  const WallConstruction former = GetConstruction(wall);
  const WWallStud& stud = wall.studModel;
  const float width = stud.GetWidthValue(), depth = stud.GetDepthValue();
  const IProduct lumber = stud.data.product;
  change(wall, structure);
  WallConstruction construction = GetConstruction(wall);
  const float height = ofLibrary ? 0 : wall.GetHeight(WHeightOf::Lower);
  if (scope.chosen == WallChoice::Material || scope.chosen == WallChoice::Thickness)
    UnblockNewGypsum(construction, former, height);
  // If several walls are selected, one may have had the chosen value before. It keeps its other values.
  MakeConsistent(construction, IsSameDesign(former, construction) ? WallChoice::Other : scope.chosen,
                 {.settings = input.settings.design,
                  .escalatesHolddowns = input.features.escalatesHolddowns,
                  .wallHeight = height});
  std::set<std::string> told;
  const bool sameSize = AreEqual(stud.GetWidthValue(), width) && AreEqual(stud.GetDepthValue(), depth);
  if (scope.chosen == WallChoice::Lumber && !sameSize)
    told.insert(Format(LoadText(OtherStuds), FormatSize(stud, SizeKind::Width), FormatSize(stud, SizeKind::Depth)));
  if (const IProduct& now = stud.data.product; scope.chosen == WallChoice::Lumber && IsOtherLumber(now, lumber))
    told.insert(Format(LoadText(OtherLumber), now.GetSpeciesName(), now.GetGradeName()));
  if (construction.holddownArrangement != wall.holddownArrangement) told.insert(LoadText(HeldEverywhere));
  if (!AreEqual(construction.studSpacing, wall.spacing))
    told.insert(Format(LoadText(StudsMoved), FormatFastenerSpacing(construction.studSpacing, true)));
  for (const size_t side : {0u, 1u}) {
    const SheathingSide& now = construction.sides[side];
    const bool isPanel = now.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
    if (isPanel && now.fastening.blocked && !wall.sides[side].fastening.blocked) told.insert(LoadText(EdgesBlocked));
  }
  wall.type = before;
  SetConstruction(wall, construction);
  if (wall.openingsFollowHolddowns) wall.SetOpeningsFollowHolddowns(true);
  return told;
}

// US: gives all walls of a line the same kind of material on a side. Other walls of the line and of their design groups
// are adjusted and added to `changed`. Returns the names of the lines on which walls were adjusted.
std::set<std::string> KeepLinesCompatible(WStructure& structure, std::set<int>& changed) {
  std::set<std::string> lines;
  std::vector<int> open(changed.begin(), changed.end());
  while (!open.empty()) {
    const int wall = open.back();
    open.pop_back();
    const WShearWall& model = *structure.walls.GetAt(wall);
    if (!model.IsShearWall() || model.IsProprietary()) continue;
    for (const int other : FindLineMates(structure, wall)) {
      WShearWall& beside = *structure.walls.GetAt(other);
      if (changed.contains(other) || beside.IsProprietary() || !TakeKind(beside, model)) continue;
      lines.insert(structure.lines[FindLineOfWall(structure.lines, other)].name);
      changed.insert(other);
      open.push_back(other);
      for (int mate = 0; mate < structure.walls.GetSize(); ++mate) {
        if (changed.contains(mate) || !AreInOneGroup(beside, *structure.walls.GetAt(mate))) continue;
        structure.walls.GetAt(mate)->sides = beside.sides;
        changed.insert(mate);
        open.push_back(mate);
      }
    }
  }
  return lines;
}

bool FollowGroup(StandardWalls& library, const WShearWall& wall) {
  WShearWall* standard = library.walls[library.Find(wall.standardWallName)];
  const WallConstruction now = GetConstruction(wall);
  if (!standard || IsSameDesign(GetConstruction(*standard), now)) return false;
  SetConstruction(*standard, now);
  return true;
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

Refusal FindWetSheathing(const LayoutInput& input, const WShearWall& wall, const WShearWall& former) {
  if (input.GetContent().settings.design.IsDry(LayoutDesignSettings::InService)) return {};
  const auto isDryOnly = [](const SheathingSide& side) { return side.HasSheathing() && MustStayDry(side.sheathing); };
  for (const size_t side : {0u, 1u})
    if (isDryOnly(wall.sides[side]) && !isDryOnly(former.sides[side])) return LoadText(GetsWet);
  return {};
}

bool HasOtherMaterial(const WShearWall& wall, const WShearWall& former) {
  return wall.sides[0].sheathing.material != former.sides[0].sheathing.material ||
         wall.sides[1].sheathing.material != former.sides[1].sheathing.material;
}

bool LosesHolddowns(const WShearWall& former, const WShearWall& now) {
  const auto isChosen = [](const WOpeningSide& end) {
    return end.restraint == EndRestraint::Holddown && end.holddown != DefaultRestraint;
  };
  return now.IsProprietary() && !former.IsProprietary() && std::ranges::any_of(former.ends, isChosen);
}

Refusal FollowMaterials(const LayoutInput& input, LayoutContent& content, std::set<int>& changed) {
  const auto tell = [&](const std::string& notice) { input.editor.Tell(notice); };
  LayoutDesignSettings& design = content.settings.design;
  CheckGreenLumber(content.structure, design, tell);
  if (!IsUSA() || !input.features.designsEachWall || input.settings.design.sameMaterials) return {};
  const std::set<int> entered = changed;
  const std::set<std::string> lines = KeepLinesCompatible(content.structure, changed);
  std::set<std::string> told;
  for (const int wall : changed) {
    if (entered.contains(wall)) continue;
    WShearWall& follower = *content.structure.walls.GetAt(wall);
    if (follower.type == WallType::Perforated && !HasWoodPanel(follower)) return LoadText(NeedsWoodPanels);
    told.merge(ChangeWall(
        input, {}, [](WShearWall&, WStructure&) {}, false, follower, content.structure));
  }
  for (const std::string& notice : told) tell(notice);
  for (const std::string& line : lines) tell(Format(LoadText(LineFollows), line));
  return {};
}

Refusal ChangeWalls(LayoutInput& input, WallFormChoices& choices, const WallScope& scope, const WallChange& change) {
  if (choices.draft) {
    WShearWall changed = choices.draft->GetWall();
    WStructure none;
    const std::set<std::string> told = ChangeWall(input, scope, change, true, changed, none);
    if (changed.type == WallType::Perforated && !HasWoodPanel(changed)) return LoadText(NeedsWoodPanels);
    choices.draft->GetWall() = changed;
    if (input.editor.onNotice)  // shows the messages at once, since the building doesn't change
      for (const std::string& notice : told) input.editor.onNotice(notice);
    return {};
  }
  std::set<int> targets, entered;
  std::set<std::string> followed;  // design groups with walls that have changed without being selected
  const Refusal refusal = input.Change([&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const std::vector<int>& selected = input.editor.GetSelection().walls;
    std::vector<int> open = selected;
    bool isNew = false, ofOtherMaterial = false;
    std::set<std::string> told;
    while (!open.empty()) {
      const int i = open.back();
      open.pop_back();
      if (!targets.insert(i).second) continue;
      WShearWall& wall = *structure.walls.GetAt(i);
      const WShearWall former = wall;
      told.merge(ChangeWall(input, scope, change, false, wall, structure));
      if (LosesHolddowns(former, wall)) told.insert(LoadText(HolddownsGone));
      std::ranges::copy_if(FindFollowers(input, structure, scope, i), std::back_inserter(open),
                           [&](int other) { return !targets.contains(other); });
      const auto findFault = [&](const WShearWall& each) {
        return FindWallFault(input, structure, each, targets.size() + open.size() > 1,
                             former.type == WallType::ForceTransfer);
      };
      if (Refusal fault = findFault(wall); fault && fault != findFault(former)) return fault;
      if (Refusal fault = FindWetSheathing(input, wall, former)) return fault;
      const bool isOther = Store(wall) != Store(former);
      isNew |= isOther;
      if (isOther && scope.withGroup && wall.standardWall != -1 && std::ranges::count(selected, i) == 0)
        followed.insert(wall.standardWallName);
      ofOtherMaterial |= HasOtherMaterial(wall, former);
    }
    if (!isNew) return "";  // the entry has changed no wall
    for (const std::string& notice : told) input.editor.Tell(notice);
    entered = targets;
    return ofOtherMaterial ? FollowMaterials(input, content, targets) : Refusal();
  });
  if (refusal || !choices.library) return refusal;
  if (!scope.withGroup) std::erase_if(targets, [&](int wall) { return entered.contains(wall); });
  FollowChangedGroups(input, choices, targets, followed);
  return refusal;
}

void FollowChangedGroups(const LayoutInput& input, WallFormChoices& choices, const std::set<int>& changed,
                         std::set<std::string> followed) {
  for (const int i : changed) {
    const WShearWall& wall = *input.GetStructure().walls.GetAt(i);
    if (wall.standardWall != -1 && FollowGroup(*choices.library, wall)) followed.insert(wall.standardWallName);
  }
  if (!choices.tellGroup) return;
  for (const std::string& group : followed) choices.tellGroup(group);
}

GroupsInUse FindGroupsInUse(const StandardWalls& library, const WWallArray& walls) {
  GroupsInUse found;
  for (const WShearWall* wall : walls) {
    const WShearWall* standard =
        wall->standardWall == -1 ? nullptr : library.walls[library.Find(wall->standardWallName)];
    if (standard) found[standard->name] |= IsSameDesign(GetConstruction(*standard), GetConstruction(*wall));
  }
  return found;
}

bool FollowDesignGroups(StandardWalls& library, WWallArray& walls, const GroupsInUse& before) {
  bool changed = false;
  for (WShearWall* wall : walls) {
    if (wall->standardWall == -1) continue;
    const WShearWall* standard = library.walls[library.Find(wall->standardWallName)];
    wall->standardWall = standard ? standard->standardWall : -1;
    if (wall->standardWall == -1) {
      wall->LeaveDesignGroup();
      continue;
    }
    const auto group = before.find(standard->name);
    // If the group had no walls before undo, its name may now belong to another standard wall. So a wall
    // that is built differently leaves the group.
    if (group == before.end()) {
      if (!IsSameDesign(GetConstruction(*standard), GetConstruction(*wall), IgnoreInDesign::EndStuds))
        wall->LeaveDesignGroup();
    } else if (group->second) {
      changed |= FollowGroup(library, *wall);
    }
  }
  return changed;
}
