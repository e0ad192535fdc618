#include <algorithm>

#include "building/blocks/BlockPieces.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

WBlock* WBlockArray::AddNewBlock(const WPoint& corner, const WPoint& opposite, const WStoreyArray& storeys,
                                 int storeyCount, const WRoofDefaults& roof) {
  auto made = std::make_unique<WBlock>(roof.slope);
  if (!made->SetUp(corner, opposite, storeys, storeyCount, roof)) return nullptr;
  int number = GetSize();
  const auto isTaken = [&](const WBlock& block) { return EqualNoCase(block.name, made->name); };
  do made->name = Format("Block %d", ++number);
  while (FindMatch(isTaken));
  if (!IsEmpty() && GetNeighbours(*made).size() != 1) return nullptr;
  return Add(std::move(made));
}

std::vector<WBlock*> WBlockArray::FindAllAtPoint(const WPoint& point, float tolerance, int level) const {
  std::vector<WBlock*> found;
  for (WBlock* block : *this) {
    const bool inside = point.x >= block->GetLow().x - tolerance && point.x <= block->GetHigh().x + tolerance &&
                        point.y >= block->GetLow().y - tolerance && point.y <= block->GetHigh().y + tolerance;
    if (inside && (level == -1 || block->GetTopStoreyIndex() >= level)) found.push_back(block);
  }
  return found;
}

WBlock* WBlockArray::FindAtPoint(const WPoint& point, float tolerance, int level) const {
  const auto found = FindAllAtPoint(point, tolerance, level);
  return found.empty() ? nullptr : found.front();
}

WBlockArray::Extents WBlockArray::GetExtents() const {
  return ::GetExtents({begin(), end()});
}

int WBlockArray::GetMaxTopStoreyIndex() const {
  int top = 0;
  for (const WBlock* block : *this) top = std::max(top, block->GetTopStoreyIndex());
  return top;
}

int WBlockArray::GetGroupIndexForLevel(int level) const {
  for (const WBlock* block : *this) {
    if (block->GetTopStoreyIndex() < level) continue;
    int sum = 0;
    for (size_t i = 0; i < block->storeyGroups.size(); ++i) {
      sum += block->storeyGroups[i];
      if (sum >= level) return static_cast<int>(i);
    }
  }
  return 0;
}

std::vector<WBlock*> WBlockArray::GetSideNeighbours(const WBlock& block, Side side) const {
  std::vector<WBlock*> found;
  for (WBlock* other : *this) {
    if (other != &block && block.GetContactSide(*other) == side) found.push_back(other);
  }
  return found;
}

WBlock* WBlockArray::GetFirstNeighbour(const WBlock& block, Side side) const {
  const auto found = GetSideNeighbours(block, side);
  return found.empty() ? nullptr : found.front();
}

std::vector<WBlock*> WBlockArray::GetNeighbours(const WBlock& block, int level) const {
  std::vector<WBlock*> found;
  if (block.GetTopStoreyIndex() < level) return found;
  for (WBlock* other : *this) {
    if (other == &block || other->GetTopStoreyIndex() < level) continue;
    const WBlockMeeting meeting = block.Classify(*other);
    if (meeting.Overlaps() || meeting.Touches()) found.push_back(other);
  }
  return found;
}

bool WBlockArray::AreAllLinked() const {
  return IsEmpty() || std::ssize(GetJoinedBlocks(*this, *(*this)[0])) == GetSize();
}

std::vector<WBlock*> WBlockArray::GetChildren(const WBlock& block) const {
  std::vector<WBlock*> children;
  for (WBlock* other : *this) {
    if (other != &block && block.GetAbutmentSide(*other) != Side::None) children.push_back(other);
  }
  return children;
}

bool WBlockArray::HasParents(const WBlock& block) const {
  return std::any_of(begin(), end(), [&](const WBlock* other) {
    return other != &block && other->GetAbutmentSide(block) != Side::None;
  });
}

void WBlockArray::UpdateGeometry(WBlock& block, bool snap) {
  for (const Side side : {Side::West, Side::North, Side::East, Side::South}) {
    const auto wallLine = snap ? block.storeys.GetOutermostWallLine(side) : std::nullopt;
    if (!wallLine) continue;
    const float before = block.GetSideCoordinate(side);
    const size_t neighbours = GetNeighbours(block).size();
    block.MoveSideTo(side, *wallLine);
    const bool valid = block.GetWidthX() > 0 && block.GetDepthY() > 0;
    if (!valid || GetNeighbours(block).size() != neighbours) block.MoveSideTo(side, before);
  }
  block.BuildRoofPanels();
  block.UpdateBuildingFaces();
}

