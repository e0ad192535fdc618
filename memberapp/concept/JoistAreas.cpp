#include "memberapp/concept/JoistAreas.h"

#include "memberapp/concept/ConceptTexts.h"
#include "platform/core/StringTable.h"

namespace {

using Result = JoistAreaResult;

// Finds the beams and walls that would support the joists of an area if they ran in the given direction.
class SupportSearch {
 public:
  SupportSearch(const PlanIndex& index, JOISTAREA area, int direction)
      : corners_(index.plan.GetGridPoints(area.GetCorners())) {
    area.direction = direction;
    const auto side = [&](JoistSide which) {
      const auto [from, to] = GetJoistSideCorners(area, which);
      return PlanSegment{corners_[from], corners_[to]};
    };
    field = {side(JoistSide::First), side(JoistSide::Second), {}};
    if (!IsTriangle() && !AreParallel(field.first, field.last)) return;
    for (PlanItemKind kind : {PlanItemKind::Beam, PlanItemKind::Wall})
      for (const PlacedMember& member : index.Get(kind, area.level)) Sort(member);
    std::ranges::stable_sort(field.supports, {}, [&](const JoistSupport& support) {
      return Position(support.bearing.from) + Position(support.bearing.to);
    });
    result = IsTriangle() ? JudgeTriangle() : JudgeQuadrilateral();
    if (result != Result::Supported) field.supports.clear();
  }

  JoistField field;
  Result result = Result::NoParallelSides;

 private:
  bool IsTriangle() const { return corners_.size() == 3; }
  double Position(const WPoint& point) const { return PlanAxis(field.first).Along(point); }

  std::optional<WPoint> CrossLastJoist(const PlanSegment& member) const {
    if (!IsTriangle()) return IntersectSegments(field.last, member);
    if (!IsOnSegment(field.last.from, member)) return std::nullopt;
    return WPoint(field.last.from.x, field.last.from.y, GetElevationAt(member, field.last.from));
  }

  void Sort(const PlacedMember& member) {
    const auto first = IntersectSegments(field.first, member.segment);
    const auto last = first ? CrossLastJoist(member.segment) : std::nullopt;
    if (last)
      field.supports.push_back({member, {*first, *last}});
    else if (SegmentCrossesPolygon(member.segment, corners_) && !AreParallel(field.first, member.segment))
      partial_.push_back(member.segment);
  }

  Result JudgeTriangle() const {
    if (field.supports.size() != 2) return field.supports.size() < 2 ? Result::NotSpanned : Result::TooManySupports;
    return partial_.empty() ? Result::Supported : Result::SupportsIntersect;
  }

  bool IsOnSupportPlane(const PlanSegment& segment, double tolerance) const {
    const PlanSegment &first = field.supports.front().bearing, &last = field.supports.back().bearing;
    const WPoint third = Interpolate(last.from, last.to, 0.5);
    return DistanceToPlane(segment.from, first, third) <= tolerance &&
           DistanceToPlane(segment.to, first, third) <= tolerance;
  }

  // Returns the greatest number of supports that these joists can have, since a joist has at most six spans. Joists
  // with cantilevers at both ends have one span more than supports, so they can have five supports. Other joists can
  // have six, which is all that an area can store.
  size_t GetSupportLimit() const {
    const auto isAtEnd = [&](const JoistSupport& support) {
      return IsSegmentAlong({field.first.from, field.last.from}, support.member.segment) ||
             IsSegmentAlong({field.first.to, field.last.to}, support.member.segment);
    };
    return std::ranges::any_of(field.supports, isAtEnd) ? 6 : 5;
  }

  Result JudgeQuadrilateral() const {
    const std::vector<JoistSupport>& supports = field.supports;
    if (supports.size() < 2) return Result::NotSpanned;
    if (supports.size() > GetSupportLimit()) return Result::TooManySupports;
    const bool planar = IsOnSupportPlane(supports.back().bearing, GetPlanTolerance());
    const auto inPlane = [&](const PlanSegment& segment) { return IsOnSupportPlane(segment, 4 * GetPlanTolerance()); };
    if (supports.size() > 2 && !(planar && std::ranges::all_of(supports, inPlane, &JoistSupport::bearing)))
      return Result::SupportsNotInPlane;
    if (planar ? std::ranges::any_of(partial_, inPlane) : !partial_.empty()) return Result::PartialSupport;
    const auto cross = [&](const JoistSupport& one, const JoistSupport& next) {
      return std::min(Position(next.bearing.from) - Position(one.bearing.from),
                      Position(next.bearing.to) - Position(one.bearing.to)) < -GetPlanResolution();
    };
    return std::ranges::adjacent_find(supports, cross) == supports.end() ? Result::Supported
                                                                         : Result::SupportsIntersect;
  }

