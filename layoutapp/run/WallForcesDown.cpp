#include "layoutapp/run/WallForcesDown.h"

#include <algorithm>
#include <cmath>

#include "building/lateral/PieceEnds.h"
#include "building/walls/WallFraming.h"
#include "common/geometry/PlanSegments.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

std::string LateralLoads::Describe() const {
  const char* shakes = ends.vertical > 0 ? " and down" : ends.vertical < 0 ? " and up" : "";
  return Format("#%d %s %s%s, %s diaphragm%s", number, IsSeismic(ends.row) ? "earthquake" : "wind",
                GetForceArrow(ends.direction, ends.row), shakes,
                ends.diaphragm == WDiaphragmMode::Rigid ? "rigid" : "flexible",
                ends.pulling ? ", with uplift along the perforated walls" : "");
}

std::vector<LateralLoads> TakeWallForcesDown(const std::shared_ptr<const WStructure>& structure,
                                             const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings) {
  std::vector<LateralLoads> lateral;
  for (WallEndForces& ends : FindWallEndForces(results, settings)) {
    const auto takeDown = [&](const LoadsOnWalls& loads) {
      return std::make_shared<const FramingLoads>(TakeForcesDown(structure, loads));
    };
    LateralLoads one{.ends = std::move(ends)};
    one.ordinary = takeDown(one.ends.forces);
    one.strong = IsSeismic(one.ends.row) ? takeDown(one.ends.strong) : one.ordinary;
    // The vertical force of an earthquake may act downwards or upwards, so there are two cases.
    const float vertical = one.ends.vertical;
    for (const float share : {vertical, -vertical}) {
      one.number = static_cast<int>(lateral.size()) + 1;
      one.ends.vertical = share;
      lateral.push_back(one);
      if (vertical == 0) break;
    }
  }
  return lateral;
}

namespace {

// Returns how many times greater `loads` are than `of`, or nothing if the loads also differ in their type or place.
std::optional<double> FindMultiple(const CarriedLoads& loads, const CarriedLoads& of) {
  if (loads.size() != of.size()) return {};
  double greatest = 0, factor = 0;
  for (size_t i = 0; i < of.size(); ++i) {
    if (std::fabs(of[i].first) <= greatest) continue;
    greatest = std::fabs(of[i].first);
    factor = loads[i].first / of[i].first;
  }
  const auto isSame = [&](double one, double other) { return std::fabs(one - factor * other) <= 1e-3 * greatest; };
  for (size_t i = 0; i < of.size(); ++i)
    if (loads[i].type != of[i].type || std::fabs(loads[i].start - of[i].start) > GetPlanTolerance() ||
        std::fabs(loads[i].end - of[i].end) > GetPlanTolerance() || !isSame(loads[i].first, of[i].first) ||
        !isSame(loads[i].last, of[i].last))
      return {};
  return factor;
}

bool IsWorse(const MemberLateral& one, const MemberLateral& other) {
  if (one.vertical != other.vertical) return false;
  const std::optional<double> share = FindMultiple(other.loads, one.loads);
  return share && *share >= 0 && *share <= 1 + 1e-4;
}

std::vector<MemberLateral> LeaveWorst(std::vector<MemberLateral> found) {
  std::vector<MemberLateral> worst;
  for (MemberLateral& one : found) {
    if (one.loads.empty()) continue;
    if (std::ranges::any_of(worst, [&](const MemberLateral& known) { return IsWorse(known, one); })) continue;
    std::erase_if(worst, [&](const MemberLateral& known) { return IsWorse(one, known); });
    worst.push_back(std::move(one));
  }
  for (MemberLateral& one : worst)
    for (CarriedLoad& load : one.loads) {
      load.alternative = one.number;
      load.name = Format("#%d %s", one.number, load.name);
    }
  return worst;
}

// True if the stud carries forces at the end of its own wall.
bool StandsAtEnd(const LateralLoads& lateral, int wall, const PlanRange& range) {
  const auto own = lateral.ends.forces.find(wall);
  return own != lateral.ends.forces.end() && std::ranges::any_of(own->second, [&](const CarriedLoad& load) {
           return load.concentrated && load.start >= range.start && load.start < range.end;
         });
}

bool IsOfEnd(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud) {
  if (lateral.empty()) return false;
  const std::optional<PlanRange> range = GetStudRange(*lateral.front().ordinary->structure->walls.GetAt(wall), stud);
  return range && std::ranges::any_of(lateral, [&](const LateralLoads& one) { return StandsAtEnd(one, wall, *range); });
}

}  // namespace

