#include "layoutapp/logs/TorsionLog.h"

#include <algorithm>
#include <cmath>

#include "building/lateral/FindingCode.h"
#include "building/lateral/PartialWind.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"
#include "layoutapp/logs/LogHeader.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/TorsionalSensitivityLog.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible, Rigid = WDiaphragmMode::Rigid;
constexpr std::array Letters{"x", "y"};

// Returns the letter of a low-rise load case.
const char* GetLetter(WLoadPattern pattern) {
  return pattern == WLoadPattern::A1 ? "A" : "B";
}

// The forces of one case on a level: north-south and east-west. One of them may be missing.
struct CaseOnLevel {
  int level = 0;
  std::array<const LevelAnalysis*, 2> directions{};

  const LevelAnalysis& GetFirst() const { return directions[0] ? *directions[0] : *directions[1]; }
  const ForceCase& GetForce() const { return GetFirst().force; }
};

std::string WriteNumber(double value) {
  const bool whole = std::abs(value) >= 1000 && std::abs(value) < 1e8;
  return Format(whole ? "%.0f" : "%.4g", value);
}

class Writer {
 public:
  explicit Writer(const LogInput& input)
      : results_(*input.results.design),
        structure_(input.structure),
        settings_(input.settings.design),
        showSigns_(input.settings.options.showLoadSigns),
        site_(structure_.site, settings_, structure_.generation.earthquake) {}

  std::string Write() const {
    std::string text;
    for (int level = static_cast<int>(results_.storeys.size()); level >= 1; --level) {
      std::string analyses = WriteDiaphragm(level, Flexible) + WriteDiaphragm(level, Rigid);
      if (!analyses.empty()) text += Format("\nBUILDING LEVEL %d  %s\n", level, std::string(67, '_')) + analyses + "\n";
    }
    return text;
  }

 private:
  std::string WriteDiaphragm(int level, WDiaphragmMode diaphragm) const {
    std::string text;
    for (const CaseOnLevel& each : FindCases(level, diaphragm)) text += WriteCase(each);
    if (text.empty()) return text;
    return (diaphragm == Flexible
                ? "\nACCIDENTAL TORSION UNDER FLEXIBLE DIAPHRAGMS\nThe force on a shear line is that of its "
                  "tributary width, with load factors.\nFor accidental torsion, the rigidity Ki of a shear line is "
                  "assumed to be equal to\nthis force.\n"
                : "\nRIGID DIAPHRAGMS\n" + GetBasis() +
                      Format("Forces are listed without load factors.\n"
                             "The design multiplies wind forces by %.2f and seismic forces by %.2f.\n",
                             settings_.windLoadFactor, settings_.seismicLoadFactor) +
                      (HasWindBothWays(settings_)
                           ? "In one load case, 75% of the wind loads of both directions act together.\n"
                           : "") +
                      GetRedundancy() + ExplainLargerForces(level)) +
           text;
  }

  std::string GetRedundancy() const {
    const float northSouth = results_.redundancy(0, Rigid), eastWest = results_.redundancy(1, Rigid);
    if (std::max(northSouth, eastWest) <= 1) return "";
    return Format("Seismic forces are also multiplied by the redundancy factor: %.1f north-south, %.1f east-west.\n",
                  northSouth, eastWest);
  }

  std::string ExplainLargerForces(int level) const {
    const bool larger = std::ranges::any_of(results_.findings, [&](const RunFinding& finding) {
      return finding.level == level && finding.detail == FindingDetail::LargestOfSeveralForces;
    });
    return larger ? "Because hold-downs have slack, several distributions of the force are possible. This log shows\n"
                    "one of them. Each shear line is designed for its largest force in any distribution, plus up to\n"
                    "0.75% of the greatest force on the level.\n"
                  : "";
  }

  std::string GetBasis() const {
    return settings_.distribution == ForceSharing::ByStiffness
               ? "Rigidity Ki of a shear line: force over deflection of its walls\n"
               : "Rigidity Ki of a shear line: design capacity of its walls\n";
  }

