#include <algorithm>
#include <utility>

#include "memberapp/ui/diagrams/ResultDiagrams.h"

void DiagramChoice::SelectCombination(int combination) {
  combination_ = std::max(combination, 0);
  if (combination_ > 0 && !onlyOne_) shown_[static_cast<size_t>(DiagramKind::LoadEnvelope)] = true;
}

void DiagramChoice::ShowKnownDeflection(bool onlyLive) {
  using enum DeflectionCurve;
  if (onlyLive) {
    if (deflectionCurve != Live) beforeCamber_ = std::exchange(deflectionCurve, Live);
  } else if (const DeflectionCurve before = std::exchange(beforeCamber_, Live); deflectionCurve == Live) {
    deflectionCurve = before;
  }
}

void DiagramChoice::Toggle(DiagramKind kind) {
  if (onlyOne_) shown_.fill(false);
  bool& shown = shown_[static_cast<size_t>(kind)];
  shown = !shown;
}

// Switches between one diagram and all. The one that stays is the load envelope
// if it is shown, or else the first diagram.
void DiagramChoice::ToggleOnlyOne() {
  onlyOne_ = !onlyOne_;
  if (!onlyOne_) return ShowAll();
  using enum DiagramKind;
  for (const DiagramKind kind : {LoadEnvelope, Reaction, Shear, Bending, Deflection})
    if (IsShown(kind)) return Toggle(kind);
}
