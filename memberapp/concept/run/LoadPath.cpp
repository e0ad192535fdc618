#include "memberapp/concept/run/LoadPath.h"

#include "common/units/AreaLoads.h"
#include "member/records/DesignGroupValues.h"
#include "member/results/SharingSpacing.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/run/JoistStrips.h"
#include "memberapp/concept/run/WideJoists.h"

namespace {

using enum PlanItemKind;

LoadsByType AddUp(const ForcesByType& forces) {
  LoadsByType sums;
  for (size_t type = 0; type < sums.size(); ++type)
    sums[type] = static_cast<float>(GetWhole(forces, GetForceType(type)));
  return sums;
}

// Returns the forces of a column or wall on the ground. For each load type, `peak` is the greatest compression. It is
// the uplift if there is no compression, and also for winds and earthquakes whose uplift is larger. An earthquake can
// cause compression at one place and uplift at another, so opposite loads of the same type are also added up before
// they are compared.
BaseReaction MakeBaseReaction(const ForcesByType& whole, const ForcesByType& least, const ForcesByType& greatest) {
  BaseReaction reaction{AddUp(whole)};
  for (size_t type = 0; type < reaction.peak.size(); ++type) {
    const size_t other = type + CarriedTypeCount;
    double low = std::min(least[type], least[other]), high = greatest[type];
    if (OpposesOthers(other)) {
      low = std::min(low, least[type] + least[other]);
      high = std::max({high, greatest[other], greatest[type] + greatest[other]});
    }
    const bool lifts = OpposesOthers(other) ? -low > high : high <= NoForce;
    reaction.peak[type] = static_cast<float>(lifts ? low : high);
    if (OpposesOthers(other) && low < 0 && high > 0) reaction.reversed[type] = static_cast<float>(lifts ? high : low);
  }
  return reaction;
}

CarriedLoad OwnWeight(const std::string& name, double length, double atStart, double atEnd) {
  return CarriedLoad::Line(name, WMemberLoadType::Dead, 0, length, atStart, atEnd);
}

class Walk {
 public:
  Walk(const ConceptPlan& plan, const SizeMembers& size, bool withLiveOfRoofs)
      : plan_(plan), index_(plan), size_(size), withLiveOfRoofs_(withLiveOfRoofs) {}

  LoadPath Run() {
    for (level_ = plan_.GetLevelCount() - 1; level_ >= 0; --level_) {
      PlacePlanLoads();
      for (PlanItemKind kind : {JoistArea, Beam, Column, Wall})
        for (const auto& [group, members] : GetGroups(kind))
          if (!Carry(group, members)) return {};
    }
    path_.complete = true;
    return std::move(path_);
  }

 private:
  using Members = std::vector<const PlacedMember*>;

  std::vector<std::pair<int, Members>> GetGroups(PlanItemKind kind) const {
    std::vector<std::pair<int, Members>> groups;
    for (const PlacedMember& member : index_.Get(kind, level_)) {
      const int group = plan_.GetGroup(member.item);
      const auto known = std::ranges::find(groups, group, &std::pair<int, Members>::first);
      (known == groups.end() ? groups.emplace_back(group, Members()) : *known).second.push_back(&member);
    }
    return groups;
  }

  // Hands the loads of one group down. This can be done for all its members at once, because they never support each
  // other: the beams of a group have the same load-transfer number, and a beam only rests on beams with a lower one.
  bool Carry(int group, const Members& members) {
    std::vector<MemberTask> tasks;
    for (const PlacedMember* member : members) {
      switch (member->item.kind) {
        case JoistArea: AddJoistTasks(member->item, tasks); break;
        case Beam: tasks.push_back(MakeBeamTask(member->item)); break;
        case Column: tasks.push_back(MakeColumnTask(member->item)); break;
        default: AddStudTasks(*member, tasks);
      }
    }
    const std::optional<float> weight = size_(group, tasks);
    if (!weight) return false;
    for (const PlacedMember* member : members) {
      switch (member->item.kind) {
        case JoistArea: HandDownFromJoists(member->item, *weight); break;
        case Beam: HandDownFromBeam(*member, *weight); break;
        case Column: HandDownFromColumn(*member, *weight); break;
        default: HandDownFromWall(*member, *weight);
      }
    }
    return true;
  }