  std::vector<CaseOnLevel> FindCases(int level, WDiaphragmMode diaphragm) const {
    std::vector<CaseOnLevel> cases;
    for (const LevelAnalysis& analysis : results_.storeys[static_cast<size_t>(level - 1)].levelAnalyses) {
      if (analysis.force.diaphragm != diaphragm || analysis.lines.empty()) continue;
      const size_t direction = static_cast<size_t>(analysis.force.direction);
      const auto belongs = [&](const CaseOnLevel& each) {
        const ForceCase& other = each.GetForce();
        return !each.directions[direction] && other.lateral == analysis.force.lateral &&
               other.pattern == GetPartner(analysis.force.pattern) && GetPass(other) == GetPass(analysis.force);
      };
      auto found = std::ranges::find_if(cases, belongs);
      if (found == cases.end()) found = cases.insert(cases.end(), {.level = level});
      found->directions[direction] = &analysis;
    }
    std::ranges::stable_sort(cases, {}, [](const CaseOnLevel& each) { return each.GetForce().lateral; });
    return cases;
  }

  // Returns the load case that acts in the other direction at the same time.
  WLoadPattern GetPartner(WLoadPattern pattern) const {
    if (pattern == WLoadPattern::None || !HasMixedRoofOrientations(structure_)) return pattern;
    return pattern == WLoadPattern::A1 ? WLoadPattern::B1 : WLoadPattern::A1;
  }

  // Returns 0 or 1: the index of the side of the building from which this force acts. A load case acts in each
  // direction from one side or from two opposite sides.
  static ptrdiff_t GetPass(const ForceCase& force) {
    const CaseSides sides = GetSides(force.lateral, force.direction);
    return std::find(sides.begin(), sides.end(), force.side) - sides.begin();
  }

  std::string WriteCase(const CaseOnLevel& which) const {
    std::string text;
    for (const size_t direction : {0u, 1u})
      if (const LevelAnalysis* analysis = which.directions[direction]; analysis && !IsNearZero(analysis->total))
        text += WriteDirection(which, *analysis);
    return text.empty() ? text : "\n" + WriteHeading(which) + WriteRigidities(which) + text;
  }

  static WWindSide GetSide(const ForceCase& force, int direction) {
    const CaseSides sides = GetSides(force.lateral, direction);
    return *(sides.begin() + std::min<ptrdiff_t>(GetPass(force), sides.count - 1));
  }

  std::string WriteHeading(const CaseOnLevel& which) const {
    const ForceCase& force = which.GetForce();
    std::string text = GetSide(force, 1) == WWindSide::Side1 ? "W->E and " : "E->W and ";
    text += GetSide(force, 0) == WWindSide::Side1 ? "S->N " : "N->S ";
    if (force.GetGroup() == WForceGroup::Wind)
      text += "WIND DESIGN (" + GetWindCase(force) + ")";
    else
      text += site_.IsFrequentRun() ? "ADDITIONAL SEISMIC DESIGN from NBC 4.1.8.23" : "SEISMIC DESIGN";
    const size_t width = IsCanada() ? 71 : 62;
    text += "  " + std::string(std::max<size_t>(5, width - std::min(width, text.size() + 2)), '_') + "\n";
    if (force.pattern == WLoadPattern::None) return text + GetWindClause(force);
    if (GetPartner(force.pattern) == force.pattern)
      return text + Format("Low-rise Case %s:\n", GetLetter(force.pattern));
    const WLoadPattern northSouth = force.direction == 0 ? force.pattern : GetPartner(force.pattern);
    return text + Format("Low-rise Case: %s for north-south, %s for east-west loads\n", GetLetter(northSouth),
                         GetLetter(GetPartner(northSouth)));
  }

  std::string GetWindClause(const ForceCase& force) const {
    if (IsUSA() || force.GetGroup() != WForceGroup::Wind || !settings_.IsNbcAtLeast(2015)) return "";
    if (force.lateral == WLateralCase::Partial)
      return "NBC 4.1.7.9.(1)(b) and A-4.1.7.9.(1) Case b – 75% loads acting separately\n";
    return "NBC 4.1.7.9.(1)(a) and A-4.1.7.9.(1) Case a – Full loads acting separately\n";
  }

