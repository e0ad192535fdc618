#include "building/loadpath/LoadsDown.h"

#include <algorithm>
#include <cmath>

#include "building/loadpath/JoistLoads.h"
#include "building/structure/FramingEdits.h"
#include "building/walls/WallFraming.h"

namespace {

// Returns the part of a load that lies in a range, or nothing if there is none.
std::optional<CarriedLoad> Clip(const CarriedLoad& load, const PlanRange& range) {
  CarriedLoad part = load;
  part.start = std::max(load.start, range.start);
  part.end = std::min(load.end, range.end);
  if (part.end - part.start <= GetPlanResolution()) return {};
  part.first = load.GetIntensityAt(part.start);
  part.last = load.GetIntensityAt(part.end);
  return part;
}

// True for uplift by wind or earthquakes: it may act at another time than loads of the same type that press down.
bool MayOppose(const CarriedLoad& load) {
  return load.GetForce() < 0 && (load.type == WMemberLoadType::Wind || load.type == WMemberLoadType::Seismic);
}

CarriedLoad MakeForce(const std::string& name, WMemberLoadType type, double at, double force, bool opposes) {
  CarriedLoad load = CarriedLoad::Force(name, type, at, force);
  load.opposes = opposes;
  return load;
}

// Splits loads into those within a range and those outside it.
std::pair<CarriedLoads, CarriedLoads> SplitLoads(const CarriedLoads& loads, const PlanRange& range) {
  CarriedLoads within, beside;
  for (const CarriedLoad& load : loads) {
    if (load.concentrated) {
      (load.start > range.start && load.start < range.end ? within : beside).push_back(load);
      continue;
    }
    if (const auto part = Clip(load, range)) within.push_back(*part);
    for (const PlanRange& rest : {PlanRange{load.start, range.start}, {range.end, load.end}})
      if (const auto part = Clip(load, rest)) beside.push_back(*part);
  }
  return {within, beside};
}

ForcesByType SumWithin(const CarriedLoads& loads, const PlanRange& range) {
  ForcesByType forces{};
  for (const CarriedLoad& load : loads) {
    const auto part = load.concentrated ? std::nullopt : Clip(load, range);
    const bool within = load.concentrated && load.start >= range.start && load.start < range.end;
    const double force = part ? part->GetForce() : within ? load.first : 0;
    forces[GetForceIndex(load, force)] += force;
  }
  return forces;
}

class Walk {
 public:
  // `onWalls`: if given, only these forces are taken down, without any other load.
  Walk(std::shared_ptr<const WStructure> structure, const WeighMember& weigh,
       const std::map<int, CarriedLoads>* onWalls = nullptr)
      : structure_(*structure), weigh_(weigh), onWalls_(onWalls) {
    found_.structure = std::move(structure);
  }

  FramingLoads Run() {
    List(FramingKind::Beam, structure_.beams);
    List(FramingKind::Column, structure_.columns);
    for (int i = 0; i < structure_.joistAreas.GetSize(); ++i)
      for (const WMember* joist : structure_.joistAreas.GetAt(i)->members) partOf_[joist] = {FramingKind::JoistArea, i};
    for (int i = 0; i < structure_.walls.GetSize(); ++i)
      for (const WMember* member : structure_.walls.GetAt(i)->members) partOf_[member] = {FramingKind::Wall, i};
    for (const auto& [member, part] : partOf_)
      for (const WMember* carrying : member->carryingMembers)
        if (const auto below = partOf_.find(carrying); below != partOf_.end() && below->second != part)
          restingOn_[below->second].insert(part);
    for (int wall = 0; wall < structure_.walls.GetSize(); ++wall)
      for (int column = 0; column < structure_.columns.GetSize(); ++column)
        if (StandsBelow(*structure_.columns.GetAt(column), *structure_.walls.GetAt(wall)))
          restingOn_[{FramingKind::Column, column}].insert({FramingKind::Wall, wall});
    onWalls_ ? void(placed_ = *onWalls_) : PlaceLoadsOfLines();
    std::set<FramingPart> parts;
    for (const auto& [member, part] : partOf_) parts.insert(part);
    for (const FramingPart& part : parts) Finish(part);
    return std::move(found_);
  }

