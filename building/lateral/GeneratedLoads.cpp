#include "building/lateral/GeneratedLoads.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "building/blocks/BlockPieces.h"
#include "building/lateral/DesignSteps.h"
#include "building/site/FollowSite.h"
#include "building/site/SiteRules.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingPeriods.h"
#include "building/structure/BuildingQueries.h"
#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "common/units/Units.h"

std::string GetLoadKindName(WLoadType kind) {
  switch (kind) {
    case WLoadType::Dead: return "dead loads of walls";
    case WLoadType::WindCladding: return "wind on components and cladding";
    case WLoadType::WindShear: return "wind loads";
    case WLoadType::WindUplift: return "wind uplift";
    case WLoadType::Seismic: return "seismic loads";
    case WLoadType::BuildingMass: return "gravity loads";
    case WLoadType::Live: return "live loads";
    case WLoadType::None: break;
  }
  return "";
}

static bool IsGenerated(const WLoad* load) {
  return load->GetOrigin() == WLoadOrigin::Generated;
}

bool HasGenerated(const WStructure& structure, WLoadType kind) {
  return std::ranges::any_of(structure.loads,
                             [&](const WLoad* load) { return IsGenerated(load) && load->GetLoadType() == kind; });
}

bool AreOfOlderRules(WLoadType kind, int rules) {
  const bool isWind = kind == WLoadType::WindShear || kind == WLoadType::WindUplift || kind == WLoadType::WindCladding;
  return rules < (isWind ? LoadRules : 1);
}

static std::string NameKinds(const std::array<bool, 7>& marked, const std::function<bool(WLoadType)>& counts) {
  std::string names;
  for (const WLoadType kind :
       {WLoadType::WindShear, WLoadType::WindCladding, WLoadType::WindUplift, WLoadType::Seismic, WLoadType::Dead})
    if (marked[static_cast<size_t>(kind)] && counts(kind)) names += (names.empty() ? "" : ", ") + GetLoadKindName(kind);
  return names;
}

// Dead loads also where there are none: they are made with the others, and were chosen since.
std::string NameLoadsOfOlderRules(const WStructure& structure) {
  const bool generated = std::ranges::any_of(structure.loads, IsGenerated);
  return NameKinds(structure.generation.ofOlderRules, [&](WLoadType kind) {
    return HasGenerated(structure, kind) || (kind == WLoadType::Dead && generated);
  });
}

void NoteTouchedLoad(WStructure& structure, const WLoad& load) {
  if (load.GetOrigin() == WLoadOrigin::Generated)
    structure.generation.thinned[static_cast<size_t>(load.GetLoadType())] = true;
}

// Where a kind is gone as a whole other findings tell it, but for the weight that presses on the lower walls.
static std::string NameThinnedLoads(const WStructure& structure) {
  const bool entered = std::ranges::none_of(structure.loads, IsGenerated);
  return NameKinds(structure.generation.thinned, [&](WLoadType kind) {
    return HasGenerated(structure, kind) || (kind == WLoadType::Dead && !entered);
  });
}

std::vector<WLoad*> FindWindLoads(const WStructure& structure) {
  std::vector<WLoad*> wind;
  VisitLoadLists(structure, [&](const WLoadArray& loads) {
    const bool onParts = &loads != &structure.loads;  // where the other kind says what they are
    for (WLoad* load : loads)
      if ((onParts ? load->GetMemberLoadType() : MemberLoadTypeOf(load->GetLoadType())) == WMemberLoadType::Wind)
        wind.push_back(load);
  });
  return wind;
}

static bool IsNegative(const WLoad& load, WLoadType type) {
  return load.GetLoadType() == type && load.GetForceKind() != WForceKind::LineForce &&
         std::min(load.GetMagnitude(WLoadEnd::Start), load.GetMagnitude(WLoadEnd::End)) < 0;
}

bool IsNegativeUplift(const WLoad& load) {  // on walls of that program it lifts
  return GetProgramId() != ProgramId::ShearWalls && IsNegative(load, WLoadType::WindUplift);
}
bool IsNegativeEarthquake(const WLoad& load) {
  return IsNegative(load, WLoadType::Seismic);
}

bool ActsAgainstWind(const WLoad& load) {
  const WWindSide side = load.GetWindSide();
  return (side == WWindSide::Side0 || side == WWindSide::Both) && IsNegative(load, WLoadType::WindShear);
}

