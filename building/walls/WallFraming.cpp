#include "building/walls/WallFraming.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

using enum SpecialKind;
using namespace WallRole;

constexpr float Shortest = 0.001f;  // shorter studs are left out

const char* GetNameCode(SpecialKind role) {
  static constexpr std::pair<SpecialKind, const char*> codes[] = {{Ordinary, "s"}, {Lintel, "l"},   {Sill, "si"},
                                                                  {JackStud, "j"}, {Cripple, "cr"}, {KingStud, "o"}};
  const auto found = std::ranges::find(codes, role, &std::pair<SpecialKind, const char*>::first);
  return found == std::end(codes) ? "?" : found->second;
}

// Makes the framing members of a wall. Positions along the wall are measured from its low end.
class Carpenter {
 public:
  explicit Carpenter(WShearWall& wall)
      : wall_(wall),
        name_(Format("%s F%d-", wall.GetBaseName(), wall.level)),
        length_(wall.GetBaseDirection().GetPlanLength()),
        width_(wall.studModel.GetWidthValue()) {}

  void Frame() {
    wall_.members.RemoveAll();
    AddPlate(BottomPlate, "-Bottom Plate");
    AddPlate(TopPlate, "-Top Plate");
    for (const float place : SpaceStuds()) AddRegularStud(place);
    for (const WOpening& opening : wall_.openings) FrameOpening(opening);
    SetSpacings();
    StandOnPlates();
  }

 private:
  struct Gap {
    float start, end, sill, head;  // `sill` and `head`: elevations of the opening's edges
  };
  Gap Measure(const WOpening& opening) const {
    const PlanRange range = GetOpeningRange(wall_, opening);
    return {static_cast<float>(range.start), static_cast<float>(range.end), opening.GetBaseElevation(),
            opening.GetBaseElevation() + opening.GetHeight(WHeightOf::Lower)};
  }

  WPoint GetPoint(float place, bool top) const {
    const WPoint low = wall_.GetLowEnd(top), high = wall_.GetHighEnd(top);
    return low + (high - low) * (length_ > 0 ? place / length_ : 0);
  }
  WPoint GetPoint(float place, float elevation) const {
    WPoint point = GetPoint(place, false);
    point.z = elevation;
    return point;
  }

  std::vector<float> SpaceStuds() const {
    std::vector<float> places{0};
    const float spacing = wall_.spacing;
    if (spacing > DefaultTolerance)
      while (places.back() + spacing < length_ - Shortest) places.push_back(places.back() + spacing);
    if (length_ > Shortest) places.push_back(length_);
    return places;
  }

  // --- adding framing members ---

  WMember& Add(std::unique_ptr<WMember> member, SpecialKind role, std::string name) {
    WMemberData& data = member->data;
    data.specialKind = role;
    data.description = std::move(name);
    data.level = data.bearingLevel = data.topLevel = data.bottomLevel = wall_.level;
    member->results.frame = &wall_;
    return *wall_.members.Add(std::move(member));
  }

  void AddPlate(SpecialKind role, const char* suffix) {
    auto plate = std::make_unique<WMember>();
    CopyPropertiesPartly(*plate, wall_.studModel, true);
    const bool top = role == TopPlate;
    plate->WLine::operator=(WLine(wall_.GetLowEnd(top), wall_.GetHighEnd(top)));
    plate->data.databaseType = DatabaseType::Shearwall;
    Add(std::move(plate), role, Format("%s F%d%s", wall_.GetBaseName(), wall_.level, suffix));
  }

  std::string MakeName(SpecialKind role) { return name_ + GetNameCode(role) + std::to_string(counts_[role]++); }

  void AddUpright(SpecialKind role, const WPoint& bottom, const WPoint& top, const char* suffix = "") {
    if (top.z - bottom.z <= Shortest) return;
    auto stud = std::make_unique<WWallStud>(wall_.studModel);
    stud->WLine::operator=(WLine(bottom, top));
    Add(std::move(stud), role, MakeName(role) + suffix);
  }

  void AddSill(const Gap& gap) {
    auto sill = std::make_unique<WMember>();
    CopyPropertiesPartly(*sill, wall_.studModel, true);
    sill->WLine::operator=(WLine(GetPoint(gap.start, gap.sill), GetPoint(gap.end, gap.sill)));
    Add(std::move(sill), Sill, MakeName(Sill));
  }

