// Draws each house in two ways, which must give the same verdict:
//   twin_houses us|canada blocks|wings flexible|rigid|both FIRST LAST [FOLDER]
// "blocks": the same outline is made of other blocks, under the same roof. "wings": a wing is dragged out of the house
// instead of being drawn as a block, first with the roof that results, then with roofs made the same by hand. Prints
// the pairs with different verdicts, and their number. Writes buildings, reports and results to the folder.
#include <map>
#include <set>

#include "building/lateral/FindingCode.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "tests/houses/HouseDrawing.h"

namespace {

struct Part {
  int x, y, width, depth, levels;
  bool alongX = true;  // direction of the ridge

  int GetLow(int axis) const { return axis == 0 ? x : y; }
  int GetHigh(int axis) const { return axis == 0 ? x + width : y + depth; }
  int GetEnd(int side) const {
    const int axis = side % 2 == 0 ? 1 : 0;
    return side < 2 ? GetHigh(axis) : GetLow(axis);
  }
  // True if the parts share more than a corner.
  bool Touches(const Part& other) const {
    const int alongX = std::min(GetHigh(0), other.GetHigh(0)) - std::max(x, other.x),
              alongY = std::min(GetHigh(1), other.GetHigh(1)) - std::max(y, other.y);
    return std::min(alongX, alongY) >= 0 && std::max(alongX, alongY) > 0;
  }
};
using Parts = std::vector<Part>;

// Sorts the parts so that each new block touches exactly one of those before it. Empty if that isn't possible.
Parts PutInOrder(Parts parts) {
  Parts ordered;
  while (!parts.empty()) {
    const auto next = std::ranges::find_if(parts, [&](const Part& part) {
      return ordered.empty() ||
             std::ranges::count_if(ordered, [&](const Part& other) { return part.Touches(other); }) == 1;
    });
    if (next == parts.end()) return {};
    ordered.push_back(*next);
    parts.erase(next);
  }
  return ordered;
}

// Returns the same area, divided into strips perpendicular to an axis.
Parts CutIntoStrips(const Parts& parts, int axis) {
  std::set<int> cuts;
  for (const Part& part : parts) cuts.insert({part.GetLow(axis), part.GetHigh(axis)});
  Parts strips;
  for (auto from = cuts.begin(), to = std::next(from); to != cuts.end(); from = to++) {
    std::vector<std::pair<int, int>> covered;
    for (const Part& part : parts)
      if (part.GetLow(axis) <= *from && part.GetHigh(axis) >= *to)
        covered.emplace_back(part.GetLow(1 - axis), part.GetHigh(1 - axis));
    std::ranges::sort(covered);
    for (size_t i = 1; i < covered.size();)
      if (covered[i].first <= covered[i - 1].second) {
        covered[i - 1].second = std::max(covered[i - 1].second, covered[i].second);
        covered.erase(covered.begin() + long(i));
      } else {
        ++i;
      }
    for (const auto& [low, high] : covered) {
      const auto before = std::ranges::find_if(strips, [&](const Part& strip) {
        return strip.GetHigh(axis) == *from && strip.GetLow(1 - axis) == low && strip.GetHigh(1 - axis) == high;
      });
      if (before != strips.end())
        (axis == 0 ? before->width : before->depth) += *to - *from;
      else if (axis == 0)
        strips.push_back({*from, low, *to - *from, high - low, parts[0].levels});
      else
        strips.push_back({low, *from, high - low, *to - *from, parts[0].levels});
    }
  }
  return strips;
}

class TwinHouse : public HouseDrawing {
 public:
  TwinHouse(HouseDriver& driver, unsigned seed, bool withWing) : HouseDrawing(driver, seed), seed_(seed) {
    const int levels = Pick({1, 1, 2, 2, 2, 3}), width = 2 * Between(14, 30), depth = 2 * Between(12, 18);
    parts_ = {{0, 0, width, depth, levels}};
    isFlat_ = Between(1, 3) == 1, isHip_ = Between(1, 3) == 1, joinsRoofs_ = Between(1, 2) == 1;
    const int kind = withWing ? Between(1, 2) : Between(0, 3);
    const int partLevels = Pick({1, levels, levels});
    if (kind == 1 || kind == 2) {  // a wing in front of the house, or behind it
      const int reach = 2 * Between(2, 8), size = 2 * Between(5, width / 3), at = 2 * Between(0, (width - size) / 2);
      parts_.push_back({at, kind == 1 ? -reach : depth, size, reach, partLevels, false});
    }
    if (kind == 3) {  // a garage next to the house, with or without an offset from its front
      const int size = Pick({12, 20, 24}), offset = Pick({-6, -4, -2, 0, 0, 2, 3, 4, 6});
      parts_.push_back({width, offset, size, 22, partLevels});
      hasGarage_ = true;
    }
    others_ = FindOtherBlocks();
  }

