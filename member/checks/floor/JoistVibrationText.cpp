// Writes the calculation of a vibration-controlled span, line by line.
#include "common/edition/ProgramVersion.h"
#include "common/units/Numerics.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/model/joist/PanelStiffness.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

constexpr std::string_view panelNames[] = {"CSP", "DFP", "OSB"};
std::string PanelName(int kind) {
  return kind >= 0 && kind < 3 ? std::string(panelNames[kind]) : "";
}

// Returns the length as the display shows it, rounded down so that the text never exceeds the allowed span.
std::string FormatRoundedDown(float length) {
  const float step = ToInternalLength(1 / 32.0f, Imperial, Scale::Inch);
  for (float shown = length;; shown -= step) {
    std::string text = FormatLength(shown, {.truncation = TRUNCATION_STYLE::KeepOneDecimal});
    if (!(ParseLength(text).value > length)) return text;
  }
}

class VibrationText {
 public:
  VibrationText(const DesignRun& run, const Candidate& candidate)
      : candidate_(candidate),
        floor_(run.member.joist->floorData),
        joist_(FindCompositeJoist(run, candidate)),
        panel_(GetPanelStiffness(floor_.sheathing)),
        isIJoist_(candidate.Is(MaterialType::IJoist)),
        concrete_(floor_.floorTopping == FloorTopping::Concrete) {}

  std::string Write() {
    AddInput();
    AddMaterials();
    AddSpan();
    AddStiffness();
    AddMass();
    AddTransverseStiffness();
    return std::move(text_);
  }

 private:
  void AddInput();
  void AddMaterials();
  void AddSpan();
  void AddStiffness();
  void AddMass();
  void AddTransverseStiffness();

  void Add(std::string_view text) { text_ += text; }
  // Adds a line with a name, a value and its unit.
  void Add(const char* before, float value, int decimals, const char* behind) {
    text_ += "   " + (before + Format("%.*f", decimals, value)) + behind + "\n";
  }

  const Candidate& candidate_;
  const WJoistData& floor_;
  const CompositeJoist joist_;
  const PanelStiffness panel_;
  const bool isIJoist_, concrete_;
  std::string text_;
};

void VibrationText::AddInput() {
  const std::string toppingName = concrete_                                    ? "Concrete"
                                  : floor_.floorTopping == FloorTopping::Panel ? PanelName(floor_.overlayKind)
                                                                               : "None";
  const char* connection = floor_.sheathing.attachment == PanelAttachment::Nailed           ? "Mechanical"
                           : floor_.sheathing.attachment == PanelAttachment::NailedAndGlued ? "Glued"
                                                                                            : "";
  Add(std::string(85, '-') + "\n");
  Add("                       VIBRATION-CONTROLLED SPAN (A.5.4.5.1)                       \n\n");

  Add("Input Data:\n\n");
  Add(Format("   Subfloor - %s\n   Topping - %s\n   Connection - %s\n\n", PanelName(floor_.sheathing.kind), toppingName,
             connection));
  Add("Longest span         L = ", joist_.longest, 3, " m");
  Add("Joist thickness      b = ", candidate_.section.b / 1000, 3, " m");
  Add("Joist depth          d = ", candidate_.section.d / 1000, 3, " m");
  Add("Joist spacing       b1 = ", floor_.spacing / 1000, 3, " m");
  Add("Subfloor thickness  ts = ", WSSheathing::GetStandardThickness(floor_.sheathing.thicknessIndex) / 1000, 4, " m");
  Add("Topping thickness   tc = ", joist_.toppingThickness, 3, " m");
  Add("Panel width         Lp = ", floor_.panelWidth / 1000, 3, " m\n");
}

void VibrationText::AddMaterials() {
  Add("Material Properties:\n\n");
  if (isIJoist_)
    Add("   Ejoist     = n/a\n");
  else
    Add("Ejoist     = ", candidate_.grade.E, 0, " N/mm^2");
  Add(concrete_ ? "   Ec         = 22e09 N/m^2\n" : "   Ec         = n/a\n");
  Add("EIs,perp   = ", panel_.EIPerpendicular, 0, " N-m^2/m");
  Add("EAs,perp   = ", panel_.EAPerpendicular, 0, " N/m");
  Add("EIs,par    = ", panel_.EIParallel, 0, " N/m^2/m");
  Add("EAs,par    = ", panel_.EAParallel, 0, " N/m");
  if (isIJoist_) {
    Add("EItrue     = ", candidate_.section.EI / 1e6f, 0, " N-m^2");
    Add("EAjoist    = ", joist_.EAjoist, 0, " N");
    Add("K          = ", candidate_.section.K, 3, "e06 N");
    Add("Joist density      pj  = ", joist_.mj, 3, " kg/m");
  } else {
    Add("Joist density      pj  = ", joist_.mj / (candidate_.section.b * candidate_.section.d) * 1e6f, 0, " kg/m^3");
  }
  Add("Subfloor density   ps  = ", panel_.density, 0, " kg/m^3");
  if (joist_.toppingDensity > 0)
    Add("Topping density    pc  = ", joist_.toppingDensity, 0, " kg/m^3");
  else
    Add("   Topping density    pc  = n/a\n");
  Add("Load slip modulus  s1  = ", joist_.s1, 0, " N/m/m\n");
}

