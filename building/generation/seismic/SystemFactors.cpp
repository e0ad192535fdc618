#include "building/generation/seismic/SystemFactors.h"

#include <algorithm>

#include "building/lateral/ForceCase.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingPeriods.h"
#include "building/structure/PieceRulesOnLine.h"
#include "common/edition/LayoutFeatures.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {
// The materials in the shear walls of one direction.
struct WallMaterials {
  bool others = false;      // US: materials other than wood panels
  bool gypsum = false;      // Canada: gypsum board on any wall
  bool gypsumOnly = false;  // Canada: a wall with gypsum board alone
  bool mixed = false;       // Canada: a wall with gypsum board on one side and wood panels on the other
  bool unsuited = false;    // Canada: gypsum board on a wall that doesn't transfer forces around openings
};

// US: true if the design may not count this side in any segment of the wall, because the wood
// panels on the other side are too narrow.
bool IsLeftOut(const WShearWall& wall, int side, const PieceRules& rules) {
  if (!IsUSA() || !wall.sides.at(1 - side).IsBlockedWoodPanel()) return false;
  const auto isExcluded = [&](int piece) {
    return IsSideExcluded(wall, side, WForceGroup::Seismic, piece, rules) == SideExclusion::AspectRatio;
  };
  if (isExcluded(AnyPiece)) return true;
  const int pieces = static_cast<int>(GetPieces(wall).size());
  for (int piece = 0; piece < pieces; ++piece)
    if (!isExcluded(piece)) return false;
  return pieces > 0;
}

// Canada: true if this side is gypsum board that resists earthquakes. O86 11.8.8 excludes it in buildings of more than
// four storeys, in high storeys and walls, and in damp service.
bool IsGypsumThatCounts(const WShearWall& wall, int side, const PieceRules& rules) {
  const SheathingSide& own = wall.sides.at(side);
  if (!own.HasSheathing() || own.sheathing.GetDesignClass() != SheathingClass::Gypsum) return false;
  const std::optional<SideExclusion> excluded = IsSideExcluded(wall, side, WForceGroup::Seismic, AnyPiece, rules);
  return excluded != SideExclusion::GypsumTooHigh && excluded != SideExclusion::GypsumOnManyLevels &&
         excluded != SideExclusion::GypsumDamp;
}

void AddWall(const WShearWall& wall, const PieceRules& rules, WallMaterials& materials) {
  const auto is = [](const SheathingSide& side, SheathingClass which) {
    return side.HasSheathing() && side.sheathing.GetDesignClass() == which;
  };
  // Only wood panels and fibreboard transfer forces around openings.
  const bool transfers = wall.type == WallType::ForceTransfer && !wall.openings.empty();
  const auto resists = [&](int index) {
    const SheathingSide& side = wall.sides.at(static_cast<size_t>(index));
    const bool isOther = is(side, SheathingClass::Fibreboard) ||
                         (!transfers && (is(side, SheathingClass::Gypsum) || is(side, SheathingClass::Lumber)));
    return isOther && !IsLeftOut(wall, index, rules);
  };
  materials.others |= resists(0) || resists(1);

  const SheathingSide &outer = wall.sides[0], &inner = wall.sides[1];
  const bool gypsumOutside = IsGypsumThatCounts(wall, 0, rules), gypsumInside = IsGypsumThatCounts(wall, 1, rules);
  if (!gypsumOutside && !gypsumInside) return;
  materials.gypsum = true;
  const auto isGypsumOrBare = [&](const SheathingSide& side) {
    return !side.HasSheathing() || is(side, SheathingClass::Gypsum);
  };
  materials.gypsumOnly |= isGypsumOrBare(outer) && isGypsumOrBare(inner);
  materials.mixed |= is(gypsumOutside ? inner : outer, SheathingClass::WoodPanel);
  materials.unsuited |= !transfers;
}

// Returns the settings with which all materials are found. Callers check the setting `woodOnlySeismic` themselves.
LayoutDesignSettings CountAllMaterials(LayoutDesignSettings settings) {
  settings.woodOnlySeismic = false;
  return settings;
}

