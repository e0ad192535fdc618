// The part of the design of a building that is about its columns: how each of them stands below its beams, and which
// section is large enough for the bearings above and below it.
#include "member/results/MemberDesignData.h"
#include "memberapp/concept/run/BuildingDesign.h"

// Returns the beams on a column with their widths. Leaves out beams for which no section was found: their width isn't
// known, and the user has to change them anyway.
ColumnTop BuildingDesign::GetColumnTop(PlanItem column, bool ofLevel) const {
  ColumnTop top = columnTops_.at(column);
  std::erase_if(top.beams, [&](const BeamOnColumn& beam) {
    return plan.groups[plan.GetGroup(beam.item)].designed && !HasSection(beam.item, ofLevel);
  });
  for (BeamOnColumn& beam : top.beams) beam.width = GetSize(beam.item, ofLevel).width;
  return top;
}

// Returns how a column stands below its beams. If their sections or that of the column aren't known, its width counts
// for their bearing, as in a wall.
ColumnStance BuildingDesign::FindStance(PlanItem column, bool ofLevel) const {
  if (columnTops_.at(column).beams.empty()) return ColumnStance::NoBeams;
  const ColumnTop top = GetColumnTop(column, ofLevel);
  const Size size = GetSize(column, ofLevel);
  if (top.beams.empty() || !(size.width > 0 && size.depth > 0)) return ColumnStance::WidthAlong;
  return FindColumnStance(top, size.width);
}

// Returns the size of a column along the beams on it as `width`, and across them as `depth`.
BuildingDesign::Size BuildingDesign::GetSizeAlongBeams(PlanItem column, bool ofLevel) const {
  const Size size = GetSize(column, ofLevel);
  return FindStance(column, ofLevel) == ColumnStance::DepthAlong ? Size{size.depth, size.width} : size;
}

// Returns whether the depth of a column lies along the beam on which it stands. A column can't stand in two directions,
// so this depends on the beams on top of it.
bool BuildingDesign::StandsWithDepthAlong(PlanItem column, PlanItem beamBelow, bool ofLevel) const {
  const PlanSegment below = plan.GetSegment(beamBelow);
  const ColumnStance stance = FindStance(column, ofLevel);
  if (stance == ColumnStance::DepthAlong)
    return AreParallel(GetColumnTop(column, ofLevel).beams.front().segment, below);
  const Size size = GetSize(column, ofLevel);
  return stance == ColumnStance::NoBeams && size.depth > size.width && size.width > 0 &&
         !columnTops_.at(column).HasWallAlong(below);
}

std::vector<PlanItem> BuildingDesign::FindColumnsAlongBeams(int level) const {
  std::vector<PlanItem> columns;
  for (const auto& [task, own] : tasks_) {
    if (task.item.kind != PlanItemKind::Column || task.record.level != level || !own || !GetSection(task)) continue;
    const Size size = GetSize(task.item, task.hasSectionOfLevel);
    if (std::fabs(size.width - size.depth) > GetPlanResolution() &&
        (task.supports[0].depthAlongBeam || FindStance(task.item, task.hasSectionOfLevel) == ColumnStance::DepthAlong))
      columns.push_back(task.item);
  }
  std::ranges::sort(columns);
  return columns;
}

// Returns the result of a column if its load is eccentric along its width b. Returns null if the load can only be
// eccentric along d, or if the standard has no such check for this section.
const SizedMember* BuildingDesign::DesignAlongWidth(const MemberTask& column, const IProduct& section) {
  if (FindStance(column.item, column.hasSectionOfLevel) != ColumnStance::CheckedBoth ||
      !designer_.CanBeLoadedAlongWidth(column, section))
    return nullptr;
  const SizedMember& sized = designer_.Design(MemberDesigner::LoadAlongWidth(column), &section);
  return sized.section ? &sized : nullptr;
}