  // --- loads of the plan ---

  // True for uplift from wind or an earthquake if the plan also has downward loads of this type. They may belong to
  // different winds or earthquakes, so the uplift must not reduce the downward loads.
  bool Opposes(const LOAD& load) const {
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    return load.startMagnitude < 0 && (type == WMemberLoadType::Wind || type == WMemberLoadType::Seismic) &&
           plan_.loads.Find([&](const LOAD& other) {
             return other.loadType == load.loadType && other.startMagnitude > 0;
           }) != NoSlot;
  }

  void PlacePlanLoads() {
    std::vector<int> slots = plan_.GetSlots(Load, level_);
    std::ranges::stable_sort(slots, {}, [&](int slot) {
      const LOAD& load = plan_.loads[slot];
      const WPoint first = plan_.GetGridPoint(load.points[0]);
      return std::tuple(load.loadType, load.startMagnitude, first.x, first.y);
    });
    for (int slot : slots) {
      const LOAD& load = plan_.loads[slot];
      const PlanPolygon points = plan_.GetGridPoints(plan_.GetPoints({Load, slot}));
      const double rest = points.size() == 1   ? PlacePointLoad(load, points[0])
                          : points.size() == 2 ? PlaceLineLoad(load, {points[0], points[1]})
                                               : PlaceAreaLoad(load, points);
      if (rest > 0) Lose(load.name, LoadTypeIndex(load.loadType), rest * load.startMagnitude);
    }
  }

  // Returns the beam that rests on this column, or null if there is none.
  const PlacedMember* FindBeamOn(PlanItem column) const {
    for (const PlacedMember& beam : index_.GetBeams(level_))
      for (int point = 0; point <= plan_.beams[beam.item.slot].spanCount; ++point)
        if (FindBeamSupport(index_, beam.item.slot, point) == column) return &beam;
    return nullptr;
  }

  // Puts a point load on the column or beam below it. If a beam lies on the column, the load acts on the beam. Returns
  // the share of the load that no member carries: 0 or 1.
  double PlacePointLoad(const LOAD& load, const WPoint& point) {
    const PlacedMember* receiver = nullptr;
    for (const PlacedMember& beam : index_.GetBeams(level_))
      if (IsOnSegment(point, beam.segment)) receiver = &beam;  // GetBeams lists supporting beams last
    if (const PlacedMember* column = index_.FindAt(Column, level_, point)) {
      const PlacedMember* between = FindBeamOn(column->item);
      receiver = between ? between : column;
    }
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    if (receiver) HandForce(receiver->item, point, MakeForce(load.name, type, load.startMagnitude, Opposes(load)));
    return receiver ? 0 : 1;
  }

  // Puts a line load on the beams and walls below it. Returns the length of the load that no member carries.
  double PlaceLineLoad(const LOAD& load, const PlanSegment& line) {
    const WMemberLoadType type = LoadTypeIndex(load.loadType);
    double rest = PlanAxis(line).length;
    for (PlanItemKind kind : {Beam, Wall}) {
      for (const PlacedMember& member : index_.Get(kind, level_)) {
        const auto part = FindOverlap(member.segment, line);
        if (!part) continue;
        const double intensity = load.startMagnitude / (IsProjectedLoadType(type) ? 1 : GetSlopeCosine(member.segment));
        CarriedLoad carried = CarriedLoad::Line(load.name, type, part->start, part->end, intensity, intensity);
        carried.opposes = Opposes(load);
        AddCarriedLoad(carried_[member.item], std::move(carried));
        rest -= part->GetLength();
      }
    }
    return rest > GetPlanTolerance() ? rest : 0;
  }