  std::string GetWindCase(const ForceCase& force) const {
    if (force.lateral == WLateralCase::Minimum) return "MINIMUM LOADS";
    const bool partial = force.lateral == WLateralCase::Partial;
    if (IsUSA()) return !settings_.HasWindCases() ? "ENVELOPE" : partial ? "CASE 2" : "CASE 1";
    const bool codeOf2010 = !settings_.IsNbcAtLeast(2015);
    if (settings_.IsEnvelope()) return codeOf2010 ? "I-7" : "NBC 4.1.7.6";
    if (partial) return "NBC 4.1.7.5 - PARTIAL LOADS";
    return codeOf2010 ? "I-15" : "NBC 4.1.7.5 - FULL LOADS";
  }

  // Returns the low corner of the storey's faces, from which positions are measured.
  float GetReference(int level, int direction) const {
    const WFaceIndex low = GetFaces(1 - direction)[1];
    return structure_.GetStorey(level).faces[static_cast<size_t>(low)].GetConstant();
  }
  std::string WritePlace(float place, int level, int direction) const {
    return units_.WriteLength(place - GetReference(level, direction));
  }

  bool IsByLength(const LevelAnalysis& analysis) const {
    return analysis.force.diaphragm == Rigid && settings_.distribution == ForceSharing::ByStiffness;
  }
  // Writes a rigidity. If forces are distributed by stiffness, its unit is force per inch or
  // millimetre of deflection, otherwise force.
  std::string WriteRigidity(const LevelAnalysis& analysis, float value) const {
    if (!IsByLength(analysis)) return units_.WriteForce(value);
    return WriteNumber(FromInternalForcePerLength(value, units_.system, units_.force, GetShortScale()));
  }
  std::string GetRigidityUnit(const LevelAnalysis& analysis) const {
    return IsByLength(analysis) ? units_.GetForce() + "/" + GetLengthUnitLabel(units_.system, GetShortScale())
                                : units_.GetForce();
  }
  float FromLength(float stored) const { return FromInternalLength(stored, units_.system, units_.length); }
  static UNITS GetShortScale() { return IsMetric() ? Scale::Millimetre : Scale::Inch; }

  std::string WriteRigidities(const CaseOnLevel& which) const {
    const LevelAnalysis& first = which.GetFirst();
    std::string text;
    const auto add = [&](const std::string& label, const char* symbol, const auto& write) {
      text += Format("%-48s ", label);
      for (const size_t direction : {0u, 1u})
        if (const LevelAnalysis* each = which.directions[direction])
          text += Format("%3s%s:%10s    ", symbol, Letters[direction], std::string(write(*each)));
      text.erase(text.find_last_not_of(' ') + 1);
      text += "\n";
    };
    const std::string unit = GetRigidityUnit(first), length = units_.GetLength();
    add(Format("Center of Rigidity Cr (%s) = sum (Ki*di)/ Kt", length), "Cr",
        [&](const LevelAnalysis& each) { return WritePlace(each.rigidityCentre, which.level, each.force.direction); });
    add(Format("Building Dimension %s perpendicular to force (%s)", IsUSA() ? "B" : "D", length), IsUSA() ? "B" : "D",
        [&](const LevelAnalysis& each) { return units_.WriteLength(each.planDimension); });
    add(Format("Total Rigidity Kt (%s) = sum (Ki)", unit), "Kt",
        [&](const LevelAnalysis& each) { return WriteRigidity(each, each.rigidity); });
    const auto writeTorsional = [&](const LevelAnalysis& each, double J) {  // J: torsional rigidity in stored units
      const float scale = IsByLength(each) ? FromInternalForcePerLength(1, units_.system, units_.force, GetShortScale())
                                           : FromInternalForce(1, units_.system, units_.force);
      return WriteNumber(J * std::pow(FromLength(1), 2) * scale);
    };
    add(Format("Torsional Rigidity J (%s-%s^2) =sum(Ki*li^2)", unit, length), "J", [&](const LevelAnalysis& each) {
      double J = 0;
      for (const LevelAnalysis::Line& line : each.lines)
        if (GetDirection(structure_.lines[static_cast<size_t>(line.line)].GetOrientation()) == each.force.direction)
          J += line.rigidity * std::pow(line.lever, 2);
      return writeTorsional(each, J);
    });
    // Lines perpendicular to the force count with the mean of their rigidities under forces from both sides.
    if (first.force.diaphragm == Rigid)
      add("J of lines in both directions, used in design", "Jt",
          [&](const LevelAnalysis& each) { return writeTorsional(each, each.torsionalRigidity); });
    return text;
  }

