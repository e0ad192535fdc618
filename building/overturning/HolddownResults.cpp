// Stores the forces at the ends of walls, and checks whether the hold-downs, tie-down rods and studs there resist them.
#include "building/overturning/HolddownResults.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <tuple>
#include <utility>

#include "building/framing/ServiceFactors.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/PieceEnds.h"
#include "building/overturning/AnchorForces.h"
#include "building/overturning/EndStudColumns.h"
#include "building/overturning/OverturningSteps.h"
#include "building/overturning/StudBearing.h"
#include "building/overturning/TiedownRods.h"
#include "building/walls/PostReach.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

void AssignEndForcesToSegments(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  const auto write = [](SegmentEndForces& end, const AnchorPlace& place, int product) {
    end.shear = place.overturning.own * place.overturningFactor;
    end.above = place.overturning.above * place.overturningFactor;
    end.byStrength = place.byStrength;
    end.reserve = place.reserve;
    SetEndForce(end, place.total);
    end.dead = (place.dead + place.deadAbove) * (place.deadFactor + place.ev);
    end.restrained = place.held;
    end.holddown = place.held ? product : NoRestraint;
  };
  for (const RunLoads::Line& line : run.loads.lines) {
    for (DesignRow row : DesignRows) {
      for (AnchorageUse use : {AnchorageUse::Strength, AnchorageUse::Deflection, AnchorageUse::SharedWind}) {
        for (const AnchorPlace& place : line.anchorage.at(level - 1).Get(row, diaphragm, use).places) {
          if (place.IsPost()) continue;
          SegmentCase& own = run.results.walls[place.wall].segments[place.segment].cases(row, diaphragm);
          const int product = GetPieceEnd(run, place.wall, place.segment, place.end, GetGroup(row)).product;
          const auto store = [&](ByEnd<SegmentEndForces>& ends) { write(ends[place.end], place, product); };
          auto& [sharing, drift] = own.deflectionEnds;
          if (use == AnchorageUse::Strength) store(own.ends);
          if (use == AnchorageUse::Deflection) store(drift);
          if (use == GetUseForSharing(row, run.canada)) store(sharing);
        }
      }
    }
  }
}

float GetNegligibleForce() {
  return ToInternalForce(0.5f, Imperial, Scale::Pound);
}

namespace {
class ResultWriter {
 public:
  ResultWriter(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, bool tight)
      : run_(run), line_(line), level_(level), row_(row), diaphragm_(diaphragm), tight_(tight) {}

  void Write(const AnchorPlace& place, bool withOverstrength = true) {
    if (std::abs(place.overturning.own) + std::abs(place.overturning.above) + std::abs(place.uplift) <
        GetNegligibleForce())
      return;
    HolddownResult result;
    result.row = row_;
    result.diaphragm = diaphragm_;
    result.level = level_;
    result.line = line_;
    result.wall = place.wall;
    result.fromLevel = place.fromLevel;
    result.tight = tight_;
    SetPlace(result, place.position, place.plane);
    const float dead = place.dead + place.deadAbove;
    result.shear = place.overturning.own * place.overturningFactor;
    result.carried = place.overturning.above * place.overturningFactor;
    result.uplift = place.uplift * place.upliftFactor;
    result.dead = dead * place.deadFactor;
    result.vertical = -dead * place.ev;
    result.overturningFactor = place.overturningFactor;
    result.total = place.total;
    result.overstrengthTotal = place.overstrengthTotal;
    result.held = place.held;
    result.note = place.note;
    if (withOverstrength && BearsStrongWall(place)) LiftByOverstrength(result, place);
    // A post below a wall is designed for the overstrength of that wall. This may put the post in tension although the
    // earthquake without overstrength compresses it. Then both forces are stored.
    const bool pressedToo = result.ofPost && place.overturning.GetSum() < 0 && place.total < 0;
    CheckEnd(result, place);
    run_.results.holddowns.push_back(result);
    if (pressedToo) Write(place, false);
    if (place.pull > 0 || place.uplift > 0) WriteUnlifted(place);
  }

