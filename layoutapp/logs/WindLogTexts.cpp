// Explanations in the wind log: symbols and equations of the procedure in use.
#include <algorithm>

#include "building/generation/wind/HipRoofs.h"
#include "building/generation/wind/RoofPairs.h"
#include "building/generation/wind/WindPressure.h"
#include "common/units/AreaLoads.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* AsceGeneralSymbols =
    R"(p - Design wind pressure (see Equations)               h - Mean roof height
q - Velocity pressure                                  z - Height of interest
G - Gust factor                                        theta - Roof angle
Cp - External pressure factor                          B - Building width
GCp - Combined exposure and gust factor                L - Building length
GCpi - Internal pressure coefficient                   V - Basic wind speed
Kz - Velocity pressure exposure coefficient            Ke - Ground elevation factor
Kd - Wind directionality factor                        Kzt - Topographic factor
zg - Ground elevation
c, zmin, epsilon-bar, l - Terrain exposure constants used to calculate G
hE, zg, alpha - Terrain exposure constants used to calculate K
)";

constexpr const char* AsceEnvelopeSymbols =
    R"(p - Design wind pressure (see Equations)               h - Mean roof height
q - Velocity pressure                                  theta - Roof angle
GCpf - Combined exposure and gust factor               V - Basic wind speed
GCpi - Internal pressure coefficient                   Ke - Ground elevation factor
Cp - External pressure factor                          Kzt - Topographic factor
Kz - Velocity pressure exposure coefficient            Kd - Wind directionality factor
zg - Ground elevation
)";

constexpr const char* GeneralSymbols2010 = R"(p - Design wind pressure (see Equations, below)
q - 1 in 50 velocity pressure from 4.1.7.1.(4) and App. C, Table C-2
Ce - Exposure factor from 4.1.7.1.(5)
Cei - Internal exposure factor using reference height h = 1/2 bldg. height (Commentary I 8)
Cg - Gust effect factor from 4.1.7.1.(6)(a) for MWFRS and 4.1.7.1.(6)(b) for C&C
Cgi - Internal gust effect factor from 4.1.7.1.(6)(c) or Commentary I 22
Cp - External pressure coefficient from Figure I-15; uses Cp* for C&C loads
Cpi - Internal pressure coefficient from Commentary I 31
Iw - ULS Importance factor from Table 4.1.7.1
h - Reference height for Ce calculation from Commentary I 7(b) and (c)
)";

constexpr const char* EnvelopeSymbols2010 = R"(p - Design wind pressure (see Equations, below)
q - 1 in 50 velocity pressure from 4.1.7.1.(4) and App. C, Table C-2
Ce - Exposure factor from 4.1.7.1.(5)
Cei - Internal exposure factor using reference height h = 1/2 bldg. height (Commentary I 8)
CgCp - Combined external gust factor and pressure coefficient from Figures I-7 and I-8
Cgi - Internal gust effect factor from 4.1.7.1.(6)(c) or Commentary I 22
Cpi - Internal pressure coefficient from Commentary I 31
Iw - ULS Importance factor from Table 4.1.7.1
h - Reference height for Ce calculation from Commentary I 7(a) and (c)
)";

constexpr const char* GeneralSymbols = R"(p - Design wind pressure (see Equations, below)
q - 1 in 50 velocity pressure from 4.1.7.3.(4) and App. C, Table C-2
Ce - Exposure factor from 4.1.7.3.(5)
Cei - Internal exposure factor from 4.1.7.3.(7)(b)
Ct – Topographic factor from 4.1.7.4
Cg - Gust effect factor from 4.1.7.3.(8)(a) for MWFRS and 4.1.7.3.(8)(b) for C&C
Cgi - Internal gust effect factor from 4.1.7.3.(10)
Cp – MWFRS: External pressure coefficient from 4.1.7.5.(2) and Figure A-4.1.7.5.(2) and (3)
Cp – C&C: External pressure coefficient from 4.1.7.5.(4) and Figure A-4.1.7.5.(4)
Cpi - Internal pressure coefficient from 4.1.7.7
Iw – ULS Importance factor from Table 4.1.7.3
h - Reference height for Ce calculation from 4.1.7.3.(6)(b) and (c)
z – Height above ground for topographic factor Ct calculation
Lh, Hh, x – Length, height, and distance from crest of hill for Ct
)";

constexpr const char* EnvelopeSymbols = R"(p - Design wind pressure (see Equations, below)
q - 1 in 50 velocity pressure from 4.1.7.3.(4) and App. C, Table C-2
Ce - Exposure factor from 4.1.7.3.(5)
Cei - Internal exposure factor from 4.1.7.3.(7)(b)
Ct – Topographic factor from 4.1.7.4
CgCp - Combined external gust factor and pressure coefficient from Figures 4.1.7.6.-A,B
Cgi - Internal gust effect factor from 4.1.7.3.(10)
Cpi - Internal pressure coefficient from 4.1.7.7
Iw – ULS Importance factor from Table 4.1.7.3
h - Reference height for Ce calculation from 4.1.7.3.(6)(a) and (c)
z – Height above ground for topographic factor Ct calculation
Lh, Hh, x – Length, height, and distance from crest of hill for Ct
)";