  // Returns 1 or -1, the factor for the forces in the log. If the user wants to see the signs of loads, the factor is
  // 1, and a force is negative if suction on roofs pushes a level against the direction of its load case. Without
  // signs, the factor makes the force on the level positive. Loads that act in both directions at once always keep
  // their signs, because their torsions are added.
  float GetSign(const LevelAnalysis& analysis) const {
    return showSigns_ || analysis.combined || analysis.total >= 0 ? 1.0f : -1.0f;
  }

  std::string WriteDirection(const CaseOnLevel& which, const LevelAnalysis& analysis) const {
    const int direction = analysis.force.direction;
    const bool rigid = analysis.force.diaphragm == Rigid;
    const std::string force = units_.GetForce(), length = units_.GetLength();
    std::string text = direction == 0 ? "\nNorth-South Forces:\n\n" : "\nEast-West Forces:\n\n";
    const float sign = GetSign(analysis);
    text += Format("Total Load F (%s): %s", force, units_.WriteForce(sign * analysis.total));
    if (rigid && which.level < static_cast<int>(results_.storeys.size()))
      text += Format(" = Fu + Fl; Fu = force from upper levels, Fl = %s", units_.WriteForce(sign * analysis.ownForce));
    text += Format("\nCentre of Load Cl (%s): %s\n", length, WritePlace(analysis.loadCentre, which.level, direction));
    text += WriteAccidental(which, analysis);
    const std::string axis = GetAxis(analysis);
    if (rigid)
      text += Format("Inherent Eccentricity et%s (%s) = Cl – Cr%s: %s\n", axis, length, axis,
                     units_.WriteLength(analysis.inherentEccentricity));
    if (analysis.combined)
      text += IsUSA() ? "Simultaneous east-west and north-south loading - ASCE 7 Fig. 28.3-1 Note 3.\n"
              : settings_.IsNbcAtLeast(2015)
                  ? "Simultaneous east-west and north-south loading - NBC Fig. 4.1.7.6-A Note (1)\n"
                  : "Simultaneous east-west and north-south loading - NBC Figure I-7 Note (1)\n";
    return text + WriteTorsion(analysis) + WriteTable(which, analysis);
  }

  float GetRatio(const LevelAnalysis& analysis) const {
    constexpr float underFlexible = 0.05f;
    if (analysis.force.GetGroup() == WForceGroup::Wind)
      return structure_.site.wind.eccentricityRatio[static_cast<size_t>(analysis.force.direction)];
    return analysis.force.diaphragm == Rigid ? settings_.accidentalEccentricity : underFlexible;
  }

  // Canada: returns the axis that is written behind the symbol of an eccentricity, x or y. US: returns an empty text.
  static std::string GetAxis(const LevelAnalysis& analysis) {
    return IsCanada() ? Letters[static_cast<size_t>(analysis.force.direction)] : "";
  }

  // True if a length was entered for the eccentricity of a flexible building.
  bool HasEnteredEccentricity(const ForceCase& force) const {
    const WWindData& wind = structure_.site.wind;
    return force.GetGroup() == WForceGroup::Wind && wind.flexible &&
           wind.eccentricity[static_cast<size_t>(force.direction)] > 0;
  }

