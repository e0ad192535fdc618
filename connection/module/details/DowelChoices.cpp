#include "connection/module/details/DowelChoices.h"

#include <algorithm>
#include <numeric>

#include "connection/module/details/DowelSizes.h"
#include "connection/module/host/IDowel.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace {

namespace PanelText {
enum : int {
  Inches = 8,
  PlateLengthHint = 166,
  EndHintSoftwood = 318,
  EndHintHardwood = 341,
  SkewedRowsHint = 538,
  LagLengthHint = 671,
  BoltDiameter = 1102,
  LagDiameter,
  LagLength,
  Rows,
  BoltsPerRow,
  LagsPerRow,
  RowSpacing,
  SpacingInRow,
  MaxPlateLength,
  EndDistance,
  Diameters,
  BoltDiameterHint,
  LagDiameterHint,
  BoltsAcrossGrainHint,
  SkewedPerRowHint,
  BoltsAlongGrainHint,
  SkewedRowSpacingHint,
  SpacingAcrossGrainHint,
  SkewedSpacingInRowHint,
  SpacingAlongGrainHint,
  LagsAcrossGrainHint,
  LagsAlongGrainHint,
  LagEndHintSoftwood,
  LagEndHintHardwood,
};
}

// Numbers of the texts of the panel that differ between bolts and lag screws, since they name the fastener.
struct DowelWording {
  int perRow, countAcrossGrain, countAlongGrain, endInSoftwood, endInHardwood;
};
constexpr DowelWording BoltWording{PanelText::BoltsPerRow, PanelText::BoltsAcrossGrainHint,
                                   PanelText::BoltsAlongGrainHint, PanelText::EndHintSoftwood,
                                   PanelText::EndHintHardwood};
constexpr DowelWording LagScrewWording{PanelText::LagsPerRow, PanelText::LagsAcrossGrainHint,
                                       PanelText::LagsAlongGrainHint, PanelText::LagEndHintSoftwood,
                                       PanelText::LagEndHintHardwood};

struct PatternHints {
  int rows, perRow, rowSpacing, spacingInRow;
};

// Returns the texts that explain the fields for counts and spacings in the status bar. Rows run along the load, so
// the texts say how they lie to the grain.
PatternHints GetPatternHints(const IDowel& dowel, const DowelWording& wording) {
  using namespace PanelText;
  if (dowel.IsSeismic())
    return {wording.countAcrossGrain, wording.countAlongGrain, SpacingAcrossGrainHint, SpacingAlongGrainHint};
  if (dowel.joint.IsLevel())
    return {wording.countAlongGrain, wording.countAcrossGrain, SpacingAlongGrainHint, SpacingAcrossGrainHint};
  return {SkewedRowsHint, SkewedPerRowHint, SkewedRowSpacingHint, SkewedSpacingInRowHint};
}

std::vector<int> CountFrom(int first, int last) {
  std::vector<int> counts(std::clamp(last - first + 1, 0, IDetails::LargestCount));
  std::iota(counts.begin(), counts.end(), first);
  return counts;
}

struct SpacingRange {
  float least = 0, most = 0;
};

class BoltChoices : public DetailsChoices {
 public:
  BoltChoices(IDowel& dowel, const DowelWording& wording)
      : DetailsChoices(dowel), dowel_(dowel), details_(dowel.GetDetails()), wording_(wording) {}

  std::vector<DetailsLine> Describe() const override {
    const PatternHints hints = GetPatternHints(dowel_, wording_);
    std::vector<DetailsLine> lines = DescribeFastener();
    lines.push_back(DescribeCounts(DetailsField::Rows, PanelText::Rows, hints.rows, details_.rowsPerPlate,
                                   CountFrom(1, GetMaxRows())));
    lines.push_back(DescribeCounts(DetailsField::PerRow, wording_.perRow, hints.perRow, details_.perRow,
                                   CountFrom(1, GetMaxPerRow())));
    lines.push_back(DescribeLengths(DetailsField::SpacingPerp, PanelText::RowSpacing, hints.rowSpacing,
                                    details_.spacingPerp, ListRowSpacings(), JointQuantity::Spacing));
    lines.back().enabled = details_.rowsPerPlate != 1;
    lines.push_back(DescribeLengths(DetailsField::SpacingPar, PanelText::SpacingInRow, hints.spacingInRow,
                                    details_.spacingPar, ListSpacingsInRow(), JointQuantity::Spacing));
    lines.back().enabled = details_.perRow != 1;
    lines.push_back(DescribeThickness());
    lines.push_back(DescribeGrade());
    if (!dowel_.IsSeismic()) return lines;
    lines.push_back(DescribeLengths(DetailsField::MaxPlateLength, PanelText::MaxPlateLength, PanelText::PlateLengthHint,
                                    GetMaxPlateLength(), {}, JointQuantity::PlateSize));
    lines.push_back(DescribeEndDistance());
    return lines;
  }