WallMaterials FindMaterials(const WStructure& structure, const LayoutDesignSettings& settings, int direction) {
  const LayoutDesignSettings all = CountAllMaterials(settings);
  const int category = GetWallCategory(structure.site, all);
  WallMaterials materials;
  for (int line = 0; line < std::ssize(structure.lines); ++line) {
    if (structure.lines[line].GetOrientation() != GetLineOrientation(direction)) continue;
    for (const int index : structure.lines[line].walls) {
      const WShearWall& wall = *structure.walls.GetAt(index);
      if (wall.IsShearWall() && !wall.IsProprietary())
        AddWall(wall, GetPieceRules(structure, all, category, line, wall.level), materials);
    }
  }
  return materials;
}

struct Factors {
  float R = 0, second = 0;  // R and Cd, or Rd and Ro
};

// A change to the factors that the code permits or requires, with the question that asks the engineer for it.
struct Rule {
  RunQuestion question;
  RunAnswer safe;
  bool (*applies)(const WallMaterials&, const Factors&, bool woodOnly);
  Factors factors;               // applied if the answer is Yes
  std::optional<bool> woodOnly;  // the new value of `woodOnlySeismic` if the answer is No
};

std::vector<Rule> GetRules(const WStructure& structure, const LayoutDesignSettings& settings) {
  constexpr RunAnswer Yes = RunAnswer::Yes, No = RunAnswer::No;
  if (IsUSA()) {
    if (settings.seismicStandard != LoadStandard::Asce7) return {};
    static constexpr float low = 2.5f;
    const SystemFactors wood = GetLightFrameFactors(structure.site.seismic.system, false),
                        others = GetLightFrameFactors(structure.site.seismic.system, true);
    return {{RunQuestion::RaiseReduction,
             No,
             [](const WallMaterials& walls, const Factors& own, bool) {
               return !walls.others && (own.R <= low || own.second <= low);
             },
             {wood.R, wood.Cd},
             {}},
            {RunQuestion::RaiseReductionMixed,
             No,
             [](const WallMaterials& walls, const Factors& own, bool woodOnly) {
               return walls.others && woodOnly && (own.R <= low || own.second <= low);
             },
             {wood.R, wood.Cd},
             false},
            {RunQuestion::LowerReduction,
             Yes,
             [](const WallMaterials& walls, const Factors& own, bool woodOnly) {
               return walls.others && !woodOnly && (own.R > low || own.second > low);
             },
             {others.R, others.Cd},
             true}};
  }
  // Questions whether to change the entered Rd and Ro to the values of NBC table 4.1.8.9, and when they are asked.
  std::vector<Rule> rules{{RunQuestion::RaiseRd,
                           No,
                           [](const WallMaterials& walls, const Factors& own, bool) {
                             return !walls.gypsum && (own.R <= 2 || own.second <= 1);
                           },
                           {3, 1.7f},
                           {}},
                          {RunQuestion::RaiseRdMixed,
                           No,
                           [](const WallMaterials& walls, const Factors& own, bool woodOnly) {
                             return walls.gypsum && (own.R <= 2 || own.second <= 1) && (woodOnly || !walls.unsuited);
                           },
                           {3, 1.7f},
                           false},
                          {RunQuestion::LowerRdGypsum,
                           Yes,
                           [](const WallMaterials& walls, const Factors& own, bool woodOnly) {
                             return !woodOnly && walls.unsuited && walls.gypsumOnly && (own.R > 2 || own.second > 1.7f);
                           },
                           {2, 1.7f},
                           true},
                          {RunQuestion::LowerRdMixed,
                           Yes,
                           [](const WallMaterials& walls, const Factors& own, bool woodOnly) {
                             return !woodOnly && walls.unsuited && walls.mixed && !walls.gypsumOnly && own.R > 2;
                           },
                           {2, 0},
                           true}};
  // NBC 4.1.8.11 from 2015: asks for a lower Rd if shear lines are more than 30 m apart. The roof
  // between them then deflects more than the walls.
  const float widest = ToInternalLength(30, Metric, Scale::Metre);
  const float spacing = std::max(GetShearLineSpacing(structure, 0), GetShearLineSpacing(structure, 1));
  if (settings.IsNbcAtLeast(2015) && structure.GetLevelCount() == 1 && spacing > widest)
    rules.push_back({RunQuestion::LowerRdWideRoof,
                     Yes,
                     [](const WallMaterials& walls, const Factors& own, bool woodOnly) {
                       return !woodOnly && walls.unsuited && walls.gypsumOnly && own.R > 1.5f;
                     },
                     {1.5f, 0},
                     {}});
  return rules;
}