 private:
  void List(FramingKind kind, const WMemberArray& members) {
    for (int i = 0; i < members.GetSize(); ++i) partOf_[members[i]] = {kind, i};
  }

  // Hands down the loads of a part, after those of all parts that rest on it.
  void Finish(FramingPart part) {
    if (!begun_.insert(part).second) return;
    for (const FramingPart& above : restingOn_[part]) Finish(above);
    switch (part.kind) {
      case FramingKind::Beam: return HandDownBeam(part);
      case FramingKind::Column: return HandDownColumn(part);
      case FramingKind::JoistArea: return HandDownJoists(part);
      case FramingKind::Wall: return HandDownWall(part);
    }
  }

  void Lose(const std::string& name, FramingPart where, WMemberLoadType type, double force) {
    found_.lost.push_back({name, where, type, force});
  }

  // --- finding the loads that the user entered ---

  // Adds the part of a load that lies within the length of a member or wall. The rest is reported as lost: the member
  // was made shorter after the load was entered.
  void AddWithin(double length, FramingPart part, CarriedLoad load, CarriedLoads& loads) {
    load.opposes = !onWalls_ && MayOppose(load);
    if (load.concentrated) {
      if (load.start < -GetPlanTolerance() || load.start > length + GetPlanTolerance())
        return Lose(load.name, part, load.type, load.first);
      load.start = load.end = std::clamp(load.start, 0.0, length);
      return AddCarriedLoad(loads, std::move(load));
    }
    for (const PlanRange& beyond : {PlanRange{load.start, 0}, {length, load.end}})
      if (const auto piece = Clip(load, beyond); piece && beyond.GetLength() > GetPlanTolerance())
        Lose(load.name, part, load.type, piece->GetForce());
    if (const auto piece = Clip(load, {0, length})) AddCarriedLoad(loads, *piece);
  }

  // Returns the vertical loads that were entered on a member. Their positions are measured along it in plan.
  CarriedLoads GetEntered(const WMember& member, FramingPart part) {
    CarriedLoads loads;
    if (onWalls_) return loads;
    const double length = PlanAxis(GetSegment(member)).length, cosine = member.GetSlopeCosine();
    for (const WLoad* load : member.data.loads) {
      const WMemberLoadType type = load->GetMemberLoadType();
      if (type > WMemberLoadType::Impact) continue;  // skips the moving load, openings and points of interest
      const double start = load->GetMagnitude(WLoadEnd::Start), end = load->GetMagnitude(WLoadEnd::End);
      const double steep = IsProjectedLoadType(type) ? 1 : 1 / cosine;
      const double width = load->GetDistribution() == WDistribution::Area ? load->GetTributaryWidth() : 1;
      switch (load->GetDistribution()) {
        case WDistribution::Point:
          if (member.IsColumnLike() && load->GetOrientation() == WLoadOrientation::Axial)
            AddWithin(length, part, CarriedLoad::Force(load->GetName(), type, 0, start), loads);
          else if (!member.IsColumnLike() && load->GetOrientation() != WLoadOrientation::Axial)
            for (const float at : GetForcePlaces(*load, static_cast<float>(length)))
              AddWithin(length, part, CarriedLoad::Force(load->GetName(), type, at, start), loads);
          break;
        case WDistribution::Line:
        case WDistribution::Area: {
          if (member.IsColumnLike()) break;  // a line load acts horizontally on a column
          const bool whole = load->IsFullLength();
          AddWithin(length, part,
                    CarriedLoad::Line(load->GetName(), type, whole ? 0 : load->GetStart(),
                                      whole ? length : load->GetEnd(), start * width * steep, end * width * steep),
                    loads);
          break;
        }
        case WDistribution::Moment:
          if (!member.IsColumnLike()) Lose(load->GetName(), part, type, 0);
          break;
        default: break;
      }
    }
    return loads;
  }

  // --- handing down the loads on beams, columns and joists ---

  struct Bearing {
    double place;
    std::vector<const WContact*> carriers;
  };
  static std::vector<Bearing> GetBearings(const WMember& member) {
    std::vector<const WContact*> contacts;
    for (const WContact& contact : member.contacts)
      if (contact.role == ContactRole::Bears && contact.partner) contacts.push_back(&contact);
    const PlanAxis axis(GetSegment(member));
    std::ranges::stable_sort(contacts, {}, [&](const WContact* contact) { return axis.Along(contact->point); });
    std::vector<Bearing> bearings;
    for (const WContact* contact : contacts) {
      const double place = axis.Along(contact->point);
      if (bearings.empty() || place - bearings.back().place > GetPlanTolerance()) bearings.push_back({place, {}});
      bearings.back().carriers.push_back(contact);
    }
    return bearings;
  }

