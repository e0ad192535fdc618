#pragma once
#include <string>

#include "member/results/MemberCodes.h"

class CArchive;
struct CRuntimeClass;

// A cut out of the top or bottom of a beam at one of its supports.
struct WNotch {
  NotchKind kind = NotchKind::None;
  int reference = 0;  // unused, but kept in files
  float length = 0, depth = 0;
  float position1 = 0, position2 = 0;  // files store the position of the notched support twice
  int support = -1;
  bool tapered = false;          // never on a bottom notch
  bool lengthIsBearing = false;  // the length follows the bearing length

  // True if the notch is as long as the bearing. In Canada, a length of 0 means the same, since
  // the length of a notch includes the bearing.
  bool IsAsLongAsBearing() const;
  // True if both notches have the same kind, size and position.
  bool IsEqual(const WNotch& other) const;
  // Makes the notch at least as long as the bearing, and on a sloped member as deep as the member falls over
  // that length. Returns true if it changed.
  bool ExtendToBearing(float bearing, float slopeDegrees);
  std::string GetKindText() const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// Returns the depth that a notch needs as a seat on a bearing: `depth`, or more if a sloped member rises further over
// the bearing length. A rise that is up to 1 mm greater doesn't count, since entered depths are no more accurate.
float GetSeatDepth(float depth, float bearing, float slopeDegrees);
