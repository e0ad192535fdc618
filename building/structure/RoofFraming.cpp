#include "building/structure/RoofFraming.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "building/structure/BuildingQueries.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/SupportSearch.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"

namespace {

// Returns a copy of the block whose overhangs reach only as far as its rafters. At eaves the rafters extend beyond the
// walls. At hips they would end in corners where nothing carries them, gable overhangs rest on lookouts, and a higher
// block leaves no room: there the rafters end at the walls.
WBlock GetRafteredBlock(const WBlockArray& blocks, const WBlock& block) {
  const auto isBelowAnother = [&](Side side) {
    return std::ranges::any_of(blocks.GetSideNeighbours(block, side), [&](const WBlock* other) {
      return other->GetTopStoreyIndex() > block.GetTopStoreyIndex();
    });
  };
  WBlock framed = block;
  for (const Side side : Sides)
    if (framed.HasHip() || framed.panels[side].type != WRoofPanelType::Plane || isBelowAnother(side))
      framed.panels[side].overhang = 0;
  framed.BuildRoofPanels();
  return framed;
}

// True if this part of the roof has a slope for rafters. The rise is checked too, because a roof whose main planes were
// made flat still stores the slope of its hips.
bool CarriesRafters(const WRoofPanel& panel) {
  return panel.type != WRoofPanelType::Joined && !panel.IsVertical() && !IsNearZero(panel.slope) &&
         panel.GetRise() > GetPlanTolerance();
}

WPointArray GetRoofCorners(const WRoofPanel& panel) {
  WPointArray corners;
  for (const WPoint& corner : panel.GetPoints())
    if (corners.empty() || PlanDistance(corners.back(), corner) > GetPlanTolerance()) corners.push_back(corner);
  return corners;
}

bool IsSamePlace(const WPoint& one, const WPoint& other) {
  return Distance(one, other) <= GetPlanTolerance();
}
bool IsSameOutline(const WPointArray& one, const WPointArray& other) {
  return one.size() == other.size() && std::ranges::is_permutation(one, other, IsSamePlace);
}

// RoofLine::key of the line below the ridge
constexpr int Ridge = -1;
// A line along which beams or posts carry a roof: below the ridge, or below an edge that
// rises from an end of the eave to the ridge.
struct RoofLine {
  int key;  // Ridge, or a number for the side of the block and the end of its eave
  PlanSegment seat;
};
std::vector<RoofLine> FindRoofLines(const std::vector<RafterField>& fields) {
  std::vector<RoofLine> lines;
  for (const RafterField& field : fields) {
    const auto at = [&](size_t corner) { return field.corners[corner] - Z_AXIS * field.depth; };
    const size_t last = field.corners.size() - 1;
    if (last == 3) lines.push_back({Ridge, {at(1), at(2)}});
    lines.push_back({2 * static_cast<int>(field.side), {at(0), at(1)}});
    lines.push_back({2 * static_cast<int>(field.side) + 1, {at(last), at(last - 1)}});
  }
  std::ranges::stable_sort(lines, {}, &RoofLine::key);  // the ridge comes first: posts at its ends belong to it
  return lines;
}

bool IsOnRoofLine(const WPoint& place, const RoofLine& line) {
  return IsOnSegment(place, line.seat) && std::fabs(GetElevationAt(line.seat, place) - place.z) <= GetPlanTolerance();
}

// True if a beam or post carries the roof along this line. A beam that only ends at the line belongs to another roof.
bool Carries(const WMember& member, const RoofLine& line) {
  const bool isPost = PlanDistance(member.GetPoint1(), member.GetPoint2()) <= GetPlanTolerance();
  return IsOnRoofLine(isPost ? member.GetUpperPoint() : member.GetMidPoint(), line);
}

// Returns the new place of a point when a roof line moves. Points at an end of the line stay there,
// and others keep their distance along it.
WPoint MoveAlong(const WPoint& place, const PlanSegment& from, const PlanSegment& to) {
  if (PlanDistance(place, from.from) <= GetPlanTolerance()) return to.from;
  if (PlanDistance(place, from.to) <= GetPlanTolerance()) return to.to;
  const PlanAxis axis(to);
  return Interpolate(to.from, to.to, std::clamp(axis.Along(place) / axis.length, 0.0, 1.0));
}

void SetLevelOfLoads(WLoadArray& loads, int level) {
  for (WLoad* load : loads) load->SetLevel(level);
}

}  // namespace

