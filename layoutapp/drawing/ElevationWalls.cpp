// Shows a wall in elevation: the parts that resist shear, its openings and names, and the values of its segments.
#include <algorithm>

#include "building/walls/WallPieces.h"
#include "common/units/NumberText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/drawing/DesignStates.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/WallRules.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle OutlineStyle{Teal}, IdleStyle{Grey, Shade::Light}, ProprietaryStyle{Blue, Shade::Light},
    FailsStyle{Red};

std::string FormatDecimals(float value, int decimals) {
  return Trim(FormatNumber(value, decimals, TRUNCATION_STYLE::KeepZeros));
}

class WallFace {
 public:
  WallFace(const ElevationScene& scene, int index, ShownPicture& picture)
      : scene_(scene),
        index_(index),
        wall_(scene.GetWall(index)),
        pieces_(GetPieces(wall_)),
        rules_(scene.input),
        group_(GetGroup(scene.GetCase(wall_.level).row)),
        bottom_(wall_.GetBaseElevation()),
        picture_(picture) {}

  // Fills the parts that resist no shear with grey. In force-transfer walls all parts resist shear.
  void Shade() {
    if (wall_.type == WallType::ForceTransfer) return;
    for (const WOpening& opening : wall_.openings) {
      const float sill = opening.GetBaseElevation(), head = sill + opening.GetHeight(WHeightOf::Lower);
      Fill(opening.GetStart(), opening.GetEnd(), bottom_, sill);
      Fill(opening.GetStart(), opening.GetEnd(), head, GetTop());
    }
    for (const WallPiece& piece : pieces_)
      if (!wall_.IsShearWall() || wall_.IsProprietary() || IsExcluded(piece))
        Fill(piece.start, piece.end, bottom_, GetTop());
  }

  void Outline() {
    picture_.Add(
        ShownShape{.index = index_,
                   .points = {wall_.GetLowEnd(), wall_.GetHighEnd(), wall_.GetHighEnd(true), wall_.GetLowEnd(true)},
                   .style = OutlineStyle,
                   .line = ShapeLine::Bold,
                   .reason = Fails() ? ShownAs::Fails : ShownAs::Plain});
    for (const WOpening& opening : wall_.openings)
      picture_.Add(ShownShape{
          .item = ShownItem::Opening,
          .index = index_,
          .points = {opening.GetLowEnd(), opening.GetHighEnd(), opening.GetHighEnd(true), opening.GetLowEnd(true)},
          .style = OutlineStyle,
          .fill = ShapeFill::White});
  }

  void Name() {
    const WPoint middle = scene_.Place((wall_.GetStart() + wall_.GetEnd()) / 2, (bottom_ + GetTop()) / 2);
    if (Fails())
      picture_.Add(ShownText{.index = index_,
                             .text = LoadText(LayoutText::WallNotDesigned),
                             .anchor = middle,
                             .style = FailsStyle,
                             .offset = {0, -1.3f},
                             .bold = true,
                             .needed = true});
    const WallLabelParts parts{.name = scene_.Shows(ElevationSwitch::WallNames),
                               .standardWall = scene_.Shows(ElevationSwitch::StandardWall),
                               .designGroup = scene_.Shows(ElevationSwitch::DesignGroup)};
    if (!parts.name && !scene_.Shows(ElevationSwitch::SegmentValues)) return;
    const std::string label = MakeWallLabel(scene_.input, index_, parts, scene_.GetCase(wall_.level));
    if (!label.empty()) picture_.Add(ShownText{.index = index_, .text = label, .anchor = middle, .bold = true});
  }

  // Writes the names and values of the segments a quarter of the height below the
  // top. A text is shown completely or left out.
  void DescribePieces() {
    const bool names = scene_.Shows(ElevationSwitch::SegmentNames) && wall_.type == WallType::Segmented;
    const bool values = scene_.Shows(ElevationSwitch::SegmentValues) && wall_.IsShearWall() && !wall_.IsProprietary();
    if (wall_.type == WallType::ForceTransfer || !(names || values)) return;
    const float elevation = bottom_ + (GetTop() - bottom_) * 3 / 4;
    for (size_t i = 0; i < pieces_.size(); ++i) {
      const WallPiece& piece = pieces_[i];
      if (IsNearZero(piece.length)) continue;
      std::string text = names ? wall_.GetBaseName() + Format(",%d", static_cast<int>(i) + 1) : "";
      if (values)
        for (const std::string& line : DescribePiece(piece)) text += (text.empty() ? "" : "\n") + line;
      picture_.Add(
          ShownText{.index = index_, .text = text, .anchor = scene_.Place((piece.start + piece.end) / 2, elevation)});
    }
  }

