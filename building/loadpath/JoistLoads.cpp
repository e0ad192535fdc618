#include "building/loadpath/JoistLoads.h"

#include <algorithm>
#include <cmath>

std::vector<JoistStrip> CutIntoStrips(const WDiaphragm& area) {
  std::vector<JoistStrip> strips;
  for (const WMember* joist : area.members)
    if (joist->IsJoist() && joist->data.specialKind != SpecialKind::JoistHeader) strips.push_back({joist, {}});
  if (strips.empty()) return strips;

  const WMember& reference = *strips.front().joist;
  const PlanAxis axis(GetSegment(reference));
  const auto across = [&](const JoistStrip& strip) { return axis.Across(strip.joist->GetMidPoint()); };
  std::ranges::stable_sort(strips, {}, across);
  const PlanPolygon outline = area.GetCorners();
  double low = across(strips.front()), high = across(strips.back());
  for (const WPoint& corner : outline) {
    low = std::min(low, axis.Across(corner));
    high = std::max(high, axis.Across(corner));
  }
  // Each joist's strip of floor is cut out of the area with a rectangle that is longer than the area.
  const WPoint origin = reference.GetPoint1(), unit = reference.GetDirection().InPlan().GetUnitVector(),
               left(-unit.y, unit.x);
  double reach = 0;
  for (const WPoint& corner : outline) reach = std::max(reach, PlanDistance(origin, corner));
  const auto corner = [&](double lengthwise, double sideways) {
    return origin.InPlan() + unit * static_cast<float>(lengthwise) + left * static_cast<float>(sideways);
  };
  for (size_t i = 0; i < strips.size(); ++i) {
    const double here = across(strips[i]);
    const double from = i > 0 ? (across(strips[i - 1]) + here) / 2 : low,
                 to = i + 1 < strips.size() ? (across(strips[i + 1]) + here) / 2 : high;
    strips[i].before = here - from;
    strips[i].after = to - here;
    // `before` and `after` are the sides seen along the joist, and parallel joists may point in opposite directions.
    if (strips[i].joist->GetDirection().Dot(unit) < 0) std::swap(strips[i].before, strips[i].after);
    if (to - from > 0)
      strips[i].outline =
          ClipPolygon(outline, {corner(-reach, from), corner(reach, from), corner(reach, to), corner(-reach, to)});
  }
  return strips;
}

void AddAreaLoad(const WDiaphragm& area, const JoistStrip& strip, const WLoad& load, CarriedLoads& loads) {
  if (load.GetDistribution() != WDistribution::Area || strip.outline.size() < 3) return;
  const WMemberLoadType type = load.GetMemberLoadType();
  if (type > WMemberLoadType::Impact) return;
  PlanPolygon covered = load.GetPoints();
  covered = covered.size() < 3 ? strip.outline : ClipPolygon(strip.outline, covered);
  if (covered.size() < 3) return;
  const PlanAxis axis(GetSegment(*strip.joist));
  double start = axis.length, end = 0;
  for (const WPoint& corner : covered) {
    start = std::min(start, axis.Along(corner));
    end = std::max(end, axis.Along(corner));
  }
  start = std::clamp(start, 0.0, axis.length);
  end = std::clamp(end, 0.0, axis.length);
  const double steep = IsProjectedLoadType(type) ? 1 : 1 / std::fabs(area.GetNormal(true).z);
  const double force = load.GetMagnitude(WLoadEnd::Start) * GetPlanArea(covered) * steep;
  if (end - start <= GetPlanResolution())  // the load is beyond the joist's end, at a skew edge of the floor
    AddCarriedLoad(loads, CarriedLoad::Force(load.GetName(), type, start, force));
  else
    AddCarriedLoad(loads,
                   CarriedLoad::Line(load.GetName(), type, start, end, force / (end - start), force / (end - start)));
}

double GetCrossSlopeCosine(const WDiaphragm& area, const WMember& joist) {
  constexpr double rounding = 1e-5;
  const double cosine = std::fabs(area.GetNormal(true).z) / GetSlopeCosine(GetSegment(joist));
  return cosine > 1 - rounding ? 1 : cosine;
}

void PressOnSurface(const WDiaphragm& area, const WMember& joist, CarriedLoads& loads) {
  const double cosine = GetCrossSlopeCosine(area, joist);
  for (CarriedLoad& load : loads)
    if (load.type == WMemberLoadType::Wind) load.first /= cosine, load.last /= cosine;
}

void JoistReactions::Add(const JoistStrip& strip, const WMember& carrying, const WPoint& at,
                         const ForcesByType& reaction, double share) {
  const PlanSegment below = GetSegment(carrying);
  const PlanAxis axis(below), joist(GetSegment(*strip.joist));
  // Distance perpendicular to the joists for each unit along the support. The sign shows in which direction it grows.
  const double stretch = (joist.Across(below.to) - joist.Across(below.from)) / axis.length;
  const double place = std::clamp(axis.Along(at), 0.0, axis.length);
  Piece piece{place, place, place, reaction};
  for (double& force : piece.forces) force *= share;
  if (std::fabs(stretch) > 0.01) {
    const double one = place - strip.before / stretch, other = place + strip.after / stretch;
    piece.start = std::clamp(std::min(one, other), 0.0, axis.length);
    piece.end = std::clamp(std::max(one, other), 0.0, axis.length);
  }
  pieces_.push_back(piece);
}

