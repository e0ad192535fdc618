#include "connection/module/rivets/RivetChoices.h"

#include "connection/module/rivets/IRivetSkewed.h"
#include "connection/module/rivets/RivetMethod.h"
#include "connection/module/rivets/RivetTables.h"

namespace {

namespace PanelText {
enum : int {
  LengthHint = 138,
  PlateLengthHint = 166,
  Rows = 1105,
  MaxPlateLength = 1110,
  Length = 1610,
  PerRow,
  SpacingAlongGrain,
  SpacingAcrossGrain,
  EdgeEndDistance,
};
}

struct RivetHints {
  int rows, perRow, spacingPerp, spacingPar, distance;
};
constexpr RivetHints SideHints{140, 139, 142, 141, 297}, FaceHints{543, 545, 549, 547, 298},
    SteepFaceHints{543, 545, 546, 548, 298};

class RivetChoices : public DetailsChoices {
 public:
  explicit RivetChoices(RivetMethod& rivets) : DetailsChoices(rivets), rivets_(rivets), details_(rivets.GetDetails()) {}

  std::vector<DetailsLine> Describe() const override {
    const std::unique_ptr<IRivet> group = rivets_.MakeGroup();
    const RivetHints& hints = GetHints(*group);
    std::vector<float> alongGrain, acrossGrain;
    for (const float Sq : PerpSpacings)
      if (group->AreSpacingsAllowed(details_.spacingPar, Sq)) alongGrain.push_back(Sq);
    for (const float Sp : ParSpacings)
      if (group->AreSpacingsAllowed(Sp, details_.spacingPerp)) acrossGrain.push_back(Sp);

    std::vector<DetailsLine> lines{
        DescribeTabulated(DetailsField::Length, PanelText::Length, PanelText::LengthHint, details_.rivetLength,
                          RivetLengths, JointQuantity::FastenerLength),
        DescribeEvenCounts(DetailsField::Rows, PanelText::Rows, hints.rows, details_.rowsPerPlate, group->GetMaxRows()),
        DescribeEvenCounts(DetailsField::PerRow, PanelText::PerRow, hints.perRow, details_.perRow,
                           group->GetMaxRivetsPerRow()),
        DescribeTabulated(DetailsField::SpacingPerp, PanelText::SpacingAlongGrain, hints.spacingPerp,
                          details_.spacingPerp, alongGrain, JointQuantity::Spacing),
        DescribeTabulated(DetailsField::SpacingPar, PanelText::SpacingAcrossGrain, hints.spacingPar,
                          details_.spacingPar, acrossGrain, JointQuantity::Spacing),
        DescribeThickness(),
        DescribeGrade()};
    if (rivets_.IsSeismic())
      lines.push_back(DescribeLengths(
          DetailsField::MaxPlateLength, PanelText::MaxPlateLength, PanelText::PlateLengthHint,
          HasJoint() ? rivets_.GetMaxPlateLength() : details_.maxPlateLength, {}, JointQuantity::PlateSize));
    lines.push_back(DescribeLengths(DetailsField::EdgeDistance, PanelText::EdgeEndDistance, hints.distance,
                                    details_.edgeEndDistance, ListDistances(), JointQuantity::PlateSize));
    return lines;
  }

  void Set(DetailsField field, float value, bool typed) override {
    switch (field) {
      case DetailsField::Length: details_.rivetLength = value; return;
      case DetailsField::Thickness: details_.plateThickness = value; return;
      case DetailsField::Grade: details_.steelGrade = value; return;
      case DetailsField::EdgeDistance: details_.edgeEndDistance = value; return;
      case DetailsField::Rows: details_.rowsPerPlate = static_cast<int>(value); break;
      case DetailsField::PerRow: details_.perRow = static_cast<int>(value); break;
      case DetailsField::SpacingPerp: details_.spacingPerp = value; break;
      case DetailsField::SpacingPar: details_.spacingPar = value; break;
      case DetailsField::MaxPlateLength: details_.maxPlateLength = value; break;
      default: return;
    }
    // While the user types 12 or 300, the value is 1 or 30 for a moment. That must not reset the edge distance.
    if (!typed || (value != 1 && !ListDistances().empty())) UpdateEdgeDistance();
  }

  void FitToJoint() override {
    const std::unique_ptr<IRivet> group = rivets_.MakeGroup();
    if (details_.rowsPerPlate > group->GetMaxRows()) details_.rowsPerPlate = 0;
    if (details_.perRow > group->GetMaxRivetsPerRow()) details_.perRow = 0;
  }

 private:
  static const RivetHints& GetHints(const IRivet& group) {
    const auto* skewed = dynamic_cast<const IRivetSkewed*>(&group);
    return !skewed ? SideHints : skewed->IsSteepSlope() ? SteepFaceHints : FaceHints;
  }

  DetailsLine DescribeTabulated(DetailsField field, int caption, int hint, float length, std::span<const float> lengths,
                                JointQuantity quantity) const {
    DetailsLine line = DescribeLengths(field, caption, hint, length, lengths, quantity);
    line.typing = DetailsLine::Typing::None;
    return line;
  }

  // Returns a line of the panel for the number of rows, or of rivets in a row. It offers even counts, for which the
  // standard has tables. The user may type odd ones.
  DetailsLine DescribeEvenCounts(DetailsField field, int caption, int hint, int count, int most) const {
    std::vector<int> counts;
    for (int offered = 2; offered <= most; offered += 2) counts.push_back(offered);
    DetailsLine line = DescribeCounts(field, caption, hint, count, counts);
    line.typing = DetailsLine::Typing::Count;
    return line;
  }

  float GetTolerance() const { return GetFormats().GetRoundingTolerance(JointQuantity::PlateSize); }

  // Returns the least and the greatest edge or end distance of the rivets, or nothing if they have no room.
  std::vector<float> ListDistances() const {
    if (!HasJoint()) return {};
    const RivetDistanceRange range = rivets_.MakeGroup()->GetEdgeEndRange(details_);
    if (range.least > range.most + GetTolerance()) return {};
    return {range.least, std::max(range.least, range.most)};
  }

  void UpdateEdgeDistance() {
    const std::vector<float> ends = ListDistances();
    float& distance = details_.edgeEndDistance;
    if (ends.empty() || distance < ends.front() - GetTolerance() || distance > ends.back() + GetTolerance())
      distance = 0;
  }

  RivetMethod& rivets_;
  IRivetDetails& details_;
};

}  // namespace

std::unique_ptr<DetailsChoices> MakeRivetChoices(RivetMethod& rivets) {
  return std::make_unique<RivetChoices>(rivets);
}
