// Turns loads along one line into a profile: loads that don't overlap, with the same sum everywhere.
#include <algorithm>
#include <cmath>
#include <set>
#include <span>
#include <tuple>

#include "common/loads/WLoadArray.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

using LoadList = std::vector<const WLoad*>;

// The attributes of a merged load. They come from the loads that start or end where it starts.
struct CommonAttributes {
  const WLoad* model = nullptr;  // the first load; merged loads take all other attributes from it
  int block = -1;
  WWindMethod windMethod = WWindMethod::None;

  void Add(const WLoad& load) {
    if (!model) {
      model = &load;
      block = load.GetBlockIndex();
    }
    if (block != load.GetBlockIndex()) block = -2;
    if (windMethod == WWindMethod::None) windMethod = load.GetWindMethod();
  }
  WLoad* AddMerged(WLoadArray& result) const {
    WLoad* merged = result.Add(std::make_unique<WLoad>(*model, WLoadOrigin::Copy));
    merged->SetBlockIndex(block);
    if (windMethod != WWindMethod::None) merged->SetWindMethod(windMethod);
    return merged;
  }
};

// Where a load starts or ends.
struct Edge {
  float position;
  int load;
  bool starts;
};

// A place where loads start or end. `edges`: these starts and ends, in the order of the loads.
struct Breakpoint {
  float position = 0;
  std::span<const Edge> edges;
};

std::vector<Edge> FindEdges(const LoadList& loads) {
  std::vector<Edge> edges;
  edges.reserve(2 * loads.size());
  for (int i = 0; i < static_cast<int>(loads.size()); ++i) {
    edges.push_back({loads[i]->GetStart(), i, true});
    edges.push_back({loads[i]->GetEnd(), i, false});
  }
  std::sort(edges.begin(), edges.end(),
            [](const Edge& a, const Edge& b) { return std::tie(a.position, a.load) < std::tie(b.position, b.load); });
  return edges;
}

std::vector<Breakpoint> FindBreakpoints(std::span<Edge> edges) {
  std::vector<Breakpoint> breakpoints;
  for (auto first = edges.begin(); first != edges.end();) {
    const float position = first->position;
    const auto last =
        std::find_if_not(first + 1, edges.end(), [&](const Edge& edge) { return AreEqual(position, edge.position); });
    std::sort(first, last, [](const Edge& a, const Edge& b) { return a.load < b.load; });
    breakpoints.push_back({position, {first, last}});
    first = last;
  }
  return breakpoints;
}

// The sum of the loads that act at a place, as one straight line. This is much faster
// than asking each load at every breakpoint.
class RunningSum {
 public:
  explicit RunningSum(const LoadList& loads, double origin) : loads_(loads), origin_(origin) {}

  void Start(int load) { Change(load, 1), active_.insert(load); }
  void End(int load) {
    active_.erase(load);
    Change(load, -1);
    if (active_.empty()) constant_ = slope_ = size_ = 0;
  }
  bool IsEmpty() const { return active_.empty(); }
  float GetWidth() const { return loads_[*active_.begin()]->GetTributaryWidth(); }  // width of the first load
  double GetValueAt(double position) const {
    const double value = constant_ + slope_ * (position - origin_);
    return std::abs(value) < 1e-9 * size_ ? 0 : value;  // the loads cancel each other out
  }

 private:
  void Change(int index, int sign) {
    const WLoad& load = *loads_[index];
    const double width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
    const double start = width * load.GetMagnitude(WLoadEnd::Start), end = width * load.GetMagnitude(WLoadEnd::End);
    const double from = load.GetStart(), slope = (end - start) / (load.GetEnd() - from);
    constant_ += sign * (start - slope * (from - origin_));
    slope_ += sign * slope;
    size_ += sign * (std::abs(start) + std::abs(end));
  }

  const LoadList& loads_;
  double origin_, constant_ = 0, slope_ = 0, size_ = 0;
  std::set<int> active_;
};

void MergeLines(const LoadList& all, WLoadArray& result) {
  LoadList loads;
  for (const WLoad* load : all) {
    const bool hasWidth = load->GetDistribution() != WDistribution::Area || load->GetTributaryWidth() != 0;
    const bool hasLength = load->GetStart() < load->GetEnd() && !AreEqual(load->GetStart(), load->GetEnd());
    if (hasWidth && hasLength) loads.push_back(load);
  }
  std::vector<Edge> edges = FindEdges(loads);
  const std::vector<Breakpoint> breakpoints = FindBreakpoints(edges);
  if (breakpoints.empty()) return;
  RunningSum sum(loads, breakpoints[0].position);
  for (size_t i = 0; i + 1 < breakpoints.size(); ++i) {
    const Breakpoint &at = breakpoints[i], &next = breakpoints[i + 1];
    CommonAttributes common;
    for (const Edge& edge : at.edges) {
      common.Add(*loads[edge.load]);
      if (!edge.starts) sum.End(edge.load);
    }
    for (const Edge& edge : at.edges) {
      if (edge.starts) sum.Start(edge.load);
    }
    if (sum.IsEmpty()) continue;
    const bool area = common.model->GetDistribution() == WDistribution::Area;
    const float width = area ? sum.GetWidth() : 1;
    const double start = sum.GetValueAt(at.position) / width, end = sum.GetValueAt(next.position) / width;
    if (start == 0 && end == 0) continue;
    WLoad* merged = common.AddMerged(result);
    merged->SetStart(at.position);
    merged->SetEnd(next.position);
    merged->SetMagnitudes(static_cast<float>(start), static_cast<float>(end));
    if (area) merged->SetTributaryWidth(width);
  }
}

