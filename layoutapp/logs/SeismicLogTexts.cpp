// Explanations in the seismic log: symbols and equations.
#include "building/site/FollowSite.h"
#include "building/structure/BuildingPeriods.h"
#include "common/edition/Program.h"
#include "layoutapp/logs/SeismicLogParts.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* AsceLegend =
    R"(V  - Total design base shear                   Cvx - Vertical distribution factor, level x
Vx - Design story shear, level x               R   - Response modification factor
Fx - Lateral force induced in level x          Ie  - Seismic importance factor
Fpx - Diaphragm design force, level x          Cu  - Coefficient for upper limit on period T
W  - Total seismic dead load on structure      Cs  - Seismic design coefficient
wx - Dead load tributary to story x            SDS - Design short period spectral acceleration
hx - Ceiling height of level x (floor of x+1)  SD1 - Design 1s spectral response acceleration
hn - Height of structure to mid-roof           SS  - Mapped short period spectral acceleration
Fi,wi,hi,Vi - Fx, etc. summed over levels      S1  - Mapped 1s spectral response acceleration
Vjx - Design force on shearline j, level x     Fa  - Acceleration-based site coefficient
Vpjx - Diaphragm design shearline force        Fv  - Velocity-based site coefficient
Vdjx - Vert. discontinuous shearline force     T   - Fundamental period of vibration
Vcjx - Collector shearline force               Tmax - Maximum period of vibration
Fe,Fpe,we - Force,load from mass element e     Ta - Approximate period of vibration
Fej,Fpej - Portion of Fe,Fpe applied to line j Omega - Overstrength factor
SDC - Seismic Design Category                  SFRS - Seismic force resisting system
)";

constexpr const char* AsceEquations = R"(Fx     = Cvx V                                Eqn 12.8-11 (SDC B-F)
Fx     = 0.01 wx                              Eqn 1.4-1 (SDC A)
Fpx    = wx SUM(Fi)/SUM(wi), i = x to n       Eqn 12.10-1
V      = Cs W                                 Eqn 12.8-1
Vx     = SUM(Fi),i = x to n                   Eqn 12.8-13
Cvx    = hx^k wx/SUM(wi hi^k) i = 1 to n      Eqn 12.8-12
k      = k(T)                                 Note, 12.8-12
Cscalc = Sds Ie/R                             Eqn 12.8-2
Csmax  = Sd1 Ie/(R T)                         Eqn 12.8-3
Csmin  = max (0.044 Ie SDS, 0.01)             Eqn 12.8-5
Csmin  = 0.5 S1 Ie/R (S1 >= 0.6g)             Eqn 12.8-6
Ta     = 0.02 hn^(3/4), hn in ft (m: 0.0488)  Eqn 12.8-7
Ie     = Ie(risk category)                    Table 1.5-2
Tmax   = Ta Cu                                12.8.2
Cu     = Cu(SD1)                              Table 12.8-1
SDS    = 2/3 Fa SS                            Eqns 11.4-1,4-3
SD1    = 2/3 Fv S1                            Eqns 11.4-2,4-4
Fa     = Fa(SS, Site Class)                   Table 11.4-1
Fv     = Fv(S1, Site Class)                   Table 11.4-2
SDC    = SDC(SDS, SD1, occupancy)             Tables 11.6-1,6-2
Omega  = Omega(SFRS)                          Table 12.2-1
Fe     = Fx we / wx                           Assumption
Fpe    = Fpx we / wx                          Assumption
Vjx (flexible diaphragm) = SUM(Fej) + Vj,x+1  12.8.4
Vjx (rigid diaphragm) =                       See Torsional Analysis Details,
                                              F = Vx, CL = centroid of Fe’s and Vj,x+1’s
Vpjx   = Vjx using Fpe, and Omega * Vdj,x+1   12.10.1.1
Vcjx   = Vjx                                  12.10.2 (SDC A,B)
Vcjx   = max(Vjx,Vpjx)                        12.10.2.1 - Exception (SDC C-F)

