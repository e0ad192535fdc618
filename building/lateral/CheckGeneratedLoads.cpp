// Finds what is wrong with the generated loads of a design: missing ones, and those that no longer fit the building.
#include <algorithm>
#include <array>
#include <optional>

#include "building/blocks/BlockPieces.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/FollowSite.h"
#include "building/site/SiteRules.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingPeriods.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

// US: true if the openings now lead to another enclosure class than when wind was
// generated, unless the user chose the class.
bool HasEnclosureChanged(const WStructure& structure) {
  const int then = structure.generation.enclosure;
  return IsUSA() && then >= 0 && !IsEnclosureKept(structure) && ClassifyEnclosure(structure).value_or(then) != then;
}

// True if generated wind acts on the windward or on the leeward face only. Wind acts on both at once,
// but the user can generate them separately.
bool HasWindOnOneFace(const WStructure& structure, int level) {
  // Whether wind was found, by direction, by the side from which it blows, and on the windward or leeward face.
  std::array<std::array<std::array<bool, 2>, 2>, Directions> faces{};
  for (const WLoad* load : structure.loads) {
    const bool leeward = load->GetWindSide() == WWindSide::Side1;
    if (load->GetLoadType() != WLoadType::WindShear || load->GetOrigin() != WLoadOrigin::Generated ||
        load->GetLevel() != level || load->GetFace() == WFaceIndex::None ||
        (!leeward && load->GetWindSide() != WWindSide::Side0))
      continue;
    const bool isFar = load->GetFace() == WFaceIndex::North || load->GetFace() == WFaceIndex::East;
    faces[static_cast<size_t>(GetDirection(load->GetFace()))][isFar != leeward][leeward] = true;
  }
  return std::ranges::any_of(
      faces, [](const auto& sides) { return sides[0][0] != sides[0][1] || sides[1][0] != sides[1][1]; });
}