 private:
  // The uplift by wind on the roof, and the pull of perforated walls above, are the largest possible
  // values. Less may act in the same wind that overturns the wall. An end that they lift may then be
  // compressed, and an end that is compressed may get more compression. So this computes the forces without
  // them, and stores any compression as a second result.
  void WriteUnlifted(AnchorPlace place) {
    place.overturning.above -= place.pull;
    place.asStrongAsWall.above -= place.pull;
    place.pull = 0;
    place.uplift = std::min(place.uplift, 0.0f);
    // The hold-down is checked with the first result, which includes the uplift by wind and the pull of
    // perforated walls above, and so has the greatest tension. This second result only stores a compression, so
    // it is marked as having no hold-down to check.
    place.held = false;
    const int direction = GetDirection(run_.structure.lines[line_].GetOrientation());
    Combine(place, GetVerticalFactors(run_, level_, direction, row_, diaphragm_, AnchorageUse::Strength));
    if (place.total < 0) Write(place);
  }

  void SetPlace(HolddownResult& result, float along, float plane) const {
    const bool alongY = run_.structure.lines[line_].GetOrientation() == WLineOrientation::ConstantX;
    result.x = alongY ? plane : along;
    result.y = alongY ? along : plane;
  }

  // An end of a wall segment. A post stands under a wall end of the level above. For a post, this is the nearby segment
  // end whose studs carry the force of the post, even if that segment resists no shear.
  struct FoundEnd {
    int piece, end;
  };
  std::optional<FoundEnd> FindEnd(const AnchorPlace& place) const {
    if (!place.IsPost()) return FoundEnd{place.segment, place.end};
    if (place.wall < 0) return {};
    const WShearWall& wall = *run_.structure.walls.GetAt(place.wall);
    const std::vector<WallPiece> pieces = GetPieces(wall);
    const auto getDistance = [&](const FoundEnd& found) {
      const WallPiece& piece = pieces[static_cast<size_t>(found.piece)];
      return std::abs((found.end == 0 ? piece.start : piece.end) - place.position);
    };
    // If a post is this near to the edge of a segment, the end studs there carry its force. The distance is the width
    // of the end studs, but at least 3 in, the width of two studs. The bolt of a hold-down stands next to the studs, so
    // 2.5 in are added for it.
    const auto getReach = [&](const FoundEnd& found) {
      const WOpeningSide* side = GetPieceEnd(run_, place.wall, found.piece, found.end, GetGroup(row_)).side;
      return std::max(ToInternalLength(3, Imperial, Scale::Inch),
                      wall.GetStudPackWidth(std::max(2, side ? CountEndStuds(*side) : 0))) +
             ToInternalLength(2.5f, Imperial, Scale::Inch);
    };
    std::optional<FoundEnd> nearest;
    for (int piece = 0; piece < static_cast<int>(pieces.size()); ++piece)
      for (const int end : {0, 1}) {
        const FoundEnd found{piece, end};
        const float distance = getDistance(found);
        if ((!nearest || distance < getDistance(*nearest)) && distance <= getReach(found)) nearest = found;
      }
    return nearest;
  }

  // Returns the tension above which an end counts as lifted. Under rigid diaphragms the forces are found by iteration,
  // which leaves a small error. If dead load and overturning are nearly equal, this error could look like tension. So
  // the tension then has to exceed 1 % of the dead load.
  float GetLeastLift(const HolddownResult& result) const {
    constexpr float ofDead = 0.01f;
    return std::max(GetNegligibleForce(), diaphragm_ == WDiaphragmMode::Rigid ? ofDead * result.dead : 0);
  }

  // True for a post that supports a wall without a wall below. In earthquakes the post has
  // to resist the overstrength of that wall.
  bool BearsStrongWall(const AnchorPlace& place) const {
    return place.IsPost() && IsSeismic(row_) && HasStrongSupports(run_);
  }