  // True if this is a live load of the size that is usual on roofs. Live loads that overlap are added up
  // first: two small ones may make a large load.
  bool IsLiveOfRoof(const LOAD& load, const PlanPolygon& outline, PlanItem joists) const {
    const Usage kind = plan_.GetGroupKind(plan_.GetGroup(joists));
    if (load.loadType != LoadCode::Live || (kind != Usage::RoofJoist && kind != Usage::RoofPanel)) return false;
    float sum = 0;
    for (int slot : plan_.GetSlots(Load, level_))
      if (const LOAD& other = plan_.loads[slot];
          other.loadType == LoadCode::Live && other.pointCount > 2 &&
          ConvexPolygonsOverlap(plan_.GetGridPoints(plan_.GetPoints({Load, slot})), outline))
        sum += other.startMagnitude;
    return sum <= GetLiveLoadOfRoofs();
  }

  // Puts an area load on the joist areas below it. Returns the part of its area that no joists carry.
  double PlaceAreaLoad(const LOAD& load, const PlanPolygon& outline) {
    constexpr double rounding = 1e-4;
    const double whole = GetPlanArea(outline);
    double rest = whole;
    for (const PlacedMember& area : index_.Get(JoistArea, level_)) {
      const PlanPolygon corners = plan_.GetGridPoints(plan_.GetPoints(area.item));
      if (!ConvexPolygonsOverlap(outline, corners)) continue;
      PlanPolygon part = ClipPolygon(corners, outline);
      rest -= GetPlanArea(part);
      if (!withLiveOfRoofs_ && IsLiveOfRoof(load, part, area.item)) continue;
      surfaces_[area.item].push_back(
          {load.name, LoadTypeIndex(load.loadType), load.startMagnitude, std::move(part), Opposes(load)});
    }
    return rest > rounding * whole ? rest : 0;
  }

  void Lose(const std::string& name, WMemberLoadType type, double force) {
    if (force != 0) path_.lostLoads.push_back({name, level_, type, static_cast<float>(force)});
  }

  // --- the loads for which each member is designed ---

  MemberTask::Support DescribeSupport(PlanItem support, const WPoint& place) const {
    const auto points = plan_.GetPoints(support);
    const auto isHere = [&](GRIDPOINT end) {
      return PlanDistance(plan_.GetGridPoint(end), place) < GetPlanTolerance();
    };
    return {.group = plan_.GetGroup(support),
            .member = support,
            .atItsEnd = points.size() > 1 && (isHere(points.front()) || isHere(points.back())),
            .ofBeam = FindSupportsOf(support, {place, place})};
  }

  // Finds the supports of a beam on which a member rests, and their distances from this member. Canada: if a support is
  // close enough, the beam is compressed between the support and the member (O86 6.5.6.3). In the US, the design
  // doesn't use these supports, so the list is empty.
  std::vector<MemberTask::Support::OfBeam> FindSupportsOf(PlanItem beam, const PlanSegment& places) const {
    std::vector<MemberTask::Support::OfBeam> found;
    if (beam.kind != Beam || !IsCanada()) return found;
    const PlanAxis axis(plan_.GetSegment(beam));
    const auto [first, last] = std::minmax({axis.Along(places.from), axis.Along(places.to)});
    const BEAM& record = plan_.beams[beam.slot];
    for (int point = 0; point <= record.spanCount; ++point) {
      const auto support = FindBeamSupport(index_, beam.slot, point);
      if (!support) continue;
      const double at = axis.Along(plan_.GetGridPoint(record.points[point]));
      found.push_back({*support, static_cast<float>(std::max({first - at, at - last, 0.0}))});
    }
    return found;
  }

