#include "memberapp/report/checks/CriticalCombinations.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "memberapp/report/sections/LoadCombinationList.h"

namespace {

using enum CsvLabel;

// The names of the checks in each standard.
struct CombinationLabels {
  struct Line {
    const char* label;
    CsvLabel csv;
  };
  Line shear, moment[2], combined;
  CsvLabel deflection[DeflectionKindCount];
};
constexpr CombinationLabels USLabels{
    {"Shear", ShearCombination},
    {{"Bending(+)", PositiveBendingCombination}, {"Bending(-)", NegativeBendingCombination}},
    {"Combined", CombinedAxialCombination},
    {DeflectionLiveCombination, DeflectionTotalCombination}};
constexpr CombinationLabels CanadianLabels{
    {"Shear", CsaShearCombination},
    {{"Moment(+)", CsaPositiveBendingCombination}, {"Moment(-)", CsaNegativeBendingCombination}},
    {"Combined", CsaCombinedAxialAndBendingCombination},
    {CsaDeflectionLiveCombination, CsaDeflectionTotalCombination, CsaDeflectionPermCombination,
     CsaDeflectionExtraCombination}};

class CombinationLines {
 public:
  CombinationLines(const CheckedSection& checked, ReportSection& out)
      : checked_(checked),
        input_(checked.input),
        data_(checked.data),
        labels_(IsCanada() ? CanadianLabels : USLabels),
        out_(out) {}

  void Print() {
    if (checked_.HasShear()) PrintShear();
    for (const int sign : {0, 1})
      if (checked_.HasMoment(sign) && !checked_.IsTooSlenderToBend(sign))
        PrintLine(labels_.moment[sign], data_.bending.sign[sign].entry);
    if (checked_.HasDeflection()) PrintDeflections();
    if (!checked_.IsTooSlenderColumn()) PrintAxial();
    if (checked_.fire) return;
    if (const auto* base = checked_.GetBaseBearing()) WriteLine("Support", Describe(base->wood->entry));
    if (input_.settings.preferences.DetailedBearing && !input_.IsUpright()) PrintSupports();
    if (checked_.HasFireRating() && input_.NeedsFireCheck() && !input_.member.IsGlulamSlab()) PrintFireRating();
    if (checked_.IsTooWeakToRate())
      out_.Print("Unable to calculate fire rating due to %s failure\n", data_.bending.passed ? "axial" : "bending");
  }

 private:
  // Writes one line. `label` is empty if the line continues the one above.
  void WriteLine(std::string_view label, std::string_view text) {
    out_.Print(" %-10s%s %s\n", label, label.empty() ? " " : ":", text);
  }

  std::string NameOf(int entry) const {
    const std::string& name = input_.GetCombinationName(entry);
    return checked_.fire ? Trim(ReplaceAll(name, "(fire)", "")) + "  (fire)" : name;
  }
  std::string Describe(int entry) const {
    return Format("LC #%-2d = %s", input_.GetCombinationNumber(entry), NameOf(entry));
  }

  void PrintLine(const CombinationLabels::Line& line, int entry, std::optional<float> force = {}) {
    WriteLine(line.label, Describe(entry));
    if (force && IsUSA())
      out_.Record(line.csv,
                  {input_.GetCombinationNumber(entry), NameOf(entry), FormatForceToWidth(std::fabs(*force), 7)});
    else
      out_.Record(line.csv, {input_.GetCombinationNumber(entry), NameOf(entry)});
  }

  void PrintShear() {
    if (IsUSA() && input_.member.HasNotches() && !checked_.IsCheckedByForces()) {
      if (checked_.HasInvalidNotch())
        WriteLine("Shear", "no results due to invalid notch size");
      else if (data_.shear.notchFactor == 1)
        WriteLine("Shear", "notched end did not control");
    }
    PrintLine(labels_.shear, data_.shear.entry, data_.shear.force);
  }

  // Returns the combination that governs one kind of deflection: its index, and an empty text. If the check
  // table has separate rows for spans and cantilevers, and different combinations govern them, returns both with
  // the texts ", interior" and ", cantilever".
  std::vector<std::pair<int, const char*>> GetEntriesOfRows(DeflectionKind kind) const {
    const DeflectionResults& deflection = data_.deflection;
    const int interior = deflection.interior.kind[kind].entry, cantilever = deflection.cantilever.kind[kind].entry;
    if (interior < 0 || cantilever < 0 || interior == cantilever) return {{deflection.worst[kind].entry, ""}};
    if (checked_.HasSeparateCantileverRows()) return {{interior, ", interior"}, {cantilever, ", cantilever"}};
    return {{checked_.IsCantileverWorst() ? cantilever : interior, ""}};
  }

