// Shows loads in plan. Loads on a face of the building stand outside it, as the sum of all shown loads. Shear forces
// and gravity loads on a shear line stand next to the walls of this line.
#include <algorithm>
#include <cmath>
#include <map>

#include "building/forces/LoadCases.h"
#include "building/lateral/Overstrength.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "common/edition/LayoutFeatures.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "layoutapp/drawing/LoadArrows.h"
#include "layoutapp/drawing/LoadSymbols.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "platform/core/Text.h"

namespace {

using enum WLoadType;

constexpr ItemStyle LateralStyle{ItemColour::Blue}, GravityStyle{ItemColour::Red, Shade::Dark},
    MassStyle{ItemColour::Magenta, Shade::Dark}, SelectedStyle{ItemColour::Orange};
constexpr float NameRoom = 1.8f;     // lines of text between walls and loads, for the names of the walls
constexpr float PointLength = 3;     // length of the arrow of a point load, in lines of text
constexpr int ArrowsAlongPlan = 24;  // number of arrows for a load as long as the longer side of the building

ShownOffset GetOutwards(WFaceIndex face) {
  switch (face) {
    case WFaceIndex::North: return {0, 1};
    case WFaceIndex::East: return {1, 0};
    case WFaceIndex::West: return {-1, 0};
    default: return {0, -1};
  }
}

class PlanLoads {
 public:
  PlanLoads(const DrawingInput& input, const LoadList& list, ShownPicture& picture)
      : input_(input), list_(list), picture_(picture), filter_(input.MakeFilter(LoadDisplay::Plan, list.face)) {
    const auto [low, high] = input.content.structure.blocks.GetExtents();
    centre_ = (low + high) / 2;
    spacing_ = std::max(high.x - low.x, high.y - low.y) / ArrowsAlongPlan;
  }

  void Show() {
    std::map<std::pair<WLoadType, WWindSide>, WLoadArray> sums;
    std::vector<std::string> pressures;
    for (WLoad* load : list_.loads) {
      if (!IsOnLevel(*load) || load->GetForceKind() != WForceKind::Intensity) continue;
      // Leaves out the forces of shear lines that end on the level above: ShowOnDiaphragm shows them.
      if (load->GetStage() == WLoadStage::Assembled || load->GetSourceKind() == WLoadSource::LineAbove) continue;
      if (list_.onWalls ? !ShowsWeight(*load) : !Shows(*load)) continue;
      if (load->GetLoadType() == WindCladding)
        ShowPressure(*load, pressures);
      else
        sums[{load->GetLoadType(), load->GetWindSide()}].AddReference(load);
    }
    if (const WLoad* force = list_.onWalls ? nullptr : FindLineForce()) ShowLineForce(*force);
    for (const auto& [kind, loads] : sums) {
      WLoadArray lines;
      lines.AppendCopies(loads, true);
      lines.ConvertAreaToLineAll();
      const bool lateral = kind.first == WindShear || kind.first == Seismic;
      for (WLoad* load : lines)
        if (lateral && list_.onFace) PutOnFace(*load, list_.face);
      lines = lines.MergeOverlappingLoads();
      if (kind.first == Seismic && ShowsDiaphragmForces(input_))
        for (WLoad* load : lines) load->Scale(GetDiaphragmRatio(input_, load->GetLineOrientation()));
      const float reach = lateral ? FindReach(lines, kind.first) : 0;
      for (const WLoad* load : lines) {
        if (IsNearZero(load->GetMagnitude(WLoadEnd::Start)) && IsNearZero(load->GetMagnitude(WLoadEnd::End))) continue;
        // Where the loads of two blocks meet, one of them may have almost no length.
        if (load->GetDistribution() != WDistribution::Point && load->GetLength() <= GetPlanTolerance()) continue;
        lateral ? ShowOnFace(*load, list_.face, reach) : ShowWeight(*load);
      }
    }
  }