bool MemberLateral::operator==(const MemberLateral& other) const {
  const std::optional<double> multiple = FindMultiple(loads, other.loads);
  return number == other.number && multiple && std::fabs(*multiple - 1) <= 1e-3;
}

std::vector<MemberLateral> FindMemberLateral(const std::vector<LateralLoads>& lateral, const WMember& member) {
  std::vector<MemberLateral> found;
  for (const LateralLoads& one : lateral)
    found.push_back({one.number, one.ends.vertical, one.strong->GetCarried(member)});
  return LeaveWorst(std::move(found));
}

// Returns the forces on a stud. End studs of a wall segment are designed for its overturning. Other studs may support
// walls that end above them, and are then designed for forces with overstrength.
std::vector<MemberLateral> FindStudLateral(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud) {
  const bool ofEnd = IsOfEnd(lateral, wall, stud);
  std::vector<MemberLateral> found;
  for (const LateralLoads& one : lateral) {
    found.push_back({one.number, one.ends.vertical, {}});
    ForEachType(GetStudForces(ofEnd ? *one.ordinary : *one.strong, wall, stud),
                [&](WMemberLoadType type, double force) {
                  found.back().loads.push_back(CarriedLoad::Force("shear walls", type, 0, force));
                });
  }
  return LeaveWorst(std::move(found));
}

std::optional<int> CountStudsOfEnd(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud) {
  if (!IsOfEnd(lateral, wall, stud)) return {};
  const WShearWall& framed = *lateral.front().ordinary->structure->walls.GetAt(wall);
  const PlanAxis axis(framed.GetLowEnd(), framed.GetHighEnd());
  const double place = axis.Along(stud.GetPoint1());
  std::vector<std::pair<double, const WOpeningSide*>> edges{{0, &framed.ends[0]}, {axis.length, &framed.ends[1]}};
  for (const WOpening& opening : framed.openings) {
    const PlanRange range = GetOpeningRange(framed, opening);
    edges.emplace_back(range.start, &opening.sides[0]);
    edges.emplace_back(range.end, &opening.sides[1]);
  }
  const auto nearest =
      std::ranges::min_element(edges, {}, [&](const auto& edge) { return std::fabs(edge.first - place); });
  return CountEndStuds(*nearest->second);
}

// --- the greatest forces of all winds and earthquakes ---

std::map<FramingPart, CarriedLoads> FindGreatest(const WStructure& structure,
                                                 const std::vector<LateralLoads>& lateral) {
  std::map<FramingPart, CarriedLoads> greatest;
  const auto add = [&](FramingPart part, const CarriedLoads& loads) {
    for (const CarriedLoad& load : loads) {
      CarriedLoads& known = greatest[part];
      const auto same = std::ranges::find_if(known, [&](const CarriedLoad& one) {
        return one.type == load.type && std::fabs(one.start - load.start) <= GetPlanTolerance() &&
               std::fabs(one.end - load.end) <= GetPlanTolerance() && one.first * load.first >= 0;
      });
      if (same == known.end())
        known.push_back(load);
      else if (std::fabs(load.first) > std::fabs(same->first))
        *same = load;
    }
  };
  for (const LateralLoads& one : lateral) {
    for (int i = 0; i < structure.beams.GetSize(); ++i)
      add({FramingKind::Beam, i}, one.strong->GetCarried(*structure.beams.GetAt(i)));
    for (int i = 0; i < structure.columns.GetSize(); ++i)
      add({FramingKind::Column, i}, one.strong->GetCarried(*structure.columns.GetAt(i)));
    for (const auto& [wall, loads] : one.ordinary->ontoWalls) add({FramingKind::Wall, wall}, loads);
  }
  return greatest;
}

std::map<FramingPart, std::array<ForcesByType, 2>> FindGreatestBelowColumns(const std::vector<LateralLoads>& lateral) {
  std::map<FramingPart, std::array<ForcesByType, 2>> greatest;
  for (const LateralLoads& one : lateral)
    for (const auto& [part, forces] : one.ordinary->onFoundation)
      for (size_t type = 0; part.kind == FramingKind::Column && type < forces.size(); ++type) {
        auto& [down, up] = greatest[part];
        down[type] = std::max(down[type], forces[type]);
        up[type] = std::min(up[type], forces[type]);
      }
  return greatest;
}
