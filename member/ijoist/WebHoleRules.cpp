// Where the web of an I-joist may be cut.
#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/WMember.h"
#include "member/ijoist/WebHoles.h"
#include "platform/core/StringTable.h"

namespace {

float Inches(float value) {
  return ToInternalLength(value, Imperial, Scale::Inch);
}
float Millimetres(float value) {
  return ToInternalLength(value, Metric, Scale::Millimetre);
}

// One maker's rules. Values by shape: round, square, rectangular.
struct HoleRules {
  int set;
  std::array<float, 3> flangeClearance;   // mm
  std::array<float, 3> supportClearance;  // in
  std::array<float, 3> spacing;           // times the length of the longer hole
  float cornersShare;                     // of the clear web that holes with corners may be high and long; 0 any
  bool inCantilevers;
  // What is reported: too deep, too high for a hole with corners, too long, beyond the end, too close to a support, to
  // another hole, in a cantilever.
  struct Codes {
    int deep, high, length, end, support, spacing, cantilever;
  } codes;
};
constexpr HoleRules allRules[] = {
    {7, {3.175f, 3.175f, 3.175f}, {6, 6, 6}, {2, 2, 2}, 0.75f, true, {8, 45, 46, 5, 4, 1, 0}},  // the standard edition
    {0, {6.349f, 6.349f, 12.699f}, {12, 12, 24}, {2, 2, 2}, 0, true, {8, 8, 7, 5, 4, 1, 0}},
    {1, {6.349f, 6.349f, 6.349f}, {12, 12, 12}, {2.5f, 5, 5}, 0, true, {11, 11, 13, 16, 14, 12, 0}},
    {3, {3.175f, 3.175f, 3.175f}, {6, 6, 6}, {2, 2, 2}, 0.75f, false, {21, 21, 21, 5, 19, 20, 24}},
    {4, {6.349f, 6.349f, 6.349f}, {12, 12, 12}, {2, 2, 2}, 0, false, {26, 26, 27, 5, 25, 29, 28}},
    {5, {3.1745f, 3.1745f, 3.1745f}, {12, 12, 12}, {2, 2, 2}, 0.75f, false, {21, 21, 21, 5, 33, 20, 24}},
    {6, {38.1f, 38.1f, 38.1f}, {9, 9, 9}, {2, 2, 2}, 0, true, {37, 37, 37, 5, 34, 35, 0}}};
constexpr int TooManyLargest = 18, MostLargest = 3;

const HoleRules& RulesOfEdition() {
  const auto found = std::ranges::find(allRules, GetCustomer().ijoistHardwareSet, &HoleRules::set);
  return found == std::end(allRules) ? allRules[0] : *found;
}

struct Hole {
  explicit Hole(const WLoad& load)
      : x(load.GetLocation(WLoadEnd::Start)),
        length(load.GetMagnitude(WLoadEnd::Start)),
        height(load.GetMagnitude(WLoadEnd::End)),
        shape(std::clamp(static_cast<int>(load.GetDistribution()) - static_cast<int>(WDistribution::RoundOpening), 0,
                         2)) {
    if (IsRound() || height <= 0) height = length;
  }
  bool IsRound() const { return shape == 0; }
  float Start() const { return x - length / 2; }
  float End() const { return x + length / 2; }
  float Longest() const { return std::max(length, height); }

  float x, length, height;
  int shape;
};

class HoleCheck {
 public:
  HoleCheck(const WMember& member, const WLoad& load, const HoleOptions& options)
      : member_(member), rules_(RulesOfEdition()), load_(load), hole_(load), options_(options) {
    const float depth = member.data.depth.to > 0 ? member.data.depth.to : member.GetDepthValue();
    const SectionEntry* section = member.GetSection();
    const float flange = section && section->flangeThickness > 0 ? section->flangeThickness : Inches(1.5f);
    if (depth > 0) clear_ = depth - 2 * flange - 2 * Millimetres(rules_.flangeClearance[hole_.shape]);
  }

  int Check() const {
    if (const int code = CheckSize()) return code;
    if (hole_.Start() < -member_.GetLeftOverhang() - DefaultTolerance || hole_.End() > MemberEnd() + DefaultTolerance)
      return rules_.codes.end;
    if (const int code = CheckSupports()) return code;
    if (!options_.ignoreSpacing && IsNearAnother()) return rules_.codes.spacing;
    return rules_.set == 7 && IsLargest(hole_) && CountLargest() >= MostLargest ? TooManyLargest : 0;
  }

 private:
  float Location(int support) const { return member_.GetSupportLocation(support, true, true); }
  float MemberEnd() const { return Location(member_.GetSpanCount()) + member_.GetRightOverhang(); }

  int CheckSize() const {
    if (clear_ <= 0) return 0;  // the section is not known yet
    const float allowed = hole_.IsRound() || rules_.cornersShare == 0 ? clear_ : rules_.cornersShare * clear_;
    if (hole_.height > allowed + DefaultTolerance) return hole_.IsRound() ? rules_.codes.deep : rules_.codes.high;
    return !hole_.IsRound() && rules_.cornersShare > 0 && hole_.length > allowed + 0.001f ? rules_.codes.length : 0;
  }

