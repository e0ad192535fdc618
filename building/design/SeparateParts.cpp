#include "building/design/SeparateParts.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <limits>
#include <numeric>
#include <optional>

#include "building/blocks/BlockPieces.h"
#include "building/forces/LineForces.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/LineFloors.h"
#include "building/lateral/SplitOverSupports.h"
#include "building/structure/HouseAndWings.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/UnitConversion.h"

namespace {
// The walls of each separate part of a storey, such as one of two towers, should be designed for the whole force
// on that part. Up to 5 % less is accepted: loads are divided at the edges of a part, but its walls may stand up to 1
// ft beyond them. With a greater share, sound designs could fail because of this offset. With a smaller one, weaker
// walls than necessary would pass.
constexpr double Enough = 0.95;
// A wall up to 4 ft away may get most of the force that a shear line has to resist. The design then fails if the line
// gets less than this share of that force. No standard gives this limit.
constexpr double TooLittle = 0.45;

// Returns the largest distance between parallel walls that still count as one braced line: 4 ft, and a little more for
// rounding errors. With a larger one, walls would share forces that no floor or roof transfers between them.
float GetOffsetOfBracedLines() {
  return ToInternalLength(4.001f, Imperial, Scale::Foot);
}

// Returns the largest gap between two blocks that still count as adjacent: 1 ft, and a little more for rounding errors.
// With a larger one, parts of a building that really stand apart would count as connected.
float GetNear() {
  return ToInternalLength(1.001f, Imperial, Scale::Foot);
}

// A part of the storey that is checked by itself, such as one of two towers on a common base, or a wing of a house.
struct Part {
  std::vector<const WBlock*> blocks;

