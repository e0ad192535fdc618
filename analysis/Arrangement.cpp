#include "analysis/Arrangement.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "common/units/UnitConversion.h"

namespace {
constexpr double SamePlace = 0.001;        // mm or in; places of a member closer to each other than this are merged
constexpr double MergedPointLoads = 10;    // mm; point loads closer than this are merged
constexpr double LongestTaperedPart = 12;  // in; greatest distance between stations of a tapered member
constexpr double ShearShare = 3.0 / 17;

double FindLargest(const std::vector<double>& curve) {
  double largest = 0;
  for (const double value : curve) largest = std::max(largest, std::abs(value));
  return largest;
}

enum class Direction { AlongSlope, OnPlan, AcrossMember };

bool IsFullLength(int distribution) {
  return distribution == LoadCode::FullLine || distribution == LoadCode::FullArea;
}
bool IsArea(int distribution) {
  return distribution == LoadCode::FullArea || distribution == LoadCode::PartialArea;
}
bool IsLinear(int distribution) {
  return distribution == LoadCode::Triangle || distribution == LoadCode::Trapezoid;
}
// Returns the directions in which a load bends a column that is pinned at both ends: 1, -1, or 0 for an
// axial load on the axis or possibly on either side of it. An applied moment bends the column one way
// below its place and the other way above it.
std::vector<int> BendingOf(const LOAD& load) {
  const int sign = (SenseOf(load) & (LiftsUp | Stretches)) != 0 ? -1 : 1;
  if (load.distribution == LoadCode::Moment) return {1, -1};
  if (load.distribution != LoadCode::Axial) return {sign};
  if (load.eitherSide) return {0};
  return {load.eccentricity > 0 ? sign : load.eccentricity < 0 ? -sign : 0};
}

// True if the loads may bend a column in both directions. If an end is fixed or
// free, any two loads may do so somewhere.
bool BendsBothWays(const AnalysisInput& input) {
  std::set<int> ways;
  int bending = 0;
  for (const LOAD& load : input.loads) {
    if (IsMark(load)) continue;
    for (const int way : BendingOf(load)) ways.insert(way), bending += way != 0;
    if (SenseOf(load) == Stretches) return true;
  }
  return input.beam.endConditions == EndConditions::Pinned ? ways.contains(1) && ways.contains(-1) : bending > 1;
}

// True if the load acts downwards along the whole of a beam, or on the axis of a column.
bool PressesEvenly(const LOAD& load, Usage usage) {
  const bool even = IsColumnLike(usage) ? load.distribution == LoadCode::Axial && load.eccentricity == 0
                                        : IsFullLength(load.distribution);
  return even && load.startMagnitude >= 0;
}

class LoadSorter {
 public:
  LoadSorter(const AnalysisInput& input, const MemberModel& model)
      : input_(input), model_(model), opposed_(FindOpposedLoads(input)) {
    places_.resize(model.SpanCount());
    jumps_.resize(model.SpanCount());
    tolerance_ = 1e-5 * model.TotalLength();
  }

  void AddSelfWeight() {
    LOAD load;
    load.startMagnitude = load.endMagnitude = input_.selfWeight;
    if (IsColumnLike(input_.usage)) {
      load.distribution = LoadCode::Axial;
      load.startMagnitude *= static_cast<float>(model_.TotalLength());
    }
    CaseLoads key = KeyOf(load);
    key.selfWeight = true;
    if (input_.taper.empty()) return Add(load, -1, key);
    const float origin = input_.beam.locations[0], length = input_.beam.locations[input_.beam.spanCount] - origin;
    load.distribution = LoadCode::Trapezoid;
    for (size_t i = 1; i < input_.taper.size(); ++i) {
      const TaperedSection &from = input_.taper[i - 1], &to = input_.taper[i];
      load.start = origin + from.share * length;
      load.end = origin + to.share * length;
      load.startMagnitude = input_.selfWeight * from.weight;
      load.endMagnitude = input_.selfWeight * to.weight;
      Add(load, -1, key);
    }
  }

  void Add(const LOAD& load, int source) { Add(load, source, KeyOf(load)); }