bool HasEnteredAgainstWind(const WStructure& structure) {
  return std::ranges::any_of(structure.loads, [](const WLoad* load) {
    return load->GetOrigin() != WLoadOrigin::Generated && ActsAgainstWind(*load);
  });
}

bool AreLoadsOutdated(const WStructure& structure, const LayoutDesignSettings& settings) {
  const auto differs = [](int generatedFor, int edition) { return generatedFor >= 0 && generatedFor != edition; };
  const LastGeneration& last = structure.generation;
  return differs(last.lateralCode, static_cast<int>(settings.designCode)) ||
         differs(last.designCode, settings.o86Edition) || differs(last.nbcEdition, settings.nbcEdition);
}

namespace {
class Hash {
 public:
  void Add(float value) {
    const auto number = static_cast<uint32_t>(std::lround(value * 16));
    for (int byte = 0; byte < 4; ++byte) hash_ = (hash_ ^ (number >> (8 * byte) & 255)) * 16777619;
  }
  int Get() const { return static_cast<int>(std::max(hash_, 1u)); }

 private:
  uint32_t hash_ = 2166136261;
};

using RoofMeasures = LastGeneration::RoofMeasures;

Hash HashBlocks(const WStructure& structure, const std::vector<RoofMeasures>& roofs) {
  Hash hash;
  for (const WStorey& storey : structure.storeys)
    for (float measure : {storey.elevation, storey.height}) hash.Add(measure);
  for (int i = 0; i < structure.blocks.GetSize(); ++i) {
    const WBlock* block = structure.blocks[i];
    const RoofMeasures& roof = roofs[static_cast<size_t>(i)];
    for (float place : {block->GetOrigin().x, block->GetOrigin().y, block->GetWidthX(), block->GetDepthY()})
      hash.Add(place);
    hash.Add(static_cast<float>(block->GetTopStoreyIndex()));
    for (float ridge : {static_cast<float>(block->ridge), roof[0], roof[1]}) hash.Add(ridge);
    for (size_t side = 0; side < std::size(block->panels); ++side) {
      const WRoofPanel& panel = block->panels[side];
      for (float measure : {static_cast<float>(panel.type), roof[2 + side], panel.overhang}) hash.Add(measure);
    }
  }
  return hash;
}

// Which way a wall runs; among several blocks also to which side of the building it looks, and at which of them it
// counts: neither follows from its place where they meet or lie upon one another.
int GetOuterKind(const WShearWall& wall, const WBlockArray& blocks) {
  constexpr int factor = 31, most = 65521;
  int kind = 2 * static_cast<int>(wall.GetOrientation());
  if (blocks.GetSize() < 2) return kind;
  const std::vector<BlockPiece> pieces = GetBlockPieces(wall, blocks);
  kind = (kind * factor + static_cast<int>(wall.faceIndex)) * factor + static_cast<int>(pieces.size());
  for (const BlockPiece& piece : pieces) kind = (kind * factor + piece.block) % most;
  return kind;
}

// Where the outer walls of a level end: not where one runs on in another of its kind.
std::map<std::array<float, 4>, int> FindOuterEnds(const WStructure& structure) {
  std::map<std::array<float, 4>, int> ends;
  for (const WShearWall* wall : structure.walls) {
    if (wall->IsInterior()) continue;
    const int kind = GetOuterKind(*wall, structure.blocks);
    const auto count = [&](const WPoint& end, int change) {
      const std::array place{static_cast<float>(wall->level), static_cast<float>(kind), std::round(end.x),
                             std::round(end.y)};
      if ((ends[place] += change) == 0) ends.erase(place);
    };
    count(wall->GetLowEnd(), 1);
    count(wall->GetHighEnd(), -1);
  }
  return ends;
}
}  // namespace

std::vector<RoofMeasures> GetRoofMeasures(const WStructure& structure) {
  std::vector<RoofMeasures> roofs;
  for (const WBlock* block : structure.blocks) {
    const auto& [north, east, south, west] = block->panels;
    roofs.push_back({block->ridgeOffset, block->rise, north.slope, east.slope, south.slope, west.slope});
  }
  return roofs;
}

static int HashShape(const WStructure& structure, const std::vector<RoofMeasures>& roofs) {
  Hash hash = HashBlocks(structure, roofs);
  for (const auto& [place, count] : FindOuterEnds(structure)) {
    for (float value : place) hash.Add(value);
    hash.Add(static_cast<float>(count));
  }
  return hash.Get();
}

int GetLoadShape(const WStructure& structure) {
  return HashShape(structure, GetRoofMeasures(structure));
}