// Point loads at one place. The forces of two wall ends act on one post if they are close together and on the same side
// of it. Forces on opposite sides stay separate.
struct PointGroup {
  float position = 0, endOffset = 0;
  LoadList loads;
};

bool StandTogether(const PointGroup& group, const WLoad& load) {
  const float offset = load.GetForce().endOffset, product = group.endOffset * offset;
  if (product < -0.001f) return false;
  if (offset == 0) return AreEqual(group.position, load.GetStart());
  const float inches = product > 0.001f ? 5.5f : 1.25f;
  return AreEqual(group.position, load.GetStart(), ToInternalLength(inches, Imperial, Scale::Inch));
}

std::vector<PointGroup> GroupPoints(LoadList loads) {
  std::stable_sort(loads.begin(), loads.end(),
                   [](const WLoad* a, const WLoad* b) { return a->GetStart() < b->GetStart(); });
  const float farthest = ToInternalLength(6, Imperial, Scale::Inch);
  std::vector<PointGroup> groups;
  for (const WLoad* load : loads) {
    auto group = groups.rbegin();
    while (group != groups.rend() && !StandTogether(*group, *load)) {
      const bool tooFar = load->GetStart() - group->position > farthest;
      group = tooFar ? groups.rend() : std::next(group);
    }
    if (group == groups.rend()) {
      groups.push_back({load->GetStart(), load->GetForce().endOffset, {load}});
    } else {
      group->loads.push_back(load);
    }
  }
  return groups;
}

// Returns the force with overstrength for the wall ends at one post. It is the greater of two sums: in one the upward
// forces count with overstrength, in the other the downward ones.
float GetOverstrengthSum(const LoadList& loads, float divisor) {
  float first = 0, second = 0;
  for (const WLoad* load : loads) {
    if (load->GetForceKind() != WForceKind::HoldDown) continue;
    const float force = load->GetMagnitude(WLoadEnd::Start);
    const float overstrength = std::copysign(load->GetForce().overstrengthValue, force);
    if (force == 0) continue;
    first += force < 0 ? force / divisor : overstrength;
    second += force < 0 ? overstrength : force / divisor;
  }
  return std::abs(second) < std::abs(first) ? first : second;
}

void MergePoints(const LoadList& loads, float divisor, WLoadArray& result) {
  for (const PointGroup& group : GroupPoints(loads)) {
    const auto fromAbove = [](const WLoad* load) { return load->GetSourceKind() == WLoadSource::CarriedFromAbove; };
    const auto own = std::find_if_not(group.loads.begin(), group.loads.end(), fromAbove);
    CommonAttributes common;
    float force = 0;
    for (const WLoad* load : group.loads) {
      common.Add(*load);
      force += load->GetMagnitude(WLoadEnd::Start);
    }
    common.model = own == group.loads.end() ? group.loads.back() : *own;
    WLoad* merged = common.AddMerged(result);
    merged->SetStart(group.position);
    merged->SetEnd(group.position);
    merged->SetMagnitudes(force);
    const float overstrength = GetOverstrengthSum(group.loads, divisor);
    const bool changed = overstrength != merged->GetForce().overstrengthValue;
    if (changed && merged->GetLoadType() != WLoadType::Dead) merged->EditForce().overstrengthValue = overstrength;
  }
}

// Adds up the forces on a shear line. Their sum acts at the place of the force on the lowest level.
void AddLineForces(const LoadList& loads, WLoadArray& result) {
  WLoad* sum = result.AddCopy(*loads.front());
  for (const WLoad* load : LoadList(loads.begin() + 1, loads.end())) {
    const bool lower = load->GetLevel() < sum->GetLevel();
    const bool shorter = load->GetLevel() == sum->GetLevel() && load->GetLength() < sum->GetLength();
    if (lower || shorter) {
      sum->SetLevel(load->GetLevel());
      sum->SetStart(load->GetStart());
      sum->SetEnd(load->GetEnd());
    }
    for (WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End}) {
      sum->SetMagnitude(end, sum->GetMagnitude(end) + load->GetMagnitude(end));
    }
  }
}

}  // namespace

WLoadArray WLoadArray::MergeOverlappingLoads(float endForceDivisor) const {
  WLoadArray result;
  for (WDistribution distribution :
       {WDistribution::None, WDistribution::Point, WDistribution::Line, WDistribution::Area, WDistribution::Moment}) {
    LoadList loads;
    for (const WLoad* load : *this) {
      if (load->GetDistribution() == distribution) loads.push_back(load);
    }
    if (loads.empty()) continue;
    const bool points = distribution == WDistribution::Point;
    if (points && loads.front()->GetForceKind() == WForceKind::LineForce)
      AddLineForces(loads, result);
    else if (points || distribution == WDistribution::Moment)
      MergePoints(loads, endForceDivisor, result);
    else
      MergeLines(loads, result);
  }
  return result;
}