  // Adds a load on a bearing, or beyond the first or last support, to the closest support.
  void AddBearingLoad(const LOAD& load, int source) {
    const double x = (load.start - input_.beam.locations[0]) / model_.Cosine();
    const int node = ClosestNode(x);
    const CaseLoads key = KeyOf(load);
    double force = load.startMagnitude;
    if (load.distribution != LoadCode::Point) {
      force = (load.end - load.start) * (load.startMagnitude + load.endMagnitude) / 2;
      if (IsArea(load.distribution)) force *= load.tributaryWidth * input_.areaLoadFactor;
      if (DirectionOf(key.loadType) != Direction::OnPlan) force /= model_.Cosine();
    }
    AddPointOnNode(load, source, key, node, force);
  }

  // Adds a place for which the results are wanted.
  void AddPlace(double planPosition) {
    const double x = (planPosition - input_.beam.locations[0]) / model_.Cosine();
    const int span = SpanAt(x);
    const double local = x - model_.SpanStart(span);
    if (local >= 0 && local <= model_.SpanLength(span)) places_[span].push_back(local);
  }

  void AddPlacesOf(const LOAD& mark) {
    for (const double place : GetPlacesOf(mark, input_.options)) AddPlace(place);
  }

  Arrangement Finish();

 private:
  Direction DirectionOf(int loadType) const;
  CaseLoads KeyOf(const LOAD& load) const;
  CaseLoads& CaseFor(CaseLoads key, unsigned spans);
  void Add(const LOAD& load, int source, const CaseLoads& key);
  void AddDistributed(const LOAD& load, int source, const CaseLoads& key);
  void AddConcentrated(const LOAD& load, int source, const CaseLoads& key);
  void AddPointOnNode(const LOAD& load, int source, CaseLoads key, int node, double force);
  int SpanAt(double x) const;
  int NodeAt(double x) const;
  int ClosestNode(double x) const;
  unsigned SpansBeside(const LOAD& load, int node) const;
  void ListOnNode(CaseLoads& target, const LOAD& load, int source, int node) const;
  std::vector<double> Stations(int span) const;
  std::vector<double> DeflectionPoints(int span) const;

  // A place in the grid of a span for which the results list shear and moment.
  struct Station {
    size_t place;
    bool right;  // true: the value on the right of a jump
  };
  struct ResultPlaces {
    std::vector<SpanGrid> grids;
    std::vector<std::vector<Station>> stations;
    // For each span: the places where deflections are computed, as indices into the grid of the span.
    std::vector<std::vector<size_t>> points;
  };
  ResultPlaces ChoosePlaces();
  LoadCase AnalyzeCase(CaseLoads& loads, const ResultPlaces& places) const;
  void MergePointLoads();