// Returns the first of these columns that fails with this section: either a beam fails in bearing on it, or the column
// fails if the load of its beams is eccentric along its width. The sections that are being tried have to be in
// ownSections_.
std::optional<PlanItem> BuildingDesign::FindFailingBelowBeams(std::span<const MemberTask> columns,
                                                              const IProduct& section, bool ofLevel) {
  for (MemberTask column : columns) {
    column.hasSectionOfLevel = ofLevel;
    const SizedMember* sized = DesignAlongWidth(column, section);
    if (sized && !sized->passed) return column.item;
  }
  const auto isHere = [&](const MemberTask::Support& below) {
    return below.group != NoSlot && std::ranges::count(columns, below.member, &MemberTask::item) > 0;
  };
  std::vector<SizedTask> beams;
  for (const SizedTask& one : tasks_)
    if (one.task.item.kind == PlanItemKind::Beam && std::ranges::any_of(one.task.supports, isHere))
      beams.emplace_back(one).task.hasSectionOfLevel = ofLevel;
  SetSupportSizes(beams);
  for (const SizedTask& beam : beams) {
    if (!(FindFailedBearing(beam).ratio > 0)) continue;
    const std::vector<BearingOutcome>& bearings = designer_.Design(beam.task, FindSection(beam.task)).bearings;
    for (size_t i = 0; i < bearings.size(); ++i)
      if (isHere(beam.task.supports[i]) &&
          std::max({bearings[i].ratio, bearings[i].ratioUnderLoads, bearings[i].ratioInFire}) > 1)
        return beam.task.supports[i].member;
  }
  return {};
}

// Returns whether the beams on these columns pass in bearing if the columns have this section, and whether the columns
// pass if the load of these beams is eccentric along their width.
bool BuildingDesign::PassesBelowBeams(std::vector<MemberTask>& columns, const IProduct& section) {
  for (const MemberTask& column : columns) ownSections_.insert_or_assign(column.item, WProduct(section));
  std::optional<PlanItem> failing;
  for (const bool ofLevel : HasSectionsOfLevels() ? std::vector{false, true} : std::vector{false}) {
    // The column that failed with the last section stands first: it will probably fail with this one, too.
    failing = FindFailingBelowBeams(std::span(columns).first(1), section, ofLevel);
    if (!failing) failing = FindFailingBelowBeams(columns, section, ofLevel);
    if (failing) break;
  }
  ownSections_.clear();
  if (failing) {
    const auto found = std::ranges::find(columns, *failing, &MemberTask::item);
    std::rotate(columns.begin(), found, found + 1);
  }
  return !failing;
}

// Returns whether the feet of these columns pass in bearing on the beams below them if the columns have this section.
bool BuildingDesign::PassesOnBeams(const std::vector<MemberTask>& columns, const IProduct& section) {
  for (const MemberTask& column : columns) ownSections_.insert_or_assign(column.item, WProduct(section));
  const bool hasSectionsOfLevels = HasSectionsOfLevels();
  const auto fails = [&](MemberTask column, bool ofLevel) {
    column.hasSectionOfLevel = ofLevel;
    SetSupportSizes(column);
    return designer_.Design(column, &section).failedBearing.ratio > 0;
  };
  const bool passes = std::ranges::none_of(columns, [&](const MemberTask& column) {
    return !column.onGround && (fails(column, false) || (hasSectionsOfLevels && fails(column, true)));
  });
  ownSections_.clear();
  return passes;
}

// The columns of a group got the lightest section that is strong enough. If beams fail in bearing on them, or if they
// fail with a load that is eccentric along their width, they get the next heavier section with which all of these pass.
// The same if their feet fail in bearing on the beams below. If there is no such section, the present one stays.
// Returns true if a section has changed.
bool BuildingDesign::EnlargeColumns(int group) {
  GroupSizing sizing(designer_);
  std::vector<MemberTask> columns;
  bool changed = false;
  for (int level = plan.GetLevelCount() - 1; level >= 0; --level) {
    const size_t above = columns.size();
    for (const auto& [task, own] : tasks_) {
      if (!own || task.record.group != group || task.record.level != level) continue;
      columns.push_back(task);
      sizing.Add(task);
    }
    if (columns.size() == above) continue;
    GroupOutcome& outcome = outcomes[level].at(group);
    if (!outcome.section || !outcome.passed) return changed;
    const bool belowBeams = PassesBelowBeams(columns, *outcome.section),
               onBeams = PassesOnBeams(columns, *outcome.section),
               belowJoists = sizing.PassesBelowJoists(*outcome.section);
    const auto find = [&](bool withFeet) {
      const auto suits = [&](const IProduct& section) {
        return (!belowJoists || sizing.PassesBelowJoists(section)) && (!withFeet || PassesOnBeams(columns, section)) &&
               PassesBelowBeams(columns, section);
      };
      return sizing.FindHeavier(*outcome.section, suits, goOn_);
    };
    std::optional<GroupOutcome> found;
    if (!belowBeams || !onBeams) found = find(true);
    if (!found && !belowBeams) found = find(false);
    if (found) {
      outcome = *found;
      leastColumns_.insert_or_assign({level, group}, *found->section);
      changed = true;
    }
    if (std::ranges::none_of(tasks_, [&](const SizedTask& one) {
          return one.sized && one.task.record.group == group && one.task.record.level < level;
        }))
      finals_[group] = outcome;
  }
  return changed;
}

