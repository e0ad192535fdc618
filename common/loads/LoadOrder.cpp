#include "common/loads/LoadOrder.h"

#include <algorithm>
#include <numeric>

#include "common/loads/WeightDirections.h"
#include "common/units/Tolerances.h"

namespace {

// The ranks of all loads for one attribute. Sorting by ranks gives a consistent order, even though
// values that nearly agree count as equal.
using Column = std::vector<int>;
constexpr int Last = 1000;

int FaceRank(WFaceIndex face) {
  switch (face) {
    case WFaceIndex::West: return 1;
    case WFaceIndex::East: return 2;
    case WFaceIndex::South: return 3;
    case WFaceIndex::North: return 4;
    case WFaceIndex::None: break;
  }
  return Last;
}

int TypeRank(const WLoad& load) {
  switch (load.GetLoadType()) {
    case WLoadType::WindShear: return 1;
    case WLoadType::WindCladding: return 2;
    case WLoadType::WindUplift: return 3;
    case WLoadType::Dead: return 4;
    case WLoadType::Seismic: return 5;
    case WLoadType::BuildingMass: return 6;
    case WLoadType::Live: return 7;
    case WLoadType::None: break;
  }
  return Last;
}

// Returns the axis along which a load acts, or None if it acts along both axes. This isn't always the axis of its line,
// since some loads act perpendicular to their line.
WLineOrientation GetActingOrientation(const WLoad& load, bool bothWaysCount) {
  const WLineOrientation line = load.GetLineOrientation();
  const bool isMass = load.GetLoadType() == WLoadType::BuildingMass;
  if (isMass && bothWaysCount && CountsBothWays(load)) return WLineOrientation::None;
  const bool isLateral = load.GetLoadType() == WLoadType::WindShear || load.GetLoadType() == WLoadType::Seismic;
  const bool liesAcross = isMass || (isLateral && load.GetForceKind() == WForceKind::Intensity);
  if (liesAcross && line == WLineOrientation::ConstantX) return WLineOrientation::ConstantY;
  if (liesAcross && line == WLineOrientation::ConstantY) return WLineOrientation::ConstantX;
  return line;
}

int LineDirectionRank(const WLoad& load, bool bothWaysCount) {
  switch (GetActingOrientation(load, bothWaysCount)) {
    case WLineOrientation::ConstantY: return 0;
    case WLineOrientation::ConstantX: return 1;
    case WLineOrientation::Vertical: return 2;
    case WLineOrientation::Skew: return 3;
    case WLineOrientation::None: break;
  }
  return Last;
}

// Ranks wind by the side of the building towards which it blows.
int WindSideRank(const WLoad& load) {
  if (load.GetLoadType() != WLoadType::WindShear) return Last;
  const bool side0 = load.GetWindSide() == WWindSide::Side0, side1 = load.GetWindSide() == WWindSide::Side1;
  if (!side0 && !side1) return Last;
  if (load.GetForceKind() != WForceKind::LineForce) {
    const WFaceIndex face = load.GetFace();
    return FaceRank(side0 || face == WFaceIndex::None ? face : GetOppositeFace(face));
  }
  if (GetActingOrientation(load, true) == WLineOrientation::ConstantX)
    return FaceRank(side0 ? WFaceIndex::South : WFaceIndex::North);
  return FaceRank(side0 ? WFaceIndex::East : WFaceIndex::West);
}

int CornerRank(const WLoad& load) {
  const int corner = load.GetWindCorner();
  return corner < 0 ? Last : corner;
}

int PatternRank(const WLoad& load) {
  if (load.GetLoadType() == WLoadType::WindShear && load.GetOrigin() == WLoadOrigin::Entered) return Last + 1;
  return load.GetPattern() == WLoadPattern::None ? Last : static_cast<int>(load.GetPattern());
}

int KindRank(const WLoad& load) {
  if (load.GetForceKind() == WForceKind::LineForce) return Last;
  return load.GetDistribution() == WDistribution::Moment ? -1 : static_cast<int>(load.GetDistribution());
}

int SourceRank(const WLoad& load) {
  switch (load.GetSourceKind()) {
    case WLoadSource::Snow: return 1;
    case WLoadSource::RoofDead: return 2;
    case WLoadSource::CeilingDead: return 3;
    case WLoadSource::GableEnd: return 4;
    case WLoadSource::WallSelfWeight: return 5;
    case WLoadSource::FloorDead: return 6;
    default: return Last;
  }
}

// Returns a rank for each value. Values that `same` considers equal share a rank.
template <class Value, class Same>
Column RankValues(const std::vector<Value>& values, Same same) {
  std::vector<int> sorted(values.size());
  std::iota(sorted.begin(), sorted.end(), 0);
  std::sort(sorted.begin(), sorted.end(), [&](int a, int b) { return values[a] < values[b]; });
  Column ranks(values.size());
  for (size_t i = 1; i < sorted.size(); ++i) {
    ranks[sorted[i]] = ranks[sorted[i - 1]] + (same(values[sorted[i - 1]], values[sorted[i]]) ? 0 : 1);
  }
  return ranks;
}

class Ranking {
 public:
  Ranking(const WLoadArray& loads, const WLoadListing& listing) : loads_(loads), listing_(listing) {}

