#include "common/loads/LoadCodes.h"

#include <algorithm>
#include <iterator>

namespace {

struct LoadTypeRow {
  WMemberLoadType member;
  WLoadType building;
  int code;
};
constexpr LoadTypeRow loadTypes[] = {
    {WMemberLoadType::Dead, WLoadType::Dead, LoadCode::Dead},
    {WMemberLoadType::Live, WLoadType::Live, LoadCode::Live},
    {WMemberLoadType::Snow, WLoadType::Live, LoadCode::Snow},
    {WMemberLoadType::Wind, WLoadType::WindUplift, LoadCode::Wind},
    {WMemberLoadType::RoofLive, WLoadType::Live, LoadCode::RoofLiveOrStorage},
    {WMemberLoadType::Hydrostatic, WLoadType::None, LoadCode::EarthPressure},
    {WMemberLoadType::Seismic, WLoadType::Seismic, LoadCode::Earthquake},
    {WMemberLoadType::SoilDead, WLoadType::None, LoadCode::StorageOrSoil},
    {WMemberLoadType::Impact, WLoadType::Live, LoadCode::Impact},
    {WMemberLoadType::ConcentratedLive, WLoadType::Live, LoadCode::ConcentratedLive},
    {WMemberLoadType::PointOfInterest, WLoadType::None, LoadCode::PointOfInterest},
    {WMemberLoadType::WebHole, WLoadType::None, LoadCode::WebHole},
    {WMemberLoadType::DuctChase, WLoadType::None, LoadCode::DuctChase},
    {WMemberLoadType::ReinforcedOpening, WLoadType::None, LoadCode::ReinforcedOpening},
};

struct ShapeRow {
  WLoadShape shape;
  int code;
  WDistribution distribution;
};
constexpr ShapeRow shapes[] = {
    {WLoadShape::FullLine, LoadCode::FullLine, WDistribution::Line},
    {WLoadShape::PartialLine, LoadCode::PartialLine, WDistribution::Line},
    {WLoadShape::FullArea, LoadCode::FullArea, WDistribution::Area},
    {WLoadShape::Triangular, LoadCode::Triangle, WDistribution::Line},
    {WLoadShape::Trapezoidal, LoadCode::Trapezoid, WDistribution::Line},
    {WLoadShape::Point, LoadCode::Point, WDistribution::Point},
    {WLoadShape::Axial, LoadCode::Axial, WDistribution::Point},
    {WLoadShape::PartialArea, LoadCode::PartialArea, WDistribution::Area},
    {WLoadShape::Moment, LoadCode::Moment, WDistribution::Moment},
    {WLoadShape::PointOfInterest, LoadCode::PointOfInterest, WDistribution::PointOfInterest},
    {WLoadShape::RoundOpening, LoadCode::RoundOpening, WDistribution::RoundOpening},
    {WLoadShape::SquareOpening, LoadCode::SquareOpening, WDistribution::SquareOpening},
    {WLoadShape::RectangularOpening, LoadCode::RectangularOpening, WDistribution::RectangularOpening},
    {WLoadShape::OblongOpening, LoadCode::OblongOpening, WDistribution::OblongOpening},
};

template <class Row, size_t size, class Value>
const Row* FindRow(const Row (&rows)[size], Value Row::*column, Value value) {
  const auto found =
      std::find_if(std::begin(rows), std::end(rows), [&](const Row& row) { return row.*column == value; });
  return found == std::end(rows) ? nullptr : found;
}

}  // namespace

WLoadType LoadTypeOf(WMemberLoadType type) {
  const auto* row = FindRow(loadTypes, &LoadTypeRow::member, type);
  return row ? row->building : WLoadType::None;
}

WMemberLoadType MemberLoadTypeOf(WLoadType type) {
  switch (type) {
    case WLoadType::Dead:
    case WLoadType::BuildingMass: return WMemberLoadType::Dead;
    case WLoadType::WindCladding:
    case WLoadType::WindShear:
    case WLoadType::WindUplift: return WMemberLoadType::Wind;
    case WLoadType::Seismic: return WMemberLoadType::Seismic;
    case WLoadType::Live: return WMemberLoadType::Live;
    case WLoadType::None: break;
  }
  return WMemberLoadType::None;
}

int GetLoadTypeStringId(WMemberLoadType type) {
  const auto* row = FindRow(loadTypes, &LoadTypeRow::member, type);
  return row ? row->code : -1;
}

WMemberLoadType LoadTypeIndex(int code) {
  if (code == LoadCode::OldLive || code == LoadCode::ConcentratedLive) return WMemberLoadType::Live;
  const auto* row = FindRow(loadTypes, &LoadTypeRow::code, code);
  return row ? row->member : WMemberLoadType::None;
}

int DistributionCode(WLoadShape shape) {
  const auto* row = FindRow(shapes, &ShapeRow::shape, shape);
  return row ? row->code : -1;
}

WLoadShape DistributionIndex(int code) {
  const auto* row = FindRow(shapes, &ShapeRow::code, code);
  return row ? row->shape : WLoadShape::None;
}

WDistribution DistributionOf(WLoadShape shape) {
  const auto* row = FindRow(shapes, &ShapeRow::shape, shape);
  return row ? row->distribution : WDistribution::None;
}
