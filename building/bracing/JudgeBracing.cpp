#include "building/bracing/JudgeBracing.h"

#include <algorithm>

#include "building/bracing/BracingNeeds.h"
#include "building/bracing/PanelRating.h"
#include "building/lines/LineQueries.h"
#include "building/structure/WallHeights.h"
#include "common/units/QuantityText.h"
#include "platform/core/Text.h"

int FindWallOfBand(const WStructure& structure, int line, int level, const WBracedWallBand& band) {
  std::vector<int> walls = GetLineWalls(structure.lines.at(line), structure.walls, WallWhere::OnLevel(level));
  std::ranges::stable_sort(walls, {}, [&](int wall) { return structure.walls.GetAt(wall)->GetStart(); });
  const auto find = [&](auto test) {
    return std::ranges::find_if(walls, [&](int wall) { return test(*structure.walls.GetAt(wall)); });
  };
  auto found = find([&](const WShearWall& wall) { return band.Contains(wall.GetStart(), wall.GetEnd()); });
  if (found == walls.end()) found = find([&](const WShearWall& wall) { return band.Meets(wall); });
  return found == walls.end() ? -1 : *found;
}

std::string GetBandName(const WStructure& structure, int line, const BracedBandResults::Bands& bands, size_t band) {
  const std::string& name = structure.lines.at(line).name;
  return bands.size() > 1 ? name + static_cast<char>('a' + band) : name;
}

int CountBracedSides(const WShearWall& wall, bool byLength) {
  const BandSheathing sheathing = GetBandSheathing(wall);
  if (sheathing == BandSheathing::Gypsum) return 2;
  if (HasGypsumOnly(wall)) return 1;
  const auto rate = [&](int side) { return byLength ? GetSideDesignation(wall, side) : GetPanelGrade(wall, side); };
  return rate(0) == rate(1) ? 2 : 1;
}

std::string DescribeWideSpacing(float greatest) {
  if (greatest == 0) return "The wind or seismic loads of the site exceed the limits of the rules for braced walls.";
  return "Braced wall bands are more than " + FormatLength(greatest, {.label = true}) + " apart.";
}

namespace {

class Judge {
 public:
  Judge(const WStructure& structure, const LayoutParts& settings)
      : structure_(structure), settings_(settings), results_(CheckBracedBands(structure, settings)) {}

  RunFindings Run() {
    if (results_.tooManyLevels) {
      Fail("The rules for braced walls apply only to buildings of up to four storeys.");
      return std::move(findings_);
    }
    const int most = GetMostBracedLevels(structure_, settings_), basement = structure_.bracingOption != 0 ? 1 : 0;
    if (structure_.GetLevelCount() > most)
      Fail(Format(
          "For the weight of this building and this site, the rules for braced walls permit at most %d storeys%s.",
          most - basement, basement ? " above the basement" : ""));
    if (structure_.site.wind.pressure <= 0)
      Fail("The rules for braced walls need the wind pressure q, which is missing in the site data.");
    if (structure_.site.seismic.acceleration[0] <= 0)
      Fail("The rules for braced walls need the acceleration Sa(0.2), which is missing in the site data.");
    const WSiteData& site = structure_.site.general;
    if (!site.bracedByLength && std::ranges::max(site.veneer) >= 2)
      AddFinding(findings_,
                 {.severity = RunFinding::Severity::Warning,
                  .subject = "The required amount of panels was calculated without masonry veneer. If the building has "
                             "veneer, include its weight in the weight of the exterior walls."});
    if (!results_.HasBands()) Fail("There are no braced walls on this storey.");
    if (const std::string heights = CheckWallHeights(structure_, settings_); !heights.empty()) Fail(heights);
    if (!results_.lackingAbove.empty())
      Fail(
          "The exterior walls of the basement are far apart, so an interior wall of the basement has to brace the "
          "building. The braced wall band in that wall must continue on each storey above, but does not.");
    for (int level = 1; level <= structure_.GetLevelCount(); ++level) JudgeLevel(level);
    return std::move(findings_);
  }

 private:
  void Fail(std::string reason, int level = 0, int line = -1) {
    AddFinding(findings_,
               {.severity = RunFinding::Severity::Failure, .level = level, .line = line, .subject = std::move(reason)});
  }

  void JudgeLevel(int level) {
    const auto index = static_cast<size_t>(level - 1);
    for (int line = 0; line < std::ssize(structure_.lines); ++line)
      for (const WBracedWallBand& band : results_.lines[static_cast<size_t>(line)][index]) {
        const int wall = FindWallOfBand(structure_, line, level, band);
        if (wall < 0 || IsSpecialWall(*structure_.walls.GetAt(wall))) continue;
        const BandVerdict verdict = JudgeBand(results_, structure_, line, level, band, wall);
        if (verdict.result != BandResult::Fail) continue;
        const char* stop = verdict.criteria.ends_with('.') ? "" : ".";
        Fail("The braced wall band fails: " + verdict.criteria + stop, level, line);
      }
    for (const int line : results_.unbracedLines[index])
      Fail(
          "The exterior walls need braced wall bands from corner to corner. Panels are missing, or the panels are too "
          "far apart.",
          level, line);
    if (!results_.spacing[index].holds) Fail(DescribeWideSpacing(results_.greatestSpacing[index]), level);
  }

  const WStructure& structure_;
  const LayoutParts& settings_;
  const BracedBandResults results_;
  RunFindings findings_;
};

}  // namespace

RunFindings FindBracingFaults(const WStructure& structure, const LayoutParts& settings) {
  if (!IsCanada()) {
    RunFindings findings;
    AddFinding(findings, {.severity = RunFinding::Severity::Failure, .subject = BracingIsCanadian});
    return findings;
  }
  return Judge(structure, settings).Run();
}
