#include "connection/module/shearplates/ShearPlateChoices.h"

#include <algorithm>
#include <utility>

#include "connection/module/shearplates/IShearPlateBtBSloped.h"
#include "connection/module/shearplates/IShearPlateSkewed.h"
#include "connection/module/shearplates/ShearPlateTexts.h"

namespace {

struct LengthRange {
  float least = 0, optimal = 0, most = 0;
};

class ShearPlateChoices : public DetailsChoices {
 public:
  explicit ShearPlateChoices(IShearPlateBtBSloped& method)
      : DetailsChoices(method), method_(method), details_(method.GetDetails()) {}

  std::vector<DetailsLine> Describe() const override {
    using namespace ShearPlateText;
    std::vector<DetailsLine> lines{DescribeSize(),
                                   DescribeCounts(DetailsField::Rows, RowsCaption, RowsHint, details_.rowsPerPlate,
                                                  ListFitting(&ShearPlateLayout::rows, IShearPlate::MostRows)),
                                   DescribeCounts(DetailsField::PerRow, TotalCaption, TotalHint, details_.perRow,
                                                  ListFitting(&ShearPlateLayout::total, IShearPlate::MostTotal))};
    const auto addLength = [&](DetailsField field, int caption, int hint, float length, bool isUsed) {
      const std::vector<float> lengths = isUsed && HasJoint() ? ListLengths(GetRange(field)) : std::vector<float>();
      lines.push_back(DescribeLengths(field, caption, hint, length, lengths, JointQuantity::Spacing));
      lines.back().enabled = isUsed;
    };
    addLength(DetailsField::SpacingPerp, RowSpacingCaption, RowSpacingHint, details_.spacingPerp, UsesRowSpacing());
    addLength(DetailsField::SpacingPar, SpacingInRowCaption, SpacingInRowHint, details_.spacingPar, UsesSpacingInRow());
    lines.push_back(DescribeThickness());
    lines.push_back(DescribeGrade());
    addLength(DetailsField::EdgeDistance, EdgeDistanceCaption, EdgeDistanceHint, details_.edgeDistance, true);
    return lines;
  }

  void Set(DetailsField field, float value, bool typed) override {
    const auto setLength = [&](float& length) {
      if (value == 0 || !IsTooSmall(field, value)) length = value;
    };
    switch (field) {
      case DetailsField::Size: details_.plateSize = static_cast<int>(value); break;
      case DetailsField::Rows: details_.rowsPerPlate = static_cast<int>(value); break;
      case DetailsField::PerRow: details_.perRow = static_cast<int>(value); break;
      case DetailsField::SpacingPerp: setLength(details_.spacingPerp); break;
      case DetailsField::SpacingPar: setLength(details_.spacingPar); break;
      case DetailsField::EdgeDistance: setLength(details_.edgeDistance); break;
      case DetailsField::Thickness: details_.plateThickness = value; break;
      case DetailsField::Grade: details_.steelGrade = value; break;
      default: break;
    }
    if (!typed) FitToJoint();
  }

  // Clears details of the user until the others fit the joint: one length if that suffices, otherwise all
  // lengths, and then the numbers and the size.
  void FitToJoint() override {
    if (details_.plateSize > LargestShearPlate) details_.plateSize = 0;
    if (!UsesRowSpacing() || IsTooSmall(DetailsField::SpacingPerp, details_.spacingPerp)) details_.spacingPerp = 0;
    if (!UsesSpacingInRow() || IsTooSmall(DetailsField::SpacingPar, details_.spacingPar)) details_.spacingPar = 0;
    if (IsTooSmall(DetailsField::EdgeDistance, details_.edgeDistance)) details_.edgeDistance = 0;
    if (Fits()) return;

    float* const lengths[] = {&details_.edgeDistance, &details_.spacingPar, &details_.spacingPerp};
    for (float* length : lengths) {
      const float given = std::exchange(*length, 0);
      if (Fits()) return;
      *length = given;
    }
    for (float* length : lengths) *length = 0;
    for (int* number : {&details_.perRow, &details_.rowsPerPlate, &details_.plateSize})
      if (!Fits()) *number = 0;
  }

  bool OwnsPlateSteel() const override { return true; }