// Finds levels that lack loads, or have them from one side or in one direction only,
// as the user can generate these separately.
void FindLevelsWithoutLoads(const WStructure& structure, RunFindings& findings) {
  using Sides = std::array<bool, 2>;
  const auto getDirection = [](const WLoad& load) {
    const int alongLine = GetDirection(load.GetLineOrientation());
    return load.GetForceKind() == WForceKind::Intensity ? 1 - alongLine : alongLine;
  };
  const auto mark = [](const WLoad& load, Sides& sides) {
    const WWindSide side = load.GetWindSide();
    if (side != WWindSide::Side0 && side != WWindSide::Side1) return sides.fill(true);
    // Wind from the south pushes the southern wall and sucks at the northern one: both act north.
    const bool turned = load.GetForceKind() == WForceKind::Intensity &&
                        (load.GetFace() == WFaceIndex::North || load.GetFace() == WFaceIndex::East);
    sides[(side == WWindSide::Side1) != turned ? 1 : 0] = true;
  };
  // True if the user has entered, changed or deleted wind loads. Then missing wind on the windward or leeward face
  // isn't reported: the user may have entered it in another way, and LoadsDeleted reports deleted loads.
  const bool isOwnWind =
      structure.generation.thinned[static_cast<size_t>(WLoadType::WindShear)] ||
      std::ranges::any_of(structure.loads, [](const WLoad* load) {
        return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() != WLoadOrigin::Generated;
      });
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::Seismic}) {
    std::vector<std::array<Sides, Directions>> loaded(static_cast<size_t>(structure.GetLevelCount()) + 1),
        made = loaded;
    for (const WLoad* load : structure.loads) {
      if (load->GetLoadType() != kind) continue;
      const auto level = static_cast<size_t>(load->GetLevel()), direction = static_cast<size_t>(getDirection(*load));
      if (level >= loaded.size()) continue;
      mark(*load, loaded[level][direction]);
      if (load->GetOrigin() == WLoadOrigin::Generated) mark(*load, made[level][direction]);
    }
    const auto lack = [&](size_t level, FindingCode code,
                          RunFinding::Severity severity = RunFinding::Severity::Failure) {
      findings.push_back(
          {.code = code, .severity = severity, .level = static_cast<int>(level), .subject = GetLoadKindName(kind)});
    };
    constexpr Sides none{}, both{true, true};
    const auto isOneSided = [&](const Sides& sides) { return sides != none && sides != both; };
    if (!HasGenerated(structure, kind)) {
      // Entered loads may be meant for some lines only, so most missing loads aren't reported. There are two
      // exceptions. If wind acts from one side only, the other ends of the walls are never lifted. If a level has no
      // loads below a loaded level, its own force is missing, though it has to resist more than the forces from above.
      bool isLoadedAbove = false;
      for (size_t level = loaded.size() - 1; level > 0; --level) {
        const bool isBare = loaded[level] == std::array{none, none};
        if (kind == WLoadType::WindShear && std::ranges::any_of(loaded[level], isOneSided))
          lack(level, FindingCode::MissingFromASide);
        if (isBare && isLoadedAbove) lack(level, FindingCode::MissingOnLevel, RunFinding::Severity::Warning);
        isLoadedAbove |= !isBare;
      }
      continue;
    }
    for (size_t level = 1; level < loaded.size(); ++level) {
      const auto& [northSouth, eastWest] = loaded[level];
      if (northSouth == none && eastWest == none)
        lack(level, FindingCode::MissingOnLevel);
      else if (northSouth == none || eastWest == none)
        lack(level, eastWest == none ? FindingCode::MissingEastWest : FindingCode::MissingNorthSouth);
      else if (isOneSided(northSouth) || isOneSided(eastWest))
        lack(level, FindingCode::MissingFromASide);
      else if (made[level] != std::array{both, both})  // some loads were entered: warns that they may be too small
        lack(level, kind == WLoadType::Seismic ? FindingCode::OnlyEnteredEarthquakes : FindingCode::OnlyEnteredWind,
             RunFinding::Severity::Warning);
      else if (kind == WLoadType::WindShear && !isOwnWind && HasWindOnOneFace(structure, static_cast<int>(level)))
        lack(level, FindingCode::WindOnOneFace);
    }
  }
}

// Returns the greatest distance from any place on the wall to its nearest block.
float GetReachBeyondBlocks(const WShearWall& wall, const WBlockArray& blocks) {
  const WPoint from = wall.GetLowEnd(), to = wall.GetHighEnd();
  constexpr int places = 100;
  float most = 0;
  for (int i = 0; i < places; ++i) {
    const WPoint at = from + (to - from) * ((static_cast<float>(i) + 0.5f) / places);
    std::optional<float> nearest;
    for (const WBlock* block : blocks) {
      if (block->GetTopStoreyIndex() < wall.level) continue;
      const WPoint beyond = (block->GetLow() - at).Max(at - block->GetHigh());
      const float distance = std::max(beyond.x, beyond.y);
      nearest = std::min(nearest.value_or(distance), distance);
    }
    most = std::max(most, nearest.value_or(0));
  }
  return most;
}

// ASCE 7 11.4.3 and 11.4.4: without measurements Fa is greater for rock, and for soil of unknown class. Returns the
// class for which the site's Fa is too low, or nothing.
std::optional<SiteClass> FindClassToMeasure(const WStructure& structure, const LayoutDesignSettings& settings) {
  constexpr float leastOfAssumed = 1.2f, ofAssumedRock = 1;
  const WSeismicData& site = structure.site.seismic;
  if (!IsUSA() || settings.designCode == LateralCode::UBC || !HasGenerated(structure, WLoadType::Seismic)) return {};
  const auto isLower = [&](float least) { return !site.enteredFa && site.Fa < least - DefaultTolerance; };
  if (site.siteClass == SiteClass::D && !site.classDOption && isLower(leastOfAssumed)) return SiteClass::D;
  if (site.siteClass == SiteClass::B && !site.classBOption && isLower(ofAssumedRock)) return SiteClass::B;
  return {};
}