  void Add(WLoadAttribute attribute) {
    switch (attribute) {
      case WLoadAttribute::Type: return AddCodes(TypeRank);
      case WLoadAttribute::Block: return AddTexts([&](const WLoad& load) { return BlockText(load); });
      case WLoadAttribute::Level: return AddCodes([](const WLoad& load) { return -load.GetLevel(); });
      case WLoadAttribute::Direction:
        AddCodes([](const WLoad& load) { return LineDirectionRank(load, true); });
        AddCodes(WindSideRank);
        return AddCodes(CornerRank);
      case WLoadAttribute::Pattern: return AddCodes(PatternRank);
      case WLoadAttribute::Face: return AddCodes([](const WLoad& load) { return FaceRank(load.GetFace()); });
      case WLoadAttribute::Name:
        return AddTexts([&](const WLoad& load) { return load.GetColumnText(WLoadColumn::Name, listing_); });
      case WLoadAttribute::Kind: return AddCodes(KindRank);
      case WLoadAttribute::Start: return AddNumbers([](const WLoad& load) { return load.GetStart(); });
      case WLoadAttribute::WindCorner: return AddCodes(CornerRank);
      case WLoadAttribute::DirectionCode:
        return AddCodes([](const WLoad& load) { return FaceRank(load.GetDirectionCode()); });
      case WLoadAttribute::LineDirection:
        return AddCodes([](const WLoad& load) { return LineDirectionRank(load, false); });
      case WLoadAttribute::LineConstant: return AddNumbers([](const WLoad& load) { return load.GetConstant(); });
      case WLoadAttribute::Source: return AddCodes(SourceRank);
      case WLoadAttribute::SortValue: return AddNumbers([](const WLoad& load) { return load.GetSortValue(); });
    }
  }

  bool IsBefore(int a, int b) const {
    for (const Column& column : columns_) {
      if (column[a] != column[b]) return column[a] < column[b];
    }
    return false;
  }

 private:
  // Returns a text that sorts named blocks by their names, then unknown ones, then loads without a block.
  std::string BlockText(const WLoad& load) const {
    const int block = load.GetBlockIndex();
    const bool none = block == -1 || load.GetSourceKind() == WLoadSource::WallSelfWeight;
    if (none) return "\xFF\xFF";
    const bool known = block >= 0 && block < static_cast<int>(listing_.blockNames.size());
    return known ? listing_.blockNames[block] : "\xFF";
  }

  template <class Get>
  void AddCodes(Get get) {
    Column column;
    for (const WLoad* load : loads_) column.push_back(get(*load));
    columns_.push_back(std::move(column));
  }
  template <class Get>
  void AddTexts(Get get) {
    std::vector<std::string> texts;
    for (const WLoad* load : loads_) texts.push_back(get(*load));
    columns_.push_back(RankValues(texts, std::equal_to<>()));
  }
  template <class Get>
  void AddNumbers(Get get) {
    std::vector<float> numbers;
    for (const WLoad* load : loads_) numbers.push_back(get(*load));
    columns_.push_back(RankValues(numbers, [](float a, float b) { return AreEqual(a, b); }));
  }

  const WLoadArray& loads_;
  const WLoadListing& listing_;
  std::vector<Column> columns_;
};

}  // namespace

void SortByAttributes(WLoadArray& loads, const WLoadOrder& order, const WLoadListing& listing) {
  Ranking ranking(loads, listing);
  std::vector<WLoadAttribute> attributes{order.primary};
  for (WLoadAttribute attribute : order.others) {
    if (attribute != order.primary) attributes.push_back(attribute);
  }
  for (WLoadAttribute attribute : attributes) {
    ranking.Add(attribute);
    if (attribute == WLoadAttribute::SortValue) break;
  }
  std::vector<int> sorted(loads.GetSize());
  std::iota(sorted.begin(), sorted.end(), 0);
  std::stable_sort(sorted.begin(), sorted.end(), [&](int a, int b) { return ranking.IsBefore(a, b); });
  loads.Arrange(sorted);
}
