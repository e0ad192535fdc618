#include "connection/module/plates/FastenerTexts.h"

#include "connection/module/host/ModuleTexts.h"

namespace {
enum : int { Bolts = 1134, LagScrews, Rivets, ShearPlates, NailsOrScrews = 1625 };
}

std::string DescribeFastener(const FastenerLayout& layout, const ConnectorFormats& formats, FormatUse use) {
  const std::string diameter = formats.Length(layout.diameter, JointQuantity::Diameter, use);
  const auto length = [&] { return formats.Length(layout.length, JointQuantity::FastenerLength, use); };
  if (layout.shearPlateDiameter > 0)
    return Format(ModuleText(ShearPlates), formats.Length(layout.shearPlateDiameter, JointQuantity::Spacing, use),
                  diameter);
  switch (layout.shape) {
    case FastenerShape::LagScrew: return Format(ModuleText(LagScrews), diameter, length());
    case FastenerShape::Rivet: return Format(ModuleText(Rivets), length());
    case FastenerShape::NailOrScrew: return ModuleText(NailsOrScrews);
    default: return Format(ModuleText(Bolts), diameter);
  }
}
