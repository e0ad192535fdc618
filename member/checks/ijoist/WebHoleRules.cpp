// Where the web of an I-joist may be cut.
#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/WebHoles.h"
#include "member/model/wmember/WMember.h"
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

// The makers who allow duct chases, which take the whole depth of the web.
constexpr int PemroseRules = 3, ZelterraRules = 5;
constexpr int MorvikRules = 4;  // has reinforced windows
constexpr int ChaseTooDeep = 22, CentreChaseTooLong = 31, ChaseOffCentre = 32, ChaseTooLong = 38;

const HoleRules& RulesOfEdition() {
  const auto found = std::ranges::find(allRules, GetCustomer().ijoistHardwareSet, &HoleRules::set);
  return found == std::end(allRules) ? allRules[0] : *found;
}

size_t ShapeOf(const DesignedHole& hole) {
  return hole.IsRound() ? 0 : hole.shape == WDistribution::SquareOpening ? 1 : 2;
}

// It comes from the factory, takes the whole depth of the web and may stand beside a support.
bool IsWindow(const DesignedHole& hole) {
  return hole.kind == WMemberLoadType::ReinforcedOpening && RulesOfEdition().set == MorvikRules;
}

class HoleCheck {
 public:
  HoleCheck(const JoistWeb& web, const DesignedHole& hole) : web_(web), rules_(RulesOfEdition()), hole_(hole) {
    const float flange = web.flange > 0 ? web.flange : Inches(1.5f);
    if (web.depth > 0) clear_ = web.depth - 2 * flange - 2 * Millimetres(rules_.flangeClearance[ShapeOf(hole)]);
  }

  int CheckPlace() const {
    if (const int code = CheckSize()) return code;
    if (hole_.Start() < web_.start - DefaultTolerance || hole_.End() > web_.end + DefaultTolerance)
      return rules_.codes.end;
    return CheckSupports();
  }
  int CheckSpacing(const std::vector<DesignedHole>& others) const {
    const auto apart = [&](const DesignedHole& each) { return rules_.spacing[ShapeOf(each)] * each.Longest(); };
    for (const DesignedHole& other : others) {
      const float gap = std::max(other.Start() - hole_.End(), hole_.Start() - other.End());
      const float least = IsWindow(hole_) || IsWindow(other) ? Inches(18) : std::max(apart(hole_), apart(other));
      if (gap < least - DefaultTolerance) return rules_.codes.spacing;
    }
    return 0;
  }
  int CheckNumber(const std::vector<DesignedHole>& others) const {
    if (rules_.set != 7 || !IsLargest(hole_)) return 0;
    const auto largest = std::ranges::count_if(
        others, [&](const DesignedHole& other) { return SpanOf(other.x) == SpanOf(hole_.x) && IsLargest(other); });
    return largest >= MostLargest ? TooManyLargest : 0;
  }

 private:
  int CheckChase() const {
    if (web_.depth > 0 && hole_.height > clear_ + 0.001f) return ChaseTooDeep;
    const int series = web_.series;
    if (rules_.set == PemroseRules) {
      const float longest = series == 0 ? 12 : series >= 1 && series <= 3 ? 20 : 24;
      return hole_.length > Inches(longest) + DefaultTolerance ? ChaseTooLong : 0;
    }
    if (hole_.length > Inches(series == 2 || series == 3 ? 24 : 20) + DefaultTolerance) return CentreChaseTooLong;
    const size_t span = SpanOf(hole_.x);
    const float centre = (web_.supports[span].location + web_.supports[span + 1].location) / 2;
    return std::fabs(hole_.x - centre) > Inches(36) ? ChaseOffCentre : 0;
  }

  int CheckSize() const {
    if (hole_.kind == WMemberLoadType::DuctChase && (rules_.set == PemroseRules || rules_.set == ZelterraRules))
      return CheckChase();
    if (web_.depth <= 0 || IsWindow(hole_)) return 0;
    const float allowed = hole_.IsRound() || rules_.cornersShare == 0 ? clear_ : rules_.cornersShare * clear_;
    if (hole_.height > allowed + DefaultTolerance) return hole_.IsRound() ? rules_.codes.deep : rules_.codes.high;
    return !hole_.IsRound() && rules_.cornersShare > 0 && hole_.length > allowed + 0.001f ? rules_.codes.length : 0;
  }

  // From the edge of the hole to the face of the support.
  int CheckSupports() const {
    const float clearance = IsWindow(hole_) ? 0 : Inches(rules_.supportClearance[ShapeOf(hole_)]);
    const float tolerance = 0.1f, apart = clearance - tolerance;
    for (const JoistWeb::Support& support : web_.supports)
      if (!support.isFree && hole_.End() > support.start - apart && hole_.Start() < support.end + apart)
        return rules_.codes.support;
    const size_t span = SpanOf(hole_.x);
    const bool small = hole_.Longest() <= Inches(1.5f) + tolerance;
    const bool cantilever = web_.supports[span].isFree || web_.supports[span + 1].isFree;
    return cantilever && !small && !rules_.inCantilevers ? rules_.codes.cantilever : 0;
  }