bool BuildingDesign::EnlargeColumns() {
  bool changed = false;
  for (const int group : plan.groups.Slots())
    if (GetPlanItemKind(plan.GetGroupKind(group)) == PlanItemKind::Column && GetOutcome(group).section)
      changed |= EnlargeColumns(group);
  return changed;
}

// Checks columns below corners and wider beams with a load that is eccentric along their width b. The results list the
// worse direction. But columns that fail only in this direction stay as they are, and are named in a message.
void BuildingDesign::CheckColumnsAlongWidth() {
  for (auto& [task, own] : tasks_) {
    const int group = task.record.group;
    if (task.item.kind != PlanItemKind::Column || !own || !GetOutcome(group).section) continue;
    const auto design = [&](const IProduct& section, bool ofLevel) {
      ownSections_.insert_or_assign(task.item, WProduct(section));
      MemberTask column = task;
      column.hasSectionOfLevel = ofLevel;
      const SizedMember* sized = DesignAlongWidth(column, section);
      if (!sized && FindStance(task.item, ofLevel) == ColumnStance::CheckedBoth) uncheckedAlongWidth.insert(task.item);
      const bool failsOnlyAlongWidth = sized && !sized->passed && designer_.Design(task, &section).passed;
      if (failsOnlyAlongWidth) {
        const std::vector<BeamOnColumn> beams = GetColumnTop(task.item, ofLevel).beams;
        const bool corner = std::ranges::any_of(
            beams, [&](const BeamOnColumn& beam) { return !AreParallel(beam.segment, beams.front().segment); });
        const float ratio = sized->governing.ratio;  // up to 1 if the section breaks a rule that has no ratio
        WeakMembers::Note(corner ? weak.belowCorners : weak.belowWiderBeams, task.item,
                          ratio > 1 ? ratio : NoResistance);
      }
      ownSections_.clear();
      return failsOnlyAlongWidth ? nullptr : sized;
    };
    for (int level = 0; level <= task.record.level; ++level)
      if (const auto listed = outcomes[level].find(group); listed != outcomes[level].end() && listed->second.section)
        if (const SizedMember* sized = design(*listed->second.section, true))
          listed->second.Add(task.record.name, *sized);
    GroupOutcome& final = finals_.at(group);
    const SizedMember* sized = design(*final.section, false);
    if (!sized) continue;
    final.Add(task.record.name, *sized);
    if (sized->governing.ratio > designer_.Design(task, &*final.section).governing.ratio)
      task = MemberDesigner::LoadAlongWidth(task);
  }
}

// Two beams in one line that meet on a column share its length in proportion to what they need. Finds beams that fail
// if the joint is above the middle of the column instead.
void BuildingDesign::FindUnevenJoints() {
  struct End {
    PlanItem beam;
    PlanSegment line;
    float length;          // of the column along the beam
    float own, withLoads;  // bearing ratios on half of this length, without and with the loads right above the column
  };
  std::map<PlanItem, std::vector<End>> columns;
  for (const SizedTask& one : tasks_) {
    const IProduct* section = FindSection(one.task);
    if (one.task.item.kind != PlanItemKind::Beam || !section || FindFailedBearing(one).ratio > 0) continue;
    for (const int point : {0, one.task.record.spanCount}) {
      MemberTask halved = one.task;
      MemberTask::Support& column = halved.supports[point];
      if (column.loadLength <= 0) continue;
      column.width = column.loadLength / 2;
      const auto getRatio = [&] {
        return halved.loads.empty() ? 0 : designer_.Design(halved, section).bearings.at(point).ratio;
      };
      const float withLoads = getRatio(), place = one.task.record.locations[point];
      std::erase_if(halved.loads, [&](const LOAD& load) {
        return load.distribution == LoadCode::Point && std::fabs(load.start - place) < GetPlanResolution();
      });
      columns[column.member].push_back(
          {one.task.item, plan.GetSegment(one.task.item), column.loadLength, getRatio(), withLoads});
    }
  }
  for (const auto& [column, ends] : columns)
    for (const End& end : ends)
      for (const End& other : ends) {
        if (&end == &other || !AreParallel(end.line, other.line)) continue;
        // The plan assigns a column or load above the joint to one of the beams, but it presses on both.
        const float above = end.withLoads - end.own + other.withLoads - other.own;
        if (end.own + above / 2 > 1)
          unevenJoints.push_back({end.beam, column, end.length * end.own / (end.own + other.own)});
      }
}
