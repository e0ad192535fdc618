#include "layoutapp/logs/TorsionalSensitivityLog.h"

#include <algorithm>

#include "building/deflection/TorsionRules.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "layoutapp/logs/LogTable.h"

namespace {
constexpr int CategoryA = 0, CategoryB = 1;

// The drifts of a storey with positive and with negative eccentricity, as the last cycle of the design found
// them. US: if an earlier cycle found an irregular building, the drifts of that cycle. They are the reason
// why the forces include accidental torsion.
struct Row {
  std::string level;
  const char* direction;
  const TorsionCase *positive = nullptr, *negative = nullptr;
};

std::vector<Row> GetRows(const BuildingDesignResults& results) {
  constexpr const char* names[2][2] = {{"S-N", "N-S"}, {"W-E", "E-W"}};
  std::vector<Row> rows;
  for (size_t storey = results.storeys.size(); storey-- > 0;)
    for (const size_t direction : {0u, 1u})
      for (const DesignRow side : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
        Row row{std::to_string(storey + 1), names[direction][side == DesignRow::SeismicSide0 ? 1 : 0]};
        const StoreyResults::Torsion& torsion = results.storeys[storey].torsion[direction];
        const bool asDesigned = !IsCanada() && torsion.designedIrregular;
        for (const TorsionCase& each : asDesigned ? torsion.designedCases : torsion.foundCases)
          if (each.row == side) (each.positive ? row.positive : row.negative) = &each;
        if (row.positive && row.negative) rows.push_back(row);
      }
  return rows;
}

std::string WriteDrift(float stored) {
  const UNITS scale = IsMetric() ? Scale::Millimetre : Scale::Inch;
  return Format("%.*f", IsMetric() ? 2 : 3, FromInternalLength(stored, DisplayUnitSystem, scale));
}

std::string WriteRatios(const std::vector<Row>& rows) {
  const LogUnits units;
  std::string text;
  for (const Row& row : rows) {
    text += Format("%2s   %s", row.level, row.direction);
    for (const TorsionCase* each : {row.positive, row.negative})
      text += Format(each == row.positive ? " %6s %6s  %5s %5s %5s  %4.2f" : "   %6s %6s  %5s %5s %5s  %4.2f",
                     units.WriteForce(each->high.force), units.WriteForce(each->low.force),
                     WriteDrift(each->high.drift), WriteDrift(each->low.drift), WriteDrift(each->average), each->ratio);
    text += "\n";
  }
  return text;
}

// Returns a note if the forces include accidental eccentricity only because of an earlier cycle of the design. The
// drift ratios in the log don't require it.
std::string NoteEarlierCycles(const BuildingDesignResults& results, int category) {
  const float limit = category == CategoryB ? ExtremelyIrregular : TorsionallyIrregular;
  bool designed = false, shown = false;
  for (const StoreyResults& storey : results.storeys)
    for (const StoreyResults::Torsion& torsion : storey.torsion) {
      designed |= torsion.designedIrregular;
      for (const TorsionCase& each : torsion.designedCases) shown |= each.ratio > limit + DefaultTolerance;
    }
  if (!designed || shown) return {};
  return "Forces include accidental eccentricity because an earlier cycle of the design found a torsional "
         "irregularity.\n";
}

// If forces are shared by stiffness, the drifts come from the equilibrium of the rigid floor.
std::string NoteSlack(const LayoutDesignSettings& settings) {
  if (settings.distribution != ForceSharing::ByStiffness)
    return "Story Drift includes shrinkage, and slack in the bolt holes of hold-downs.\n";
  return "Story Drift does not include shrinkage or slack of hold-downs, since the force does not cause them.\n"
         "Forces and drifts are those of a rigid floor on its shear walls, so the forces may differ slightly\n"
         "from the design forces.\n";
}

std::string WriteNotesUS(const BuildingDesignResults& results, const LayoutDesignSettings& settings, int category) {
  std::string text =
      "L and R refer to perimeter shear lines at extreme ends of each level.\n"
      "If outer walls stand beyond these lines, the drift is that of the outer walls.\n"
      "Story Drift is shear wall deflection from base of level to top of level, per C12.4.8.3.\n" +
      NoteSlack(settings) +
      "Largest of the ratios for positive and negative accidental eccentricity is used.\n"
      "Ratio greater than 1.2 – Torsional Irregularity 1a.\n"
      "Ratio greater than 1.4 – Extreme Torsional Irregularity 1b.\n";
  if (category == CategoryA) return text;
  text += "Accidental eccentricity is applied to the torsional analysis for design shear line forces\n";
  text += category == CategoryB
              ? "on all levels if an Extreme Torsional Irregularity 1b exists on any level, per 12.4.8.2.\n"
              : "on all levels if a torsional irregularity exists on any level, per 12.4.8.2.\n";
  text += "An irregularity in one direction counts for north-south and east-west forces.\n";
  return text + NoteEarlierCycles(results, category);
}

std::string WriteNotesCanada(const std::vector<Row>& rows, const LayoutDesignSettings& settings,
                             const WSeismicSite& site) {
  float B = 1;
  for (const Row& row : rows) B = std::max({B, row.positive->ratio, row.negative->ratio});
  std::string text =
      "L and R refer to perimeter shear lines at extreme ends of each level.\n"
      "If outer walls stand beyond these lines, the drift is that of the outer walls.\n"
      "Story Drift is shear wall deflection from base of level to top of level.\n" +
      NoteSlack(settings) + Format("Bx = Max(L, R) / Avg; B = maximum Bx of all levels and directions = %.3f.\n", B) +
      "Largest of the Bx values for positive and negative accidental eccentricity is used.\n";
  if (B <= TorsionallySensitive + DefaultTolerance)
    return text + "B < 1.7,  so the structure is torsionally regular as per Irregularity 7, Table 4.1.8.6.\n";
  text += "B > 1.7, so there is a Type 7 - Torsional Sensitivity irregularity from  Table 4.1.8.6.\n";
  if (!settings.IsNbcAtLeast(2020))
    return text +
           "If IeFaSa(0.2) >= 0.35,\n"
           "Equivalent Static Procedure used by Tolvane is not valid, and Dynamic Analysis required.\n";
  if (site.IsHighSeismic())
    text += "Seismic Category is " + site.GetCategoryText() +
            ", so Equivalent Static Procedure used by Tolvane is not valid.\n";
  return text;
}

std::string WriteAmplification(const std::vector<Row>& rows, int category) {
  std::string text = "\n\nAmplification Factor Ax (ASCE 7 12.8.4.3)\n\n";
  if (category == CategoryB) return text + "Ax is not required for seismic design category B.\n";
  text +=
      "              + Acc. Eccentricity       - Acc. Eccentricity\n"
      "              Displacement     Ax       Displacement     Ax\n"
      "Lev  Dir     L     R    Avg            L     R    Avg\n";
  for (const Row& row : rows) {
    text += Format("%2s  %s ", row.level, row.direction);
    for (const TorsionCase* each : {row.positive, row.negative}) {
      text += Format(each == row.positive ? "   %5s %5s %5s %5.2f" : "   %5s %5s %5s  %4.2f",
                     WriteDrift(each->high.displacement), WriteDrift(each->low.displacement),
                     WriteDrift(each->averageDisplacement), each->amplification);
    }
    text += "\n";
  }
  return text +
         "\nNotes:\n"
         "L and R refer to perimeter shear lines at extreme ends of structure.\n"
         "Displacement is cumulative deflection from base of structure to top of level, per C12.4.8.3.\n"
         "Ax = ( Max(L,R) / 1.2*Avg )^2\n"
         "Largest of the Ax factors for positive and negative accidental eccentricity is used.\n"
         "Ax amplifies accidental eccentricity if it exists; refer to Torsional Irregularities\n"
         "table for the conditions under which accidental eccentricity is applied.\n";
}
}  // namespace

