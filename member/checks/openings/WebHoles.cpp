#include "member/checks/openings/WebHoles.h"

#include <cmath>
#include <numeric>
#include <optional>
#include <regex>

#include "common/edition/CustomerOptions.h"
#include "common/text/NameList.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "member/checks/DesignRun.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/openings/HoleMeasures.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/DepthProfile.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum : int { HolesDeletedText = 570, OpeningsDeletedText = 571, NamedOpeningsDeletedText = 1483 };

void DescribeSupports(const WMember& member, HoleSite& site) {
  const PerSupport bearing = member.GetBearingLengths();
  const int last = member.GetSpanCount();
  for (int i = 0; i <= last; ++i) {
    const float location = member.GetSupportLocation(i, true, true) / member.GetSlopeCosine();
    const float before = i == 0      ? member.GetLeftOverhang()
                         : i == last ? member.GetLastSupportHalfWidth()
                                     : bearing[i] / 2;
    const float behind = i == 0      ? member.GetFirstSupportHalfWidth()
                         : i == last ? member.GetRightOverhang()
                                     : bearing[i] / 2;
    site.supports.push_back({location, location - before / member.GetSlopeCosine(),
                             location + behind / member.GetSlopeCosine(), member.IsFreeEnd(i)});
  }
  site.start = site.supports.front().start;
  site.end = site.supports.back().end;
}

void ForgetUnknownBearings(const WMember& member, HoleSite& site) {
  const auto unknown = member.GetUnknownBearings();
  for (size_t i = 0; i < site.supports.size(); ++i)
    if (unknown[i]) site.supports[i].start = site.supports[i].end = site.supports[i].location;
}

// Adds the notches of the member to `site`. In the US, and at interior supports, the length of a notch is measured from
// the face of the support; otherwise from the end of the member.
void DescribeNotches(const WMember& member, HoleSite& site) {
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    const HoleSite::Support& at = site.supports[i];
    if (at.isFree || !member.HasNotchAt(i)) continue;
    const float bearing = IsCanada() && member.IsEndSupport(i) ? at.end - at.start : 0;
    const float beyond = std::max(member.GetNotchLengthAt(i) - bearing, 0.0f);
    site.notches.push_back({at.start - beyond, at.end + beyond});
  }
}

void TakeSection(const DBSection& section, HoleSite& site) {
  site.depth = section.d;
  site.flange = section.flangeThickness;
  site.lamination = IsUSA() && !section.custom ? section.laminationThickness : 0;
}

// Sets the flange thickness if no section has given one: that of one series is known to be greater than usual.
void AssumeFlange(std::string_view gradeName, HoleSite& site) {
  if (site.flange <= 0 && site.rules == HoleRuleSet::Drumlett && GetSeriesIndex(gradeName) == JoistSeries::Plain)
    site.flange = Millimetres(64);
}

// Returns the section at the opening, or in tapered and pitched joists the section at the shallower edge of the
// opening. Nothing while the section isn't known.
std::optional<DBSection> FindSectionAt(const WMember& member, const DesignedHole& hole) {
  if (!HasChangingDepth(member))
    return member.GetSection() ? std::optional<DBSection>(*member.GetSection()) : std::nullopt;
  const DepthProfile depths(member);
  if (!depths.IsListed()) return {};
  const float length = member.GetSupportLocation(member.GetSpanCount(), true, true) / member.GetSlopeCosine();
  const auto at = [&](float x) -> DBSection { return depths.SectionAtLocation(std::clamp(x / length, 0.0f, 1.0f)); };
  return std::ranges::min({at(hole.Start()), at(hole.End())}, {}, &DBSection::d);
}

float FindChaseHeight(const WMember& member, const DesignedHole& chase) {
  const std::optional<DBSection> section = FindSectionAt(member, chase);
  return section ? GetHoleClearDepth(*section) : 0;
}

// Adds the point loads of the member to `site`. A line load that is shorter than the joist is deep counts too: a wall
// that crosses the joist presses like a post.
void DescribePointLoads(const WMember& member, HoleSite& site) {
  const float depth = site.depth > 0 ? site.depth : Inches(24);  // unknown depth: that of the deepest usual joists
  for (const WLoad* load : member.data.loads) {
    if (load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive) continue;
    const float start = load->GetLocation(WLoadEnd::Start) / member.GetSlopeCosine();
    if (load->GetShapeCode() == WLoadShape::Point)
      site.pointLoads.push_back({start, std::fabs(load->GetMagnitude(WLoadEnd::Start))});
    const bool onPart =
        load->GetDistribution() == WDistribution::Line || load->GetDistribution() == WDistribution::Area;
    if (!onPart || load->IsFullLength()) continue;
    const float end = load->GetLocation(WLoadEnd::End) / member.GetSlopeCosine();
    if (end - start > 0 && end - start < depth)
      site.pointLoads.push_back({(start + end) / 2, std::fabs(load->GetTotal()), end - start});
  }
}

