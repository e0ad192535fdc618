// Explains the forces on an elevation, their load factors and their combination.
#include <algorithm>

#include "building/site/WSeismicSite.h"
#include "common/edition/Program.h"
#include "common/units/NumberText.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/KeySigns.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle FactoredStyle{Red, Shade::Dark}, UnfactoredStyle{Red}, PostStyle{Blue, Shade::Dark};

std::string FormatThree(float factor) {
  return Trim(FormatNumber(factor, 3, TRUNCATION_STYLE::KeepOneDecimal));
}
KeyEntry Heading(const char* text) {
  return {.text = text, .bold = true};
}
KeyEntry Signed(ShownPicture sign, std::string text) {
  return {.sign = std::move(sign), .signWidth = KeySign::Width, .text = std::move(text)};
}

class ForceKey {
 public:
  explicit ForceKey(const ElevationScene& scene)
      : scene_(scene),
        design_(scene.input.GetDesignSettings()),
        seismic_(IsSeismic(scene.GetCase(scene.shown.firstLevel).row)),
        wind_(!seismic_),
        perforated_(HasPerforated(scene.shown.walls)),
        offsets_(perforated_ || (scene.GetLine() && HasPerforated(scene.GetLine()->walls))) {}

  KeyBlock ExplainVertical() const {
    const std::string force = " (" + GetForceUnitLabel() + ")", line = " (" + GetForcePerLengthUnitLabel() + ")";
    KeyBlock block{.entries = {Heading("Factored Forces, vertical")}};
    const auto add = [&](ShownPicture sign, std::string text) {
      block.entries.push_back(Signed(std::move(sign), std::move(text)));
    };
    add(KeySign::Upright(FactoredStyle, {ArrowHead::Plate, ArrowHead::Full}, false), "Hold-down force" + force);
    add(KeySign::Upright(FactoredStyle, {}, true), "Compression force" + force);
    if (IsCanada())
      add(KeySign::Upright(FactoredStyle, {ArrowHead::Dot, ArrowHead::Full}, false), "Anchorage force" + force);
    if (IsUSA() && perforated_) add(KeySign::Upright(FactoredStyle, {}, false, 3), "Anchorage force (t)" + line);
    std::ranges::copy(ExplainHolddownParts(seismic_, FactoredStyle, {}).entries, std::back_inserter(block.entries));
    if (IsUSA() && offsets_) add(KeySign::Letter("t", FactoredStyle), "Anch. from offsets" + force);
    if (HasWeakHolddowns()) add(KeySign::Upright({Red}, {}, true), "Hold-down or post fails");
    if (HasPosts()) add(KeySign::Sample(PostStyle, ShapeFill::Solid), "Vertical element required");
    return block;
  }

  KeyBlock ExplainHorizontal() const {
    const std::string force = " (" + GetForceUnitLabel() + ")", line = " (" + GetForcePerLengthUnitLabel() + ")";
    const bool collectors = IsUSA() && scene_.Shows(LoadOption::CollectorForces);
    KeyBlock block{.entries = {Heading("Horizontal")}};
    const auto add = [&](KeySign::Heads heads, std::string text) {
      block.entries.push_back(Signed(KeySign::Arrow(FactoredStyle, heads), std::move(text)));
    };
    add({}, (collectors ? "Line/wall force for collector design V"
             : IsUSA()  ? "Shear line, wall, or segment force V"
                        : "Shear line or wall segment force V") +
                force);
    add({ArrowHead::None, ArrowHead::Left}, "Diaphragm-to-collector force V/L" + line);
    add({ArrowHead::None, ArrowHead::Right}, (!collectors   ? "Shear wall design force v = V/FHS"
                                              : perforated_ ? "Anchorage or collector force vmax"
                                                            : "Collector-to-sheathing force V/FHS") +
                                                 line);
    add({ArrowHead::Dot, ArrowHead::None}, "Drag strut force" + force);
    ShownPicture strap;
    for (const float y : {0.35f, 0.65f})
      strap.Add(ShownShape{
          .points = {{0, y}, {KeySign::Width, y}}, .closed = false, .style = {Blue}, .line = ShapeLine::Bold});
    block.entries.push_back(Signed(std::move(strap), "Strap/blocking force" + force));
    return block;
  }

  KeyBlock ExplainFactorsAndLoads() const {
    KeyBlock block = ExplainFactors();
    block.entries.push_back(Heading("Unfactored Loads"));
    const auto add = [&](ShownPicture sign, const char* text) {
      block.entries.push_back(Signed(std::move(sign), text));
    };
    add(KeySign::Upright(UnfactoredStyle, {}, true, 3), "Dead (point loads: D)");
    add(KeySign::Upright(UnfactoredStyle, {}, false, 3), "Wind uplift (point loads: U)");
    add(KeySign::Sample({Grey, Shade::Light}, ShapeFill::Solid), "Non-shear-resisting segment");
    add(KeySign::Sample({Blue, Shade::Light}, ShapeFill::Solid), "Non-wood or Proprietary shear-resisting segment");
    return block;
  }

 private:
  bool HasPerforated(const std::vector<int>& walls) const {
    return std::ranges::any_of(walls, [&](int wall) { return scene_.GetWall(wall).type == WallType::Perforated; });
  }

  bool HasWeakHolddowns() const {
    return std::ranges::any_of(scene_.input.results->holddowns, [&](const HolddownResult& holddown) {
      return std::ranges::count(scene_.shown.walls, holddown.wall) > 0 && HasFailed(holddown) &&
             IsShownHolddown(scene_.input, LoadDisplay::Elevation, holddown);
    });
  }

  bool HasPosts() const {
    return scene_.Shows(ElevationSwitch::Members) &&
           std::ranges::any_of(scene_.input.results->posts, [&](const PostResult& post) {
             return post.line == scene_.shown.line && post.level == scene_.shown.firstLevel;
           });
  }

