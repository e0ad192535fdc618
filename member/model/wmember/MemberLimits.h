#pragma once
// What the numbers of a member may be. Forms, requests and the readers of all documents take the limits from here.
#include <string>
#include <vector>

#include "common/units/QuantityField.h"

class CArchive;
struct WMemberData;

struct ValueRange {
  float least = -1e10f, most = 1e10f;
  bool orZero = false;  // which stands for "none" or "unknown"
  // What earlier versions took: such a value stays as it is, and the user is told.
  float formerLeast = least;

  bool Admits(double value) const;
  bool AdmittedOnce(double value) const;
};

namespace MemberLimits {
extern const ValueRange StrengthReduction;  // by fire-retardant treatment or incising
extern const ValueRange DeflectionRatio;    // the 360 of L/360
extern const ValueRange BendingRatio;       // of Mf to Mr, below which KB applies
extern const ValueRange Percentage;
extern const ValueRange RatioOfSpans;      // of continuous joists
extern const ValueRange ShareOfAreaLoads;  // that such joists hand to the support between them
extern const ValueRange LengthFactor;      // Ke of a column
}  // namespace MemberLimits

// The field with the limits of a value of the member.
QuantityField LimitedTo(const ValueRange& range, QuantityField field = {});

// What the reader of a document lends to its archive, to hear of values that no field takes any more.
struct FormerValues {
  std::vector<std::string> names;  // "Ke: 0.3"
  std::string Describe() const;    // for the user; empty if there are none
};

// Both throw an ArchiveError for a value that no version has ever taken.
void CheckRange(const CArchive& archive, const char* name, double value, const ValueRange& range);
void CheckLimits(const CArchive& archive, const WMemberData& data);