  // Returns the joists of an area as if each of them carried a whole joist of the floor or roof above, whose wall
  // stands on them. Returns nothing if the joists above are so close that wall and floor spread their loads.
  std::vector<LoadedJoist> GetJoistsBelowJoists(PlanItem item) {
    const DesignGroupRecord& group = plan_.groups[plan_.GetGroup(item)];
    std::vector<WallLoad> walls = walls_[item];
    bool found = false;
    for (WallLoad& wall : walls)
      if (!IsPanelGroup(group.kind) && !IsSpacingForSharing(static_cast<float>(wall.load.spacing)))
        found |= GatherOnOne(wall.load, group.spacing);
    if (!found) return {};
    return JoistStrips(strips_.at(item).GetField(), group.spacing, surfaces_[item], walls).GetJoists();
  }

  const JoistField& GetField(PlanItem joists) {
    const auto [field, isNew] = fields_.try_emplace(joists);
    if (isNew) field->second = GetJoistField(index_, plan_.joistAreas[joists.slot]);
    return field->second;
  }

  // True if the joists of another area bear on the same place of this wall or beam. Areas never overlap, so both end
  // there, one from each side.
  bool MeetOthers(PlanItem joists, PlanItem support, const PlanSegment& places) {
    return std::ranges::any_of(index_.Get(JoistArea, level_), [&](const PlacedMember& other) {
      return other.item != joists && std::ranges::any_of(GetField(other.item).supports, [&](const JoistSupport& at) {
               return at.member.item == support && SegmentsOverlap(places, at.bearing);
             });
    });
  }

  void AddJoistTasks(PlanItem item, std::vector<MemberTask>& tasks) {
    const JOISTAREA& area = plan_.joistAreas[item.slot];
    const JoistStrips& strips =
        strips_
            .try_emplace(item, GetField(item), GetCarriedWidth(plan_.groups[area.group]), surfaces_[item], walls_[item])
            .first->second;
    const std::vector<LoadedJoist> joists = strips.GetJoists(), belowJoist = GetJoistsBelowJoists(item);
    for (size_t i = 0; i < joists.size(); ++i) {
      const LoadedJoist& joist = joists[i];
      MemberTask& task =
          tasks.emplace_back(MemberTask{item, {}, joist.record, MakeBendingLoads(joist.loads, joist.record)});
      if (i < belowJoist.size()) task.loadsBelowJoist = MakeBendingLoads(belowJoist[i].loads, joist.record);
      if (joist.share == 0 || joist.share == 1) task.side = joist.share == 0 ? JoistSide::First : JoistSide::Second;
      task.offset = static_cast<float>(joist.share * strips.GetField().GetPlanWidth());
      task.ownWeightPart = joist.ownWeightPart;
      task.record.name = area.name;
      task.record.level = area.level;
      task.record.group = area.group;
      int point = SupportPointIndex(joist.record, 1);
      for (const JoistSupport& support : strips.GetField().supports) {
        const auto& [from, to] = support.bearing;
        const PlanSegment places{Interpolate(from, to, joist.strip.start), Interpolate(from, to, joist.strip.end)};
        task.supports[point++] = {.group = plan_.GetGroup(support.member.item),
                                  .member = support.member.item,
                                  .isShared = MeetOthers(item, support.member.item, places),
                                  .ofBeam = FindSupportsOf(support.member.item, places)};
      }
    }
  }

  MemberTask MakeBeamTask(PlanItem item) {
    BEAM beam = plan_.beams[item.slot];
    beam.slopeAngle = std::fabs(beam.slopeAngle);
    MemberTask task{item, {}, beam, MakeBendingLoads(carried_[item], beam)};
    task.hangingBeams = hanging_[item];
    task.carried = carried_[item];
    task.topSupportSpacing = GetTopSupportSpacing(braces_[item], GetSlopeCosine(plan_.GetSegment(item)));
    for (int point = 0; point <= beam.spanCount; ++point)
      if (const auto support = FindBeamSupport(index_, item.slot, point))
        task.supports[point] = DescribeSupport(*support, plan_.GetGridPoint(beam.points[point]));
    return task;
  }