  const AnalysisInput& input_;
  const MemberModel& model_;
  const OpposedLoads opposed_;
  double tolerance_;
  Arrangement arrangement_;
  // By span, measured from its left node: places where results are wanted, and those where the shear or moment jumps.
  std::vector<std::vector<double>> places_, jumps_;
};

Direction LoadSorter::DirectionOf(int loadType) const {
  const WMemberLoadType type = static_cast<WMemberLoadType>(loadType);
  if (GoesWithSlope(type, input_.options.standard)) return Direction::AlongSlope;
  return type == WMemberLoadType::Wind ? Direction::AcrossMember : Direction::OnPlan;
}

CaseLoads LoadSorter::KeyOf(const LOAD& load) const {
  CaseLoads key(model_.SpanCount());
  key.moving = load.loadType == LoadCode::ConcentratedLive;
  key.loadType = static_cast<int>(LoadTypeIndex(load.loadType));
  key.besideMoving = load.loadType == LoadCode::OldLive;
  key.exterior = IsExterior(input_, load);
  key.variable = FindVariableLoad(input_, load, opposed_);
  key.alternative = load.alternative;
  return key;
}

CaseLoads& LoadSorter::CaseFor(CaseLoads key, unsigned spans) {
  key.spans = key.variable.place && key.variable.sense != PressesDown ? AllSpans : spans;
  for (CaseLoads& known : arrangement_.cases) {
    if (known.SameKey(key)) return known;
  }
  return arrangement_.cases.emplace_back(std::move(key));
}

int LoadSorter::SpanAt(double x) const {
  int span = 0;
  while (span + 1 < model_.SpanCount() && x > model_.SpanStart(span + 1)) ++span;
  return span;
}

int LoadSorter::NodeAt(double x) const {
  for (int node = 0; node <= model_.SpanCount(); ++node) {
    const double at = node < model_.SpanCount() ? model_.SpanStart(node) : model_.TotalLength();
    if (std::abs(x - at) <= tolerance_) return node;
  }
  return -1;
}

int LoadSorter::ClosestNode(double x) const {
  const int span = SpanAt(x);
  return x - model_.SpanStart(span) < model_.SpanLength(span) / 2 ? span : span + 1;
}

void LoadSorter::Add(const LOAD& load, int source, const CaseLoads& key) {
  switch (load.distribution) {
    case LoadCode::WallLoadParked: return;
    case LoadCode::Axial: {
      if (!IsColumnLike(input_.usage)) return;
      CaseLoads& target = CaseFor(key, AllSpans);
      target.system.nodes.back().x -= load.startMagnitude;
      target.axialForce += load.startMagnitude;
      if (key.selfWeight || load.eccentricity == 0) return;
      CaseLoads ofMoment = key;
      ofMoment.eitherSide = load.eitherSide;
      CaseLoads& turning = CaseFor(std::move(ofMoment), AllSpans);
      const double moment = double{load.startMagnitude} * load.eccentricity;
      turning.system.nodes.back().moment += moment;
      turning.axialMoment += moment;
      return;
    }
    case LoadCode::Point:
    case LoadCode::Moment: return AddConcentrated(load, source, key);
    default: return AddDistributed(load, source, key);
  }
}

void LoadSorter::AddDistributed(const LOAD& load, int source, const CaseLoads& key) {
  const double c = model_.Cosine(), s = model_.Sine();
  const double origin = input_.beam.locations[0];
  const bool full = IsFullLength(load.distribution);
  const double start = full ? 0 : (load.start - origin) / c;
  const double end = full ? model_.TotalLength() : (load.end - origin) / c;
  if (end - start <= SamePlace) return;
  double first = load.startMagnitude, second = IsLinear(load.distribution) ? load.endMagnitude : load.startMagnitude;
  if (IsArea(load.distribution)) {
    first *= load.tributaryWidth * input_.areaLoadFactor;
    second *= load.tributaryWidth * input_.areaLoadFactor;
  }
  const double slope = (second - first) / (end - start);

  const Direction direction = DirectionOf(key.loadType);
  const double across = direction == Direction::AcrossMember ? 1 : direction == Direction::AlongSlope ? c : c * c;
  const double along = direction == Direction::AcrossMember ? 0 : direction == Direction::AlongSlope ? -s : -c * s;

  for (int span = 0; span < model_.SpanCount(); ++span) {
    const double left = model_.SpanStart(span), length = model_.SpanLength(span);
    const double from = std::max(start - left, 0.0), to = std::min(end - left, length);
    if (to - from <= SamePlace) continue;
    const double w1 = first + slope * (left + from - start), w2 = first + slope * (left + to - start);
    CaseLoads ofSpan = key;
    if (key.variable.place && IsPatterned(input_, load)) {
      ofSpan.variable.place = static_cast<float>(origin + (left + from) * c);
      ofSpan.variable.end = static_cast<float>(origin + (left + to) * c);
    }
    CaseLoads& target = CaseFor(std::move(ofSpan), IsPatterned(input_, load) ? 1u << span : AllSpans);
    target.system.spans[span].push_back({from, to, across * w1, across * w2, along * w1, along * w2, 0});
    target.loads.push_back({span,
                            {source, load.distribution, load.loadType, static_cast<float>(from), static_cast<float>(to),
                             static_cast<float>(w1), static_cast<float>(w2)}});
    places_[span].push_back(from);
    places_[span].push_back(to);
  }
}

void LoadSorter::AddConcentrated(const LOAD& load, int source, const CaseLoads& key) {
  const double x = (load.start - input_.beam.locations[0]) / model_.Cosine();
  const double magnitude = load.startMagnitude;
  const int node = NodeAt(x);
  if (node >= 0 && load.distribution == LoadCode::Point) return AddPointOnNode(load, source, key, node, magnitude);
  if (node >= 0) {
    CaseLoads& target = CaseFor(key, SpansBeside(load, node));
    target.system.nodes[node].moment += magnitude;
    if (model_.HoldsRotation(node)) target.moments.push_back({node, magnitude});
    return ListOnNode(target, load, source, node);
  }

  const int span = SpanAt(x);
  CaseLoads& target = CaseFor(key, IsPatterned(input_, load) ? 1u << span : AllSpans);
  const double local = x - model_.SpanStart(span);
  SpanLoad action{.start = local, .end = local};
  if (load.distribution == LoadCode::Moment) {
    action.moment = magnitude;
  } else if (DirectionOf(key.loadType) == Direction::AcrossMember) {
    action.across1 = magnitude;
  } else {
    action.across1 = magnitude * model_.Cosine();
    action.along1 = -magnitude * model_.Sine();
  }
  target.system.spans[span].push_back(action);
  const float at = static_cast<float>(local);
  target.loads.push_back(
      {span, {source, load.distribution, load.loadType, at, at, load.startMagnitude, load.startMagnitude}});
  if (load.distribution == LoadCode::Point) target.points.push_back({x, magnitude, -1});
  places_[span].push_back(local);
  jumps_[span].push_back(local);
}

// Returns the spans for which a load on a support acts: a pattern load acts if one of the adjacent spans is loaded.
unsigned LoadSorter::SpansBeside(const LOAD& load, int node) const {
  if (!IsPatterned(input_, load)) return AllSpans;
  return (node > 0 ? 1u << (node - 1) : 0) | (node < model_.SpanCount() ? 1u << node : 0);
}

void LoadSorter::AddPointOnNode(const LOAD& load, int source, CaseLoads key, int node, double force) {
  const int last = model_.SpanCount();
  VariableLoad& variable = key.variable;
  const bool bendsNothing = !model_.IsFree(node);
  if (bendsNothing && variable.place && variable.leavesHalf && last > 1 && variable.sense == PressesDown)
    variable = {};
  else if (bendsNothing && variable.place && (last == 1 || variable.sense == PressesDown))
    variable.place.reset(), variable.end = 0;
  CaseLoads& target = CaseFor(std::move(key), SpansBeside(load, node));
  if (DirectionOf(target.loadType) == Direction::AcrossMember) {
    target.system.nodes[node].x += force * model_.Sine();
    target.system.nodes[node].y -= force * model_.Cosine();
  } else {
    target.system.nodes[node].y -= force;
  }
  const bool free = model_.IsFree(node);
  target.points.push_back({node < last ? model_.SpanStart(node) : model_.TotalLength(), force, free ? -1 : node});
  if (load.distribution == LoadCode::Point) ListOnNode(target, load, source, node);
}

void LoadSorter::ListOnNode(CaseLoads& target, const LOAD& load, int source, int node) const {
  const int span = std::min(node, model_.SpanCount() - 1);
  const float at = node == span ? 0 : static_cast<float>(model_.SpanLength(span)), magnitude = load.startMagnitude;
  target.loads.push_back(
      {span, {source, load.distribution, load.loadType, at, at, magnitude, magnitude}, !model_.IsFree(node)});
}

std::vector<double> LoadSorter::Stations(int span) const {
  const double length = model_.SpanLength(span);
  int parts = std::max(input_.stationsPerSpan, 1);
  if (!input_.taper.empty()) {
    const double longest = ToInternalLength(LongestTaperedPart, Imperial, Scale::Inch);
    parts = std::max(parts, static_cast<int>(std::ceil(length / longest)));
  }
  std::vector<double> stations;
  for (int i = 0; i <= parts; ++i) stations.push_back(length * i / parts);
  if (input_.depthAtStart > 0 && input_.taper.empty()) {
    const bool supported = !model_.IsFree(span) && !model_.IsFree(span + 1);
    const double depth = std::min<double>(input_.depthAtStart, supported ? length / 2 : length);
    stations.push_back(depth);
    stations.push_back(length - depth);
  }
  stations.insert(stations.end(), places_[span].begin(), places_[span].end());
  return stations;
}

// Returns evenly spaced points between two supports, or on a cantilever from its support to its end, both included.
std::vector<double> LoadSorter::DeflectionPoints(int span) const {
  const bool cantilever = model_.IsFree(span) || model_.IsFree(span + 1);
  const int count = std::max(input_.deflectionPointsPerSpan, 2);
  std::vector<double> points;
  for (int i = 0; i < count; ++i) {
    points.push_back(model_.SpanLength(span) * (cantilever ? i / (count - 1.0) : (i + 1) / (count + 1.0)));
  }
  return points;
}

// Sorts the places, and merges those that are too close to each other.
std::vector<double> Merge(std::vector<double> places, double length) {
  std::sort(places.begin(), places.end());
  std::vector<double> merged;
  for (double x : places) {
    if (merged.empty() || x - merged.back() > SamePlace) merged.push_back(x);
  }
  merged.front() = 0;
  if (length - merged.back() <= SamePlace) merged.back() = length;
  return merged;
}

size_t Nearest(const std::vector<double>& places, double x) {
  const auto above = std::lower_bound(places.begin(), places.end(), x);
  if (above == places.end()) return places.size() - 1;
  if (above != places.begin() && x - *(above - 1) < *above - x) return above - places.begin() - 1;
  return above - places.begin();
}

Arrangement LoadSorter::Finish() {
  const ResultPlaces places = ChoosePlaces();
  for (CaseLoads& loads : arrangement_.cases) arrangement_.results.cases.push_back(AnalyzeCase(loads, places));
  MergePointLoads();
  return std::move(arrangement_);
}

LoadSorter::ResultPlaces LoadSorter::ChoosePlaces() {
  // How often a place appears in the lists of shears and moments. At a jump, they have a value for each side.
  enum class Shown { No, Once, OnBothSides };
  ResultPlaces places;
  LoadArrangement& results = arrangement_.results;
  const auto beginSpan = [&] {
    results.firstStation.push_back(static_cast<int>(results.station.size()));
    results.firstPoint.push_back(static_cast<int>(results.point.size()));
  };
  for (int span = 0; span < model_.SpanCount(); ++span) {
    beginSpan();
    const std::vector<double> wanted = Stations(span), deflections = DeflectionPoints(span);
    std::vector<double> all = wanted;
    all.insert(all.end(), deflections.begin(), deflections.end());
    places.grids.push_back(model_.MakeGrid(span, Merge(std::move(all), model_.SpanLength(span))));
    const std::vector<double>& x = places.grids.back().x;

    std::vector<Shown> shown(x.size(), Shown::No);
    for (const double station : wanted) shown[Nearest(x, station)] = Shown::Once;
    for (const double jump : jumps_[span]) shown[Nearest(x, jump)] = Shown::OnBothSides;
    std::vector<Station>& stations = places.stations.emplace_back();
    const auto addStation = [&](size_t place, bool right) {
      stations.push_back({place, right});
      results.station.push_back(x[place]);
    };
    for (size_t place = 0; place < x.size(); ++place) {
      if (shown[place] != Shown::No) addStation(place, place == 0);
      if (shown[place] == Shown::OnBothSides) addStation(place, true);
    }
    std::vector<size_t>& points = places.points.emplace_back();
    for (const double point : deflections) {
      points.push_back(Nearest(x, point));
      results.point.push_back(x[points.back()]);
    }
  }
  beginSpan();  // marks the end of the last span
  for (int span = 0; span < model_.SpanCount(); ++span) results.node.push_back(model_.SpanStart(span));
  results.node.push_back(model_.TotalLength());
  return places;
}

LoadCase LoadSorter::AnalyzeCase(CaseLoads& loads, const ResultPlaces& places) const {
  for (int span = 0; span < model_.SpanCount(); ++span) {
    const std::vector<double>& x = places.grids[span].x;
    for (SpanLoad& load : loads.system.spans[span]) {
      load.start = x[Nearest(x, load.start)];
      load.end = x[Nearest(x, load.end)];
    }
  }
  MemberResponse response = model_.Analyze(places.grids, loads.system);
  LoadCase result;
  result.loadType = loads.loadType;
  result.slot = SlotOfType(loads.loadType);
  result.axialForce = response.axialForce;
  // Gravity loads cause vertical reactions only: nothing is designed for the
  // thrust along the slope that would reduce them.
  const bool weight = DirectionOf(loads.loadType) != Direction::AcrossMember;
  result.reaction = std::move(weight ? response.uprightReaction : response.heldReaction);
  for (int span = 0; span < model_.SpanCount(); ++span) {
    for (const Station& station : places.stations[span]) {
      const auto& side = station.right ? response.forces[span].right : response.forces[span].left;
      result.shear.push_back(side[station.place].shear);
      result.moment.push_back(side[station.place].moment);
    }
    for (const size_t place : places.points[span])
      result.deflection.push_back(response.displacement[span][place] * model_.ReferenceFactor());
  }
  result.largest = 2 * (FindLargest(result.moment) + (1 + model_.TotalLength()) * FindLargest(result.shear));
  return result;
}

void LoadSorter::MergePointLoads() {
  std::vector<double> all;
  for (const CaseLoads& loads : arrangement_.cases)
    for (const CaseLoads::OnPoint& point : loads.points) all.push_back(point.x);
  std::sort(all.begin(), all.end());
  const double apart = ToInternalLength(MergedPointLoads, Metric, Scale::Millimetre);
  std::vector<double>& positions = arrangement_.pointPositions;
  for (const double x : all)
    if (positions.empty() || x - positions.back() >= apart) positions.push_back(x);
}
}  // namespace