bool IsUniform(const WLoad* load) {
  const WLoadShape shape = load->GetShapeCode();
  return shape == WLoadShape::FullLine || shape == WLoadShape::FullArea || IsWebHole(*load);
}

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

std::vector<size_t> OrderWebHoles(const WMember& member) {
  const std::vector<const WLoad*> holes = GetWebHoles(member);
  std::vector<size_t> order(holes.size());
  std::iota(order.begin(), order.end(), size_t{0});
  std::ranges::stable_sort(order, {}, [&](size_t i) { return GetDistanceFromMemberEnd(member, *holes[i]); });
  return order;
}

DesignedHole DescribeWebHole(const WLoad& load) {
  const float length = load.GetMagnitude(WLoadEnd::Start), height = load.GetMagnitude(WLoadEnd::End);
  const bool round = load.GetDistribution() == WDistribution::RoundOpening;
  // The height of a duct chase is 0 while the joist isn't known. Any other opening
  // without a height is as high as it is long.
  const bool chase = load.GetMemberLoadType() == WMemberLoadType::DuctChase;
  return {load.GetMemberLoadType(),
          load.GetDistribution(),
          load.GetLocation(WLoadEnd::Start),
          length,
          round || (height <= 0 && !chase) ? length : height,
          load.GetCentreHeight()};
}

std::vector<DesignedHole> DescribeWebHoles(const WMember& member) {
  std::vector<DesignedHole> holes;
  for (const WLoad* load : GetWebHoles(member)) {
    DesignedHole& hole = holes.emplace_back(DescribeWebHole(*load));
    hole.x /= member.GetSlopeCosine();
    hole.load = member.data.loads.IndexOf(load);
  }
  return holes;
}

std::vector<DesignedHole> HolesBeside(const std::vector<DesignedHole>& holes, const DesignedHole& one) {
  std::vector<DesignedHole> others;
  std::ranges::copy_if(holes, std::back_inserter(others), [&](const DesignedHole& each) { return &each != &one; });
  return others;
}

float GetDistanceFromMemberEnd(const WMember& member, const WLoad& opening) {
  const float level =
      opening.HasInitialStart() ? opening.GetLocation(WLoadEnd::Start) + member.GetLeftOverhang() : opening.GetStart();
  return level / member.GetSlopeCosine();
}

HoleRuleSet GetHoleRuleSet(const WMember& member) {
  const CustomerOptions& customer = GetEdition();
  const bool upright = member.data.orientationAngle <= DefaultTolerance;
  if (!customer.checksWebHoles) return HoleRuleSet::None;
  if (member.GetMaterialType() == MaterialType::IJoist)
    return member.joist ? static_cast<HoleRuleSet>(customer.ijoistRuleSet) : HoleRuleSet::None;
  if (!UsesPemroseLamRules(member) || !upright || HasChangingDepth(member)) return HoleRuleSet::None;
  if (IsIndustrialSpecies(member)) return HoleRuleSet::IndustrialGlulam;
  return IsPemroseLamDryBeam(member) ? HoleRuleSet::GlulamBeam : HoleRuleSet::GlulamJoist;
}

void HoleSite::TakeProduct(const Candidate& candidate) {
  TakeSection(candidate.section, *this);
  AssumeFlange(candidate.grade.name, *this);
  series = candidate.species.seriesCode;
}

HoleSite DescribeHoleSite(const WMember& member) {
  HoleSite site{GetHoleRuleSet(member)};
  DescribeSupports(member, site);
  DescribeNotches(member, site);
  if (member.GetSection()) TakeSection(*member.GetSection(), site);
  if (member.GetGrade()) AssumeFlange(member.GetGrade()->name, site);
  site.depth = member.data.depth.to > 0 ? member.data.depth.to : member.GetDepthValue();
  if (member.GetSpecies()) site.series = member.GetSpecies()->seriesCode;
  site.isBeam = IsPemroseLamDryBeam(member);
  site.uniformLoads = std::ranges::all_of(member.data.loads, IsUniform);
  DescribePointLoads(member, site);
  return site;
}