namespace {

// The joists of an area load a beam or wall in steps: each joist causes a short uniform load. This class joins the
// steps into fewer loads with the same sum and centre. The result is uniform where all joists carry the same load, as
// under a rectangle, and elsewhere grows or falls linearly.
class StepJoiner {
 public:
  explicit StepJoiner(const std::vector<CarriedLoad>& steps) : steps_(steps) {
    for (const CarriedLoad& step : steps) greatest_ = std::max(greatest_, std::fabs(step.first));
  }

  std::vector<CarriedLoad> Join() const {
    std::vector<CarriedLoad> joined;
    for (size_t first = 0; first < steps_.size();) {
      const size_t even = FindEnd(first, &StepJoiner::IsEven), straight = FindEnd(first, &StepJoiner::IsStraight);
      joined.push_back(Merge(first, std::max(even, straight), even >= straight));
      first = std::max(even, straight);
    }
    return joined;
  }

 private:
  // Both values are shares of the greatest load of a joist. If the loads of joists differ by up to `Slack`, the
  // difference is neglected. If the loads of two neighbouring joists differ by more than `Jump`, a new load begins.
  static constexpr double Slack = 0.025, Jump = 0.2;

  double GetMiddle(size_t step) const { return (steps_[step].start + steps_[step].end) / 2; }
  bool GoesOn(size_t first, size_t last) const {
    return steps_[last].start - steps_[last - 1].end <= GetPlanResolution() &&
           steps_[last].first * steps_[first].first >= 0;
  }
  bool IsEven(size_t first, size_t last) const {
    return std::fabs(steps_[last].first - steps_[first].first) <= Slack * greatest_;
  }
  // True if the intensities of all joist loads from `first` to `last` lie on a straight line.
  bool IsStraight(size_t first, size_t last) const {
    if (std::fabs(steps_[last].first - steps_[last - 1].first) > Jump * greatest_) return false;
    for (size_t i = first + 1; i < last; ++i) {
      const double share = (GetMiddle(i) - GetMiddle(first)) / (GetMiddle(last) - GetMiddle(first));
      const double onLine = std::lerp(steps_[first].first, steps_[last].first, share);
      if (std::fabs(onLine - steps_[i].first) > Slack * greatest_) return false;
    }
    return true;
  }
  size_t FindEnd(size_t first, bool (StepJoiner::*fits)(size_t, size_t) const) const {
    size_t end = first + 1;
    while (end < steps_.size() && GoesOn(first, end) && (this->*fits)(first, end)) ++end;
    return end;
  }

  // Returns one load that replaces the joist loads from `first` up to, but not including, `end`. If the centre of a
  // trapezoidal load is at a share c of its length, the intensities at its ends are 4 - 6c and 6c - 2 times the mean.
  CarriedLoad Merge(size_t first, size_t end, bool even) const {
    const double start = steps_[first].start, length = steps_[end - 1].end - start;
    double force = 0, moment = 0;  // `moment`: about the start of the load
    for (size_t i = first; i < end; ++i) {
      force += steps_[i].GetForce();
      moment += steps_[i].GetForce() * (GetMiddle(i) - start);
    }
    const double centre = even ? 0.5 : std::clamp(moment / (force * length), 1.0 / 3, 2.0 / 3), mean = force / length;
    return CarriedLoad::Line(steps_[first].name, steps_[first].type, start, start + length, mean * (4 - 6 * centre),
                             mean * (6 * centre - 2));
  }

  const std::vector<CarriedLoad>& steps_;
  double greatest_ = 0;
};

}  // namespace

CarriedLoads JoistReactions::MakeLoads(const std::string& name) const {
  std::vector<Piece> pieces = pieces_;
  std::ranges::stable_sort(pieces, {}, &Piece::start);
  CarriedLoads loads;
  for (size_t type = 0; type < ForcesByType().size(); ++type) {
    const WMemberLoadType kind = GetForceType(type);
    const auto add = [&](CarriedLoad load) {
      load.opposes = OpposesOthers(type);
      AddCarriedLoad(loads, std::move(load));
    };
    std::vector<CarriedLoad> steps;
    for (const Piece& piece : pieces) {
      const double force = piece.forces[type], length = piece.end - piece.start;
      if (length <= GetPlanTolerance())
        add(CarriedLoad::Force(name, kind, piece.at, force));
      else if (force != 0)
        steps.push_back(CarriedLoad::Line(name, kind, piece.start, piece.end, force / length, force / length));
    }
    for (CarriedLoad& joined : StepJoiner(steps).Join()) add(std::move(joined));
  }
  return loads;
}
