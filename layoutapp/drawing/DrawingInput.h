#pragma once
// What plan and elevation are described from.
#include <algorithm>

#include "common/edition/LayoutFeatures.h"
#include "common/settings/layout/LayoutOptions.h"
#include "common/settings/layout/LoadFilter.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutSelection.h"
#include "layoutapp/document/LayoutView.h"

struct BuildingDesignResults;
struct FramingLoads;

struct DrawingInput {
  const LayoutContent& content;
  const LayoutSelection& selection;
  const LayoutOptions& options;
  const LayoutView& view;
  // Results for the building as it is: its design, or else its forces alone. Null without either.
  const BuildingDesignResults* results = nullptr;
  const FramingLoads* framingLoads = nullptr;  // likewise, from above
  LayoutFeatures features = GetLayoutFeatures();

  const LayoutDesignSettings& GetDesignSettings() const { return content.settings.design; }
  bool Shows(LoadDisplay::Group group, LoadOption option) const {
    return content.settings.loadDisplay.Shows(group, option);
  }
  // With the method of the wind loads that are there, be it another than will be used next.
  LayoutDesignSettings GetSettingsOfWind() const {
    LayoutDesignSettings settings = GetDesignSettings();
    const auto hasMethod = [](const WLoad* load) { return load->GetWindMethod() != WWindMethod::None; };
    const WLoadArray& loads = content.structure.loads;
    if (const auto found = std::ranges::find_if(loads, hasMethod); found != loads.end())
      settings.windMethod = (*found)->GetWindMethod();
    return settings;
  }
  // The second wind case, which only higher buildings have.
  bool ShowsPartialLoads() const {
    return GetSettingsOfWind().HasWindCases() && Shows(LoadDisplay::Plan, LoadOption::Partial) &&
           !Shows(LoadDisplay::Plan, LoadOption::Full) && content.structure.loads.HasPartialWindCase();
  }
  // Which older methods don't have.
  bool ShowsMinimumLoads() const {
    return !GetSettingsOfWind().HasOlderWind() && Shows(LoadDisplay::Plan, LoadOption::Minimum) &&
           !Shows(LoadDisplay::Plan, LoadOption::Seismic);
  }
  // The largest force in each place of the plan, from whatever side.
  bool ShowsCriticalOnly() const {
    return content.action == LayoutAction::Loads && content.settings.loadDisplay.criticalOnly;
  }
  // The largest forces, where the user chooses no side from which they come.
  bool ShowsEitherSide(LoadDisplay::Group group) const {
    return Shows(group, LoadOption::Governing) || (group == LoadDisplay::Plan && ShowsCriticalOnly());
  }
  LoadFilter MakeFilter(LoadDisplay::Group group, WFaceIndex face = WFaceIndex::South) const {
    const LayoutAction action = content.action;
    return {.display = content.settings.loadDisplay,
            .design = content.settings.design,
            .group = group,
            .face = face,
            .form = action == LayoutAction::Generation ? LoadFilter::Form::Generation
                    : action == LayoutAction::Loads    ? LoadFilter::Form::Loads
                                                       : LoadFilter::Form::Other,
            .hasPartialLoads = ShowsPartialLoads()};
  }
};
