#include "building/structure/AddedJoists.h"

#include <algorithm>
#include <cmath>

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

  // What crosses joists, and so carries or loads them.
  bool Crosses(const PlanSegment& line) const {
    return std::ranges::any_of(joists_,
                               [&](const PlanSegment& joist) { return IntersectSegments(line, joist).has_value(); });
  }

  // Ends at one distance from the first joist share what is added there.
  void AddBelowEnds(const std::vector<PlanSegment>& lines, SpecialKind kind) {
    std::vector<double> done;
    for (const PlanSegment& line : lines)
      for (const WPoint& end : {line.from, line.to}) {
        const auto goesOn = [&](const PlanSegment& other) {
          return &other != &line && AreParallel(line, other) &&
                 std::min(PlanDistance(other.from, end), PlanDistance(other.to, end)) <= GetPlanTolerance();
        };
        if (std::ranges::any_of(lines, goesOn) || !IsWithin(end)) continue;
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
  // At the outermost joists others end too: they stand on the edge.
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
  std::vector<PlanSegment> beams, walls;
  const auto consider = [&](const WPoint& from, const WPoint& to, std::vector<PlanSegment>& lines) {
    if (const PlanSegment line{from, to}; adder.Crosses(line)) lines.push_back(line);
  };
  for (const WMember* beam : structure.beams)
    if (beam->data.level == area.level) consider(beam->GetPoint1(), beam->GetPoint2(), beams);
  for (const WShearWall* wall : structure.walls)
    if (wall->level == area.level + 1) consider(wall->GetLowEnd(), wall->GetHighEnd(), walls);
  adder.AddBelowEnds(beams, SpecialKind::Trimmer);
  adder.AddBelowEnds(walls, SpecialKind::EndJoist);
}