  // Returns the reactions at the bearings. A member with fewer than two supports has none.
  std::vector<ForcesByType> GetReactions(const std::vector<Bearing>& bearings, const CarriedLoads& loads) const {
    std::vector<float> places;
    for (const Bearing& bearing : bearings) places.push_back(static_cast<float>(bearing.place));
    return places.size() < 2 ? std::vector<ForcesByType>() : SolveReactions(places, loads);
  }

  void LoseAll(const CarriedLoads& loads, FramingPart part) {
    for (const CarriedLoad& load : loads) Lose(load.name, part, load.type, load.GetForce());
  }

  CarriedLoads* GetLoadsOf(const WMember& carrying) {
    const FramingPart part = partOf_.at(&carrying);
    return part.kind == FramingKind::Wall ? &found_.walls[part.position] : &found_.carried[&carrying];
  }

  void GiveForce(const WMember& carrying, const std::string& name, WMemberLoadType type, const WPoint& at, double force,
                 bool opposes) {
    const PlanAxis axis(GetSegment(carrying));
    const double place = carrying.IsColumnLike() ? 0 : std::clamp(axis.Along(at), 0.0, axis.length);
    AddCarriedLoad(*GetLoadsOf(carrying), MakeForce(name, type, place, force, opposes));
  }

  void AddOwnWeight(const WMember& member, CarriedLoads& loads, double weight) const {
    const double perLength = weight / member.GetSlopeCosine();
    AddCarriedLoad(loads, CarriedLoad::Line(member.data.description, WMemberLoadType::Dead, 0,
                                            PlanAxis(GetSegment(member)).length, perLength, perLength));
  }

  // Hands loads straight to the wall where a beam lies along its top plate: they don't bend the beam there.
  void GiveToWallsAlong(const WMember& beam, CarriedLoads& loads) {
    const PlanSegment line = GetSegment(beam);
    for (const WMember* carrying : beam.carryingMembers) {
      if (carrying->data.specialKind != SpecialKind::TopPlate) continue;
      const auto common = FindPartOnWall(line, GetSegment(*carrying));
      if (!common) continue;
      const auto [onWall, rest] = SplitLoads(loads, *common);
      for (const CarriedLoad& load : onWall)
        if (load.concentrated)
          GiveForce(*carrying, beam.data.description, load.type, GetPlace(line, load.start), load.first, load.opposes);
        else
          GiveLine(*carrying, beam.data.description, load, line);
      loads = rest;
    }
  }

  void HandDownBeam(FramingPart part) {
    const WMember& beam = *structure_.beams.GetAt(part.position);
    CarriedLoads loads = GetEntered(beam, part);
    const CarriedLoads& carried = found_.carried[&beam];
    loads.insert(loads.end(), carried.begin(), carried.end());
    const std::vector<Bearing> bearings = GetBearings(beam);
    if (bearings.size() < 2) return LoseAll(loads, part);
    AddOwnWeight(beam, loads, weigh_(beam, carried));
    GiveToWallsAlong(beam, loads);
    const std::vector<ForcesByType> reactions = GetReactions(bearings, loads);
    for (size_t i = 0; i < bearings.size(); ++i)
      ForEachType(reactions[i], [&](WMemberLoadType type, double force, bool opposes) {
        for (const WContact* carrier : bearings[i].carriers)
          GiveForce(*carrier->partner, beam.data.description, type, carrier->point,
                    force / static_cast<double>(bearings[i].carriers.size()), opposes);
      });
  }

