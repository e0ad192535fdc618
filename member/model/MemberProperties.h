#pragma once
// Compares members, and finds the properties that several members share.
#include <set>
#include <string>
#include <string_view>

#include "member/model/wmember/WMember.h"

// True if both are the same member of a building: equal in place, description and use.
bool IsSameMember(const WMember& a, const WMember& b);
bool HasSameProduct(const WMember& a, const WMember& b);      // also compares the range of sizes to search
bool HasSameDesignInput(const WMember& a, const WMember& b);  // all input of both kinds except loads and supports
bool IsEqual(const WMember& a, const WMember& b);             // also compares the data that only one kind of member has

// Copies the product, sizes and criteria; with `all` also the use of the member, but never its spans.
void CopyPropertiesPartly(WMember& to, const WMember& from, bool all);

// Several members that are edited together. Each member keeps its own value of a property that they don't
// share, until the user sets that property.
class CommonProperties {
 public:
  explicit CommonProperties(const WMember& first);
  ~CommonProperties();
  void Keep(const WMember& other);
  void ApplyTo(WMember& member) const;

  bool IsShared(std::string_view property) const;
  // Returns the values of the shared properties. After changing another property, call SetShared.
  WMember& GetValues() { return *values_; }
  void SetShared(std::string_view property);

 private:
  std::unique_ptr<WMember> values_;
  std::set<std::string, std::less<>> mixed_;
};
