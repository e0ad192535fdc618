#pragma once
// Compares members, and finds the properties that several members share.
#include <set>
#include <string>
#include <string_view>

#include "member/model/wmember/WMember.h"

// True if both are the same member of a building: equal in place, description and use.
bool IsSameMember(const WMember& a, const WMember& b);
// Compares the materials, the plies, and the widths and depths among which the design searches.
bool HasSameProduct(const WMember& a, const WMember& b);
bool HasSameDesignInput(const WMember& a, const WMember& b);  // compares the input that all kinds of members have
bool IsEqual(const WMember& a, const WMember& b);  // compares all input, also that of a single kind of member

// Copies the product, sizes and design criteria of a member. With `all`, also copies its use. Never copies its spans.
void CopyPropertiesPartly(WMember& to, const WMember& from, bool all);

// The common properties of several members that the user edits together. Where the members differ in a property, each
// keeps its own value until the user sets this property.
class CommonProperties {
 public:
  explicit CommonProperties(const WMember& first);
  ~CommonProperties();
  void Keep(const WMember& other);
  void ApplyTo(WMember& member) const;

  bool IsShared(std::string_view property) const;
  // Returns a member that holds the values in which all edited members agree. To set a property in which they differ,
  // set it in the returned member, and then call SetShared with the name of the property.
  WMember& GetValues() { return *values_; }
  void SetShared(std::string_view property);

 private:
  std::unique_ptr<WMember> values_;
  std::set<std::string, std::less<>> mixed_;
};
