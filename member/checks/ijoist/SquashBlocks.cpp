#include "member/checks/ijoist/SquashBlocks.h"

#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/BearingLengths.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

struct Blocks {
  const char* shortText;
  int note;
  float american, canadian;  // greatest point load on the blocks in the US and in Canada, lb
};
constexpr Blocks narrow[] = {{"2x4/RB", 1148, 2600, 4300}, {"2x4", 1147, 3800, 5500}};
constexpr Blocks wide[] = {{"2x6/RB", 1158, 4000, 6600}, {"2x6", 1149, 5900, 8500}};
enum : int { NarrowFails = 1235, WideFails = 1159 };

float CapacityOf(const Blocks& blocks) {
  return ToInternalForce(IsCanada() ? blocks.canadian : blocks.american, Imperial, Scale::Pound);
}

}  // namespace

SquashBlocks SelectSquashBlocks(float pointLoad, float bearingLength) {
  constexpr float tolerance = 0.001f;
  const bool isNarrow = !TakesWideSquashBlocks(bearingLength);
  const auto& choices = isNarrow ? narrow : wide;
  for (const Blocks& blocks : choices)
    if (pointLoad < CapacityOf(blocks) + tolerance) return {blocks.shortText, LoadText(blocks.note), true};
  const NumberStyle thousands{.force = 1000};
  return {"Fail",
          Format(LoadText(isNarrow ? NarrowFails : WideFails), FormatForce(CapacityOf(choices[1]), thousands),
                 GetForceUnitLabel(DisplayUnitSystem, 1000)),
          false};
}