  // Some ends are held down by dead load in the earthquake itself, but lifted when the wall above reaches its
  // overstrength. Finds out whether this is such an end, which is then designed as a post in tension.
  // `place.reserve` is dead load that the wall above doesn't need for itself, so it also holds this end down, and
  // is subtracted from the uplift. If `result.total` is compression, it already includes a part of this reserve.
  // Then only the remaining part is subtracted.
  void LiftByOverstrength(HolddownResult& result, const AnchorPlace& place) const {
    if (result.total > GetLeastLift(result)) return;
    const float held = std::max(place.reserve + std::min(result.total, 0.0f), 0.0f);
    if (result.overstrengthTotal - held <= GetLeastLift(result)) return;
    result.ofPost = true;
    if (held <= 0) return;
    const float dead = held / (place.deadFactor + place.ev);
    result.dead += dead * place.deadFactor;
    result.vertical -= dead * place.ev;
    result.total -= held;
    result.overstrengthTotal -= held;
  }

  void CheckEnd(HolddownResult& result, const AnchorPlace& place) {
    HolddownResult::Check& check = result.tension;
    const bool lifted = result.GetForce() > GetLeastLift(result);
    const bool pressed = !lifted && result.total < -GetNegligibleForce();
    const auto end = FindEnd(place);
    // Posts support walls that don't continue below. So do the end studs of segments that resist no shear. Both are
    // designed for overstrength, or for the earthquake without overstrength if that force is larger: with overstrength,
    // the forces of several walls above may relieve one another more.
    const bool stronger = lifted ? result.overstrengthTotal >= result.total : result.overstrengthTotal <= result.total;
    result.ofPost = (pressed || lifted) && stronger && BearsStrongWall(place);
    if (!end) {
      constexpr auto noWall = HolddownResult::Check::Missing::NoWall;
      if (lifted) check = {result.GetForce(), 0, AgainstNothing, CheckStatus::Failed, noWall};
      if (pressed) result.compression = {-result.GetForce(), 0, 0, CheckStatus::NotChecked, noWall};
      return;
    }
    const PieceEnd held = GetPieceEnd(run_, place.wall, end->piece, end->end, GetGroup(row_));
    result.opening = held.opening;
    // Stores at which end of the wall, or at which edge of an opening, the force acts. The start of a segment is either
    // the near end of the wall, or the far edge of the opening before it.
    result.end = (end->end == 0) == (held.opening < 0) ? WEndSide::Near : WEndSide::Far;
    if (pressed) CheckCompression(result, place, *end, *held.side);
    if (!place.held) return;  // the wall was designed without a hold-down here
    result.product = held.product;
    if (held.holddown) result.model = held.holddown->name;
    if (held.tiedown) result.model = held.tiedown->name;
    if (held.holddown && held.capacity.row) result.post = *held.capacity.row;
    if (held.tiedown) {
      check = CheckTiedown(run_, held, *run_.structure.walls.GetAt(place.wall), result);
      return;
    }
    if (!lifted) return;
    check.demand = result.GetForce();
    const bool ownAnchors = run_.structure.walls.GetAt(place.wall)->IsProprietary() && !held.holddown;
    if (ownAnchors) return;
    const float capacity = held.capacity.capacity * GetServiceFactorOfHolddowns(run_.Settings());
    check = CompareWithCapacity(result.GetForce(), held.capacity.deeperPost ? 0 : capacity);
    if (!held.holddown && held.side->restraint == EndRestraint::Holddown)
      check.missing = HolddownResult::Check::Missing::NoProduct;
    else if (held.holddown && !held.capacity.row)
      check.missing = HolddownResult::Check::Missing::SmallPost;
    else if (held.holddown && held.capacity.deeperPost)
      check.missing = HolddownResult::Check::Missing::ShallowPost;
    else if (held.holddown && capacity <= 0 && held.capacity.row->capacity > 0)
      check.missing = HolddownResult::Check::Missing::LightWood;
  }

