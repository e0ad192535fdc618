// Warns of roofs over ground without walls. After a wall was moved outwards, the roof covers the
// whole rectangle around the house. That is right over a porch. But beside a wing with its own roof,
// wind would act on a roof that doesn't exist.
#include <algorithm>

#include "building/lateral/FindingCode.h"
#include "building/review/ReviewSteps.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"

void TellOfRoofsOverOpenGround(LateralRun& run) {
  // Least width of open ground that counts. Narrower strips lie below the overhang of a roof.
  const float least = ToInternalLength(0.99f, Imperial, Scale::Foot);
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