  bool HasTwin() const { return !others_.empty(); }
  std::string Describe() const {
    std::string text = isFlat_ ? "flat" : isHip_ ? "hip" : "gable";
    for (const Part& part : parts_)
      text += Format(", %d x %d at %d, %d of %d", part.width, part.depth, part.x, part.y, part.levels);
    text += joinsRoofs_ ? ", joined |" : " |";
    for (const Part& part : others_) text += Format(" %d x %d at %d, %d;", part.width, part.depth, part.x, part.y);
    return text;
  }

  void Draw(const std::string& diaphragms) { DrawBlocks(parts_, diaphragms); }
  void DrawOtherBlocks(const std::string& diaphragms) { DrawBlocks(others_, diaphragms); }
  void DrawWithDraggedWing(const std::string& diaphragms) {
    const Part &house = parts_[0], &wing = parts_[1];
    driver_.Begin();
    AddBlock(house.x, house.y, house.width, house.depth, house.levels);
    SetRoofs({house});
    driver_.GetEditor().SetAction(LayoutAction::Walls);
    if (wing.levels == house.levels) DragOut(house, wing);
    SetUpLevels(house.levels);
    if (wing.levels < house.levels) DragOut(house, wing);
    Finish(diaphragms);
  }
  // Makes the roofs the same as when the wing is a block: the house gets its own
  // roof back, and the wing gets another one.
  void MakeRoofsAlike() {
    const Part &house = parts_[0], &wing = parts_[1];
    LayoutEditor& editor = driver_.GetEditor();
    editor.SetAction(LayoutAction::Roofs);
    editor.Select({.block = 0});
    const HouseDriver::Form form{RoofInput.describe, RoofInput.apply};
    Set(form, BlockForm::DepthY, house.depth * GetGrid()), Set(form, BlockForm::OriginY, house.y * GetGrid());
    editor.SetLevel(wing.levels);
    Drag(wing.x, wing.y < 0 ? wing.y : wing.GetHigh(1), wing.GetHigh(0), wing.y < 0 ? 0 : wing.y);
    SetRoofs(parts_);
    LeaveOutCoveredRoofs();
  }

 private:
  Parts FindOtherBlocks() {
    const bool sameLevels =
        std::ranges::all_of(parts_, [&](const Part& part) { return part.levels == parts_[0].levels; });
    if (isFlat_ && sameLevels && parts_.size() > 1) {
      const int axis = parts_[1].alongX ? 1 : 0;  // the new blocks are cut perpendicular to the first ones
      return PutInOrder(CutIntoStrips(parts_, axis));
    }
    const Part& house = parts_[0];
    std::vector<int> places;
    const int hip = isHip_ && !isFlat_ ? house.depth / 2 + 2 : 8;  // the roof's planes must end within one block
    for (int at = hip; at <= house.width - hip; at += 2)
      if (parts_.size() < 2 || parts_[1].alongX || parts_[1].x >= at || parts_[1].GetHigh(0) <= at)
        places.push_back(at);
    if (places.empty()) return {};
    const int cut = places[size_t(Between(1, int(places.size()))) - 1];
    Parts others{{0, 0, cut, house.depth, house.levels}, {cut, 0, house.width - cut, house.depth, house.levels}};
    others.insert(others.end(), parts_.begin() + 1, parts_.end());
    return PutInOrder(others);
  }

  void DrawBlocks(const Parts& blocks, const std::string& diaphragms) {
    driver_.Begin();
    for (const Part& block : blocks) AddBlock(block.x, block.y, block.width, block.depth, block.levels);
    SetRoofs(blocks);
    driver_.GetEditor().SetAction(LayoutAction::Walls);
    SetUpLevels(parts_[0].levels);
    Finish(diaphragms);
  }

