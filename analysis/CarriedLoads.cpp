#include "analysis/CarriedLoads.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/geometry/PlanSegments.h"
#include "common/units/Units.h"

namespace {

bool AreAlike(double a, double b) {
  return std::fabs(a - b) <= 1e-5 * std::max(std::fabs(a), std::fabs(b));
}

struct PointForce {
  const CarriedLoad& load;
  double at, force;
};

// Replaces loads by point forces. Between supports an influence line is cubic, so three
// Gauss points are exact for a linear load.
std::vector<PointForce> Concentrate(const CarriedLoads& loads, std::span<const float> supports) {
  constexpr double offset = 0.3872983346207417;
  constexpr std::pair<double, double> gauss[] = {{0.5 - offset, 5.0 / 18}, {0.5, 8.0 / 18}, {0.5 + offset, 5.0 / 18}};
  std::vector<PointForce> forces;
  for (const CarriedLoad& load : loads) {
    if (load.concentrated) forces.push_back({load, load.start, load.first});
    for (double from = load.start; !load.concentrated && from < load.end;) {
      const auto next = std::ranges::upper_bound(supports, from);
      const double to = next == supports.end() ? load.end : std::min<double>(*next, load.end);
      for (const auto& [share, weight] : gauss) {
        const double at = std::lerp(from, to, share);
        forces.push_back({load, at, load.GetIntensityAt(at) * weight * (to - from)});
      }
      from = to;
    }
  }
  return forces;
}

struct Equation {
  std::vector<double> factors, sums;
};

// Solves the equations by Gauss-Jordan elimination. Afterwards, the right sides
// of equation i are the values of unknown i.
void Solve(std::vector<Equation>& equations) {
  for (size_t i = 0; i < equations.size(); ++i) {
    std::swap(equations[i], *std::ranges::max_element(std::span(equations).subspan(i), {},
                                                      [&](const Equation& one) { return std::fabs(one.factors[i]); }));
    const Equation pivot = equations[i];
    for (size_t row = 0; row < equations.size(); ++row) {
      const double share = (equations[row].factors[i] - (row == i)) / pivot.factors[i];
      for (size_t k = 0; k < pivot.factors.size(); ++k) equations[row].factors[k] -= share * pivot.factors[k];
      for (size_t k = 0; k < pivot.sums.size(); ++k) equations[row].sums[k] -= share * pivot.sums[k];
    }
  }
}

LOAD MakeLoad(const CarriedLoad& carried, int distribution) {
  LOAD load;
  load.name = carried.name;
  load.loadType = GetLoadTypeStringId(carried.type);
  load.distribution = distribution;
  load.start = static_cast<float>(carried.start);
  load.end = static_cast<float>(carried.end);
  load.startMagnitude = static_cast<float>(carried.first);
  load.endMagnitude = static_cast<float>(carried.last);
  load.alternative = carried.alternative;
  return load;
}

void AddLineLoad(std::vector<LOAD>& records, CarriedLoad load, double length) {
  if (AreAlike(load.first, load.last)) {
    load.last = load.first;
    const bool whole = load.start < GetPlanResolution() && load.end > length - GetPlanResolution();
    records.push_back(MakeLoad(load, whole ? LoadCode::FullLine : LoadCode::PartialLine));
  } else if (std::min(load.first, load.last) < -NoForce && std::max(load.first, load.last) > NoForce) {
    const double zero = std::lerp(load.start, load.end, load.first / (load.first - load.last));
    for (const auto& [end, intensity] : {std::pair(load.start, load.first), {load.end, load.last}}) {
      CarriedLoad part = CarriedLoad::Line(load.name, load.type, zero, end, 0, intensity);
      part.alternative = load.alternative;
      records.push_back(MakeLoad(part, LoadCode::Triangle));
    }
  } else {
    records.push_back(MakeLoad(load, LoadCode::Trapezoid));
  }
}

// Returns the total line loads at both sides of each place where a load on the wall starts or ends.
std::vector<ForcesByType> ListIntensities(const CarriedLoads& loads, double length) {
  // Line loads are added up at this distance from the ends of each load, so that only one of two adjacent loads counts.
  const double step = GetPlanResolution();
  const auto sumAt = [&](double place) {
    ForcesByType sums{};
    for (const CarriedLoad& load : loads)
      if (load.start < place && place < load.end)
        sums[GetForceIndex(load, load.GetIntensityAt(place))] += load.GetIntensityAt(place);
    return sums;
  };
  std::vector<ForcesByType> intensities{sumAt(step)};
  for (const CarriedLoad& load : loads)
    for (double place : {load.start - step, load.start + step, load.end - step, load.end + step})
      intensities.push_back(sumAt(std::clamp(place, step, length - step)));
  return intensities;
}

}  // namespace

