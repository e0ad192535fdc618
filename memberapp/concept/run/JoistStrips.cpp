#include "memberapp/concept/run/JoistStrips.h"

#include <utility>

namespace {

PlanSegment GetLoadedPart(const WallLoad& standing) {
  const auto at = [&](double place) {
    return Interpolate(standing.wall.from, standing.wall.to, place / PlanAxis(standing.wall).length);
  };
  return {at(standing.load.start), at(standing.load.end)};
}

double GetMiddle(const PlanRange& range) {
  return (range.start + range.end) / 2;
}

// Returns the positions of the supports and of the ends of the loads, divided by the length of the joist.
std::vector<double> GetRelativePlaces(const LoadedJoist& joist) {
  std::vector<double> places(joist.GetSupports().begin(), joist.GetSupports().end());
  for (const CarriedLoad& load : joist.loads) places.insert(places.end(), {load.start, load.end});
  for (double& place : places) place /= joist.record.locations[joist.record.spanCount];
  return places;
}

// True if the reactions change linearly from one edge of a strip of the joist area to the other. Deviations of up to
// half a per cent of the greatest reaction at the same support are allowed. With a smaller value strips are divided
// more often, and with a greater one the loads on the supports become less exact.
bool IsStraight(const std::array<std::vector<ForcesByType>, 2>& edges, const std::vector<ForcesByType>& middle,
                const std::vector<ForcesByType>& greatest) {
  constexpr double slack = 0.005;
  for (size_t i = 0; i < middle.size(); ++i) {
    for (size_t type = 0; type < middle[i].size(); ++type) {
      const double first = edges[0][i][type], last = edges[1][i][type], between = middle[i][type];
      if (std::fabs((first + last) / 2 - between) > slack * greatest[i][type]) return false;
    }
  }
  return true;
}

// Returns how much the positions of supports and load ends differ between two joists: the greatest difference, as a
// share of the joist's length. Returns 1 if the joists have different numbers of supports and loads.
double MeasureDrift(const LoadedJoist& one, const LoadedJoist& other) {
  const std::vector<double> from = GetRelativePlaces(one), to = GetRelativePlaces(other);
  if (from.size() != to.size()) return 1;
  double drift = 0;
  for (size_t i = 0; i < from.size(); ++i) drift = std::max(drift, std::fabs(to[i] - from[i]));
  return drift;
}

// Returns into how many pieces a strip has to be cut. `drift`: how far supports and loads shift along the joists from
// one edge of the strip to the other, as a share of the joist's length. In each piece the shift is at most a sixteenth.
// If it were much greater, a joist inside a piece could carry more than those at its edges.
int CountPieces(double drift, double width) {
  constexpr double mostPieces = 16, rounding = 0.05;
  const double wanted = std::ceil(std::min(drift, 1.0) * mostPieces - rounding);
  return static_cast<int>(std::max(1.0, std::min(wanted, width / GetPlanTolerance())));
}

// Adds the load cases of a joist that runs across a slope, and is therefore tilted to its side. Wind acts on the whole
// sloped surface, which is larger than its area in plan.
void AddLeaningJoist(LoadedJoist joist, double cosine, std::vector<LoadedJoist>& joists) {
  for (CarriedLoad& load : joist.loads)
    if (load.type == WMemberLoadType::Wind && !load.concentrated) load.first /= cosine, load.last /= cosine;
  for (LeaningCase& one : GetLeaningCases(std::exchange(joist.loads, {}), cosine)) {
    joist.record.orientationAngle = one.leans ? RadiansToDegrees(static_cast<float>(std::acos(cosine))) : 0;
    joists.push_back(joist);
    joists.back().loads = std::move(one.loads);
    joists.back().ownWeightPart = one.ownWeightPart;
  }
}

}  // namespace

std::span<const float> LoadedJoist::GetSupports() const {
  return {&record.locations[SupportPointIndex(record, 1)], &record.locations[SupportPointIndex(record, 1, true)] + 1};
}