std::vector<RafterField> FindRafterFields(const WStructure& structure) {
  std::vector<RafterField> fields;
  for (const WBlock* block : structure.blocks) {
    if (block->IsFlatRoof()) continue;
    const WBlock framed = GetRafteredBlock(structure.blocks, *block);
    const int top = block->GetTopStoreyIndex();
    for (const WRoofPanel& panel : framed.panels) {
      RafterField field{block, panel.side, GetRoofCorners(panel)};
      if (!CarriesRafters(panel) || field.corners.size() < 3) continue;
      field.depth = GetFloorDepthAbove(structure, top + 1) / panel.GetNormal(true).z;
      const float lift = GetCeilingElevation(structure, top) + field.depth - block->GetEaveElevation();
      for (WPoint& corner : field.corners) corner.z += lift;
      fields.push_back(std::move(field));
    }
  }
  return fields;
}

// Returns the block whose rafters make up this area, or null for floors and ceilings. Outlines are compared first,
// because the roof of a wing may lie over the block on which it continues.
const WBlock* FindRoofOf(const WStructure& structure, const std::vector<RafterField>& fields, const WDiaphragm& area) {
  if (!area.IsSloped()) return nullptr;
  const auto isAbove = [&](const WBlock& block) { return area.level == block.GetTopStoreyIndex() + 1; };
  const WPointArray corners = area.GetCorners();
  for (const RafterField& field : fields)
    if (isAbove(*field.block) && IsSameOutline(field.corners, corners)) return field.block;
  const auto centre = WPolygon(corners).GetCentroid();
  return structure.blocks.FindMatch([&](const WBlock& block) {
    return isAbove(block) && centre && IsInsideConvexPolygon(*centre, block.GetPoints());
  });
}

std::vector<const WBlock*> FindBareRoofs(const WStructure& structure) {
  const std::vector<RafterField> fields = FindRafterFields(structure);
  std::vector<const WBlock*> roofs;
  for (const RafterField& field : fields)
    if (std::ranges::count(roofs, field.block) == 0) roofs.push_back(field.block);
  for (const WDiaphragm* area : structure.joistAreas) std::erase(roofs, FindRoofOf(structure, fields, *area));
  return roofs;
}

RoofFraming::RoofFraming(const WStructure& structure) {
  if (structure.joistAreas.IsEmpty() && structure.beams.IsEmpty() && structure.columns.IsEmpty()) return;
  const std::vector<RafterField> fields = FindRafterFields(structure);
  for (const WBlock* block : structure.blocks) {
    const int top = block->GetTopStoreyIndex();
    if (top < 1 || top > structure.GetLevelCount()) continue;
    Roof& roof =
        roofs_.emplace_back(block, GetCeilingElevation(structure, top), GetFloorDepthAbove(structure, top + 1));
    std::ranges::copy_if(fields, std::back_inserter(roof.fields),
                         [&](const RafterField& field) { return field.block == block; });
    for (const WDiaphragm* area : structure.joistAreas)
      if (FindRoofOf(structure, fields, *area) == block) roof.parts.emplace_back(area, area->GetCorners());
  }
  // Reasons why a beam or post belongs to a roof, the strongest one first. So a member between two blocks belongs to
  // the roof whose ridge it carries. FirstBelowRidge holds for one post at each place only: if the ridges of two roofs
  // end at the same place, each roof gets one of the two posts there.
  enum Claim { FirstBelowRidge, BelowRidge, BelowLine, BelowRoof };
  const auto lies = [](Claim claim, const Roof& roof, const WMember& member) {
    const WPointArray ends{member.GetPoint1(), member.GetPoint2()};
    const auto isThere = [&](const Part& part) { return IsSameOutline(part.second, ends); };
    if (claim == FirstBelowRidge && std::ranges::any_of(roof.parts, isThere)) return false;
    if (claim == BelowRoof) return IsInsideConvexPolygon(member.GetMidPoint(), roof.block->GetPoints());
    return std::ranges::any_of(FindRoofLines(roof.fields), [&](const RoofLine& line) {
      return (claim == BelowLine || line.key == Ridge) && Carries(member, line);
    });
  };
  for (const Claim claim : {FirstBelowRidge, BelowRidge, BelowLine, BelowRoof})
    for (Roof& roof : roofs_)
      for (const WMemberArray* members : {&structure.beams, &structure.columns})
        for (const WMember* member : *members)
          if (member->data.level == roof.block->GetTopStoreyIndex() &&
              member->GetUpperPoint().z > roof.ceiling + GetPlanTolerance() && !Holds(member) &&
              lies(claim, roof, *member))
            roof.parts.emplace_back(member, WPointArray{member->GetPoint1(), member->GetPoint2()});
}