CarriedLoad CarriedLoad::Force(std::string name, WMemberLoadType type, double at, double force) {
  return {std::move(name), type, true, at, at, force, force};
}

CarriedLoad CarriedLoad::Line(std::string name, WMemberLoadType type, double from, double to, double atFrom,
                              double atTo) {
  if (from > to) return {std::move(name), type, false, to, from, atTo, atFrom};
  return {std::move(name), type, false, from, to, atFrom, atTo};
}

void AddCarriedLoad(CarriedLoads& loads, CarriedLoad load) {
  if (std::fabs(load.first) < NoForce && std::fabs(load.last) < NoForce) return;
  if (load.concentrated) return loads.push_back(std::move(load));
  if (load.end <= load.start) return;
  const double gap = GetPlanResolution() / 100;
  for (CarriedLoad& known : loads) {
    if (known.concentrated || known.type != load.type || known.name != load.name || known.opposes != load.opposes ||
        known.spacing != load.spacing)
      continue;
    if (!AreAlike(known.first, known.last) || !AreAlike(load.first, known.first) || !AreAlike(load.last, known.first))
      continue;
    if (std::fabs(known.end - load.start) > gap && std::fabs(load.end - known.start) > gap) continue;
    known.start = std::min(known.start, load.start);
    known.end = std::max(known.end, load.end);
    return;
  }
  loads.push_back(std::move(load));
}

bool IsProjectedLoadType(WMemberLoadType type) {
  return type != WMemberLoadType::Dead && type != WMemberLoadType::Seismic &&
         !(type == WMemberLoadType::SoilDead && IsCanada());
}

bool MayBeAbsent(WMemberLoadType type) {
  using enum WMemberLoadType;
  return type == Live || type == Snow || type == RoofLive || (type == StorageLiveUS && IsUSA());
}

size_t GetForceIndex(WMemberLoadType type, double force) {
  return static_cast<size_t>(type) + (force < 0 && ComesAndGoes(type) ? CarriedTypeCount : 0);
}

size_t GetForceIndex(const CarriedLoad& load, double force) {
  return load.opposes ? static_cast<size_t>(load.type) + CarriedTypeCount : GetForceIndex(load.type, force);
}

ForcesByType SumForces(const CarriedLoads& loads) {
  ForcesByType sums{};
  for (const CarriedLoad& load : loads) sums[GetForceIndex(load, load.GetForce())] += load.GetForce();
  return sums;
}

IntensityRange FindIntensityRange(const CarriedLoads& loads, double length) {
  const std::vector<ForcesByType> intensities = ListIntensities(loads, length);
  IntensityRange range{intensities.front(), intensities.front()};
  for (const ForcesByType& sums : intensities) {
    for (size_t type = 0; type < sums.size(); ++type) {
      range.least[type] = std::min(range.least[type], sums[type]);
      range.greatest[type] = std::max(range.greatest[type], sums[type]);
    }
  }
  return range;
}

