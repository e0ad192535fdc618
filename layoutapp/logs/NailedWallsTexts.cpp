// Explanations in the log of nailed walls: units, symbols with their clauses, and the factors that all walls share.
#include "building/framing/ServiceFactors.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "layoutapp/logs/NailedWallsLog.h"
#include "layoutapp/logs/WallLogUnits.h"
#include "platform/core/Text.h"

namespace {
struct Symbol {
  const char *symbol, *meaning, *equation;
  const char *since2019 = "", *since2014 = "";  // clause numbers in the editions of O86 from 2019 and from 2014
};
constexpr Symbol Symbols[] = {
    {"Vr", "Factored resistance of the shearwall", "sum(Vrs)", "11.6.2.2", "11.5.1.2"},
    {"Vrs", "Factored resistance of a segment", "min(Jhd Vhd, phi vpb KD KS KT Ls)", "11.6.2.2", "11.5.1.2"},
    {"Vhd", "Resistance with hold-downs at all ends", "phi vd JD ns Jus Js Ls", "11.6.2.2.(a)", "11.5.1.2.(a)"},
    {"vpb", "Panel buckling strength", "Kpb pi^2 t^2 / (3000 b) (Ba0 Ba90^3)^1/4", "11.6.2.2.(b)", "11.5.1.2.(b)"},
    {"Kpb", "Panel buckling factor", "1.7 (eta + 1) exp(-alpha / (0.05 eta + 0.75)) + 0.5 eta + 0.8", "11.6.2.2.(b)",
     "11.5.1.2.(b)"},
    {"alpha", "Panel buckling coefficient", "a / b (Ba90 / Ba0)^1/4", "11.6.2.2.(b)", "11.5.1.2.(b)"},
    {"eta", "Panel buckling coefficient", "2 Bv / (Ba0 Ba90)^1/2", "11.6.2.2.(b)", "11.5.1.2.(b)"},
    {"a, b", "Longer and shorter side of a panel", ""},
    {"Ba0, Ba90", "Axial stiffness of the panel along and across its grain", ""},
    {"Bv", "Shear-through-thickness rigidity of the panel", ""},
    {"vd", "Lateral strength of the nails at panel edges", "Nu / s", "12.9.3", "12.9.4"},
    {"Nu", "Lateral strength of a nail", "nu KD KSF KT", "12.9.3", "12.9.4"},
    {"nu", "Least unit resistance of all yield modes, marked *", "(a) to (g)", "12.9.3.2", "12.9.4.2"},
    {"Js", "Factor for the spacing of nails", "1 - ((150 - s) / 150)^4.2"},
    {"Jus", "Factor for unblocked panels", "", "11.4.3", "11.4.3"},
    {"Jhd", "Hold-down effect factor. Below a gable, Hs ends at the roof",
     "(1 + 2 Pij / Vhd + (Hs / Ls)^2)^1/2 - Hs / Ls", "11.4.5", "11.4.5"},
    {"Pij", "Dead load that holds an end down, less uplift from above", "", "11.4.5", "11.4.5"},
    {"s, t", "Spacing of nails at panel edges, thickness of the panel", ""},
    {"dF, Pen", "Diameter of the nails, penetration into the studs", ""},
    {"G", "Relative density of the panel", ""},
};

std::string WriteSymbols(bool since2019) {
  std::string text = Format("%-10s%-62s%-66s%s\n", "Symbol", "Description", "Equation", "CSA O86");
  for (const Symbol& row : Symbols)
    text += Trim(Format("%-10s%-62s%-66s%s", row.symbol, row.meaning, row.equation,
                        since2019 ? row.since2019 : row.since2014)) +
            "\n";
  return text;
}

std::string WriteMoisture(bool dry) {
  return dry ? "dry" : "wet";
}
}  // namespace

std::string ExplainNailedWalls(const LayoutDesignSettings& settings) {
  const WallLogUnits units;
  const bool service = settings.IsDry(LayoutDesignSettings::InService),
             fabrication = settings.IsDry(LayoutDesignSettings::AtFabrication);
  return Format("Units shown in: Vr, Nu, nu %s; Pij %s; Vrs/Ls, vpb, Vhd/Ls, vd %s; Ls, h, a, b %s; t, s, Pen %s;\n",
                units.GetForce(), units.GetSmallForce(), units.GetLineForce(), units.GetLength(),
                units.GetSmallLength()) +
         Format("                Ba0, Ba90, Bv %s; dF mm\n\n", units.GetStiffness()) +
         WriteSymbols(settings.IsO86AtLeast(2019)) +
         "\nphi = 0.8 (wood), 0.7 (gypsum); KD = 1.15; JD = 1.3; KTp = 1.0, KTn = 1.0; nu x 0.75 for nails through "
         "gypsum board between panel and studs\n" +
         Format("KSF = %4.2f (%s fab., %s serv.) KS = %3.1f (%s; OSB 1.0), ns = 1%s\n\n",
                GetNailServiceFactor(service, fabrication, NailStrength::Lateral), WriteMoisture(fabrication),
                WriteMoisture(service), service ? 1.0 : 0.8, WriteMoisture(service),
                settings.douglasFirPlywood && settings.IsO86AtLeast(2019) ? ", G = 0.49 (DF Plywood)" : "");
}
