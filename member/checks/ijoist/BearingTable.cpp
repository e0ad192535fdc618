#include "member/checks/ijoist/BearingTable.h"

#include <algorithm>
#include <vector>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

float Inches(float value) {
  return ToInternalLength(value, Imperial, Scale::Inch);
}
float Millimetres(float value) {
  return ToInternalLength(value, Metric, Scale::Millimetre);
}

struct ListedBearing {
  float length = 0, resistance = 0;
};

// Ascending lengths. Later versions of the files list the resistances with the section.
std::vector<ListedBearing> ListBearings(const Candidate& candidate, BearingPlace place, bool stiffeners) {
  const int p = static_cast<int>(place), s = stiffeners;
  const int version = candidate.material.fileVersion;
  const auto& table = version >= 30 && GetCustomer().ijoistDatabaseOption ? candidate.section.bearingTable[p]
                                                                          : candidate.grade.bearingCapacity[p];
  std::vector<ListedBearing> listed;
  const auto add = [&](float length, float resistance) {
    if (resistance > 0 && (listed.empty() || length > listed.back().length)) listed.push_back({length, resistance});
  };
  add(GetEndValue(candidate, place, BearingLimit::Minimum), table[0][s]);
  if (version == 33) {
    const auto& byLength = candidate.section.bearingByLength[p];
    for (size_t i = 0; i < byLength.size(); ++i) add(Inches(2 + 0.5f * static_cast<float>(i)), byLength[i][s]);
  } else if (place == BearingPlace::Exterior) {
    add(GetEndValue(candidate, place, BearingLimit::Intermediate), table[1][s]);
  }
  add(GetEndValue(candidate, place, BearingLimit::Maximum), table[2][s]);
  return listed;
}

}  // namespace

float GetEndValue(const Candidate& candidate, BearingPlace place, BearingLimit limit) {
  const CustomerOptions& customer = GetCustomer();
  const bool exterior = place == BearingPlace::Exterior;
  if (limit == BearingLimit::Maximum && exterior && customer.ijoistEndOption)
    return Millimetres(customer.ijoistEndValue);
  if (limit == BearingLimit::Maximum && !exterior && customer.ijoistEndValueA > 0 &&
      candidate.section.d >= Inches(17.999f))
    return Millimetres(customer.ijoistEndValueA);
  return candidate.grade.bearingLength[static_cast<size_t>(place)][static_cast<size_t>(limit)];
}

float GetBearingResistance(const Candidate& candidate, BearingPlace place, float length, bool stiffeners) {
  const std::vector<ListedBearing> listed = ListBearings(candidate, place, stiffeners);
  if (listed.empty() || length < listed.front().length - Millimetres(1)) return 0;
  const float plies = static_cast<float>(candidate.plies);
  const auto above = std::ranges::find_if(listed, [&](const ListedBearing& each) { return each.length > length; });
  if (above == listed.begin()) return plies * listed.front().resistance;
  if (above == listed.end()) return plies * listed.back().resistance;
  const ListedBearing& below = *(above - 1);
  const float share = (length - below.length) / (above->length - below.length);
  return plies * (below.resistance + share * (above->resistance - below.resistance));
}

float GetRequiredBearingLength(const Candidate& candidate, BearingPlace place, float force, bool stiffeners) {
  const std::vector<ListedBearing> listed = ListBearings(candidate, place, stiffeners);
  if (listed.empty()) return 0;
  const float ply = force / static_cast<float>(candidate.plies);
  for (size_t i = 0; i < listed.size(); ++i) {
    if (listed[i].resistance < ply) continue;
    if (i == 0) return listed[i].length;
    const ListedBearing& below = listed[i - 1];
    return below.length +
           (ply - below.resistance) * (listed[i].length - below.length) / (listed[i].resistance - below.resistance);
  }
  return listed.back().length;
}

float GetCantileverShare(const DesignedMember& member, const Candidate& candidate, int support) {
  const int last = static_cast<int>(member.spans.size());
  const float half = candidate.section.d / 2;
  float share = 1;
  if (half <= 0) return share;
  if (support == 1 && member.spans.front().freeStart) share = member.spans.front().length / half;
  if (support == last - 1 && support > 0 && member.spans.back().freeEnd)
    share = std::min(share, member.spans.back().length / half);
  return std::min(share, 1.0f);
}