constexpr const char* AsceEquations = R"(Other Equations:         q = 0.00256 * Kz * Kd * Kzt * Ke * V^2
                         Ke = e^(-0.0000362 zg)
)";

constexpr const char* GustEquations = R"(                         Kz = 2.01 * ( max(z, hE) / zg ) ^ ( 2 / alpha )
                         Gz = 0.925 * ( 1 + 5.8 * Iz * Q ) / ( 1 + 5.8 * Iz ) <= 0.85
                         Iz = c * ( 33 / z ) ^ ( 1 / 6 ), z = max( 0.6 h, zmin )
                         Q = ( 1 / ( 1 + 0.63 * ( ( B + h ) / Lz ) ^ 0.63 ) ) ^ 0.5
                         Lz = l * ( z / 33 ) ^ epsilon-bar
)";

constexpr const char* HillEquations2010 = R"(Hills:            Ce* = Ce (1 + S)^2; Cg* = 1 + (Cg - 1) / (1 + S)
)";

constexpr const char* HillEquations =
    R"(Topographic factor:  Ct = (1 + S/Cg)(1 + S); S = Smax (1 - x/(k Lh)) exp(-alpha z / Lh)
                     Smax, alpha, and k from Table 4.1.7.4; Cg of Ct is 2.0 for MWFRS, 2.5 for C&C
)";

std::string WriteAsceEquations(const WindLogInput& log) {
  const bool envelope = log.IsEnvelope();
  return std::string(envelope ? "MWFRS Pressure Equation: p = q * GCp\n"
                              : "MWFRS Pressure Equation: p = q * G * Cp\n") +
         "C&C Pressure Equation:   p = q * (GCp - GCpi)\n" + AsceEquations + (envelope ? "" : GustEquations);
}

constexpr const char* DynamicEquations = R"(MWFRS pressure:      p = Iw q Ce Ct Cg Cp;  4.1.7.3.(1)
C&C pressure:        p = Iw q Ce Ct Cg Cp - Iw q Cei Ct Cgi Cpi;  4.1.7.3.(3), with Ce and Cg of the static procedure
Exposure factor:     Ce = (h/10)^0.28 for 1.0 <= Ce <= 2.5 for open terrain;  4.1.7.8.(2)
                     Ce = 0.5 (h/12.7)^0.5 for 0.5 <= Ce <= 2.5 for rough terrain;  4.1.7.8.(3)
)";

std::string WriteNbcEquations(const WindLogInput& log) {
  if (log.settings.windMethod == WWindMethod::General && log.wind.dynamic)
    return std::string(DynamicEquations) + HillEquations +
           "Gust effect factor:  Cg = 1 + gp (sigma / u) (see tables at end);  4.1.7.8.(4)\n";
  const bool since2015 = log.settings.IsNbcAtLeast(2015), onHill = log.wind.topography != Topography::None;
  const char* factors = log.IsEnvelope() ? "CgCp" : "Cg Cp";
  const char *clause = since2015 ? "4.1.7.3" : "4.1.7.1", *hill = since2015 ? " Ct" : "";
  return Format("MWFRS pressure:   p = Iw q Ce%s %s;  %s.(1)\n", hill, factors, clause) +
         Format("C&C pressure:     p = Iw q Ce%s %s - Iw q Cei%s Cgi Cpi;  %s.(1) and (3)\n", hill, factors, hill,
                clause) +
         Format("Exposure factor:  Ce = max(0.9, (h/10)^0.2) for open terrain;  %s.(5)(a)\n", clause) +
         Format("                  Ce = max(0.7, 0.7(h/12)^0.3) for rough terrain;  %s.(5)(b)\n", clause) +
         (since2015 ? HillEquations
          : onHill  ? HillEquations2010
                    : "");
}

std::string GetSymbols(const WindLogInput& log) {
  if (log.IsOlder()) return GetOlderWindSymbols(log);
  const bool envelope = log.IsEnvelope();
  if (log.IsAsce()) return envelope ? AsceEnvelopeSymbols : AsceGeneralSymbols;
  if (log.settings.IsNbcAtLeast(2015)) return envelope ? EnvelopeSymbols : GeneralSymbols;
  return envelope ? EnvelopeSymbols2010 : GeneralSymbols2010;
}

constexpr const char* LowRiseColumns =
    "Lev - Building level\nSlope: Roof slope on face (degrees)\nFc - Building face\n"
    "Dir = direction (WW = Windward, LW = Leeward)\nZn - Low-rise zone in %1\nWC - Windward corner in %1\n"
    "LC - Load Case A or B in %1\n";