  void Set(DetailsField field, float value, bool) override {
    switch (field) {
      case DetailsField::Size: return SetDiameter(value);
      case DetailsField::Rows: details_.rowsPerPlate = static_cast<int>(value); return FitRowSpacing();
      case DetailsField::PerRow: details_.perRow = static_cast<int>(value); return FitAlongRow();
      case DetailsField::SpacingPerp: details_.spacingPerp = value; return FitRows();
      case DetailsField::SpacingPar:
        details_.spacingPar = value;
        FitPerRow();
        return FitEndDistance();
      case DetailsField::Thickness: details_.plateThickness = value; return;
      case DetailsField::Grade: details_.steelGrade = value; return;
      case DetailsField::MaxPlateLength: return SetMaxPlateLength(value);
      case DetailsField::EndDistance:
        details_.endDistanceSteps = static_cast<int>(value);
        FitSpacingInRow();
        return FitPerRow();
      default: return;
    }
  }

  void FitToJoint() override {
    FitRows();
    FitPerRow();
    if (const SpacingRange range = GetRowSpacingRange();
        !IsNil(details_.spacingPerp) && range.least <= range.most && !Holds(range, details_.spacingPerp))
      details_.spacingPerp = std::clamp(details_.spacingPerp, range.least, range.most);
    FitRowSpacing();
    FitAlongRow();
  }

 protected:
  virtual std::vector<DetailsLine> DescribeFastener() const {
    const bool metric = GetFormats().units == Metric;
    std::vector<DetailsChoice> choices;
    for (const StockSize& stock : BoltDiameters)
      choices.push_back({metric ? Format("%g mm", stock.size) : Format("%s\"", stock.name), stock.size});
    return {DescribeNamed(DetailsField::Size, PanelText::BoltDiameter, PanelText::BoltDiameterHint, details_.diameter,
                          std::move(choices))};
  }

  void SetDiameter(float diameter) {
    details_.diameter = diameter;
    details_.spacingPerp = details_.spacingPar = 0;
    FitRows();
    FitPerRow();
    FitEndDistance();
  }

  IDowel& dowel_;
  IBoltDetails& details_;
  const DowelWording& wording_;

 private:
  // Returns the details, with the least possible value for each size that is unknown or too small.
  IBoltDetails GetCompleted() const {
    IBoltDetails pattern = details_;
    if (IsNil(pattern.diameter)) pattern.diameter = BoltDiameters[0].size;
    if (IsNil(pattern.plateThickness)) pattern.plateThickness = GetPlateThicknesses(dowel_.GetSettings()).front();
    pattern.spacingPerp = std::max(pattern.spacingPerp, dowel_.GetMinRowSpacing(pattern.diameter));
    pattern.spacingPar = std::max(pattern.spacingPar, dowel_.GetMinSpacingInRow(pattern.diameter));
    return pattern;
  }
  float GetTolerance() const { return GetFormats().GetRoundingTolerance(JointQuantity::Spacing); }
  bool Holds(SpacingRange range, float spacing) const {
    return spacing >= range.least - GetTolerance() && spacing <= range.most + GetTolerance();
  }

  int GetMaxRows() const { return HasJoint() ? dowel_.GetMaxRows(GetCompleted()) : 0; }
  int GetMaxPerRow() const { return HasJoint() ? dowel_.GetMaxPerRow(GetCompleted()) : 0; }
  float GetMaxPlateLength() const { return HasJoint() ? dowel_.GetMaxPlateLength() : details_.maxPlateLength; }

