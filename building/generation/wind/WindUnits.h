#pragma once
// Converts between stored units and those of the wind codes, and describes the surface of a load in units of the code.
#include "building/blocks/WBlock.h"
#include "building/generation/wind/WindPressure.h"
#include "common/units/UnitConversion.h"

// Converts to and from ft and psf, or m and kPa.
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

// Returns the slope of the surface itself; walls are vertical.
float GetPanelSlope(const WBlock& block, const WWindLoad& load);
WindSurfaceShape GetSurfaceShape(const WBlock& block, const WWindLoad& load, const CodeUnits& units);
// Returns the place where a wind along the eaves first meets the roof that it lifts.
float GetWindwardEdge(const WBlockArray& blocks, const WBlock& block, const WWindLoad& load);
// Returns the surface on which a load acts, as the wind codes describe it. Its depth and width are those of the whole
// roof, which may extend over several blocks. The shape also has the depth and width of all joined blocks.
WindSurfaceShape GetSurfaceShape(const WBlockArray& blocks, const WBlock& block, const WWindLoad& load,
                                 const CodeUnits& units);
