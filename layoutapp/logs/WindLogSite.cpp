// The parts of the wind log on procedures and site.
#include "building/generation/wind/HipRoofs.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteTexts.h"
#include "building/site/SiteWind.h"
#include "common/text/TextLists.h"
#include "common/units/Tolerances.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"

namespace {

const std::string Rule = std::string(83, '-') + "\n";

const char* GetMainProcedure(const WindLogInput& log) {
  if (log.IsOlder()) return GetOlderWindProcedure(log);
  const bool since2015 = log.settings.IsNbcAtLeast(2015);
  if (log.settings.windMethod == WWindMethod::General && log.wind.dynamic) return "NBC 4.1.7.8 dynamic procedure";
  switch (log.settings.windMethod) {
    case WWindMethod::General:
      return since2015 ? "NBC 4.1.7.3 static procedure, Cp and h for any building from 4.1.7.5"
                       : "NBC 4.1.7 static procedure, Commentary Figure I-15";
    case WWindMethod::LowRise:
      return since2015 ? "NBC 4.1.7.3 static procedure, CpCg and h for low buildings from 4.1.7.6"
                       : "NBC 4.1.7 static procedure, Commentary Figure I-7";
    case WWindMethod::AsceGeneral: return "ASCE 7-16 Directional Procedure for buildings of all heights (Ch. 27)";
    case WWindMethod::AsceLowRise: return "ASCE 7-16 Envelope Procedure for low-rise buildings (Ch. 28)";
    case WWindMethod::None: break;
  }
  return "";
}

const char* GetComponentProcedure(const WindLogInput& log) {
  if (log.IsOlder()) return GetOlderWindProcedure(log);
  if (log.IsAsce()) {
    const auto follows = [&](const char* figure) {
      return std::ranges::any_of(log.steps, [=](const auto& each) { return each.figure == figure; });
    };
    if (!follows("30.5-1")) return "ASCE 7 Ch. 30 Part 1 (h <= 60 ft.)";
    return follows("30.3-1") ? "ASCE 7 Ch. 30 Part 1 (h <= 60 ft.) and Part 3 (h > 60 ft.)"
                             : "ASCE 7 Ch. 30 Part 3 (h > 60 ft.)";
  }
  if (log.settings.IsNbcAtLeast(2015)) return log.IsEnvelope() ? "NBC Figure 4.1.7.6.-B" : "NBC 4.1.7.5.(4)";
  return log.IsEnvelope() ? "NBC Commentary Figure I-8" : "NBC Commentary Figure I-15";
}

bool HasEccentricRidge(const WBlock& block) {
  for (const Side side : {Side::North, Side::East}) {
    const auto first = block.GetDistanceToRidge(side), second = block.GetDistanceToRidge(Opposite(side));
    if (first && second && !AreEqual(*first, *second)) return true;
  }
  return false;
}
bool HasUnequalEnds(const WBlock& block) {
  const auto isEnd = [&](Side side) { return block.panels[side].type != WRoofPanelType::Plane; };
  return std::ranges::any_of(std::array{Side::North, Side::East}, [&](Side side) {
    return isEnd(side) && isEnd(Opposite(side)) && block.panels[side].type != block.panels[Opposite(side)].type;
  });
}

std::string WriteModelWarnings(const WindLogInput& log) {
  if (!log.IsEnvelope()) return {};
  const WBlockArray& blocks = log.structure.blocks;
  const ModelDeviations found = FindModelDeviations(blocks);
  std::string lines;
  if (found.severalBlocks) lines += "    It has multiple blocks. \n";
  if (found.eccentricRidge) lines += "    It has eccentric ridge lines.\n";
  if (IsCanada() && blocks.HasHipRoof()) lines += "    Hip ends are treated as if they were side panels.\n";
  if (found.unequalEnds && !HasHipZones(log.structure))
    lines += "    It has unequal hip or gable ends on opposing sides of a block.\n";
  if (lines.empty()) return {};
  const char* figure = log.IsAsce()                      ? "ASCE 7 Figure 28.3-1"
                       : log.settings.IsNbcAtLeast(2015) ? "NBC Figure 4.1.7.6.-A"
                                                         : "NBC Commentary Figure I-7";
  return Format("\n\nThis building does not conform strictly to the model shown in %s:\n", figure) + lines;
}

std::string WriteHill(const WWindData& wind) {
  if (wind.topography == Topography::None) return {};
  const LogUnits units;
  const char* place = wind.topography != Topography::Escarpment ? "from crest"
                      : wind.upwindOfCrest                      ? "below crest"
                                                                : "above crest";
  const auto write = [&](float length) { return units.WriteLength(length) + " " + units.GetLength(); };
  return Format("Hill: %s; Height = %s; Length = %s; %s %s\n",
                GetListText("topography", static_cast<int>(wind.topography)), write(wind.hillHeight),
                write(wind.hillLength), write(wind.crestDistance), place);
}

// Writes the data of the second load case, in which wind rotates the building: the share of the full wind, and the
// eccentricities. Flexible buildings use the eccentricities entered for them, if any.
std::string WriteCases(const WindLogInput& log) {
  if (!log.settings.HasWindCases()) return {};
  const LogUnits units;
  const WWindData& wind = log.wind;
  const auto write = [&](size_t direction) {
    const float entered = wind.eccentricity[direction];
    return wind.flexible && entered > 0 ? units.WriteLength(entered) + " " + units.GetLength()
                                        : Format("%g%%", 100 * wind.eccentricityRatio[direction]);
  };
  const std::string kind =
      wind.flexible ? "Flexible building (dynamic analysis)\n" : "Rigid building - Static analysis\n";
  if (!NeedsPartialWind(log.structure, log.settings))
    return kind + "Case 2 Loads are not needed for light-frame buildings of one or two stories (ASCE 7 27.3.5)\n";
  return kind + Format("Case 2 Loads at %.0f%%\nEccentricity  N-S loads = %s, E-W loads = %s\n", 100 * wind.case2Share,
                       write(0), write(1));
}

std::string WriteAsceSite(const WindLogInput& log) {
  constexpr int secondsPerHour = 3600;
  constexpr float usualConstant = 0.00256f;
  const WWindData& wind = log.wind;
  std::string text =
      "V   = " + FormatSpeed(wind.speed, IsMetric() ? Scale::Kilometre : Scale::Mile, secondsPerHour, 1, true) + "\n" +
      WriteHill(wind) + Format("Exposure  = %c\n", 'A' + wind.exposure) + WriteCases(log) +
      Format("Ground Elevation: = %.0f feet\n", wind.groundElevation);
  if (!RelativeEqual(wind.pressureConstant, usualConstant))
    text += Format(
        "\nThe velocity pressure is calculated with the constant %.5f from the file of the building. This\nconstant is "
        "higher than the 0.00256 of ASCE 7, which is on the safe side.\n",
        wind.pressureConstant);
  return text;
}

std::string WriteTerrain(const WindLogInput& log) {
  if (log.wind.exposure == 0) return "Terrain = Open\n";
  if (!IsOpenTerrain(log.wind, log.structure.blocks.GetHighestRoof(WRoofHeight::Ridge))) return "Terrain = Rough\n";
  return Format("Terrain = Open, as rough terrain reaches only %g km upwind (NBC 4.1.7.3)\n", log.wind.terrainDistance);
}

std::string WriteNbcSite(const WindLogInput& log) {
  const WWindData& wind = log.wind;
  return Format("Importance factor Iw = %.2f\nVelocity pressure q = %3.3f kPa\n", wind.importanceFactor,
                wind.pressure) +
         WriteHill(wind) + WriteTerrain(log) + WriteCases(log);
}

}  // namespace

