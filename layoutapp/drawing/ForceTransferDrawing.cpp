// Shows a force-transfer wall as an assembly of piers, with the straps at the corners of its openings.
#include "building/walls/WPier.h"
#include "common/units/NumberText.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/WallRules.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle PierStyle{Blue}, ForceStyle{Red, Shade::Dark};
constexpr float LeastForce = 0.001f;

class TransferShower {
 public:
  TransferShower(const ElevationScene& scene, int index, ShownPicture& picture)
      : scene_(scene),
        index_(index),
        wall_(scene.GetWall(index)),
        piers_(scene.input.results->walls[index].piers),
        direction_(GetDirection(wall_.GetOrientation())),
        picture_(picture) {
    const ShownCase shown = scene.GetCase(wall_.level);
    row_ = shown.row;
    case_ = GetPierCase(shown.row, shown.diaphragm);
    opposite_ = GetPierCase(GetOpposite(shown.row), shown.diaphragm);
  }

  void ShowPiers() {
    const bool forces = scene_.Shows(LoadOption::OnLines),
               outlines = scene_.Shows(ElevationSwitch::ForceTransferRegions);
    // True: the drawing shows the forces for the design of collectors. Full-height
    // piers then have neither outlines nor forces.
    const bool collectors = scene_.ShowsCollectorForces();
    for (const WPier& pier : piers_.GetPiers()) {
      if (pier.kind == WPierKind::FullHeight && scene_.Shows(ElevationSwitch::SegmentValues)) Describe(pier);
      if (collectors && pier.kind == WPierKind::FullHeight) continue;
      if (outlines)
        picture_.Add(
            ShownShape{.index = index_, .points = pier.GetPoints(), .style = PierStyle, .line = ShapeLine::Dashed});
      if (forces) ShowForce(pier);
    }
  }

  // Shows the straps, which reach to the neighbouring openings or along the whole wall, depending on the settings.
  void ShowStraps() {
    if (!scene_.Shows(ElevationSwitch::Straps) || scene_.ShowsCollectorForces()) return;
    const float thickness = ToInternalLength(2, Imperial, Scale::Inch);
    const bool whole = scene_.input.GetDesignSettings().fullLengthStraps;
    float highest = -1e10f, lowest = 1e10f;
    for (const WOpening& opening : wall_.openings) {
      highest = std::max(highest, GetTop(opening));
      lowest = std::min(lowest, opening.GetBaseElevation());
    }
    for (size_t i = 0; i < wall_.openings.size(); ++i) {
      const WOpening& opening = wall_.openings[i];
      const float from = whole || i == 0 ? wall_.GetStart() : wall_.openings[i - 1].GetEnd();
      const float to = whole || i + 1 == wall_.openings.size() ? wall_.GetEnd() : wall_.openings[i + 1].GetStart();
      const float head = whole ? highest : GetTop(opening), sill = whole ? lowest : opening.GetBaseElevation();
      if (!whole || i == 0) {
        AddBand(from, to, head, head + thickness);
        if (sill > wall_.GetBaseElevation() + DefaultTolerance) AddBand(from, to, sill - thickness, sill);
      }
      for (const bool atEnd : {false, true}) {
        const float force = GetStrapForce(static_cast<int>(i), atEnd);
        const float along = atEnd ? opening.GetEnd() : opening.GetStart();
        AddForce(force, scene_.Place(along, head), atEnd ? TextSide::Right : TextSide::Left, 0.5f);
        if (sill > wall_.GetBaseElevation() + DefaultTolerance)
          AddForce(force, scene_.Place(along, sill), atEnd ? TextSide::Right : TextSide::Left, -0.5f);
      }
    }
  }

 private:
  static float GetTop(const WQuadrilateral& shape) {
    return shape.GetBaseElevation() + shape.GetHeight(WHeightOf::Lower);
  }
  WPoint GetMiddle(const WPier& pier) const {
    return scene_.Place((pier.GetStart() + pier.GetEnd()) / 2, pier.GetBaseElevation() + pier.GetPierHeight() / 2);
  }