// ASCE 7 11.4.8: finds entered site factors that only a ground motion analysis of the site would justify.
std::vector<FindingCode> FindValuesOfStudies(const WStructure& structure, const LayoutDesignSettings& settings) {
  if (!IsUSA() || settings.designCode == LateralCode::UBC || !HasGenerated(structure, WLoadType::Seismic)) return {};
  constexpr float rounding = 0.005f, strongS1 = 0.2f;
  const WSeismicData& site = structure.site.seismic;
  WSeismicData byCode = site;
  byCode.enteredFa = byCode.enteredFv = false;
  FollowSiteClass(byCode);
  std::vector<FindingCode> found;
  if ((site.enteredFa && site.Fa < byCode.Fa - rounding) || (site.enteredFv && site.Fv < byCode.Fv - rounding))
    found.push_back(FindingCode::SiteFactorsTooLow);
  // At long periods, beyond the plateau of the spectrum, soft soil increases the forces by up to half.
  const WSeismicSite values(structure.site, settings);
  const float Ts = values.GetSD1() / values.GetUnlimitedSDS();
  const auto isSlow = [&](int direction) {
    const float entered = site.periodByProgram ? 0 : site.period.at(static_cast<size_t>(direction));
    return ChoosePeriod(entered, GetApproximatePeriod(structure, direction, structure.site, settings),
                        GetPeriodUpperLimit(structure, direction, structure.site, settings)) > Ts;
  };
  if (site.siteClass == SiteClass::D && site.enteredFv && site.Fv < byCode.Fv + rounding &&
      site.acceleration[2] > strongS1 - DefaultTolerance && (isSlow(0) || isSlow(1)))
    found.push_back(FindingCode::SoftSoilNotIncreased);
  return found;
}

}  // namespace

void FindWallsBeyondBlocks(const WStructure& structure, RunFindings& findings) {
  const float most = ToInternalLength(1, Imperial, Scale::Foot);
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    if (!structure.walls.FindMatch([&](const WShearWall& wall) { return wall.level == level && !wall.IsInterior(); }))
      continue;
    WPoint low = GetCornerPoint(structure, level, false), high = GetCornerPoint(structure, level, true);
    for (const WBlock* block : structure.blocks) {
      if (block->GetTopStoreyIndex() < level) continue;
      low = low.Min(block->GetLow());
      high = high.Max(block->GetHigh());
    }
    const WPoint first = GetCornerPoint(structure, level, true), last = GetCornerPoint(structure, level, false);
    float beyond = std::max({low.x - first.x, low.y - first.y, last.x - high.x, last.y - high.y});
    // Walls may also stand in gaps between blocks, where a block was moved or deleted.
    for (const WShearWall* wall : structure.walls) {
      if (wall->level != level || wall->IsInterior()) continue;
      beyond = std::max(beyond, GetReachBeyondBlocks(*wall, structure.blocks));
      for (const BlockPiece& piece : GetBlockPieces(*wall, structure.blocks))
        if (!structure.blocks[piece.block]) beyond = std::max(beyond, piece.end - piece.start);
    }
    if (beyond > most)
      findings.push_back({.code = FindingCode::WallsBeyondBlocks,
                          .severity = RunFinding::Severity::Failure,
                          .level = level,
                          .values = {beyond}});
  }
}

