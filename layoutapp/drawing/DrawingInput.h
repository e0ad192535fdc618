#pragma once
// All that the plan and the elevation depend on.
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
  // Results for the present building: of its design, or of its forces only. Null if there are none.
  const BuildingDesignResults* results = nullptr;
  const FramingLoads* framingLoads = nullptr;  // loads from above on framing members; null if there are none
  LayoutFeatures features = GetLayoutFeatures();

  const LayoutDesignSettings& GetDesignSettings() const { return content.settings.design; }
  bool Shows(LoadDisplay::Group group, LoadOption option) const {
    return content.settings.loadDisplay.Shows(group, option);
  }
  // Returns the design settings with the method of the existing wind loads. The settings may
  // already have another one for the next loads.
  LayoutDesignSettings GetSettingsOfWind() const {
    LayoutDesignSettings settings = GetDesignSettings();
    const auto hasMethod = [](const WLoad* load) { return load->GetWindMethod() != WWindMethod::None; };
    const WLoadArray& loads = content.structure.loads;
    if (const auto found = std::ranges::find_if(loads, hasMethod); found != loads.end())
      settings.windMethod = (*found)->GetWindMethod();
    return settings;
  }
  // True if the second wind case is shown, which only high buildings have.
  bool ShowsPartialLoads() const {
    return GetSettingsOfWind().HasWindCases() && Shows(LoadDisplay::Plan, LoadOption::Partial) &&
           !Shows(LoadDisplay::Plan, LoadOption::Full) && content.structure.loads.HasPartialWindCase();
  }
  // True if minimum wind loads are shown. Older methods have none.
  bool ShowsMinimumLoads() const {
    return !GetSettingsOfWind().HasOlderWind() && Shows(LoadDisplay::Plan, LoadOption::Minimum) &&
           !Shows(LoadDisplay::Plan, LoadOption::Seismic);
  }
  // True if each place of the plan shows its largest force from any side.
  bool ShowsCriticalOnly() const {
    return content.action == LayoutAction::Loads && content.settings.loadDisplay.criticalOnly;
  }
  // True if the largest forces are shown instead of those from one side.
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
