#include "building/framing/SharedArea.h"

SharedArea::SharedArea(const WDiaphragm& first) : SharedFrame(first) {
  TakeShared(*this, first);
}

void SharedArea::Keep(const WDiaphragm& other) {
  SharedFrame::Keep(other);
  KeepShared(*this, other);
}

void SharedArea::ApplyTo(WDiaphragm& area) const {
  SharedFrame::ApplyTo(area);
  ApplyShared(*this, area);
  for (WMember* joist : area.members) {
    if (joist->data.specialKind != SpecialKind::Ordinary) continue;
    CopyPropertiesPartly(*joist, area.GetJoistModel(), true);
    joist->data.specialKind = SpecialKind::Ordinary;
  }
}
