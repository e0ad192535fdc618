#pragma once
// Between stored units and those of the codes, and a load's surface in these.
#include "building/blocks/WBlock.h"
#include "building/generation/wind/WindPressure.h"
#include "common/units/UnitConversion.h"

// ft and psf, or m and kPa.
class CodeUnits {
 public:
  explicit CodeUnits(WindCode code) : us_(code != WindCode::Nbc) {}
  float ToLength(float stored) const { return FromInternalLength(stored, System(), Length()); }
  float FromLength(float value) const { return ToInternalLength(value, System(), Length()); }
  float ToArea(float stored) const { return FromInternalArea(stored, System(), Length()); }
  float FromArea(float value) const { return ToInternalArea(value, System(), Length()); }
  float FromPressure(float value) const {
    return ToInternalAreaLoad(value, System(), us_ ? Scale::Pound : Scale::Kilonewton, Length());
  }

 private:
  UNIT_SYSTEM System() const { return us_ ? Imperial : Metric; }
  UNITS Length() const { return us_ ? Scale::Foot : Scale::Metre; }
  bool us_;
};

// The slope of the surface itself: walls are vertical.
float GetPanelSlope(const WBlock& block, const WWindLoad& load);
WindSurfaceShape GetSurfaceShape(const WBlock& block, const WWindLoad& load, const CodeUnits& units);
// Where wind that blows along the eaves, and lifts a roof, meets it first.
float GetWindwardEdge(const WBlockArray& blocks, const WBlock& block, const WWindLoad& load);
// With the depth and width of the whole roof, of however many blocks, and of all blocks that are joined to them.
WindSurfaceShape GetSurfaceShape(const WBlockArray& blocks, const WBlock& block, const WWindLoad& load,
                                 const CodeUnits& units);