// Returns the directions in which this rule changes something.
std::vector<int> FindDirections(const WStructure& structure, const LayoutDesignSettings& settings, const Rule& rule) {
  const WSeismicData& data = structure.site.seismic;
  std::vector<int> directions;
  for (int direction : {0, 1}) {
    const auto index = static_cast<size_t>(direction);
    const Factors own{data.R[index], IsUSA() ? data.Cd[index] : data.overstrength[index]};
    if (rule.applies(FindMaterials(structure, settings, direction), own, settings.woodOnlySeismic))
      directions.push_back(direction);
  }
  return directions;
}

// Lists the walls that require a lower Rd because only gypsum board resists
// there, as "A-1, C-2 (level 1), A-1 (level 2)".
std::string NameGypsumWalls(const WStructure& structure, const LayoutDesignSettings& settings,
                            const std::vector<int>& directions) {
  const LayoutDesignSettings all = CountAllMaterials(settings);
  const auto isGypsumOrBare = [](const SheathingSide& side) {
    return !side.HasSheathing() || side.sheathing.GetDesignClass() == SheathingClass::Gypsum;
  };
  std::string names;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    std::string onLevel;
    const PieceRules rules = GetPieceRules(structure, all, GetWallCategory(structure.site, all), -1, level);
    for (const WShearWall* wall : structure.walls) {
      const bool isAlong = std::ranges::any_of(
          directions, [&](int direction) { return wall->GetOrientation() == GetLineOrientation(direction); });
      if (wall->level != level || !isAlong || !wall->IsShearWall() || wall->IsProprietary() ||
          !(IsGypsumThatCounts(*wall, 0, rules) || IsGypsumThatCounts(*wall, 1, rules)) ||
          !std::ranges::all_of(wall->sides, isGypsumOrBare))
        continue;
      AppendName(onLevel, wall->GetBaseName());
    }
    if (!onLevel.empty()) AppendToList(names, onLevel + Format(" (level %d)", level));
  }
  return names;
}

// Describes how much larger the loads become with the lower factors of this rule.
std::string DescribeIncrease(const WSeismicData& seismic, const Rule& rule, const std::vector<int>& directions) {
  float times = 1;
  for (const int direction : directions) {
    const auto index = static_cast<size_t>(direction);
    const bool setsRo = IsCanada() && rule.factors.second > 0;
    times = std::max(
        times, seismic.R[index] / rule.factors.R * (setsRo ? seismic.overstrength[index] / rule.factors.second : 1));
  }
  return AreEqual(times, 1)
             ? "the calculated drifts larger"
             : "the seismic loads " + FormatNumber(times, 2, TRUNCATION_STYLE::RemoveZeros) + " times as large";
}

