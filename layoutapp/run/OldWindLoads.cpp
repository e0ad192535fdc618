#include "layoutapp/run/OldWindLoads.h"

#include <algorithm>
#include <cmath>

#include "building/generation/wind/WindLoads.h"
#include "building/lateral/GeneratedLoads.h"
#include "common/edition/LayoutFeatures.h"
#include "common/units/QuantityText.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float FromAllowableStress = 1 / 0.6f;  // turns loads at allowable stress level into loads at strength level
constexpr int secondsPerHour = 3600;

void RemoveWindLoads(WStructure& structure, bool enteredToo) {
  for (const WLoad* load : FindWindLoads(structure)) {
    if (!enteredToo && load->GetOrigin() != WLoadOrigin::Generated) continue;
    VisitLoadLists(structure, [&](WLoadArray& loads) { loads.RemoveObject(load); });
  }
}

// Returns preferences with which all generated wind loads are generated again, whatever the form selects now.
WLoadGenerationPreferences SelectWindOf(const WStructure& structure, WLoadGenerationPreferences chosen) {
  chosen.SelectKind(WLoadType::Seismic, false);
  chosen.SelectKind(WLoadType::WindShear, true);
  chosen.levels = {1, structure.GetLevelCount()};
  chosen.directionSelector = chosen.axisSelector = 0;
  for (const WLoad* load : FindWindLoads(structure)) {
    if (load->GetOrigin() != WLoadOrigin::Generated) continue;
    chosen.SelectKind(load->GetLoadType(), true);
    if (const auto* wind = dynamic_cast<const WWindLoad*>(load))
      chosen.surfaces[static_cast<size_t>(GetWindSurface(*wind))] = true;
  }
  return chosen;
}

}  // namespace

void AskAboutOldWindLoads(LayoutEditor& editor, const LayoutRunPlace& place) {
  const std::vector<WLoad*> loads = FindWindLoads(editor.GetStructure());
  const bool generated =
      std::ranges::any_of(loads, [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Generated; });
  const WLoadGenerationPreferences preferences = editor.GetContent().generationPreferences,
                                   windAlone = SelectWindOf(editor.GetStructure(), preferences);
  Answer answer = Answer::Cancel;
  if (!loads.empty()) {
    const bool nobodyAnswers = IsHiddenRun();  // true: no user can answer, so the larger loads are assumed
    answer = AskUser({LoadText(LayoutText::OldWindLoads), Severity::Question, Buttons::YesNoCancel});
    if (nobodyAnswers) answer = Answer::Yes;
  }
  // True if wind loads that the user entered on single walls were increased without the user's consent. This happens in
  // programs without a form for such loads, where the user couldn't enter them again.
  bool raised = false;
  const auto keep = [&](const WStructure& structure, WLoad& load) {
    const bool canBeChanged =
        GetLayoutFeatures().framing || std::ranges::find(structure.loads, &load) != structure.loads.end();
    if (answer == Answer::Yes || !canBeChanged)
      load.Scale(FromAllowableStress);
    else
      load.SetFlagBits(WindOfAllowableStress);
    raised |= !canBeChanged;
  };
  // Increases the wind speed of the site to strength level, whatever the user answers, since it is used for the next
  // loads. Undo doesn't restore the old speed, as with all settings that change the site.
  editor.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
    content.structure.site.wind.speed *= std::sqrt(FromAllowableStress);
    if (answer != Answer::Cancel) RemoveWindLoads(content.structure, answer == Answer::No);
    for (WLoad* load : FindWindLoads(content.structure)) keep(content.structure, *load);
    return {};
  });
  if (answer != Answer::Yes) {
    constexpr int OldWindSpeed = 20185;
    const std::string speed = FormatSpeed(editor.GetStructure().site.wind.speed,
                                          IsMetric() ? Scale::Kilometre : Scale::Mile, secondsPerHour, 0, true);
    TellUser(Format(LoadText(OldWindSpeed), speed) +
                 (raised ? " Wind loads that you entered on single walls were multiplied by 1 / 0.60, because the "
                           "design now applies a load factor of 0.60."
                         : ""),
             Severity::Information);
  }
  if (answer != Answer::Yes || !generated) return;
  const auto put = [&](const WLoadGenerationPreferences& chosen) {
    editor.ChangeBeside(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      content.generationPreferences = chosen;
      return {};
    });
  };
  put(windAlone);
  const RunReport report = GenerateLayoutLoads(editor, place);
  put(preferences);
  if (!report.message.empty()) TellUser(report.message, Severity::Information);
}