ModelDeviations FindModelDeviations(const WBlockArray& blocks) {
  const auto any = [&](bool (*is)(const WBlock&)) {
    return std::ranges::any_of(blocks, [=](const WBlock* block) { return is(*block); });
  };
  return {blocks.GetSize() > 1, any(HasEccentricRidge), any(HasUnequalEnds)};
}

std::string WriteWindProcedures(const WindLogInput& log) {
  return Rule + std::string(32, ' ') + "WIND LOAD GENERATION\nMWFRS Procedure: " + GetMainProcedure(log) +
         "\nC&C Procedure: " + GetComponentProcedure(log) + WriteModelWarnings(log) + "\n" + Rule + "\n";
}

std::string WriteWindSite(const WindLogInput& log) {
  const bool openings = log.settings.IsNbcAtLeast(2015);
  return Format("SITE INFORMATION\n%s = %s\nInternal gust factor Cgi = %.3f\nOccupancy = %s\n",
                openings ? "Openings" : "Enclosure", GetOpeningsText(log.wind.openings, log.settings.nbcEdition),
                log.wind.internalGustFactor, Trim(GetImportanceText(log.structure.site))) +
         (log.IsOlder()  ? WriteOlderWindSite(log)
          : log.IsAsce() ? WriteAsceSite(log)
                         : WriteNbcSite(log)) +
         "\n";
}
