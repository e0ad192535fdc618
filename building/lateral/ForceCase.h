#pragma once
// Identifies a lateral force: all loads and results are indexed by these types.
#include <array>

#include "common/geometry/WPoint.h"
#include "common/loads/LoadCodes.h"

// Direction 0: forces along the y axis of the plan, north-south, which shear lines at
// constant x resist. Direction 1: east-west.
inline constexpr int Directions = 2;
constexpr WLineOrientation GetLineOrientation(int direction) {
  return direction == 0 ? WLineOrientation::ConstantX : WLineOrientation::ConstantY;
}
constexpr int GetDirection(WLineOrientation line) {
  return line == WLineOrientation::ConstantX ? 0 : 1;
}
// Returns the faces of a storey whose loads act in a direction.
constexpr std::array<WFaceIndex, 2> GetFaces(int direction) {
  return direction == 0 ? std::array{WFaceIndex::North, WFaceIndex::South}
                        : std::array{WFaceIndex::East, WFaceIndex::West};
}
constexpr int GetDirection(WFaceIndex face) {
  return face == WFaceIndex::East || face == WFaceIndex::West ? 1 : 0;
}

// The four forces that each wall is designed for, under either diaphragm. Side 1 acts from south to north and
// from west to east, side 0 the other way.
enum class DesignRow : int { SeismicSide1 = 0, WindSide1 = 1, WindSide0 = 2, SeismicSide0 = 3 };
inline constexpr std::array DesignRows{DesignRow::SeismicSide1, DesignRow::WindSide1, DesignRow::WindSide0,
                                       DesignRow::SeismicSide0};
inline constexpr std::array Diaphragms{WDiaphragmMode::Flexible, WDiaphragmMode::Rigid};

constexpr DesignRow GetOpposite(DesignRow row) {
  return static_cast<DesignRow>(3 - static_cast<int>(row));
}
constexpr bool IsSeismic(DesignRow row) {
  return row == DesignRow::SeismicSide1 || row == DesignRow::SeismicSide0;
}
constexpr WForceGroup GetGroup(DesignRow row) {
  return IsSeismic(row) ? WForceGroup::Seismic : WForceGroup::Wind;
}
constexpr WWindSide GetSide(DesignRow row) {
  return row == DesignRow::SeismicSide1 || row == DesignRow::WindSide1 ? WWindSide::Side1 : WWindSide::Side0;
}
constexpr DesignRow GetRow(WForceGroup group, WWindSide side) {
  if (group == WForceGroup::Seismic)
    return side == WWindSide::Side1 ? DesignRow::SeismicSide1 : DesignRow::SeismicSide0;
  return side == WWindSide::Side1 ? DesignRow::WindSide1 : DesignRow::WindSide0;
}

// A value for each design row and diaphragm.
template <class T>
class ByCase {
 public:
  T& operator()(DesignRow row, WDiaphragmMode diaphragm) { return values_[Index(row, diaphragm)]; }
  const T& operator()(DesignRow row, WDiaphragmMode diaphragm) const { return values_[Index(row, diaphragm)]; }
  void Fill(const T& value) { values_.fill(value); }
  auto begin() { return values_.begin(); }
  auto end() { return values_.end(); }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }
  bool operator==(const ByCase&) const = default;

 private:
  static constexpr size_t Index(DesignRow row, WDiaphragmMode diaphragm) {
    return static_cast<size_t>(row) * 2 + (diaphragm == WDiaphragmMode::Rigid ? 1 : 0);
  }
  std::array<T, 8> values_{};
};

// One analysed force: its lateral case, and all that distinguishes it from other forces of that case.
struct ForceCase {
  WLateralCase lateral = WLateralCase::SeismicSide1;
  int direction = 0;
  WWindSide side = WWindSide::Side1;  // Side1: the force acts towards north or east; Side0: towards south or west
  WLoadPattern pattern = WLoadPattern::None;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  WForceLevel level = WForceLevel::Design;

  bool operator==(const ForceCase&) const = default;
  WForceGroup GetGroup() const;
  DesignRow GetRow() const { return ::GetRow(GetGroup(), side); }
};

constexpr bool IsSeismic(WLateralCase lateral) {
  return lateral == WLateralCase::SeismicSide1 || lateral == WLateralCase::SeismicSide0 ||
         lateral == WLateralCase::GoverningSeismic;
}
inline WForceGroup ForceCase::GetGroup() const {
  return IsSeismic(lateral) ? WForceGroup::Seismic : WForceGroup::Wind;
}

// The sides from which a lateral case acts in a direction. Minimum and partial loads act from both; corner winds act
// from one side north-south, and from the other east-west.
struct CaseSides {
  std::array<WWindSide, 2> sides{};
  int count = 0;
  const WWindSide* begin() const { return sides.data(); }
  const WWindSide* end() const { return sides.data() + count; }
};
constexpr CaseSides GetSides(WLateralCase lateral, int direction) {
  constexpr WWindSide Side0 = WWindSide::Side0, Side1 = WWindSide::Side1;
  switch (lateral) {
    case WLateralCase::SeismicSide1:
    case WLateralCase::WindSide1: return {{Side1}, 1};
    case WLateralCase::SeismicSide0:
    case WLateralCase::WindSide0: return {{Side0}, 1};
    case WLateralCase::Minimum:
    case WLateralCase::Partial: return {{Side1, Side0}, 2};
    case WLateralCase::FromSouthEast: return {{direction == 0 ? Side1 : Side0}, 1};
    case WLateralCase::FromNorthWest: return {{direction == 0 ? Side0 : Side1}, 1};
    default: return {};
  }
}

// Returns the case of the same wind or earthquake from the other side.
constexpr WLateralCase GetOppositeCase(WLateralCase lateral) {
  switch (lateral) {
    case WLateralCase::SeismicSide1: return WLateralCase::SeismicSide0;
    case WLateralCase::SeismicSide0: return WLateralCase::SeismicSide1;
    case WLateralCase::WindSide1: return WLateralCase::WindSide0;
    case WLateralCase::WindSide0: return WLateralCase::WindSide1;
    case WLateralCase::FromSouthEast: return WLateralCase::FromNorthWest;
    case WLateralCase::FromNorthWest: return WLateralCase::FromSouthEast;
    default: return lateral;
  }
}
