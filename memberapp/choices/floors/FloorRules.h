#pragma once
// What the forms and dialogs of floors ask about a joist, and the lists that they share.
#include "common/text/FieldState.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/joist/WIJoist.h"

class WMember;

// The member or the design group whose I-joist data a dialog edits.
struct IJoistOwner {
  Usage usage = Usage::FloorJoist;
  const GradeEntry* grade = nullptr;  // null, and 0 below, while it is left to the design
  float depth = 0;
  bool isDesignGroup = false;

  static IJoistOwner Of(const WMember& member);
  bool HasOwnFloor() const { return IsUSA() || usage == Usage::RoofJoist; }
};

// The names of the library's floors, in its order; empty where the joist's is not among them.
FieldState ShowFloorNames(int control, const std::string& chosen);

// In the sizes of the display: those of the edition, else those of the material. Another one may be typed.
FieldState ShowSubfloorThickness(int control, const WSubfloor& subfloor);
Refusal TakeSubfloorThickness(const FieldEntry& entry, WSubfloor& subfloor);
FieldState ShowFastening(int control, PanelAttachment fastening);