  // Checks the compression of the end studs, and that of the plate under them.
  void CheckCompression(HolddownResult& result, const AnchorPlace& place, const FoundEnd& end,
                        const WOpeningSide& side) const {
    result.compression.demand = -result.GetForce();
    const WShearWall& own = *run_.structure.walls.GetAt(place.wall);
    if (own.IsProprietary()) return;
    result.plateBearing = GetEndStudBearing(run_, place.wall, end.piece, end.end, GetGroup(row_));
    const float ofStuds = GetColumnStrength(run_, own, place.position, CountEndStuds(side));
    result.compression = CompareWithCapacity(-result.GetForce(), std::min(result.plateBearing, ofStuds));
  }

  LateralRun& run_;
  int line_, level_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  bool tight_;
};
}  // namespace

HolddownResult::Check CompareWithCapacity(float demand, float capacity) {
  HolddownResult::Check check;
  check.demand = demand;
  check.capacity = capacity;
  if (capacity <= 0) check.missing = HolddownResult::Check::Missing::NoCapacity;
  check.ratio = capacity > 0 ? demand / capacity : demand > 0 ? AgainstNothing : 0;
  check.status = check.ratio <= 1 + DefaultTolerance ? CheckStatus::Passed : CheckStatus::Failed;
  return check;
}

bool HasHolddownResults(const LateralRun& run) {
  return !run.now.designing || run.now.lastCycle;
}

namespace {
// Finds which forces to store for a place. The forces in `place` are computed with slack in the hold-downs,
// which comes from shrinkage of the wood and from bolt holes. The forces in `tight` are computed without slack.
// Returns the larger force of the two. Returns the tension if the other force is about 0, and both forces if
// one is tension and the other compression.
std::vector<const AnchorPlace*> FindWorst(const AnchorPlace& place, const AnchoredForces& tight) {
  constexpr float alike = 1.01f;
  const auto other = std::ranges::find_if(tight.places, [&](const AnchorPlace& each) {
    return each.wall == place.wall && each.segment == place.segment && each.end == place.end &&
           AreEqual(each.position, place.position) && AreEqual(each.plane, place.plane);
  });
  if (other == tight.places.end() || std::abs(other->total) <= GetNegligibleForce()) return {&place};
  if (other->total > 0 && std::abs(place.total) <= GetNegligibleForce()) return {&*other};
  if (other->total * place.total < 0) return {&place, &*other};
  if (std::abs(other->total) > alike * std::abs(place.total)) return {&*other};
  return {&place};
}
}  // namespace

void WriteHolddownResults(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  std::erase_if(run.results.holddowns, [&](const HolddownResult& result) {
    return result.level == level && result.diaphragm == diaphragm && !result.lintel;
  });
  std::erase_if(run.results.rods,
                [&](const RodResult& result) { return result.level == level && result.diaphragm == diaphragm; });
  for (int line = 0; line < static_cast<int>(run.loads.lines.size()); ++line)
    for (DesignRow row : DesignRows) {
      const LevelAnchorage& anchorage = run.loads.lines[line].anchorage.at(level - 1);
      for (const AnchorPlace& place : anchorage.Get(row, diaphragm, AnchorageUse::Strength).places)
        for (const AnchorPlace* worst : FindWorst(place, anchorage.Get(row, diaphragm, AnchorageUse::TightStrength)))
          ResultWriter(run, line, level, row, diaphragm, worst != &place).Write(*worst);
    }
}