  // Adds a beam from one jack stud to the other, built of planks that fit into the wall, at least 2x8. A design finds
  // their number, and their depth up to the top plate.
  void AddLintel(const WOpening& opening, const Gap& gap) {
    const float width = ToInternalLength(2, Imperial, Scale::Inch), depth = GetLintelDepth();
    const PlanRange range = GetLintelRange(wall_, opening);
    const auto at = [&](double place) { return GetPoint(static_cast<float>(place), gap.head + depth); };
    auto lintel = std::make_unique<WBeam>(at(range.start), at(range.end));
    CopyPropertiesPartly(*lintel, wall_.studModel, true);
    const float room =
        std::min(GetPoint(static_cast<float>(range.start), true).z, GetPoint(static_cast<float>(range.end), true).z) -
        gap.head;
    lintel->data.product.ResetSize();
    // The lintel has the wood of the studs, but is designed as a beam.
    lintel->SetUsage(Usage::Beam);
    lintel->SetDefaultDeflectionLimits();
    lintel->data.builtUpFastener = BuiltUpFastener::Nailed;
    // O86 6.4.4: several planks share the load.
    lintel->data.loadSharing = IsCanada() ? LoadSharing::Case1 : LoadSharing::None;
    lintel->data.width = {width, width};
    lintel->data.depth = {depth, std::max(depth, room)};
    lintel->data.plies = {1, std::max(1, static_cast<int>(wall_.studModel.GetDepthValue() / width_ + 0.1f))};
    lintel->BuildSupportList({0, lintel->GetLength()}, 1, Cantilevers::None);
    Add(std::move(lintel), Lintel, MakeName(Lintel));
  }
  static float GetLintelDepth() { return ToInternalLength(8, Imperial, Scale::Inch); }

  // --- placing studs, and framing openings ---

  bool IsWithinWall(float place) const { return place > -Shortest && place < length_ + Shortest; }
  bool IsInOpening(float place) const {
    return std::ranges::any_of(wall_.openings, [&](const WOpening& opening) {
      const Gap gap = Measure(opening);
      return place > gap.start && place < gap.end;
    });
  }

  // Adds a stud of the regular spacing. In an opening, only the parts above and below are added. A
  // stud that would touch the studs next to an opening is left out, or moved to them as a second ply.
  // Studs at the ends of the wall always stay.
  void AddRegularStud(float place) {
    const bool atEnd = place <= 0 || place >= length_;
    const char* suffix = "";
    for (const WOpening& opening : wall_.openings) {
      const Gap gap = Measure(opening);
      if (place > gap.start - width_ / 2 + Shortest && place < gap.end + width_ / 2 - Shortest && !atEnd)
        return AddCripples(gap, place);
      const float beside = place < gap.start ? gap.start - place : place - gap.end;
      if (atEnd || beside >= 2.5f * width_ - Shortest) continue;
      if (beside < width_ + Shortest) return;
      place = place < gap.start ? gap.start - 2.5f * width_ : gap.end + 2.5f * width_;
      suffix = " 2nd Ply";
    }
    if (IsWithinWall(place)) AddUpright(Ordinary, GetPoint(place, false), GetPoint(place, true), suffix);
  }

  void AddCripples(const Gap& gap, float place) {
    if (gap.end - gap.start > width_) place = std::clamp(place, gap.start + width_ / 2, gap.end - width_ / 2);
    AddUpright(Cripple, GetPoint(place, false), GetPoint(place, gap.sill));
    AddUpright(Cripple, GetPoint(place, gap.head + GetLintelDepth()), GetPoint(place, true));
  }

  // True if there are short studs below the opening. Without them it gets no sill.
  bool HasCripplesBelow(const Gap& gap) const {
    return wall_.members.FindMatch([&](const WMember& member) {
      const float place = (member.GetPoint1() - wall_.GetLowEnd()).GetPlanLength();
      return member.data.specialKind == Cripple && std::abs(member.GetPoint2().z - gap.sill) < Shortest &&
             place >= gap.start && place <= gap.end;
    });
  }

