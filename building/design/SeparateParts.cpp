#include "building/design/SeparateParts.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>

#include "building/blocks/BlockPieces.h"
#include "building/forces/LineForces.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/SplitOverSupports.h"
#include "building/lateral/StepFunctions.h"
#include "common/units/UnitConversion.h"

namespace {
float GetNear() {  // blocks that are drawn a little apart
  return ToInternalLength(1, Imperial, Scale::Foot);
}

struct Part {
  std::vector<const WBlock*> blocks;

  bool Has(const WBlock* block) const { return std::ranges::find(blocks, block) != blocks.end(); }
  bool Has(const WPoint& place) const {
    return std::ranges::any_of(blocks, [&](const WBlock* block) {
      const WPoint beyond = (block->GetVertex(3) - place).Max(place - block->GetVertex(1));
      return std::max(beyond.x, beyond.y) <= GetNear();
    });
  }
};

std::vector<Part> FindParts(const WBlockArray& blocks, int level) {
  std::vector<Part> parts;
  for (const WBlock* block : blocks)
    if (block->GetTopStoreyIndex() >= level &&
        std::ranges::none_of(parts, [&](const Part& part) { return part.Has(block); }))
      parts.push_back({GetBlocksTogether(blocks, *block, level)});
  return parts;
}

// Beside one another, seen from one side.
bool ShareLines(const std::vector<Part>& parts) {
  for (const Part& part : parts)
    for (const Part& other : parts) {
      const auto [low, high] = GetExtents(part.blocks);
      const auto [lowOfOther, highOfOther] = GetExtents(other.blocks);
      const WPoint common = high.Min(highOfOther) - low.Max(lowOfOther);
      if (&other != &part && std::max(common.x, common.y) > GetNear()) return true;
    }
  return false;
}

class PartCheck {
 public:
  // `joined`: blocks under one floor or roof, where a line may have its forces from all of them.
  PartCheck(LateralRun& run, int level, const std::vector<Part>& parts, bool joined = false)
      : run_(run), level_(level), parts_(parts), joined_(joined) {}

  // The line on which a part is given the least share of what it would bear alone; none where it has no walls.
  struct Lack {
    int line = -1;
    double share = 1;
  };
  // `reach`: only of lines that have a wall of another part, and none of its own, so near beside them.
  Lack FindWorst(int direction, WForceGroup group, std::optional<float> reach = {}) const {
    const std::vector<int> lines = FindResistingLines(run_, direction, level_, group);
    std::vector<std::vector<double>> wanted;  // by part and line; of the forces alone that the parts catch themselves
    Lack worst;
    for (const DesignRow row : DesignRows) {
      if (GetGroup(row) != group) continue;
      if (row != DesignRow::SeismicSide0) {  // earthquakes push alike to both sides
        wanted.clear();
        for (const Part& part : parts_) wanted.push_back(FindOwnForces(part, lines, direction, row));
      }
      double all = 0;
      for (const std::vector<double>& forces : wanted) all = std::accumulate(forces.begin(), forces.end(), all);
      for (size_t part = 0; part < parts_.size(); ++part)
        for (size_t i = 0; i < wanted[part].size(); ++i) {
          constexpr double negligible = 0.01;
          if (all <= 0 || wanted[part][i] < negligible * all) continue;
          const int line = i < lines.size() ? lines[i] : -1;
          if (reach && !HasOthersBeside(parts_[part], line, lines, *reach)) continue;
          // What flexible diaphragms give is handed down to the storeys below, however much rigid ones would give here.
          const bool flexibleCounts = !joined_ && run_.IsAnalysed(group, WDiaphragmMode::Flexible);
          double given = 0;
          for (const WDiaphragmMode diaphragm : Diaphragms)
            if (line >= 0 && run_.IsAnalysed(group, diaphragm) &&
                !(flexibleCounts && diaphragm == WDiaphragmMode::Rigid))
              given = std::max(given, GetForce(joined_ ? nullptr : &parts_[part], line, row, diaphragm));
          const double share = given / wanted[part][i];
          if (share < worst.share) worst = {line, share};
        }
    }
    return worst;
  }

 private:
  // There its outer wall goes on into the walls of a neighbour.
  static bool EndsAt(const Part& part, int direction, float place) {
    const auto [low, high] = GetExtents(part.blocks);
    return std::min(std::abs(place - low[direction]), std::abs(place - high[direction])) <= GetNear();
  }

  bool HasOthersBeside(const Part& part, int line, const std::vector<int>& lines, float reach) const {
    return std::ranges::any_of(lines, [&](int other) {
      return other != line && FindWalls(&part, other, level_).empty() &&
             std::abs(GetLineLocation(run_, other, level_) - GetLineLocation(run_, line, level_)) <= reach;
    });
  }