float LoadedJoist::GetShortestSpan() const {
  const auto supports = GetSupports();
  float shortest = supports.back() - supports.front();
  for (size_t i = 1; i < supports.size(); ++i) shortest = std::min(shortest, supports[i] - supports[i - 1]);
  return shortest;
}

JoistStrips::JoistStrips(JoistField field, double spacing, std::vector<SurfaceLoad> surfaces,
                         std::vector<WallLoad> walls)
    : field_(std::move(field)),
      axis_(field_.first),
      planSpacing_(spacing * field_.GetCrossSlopeCosine()),
      surfaces_(std::move(surfaces)),
      walls_(std::move(walls)) {
  std::vector<double> cuts;
  for (const SurfaceLoad& load : surfaces_)
    for (const WPoint& corner : load.outline) cuts.push_back(GetShare(corner));
  for (const WallLoad& load : walls_)
    cuts.insert(cuts.end(), {GetShare(GetLoadedPart(load).from), GetShare(GetLoadedPart(load).to)});
  std::ranges::sort(cuts);
  const double narrowest = GetPlanResolution() / field_.GetPlanWidth();
  double start = 0;
  for (double cut : cuts)
    if (cut - start > narrowest && 1 - cut > narrowest) strips_.push_back({std::exchange(start, cut), cut});
  strips_.push_back({start, 1});

  for (const PlanRange& strip : std::exchange(strips_, {})) {
    const auto at = [&](double part) { return std::lerp(strip.start, strip.end, part); };
    // Measures how far supports and loads shift from one edge of the strip to the other. Joists at the
    // edges may have no length, so this compares two joists within the strip. They are half as far
    // apart as the edges, so the result is doubled.
    const double drift = 2 * MeasureDrift(MakeJoist(at(0.25), strip), MakeJoist(at(0.75), strip));
    const int pieces = CountPieces(drift, strip.GetLength() * field_.GetPlanWidth());
    for (int i = 0; i < pieces; ++i) strips_.push_back({at(1.0 * i / pieces), at((i + 1.0) / pieces)});
  }
}

double JoistStrips::GetShare(const WPoint& point) const {
  return axis_.Across(point) / axis_.Across(field_.last.from);
}

// Returns the joist at this position with the loads of this strip. On the edge between two strips,
// the loads of the other strip may differ.
LoadedJoist JoistStrips::MakeJoist(double share, const PlanRange& strip) const {
  std::vector<double> nodes = GetSupportPlaces(share);
  const PlanSegment line = field_.GetJoist(share);
  const double start = axis_.Along(line.from), end = axis_.Along(line.to);
  LoadedJoist joist{share, {}, {}, strip};
  const auto hasRoom = [&] { return nodes.size() < joist.record.locations.size(); };
  const bool freeStart = nodes.front() - start >= GetPlanResolution() && hasRoom();
  if (freeStart) nodes.insert(nodes.begin(), start);
  const bool freeEnd = end - nodes.back() >= GetPlanResolution() && hasRoom();
  if (freeEnd) nodes.push_back(end);

  joist.record.spanCount = static_cast<int>(nodes.size()) - 1;
  joist.record.cantilevers = static_cast<Cantilevers>(freeStart + 2 * freeEnd);
  for (size_t i = 0; i < nodes.size(); ++i) joist.record.locations[i] = static_cast<float>(nodes[i] - nodes.front());
  joist.record.slopeAngle = RadiansToDegrees(static_cast<float>(std::acos(GetSlopeCosine(line))));
  for (const SurfaceLoad& load : surfaces_) AddSurfaceLoad(joist, load, GetMiddle(strip), nodes.front());
  for (const WallLoad& load : walls_) AddWallLoad(joist, load, GetMiddle(strip), nodes.front());
  return joist;
}