RunFindings CheckGeneratedLoads(const WStructure& structure, const LayoutDesignSettings& settings) {
  RunFindings findings;
  const auto fail = [&](FindingCode code, const std::string& subject = {}) {
    findings.push_back({.code = code, .severity = RunFinding::Severity::Failure, .subject = subject});
  };
  const auto warn = [&](FindingCode code, const std::string& subject = {}) {
    findings.push_back({.code = code, .severity = RunFinding::Severity::Warning, .subject = subject});
  };
  for (size_t kind = 0; kind < structure.generation.missing.size(); ++kind)
    if (structure.generation.missing[kind])
      fail(FindingCode::KindMissing, GetLoadKindName(static_cast<WLoadType>(kind)));
  FindLevelsWithoutLoads(structure, findings);
  // Older programs stored another choice in the field of the NBC edition.
  const bool byOtherRule = structure.generation.nbcEdition == 0;
  if (AreLoadsOutdated(structure, settings))
    fail(FindingCode::LoadsOutdated, byOtherRule || !AreOfOtherCode(structure, settings)
                                         ? "choice in the design settings"
                                         : "edition of the codes");
  if (const std::string names = NameLoadsOfOlderRules(structure); !names.empty())
    fail(FindingCode::LoadsOfOlderRules, names);
  if (const std::string names = NameThinnedLoads(structure); !names.empty()) warn(FindingCode::LoadsDeleted, names);
  const auto isTooSmall = [](const WLoad* load) { return (load->GetFlagBits() & WindOfAllowableStress) != 0; };
  if (std::ranges::any_of(FindWindLoads(structure), isTooSmall))
    findings.push_back({.code = FindingCode::LoadsOutdated,
                        .severity = RunFinding::Severity::Failure,
                        .detail = FindingDetail::AllowableStressWind});
  if (HasEnteredAgainstWind(structure)) fail(FindingCode::LeewardWindNegative);
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::WindCladding, WLoadType::WindUplift})
    if (HasSiteChanged(structure, kind) && HasGenerated(structure, kind))
      fail(FindingCode::LoadsOutdated,
           (HasOnlyWindMethodChanged(structure) ? "wind method (" : "site (") + GetLoadKindName(kind) + ")");
  if (HasSiteChanged(structure, WLoadType::Seismic) && HasGenerated(structure, WLoadType::Seismic))
    fail(FindingCode::LoadsOutdated, HasRegularityChanged(structure)
                                         ? "choice of irregularities, which decides whether SDS is limited"
                                         : "site (" + GetLoadKindName(WLoadType::Seismic) + ")");
  for (const WLoadType kind : {WLoadType::WindCladding, WLoadType::WindUplift})
    if (HasEnclosureChanged(structure) && HasGenerated(structure, kind))
      fail(FindingCode::LoadsOutdated,
           "enclosure class, which follows from the openings (" + GetLoadKindName(kind) + ")");
  const auto isGenerated = [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Generated; };
  if (std::ranges::any_of(structure.loads, isGenerated)) {
    if (HasShapeChanged(structure)) fail(FindingCode::BuildingChanged);
    FindWallsBeyondBlocks(structure, findings);
  }
  const auto isLowRise = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetWindMethod() == WWindMethod::AsceLowRise;
  };
  if (NeedsWindTorsion(structure) && std::ranges::any_of(structure.loads, isLowRise))
    fail(FindingCode::WindTorsionMissing);
  if (!structure.loads.HasLoadType(WLoadType::WindShear) && !structure.loads.HasLoadType(WLoadType::Seismic))
    fail(FindingCode::NoLoads);
  if (structure.loads.HasLoadType(WLoadType::Seismic) && OffersFrequentRun(structure.site, settings)) {
    const bool frequent = structure.generation.earthquake == SeismicRun::Frequent;
    warn(FindingCode::OtherEarthquake,
         GetProbability(frequent ? SeismicRun::Design : SeismicRun::Frequent, structure.site.general.importance));
  }
  if (const std::optional<SiteClass> siteClass = FindClassToMeasure(structure, settings))
    findings.push_back({.code = FindingCode::SoilNotMeasured,
                        .severity = RunFinding::Severity::Warning,
                        .values = {structure.site.seismic.Fa},
                        .detail = *siteClass == SiteClass::B ? FindingDetail::Rock : FindingDetail::None});
  for (const FindingCode code : FindValuesOfStudies(structure, settings)) warn(code);
  return findings;
}