LiveSense SenseOf(const LOAD& load) {
  const bool negative =
      load.startMagnitude + (IsLinear(load.distribution) ? load.endMagnitude : load.startMagnitude) < 0;
  if (load.distribution == LoadCode::Axial) return negative ? Stretches : Compresses;
  if (load.distribution == LoadCode::Moment) return negative ? TurnsNegative : TurnsPositive;
  return negative ? LiftsUp : PressesDown;
}

bool GoesWithSlope(WMemberLoadType type, OXRDesignCode standard) {
  if (type == WMemberLoadType::SoilDead) return standard == OXRDesignCode::CSA;  // in the US this type is live storage
  return type == WMemberLoadType::Dead || type == WMemberLoadType::Seismic;
}

bool CaseLoads::SameKey(const CaseLoads& other) const {
  return loadType == other.loadType && selfWeight == other.selfWeight && moving == other.moving &&
         besideMoving == other.besideMoving && exterior == other.exterior && variable == other.variable &&
         alternative == other.alternative && eitherSide == other.eitherSide && spans == other.spans;
}

std::vector<double> GetPlacesOf(const LOAD& mark, const AnalysisCustomerOptions& options) {
  const double half = mark.startMagnitude / 2, x = mark.start;
  switch (mark.distribution) {
    case LoadCode::OblongOpening: return {x - half + mark.endMagnitude / 2, x + half - mark.endMagnitude / 2};
    case LoadCode::RoundOpening: {
      if (!options.edgesOfRoundHoles) return {x};
      if (!options.diagonalEdgesOfRoundHoles) return {x - half, x + half};
      const double diagonal = half * std::numbers::sqrt2 / 2;
      return {x - half, x - diagonal, x + diagonal, x + half};
    }
    case LoadCode::SquareOpening:
    case LoadCode::RectangularOpening: return {x - half, x + half};
    default: return {x};
  }
}

