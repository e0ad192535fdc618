// For the program for braced walls: shows the braced wall bands of a level below its walls, and what they lack.
#include <algorithm>

#include "building/bracing/BracingNeeds.h"
#include "building/bracing/PanelRating.h"
#include "building/walls/WallBand.h"
#include "building/walls/WallQueries.h"
#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "layoutapp/drawing/PlanDrawing.h"

namespace {

using enum ItemColour;

class BandShower {
 public:
  BandShower(const DrawingInput& input, ShownPicture& picture)
      : structure_(input.content.structure),
        level_(input.content.level),
        thickness_(input.content.settings.buildingDefaults.wallThickness),
        picture_(picture) {}

  void ShowBands(int line, const BracedBandResults::Bands& bands) {
    for (const WBracedWallBand& band : bands) {
      if (!HoldsWall(line, band)) continue;
      ShowBand(line, band, {Grey, Shade::Light});
    }
  }

  // Shows where this storey needs a band because the storey below has one.
  void ShowMissing(int line, WBracedWallBand band, const BracedBandResults::Bands& own) {
    const auto covers = [&](const WBracedWallBand& each) { return each.Covers(band, thickness_); };
    if (std::ranges::any_of(own, covers)) return;
    band.start.along += thickness_;
    band.end.along -= thickness_;
    ShowBand(line, band, {Orange});
  }

  // Marks the areas between braced wall bands that are too far apart. The key gives the greatest permitted spacing.
  void ShowAreas(const BracedBandResults::Spacing& spacing, ItemStyle style) {
    for (const auto& [low, high] : spacing.wideAreas) {
      picture_.Add(ShownShape{.item = ShownItem::Mark,
                              .points = {low, {high.x, low.y}, high, {low.x, high.y}},
                              .style = style,
                              .fill = ShapeFill::Diagonal,
                              .reason = ShownAs::Fails});
    }
  }

 private:
  void ShowBand(int line, const WBracedWallBand& band, ItemStyle style) {
    const bool alongX = structure_.lines[line].GetOrientation() == WLineOrientation::ConstantY;
    const auto at = [&](float along, float across) { return alongX ? WPoint(along, across) : WPoint(across, along); };
    const float half = AreEqual(band.width, thickness_) ? thickness_ : band.width / 2;
    const float from = band.start.along, to = band.end.along, across = band.start.across;
    picture_.Add(ShownShape{
        .item = ShownItem::Line,
        .index = line,
        .points = {at(from, across + half), at(to, across + half), at(to, across - half), at(from, across - half)},
        .style = style,
        .fill = ShapeFill::Solid});
    picture_.Add(ShownShape{.item = ShownItem::Line,
                            .index = line,
                            .points = {at(from, across), at(to, across)},
                            .closed = false,
                            .style = {Black},
                            .line = ShapeLine::Dotted});
  }

  bool HoldsWall(int line, const WBracedWallBand& band) const {
    const std::vector<int>& walls = structure_.lines[line].walls;
    return std::any_of(walls.begin(), walls.end(), [&](int index) {
      const WShearWall& wall = *structure_.walls.GetAt(index);
      return wall.level == level_ && !IsSpecialWall(wall) && band.start.along <= wall.GetStart() + thickness_ &&
             wall.GetEnd() - thickness_ <= band.end.along;
    });
  }

  const WStructure& structure_;
  const int level_;
  const float thickness_;
  ShownPicture& picture_;
};

BracingFault FindFault(const WStructure& structure, const BracedBandResults& results, int index) {
  const WShearWall& wall = *structure.walls.GetAt(index);
  const WallBracingRating& rating = results.walls[index];
  if (rating.isShort) return BracingFault::Amount;
  return IsUnfit(wall, rating) ? BracingFault::Framing : BracingFault::None;
}

}  // namespace

ShownBracing ShowBracedBands(const DrawingInput& input, ShownPicture& picture) {
  const WStructure& structure = input.content.structure;
  const int level = input.content.level;
  if (!IsForBracedWalls() || EditsBlocks(input.content.action)) return {};
  const BracedBandResults results = CheckBracedBands(structure, input.content.settings);
  if (results.tooManyLevels || level < 1 || level > BracedBandResults::MostLevels) return {};
  ShownBracing bracing{.greatestSpacing = results.greatestSpacing[level - 1]};
  for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
    bracing.walls.push_back(FindFault(structure, results, wall));
    bracing.types.push_back(IsSpecialWall(*structure.walls.GetAt(wall)) ? "" : results.walls[wall].text);
  }
  const std::vector<int> onLevel = structure.walls.MatchIndices(WallWhere::OnLevel(level));
  const auto lacks = [&](BracingFault fault) {
    return std::ranges::any_of(onLevel, [&](int wall) { return bracing.GetFault(wall) == fault; });
  };
  if (!structure.site.general.bracedByLength)
    if (const auto grade = GetRequiredPanelGrade(DescribeStorey(structure, input.content.settings, level)))
      bracing.requiredFraming = FormatPanelGrade(*grade);

  BandShower shower(input, picture);
  const auto& shows = input.options.plan;
  if (shows[PlanSwitch::Bands]) {
    bracing.bands.resize(static_cast<size_t>(structure.walls.GetSize()));
    for (int line = 0; line < static_cast<int>(structure.lines.size()); ++line) {
      const BracedBandResults::Bands& bands = results.lines[line][level - 1];
      shower.ShowBands(line, bands);
      for (const int wall : structure.lines[line].walls)
        if (const WBracedWallBand* band = FindBracedWallBand(bands, *structure.walls.GetAt(wall)))
          bracing.bands[static_cast<size_t>(wall)] = {band->start.along, band->end.along};
    }
  }
  if (shows[PlanSwitch::Bands] && level > 1)
    for (const auto& [line, band] : results.lackingAbove)
      shower.ShowMissing(line, band, results.lines[line][level - 1]);
  // Shows the areas where braced wall bands are too far apart. Their colour tells why: too little bracing,
  // framing of too low a type, or missing bands.
  if (lacks(BracingFault::Amount) && shows[PlanSwitch::LackOfBracing])
    shower.ShowAreas(results.spacing[level - 1], {Magenta, Shade::Light});
  else if (lacks(BracingFault::Framing) && shows[PlanSwitch::LackOfStrength])
    shower.ShowAreas(results.spacingByType[level - 1], {Red, Shade::Light});
  else if (shows[PlanSwitch::Bands])
    shower.ShowAreas(results.spacing[level - 1], {Orange, Shade::Light});
  return bracing;
}
