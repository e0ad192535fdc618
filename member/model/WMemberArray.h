#pragma once
// Lists of members, and tests to search them. A copied list contains copies of its members.
#include <functional>

#include "common/base/Arrays.h"
#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"

using WMemberArray = MPtrArray<WMember>;

// Tests for searching a list, as in members.FindAllMatches(MemberWhere::SpansLevel(2), found).
namespace MemberWhere {

using Test = std::function<bool(const WMember&)>;
Test SpansLevel(int level);
Test HasSpecialKind(SpecialKind kind);
// Finds members of this kind. Walls and joist areas hold a model member, which their studs or joists are copied from.
// Such models are left out unless `withModels` is true.
Test IsOfKind(MemberKind kind, bool withModels = false);
Test IsDesignable();  // beams, joists, columns and wall studs

inline float NearPoint() {
  return ToInternalLength(25, Metric, Scale::Millimetre);
}
Test PassesPoint(const WPoint& point, float tolerance = NearPoint());
Test LiesInBand(int axis, float from, float to, float tolerance);  // axis 0: x, 1: y

}  // namespace MemberWhere

void SortByStart(WMemberArray& members);      // by x, then y
void SortByBeamOrder(WMemberArray& members);  // supporting members before those that bear on them
// Sorts members by the places where they bear on `carrying`, and removes members that don't bear on it. If members of
// two walls or joist areas bear at one place, they alternate where possible.
void SortAlong(WMemberArray& members, const WMember& carrying);
// Sorts parallel members so that those in one line follow each other. Returns the number of members in each line.
std::vector<int> GroupRuns(WMemberArray& members);

// Reads or writes members by kind. Trimmers and end joists aren't stored, but made again.
void SerializeMembers(CArchive& archive, WMemberArray& members);

// The results of the search for the supports of a member.
enum class SupportState : int {
  NotChecked = -1,
  NotSearched = 0,
  Supported = 1,
  TooFew = 2,
  TooMany = 3,
  Partly = 4,
  Obstructed = 6,
  OtherPlane = 7,
  HighEndFree = 8
};

// The error that a member of a building lacks suitable supports. It contains a copy of the member, which can still
// be shown after the building has changed.
class WSupportError : public MError {
 public:
  WSupportError(RaisedCode raised, SupportState state, const WMember& member);
  bool IsSupportError() const override { return true; }

  SupportState state;
  std::unique_ptr<const WMember> member;
};
int GetSupportErrorCode(SupportState state);  // ErrorCode::None if the state is no error
// Returns null if the state is no error.
std::unique_ptr<MError> MakeSupportError(const WMember& member, SupportState state);
