#include "layoutapp/run/OldWindLoads.h"

#include <algorithm>
#include <cmath>

#include "building/generation/wind/WindLoads.h"
#include "common/units/QuantityText.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float FromAllowableStress = 1 / 0.6f;  // the load factor of ASCE 7-16 for wind
constexpr int secondsPerHour = 3600;

bool IsWind(const WLoad& load) {
  return load.GetLoadType() == WLoadType::WindCladding || load.GetLoadType() == WLoadType::WindShear ||
         load.GetLoadType() == WLoadType::WindUplift;
}

void RemoveWindLoads(WLoadArray& loads, bool enteredToo) {
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (IsWind(*loads[i]) && (enteredToo || loads[i]->GetOrigin() == WLoadOrigin::Generated))
      loads.RemoveObject(loads[i]);
}

void RaiseEnteredLoads(WLoadArray& loads) {
  for (WLoad* load : loads)
    if (IsWind(*load)) load->Scale(FromAllowableStress);
}

// For all that was generated, whatever the form selects by now.
WLoadGenerationPreferences SelectWindOf(const WStructure& structure, WLoadGenerationPreferences chosen) {
  chosen.SelectKind(WLoadType::Seismic, false);
  chosen.SelectKind(WLoadType::WindShear, true);
  chosen.levels = {1, structure.GetLevelCount()};
  chosen.directionSelector = chosen.axisSelector = 0;
  for (const WLoad* load : structure.loads) {
    if (!IsWind(*load) || load->GetOrigin() != WLoadOrigin::Generated) continue;
    chosen.SelectKind(load->GetLoadType(), true);
    if (const auto* wind = dynamic_cast<const WWindLoad*>(load))
      chosen.surfaces[static_cast<size_t>(GetWindSurface(*wind))] = true;
  }
  return chosen;
}

bool HasWindLoads(const WLoadArray& loads) {
  for (const WLoad* load : loads)
    if (IsWind(*load)) return true;
  return false;
}

}  // namespace

void AskAboutOldWindLoads(LayoutEditor& editor, const LayoutRunPlace& place) {
  const WLoadArray& loads = editor.GetStructure().loads;
  const bool generated = std::ranges::any_of(
      loads, [](const WLoad* load) { return IsWind(*load) && load->GetOrigin() == WLoadOrigin::Generated; });
  const WLoadGenerationPreferences preferences = editor.GetContent().generationPreferences,
                                   windAlone = SelectWindOf(editor.GetStructure(), preferences);
  Answer answer = Answer::Cancel;
  if (HasWindLoads(loads)) {
    const bool nobodyAnswers = IsHiddenRun();  // larger loads, then
    answer = AskUser({LoadText(LayoutText::OldWindLoads), Severity::Question, Buttons::YesNoCancel});
    if (nobodyAnswers) answer = Answer::Yes;
  }
  // Whatever becomes of the loads: the next ones are made for a speed at strength level. As with settings that change
  // the site, undo doesn't lead back.
  editor.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
    content.structure.site.wind.speed *= std::sqrt(FromAllowableStress);
    if (answer != Answer::Cancel) RemoveWindLoads(content.structure.loads, answer == Answer::No);
    if (answer == Answer::Yes) RaiseEnteredLoads(content.structure.loads);
    return {};
  });
  if (answer != Answer::Yes) {
    constexpr int OldWindSpeed = 20185;
    const std::string speed = FormatSpeed(editor.GetStructure().site.wind.speed,
                                          IsMetric() ? Scale::Kilometre : Scale::Mile, secondsPerHour, 0, true);
    TellUser(Format(LoadText(OldWindSpeed), speed), Severity::Information);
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