void JoistStrips::AddSurfaceLoad(LoadedJoist& joist, const SurfaceLoad& load, double middle, double origin) const {
  std::vector<double> places;
  for (size_t i = 0; i < load.outline.size(); ++i) {
    const auto [from, to] = GetEdge(load.outline, i);
    const double first = GetShare(from), second = GetShare(to);
    if ((first < middle) == (second < middle)) continue;
    places.push_back(std::lerp(axis_.Along(from), axis_.Along(to), (joist.share - first) / (second - first)) - origin);
  }
  if (places.empty()) return;
  double intensity = load.pressure * planSpacing_;
  if (!IsProjectedLoadType(load.type))
    intensity /= field_.GetCrossSlopeCosine() * GetSlopeCosine(field_.GetJoist(joist.share));
  const auto [start, end] = std::ranges::minmax(places);
  CarriedLoad carried = CarriedLoad::Line(load.name, load.type, start, end, intensity, intensity);
  carried.opposes = load.opposes;
  AddCarriedLoad(joist.loads, std::move(carried));
}

void JoistStrips::AddWallLoad(LoadedJoist& joist, const WallLoad& standing, double middle, double origin) const {
  const PlanSegment part = GetLoadedPart(standing);
  const double first = GetShare(part.from), second = GetShare(part.to);
  if ((first < middle) == (second < middle)) return;
  const CarriedLoad& load = standing.load;
  const double along = (joist.share - first) / (second - first);
  const double wallPerJoist =
      planSpacing_ * (load.end - load.start) / (std::fabs(second - first) * field_.GetPlanWidth());
  const double place = std::lerp(axis_.Along(part.from), axis_.Along(part.to), along) - origin;
  CarriedLoad force =
      CarriedLoad::Force(load.name, load.type, place, std::lerp(load.first, load.last, along) * wallPerJoist);
  force.opposes = load.opposes;
  AddCarriedLoad(joist.loads, std::move(force));
}

// If a skew support begins at a corner of the area, the cantilevers of the joists become shorter towards this corner,
// and the joist at the corner has none. The joist next to it has the shortest cantilever. Loads on a span rotate its
// cantilever upward, and the shortest one deflects most in proportion to its length. So this joist may govern, and is
// designed too. Returns the positions of such joists.
std::vector<double> JoistStrips::FindFirstTips() const {
  const auto overhangs = [&](double share) { return MakeJoist(share, strips_.front()).record.cantilevers; };
  const double next = planSpacing_ / field_.GetPlanWidth();
  std::vector<double> shares;
  if (next >= 1) return shares;
  for (const auto& [edge, first] : {std::pair(0.0, next), {1.0, 1 - next}})
    if (overhangs(edge) != overhangs(first)) shares.push_back(first);
  return shares;
}

std::vector<LoadedJoist> JoistStrips::GetJoists() const {
  std::vector<LoadedJoist> joists;
  const std::vector<double> tips = FindFirstTips();
  for (const PlanRange& strip : strips_) {
    std::vector<double> shares{strip.start, strip.end};
    std::ranges::copy_if(tips, std::back_inserter(shares),
                         [&](double tip) { return strip.start < tip && tip < strip.end; });
    for (double share : shares) {
      LoadedJoist joist = MakeJoist(share, strip);
      if (joist.GetShortestSpan() < GetPlanTolerance()) joist = MakeJoist(GetMiddle(strip), strip);
      if (joist.GetShortestSpan() >= GetPlanTolerance())
        AddLeaningJoist(std::move(joist), field_.GetCrossSlopeCosine(), joists);
    }
  }
  return joists;
}

std::vector<double> JoistStrips::GetSupportPlaces(double share) const {
  std::vector<double> places;
  for (const JoistSupport& support : field_.supports)
    places.push_back(axis_.Along(Interpolate(support.bearing.from, support.bearing.to, share)));
  return places;
}

// Returns the positions of a joist's supports. Near a corner where two supports meet, they are moved apart: the span
// approaches 0 there, and the reactions would grow without limit. Within a fifth of the joist spacing from the corner
// the span is kept constant, which gives the right total reaction.
std::vector<float> JoistStrips::GetSupportsWithRoom(const LoadedJoist& joist) const {
  std::vector<float> supports(joist.GetSupports().begin(), joist.GetSupports().end());
  const double nearest = std::min(planSpacing_ / 5 / field_.GetPlanWidth(), 0.5);
  if (std::min(joist.share, 1 - joist.share) >= nearest) return supports;
  const bool first = joist.share < 0.5;
  const std::vector<double> corner = GetSupportPlaces(first ? 0 : 1),
                            real = GetSupportPlaces(std::fabs(!first - nearest));
  for (size_t i = 1; i < supports.size(); ++i) {
    const double span = real[i] - real[i - 1], lack = span - (supports[i] - supports[i - 1]);
    if (lack <= 0 || corner[i] - corner[i - 1] > span / 2) continue;
    for (size_t k = 0; k < supports.size(); ++k) supports[k] += static_cast<float>(k < i ? -lack / 2 : lack / 2);
  }
  return supports;
}