  MemberTask MakeVerticalTask(PlanItem item) {
    MemberTask task{item, {}, plan_.verticals[item.slot], {}};
    task.onGround = !(carriers_[item] = FindVerticalSupport(index_, task.record).carrier);
    return task;
  }

  MemberTask MakeColumnTask(PlanItem item) {
    MemberTask task = MakeVerticalTask(item);
    for (const CarriedLoad& load : carried_[item])
      task.loads.emplace_back(MakeAxialLoad(load.name, load.type, load.first, task.record)).eitherSide =
          !load.fromColumn;
    if (const CarriedLoads& more = moreBelowJoist_[item]; !more.empty()) {
      task.loadsBelowJoist = task.loads;
      for (const CarriedLoad& load : more)
        task.loadsBelowJoist.emplace_back(MakeAxialLoad(load.name, load.type, load.first, task.record)).eitherSide =
            !load.fromColumn;
    }
    if (const auto carrier = carriers_.at(item))
      task.supports[0] = DescribeSupport(*carrier, plan_.GetGridPoint(task.record.points[0]));
    return task;
  }

  // Adds the studs of a wall. One is designed for the greatest compression anywhere in the wall, and others for
  // the places at which uplift may be greatest.
  void AddStudTasks(const PlacedMember& wall, std::vector<MemberTask>& tasks) {
    const MemberTask unloaded = MakeVerticalTask(wall.item);
    const float spacing = GetCarriedWidth(plan_.groups[unloaded.record.group]);
    const auto addStud = [&](const ForcesByType& intensities) {
      MemberTask& stud = tasks.emplace_back(unloaded);
      ForEachType(intensities, [&](WMemberLoadType type, double intensity) {
        stud.loads.push_back(MakeAxialLoad("", type, intensity * spacing, stud.record));
      });
    };
    const CarriedLoads& loads = carried_[wall.item];
    const double length = PlanAxis(wall.segment).length;
    const ForcesByType greatest = FindIntensityRange(loads, length).greatest;
    addStud(greatest);
    CarriedLoads gathered = loads;
    bool found = false;
    if (!IsPanelGroup(plan_.GetGroupKind(unloaded.record.group)))
      for (CarriedLoad& load : gathered) found |= GatherOnOne(load, spacing);
    if (found) {
      addStud(FindIntensityRange(gathered, length).greatest);
      std::vector<LOAD> belowJoist = std::move(tasks.back().loads);
      tasks.pop_back();
      tasks.back().loadsBelowJoist = std::move(belowJoist);
    }
    for (const ForcesByType& lifting : FindLiftingIntensities(loads, length))
      if (lifting != greatest) addStud(lifting);
  }

  // --- the loads that each member hands down ---

  static CarriedLoad MakeForce(const std::string& name, WMemberLoadType type, double force, bool opposes) {
    CarriedLoad load = CarriedLoad::Force(name, type, 0, force);
    load.opposes = opposes;
    return load;
  }

  void HandForce(PlanItem receiver, const WPoint& point, CarriedLoad force) {
    force.start = force.end = receiver.kind == Beam ? PlanAxis(plan_.GetSegment(receiver)).Along(point) : 0;
    AddCarriedLoad(carried_[receiver], std::move(force));
  }

