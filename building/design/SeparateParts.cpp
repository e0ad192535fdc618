#include "building/design/SeparateParts.h"

#include <algorithm>
#include <cmath>

#include "building/blocks/BlockPieces.h"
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

  // The line on which a part is given the least share of what it would bear alone.
  struct Lack {
    int line = -1;
    double share = 1;
  };
  Lack FindWorst(int direction, WForceGroup group) const {
    const std::vector<int> lines = FindResistingLines(run_, direction, level_, group);
    std::vector<std::vector<double>> wanted;  // by part and line; of the forces alone that the parts catch themselves
    double all = 0;
    for (const Part& part : parts_) {
      wanted.push_back(FindOwnForces(part, lines, direction, group));
      for (const double force : wanted.back()) all += force;
    }
    Lack worst;
    if (all <= 0) return worst;
    for (const DesignRow row : DesignRows) {
      if (GetGroup(row) != group) continue;
      for (size_t part = 0; part < parts_.size(); ++part)
        for (size_t i = 0; i < lines.size(); ++i) {
          constexpr double negligible = 0.01;
          if (wanted[part][i] < negligible * all) continue;
          double given = 0;
          for (const WDiaphragmMode diaphragm : Diaphragms)
            if (run_.IsAnalysed(group, diaphragm))
              given = std::max(given, GetForce(joined_ ? nullptr : &parts_[part], lines[i], row, diaphragm) /
                                          GetForceOfAll(lines, row, diaphragm));
          const double share = given / (wanted[part][i] / all);
          if (share < worst.share) worst = {lines[i], share};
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

  std::vector<int> FindWalls(const Part* part, int line) const {
    std::vector<int> walls = run_.GetShearWalls(line, level_);
    std::erase_if(walls, [&](int index) {
      const WShearWall& wall = *run_.structure.walls[index];
      return part && !part->Has((wall.GetLowEnd() + wall.GetHighEnd()) / 2);
    });
    return walls;
  }

  double GetForce(const Part* part, int line, DesignRow row, WDiaphragmMode diaphragm) const {
    double sum = 0;
    for (const int wall : FindWalls(part, line))
      for (const SegmentResults& segment : run_.results.walls[static_cast<size_t>(wall)].segments)
        if (const SegmentCase& own = segment.cases(row, diaphragm); own.counts) sum += std::abs(own.force);
    return sum;
  }
  double GetForceOfAll(const std::vector<int>& lines, DesignRow row, WDiaphragmMode diaphragm) const {
    double sum = 0;
    for (const int line : lines) sum += GetForce(nullptr, line, row, diaphragm);
    return std::max(sum, 1e-6);
  }

  // As a building of its own, with a flexible diaphragm.
  std::vector<double> FindOwnForces(const Part& part, const std::vector<int>& lines, int direction,
                                    WForceGroup group) const {
    std::vector<size_t> own;
    std::vector<float> places;
    for (size_t i = 0; i < lines.size(); ++i)
      if (const float place = GetLineLocation(run_, lines[i], level_);
          !FindWalls(&part, lines[i]).empty() || (joined_ && EndsAt(part, direction, place))) {
        own.push_back(i);
        places.push_back(place);
      }
    std::vector<double> forces(lines.size());
    const auto add = [&](const WLoad& load, double factor) {
      const std::vector<double> reactions = SplitOverSupports(load, places);
      for (size_t i = 0; i < own.size(); ++i) forces[own[i]] += factor * reactions[i];
    };
    if (group == WForceGroup::Wind) {
      for (const WLoad* load : run_.structure.loads)
        if (load->GetLoadType() == WLoadType::WindShear && load->GetLevel() >= level_ &&
            GetDirection(load->GetFace()) == direction && load->GetPattern() != WLoadPattern::B1 &&
            part.Has(run_.structure.blocks[load->GetBlockIndex()]))
          add(*load, 1);
      return forces;
    }
    const WStructure alone = TakeWeightOf(part);
    const WFaceIndex face = direction == 0 ? WFaceIndex::South : WFaceIndex::West;
    for (int level = level_; level <= run_.GetLevelCount(); ++level) {
      double force = 0;
      for (const WLoad* load : run_.structure.loads)
        if (load->GetLoadType() == WLoadType::Seismic && load->GetLevel() == level && load->GetFace() == face)
          force += load->GetTotal();
      const float weight = GetWeight(run_.structure, level);
      if (weight <= 0) continue;
      std::array<RunLoads::Face, 4> faces;
      MakeWeightProfile(alone, level, faces);
      for (const WLoad* load : faces[static_cast<size_t>(face)].all) add(*load, force / weight);
    }
    return forces;
  }

  WStructure TakeWeightOf(const Part& part) const {
    WStructure alone = run_.structure;
    for (int i = alone.loads.GetSize() - 1; i >= 0; --i) {
      const WLoad& load = *alone.loads[i];
      const WBlock* block = run_.structure.blocks[load.GetBlockIndex()];
      const float along = (load.GetStart() + load.GetEnd()) / 2;
      const WPoint place = load.GetLineOrientation() == WLineOrientation::ConstantY ? WPoint(along, load.GetConstant())
                                                                                    : WPoint(load.GetConstant(), along);
      if (load.GetLoadType() != WLoadType::BuildingMass || !(block ? part.Has(block) : part.Has(place)))
        alone.loads.DeleteAt(i);
    }
    return alone;
  }

  LateralRun& run_;
  const int level_;
  const std::vector<Part>& parts_;
  const bool joined_;
};

// A house beside a garage whose walls stand 2 ft further in: lines are shared by their places alone, so that the walls
// of the garage take what the house's own ones would, as if collectors ran through it.
void CheckBlocks(LateralRun& run, int level) {
  constexpr double little = 0.45;
  std::vector<Part> blocks;
  for (const WBlock* block : run.structure.blocks)
    if (block->GetTopStoreyIndex() >= level) blocks.push_back({{block}});
  if (blocks.size() < 2) return;
  for (const int direction : {0, 1}) {
    PartCheck::Lack worst;
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
      const PartCheck::Lack lack = PartCheck(run, level, blocks, true).FindWorst(direction, group);
      if (lack.share < worst.share) worst = lack;
    }
    if (worst.share < little)
      AddFinding(run.results.findings, {.code = FindingCode::BlockRelieved,
                                        .severity = RunFinding::Severity::Warning,
                                        .level = level,
                                        .line = worst.line,
                                        .values = {static_cast<float>(worst.share)}});
  }
}
}  // namespace

void CheckSeparateParts(LateralRun& run) {
  constexpr double enough = 0.95;
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    const std::vector<Part> parts = FindParts(run.structure.blocks, level);
    const bool isRigidAlone = run.structure.rigidAnalysis && !run.structure.flexibleAnalysis;
    if (parts.size() == 1) CheckBlocks(run, level);
    if (parts.size() < 2 || !(isRigidAlone || ShareLines(parts))) continue;
    bool lacks = false;
    for (const int direction : {0, 1})
      for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
        const PartCheck::Lack lack = PartCheck(run, level, parts).FindWorst(direction, group);
        if (lack.share >= enough) continue;
        lacks = true;
        AddFinding(run.results.findings, {.code = FindingCode::PartsApart,
                                          .severity = RunFinding::Severity::Failure,
                                          .level = level,
                                          .line = lack.line,
                                          .values = {static_cast<float>(lack.share)},
                                          .subject = "too little",
                                          .cases = {group, WDiaphragmMode::Both}});
      }
    if (!lacks)
      AddFinding(run.results.findings,
                 {.code = FindingCode::PartsApart, .severity = RunFinding::Severity::Warning, .level = level});
  }
}
