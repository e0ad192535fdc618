#pragma once
// The supports that the user has selected under Applies to. A control shows the value
// that they share, and changes all of them.
#include <algorithm>

#include "member/model/WSupportingMember.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/supports/SupportControls.h"

// Return the selected supports in ascending order; for a column the one at its base.
std::vector<int> GetSelectedNodes(const MemberInput& input);
std::vector<WSupportingMember*> SelectSupports(MemberInput& input);

class SelectedSupports : public std::vector<const WSupportingMember*> {
 public:
  explicit SelectedSupports(const MemberInput& input);
  explicit SelectedSupports(std::vector<const WSupportingMember*> supports) : vector(std::move(supports)) {}

  // Returns the value that all selected supports share, or nothing if they differ or none is selected.
  template <class Get>
  auto GetCommon(Get get) const -> std::optional<std::decay_t<decltype(get(*front()))>> {
    const auto isAsFirst = [&](const WSupportingMember* at) { return get(*at) == get(*front()); };
    if (empty() || !std::ranges::all_of(*this, isAsFirst)) return {};
    return get(*front());
  }
  template <class Value>
  std::optional<Value> GetCommon(Value WSupportingMemberData::*field) const {
    return GetCommon([&](const WSupportingMember& at) { return at.support.*field; });
  }

  bool AreAll(SupportType type) const { return GetCommon(&WSupportingMemberData::type) == type; }
  bool IsAny(SupportType type) const {
    return std::ranges::any_of(*this, [&](const WSupportingMember* at) { return at->support.type == type; });
  }
  // Shows a check box, neither ticked nor clear if the supports differ.
  template <class Get>
  FieldState ShowCommonCheck(int control, Get get) const {
    const std::optional<bool> common = GetCommon(get);
    return ShowCheck(control, common.value_or(false)).MixedIf(!empty() && !common).EnabledIf(!empty());
  }
};

// Shows a list of names in which `chosen` is selected.
FieldState ShowNames(int control, std::vector<std::string> names, const std::optional<std::string>& chosen);