namespace {
// The results with the largest tension and the largest compression at one place, under wind or under earthquakes.
struct Governing {
  HolddownResult *tension = nullptr, *compression = nullptr;
};
std::vector<Governing> MarkGoverning(std::vector<HolddownResult>& results) {
  const auto getPlace = [](const HolddownResult& result) {
    return std::tuple(result.level, result.line, result.diaphragm, GetGroup(result.row), result.wall, result.opening,
                      result.end,
                      result.end == WEndSide::Unset ? std::pair(result.x, result.y) : std::pair(0.0f, 0.0f));
  };
  const auto getForce = [](const HolddownResult& result) { return result.ofPost ? result.GetForce() : result.total; };
  std::map<decltype(getPlace(results[0])), Governing> places;
  for (HolddownResult& result : results) {
    result.governs = false;
    auto& [tension, compression] = places[getPlace(result)];
    if (!tension || getForce(result) > getForce(*tension) + DefaultTolerance) tension = &result;
    if (!compression || getForce(result) < getForce(*compression) - DefaultTolerance) compression = &result;
  }
  std::vector<Governing> governing;
  for (auto& [place, both] : places) {
    both.tension->governs = getForce(*both.tension) > 0;
    governing.push_back(both);
  }
  return governing;
}

// Returns the finding that follows from a check, or None if there is nothing to report.
FindingCode GetFinding(const HolddownResult& result, bool compression) {
  using Missing = HolddownResult::Check::Missing;
  const HolddownResult::Check& check = compression ? result.compression : result.tension;
  if (check.status == CheckStatus::NotChecked && check.demand > 0)
    return !compression                       ? FindingCode::HolddownUnchecked
           : check.missing == Missing::NoWall ? FindingCode::PostUnchecked
                                              : FindingCode::None;  // the maker of the wall checks its end studs
  if (check.status != CheckStatus::Failed) return FindingCode::None;
  switch (check.missing) {
    case Missing::None:
      return !compression           ? FindingCode::HolddownFailed
             : result.StudsGovern() ? FindingCode::EndStudsFailed
                                    : FindingCode::CompressionFailed;
    case Missing::SmallPost:
    case Missing::ShallowPost:
    case Missing::LightWood:
    case Missing::NoCapacity: return compression ? FindingCode::CompressionUnchecked : FindingCode::HolddownUnchecked;
    case Missing::NoProduct:
    case Missing::NoWall: break;
  }
  return FindingCode::HolddownMissing;
}

FindingDetail GetDetail(const HolddownResult::Check& check, bool ofWallAbove) {
  using Missing = HolddownResult::Check::Missing;
  switch (check.missing) {
    case Missing::NoWall: return FindingDetail::NoWall;
    case Missing::SmallPost: return FindingDetail::FewStuds;
    case Missing::ShallowPost: return FindingDetail::ShallowStuds;
    case Missing::LightWood: return FindingDetail::LightWood;
    default: return ofWallAbove ? FindingDetail::WallAbove : FindingDetail::None;
  }
}

// Reports posts that have to be designed, with at most two findings for each wall: one for the posts that stand on the
// floor, and one for those that stand on lintels. A finding has the largest forces of its posts, and all their places.
void TellOfPosts(LateralRun& run) {
  const auto getGreatest = [](const PostResult& post) { return std::max(post.force, post.pull); };
  const auto isOnLintel = [&](const PostResult& post) {
    return post.bottom > run.structure.GetStorey(post.level).elevation + DefaultTolerance;
  };
  const auto getGroup = [&](const PostResult& post) {
    return std::tuple(post.level, post.line, post.wall, isOnLintel(post));
  };
  const auto getDetail = [](bool lintel, bool pulled) {
    if (lintel) return pulled ? FindingDetail::LintelPulled : FindingDetail::Lintel;
    return pulled ? FindingDetail::Pulled : FindingDetail::None;
  };
  constexpr float alike = 1.01f;
  const float ofOneStud = ToInternalForce(100, Imperial, Scale::Pound);
  std::vector<PostResult> posts = run.results.posts;
  std::erase_if(posts, [&](const PostResult& post) { return getGreatest(post) < ofOneStud; });
  std::ranges::stable_sort(posts, std::greater(), getGreatest);
  std::set<decltype(getGroup({}))> told;
  for (const PostResult& post : posts) {
    if (!told.insert(getGroup(post)).second) continue;
    const float start = post.wall >= 0 ? run.structure.walls.GetAt(post.wall)->GetStart()
                                       : run.structure.lines[static_cast<size_t>(post.line)].GetStart();
    float force = 0, pull = 0;
    WForceGroup ofForce = post.forceGroup, ofPull = post.pullGroup;
    std::vector<float> places;
    for (const PostResult& beside : posts) {
      if (getGroup(beside) != getGroup(post)) continue;
      if (beside.force > force) force = beside.force, ofForce = beside.forceGroup;
      if (beside.pull > pull) pull = beside.pull, ofPull = beside.pullGroup;
      // The hold-down and the compressed studs at one end of a wall are a few inches apart, but stand on the same post.
      const float place = beside.position - start;
      if (std::ranges::none_of(places, [&](float known) { return std::abs(known - place) <= GetPostReach(); }))
        places.push_back(place);
    }
    std::ranges::sort(places);
    // If no wall stands below, the check of the hold-downs has already reported the compression, but without its place.
    std::erase_if(run.results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::PostUnchecked && finding.level == post.level && finding.line == post.line &&
             finding.wall == post.wall && finding.values.size() == 1 && finding.values[0] <= alike * force;
    });
    const bool pulled = pull >= 1;
    FindingCases cases(ofForce, WDiaphragmMode::Both);
    if (pulled) cases.Add({ofPull, WDiaphragmMode::Both});
    RunFinding finding{.code = FindingCode::PostUnchecked,
                       .level = post.level,
                       .line = post.line,
                       .wall = post.wall,
                       .values = {force, pull},
                       .detail = getDetail(isOnLintel(post), pulled),
                       .cases = cases};
    finding.values.insert(finding.values.end(), places.begin(), places.end());
    run.Warn(std::move(finding));
  }
}