OpenQuestion MakeQuestion(const WStructure& structure, const LayoutDesignSettings& settings, const Rule& rule,
                          const std::vector<int>& directions) {
  const std::string northSouth = "N\u2011S", eastWest = "E\u2011W";  // with hyphens that don't break the line
  const std::string names = directions.size() == 2    ? northSouth + " and " + eastWest
                            : directions.front() == 0 ? northSouth
                                                      : eastWest;
  const bool frame = structure.site.seismic.system == FrameSystem::BuildingFrame;
  // US: true if R fits the walls and only Cd is too low, so that the program would underestimate the drifts.
  const bool onlyDrifts =
      IsUSA() && std::ranges::all_of(directions, [&](int direction) {
        return AreEqual(structure.site.seismic.R.at(static_cast<size_t>(direction)), rule.factors.R);
      });
  // If gypsum board doesn't resist earthquakes, the loads are much smaller and the wood panels resist all of them. This
  // is as safe, so Enter gives this answer, unless some walls have gypsum board alone.
  const bool isWoodEnough = rule.question == RunQuestion::LowerReduction || rule.question == RunQuestion::LowerRdMixed;
  return {rule.question,
          {names, FormatNumber(rule.factors.R, 1), FormatNumber(rule.factors.second, 1),
           frame ? "building frame systems" : "bearing wall systems",
           rule.question == RunQuestion::LowerRdGypsum ? NameGypsumWalls(structure, settings, directions) : "",
           rule.safe == RunAnswer::Yes ? DescribeIncrease(structure.site.seismic, rule, directions) : ""},
          onlyDrifts ? RunAnswer::Yes : rule.safe,
          isWoodEnough && !onlyDrifts ? RunAnswer::No : RunAnswer::Yes};
}
}  // namespace

bool HasOtherMaterials(const WStructure& structure, const LayoutDesignSettings& settings, int direction) {
  // Programs without design input don't know the materials of the walls, and assume wood panels alone.
  if (!GetLayoutFeatures().designInput) return false;
  const WallMaterials materials = FindMaterials(structure, settings, direction);
  return !settings.woodOnlySeismic && (IsUSA() ? materials.others : materials.gypsum);
}

std::vector<OpenQuestion> FindSystemQuestions(const WStructure& structure, const LayoutDesignSettings& settings,
                                              SeismicRun earthquake) {
  // For frequent earthquakes the code itself gives the factors, so there is nothing to ask.
  if (earthquake == SeismicRun::Frequent) return {};
  std::vector<OpenQuestion> questions;
  for (const Rule& rule : GetRules(structure, settings))
    if (const std::vector<int> directions = FindDirections(structure, settings, rule); !directions.empty())
      questions.push_back(MakeQuestion(structure, settings, rule, directions));
  return questions;
}

void SettleSystemFactors(WStructure& structure, LayoutDesignSettings& settings, SeismicRun earthquake,
                         const RunAnswers& answers) {
  if (earthquake == SeismicRun::Frequent) return;
  WSeismicData& data = structure.site.seismic;
  const LayoutDesignSettings asked = settings;
  const WStructure before = structure;
  for (const Rule& rule : GetRules(before, asked)) {
    const std::vector<int> directions = FindDirections(before, asked, rule);
    if (directions.empty()) continue;
    if (GetAnswer(answers, MakeQuestion(before, asked, rule, directions)) != RunAnswer::Yes) {
      // The setting changes only if the user has answered this question.
      if (rule.woodOnly && answers.contains(rule.question)) settings.woodOnlySeismic = *rule.woodOnly;
      continue;
    }
    for (const int direction : directions) {
      const auto index = static_cast<size_t>(direction);
      data.R[index] = rule.factors.R;
      if (rule.factors.second > 0) (IsUSA() ? data.Cd : data.overstrength)[index] = rule.factors.second;
    }
  }
}

std::optional<float> FindLowerFactor(const WStructure& structure, const LayoutDesignSettings& settings,
                                     SeismicRun earthquake) {
  if (earthquake == SeismicRun::Frequent) return {};
  for (const Rule& rule : GetRules(structure, settings))
    // Skips rules without `woodOnly`: they may still apply because the engineer has declined them on purpose. If the
    // engineer declines a rule with `woodOnly`, a setting changes, and the rule doesn't apply any more.
    if (rule.safe == RunAnswer::Yes && rule.woodOnly && !FindDirections(structure, settings, rule).empty())
      return rule.factors.R;
  return {};
}