float WBlockArray::GetHighestRoof(WRoofHeight which) const {
  float highest = 0;
  for (const WBlock* block : *this) highest = std::max(highest, block->GetRoofHeight(which));
  return highest;
}

bool WBlockArray::HasHipRoof() const {
  return std::any_of(begin(), end(), [](const WBlock* block) { return block->HasHip(); });
}

void WBlockArray::SetRiseAndUpdate(WBlock& block, float rise, Side side) {
  block.rise = rise;
  block.RecomputePlaneSlopes();
  for (const Side beside : {Previous(side), Next(side)}) {  // adjust roofs that continue over this one
    const Side facing = Opposite(beside);
    for (WBlock* neighbour : GetSideNeighbours(block, beside)) {
      if (neighbour->panels[facing].type != WRoofPanelType::Joined) continue;
      JoinPanel(*neighbour, facing, false, GetFirstNeighbour(*neighbour, facing));
    }
  }
}

// Returns the slope of the panel at which a roof meets the neighbour's roof over which it continues.
static float GetJoinedSlope(const WBlock& neighbour, Side side) {
  const float facing = neighbour.panels[Opposite(side)].slope;
  return facing >= DefaultTolerance ? 180 - facing : 0;
}

bool WBlockArray::JoinPanel(WBlock& block, Side side, bool vertical, WBlock* neighbour) {
  if (!neighbour) return false;
  if (vertical) {
    block.panels[side].slope = WRoofPanel::Vertical;
    return true;
  }
  block.panels[side].slope = GetJoinedSlope(*neighbour, side);
  if (neighbour->rise < block.rise) SetRiseAndUpdate(block, neighbour->rise, side);
  block.AdjustHipSlope(Opposite(side), true);
  return true;
}

bool WBlockArray::ChangePanelType(WBlock& block, Side side, WRoofPanelType type, bool vertical) {
  WRoofPanel& panel = block.panels[side];
  if (panel.type == WRoofPanelType::Hip) block.rememberedSlopes[side] = panel.slope;
  if (type == WRoofPanelType::Joined && !JoinPanel(block, side, vertical, GetFirstNeighbour(block, side))) return false;
  panel.type = type;
  if (type == WRoofPanelType::Gable) panel.slope = WRoofPanel::Vertical;
  if (type != WRoofPanelType::Hip) return true;
  const Side opposite = Opposite(side);
  panel.slope = block.rememberedSlopes[side];
  block.AdjustHipSlope(side, true);
  if (block.panels[opposite].type == WRoofPanelType::Hip) {
    panel.slope = block.panels[opposite].slope;
    block.AdjustHipSlope(opposite, true);
  }
  return true;
}

bool WBlockArray::CanJoinEnd(const WBlock& block, Side side) const {
  if (block.IsFlatRoof() || block.IsPlaneSide(side)) return false;
  const auto neighbours = GetSideNeighbours(block, side);
  if (neighbours.size() != 1) return false;
  const WBlock& neighbour = *neighbours.front();
  const Side facing = Opposite(side);
  return !neighbour.IsFlatRoof() && !block.Classify(neighbour).IsStaggered() &&
         block.GetSideLength(side) <= neighbour.GetSideLength(facing) &&
         neighbour.panels[facing].type != WRoofPanelType::Joined;
}

namespace {

// True if the roof of a wing can continue up to its parent block. The wing's roof then ends at the wall of a taller
// parent, or at a slope of the parent's roof if both are equally high. A flat roof has no such slope.
bool CanRunOnOver(const WBlock& wing, const WBlock& parent) {
  const int above = parent.GetTopStoreyIndex() - wing.GetTopStoreyIndex();
  return above > 0 || (above == 0 && !parent.IsFlatRoof());
}

// Turns the end of a joined roof into a gable if the neighbour over which the roof
// continued is gone, or is lower or flat by now.
void CloseFreeEnds(WBlockArray& blocks) {
  for (WBlock* block : blocks) {
    if (block->IsFlatRoof()) continue;
    for (const Side side : Sides) {
      if (block->panels[side].type != WRoofPanelType::Joined) continue;
      const auto beside = blocks.GetSideNeighbours(*block, side);
      if (std::ranges::none_of(beside, [&](const WBlock* other) { return CanRunOnOver(*block, *other); }))
        blocks.ChangePanelType(*block, side, WRoofPanelType::Gable, false);
    }
  }
}

}  // namespace

