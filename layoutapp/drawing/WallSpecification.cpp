// Writes the text below an elevation: the construction of the walls, and their strength.
#include <algorithm>
#include <cmath>

#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "common/edition/Program.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "platform/core/Text.h"

namespace {

std::string FormatSpacing(const SheathingSide& side, float spacing) {
  return spacing > DefaultTolerance ? FormatFastenerSpacing(side, spacing, true) : "Unknown spacing";
}

// Returns the sheathing and its fasteners, such as 0.44 in structural sheathing w/ 8d common nails @ 6/12 in.
std::string DescribeSide(const SheathingSide& side) {
  const ISheathing& sheathing = side.sheathing;
  const INailing& nailing = side.fastening;
  const bool lumber = IsUSA() && sheathing.GetDesignClass() == SheathingClass::Lumber;
  const bool known = sheathing.thickness > DefaultTolerance;
  std::string text =
      known ? FormatSheathingThickness(sheathing.thickness, true, sheathing.material) : "Unknown thickness of";
  text += std::string(" ") + GetSheathingNames(sheathing).inText + " w/ ";
  if (nailing.size == INailing::UnknownSize)
    text += "Unknown size";
  else if (IsUSA() || sheathing.GetDesignClass() == SheathingClass::Gypsum)
    text += IsUSA() ? DescribeFastener(nailing, nailing.size, FastenerText::Gauge)
                    : FormatFastenerLength(GetFastenerLength(nailing), true);
  else
    text += Format("%.2fmm/", GetFastenerDiameter(nailing)) + FormatFastenerLength(GetFastenerLength(nailing), true);
  text += std::string(" ") + GetFastenerNames(nailing.kind).inText + " @ ";
  text +=
      FormatSpacing(side, nailing.edgeSpacing) + (lumber ? " or " : "/") + FormatSpacing(side, nailing.fieldSpacing);
  return lumber ? text + " per board" : text;
}

const char* DescribeBlocking(bool blocked) {
  return blocked ? ", blocked" : ", unblocked";
}

std::string WithUnit(float unitShear) {
  return Trim(FormatForcePerLength(unitShear, {.label = true}));
}

class Specification {
 public:
  // `design`: null to describe the wall as entered.
  Specification(const ElevationScene& scene, int wall, const WallDesign* design)
      : scene_(scene),
        wall_(scene.GetWall(wall)),
        index_(wall),
        design_(design),
        construction_(design ? design->construction : GetConstruction(wall_)) {}

  KeyBlock Write(const std::string& heading, bool ofShearWall) {
    block_.entries.push_back({.text = heading, .bold = true});
    const bool own = construction_.type == WallType::Proprietary;
    if (own && scene_.Shows(ElevationSwitch::Capacity) && design_)
      Add(" Shear capacity: " + Trim(FormatForce(design_->capacity, {.label = true})));
    if (!own && scene_.Shows(ElevationSwitch::Sheathing)) DescribeSurfaces(ofShearWall);
    if (!own && scene_.Shows(ElevationSwitch::Framing)) DescribeFraming();
    if (ofShearWall && design_) DescribeCriticalPiece();
    return std::move(block_);
  }

 private:
  void Add(std::string text) { block_.entries.push_back({.text = std::move(text)}); }
  const SheathingSide& Side(int side) const { return construction_.sides[side]; }
  bool SharesBlocking() const {
    return Side(0).HasSheathing() != Side(1).HasSheathing() ||
           (Side(0).HasSheathing() && Side(0).fastening.blocked == Side(1).fastening.blocked);
  }

  void DescribeSurfaces(bool ofShearWall) {
    for (const int side : {0, 1}) {
      if (side == 1 && !Side(1).HasSheathing()) continue;
      Add(side == 0 ? "Exterior surface:" : "Interior surface:");
      if (!Side(side).HasSheathing()) {
        Add("  None");
        continue;
      }
      Add("  " + DescribeSide(Side(side)) + (SharesBlocking() ? "" : DescribeBlocking(Side(side).fastening.blocked)));
      if (ofShearWall && design_) DescribeCapacity(side);
      if (side == 0 && design_) DescribeCladding();
    }
  }