std::shared_ptr<const DesignedOpenings> DescribeOpenings(const WMember& member) {
  if (CountSpecialLoads(member) == 0) return nullptr;
  return std::make_shared<const DesignedOpenings>(
      DesignedOpenings{DescribeHoleSite(member), DescribeWebHoles(member), member.iJoist.reinforcedOpenings});
}

int CheckWebHole(const WMember& member, const WLoad& load, const HoleOptions& options) {
  if (member.GetSpanCount() < 1) return 0;
  std::vector<DesignedHole> holes = DescribeWebHoles(member);
  for (DesignedHole& each : holes)
    if (each.IsChase()) each.height = FindChaseHeight(member, each);
  const DesignedHole& hole = *std::ranges::find(holes, member.data.loads.IndexOf(&load), &DesignedHole::load);
  HoleSite site = DescribeHoleSite(member);
  if (options.shortestBearings) ForgetUnknownBearings(member, site);
  if (const auto section = FindSectionAt(member, hole); section && HasChangingDepth(member))
    TakeSection(*section, site);
  return CheckWebHole(site, hole, HolesBeside(holes, hole), options);
}

std::string DescribeHoleRule(int text) {
  std::string rest = LoadText(text), rule;
  if (!IsMetric()) return rest;
  rest = ReplaceAll(rest, "six inches", "6\"");
  // Finds lengths in the text, such as 6", 11-7/8” or 1'.
  static const std::regex length(R"(((?:\d+-)?\d+/\d+|\d+\.?\d*) ?("|”| inches|'|ft))");
  for (std::smatch found; std::regex_search(rest, found, length); rest = found.suffix()) {
    const float inFeet = found[2] == "'" || found[2] == "ft" ? 12 : 1;
    rule += found.prefix().str() + Format("%.0f mm", 25.4f * inFeet * ParsePlainNumber(found[1].str()).value);
  }
  return rule + rest;
}

std::vector<std::string> RemoveInvalidWebHoles(WMember& member) {
  SetDuctChaseHeights(member);
  std::vector<std::string> removed;
  for (const WLoad* hole : GetWebHoles(member)) {
    // Holes that are too near to a window are removed, as the window has priority.
    const auto isInTheWayOf = [&](const WLoad* window) {
      const DesignedHole own = DescribeWebHole(*hole), other = DescribeWebHole(*window);
      return !own.IsWindow() && other.IsWindow() && own.GapTo(other) < Inches(WindowClearance) - DefaultTolerance;
    };
    const bool fits = CheckWebHole(member, *hole, {.ignoreSpacing = true, .shortestBearings = true}) == 0;
    if (fits && std::ranges::none_of(GetWebHoles(member), isInTheWayOf)) continue;
    removed.push_back(hole->GetName());
    member.data.loads.Delete(hole);
  }
  return removed;
}

std::string DescribeRemovedWebHoles(const WMember& member, const std::vector<std::string>& names) {
  const std::string list = JoinTexts(names);
  if (IsPemroseLamMember(member, true)) return Format(LoadText(NamedOpeningsDeletedText), list);
  return LoadText(GetEdition().saysOpenings ? OpeningsDeletedText : HolesDeletedText) + ":\n  " + list;
}

void TakeHolePlaces(WMember& member, const WMember& designed) {
  const std::vector<const WLoad*> placed = GetWebHoles(designed);
  auto next = placed.begin();
  for (WLoad* load : member.data.loads) {
    if (!IsWebHole(*load) || next == placed.end()) continue;
    const float centre = (*next++)->GetLocation(WLoadEnd::Start);
    load->SetLocations(centre, centre);
  }
}

float GetHoleClearDepth(const DBSection& section) {
  return section.d > DefaultTolerance ? section.d - 2 * section.flangeThickness - Inches(0.25f) : 0;
}

void SetDuctChaseHeights(WMember& member) {
  for (const DesignedHole& hole : DescribeWebHoles(member))
    if (hole.IsChase()) member.data.loads.GetAt(hole.load)->SetMagnitude(WLoadEnd::End, FindChaseHeight(member, hole));
}

int FindSpecialLoadAt(const WMember& member, float position) {
  const std::vector<DesignedHole> holes = DescribeWebHoles(member);
  for (size_t i = 0; i < holes.size(); ++i) {
    const float offset = std::fabs(position - holes[i].x);
    if (std::min(offset, std::fabs(offset - holes[i].length / 2)) <= Millimetres(1)) return static_cast<int>(i) + 1;
  }
  return 0;
}
