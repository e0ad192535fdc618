#include "member/model/joist/WSSheathing.h"

#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"

float WSSheathing::GetStandardThickness(int index) {
  return index >= 0 && index < std::ssize(Thicknesses) ? ToInternalLength(Thicknesses[index], Metric, Scale::Millimetre)
                                                       : 0;
}

void WSSheathing::SetThicknessIndex(int index) {
  thicknessIndex = index;
  thickness = GetStandardThickness(index);
}

void WSSheathing::Serialize(CArchive& archive) {
  archive& kind& thicknessIndex& thickness& attachment& plies& structural1& compositeAction;
}