  void FrameOpening(const WOpening& opening) {
    const Gap gap = Measure(opening);
    for (const auto& [edge, outwards] : {std::pair(gap.start, -width_), {gap.end, width_}}) {
      const float jack = edge + outwards / 2, king = jack + outwards;
      if (IsWithinWall(jack)) AddUpright(JackStud, GetPoint(jack, false), GetPoint(jack, gap.head));
      if (IsWithinWall(king) && !IsInOpening(king)) AddUpright(KingStud, GetPoint(king, false), GetPoint(king, true));
    }
    AddLintel(opening, gap);
    if (HasCripplesBelow(gap)) AddSill(gap);
  }

  void SetSpacings() {
    std::vector<WMember*> studs;
    for (WMember* member : wall_.members)
      if (member->IsWallStud()) studs.push_back(member);
    const auto place = [&](const WMember* stud) { return (stud->GetPoint1() - wall_.GetLowEnd()).GetPlanLength(); };
    std::ranges::stable_sort(studs, {}, place);
    // Positions of the present stud, and of the nearest stud before it. Several
    // studs at one position get the same spacing.
    float last = 0, before = 0;
    for (WMember* stud : studs) {
      const float here = place(stud);
      if (here > last + Shortest) before = std::exchange(last, here);
      stud->SetSpacing(here - before);
    }
  }

  // Connects the studs to the bottom plate, which carries them, and to the top plate, which they carry.
  void StandOnPlates() {
    WMember &bottom = *FindPlate(wall_, BottomPlate), &top = *FindPlate(wall_, TopPlate);
    for (WMember* stud : wall_.members) {
      const SpecialKind role = stud->data.specialKind;
      if (role != Ordinary && role != KingStud) continue;
      stud->AttachToSupport(bottom, stud->GetPoint1(), ORIGIN);
      top.AttachToSupport(*stud, stud->GetPoint2(), ORIGIN);
    }
  }

  WShearWall& wall_;
  const std::string name_;
  std::map<SpecialKind, int> counts_;
  const float length_, width_;
};

}  // namespace

void FrameWall(WShearWall& wall) {
  Carpenter(wall).Frame();
}

float GetWallLength(const WShearWall& wall) {
  return wall.GetBaseDirection().GetPlanLength();
}

PlanRange GetOpeningRange(const WShearWall& wall, const WOpening& opening) {
  const PlanAxis axis(wall.GetLowEnd(), wall.GetHighEnd());
  return {axis.Along(opening.GetLowEnd()), axis.Along(opening.GetHighEnd())};
}

PlanRange GetLintelRange(const WShearWall& wall, const WOpening& opening) {
  const double half = wall.studModel.GetWidthValue() / 2;
  const PlanRange range = GetOpeningRange(wall, opening);
  return {std::max(range.start - half, 0.0), std::min<double>(range.end + half, GetWallLength(wall))};
}

float GetLoadedPlane(const WShearWall& wall) {
  const bool skew = wall.GetOrientation() == WLineOrientation::Skew;
  return skew ? (wall.GetLowEnd().y + wall.GetHighEnd().y) / 2 : wall.GetPlaneCoordinate();
}

WLoadArray GetLoadsOnLine(const WShearWall& wall) {
  if (GetProgramId() != ProgramId::ShearWalls) return wall.loads;
  WLoadArray found;
  for (const WLoad* load : wall.loads) {
    const float start = load->GetMagnitude(WLoadEnd::Start), end = load->GetMagnitude(WLoadEnd::End);
    const bool lifts = load->GetLoadType() == WLoadType::WindUplift && std::min(start, end) < 0;
    if (load->GetLoadType() != WLoadType::Dead && !lifts) continue;
    WLoad& placed = *found.AddCopy(*load, true);
    if (lifts) placed.SetMagnitudes(std::max(-start, 0.0f), std::max(-end, 0.0f));
    const bool whole = load->IsFullLength();
    placed.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(),
                         wall.GetStart() + (whole ? 0 : load->GetStart()),
                         whole ? wall.GetEnd() : wall.GetStart() + load->GetEnd());
    placed.SetLevel(wall.level);
  }
  return found;
}

const WMember* FindPlate(const WShearWall& wall, SpecialKind plate) {
  return wall.members.FindMatch(MemberWhere::HasSpecialKind(plate));
}
WMember* FindPlate(WShearWall& wall, SpecialKind plate) {
  return wall.members.FindMatch(MemberWhere::HasSpecialKind(plate));
}