  bool Has(const WBlock* block) const { return std::ranges::find(blocks, block) != blocks.end(); }
  bool Has(const WPoint& place, int level) const {
    return std::ranges::any_of(blocks, [&](const WBlock* block) {
      if (block->GetTopStoreyIndex() < level) return false;
      const WPoint beyond = (block->GetLow() - place).Max(place - block->GetHigh());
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

// Returns the house and its wings as blocks, each as high as it has floors. The blocks that the user drew aren't used:
// one house can be drawn in several ways, and the result must be the same for all.
WBlockArray FindGround(const LateralRun& run, int level) {
  const auto reaches = [&](const PlanRect& plan, int storey) {
    return std::ranges::any_of(run.outlines[static_cast<size_t>(storey - 1)].parts, [&](const PlanRect& part) {
      const auto getCommon = [&](size_t axis) {
        return std::min(part.high[axis], plan.high[axis]) - std::max(part.low[axis], plan.low[axis]);
      };
      return std::min(getCommon(0), getCommon(1)) > GetNear();
    });
  };
  WBlockArray ground;
  const LevelOutline& outline = run.outlines[static_cast<size_t>(level - 1)];
  for (const PlanRect& plan : FindHouseAndWings(outline, GetOffsetOfBracedLines())) {
    int top = level;
    while (top < run.GetLevelCount() && reaches(plan, top + 1)) ++top;
    auto block = std::make_unique<WBlock>();
    if (block->SetUp({plan.low[0], plan.low[1]}, {plan.high[0], plan.high[1]}, run.structure.storeys, top,
                     {WRoofStyle::Flat}))
      ground.Add(std::move(block));
  }
  return ground;
}

// True if two parts of the storey overlap when seen along one axis: then a shear line may run through both.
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

// The walls that count as resisting the forces of one part of the storey.
enum class Bearing {
  // Only the walls of the part itself. This is for parts with a gap between them: no floor or roof can transfer
  // their forces to the walls of another part.
  Own,
  // The walls of the part itself, and those walls of its neighbours that continue its outer walls. This shows whether
  // these walls suffice if no collectors lead to the other walls of the neighbours.
  Alone,
  // All walls that collectors in the floors and roofs of the part can reach.
  Floor,
};

class PartCheck {
 public:
  // `parts`: the parts of the storey to check. `ground`: all blocks of the storey, which these parts consist of.
  PartCheck(LateralRun& run, int level, const WBlockArray& ground, const std::vector<Part>& parts, Bearing bearing)
      : run_(run), level_(level), ground_(ground), parts_(parts), bearing_(bearing) {}

  // The result of a check: the shear line on which a part of the storey gets the smallest share of the force that its
  // walls there should resist. `line` is -1 if no wall resists that force.
  struct Lack {
    int line = -1;
    double share = 1;
  };
  // Returns the shear line on which a part of the storey gets the smallest share of the force that acts on this part.
  // `reach`: if given, only checks lines next to which another part has a wall within this distance. The design lets
  // that wall take some of the force, which would need a collector between the two walls. But nobody builds a collector
  // between walls that are only a few feet apart. `spared`: if true, only checks lines with walls that would fail under
  // the whole force of the part.
  Lack FindWorst(int direction, WForceGroup group, std::optional<float> reach = {}, bool spared = false) const {
    const std::vector<int> lines = FindResistingLines(run_, direction, level_, group);
    std::vector<std::vector<std::vector<int>>> walls;  // numbers of the resisting walls, by part of the storey and line
    for (const Part& part : parts_) {
      walls.emplace_back(lines.size() + 1);
      for (size_t i = 0; i < lines.size(); ++i) walls.back()[i] = FindBearingWalls(part, lines[i], level_);
    }
    std::vector<std::vector<Forces>> own;  // by part of the storey and load case: line forces from the part's own loads
    Lack worst;
    for (const DesignRow row : DesignRows) {
      if (GetGroup(row) != group) continue;
      own.clear();
      for (const Part& part : parts_) own.push_back(FindOwnForces(part, lines, direction, row));
      double all = 0;
      for (const std::vector<Forces>& cases : own) {
        double most = 0;
        for (const Forces& forces : cases) most = std::max(most, std::accumulate(forces.begin(), forces.end(), 0.0));
        all += most;
      }
      for (size_t part = 0; part < parts_.size(); ++part)
        for (size_t i = 0; i <= lines.size(); ++i) {
          const double wanted = GetWanted(own, walls, part, i);
          // Forces below this share of all forces don't count: parts as small as a bay window need no walls of their
          // own. The share is larger for Bearing::Floor, where the forces of neighbouring parts may be included
          // (GetWanted).
          const double negligible = bearing_ == Bearing::Floor ? 0.02 : 0.01;
          if (all <= 0 || wanted < negligible * all) continue;
          const int line = i < lines.size() ? lines[i] : -1;
          if (reach && !HasOthersBeside(parts_[part], line, lines, *reach)) continue;
          // The storeys below get the forces of this storey as flexible diaphragms distribute them. If separate parts
          // (Bearing::Own) get too little force in this way, the walls below them do too, even if a rigid diaphragm
          // gives this line a larger force. So only the forces of flexible diaphragms count then.
          const bool flexibleCounts = bearing_ == Bearing::Own && run_.IsAnalysed(group, WDiaphragmMode::Flexible);
          double given = 0;
          for (const WDiaphragmMode diaphragm : Diaphragms)
            if (line >= 0 && run_.IsAnalysed(group, diaphragm) &&
                !(flexibleCounts && diaphragm == WDiaphragmMode::Rigid))
              given = std::max(given,
                               GetForce(bearing_ == Bearing::Alone ? run_.GetShearWalls(line, level_) : walls[part][i],
                                        direction, row, diaphragm));
          const double share = given / wanted;
          if (share < worst.share && (!spared || AreSpared(line, row, share))) worst = {line, share};
        }
    }
    return worst;
  }

 private:
  using Forces = std::vector<double>;  // force on each shear line; the last value is the force that no wall resists

  // True if some walls of the shear line, or their hold-downs, would fail if the line got its whole force. They pass
  // only because it gets no more than `share` of that force.
  bool AreSpared(int line, DesignRow row, double share) const {
    const auto isSpared = [&](double ratio, double ofAll) { return ratio <= 1 && ofAll > 1; };
    if (line < 0 || share <= 0) return false;
    for (const int wall : run_.GetShearWalls(line, level_))
      for (const SegmentResults& segment : run_.results.walls[static_cast<size_t>(wall)].segments)
        for (const WDiaphragmMode diaphragm : Diaphragms)
          if (const SegmentCase& own = segment.cases(row, diaphragm);
              own.counts && isSpared(own.ratio, own.ratio / share))
            return true;
    return std::ranges::any_of(run_.results.holddowns, [&](const HolddownResult& end) {
      const double capacity = end.tension.capacity, more = (end.shear + end.carried) * (1 / share - 1);
      return end.line == line && end.level == level_ && end.row == row && capacity > 0 &&
             isSpared(end.total / capacity, (end.total + more) / capacity);
    });
  }

  // Returns the largest force that the walls of one part of the storey should resist on a line. This includes the
  // forces of other parts whose collectors reach only these walls.
  double GetWanted(const std::vector<std::vector<Forces>>& own, const std::vector<std::vector<std::vector<int>>>& walls,
                   size_t part, size_t line) const {
    double most = 0;
    for (size_t which = 0; which < own[part].size(); ++which) {
      double sum = own[part][which][line];
      for (size_t other = 0; other < parts_.size(); ++other)
        if (other != part && bearing_ == Bearing::Floor && std::ranges::includes(walls[part][line], walls[other][line]))
          sum += own[other][which][line];
      most = std::max(most, sum);
    }
    return most;
  }

  // True if one end of this part of the storey is at `place`, where its outer wall stands. Walls of a neighbouring part
  // may continue this wall. They then support this part too, even if it has no wall of its own there.
  static bool EndsAt(const Part& part, int direction, float place) {
    const auto [low, high] = GetExtents(part.blocks);
    return std::min(std::abs(place - low[direction]), std::abs(place - high[direction])) <= GetNear();
  }

  bool HasOthersBeside(const Part& part, int line, const std::vector<int>& lines, float reach) const {
    return std::ranges::any_of(lines, [&](int other) {
      return other != line && FindWalls(part, other, level_).empty() &&
             std::abs(run_.GetLocation(other, level_) - run_.GetLocation(line, level_)) <= reach;
    });
  }

  std::vector<int> FindWalls(const Part& part, int line, int level) const {
    std::vector<int> walls = run_.GetShearWalls(line, level);
    std::erase_if(walls, [&](int index) {
      const WShearWall& wall = *run_.structure.walls.GetAt(index);
      return !part.Has((wall.GetLowEnd() + wall.GetHighEnd()) / 2, level);
    });
    std::ranges::sort(walls);
    return walls;
  }

  std::vector<int> FindBearingWalls(const Part& part, int line, int level) const {
    if (bearing_ != Bearing::Floor) return FindWalls(part, line, level);
    const int direction = GetDirection(run_.structure.lines[static_cast<size_t>(line)].GetOrientation());
    return FindWalls(FindFloor(*part.blocks.front(), direction, run_.GetLocation(line, level), level), line, level);
  }

  // Returns the blocks from which floors or roofs can bring the force of `block` to the shear line at the coordinate
  // `place`. These are the connected blocks between `block` and the line, and those along the line.
  Part FindFloor(const WBlock& block, int direction, float place, int level) const {
    const auto getReach = [&](const WBlock& each, float from, float to) {
      return std::min(to, each.GetHigh()[direction]) - std::max(from, each.GetLow()[direction]);
    };
    const float beside = std::max(run_.Settings().lineTolerance, GetNear() / 2) + GetPlanResolution();
    const auto isAtLine = [&](const WBlock& each) { return getReach(each, place, place) >= -beside; };
    WBlockArray along, between;
    for (WBlock* each : ground_) {
      const float low = std::min(place, block.GetLow()[direction]);
      const float high = std::max(place, block.GetHigh()[direction]);
      const float reach = getReach(*each, low, high);
      if (isAtLine(*each)) along.AddReference(each);
      // Takes the blocks between `block` and the shear line. A block that extends into this area by no more than
      // GetNear only adjoins it, and can't transfer force through it. Such a block is still taken if it is at the line,
      // since the line may run inside the block, close to its edge.
      if (reach > GetNear() || (reach > GetPlanResolution() && isAtLine(*each))) between.AddReference(each);
    }
    if (isAtLine(block)) return {GetBlocksTogether(along, block, level)};
    Part floor;
    for (const WBlock* reached : GetBlocksTogether(between, block, level))
      if (isAtLine(*reached) && !floor.Has(reached))
        std::ranges::copy(GetBlocksTogether(along, *reached, level), std::back_inserter(floor.blocks));
    return floor;
  }

  // Returns the force on the given walls without the redundancy factor. The forces that it is compared with, from the
  // loads on one part of the storey, don't contain that factor.
  double GetForce(const std::vector<int>& walls, int direction, DesignRow row, WDiaphragmMode diaphragm) const {
    double sum = 0;
    for (const int wall : walls)
      for (const SegmentResults& segment : run_.results.walls[static_cast<size_t>(wall)].segments)
        if (const SegmentCase& own = segment.cases(row, diaphragm); own.counts) sum += std::abs(own.force);
    return sum / GetRedundancy(
                     run_, {.lateral = static_cast<WLateralCase>(row), .direction = direction, .diaphragm = diaphragm});
  }

  struct Push {
    const WLoad* load = nullptr;
    int level = 0;
    double factor = 1;
  };

  // Returns the forces on the lines for each load case, if flexible diaphragms distribute
  // only the loads on this part of the storey.
  std::vector<Forces> FindOwnForces(const Part& part, const std::vector<int>& lines, int direction,
                                    DesignRow row) const {
    const double loadFactor = GetLoadFactor(run_.Settings(), GetGroup(row));
    const std::vector<Supports> supports = FindSupports(part, direction, GetGroup(row));
    std::vector<std::array<RunLoads::Face, 4>> weights;
    std::vector<Forces> cases;
    // Uses the loads for flexible diaphragms, or those for rigid diaphragms if the design has no others.
    const WDiaphragmMode diaphragm =
        run_.IsAnalysed(GetGroup(row), WDiaphragmMode::Flexible) ? WDiaphragmMode::Flexible : WDiaphragmMode::Rigid;
    for (const LateralLoadCase& which : GetCases(run_, direction, diaphragm)) {
      if (which.GetRow() != row) continue;
      std::vector<Push> pushes;
      std::vector<double> byWeight(static_cast<size_t>(run_.GetLevelCount()));
      WLoadArray cut;
      for (int level = level_; level <= run_.GetLevelCount(); ++level)
        for (const WFaceIndex face : GetFaces(direction))
          for (const WLoad* load : run_.loads.GetFace(level, face).all) {
            if (load->GetStage() != WLoadStage::Given || load->GetSourceKind() == WLoadSource::LineAbove ||
                !ActsIn(*load, which))
              continue;
            const WBlock* block = run_.structure.blocks[load->GetBlockIndex()];
            if (block)
              CutFromBlock(part, *load, *block, face, cut);
            else if (load->GetLoadType() == WLoadType::Seismic && load->GetOrigin() == WLoadOrigin::Generated)
              byWeight[static_cast<size_t>(level - 1)] += load->GetTotal();
            else
              CutOut(part, *load, direction, cut);
          }
      for (const WLoad* load : cut) pushes.push_back({load, load->GetLevel(), loadFactor});
      if (IsSeismic(row) && weights.empty()) weights = MakeWeightProfiles(part);
      for (int level = level_; level <= run_.GetLevelCount(); ++level) {
        const double force = byWeight[static_cast<size_t>(level - 1)], weight = GetWeight(run_.structure, level);
        if (force <= 0 || weight <= 0) continue;
        const WFaceIndex face = direction == 0 ? WFaceIndex::South : WFaceIndex::West;
        for (const WLoad* load : weights[static_cast<size_t>(level - 1)][static_cast<size_t>(face)].all)
          pushes.push_back({load, level, loadFactor * force / weight});
      }
      cases.push_back(BringDown(supports, lines, pushes));
    }
    return cases;
  }

  // Cuts a load at the edges of the blocks, and adds the pieces to `pieces`. `getShare` returns how much of the load to
  // add at a coordinate along the axis, from 0 to 1.
  void Cut(const WLoad& load, int axis, const std::function<float(float)>& getShare, WLoadArray& pieces) const {
    std::vector<float> cuts{load.GetStart(), load.GetEnd()};
    for (const WBlock* block : ground_)
      for (const float edge : {block->GetLow()[axis], block->GetHigh()[axis]})
        if (load.GetStart() < edge && edge < load.GetEnd()) cuts.push_back(edge);
    std::ranges::sort(cuts);
    for (size_t i = 1; i < cuts.size(); ++i) {
      const float share = getShare((cuts[i - 1] + cuts[i]) / 2);
      if (share <= 0) continue;
      WLoad& piece = *pieces.AddCopy(load);
      if (load.GetDistribution() != WDistribution::Point) {
        piece.SetStart(cuts[i - 1]);
        piece.SetEnd(cuts[i]);
        piece.SetMagnitudes(load.GetMagnitudeAt(cuts[i - 1]), load.GetMagnitudeAt(cuts[i]));
      }
      piece.Scale(share);
    }
  }

  // The user entered this load for a whole side of the building. Adds the share of one part of the storey: the load on
  // the stretch in front of the part's blocks. Blocks behind one another share a stretch equally.
  void CutOut(const Part& part, const WLoad& load, int direction, WLoadArray& pieces) const {
    std::vector<const WBlock*> blocks;
    std::ranges::copy_if(ground_, std::back_inserter(blocks),
                         [&](const WBlock* block) { return block->GetTopStoreyIndex() >= load.GetLevel(); });
    const auto getShare = [&](float middle) {
      const auto getDistance = [&](const WBlock* block) {
        return std::max({block->GetLow()[direction] - middle, middle - block->GetHigh()[direction], 0.0f});
      };
      float nearest = std::numeric_limits<float>::max();
      for (const WBlock* block : blocks) nearest = std::min(nearest, getDistance(block));
      const auto takes = [&](const WBlock* block) { return getDistance(block) <= nearest; };
      const auto all = std::ranges::count_if(blocks, takes);
      const auto own = std::ranges::count_if(part.blocks, takes);
      return all > 0 ? static_cast<float>(own) / static_cast<float>(all) : 0;
    };
    Cut(load, direction, getShare, pieces);
  }

  // Wind acts on a side of a block that the user drew. Only a part of that side may belong to the given part of the
  // storey. Adds the load on that part of the side.
  void CutFromBlock(const Part& part, const WLoad& load, const WBlock& block, Side side, WLoadArray& pieces) const {
    const int direction = Axis(side), across = 1 - direction;
    const float inwards = std::min(GetNear(), block.GetSideLength(Next(side)) / 2);
    const auto getShare = [&](float middle) {
      WPoint place;
      place[direction] = std::clamp(middle, block.GetLow()[direction], block.GetHigh()[direction]);
      place[across] = block.GetSideCoordinate(side) - Sign(side) * inwards;
      return part.Has(FindNearest(place)) ? 1.0f : 0.0f;
    };
    Cut(load, direction, getShare, pieces);
  }

  const WBlock* FindNearest(const WPoint& place) const {
    const auto getDistance = [&](const WBlock* block) {
      const WPoint beyond = (block->GetLow() - place).Max(place - block->GetHigh()).Max(WPoint());
      return beyond.x + beyond.y;
    };
    const auto nearest = std::ranges::min_element(ground_, {}, getDistance);
    return nearest == ground_.end() ? nullptr : *nearest;
  }

  std::vector<std::array<RunLoads::Face, 4>> MakeWeightProfiles(const Part& part) const {
    const WStructure alone = TakeWeightOf(part);
    std::vector<std::array<RunLoads::Face, 4>> profiles(static_cast<size_t>(run_.GetLevelCount()));
    for (int level = level_; level <= run_.GetLevelCount(); ++level)
      MakeWeightProfile(alone, level, profiles[static_cast<size_t>(level - 1)]);
    return profiles;
  }

  struct Supports {
    std::vector<int> lines;
    std::vector<float> places;
  };

  // Returns the shear lines that support the diaphragm of each level.
  std::vector<Supports> FindSupports(const Part& part, int direction, WForceGroup group) const {
    std::vector<Supports> supports(static_cast<size_t>(run_.GetLevelCount()));
    for (int level = level_; level <= run_.GetLevelCount(); ++level)
      for (const int line : FindResistingLines(run_, direction, level, group)) {
        const float place = run_.GetLocation(line, level);
        if (FindBearingWalls(part, line, level).empty() &&
            !(bearing_ == Bearing::Alone && EndsAt(part, direction, place)))
          continue;
        supports[static_cast<size_t>(level - 1)].lines.push_back(line);
        supports[static_cast<size_t>(level - 1)].places.push_back(place);
      }
    return supports;
  }

  // Returns the forces on the lines of `level_`. The forces of each storey above act on the storey
  // below it as point loads at the shear lines.
  Forces BringDown(const std::vector<Supports>& supports, const std::vector<int>& lines,
                   const std::vector<Push>& pushes) const {
    WLoadArray above;
    for (int level = run_.GetLevelCount();; --level) {
      const auto& [own, places] = supports[static_cast<size_t>(level - 1)];
      Forces forces(own.size());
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
        Forces all(lines.size() + 1);
        for (size_t i = 0; i < own.size(); ++i)
          all[static_cast<size_t>(std::ranges::find(lines, own[i]) - lines.begin())] = forces[i];
        if (bearing_ != Bearing::Alone) all.back() = lost;
        return all;
      }
      if (own.empty()) continue;  // no line on this level resists: another check reports that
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

  // Returns a structure with just the data that MakeWeightProfile needs, and only the weights of one part of the
  // storey. If several parts share a wall, each gets an equal share of its weight.
  WStructure TakeWeightOf(const Part& part) const {
    WStructure alone;
    alone.storeys = run_.structure.storeys;
    for (const WLoad* load : run_.structure.loads) {
      if (load->GetLoadType() != WLoadType::BuildingMass || load->GetLevel() < level_) continue;
      const WBlock* block = run_.structure.blocks[load->GetBlockIndex()];
      const int axis = load->GetLineOrientation() == WLineOrientation::ConstantY ? 0 : 1;
      if (block) {  // a floor or roof, whose weight is shared by area
        Cut(
            *load, axis, [&](float middle) { return GetShare(part, *block, axis, middle); }, alone.loads);
        continue;
      }
      const float along = (load->GetStart() + load->GetEnd()) / 2;
      const WPoint place = axis == 0 ? WPoint(along, load->GetConstant()) : WPoint(load->GetConstant(), along);
      const auto owns = [&](const Part& each) { return each.Has(place, load->GetLevel()); };
      if (owns(part)) alone.loads.AddCopy(*load)->Scale(1 / static_cast<float>(std::ranges::count_if(parts_, owns)));
    }
    return alone;
  }

  // Returns the share that one part of the storey has in the weight of a drawn block, at a coordinate along the axis.
  float GetShare(const Part& part, const WBlock& block, int axis, float place) const {
    const int across = 1 - axis;
    const float along = std::clamp(place, block.GetLow()[axis], block.GetHigh()[axis]);
    float own = 0, all = 0;
    for (const WBlock* each : ground_) {
      const float common = std::min(each->GetHigh()[across], block.GetHigh()[across]) -
                           std::max(each->GetLow()[across], block.GetLow()[across]);
      if (along < each->GetLow()[axis] || along > each->GetHigh()[axis] || common <= 0) continue;
      all += common;
      if (part.Has(each)) own += common;
    }
    if (all > 0) return own / all;
    WPoint middle = (block.GetLow() + block.GetHigh()) / 2;
    middle[axis] = along;
    return part.Has(FindNearest(middle)) ? 1.0f : 0.0f;
  }

  LateralRun& run_;
  const int level_;
  const WBlockArray& ground_;
  const std::vector<Part>& parts_;
  const Bearing bearing_;
};

// Two wings may have walls on the same shear line, with an open court between them. No collector can be
// built over the court, so each wing needs enough walls of its own on that line. Returns false if the
// design fails because a wing has too few.
bool CheckFloors(LateralRun& run, int level, const WBlockArray& ground, int direction,
                 const std::vector<Part>& blocks) {
  PartCheck::Lack worst;
  bool fails = false;
  for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
    if (!run.IsAnalysed(group, WDiaphragmMode::Flexible)) continue;
    const PartCheck::Lack lack = PartCheck(run, level, ground, blocks, Bearing::Floor).FindWorst(direction, group);
    fails |= lack.share < Enough && !run.IsAnalysed(group, WDiaphragmMode::Rigid);
    if (lack.share < worst.share) worst = lack;
  }
  if (worst.share < Enough)
    AddFinding(run.results.findings, {.code = FindingCode::BlockRelieved,
                                      .severity = fails ? RunFinding::Severity::Failure : RunFinding::Severity::Warning,
                                      .level = level,
                                      .line = worst.line,
                                      .values = {static_cast<float>(worst.share)},
                                      .detail = fails ? FindingDetail::NoFloor : FindingDetail::NoFloorButRigid});
  return !fails;
}

// Checks buildings like a house next to a garage whose walls are set further in. The design distributes forces to shear
// lines by their position alone. So the garage walls would relieve those of the house, as if collectors ran through the
// house, but nobody builds a collector 2 ft from a wall. Returns false if the design fails for that reason.
bool CheckBlocks(LateralRun& run, int level, const WBlockArray& ground) {
  const float reach = GetOffsetOfBracedLines();
  std::vector<Part> blocks;
  for (const WBlock* block : ground) blocks.push_back({{block}});
  if (blocks.size() < 2) return true;
  bool passes = true;
  const PartCheck check(run, level, ground, blocks, Bearing::Alone);
  for (const int direction : {0, 1}) {
    if (!CheckFloors(run, level, ground, direction, blocks)) {
      passes = false;
      continue;
    }
    PartCheck::Lack near, any, weak;
    bool fails = false;
    const auto take = [](PartCheck::Lack& worst, const PartCheck::Lack& lack) {
      if (lack.share < worst.share) worst = lack;
    };
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
      // Only flexible diaphragms are checked. They distribute forces by the position of walls alone. So walls of one
      // part of the building can take force from walls of another part, though no collector connects them. Rigid
      // diaphragms need no such check, as they are assumed to connect all walls of the storey.
      if (!run.IsAnalysed(group, WDiaphragmMode::Flexible)) continue;
      const PartCheck::Lack beside = check.FindWorst(direction, group, reach);
      fails |= beside.share < TooLittle && !run.IsAnalysed(group, WDiaphragmMode::Rigid);
      take(near, beside);
      take(any, check.FindWorst(direction, group));
      take(weak, check.FindWorst(direction, group, {}, /*spared=*/true));
    }
    const bool isNear = near.share < TooLittle;
    if (any.share >= TooLittle) any = weak;
    if (isNear || any.share < Enough)
      AddFinding(run.results.findings,
                 {.code = FindingCode::BlockRelieved,
                  .severity = fails ? RunFinding::Severity::Failure : RunFinding::Severity::Warning,
                  .level = level,
                  .line = (isNear ? near : any).line,
                  .values = {static_cast<float>((isNear ? near : any).share)},
                  .detail = fails    ? FindingDetail::Near
                            : isNear ? FindingDetail::NearButRigid
                                     : FindingDetail::None});
    passes &= !fails;
  }
  return passes;
}

// Checks outer walls on the same side of a building if one stands a few feet behind the other, like a house front next
// to a recessed entrance. Each of these walls should resist a share of their force by its length. Under flexible
// diaphragms alone the inner wall would get nearly all of it, and the front would pass with next to none. Fails if a
// wall gets less than 45 % of its share (TooLittle). Walls of two adjacent blocks with nearly the same position count
// as one front, and aren't checked.
void CheckSteps(LateralRun& run, int level) {
  const auto goesOn = [&](int one, int other) {
    const WShearWall &a = *run.structure.walls.GetAt(one), &b = *run.structure.walls.GetAt(other);
    const bool isStep =
        a.blockIndex == b.blockIndex || std::abs(a.GetPlaneCoordinate() - b.GetPlaneCoordinate()) > GetNear();
    return isStep && !a.IsInterior() && !b.IsInterior() && a.faceIndex == b.faceIndex &&
           std::min(a.GetEnd(), b.GetEnd()) - std::max(a.GetStart(), b.GetStart()) <= GetPlanResolution();
  };
  const auto areStepped = [&](int line, int next) {
    const std::vector<int> others = run.GetShearWalls(next, level);
    return run.GetLocation(next, level) - run.GetLocation(line, level) <= GetOffsetOfBracedLines() &&
           std::ranges::any_of(run.GetShearWalls(line, level), [&](int wall) {
             return std::ranges::any_of(others, [&](int other) { return goesOn(wall, other); });
           });
  };
  PartCheck::Lack worst;
  for (const DesignRow row : DesignRows)
    for (const int direction : {0, 1}) {
      const WForceGroup group = GetGroup(row);
      if (!run.IsAnalysed(group, WDiaphragmMode::Flexible) || run.IsAnalysed(group, WDiaphragmMode::Rigid)) continue;
      const std::vector<int> lines = FindResistingLines(run, direction, level, group);
      for (size_t i = 1; i < lines.size(); ++i) {
        if (!areStepped(lines[i - 1], lines[i])) continue;
        double force = 0, length = 0;
        for (const int line : {lines[i - 1], lines[i]}) {
          force += std::abs(run.At(line, level).force(row, WDiaphragmMode::Flexible));
          length += run.At(line, level).GetSheathedLength(row);
        }
        for (const int line : {lines[i - 1], lines[i]}) {
          const double wanted = length > 0 ? force * run.At(line, level).GetSheathedLength(row) / length : 0;
          const double given = std::abs(run.At(line, level).force(row, WDiaphragmMode::Flexible));
          if (wanted > 0 && given / wanted < worst.share) worst = {line, given / wanted};
        }
      }
    }
  if (worst.share < TooLittle)
    run.Fail({.code = FindingCode::BlockRelieved,
              .level = level,
              .line = worst.line,
              .values = {static_cast<float>(worst.share)},
              .detail = FindingDetail::Step});
}

// Reports a failure if the walls of a part of the storey get less than the force of that part. Returns
// true if the walls of all parts get enough.
bool CheckParts(LateralRun& run, int level, const WBlockArray& ground, const std::vector<Part>& parts) {
  bool passes = true;
  for (const int direction : {0, 1}) {
    PartCheck::Lack worst;
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic})
      if (const PartCheck::Lack lack = PartCheck(run, level, ground, parts, Bearing::Own).FindWorst(direction, group);
          lack.share < worst.share)
        worst = lack;
    if (worst.share >= Enough) continue;
    passes = false;
    run.Fail({.code = FindingCode::PartsApart,
              .level = level,
              .line = worst.line,
              .values = {static_cast<float>(worst.share)},
              .detail = FindingDetail::TooLittle});
  }
  if (passes && ShareLines(parts)) run.Warn({.code = FindingCode::PartsApart, .level = level});
  return passes;
}
// Warns if the user entered a force on a shear line that passes through several separate floors. The force doesn't show
// which of these floors it comes from, so the floors can't be checked separately.
void CheckEnteredForces(LateralRun& run, int level) {
  for (size_t line = 0; line < run.loads.lines.size(); ++line) {
    const auto isEntered = [&](const WLoad* load) {
      return load->GetOrigin() == WLoadOrigin::Entered && load->GetForceKind() == WForceKind::LineForce &&
             load->GetLevel() == level && IsLateral(load->GetLoadType());
    };
    if (std::ranges::any_of(run.loads.lines[line].forces, isEntered) &&
        FindFloorsAlong(run, static_cast<int>(line), level).size() > 1)
      run.Warn({.code = FindingCode::PartsApart,
                .level = level,
                .line = static_cast<int>(line),
                .detail = FindingDetail::Entered});
  }
}
}  // namespace

void CheckSeparateParts(LateralRun& run) {
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    CheckEnteredForces(run, level);
    const WBlockArray ground = FindGround(run, level);
    const std::vector<Part> parts = FindParts(ground, level);
    const bool areTogether = parts.size() < 2 || CheckParts(run, level, ground, parts);
    if (!areTogether || CheckBlocks(run, level, ground)) CheckSteps(run, level);
  }
}