  void HandDownColumn(FramingPart part) {
    const WMember& column = *structure_.columns.GetAt(part.position);
    const CarriedLoads& carried = found_.carried[&column];
    CarriedLoads loads = GetEntered(column, part);
    loads.insert(loads.end(), carried.begin(), carried.end());
    ForcesByType forces = SumForces(loads);
    forces[static_cast<size_t>(WMemberLoadType::Dead)] += weigh_(column, carried) * column.GetLength();
    std::vector<const WMember*> carriers;
    for (const WMember* carrying : column.carryingMembers) carriers.push_back(carrying);
    if (carriers.empty()) {
      if (GetSupportState(structure_, part) == SupportState::Supported)
        found_.onFoundation[part] = forces;
      else
        LoseAll(loads, part);
      return;
    }
    ForEachType(forces, [&](WMemberLoadType type, double force, bool opposes) {
      for (const WMember* carrying : carriers)
        GiveForce(*carrying, column.data.description, type, column.GetPoint1(),
                  force / static_cast<double>(carriers.size()), opposes);
    });
  }

  void HandDownJoists(FramingPart part) {
    const WDiaphragm& area = *structure_.joistAreas.GetAt(part.position);
    const std::vector<JoistStrip> strips = CutIntoStrips(area);
    const WMember* heaviest = nullptr;
    double greatest = -1;
    std::map<const WMember*, CarriedLoads> vertical;  // by joist: the loads that it passes to its supports
    for (const JoistStrip& strip : strips) {
      CarriedLoads &carried = found_.carried[strip.joist], onArea;
      if (!onWalls_)
        for (const WLoad* load : area.loads) AddAreaLoad(area, strip, *load, onArea);
      for (CarriedLoad& load : onArea) load.opposes = MayOppose(load);
      CarriedLoads& handedOn = vertical[strip.joist] = carried;
      handedOn.insert(handedOn.end(), onArea.begin(), onArea.end());
      PressOnSurface(area, *strip.joist, onArea);
      carried.insert(carried.end(), onArea.begin(), onArea.end());
      double sum = 0;
      for (const double force : SumForces(carried)) sum += std::fabs(force);
      if (sum > greatest) greatest = sum, heaviest = strip.joist;
    }
    if (!heaviest) return;
    // The own weight of all joists is spread evenly over the floor.
    double lengths = 0, covered = 0;
    for (const JoistStrip& strip : strips) {
      const double length = PlanAxis(GetSegment(*strip.joist)).length;
      lengths += length;
      covered += length * (strip.before + strip.after);
    }
    const double weight = weigh_(*heaviest, found_.carried[heaviest]);
    const auto weightOn = [&](const JoistStrip& strip) {
      return covered > 0 ? weight * lengths / covered * (strip.before + strip.after) : weight;
    };
    std::map<const WMember*, JoistReactions> onto;
    for (const JoistStrip& strip : strips) {
      CarriedLoads& loads = vertical[strip.joist];
      const std::vector<Bearing> bearings = GetBearings(*strip.joist);
      if (bearings.size() < 2) {
        LoseAll(loads, part);
        continue;
      }
      AddOwnWeight(*strip.joist, loads, weightOn(strip));
      const std::vector<ForcesByType> reactions = GetReactions(bearings, loads);
      for (size_t i = 0; i < bearings.size(); ++i)
        for (const WContact* carrier : bearings[i].carriers)
          onto[carrier->partner].Add(strip, *carrier->partner, carrier->point, reactions[i],
                                     1.0 / static_cast<double>(bearings[i].carriers.size()));
    }
    for (const auto& [carrying, reactions] : onto)
      for (CarriedLoad& load : reactions.MakeLoads("From " + area.name))
        AddCarriedLoad(*GetLoadsOf(*carrying), std::move(load));
  }

  // --- handing down the loads on walls ---

  static CarriedLoad MakeWallLoad(const WLoad& load) {
    const double start = load.GetMagnitude(WLoadEnd::Start), end = load.GetMagnitude(WLoadEnd::End),
                 width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
    if (load.GetDistribution() == WDistribution::Point)
      return CarriedLoad::Force(load.GetName(), load.GetMemberLoadType(), load.GetStart(), start);
    return CarriedLoad::Line(load.GetName(), load.GetMemberLoadType(), load.GetStart(), load.GetEnd(), start * width,
                             end * width);
  }

  // True for loads that act vertically on walls: dead loads and uplift. Live loads on
  // shear lines only represent a seismic mass.
  static bool IsVertical(const WLoad& load) {
    const bool onWalls = load.GetExtentKind() == WExtentKind::ShearLine || load.GetExtentKind() == WExtentKind::Wall;
    return onWalls && (load.GetLoadType() == WLoadType::Dead || load.GetLoadType() == WLoadType::WindUplift);
  }

