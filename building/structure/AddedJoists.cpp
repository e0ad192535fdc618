#include "building/structure/AddedJoists.h"

#include <algorithm>
#include <cmath>

#include "building/structure/BuildingQueries.h"
#include "common/geometry/PlanSegments.h"
#include "platform/core/Text.h"

namespace {

class JoistAdder {
 public:
  explicit JoistAdder(WDiaphragm& area) : area_(area), corners_(area.GetCorners()) {
    for (const WMember* member : area.members)
      if (member->IsJoist() && member->data.specialKind == SpecialKind::Ordinary)
        joists_.push_back({member->GetPoint1(), member->GetPoint2()});
  }

  bool HasSeveralJoists() const { return joists_.size() > 1; }

  // True if one of the joists rests on this beam. `depth`: from the line of a joist down to its lower edge, which has
  // to lie on the beam. A ridge beam above a flat floor carries none of the floor's joists.
  bool Carries(const PlanSegment& beam, float depth) const {
    return std::ranges::any_of(joists_, [&](const PlanSegment& joist) {
      const auto place = IntersectSegments(joist, beam);
      return place && std::fabs(GetElevationAt(joist, *place) - depth - place->z) <= GetPlanTolerance();
    });
  }
  bool IsLoadedBy(const PlanSegment& wall) const {
    return std::ranges::any_of(joists_,
                               [&](const PlanSegment& joist) { return IntersectSegments(wall, joist).has_value(); });
  }

  // Adds joists of this kind below the ends of `lines`. Ends at the same distance from the first joist share the added
  // joists. An end gets none if one of `supports` continues there.
  void AddBelowEnds(const std::vector<PlanSegment>& lines, const std::vector<PlanSegment>& supports, SpecialKind kind) {
    std::vector<double> done;
    for (const PlanSegment& line : lines)
      for (const PlanSegment& way : {PlanSegment{line.to, line.from}, line}) {
        const WPoint& end = way.to;
        const PlanAxis axis(way);
        const auto goesOn = [&](const PlanSegment& other) {
          return AreParallel(way, other) && IsOnSegment(end, other) &&
                 std::max(axis.Along(other.from), axis.Along(other.to)) > axis.length + GetPlanTolerance();
        };
        if (std::ranges::any_of(supports, goesOn) || !IsWithin(end)) continue;
        const double place = PlanAxis(joists_.front()).Across(end);
        const auto isHere = [&](double other) { return std::fabs(other - place) <= GetPlanTolerance(); };
        if (std::ranges::any_of(done, isHere)) continue;
        done.push_back(place);
        const bool onJoist =
            std::ranges::any_of(joists_, [&](const PlanSegment& joist) { return IsOnSegment(end, joist); });
        const int wanted = kind == SpecialKind::EndJoist ? !onJoist : onJoist ? 1 : 2;
        for (int i = 0; i < wanted; ++i) AddThrough(end, kind);
      }
  }

 private:
  // True if a point lies inside the area and between its outermost joists. Beams and walls that end at
  // these joists stand on the edge of the area.
  bool IsWithin(const WPoint& point) const {
    if (!IsInsideConvexPolygon(point, corners_)) return false;
    const PlanAxis axis(joists_.front());
    const auto across = [&](const PlanSegment& joist) { return axis.Across(joist.from); };
    const auto [low, high] = std::ranges::minmax(joists_, {}, across);
    const double place = axis.Across(point);
    return place > across(low) + GetPlanTolerance() && place < across(high) - GetPlanTolerance();
  }

  void AddThrough(const WPoint& point, SpecialKind kind) {
    const WPoint along = (joists_.front().to - joists_.front().from).GetUnitVector();
    double reach = 0;
    for (const WPoint& corner : corners_) reach = std::max(reach, PlanDistance(corner, point));
    const PlanSegment whole{point - along * static_cast<float>(2 * reach),
                            point + along * static_cast<float>(2 * reach)};
    std::vector<WPoint> ends;
    for (size_t edge = 0; edge < corners_.size(); ++edge)
      if (const auto place = IntersectSegments(whole, GetEdge(corners_, edge))) ends.push_back(*place);
    if (ends.size() < 2) return;
    const PlanAxis axis(whole);
    const auto position = [&](const WPoint& end) { return axis.Along(end); };
    const auto [from, to] = std::ranges::minmax(ends, {}, position);
    if (position(to) - position(from) <= GetPlanTolerance()) return;

    const WMember& model = **std::find_if(area_.members.begin(), area_.members.end(), [](const WMember* member) {
      return member->data.specialKind == SpecialKind::Ordinary;
    });
    auto joist = std::make_unique<WJoist>(static_cast<const WJoist&>(model));
    joist->WLine::operator=(WLine(from, to));
    joist->data.specialKind = kind;
    joist->added = true;
    joist->trimmer = kind == SpecialKind::Trimmer;
    joist->data.description = Format("%s-%s%d", area_.label, kind == SpecialKind::Trimmer ? "t" : "e", ++added_);
    joist->results.frame = &area_;
    area_.members.Add(std::move(joist));
  }

  WDiaphragm& area_;
  const PlanPolygon corners_;
  std::vector<PlanSegment> joists_;
  int added_ = 0;
};

}  // namespace

void AddJoistsBelowEnds(const WStructure& structure, WDiaphragm& area) {
  JoistAdder adder(area);
  if (!adder.HasSeveralJoists()) return;
  const float depth = area.GetReferencePoint(GetFloorDepthAbove(structure, area.level), true).z;
  std::vector<PlanSegment> beams, walls;
  for (const WMember* beam : structure.beams)
    if (const PlanSegment line = GetSegment(*beam); beam->data.level == area.level && adder.Carries(line, depth))
      beams.push_back(line);
  std::vector<PlanSegment> supports = beams;
  for (const WShearWall* wall : structure.walls) {
    const PlanSegment line{wall->GetLowEnd(), wall->GetHighEnd()};
    if (wall->level == area.level) supports.push_back(line);
    if (wall->level == area.level + 1 && adder.IsLoadedBy(line)) walls.push_back(line);
  }
  adder.AddBelowEnds(beams, supports, SpecialKind::Trimmer);
  adder.AddBelowEnds(walls, walls, SpecialKind::EndJoist);
}