User Input and Source:
Site Classes A-F                              Table 20.3-1
Risk Category                                 Table 1.5-1
Fa and Fv for site profile F, maybe E         Site specific study
R (also calculated)                           Table 12.2-1
T (also calculated using Ta)                  deformational analysis
Irregularities                                12.3.2,3; Tables 12.3-1,2
SFRS                                          Table 12.2-1
)";

constexpr const char* UbcLegend =
    R"(V  - Total design base shear                    R  - overstrength and global ductility factor
Fx - Storey shear force, level x                T  - Fundamental period of vibration
Fj - Total force on a building mass element j   Ta - Approximate period of vibration (Method A)
Ft - Concentrated top floor force               Z  - seismic zone factor
hn - Height of top of ceiling of highest level  I  - importance factor
hx - Ceiling height of level x (floor of x+1)   Na - Near-source factor
W  - Total seismic dead load on structure       Nv - Near-source factor
wx - Dead load tributary to story x             Ca - seismic coefficient
wj - Dead load of building mass element x       Cv - seismic coefficient
)";

constexpr const char* UbcEquations = R"(Fj     = Fx wj / wx                           UBC 1630.5
Fx     = (V - Ft) hx wx / SUM(wx hx)          Eqn 30-15
Ft     = 0.07 T V                             Eqn 30-14
Ft     = 0 if T <= 0.7 s                      UBC 1630.5
V      = W Cv I / (R T)                       Eqn 30-4
Max V  = 2.5 W Ca I / R                       Eqn 30-5
Min V  = 0.11 W Ca I                          Eqn 30-6
Min V  = 0.8 W Z Nv I / R  (Zone 4)           Eqn 30-7
I      = I( occupancy )                       Table 16-K
Ta     = 0.02 hn^(3/4), hn in ft (m: 0.0488)  Eqn 30-8
Z      = Z ( Seismic Zone)                    Table 16-I
Ca     = Ca( Soil Type, Z, Na)                Table 16-Q
Cv     = Cv( Soil Type, Z, Nv)                Table 16-R
Na     = Na( Source Type, distance to source) Table 16-S
Nv     = Nv( Source Type, distance to source) Table 16-T

User Input and Source:
Soil Profile Types A-F                        Table 16-J
Risk Category                                 Table 16-K
Seismic Zone (mapped)                         Figure 16-2
Source Type  A,B,C                            Table 16-U
Ca and Cv for soil type SF                    Site specific study
R (also calculated)                           Table 16-N
T (using deformational analysis)              Eqn 30-10
)";

constexpr const char* NbcLegend2010 =
    R"(V     - lateral seismic design force at base        W  - total seismic dead load
Fx    - lateral force applied to level analysed     Wi - weight of level in sum
Wx    - portion of W assigned to level analysed     hx - height of level analysed
Ta    - fundamental period of vibration in s        hi - height of level in sum
Fa    - acceleration-based site coefficient         hn - height of top level
Fv    - velocity-based site coefficient             Ft - top floor force
S(T)  - design spectral response acceleration       Mv - higher mode factor
Sa(T) - 5% damped spectral response acceleration    Ie - importance factor
Rd    - ductility force modification factor
Ro    - overstrength force modification factor
)";

constexpr const char* NbcLegend2015 =
    R"(V     - lateral seismic design force at base        W      - total seismic dead load
Fx    - lateral force applied to level analysed     Wi     - weight of level in sum
Wx    - portion of W assigned to level analysed     hx     - height of level analysed
Ta    - fundamental period of vibration in s        hi     - height of level in sum
F(T)  - site coefficient for spectral acceleration  hn     - height of top level
Fa    = F(0.2); used in IeFaSa(0.2) limit           Ft     - top floor force
S(T)  - design spectral response acceleration       Mv     - higher mode factor
Sa(T) - 5% damped spectral response acceleration    Ie     - importance factor
Rd    - ductility force modification factor         PGA    - peak ground acceleration
Ro    - overstrength force modification factor      PGAref - PGA used for F(T)
J     - overturning reduction coefficient at base   Jx     - J at level analysed
)";