  void PrintDeflections() {
    constexpr std::pair<DeflectionKind, const char*> kinds[] = {{PermanentDeflection, "permanent"},
                                                                {LiveDeflection, "live"},
                                                                {TotalDeflection, "total"},
                                                                {BareJoistDeflection, "bare joist"}};
    const char* label = "Deflection";
    for (const auto& [kind, name] : kinds) {
      const DeflectionResults::Value& worst = data_.deflection.worst[kind];
      if (worst.ratio <= NotChecked || (IsUSA() && kind > TotalDeflection)) continue;
      for (const auto& [entry, place] : GetEntriesOfRows(kind))
        WriteLine(std::exchange(label, ""), Format("LC #%-2d = %s  (%s%s)", input_.GetCombinationNumber(entry),
                                                   input_.GetServiceCombinationName(entry), name, place));
      out_.Record(labels_.deflection[kind],
                  {input_.GetCombinationNumber(worst.entry), input_.GetServiceCombinationName(worst.entry)});
    }
    if (IsUSA() && input_.gravity.CaliforniaDsaCheck)
      out_.Write(" Long-term Deflection = 1.5(Dead Load Deflection + 0.33*Live Load Deflection).\n");
  }

  void PrintAxial() {
    if (checked_.HasAxialForce()) PrintLine({"Axial", AxialCombination}, data_.axial.entry, data_.axial.force);
    if (checked_.HasCombined()) PrintLine(labels_.combined, data_.combined.entry);
    if (IsUSA() && checked_.fire && checked_.HasAxialForce() && data_.axial.force > 0)
      out_.Write(" Note: A_net = A_gross for tension members.\n");
  }

  void PrintSupports() {
    const int first = input_.member.HasStartCantilever(), count = input_.member.GetSupportCount();
    const auto print = [&](const char* label, auto entryAt) {
      for (int i = 0; i < count && i + first < std::ssize(input_.analysis.supports); ++i)
        if (const int entry = entryAt(i + first); entry >= 0)
          WriteLine(std::exchange(label, ""),
                    Format("Support %d – LC #%d = %s", i + 1, input_.GetCombinationNumber(entry), NameOf(entry)));
    };
    print("Bearing", [&](int node) {
      const bool checked = node < std::ssize(data_.bearing.supports) && data_.bearing.supports[node].entry >= 0;
      return checked ? data_.bearing.supports[node].entry : input_.analysis.supports[node].maximumEntry;
    });
    print("Uplift", [&](int node) {
      const SupportReactions& support = input_.analysis.supports[node];
      return support.uplift < -NotChecked ? support.upliftEntry : -1;
    });
  }

  void PrintFireRating() {
    const FireResults& fire = data_.fire;
    const char* loads = fire.governingKind != FireLoadKind::Axial ? "Moment"
                        : checked_.HasCombined()                  ? "Load"
                                                                  : "Axial";
    WriteLine("Fire", Format("%s, %s ratio = %.3f, %s = %.3f", Describe(fire.entry), loads, fire.loadRatio,
                             IsCanada() ? "f" : "Z", fire.loadFactor));
    out_.Record(FireLC, {input_.GetCombinationNumber(fire.entry), NameOf(fire.entry), fire.loadRatio, fire.loadFactor});
  }

  const CheckedSection& checked_;
  const ReportInput& input_;
  const MemberDesignData& data_;
  const CombinationLabels& labels_;
  ReportSection& out_;
};

void PrintSource(const ReportInput& input, ReportSection& out) {
  if (IsUSA()) out.Write(" All LC's are listed in the Analysis output\n");
  if (!GetEdition().namesCombinationSource) return;
  if (IsCanada()) {
    out.Print(" Load combinations from NBC %d; code references and LC’s listed\n             in the Analysis report\n",
              input.gravity.NBCversion);
    return;
  }
  const bool cladding = input.settings.analysis.DesignCode == BuildingCode::ASCE &&
                        std::ranges::any_of(input.member.data.loads, [](const WLoad* load) {
                          return load->GetLoadType() == WLoadType::WindCladding;
                        });
  out.Print(" Load combinations: %s%s\n", GetLoadCombinationName(input), cladding ? " and 1604.3f" : "");
}

}  // namespace

void PrintCriticalCombinations(const ReportInput& input, ReportSection& out) {
  out.AddHeading("CRITICAL LOAD COMBINATIONS:", ReportFont::Body);
  out.RecordHeading(AdditionalDataInformation);
  for (const CheckedSection& checked : GetCheckedSections(input)) CombinationLines(checked, out).Print();
  if (IsCanada())
    for (const std::string& line : DescribeCustomDurations(input.settings.analysis)) out.Print("%s\n", line);
  PrintLoadLegend(input, out);
  PrintSource(input, out);
}
