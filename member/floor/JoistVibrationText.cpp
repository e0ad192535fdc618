// The calculation of a vibration-controlled span, line by line.
#include "common/units/QuantityText.h"
#include "member/floor/JoistVibration.h"
#include "member/floor/PanelStiffness.h"
#include "member/ijoist/DesignedJoist.h"
#include "platform/core/Text.h"

namespace {

constexpr std::string_view panelNames[] = {"CSP", "DFP", "OSB"};
std::string PanelName(int kind) {
  return kind >= 0 && kind < 3 ? std::string(panelNames[kind]) : "";
}

// "   name = value unit" and its like, one a line.
class Listing {
 public:
  void Add(std::string_view text) { text_ += text; }
  void Add(const char* before, float value, int decimals, const char* behind) {
    text_ += "   " + (before + Format("%.*f", decimals, value)) + behind + "\n";
  }
  std::string Take() { return std::move(text_); }

 private:
  std::string text_;
};

}  // namespace

std::string DescribeVibrationCalculation(const DesignRun& run, const Candidate& candidate) {
  const CompositeJoist joist = FindCompositeJoist(run, candidate);
  const WJoistData& floor = run.member.joist->floorData;
  const PanelStiffness panel = GetPanelStiffness(floor.sheathing);
  const DBSection& section = candidate.section;
  const bool isIJoist = candidate.Is(MaterialType::IJoist), concrete = floor.floorTopping == 1;
  const std::string toppingName = concrete                  ? "Concrete"
                                  : floor.floorTopping == 2 ? PanelName(floor.overlayKind)
                                                            : "None";
  const char* connection = floor.sheathing.attachment == 0   ? "Mechanical"
                           : floor.sheathing.attachment == 1 ? "Glued"
                                                             : "";

  Listing text;
  text.Add(std::string(85, '-') + "\n");
  text.Add("                       VIBRATION-CONTROLLED SPAN (A.5.4.5.1)                       \n\n");

  text.Add("Input Data:\n\n");
  text.Add(Format("   Subfloor - %s\n   Topping - %s\n   Connection - %s\n\n", PanelName(floor.sheathing.kind),
                  toppingName, connection));
  text.Add("Longest span         L = ", joist.longest, 3, " m");
  text.Add("Joist thickness      b = ", section.b / 1000, 3, " m");
  text.Add("Joist depth          d = ", section.d / 1000, 3, " m");
  text.Add("Joist spacing       b1 = ", floor.spacing / 1000, 3, " m");
  text.Add("Subfloor thickness  ts = ", WSSheathing::GetStandardThickness(floor.sheathing.thicknessIndex) / 1000, 4,
           " m");
  text.Add("Topping thickness   tc = ", joist.toppingThickness, 3, " m");
  text.Add("Panel width         Lp = ", floor.panelWidth / 1000, 3, " m\n");

  text.Add("Material Properties:\n\n");
  if (isIJoist)
    text.Add("   Ejoist     = n/a\n");
  else
    text.Add("Ejoist     = ", candidate.grade.E, 0, " N/mm^2");
  text.Add(concrete ? "   Ec         = 22e09 N/m^2\n" : "   Ec         = n/a\n");
  text.Add("EIs,perp   = ", panel.EIPerpendicular, 0, " N-m^2/m");
  text.Add("EAs,perp   = ", panel.EAPerpendicular, 0, " N/m");
  text.Add("EIs,par    = ", panel.EIParallel, 0, " N/m^2/m");
  text.Add("EAs,par    = ", panel.EAParallel, 0, " N/m");
  if (isIJoist) {
    text.Add("EItrue     = ", section.EI / 1e6f, 0, " N-m^2");
    text.Add("EAjoist    = ", joist.EAjoist, 0, " N");
    text.Add("K          = ", section.K, 3, "e06 N");
    text.Add("Joist density      pj  = ", joist.mj, 3, " kg/m");
  } else {
    text.Add("Joist density      pj  = ", joist.mj / (section.b * section.d) * 1e6f, 0, " kg/m^3");
  }
  text.Add("Subfloor density   ps  = ", panel.density, 0, " kg/m^3");
  if (joist.toppingDensity > 0)
    text.Add("Topping density    pc  = ", joist.toppingDensity, 0, " kg/m^3");
  else
    text.Add("   Topping density    pc  = n/a\n");
  text.Add("Load slip modulus  s1  = ", joist.s1, 0, " N/m/m\n");

  text.Add("Allowable vibration-controlled span lv (A.5.4.5.1)\n\n");
  text.Add("   lv = (0.122 * EIeff^0.284)/(KTss^0.14 * mL^0.15)\n\n");
  text.Add("lv    = ", joist.span - joist.increase, 3, " m (without increases)");
  text.Add("EIeff = ", joist.EIeff, 0, " N-m^2");
  text.Add("Ktss  = ", joist.Ktss, 4, "");
  text.Add("mL    = ", joist.linearMass, 3, " kg/m\n");
  text.Add("5% lateral bracing increase = ", floor.lateralBracing ? joist.increase : 0, 3, " m");
  text.Add("5% gypsum ceiling increase  = ", floor.lateralBracing ? 0 : joist.increase, 3, " m\n");
  text.Add("lv    = ", joist.span, 3, " m (with increase)");
  if (!IsMetric())
    text.Add("         = " + FormatLength(joist.span * 1000, {.truncation = TRUNCATION_STYLE::KeepOneDecimal}) + "\n");
  text.Add("\n");

  text.Add(
      "Effective composite stiffness EIeff (A.5.4.5.1.1)\n\n"
      "   EIeff = EIu + EA1Bar * h1^2 - Abar * ybar^2\n"
      "   EIu = EIjoist + b1(EIs,perp + EIc)\n"
      "   EIjoist (I-joists) = Lv^2 / (Lv^2 / EI + 96 / K) \n"
      "   EIjoist (other) = Ejoist * b * d^3 / 12\n"
      "   EIc = Ec * tc^3 / 12 (concrete); EIs,perp (wood panel)\n"
      "   h1 = d/2 + (EAsperp * ts/2 + EAc(ts + tc/2))/(EAsperp  + EAc)\n"
      "   EAc  = Ec * tc (concrete); 12 * EIs,perp / tc^2 (wood panels) \n"
      "   EA1bar = b1 * EA1 / (1 + 10(b1 * EA1)/(s1 * L1^2))\n"
      "   EA1 = EAs,perp + EAc\n"
      "   L1  = L (w/ concrete topping) or Lp (no concrete topping)\n"
      "   Abar = EAjoist + EA1bar\n"
      "   EAjoist = Ejoist * b * d (except I-joists)\n"
      "   ybar = h1 * EA1bar / Abar\n\n");
  const float before = joist.multiSpanIncrease ? joist.EIeff / 1.2f : joist.EIeff;
  text.Add("EIeff   = ", before, 0, joist.spanCount > 1 ? " N-m^2 (without increase)" : " N-m^2");
  if (joist.multiSpanIncrease) text.Add("EIeff   = ", joist.EIeff, 0, " N-m^2 (including 20% multiple span increase)");
  text.Add("EIu     = ", joist.EIu, 0, " N-m^2");
  text.Add("EIjoist = ", joist.EIjoist, 2, " N-m^2");
  text.Add("EIc     = ", joist.EIc, 0, " N-m");
  text.Add("h1      = ", joist.h1, 4, " m");
  text.Add("EAc     = ", joist.EAc, 0, " N/m");
  text.Add("EA1bar  = ", joist.EA1bar, 0, " N");
  text.Add("EA1     = ", joist.EA1, 0, " N/m");
  text.Add("L1      = ", joist.L1, 3, " m");
  text.Add("Abar    = ", joist.Abar, 0, " N");
  text.Add("EAjoist = ", joist.EAjoist, 0, " N");
  text.Add("ybar    = ", joist.ybar, 4, " m\n");

  text.Add(
      "Linear mass in span direction mL (A.5.4.5.1.2)\n\n"
      "   mL = mj + ps*ts*b1 + pc*tc*b1\n"
      "   mj = pj * b * d; (mj = pj for I-joists)\n\n");
  text.Add("mL = ", joist.linearMass, 3, " kg/m");
  text.Add("mj = ", joist.mj, 3, " kg/m\n");

  text.Add(
      "Transverse system stiffness factor Ktss (A.5.4.5.1.3)\n\n"
      "   Ktss = 0.0294 + 0.536 * K1^0.25 + 0.516 * K1^0.5 - 0.31 * K1^0.75\n"
      "   K1 = Kj / (Kj + KL)\n"
      "   Kj = EIeff / L^3\n"
      "   KL = (0.585 * L * (EIs,par + K,topping)) / b1^3\n"
      "   K,topping = EIc + EAc * EAs,par / (EAc + EAs,par) * h3^2\n"
      "   h3 = (ts + tc)/2\n\n");
  text.Add("Ktss = ", joist.Ktss, 6, "");
  text.Add("K1   = ", joist.K1, 6, "");
  text.Add("Kj   = ", joist.Kj, 0, " N/m");
  text.Add("KL   = ", joist.KL, 0, " N/m");
  text.Add("h3   = ", joist.h3, 4, " m\n");
  return text.Take();
}