  float GetLineForce() const {
    const WLoad* force = FindLineForce();
    return force ? std::abs(force->GetMagnitude(WLoadEnd::Start)) : 0;
  }

  // Shows the force of a line that ends on the level above as a load on the diaphragm, at the place of the line.
  // Collectors and diaphragms are designed for it with overstrength.
  void ShowOnDiaphragm() {
    const WLoad* force = FindLineForce();
    if (!force) return;
    const int direction = GetDirection(force->GetLineOrientation());
    const bool reversed = force->GetWindSide() == WWindSide::Side0, seismic = force->GetLoadType() == Seismic;
    const WFaceIndex face = direction == 0 ? (reversed ? WFaceIndex::North : WFaceIndex::South)
                                           : (reversed ? WFaceIndex::East : WFaceIndex::West);
    const WStorey& storey = input_.content.structure.GetStorey(input_.content.level);
    WLoad load(*force);
    load.SetForceKind(WForceKind::Intensity);
    load.SetWindSide(WWindSide::Side1);
    load.SetLineOrientation(GetLineOrientation(1 - direction));
    load.SetConstant(storey.faces.at(static_cast<size_t>(face)).GetConstant());
    load.SetStart(force->GetConstant());
    load.SetEnd(force->GetConstant());
    float factor = 1 / GetLoadFactor(input_.GetDesignSettings(), seismic ? WForceGroup::Seismic : WForceGroup::Wind);
    if (seismic && IsUSA()) factor /= std::max(input_.results->redundancy(direction, force->GetDiaphragm()), 1.0f);
    if (seismic && ShowsDiaphragmForces(input_) && input_.results->seismic.category > 0)
      factor *= GetOverstrengthFactor(input_.content.structure.site.seismic.system, force->GetDiaphragm());
    load.Scale(factor);
    ShowOnFace(load, face, PointLength);
  }

 private:
  bool IsOnLevel(const WLoad& load) const {
    return load.GetLevel() >= list_.firstLevel && load.GetLevel() <= list_.lastLevel;
  }

  // True if the filter shows the load. A run joins the low-rise wind on the gables of one block with that on the slopes
  // of another, so these loads are shown together.
  bool Shows(const WLoad& load) const {
    const bool meetsSlopes = std::ranges::any_of(list_.loads, [&](const WLoad* other) {
      return other->GetStage() == WLoadStage::Given && other->GetPattern() == WLoadPattern::A1 &&
             other->GetBlockIndex() == load.GetBlockIndex();
    });
    if (load.GetPattern() != WLoadPattern::A2 || meetsSlopes) return filter_.Shows(load);
    WLoad joined(load);
    joined.SetPattern(WLoadPattern::A1);
    return filter_.Shows(joined);
  }

  bool ShowsWeight(const WLoad& load) const {
    const auto shows = [&](LoadOption option) { return input_.Shows(LoadDisplay::Plan, option); };
    if (load.GetLoadType() == WindUplift) return shows(LoadOption::Uplift) && !shows(LoadOption::Seismic);
    return (load.GetLoadType() == Dead || load.GetLoadType() == Live) && shows(LoadOption::Dead);
  }

  // Returns the largest of the shown forces on the line, including forces from above.
  const WLoad* FindLineForce() const {
    const WLoad* largest = nullptr;
    float greatest = DefaultTolerance;
    for (const WLoad* load : list_.loads) {
      if (!IsOnLevel(*load) || load->GetForceKind() != WForceKind::LineForce ||
          load->GetStage() != WLoadStage::Accumulated || !ShowsLineForce(*load))
        continue;
      const float force = std::abs(load->GetMagnitude(WLoadEnd::Start));
      if (force > greatest) largest = load, greatest = force;
    }
    return largest;
  }