std::vector<ForcesByType> FindLiftingIntensities(const CarriedLoads& loads, double length) {
  constexpr size_t most = 8;
  const auto pressesMore = [](const ForcesByType& one, const ForcesByType& other) {
    constexpr double rounding = 1e-4;
    for (size_t type = 0; type < one.size(); ++type)
      if (one[type] < other[type] - rounding * std::fabs(other[type]) - NoForce) return false;
    return true;
  };
  std::vector<ForcesByType> lifting;
  for (const ForcesByType& sums : ListIntensities(loads, length)) {
    if (std::ranges::min(sums) >= -NoForce) continue;
    if (std::ranges::any_of(lifting, [&](const ForcesByType& known) { return pressesMore(sums, known); })) continue;
    std::erase_if(lifting, [&](const ForcesByType& known) { return pressesMore(known, sums); });
    lifting.push_back(sums);
  }
  if (lifting.size() > most) return {FindIntensityRange(loads, length).least};
  return lifting;
}

// Solves for the reactions, and the deflection and rotation at the start (Macaulay's method). The equations are zero
// deflection at each support, and equilibrium of forces and moments.
std::vector<ForcesByType> SolveReactions(std::span<const float> supports, const CarriedLoads& loads) {
  const size_t count = supports.size();
  const auto scaled = [&](double place) { return (place - supports.front()) / (supports.back() - supports.front()); };
  const auto effect = [&](size_t equation, double place) {
    if (equation >= count) return equation == count ? 1 : scaled(place);
    const double arm = std::max(scaled(supports[equation]) - scaled(place), 0.0);
    return arm * arm * arm;
  };
  std::vector<Equation> equations(count + 2);
  for (size_t i = 0; i < equations.size(); ++i) {
    for (float support : supports) equations[i].factors.push_back(effect(i, support));
    equations[i].factors.push_back(i < count ? 1 : 0);
    equations[i].factors.push_back(i < count ? scaled(supports[i]) : 0);
    equations[i].sums.resize(equations.size());
    equations[i].sums[i] = 1;
  }
  Solve(equations);
  constexpr double rounding = 1e-9;
  std::vector<ForcesByType> reactions(count);
  for (const PointForce& one : Concentrate(loads, supports)) {
    for (size_t i = 0; i < count; ++i) {
      double share = 0;
      for (size_t k = 0; k < equations.size(); ++k) share += equations[i].sums[k] * effect(k, one.at);
      if (std::fabs(share) > rounding) reactions[i][GetForceIndex(one.load, share * one.force)] += share * one.force;
    }
  }
  return reactions;
}

std::vector<LeaningCase> GetLeaningCases(CarriedLoads loads, double cosine) {
  std::vector<LeaningCase> cases;
  const auto isWind = [](const CarriedLoad& load) { return load.type == WMemberLoadType::Wind; };
  const auto lifts = [&](const CarriedLoad& load) { return isWind(load) && std::min(load.first, load.last) < 0; };
  if (cosine < 1 && std::ranges::any_of(loads, isWind)) {
    cases.push_back({loads});
    if (std::ranges::any_of(loads, lifts)) {
      LeaningCase& held = cases.emplace_back(LeaningCase{loads});
      held.ownWeightPart = static_cast<float>(cosine);
      for (CarriedLoad& load : held.loads)
        if (!isWind(load)) load.first *= cosine, load.last *= cosine;
    }
    std::erase_if(loads, isWind);
  }
  cases.push_back({std::move(loads), cosine < 1});
  return cases;
}

std::vector<LOAD> MakeBendingLoads(const CarriedLoads& loads, const BEAM& member) {
  const double length = member.locations[member.spanCount];
  const double cosine = std::cos(member.slopeAngle * std::numbers::pi / 180);
  std::vector<LOAD> records;
  for (CarriedLoad load : loads) {
    load.start = std::clamp(load.start, 0.0, length);
    load.end = std::clamp(load.end, 0.0, length);
    if (load.concentrated) {
      records.push_back(MakeLoad(load, LoadCode::Point));
    } else if (load.end - load.start >= GetPlanResolution()) {
      if (!IsProjectedLoadType(load.type)) load.first *= cosine, load.last *= cosine;
      AddLineLoad(records, load, length);
    }
  }
  return records;
}

LOAD MakeAxialLoad(const std::string& name, WMemberLoadType type, double force, const BEAM& member) {
  LOAD load = MakeLoad(CarriedLoad::Force(name, type, 0, force), LoadCode::Axial);
  load.end = member.locations[1];
  return load;
}