  // From the edge of the hole to the face of the support.
  int CheckSupports() const {
    const float tolerance = 0.1f, apart = Inches(rules_.supportClearance[hole_.shape]) - tolerance;
    const PerSupport bearing = member_.GetBearingLengths();
    const int last = member_.GetSpanCount();
    for (int i = 0; i <= last; ++i) {
      if (member_.IsFreeEnd(i)) continue;
      const float before = i == 0      ? member_.GetLeftOverhang()
                           : i == last ? member_.GetLastSupportHalfWidth()
                                       : bearing[i] / 2;
      const float behind = i == 0      ? member_.GetFirstSupportHalfWidth()
                           : i == last ? member_.GetRightOverhang()
                                       : bearing[i] / 2;
      if (hole_.End() > Location(i) - before - apart && hole_.Start() < Location(i) + behind + apart)
        return rules_.codes.support;
    }
    const bool small = hole_.Longest() <= Inches(1.5f) + tolerance;
    return rules_.inCantilevers || small || member_.GetSpanKind(SpanOf(hole_.x)) == SpanKind::Ordinary
               ? 0
               : rules_.codes.cantilever;
  }

  template <class Visit>
  void ForEachOther(Visit&& visit) const {
    for (const WLoad* other : GetWebHoles(member_))
      if (other != &load_ && other != options_.replaced) visit(Hole(*other));
  }

  bool IsNearAnother() const {
    bool near = false;
    ForEachOther([&](const Hole& other) {
      const auto apart = [&](const Hole& each) { return rules_.spacing[each.shape] * each.Longest(); };
      const float gap = std::max(other.Start() - hole_.End(), hole_.Start() - other.End());
      near = near || gap < std::max(apart(hole_), apart(other)) - DefaultTolerance;
    });
    return near;
  }

  bool IsLargest(const Hole& hole) const {
    const float limit = (hole_.IsRound() ? clear_ : 0.75f * clear_) - Inches(0.25f);
    return clear_ > 0 && (hole_.IsRound() ? hole.length : hole.Longest()) > limit;
  }
  int CountLargest() const {
    int count = 0;
    ForEachOther([&](const Hole& other) { count += SpanOf(other.x) == SpanOf(hole_.x) && IsLargest(other); });
    return count;
  }
  int SpanOf(float x) const {
    int span = 0;
    while (span + 1 < member_.GetSpanCount() && x > Location(span + 1)) ++span;
    return span;
  }

  const WMember& member_;
  const HoleRules& rules_;
  const WLoad& load_;
  const Hole hole_;
  const HoleOptions options_;
  float clear_ = 0;  // height that is free for a hole; 0 unknown
};

}  // namespace

bool IsWebHole(const WLoad& load) {
  switch (load.GetMemberLoadType()) {
    case WMemberLoadType::WebHole:
    case WMemberLoadType::DuctChase:
    case WMemberLoadType::ReinforcedOpening: return true;
    default: return false;
  }
}

std::vector<const WLoad*> GetWebHoles(const WMember& member) {
  std::vector<const WLoad*> holes;
  std::ranges::copy_if(member.data.loads, std::back_inserter(holes),
                       [](const WLoad* load) { return IsWebHole(*load); });
  return holes;
}

int CheckWebHole(const WMember& member, const WLoad& hole, const HoleOptions& options) {
  return HoleCheck(member, hole, options).Check();
}

const std::string& GetWebHoleMessage(int code) {
  struct Message {
    int code, text;
  };
  static constexpr Message standard[] = {{1, 1773}, {4, 1775}, {5, 1785}, {8, 1786}};
  static constexpr Message others[] = {{1, 556},   {4, 559},   {5, 560},   {7, 562},   {8, 566},  {11, 585}, {12, 307},
                                       {13, 580},  {14, 515},  {16, 582},  {18, 1787}, {19, 599}, {20, 605}, {21, 606},
                                       {24, 609},  {25, 611},  {26, 612},  {27, 613},  {28, 614}, {29, 615}, {33, 618},
                                       {34, 4651}, {35, 4650}, {37, 4652}, {45, 1788}, {46, 1793}};
  static const std::string none;
  if (RulesOfEdition().set == 7)
    for (const Message& each : standard)
      if (each.code == code) return LoadText(each.text);
  for (const Message& each : others)
    if (each.code == code) return LoadText(each.text);
  return none;
}

std::vector<std::string> RemoveInvalidWebHoles(WMember& member) {
  std::vector<std::string> removed;
  for (const WLoad* hole : GetWebHoles(member)) {
    if (CheckWebHole(member, *hole, {.ignoreSpacing = true}) == 0) continue;
    removed.push_back(hole->GetName());
    member.data.loads.Delete(hole);
  }
  return removed;
}

float GetHoleClearDepth(const DBSection& section) {
  return section.d > DefaultTolerance ? section.d - 2 * section.flangeThickness - Inches(0.25f) : 0;
}

void SetDuctChaseHeight(WLoad& hole, const DBSection& section) {
  hole.SetMagnitude(WLoadEnd::End, GetHoleClearDepth(section));
}
