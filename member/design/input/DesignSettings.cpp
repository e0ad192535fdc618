#include "member/design/input/DesignSettings.h"

#include "common/settings/WSSettings.h"

DesignSettings GetDesignSettings(const WSSettings& settings) {
  return {settings.gravity,       settings.analysis, false, static_cast<Layup>(settings.preferences.GlulamGradeType),
          settings.editionValues, settings.defaults};
}
