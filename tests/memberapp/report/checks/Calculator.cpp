// Whoever signs a report checks it with a calculator. This does the same with the report of each member that was
// calculated by hand, and knows of the member only what a drawing would show: its section and its supports.
#include <cmath>

#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/checks/CheckSections.h"
#include "tests/member/design/WholeMember.h"
#include "tests/memberapp/report/checks/PrintedReport.h"

namespace {

// A product, with what the rounding of its printed numbers may have done to it.
struct Product {
  double value = 1, uncertainty = 0;

  Product operator*(const PrintedNumber& number) const {
    return {value * number.value, uncertainty + (number.value == 1 ? 0 : number.Uncertainty())};
  }
  Product operator*(double exact) const { return {value * exact, uncertainty}; }
};

void ExpectPrinted(const Product& calculated, const PrintedNumber& printed, const std::string& where) {
  EXPECT_NEAR(calculated.value, printed.value, printed.rounding + calculated.value * calculated.uncertainty + 1e-6)
      << where;
}

void CheckRatios(const PrintedReport& report) {
  ASSERT_FALSE(report.checks.empty());
  for (const PrintedCheck& check : report.checks)
    if (check.ratio)
      ExpectPrinted(
          {check.demand.value / check.capacity.value, check.demand.Uncertainty() + check.capacity.Uncertainty()},
          *check.ratio, check.line);
}

// Of stability and volume the lesser counts, where a note says so. Cv belongs to the rule of the total load.
Product Multiply(const PrintedReport& report, PrintedFactors row) {
  const char *stability = IsCanada() ? "KL" : "CL", *volume = IsCanada() ? "KZ" : "CV";
  if (report.text.find("Only the lesser") != std::string::npos && row.factors.contains(stability))
    row.factors.erase(row.factors[stability].value < row.factors[volume].value ? volume : stability);
  row.factors.erase("Cv");
  Product product = Product() * row.reference;
  for (const auto& [heading, factor] : row.factors) product = product * factor;
  return product;
}

struct Rectangle {
  double b, d;
  double Area() const { return b * d; }
  double Modulus() const { return b * d * d / 6; }
};

// The row of the check table that a row of factors belongs to, and what turns its strength into that design value.
struct Use {
  std::string check;
  Product scale = {};
};

std::optional<Use> FindUseInUS(const PrintedReport& report, const PrintedFactors& row, Rectangle section) {
  Product fire;
  if (row.fire) {
    fire = fire * *report.After(row.symbol.starts_with("Fv") || row.symbol == "Vs'" ? "Fv x " : "Fb x ");
    if (row.symbol == "Fv'") section = {report.After("Residual section = ")->value, report.After("\" x ")->value};
  }
  if (row.symbol == "Fv'") {
    const auto notch = report.After("(TQR 3.4-3) = ");
    return Use{"Shear", (notch ? fire * *notch : fire) * (section.Area() * 2 / 3)};
  }
  const std::map<std::string, std::string> checks = {{"Vs'", "Shear"},      {"Fb'+", "Bending(+)"},
                                                     {"M+'", "Bending(+)"}, {"Fb'-", "Bending(-)"},
                                                     {"Fc'", "Axial"},      {"Fc*", "Axial Bearing"}};
  return checks.contains(row.symbol) ? std::optional(Use{checks.at(row.symbol), fire}) : std::nullopt;
}

std::optional<Use> FindUseInCanada(const PrintedReport& report, const PrintedFactors& row, const Rectangle& section) {
  const auto panel = report.After("Seff,f,0 = ");
  const Product moment = panel ? Product{0.9} * *panel : Product{0.9 * section.Modulus() / 1e6};
  const Product shear{0.9 * section.Area() * 2 / 3 / 1000}, axial{0.8 * section.Area() / 1000};
  const std::map<std::string, Use> uses = {{"Fv", {report.FindCheck("Shear") ? "Shear" : "Shear 7.5.7.3b", shear}},
                                           {"Fs", {"Shear", shear}},
                                           {"Ff", {"Shear 6.5.4.4", shear * 1.5}},
                                           {"Fb+", {"Moment(+)", moment}},
                                           {"Fb-", {"Moment(-)", moment}},
                                           {"Comb'd Fb", {"Combined", moment}},
                                           {"Fcb", {"Axial b", axial}},
                                           {"Fcd", {"Axial d", axial}}};
  return uses.contains(row.symbol) ? std::optional(uses.at(row.symbol)) : std::nullopt;
}

void CheckDesignValues(const PrintedReport& report, const Rectangle& section) {
  int compared = 0;
  for (const PrintedFactors& row : report.factors) {
    const auto use = IsCanada() ? FindUseInCanada(report, row, section) : FindUseInUS(report, row, section);
    if (!use) continue;
    const PrintedCheck* check = report.FindCheck(use->check, row.fire);
    ASSERT_TRUE(check) << row.line;
    const Product strength = Multiply(report, row);
    ExpectPrinted({strength.value * use->scale.value, strength.uncertainty + use->scale.uncertainty}, check->capacity,
                  row.line);
    ++compared;
  }
  EXPECT_GT(compared, 0);
}

// A beam on two supports, with an overhang or a third support at its end, under one printed combination.
class PrintedBeam {
 public:
  PrintedBeam(const PrintedReport& report, const WMember& member, const std::string& check)
      : report_(report),
        combination_(report.GetCombination(check)),
        cosine_(member.GetSlopeCosine()),
        offset_(member.GetLeftOverhang() / (IsUSA() ? 12 : 1000)),
        spacing_(member.GetSpacing() / (IsUSA() ? 12 : 1000)) {
    if (report.spans.empty()) return;  // nothing bends it
    const double first = report.spans.front(), length = first + (report.spans.size() > 1 ? report.spans[1] : 0);
    for (int i = 0; i < Pieces; ++i) {
      const double x = (i + 0.5) * length / Pieces;
      forces_.push_back({x, LineLoad(x > first) * length / Pieces});
    }
    for (const PrintedLoad& load : report.loads)
      if (load.kind == PrintedLoad::Point) forces_.push_back({load.location - offset_, Factored(load)});
    const double right = member.HasEndCantilever() ? first : length;
    if (right > first) {  // the inner support takes back the deflection at its place
      double deflection = 0;
      for (const auto& [x, force] : forces_) deflection += force * Flexibility(x, first, length);
      forces_.push_back({first, -deflection / Flexibility(first, first, length)});
    }
    double left = 0, total = 0;
    for (const auto& [x, force] : forces_) left += force * (right - x) / right, total += force;
    forces_.insert(forces_.end(), {{0, -left}, {right, left - total}});
  }

