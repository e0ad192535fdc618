#include "building/forces/BuiltAlike.h"

#include <algorithm>
#include <array>
#include <map>
#include <numeric>
#include <optional>

#include "building/forces/ForceSteps.h"
#include "building/walls/WallFraming.h"
#include "common/units/Tolerances.h"

namespace {

// True if two walls were entered alike, apart from their treatment of openings, hold-downs and end studs.
bool AreDrawnAlike(const WShearWall& a, const WShearWall& b) {
  WallConstruction first = GetConstruction(a);
  const WallConstruction second = GetConstruction(b);
  first.type = second.type;
  first.holddownArrangement = second.holddownArrangement;
  return IsSameDesign(first, second, IgnoreInDesign::EndStuds);
}

// Returns groups of walls that have to be built alike: those made from one standard wall and entered alike, and those
// on one shear line if the settings say so. Every other wall is a group of its own.
std::vector<std::vector<int>> GetGroups(const LateralRun& run) {
  std::vector<int> group(static_cast<size_t>(run.structure.walls.GetSize()));
  std::iota(group.begin(), group.end(), 0);
  const auto join = [&](const std::vector<int>& walls) {
    for (int wall : walls) std::replace(group.begin(), group.end(), int{group[wall]}, int{group[walls.front()]});
  };
  std::map<int, std::vector<int>> standard, all;
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (!wall.IsShearWall() || wall.standardWall < 0) continue;
    std::vector<int>& others = standard[wall.standardWall];
    const auto alike =
        std::ranges::find_if(others, [&](int other) { return AreDrawnAlike(*run.structure.walls.GetAt(other), wall); });
    if (alike != others.end()) join({*alike, index});
    others.push_back(index);
  }
  if (run.Settings().sameMaterials || !run.input.features.designsEachWall)
    for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
      for (int level = 1; level <= run.GetLevelCount(); ++level) join(run.GetShearWalls(line, level));
  for (int index = 0; index < run.structure.walls.GetSize(); ++index)
    if (run.structure.walls.GetAt(index)->IsShearWall() && !run.structure.walls.GetAt(index)->IsProprietary())
      all[group[index]].push_back(index);
  std::vector<std::vector<int>> groups;
  for (auto& [number, walls] : all) groups.push_back(std::move(walls));
  return groups;
}

// Finds one construction for walls that are built alike, though each was designed for its own forces.
class CommonConstruction {
 public:
  CommonConstruction(LateralRun& run, const std::vector<DesignPlace>& places) : run_(run), places_(places) {
    // Walls that are too short to count as shear walls still resist the wind perpendicular to them.
    const bool ofShear = std::ranges::any_of(
        places, [&](const DesignPlace& place) { return Includes(At(run, place).parts, DesignParts::Shear); });
    decisive_ = ofShear ? DesignParts::Shear : DesignParts::OutOfPlane;
  }

  // Returns the strongest construction of each side, with the closest studs and nails and the thickest panels that any
  // of the walls needs for wind. Returns nothing if no force reaches these walls.
  std::optional<WallConstruction> Find() {
    const WallDesign* strongest =
        FindStrongest([&](const DesignPlace& place) { return std::max(GetStrength(place, 0), GetStrength(place, 1)); });
    if (!strongest) return {};
    common_ = strongest->construction;
    const bool alike = common_.sides[0] == common_.sides[1];
    TakeStrongestSides();
    TakeFewestHolddowns();
    for (const DesignPlace& place : places_)
      if (Includes(At(run_, place).parts, DesignParts::OutOfPlane)) TakeCladding(At(run_, place).construction);
    if (alike) common_.sides[1] = common_.sides[0];
    return common_;
  }

 private:
  // Returns the capacity of one side. Capacities for wind are divided by their ratio to those for
  // earthquakes, so that both can be compared.
  float GetStrength(const DesignPlace& place, size_t side) const {
    const float capacity = At(run_, place).sides[side].capacity;
    return capacity / (IsSeismic(place.row) ? 1 : std::max(run_.Settings().windToSeismic, 1.0f));
  }
  template <class GetValue>
  const WallDesign* FindStrongest(const GetValue& getStrength) const {
    const WallDesign* strongest = nullptr;
    float best = -1;
    for (const DesignPlace& place : places_) {
      if (!Includes(At(run_, place).parts, decisive_) || getStrength(place) <= best + DefaultTolerance) continue;
      best = getStrength(place);
      strongest = &At(run_, place);
    }
    return strongest;
  }

