#include "member/model/joist/WReinforcement.h"

#include <algorithm>
#include <tuple>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/StoredValues.h"
#include "member/model/joist/PanelStiffness.h"
#include "platform/core/Text.h"

WReinforcement::WReinforcement() {
  if (GetEdition().ijoistRuleSet == 7) backSpanLength = ToInternalLength(24, Imperial, Scale::Inch);
  nailSpacing = IsCanada() ? 150.0f : 6.0f;
  nailDiameter = IsCanada() ? 3.33f : 0.131f;
}

bool WReinforcement::Differs(const WReinforcement& other) const {
  const auto choice = [](const WReinforcement& r) {
    return std::tie(r.panel.kind, r.panel.plies, r.panel.structural1, r.panel.thicknessIndex, r.panel.thickness,
                    r.iJoistCutoff, r.backSpanLength, r.nailSpacing, r.kind, r.onlyIfNeeded);
  };
  return choice(*this) != choice(other) || !AreEqual(nailDiameter, other.nailDiameter);
}

std::vector<ReinforcementKind> WReinforcement::GetOfferedKinds() const {
  using Kind = ReinforcementKind;
  std::vector<Kind> kinds{Kind::None, Kind::PanelSidesUnknown, Kind::PanelOneSide};
  if (!iJoistCutoff) kinds.push_back(Kind::PanelTwoSides);
  return kinds;
}

std::vector<int> WReinforcement::GetOfferedThicknesses() const {
  std::vector<int> offered;
  WSSheathing each = panel;
  each.kind = std::max(panel.kind, 0);  // -1: not chosen, counts as the first kind
  for (int i = 0; !iJoistCutoff && i < std::ssize(WSSheathing::Thicknesses); ++i) {
    each.thicknessIndex = i;
    if (IsPanelMade(each)) offered.push_back(i);
  }
  return offered;
}

void WReinforcement::TakeKind(ReinforcementKind chosen) {
  kind = iJoistCutoff && chosen > ReinforcementKind::PanelSidesUnknown ? ReinforcementKind::IJoist : chosen;
}

float WReinforcement::GetLeastBackSpanLength() const {
  return ToInternalLength(iJoistCutoff ? 48 : 24, Imperial, Scale::Inch);
}

std::string WReinforcement::RaiseBackSpanLength() {
  if (backSpanLength >= GetLeastBackSpanLength() - DefaultTolerance) return {};
  backSpanLength = GetLeastBackSpanLength();
  const char* least = IsUSA() ? (iJoistCutoff ? "4 ft" : "2 ft") : (iJoistCutoff ? "1220 mm" : "610 mm");
  return Format(
      "The length of reinforcement on the other side of the support from the cantilever has been reset to %s, the "
      "minimum allowable%s.",
      least, iJoistCutoff ? " for I-joist cutoff reinforcement" : "");
}

const CRuntimeClass& WReinforcement::Class() {
  static const CRuntimeClass& known = RegisterClass({"WReinforcement", 2, nullptr, nullptr});
  return known;
}

void WReinforcement::Serialize(CArchive& archive) {
  panel.Serialize(archive);
  archive& iJoistCutoff& backSpanLength& nailSpacing& kind& onlyIfNeeded;
  if (archive.GetSchema(Class()) >= 2) archive& nailDiameter;
  StoredValues::RequireAll(archive, "a reinforcement", panel.thickness, panel.compositeAction, backSpanLength,
                           nailSpacing, kind, nailDiameter);
}