  // Cuts off a piece of the exterior wall and moves it.
  void DragOut(const Part& house, const Part& wing) {
    driver_.GetEditor().SetLevel(1);
    const int line = wing.y < 0 ? house.y : house.GetHigh(1), to = wing.y < 0 ? wing.y : wing.GetHigh(1),
              middle = wing.x + wing.width / 2;
    if (wing.width < house.width) Drag(wing.x, line, wing.GetHigh(0), line);
    Drag(middle, line, middle, to, /*shift=*/true);
  }

  void SetUpLevels(int levels) {
    DivideWalls(1);
    for (int level = 2; level <= levels; ++level) {
      driver_.GetEditor().CopyLevelUp();
      DivideWalls(level);
    }
  }

  // Adds everything that is the same for both houses, with the same random choices.
  void Finish(const std::string& diaphragms) {
    LayoutEditor& editor = driver_.GetEditor();
    random_.seed(seed_);
    for (int level = 1; level <= parts_[0].levels; ++level) {
      editor.SetLevel(level);
      DivideWalls(level);
      AddInnerWalls(level);
    }
    for (int wall = 0; wall < driver_.GetStructure().walls.GetSize(); ++wall) AddWindows(wall);
    random_.seed(seed_);
    SetWalls();
    SetSite();
    const HouseDriver::Form form{DiaphragmInput.describe, DiaphragmInput.apply};
    if (diaphragms == "flexible") driver_.Set(form, BlockForm::Rigid, "", false);
    if (diaphragms == "rigid") driver_.Set(form, BlockForm::Flexible, "", false);
    LeaveOutCoveredRoofs();
  }

  // Generates no wind loads on roofs that other blocks cover, such as gables between two blocks. A
  // house of a single block has no such roofs.
  void LeaveOutCoveredRoofs() {
    GenerationChoices choices;
    const HouseDriver::Form loads{DescribeGeneration, [&](LayoutInput& input, const FieldEntry& entry) {
                                    return ApplyGeneration(input, choices, entry);
                                  }};
    driver_.Set(loads, GenerationForm::UncoveredRoofs);
  }

  // True if another block continues the block on this side.
  static bool GoesOn(const Parts& blocks, const Part& block, int side) {
    return std::ranges::any_of(blocks, [&](const Part& other) {
      return &other != &block && block.Touches(other) && other.GetEnd((side + 2) % 4) == block.GetEnd(side);
    });
  }

  // Gives both houses the same roof planes. Gables between blocks under one ridge are hidden, and have no overhang.
  void SetRoofs(const Parts& blocks) {
    random_.seed(seed_);
    const HouseDriver::Form form{RoofInput.describe, RoofInput.apply};
    const int slope = Pick({18, 22, 27, 34, 40}), overhang = Between(0, 2);
    driver_.GetEditor().SetAction(LayoutAction::Roofs);
    driver_.Set(form, RoofForm::MatchOverhangs, "", false);
    for (int i = 0; i < int(blocks.size()); ++i) {
      const Part& block = blocks[size_t(i)];
      driver_.GetEditor().Select({.block = i});
      if (isFlat_) {
        driver_.Set(form, RoofForm::Flat);
        continue;
      }
      driver_.Set(form, block.alongX ? RoofForm::AlongX : RoofForm::AlongY);
      const auto goesOn = [&](int side) { return GoesOn(blocks, block, side); };
      // True if an eave continues into another block at this end. An eave has only one
      // overhang, even if it belongs to several blocks.
      const auto endsAtOther = [&](int side) {
        return std::ranges::any_of(blocks, [&](const Part& other) {
          return (&other == &block || (other.Touches(block) && other.alongX == block.alongX)) &&
                 other.GetEnd(side) == block.GetEnd(side) && GoesOn(blocks, other, side);
        });
      };
      for (const int side : block.alongX ? std::array{1, 3} : std::array{0, 2}) {
        const auto& end = side < 2 ? RoofForm::FirstEndType : RoofForm::SecondEndType;
        const int type = !goesOn(side) ? (isHip_ ? 1 : 0) : joinsRoofs_ || !block.alongX ? 2 : 0;
        if (!driver_.Set(form, end[type])) driver_.Set(form, end[0]);
      }
      for (const int side : {0, 1}) driver_.Set(form, RoofForm::Slope[side], slope);  // a gable has a fixed slope
      for (const int side : {0, 1, 2, 3})
        driver_.Set(form, RoofForm::Overhang[side], endsAtOther(side) ? 0 : overhang * GetGrid());
    }
  }