  // Writes the shear capacity of a side; in Canada that of each segment.
  void DescribeCapacity(int side) {
    if (IsUSA()) {
      if (design_->sides[side].capacity > 0) Add("  Shear capacity: " + WithUnit(design_->sides[side].capacity));
      return;
    }
    const ShownCase shown = scene_.GetCase(wall_.level);
    std::string list;
    for (const SegmentResults& segment : scene_.input.results->walls[index_].segments)
      if (const float own = segment.cases(shown.row, shown.diaphragm).sideResistance[side]; own > 0)
        AppendToList(list, Trim(FormatForcePerLength(own)));
    if (!list.empty()) Add("  Shear capacity/seg.: " + list + " " + GetForcePerLengthUnitLabel());
  }

  void DescribeCladding() {
    const CladdingDesign& cladding = design_->cladding;
    if (scene_.Shows(LoadOption::Seismic) || !Includes(design_->parts, DesignParts::OutOfPlane)) return;
    Add("  C&C sheath. load: " + Trim(FormatAreaLoad(cladding.pressure[0])) + " / " +
        Trim(FormatAreaLoad(cladding.pressure[1], {.label = true})) + "; cap. " +
        Trim(FormatAreaLoad(cladding.capacity)));
    const float withdrawal = std::max(cladding.withdrawal[0], cladding.withdrawal[1]);
    // The format for the force that pulls one nail out of the wood.
    const NumberStyle style{.force = 1, .precision = IsMetric() ? 0 : 1, .label = true};
    Add("  Nail withdr. load " + Trim(FormatForce(withdrawal, style)) + "; cap. " +
        Trim(FormatForce(cladding.withdrawalCapacity, style)));
  }

  void DescribeFraming() {
    const std::string spacing = construction_.studSpacing > DefaultTolerance
                                    ? FormatFastenerSpacing(construction_.studSpacing, true)
                                    : "Unknown spacing";
    const SheathingSide& sheathed = Side(Side(0).HasSheathing() ? 0 : 1);
    const bool blocked = sheathed.HasSheathing() && sheathed.fastening.blocked;
    Add("Frame: " + construction_.stud.GetSpeciesName() + " @ " + spacing +
        (SharesBlocking() ? DescribeBlocking(blocked) : ""));
  }

  void DescribeCriticalPiece() {
    if (!IsUSA()) return;
    static constexpr const char* Rules[] = {" (added)", " (strong or 2 weak)", "", " (Gac factored)"};
    const bool transfer = wall_.type == WallType::ForceTransfer;
    const std::string piece =
        transfer || wall_.type == WallType::Perforated ? "" : Format(",%d", design_->governingSegment + 1);
    block_.entries.push_back({.text = "Critical Segment: " + wall_.GetBaseName() + piece + ":", .bold = true});
    if (!scene_.Shows(ElevationSwitch::Capacity)) return;
    // Of a force-transfer wall, the part beside, above or below its openings with the highest ratio governs.
    const bool ofPart = design_->partStrength > 0;
    Add("  Design shear force: " + WithUnit(ofPart ? design_->maxUnitShear : design_->unitShear));
    Add(std::string("  Combined capacity") + Rules[static_cast<int>(design_->sideRule)] + ": " +
        WithUnit(ofPart ? design_->partStrength : design_->resistance));
  }

