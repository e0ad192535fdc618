#pragma once
// A wind load that was generated for one surface of a block and one direction of the wind.
#include <cstdint>
#include <optional>

#include "common/loads/WGeneratedLoad.h"

// Bits that describe a surface and its position to the wind.
enum class WindTarget : uint32_t {
  None = 0,
  Wall = 0x1,  // walls and gable ends
  Roof = 0x2,  // with AtticWall: a vertical end of the roof
  GableEnd = 0x4,
  Windward = 0x10,
  Leeward = 0x20,
  ParallelLeeward = 0x40,  // parallel to the wind, for the load cases with wind along the ridge
  ParallelWindward = 0x80,
  EndZone = 0x100,
  InteriorZone = 0x200,
  CornerZone = 0x400,
  EndZoneAtStart = 0x1000,
  EndZoneAtEnd = 0x2000,
  HipEnd = 0x10000,
  GableRoofEnd = 0x20000,
  RoofPlane = 0x40000,
  OtherRoofEnd = 0x80000,
  LeftHipPiece = 0x100000,
  RightHipPiece = 0x200000,
  CentrePiece = 0x400000,
  FlatRoof = 0x800000,
  PressureFromStart = 0x1000000,
  PressureFromEnd = 0x2000000,
  FlatPlane = 0x4000000,
  AtticWall = 0x8000000,
  FarFromEave = 0x10000000,  // upper part of a low windward roof, where the suction for leeward roofs holds
};
constexpr WindTarget operator|(WindTarget a, WindTarget b) {
  return static_cast<WindTarget>(static_cast<uint32_t>(a) | static_cast<uint32_t>(b));
}
constexpr bool Has(WindTarget target, WindTarget bits) {
  return (static_cast<uint32_t>(target) & static_cast<uint32_t>(bits)) != 0;
}

// A generated wind load. It acts on the face of a block, which is found by the block's index and the face number. The
// site of the building has the wind speed.
class WWindLoad : public WGeneratedLoad {
  RUNTIME_CLASS_OF(WWindLoad)
 public:
  float pressure = 0;  // force per area; positive towards the surface
  WindTarget target = WindTarget::None;
  float baseElevation = 0;                 // lower edge of the loaded surface
  std::array<float, 2> tributaryExtent{};  // height of the surface, measured up its slope, by WLoadEnd
  std::optional<float> countedSlope;       // slope in degrees that decides the pressure; empty: the surface's own
  // True until ComputeWindMagnitudes has found the magnitudes. False for loads from files.
  bool lacksMagnitudes = false;

  std::unique_ptr<WLoad> Clone() const override { return std::make_unique<WWindLoad>(*this); }
  void Serialize(CArchive& archive) override;
};
