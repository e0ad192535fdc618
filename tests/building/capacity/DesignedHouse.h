#pragma once
// A one-storey house of 12 x 9 m, 2.4 m high (40 x 30 x 8 ft), in either country. It is
// designed for loads on its south or west face.
#include "building/design/DesignBuilding.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"
#include "tests/member/Country.h"

// Puts plywood on the outer side only. `nailSpacing`: in inches, along the edges.
inline void Sheathe(WShearWall& wall, float nailSpacing) {
  SheathingSide& side = wall.sides[0];
  side.sheathing.material = IsCanada() ? SheathingMaterial::SoftwoodPlywood : SheathingMaterial::StructuralI;
  side.sheathing.thickness = IsCanada() ? 12.5f : 15 / 32.0f;
  side.sheathing.underlayThickness = 0;
  side.fastening.kind = FastenerKind::CommonNail;
  if (!IsCanada()) side.fastening.size = 8;
  side.fastening.edgeSpacing = Inches(nailSpacing);
  side.fastening.fieldSpacing = Inches(12);
  side.fastening.blocked = true;
  wall.sides[1] = {};
  wall.sides[1].sheathing.material = SheathingMaterial::NoSheathing;
  wall.spacing = Inches(16);
  wall.studModel.SetSpecies("S-P-F");
}

// Makes a hold-down with a capacity of 10 kips on all studs. It elongates in proportion to
// its force, without shrinkage or bolt slip.
inline WHolddown MakeElasticHolddown() {
  WHolddown product;
  product.id = 1;
  product.name = "elastic";
  product.slippageIncluded = product.compensatesShrinkage = true;
  const float capacity = ToInternalForce(10000, Imperial, Scale::Pound);
  product.displacements.push_back({.capacity = capacity,
                                   .capacitySPF = capacity,
                                   .displacement = Inches(0.1f),
                                   .displacementAtStrength = Inches(0.14f)});
  return product;
}

// A house with one wall on each face, and the input for its design. The walls are stored
// by face: 0 north, 1 east, 2 south, 3 west.
struct DesignedHouse {
  DesignedHouse() {
    const float length = Inches(480), width = Inches(360), height = Inches(96);
    structure.storeys.emplace_back(1, Inches(34), Inches(10), height);
    structure.storeys.emplace_back(2, Inches(130), 0.0f, height);
    structure.blocks.AddNewBlock({0, 0}, {length, width}, structure.storeys, 1, {WRoofStyle::Flat});
    const WPoint corners[] = {{0, width}, {length, width}, {length, 0}, {0, 0}};
    for (int face = 0; face < 4; ++face) {
      WShearWall& wall = *structure.walls[AddWall(structure, corners[face], corners[(face + 1) % 4])];
      wall.interior = WFrameInterior::Exterior;
      wall.faceIndex = static_cast<WFaceIndex>(face);
      wall.blockIndex = 0;
      wall.sides[1] = {};
      wall.sides[1].sheathing.material = SheathingMaterial::NoSheathing;
      wall.spacing = Inches(16);
      wall.studModel.SetSpecies("S-P-F");
    }
    UpdateShearLines(structure, input.settings.design);
  }

  // Adds a door or window to a wall. All measures are in inches.
  void AddOpening(int wall, float from, float to, float bottom, float top) {
    WShearWall& own = *structure.walls[wall];
    const WLine base = own.GetBaseLine();
    const auto at = [&](float along, float above) {
      WPoint place = base.GetPointAtPlanDistance(Inches(along));
      place.z = own.GetBaseElevation() + Inches(above);
      return place;
    };
    WOpeningSide side(1);
    side.holddown = DefaultRestraint;
    ASSERT_TRUE(own.AddOpening(at(from, top), at(to, bottom), {side, side}));
  }

  // Adds dead load to a wall, in pounds per foot, which relieves its hold-downs. Also places the hold-downs
  // 1.5 in from the ends of the wall segments.
  void HoldDown(int index, float plf) {
    input.settings.holddowns.autoOffset = false;
    input.settings.holddowns.offset = Inches(1.5f);
    WShearWall& wall = *structure.walls[index];
    WLoad& load = *wall.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetLoadType(WLoadType::Dead);
    load.SetLevel(1);
    load.SetWindSide(WWindSide::None);
    load.SetMagnitudes(ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot));
    load.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
  }

  // Designs the house for a load on one face, in pounds per foot. The walls perpendicular to that face resist it.
  BuildingDesignResults Design(float plf, WLoadType type = WLoadType::Seismic, WFaceIndex face = WFaceIndex::South) {
    structure.loads = {};
    const float load = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
    const float length = face == WFaceIndex::South ? Inches(480) : Inches(360);
    AddFaceLoad(structure, {.type = type, .face = face, .end = length, .atStart = load, .atEnd = load});
    WProgress progress;
    return DesignBuilding(structure, input, progress);
  }

  WStructure structure;
  DesignInput input;
};