  PlanPolygon corners_;
  std::vector<PlanSegment> partial_;  // supports that reach only some of the joists
};

// Returns why an area of joists isn't supported in any direction. If the reasons differ by direction,
// returns the one that helps the user most.
Result MergeFailures(const std::vector<Result>& failures, int cornerCount) {
  const auto has = [&](Result result) { return std::ranges::count(failures, result) > 0; };
  if (cornerCount == 4 && has(Result::SupportsIntersect) && has(Result::TooManySupports))
    return Result::IntersectAndTooMany;
  for (Result result : {Result::SupportsIntersect, Result::TooManySupports, Result::SupportsNotInPlane,
                        Result::PartialSupport, Result::NotSpanned})
    if (has(result)) return result;
  return Result::NoParallelSides;
}

// Stores in the area which beams and walls support the joists if they run in this direction. If its list `beams` or
// `walls` is full, returns which kind of support the area has too many of. A triangle can have joists parallel to each
// of its three sides, so `direction` is 1, 2 or 3, each with two supports. Their entries in the lists are number
// `direction` - 1 and `direction` + 2. In an area with four corners, each support gets the next free entry.
Result EnterSupports(JOISTAREA& area, int direction, const std::vector<JoistSupport>& supports) {
  for (size_t i = 0; i < supports.size(); ++i) {
    const PlanItem item = supports[i].member.item;
    auto& entries = item.kind == PlanItemKind::Beam ? area.beams : area.walls;
    const auto entry = area.cornerCount == 3 ? entries.begin() + (direction - 1) + 3 * static_cast<int>(i)
                                             : std::ranges::find(entries, NoSlot);
    if (entry == entries.end()) return item.kind == PlanItemKind::Beam ? Result::TooManyBeams : Result::TooManyWalls;
    *entry = item.slot;
  }
  return Result::Supported;
}

// Sets the elevations of a joist, which is straight between its outermost supports.
void LayOnSupports(PlanSegment& joist, const PlanSegment& supported) {
  for (WPoint* end : {&joist.from, &joist.to}) end->z = GetElevationAt(supported, *end);
}

}  // namespace

const std::string& DescribeJoistAreaResult(JoistAreaResult result, int cornerCount) {
  using namespace ConceptText;
  struct Texts {
    int triangle, quadrilateral;
  };
  static constexpr Texts texts[] = {
      {NoParallelSides, NoParallelSides},
      {TriangleUnsupported, SupportsIntersect},
      {TriangleNotSpanned, NotSpanned},
      {TooManyAreaBeams, TooManyAreaBeams},
      {TooManyAreaWalls, TooManyAreaWalls},
      {TooManyTriangleSupports, TooManyAreaSupports},
      {PartialSupport, PartialSupport},
      {TooManySides, TooManySides},
      {IntersectAndTooMany, IntersectAndTooMany},
      {NoParallelSides, NoParallelSides},
      {AreaOverlaps, AreaOverlaps},
      {SupportsNotInPlane, SupportsNotInPlane},
      {NoAreaName, NoAreaName},
  };
  static const std::string none;
  if (result == Result::Supported) return none;
  const Texts& row = texts[static_cast<int>(result) - 1];
  return LoadText(cornerCount == 3 ? row.triangle : row.quadrilateral);
}

JoistAreaResult CheckJoistArea(const PlanIndex& index, JOISTAREA& area, int ownSlot) {
  const ConceptPlan& plan = index.plan;
  if (!CheckPolygonCorners(plan, std::span(area.corners).first(area.cornerCount))) return Result::BadCorners;
  const PlanPolygon outline = plan.GetGridPoints(area.GetCorners());
  for (const PlacedMember& other : index.Get(PlanItemKind::JoistArea, area.level))
    if (other.item.slot != ownSlot && ConvexPolygonsOverlap(outline, plan.GetGridPoints(plan.GetPoints(other.item))))
      return Result::Overlaps;
  return CheckJoistAreaSupports(index, area);
}

