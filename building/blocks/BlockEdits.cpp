#include "building/blocks/BlockEdits.h"

#include "common/settings/layout/BuildingDefaults.h"

WRoofDefaults GetRoofDefaults(const BuildingDefaults& defaults) {
  return {
      .style = static_cast<WRoofStyle>(defaults.roof), .slope = defaults.roofSlope, .overhang = defaults.roofOverhang};
}

namespace {
// Hips get steeper where they have no room, as a wall was moved in, and lie down again as soon as they have.
void FitHips(WBlock& block) {
  for (WRoofPanel& panel : block.panels)
    if (panel.slope == panel.raised.to) panel.slope = panel.raised.from;
  std::array<float, 4> before{};
  for (size_t side = 0; side < before.size(); ++side) before[side] = block.panels[side].slope;
  for (int side = 0; side < 4; ++side) block.AdjustHipSlope(side, true);
  for (size_t side = 0; side < before.size(); ++side)
    block.panels[side].raised = {before[side], block.panels[side].slope};
}
}  // namespace

void FitRoof(WBlock& block, bool matchEaves) {
  FitHips(block);
  block.BuildRoofPanels();
  if (!matchEaves) return;
  block.MatchHipEaves(block.ridge == WRidge::AlongX ? 0 : 1);
  block.BuildRoofPanels();
}

// Joining roofs may bring a wing's side to that of the house: not where another block would lose its neighbour by it.
void FitAllRoofs(WBlockArray& blocks, bool matchEaves) {
  const WBlockArray before = blocks;
  const bool linked = blocks.AreAllLinked();
  blocks.JoinRoofs(true);
  if (linked && !blocks.AreAllLinked())
    for (int i = 0; i < blocks.GetSize(); ++i) *blocks.GetAt(i) = *before.GetAt(i);
  for (int i = 0; !matchEaves && i < blocks.GetSize(); ++i)
    for (size_t side = 0; side < blocks.GetAt(i)->panels.size(); ++side)
      blocks.GetAt(i)->panels[side].overhang = before.GetAt(i)->panels[side].overhang;
  for (WBlock* block : blocks) {
    FitRoof(*block, false);
    block->UpdateBuildingFaces();
  }
}

bool SetBlockOutline(WBlockArray& blocks, WBlock& block, const WPoint& low, const WPoint& high, bool matchEaves) {
  if (low.x >= high.x || low.y >= high.y) return false;
  const WPoint lowBefore = block.GetVertex(3), highBefore = block.GetVertex(1);
  const size_t neighbours = blocks.GetNeighbours(block).size();
  const bool linked = blocks.AreAllLinked();
  const auto set = [&](const WPoint& from, const WPoint& to) {
    block.MoveSideTo(0, to.y);
    block.MoveSideTo(1, to.x);
    block.MoveSideTo(2, from.y);
    block.MoveSideTo(3, from.x);
  };
  set(low, high);
  if (blocks.GetNeighbours(block).size() != neighbours || (linked && !blocks.AreAllLinked())) {
    set(lowBefore, highBefore);
    return false;
  }
  FitRoof(block, matchEaves);
  FitAllRoofs(blocks, matchEaves);
  return true;
}