 private:
  IShearPlateSkewed MakeGroup() const { return IShearPlateSkewed(method_.joint); }
  bool Fits() const { return MakeGroup().FitsInAnyRows(method_.GetGivenLayout()); }
  bool UsesRowSpacing() const { return details_.rowsPerPlate != 1 && details_.perRow != 1; }
  bool UsesSpacingInRow() const { return details_.perRow == 0 || details_.perRow > std::max(details_.rowsPerPlate, 1); }

  // Returns the values 1, 2, 3 and so on of `field` that fit together with the other details of the user.
  std::vector<int> ListFitting(int ShearPlateLayout::*field, int most) const {
    std::vector<int> fitting;
    if (!HasJoint()) return fitting;
    const IShearPlateSkewed group = MakeGroup();
    ShearPlateLayout layout = method_.GetGivenLayout();
    for (layout.*field = 1; layout.*field <= most; ++(layout.*field))
      if (group.FitsInAnyRows(layout)) fitting.push_back(layout.*field);
    return fitting;
  }

  DetailsLine DescribeSize() const {
    std::vector<DetailsChoice> choices;
    for (const int size : ListFitting(&ShearPlateLayout::size, LargestShearPlate))
      choices.push_back({GetShearPlateSize(size).name, static_cast<float>(size)});
    DetailsLine line =
        DescribeNamed(DetailsField::Size, ShearPlateText::SizeCaption, ShearPlateText::SizeHint, 0, std::move(choices));
    if (details_.plateSize != 0) line.shown = GetShearPlateSize(details_.plateSize).name;
    return line;
  }

  // Returns the greatest length for `field` (a spacing or the edge distance) that fits together with the other details
  // of the user. If the number of rows is open, the one that leaves the most room counts. If the total number of shear
  // plates is open, assumes the least number that has such a length: a spacing needs at least two shear plates.
  float GetMost(DetailsField field, const IShearPlateSkewed& group) const {
    ShearPlateLayout layout = method_.GetGivenLayout();
    const int leastRows = field == DetailsField::SpacingPerp ? 2 : 1;
    const int leastPerRow = field == DetailsField::SpacingPar ? 2 : 1;
    int last = layout.rows;
    if (layout.total == 0) {
      last = std::max(last, leastRows);
      layout.total = last * leastPerRow;
    }
    if (last == 0) last = IShearPlate::MostRows;
    float most = 0;
    for (layout.rows = std::max(layout.rows, leastRows); layout.rows <= last; ++layout.rows) {
      if (!layout.IsArrangementAllowed() || layout.GetPerRow() < leastPerRow) continue;
      const ShearPlateLayout complete = group.WithLeastValues(layout);
      most = std::max(most, field == DetailsField::SpacingPerp  ? group.GetMaxRowSpacing(complete)
                            : field == DetailsField::SpacingPar ? group.GetMaxSpacingInRow(complete)
                                                                : group.GetMaxEdgeDistance(complete));
    }
    return most;
  }

  LengthRange GetRange(DetailsField field) const {
    const IShearPlateSkewed group = MakeGroup();
    const ShearPlateLayout layout = group.WithLeastValues(method_.GetGivenLayout());
    const ShearPlateSize& size = layout.GetSize();
    const float most = GetMost(field, group);
    if (field == DetailsField::SpacingPerp)
      return {GetShearPlateMinSpacing(size), group.GetOptimalRowSpacing(size), most};
    if (field == DetailsField::SpacingPar)
      return {GetShearPlateMinSpacing(size), group.GetOptimalSpacingInRow(size), most};
    return {group.GetMinEdgeDistance(layout), GetShearPlateFullEdgeDistance(size, WoodEdge::Loaded), most};
  }

  float GetTolerance() const { return method_.GetSettings().GetTolerance(JointQuantity::Spacing); }
  bool IsTooSmall(DetailsField field, float length) const { return length < GetRange(field).least - GetTolerance(); }

  std::vector<float> ListLengths(const LengthRange& range) const {
    if (range.least > range.most + GetTolerance()) return {};
    if (details_.plateSize != 0 && range.optimal < range.most) return {range.least, range.optimal, range.most};
    return {range.least, std::max(range.least, range.most)};
  }

  IShearPlateBtBSloped& method_;
  IShearPlateDetails& details_;
};

}  // namespace

std::unique_ptr<DetailsChoices> MakeShearPlateChoices(IShearPlateBtBSloped& method) {
  return std::make_unique<ShearPlateChoices>(method);
}