  SpacingRange GetRowSpacingRange() const {
    IBoltDetails pattern = GetCompleted();
    pattern.rowsPerPlate = std::max(pattern.rowsPerPlate, 2);
    return {dowel_.GetMinRowSpacing(pattern.diameter), dowel_.GetMaxRowSpacing(pattern)};
  }
  SpacingRange GetSpacingInRowRange() const {
    IBoltDetails pattern = GetCompleted();
    pattern.perRow = std::max(pattern.perRow, 2);
    return {dowel_.GetMinSpacingInRow(pattern.diameter), dowel_.GetMaxSpacingInRow(pattern)};
  }
  std::vector<float> ListEnds(SpacingRange range) const {
    if (range.least > range.most + GetTolerance()) return {};
    return {range.least, std::max(range.least, range.most)};
  }
  std::vector<float> ListRowSpacings() const {
    if (!HasJoint() || details_.rowsPerPlate == 1) return {};
    return ListEnds(GetRowSpacingRange());
  }
  std::vector<float> ListSpacingsInRow() const {
    if (!HasJoint() || details_.perRow == 1) return {};
    std::vector<float> spacings = ListEnds(GetSpacingInRowRange());
    if (spacings.empty() || IsNil(details_.diameter)) return spacings;
    const float standard = dowel_.GetStandardSpacingInRow(details_.diameter);
    if (standard > spacings.front() + GetTolerance() && standard < spacings.back() - GetTolerance())
      spacings.insert(spacings.begin() + 1, standard);
    return spacings;
  }

  // Returns the greatest end distance that fits on the plate, as a number of steps of half a diameter. It has a
  // fraction if the plate ends between two steps.
  float GetEndStepsThatFit() const {
    if (IsNil(details_.diameter)) return IDetails::LargestCount;
    const float room = dowel_.GetEndLength(GetCompleted()) + GetTolerance();
    return std::max(0.0f, room * IBoltDetails::StepsPerDiameter / details_.diameter);
  }
  EndDistanceRange GetFittingEndDistances() const {
    if (!HasJoint()) return {1, 0};
    EndDistanceRange range = dowel_.GetEndDistanceRange();
    range.most = static_cast<int>(std::min(GetEndStepsThatFit(), static_cast<float>(range.most)));
    return range;
  }
  DetailsLine DescribeEndDistance() const {
    const auto choice = [](int steps) {
      return DetailsChoice{Format("%.1f", static_cast<float>(steps) / IBoltDetails::StepsPerDiameter),
                           static_cast<float>(steps)};
    };
    const EndDistanceRange range = GetFittingEndDistances();
    std::vector<DetailsChoice> choices;
    for (const int steps : CountFrom(range.least, range.most)) choices.push_back(choice(steps));
    constexpr int LeastInHardwood = 5;
    const int hint = range.least == LeastInHardwood ? wording_.endInHardwood : wording_.endInSoftwood;
    DetailsLine line = DescribeNamed(DetailsField::EndDistance, PanelText::EndDistance, hint, 0, std::move(choices));
    if (details_.endDistanceSteps != 0) line.shown = choice(details_.endDistanceSteps).text;
    line.unit = ModuleText(PanelText::Diameters);
    return line;
  }

  void SetMaxPlateLength(float length) {
    if (!IsNil(length) && length < dowel_.GetMinPlateLength(GetCompleted().diameter)) return;
    details_.maxPlateLength = length;
    FitPerRow();
    FitAlongRow();
  }

  void FitRows() {
    if (details_.rowsPerPlate > GetMaxRows()) details_.rowsPerPlate = 0;
  }
  void FitPerRow() {
    if (details_.perRow > GetMaxPerRow()) details_.perRow = 0;
  }
  void FitRowSpacing() {
    if (details_.rowsPerPlate == 1 || !Holds(GetRowSpacingRange(), details_.spacingPerp)) details_.spacingPerp = 0;
  }
  void FitSpacingInRow() {
    if (details_.perRow == 1 || !Holds(GetSpacingInRowRange(), details_.spacingPar)) details_.spacingPar = 0;
  }
  // Clears the end distance if it no longer fits, for instance after a change of wood. Users choose it in steps of half
  // a diameter. The greatest choice may be up to one step longer than the room on the plate: the design then uses the
  // room that there is.
  void FitEndDistance() {
    if (!dowel_.IsSeismic()) return;
    const EndDistanceRange range = dowel_.GetEndDistanceRange();
    int& steps = details_.endDistanceSteps;
    if (steps < range.least || steps > range.most || static_cast<float>(steps - 1) >= GetEndStepsThatFit()) steps = 0;
  }
  void FitAlongRow() {
    FitSpacingInRow();
    FitEndDistance();
  }
};