  // Divides exterior walls where a part of the house ends, whatever blocks they come from.
  void DivideWalls(int level) {
    LayoutEditor& editor = driver_.GetEditor();
    editor.SetAction(LayoutAction::Walls);
    const WWallArray& walls = driver_.GetStructure().walls;
    for (int i = 0; i < walls.GetSize(); ++i) {
      const WShearWall& wall = *walls[i];
      if (wall.level != level || wall.IsInterior()) continue;
      LayoutSelection selection{.walls = {i}};
      for (int j = i + 1; j < walls.GetSize(); ++j)
        if (walls[j]->level == level && !walls[j]->IsInterior() && walls[j]->faceIndex == wall.faceIndex &&
            walls[j]->GetOrientation() == wall.GetOrientation() &&
            std::abs(walls[j]->GetPlaneCoordinate() - wall.GetPlaneCoordinate()) < 1)
          selection.walls.push_back(j);
      if (selection.walls.size() < 2) continue;
      editor.Select(selection);
      const int before = walls.GetSize();
      PlanTools(editor).JoinWalls();
      if (walls.GetSize() < before) i = -1;
    }
    for (const Part& part : parts_)
      for (int i = 0; i < walls.GetSize(); ++i) {
        const WShearWall& wall = *walls[i];
        if (wall.level != level || wall.IsInterior()) continue;
        const int along = wall.GetAlongAxis(), plane = ToGrid(wall.GetPlaneCoordinate()), end = ToGrid(wall.GetEnd());
        if (plane != part.GetLow(1 - along) && plane != part.GetHigh(1 - along)) continue;
        for (const int place : {part.GetLow(along), part.GetHigh(along)})
          if (place > ToGrid(wall.GetStart()) && place < ToGrid(wall.GetEnd()))
            along == 0 ? Drag(place, plane, end, plane) : Drag(plane, place, plane, end);
      }
  }

  void AddInnerWalls(int level) {
    const Part& house = parts_[0];
    const bool isOpen = Between(1, 3) == 1, hasLong = Between(1, 2) == 1;
    if (!isOpen && parts_.size() > 1 && level <= parts_[1].levels) {
      const Part& part = parts_[1];
      const int from = std::max(part.y, house.y), to = std::min(part.GetHigh(1), house.GetHigh(1));
      if (part.alongX) Drag(house.width, from, house.width, to);
      if (!part.alongX) Drag(part.x, part.y < 0 ? 0 : part.y, part.GetHigh(0), part.y < 0 ? 0 : part.y);
    }
    if (house.width >= 40) Drag(2 * (house.width / 4), 0, 2 * (house.width / 4), house.depth);
    if (hasLong) Drag(0, 2 * (house.depth / 4), house.width, 2 * (house.depth / 4));
  }

  // Adds windows to an exterior wall. Their random sizes depend on the position of the wall, since the order of the
  // walls depends on how the house was drawn.
  void AddWindows(int index) {
    const WShearWall& wall = *driver_.GetStructure().walls[index];
    if (wall.IsInterior()) return;
    const int x = ToGrid(wall.GetLowEnd().x), y = ToGrid(wall.GetLowEnd().y), length = ToGrid(wall.GetSpan());
    driver_.GetEditor().SetLevel(wall.level);
    random_.seed(seed_ * 7919 + unsigned(x + 500) * 4001 + unsigned(y + 500) * 4 + unsigned(wall.GetAlongAxis()));
    if (hasGarage_ && wall.level == 1 && wall.GetAlongAxis() == 0 && x >= parts_[1].x && y == parts_[1].y)
      return AddOpening(index, length < 20 ? 1 : 2, length < 20 ? 9 : 16, 0, 7);
    const int pier = Between(5, 12);
    for (int at = Between(3, 8), width = 0; at + (width = Between(2, 5)) < length - 3; at += width + pier)
      AddOpening(index, at, width, 3, 4);
  }