  std::vector<int> FindWalls(const Part* part, int line, int level) const {
    std::vector<int> walls = run_.GetShearWalls(line, level);
    std::erase_if(walls, [&](int index) {
      const WShearWall& wall = *run_.structure.walls[index];
      return part && !part->Has((wall.GetLowEnd() + wall.GetHighEnd()) / 2);
    });
    return walls;
  }

  // Without redundancy, as the part's own forces.
  double GetForce(const Part* part, int line, DesignRow row, WDiaphragmMode diaphragm) const {
    double sum = 0;
    for (const int wall : FindWalls(part, line, level_))
      for (const SegmentResults& segment : run_.results.walls[static_cast<size_t>(wall)].segments)
        if (const SegmentCase& own = segment.cases(row, diaphragm); own.counts) sum += std::abs(own.force);
    const int direction = GetDirection(run_.structure.lines[static_cast<size_t>(line)].GetOrientation());
    return sum / GetRedundancy(
                     run_, {.lateral = static_cast<WLateralCase>(row), .direction = direction, .diaphragm = diaphragm});
  }

  struct Push {
    const WLoad* load = nullptr;
    int level = 0;
    double factor = 1;
  };

  // As a building of its own, with flexible diaphragms, by line; the last one is what no wall of the part resists.
  std::vector<double> FindOwnForces(const Part& part, const std::vector<int>& lines, int direction,
                                    DesignRow row) const {
    const double loadFactor = GetLoadFactor(run_.Settings(), GetGroup(row));
    std::vector<Push> pushes;
    if (!IsSeismic(row)) {
      std::vector<double> largest(lines.size() + 1);
      for (const LateralLoadCase& which : GetCases(run_, direction, WDiaphragmMode::Flexible)) {
        if (which.GetRow() != row) continue;
        pushes.clear();
        for (const WLoad* load : run_.structure.loads)
          if (part.Has(run_.structure.blocks[load->GetBlockIndex()]) && ActsIn(*load, which))
            pushes.push_back({load, load->GetLevel(), loadFactor});
        const std::vector<double> forces = BringDown(part, lines, direction, GetGroup(row), pushes);
        for (size_t i = 0; i < forces.size(); ++i) largest[i] = std::max(largest[i], forces[i]);
      }
      return largest;
    }
    const WStructure alone = TakeWeightOf(part);
    const WFaceIndex face = direction == 0 ? WFaceIndex::South : WFaceIndex::West;
    std::vector<std::array<RunLoads::Face, 4>> profiles(static_cast<size_t>(run_.GetLevelCount()));
    for (int level = level_; level <= run_.GetLevelCount(); ++level) {
      double force = 0;
      for (const WLoad* load : run_.structure.loads)
        if (load->GetLoadType() == WLoadType::Seismic && load->GetLevel() == level && load->GetFace() == face)
          force += load->GetTotal();
      const float weight = GetWeight(run_.structure, level);
      if (weight <= 0) continue;
      std::array<RunLoads::Face, 4>& profile = profiles[static_cast<size_t>(level - 1)];
      MakeWeightProfile(alone, level, profile);
      for (const WLoad* load : profile[static_cast<size_t>(face)].all)
        pushes.push_back({load, level, loadFactor * force / weight});
    }
    return BringDown(part, lines, direction, GetGroup(row), pushes);
  }

  // Storeys hand their forces down where their own lines stand.
  std::vector<double> BringDown(const Part& part, const std::vector<int>& lines, int direction, WForceGroup group,
                                const std::vector<Push>& pushes) const {
    WLoadArray above;
    for (int level = run_.GetLevelCount();; --level) {
      std::vector<int> own = FindResistingLines(run_, direction, level, group);
      std::erase_if(own, [&](int line) {
        return FindWalls(&part, line, level).empty() &&
               !(joined_ && EndsAt(part, direction, GetLineLocation(run_, line, level)));
      });
      std::vector<float> places;
      for (const int line : own) places.push_back(GetLineLocation(run_, line, level));
      std::vector<double> forces(own.size());
      double lost = 0;
      const auto add = [&](const WLoad& load, double factor) {
        const std::vector<double> reactions = SplitOverSupports(load, places);
        for (size_t i = 0; i < own.size(); ++i) forces[i] += factor * reactions[i];
        if (own.empty()) lost += factor * load.GetTotal();
      };
      for (const Push& push : pushes)
        if (push.level == level) add(*push.load, push.factor);
      for (const WLoad* load : above) add(*load, 1);
      if (level == level_) {
        std::vector<double> all(lines.size() + 1);
        for (size_t i = 0; i < own.size(); ++i)
          all[static_cast<size_t>(std::ranges::find(lines, own[i]) - lines.begin())] = forces[i];
        if (!joined_) all.back() = lost;
        return all;
      }
      if (own.empty()) continue;  // that storey fails
      above = WLoadArray();
      for (size_t i = 0; i < own.size(); ++i) {
        auto load = std::make_unique<WLoad>(WLoadOrigin::Copy);
        load->SetDistribution(WDistribution::Point);
        load->SetStart(places[i]);
        load->SetMagnitudes(static_cast<float>(forces[i]));
        above.Add(std::move(load));
      }
    }
  }

