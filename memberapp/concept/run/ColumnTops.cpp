#include "memberapp/concept/run/ColumnTops.h"

#include "analysis/CarriedLoads.h"

namespace {

// The bearing of one beam on a column.
struct Bearing {
  const BearingBeam& beam;
  size_t point;  // index of the beam's support on this column
  PlanSegment segment;
  int loadTransfer;
  BearingOutcome outcome;  // result if the bearing is as long as the column is wide
  // The bearing ratio by line loads beyond the joint with the next beam. `outcome` leaves it out.
  float beyondJoint = 0;

  const MemberTask::Support& GetSupport() const { return beam.task.supports[point]; }
  bool EndsHere() const { return point == 0 || static_cast<int>(point) == beam.task.record.spanCount; }
  float GetWidth() const {
    const float width = beam.section->GetSection()->b * static_cast<float>(std::max(beam.section->plies, 1));
    return GetSupport().depth > 0 ? std::min(width, GetSupport().depth) : width;
  }
};

BearingOutcome Check(MemberDesigner& designer, const MemberTask& task, const IProduct* section, size_t point) {
  const std::vector<BearingOutcome> bearings =
      section ? designer.Design(task, section).bearings : designer.AnalyzeWithoutSection(task).bearings;
  return point < bearings.size() ? bearings[point] : BearingOutcome();
}

// Several beams may bear on the same column. Returns this beam with the reactions of the others as additional point
// loads above the column. `getPart(other)`: the share of the other beam's reactions that is added.
template <class GetPart>
MemberTask JoinLoads(const Bearing& bearing, const std::vector<Bearing>& all, GetPart&& getPart) {
  CarriedLoads loads;
  MemberTask task = bearing.beam.task;
  const float at = task.record.locations[bearing.point];
  for (const Bearing& other : all) {
    const float part = &other == &bearing ? 0 : getPart(other);
    for (size_t type = 0; part > 0 && type < other.outcome.reactions.size(); ++type)
      AddCarriedLoad(
          loads, CarriedLoad::Force("", static_cast<WMemberLoadType>(type), at, part * other.outcome.reactions[type]));
  }
  for (const LOAD& load : MakeBendingLoads(loads, task.record)) task.loads.push_back(load);
  return task;
}

// Beams that meet on a column share its top, or lie on one another. Returns the ratio of force to bearing strength if
// this beam also had to carry reactions of the others. `getPart(other)`: the factor for the reaction of another beam, 0
// if it doesn't count. If the wood of the other beam is weaker, its reaction needs a larger area, so its factor is
// greater than 1. The reactions are added up in each load combination. Canada: the wood of each beam keeps its own
// factor for load duration. A beam with dead load isn't stronger because the beam next to it has live load.
template <class GetPart>
float AddUp(MemberDesigner& designer, const Bearing& bearing, const std::vector<Bearing>& all, GetPart&& getPart) {
  const MemberTask task = JoinLoads(bearing, all, getPart);
  if (task.loads.size() == bearing.beam.task.loads.size()) return bearing.outcome.ratio;
  const SizedMember& joined = designer.Design(task, bearing.beam.section);
  if (joined.combinations.empty()) return joined.bearings.at(bearing.point).ratio - bearing.beyondJoint;
  float ratio = 0;
  for (const StrengthCombination& combination : joined.combinations) {
    float force = 0;
    for (const Bearing& other : all)
      force += (&other == &bearing ? 1 : getPart(other)) * combination.GetForceByDuration(other.outcome.reactions);
    ratio = std::max(ratio, force / bearing.outcome.capacity);
  }
  return ratio;
}

// Returns which share of a column's top the beams on it need together. Above 1 they have too little room.
float FindSharedRatio(MemberDesigner& designer, const Bearing& bearing, const std::vector<Bearing>& all) {
  const auto getStrength = [&](const Bearing& other) {
    return other.beam.section ? bearing.outcome.capacity / other.outcome.capacity : 1;
  };
  const auto crosses = [&](const Bearing& other) { return !bearing.EndsHere() && !other.EndsHere(); };
  // Beams in one line share the length of the column's top, so their ratios add up. Beams that cross lie on one
  // another, so the lowest one has to carry the reactions of all.
  const float inLine = AddUp(designer, bearing, all, [&](const Bearing& other) {
    return crosses(other) || AreParallel(bearing.segment, other.segment) ? getStrength(other) : 0;
  });
  // A beam can only rest on beams with a lower load-transfer number, which its design group has. So where beams cross
  // on a column, the one with the lower number lies below. It is compressed between the other beam and the column, even
  // if it is the weaker one.
  const MemberTask lower = JoinLoads(bearing, all, [&](const Bearing& other) {
    return crosses(other) && bearing.loadTransfer < other.loadTransfer ? 1.0f : 0.0f;
  });
  float ratio = inLine;
  if (lower.loads.size() > bearing.beam.task.loads.size()) {
    const BearingOutcome below = Check(designer, lower, bearing.beam.section, bearing.point);
    ratio = std::max({ratio, below.ratio, below.ratioUnderLoads});
  }
  if (!(bearing.GetSupport().depth > 0)) return ratio;
  // Beams at an angle to one another lie side by side on the column. Together they need no more than its area.
  const float sideBySide = AddUp(designer, bearing, all, [&](const Bearing& other) {
    return other.beam.section ? getStrength(other) * other.GetWidth() / bearing.GetWidth() : 1;
  });
  return std::max(ratio, sideBySide * bearing.GetWidth() / bearing.GetSupport().depth);
}

// Two beams in one line may end on the same column. Each was checked with line loads up to the far edge of the column.
// But they act on it only up to the joint of the two. Corrects the results for that.
void EndLoadsAtJoints(MemberDesigner& designer, std::vector<Bearing>& all) {
  std::vector<float> parts;  // of the column's length, by beam
  for (const Bearing& bearing : all) {
    float sum = 0;
    for (const Bearing& other : all)
      if (other.beam.section && other.EndsHere() && AreParallel(bearing.segment, other.segment))
        sum += other.outcome.ratio;
    parts.push_back(bearing.beam.section && bearing.EndsHere() ? bearing.outcome.ratio / sum : 1);
  }
  for (size_t i = 0; i < all.size(); ++i) {
    if (parts[i] >= 1) continue;
    BearingOutcome& outcome = all[i].outcome;
    MemberTask task = all[i].beam.task;
    task.supports[all[i].point].width *= parts[i];
    const BearingOutcome shorter = Check(designer, task, all[i].beam.section, all[i].point);
    const float ratio = shorter.ratio * shorter.capacity / outcome.capacity;
    all[i].beyondJoint = outcome.ratio - ratio;
    outcome.ratio = ratio;
    outcome.reactions = shorter.reactions;
  }
}

// Returns the bearing length at which the reaction of this beam alone has the given ratio to its bearing
// strength. Beams that rest on the same column share its top. So each is then checked with a shorter
// length, at which it reaches the ratio of all of them together. The bearing strength depends on the length
// too, so the length is found in several steps.
float FindLength(MemberDesigner& designer, const Bearing& bearing, float ratio) {
  constexpr int mostSteps = 8;
  constexpr float exact = 0.0005f;
  MemberTask task = bearing.beam.task;
  float& length = task.supports[bearing.point].width;
  float found = bearing.outcome.ratio;
  for (int step = 0; step < mostSteps && std::fabs(found / ratio - 1) > exact; ++step) {
    length *= found / ratio;
    found = Check(designer, task, bearing.beam.section, bearing.point).ratio;
  }
  return length;
}

}  // namespace