class LagScrewChoices : public BoltChoices {
 public:
  LagScrewChoices(IDowel& dowel, ILagScrewDetails& details)
      : BoltChoices(dowel, LagScrewWording), length_(details.lagScrewLength) {}

  void Set(DetailsField field, float value, bool typed) override {
    if (field == DetailsField::Length) length_ = value;
    BoltChoices::Set(field, value, typed);
    // Adjusts diameter and length to each other, but not while the user is
    // typing: the "1" of "1/4" isn't a diameter yet.
    if (!typed) FitScrew();
  }
  void FitToJoint() override {
    FitScrew();
    BoltChoices::FitToJoint();
  }
  bool OwnsPlateSteel() const override { return true; }

 private:
  // Returns the lengths of lag screws of this diameter that fit the plate and the wood. If the plate thickness is
  // unknown, the lengths for all plate thicknesses are returned.
  std::vector<float> GetLengths(float diameter) const {
    if (!HasJoint()) return {};
    std::vector<float> thicknesses{details_.plateThickness}, lengths;
    if (IsNil(details_.plateThickness)) thicknesses = GetPlateThicknesses(dowel_.GetSettings());
    for (const float thickness : thicknesses)
      for (const float length :
           dowel_.GetFittingLengths(IsNil(diameter) ? LagScrewDiameters[0].size : diameter, thickness))
        if (std::ranges::count(lengths, length) == 0) lengths.push_back(length);
    std::ranges::sort(lengths);
    return lengths;
  }
  // True if the user can choose lag screws of this length: they exist in the chosen diameter, or in any diameter if
  // none is chosen, and fit the plate and the wood.
  bool IsLengthOffered(float length) const {
    return std::ranges::any_of(LagScrewDiameters, [&](const StockSize& stock) {
      return (IsNil(details_.diameter) || IsSameSize(stock.size, details_.diameter)) &&
             std::ranges::any_of(GetLengths(stock.size), [&](float fitting) { return IsSameSize(fitting, length); });
    });
  }
  // Returns the largest stock diameter up to `most` for which there is a lag
  // screw that fits the plate and the wood, or 0.
  float FitLagDiameter(float most) const {
    float fitted = 0;
    for (const StockSize& stock : LagScrewDiameters)
      if (stock.size <= most + ModuleTolerance && !GetLengths(stock.size).empty()) fitted = stock.size;
    return fitted;
  }
  void FitScrew() {
    if (const float fitted = FitLagDiameter(details_.diameter); !IsSameSize(fitted, details_.diameter))
      SetDiameter(fitted);
    if (!IsLengthOffered(length_)) length_ = 0;
  }

  DetailsLine DescribeStock(DetailsField field, int caption, int hint, float value, std::span<const StockSize> sizes,
                            auto&& isOffered) const {
    std::vector<DetailsChoice> choices;
    for (const StockSize& stock : sizes)
      if (IsSameSize(stock.size, value) || isOffered(stock.size)) choices.push_back({stock.name, stock.size});
    DetailsLine line = DescribeNamed(field, caption, hint, value, std::move(choices));
    line.unit = ModuleText(PanelText::Inches);
    return line;
  }
  std::vector<DetailsLine> DescribeFastener() const override {
    const float largest = FitLagDiameter(IDetails::LargestLength);
    return {DescribeStock(DetailsField::Size, PanelText::LagDiameter, PanelText::LagDiameterHint, details_.diameter,
                          LagScrewDiameters, [&](float diameter) { return diameter <= largest; }),
            DescribeStock(DetailsField::Length, PanelText::LagLength, PanelText::LagLengthHint, length_,
                          LagScrewLengths, [&](float length) { return IsLengthOffered(length); })};
  }

  float& length_;
};

}  // namespace

std::unique_ptr<DetailsChoices> MakeDowelChoices(IDowel& dowel) {
  if (auto* screws = dynamic_cast<ILagScrewDetails*>(&dowel.GetDetails()))
    return std::make_unique<LagScrewChoices>(dowel, *screws);
  return std::make_unique<BoltChoices>(dowel, BoltWording);
}