  double GetLargestMoment(int sign) const {
    double largest = 0;
    for (const auto& [place, unused] : forces_) {
      double moment = 0;
      for (const auto& [x, force] : forces_) moment -= force * std::max(place - x, 0.0);
      largest = std::max(largest, sign * moment);
    }
    return largest;
  }

  double GetAxialForce() const {
    double force = 0;
    for (const PrintedLoad& load : report_.loads)
      if (load.kind == PrintedLoad::Axial) force += Factored(load) * (load.perLength ? spacing_ : 1);
    return force;
  }

 private:
  static constexpr int Pieces = 200;

  static double Flexibility(double one, double other, double length) {
    const double a = std::min(one, other), b = length - std::max(one, other);
    return a * b * (length * length - a * a - b * b);
  }
  double Factored(const PrintedLoad& load) const {
    const auto factor = combination_.factors.find(load.type);
    return factor == combination_.factors.end() ? 0 : factor->second * load.magnitude;
  }
  // Dead loads lie along the slope.
  double LineLoad(int span) const {
    double sum = 0;
    for (const PrintedLoad& load : report_.loads) {
      const bool leftOut = load.patterned && !combination_.pattern.empty() && combination_.pattern[span] == '_';
      if (load.kind == PrintedLoad::Line && !leftOut) sum += Factored(load) / (load.type == 'D' ? cosine_ : 1);
    }
    return sum;
  }

  const PrintedReport& report_;
  const PrintedCombination combination_;
  const double cosine_, offset_, spacing_;
  std::vector<std::pair<double, double>> forces_;  // place and downward force
};

void CheckForces(const PrintedReport& report, const WMember& member) {
  constexpr double RoundedLoads = 0.006;
  int compared = 0;
  const auto expect = [&](const std::string& check, const std::string& symbol, auto calculate) {
    if (report.text.find(Format(" %-10s: LC", check)) == std::string::npos) return;
    std::optional<PrintedNumber> printed = report.After(symbol);
    for (const std::string& label : {check, check + " d"})
      if (!printed && report.FindCheck(label)) printed = report.FindCheck(label)->demand;
    ASSERT_TRUE(printed) << check;
    ExpectPrinted({calculate(PrintedBeam(report, member, check)), RoundedLoads}, *printed, check);
    ++compared;
  };
  const std::string moment = IsCanada() ? "Moment" : "Bending";
  expect(moment + "(+)", " M(+) = ", [](const PrintedBeam& beam) { return beam.GetLargestMoment(1); });
  expect(moment + "(-)", " M(-) = ", [](const PrintedBeam& beam) { return beam.GetLargestMoment(-1); });
  expect("Axial", " P = ", [](const PrintedBeam& beam) { return beam.GetAxialForce(); });
  EXPECT_GT(compared, 0);
}

void CheckVerdict(const PrintedReport& report, const ReportInput& input) {
  const bool passed = input.member.results.passed;
  EXPECT_EQ(report.text.find("PASSES") != std::string::npos, passed);
  EXPECT_EQ(report.text.find("violates") == std::string::npos, passed);
  EXPECT_EQ(GetFailedCriteria(input).empty(), passed);
  const auto isWithin = [](const PrintedCheck& check) { return !check.ratio || check.ratio->value <= 1; };
  EXPECT_EQ(std::ranges::all_of(report.checks, isWithin) && input.designData.bearing.passed, passed);
}

void CheckWithCalculator(const WMember& member, const DesignSettings& design) {
  WSSettings settings;
  settings.gravity = design.gravity;
  settings.analysis = design.analysis;
  const ReportInput input(member, settings, RunKind::Check);
  const PrintedReport report(RenderText(BuildMemberReport(input)));
  SCOPED_TRACE(report.text.substr(0, report.text.find("DESIGN NOTES")));
  CheckRatios(report);
  if (!member.IsSteel()) CheckDesignValues(report, {input.section.b * input.designData.plies, input.section.d});
  CheckForces(report, member);
  CheckVerdict(report, input);
}

const bool inspecting = (WholeMember::inspect = CheckWithCalculator);

}  // namespace