Arrangement ArrangeLoads(const AnalysisInput& input, const MemberModel& model, std::optional<float> movedBy) {
  LoadSorter sorter(input, model);
  sorter.AddSelfWeight();
  int index = 0;
  for (const LOAD& load : input.loads) {
    // Loads that are cut off at an opening aren't in the list of analysed loads, so -1 replaces their index.
    const int source = input.loadsAreCut ? -1 : index++;
    if (IsMark(load)) {
      sorter.AddPlacesOf(load);
    } else if (load.loadType != LoadCode::ConcentratedLive) {
      sorter.Add(load, source);
    } else if (movedBy) {
      LOAD moved = load;
      moved.start += *movedBy;
      moved.end += *movedBy;
      sorter.Add(moved, source);
    }
  }
  for (const LOAD& load : input.bearingLoads)
    if (!IsMark(load)) sorter.AddBearingLoad(load, -1);
  Arrangement arrangement = sorter.Finish();
  if (input.options.shearShareOfConcentratedLoad) arrangement.movingShear += ShearShare;
  return arrangement;
}

bool IsLive(const AnalysisInput& input, int loadType) {
  switch (static_cast<WMemberLoadType>(loadType)) {
    case WMemberLoadType::Live:
    case WMemberLoadType::RoofLive: return true;  // in Canada this type is live storage
    case WMemberLoadType::StorageLiveUS: return !input.options.AnalyzeForCSA();
    default: return false;
  }
}