  // Returns the walls under a load, the nearest first, since the walls of a line may lie in different planes.
  std::vector<int> FindWallsUnder(const WLoad& load) const {
    const auto getDistance = [&](int wall) {
      return std::fabs(GetLoadedPlane(*structure_.walls.GetAt(wall)) - load.GetConstant());
    };
    const auto holdsLoad = [&](const WShearLine& line) {
      return line.GetOrientation() == load.GetLineOrientation() && line.HoldsPlane(load.GetConstant());
    };
    const auto line = std::ranges::find_if(structure_.lines, holdsLoad);
    std::vector<int> found = structure_.walls.MatchIndices([&](const WShearWall& wall) {
      return wall.level == load.GetLevel() && wall.GetOrientation() == load.GetLineOrientation();
    });
    std::erase_if(found, [&](int wall) {
      return getDistance(wall) > GetPlanTolerance() &&
             (line == structure_.lines.end() || std::ranges::count(line->walls, wall) == 0);
    });
    std::ranges::stable_sort(found, {}, getDistance);
    return found;
  }

  // Puts the loads of shear lines on walls. Each part of a load goes to one wall, and a part that is on none is lost.
  void PlaceLoadsOfLines() {
    for (const WLoad* load : structure_.loads) {
      if (!IsVertical(*load)) continue;
      CarriedLoad whole = MakeWallLoad(*load);
      whole.type = MemberLoadTypeOf(load->GetLoadType());
      if (load->GetLoadType() == WLoadType::WindUplift) whole.first *= -1, whole.last *= -1;
      const std::vector<int> walls = FindWallsUnder(*load);
      const double reach = whole.concentrated ? GetPlanTolerance() : 0;
      CarriedLoads rest{whole};
      for (const int position : walls) {
        const WShearWall& wall = *structure_.walls.GetAt(position);
        auto [on, beside] = SplitLoads(rest, {wall.GetStart() - reach, wall.GetEnd() + reach});
        // Length of the wall over its extent along the line: above 1 for a skew wall.
        const double stretch = GetWallLength(wall) / wall.GetLength();
        for (CarriedLoad& part : on) {
          part.start = (part.start - wall.GetStart()) * stretch;
          part.end = (part.end - wall.GetStart()) * stretch;
          placed_[position].push_back(std::move(part));
        }
        rest = std::move(beside);
      }
      for (const CarriedLoad& part : rest)
        Lose(part.name, {FramingKind::Wall, walls.empty() ? -1 : walls.front()}, part.type, part.GetForce());
    }
  }

  void AddLoadsOfWall(const WShearWall& wall, FramingPart part, CarriedLoads& loads) {
    const double length = GetWallLength(wall);
    for (const CarriedLoad& load : placed_[part.position]) AddWithin(length, part, load, loads);
    if (onWalls_) return;
    for (const WLoad* load : wall.loads) {  // loads that users enter on a wall act downwards
      if (load->GetMemberLoadType() == WMemberLoadType::None || load->GetMemberLoadType() > WMemberLoadType::Impact)
        continue;
      CarriedLoad entered = MakeWallLoad(*load);
      if (load->IsFullLength() && !entered.concentrated) entered.start = 0, entered.end = length;
      AddWithin(length, part, std::move(entered), loads);
    }
  }

  // Replaces loads over openings by forces on the studs at both sides. The lintel brings them there, and
  // gets them from the short studs above it.
  CarriedLoads CarryOverOpenings(const WShearWall& wall, CarriedLoads loads) {
    const std::vector<int> lintels = wall.members.MatchIndices(MemberWhere::HasSpecialKind(WallRole::Lintel));
    for (size_t i = 0; i < wall.openings.size(); ++i) {
      const PlanRange lintel = GetLintelRange(wall, wall.openings[i]);
      auto [over, rest] = SplitLoads(loads, lintel);
      loads = std::move(rest);
      if (i < lintels.size()) LoadLintel(wall, *wall.members.GetAt(lintels[i]), lintel, over);
      const std::array ends{static_cast<float>(lintel.start), static_cast<float>(lintel.end)};
      for (const CarriedLoad& load : over) {
        const std::vector<ForcesByType> reactions = SolveReactions(ends, {load});
        for (size_t end : {0, 1})
          ForEachType(reactions[end], [&](WMemberLoadType type, double force, bool opposes) {
            loads.push_back(MakeForce(load.name, type, ends[end], force, opposes));
          });
      }
    }
    return loads;
  }