bool WBlockArray::JoinRoofTo(WBlock& wing, WBlock& parent, bool turnRidge, bool matchEaves) {
  if (wing.IsFlatRoof() || !CanRunOnOver(wing, parent)) return false;
  const bool taller = parent.GetTopStoreyIndex() > wing.GetTopStoreyIndex();
  const Side parentSide = parent.GetAbutmentSide(wing, true);
  if (parentSide == Side::None) return false;
  const Side side = Opposite(parentSide);
  // A wing that passes through its parent and comes out behind has no end there. If the wing were cut
  // back, some of its walls would have no roof.
  const float beyond = Sign(side) * (wing.GetSideCoordinate(side) - parent.GetSideCoordinate(side));
  if (beyond > ToInternalLength(1, Metric, Scale::Millimetre)) return false;

  // If the wing stands at a roof plane of its parent, the two ridges cross. If it stands at an
  // end, its ridge continues that of the parent.
  const bool crossing = parent.panels[parentSide].type == WRoofPanelType::Plane;
  const WRidge other = parent.ridge == WRidge::AlongX ? WRidge::AlongY : WRidge::AlongX;
  const WRidge expected = crossing ? other : parent.ridge;
  if (wing.ridge != expected) {
    if (!turnRidge) return false;
    wing.SetRidge(expected);
    wing.PlaceRidgeBySlopes(wing.GetFirstPlane());
  }
  wing.MoveSideTo(side, parent.GetSideCoordinate(parentSide));
  ChangePanelType(wing, side, WRoofPanelType::Joined, taller);
  if (matchEaves) wing.MatchHipEaves(Previous(side));
  wing.BuildRoofPanels();
  return true;
}

void WBlockArray::JoinChildRoofs(WBlock& block, bool onlyJoined, std::vector<const WBlock*>& joined) {
  for (WBlock* child : GetChildren(block)) {
    if (std::find(joined.begin(), joined.end(), child) != joined.end()) continue;
    joined.push_back(child);
    const Side side = child->GetContactSide(block);
    const bool isJoined = side != Side::None && child->panels[side].type == WRoofPanelType::Joined;
    if (!onlyJoined || isJoined) JoinRoofTo(*child, block, true, true);
    JoinChildRoofs(*child, onlyJoined, joined);
  }
}

void WBlockArray::JoinRoofs(bool onlyJoined) {
  CloseFreeEnds(*this);
  std::vector<const WBlock*> joined;
  for (WBlock* block : *this) {
    if (!HasParents(*block)) JoinChildRoofs(*block, onlyJoined, joined);
  }
  // Only a wider neighbour counts as the parent of a block, and the roofs of wings are joined to their
  // parents by now. If a roof is joined to a neighbour of the same width, its slope is adjusted here,
  // since the neighbour's roof may have changed.
  for (WBlock* block : *this)
    for (const Side side : Sides) {
      const WBlock* neighbour = GetFirstNeighbour(*block, side);
      if (block->panels[side].type == WRoofPanelType::Joined && std::ranges::find(joined, block) == joined.end() &&
          neighbour && neighbour->GetTopStoreyIndex() == block->GetTopStoreyIndex())
        block->panels[side].slope = GetJoinedSlope(*neighbour, side);
    }
}

float WBlockArray::GetTotalRoofArea() const {
  float total = 0;
  for (int i = 0; i < GetSize(); ++i) {
    const WBlock& block = *(*this)[i];
    total += block.GetRoofArea();
    for (int j = 0; j < i; ++j) {
      const WBlockMeeting meeting = block.Classify(*(*this)[j]);
      const float common = (meeting.high.x - meeting.low.x) * (meeting.high.y - meeting.low.y);
      const bool isTwice = meeting.Overlaps() || meeting.relation == WBlockRelation::Contained;
      if (isTwice) total -= common * block.GetRoofArea() / block.GetPlanArea();
    }
  }
  return total;
}

void WBlockArray::Serialize(CArchive& archive) {
  MPtrArray<WBlock>::Serialize(archive);
}