  KeyBlock ExplainFactors() const {
    KeyBlock block{.entries = {Heading("Factors and combinations")}};
    const auto add = [&](const std::string& text) {
      if (!text.empty()) block.entries.push_back({.text = text});
    };
    add(GetForceFactors());
    add(GetDeadFactors());
    add("Combined: " + GetCombination());
    add(GetOverturningFactor());
    add(GetBasisNote());
    return block;
  }

  std::string GetForceFactors() const {
    if (wind_) return "Factors:  T,C,U = " + FormatThree(IsCanada() ? 1.4f : design_.windLoadFactor);
    if (!seismic_) return {};
    if (IsCanada()) return GetCanadianSeismicFactors();
    if (design_.designCode == LateralCode::UBC)
      return "Factors:  T,C = 1/" +
             (IsNearZero(design_.seismicLoadFactor) ? "inf" : FormatThree(1 / design_.seismicLoadFactor));
    return (perforated_ ? "Factors:  T,C,Ev,t = " : "Factors:  T,C,Ev = ") + FormatThree(design_.seismicLoadFactor);
  }
  // Canada: true if the site has a high seismic hazard. Then the anchorage of wall ends is
  // designed for more than the force in the wall.
  bool IsAnchorageRaised() const {
    const WStructure& structure = scene_.GetStructure();
    return structure.generation.earthquake == SeismicRun::Design &&
           WSeismicSite(structure.site, design_).IsHighSeismic();
  }
  std::string GetCanadianSeismicFactors() const {
    const bool raised = IsAnchorageRaised();
    const bool clauses = design_.IsO86AtLeast(2014);
    return std::string(raised ? "Factors:  1.2" : "Factors:  1.0") + (design_.IsNbcAtLeast(2015) ? " Jx" : "") +
           (raised && clauses ? " T,C(11.8.2)" : " T,C") + "; 1.0 D; 1.2 x drag strut" +
           (clauses ? "(11.8.6)" : "(9.8.6)");
  }
  std::string GetDeadFactors() const {
    if (!wind_ && IsCanada()) return {};
    const float factor = seismic_ ? design_.deadLoadFactor.seismic : design_.deadLoadFactor.wind;
    return "D = " + FormatThree(factor) + " (tens)," + (IsCanada() ? " 1.25 (comp)" : " 1.0 (comp)");
  }
  // Returns how the parts of a hold-down force are combined, such as T - D + U (tens); C + D (comp). Uplift isn't
  // subtracted from compression, since it may be absent.
  std::string GetCombination() const {
    const std::string offsets = offsets_ ? "+ t " : "";
    if (IsCanada() || design_.designCode == LateralCode::UBC)
      return wind_ ? "T - D + U (tens);  C + D (comp)" : "T - D (tens);  C + D (comp)";
    return wind_ ? "T - D + U " + offsets + "(tens);  C + D (comp)"
                 : "T - D + Ev " + offsets + "(tens);  C + D + Ev (comp)";
  }
  // Canada: returns the factor Jx, which reduces overturning because of higher modes.
  std::string GetOverturningFactor() const {
    if (!seismic_ || design_.nbcEdition <= 2014 || !scene_.input.results) return {};
    const auto& storeys = scene_.input.results->seismic.storeys;
    const int level = scene_.shown.firstLevel;
    if (level > std::ssize(storeys)) return {};
    return "Jx = " + FormatThree(storeys[level - 1].directions[GetDirection(scene_.shown.orientation)].overturning);
  }
  std::string GetBasisNote() const {
    const bool holddown = seismic_ && design_.holddownBasis == ForceBasis::WallCapacity && IsAnchorageRaised();
    const bool strut = design_.dragStrutBasis == ForceBasis::WallCapacity;
    if (!holddown && !strut) return {};
    return std::string(holddown && strut ? "Hold-down, drag strut"
                       : holddown        ? "Hold-down"
                                         : "Drag strut") +
           (wind_ || IsUSA() ? " force based on wall capacity."
                             : " force based on largest of wall capacity and factored force.");
  }

  const ElevationScene& scene_;
  const LayoutDesignSettings& design_;
  const bool seismic_, wind_, perforated_;
  // True if the shear line has a perforated wall on any level. The key then explains the letter t, an
  // anchorage force that only perforated walls have.
  const bool offsets_;
};

}  // namespace

// US: explains the abbreviations next to segments: aspect ratio, and the factor of
// slender segments. Canada has no such factor.
std::vector<KeyBlock> ExplainSegmentValues(const ElevationScene& scene) {
  if (!IsUSA() || !scene.Shows(ElevationSwitch::SegmentValues)) return {};
  const auto has = [&](WallType type) {
    return std::ranges::any_of(scene.shown.walls, [&](int wall) { return scene.GetWall(wall).type == type; });
  };
  const bool factors = has(WallType::Segmented) || has(WallType::ForceTransfer);
  if (!factors && !has(WallType::Perforated)) return {};
  const bool reduced = scene.input.GetDesignSettings().distribution == ForceSharing::ByStiffness;
  const std::string text = "A.R. - Aspect ratio";
  return {{.entries = {{.text = !factors  ? text
                                : reduced ? text + "; Fact - Aspect ratio factor"
                                          : text + "; Adj - Adjustment"}},
           .inRow = true}};
}

std::vector<KeyBlock> ExplainElevationForces(const ElevationScene& scene) {
  if (!scene.Shows(ElevationSwitch::ForceKey) || !scene.input.results || IsForBracedWalls()) return {};
  const ForceKey key(scene);
  return {key.ExplainVertical(), key.ExplainHorizontal(), key.ExplainFactorsAndLoads()};
}