  void LoadLintel(const WShearWall& wall, const WMember& lintel, const PlanRange& range, const CarriedLoads& over) {
    CarriedLoads& onLintel = found_.carried[&lintel];
    for (CarriedLoad load : over) {
      load.start -= range.start;
      load.end -= range.start;
      onLintel.push_back(std::move(load));
    }
    const PlanAxis axis(wall.GetLowEnd(), wall.GetHighEnd());
    std::vector<std::pair<double, const WMember*>> studs;
    for (const WMember* stud : wall.members) {
      const double place = axis.Along(stud->GetPoint1());
      if (stud->data.specialKind == WallRole::Cripple && place > range.start && place < range.end &&
          stud->GetPoint1().z >= lintel.GetPoint1().z - GetPlanTolerance())
        studs.emplace_back(place, stud);
    }
    std::ranges::sort(studs);
    for (size_t i = 0; i < studs.size(); ++i) {  // each stud gets the loads that are nearest to it
      const double before = i > 0 ? studs[i - 1].first : range.start,
                   after = i + 1 < studs.size() ? studs[i + 1].first : range.end;
      CarriedLoads& onStud = found_.carried[studs[i].second];
      const PlanRange near{(before + studs[i].first) / 2, (studs[i].first + after) / 2};
      ForEachType(SumWithin(over, near), [&](WMemberLoadType type, double force) {
        onStud.push_back(CarriedLoad::Force("From above", type, 0, force));
      });
    }
  }

  static bool StandsBelow(const WMember& column, const WShearWall& wall) {
    const PlanSegment base{wall.GetLowEnd(), wall.GetHighEnd()};
    return column.data.topLevel == wall.level - 1 && IsOnSegment(column.GetPoint2(), base);
  }
  // Returns the column whose top is at this place of the wall, or null. The force there acts on this column.
  const WMember* FindColumnBelow(const WShearWall& wall, const WPoint& place) const {
    const auto isHere = [&](const WMember& column) {
      return StandsBelow(column, wall) && PlanDistance(column.GetPoint2(), place) <= GetPlanTolerance();
    };
    return structure_.columns.FindMatch(isHere);
  }

  void HandDownWall(FramingPart part) {
    const WShearWall& wall = *structure_.walls.GetAt(part.position);
    CarriedLoads& loads = found_.walls[part.position];
    if (!loads.empty()) found_.ontoWalls[part.position] = loads;
    AddLoadsOfWall(wall, part, loads);
    loads = CarryOverOpenings(wall, std::move(loads));
    if (wall.level <= 1) {
      found_.onFoundation[part] = SumForces(loads);
      return;
    }
    const PlateBearings below = FindPlateBearings(structure_, wall);
    const PlanSegment base{wall.GetLowEnd(), wall.GetHighEnd()};
    const std::string name = "wall " + wall.name;
    for (const CarriedLoad& load : loads) {
      if (load.concentrated) {
        const auto distance = [&](const PlateBearing& bearing) {
          return std::max({bearing.along.start - load.start, load.start - bearing.along.end, 0.0});
        };
        const auto nearest = std::ranges::min_element(below.bearings, {}, distance);
        const bool borne = nearest != below.bearings.end() && distance(*nearest) <= GetPlanTolerance();
        const bool onBeam = borne && nearest->carrying->IsBeam();
        if (const WMember* column = onBeam ? nullptr : FindColumnBelow(wall, GetPlace(base, load.start)))
          GiveForce(*column, name, load.type, column->GetPoint2(), load.first, load.opposes);
        else if (!borne)
          Lose(load.name, part, load.type, load.first);
        else
          GiveForce(*nearest->carrying, name, load.type, GetPlace(base, nearest->crossing.value_or(load.start)),
                    load.first, load.opposes);
        continue;
      }
      for (const PlateBearing& bearing : below.bearings) {
        const auto piece = Clip(load, bearing.along);
        if (!piece) continue;
        if (bearing.crossing)
          GiveForce(*bearing.carrying, name, load.type, GetPlace(base, *bearing.crossing), piece->GetForce(),
                    load.opposes);
        else
          GiveLine(*bearing.carrying, name, *piece, base);
      }
      for (const PlanRange& open : below.open)
        if (const auto piece = Clip(load, open)) Lose(load.name, part, load.type, piece->GetForce());
    }
  }