constexpr const char* NbcLegend2020 =
    R"(V     - lateral seismic design force at base        W      - total seismic dead load
Fx    - lateral force applied to level analysed     Wi     - weight of level in sum
Wx    - portion of W assigned to level analysed     hx     - height of level analysed
Ta    - fundamental period of vibration in s        hi     - height of level in sum
Vs30  - average wave shear velocity                 hn     - height of top level
S(T)  - design spectral acceleration                Ft     - top floor force
Sa(T,X) - 5% damped spectral acceleration           X      - site designation
Rd    - ductility force modification factor         Ie     - importance factor
Ro    - overstrength force modification factor      Mv     - higher mode factor
J     - overturning reduction coefficient at base   Jx     - J at level analysed
)";

constexpr const char* SwayLegend = R"(mx    - maximum inelastic interstorey deflection
hs    - interstorey height
Lx    - live loads on level analysed                Li     - live loads on level in sum
THx   - P-delta stability factor
AMPx  - P-delta amplification factor
)";

constexpr const char* SwayEquations = R"(hs = hi - hi-1                                 4.1.8.2
THx = mx SUM i=x(Wi+Li) / (hs Ro SUM i=x(Fi))  Commentary J-92(c)
AMPx = 1 + THx                                 Commentary J-92(c)
)";

std::string WriteEquation(const std::string& equation, const char* clause) {
  return Format("%-46s %s\n", equation, clause);
}

// Writes the equation of the base shear V. It contains the factor 1.2 if V was raised because of a long entered period.
std::string WriteBaseShearEquations(const SeismicForces& forces) {
  const bool raised[] = {forces.baseShear[0].raisedForPeriod, forces.baseShear[1].raisedForPeriod};
  const auto write = [](const char* symbol, bool isRaised) {
    return WriteEquation(Format("%s = %sS(Ta) Mv Ie W / (Rd Ro)", symbol, isRaised ? "1.2 " : ""),
                         isRaised ? "4.1.8.11.(2),(12)" : "4.1.8.11.(2)");
  };
  return raised[0] == raised[1] ? write("V", raised[0]) : write("V (N<->S)", raised[0]) + write("V (E<->W)", raised[1]);
}

std::string WriteSpectrumEquations(const SeismicLogInput& log) {
  if (!log.settings.IsNbcAtLeast(2015))
    return WriteEquation("S(Ta) = Sa(Ta) Fv(Sa(1.0), Site Class)", "4.1.8.4.(4),(7)");
  if (!log.settings.IsNbcAtLeast(2020))
    return WriteEquation("S(T) = Sa(T) F(T, PGAref, Site Class)", "4.1.8.4.(5),(9)") +
           WriteEquation("PGAref = 0.8 PGA if Sa(0.2)/PGA < 2.0", "4.1.8.4.(4)");
  const char* interpolation = log.settings.logLogSpectrum ? "log-log" : "linearly";
  const std::string probability =
      GetProbability(log.result.earthquake, log.structure.site.general.importance);  // such as 2% in 50 years
  return WriteEquation(Format("S(Ta) = Sa(T,X), %s interpolated", interpolation), "4.1.8.4.(6)") +
         WriteEquation("S(0.2) = max(Sa(0.2,X),Sa(0.5,X)), also for less than 0.2 s", "4.1.8.4.(6)") +
         WriteEquation(
             Format("Sa(T,X) = %s probability of exceedance/50 yrs", probability.substr(0, probability.find(' '))),
             "4.1.8.4.(1)") +
         WriteEquation("X = Xs(Site Class) or Xv(Vs30)", "4.1.8.4.(2),(3)");
}