  void HandDownFromJoists(PlanItem item, double weight) {
    const JoistStrips& strips = strips_.at(item);
    const std::vector<CarriedLoads> loads = strips.GetSupportLoads(plan_.GetName(item), weight);
    const bool isPanel = IsPanelGroup(plan_.GetGroupKind(plan_.GetGroup(item)));
    for (size_t i = 0; i < loads.size(); ++i) {
      const auto& [support, bearing] = strips.GetField().supports[i];
      const PlanAxis along(support.segment);
      const auto [start, end] = std::minmax({along.Along(bearing.from), along.Along(bearing.to)});
      braces_[support.item].push_back({{start, end}, isPanel ? 0 : strips.GetSpacingAlong(i)});
      for (CarriedLoad load : loads[i]) {
        if (isPanel) load.spacing = 0;
        AddCarriedLoad(carried_[support.item], std::move(load));
      }
    }
  }

  void HandDownFromBeam(const PlacedMember& member, double weight) {
    const BEAM& beam = plan_.beams[member.item.slot];
    CarriedLoads& loads = carried_[member.item];
    const double own = weight / GetSlopeCosine(member.segment);
    loads.push_back(OwnWeight(beam.name, beam.locations[beam.spanCount], own, own));
    int point = SupportPointIndex(beam, 1);
    const std::span supports(&beam.locations[point], &beam.locations[SupportPointIndex(beam, 1, true)] + 1);
    const auto standsOn = [](const CarriedLoad& load, float support) {
      return load.concentrated && std::fabs(load.start - support) < GetPlanResolution() / 2;
    };
    // A column may stand above a support of this beam. Its force goes straight into that support, and isn't combined
    // with the reactions of the beam, which may act in the opposite direction. If several beams meet over the support,
    // the plan may assign the column to any one of them. The result is the same for each, since the force of the
    // column isn't added to the loads of the beam.
    const auto above = std::ranges::stable_partition(loads, [&](const CarriedLoad& load) {
      return std::ranges::none_of(supports, [&](float support) { return standsOn(load, support); });
    });
    const CarriedLoads bending(loads.begin(), above.begin());
    const bool hasWideJoists = std::ranges::any_of(
        bending, [](const CarriedLoad& load) { return !IsSpacingForSharing(static_cast<float>(load.spacing)); });
    for (const ForcesByType& reactions : SolveReactions(supports, bending)) {
      const auto support = FindBeamSupport(index_, member.item.slot, point);
      const WPoint place = plan_.GetGridPoint(beam.points[point]);
      if (support && support->kind == Beam)
        hanging_[*support].push_back(static_cast<float>(PlanAxis(plan_.GetSegment(*support)).Along(place)));
      const auto handDown = [&](const CarriedLoad& force) {
        support ? HandForce(*support, place, force) : Lose(force.name, force.type, force.first);
      };
      ForEachType(reactions, [&](WMemberLoadType type, double force, bool opposes) {
        handDown(MakeForce(beam.name, type, force, opposes));
      });
      for (const CarriedLoad& load : above)
        if (standsOn(load, beam.locations[point])) handDown(load);
      if (hasWideJoists && support && support->kind == Column) {
        const double at = beam.locations[point];
        const CarriedLoads joists = PlaceJoists(bending, beam, {at, {at, at}});
        const ForcesByType most = SolveReactions(supports, joists)[point - SupportPointIndex(beam, 1)];
        for (size_t type = 0; type < most.size(); ++type)
          if (most[type] > reactions[type] + NoForce)
            moreBelowJoist_[*support].push_back(
                MakeForce(beam.name, GetForceType(type), most[type] - reactions[type], false));
      }
      ++point;
    }
  }

  void HandDownFromColumn(const PlacedMember& member, double weight) {
    const BEAM& column = plan_.verticals[member.item.slot];
    ForcesByType forces = SumForces(carried_[member.item]);
    forces[static_cast<size_t>(WMemberLoadType::Dead)] += weight * column.locations[1];
    const auto carrier = carriers_.at(member.item);
    if (!carrier) {
      path_.baseReactions[member.item.slot] = MakeBaseReaction(forces, forces, forces);
      return;
    }
    ForEachType(forces, [&](WMemberLoadType type, double force, bool opposes) {
      CarriedLoad load = MakeForce(column.name, type, force, opposes);
      load.fromColumn = true;
      HandForce(*carrier, member.segment.from, std::move(load));
    });
    if (carrier->kind != Column) return;
    for (CarriedLoad load : moreBelowJoist_[member.item]) {
      load.fromColumn = true;
      moreBelowJoist_[*carrier].push_back(std::move(load));
    }
  }