  static WPoint GetPlace(const PlanSegment& line, double along) {
    return Interpolate(line.from, line.to, along / PlanAxis(line).length);
  }

  // Hands a line load to the member that carries it: all of the load, even if the member ends slightly before it.
  void GiveLine(const WMember& carrying, const std::string& name, const CarriedLoad& load, const PlanSegment& base) {
    const PlanAxis below(GetSegment(carrying));
    const auto place = [&](double along) { return std::clamp(below.Along(GetPlace(base, along)), 0.0, below.length); };
    const double from = place(load.start), to = place(load.end), length = std::fabs(to - from);
    const double denser = (load.end - load.start) / length;
    CarriedLoad given = length <= GetPlanResolution()
                            ? CarriedLoad::Force(name, load.type, from, load.GetForce())
                            : CarriedLoad::Line(name, load.type, from, to, load.first * denser, load.last * denser);
    given.opposes = load.opposes;
    AddCarriedLoad(*GetLoadsOf(carrying), std::move(given));
  }

  const WStructure& structure_;
  const WeighMember& weigh_;
  const std::map<int, CarriedLoads>* onWalls_;
  FramingLoads found_;
  std::map<int, CarriedLoads> placed_;  // loads of shear lines (or `onWalls`) by wall, positioned along the wall
  std::map<const WMember*, FramingPart> partOf_;
  std::map<FramingPart, std::set<FramingPart>> restingOn_;
  std::set<FramingPart> begun_;
};

}  // namespace

const CarriedLoads& FramingLoads::GetCarried(const WMember& member) const {
  static const CarriedLoads none;
  const auto known = carried.find(&member);
  return known == carried.end() ? none : known->second;
}

const CarriedLoads& GetLoadsFromAbove(const FramingLoads& loads, FramingPart part) {
  static const CarriedLoads none;
  switch (part.kind) {
    case FramingKind::Beam: return loads.GetCarried(*loads.structure->beams.GetAt(part.position));
    case FramingKind::Column: return loads.GetCarried(*loads.structure->columns.GetAt(part.position));
    case FramingKind::JoistArea: return none;
    case FramingKind::Wall: break;
  }
  const auto found = loads.ontoWalls.find(part.position);
  return found == loads.ontoWalls.end() ? none : found->second;
}

FramingLoads TakeLoadsDown(std::shared_ptr<const WStructure> structure, const WeighMember& weigh) {
  return Walk(std::move(structure), weigh).Run();
}

FramingLoads TakeForcesDown(std::shared_ptr<const WStructure> structure, const std::map<int, CarriedLoads>& onWalls) {
  const WeighMember weightless = [](const WMember&, const CarriedLoads&) { return 0.0f; };
  return Walk(std::move(structure), weightless, &onWalls).Run();
}

std::optional<PlanRange> GetStudRange(const WShearWall& framed, const WMember& stud) {
  const PlanAxis axis(framed.GetLowEnd(), framed.GetHighEnd());
  const auto reachesPlate = [&](const WMember& member) {
    return member.IsWallStud() && member.data.specialKind != WallRole::Cripple;
  };
  const double here = axis.Along(stud.GetPoint1());
  double before = 0, after = axis.length;
  if (!reachesPlate(stud)) return {};
  for (const WMember* other : framed.members) {
    if (other == &stud || !reachesPlate(*other)) continue;
    const double there = axis.Along(other->GetPoint1());
    if (there < here) before = std::max(before, (there + here) / 2);
    if (there > here) after = std::min(after, (there + here) / 2);
  }
  // The last stud also gets the loads at the very end of the wall.
  return PlanRange{before, after >= axis.length ? after + 1 : after};
}

ForcesByType GetStudForces(const FramingLoads& loads, int wall, const WMember& stud) {
  const std::optional<PlanRange> range = GetStudRange(*loads.structure->walls.GetAt(wall), stud);
  const auto found = loads.walls.find(wall);
  return range && found != loads.walls.end() ? SumWithin(found->second, *range) : ForcesByType{};
}