std::string WritePeriodEquations(const SeismicLogInput& log) {
  const WBuildingSite& site = log.structure.site;
  const PeriodFormula& formula = GetPeriodFormula(log.structure, site, log.settings);
  const PeriodLimit limit = GetPeriodLimit(site);
  const std::string period = WriteEquation(Format("%s, unless overridden", formula.text), formula.clause);
  if (formula.perDistance > 0)
    return period + WriteEquation(Format("Ta max = max[%.1f(Ta - 0.004L),1.5 Ta]", limit.multiple),
                                  (limit.clause + std::string(",(4)(c)")).c_str());
  return period + WriteEquation(Format("Ta max = %.1f Ta calculated above", limit.multiple), limit.clause);
}

std::string WriteNbcEquations(const SeismicLogInput& log) {
  const bool since2015 = log.settings.IsNbcAtLeast(2015);
  const char* greatest = log.site.GetData().siteClass == SiteClass::F ? "Not Applicable to Site Class F"
                         : since2015                                  ? "max(2/3 S(0.2),S(0.5)) Ie W / (Rd Ro)"
                                                                      : "2/3 S(0.2) Ie W / (Rd Ro)";
  const char *modes = since2015 ? "4.1.8.11.(6)" : "4.1.8.11.(5)",
             *levels = since2015 ? "4.1.8.11.(7)" : "4.1.8.11.(6)";
  std::string text =
      WriteBaseShearEquations(log.GetForces()) + WriteEquation(Format("V max = %s", greatest), "4.1.8.11.(2)(c)") +
      WriteEquation("V min = S(2.0) Mv Ie W / (Rd Ro)", "4.1.8.11.(2)") + WriteSpectrumEquations(log) +
      WriteEquation(Format("Mv = Mv(Ta, SFRS, S(0.2)/S(%s))", since2015 ? "5.0" : "2.0"), modes) +
      WriteEquation("Rd,Ro = Rd,Ro(Type of SFRS)", "4.1.8.9") + WritePeriodEquations(log) +
      WriteEquation("Ft = 0.07 Ta V; Ft max = 0.25 V", levels) + WriteEquation("Ft = 0 if Ta <= 0.7 s", levels) +
      WriteEquation("Fx = (V - Ft) Wx hx / SUM(Wi hi)", levels);
  if (since2015)
    text += WriteEquation("J = J(Ta, SFRS, S(0.2)/S(5.0))", modes) +
            WriteEquation("Jx = J + (1 - J)(hx / 0.6 hn) if hx < 0.6 hn", "4.1.8.11.(8)");
  return text;
}

std::string WriteNbcLegend(const SeismicLogInput& log) {
  const bool since2015 = log.settings.IsNbcAtLeast(2015), since2020 = log.settings.IsNbcAtLeast(2020);
  std::string text = since2020 ? NbcLegend2020 : since2015 ? NbcLegend2015 : NbcLegend2010;
  // Only Pavrel offers the structural systems for which Fv is part of a limit of the base shear.
  if (IsPavrel() && since2015 && !since2020) text += "Fv    = F(1.0); used in IeFvSa(1.0) limit\n";
  const PeriodFormula& formula = GetPeriodFormula(log.structure, log.structure.site, log.settings);
  if (formula.perStorey > 0) text += "N     - number of stories in the structure\n";
  if (formula.perDistance > 0) text += "L     - shortest distance between shearlines perpendicular to force\n";
  return text;
}

}  // namespace

std::string WriteSeismicLegend(const SeismicLogInput& log) {
  const LoadStandard standard = log.site.GetData().standard;
  if (standard == LoadStandard::Asce7) return std::string("Legend:\n") + AsceLegend + "\nEquations:\n" + AsceEquations;
  if (standard == LoadStandard::UBC) return std::string("Legend:\n") + UbcLegend + "\nEquations:\n" + UbcEquations;
  const bool sways = log.settings.pDelta;
  return "Legend:\n" + WriteNbcLegend(log) + (sways ? SwayLegend : "") + "\nEquations (units = N, m):\n" +
         WriteNbcEquations(log) + (sways ? SwayEquations : "");
}