// Typed again as the form shows them, which rounds them.
static bool AreRoofsAlike(const std::vector<RoofMeasures>& one, const std::vector<RoofMeasures>& other) {
  const float length = ToInternalLength(0.5f, Imperial, Scale::Inch);
  constexpr float degrees = 0.1f;
  return std::ranges::equal(one, other, [&](const RoofMeasures& a, const RoofMeasures& b) {
    for (size_t i = 0; i < a.size(); ++i)
      if (!(std::abs(a[i] - b[i]) <= (i < 2 ? length : degrees))) return false;
    return true;
  });
}

bool NeedsWindTorsion(const WStructure& structure) {
  constexpr int mostLevels = 2;
  return structure.GetLevelCount() > mostLevels;
}

bool NeedsPartialWind(const WStructure& structure, const LayoutDesignSettings& settings) {
  return settings.HasWindCases() && (NeedsWindTorsion(structure) || settings.IsNbcAtLeast(2020));
}

bool HasShapeChanged(const WStructure& structure) {
  const LastGeneration& last = structure.generation;
  const std::vector<RoofMeasures> now = GetRoofMeasures(structure);
  const auto isSame = [&](const std::vector<RoofMeasures>& roofs) {
    return last.shape == HashShape(structure, roofs) ||
           last.shape == HashBlocks(structure, roofs).Get();  // older files: the latter
  };
  return last.shape != 0 && !isSame(now) && !(AreRoofsAlike(last.roofs, now) && isSame(last.roofs));
}

// Entries that only the design reads, or the form, make no other loads.
static void TakeDesignPart(WWindData& wind, const WWindData& from) {
  wind.serviceSpeed = from.serviceSpeed;
  wind.eccentricity = from.eccentricity;
  wind.eccentricityRatio = from.eccentricityRatio;
}
static void TakeDesignPart(WSeismicData& seismic, const WSeismicData& from, const LastGeneration& last) {
  constexpr float cappedFrom = 1;  // SDS of regular buildings, ASCE 7 12.8.1.3
  const auto otherRun =
      last.earthquake == SeismicRun::Design ? &WSeismicData::frequentAcceleration : &WSeismicData::acceleration;
  seismic.*otherRun = from.*otherRun;
  if (last.unlimitedSDS <= cappedFrom) {
    seismic.redundancy = from.redundancy;
    seismic.irregularities = from.irregularities;
    seismic.torsionByProgram = from.torsionByProgram;
  }
  seismic.chosenRun = from.chosenRun;
  seismic.Cd = from.Cd;
}

static WWindData GetLoadingPart(WWindData wind) {
  TakeDesignPart(wind, {});
  return wind;
}
static WSeismicData GetLoadingPart(WSeismicData seismic, const LastGeneration& last, int direction) {
  const WSeismicData any;
  const StructuralSystem system = GetStructuralSystem(seismic);  // of which the period and higher modes are
  TakeDesignPart(seismic, any, last);
  if (seismic.periodByProgram) seismic.period = any.period;
  if (direction != BothDirections) {
    const auto other = static_cast<size_t>(1 - direction);
    for (auto* factors : {&seismic.R, &seismic.overstrength, &seismic.period, &seismic.redundancy})
      (*factors)[other] = 0;
    seismic.irregularities[other] = 0;
  }
  seismic.material = system.material;
  seismic.systemRow = system.row;
  seismic.structuralSystem.fill(system.kind);
  return seismic;
}

// The method that a site follows is that of the settings, also when a file is opened; its loads know theirs.
static bool AreOfOtherMethod(const WStructure& structure) {
  return std::any_of(structure.loads.begin(), structure.loads.end(), [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Generated && load->GetWindMethod() != WWindMethod::None &&
           load->GetWindMethod() != structure.site.wind.method;
  });
}

bool HasSiteChanged(const WStructure& structure, WLoadType kind, int direction) {
  const LastGeneration& last = structure.generation;
  const WBuildingSite &then = last.site, &now = structure.site;
  if (last.lateralCode < 0) return false;  // not known
  const bool otherUse = then.general.importance != now.general.importance;
  const bool byUse = IsUSA() && now.wind.method < WWindMethod::AsceGeneral;  // later in the speed of the wind
  if (kind != WLoadType::Seismic)
    return AreOfOtherMethod(structure) || GetLoadingPart(then.wind) != GetLoadingPart(now.wind) || (byUse && otherUse);
  return otherUse || GetLoadingPart(then.seismic, last, direction) != GetLoadingPart(now.seismic, last, direction);
}

