#include "common/loads/LoadOrder.h"

#include <algorithm>
#include <numeric>

#include "common/loads/WeightDirections.h"
#include "common/units/Tolerances.h"

namespace {

// Every attribute turns into one or more columns of ranks, and loads compare by these: so the order stays consistent
// although values that nearly agree count as equal.
using Column = std::vector<int>;
constexpr int Last = 1000;

constexpr int faceRanks[] = {4, 2, 3, 1};
int FaceRank(int face) {
  return face < 0 ? Last : faceRanks[face];
}

int Opposite(int face) {
  return (face + 2) % 4;
}

int TypeRank(const WLoad& load) {
  static constexpr int ranks[] = {4, 2, 1, 3, 5, 6, 7};
  const int type = static_cast<int>(load.GetLoadType());
  return type < 0 ? Last : ranks[type];
}

// The direction in which the load acts: the axes change places for what lies across it.
int GetActingOrientation(const WLoad& load, bool bothWaysCount) {
  const WLineOrientation line = load.GetLineOrientation();
  const bool mass = load.GetLoadType() == WLoadType::BuildingMass;
  if (mass && bothWaysCount && CountsBothWays(load)) return -1;
  const bool lateral = load.GetLoadType() == WLoadType::WindShear || load.GetLoadType() == WLoadType::Seismic;
  if (!mass && (!lateral || load.GetForceKind() != WForceKind::Intensity)) return static_cast<int>(line);
  if (line == WLineOrientation::ConstantX) return 1;
  if (line == WLineOrientation::ConstantY) return 0;
  return static_cast<int>(line);
}

int LineDirectionRank(const WLoad& load, bool bothWaysCount) {
  const int orientation = GetActingOrientation(load, bothWaysCount);
  return orientation == -1 ? Last : orientation == 1 ? 0 : 1 + orientation;
}

int WindSideRank(const WLoad& load) {
  if (load.GetLoadType() != WLoadType::WindShear) return Last;
  const bool side0 = load.GetWindSide() == WWindSide::Side0, side1 = load.GetWindSide() == WWindSide::Side1;
  if (!side0 && !side1) return Last;
  if (load.GetForceKind() == WForceKind::LineForce) {
    const bool constantX = GetActingOrientation(load, true) == 0;
    return FaceRank(side0 ? (constantX ? 2 : 1) : (constantX ? 0 : 3));
  }
  const int face = static_cast<int>(load.GetFace());
  return face < 0 ? Last : FaceRank(side0 ? face : Opposite(face));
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
  static constexpr int ranks[] = {6, 5, 2, 3, 4, 1};  // floor dead ... snow
  const int source = static_cast<int>(load.GetSourceKind()) - static_cast<int>(WLoadSource::FloorDead);
  return source >= 0 && source < 6 ? ranks[source] : Last;
}

// Ranks of any values, those that `same` takes for equal sharing one.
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
      case WLoadAttribute::Face:
        return AddCodes([](const WLoad& load) { return FaceRank(static_cast<int>(load.GetFace())); });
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
  // Named blocks in the order of their names, then unknown ones, then loads of no block.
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