  // Only what a profile of weights is made of.
  WStructure TakeWeightOf(const Part& part) const {
    WStructure alone;
    alone.storeys = run_.structure.storeys;
    for (const WLoad* load : run_.structure.loads) {
      if (load->GetLoadType() != WLoadType::BuildingMass || load->GetLevel() < level_) continue;
      const WBlock* block = run_.structure.blocks[load->GetBlockIndex()];
      const float along = (load->GetStart() + load->GetEnd()) / 2;
      const WPoint place = load->GetLineOrientation() == WLineOrientation::ConstantY
                               ? WPoint(along, load->GetConstant())
                               : WPoint(load->GetConstant(), along);
      if (block ? part.Has(block) : part.Has(place)) alone.loads.AddCopy(*load);
    }
    return alone;
  }

  LateralRun& run_;
  const int level_;
  const std::vector<Part>& parts_;
  const bool joined_;
};

// A house beside a garage whose walls stand further in: lines are shared by their places alone, so that the walls of
// the garage take what the house's own ones would, as if collectors ran through it. Nobody builds one 2 ft beside a
// wall.
void CheckBlocks(LateralRun& run, int level) {
  constexpr double little = 0.45;
  const float beside = ToInternalLength(4.001f, Imperial, Scale::Foot);  // so far braced wall lines may be offset
  std::vector<Part> blocks;
  for (const WBlock* block : run.structure.blocks)
    if (block->GetTopStoreyIndex() >= level) blocks.push_back({{block}});
  if (blocks.size() < 2) return;
  const PartCheck check(run, level, blocks, true);
  for (const int direction : {0, 1}) {
    PartCheck::Lack near, any;
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
      // Rigid diaphragms push walls as stiff as they are, whatever stands beside them.
      if (!run.IsAnalysed(group, WDiaphragmMode::Flexible)) continue;
      const auto take = [&](PartCheck::Lack& worst, std::optional<float> reach) {
        const PartCheck::Lack lack = check.FindWorst(direction, group, reach);
        if (lack.share < worst.share) worst = lack;
      };
      take(any, {});
      if (!run.IsAnalysed(group, WDiaphragmMode::Rigid)) take(near, beside);
    }
    const bool fails = near.share < little;
    if (fails || any.share < little)
      AddFinding(run.results.findings,
                 {.code = FindingCode::BlockRelieved,
                  .severity = fails ? RunFinding::Severity::Failure : RunFinding::Severity::Warning,
                  .level = level,
                  .line = (fails ? near : any).line,
                  .values = {static_cast<float>((fails ? near : any).share)},
                  .subject = fails ? "near" : ""});
  }
}

// Whether each part is given what it has to bear alone.
bool CheckParts(LateralRun& run, int level, const std::vector<Part>& parts) {
  constexpr double enough = 0.95;
  bool passes = true;
  for (const int direction : {0, 1})
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
      const PartCheck::Lack lack = PartCheck(run, level, parts).FindWorst(direction, group);
      if (lack.share >= enough) continue;
      passes = false;
      AddFinding(run.results.findings, {.code = FindingCode::PartsApart,
                                        .severity = RunFinding::Severity::Failure,
                                        .level = level,
                                        .line = lack.line,
                                        .values = {static_cast<float>(lack.share)},
                                        .subject = "too little",
                                        .cases = {group, WDiaphragmMode::Both}});
    }
  if (passes && ShareLines(parts))
    AddFinding(run.results.findings,
               {.code = FindingCode::PartsApart, .severity = RunFinding::Severity::Warning, .level = level});
  return passes;
}
}  // namespace

void CheckSeparateParts(LateralRun& run) {
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    const std::vector<Part> parts = FindParts(run.structure.blocks, level);
    if (parts.size() < 2 || CheckParts(run, level, parts)) CheckBlocks(run, level);
  }
}
