#include "building/structure/WStructure.h"

#include <map>

#include "common/edition/Program.h"

WStructure::WStructure() : optionA(GetProgramId() == ProgramId::ShearWalls ? 0 : 2) {}

WStructure::WStructure(const WStructure& other) {
  *this = other;
}

WStructure& WStructure::operator=(const WStructure& other) {
  if (this == &other) return *this;
  points = other.points;
  outline = other.outline;
  blocks = other.blocks;
  storeys = other.storeys;
  walls = other.walls;
  joistAreas = other.joistAreas;
  beams = other.beams;
  columns = other.columns;
  loads = other.loads;
  holddowns = other.holddowns;
  tiedownComponents = other.tiedownComponents;
  site = other.site;
  rigidAnalysis = other.rigidAnalysis;
  flexibleAnalysis = other.flexibleAnalysis;
  generation = other.generation;
  optionA = other.optionA;
  optionB = other.optionB;
  program6Value = other.program6Value;
  program7Value = other.program7Value;
  bracingOption = other.bracingOption;
  lines = other.lines;
  tiedownRuns = other.tiedownRuns;
  FollowPoints();
  FollowMembers(other);
  return *this;
}

void WStructure::FollowPoints() {
  outline.FollowPoints(points);
  for (WBlock* block : blocks) block->FollowPoints(points);
  for (WShearWall* wall : walls) wall->FollowPoints(points);
  for (WDiaphragm* area : joistAreas) area->FollowPoints(points);
  for (WMemberArray* members : {&beams, &columns}) {
    for (WMember* member : *members) member->FollowPoints(points);
  }
  for (WLoad* load : loads) load->FollowPoints(points);
}

void WStructure::DropUnusedPoints() {
  std::vector<WPolygon*> users{&outline};
  for (WBlock* block : blocks) {
    users.push_back(block);
    for (WRoofPanel& panel : block->panels) users.push_back(&panel);
  }
  for (WShearWall* wall : walls) {
    users.push_back(wall);
    for (WOpening& opening : wall->openings) users.push_back(&opening);
  }
  users.insert(users.end(), joistAreas.begin(), joistAreas.end());
  std::erase_if(users, [](const WPolygon* user) { return !user->IsShared(); });
  // Loads that share corner points with other objects get copies of these points, so the originals can be removed.
  for (WLoad* load : loads) {
    if (load->IsShared()) load->SetPoints(load->GetPoints());
    if (load->GetLine().GetSharedPoints()) load->GetLine() = load->GetLine().WithOwnPoints();
  }

  std::vector<int> places(points.size(), -1);
  for (const WPolygon* user : users) {
    for (int index : user->GetIndices()) places.at(index) = 0;
  }
  WPointArray used;
  for (size_t i = 0; i < points.size(); ++i) {
    if (places[i] == -1) continue;
    places[i] = static_cast<int>(used.size());
    used.push_back(points[i]);
  }
  if (used.size() == points.size()) return;
  points = std::move(used);
  for (WPolygon* user : users) {
    std::vector<int> indices = user->GetIndices();
    for (int& index : indices) index = places[index];
    user->SetIndices(std::move(indices), points);
  }
}

std::vector<WMember*> WStructure::GetAllMembers() const {
  std::vector<WMember*> all;
  const auto add = [&](const WMemberArray& members) { all.insert(all.end(), members.begin(), members.end()); };
  add(beams);
  add(columns);
  for (WShearWall* wall : walls) {
    all.push_back(&wall->studModel);
    add(wall->members);
  }
  for (WDiaphragm* area : joistAreas) {
    all.push_back(&area->GetJoistModel());
    add(area->members);
  }
  return all;
}

// Makes the members of this copy refer to each other as those of the original do.
void WStructure::FollowMembers(const WStructure& other) {
  const std::vector<WMember*> originals = other.GetAllMembers(), copies = GetAllMembers();
  std::map<const WMember*, WMember*> copyOf;
  for (size_t i = 0; i < originals.size(); ++i) copyOf[originals[i]] = copies[i];
  const auto find = [&](const WMember* original) {
    const auto found = copyOf.find(original);
    return found == copyOf.end() ? nullptr : found->second;
  };
  for (size_t i = 0; i < originals.size(); ++i) {
    WMember& copy = *copies[i];
    copy.carryingMembers.clear();
    for (const WMember* carrying : originals[i]->carryingMembers) {
      if (WMember* found = find(carrying)) copy.carryingMembers.push_back(found);
    }
    for (size_t j = 0; j < copy.contacts.size(); ++j)
      copy.contacts[j].partner = find(originals[i]->contacts[j].partner);
  }
}

int WStructure::GetLevelCount() const {
  return std::max(static_cast<int>(storeys.size()) - 1, 0);
}

NewPositions WStructure::RemoveWall(int wall) {
  NewPositions moved(walls.GetSize());
  for (int i = 0; i < walls.GetSize(); ++i) moved[i] = i == wall ? -1 : i > wall ? i - 1 : i;
  walls.DeleteAt(wall);
  const auto follow = [&](std::vector<int>& positions) {
    for (int& position : positions) position = moved.at(position);
    std::erase(positions, -1);
  };
  for (WShearLine& line : lines) follow(line.walls);
  return moved;
}

NewPositions WStructure::RemoveBlock(int block) {
  NewPositions moved(walls.GetSize());
  for (int i = walls.GetSize() - 1; i >= 0; --i) {
    if (walls.GetAt(i)->blockIndex == block) RemoveWall(i), moved[i] = -1;
  }
  int position = 0;
  for (int& place : moved) place = place == -1 ? -1 : position++;
  blocks.DeleteAt(block);
  const auto isOfBlock = [&](const WLoad& load) { return load.GetBlockIndex() == block; };
  while (const WLoad* load = loads.FindMatch(isOfBlock)) loads.Delete(load);
  const auto follow = [&](int index) { return index > block ? index - 1 : index; };
  for (WShearWall* wall : walls) wall->blockIndex = follow(wall->blockIndex);
  for (WLoad* load : loads) load->SetBlockIndex(follow(load->GetBlockIndex()));
  for (int i = 0; i < blocks.GetSize(); ++i) blocks.GetAt(i)->storeys.SetBlockIndex(i);
  return moved;
}