WBuildingSite GetLoadedSite(const WStructure& structure) {
  const LastGeneration& last = structure.generation;
  const bool isOfOlderFile = last.lateralCode < 0 && last.designCode >= 0;
  const auto areOfFormerSite = [&](std::initializer_list<WLoadType> kinds) {
    return std::ranges::any_of(kinds, [&](WLoadType kind) { return HasGenerated(structure, kind); }) &&
           (isOfOlderFile || HasSiteChanged(structure, *kinds.begin()));
  };
  WBuildingSite site = structure.site;
  if (areOfFormerSite({WLoadType::WindShear, WLoadType::WindUplift, WLoadType::WindCladding})) {
    site.wind = last.site.wind;
    TakeDesignPart(site.wind, structure.site.wind);
  }
  if (areOfFormerSite({WLoadType::Seismic})) {
    site.seismic = last.site.seismic, site.general = last.site.general;
    TakeDesignPart(site.seismic, structure.site.seismic, last);
  }
  return site;
}

// US: what the wind does inside follows from the openings, but for a user who has chosen otherwise.
static bool HasEnclosureChanged(const WStructure& structure) {
  const int then = structure.generation.enclosure;
  return IsUSA() && then >= 0 && ClassifyEnclosure(structure).value_or(then) != then;
}

void RecordLoadCodes(LastGeneration& generation, const LayoutDesignSettings& settings) {
  generation.lateralCode = static_cast<int>(settings.designCode);
  generation.designCode = settings.o86Edition;
  generation.nbcEdition = settings.nbcEdition;
}

// Wind presses on one face and pulls at the one behind. Generation may have been asked for one of them alone.
static bool HasWindOnOneFace(const WStructure& structure, int level) {
  std::array<std::array<std::array<bool, 2>, 2>, Directions> faces{};  // where it comes from; windward, leeward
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

// Generation may have been asked for some levels only, for one direction, or for wind from one side.
static void FindLevelsWithoutLoads(const WStructure& structure, RunFindings& findings) {
  using Sides = std::array<bool, 2>;
  const auto getDirection = [](const WLoad& load) {
    const int alongLine = GetDirection(load.GetLineOrientation());
    return load.GetForceKind() == WForceKind::Intensity ? 1 - alongLine : alongLine;
  };
  const auto mark = [](const WLoad& load, Sides& sides) {
    const WWindSide side = load.GetWindSide();
    if (side != WWindSide::Side0 && side != WWindSide::Side1) return sides.fill(true);
    // The leeward wall of the north is drawn to where the windward one of the south is pushed.
    const bool turned = load.GetForceKind() == WForceKind::Intensity &&
                        (load.GetFace() == WFaceIndex::North || load.GetFace() == WFaceIndex::East);
    sides[(side == WWindSide::Side1) != turned ? 1 : 0] = true;
  };
  // Wind that the user has typed may stand for any; who has deleted some in the list is told so.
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
    const auto lack = [&](size_t level, const std::string& what) {
      findings.push_back({.code = FindingCode::KindMissing,
                          .severity = RunFinding::Severity::Failure,
                          .level = static_cast<int>(level),
                          .subject = GetLoadKindName(kind) + what});
    };
    constexpr Sides none{}, both{true, true};
    for (size_t level = 1; HasGenerated(structure, kind) && level < loaded.size(); ++level) {
      const auto& [northSouth, eastWest] = loaded[level];
      if (northSouth == none && eastWest == none)
        lack(level, " on a level");
      else if (northSouth == none || eastWest == none)
        lack(level, eastWest == none ? " E-W" : " N-S");
      else if (northSouth != both || eastWest != both)
        lack(level, " from a side");
      else if (made[level] != std::array{both, both})  // the others may be small ones beside those that are gone
        findings.push_back({.code = FindingCode::KindMissing,
                            .severity = RunFinding::Severity::Warning,
                            .level = static_cast<int>(level),
                            .subject = GetLoadKindName(kind) + " beside entered ones"});
      else if (kind == WLoadType::WindShear && !isOwnWind && HasWindOnOneFace(structure, static_cast<int>(level)))
        lack(level, " on one face");
    }
  }
}