  bool IsLargest(const DesignedHole& hole) const {
    const float limit = (hole_.IsRound() ? clear_ : 0.75f * clear_) - Inches(0.25f);
    return web_.depth > 0 && (hole_.IsRound() ? hole.length : hole.Longest()) > limit;
  }
  size_t SpanOf(float x) const {
    size_t span = 0;
    while (span + 2 < web_.supports.size() && x > web_.supports[span + 1].location) ++span;
    return span;
  }

  const JoistWeb& web_;
  const HoleRules& rules_;
  const DesignedHole& hole_;
  float clear_ = 0;  // height that is free for a hole
};

}  // namespace

JoistWeb DescribeWeb(const WMember& member) {
  JoistWeb web;
  const PerSupport bearing = member.GetBearingLengths();
  const int last = member.GetSpanCount();
  for (int i = 0; i <= last; ++i) {
    const float location = member.GetSupportLocation(i, true, true);
    const float before = i == 0      ? member.GetLeftOverhang()
                         : i == last ? member.GetLastSupportHalfWidth()
                                     : bearing[i] / 2;
    const float behind = i == 0      ? member.GetFirstSupportHalfWidth()
                         : i == last ? member.GetRightOverhang()
                                     : bearing[i] / 2;
    web.supports.push_back({location, location - before, location + behind, member.IsFreeEnd(i)});
  }
  web.start = -member.GetLeftOverhang();
  web.end = web.supports.back().location + member.GetRightOverhang();
  web.depth = member.data.depth.to > 0 ? member.data.depth.to : member.GetDepthValue();
  if (member.GetSection()) web.flange = member.GetSection()->flangeThickness;
  if (member.GetSpecies()) web.series = member.GetSpecies()->seriesCode;
  web.uniformLoads = HasOnlyUniformLoads(member);
  return web;
}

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

DesignedHole DescribeWebHole(const WLoad& load) {
  const float length = load.GetMagnitude(WLoadEnd::Start), height = load.GetMagnitude(WLoadEnd::End);
  const bool round = load.GetDistribution() == WDistribution::RoundOpening;
  return {load.GetMemberLoadType(),
          load.GetDistribution(),
          load.GetLocation(WLoadEnd::Start),
          length,
          round || height <= 0 ? length : height,
          load.GetCentreHeight()};
}

std::vector<DesignedHole> DescribeWebHoles(const WMember& member) {
  std::vector<DesignedHole> holes;
  for (const WLoad* load : GetWebHoles(member)) holes.push_back(DescribeWebHole(*load));
  return holes;
}

int CheckWebHole(const JoistWeb& web, const DesignedHole& hole, const std::vector<DesignedHole>& others) {
  if (web.uniformLoads && IsSmallOpening(web, hole, others)) return 0;
  std::vector<DesignedHole> rest;
  for (const DesignedHole& other : others)
    if (&other != &hole) rest.push_back(other);
  const HoleCheck check(web, hole);
  if (const int code = check.CheckPlace()) return code;
  if (const int code = check.CheckSpacing(rest)) return code;
  return check.CheckNumber(rest);
}

int CheckWebHole(const WMember& member, const WLoad& load, const HoleOptions& options) {
  if (member.GetSpanCount() < 1) return 0;
  std::vector<DesignedHole> others;
  for (const WLoad* other : GetWebHoles(member))
    if (other != &load && other != options.replaced) others.push_back(DescribeWebHole(*other));
  const JoistWeb web = DescribeWeb(member);
  const DesignedHole hole = DescribeWebHole(load);
  if (web.uniformLoads && IsSmallOpening(web, hole, others)) return 0;
  const HoleCheck check(web, hole);
  if (const int code = check.CheckPlace()) return code;
  if (const int code = options.ignoreSpacing ? 0 : check.CheckSpacing(others)) return code;
  return check.CheckNumber(others);
}

const std::string& GetWebHoleMessage(int code) {
  struct Message {
    int code, text;
  };
  static constexpr Message standard[] = {{1, 1773}, {4, 1775}, {5, 1785}, {8, 1786}};
  static constexpr Message others[] = {{1, 556},
                                       {4, 559},
                                       {5, 560},
                                       {7, 562},
                                       {8, 566},
                                       {11, 585},
                                       {12, 307},
                                       {13, 580},
                                       {14, 515},
                                       {16, 582},
                                       {18, 1787},
                                       {19, 599},
                                       {20, 605},
                                       {21, 606},
                                       {24, 609},
                                       {25, 611},
                                       {26, 612},
                                       {27, 613},
                                       {28, 614},
                                       {29, 615},
                                       {33, 618},
                                       {34, 4651},
                                       {35, 4650},
                                       {37, 4652},
                                       {45, 1788},
                                       {46, 1793},
                                       {ChaseTooDeep, 607},
                                       {CentreChaseTooLong, 216},
                                       {ChaseOffCentre, 217},
                                       {ChaseTooLong, 1345}};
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

bool HasPemroseHoleRules() {
  return RulesOfEdition().set == PemroseRules;
}

float GetHoleClearDepth(const DBSection& section) {
  return section.d > DefaultTolerance ? section.d - 2 * section.flangeThickness - Inches(0.25f) : 0;
}

void SetDuctChaseHeight(WLoad& hole, const DBSection& section) {
  hole.SetMagnitude(WLoadEnd::End, GetHoleClearDepth(section));
}
