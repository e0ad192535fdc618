#pragma once
// Members against members: are they the same, and what do several of them share.
#include <set>
#include <string>
#include <string_view>

#include "member/model/wmember/WMember.h"

// The same member of a building: place, description and use.
bool IsSameMember(const WMember& a, const WMember& b);
bool HasSameProduct(const WMember& a, const WMember& b);      // and the same range of sizes to search
bool HasSameDesignInput(const WMember& a, const WMember& b);  // all that both kinds have but loads and supports
bool IsEqual(const WMember& a, const WMember& b);             // with what only their kind has

// Product, sizes and criteria; with `all` also how the member is used, but not its spans.
void CopyPropertiesPartly(WMember& to, const WMember& from, bool all);

// Several members edited together. What they do not share stays with each of them until the user sets it.
class CommonProperties {
 public:
  explicit CommonProperties(const WMember& first);
  ~CommonProperties();
  void Keep(const WMember& other);
  void ApplyTo(WMember& member) const;

  bool IsShared(std::string_view property) const;
  // The values of what is shared. Whoever sets another one says so.
  WMember& GetValues() { return *values_; }
  void SetShared(std::string_view property);

 private:
  std::unique_ptr<WMember> values_;
  std::set<std::string, std::less<>> mixed_;
};