void ShareColumnTops(const ConceptPlan& plan, MemberDesigner& designer, const std::vector<BearingBeam>& beams) {
  std::map<PlanItem, std::vector<Bearing>> columns;
  for (const BearingBeam& beam : beams) {
    for (size_t point = 0; point < beam.task.supports.size(); ++point) {
      const MemberTask::Support& support = beam.task.supports[point];
      if (support.group == NoSlot || support.member.kind != PlanItemKind::Column || !(support.width > 0)) continue;
      const BearingOutcome outcome = Check(designer, beam.task, beam.section, point);
      // Leaves out bearings on which nothing presses, or whose strength isn't known.
      if (beam.section && !(outcome.ratio > 0 && outcome.capacity > 0)) continue;
      columns[support.member].push_back(
          {beam, point, plan.GetSegment(beam.task.item), plan.groups[beam.task.record.group].loadTransfer, outcome});
    }
  }
  std::vector<std::pair<MemberTask::Support*, float>> lengths;
  for (auto& [column, bearings] : columns) {
    if (bearings.size() < 2) continue;
    EndLoadsAtJoints(designer, bearings);
    for (const Bearing& bearing : bearings) {
      if (!bearing.beam.section) continue;
      const float ratio = FindSharedRatio(designer, bearing, bearings), whole = bearing.GetSupport().width;
      float length = FindLength(designer, bearing, ratio);
      // US: a fire takes the part `lost` from the bearing length of a beam that runs on over the
      // column. The beams on the column share only what remains. The check of each beam deducts `lost`
      // again, so its length has to include `lost`.
      if (const float lost = bearing.outcome.lostInFire; lost > 0 && ratio <= 1 && !bearing.EndsHere())
        length = std::lerp(std::min(lost, whole), whole, length / whole);
      lengths.emplace_back(&bearing.beam.task.supports[bearing.point], length);
    }
  }
  for (const auto& [support, length] : lengths) {
    support->loadLength = support->width;
    support->width = length;
  }
}