void VibrationText::AddSpan() {
  Add("Allowable vibration-controlled span lv (A.5.4.5.1)\n\n");
  Add("   lv = (0.122 * EIeff^0.284)/(KTss^0.14 * mL^0.15)\n\n");
  Add("lv    = ", joist_.span - joist_.increase, 3, " m (without increases)");
  Add("EIeff = ", joist_.EIeff, 0, " N-m^2");
  Add("Ktss  = ", joist_.Ktss, 4, "");
  Add("mL    = ", joist_.linearMass, 3, " kg/m\n");
  Add("5% lateral bracing increase = ", floor_.lateralBracing ? joist_.increase : 0, 3, " m");
  Add("5% gypsum ceiling increase  = ", floor_.lateralBracing ? 0 : joist_.increase, 3, " m\n");
  Add("lv    = ", static_cast<float>(RoundToPower(joist_.span, -3, Rounding::Down)), 3, " m (with increase)");
  if (!IsMetric()) Add("         = " + FormatRoundedDown(joist_.span * 1000) + "\n");
  Add("\n");
}

void VibrationText::AddStiffness() {
  Add("Effective composite stiffness EIeff (A.5.4.5.1.1)\n\n"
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
  const float before = joist_.multiSpanIncrease ? joist_.EIeff / 1.2f : joist_.EIeff;
  Add("EIeff   = ", before, 0, joist_.spanCount > 1 ? " N-m^2 (without increase)" : " N-m^2");
  if (joist_.multiSpanIncrease) Add("EIeff   = ", joist_.EIeff, 0, " N-m^2 (including 20% multiple span increase)");
  Add("EIu     = ", joist_.EIu, 0, " N-m^2");
  Add("EIjoist = ", joist_.EIjoist, 2, " N-m^2");
  Add("EIc     = ", joist_.EIc, 0, " N-m");
  Add("h1      = ", joist_.h1, 4, " m");
  Add("EAc     = ", joist_.EAc, 0, " N/m");
  Add("EA1bar  = ", joist_.EA1bar, 0, " N");
  Add("EA1     = ", joist_.EA1, 0, " N/m");
  Add("L1      = ", joist_.L1, 3, " m");
  Add("Abar    = ", joist_.Abar, 0, " N");
  Add("EAjoist = ", joist_.EAjoist, 0, " N");
  Add("ybar    = ", joist_.ybar, 4, " m\n");
}

void VibrationText::AddMass() {
  Add("Linear mass in span direction mL (A.5.4.5.1.2)\n\n"
      "   mL = mj + ps*ts*b1 + pc*tc*b1\n"
      "   mj = pj * b * d; (mj = pj for I-joists)\n\n");
  Add("mL = ", joist_.linearMass, 3, " kg/m");
  Add("mj = ", joist_.mj, 3, " kg/m\n");
}

void VibrationText::AddTransverseStiffness() {
  Add("Transverse system stiffness factor Ktss (A.5.4.5.1.3)\n\n"
      "   Ktss = 0.0294 + 0.536 * K1^0.25 + 0.516 * K1^0.5 - 0.31 * K1^0.75\n"
      "   K1 = Kj / (Kj + KL)\n"
      "   Kj = EIeff / L^3\n"
      "   KL = (0.585 * L * (EIs,par + K,topping)) / b1^3\n"
      "   K,topping = EIc + EAc * EAs,par / (EAc + EAs,par) * h3^2\n"
      "   h3 = (ts + tc)/2\n\n");
  Add("Ktss = ", joist_.Ktss, 6, "");
  Add("K1   = ", joist_.K1, 6, "");
  Add("Kj   = ", joist_.Kj, 0, " N/m");
  Add("KL   = ", joist_.KL, 0, " N/m");
  Add("h3   = ", joist_.h3, 4, " m\n");
}

}  // namespace

std::string DescribeVibrationCalculation(const DesignRun& run, const Candidate& candidate) {
  return UsesVibrationTable(run, candidate) ? "" : VibrationText(run, candidate).Write();
}

std::string WriteDetailedCalculationHeader(const std::string& documentPath, std::time_t when, int o86Year) {
  std::tm local{};
  localtime_r(&when, &local);
  char time[40];
  std::strftime(time, sizeof time, "%b. %-d, %Y  %H:%M:%S", &local);
  const std::string program = GetProgramName(GetProgramId());
  return Format("                   %s Detailed Design Calculations\n%-30s%s%30s\n\nDesign Code: CSA O86-%02d\n\n",
                program, documentPath.empty() ? "Untitled" : GetFileName(documentPath), std::string(time),
                program + " " + GetProgramVersion().versionText, o86Year % 100);
}