  // Hands each load of a wall down at the place where it acts on the wall, because studs don't spread loads.
  void HandDownFromWall(const PlacedMember& member, double weight) {
    const BEAM& wall = plan_.verticals[member.item.slot];
    const double length = PlanAxis(member.segment).length, perArea = weight / GetCarriedWidth(plan_.groups[wall.group]);
    CarriedLoads& loads = carried_[member.item];
    AddCarriedLoad(loads, OwnWeight(wall.name, length, perArea * wall.startHeight, perArea * wall.endHeight));
    const auto carrier = carriers_.at(member.item);
    if (!carrier) {
      const auto [least, greatest] = FindIntensityRange(loads, length);
      path_.baseReactions[member.item.slot] = MakeBaseReaction(SumForces(loads), least, greatest);
      return;
    }
    if (carrier->kind == Beam)
      if (const auto part = FindOverlap(plan_.GetSegment(*carrier), member.segment))
        braces_[*carrier].push_back({*part});
    const double studSpacing = IsPanelGroup(plan_.GetGroupKind(wall.group)) ? 0 : plan_.groups[wall.group].spacing;
    for (CarriedLoad load : loads) {
      load.name = wall.name;
      load.spacing = std::max(load.spacing, studSpacing);
      if (carrier->kind == JoistArea) {
        walls_[*carrier].push_back({load, member.segment});
        continue;
      }
      const PlanAxis below(plan_.GetSegment(*carrier));
      const auto place = [&](double along) {
        return std::lerp(below.Along(member.segment.from), below.Along(member.segment.to), along / length);
      };
      CarriedLoad line =
          CarriedLoad::Line(wall.name, load.type, place(load.start), place(load.end), load.first, load.last);
      line.opposes = load.opposes;
      line.spacing = load.spacing;
      AddCarriedLoad(carried_[*carrier], std::move(line));
    }
  }

  const ConceptPlan& plan_;
  const PlanIndex index_;
  const SizeMembers& size_;
  const bool withLiveOfRoofs_;
  int level_ = 0;
  LoadPath path_;
  std::map<PlanItem, CarriedLoads> carried_;  // loads on beams, columns and walls
  // For each column: what is added to its loads if joists that are far apart lie right above it.
  std::map<PlanItem, CarriedLoads> moreBelowJoist_;
  std::map<PlanItem, std::vector<BracedPart>> braces_;  // for each beam: what braces its top edge
  // For each beam: the places at which other beams hang on its side.
  std::map<PlanItem, std::vector<float>> hanging_;
  std::map<PlanItem, std::optional<PlanItem>> carriers_;   // for each column and wall: the member that supports it
  std::map<PlanItem, std::vector<SurfaceLoad>> surfaces_;  // loads on joist areas
  std::map<PlanItem, std::vector<WallLoad>> walls_;
  std::map<PlanItem, JoistField> fields_;
  std::map<PlanItem, JoistStrips> strips_;
};

}  // namespace

LoadPath HandLoadsDown(const ConceptPlan& plan, const SizeMembers& size, bool withLiveOfRoofs) {
  return Walk(plan, size, withLiveOfRoofs).Run();
}

float GetLiveLoadOfRoofs() {
  return IsUSA() ? 0 : 1.001f * Kilopascals(1);
}

float GetCarriedWidth(const DesignGroupRecord& group) {
  const bool panel =
      group.kind == Usage::FloorPanel || group.kind == Usage::RoofPanel || group.kind == Usage::WallPanel;
  return panel ? GetUnitWidth() : group.spacing;
}