  const ElevationScene& scene_;
  const WShearWall& wall_;
  const int index_;
  const WallDesign* design_;
  const WallConstruction construction_;
  KeyBlock block_;
};

// The names of the walls in the design group of the governing wall. `several`: the level has other design groups, too.
struct GroupNames {
  std::vector<std::string> ofGoverning;
  bool several = false;
};
GroupNames FindGroups(const ElevationScene& scene, int governing) {
  const int group = scene.GetDesign(governing)->group;
  GroupNames found;
  for (const int wall : scene.shown.walls) {
    const WallDesign* design = scene.GetWall(wall).IsShearWall() ? scene.GetDesign(wall) : nullptr;
    if (!design) continue;
    if (design->group == group)
      found.ofGoverning.push_back(scene.GetWall(wall).GetBaseName());
    else
      found.several = true;
  }
  return found;
}

std::string MakeHeading(const ElevationScene& scene, int governing, const GroupNames& groups) {
  const int number = scene.GetDesign(governing)->group + 1;
  if (number == 0) return "Shearwalls without a force:";
  if (!groups.several)
    return Format(IsForBracedWalls() ? "All braced walls, Design group %d:" : "All shearwalls, Design group %d:",
                  number);
  std::string heading = Format("Shearwalls, Design group %d*:", number);
  for (size_t i = 0; i < groups.ofGoverning.size(); ++i) heading += (i == 0 ? " " : ", ") + groups.ofGoverning[i];
  return heading;
}

const WallDesign* FindCladdingDesign(const ElevationScene& scene, int wall) {
  const BuildingDesignResults* results = scene.input.results;
  const bool known = results && results->designed && results->walls[wall].cladding.made;
  return known ? &results->walls[wall].cladding : nullptr;
}

// Returns a wall that isn't a shear wall: an exterior one if there is any, since wind
// acts on it, and preferably one that fails.
int FindOtherWall(const ElevationScene& scene) {
  int found = -1, weight = -1;
  for (const int wall : scene.shown.walls) {
    if (scene.GetWall(wall).IsShearWall()) continue;
    const WallDesign* design = FindCladdingDesign(scene, wall);
    const int own = scene.GetWall(wall).IsInterior() ? 0 : design && design->HasFailed() ? 2 : 1;
    if (own > weight) found = wall, weight = own;
  }
  return found;
}

}  // namespace

// Describes two walls: the shear wall with the highest ratio for all shear walls, and an
// exterior wall for those that aren't shear walls.
std::vector<KeyBlock> DescribeWallDesigns(const ElevationScene& scene) {
  if (!scene.Shows(ElevationSwitch::Sheathing) && !scene.Shows(ElevationSwitch::Framing) &&
      !scene.Shows(ElevationSwitch::Capacity))
    return {};
  std::vector<KeyBlock> blocks;
  const std::vector<int>& walls = scene.shown.walls;
  const auto isShearWall = [&](int wall) { return scene.GetWall(wall).IsShearWall(); };
  const bool designed = scene.input.results && scene.input.results->designed;
  const int governing =
      designed ? FindMostUsedWall(*scene.input.results, scene.shown, scene.GetCase(scene.shown.firstLevel)) : -1;
  if (governing >= 0) {
    const GroupNames groups = FindGroups(scene, governing);
    KeyBlock block =
        Specification(scene, governing, scene.GetDesign(governing)).Write(MakeHeading(scene, governing, groups), true);
    if (groups.several)
      for (const char* note :
           {"*Design results are for the wall containing the critical segment.",
            " View the Design Results tables for the specifications of other walls on the shearline"})
        block.entries.push_back({.text = note});
    blocks.push_back(std::move(block));
  } else if (const auto first = std::ranges::find_if(walls, isShearWall); first != walls.end()) {
    blocks.push_back(Specification(scene, *first, nullptr).Write("Shearwalls, as entered:", true));
  }
  if (const int other = FindOtherWall(scene); other >= 0) {
    const WallDesign* design = FindCladdingDesign(scene, other);
    const std::string group = design && design->group >= 0 ? Format(" Group %d", design->group + 1) : "";
    blocks.push_back(Specification(scene, other, design)
                         .Write((IsForBracedWalls() ? "Non-braced:" : "Non shearwalls:") + group, false));
  }
  return blocks;
}