bool RoofFraming::Holds(const void* part) const {
  return std::ranges::any_of(roofs_, [&](const Roof& roof) { return IsOf(roof, part); });
}

bool RoofFraming::IsOf(const Roof& roof, const void* part) {
  return std::ranges::find(roof.parts, part, &Part::first) != roof.parts.end();
}

std::string RoofFraming::Follow(WStructure& structure) const {
  const std::vector<RafterField> fields = FindRafterFields(structure);
  std::string gone;
  const auto tell = [&](const std::string& names) {
    if (!names.empty()) AppendToList(gone, names);
  };
  for (const Roof& roof : roofs_) {
    std::vector<RafterField> now;
    for (const RafterField& field : fields)
      if (field.block == roof.block) now.push_back(field);
    if (structure.blocks.IndexOf(roof.block) == -1 || (now.empty() && !roof.fields.empty())) {
      std::vector<const void*> parts;
      for (const auto& [part, corners] : roof.parts) parts.push_back(part);
      tell(Remove(structure, parts, fields));
      continue;
    }
    FollowRafters(structure, roof, now);
    const std::vector<const void*> unused = FollowMembers(structure, roof, now);
    std::vector<RafterField> others = fields;
    std::erase_if(others, [&](const RafterField& field) { return field.block == roof.block; });
    if (!unused.empty()) tell(Remove(structure, unused, others));
  }
  return gone;
}

// Deletes members and joist areas that their roof no longer needs, except members that also carry the ridge or an
// edge of another roof. Returns their names.
std::string RoofFraming::Remove(WStructure& structure, const std::vector<const void*>& unused,
                                const std::vector<RafterField>& others) {
  const std::vector<RoofLine> lines = FindRoofLines(others);
  const auto carriesOther = [&](const WMember& member) {
    return std::ranges::any_of(lines, [&](const RoofLine& line) { return Carries(member, line); });
  };
  const auto isUnused = [&](const void* part) { return std::ranges::count(unused, part) > 0; };
  std::vector<FramingPart> parts;
  for (int i = 0; i < structure.joistAreas.GetSize(); ++i)
    if (isUnused(structure.joistAreas[i])) parts.push_back({FramingKind::JoistArea, i});
  for (const auto& [kind, members] :
       {std::pair(FramingKind::Beam, &structure.beams), {FramingKind::Column, &structure.columns}})
    for (int i = 0; i < members->GetSize(); ++i)
      if (isUnused((*members)[i]) && !carriesOther(*(*members)[i])) parts.push_back({kind, i});
  std::string names;
  for (const FramingPart& part : parts) AppendToList(names, DescribePart(structure, part));
  RemoveParts(structure, parts);
  return names;
}

