#include "building/overturning/FoundationLoads.h"

#include <algorithm>

#include "building/overturning/StandingWalls.h"
#include "common/units/Tolerances.h"

namespace {

using Kind = SpreadLoad::Kind;

// Adds the dead loads and the uplift of a wall to `found`. After a run the list contains each load twice: as the user
// entered it or load generation made it, and as the run assembled it. Then only the assembled loads are added.
void AddLoadsOfWall(const WLoadArray& loads, std::vector<SpreadLoad>& found) {
  const bool assembled = !loads.FindByStage(WLoadStage::Assembled).IsEmpty();
  for (const WLoad* load : loads.FindByStage(assembled ? WLoadStage::Assembled : WLoadStage::Given)) {
    const WLoadType type = load->GetLoadType();
    if (type != WLoadType::Dead && type != WLoadType::WindUplift) continue;
    const bool isForce = load->GetDistribution() == WDistribution::Point;
    const float width = load->GetDistribution() == WDistribution::Area ? load->GetTributaryWidth() : 1;
    found.push_back({.kind = type == WLoadType::Dead ? Kind::Dead : Kind::Uplift,
                     .plane = load->GetConstant(),
                     .start = load->GetStart(),
                     .end = isForce ? load->GetStart() : load->GetEnd(),
                     .atStart = width * load->GetMagnitude(WLoadEnd::Start),
                     .atEnd = width * load->GetMagnitude(WLoadEnd::End)});
  }
}

// A lintel carries the load above an opening. Replaces this load by the reactions of the lintel, a
// simple beam, at both edges of the opening.
void StandOnLintel(const SpreadLoad& load, const WOpening& opening, std::vector<SpreadLoad>& found) {
  const SpreadResultant sum = GetResultant(load);
  const double far = (sum.centre - opening.GetStart()) / (opening.GetEnd() - opening.GetStart());
  for (const bool atEnd : {false, true}) {
    SpreadLoad edge = load;
    edge.start = edge.end = atEnd ? opening.GetEnd() : opening.GetStart();
    edge.atStart = edge.atEnd = static_cast<float>(sum.force * (atEnd ? far : 1 - far));
    found.push_back(edge);
  }
}

std::vector<SpreadLoad> PassOpening(const std::vector<SpreadLoad>& loads, const WOpening& opening) {
  const float start = opening.GetStart(), end = opening.GetEnd();
  std::vector<SpreadLoad> found;
  for (const SpreadLoad& load : loads) {
    const bool beside = load.IsForce() ? load.start <= start + DefaultTolerance || load.start >= end - DefaultTolerance
                                       : load.end <= start + DefaultTolerance || load.start >= end - DefaultTolerance;
    if (beside) {
      found.push_back(load);
      continue;
    }
    if (load.IsForce()) {
      StandOnLintel(load, opening, found);
      continue;
    }
    if (load.start < start) found.push_back(Cut(load, load.start, start));
    StandOnLintel(Cut(load, start, end), opening, found);
    if (load.end > end) found.push_back(Cut(load, end, load.end));
  }
  return found;
}

}  // namespace

WLoadArray FindFoundationLoads(const BuildingDesignResults& results, int line) {
  const WStructure& structure = *results.structure;
  std::vector<SpreadLoad> loads;
  for (int level = structure.GetLevelCount(); level >= 1; --level) {
    std::vector<int> walls;
    for (const int wall : structure.lines.at(static_cast<size_t>(line)).walls)
      if (structure.walls.GetAt(wall)->level == level) walls.push_back(wall);
    for (const int wall : walls) {
      const RunLoads::Wall& own = results.loads.walls.at(static_cast<size_t>(wall));
      AddLoadsOfWall(own.gravity, loads);
      for (const RunLoads::Opening& opening : own.openings) AddLoadsOfWall(opening.gravity, loads);
    }
    for (const int wall : walls)
      for (const WOpening& opening : structure.walls.GetAt(wall)->openings) loads = PassOpening(loads, opening);
  }
  WLoadArray found;
  for (const Kind kind : {Kind::Dead, Kind::Uplift}) {
    WLoadArray ofKind;
    for (const SpreadLoad& load : loads) {
      if (load.kind != kind) continue;
      WLoad& made = *ofKind.AddNew();
      made.SetLoadType(kind == Kind::Dead ? WLoadType::Dead : WLoadType::WindUplift);
      made.SetLevel(0);
      made.SetDistribution(load.IsForce() ? WDistribution::Point : WDistribution::Line);
      made.GetLine().Set(structure.lines[static_cast<size_t>(line)].GetOrientation(),
                         structure.lines[static_cast<size_t>(line)].GetConstant(), load.start, load.end);
      made.SetMagnitudes(load.atStart, load.atEnd);
    }
    found.AppendCopies(ofKind.MergeOverlappingLoads(), true);
  }
  return found;
}

WLoadArray SubtractUplift(const WLoadArray& loads) {
  WLoadArray signedLoads, found;
  for (const WLoad* load : loads) {
    WLoad& copy = *signedLoads.AddCopy(*load);
    if (load->GetLoadType() != WLoadType::WindUplift) continue;
    copy.SetLoadType(WLoadType::Dead);
    copy.Scale(-1);
  }
  for (const WLoad* merged : signedLoads.MergeOverlappingLoads()) {
    WLoad& load = *found.AddCopy(*merged);
    if (load.GetMagnitude(WLoadEnd::Start) + load.GetMagnitude(WLoadEnd::End) >= -DefaultTolerance) continue;
    load.SetLoadType(WLoadType::WindUplift);
    load.Scale(-1);
  }
  return found;
}
