// An engineer who signs a report checks it with a calculator. This file does the same with the report of each member
// that was calculated by hand. It only knows the member's section and supports, as a drawing shows them.
#include <cmath>

#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/checks/CheckSections.h"
#include "tests/member/design/WholeMember.h"
#include "tests/memberapp/report/checks/PrintedReport.h"

namespace {

struct Rectangle {
  double b, d;
  double Area() const { return b * d; }
  double Modulus() const { return b * d * d / 6; }
};

// Says which check of the report uses a row of printed factors. The design value of this check
// is `scale` times the strength in that row.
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
  PrintedBeam(const PrintedReport& report, const WMember& member, PrintedCombination combination)
      : report_(report),
        combination_(std::move(combination)),
        cosine_(member.GetSlopeCosine()),
        offset_(member.GetLeftOverhang() / (IsUSA() ? 12 : 1000)),
        spacing_(member.GetSpacing() / (IsUSA() ? 12 : 1000)) {
    if (report.spans.empty()) return;  // no load bends the member
    const double first = report.spans.front(), length = first + (report.spans.size() > 1 ? report.spans[1] : 0);
    for (int i = 0; i < Pieces; ++i) {
      const double x = (i + 0.5) * length / Pieces;
      forces_.push_back({x, LineLoad(x > first) * length / Pieces});
    }
    for (const PrintedLoad& load : report.loads)
      if (load.kind == PrintedLoad::Point) forces_.push_back({load.location - offset_, Factored(load)});
    const double right = member.HasEndCantilever() ? first : length;
    supports_ = right > first ? std::vector{0.0, first, right} : std::vector{0.0, right};
    length_ = length;
    if (right > first) {  // adds the force with which the inner support prevents a deflection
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

  // Returns the largest shear perpendicular to the member. `getDistance`: how far from the
  // middle of a support the shear is checked.
  template <class GetDistance>
  double GetLargestShear(const GetDistance& getDistance) const {
    double largest = 0;
    for (size_t i = 0; i < supports_.size(); ++i)
      for (const double side : {-1, 1}) {
        const double place = supports_[i] + side * std::max(getDistance(i), 1e-6);
        if (place > 0 && place < length_) largest = std::max(largest, std::fabs(ShearAt(place)));
      }
    return largest * cosine_;
  }

  // Returns the largest deflection perpendicular to the member, multiplied by EI: that of the
  // cantilever, or that between the supports.
  double GetLargestDeflection(bool cantilever) const {
    const auto bent = [&](double place) {
      double sum = 0;
      for (const auto& [x, force] : forces_) sum += force * std::pow(std::max(place - x, 0.0), 3) / 6;
      return sum;
    };
    const double right = supports_.back(), from = cantilever ? right : 0, to = cantilever ? length_ : right;
    double largest = 0;
    for (int i = 0; i <= Places; ++i) {
      const double place = from + (to - from) * i / Places;
      largest = std::max(largest, std::fabs(bent(place) - bent(right) * place / right));
    }
    return largest / (cosine_ * cosine_);
  }

  double GetAxialForce() const {
    double force = 0;
    for (const PrintedLoad& load : report_.loads)
      if (load.kind == PrintedLoad::Axial) force += Factored(load) * (load.perLength ? spacing_ : 1);
    return force;
  }

 private:
  static constexpr int Pieces = 200, Places = 100;

  // Returns the shear at a place. Line loads consist of short parts. If the place lies within such a
  // part, only the load before the place counts.
  double ShearAt(double place) const {
    double shear = 0;
    for (int i = 0; i < std::ssize(forces_); ++i) {
      const auto& [x, force] = forces_[i];
      shear -= force * (i < Pieces ? std::clamp((place - x) * Pieces / length_ + 0.5, 0.0, 1.0) : place > x);
    }
    return shear;
  }

  static double Flexibility(double one, double other, double length) {
    const double a = std::min(one, other), b = length - std::max(one, other);
    return a * b * (length * length - a * a - b * b);
  }
  double Factored(const PrintedLoad& load) const {
    const auto factor = combination_.factors.find(load.type);
    return factor == combination_.factors.end() ? 0 : factor->second * load.magnitude;
  }
  // Returns the factored line loads of a span per length in plan. Dead loads are entered per length of the slope.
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
  std::vector<double> supports_;
  double length_ = 0;
};

constexpr double RoundedLoads = 0.006;

void CheckForces(const PrintedReport& report, const WMember& member) {
  int compared = 0;
  const auto expect = [&](const std::string& check, const std::string& symbol, auto calculate) {
    if (report.text.find(Format(" %-10s: LC", check)) == std::string::npos) return;
    std::optional<PrintedNumber> printed = report.After(symbol);
    for (const std::string& label : {check, check + " d"})
      if (!printed && report.FindCheck(label)) printed = report.FindCheck(label)->demand;
    ASSERT_TRUE(printed) << check;
    ExpectPrinted({calculate(PrintedBeam(report, member, report.GetCombination(check))), RoundedLoads}, *printed,
                  check);
    ++compared;
  };
  const std::string moment = IsCanada() ? "Moment" : "Bending";
  expect(moment + "(+)", " M(+) = ", [](const PrintedBeam& beam) { return beam.GetLargestMoment(1); });
  expect(moment + "(-)", " M(-) = ", [](const PrintedBeam& beam) { return beam.GetLargestMoment(-1); });
  expect("Axial", " P = ", [](const PrintedBeam& beam) { return beam.GetAxialForce(); });
  EXPECT_GT(compared, 0);
}

// Checks the printed shear of a beam. It is the shear at the net depth from the face of the
// support, unless the report states otherwise.
void CheckShear(const PrintedReport& report, const ReportInput& input) {
  const auto row = std::ranges::find_if(report.checks, [](const PrintedCheck& check) {
    return check.label.starts_with("Shear") && check.line.find(" Wf =") == std::string::npos;
  });
  if (row == report.checks.end()) return;
  const bool atSupport = IsCanada() ? row->line.find("@d") == std::string::npos
                                    : input.IsUpright() || report.text.find("V at notched") != std::string::npos;
  const double notch = report.After("Notch 1: dn = ").value_or(PrintedNumber()).value;
  const double depth = (input.section.d - notch) * input.member.GetSlopeCosine();
  const auto getDistance = [&](size_t support) {
    const double bearing = input.designData.bearing.supports.at(support).length;
    return atSupport ? 0 : (bearing / 2 + depth) / (IsUSA() ? 12 : 1000);
  };
  const PrintedBeam beam(report, input.member, report.GetCombination("Shear"));
  ExpectPrinted({beam.GetLargestShear(getDistance), RoundedLoads}, row->demand, row->line);
}

// Returns 1 / EI, in feet and pounds or metres and kilonewtons. For panels and composite
// lumber, it includes the deformation in shear.
Product ReadFlexibility(const PrintedReport& report, const ReportInput& input) {
  const double unit = IsUSA() ? 1e6 / 144 : 1;
  if (const auto inertia = report.After(" I = ")) return {1 / (200 * inertia->value), inertia->Uncertainty()};
  const std::string direction = IsUSA() ? "eff,0 = " : "eff,f,0 = ";
  std::optional<PrintedNumber> printed;
  for (const std::string& symbol : {" (EI)" + direction, std::string("\n EIeff = "), std::string(" EI = ")})
    if (!printed) printed = report.After(symbol);
  const double EI = printed.value().value * unit * input.designData.plies;
  const auto ofPanel = report.After("(GA)" + direction), GA = ofPanel ? ofPanel : report.After(" GA = ");
  const double uniformLoad = 9.6, form = ofPanel ? 1 : 1.2, span = report.spans.front();
  const double inShear = GA ? uniformLoad * form / (GA->value * (IsUSA() ? 1e6 : 1) * span * span) : 0;
  return {1 / EI + inShear, GA ? 0.002 : printed->Uncertainty()};
}

void CheckDeflections(const PrintedReport& report, const ReportInput& input) {
  const auto creep = report.After("Total deflection = ");
  bool cantilever = report.text.find("a cantilever span governs") != std::string::npos;
  int compared = 0;
  for (const PrintedCheck& row : report.checks) {
    if (!row.capacitySymbol.empty()) continue;
    cantilever = cantilever || row.label.starts_with("Cantil.");
    const bool live = row.label.find("Live") != std::string::npos, total = row.label.find("Total") != std::string::npos;
    PrintedCombination loads = report.GetCombinationOfDeflection(live    ? "live"
                                                                 : total ? "total"
                                                                         : "permanent",
                                                                 cantilever);
    loads.factors['D'] *= live ? 0 : total && creep ? creep->value : 1;
    const double bent = PrintedBeam(report, input.member, loads).GetLargestDeflection(cantilever);
    const Product flexibility = ReadFlexibility(report, input);
    ExpectPrinted({bent * flexibility.value * (IsUSA() ? 12 : 1000), RoundedLoads + flexibility.uncertainty},
                  row.demand, row.line);
    ++compared;
  }
  EXPECT_EQ(compared > 0, !report.spans.empty());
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
  // A leaning joist is also designed with a part of its self-weight. That case has no report.
  if (design.ownWeightPart != 1) return;
  WSSettings settings;
  settings.gravity = design.gravity;
  settings.analysis = design.analysis;
  const ReportInput input(member, settings, RunKind::Check);
  const PrintedReport report(RenderText(BuildMemberReport(input)));
  SCOPED_TRACE(report.text.substr(0, report.text.find("DESIGN NOTES")));
  CheckRatios(report);
  if (!member.IsSteel()) CheckDesignValues(report, {input.section.b * input.designData.plies, input.section.d});
  CheckForces(report, member);
  CheckShear(report, input);
  CheckDeflections(report, input);
  CheckVerdict(report, input);
}

const bool inspecting = (WholeMember::inspect = CheckWithCalculator);

}  // namespace
