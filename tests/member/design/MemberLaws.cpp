// Checks laws on random members: another description of the same member gives the same ratios,
// and harder conditions lower none of them.
// For a long run: SUITE_ROUNDS=2000 test_member --gtest_filter='*MemberLaws*'. SUITE_SEED selects the first member.
// About one member in 5000 differs by a few percent: KD is only taken at a few places of a span. In the US, the shear
// check may leave out a lifting load near one support, which increases the shear at the other support. If a notch
// makes this load count, the shear decreases.
#include <cmath>
#include <cstdlib>
#include <map>
#include <numeric>
#include <utility>

#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/BearingLengths.h"
#include "member/design/MemberDesign.h"
#include "member/model/PanelStrip.h"
#include "member/model/WMemberArray.h"
#include "member/results/WDesign.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"
#include "tests/member/Country.h"
#include "tests/member/design/RandomMember.h"

namespace {

using enum WMemberLoadType;
using Load = RandomMember::Load;
using Ratios = std::map<std::string, float>;  // key: name of the check; no ratios if there is no design

void AddRatios(const MemberDesignData& found, const std::string& when, Ratios& ratios) {
  const auto add = [&](const char* check, float ratio) {
    ratios[check + when] = std::max(ratios[check + when], ratio);
  };
  add("sagging", found.bending.sign[0].ratio);
  add("hogging", found.bending.sign[1].ratio);
  add("shear", std::max({found.shear.ratio, found.shear.ratioWeak, found.shear.ratioCombined}));
  add("deflection", found.deflection.ratio);
  add("axial", found.axial.ratio);
  add("combined", std::max({found.axial.ratio, found.combined.ratio, found.combined.ratioEccentric}));
  add("vibration", found.vibration.ratio);
  add("opening", found.webHoles.ratio);
  const auto& base = found.fastening.base;
  add("connectors in a foot",
      base.spacing > 0 ? base.rows * ToInternalLength(1, Imperial, Scale::Foot) / base.spacing : 0);
  for (const BearingResults::Support& at : found.bearing.supports) {
    add("bearing", std::max({at.ratio, at.supportRatio, at.nearSupport.ratio}));
    add("charred bearing", at.fire.ratio);
  }
}

Ratios Design(WMember member, const DesignSettings& settings) {
  MErrorArray log;
  Ratios ratios;
  if (DesignMember(member, settings, log) != DesignOutcome::Designed) return ratios;
  EXPECT_FALSE(member.results.designMode);
  AddRatios(*member.GetDesignResults(WDesignResults::Governing), "", ratios);
  if (const MemberDesignData* fire = member.GetDesignResults(WDesignResults::Fire))
    AddRatios(*fire, " in a fire", ratios);
  ratios["failure"] = member.results.passed ? 0 : 1;
  return ratios;
}
Ratios Design(const RandomMember& member) {
  return Design(member.Build(), member.settings);
}

// Returns a random member with loads that almost use up its strength.
RandomMember Draw(unsigned seed) {
  RandomMember member = RandomMember::Draw(seed);
  Ratios ratios = Design(member);
  const float used = std::max({ratios["sagging"], ratios["hogging"], ratios["shear"], ratios["combined"]});
  if (used > 0) member.ScaleLoads(std::clamp(0.7f / used, 0.1f, 100.0f));
  return member;
}

// --- Preparation for the laws: these functions return false if a law doesn't apply to the member. They may change it.

bool Any(RandomMember&) {
  return true;
}

// Enters the details that the design would otherwise choose. It would choose better ones under harder conditions, which
// could lower a ratio: longer bearings, web stiffeners, or fewer rows of bolts.
bool HoldDetails(RandomMember& member) {
  member.spare.onFront = false;
  for (Load& load : member.loads) load.onFront = false;
  if (member.IsUpright()) return true;
  const float length = member.GetLength(), bearing = ToInternalLength(5, Imperial, Scale::Inch);
  for (RandomMember::Support& support : member.supports)
    support.bearing = bearing, support.stiffeners = WebStiffeners::Present;
  WGravityDesignSettings& gravity = member.settings.gravity;
  gravity.MinBearingLengthExterior = gravity.MinBearingLengthInterior = bearing;
  gravity.MinBearingLengthInDesignSpan = true;
  const float growth = member.GetLength() / length;
  for (Load& load : member.loads) load.start *= growth, load.end *= growth;
  member.spare.start *= growth, member.spare.end *= growth;
  return true;
}

// False if the mirrored member would have other distances between points of zero moment. The design counts an unloaded
// tip of a cantilever as a part of such a distance only if it is at the start of the member.
bool CanBeMirrored(RandomMember& member) {
  const bool zerosCount = member.settings.gravity.LuZeroMoment || member.Is(MaterialType::Glulam);
  const bool tipsLoaded =
      std::ranges::any_of(member.loads, [](const Load& load) { return load.type == Dead && load.fullLength; });
  return !member.IsUpright() && (!zerosCount || tipsLoaded || (!member.startFree && !member.endFree));
}

// True if the member has no load of the same kind as `spare`, the load that a law adds. Only a load of a new kind
// leaves the existing load combinations as they are, since loads of one kind act together.
bool LacksSpareType(RandomMember& member) {
  const auto kind = [&](const Load& load) {
    const bool storage = load.type == (IsUSA() ? StorageLiveUS : StorageLiveCanada);
    return storage || (load.type == Impact && member.settings.gravity.IsLRFD()) ? Live : load.type;
  };
  if (member.movingLoad > 0 && kind(member.spare) == Live) return false;
  // In an earthquake, Canada counts storage with its full factor unless there is snow too.
  const auto has = [&](WMemberLoadType type) { return std::ranges::count(member.loads, type, &Load::type) > 0; };
  if (IsCanada() && member.spare.type == Snow && has(Seismic) && has(StorageLiveCanada)) return false;
  return std::ranges::count(member.loads, kind(member.spare), kind) == 0 && HoldDetails(member);
}

// --- Other descriptions of the same member

Ratios Mirrored(RandomMember member) {
  const float length = member.GetLength();
  std::ranges::reverse(member.spans);
  std::ranges::reverse(member.supports);
  std::swap(member.startFree, member.endFree);
  member.slope = -member.slope;
  for (Load& load : member.loads) {
    std::tie(load.start, load.end) = std::pair(length - load.end, length - load.start);
    std::swap(load.first, load.last);
    if (load.distribution == WDistribution::Moment) load.first = load.last = -load.first;
  }
  for (Load& hole : member.holes) hole.start = hole.end = length - hole.start;
  return Design(member);
}

Ratios InOtherUnits(RandomMember member) {
  WMember built = member.Build();
  const SetRevert<UNIT_SYSTEM> units(DisplayUnitSystem, IsMetric() ? Imperial : Metric);
  if (built.IsSlab()) built.PrepareLoads({.stripChanged = true});
  return Design(built, member.settings);
}

bool HasDesignSpans(RandomMember& member) {
  return !member.IsUpright() && member.spanType == SpanType::Design && HoldDetails(member);
}

Ratios WithSpans(SpanType type, RandomMember member) {
  const float half = member.supports[0].bearing / 2, move = type == SpanType::Full ? half : -half;
  for (size_t i = 0; i < member.spans.size(); ++i) {
    const bool first = i == 0, last = i + 1 == member.spans.size();
    if (first ? !member.startFree : type == SpanType::Clear) member.spans[i] += move;
    if (last ? !member.endFree : type == SpanType::Clear) member.spans[i] += move;
  }
  member.spanType = type;
  for (auto* list : {&member.loads, &member.holes})
    for (Load& load : *list)
      if (!member.startFree) load.start += move, load.end += move;
  return Design(member);
}

Ratios WithLoadsInReverse(RandomMember member) {
  std::ranges::reverse(member.loads);
  return Design(member);
}

Ratios WithLoadsInHalves(RandomMember member) {
  for (Load& load : member.loads) load.first /= 2, load.last /= 2;
  for (const Load& load : std::vector(member.loads)) member.loads.push_back(load);
  return Design(member);
}

Ratios WithLoadsCutInTwo(RandomMember member) {
  for (size_t i = 0, count = member.loads.size(); i < count; ++i) {
    Load& left = member.loads[i];
    if (left.distribution != WDistribution::Line || left.fullLength) continue;
    Load right = left;
    left.end = right.start = std::lerp(left.start, left.end, 0.4f);
    left.last = right.first = std::lerp(left.first, left.last, 0.4f);
    member.loads.push_back(right);
  }
  return Design(member);
}

Ratios WithAreaLoads(RandomMember member) {
  for (Load& load : member.loads)
    if (load.distribution == WDistribution::Line && load.first == load.last) load.distribution = WDistribution::Area;
  return Design(member);
}

// Returns the ratios after points of interest were added along the member. The checks are made there, too, but may not
// find a higher ratio: the usual places have to include the worst one. KD may differ slightly.
Ratios WithPointsOfInterest(RandomMember member) {
  for (float part = 0.013f; part < 1; part += 0.017f) {
    const float place = part * member.GetLength();
    member.loads.push_back({PointOfInterest, WDistribution::PointOfInterest, false, false, false, place, place});
  }
  return Design(member);
}

// False if the own weight isn't included. Switches off the use of the points of zero moment, which may move
// under a load but not under the own weight.
bool CountsOwnWeight(RandomMember& member) {
  member.settings.gravity.LuZeroMoment = false;
  return !member.settings.analysis.ManualSelfWeight && HoldDetails(member);
}

Ratios WithOwnWeightAsLoad(RandomMember member) {
  WMember built = member.Build();
  MErrorArray log;
  DesignMember(built, member.settings, log);
  const bool upright = member.IsUpright();
  const float weight = built.results.analysisSelfWeight * (upright ? member.GetLength() : 1);
  member.loads.push_back(
      {Dead, upright ? WDistribution::Point : WDistribution::Line, upright, !upright, false, 0, 0, weight, weight});
  member.settings.analysis.ManualSelfWeight = true;
  return Design(member);
}

// True if the member is as strong after its width and depth were swapped. Solid wood has the same strength on all
// sides, but US lumber of a typed size has to be thin.
bool HasEqualSides(RandomMember& member) {
  for (RandomMember::Support& support : member.supports) support.notch = {};
  member.fireSides = 0;
  member.sharesLoad = false;
  const bool solid = member.Is(MaterialType::Sawn) || (IsCanada() && member.Is(MaterialType::MSR));
  return solid && member.section.plies == 1 && (IsCanada() || member.section.section->b > 4);
}

Ratios WithSidesSwapped(const RandomMember& member) {
  WMember built = member.Build();
  const float b = member.section.section->d, d = member.section.section->b;
  built.SetWidth(b, SizeForm::Actual);
  built.SetDepth(d, SizeForm::Actual);
  built.data.width = {b, b};
  built.data.depth = {d, d};
  return Design(built, member.settings);
}

bool CanLieOnItsSide(RandomMember& member) {
  if (!HasEqualSides(member) || member.usage != Usage::Beam) return false;
  member.turn = 90;
  return HoldDetails(member);
}

Ratios StandingAgain(RandomMember member) {
  member.turn = 0;
  return WithSidesSwapped(member);
}

bool CanTurnItsFace(RandomMember& member) {
  return HasEqualSides(member) && member.usage == Usage::Column;
}

Ratios LoadedOnTheOtherFace(RandomMember member) {
  std::ranges::reverse(member.bracing);
  member.face = member.face == LoadedFace::Width ? LoadedFace::Depth : LoadedFace::Width;
  return WithSidesSwapped(member);
}

Ratios Reopened(RandomMember member) {
  WMemberArray saved, opened;
  saved.Add(std::make_unique<WMember>(member.Build()));
  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  SerializeMembers(out, saved);
  CArchive in{std::span<const uint8_t>(bytes)};
  SerializeMembers(in, opened);
  return Design(*opened[0], member.settings);
}

Ratios DesignedAgain(RandomMember member) {
  WMember built = member.Build();
  MErrorArray log;
  DesignMember(built, member.settings, log);
  return Design(built, member.settings);
}

// --- Harder conditions

Ratios WithTransientLoad(RandomMember member) {
  member.loads.push_back(member.spare);
  return Design(member);
}

bool CanTakeMovingLoad(RandomMember& member) {
  member.movingLoad = 0;
  return member.usage == Usage::FloorJoist && HoldDetails(member);
}

Ratios WithMovingLoad(RandomMember member) {
  member.movingLoad = ToInternalForce(200, Imperial, Scale::Pound);
  member.settings.analysis.DesignForConcentratedLoad = true;
  return Design(member);
}

// True if some loads of this type act downwards and others upwards. The design then also considers each of them alone.
bool Oppose(const RandomMember& member, WMemberLoadType type) {
  const auto presses = [](const Load& load) { return load.distribution != WDistribution::Moment && load.first > 0; };
  const auto lifts = [](const Load& load) { return load.distribution != WDistribution::Moment && load.first < 0; };
  std::vector<Load> loads;
  std::ranges::copy_if(member.loads, std::back_inserter(loads), [&](const Load& load) { return load.type == type; });
  return !loads.empty() && !std::ranges::all_of(loads, presses) && !std::ranges::all_of(loads, lifts);
}

// False if a load relieves another one of its type. The design considers such loads one by one, and so
// would the parts of a load that is cut in two.
bool CanBeCut(RandomMember& member) {
  return std::ranges::none_of(member.loads,
                              [&](const Load& load) { return load.type != Dead && Oppose(member, load.type); });
}

bool ClearPatterns(RandomMember& member) {
  for (Load& load : member.loads) load.patterned = false;
  return member.spans.size() > 1 && HoldDetails(member);
}

Ratios WithPatterns(RandomMember member) {
  for (Load& load : member.loads) load.patterned = load.type == Live || load.type == Snow;
  return Design(member);
}

Ratios Wet(RandomMember member) {
  member.wet = true;
  return Design(member);
}

// Returns false if the member can't have a notch at its end. Switches off the fire: notched
// members aren't checked for shear in a fire.
bool TakesEndNotch(RandomMember& member) {
  member.fireSides = 0;
  return member.CanBeNotched() && !member.endFree && member.turn == 0 && HoldDetails(member);
}

Ratios Notched(RandomMember member) {
  WNotch& notch = member.supports.back().notch;
  if (notch.kind == NotchKind::None) notch = {.kind = NotchKind::Bottom, .length = member.section.section->d / 2};
  notch.depth += member.section.section->d / 20;
  return Design(member);
}

Ratios Unbraced(RandomMember member) {
  member.bracing = {LateralSupport::AtSupports, LateralSupport::AtSupports};
  return Design(member);
}

Ratios UnbracedAtSupports(RandomMember member) {
  for (size_t i = 1; i < member.spans.size(); ++i) member.supports[i].braces = false;
  return Design(member);
}

bool Burns(RandomMember& member) {
  return member.fireSides > 0 && HoldDetails(member);
}

Ratios BurningLonger(RandomMember member) {
  member.fireMinutes += 15;
  return Design(member);
}

Ratios With(void (*change)(WMemberData&), const RandomMember& member) {
  WMember built = member.Build();
  change(built.data);
  return Design(built, member.settings);
}

Ratios Hot(RandomMember member) {
  return With([](WMemberData& data) { data.temperature = ServiceTemperature::UpTo150F; }, member);
}

Ratios Incised(RandomMember member) {
  return With([](WMemberData& data) { data.treatment = Treatment::Preservative, data.incised = true; }, member);
}

Ratios TreatedAgainstFire(RandomMember member) {
  return With([](WMemberData& data) { data.treatment = Treatment::FireRetardant, data.fireRetardantFactor = 0.8f; },
              member);
}

Ratios Alone(RandomMember member) {
  return With([](WMemberData& data) { data.loadSharing = LoadSharing::None; }, member);
}

enum class Outcome { Same, NoLower };

struct Law {
  const char* name;
  bool (*prepare)(RandomMember&);
  Ratios (*design)(RandomMember);
  Outcome outcome = Outcome::Same;
  float tolerance = 0.002f;  // greatest difference, divided by the ratio
};

const Law Laws[] = {
    {"mirrored", CanBeMirrored, Mirrored},
    {"other units", Any, InOtherUnits},
    {"clear spans", HasDesignSpans, [](RandomMember member) { return WithSpans(SpanType::Clear, member); }},
    {"full spans", HasDesignSpans, [](RandomMember member) { return WithSpans(SpanType::Full, member); }},
    {"loads in reverse", Any, WithLoadsInReverse},
    {"loads in halves", Any, WithLoadsInHalves},
    {"loads cut in two", CanBeCut, WithLoadsCutInTwo, Outcome::Same, 0.05f},
    {"area loads", Any, WithAreaLoads},
    {"points of interest", Any, WithPointsOfInterest, Outcome::Same, 0.05f},
    {"own weight as a load", CountsOwnWeight, WithOwnWeightAsLoad, Outcome::Same, 0.05f},
    {"on its side", CanLieOnItsSide, StandingAgain},
    {"other face", CanTurnItsFace, LoadedOnTheOtherFace},
    {"reopened", Any, Reopened},
    {"designed again", Any, DesignedAgain},
    {"transient load", LacksSpareType, WithTransientLoad, Outcome::NoLower},
    {"moving load", CanTakeMovingLoad, WithMovingLoad, Outcome::NoLower},
    {"patterns", ClearPatterns, WithPatterns, Outcome::NoLower},
    {"wet", HoldDetails, Wet, Outcome::NoLower},
    {"hot", HoldDetails, Hot, Outcome::NoLower},
    {"incised", HoldDetails, Incised, Outcome::NoLower},
    {"treated against fire", HoldDetails, TreatedAgainstFire, Outcome::NoLower},
    {"alone", HoldDetails, Alone, Outcome::NoLower},
    {"notched", TakesEndNotch, Notched, Outcome::NoLower},
    {"unbraced", HoldDetails, Unbraced, Outcome::NoLower},
    {"unbraced at supports", HoldDetails, UnbracedAtSupports, Outcome::NoLower},
    {"longer fire", Burns, BurningLonger, Outcome::NoLower},
};

// --- Laws that apply to few members only. `prepare` gives the member what the law is about, such as a hole.

bool IsLevelBeam(const RandomMember& member) {
  return !member.IsUpright() && member.slope == 0 && member.turn == 0;
}

// Puts a round hole into an I-joist. All loads then act downwards, and line loads only on the spans.
bool TakesRoundHole(RandomMember& member) {
  if (!member.Is(MaterialType::IJoist) || !IsLevelBeam(member)) return false;
  member.reinforced = false;
  member.settings.analysis.LineLoadsDesignSpanOnly = true;
  std::erase_if(member.loads, [](const Load& load) { return load.distribution == WDistribution::Moment; });
  for (Load& load : member.loads) {
    load.first = std::fabs(load.first), load.last = std::fabs(load.last);
    load.patterned = false;
  }
  if (!HoldDetails(member)) return false;
  const float size = 0.4f * member.section.section->d, before = member.startFree ? member.spans[0] : 0;
  const float place = before + 0.3f * member.spans[member.startFree];
  member.holes = {{WebHole, WDistribution::RoundOpening, false, false, false, place, place, size, size}};
  return true;
}

// Puts a hole near the middle of a single span, where a load on the whole span causes almost no shear.
bool TakesHoleInTheMiddle(RandomMember& member) {
  member.startFree = member.endFree = false;
  member.spans.resize(1), member.supports.resize(2);
  const float length = member.GetLength();
  std::erase_if(member.loads, [&](const Load& load) { return !load.fullLength && load.end > length; });
  if (!TakesRoundHole(member)) return false;
  member.holes[0].start = member.holes[0].end = 0.47f * member.spans[0];
  return true;
}

Ratios WithLoadsInSixParts(RandomMember member) {
  constexpr int count = 6;
  const std::vector<Load> whole = std::exchange(member.loads, {});
  for (const Load& load : whole) {
    const bool isLine = load.distribution == WDistribution::Line;
    const float start = load.fullLength ? 0 : load.start, end = load.fullLength ? member.GetLength() : load.end;
    for (int i = 0; i < (isLine ? count : 1); ++i) {
      Load& part = member.loads.emplace_back(load);
      if (!isLine) continue;
      const float from = static_cast<float>(i) / count, to = static_cast<float>(i + 1) / count;
      part.fullLength = false;
      part.start = std::lerp(start, end, from), part.end = std::lerp(start, end, to);
      part.first = std::lerp(load.first, load.last, from), part.last = std::lerp(load.first, load.last, to);
    }
  }
  return Design(member);
}

// Puts a post over a round hole, on one side of its centre.
bool TakesPostOverHole(RandomMember& member) {
  if (!TakesRoundHole(member)) return false;
  const Load& hole = member.holes[0];
  const float place = hole.start - 0.3f * hole.first, force = ToInternalForce(500, Imperial, Scale::Pound);
  member.loads.push_back({Live, WDistribution::Point, false, false, false, place, place, force, force});
  return true;
}

Ratios WithPostOnTheOtherSide(RandomMember member) {
  Load& post = member.loads.back();
  post.start = post.end = 2 * member.holes[0].start - post.start;
  return Design(member);
}

// Exposes three sides of the member to a fire. The fire is so long that the remaining section just needs
// lateral support. With a fourth exposed side it wouldn't need any. Lumber is left out, since its size
// factor rises in steps as its depth decreases.
bool CanBurnOnThreeSides(RandomMember& member) {
  const bool isGlulam = member.Is(MaterialType::Glulam);
  if (!IsLevelBeam(member) || member.section.plies > 1 || !(isGlulam || member.Is(MaterialType::SCL))) return false;
  const DBSection& section = *member.section.section;
  const float freeRatio = isGlulam ? 2.5f : 4, charred = 0.29f * (freeRatio * section.b - section.d);
  member.fireMinutes = (FromInternalLength(charred, Metric, Scale::Millimetre) - 7) / 0.7f;
  if (member.fireMinutes < 20 || section.b - 2 * charred < ToInternalLength(35, Metric, Scale::Millimetre))
    return false;
  member.fireSides = 3;
  member.bracing = {LateralSupport::AtSupports, LateralSupport::AtSupports};
  return HoldDetails(member);
}

Ratios BurningOnFourSides(RandomMember member) {
  member.fireSides = 4;
  return Design(member);
}

// Exposes a floor panel to a fire that leaves most panels with little of their first layer.
bool BurnsThroughLayer(RandomMember& member) {
  if (!member.Is(MaterialType::CLT) || member.usage != Usage::FloorPanel) return false;
  member.fireSides = 1;
  member.fireMinutes = 39;
  return HoldDetails(member);
}

// True for a level floor joist. Removes its notches, since a slope would change their length.
bool IsLevelFloorJoist(RandomMember& member) {
  for (RandomMember::Support& support : member.supports) support.notch = {};
  return member.usage == Usage::FloorJoist && IsLevelBeam(member) && HoldDetails(member);
}

Ratios SlightlySloped(RandomMember member) {
  member.slope = 1;
  return Design(member);
}

bool IsSquareTube(RandomMember& member) {
  const DBSection& section = *member.section.section;
  return member.usage == Usage::Column && member.Is(MaterialType::Steel) && section.b == section.d;
}

Ratios TubeLoadedOnTheOtherFace(RandomMember member) {
  std::ranges::reverse(member.bracing);
  member.face = member.face == LoadedFace::Width ? LoadedFace::Depth : LoadedFace::Width;
  return Design(member);
}

// Puts a wall over an inner support. The wall is thinner than the bearing there.
bool TakesWallOverSupport(RandomMember& member) {
  const size_t support = member.startFree ? 2 : 1;
  // A post on a panel is as wide as the panel, so it acts like a wall.
  const bool isPanel = member.usage == Usage::FloorPanel || member.usage == Usage::RoofPanel;
  if (isPanel || !IsLevelBeam(member) || support + member.endFree >= member.spans.size()) return false;
  member.spanType = SpanType::Design;
  member.supports[support].type = SupportType::OtherNonWood;
  if (!HoldDetails(member)) return false;
  const float place = std::accumulate(member.spans.begin(), member.spans.begin() + support, 0.0f);
  const float half = ToInternalLength(2, Imperial, Scale::Inch);
  const float load = ToInternalForce(2000, Imperial, Scale::Pound) / (2 * half);
  member.loads.push_back({Live, WDistribution::Line, false, false, false, place - half, place + half, load, load});
  return true;
}

Ratios WithPostInPlaceOfWall(RandomMember member) {
  Load& wall = member.loads.back();
  wall.first = wall.last = wall.first * (wall.end - wall.start);
  wall.start = wall.end = (wall.start + wall.end) / 2;
  wall.distribution = WDistribution::Point;
  return Design(member);
}

const Law RareLaws[] = {
    {"loads in six parts beside a hole", TakesHoleInTheMiddle, WithLoadsInSixParts, Outcome::Same, 0.05f},
    {"post over a round hole", TakesPostOverHole, WithPostOnTheOtherSide, Outcome::Same, 0.05f},
    {"fire on four sides", CanBurnOnThreeSides, BurningOnFourSides, Outcome::NoLower},
    {"longer fire below CLT", BurnsThroughLayer, BurningLonger, Outcome::NoLower},
    {"slight slope", IsLevelFloorJoist, SlightlySloped, Outcome::Same, 0.02f},
    {"other face of a square tube", IsSquareTube, TubeLoadedOnTheOtherFace},
    {"wall over a support", TakesWallOverSupport, WithPostInPlaceOfWall},
};

// Returns the checks that break the law, as a text. Returns nothing if the law doesn't apply.
std::optional<std::string> FindBreaches(const Law& law, RandomMember member) {
  if (!law.prepare(member)) return {};
  Ratios before = Design(member), after = law.design(member);
  const bool harder = law.outcome == Outcome::NoLower;
  if (before.empty() || (harder && after.empty())) return {};
  if (after.empty()) return "no design";
  std::string breaches;
  for (const auto& [check, ratio] : before) {
    const float slack = 0.005f + law.tolerance * ratio, growth = after[check] - ratio;
    if (growth >= -slack && (harder || growth <= slack)) continue;
    const auto justPasses = [&](const auto& known) { return std::fabs(known.second - 1) <= slack; };
    if (check == "failure" && std::ranges::any_of(before, justPasses)) continue;
    if (harder && after["failure"] > 0 && after[check] == 0) continue;        // nothing is left of the section to check
    if (after["failure"] > 0 && std::min(ratio, after[check]) > 3) continue;  // the rules don't cover ratios above 3
    breaches += Format("%s %.4f -> %.4f; ", check, ratio, after[check]);
  }
  return breaches;
}

// Returns the simplest member that still breaks the law.
RandomMember Simplify(const Law& law, RandomMember member) {
  const auto attempt = [&](auto change) {
    RandomMember simpler = member;
    change(simpler);
    if (FindBreaches(law, simpler).value_or("") != "") member = simpler;
  };
  for (size_t i = member.loads.size(); i-- > 0;) {
    attempt([&](RandomMember& m) { m.loads[i].patterned = false; });
    attempt([&](RandomMember& m) { m.loads.erase(m.loads.begin() + i); });
  }
  for (size_t i = 0; i < member.supports.size(); ++i) {
    attempt([&](RandomMember& m) { m.supports[i].notch = {}; });
    attempt([&](RandomMember& m) { m.supports[i].braces = true, m.supports[i].type = SupportType::OtherNonWood; });
  }
  attempt([](RandomMember& m) { m.holes.clear(); });
  attempt([](RandomMember& m) { m.movingLoad = 0; });
  attempt([](RandomMember& m) { m.reinforced = m.sharesLoad = false; });
  attempt([](RandomMember& m) { m.slope = 0; });
  attempt([](RandomMember& m) { m.turn = 0; });
  attempt([](RandomMember& m) { m.fireSides = 0; });
  attempt([](RandomMember& m) { m.bracing = {}; });
  attempt([](RandomMember& m) { m.spanType = SpanType::Design; });
  attempt([](RandomMember& m) { m.settings = {}; });
  return member;
}

void Report(const Law& law, unsigned seed, const RandomMember& member) {
  RandomMember simple = Simplify(law, member);
  const std::string left = *FindBreaches(law, simple);
  law.prepare(simple);
  if (law.design == WithTransientLoad) simple.loads.push_back(simple.spare);
  ADD_FAILURE() << law.name << ", seed " << seed << ": " << left << "\n" << simple.Describe();
}

class MemberLaws : public testing::TestWithParam<REGION> {
 protected:
  const Country country_{GetParam()};
  const unsigned first_ = GetSetting("SUITE_SEED", 0), rounds_ = GetSetting("SUITE_ROUNDS", ListKinds().size());
};

TEST_P(MemberLaws, HoldForEveryRatio) {
  const size_t step = getenv("SUITE_ROUNDS") ? 1 : 5;  // in a short run, each member tests only some of the laws
  unsigned tried = 0;
  for (unsigned seed = first_; seed < first_ + rounds_; ++seed) {
    const RandomMember member = Draw(seed);
    for (size_t i = seed % step; i < std::size(Laws); i += step) {
      const Law& law = Laws[i];
      const std::optional<std::string> breaches = FindBreaches(law, member);
      tried += breaches.has_value();
      if (!breaches.value_or("").empty()) Report(law, seed, member);
    }
  }
  RecordProperty("tried", static_cast<int>(tried));
  EXPECT_GE(tried, rounds_ * std::size(Laws) / step / 2);
}

TEST_P(MemberLaws, HoldForRareMembers) {
  constexpr unsigned enough = 12;
  const unsigned kinds = ListKinds().size(), last = first_ + (getenv("SUITE_ROUNDS") ? rounds_ : 20 * kinds);
  for (const Law& law : RareLaws) {
    unsigned tried = 0;
    for (unsigned seed = first_; seed < last && (getenv("SUITE_ROUNDS") || tried < enough); ++seed) {
      RandomMember raw = RandomMember::Draw(seed);
      if (!law.prepare(raw)) continue;
      const RandomMember member = Draw(seed);
      const std::optional<std::string> breaches = FindBreaches(law, member);
      tried += breaches.has_value();
      if (!breaches.value_or("").empty()) Report(law, seed, member);
    }
    EXPECT_TRUE(tried > 0 || (IsUSA() && law.prepare == IsSquareTube)) << law.name;
  }
}

// Returns the bearings of the member, or nothing if an I-joist is too weak even on the greatest bearing length.
std::vector<BearingResults::Support> FindBearings(const RandomMember& member) {
  WMember built = member.Build();
  MErrorArray log;
  if (DesignMember(built, member.settings, log) != DesignOutcome::Designed) return {};
  const MemberDesignData& results = *built.GetDesignResults(WDesignResults::Governing);
  const auto isTooWeak = [](const IJoistResults::Support& joist) { return joist.atGreatestLength; };
  if (std::ranges::any_of(results.iJoist.supports, isTooWeak)) return {};
  return results.bearing.supports;
}

// Checks that bearings pass with the lengths that the design has found, rounded as they are displayed. One member first
// gets new lengths for the entered bearings that were too short, and later gets lengths for the bearings that were left
// to the design. Another member gets all lengths at once.
TEST_P(MemberLaws, BearingsPassWithTheirRequiredLengths) {
  unsigned tried = 0;
  for (unsigned seed = first_; seed < first_ + rounds_; ++seed) {
    RandomMember member = Draw(seed);
    if (member.IsUpright()) continue;
    const auto type = [&](RandomMember& typed, const std::vector<BearingResults::Support>& known, bool isOpenToo) {
      for (size_t i = 0; i < known.size(); ++i) {
        float& length = typed.supports[i].bearing;
        if (known[i].requiredLength > length && (isOpenToo || length > 0))
          length = RoundUpToBuild(known[i].requiredLength);
      }
      std::vector<BearingResults::Support> found = FindBearings(typed);
      tried += !found.empty();
      for (size_t i = 0; i < found.size(); ++i)
        for (const float ratio : {found[i].ratio, found[i].supportRatio, found[i].nearSupport.ratio})
          EXPECT_LE(ratio, 1.0001f) << "seed " << seed << ", support " << i << ": " << known[i].requiredLength
                                    << ", then " << found[i].requiredLength << (isOpenToo ? ", all typed\n" : "\n")
                                    << typed.Describe();
      return found;
    };
    float longest = 0;
    for (const BearingResults::Support& at : FindBearings(member)) longest = std::max(longest, at.requiredLength);
    // Scales the loads so that the longest bearing is between 2 and 8 in. Beyond 6 in,
    // the wood next to a bearing no longer helps.
    const float wanted = ToInternalLength(2 + 0.2f * static_cast<float>(seed % 30), Imperial, Scale::Inch);
    if (longest > 0) member.ScaleLoads(wanted / longest);
    const std::vector<BearingResults::Support> known = FindBearings(member);
    RandomMember inSteps = member;
    type(inSteps, type(inSteps, known, false), true);
    type(member, known, true);
  }
  EXPECT_GE(tried, rounds_ / 4);
}

// Checks that a floor passes if it has the span that its vibration allows, rounded down to the precision of reports.
TEST_P(MemberLaws, FloorsPassWithTheSpanThatVibrationAllows) {
  const float step =
      IsCanada() ? ToInternalLength(0.001f, Metric, Scale::Metre) : ToInternalLength(0.001f, Imperial, Scale::Foot);
  unsigned tried = 0;
  for (unsigned seed = first_; seed < first_ + rounds_; ++seed) {
    RandomMember member = RandomMember::Draw(seed);
    if (member.usage != Usage::FloorJoist && member.usage != Usage::FloorPanel) continue;
    member.slope = 0;
    member.spans.resize(1), member.supports.resize(2);
    member.startFree = member.endFree = false;
    member.spanType = SpanType::Design;
    member.holes.clear();
    for (const bool isAllowed : {false, true}) {
      WMember built = member.Build();
      MErrorArray log;
      if (DesignMember(built, member.settings, log) != DesignOutcome::Designed) break;
      const VibrationResults& vibration = built.GetDesignResults(WDesignResults::Governing)->vibration;
      if (!(vibration.limit > 0)) break;
      tried += isAllowed;
      if (isAllowed) EXPECT_TRUE(vibration.passed) << vibration.ratio << ", seed " << seed << "\n" << member.Describe();
      member.spans[0] = std::floor(vibration.limit / step) * step;
    }
  }
  EXPECT_GT(tried, 0);
}

// Checks that the reactions add up to the entered loads. The members are level and have
// design spans, so that no load is converted.
TEST_P(MemberLaws, ReactionsSumToTheLoads) {
  for (unsigned seed = first_; seed < first_ + rounds_; ++seed) {
    RandomMember member = RandomMember::Draw(seed);
    member.slope = 0;
    member.spanType = SpanType::Design;
    member.settings.analysis.LineLoadsDesignSpanOnly = true;
    const float length = member.GetLength();
    std::erase_if(member.loads, [&](const Load& load) { return !load.fullLength && load.end > length; });
    const bool panel = member.usage == Usage::FloorPanel || member.usage == Usage::RoofPanel;
    const float stripsUnderPoint = panel ? GetUnitWidth() / GetWidthUnderPointLoads() : 1;
    std::array<float, LoadTypeCount> across{}, along{}, lifting{};
    for (Load& load : member.loads) {
      load.patterned = false;
      const float extent = load.fullLength ? length : load.end - load.start;
      const float force = load.distribution == WDistribution::Point  ? load.first * stripsUnderPoint
                          : load.distribution == WDistribution::Line ? extent * (load.first + load.last) / 2
                                                                     : 0;
      (!load.axial ? across : force < 0 ? lifting : along)[static_cast<size_t>(load.type)] += force;
    }
    WMember built = member.Build();
    MErrorArray log;
    if (DesignMember(built, member.settings, log) != DesignOutcome::Designed) continue;
    const WAnalysis& analysis = *built.GetCurrentAnalysis();
    const float slack = ToInternalForce(1, Imperial, Scale::Pound);
    for (int type = 0; type < LoadTypeCount; ++type) {
      float sum = 0;
      for (const SupportReactions& at : analysis.supports)
        sum += at.byLoadType[type].maximum + at.byLoadType[type].second;
      EXPECT_NEAR(sum, across[type], slack) << "seed " << seed << ", type " << type << "\n" << member.Describe();
      const float force = analysis.axial.byLoadType[type];  // of loads in opposite directions, one may act alone
      const float larger = -lifting[type] > along[type] ? lifting[type] : along[type];
      EXPECT_TRUE(std::fabs(force - along[type] - lifting[type]) < slack || std::fabs(force - larger) < slack)
          << force << ", seed " << seed << ", type " << type;
    }
  }
}
INSTANTIATE_TEST_SUITE_P(, MemberLaws, testing::Values(REGION::USA, REGION::Canada));

}  // namespace
