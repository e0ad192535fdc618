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
  // A window as long as the whole area, on both sides.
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
    // Of two that lie alike one may run the other way.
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
  if (end - start <= GetPlanResolution())  // beside the joist's end, where the edge of the floor runs askew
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
  // How far one goes along the support for each unit across the joists, and in which sense.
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

// Under a rectangle all joists press alike, and one load is made of them. Else it changes from joist to joist: steps
// that lie on one line are joined to a load that grows or falls evenly, with the same sum and centre.
CarriedLoads JoistReactions::MakeLoads(const std::string& name) const {
  constexpr double slack = 0.025, jump = 0.2;  // of the greatest intensity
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
      const double length = piece.end - piece.start;
      if (length <= GetPlanTolerance())
        add(CarriedLoad::Force(name, kind, piece.at, piece.forces[type]));
      else if (piece.forces[type] != 0)
        steps.push_back(CarriedLoad::Line(name, kind, piece.start, piece.end, piece.forces[type] / length,
                                          piece.forces[type] / length));
    }
    double greatest = 0;
    for (const CarriedLoad& step : steps) greatest = std::max(greatest, std::fabs(step.first));
    const auto middle = [&](size_t i) { return (steps[i].start + steps[i].end) / 2; };
    for (size_t from = 0; from < steps.size();) {
      const auto goesOn = [&](size_t last) {
        return steps[last].start - steps[last - 1].end <= GetPlanResolution() &&
               steps[last].first * steps[from].first >= 0;
      };
      const auto isEven = [&](size_t last) {
        return std::fabs(steps[last].first - steps[from].first) <= slack * greatest;
      };
      const auto isStraight = [&](size_t last) {  // all between lie on the line from the first to the last
        if (std::fabs(steps[last].first - steps[last - 1].first) > jump * greatest) return false;
        for (size_t i = from + 1; i < last; ++i) {
          const double share = (middle(i) - middle(from)) / (middle(last) - middle(from));
          if (std::fabs(std::lerp(steps[from].first, steps[last].first, share) - steps[i].first) > slack * greatest)
            return false;
        }
        return true;
      };
      const auto reach = [&](const auto& fits) {
        size_t end = from + 1;
        while (end < steps.size() && goesOn(end) && fits(end)) ++end;
        return end;
      };
      const size_t even = reach(isEven), end = std::max(even, reach(isStraight));
      const double start = steps[from].start, length = steps[end - 1].end - start;
      double force = 0, turning = 0;  // about the start
      for (size_t i = from; i < end; ++i) {
        force += steps[i].GetForce();
        turning += steps[i].GetForce() * (middle(i) - start);
      }
      const double centre = even == end ? 0.5 : std::clamp(turning / (force * length), 1.0 / 3, 2.0 / 3);
      const double mean = force / length;
      add(CarriedLoad::Line(name, kind, start, start + length, mean * (4 - 6 * centre), mean * (6 * centre - 2)));
      from = end;
    }
  }
  return loads;
}