// True if the exterior wall of the storey above stands on the line, but the exterior wall below it stands up to 4 ft
// away. Usually the user has moved one of them and forgotten the other. Walls that are further apart are most likely
// meant to be so.
bool StandsBesideOuterWall(const WStructure& structure, int level, int line) {
  if (line < 0) return false;
  const float most = ToInternalLength(4, Imperial, Scale::Foot);
  return std::ranges::any_of(structure.lines[static_cast<size_t>(line)].walls, [&](int index) {
    const WShearWall& above = *structure.walls.GetAt(index);
    return above.level == level + 1 && !above.IsInterior() && structure.walls.FindMatch([&](const WShearWall& wall) {
      const float beside = std::abs(wall.GetPlaneCoordinate() - above.GetPlaneCoordinate());
      return wall.level == level && !wall.IsInterior() && wall.GetOrientation() == above.GetOrientation() &&
             beside > GetPlanResolution() && beside <= most && wall.GetStart() < above.GetEnd() &&
             wall.GetEnd() > above.GetStart();
    });
  });
}
}  // namespace

// Reports the faults of hold-downs and end studs. Each wall has one finding for
// each kind of fault, with the largest force.
void CheckHolddowns(LateralRun& run) {
  using Place = std::tuple<int, int, int, FindingCode, CheckStatus>;
  struct Worst {
    HolddownResult::Check check;
    FindingCases cases;
    bool ofWallAbove = false;  // the force includes the overstrength of a wall above
  };
  std::map<Place, Worst> worst;
  const auto add = [&](const HolddownResult& result, bool compression) {
    const FindingCode code = GetFinding(result, compression);
    if (code == FindingCode::None) return;
    const HolddownResult::Check& check = compression ? result.compression : result.tension;
    Worst& known = worst[{result.level, result.line, result.wall, code, check.status}];
    known.cases.Add({result.row, result.diaphragm});
    if (check.demand <= known.check.demand) return;
    known.check = check;
    known.ofWallAbove = result.ofPost && check.missing == HolddownResult::Check::Missing::None;
  };
  for (const Governing& place : MarkGoverning(run.results.holddowns)) {
    add(*place.tension, false);
    add(*place.compression, true);
  }
  for (const auto& [place, found] : worst) {
    const auto& [check, cases, ofWallAbove] = found;
    const auto [level, line, wall, code, status] = place;
    RunFinding finding{.code = code, .level = level, .line = line, .wall = wall, .cases = cases};
    if (status == CheckStatus::NotChecked) {
      finding.values = {check.demand};
      run.Warn(finding);
    } else {
      finding.values = {check.demand, check.capacity};
      const bool beside =
          check.missing == HolddownResult::Check::Missing::NoWall && StandsBesideOuterWall(run.structure, level, line);
      finding.detail = beside ? FindingDetail::WallBeside : GetDetail(check, ofWallAbove);
      run.Fail(finding);
    }
  }
  TellOfPosts(run);
}
