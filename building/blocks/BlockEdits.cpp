#include "building/blocks/BlockEdits.h"

#include "common/settings/layout/BuildingDefaults.h"

WRoofDefaults GetRoofDefaults(const BuildingDefaults& defaults) {
  return {
      .style = static_cast<WRoofStyle>(defaults.roof), .slope = defaults.roofSlope, .overhang = defaults.roofOverhang};
}

namespace {
// Makes hips steeper where the block has become too short for their slopes. They get back the slope that was
// entered as soon as there is room for it.
void FitHips(WBlock& block) {
  for (WRoofPanel& panel : block.panels)
    if (panel.slope == panel.raised.to) panel.slope = panel.raised.from;
  AtSides<float> before{};
  for (const Side side : Sides) before[side] = block.panels[side].slope;
  for (const Side side : Sides) block.AdjustHipSlope(side, true);
  for (const Side side : Sides) block.panels[side].raised = {before[side], block.panels[side].slope};
}
}  // namespace

void FitRoof(WBlock& block, bool matchEaves) {
  FitHips(block);
  block.BuildRoofPanels();
  if (!matchEaves) return;
  block.MatchHipEaves(block.GetFirstPlane());
  block.BuildRoofPanels();
}

// Rebuilds the roofs of all blocks, and extends joined roofs to their neighbours. This may move a side of a wing to the
// side of the main block. If linked blocks would be separated by that, all joined roofs stay as they were.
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
  const WPoint lowBefore = block.GetLow(), highBefore = block.GetHigh();
  const size_t neighbours = blocks.GetNeighbours(block).size();
  const bool linked = blocks.AreAllLinked();
  const auto set = [&](const WPoint& from, const WPoint& to) {
    block.MoveSideTo(Side::North, to.y);
    block.MoveSideTo(Side::East, to.x);
    block.MoveSideTo(Side::South, from.y);
    block.MoveSideTo(Side::West, from.x);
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