// How far a wall reaches out of the block that is nearest at each place.
static float GetReachBeyondBlocks(const WShearWall& wall, const WBlockArray& blocks) {
  const WPoint from = wall.GetLowEnd(), to = wall.GetHighEnd();
  constexpr int places = 100;
  float most = 0;
  for (int i = 0; i < places; ++i) {
    const WPoint at = from + (to - from) * ((static_cast<float>(i) + 0.5f) / places);
    std::optional<float> nearest;
    for (const WBlock* block : blocks) {
      if (block->GetTopStoreyIndex() < wall.level) continue;
      const WPoint beyond = (block->GetVertex(3) - at).Max(at - block->GetVertex(1));
      const float distance = std::max(beyond.x, beyond.y);
      nearest = std::min(nearest.value_or(distance), distance);
    }
    most = std::max(most, nearest.value_or(0));
  }
  return most;
}

void FindWallsBeyondBlocks(const WStructure& structure, RunFindings& findings) {
  const float most = ToInternalLength(1, Imperial, Scale::Foot);
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    if (!structure.walls.FindMatch([&](const WShearWall& wall) { return wall.level == level && !wall.IsInterior(); }))
      continue;
    WPoint low = GetCornerPoint(structure, level, false), high = GetCornerPoint(structure, level, true);
    for (const WBlock* block : structure.blocks) {
      if (block->GetTopStoreyIndex() < level) continue;
      low = low.Min(block->GetVertex(3));
      high = high.Max(block->GetVertex(1));
    }
    const WPoint first = GetCornerPoint(structure, level, true), last = GetCornerPoint(structure, level, false);
    float beyond = std::max({low.x - first.x, low.y - first.y, last.x - high.x, last.y - high.y});
    // Between other blocks, where one was moved or deleted.
    for (const WShearWall* wall : structure.walls) {
      if (wall->level != level || wall->IsInterior()) continue;
      beyond = std::max(beyond, GetReachBeyondBlocks(*wall, structure.blocks));
      for (const BlockPiece& piece : GetBlockPieces(*wall, structure.blocks))
        if (!structure.blocks[piece.block]) beyond = std::max(beyond, piece.end - piece.start);
    }
    if (beyond > most)
      findings.push_back({.code = FindingCode::KindMissing,
                          .severity = RunFinding::Severity::Failure,
                          .level = level,
                          .values = {beyond},
                          .subject = "loads of walls beyond the blocks"});
  }
}

// ASCE 7 11.4.4: soil of which nobody knows more is class D, with a greater Fa than where that was measured.
static bool NeedsMeasuredSoil(const WStructure& structure, const LayoutDesignSettings& settings) {
  constexpr float leastOfAssumed = 1.2f;
  const WSeismicData& site = structure.site.seismic;
  return IsUSA() && settings.designCode != LateralCode::UBC && HasGenerated(structure, WLoadType::Seismic) &&
         site.siteClass == SiteClass::D && !site.classDOption && !site.enteredFa &&
         site.Fa < leastOfAssumed - DefaultTolerance;
}

// ASCE 7 11.4.8: what takes a ground motion analysis of the site, so that the code's own values don't count.
static std::vector<std::string> ListStudiesOfSite(const WStructure& structure, const LayoutDesignSettings& settings) {
  if (!IsUSA() || settings.designCode == LateralCode::UBC || !HasGenerated(structure, WLoadType::Seismic)) return {};
  constexpr float rounding = 0.005f, strongS1 = 0.2f;
  const WSeismicData& site = structure.site.seismic;
  WSeismicData byCode = site;
  byCode.enteredFa = byCode.enteredFv = false;
  FollowSiteClass(byCode);
  std::vector<std::string> studies;
  if ((site.enteredFa && site.Fa < byCode.Fa - rounding) || (site.enteredFv && site.Fv < byCode.Fv - rounding))
    studies.emplace_back("ground motion analysis");
  // Beyond the plateau of the spectrum the forces of soft soil are up to half as large again.
  const WSeismicSite values(structure.site, settings);
  const float Ts = values.GetSD1() / values.GetUnlimitedSDS();
  const auto isSlow = [&](int direction) {
    const float entered = site.periodByProgram ? 0 : site.period.at(static_cast<size_t>(direction));
    return ChoosePeriod(entered, GetApproximatePeriod(structure, direction, structure.site, settings),
                        GetPeriodUpperLimit(structure, direction, structure.site, settings)) > Ts;
  };
  if (site.siteClass == SiteClass::D && site.enteredFv && site.Fv < byCode.Fv + rounding &&
      site.acceleration[2] > strongS1 - DefaultTolerance && (isSlow(0) || isSlow(1)))
    studies.emplace_back("analysis of soft soil");
  return studies;
}