  std::string WriteAccidental(const CaseOnLevel& which, const LevelAnalysis& analysis) const {
    const bool seismic = analysis.force.GetGroup() == WForceGroup::Seismic;
    if (IsNearZero(analysis.accidentalEccentricity)) return ExplainNoEccentricity(analysis.force) + "\n";
    const std::string length = units_.GetLength(), ea = "ea" + GetAxis(analysis);
    std::string text;
    const WWindData& wind = structure_.site.wind;
    if (HasEnteredEccentricity(analysis.force))
      text += Format("Accidental eccentricity %s (%s) as entered: %s\n", ea, length,
                     units_.WriteLength(wind.eccentricity[static_cast<size_t>(analysis.force.direction)]));
    else
      text += Format("Accidental eccentricity %s (%s) = %.2f%s: %s\n", ea, length, GetRatio(analysis),
                     IsUSA() ? "B" : "D", units_.WriteLength(GetRatio(analysis) * analysis.planDimension));
    const bool amplified = analysis.amplification > 1.005f;  // greater than 1.00 when printed
    if (amplified) text += Format("Amplification factor Ax = %.2f\n", analysis.amplification);
    const std::string effective = units_.WriteLength(analysis.accidentalEccentricity);
    if (analysis.force.diaphragm == Rigid && which.level < static_cast<int>(results_.storeys.size()))
      text +=
          Format("Effective acc. eccentricity %s (%s) = %s: %s\n", ea, length,
                 seismic && IsUSA() ? "(Fu*eau*Axu + Fl*eal*Axl)/(Fu + Fl)" : "(Fu*eau + Fl*eal)/(Fu + Fl)", effective);
    else if (amplified)
      text += Format("Amplified acc. eccentricity %s (%s) = ea*Ax: %s\n", ea, length, effective);
    return text + (seismic ? "" : GetWindSource(analysis));
  }

  // Writes where the eccentricity of partial wind loads comes from.
  std::string GetWindSource(const LevelAnalysis& analysis) const {
    constexpr float ofCode = 0.15f;
    const WWindData& wind = structure_.site.wind;
    const bool length = HasEnteredEccentricity(analysis.force), entered = !RelativeEqual(GetRatio(analysis), ofCode);
    if (IsCanada())
      return length || entered ? "" : "Accidental eccentricity = 15% building width as per NBC 4.1.7.9.(1).(b).\n";
    const char* source = length    ? "from ASCE 7 Eqn. 27.3-4."
                         : entered ? "as entered, see ASCE 7 C27.3.5."
                                   : "from ASCE 7 Fig. 27.3-8, Case 2.";
    return Format("Accidental eccentricity %s\nThis load case has %.0f%% of the generated loads.\n", source,
                  100 * wind.case2Share);
  }

  std::string ExplainNoEccentricity(const ForceCase& force) const {
    if (force.GetGroup() == WForceGroup::Seismic)
      return IsCanada() ? "Accidental eccentricity = 0 (NBC 4.1.8.23, no torsional irregularity)"
                        : Format("Accidental Eccentricity = 0: seismic design category %s, no torsional irregularity",
                                 site_.GetCategoryText());
    if (IsCanada() && force.pattern != WLoadPattern::None)
      return settings_.IsNbcAtLeast(2015) ? "Accidental eccentricity = none (NBC Structural Commentary I 31)"
                                          : "Accidental eccentricity = none (NBC Structural Commentary I 36)";
    if (structure_.loads.FindByCaseSlot(WLateralCase::Partial).IsEmpty()) return "Accidental eccentricity = none";
    return "Accidental Eccentricity = 0: it applies only to partial wind loads";
  }