JoistAreaResult CheckJoistAreaSupports(const PlanIndex& index, JOISTAREA& area) {
  area.supportResult = NoSlot;
  area.beams = area.walls = JOISTAREA::NoSupports;
  JOISTAREA found = area;
  std::vector<Result> failures;
  std::vector<int> supported;
  for (int direction = 1; direction <= (area.cornerCount == 3 ? 3 : 2); ++direction) {
    const SupportSearch search(index, area, direction);
    if (search.result != Result::Supported) {
      failures.push_back(search.result);
      continue;
    }
    if (const Result entered = EnterSupports(found, direction, search.field.supports); entered != Result::Supported)
      return entered;
    supported.push_back(direction);
  }
  if (supported.empty()) return MergeFailures(failures, area.cornerCount);
  area = found;
  area.supportResult = failures.empty() ? JOISTAREA::EveryDirection : supported.back();
  const int wanted = area.turnedFrom ? area.turnedFrom : area.direction;
  area.direction = failures.empty() ? wanted : area.supportResult;
  area.turnedFrom = area.direction == wanted ? 0 : wanted;
  return Result::Supported;
}

bool IsJoistDirectionSupported(const PlanIndex& index, const JOISTAREA& area, int direction) {
  return direction >= 1 && direction <= (area.cornerCount == 3 ? 3 : 2) &&
         SupportSearch(index, area, direction).result == Result::Supported;
}

JoistField GetJoistField(const PlanIndex& index, const JOISTAREA& area) {
  JoistField field = SupportSearch(index, area, area.direction).field;
  if (field.supports.empty()) return field;
  const PlanSegment &near = field.supports.front().bearing, &far = field.supports.back().bearing;
  LayOnSupports(field.first, {near.from, far.from});
  LayOnSupports(field.last, {near.to, far.to});
  return field;
}

std::vector<PlanItem> GetJoistAreaSupports(const PlanIndex& index, const JOISTAREA& area) {
  std::vector<PlanItem> items;
  for (const JoistSupport& support : GetJoistField(index, area).supports) items.push_back(support.member.item);
  return items;
}

std::vector<WPoint> GetJoistAreaCorners(const PlanIndex& index, const JOISTAREA& area) {
  std::vector<WPoint> corners;
  for (GRIDPOINT corner : area.GetCorners()) corners.push_back(index.plan.GetGridPoint(corner, area.level));
  const JoistField field = GetJoistField(index, area);
  if (field.supports.empty()) return corners;
  for (const auto& [side, joist] : {std::pair(JoistSide::First, field.first), {JoistSide::Second, field.last}}) {
    const auto [from, to] = GetJoistSideCorners(area, side);
    corners[from] = joist.from;
    corners[to] = joist.to;
  }
  return corners;
}

std::array<int, 2> GetJoistSideCorners(const JOISTAREA& area, JoistSide side) {
  using Corners = std::array<int, 2>;
  const int k = area.direction;
  const bool first = side == JoistSide::First;
  if (area.cornerCount == 3) return first ? Corners{k - 1, k % 3} : Corners{(k + 1) % 3, (k + 1) % 3};
  if (k == 1) return first ? Corners{0, 1} : Corners{3, 2};
  return first ? Corners{0, 3} : Corners{1, 2};
}

JoistSide GetLongerJoistSide(const ConceptPlan& plan, const JOISTAREA& area) {
  const auto length = [&](JoistSide side) {
    const auto [from, to] = GetJoistSideCorners(area, side);
    return PlanDistance(plan.GetGridPoint(area.corners[from]), plan.GetGridPoint(area.corners[to]));
  };
  return length(JoistSide::Second) > length(JoistSide::First) ? JoistSide::Second : JoistSide::First;
}

PlanSegment JoistField::GetJoist(double share) const {
  return {Interpolate(first.from, last.from, share), Interpolate(first.to, last.to, share)};
}

double JoistField::GetPlanWidth() const {
  return std::fabs(PlanAxis(first).Across(last.from));
}

double JoistField::GetCrossSlopeCosine() const {
  const double cosine = GetPlanWidth() / DistanceToLine(Interpolate(last.from, last.to, 0.5), first);
  return cosine > 0.99999 ? 1 : cosine;
}
