#include "tests/layoutapp/ui/TolvaneTest.h"

#include "building/blocks/BlockEdits.h"
#include "building/structure/StoreyEdits.h"

// Draws a block. All lengths are in feet.
void TolvaneTest::DrawBlock(float x, float y, float length, float width, int levels) {
  Window().Run([&] {
    Doc().Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      WStructure& structure = content.structure;
      const LayoutSavedSettings& settings = content.settings;
      const WPoint low(x * Foot(), y * Foot()), high((x + length) * Foot(), (y + width) * Foot());
      structure.blocks.AddNewBlock(low, high, structure.storeys, 1, GetRoofDefaults(settings.buildingDefaults));
      SetLevelCount(structure, structure.blocks.GetSize() - 1, levels,
                    GetStoreyDefaults(settings.buildingDefaults, settings.holddowns));
      return {};
    });
  });
}