  const unsigned seed_;
  Parts parts_, others_;
  bool isFlat_ = false, isHip_ = false, joinsRoofs_ = false, hasGarage_ = false;
};

// --- comparing the results of both houses ---

struct Outcome {
  bool passed = false;
  std::string message;
  std::shared_ptr<const BuildingDesignResults> design;
};

// Returns the walls with their openings, independent of their order.
std::set<std::string> ListWalls(const WStructure& structure) {
  std::set<std::string> list;
  for (const WShearWall* wall : structure.walls) {
    std::string text = Format("%d %d %.0f %.0f %.0f", wall->level, int(wall->GetOrientation()),
                              wall->GetPlaneCoordinate(), wall->GetStart(), wall->GetEnd());
    if (wall->IsInterior()) text += " inner";
    for (const WOpening& opening : wall->openings) text += Format(" %.0f-%.0f", opening.GetStart(), opening.GetEnd());
    list.insert(text);
  }
  return list;
}

// The forces of the shear lines. Key: level, direction and position of a line. Values: its force in each load case.
using LineForces = std::map<std::tuple<int, int, int>, std::array<double, 8>>;
LineForces ListForces(const BuildingDesignResults& design) {
  LineForces forces;
  for (size_t line = 0; line < design.lines.size(); ++line) {
    const WShearLine& place = design.structure->lines[line];
    for (size_t level = 0; level < design.lines[line].levels.size(); ++level) {
      auto& own = forces[{int(level) + 1, GetDirection(place.GetOrientation()), int(std::lround(place.GetConstant()))}];
      const auto& force = design.lines[line].levels[level].force;
      std::ranges::transform(force, own.begin(), [](float value) { return std::abs(double(value)); });
    }
  }
  return forces;
}

// Returns the greatest differences between the forces of two designs: of a
// storey, and of a line relative to its storey.
std::pair<double, double> CompareForces(const BuildingDesignResults& one, const BuildingDesignResults& other) {
  LineForces first = ListForces(one), second = ListForces(other);
  for (const auto& [key, forces] : first) second[key];
  std::map<std::pair<int, int>, std::array<std::array<double, 8>, 2>> sums;
  for (const auto& [key, forces] : second) {
    auto& sum = sums[{std::get<0>(key), std::get<1>(key)}];
    for (size_t i = 0; i < 8; ++i) sum[0][i] += first[key][i], sum[1][i] += forces[i];
  }
  double ofStoreys = 0, ofLines = 0;
  for (const auto& [key, sum] : sums)
    for (size_t i = 0; i < 8; ++i)
      if (sum[0][i] > 0) ofStoreys = std::max(ofStoreys, std::abs(sum[1][i] / sum[0][i] - 1));
  for (const auto& [key, forces] : second)
    for (size_t i = 0; i < 8; ++i)
      if (const double sum = sums[{std::get<0>(key), std::get<1>(key)}][0][i]; sum > 0)
        ofLines = std::max(ofLines, std::abs(forces[i] - first[key][i]) / sum);
  return {ofStoreys, ofLines};
}

// True if all failures are ratios only slightly above their limit.
bool IsBorderline(const Outcome& failed) {
  constexpr double near = 1.01;
  double worst = 0;
  for (const RunFinding& finding : failed.design->findings) {
    if (finding.severity != RunFinding::Severity::Failure) continue;
    const bool hasRatio = finding.code == FindingCode::WallFailed || finding.code == FindingCode::HolddownFailed ||
                          finding.code == FindingCode::CompressionFailed ||
                          finding.code == FindingCode::EndStudsFailed || finding.code == FindingCode::DriftFailed;
    if (!hasRatio || finding.values.size() < 2 || finding.values[1] <= 0) return false;
    worst = std::max<double>(worst, finding.values[0] / finding.values[1]);
  }
  return worst <= near;
}

std::string GetFirstLines(const std::string& text) {
  std::string line = text.substr(0, 400);
  std::ranges::replace(line, '\n', ' ');
  return line;
}

class Comparison {
 public:
  explicit Comparison(std::string name) : name_(std::move(name)) {}