JoistStrips::EdgeReactions JoistStrips::GetEdgeReactions(const PlanRange& strip, double weight) const {
  EdgeReactions found;
  for (size_t i = 0; i < 2; ++i) {
    LoadedJoist joist = MakeJoist(i == 0 ? strip.start : strip.end, strip);
    const double own = weight / GetSlopeCosine(field_.GetJoist(joist.share));
    joist.loads.push_back(
        CarriedLoad::Line("", WMemberLoadType::Dead, 0, joist.record.locations[joist.record.spanCount], own, own));
    found[i] = SolveReactions(GetSupportsWithRoom(joist), joist.loads);
  }
  return found;
}

// Divides a strip until the line loads on its supports are nearly linear. On a
// skew support, the line load follows a curve.
void JoistStrips::CutByReactions(const PlanRange& strip, double weight, int cuts,
                                 const std::vector<ForcesByType>& greatest, std::vector<LoadedStrip>& pieces) const {
  constexpr int mostCuts = 4;
  const double middle = GetMiddle(strip);
  const EdgeReactions whole = GetEdgeReactions(strip, weight);
  if (cuts == mostCuts || IsStraight(whole, GetEdgeReactions({strip.start, middle}, weight)[1], greatest))
    return pieces.push_back({strip, whole});
  CutByReactions({strip.start, middle}, weight, cuts + 1, greatest, pieces);
  CutByReactions({middle, strip.end}, weight, cuts + 1, greatest, pieces);
}

double JoistStrips::GetSpacingAlong(size_t support) const {
  const auto& [member, bearing] = field_.supports[support];
  const PlanAxis along(member.segment);
  return planSpacing_ / field_.GetPlanWidth() * std::fabs(along.Along(bearing.to) - along.Along(bearing.from));
}

std::vector<CarriedLoads> JoistStrips::GetSupportLoads(const std::string& name, double weight) const {
  std::vector<LoadedStrip> pieces;
  std::vector<ForcesByType> greatest(field_.supports.size());
  for (const PlanRange& strip : strips_)
    for (const std::vector<ForcesByType>& reactions : GetEdgeReactions(strip, weight))
      for (size_t i = 0; i < greatest.size(); ++i)
        for (size_t type = 0; type < greatest[i].size(); ++type)
          greatest[i][type] = std::max(greatest[i][type], std::fabs(reactions[i][type]));
  for (const PlanRange& strip : strips_) CutByReactions(strip, weight, 0, greatest, pieces);
  std::vector<CarriedLoads> loads(field_.supports.size());
  for (const auto& [strip, reactions] : pieces) {
    const auto& [atStart, atEnd] = reactions;
    for (size_t i = 0; i < loads.size(); ++i) {
      const auto& [member, bearing] = field_.supports[i];
      const PlanAxis along(member.segment);
      const double from = along.Along(bearing.from), to = along.Along(bearing.to);
      const double joistsPerLength = field_.GetPlanWidth() / planSpacing_ / std::fabs(to - from);
      for (size_t type = 0; type < atStart[i].size(); ++type) {
        CarriedLoad load = CarriedLoad::Line(name, GetForceType(type), std::lerp(from, to, strip.start),
                                             std::lerp(from, to, strip.end), atStart[i][type] * joistsPerLength,
                                             atEnd[i][type] * joistsPerLength);
        load.opposes = OpposesOthers(type);
        load.spacing = 1 / joistsPerLength;
        AddCarriedLoad(loads[i], std::move(load));
      }
    }
  }
  return loads;
}
