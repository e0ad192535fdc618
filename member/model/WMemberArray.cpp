#include "member/model/WMemberArray.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/units/Tolerances.h"
#include "member/model/MemberProperties.h"
#include "platform/core/Archive.h"

namespace MemberWhere {

Test SpansLevel(int level) {
  return [=](const WMember& member) { return member.data.bottomLevel <= level && level <= member.data.topLevel; };
}
Test HasSpecialKind(SpecialKind kind) {
  return [=](const WMember& member) { return member.data.specialKind == kind; };
}
Test IsOfKind(MemberKind kind, bool withModels) {
  return [=](const WMember& member) {
    return member.GetKind() == kind && (withModels || member.data.specialKind != SpecialKind::FrameModel);
  };
}
Test IsDesignable() {
  return [](const WMember& member) { return !member.IsPlainMember() && !member.IsSupportingMember(); };
}
Test PassesPoint(const WPoint& point, float tolerance) {
  return [=](const WMember& member) {
    const SetRevert<float> near(GeometryTolerance, tolerance);
    return point.IsOnLine(member);
  };
}
Test LiesInBand(int axis, float from, float to, float tolerance) {
  return [=](const WMember& member) {
    const auto isInside = [&](const WPoint& end) {
      return end[axis] >= from - tolerance && end[axis] <= to + tolerance;
    };
    return isInside(member.GetPoint1()) && isInside(member.GetPoint2());
  };
}

}  // namespace MemberWhere

void SortByStart(WMemberArray& members) {
  members.Sort([](const WMember& a, const WMember& b) { return a.GetPoint1() < b.GetPoint1(); });
}

void SortByBeamOrder(WMemberArray& members) {
  const auto orderOf = [](const WMember& member) { return member.beam ? member.beam->beamOrder : 0; };
  members.Sort([&](const WMember& a, const WMember& b) { return orderOf(a) < orderOf(b); });
}

void SortAlong(WMemberArray& members, const WMember& carrying) {
  const auto positionOf = [&](const WMember& member) { return carrying.GetContactPositionWith(member, false); };
  for (int i = members.GetSize() - 1; i >= 0; --i)
    if (!members[i] || positionOf(*members[i]) == WContact::NotOnMember) members.DeleteAt(i);
  members.Sort([&](const WMember& a, const WMember& b) { return positionOf(a) < positionOf(b); });

  std::vector<int> order(members.GetSize());
  for (size_t i = 0; i < order.size(); ++i) order[i] = static_cast<int>(i);
  const auto frameAt = [&](size_t i) { return members.GetAt(order[i])->results.frame; };
  for (size_t i = 1; i + 1 < order.size(); ++i) {
    if (!frameAt(i) || frameAt(i) != frameAt(i - 1)) continue;
    const float place = positionOf(*members.GetAt(order[i]));
    for (size_t j = i + 1; j < order.size() && AreEqual(place, positionOf(*members.GetAt(order[j]))); ++j) {
      if (!frameAt(j) || frameAt(j) == frameAt(i)) continue;
      std::swap(order[i], order[j]);
      break;
    }
  }
  members.Arrange(order);
}

std::vector<int> GroupRuns(WMemberArray& members) {
  std::vector<int> runs;
  if (members.GetSize() < 2) return runs;
  SortByStart(members);
  std::vector<int> order, rest(members.GetSize());
  for (size_t i = 0; i < rest.size(); ++i) rest[i] = static_cast<int>(i);
  while (!rest.empty()) {
    const WMember* last = order.size() > 0 && !runs.empty() ? members[order.back()] : nullptr;
    const auto next = !last ? rest.end() : std::ranges::find_if(rest, [&](int index) {
      return last->GetPoint2() == members.GetAt(index)->GetPoint1() && last->IsParallel(*members.GetAt(index));
    });
    if (next == rest.end()) {
      runs.push_back(1);
      order.push_back(rest.front());
      rest.erase(rest.begin());
    } else {
      ++runs.back();
      order.push_back(*next);
      rest.erase(next);
    }
  }
  members.Arrange(order);
  return runs;
}

namespace {

template <class Kind>
void SerializeKind(CArchive& archive, WMemberArray& members, const std::vector<WMember*>& stored, int count) {
  if (count == 0) return;
  if (static_cast<int>(archive.Count(stored.size())) != count)
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: the number of its members is wrong.");
  for (int i = 0; i < count; ++i)
    (archive.IsStoring() ? stored[i] : members.Add(std::make_unique<Kind>()))->Serialize(archive);
}

}  // namespace

void SerializeMembers(CArchive& archive, WMemberArray& members) {
  constexpr std::array kinds{MemberKind::Beam, MemberKind::Joist, MemberKind::Column, MemberKind::WallStud,
                             MemberKind::Plain};
  std::array<std::vector<WMember*>, kinds.size()> stored;
  std::array<int32_t, kinds.size()> counts{};
  if (archive.IsStoring()) {
    for (size_t i = 0; i < kinds.size(); ++i)
      for (WMember* member : members) {
        const SpecialKind special = member->data.specialKind;
        const bool isMadeAnew =
            member->IsJoist() && (special == SpecialKind::Trimmer || special == SpecialKind::EndJoist);
        if (member->GetKind() == kinds[i] && !isMadeAnew) stored[i].push_back(member);
      }
    std::ranges::transform(stored, counts.begin(), [](const auto& list) { return static_cast<int32_t>(list.size()); });
  }
  for (int32_t& count : counts) archive& count;
  WMemberArray loaded;
  SerializeKind<WBeam>(archive, loaded, stored[0], counts[0]);
  SerializeKind<WJoist>(archive, loaded, stored[1], counts[1]);
  SerializeKind<WColumn>(archive, loaded, stored[2], counts[2]);
  SerializeKind<WWallStud>(archive, loaded, stored[3], counts[3]);
  SerializeKind<WMember>(archive, loaded, stored[4], counts[4]);
  if (archive.IsLoading()) members = std::move(loaded);
}

int GetSupportErrorCode(SupportState state) {
  switch (state) {
    case SupportState::NotChecked: return ErrorCode::SupportsNotChecked;
    case SupportState::TooFew: return ErrorCode::TooFewSupports;
    case SupportState::TooMany: return ErrorCode::TooManySupports;
    case SupportState::Partly: return ErrorCode::PlateNotSupported;
    case SupportState::Obstructed: return ErrorCode::SupportObstructs;
    case SupportState::OtherPlane: return ErrorCode::SupportOutOfPlane;
    default: return ErrorCode::None;
  }
}

WSupportError::WSupportError(RaisedCode raised, SupportState state, const WMember& member)
    : MError(raised), state(state), member(member.Clone()) {}

std::unique_ptr<MError> MakeSupportError(const WMember& member, SupportState state) {
  const int code = GetSupportErrorCode(state);
  if (code == ErrorCode::None) return nullptr;
  std::unique_ptr<MError> error;
  if (MemberWhere::IsDesignable()(member))
    error = std::make_unique<WSupportError>(code, state, member);
  else
    error = std::make_unique<MError>(code);
  error->category = ErrorCategory::SupportSearch;
  return error;
}