  // Returns the force in a strap. If the drawing shows governing forces, this is
  // the larger of the forces from both sides.
  float GetStrapForce(int opening, bool atEnd) const {
    const auto get = [&](int which) { return std::abs(piers_.GetStrapForce(opening, atEnd, direction_, which)); };
    return scene_.input.ShowsEitherSide(LoadDisplay::Elevation) ? std::max(get(case_), get(opposite_)) : get(case_);
  }

  void AddBand(float from, float to, float low, float high) {
    picture_.Add(ShownShape{
        .index = index_,
        .points = {scene_.Place(from, low), scene_.Place(to, low), scene_.Place(to, high), scene_.Place(from, high)},
        .style = PierStyle});
  }
  void AddForce(float force, const WPoint& at, TextSide side, float up) {
    if (!scene_.Shows(LoadOption::DragStruts) || IsNearZero(force)) return;
    picture_.Add(ShownText{.index = index_,
                           .text = Trim(FormatForce(std::abs(force))),
                           .anchor = at,
                           .side = side,
                           .style = ForceStyle,
                           .offset = {0, up}});
  }

  void ShowForce(const WPier& pier) {
    const bool comesIn = scene_.ShowsCollectorForces() && AreEqual(GetTop(pier), GetTop(wall_));
    const float force = pier.force[direction_][case_] * (comesIn ? scene_.GetCollectorFactor(wall_.level) : 1);
    if (std::abs(force) < LeastForce) return;
    const WPoint middle = GetMiddle(pier);
    const bool forwards = PointsForwards(force, row_);
    const float reach = forwards ? 1.5f : -1.5f;
    picture_.Add(ShownArrow{.index = index_,
                            .from = middle,
                            .to = middle,
                            .headTo = forwards ? ArrowHead::Left : ArrowHead::Right,
                            .style = ForceStyle,
                            .offsetFrom = {-reach, -0.9f},
                            .offsetTo = {reach, -0.9f}});
    picture_.Add(ShownText{.index = index_,
                           .text = Trim(FormatForcePerLength(std::abs(force))),
                           .anchor = middle,
                           .side = TextSide::Below,
                           .style = ForceStyle,
                           .offset = {0, -0.8f}});
  }

  void Describe(const WPier& pier) {
    std::string text = "A.R. " + Trim(FormatNumber(pier.GetAspectRatio(), 2, TRUNCATION_STYLE::KeepZeros));
    const std::string word = GetFactorWord(scene_.input.GetDesignSettings());
    for (const int side : {0, 1}) {
      if (!wall_.sides[side].HasSheathing() || pier.aspectFactors[side] >= 1) continue;
      const char* which = !wall_.sides[1 - side].HasSheathing() ? "" : side == 0 ? "Ext " : "Int ";
      text += "\n" + word + which + Trim(FormatNumber(pier.aspectFactors[side], 2, TRUNCATION_STYLE::KeepZeros));
    }
    picture_.Add(ShownText{.index = index_,
                           .text = text,
                           .anchor = scene_.Place((pier.GetStart() + pier.GetEnd()) / 2,
                                                  pier.GetBaseElevation() + pier.GetPierHeight() * 0.8f)});
  }

  const ElevationScene& scene_;
  const int index_;
  const WShearWall& wall_;
  const WWallPiers& piers_;
  const int direction_;
  DesignRow row_ = DesignRow::WindSide1;
  // Indices in WPier::force: of the shown force, and of the same force from the other side.
  int case_ = 0, opposite_ = 0;
  ShownPicture& picture_;
};

}  // namespace

void ShowForceTransfer(const ElevationScene& scene, int wall, ShownPicture& picture) {
  const BuildingDesignResults* results = scene.input.results;
  if (scene.GetWall(wall).type != WallType::ForceTransfer || !results || results->walls[wall].piers.IsEmpty()) return;
  TransferShower shower(scene, wall, picture);
  shower.ShowPiers();
  shower.ShowStraps();
}
