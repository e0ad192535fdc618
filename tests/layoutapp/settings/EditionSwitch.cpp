// After a change to other editions of the codes, a building has to be the same as a
// new one that begins with these editions.
#include <gtest/gtest.h>

#include "building/site/FollowSite.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/NewBuilding.h"
#include "tests/building/SmallBuilding.h"
#include "tests/layoutapp/TolvaneTexts.h"

namespace {

struct Site {
  const char* place;
  Importance importance;
  SiteClass siteClass;
};

LayoutSettings Start(const Site& site) {
  LayoutSettings settings;
  settings.buildingDefaults.importance = static_cast<int>(site.importance);
  settings.buildingDefaults.location = FindLocation(site.place);
  settings.buildingDefaults.FollowLocation(settings.design.nbcEdition);
  return settings;
}

LayoutSettings Choose(const LayoutSettings& settings, int codes) {
  LayoutSettingsDraft draft{.settings = settings};
  EXPECT_FALSE(Apply(GetDesignRows(), draft, {.control = DesignPage::Codes, .index = codes}));
  return draft.settings;
}

LayoutContent Begin(const LayoutSettings& settings, const Site& site) {
  LayoutContent content;
  content.settings = settings.GetSaved();
  content.structure = SmallBuilding().structure;
  content.generationPreferences = WLoadGenerationPreferences(settings.buildingDefaults.gravity);
  WBuildingSite& own = content.structure.site;
  ApplySiteDefaults(own, settings, true);
  own.seismic.siteClass = site.siteClass;
  FollowSite(own, SiteEntry::SiteClass, {settings.design, {}, settings.buildingDefaults.location});
  return content;
}

void ExpectTheSameFromAnyEdition(const Site& site) {
  constexpr int codes = 6;  // number of entries in the list of codes
  for (int from = 0; from < codes; ++from)
    for (int to = 0; to < codes; ++to) {
      const LayoutSettings former = Choose(Start(site), from), now = Choose(former, to);
      const LayoutContent expected = Begin(Choose(Start(site), to), site);
      LayoutContent changed = Begin(former, site);
      ApplySettings(changed, now.GetSaved(), [](const std::string&) {});
      const std::string step = Format("%s, codes %d to %d", site.place, from, to);
      EXPECT_EQ(changed.settings.design, expected.settings.design) << step;
      EXPECT_EQ(changed.settings.buildingDefaults, expected.settings.buildingDefaults) << step;
      EXPECT_EQ(changed.generationPreferences.gravityIntensities, expected.generationPreferences.gravityIntensities)
          << step;
      EXPECT_TRUE(changed.structure.site == expected.structure.site) << step;
    }
}

TEST(EditionSwitch, GivesTheSameSettingsAsANewBuilding) {
  const RegionScope canada(REGION::Canada);
  const TolvaneTexts texts;
  for (const Site& site : {Site{"Vancouver (City Hall)", Importance::Normal, SiteClass::D},
                           {"Montréal (City Hall)", Importance::PostDisaster, SiteClass::C},
                           {"Wakefield", Importance::High, SiteClass::E},
                           {"Québec", Importance::Low, SiteClass::F}})
    ExpectTheSameFromAnyEdition(site);
}

}  // namespace
