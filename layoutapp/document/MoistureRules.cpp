#include "layoutapp/document/MoistureRules.h"

#include <cmath>

#include "building/walls/WallQueries.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using WallWhere::Test;

bool HasAny(const WWallArray& walls, std::initializer_list<Test> tests) {
  for (const Test& test : tests)
    if (!walls.MatchIndices(test).empty()) return true;
  return false;
}

bool HasWallsForDryServiceOnly(const WWallArray& walls) {
  using namespace WallWhere;
  if (IsCanada())
    return HasAny(walls, {HasMaterial(SheathingMaterial::Osb), HasMaterial(SheathingMaterial::GypsumBoardTypeX)});
  return HasAny(walls, {HasClass(SheathingClass::Fibreboard), HasClass(SheathingClass::Gypsum)});
}

bool HasWallsForDryLumberOnly(const WWallArray& walls) {
  using namespace WallWhere;
  if (IsCanada()) return HasAny(walls, {HasMaterial(SheathingMaterial::GypsumBoardTypeX)});
  return HasAny(walls, {HasClass(SheathingClass::Fibreboard), HasClass(SheathingClass::Gypsum),
                        HasClass(SheathingClass::Lumber)});
}

}  // namespace

std::vector<std::string> FitMoistureToWalls(LayoutContent& content) {
  using enum LayoutDesignSettings::MoistureTime;
  LayoutDesignSettings& settings = content.settings.design;
  const WWallArray& walls = content.structure.walls;
  std::vector<std::string> notes;
  if (!settings.IsDry(InService) && HasWallsForDryServiceOnly(walls)) {
    const float wet = std::exchange(settings.moisture[InService], settings.GetDryLimit(InService));
    notes.push_back(FormatNumbered(LoadText(IsCanada() ? LayoutText::DryServiceCanada : LayoutText::DryServiceUS),
                                   std::lround(settings.moisture[InService] * 100), std::lround(wet * 100)));
  }
  if (!settings.IsDry(AtFabrication) && HasWallsForDryLumberOnly(walls) &&
      settings.distribution == ForceSharing::ByStiffness && !settings.woodOnlySeismic) {
    settings.woodOnlySeismic = settings.woodOnlyForGreen = true;
    notes.push_back(LoadText(IsCanada() ? LayoutText::GreenLumberCanada : LayoutText::GreenLumberUS));
  }
  return notes;
}