void RoofFraming::FollowRafters(WStructure& structure, const Roof& roof, const std::vector<RafterField>& now) {
  const int level = roof.block->GetTopStoreyIndex() + 1;
  const float rise = GetCeilingElevation(structure, level - 1) - roof.ceiling,
              deeper = GetFloorDepthAbove(structure, level) - roof.floorDepth;
  std::map<Side, WDiaphragm*> covering;  // areas of rafters, by side of the block
  for (WDiaphragm* area : structure.joistAreas) {
    const auto part = std::ranges::find(roof.parts, area, &Part::first);
    if (part == roof.parts.end()) continue;
    area->level = level;
    SetLevelOfLoads(area->loads, level);
    const auto field = std::ranges::find_if(
        roof.fields, [&](const RafterField& each) { return IsSameOutline(each.corners, part->second); });
    if (field != roof.fields.end()) {
      covering[field->side] = area;
      continue;
    }
    WPointArray corners = part->second;
    for (WPoint& corner : corners) corner.z += rise + deeper / area->GetNormal(true).z;
    SetCorners(*area, std::move(corners));
  }
  if (covering.empty()) return;

  // True if every slope of the roof had rafters. Then slopes that are new get rafters too, as when the ridge was turned
  // or an end of the roof got another shape.
  const bool isWhole = covering.size() == roof.fields.size();
  std::vector<const RafterField*> open;
  const auto cover = [&](WDiaphragm& area, const RafterField& field) {
    const bool isAtEave = area.referenceEdge == area.cornerCount - 1;
    SetCorners(area, field.corners);
    if (isAtEave || area.referenceEdge >= area.cornerCount) area.referenceEdge = area.cornerCount - 1;
  };
  const WDiaphragm model = *covering.begin()->second;
  for (const RafterField& field : now) {
    if (const auto same = covering.extract(field.side))
      cover(*same.mapped(), field);
    else
      open.push_back(&field);
  }
  for (const RafterField* field : open) {
    if (!covering.empty())
      cover(*covering.extract(covering.begin()).mapped(), *field);
    else if (isWhole)
      cover(AddNamed(structure.joistAreas, std::make_unique<WDiaphragm>(model)), *field);
  }
  for (const auto& [side, area] : covering) structure.joistAreas.Delete(area);
}

// Moves beams and posts along with their roof. Returns those without a place: the beam below a ridge that has shrunk to
// a point, and all but one of the posts that would stand there.
std::vector<const void*> RoofFraming::FollowMembers(WStructure& structure, const Roof& roof,
                                                    const std::vector<RafterField>& now) {
  const int level = roof.block->GetTopStoreyIndex();
  const WPoint rise = Z_AXIS * (GetCeilingElevation(structure, level) - roof.ceiling);
  const std::vector<RoofLine> before = FindRoofLines(roof.fields), after = FindRoofLines(now);
  const auto findPlace = [&](const WPoint& place, const WPoint& otherEnd) -> std::optional<WPoint> {
    for (const RoofLine& line : before) {
      if (!IsOnRoofLine(place, line) || !IsOnRoofLine(otherEnd, line)) continue;
      const auto same = std::ranges::find(after, line.key, &RoofLine::key);
      if (same != after.end()) return MoveAlong(place, line.seat, same->seat);
    }
    return {};
  };
  const bool lostRidge = !before.empty() && before.front().key == Ridge && after.front().key != Ridge;
  const auto wasBelowRidge = [&](const WPointArray& ends) {
    return lostRidge && std::ranges::all_of(ends, [&](const WPoint& end) { return IsOnRoofLine(end, before.front()); });
  };
  std::vector<const void*> unused;
  std::vector<WPoint> peaks;
  for (const auto& [object, ends] : roof.parts) {
    const auto is = [part = object](const WMember& member) { return &member == part; };
    if (WMember* beam = structure.beams.FindMatch(is)) {
      if (wasBelowRidge(ends)) unused.push_back(object);
      const auto from = findPlace(ends[0], ends[1]), to = findPlace(ends[1], ends[0]);
      const bool follows = from && to && PlanDistance(*from, *to) > GetPlanTolerance();
      PlaceBeam(*beam, follows ? *from : ends[0] + rise, follows ? *to : ends[1] + rise);
      beam->data.level = level;
      SetLevelOfLoads(beam->data.loads, level);
    } else if (WMember* column = structure.columns.FindMatch(is)) {
      const WPoint top = findPlace(ends[1], ends[1]).value_or(ends[1] + rise);
      *static_cast<WLine*>(column) = WLine({top.x, top.y, ends[0].z + rise.z}, top);
      column->data.level = level;
      SetLevelOfLoads(column->data.loads, level);
      if (!wasBelowRidge({ends[1]})) continue;
      if (std::ranges::any_of(peaks, [&](const WPoint& peak) { return PlanDistance(peak, top) <= GetPlanTolerance(); }))
        unused.push_back(object);
      peaks.push_back(top);
    }
  }
  return unused;
}