// True if there is a place of the member where both loads act.
static bool Meet(const LOAD& one, const LOAD& other) {
  const auto isPoint = [](const LOAD& load) {
    return load.distribution == LoadCode::Point || load.distribution == LoadCode::Moment;
  };
  if (one.distribution == LoadCode::Axial || IsFullLength(one.distribution) || IsFullLength(other.distribution))
    return true;
  const auto [from, to] = std::minmax(one.start, isPoint(one) ? one.start : one.end);
  const auto [otherFrom, otherTo] = std::minmax(other.start, isPoint(other) ? other.start : other.end);
  const double common = std::min(to, otherTo) - std::max(from, otherFrom);
  return isPoint(one) || isPoint(other) ? common > -SamePlace : common > SamePlace;
}

static unsigned BothSensesOf(const LOAD& load) {
  constexpr unsigned pairs[] = {PressesDown | LiftsUp, TurnsPositive | TurnsNegative, Compresses | Stretches};
  return *std::ranges::find_if(pairs, [&](unsigned pair) { return (pair & SenseOf(load)) != 0; });
}

// Returns the load types whose loads may each act or be absent independently. These are types with applied moments
// or with loads in opposite directions, since one load may relieve the member of another. On a single span, the
// opposite load may be of any type. On several spans, impacts are always included: one of two hoists may be idle.
// Types with nine loads or more aren't included, since so many loads are nearly one long load. AddPartialLoading
// takes care of loads on only one side of an opening.
static std::set<WMemberLoadType> FindLoadsApart(const AnalysisInput& input) {
  constexpr int many = 9;
  if (input.loadsAreCut) return {};
  struct OfType {
    int count = 0;
    unsigned senses = 0;
  };
  std::map<WMemberLoadType, OfType> types;
  unsigned senses = 0;
  for (const LOAD& load : input.loads) {
    if (IsMark(load) || load.distribution == LoadCode::Axial) continue;
    OfType& loads = types[LoadTypeIndex(load.loadType)];
    ++loads.count;
    loads.senses |= SenseOf(load);
    senses |= SenseOf(load);
  }
  const auto oppose = [](unsigned some) { return some != PressesDown && some != LiftsUp; };
  const bool onOneSpan = input.beam.spanCount == 1;
  const auto areApart = [&](WMemberLoadType type, const OfType& loads) {
    if (!onOneSpan && type == WMemberLoadType::Impact) return true;
    return loads.count < many && oppose(onOneSpan ? senses : loads.senses);
  };
  std::set<WMemberLoadType> apart;
  for (const auto& [type, loads] : types)
    if (loads.count > 1 && areApart(type, loads)) apart.insert(type);
  return apart;
}