  void AddText(std::string text, const WPoint& at, ShownOffset offset, ShownOffset outwards, ItemStyle style) {
    const bool upwards = outwards.across != 0;
    picture_.Add(ShownText{.item = ShownItem::Load,
                           .text = std::move(text),
                           .anchor = at,
                           .side = upwards ? (outwards.across > 0 ? TextSide::Right : TextSide::Left)
                                           : (outwards.up > 0 ? TextSide::Above : TextSide::Below),
                           .upwards = upwards,
                           .style = style,
                           .offset = offset});
  }

  // True if the plan may show this force on its shear line. If the plan shows the largest forces of several load
  // cases, this force may be from any of them.
  bool ShowsLineForce(const WLoad& load) const {
    const auto shows = [&](LoadOption option) { return input_.Shows(LoadDisplay::Plan, option); };
    const bool ofAll =
        shows(LoadOption::LowRiseBoth) || shows(LoadOption::Minimum) || input_.ShowsEitherSide(LoadDisplay::Plan);
    if (!ofAll && load.GetPattern() != WLoadPattern::None && load.GetPattern() != FindPattern(load)) return false;
    WLoad ofAnyCase(load);
    ofAnyCase.SetPattern(WLoadPattern::None);
    return filter_.Shows(ofAnyCase);
  }

  // Returns the pattern of the shown low-rise wind that causes the force in a line. The pattern is A1
  // if that wind acts on slopes of any block.
  WLoadPattern FindPattern(const WLoad& force) const {
    const auto meetsSlopes = [&](int direction) {
      return std::ranges::any_of(input_.content.structure.loads, [&](const WLoad* load) {
        return load->GetLoadType() == WindShear && load->GetPattern() == WLoadPattern::A1 &&
               GetForceDirection(*load) == direction;
      });
    };
    const int wind = input_.Shows(LoadDisplay::Plan, LoadOption::LowRiseNorthSouth) ? 0 : 1;
    const bool along = GetDirection(force.GetLineOrientation()) == wind;
    return meetsSlopes(wind) && (along || !meetsSlopes(1 - wind)) ? WLoadPattern::A1 : WLoadPattern::B1;
  }

  // Returns the largest assembled load on the level, which gives the scale of the arrows.
  float FindLargest(WLoadType type) const {
    float largest = 0;
    if (!input_.results) return largest;
    for (const RunLoads::Face& face : input_.results->loads.faces.at(input_.content.level - 1))
      for (const WLoad* load : face.all)
        if (load->GetLoadType() == type && load->GetStage() == WLoadStage::Assembled &&
            load->GetDistribution() != WDistribution::Point)
          for (const WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End})
            largest = std::max(largest, std::abs(load->GetMagnitude(end)));
    return largest;
  }