  void TakeStrongestSides() {
    for (size_t side : {0u, 1u}) {
      const auto isOfMaterial = [&](const DesignPlace& place) {  // walls of a group may have different materials
        const WallConstruction& other = At(run_, place).construction;
        return other.sides[0].sheathing.material == common_.sides[0].sheathing.material &&
               other.sides[1].sheathing.material == common_.sides[1].sheathing.material;
      };
      const WallDesign* strongest =
          FindStrongest([&](const DesignPlace& place) { return isOfMaterial(place) ? GetStrength(place, side) : -1; });
      common_.sides[side] = strongest->construction.sides[side];
    }
  }
  // Takes the lowest HolddownArrangement of the designs: no hold-downs if any design has none, otherwise
  // that with hold-downs at the most places.
  void TakeFewestHolddowns() {
    for (const DesignPlace& place : places_)
      if (const WallDesign& design = At(run_, place); Includes(design.parts, decisive_))
        common_.holddownArrangement = std::min(common_.holddownArrangement, design.construction.holddownArrangement);
  }
  void TakeCladding(const WallConstruction& other) {
    if (other.studSpacing > 0) common_.studSpacing = std::min(common_.studSpacing, other.studSpacing);
    SheathingSide& side = common_.sides[0];
    if (side.sheathing.material != other.sides[0].sheathing.material) return;
    if (const ISheathing& panel = other.sides[0].sheathing; panel.thickness > side.sheathing.thickness)
      side.sheathing = panel;  // copies the number of plies or the panel mark too, since it belongs to the thickness
    side.fastening.size = std::max(side.fastening.size, other.sides[0].fastening.size);
    for (float INailing::*spacing : {&INailing::edgeSpacing, &INailing::fieldSpacing})
      if (other.sides[0].fastening.*spacing > 0)
        side.fastening.*spacing = std::min(side.fastening.*spacing, other.sides[0].fastening.*spacing);
  }

  LateralRun& run_;
  const std::vector<DesignPlace>& places_;
  DesignParts decisive_;
  WallConstruction common_;
};

void Unify(LateralRun& run, const std::vector<DesignPlace>& places) {
  if (const std::optional<WallConstruction> common = CommonConstruction(run, places).Find())
    return BuildAlike(run, places, *common);
  // Walls without force still need one construction. Any existing design will do:
  // perhaps only one kind of diaphragm has designs.
  const auto isMade = [&](const DesignPlace& place) { return At(run, place).made; };
  if (const auto made = std::ranges::find_if(places, isMade); made != places.end())
    BuildAlike(run, places, WallConstruction(At(run, *made).construction));
}

}  // namespace

void BuildAlike(LateralRun& run, const std::vector<DesignPlace>& places, const WallConstruction& construction) {
  for (const DesignPlace& place : places) {
    WallConstruction& own = At(run, place).construction;
    own.sides = construction.sides;
    own.studSpacing = construction.studSpacing;
    own.stud = construction.stud;
    own.holddownArrangement = construction.holddownArrangement;
  }
}

std::vector<std::vector<DesignPlace>> GetDesignsBuiltAlike(const LateralRun& run) {
  std::vector<std::vector<DesignPlace>> alike;
  for (const std::vector<int>& walls : GetGroups(run)) {
    std::array<std::vector<DesignPlace>, 2> designs;
    for (int wall : walls)
      for (DesignRow row : DesignRows)
        for (WDiaphragmMode diaphragm : Diaphragms) {
          const bool apart = !run.Settings().worstDiaphragm && diaphragm == WDiaphragmMode::Rigid;
          designs[apart ? 1 : 0].push_back({wall, row, diaphragm});
        }
    for (std::vector<DesignPlace>& each : designs)
      if (!each.empty()) alike.push_back(std::move(each));
  }
  return alike;
}

void UnifyWallGroups(LateralRun& run) {
  for (const std::vector<DesignPlace>& places : GetDesignsBuiltAlike(run)) Unify(run, places);
}