std::string WriteTorsionalSensitivity(const LogInput& input) {
  if (!input.results.design) return {};
  const std::vector<Row> rows = GetRows(*input.results.design);
  if (rows.empty()) return {};
  const LayoutDesignSettings& settings = input.settings.design;
  const WSeismicSite site(input.structure.site, settings, input.structure.generation.earthquake);
  const int category = site.GetDesignCategory();
  const std::string text =
      "\n\nTORSIONAL SENSITIVITY CALCULATIONS\n\n" +
      Format("Forces in %s, deflections in %s\n\n", LogUnits().GetForce(), IsMetric() ? "mm" : "in") +
      "__________________Values used for Shear Line Forces and Shear Wall Design__________________\n\n" +
      (IsUSA() ? "Torsional Irregularities (ASCE 7 Table 12.3-1)\n\n"
               : "Torsional Sensitivity Ratio B (NBC 4.1.8.11.(9))\n\n") +
      "               Positive Accidental Eccentricity         Negative Accidental Eccentricity\n" +
      (IsUSA() ? "              Force        Story Drift     Ratio       Force        Story Drift     Ratio\n"
               : "              Force        Story Drift      Bx         Force        Story Drift      Bx  \n") +
      "Lev  Dir    L      R      L     R    Avg  Max/Avg    L      R      L     R    Avg  Max/Avg\n" +
      WriteRatios(rows) + "\nNotes:\n";
  if (IsCanada()) return text + WriteNotesCanada(rows, settings, site);
  return text + WriteNotesUS(*input.results.design, settings, category) + WriteAmplification(rows, category);
}