  // Returns the length of the longest arrow. The texts of all loads stand beyond it.
  float FindReach(const WLoadArray& loads, WLoadType type) const {
    const float largest = FindLargest(type);
    float reach = 0;
    for (const WLoad* load : loads)
      for (const WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End})
        reach = std::max(reach, std::abs(GetArrowLength(load->GetMagnitude(end), largest)));
    return reach;
  }

  void ShowOnFace(const WLoad& load, WFaceIndex face, float reach) {
    const ShownOffset outwards = GetOutwards(face);
    const WPoint from = load.GetStartPoint().InPlan(), to = load.GetLine().GetPoint2().InPlan();
    const bool isPoint = load.GetDistribution() == WDistribution::Point;
    const float largest = FindLargest(load.GetLoadType());
    ArrowRow row{.from = from,
                 .to = isPoint ? from : to,
                 .base = outwards * NameRoom,
                 .outwards = outwards,
                 .count = isPoint ? 0 : std::max(1, static_cast<int>(std::lround(load.GetLength() / spacing_))),
                 .style = list_.style.value_or(LateralStyle)};
    for (const WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End})
      row.lengths[end == WLoadEnd::Start ? 0 : 1] = isPoint ? std::copysign(PointLength, load.GetMagnitude(end))
                                                            : GetArrowLength(load.GetMagnitude(end), largest);
    // Wind pushes on the windward side and pulls on the leeward one. Seismic loads do both.
    const bool pushes = load.GetWindSide() != WWindSide::Side0, pulls = load.GetWindSide() != WWindSide::Side1;
    row.atTips = pushes ? ArrowHead::Full : ArrowHead::None;
    row.atTails = pulls ? ArrowHead::Full : ArrowHead::None;
    AddArrowRow(row, picture_);
    AddText(DescribeIntensity(load, input_.options), (row.from + row.to) / 2, outwards * (NameRoom + reach - 0.2f),
            outwards, row.style);
  }

  // Moves a load to the outermost wall of its face, since walls and roofs of a wing may lie further inside.
  void PutOnFace(WLoad& load, WFaceIndex face) const {
    if (face < WFaceIndex::North || face > WFaceIndex::West) return;
    const WStorey& storey = input_.content.structure.GetStorey(input_.content.level);
    if (const auto outermost = storey.faces.at(static_cast<size_t>(face)).GetWallLine()) load.SetConstant(*outermost);
  }

  // Shows the pressures in interior and end zones. They apply to a whole face, so they are written once for each face.
  void ShowPressure(WLoad load, std::vector<std::string>& known) {
    PutOnFace(load, load.GetFace());
    const std::string text = load.GetLoadTypeName(true) + " " + Trim(load.FormatMagnitude(WLoadEnd::Start)) + " / " +
                             load.FormatMagnitude(WLoadEnd::End, true);
    if (std::ranges::count(known, text)) return;
    const WPoint from = load.GetStartPoint().InPlan(), to = load.GetLine().GetPoint2().InPlan();
    const ShownOffset outwards = GetOutwards(load.GetFace());
    const float row = static_cast<float>(known.size());
    AddText(text, from + (to - from) * 0.15f, outwards * (NameRoom + PointLength + 2 + row), outwards,
            list_.style.value_or(LateralStyle));
    picture_.texts.back().keepsSide = true;
    known.push_back(text);
  }

  // Returns the direction from the wall to the middle of the building, where no loads are drawn.
  ShownOffset GetInwards(const WLoad& load) const {
    const bool upright = load.GetLineOrientation() == WLineOrientation::ConstantX;
    const float middle = upright ? centre_.x : centre_.y, side = load.GetConstant() > middle ? -1.0f : 1.0f;
    return upright ? ShownOffset{side, 0} : ShownOffset{0, side};
  }

  // Shows the force on a line, further inside than the forces at wall ends. It also stands away from the corner,
  // where the force on another line may stand.
  void ShowLineForce(const WLoad& load) {
    constexpr float Length = 4;
    const bool upright = load.GetLineOrientation() == WLineOrientation::ConstantX;
    const ShownOffset along = upright ? ShownOffset{0, 1} : ShownOffset{1, 0}, inwards = GetInwards(load);
    const bool reversed = load.GetWindSide() == WWindSide::Side0;
    // The arrow stands at the end of the line that the force pushes.
    const WLine& line = FindLine(load);
    const WPoint at = (reversed ? line.GetPoint2() : line.GetPoint1()).InPlan();
    const float direction = reversed ? -1 : 1;
    const ShownOffset from = inwards * (upright ? 1.1f : 2.1f) + along * (3.4f * direction),
                      to = from + along * (Length * direction);
    const ItemStyle style = list_.style.value_or(ItemStyle{ItemColour::Blue, Shade::Dark});
    picture_.Add(ShownArrow{.item = ShownItem::Load,
                            .from = at,
                            .to = at,
                            .headFrom = load.GetWindSide() == WWindSide::Both ? ArrowHead::Full : ArrowHead::None,
                            .style = style,
                            .heavy = true,
                            .offsetFrom = from,
                            .offsetTo = to});
    AddText(load.FormatMagnitude(WLoadEnd::Start, true), at,
            from + along * (Length / 2 * direction) + inwards * (upright ? 0.1f : 0.0f), inwards, style);
    picture_.texts.back().needed = true;
  }
  const WLine& FindLine(const WLoad& load) const {
    for (const WShearLine& line : input_.content.structure.lines)
      if (line.GetOrientation() == load.GetLineOrientation() && line.HoldsPlane(load.GetConstant())) return line;
    return load.GetLine();
  }

  // Shows gravity load or uplift on a shear line, with a sign at each end.
  void ShowWeight(const WLoad& load) {
    const ShownOffset inwards = GetInwards(load);
    const ItemStyle style = list_.style.value_or(load.GetLoadType() == BuildingMass ? MassStyle : GravityStyle);
    const WPoint from = load.GetStartPoint().InPlan(), to = load.GetLine().GetPoint2().InPlan();
    const bool isPoint = load.GetDistribution() == WDistribution::Point;
    const float besideForces = !list_.onWalls || !GetLayoutFeatures().design ? 0.9f : inwards.across != 0 ? 3.4f : 4.1f;
    const bool behindDead = load.GetLoadType() != Dead && input_.Shows(LoadDisplay::Plan, LoadOption::Dead);
    const float away = besideForces + (behindDead ? 2.0f : 0);
    const ShownOffset beside = inwards * away;
    for (const WPoint& at : isPoint ? std::vector{from} : std::vector{from, to})
      picture_.Add(ShownMarker{.item = ShownItem::Load,
                               .at = at,
                               .crossed = load.GetLoadType() != WindUplift,
                               .style = style,
                               .offset = beside});
    if (!isPoint)
      picture_.Add(ShownArrow{.item = ShownItem::Load,
                              .from = from,
                              .to = to,
                              .headTo = ArrowHead::None,
                              .style = style,
                              .offsetFrom = beside,
                              .offsetTo = beside});
    AddText(DescribeIntensity(load, input_.options), isPoint ? from : (from + to) / 2, beside, inwards, style);
  }

  const DrawingInput& input_;
  const LoadList& list_;
  ShownPicture& picture_;
  const LoadFilter filter_;
  WPoint centre_;
  float spacing_ = 1;
};

}  // namespace