  void Add(int seed, const TwinHouse& house, const Outcome& one, const Outcome& other) {
    ++pairs_;
    if (!one.design || !other.design) {
      ++undesigned_;
      std::cout << Format("%5d %s: not designed: %s | %s\n      %s\n", seed, name_.c_str(), one.message.c_str(),
                          other.message.c_str(), house.Describe().c_str());
      return;
    }
    if (ListWalls(*one.design->structure) != ListWalls(*other.design->structure)) {
      ++unlike_;
      std::cout << Format("%5d %s: drawn unlike: %s\n", seed, name_.c_str(), house.Describe().c_str());
    }
    const auto [ofStoreys, ofLines] = CompareForces(*one.design, *other.design);
    farthest_ = std::max(farthest_, ofStoreys);
    if (ofStoreys > 0.01) ++farApart_;
    passedBoth_ += one.passed && other.passed;
    if (one.passed == other.passed) {
      if (ofStoreys > 0.01)
        std::cout << Format("%5d %s: storeys %.1f %%, lines %.1f %%: %s\n", seed, name_.c_str(), 100 * ofStoreys,
                            100 * ofLines, house.Describe().c_str());
      return;
    }
    const bool isNear = IsBorderline(one.passed ? other : one);
    ++(isNear ? near_ : one.passed ? failsHere_ : passesHere_);
    std::cout << Format("%5d %s: %s %s%s, storeys %.1f %%, lines %.1f %%\n      %s\n      %s\n      %s\n      %s\n",
                        seed, name_.c_str(), one.passed ? "PASS" : "FAIL", other.passed ? "PASS" : "FAIL",
                        isNear ? " within 1 %" : "", 100 * ofStoreys, 100 * ofLines, house.Describe().c_str(),
                        DescribeRatios(*one.design).c_str(), DescribeRatios(*other.design).c_str(),
                        GetFirstLines((one.passed ? other : one).message).c_str())
              << std::flush;
  }
  void Print() const {
    std::cout << Format(
        "%s: %d pairs, %d pass both; only the second passes %d, only the first %d, within 1 %% of a limit %d; forces "
        "differ by over 1 %% in %d, at most by %.1f %%; drawn unlike %d, not designed %d\n",
        name_.c_str(), pairs_, passedBoth_, passesHere_, failsHere_, near_, farApart_, 100 * farthest_, unlike_,
        undesigned_);
  }
  // True if each house was designed in both ways with the same verdict. Different verdicts are allowed if a ratio is
  // within 1 % of its limit. At most a tenth of the houses may get other walls when they are drawn the second way.
  bool AreAlike() const { return passesHere_ + failsHere_ + undesigned_ == 0 && 10 * unlike_ <= pairs_; }

 private:
  const std::string name_;
  int pairs_ = 0, passedBoth_ = 0, passesHere_ = 0, failsHere_ = 0, near_ = 0, farApart_ = 0, unlike_ = 0,
      undesigned_ = 0;
  double farthest_ = 0;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 6) return std::cerr << "twin_houses us|canada blocks|wings flexible|rigid|both FIRST LAST [FOLDER]\n", 2;
  const std::string country = arguments[1], kind = arguments[2], diaphragms = arguments[3];
  HouseDriver driver(country == "us" ? REGION::USA : REGION::Canada);
  if (count > 6) std::filesystem::create_directories(arguments[6]);
  const auto design = [&](int seed, const char* way) -> Outcome {
    const RunReport run = driver.Design(count > 6 ? Format("%s/%s-%d-%s", arguments[6], country, seed, way) : "");
    return {run.passed, run.message, driver.GetEditor().GetResults().design};
  };
  Comparison blocks("other blocks"), dragged("dragged"), alike("dragged, roofs alike");
  // The number of dragged wings for which the design didn't ask whether the roof
  // covers the open ground next to the wing.
  int unasked = 0;
  for (int seed = std::stoi(arguments[4]); seed <= std::stoi(arguments[5]); ++seed) {
    TwinHouse house(driver, unsigned(seed), kind == "wings");
    if (kind == "blocks" && !house.HasTwin()) continue;
    house.Draw(diaphragms);
    const Outcome first = design(seed, "first");
    if (kind == "blocks") {
      house.DrawOtherBlocks(diaphragms);
      blocks.Add(seed, house, first, design(seed, "second"));
    } else {
      house.DrawWithDraggedWing(diaphragms);
      const Outcome asDragged = design(seed, "dragged");
      dragged.Add(seed, house, first, asDragged);
      unasked += asDragged.design && !HasFinding(asDragged.design->findings, FindingCode::RoofOverOpenGround);
      house.MakeRoofsAlike();
      alike.Add(seed, house, first, design(seed, "alike"));
    }
  }
  if (kind == "blocks") return blocks.Print(), blocks.AreAlike() ? 0 : 1;
  dragged.Print(), alike.Print();
  std::cout << unasked << " dragged wings without a question on their roof\n";
  return alike.AreAlike() && unasked == 0 ? 0 : 1;
}
