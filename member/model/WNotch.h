#pragma once
#include <string>

#include "member/results/MemberCodes.h"

class CArchive;
struct CRuntimeClass;

// A cut out of the top or bottom of a beam at one of its supports.
struct WNotch {
  NotchKind kind = NotchKind::None;
  int reference = 0;  // only kept
  float length = 0, depth = 0;
  float position1 = 0, position2 = 0;  // along the member
  int support = -1;
  bool tapered = false;          // never on a bottom notch
  bool lengthIsBearing = false;  // the length follows the bearing length

  // Also in Canada, where the length includes the bearing, while none is given.
  bool IsAsLongAsBearing() const;
  // What is cut; not where it is noted.
  bool IsEqual(const WNotch& other) const;
  // The seat of a bearing is at least as long as the bearing, and on a slope as deep as the member falls over it.
  bool ExtendToBearing(float bearing, float slopeDegrees);
  std::string GetKindText() const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// The depth of a notch whose seat holds this much bearing, over which the member rises. `depth`: as entered, to the
// millimetre.
float GetSeatDepth(float depth, float bearing, float slopeDegrees);