RunFindings CheckGeneratedLoads(const WStructure& structure, const LayoutDesignSettings& settings) {
  constexpr auto Failure = RunFinding::Severity::Failure;
  RunFindings findings;
  for (size_t kind = 0; kind < structure.generation.missing.size(); ++kind)
    if (structure.generation.missing[kind])
      findings.push_back({.code = FindingCode::KindMissing,
                          .severity = Failure,
                          .subject = GetLoadKindName(static_cast<WLoadType>(kind))});
  FindLevelsWithoutLoads(structure, findings);
  const bool byOtherRule = structure.generation.nbcEdition == 0;  // switched since in the settings
  if (AreLoadsOutdated(structure, settings))
    findings.push_back({.code = FindingCode::LoadsOutdated,
                        .severity = Failure,
                        .subject = byOtherRule ? "choice in the design settings" : "edition of the codes"});
  if (const std::string names = NameLoadsOfOlderRules(structure); !names.empty())
    findings.push_back({.code = FindingCode::LoadsOfOlderRules, .severity = Failure, .subject = names});
  if (const std::string names = NameThinnedLoads(structure); !names.empty())
    findings.push_back(
        {.code = FindingCode::LoadsDeleted, .severity = RunFinding::Severity::Warning, .subject = names});
  const auto isTooSmall = [](const WLoad* load) { return (load->GetFlagBits() & WindOfAllowableStress) != 0; };
  if (std::ranges::any_of(FindWindLoads(structure), isTooSmall))
    findings.push_back({.code = FindingCode::LoadsOutdated, .severity = Failure, .subject = "load factor for wind"});
  if (HasEnteredAgainstWind(structure))
    findings.push_back({.code = FindingCode::KindMissing, .severity = Failure, .subject = "leeward wind"});
  for (const WLoadType kind :
       {WLoadType::WindShear, WLoadType::WindCladding, WLoadType::WindUplift, WLoadType::Seismic}) {
    if (HasSiteChanged(structure, kind) && HasGenerated(structure, kind))
      findings.push_back(
          {.code = FindingCode::LoadsOutdated, .severity = Failure, .subject = "site (" + GetLoadKindName(kind) + ")"});
  }
  for (const WLoadType kind : {WLoadType::WindCladding, WLoadType::WindUplift})
    if (HasEnclosureChanged(structure) && HasGenerated(structure, kind))
      findings.push_back({.code = FindingCode::LoadsOutdated,
                          .severity = Failure,
                          .subject = "enclosure, by the openings (" + GetLoadKindName(kind) + ")"});
  if (std::ranges::any_of(structure.loads, IsGenerated)) {
    if (HasShapeChanged(structure)) findings.push_back({.code = FindingCode::BuildingChanged, .severity = Failure});
    FindWallsBeyondBlocks(structure, findings);
  }
  const auto isLowRise = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetWindMethod() == WWindMethod::AsceLowRise;
  };
  if (NeedsWindTorsion(structure) && std::any_of(structure.loads.begin(), structure.loads.end(), isLowRise))
    findings.push_back({.code = FindingCode::WindTorsionMissing, .severity = Failure});
  const auto isLateral = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear || load->GetLoadType() == WLoadType::Seismic;
  };
  if (std::none_of(structure.loads.begin(), structure.loads.end(), isLateral))
    findings.push_back({.code = FindingCode::NoLoads, .severity = Failure});
  if (structure.loads.HasLoadType(WLoadType::Seismic) && OffersFrequentRun(structure.site, settings)) {
    const bool frequent = structure.generation.earthquake == SeismicRun::Frequent;
    findings.push_back({.code = FindingCode::OtherEarthquake,
                        .severity = RunFinding::Severity::Warning,
                        .subject = GetProbability(frequent ? SeismicRun::Design : SeismicRun::Frequent,
                                                  structure.site.general.importance)});
  }
  if (NeedsMeasuredSoil(structure, settings))
    findings.push_back({.code = FindingCode::KindMissing,
                        .severity = RunFinding::Severity::Warning,
                        .values = {structure.site.seismic.Fa},
                        .subject = "soil report"});
  for (const std::string& study : ListStudiesOfSite(structure, settings))
    findings.push_back({.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = study});
  return findings;
}

void CheckGeneratedLoads(LateralRun& run) {
  for (const RunFinding& finding : CheckGeneratedLoads(run.structure, run.Settings()))
    AddFinding(run.results.findings, finding);
}