// True if snow loads may be absent in full. Otherwise, half of a snow load with pattern loading always remains.
static bool MaySnowVanish(const AnalysisInput& input, const OpposedLoads& opposed) {
  if (IsColumnLike(input.usage)) return false;
  if (opposed.elsewhere.contains(WMemberLoadType::Snow)) return true;
  std::set<unsigned> senses;
  for (const LOAD& load : input.loads)
    if (load.loadType == LoadCode::Snow) senses.insert(SenseOf(load));
  return senses.size() > 1;
}

// Finds the loads that oppose each other, so that each of them also acts without the others: downward and upward winds,
// earthquakes and impacts on one place, and winds in opposite directions on different places. On a column, a lateral
// wind may act without axial forces, and eccentric axial forces act on one side of the axis at a time. Loads of a
// numbered wind or earthquake aren't included: all loads with this number act together, even if some of them relieve
// the member of others.
OpposedLoads FindOpposedLoads(const AnalysisInput& input) {
  std::vector<const LOAD*> loads;
  for (const LOAD& load : input.loads) {
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    if (ActsOneWayAtATime(type) && load.alternative == 0) loads.push_back(&load);
  }
  const auto oppose = [](const LOAD& one, const LOAD& other) {
    if ((one.distribution == LoadCode::Axial) != (other.distribution == LoadCode::Axial)) return true;
    if (one.startMagnitude * one.eccentricity * other.startMagnitude * other.eccentricity < 0) return true;
    if ((SenseOf(one) | SenseOf(other)) != BothSensesOf(one)) return false;
    return one.loadType == LoadCode::Wind || Meet(one, other);
  };
  OpposedLoads opposed;
  for (const LOAD* one : loads)
    for (const LOAD* other : loads)
      if (one->loadType == other->loadType && oppose(*one, *other))
        opposed.atOnePlace.insert({LoadTypeIndex(one->loadType), BothSensesOf(*one)});
  opposed.elsewhere = FindLoadsApart(input);
  opposed.snowMayVanish = MaySnowVanish(input, opposed);
  return opposed;
}