  std::string WriteTorsion(const LevelAnalysis& analysis) const {
    const auto write = [&](float moment) { return units_.WriteForce(GetSign(analysis) * FromLength(moment)); };
    const std::string unit = units_.GetForce() + "-" + units_.GetLength(), axis = GetAxis(analysis);
    const std::string less = write(analysis.torsion[0]), more = write(analysis.torsion[1]);
    const bool accidental = !IsNearZero(analysis.accidentalEccentricity);
    if (analysis.force.diaphragm == Flexible)
      return accidental
                 ? Format("Torsions T (%s)  T- = F*(-ea%s): %s   T+ = F*ea%s: %s\n", unit, axis, less, axis, more)
                 : "Torsions T:  T+ = T- = 0\n";
    if (analysis.combined && structure_.blocks.HasHipRoof())
      return Format("Torsions T (%s)  T- = F*et%s: %s   T+ = %s: %s\n", unit, axis, less, GetSum(analysis.force), more);
    if (analysis.combined) return Format("Torsions T (%s)  T+ = T- = %s: %s\n", unit, GetSum(analysis.force), more);
    if (!accidental) return Format("Torsions T (%s)  T+ = T- = F*et%s: %s\n", unit, axis, less);
    return Format("Torsions T (%s)  T- = F*(et%s - ea%s): %s   T+ = F*(et%s + ea%s): %s\n", unit, axis, axis, less,
                  axis, axis, more);
  }

  // Returns the formula that adds the torsions of both directions. Forces to the north and to the west rotate the plan
  // in the same direction if they act beyond the centre.
  static const char* GetSum(const ForceCase& force) {
    const bool alike = GetSide(force, 0) != GetSide(force, 1);
    if (alike) return "Fx*etx + Fy*ety";
    return force.direction == 0 ? "Fx*etx - Fy*ety" : "Fy*ety - Fx*etx";
  }

  // Writes the forces on the shear lines of a level: first the lines parallel to the load, and then the perpendicular
  // lines, which only have forces from torsion. A perpendicular line is designed for the force from torsion if that is
  // greater than the force from loads parallel to the line.
  std::string WriteTable(const CaseOnLevel& which, const LevelAnalysis& analysis) const {
    const std::string force = "(" + units_.GetForce() + ")", length = "(" + units_.GetLength() + ")";
    std::string text = !analysis.combined              ? "\nShearline Forces\n\n"
                       : analysis.force.direction == 0 ? "\nNorth-South Shearline Forces\n\n"
                                                       : "\nEast-West Shearline Forces\n\n";
    text += analysis.force.diaphragm == Rigid
                ? "Torsional Fti+ = (T+)*Ki*li /(Jx + Jy);    Fti- = (T-)*Ki*li /(Jx + Jy)\n"
                : "Torsional Fti+ = (T+)*Ki*li /J;    Fti- = (T-)*Ki*li /J\n";
    text +=
        "Direct Fdi = F*Ki/Kt ; Total Fi = abs max(Fdi + (Fti- or Fti+))\n\n"
        "Shear  Rigidity  Reaction      From       Total     Direct        Torsional Force\n"
        "line             Location       Cr        Force      Force     Fti-    Fti+     Fti\n";
    text += Format("  i  %10s%10s%10s  %10s %10s   %6s  %6s  %6s\n", "Ki(" + GetRigidityUnit(analysis) + ")",
                   "di" + length, "li" + length, "Fi" + force, "Fdi" + force, force, force, force);
    text += std::string(83, '-') + "\n";
    const auto write = [&](float value) { return units_.WriteForce(GetSign(analysis) * value); };
    for (const LevelAnalysis::Line& line : analysis.lines) {
      const WShearLine& own = structure_.lines[static_cast<size_t>(line.line)];
      const int direction = GetDirection(own.GetOrientation());
      text += Format("%3s  %10s%10s%10s  %10s %10s %8s%8s%8s\n", own.name, WriteRigidity(analysis, line.rigidity),
                     WritePlace(line.location, which.level, direction), units_.WriteLength(line.lever),
                     write(line.total), write(line.direct), write(line.torsional[0]), write(line.torsional[1]),
                     write(line.total - line.direct));
    }
    return text;
  }

  const BuildingDesignResults& results_;
  const WStructure& structure_;
  const LayoutDesignSettings& settings_;
  const bool showSigns_;
  const WSeismicSite site_;
  const LogUnits units_;
};
}  // namespace

std::string WriteTorsionLog(const LogInput& input) {
  if (!input.results.design) return {};
  const std::string text = Writer(input).Write() + WriteTorsionalSensitivity(input);
  return text.empty() ? text : WriteLogHeader(LogKind::Torsion, input) + text;
}