void ShowLoadsInPlan(const DrawingInput& input, const LoadList& list, ShownPicture& picture) {
  PlanLoads(input, list, picture).Show();
}

float GetShownLineForce(const DrawingInput& input, const LoadList& list) {
  ShownPicture nowhere;
  return PlanLoads(input, list, nowhere).GetLineForce();
}

void ShowForceOfEndedLine(const DrawingInput& input, const LoadList& list, ShownPicture& picture) {
  PlanLoads(input, list, picture).ShowOnDiaphragm();
}

// Marks the places of the loads that are selected in the list of loads.
void ShowSelectedLoads(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (content.action != LayoutAction::Loads) return;
  for (const int index : input.selection.loads) {
    const WLoad* load = content.structure.loads[index];
    if (!load || load->GetLevel() != content.level) continue;
    const WPoint from = load->GetStartPoint().InPlan(), to = load->GetLine().GetPoint2().InPlan();
    picture.Add(ShownArrow{.item = ShownItem::Load,
                           .index = index,
                           .from = from,
                           .to = to,
                           .headFrom = ArrowHead::Dot,
                           .headTo = ArrowHead::Dot,
                           .style = SelectedStyle,
                           .heavy = true});
    const bool upright = load->GetLineOrientation() == WLineOrientation::ConstantX;
    picture.Add(ShownText{.item = ShownItem::Load,
                          .index = index,
                          .text = DescribeIntensity(*load, input.options),
                          .anchor = (from + to) / 2,
                          .side = upright ? TextSide::Right : TextSide::Above,
                          .upwards = upright,
                          .style = SelectedStyle,
                          .bold = true,
                          .needed = true});
  }
}
