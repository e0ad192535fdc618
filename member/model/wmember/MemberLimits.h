#pragma once
// The limits for the values of a member. They hold for values that users type, that other
// programs send, or that documents contain.
#include <string>
#include <vector>

#include "common/units/QuantityField.h"

class CArchive;
struct WMemberData;

struct ValueRange {
  float least = -1e10f, most = 1e10f;
  bool orZero = false;  // 0 is permitted too, for "none" or "unknown"
  // The lower limit of earlier versions. Files may have values between this limit and `least`. They are read and kept,
  // and the user is told that such values are no longer accepted.
  float formerLeast = least;

  bool Admits(double value) const;
  bool AdmittedOnce(double value) const;
};

namespace MemberLimits {
extern const ValueRange StrengthReduction;  // by fire-retardant treatment or incising
extern const ValueRange DeflectionRatio;    // the 360 of L/360
extern const ValueRange BendingRatio;       // Mf/Mr at a bearing, up to which the bearing factor KB of O86 applies
extern const ValueRange Percentage;
extern const ValueRange RatioOfSpans;      // between the two spans of continuous joists
extern const ValueRange ShareOfAreaLoads;  // load on the middle support of continuous joists, relative to simple joists
extern const ValueRange LengthFactor;      // Ke of a column
}  // namespace MemberLimits

// Returns the description of an input field that only accepts values within `range`. `field`: its other properties.
QuantityField LimitedTo(const ValueRange& range, QuantityField field = {});

// The values in a document that the forms no longer accept. The document passes
// this list to its archive, which fills it.
struct FormerValues {
  std::vector<std::string> names;  // each with its value, like "Ke: 0.3"
  std::string Describe() const;    // returns a message about these values, or an empty text if the list is empty
};

// CheckRange and CheckLimits throw an ArchiveError for a value that no version has ever accepted.
void CheckRange(const CArchive& archive, const char* name, double value, const ValueRange& range);
void CheckLimits(const CArchive& archive, const WMemberData& data);