VariableLoad FindVariableLoad(const AnalysisInput& input, const LOAD& load, const OpposedLoads& opposed) {
  const WMemberLoadType type = LoadTypeIndex(load.loadType);
  const bool snow = type == WMemberLoadType::Snow, patterned = IsPatterned(input, load);
  const bool isGravity = snow || type == WMemberLoadType::Impact || IsLive(input, static_cast<int>(type));
  const bool isOpposed = load.alternative == 0 && opposed.atOnePlace.contains({type, BothSensesOf(load)});
  if (!isGravity && !isOpposed) return {};
  const bool opposes = load.distribution == LoadCode::Moment || SenseOf(load) == LiftsUp;
  const bool onPart = !IsFullLength(load.distribution) && !input.loadsAreCut;
  const bool isForce = load.distribution == LoadCode::Point || load.distribution == LoadCode::Moment;
  // On several spans, opposed forces of an earthquake may act alone: if it overturns a wall, one end of the
  // wall presses down and the other one lifts.
  const bool onSeveralSpans = input.beam.spanCount > 1;
  const bool mayStandAlone = onSeveralSpans && (patterned ? opposes || onPart : isOpposed && isForce);
  const bool takesFromOthers = load.distribution != LoadCode::Axial && opposed.elsewhere.contains(type);
  const bool byItself = mayStandAlone || (takesFromOthers && !(patterned && onSeveralSpans));
  VariableLoad variable{static_cast<int>(type), SenseOf(load)};
  if (load.distribution == LoadCode::Axial) variable.eccentricity = load.eccentricity;
  if (byItself) {
    const bool everywhere = IsFullLength(load.distribution);
    variable.place = everywhere ? input.beam.locations[0] : load.start;
    variable.end = everywhere ? input.beam.locations[input.beam.spanCount] : isForce ? load.start : load.end;
  }
  variable.leavesHalf = snow && patterned && !opposed.snowMayVanish;
  variable.patterned = patterned && input.beam.spanCount > 1;
  return variable;
}

// True for live loads and snow that the user has marked for pattern loading. Columns can have such loads too, if
// the beams above them have pattern loading.
bool IsPatterned(const AnalysisInput& input, const LOAD& load) {
  if (!load.patterned) return false;
  const WMemberLoadType type = LoadTypeIndex(load.loadType);
  return type == WMemberLoadType::Snow || IsLive(input, static_cast<int>(type));
}

LoadsPresent FindLoads(const AnalysisInput& input) {
  const OpposedLoads opposed = FindOpposedLoads(input);
  LoadsPresent found;
  found.spanCount = input.beam.spanCount;
  found.present[0] = input.selfWeight != 0;
  found.gravityLoadsMayOppose = found.spanCount > 1;
  found.permanentLoadsMayHelp = found.spanCount > 1 || IsColumnLike(input.usage);
  found.bendsBothWays = IsColumnLike(input.usage) && BendsBothWays(input);
  for (const LOAD& load : input.loads) {
    // Next to an opening, any load on the other side of it reduces the shear.
    if (IsOpening(load)) found.permanentLoadsMayHelp = true;
    if (IsMark(load) || load.loadType == LoadCode::ConcentratedLive) continue;
    const int type = static_cast<int>(LoadTypeIndex(load.loadType));
    found.present[type] = true;
    if (IsPatterned(input, load)) found.patterned[type] = true;
    if (SenseOf(load) != PressesDown) found.permanentLoadsMayHelp = true;
    if (type == static_cast<int>(WMemberLoadType::Wind) || type == static_cast<int>(WMemberLoadType::Seismic))
      found.alternatives.insert({load.alternative, type});
    if (const VariableLoad variable = FindVariableLoad(input, load, opposed); variable.sense != 0)
      found.variableLoads.insert(variable);
    if (load.loadType == LoadCode::OldLive) found.oldConcentratedLive = true;
    const bool live = load.loadType == LoadCode::Live || load.loadType == LoadCode::RoofLiveOrStorage;
    if (live && !IsExterior(input, load)) found.allLiveExterior = false;
    const bool gravity = IsLive(input, type) || load.loadType == LoadCode::Snow || load.loadType == LoadCode::Impact;
    if (gravity && !PressesEvenly(load, input.usage)) found.gravityLoadsMayOppose = true;
    // Exterior live loads never act together with snow, so either may govern without the other.
    if (IsExterior(input, load)) found.gravityLoadsMayOppose = true;
  }
  return found;
}

bool IsExterior(const AnalysisInput& input, const LOAD& load) {
  if (!input.options.AnalyzeForCSA()) return false;
  if (load.loadType != LoadCode::Live && load.loadType != LoadCode::RoofLiveOrStorage) return false;
  return load.exterior;
}

FactorSlot SlotOfType(int loadType) {
  return loadType == static_cast<int>(WMemberLoadType::Impact) ? FactorSlot::L : static_cast<FactorSlot>(loadType);
}

bool IsColumnLike(Usage usage) {
  return usage == Usage::Column || usage == Usage::WallStud || usage == Usage::WallPanel;
}
