#include "memberapp/concept/run/WideJoists.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

#include "common/geometry/PlanSegments.h"
#include "member/results/SharingSpacing.h"

namespace {

// Returns the part of a line load that presses on the beam as single joists, if a joist lies on this span. Up to a
// spacing of 24 in (610 mm), the floor spreads the loads between the joists. But a short span may have only one joist.
PlanRange FindSingleJoists(const CarriedLoad& load, const PlanRange& span) {
  if (load.concentrated || !(load.spacing > 0)) return {load.start, load.start};
  if (!IsSpacingForSharing(static_cast<float>(load.spacing))) return {load.start, load.end};
  if (load.spacing < span.GetLength() / 2 + GetPlanResolution()) return {load.start, load.start};
  const double start = std::clamp(span.start, load.start, load.end);
  return {start, std::clamp(span.end, start, load.end)};
}

// Returns the width of the floor that a joist at this place carries. Beyond a free end of the beam there is no floor.
// Where the load of one joist area ends, half of the joist belongs to the next area.
double GetJoistWidth(const CarriedLoad& load, const BEAM& beam, double place) {
  const double half = load.spacing / 2, length = beam.locations[beam.spanCount];
  const auto side = [&](bool isFree, double toBeamEnd, double toLoadEnd) {
    if (toLoadEnd < GetPlanResolution()) return 0.0;
    return isFree ? std::min(half, toBeamEnd) : half;
  };
  return side(HasFirst(beam.cantilevers), place, place - load.start) +
         side(HasLast(beam.cantilevers), length - place, load.end - place);
}

}  // namespace

bool GatherOnOne(CarriedLoad& load, double spacing) {
  if (load.spacing < spacing + GetPlanResolution()) return false;
  load.first *= load.spacing / spacing;
  load.last *= load.spacing / spacing;
  return true;
}

std::vector<SingleJoistPlace> ListJoistPlaces(const MemberTask& beam, double depth) {
  const BEAM& record = beam.record;
  std::vector<SingleJoistPlace> places;
  for (int i = 0; i < record.spanCount; ++i) {
    const PlanRange span{record.locations[i], record.locations[i + 1]};
    std::set<double> spacings;
    for (const CarriedLoad& load : beam.carried)
      if (FindSingleJoists(load, span).GetLength() > 0) spacings.insert(load.spacing);
    if (spacings.empty()) continue;
    const bool freeStart = i == 0 && HasFirst(record.cantilevers),
               freeEnd = i == record.spanCount - 1 && HasLast(record.cantilevers);
    const double length = span.GetLength(), beside = 2 * GetPlanResolution();
    places.push_back({freeStart ? span.start : freeEnd ? span.end : span.start + length / 2, span});
    // If several joists lie on the span, the moment is greatest with one of them in the middle, or with the middle a
    // quarter of their distance away from one of them.
    for (const double spacing : spacings)
      if (!freeStart && !freeEnd && spacing < length)
        for (const double offset : {-spacing / 4, spacing / 4})
          places.push_back({span.start + length / 2 + offset, span});
    // The shear check may leave out loads that are nearer to the edge of a support than the beam is deep. The joist
    // just beyond them causes the greatest shear.
    for (const bool atEnd : {false, true}) {
      if (atEnd ? freeEnd : freeStart) continue;
      const auto add = [&](double distance, bool besideSupport) {
        if (distance < length)
          places.push_back({atEnd ? span.end - distance : span.start + distance, span, besideSupport});
      };
      const float bearing = beam.supports[i + atEnd].width;
      add(beside, true);
      add(depth + (bearing > 0 ? bearing / 2 : depth / 4) + beside, false);
    }
  }
  return places;
}

float GetTopSupportSpacing(const std::vector<BracedPart>& parts, double slopeCosine) {
  std::set<double> ends;
  for (const BracedPart& part : parts) ends.insert({part.range.start, part.range.end});
  double greatest = 0;
  for (auto from = ends.begin(); from != ends.end() && std::next(from) != ends.end(); ++from) {
    const double to = *std::next(from);
    std::optional<double> least;
    for (const BracedPart& part : parts)
      if (part.range.start <= *from && part.range.end >= to)
        least = std::min(part.spacing, least.value_or(part.spacing));
    // The first and the last joist of an area stand at its edges, so no part is longer than the distance of its ends.
    if (least) greatest = std::max(greatest, std::min(*least, to - *from));
  }
  return IsSpacingForSharing(static_cast<float>(greatest / slopeCosine)) ? 0 : static_cast<float>(greatest);
}

CarriedLoads PlaceJoists(const CarriedLoads& loads, const BEAM& beam, const SingleJoistPlace& place) {
  const double rounding = GetPlanResolution() / 10;
  CarriedLoads placed;
  for (const CarriedLoad& load : loads) {
    const PlanRange single = FindSingleJoists(load, place.span);
    if (!(single.GetLength() > 0)) {
      placed.push_back(load);
      continue;
    }
    const auto add = [&](CarriedLoad part) {
      part.opposes = load.opposes;
      AddCarriedLoad(placed, std::move(part));
    };
    for (const PlanRange& spread : {PlanRange{load.start, single.start}, PlanRange{single.end, load.end}})
      add(CarriedLoad::Line(load.name, load.type, spread.start, spread.end, load.GetIntensityAt(spread.start),
                            load.GetIntensityAt(spread.end)));
    double at = place.at + std::ceil((single.start - place.at - rounding) / load.spacing) * load.spacing;
    for (; at < single.end + rounding; at += load.spacing)
      add(CarriedLoad::Force(load.name, load.type, at, load.GetIntensityAt(at) * GetJoistWidth(load, beam, at)));
  }
  return placed;
}
