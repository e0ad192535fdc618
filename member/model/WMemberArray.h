#pragma once
// Lists of members and what is searched in them. A copy of a list keeps the kind of each member.
#include <functional>

#include "common/base/Arrays.h"
#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"

using WMemberArray = MPtrArray<WMember>;

// For the searches of a list: members.FindAllMatches(MemberWhere::SpansLevel(2), found).
namespace MemberWhere {

using Test = std::function<bool(const WMember&)>;
Test SpansLevel(int level);
Test HasSpecialKind(SpecialKind kind);
Test IsOfKind(MemberKind kind, bool withModels = false);  // models stand for a frame, not for a member in it
Test IsDesignable();                                      // beams, joists, columns and wall studs

inline float NearPoint() {
  return ToInternalLength(25, Metric, Scale::Millimetre);
}
Test PassesPoint(const WPoint& point, float tolerance = NearPoint());
Test LiesInBand(int axis, float from, float to, float tolerance);  // axis 0: x, 1: y

}  // namespace MemberWhere

void SortByStart(WMemberArray& members);      // by x, then y
void SortByBeamOrder(WMemberArray& members);  // those that carry first
// As they bear on another member; what does not bear on it is dropped. Where two meet at one place, those of one frame
// do not follow each other.
void SortAlong(WMemberArray& members, const WMember& carrying);
// Puts parallel members that continue one another side by side, and counts each run.
std::vector<int> GroupRuns(WMemberArray& members);

// Their stored form: by kind. Trimmers and end joists are made anew.
void SerializeMembers(CArchive& archive, WMemberArray& members);

// What the search for the members that carry one another may find.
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

// Keeps the member as it was, to be shown after the model has changed.
class WSupportError : public MError {
 public:
  WSupportError(RaisedCode raised, SupportState state, const WMember& member);
  bool IsSupportError() const override { return true; }

  SupportState state;
  std::unique_ptr<const WMember> member;
};
int GetSupportErrorCode(SupportState state);  // ErrorCode::None for a state that is no error
// Null for a state that is no error.
std::unique_ptr<MError> MakeSupportError(const WMember& member, SupportState state);
