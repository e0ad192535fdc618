// After a wall was dragged out the roof covers the whole rectangle around the house. Over a porch that is right; beside
// a wing with a roof of its own the wind would press on what isn't there.
#include <algorithm>

#include "building/lateral/DesignSteps.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"

void TellOfRoofsOverOpenGround(LateralRun& run) {
  const float least = ToInternalLength(0.99f, Imperial, Scale::Foot);  // else it is an overhang beside a jog
  for (const WBlock* block : run.structure.blocks) {
    const int top = block->GetTopStoreyIndex();
    if (block->coversOpenGround || top < 1 || top > std::ssize(run.outlines)) continue;
    std::vector<PlanRect> open = run.outlines[static_cast<size_t>(top - 1)].FindOpenGround(GetPlan(*block));
    std::erase_if(open,
                  [&](const PlanRect& ground) { return std::min(ground.GetExtent(0), ground.GetExtent(1)) < least; });
    std::string sizes;
    for (const PlanRect& ground : open)
      sizes += (sizes.empty() ? "" : " and ") + FormatLength(ground.GetExtent(0), {.label = true}) + " x " +
               FormatLength(ground.GetExtent(1), {.label = true});
    if (!sizes.empty())
      run.Warn({.code = FindingCode::RoofOverOpenGround, .subject = block->name + " also covers " + sizes});
  }
}