  // Writes the factor Co of a perforated wall, and the ratio of its effective length to its full-height sheathing.
  void DescribePerforation() {
    if (wall_.type != WallType::Perforated || !scene_.shown.IsOfOneLevel()) return;
    const WallDesign* design = scene_.GetDesign(index_);
    if (!design) return;
    std::string text = "Co = " + Trim(FormatNumber(design->perforationFactor, 2, TRUNCATION_STYLE::KeepOneDecimal));
    if (scene_.Shows(ElevationSwitch::SegmentValues))
      text += ", \u03A3bi / FHS = " + Trim(FormatNumber(GetEffectiveLengthRatio(wall_, group_, rules_.Of(wall_)), 3,
                                                        TRUNCATION_STYLE::KeepOneDecimal));
    picture_.Add(ShownText{.index = index_,
                           .text = text,
                           .anchor = scene_.Place((wall_.GetStart() + wall_.GetEnd()) / 2, bottom_),
                           .side = TextSide::Below,
                           .offset = {0, -1.5f},
                           .bold = true});
  }

 private:
  float GetTop() const { return bottom_ + wall_.GetHeight(WHeightOf::Lower); }
  // Returns true if the design fails. Walls that aren't shear walls can fail under wind pressure on their sheathing.
  bool Fails() const {
    const BuildingDesignResults* results = scene_.input.results;
    const bool pressed = group_ == WForceGroup::Wind || scene_.Shows(LoadOption::Governing);
    if (!results || !(wall_.IsShearWall() || pressed)) return false;
    return FindFailureInView(scene_.input, LoadDisplay::Elevation, index_, scene_.GetCase(wall_.level)).Any();
  }
  bool IsExcluded(const WallPiece& piece) const { return IsSegmentExcluded(wall_, piece, group_, rules_.Of(wall_)); }

  void Fill(float from, float to, float low, float high) {
    if (high - low < DefaultTolerance || to - from < DefaultTolerance) return;
    picture_.Add(ShownShape{
        .index = index_,
        .points = {scene_.Place(from, low), scene_.Place(to, low), scene_.Place(to, high), scene_.Place(from, high)},
        .style = wall_.IsProprietary() ? ProprietaryStyle : IdleStyle,
        .fill = ShapeFill::Solid});
  }

  std::vector<std::string> DescribePiece(const WallPiece& piece) const {
    const float height = GetResistingHeight(wall_, piece, rules_.Of(wall_));
    std::vector<std::string> lines{"A.R. " + FormatDecimals(height / piece.length, 2)};
    if (wall_.type == WallType::Perforated) {
      const float counted = GetEffectiveLength(wall_, piece, group_, rules_.Of(wall_));
      const float shown = IsMetric() ? FromInternalLength(counted, Metric, Scale::Metre)
                                     : FromInternalLength(counted, Imperial, Scale::Foot);
      lines.push_back("bi  " + FormatDecimals(shown, 2));
      return lines;
    }
    for (const int side : {0, 1})
      if (const std::string factor = DescribeFactor(piece, side); !factor.empty()) lines.push_back(factor);
    return lines;
  }

  std::string DescribeFactor(const WallPiece& piece, int side) const {
    const LayoutDesignSettings& design = scene_.input.GetDesignSettings();
    if (!wall_.sides[side].HasSheathing()) return {};
    const float factor = GetSlendernessFactor(wall_.sides[side], piece.length,
                                              GetResistingHeight(wall_, piece, rules_.Of(wall_)), design);
    if (RelativeEqual(factor, 1)) return {};
    const char* which = !wall_.sides[1 - side].HasSheathing() ? "" : side == 0 ? "Ext " : "Int ";
    return GetFactorWord(design) + (which + FormatDecimals(factor, 2));
  }

  const ElevationScene& scene_;
  const int index_;
  const WShearWall& wall_;
  const std::vector<WallPiece> pieces_;
  const WallRules rules_;
  const WForceGroup group_;
  const float bottom_;
  ShownPicture& picture_;
};

}  // namespace

void ShowElevationWall(const ElevationScene& scene, int wall, ShownPicture& picture) {
  WallFace face(scene, wall, picture);
  if (scene.input.features.design && !scene.input.features.framing) face.Shade();
  face.Outline();
  ShowForceTransfer(scene, wall, picture);
  face.Name();
  face.DescribePieces();
  face.DescribePerforation();
}
