#include <algorithm>
#include <set>
#include <span>

#include "member/checks/csa/LoadDuration.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/listing/AnalysisListing.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int NameWidth = 40, OppositeLoadsText = 64880;

const KdFactors* FindFactors(const ReportInput& input, int entry) {
  const std::vector<KdFactors>& known = input.designData.kdFactors;
  return entry < std::ssize(known) ? &known[entry] : nullptr;
}

KdFactors::Cell GetCell(const KdFactors* factors, int row, KdFactors::Column column) {
  return factors && row < std::ssize(factors->rows) ? factors->rows[row][column] : KdFactors::Cell();
}

// Returns the load duration factors in a combination. For an upright member these are only the factors for lateral
// loads, since the listing has a column of its own for the factor of axial loads.
std::vector<float> GetUsedFactors(const ReportInput& input, const KdFactors* factors) {
  std::vector<float> used;
  if (!factors) return used;
  for (const auto& row : factors->rows)
    for (const KdFactors::Cell& cell : std::span(row).first(input.IsUpright() ? size_t{KdFactors::Axial} : row.size()))
      if (cell.factor >= 0) used.push_back(cell.factor);
  return used;
}

bool HasDifferentFactors(const std::vector<float>& used) {
  return !used.empty() && MaxValue(used) - MinValue(used) > 0.0005f;
}

void PrintHeading(const ReportInput& input, ReportSection& out) {
  const bool factored = IsUSA() && input.gravity.IsLRFD();
  const std::string symbol = IsCanada() ? "KD" : factored ? "Lambda" : "CD";
  out.Print("%s FACTORS:\n", factored ? "TIME EFFECT" : symbol);
  out.AddRule('=', ListingWidth);
  if (input.IsUpright())
    out.Print("%-52s%15s%15s\n", "LC#  Description", "Axial " + symbol, "Lateral " + symbol);
  else
    out.Print("%-72s%8s\n", "LC#  Description", symbol);
  out.AddRule('-', ListingWidth);
}

std::string DescribeFactors(const ReportInput& input, int entry) {
  const KdFactors* factors = FindFactors(input, entry);
  const int year = input.GetO86Year();
  if (factors && factors->fromRatio)
    return Format("Uses O86 %s - see below", year < 2014 ? "4.3.2.3" : year < 2019 ? "5.3.2.3" : "5.3.2.2");
  const std::vector<float> used = GetUsedFactors(input, factors);
  if (HasDifferentFactors(used)) return "see below";
  const float ofEntry = input.analysis.results[entry].durationFactor, common = used.empty() ? ofEntry : used.front();
  if (!input.IsUpright()) return Format("%5.3f", common);
  const float axial = GetCell(factors, 0, KdFactors::Axial).factor;
  return Format("%5.3f%15.3f", axial >= 0 ? axial : ofEntry, common);
}

// True if KD is lower than the formula gives for the ratio of long-term to standard-term loads. This is the case if the
// two act in opposite directions and the long-term loads are greater.
bool IsReduced(const KdFactors::Cell& cell) {
  return cell.longShortRatio > 1 && cell.factor < CSALongTermDurationFactor(cell.longShortRatio) - 0.0005f;
}

class DurationDetail {
 public:
  DurationDetail(const ReportInput& input, ReportSection& out)
      : input_(input), out_(out), spans_(input.member.GetSpanCount()), width_(9 * (spans_ + !input.IsUpright()) + 10) {}

  void Print(int entry, const KdFactors& factors) const {
    const bool partial = entry >= input_.analysis.combinationCount;
    out_.Print("LC %s: %s\n", partial ? "PL" : Format("%d", input_.GetCombinationNumber(entry)),
               input_.GetCombinationName(entry));
    out_.AddRule('=', width_);
    PrintBlock("KD", factors, &KdFactors::Cell::factor);
    out_.AddRule('-', width_);
    PrintBlock("Pl / Ps", factors, &KdFactors::Cell::longShortRatio);
    out_.AddRule('=', width_);
    out_.Write("\n");
  }

 private:
  void PrintBlock(const char* title, const KdFactors& factors, float KdFactors::Cell::*valueOf) const {
    const auto row = [&](bool shown, const char* label, KdFactors::Column column, int count) {
      if (!shown) return;
      out_.Print("%-9s| ", label);
      for (int i = 0; i < count; ++i) {
        const float value = GetCell(&factors, i, column).*valueOf;
        out_.AddCell(value < 0 ? "  -" : Format(value > 10000 ? "%.1e" : "%5.3f", value), -9);
      }
      out_.EndRow();
    };
    if (spans_ > 1) out_.Print("         | %*s\n", 9 * spans_ / 2 + 1, "Spans");
    out_.Print("%-9s| ", title);
    for (int span = 1; span <= spans_ && spans_ > 1; ++span) out_.Print("  %1d      ", span);
    out_.Print("\n---------|%s\n", std::string(width_ - 10, '-'));
    const bool bending = input_.analysis.bendingLoadPresent;
    const auto& signs = input_.designData.bending.sign;
    row(bending, "Shear", KdFactors::Shear, spans_);
    row(bending && signs[0].ratio > NotChecked, "Mom+", KdFactors::PositiveMoment, spans_);
    row(bending && signs[1].ratio > NotChecked, "Mom-", KdFactors::NegativeMoment, spans_);
    row(input_.analysis.axialLoadPresent, "Axial", KdFactors::Axial, spans_);
    row(bending && !input_.IsUpright(), "Bearing", KdFactors::Bearing, spans_ + 1);
  }

  const ReportInput& input_;
  ReportSection& out_;
  const int spans_, width_;
};

}  // namespace

void WriteLoadDurationListing(const ReportInput& input, ReportSection& out) {
  if (input.member.IsSteel()) return;
  PrintHeading(input, out);
  // Combinations that only differ in the position of the moving load share one line if their factors are the same.
  // `written`: the lines so far. `named`: the names in these lines. If a name occurs again with other factors, the new
  // line says that it is for other positions of the load.
  std::set<std::string> named, written;
  for (int entry = 1; entry < input.analysis.combinationCount; ++entry) {
    std::string name =
        Format("%-3d  %s", input.GetCombinationNumber(entry), WithoutPosition(input.GetCombinationName(entry)));
    const std::string factors = DescribeFactors(input, entry);
    if (!written.insert(name + factors).second) continue;
    if (!named.insert(name).second) name += " (other positions)";
    name = Format("%-*s", NameWidth + 5, name);
    const int room = (input.IsUpright() ? 82 : 80) - static_cast<int>(CharacterCount(name));
    out.Print("%s %*s\n", name, std::max(room - 1, 0), factors);
  }
  out.AddRule('=', ListingWidth);
  out.Write("\n");
  bool anyReduced = false;
  for (int entry = 0; entry < std::ssize(input.designData.kdFactors); ++entry) {
    const KdFactors& factors = input.designData.kdFactors[entry];
    if (!factors.fromRatio && !HasDifferentFactors(GetUsedFactors(input, &factors))) continue;
    DurationDetail(input, out).Print(entry, factors);
    for (const auto& row : factors.rows) anyReduced |= std::ranges::any_of(row, IsReduced);
  }
  if (anyReduced) out.AddParagraph(LoadText(OppositeLoadsText));
}