std::string ExplainColumns(const WindLogInput& log) {
  std::string text;
  if (log.IsEnvelope()) {
    const char* figure = log.IsAsce()                      ? "Figure 28.3-1"
                         : log.settings.IsNbcAtLeast(2015) ? "Figure 4.1.7.6.-A"
                                                           : "Figure I-7";
    text = FormatNumbered(LowRiseColumns, figure);
  } else if (log.code == WindCode::Nbc) {
    text = "Lev - Building level\nFc - Building face\nZn - C&C end or interior zone\n";
  }
  if (log.structure.blocks.GetSize() > 1 && !log.IsEnvelope() &&
      (log.IsAsce() || log.code == WindCode::VelocityPressure))
    text += "L/B, h/L - with L and B of the block, or of all connected blocks, whichever gives the greater force\n";
  return text +
         "Trib - Max vertical or sloped extent of the loaded surface\nStart, End - Horizontal extent of resulting "
         "load\n"
         "Mag(S),(E) - MWFRS: Magnitude of resulting diaphragm line load at start/end, C&C: Area load\n"
         "MWFRS line loads are p * Trib, on sloped roofs p * Trib * sin(slope)\n";
}

// Writes the data that are the same for all loads.
std::string WriteAsceData(const WindLogInput& log) {
  const WWindData& wind = log.wind;
  std::string text = Format("Data (all loads): \nKd  = %.2f,   GCpi = %.2f,   Ke = %.3f\n",
                            log.GetFactors().directionality, log.GetFactors().internal, wind.elevationFactor);
  if (!log.IsEnvelope()) {
    const Terrain& terrain = GetTerrain(wind.exposure);
    text += Format(
        "Terrain Exposure Constants:\nzmin        = %-8.0fepsilon-bar = %.2f\nc           = %-8.2fl           = %.0f\n"
        "zg          = %-8.0falpha       = %.1f\nhE          = %.0f\n",
        terrain.leastHeight, terrain.lengthPower, terrain.turbulence, terrain.length, terrain.gradientHeight,
        terrain.alpha, leastExposureHeight);
  }
  return text + Format(
                    "Minimum loads: %s on walls, %s on roofs.\nHalf of each load acts on the windward side, and half "
                    "on the leeward side.\n\n",
                    WriteLeastPressure(wind.minimumWallPressure), WriteLeastPressure(wind.minimumRoofPressure));
}

std::string WriteWorstCaseNote(const WindLogInput& log) {
  const ModelDeviations found = FindModelDeviations(log.structure.blocks);
  std::string reasons;
  for (const auto& [holds, reason] :
       {std::pair(found.severalBlocks, " multiple blocks"), std::pair(found.eccentricRidge, " eccentric ridge lines"),
        std::pair(found.unequalEnds, " unequal hip ends")})
    if (holds) reasons += (reasons.empty() ? "" : " and") + std::string(reason);
  if (reasons.empty() || !HasWorstSlopes(log.structure)) return {};
  return Format("\nWorst-case %s used where there are", log.IsAsce() ? "GCpf" : "CpCg") + reasons +
         ".\nFor these roofs, the column Slope gives the roof slope for which the coefficients were calculated.\nLine "
         "loads are calculated with the real slope of the roof.\n";
}

}  // namespace

std::string WriteLeastPressure(float psf) {
  const std::string entered = Format("%g psf", psf);
  const float stored = Psf(psf);
  return IsMetric() ? entered + Format(" (%.2f kPa)", InKilopascals(stored)) : entered;
}

std::string WriteWindLegend(const WindLogInput& log) {
  return std::string("Legend:\n") + GetSymbols(log) + ExplainColumns(log) + "\nEquations:\n" +
         (log.IsOlder()  ? WriteOlderWindEquations(log)
          : log.IsAsce() ? WriteAsceEquations(log) + "\n" + WriteAsceData(log)
                         : WriteNbcEquations(log) + "\n");
}

std::string WriteWindUnits(const WindLogInput& log) {
  const LogUnits units;
  std::string text = Format("Units: %s, %s, %s\n", units.GetLength(), units.GetForce(), IsMetric() ? "kPa" : "psf");
  if (log.uncoveredRoofs) text += "Parts of roofs that lie inside other blocks have no loads.\n";
  if (HasHipZones(log.structure))
    text +=
        "Wind from a corner: the half of the hip at this corner counts as a windward roof, the other half as a leeward "
        "roof,\nunless this reduces the force.\n";
  const bool hips = std::ranges::any_of(log.structure.blocks, [](const WBlock* block) { return block->HasHip(); });
  if (log.code == WindCode::Nbc && log.IsEnvelope() && hips)
    text += "Suction on hips is reduced so that the force is at least that of load case B on the walls alone.\n";
  return text + WriteWorstCaseNote(log);
}
