#pragma once
// Lists of floors, subfloor thicknesses and fastenings, as the floor dialog and the member forms show them.
#include "common/text/FieldState.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/joist/WIJoist.h"

class WMember;

// The member or the design group whose I-joist data a dialog edits.
struct IJoistOwner {
  Usage usage = Usage::FloorJoist;
  const GradeEntry* grade = nullptr;  // null while the grade is left to the design; `depth` is 0 then
  float depth = 0;
  bool isDesignGroup = false;

  static IJoistOwner Of(const WMember& member);
  bool HasOwnFloor() const { return IsUSA() || usage == Usage::RoofJoist; }
};

// Shows the names of the library's floors in their order. Nothing is selected if `chosen` isn't in the library.
FieldState ShowFloorNames(int control, const std::string& chosen);

// Returns the limits for the thickness of a subfloor: the stiffness of thinner panels isn't known.
QuantityField GetSubfloorField();
// Lists the subfloor thicknesses that the edition offers, or else those of the panel's
// material. Other thicknesses can be typed.
FieldState ShowSubfloorThickness(int control, const WSubfloor& subfloor);
Refusal TakeSubfloorThickness(const FieldEntry& entry, WSubfloor& subfloor);
FieldState ShowFastening(int control, PanelAttachment fastening);
