// Input of the two forces of a member and of their durations: which forces the
// member takes, their labels, and their signs.
#include <cmath>

#include "connection/app/hosting/BinderoMessages.h"
#include "connection/app/input/MemberInput.h"
#include "connection/app/input/MemberInputTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace Form = MemberInputForm;
namespace Text = MemberInputText;

namespace {

constexpr float NoForce = 1e-5f;  // kN; a smaller force counts as 0
// In kN. In some materials the program removes the withdrawal force of a screw, since the standard has no resistance
// for it. The user is told if that force was greater than this.
constexpr float NoticeableForce = 0.001f;
// Forces in kN. If the user enters a smaller force, it was probably meant in kN
// or kips where the program expects pounds.
constexpr float UsualGravity = 0.45f, UsualPull = 0.1f;
constexpr int StandardDuration = 1, ShorterDuration = 2;  // indices in the list of load durations of both countries

// The input field for a force in kN or pounds; on a ledger, for a force in kN per metre or pounds per foot.
struct ForceField {
  explicit ForceField(bool perLength)
      : field{.kind = perLength ? Quantity::LineLoad : Quantity::Force,
              .style = {.force = IsMetric() ? Scale::Kilonewton : Scale::Pound,
                        .length = IsMetric() ? Scale::Metre : Scale::Foot,
                        .precision = IsMetric() ? 2 : 0}},
        length(perLength ? Scale::Metre : 1) {}

  std::string Write(float force) const { return force == 0 ? "" : field.Write(force / length); }
  Refusal Take(const FieldEntry& entry, float& force) const {
    force = 0;
    if (Trim(entry.text).empty()) return {};
    const Refusal refusal = TakeQuantity(entry, field, force);
    force *= length;
    return refusal;
  }

  QuantityField field;
  // For a force per length, the worksheet stores the force on 1 m. So this is 1 m in stored units, by which the force
  // is divided or multiplied. For other forces it is 1.
  float length;
};

int GetFirstDurationCode() {
  return IsCanada() ? ConnectionDuration::LongTerm : ConnectionDuration::Permanent;
}

ChoiceList ListDurations(int code, bool applies) {
  const int selected = applies ? code - GetFirstDurationCode() : -1;
  if (IsCanada()) return ListTexts({Text::CanadaPermanent, Text::Standard, Text::ShortTerm}, selected);
  return ListTexts({Text::USPermanent, Text::TenYears, Text::TwoMonths, Text::SevenDays, Text::TenMinutes}, selected);
}

int GetLoadsCaption(bool perLength) {
  if (perLength) return IsMetric() ? Text::ForcePerMetre : Text::ForcePerFoot;
  if (IsMetric()) return IsCanada() ? Text::FactoredLoadsMetric : Text::USLoadsMetric;
  return IsCanada() ? Text::FactoredLoadsImperial : Text::USLoads;
}

bool IsFraming(JoinedKind kind) {
  return kind == JoinedKind::Column || kind == JoinedKind::Beam || kind == JoinedKind::Joist;
}

// Returns the numbers of the texts that label the two forces of a member, such as "Force X" and "Force Y".
std::pair<int, int> GetForceLabels(const MemberLayout& layout, int member) {
  if (layout.upliftGravityLabels) return {Text::Uplift, Text::Gravity};
  const bool swapped = layout.code[TopologyCode::Offset] ? member > 0 : layout.swapForceLabels;
  if (swapped) return {Text::ForceY, Text::ForceX};
  if (layout.singleForce) return {Text::Force, Text::Force};
  return {Text::ForceX, Text::ForceY};
}

}  // namespace

JointMemberInput::LoadRules JointMemberInput::GetLoadRules(const Joined& joined) const {
  const MemberLayout& layout = GetLayout();
  LoadRules rules;
  std::tie(rules.label1, rules.label2) = GetForceLabels(layout, joined.index);
  if (IsFraming(joined.kind)) {
    rules.takesForce2 = !joined.item.isMainMember;
    rules.takesForce1 = rules.takesForce2 && !(joined.index > 0 && ExcludesWithdrawal());
  } else if (joined.kind == JoinedKind::WoodMain) {
    rules.takesForce2 = !layout.overlapList && !layout.code[TopologyCode::Skewed];
  } else {
    rules.takesForce2 = joined.kind != JoinedKind::Concrete;
  }
  return rules;
}

// True for lag screws in structural composite lumber in Canada: CSA O86 has no withdrawal resistance for them.
bool JointMemberInput::ExcludesWithdrawal() const {
  if (!IsCanada() || !design_.GetConnector()->IsLagScrewConnector() || GetLayout().shapes.size() < 2) return false;
  const MaterialDatabase* main = GetDatabase(GetJoined(0).material);
  return main && main->material.materialType == MaterialType::SCL;
}

void JointMemberInput::RemoveWithdrawal() {
  if (!ExcludesWithdrawal()) return;
  bool noticeable = false;
  for (int member = 1; member < std::ssize(GetLayout().shapes); ++member)
    noticeable |= std::exchange(GetJoined(member).load.force1, 0.0f) > NoticeableForce;
  if (noticeable) TellUser(LoadText(BinderoMessage::NoWithdrawalInSCL), Severity::Information);
}

void JointMemberInput::SetDefaultDurations(const Joined& joined) {
  const bool horizontal = GetLoadRules(joined).label1 == Text::ForceX;
  joined.load.duration1 = GetFirstDurationCode() + (horizontal ? ShorterDuration : StandardDuration);
  joined.load.duration2 = GetFirstDurationCode() + StandardDuration;
}

bool JointMemberInput::HasValidLoad(const Joined& joined) const {
  const LoadRules rules = GetLoadRules(joined);
  const float x = joined.load.force1, y = joined.load.force2;
  if (!rules.takesForce2 || GetLayout().code[TopologyCode::Offset]) return true;
  if (!rules.takesForce1) return y != 0;
  if (x == 0 && y == 0) return false;
  return GetLayout().signedLoads || (x > -NoForce && (rules.label2 == Text::Gravity ? y > -NoForce : y >= NoForce));
}

FieldStates JointMemberInput::DescribeLoads() const {
  const Joined joined = GetSelected();
  const LoadRules rules = GetLoadRules(joined);
  const CPointLoad& load = joined.load;
  const bool perLength = GetLayout().code[TopologyCode::LedgerAndConcrete];
  return {
      ShowControl(Form::LoadsGroup).WithCaption(LoadText(GetLoadsCaption(perLength))).EnabledIf(rules.takesForce2),
      ShowText(Form::Force2, ForceField(perLength).Write(load.force2))
          .WithCaption(LoadText(rules.label2))
          .EnabledIf(rules.takesForce2),
      ShowChoices(Form::Duration2, ListDurations(load.duration2, rules.takesForce2)).EnabledIf(rules.takesForce2),
      ShowText(Form::Force1, ForceField(false).Write(load.force1))
          .WithCaption(LoadText(rules.label1))
          .EnabledIf(rules.takesForce1),
      ShowChoices(Form::Duration1, ListDurations(load.duration1, rules.takesForce1)).EnabledIf(rules.takesForce1),
  };
}

Refusal JointMemberInput::ApplyLoads(const FieldEntry& entry) {
  const Joined joined = GetSelected();
  if (entry.control == Form::Duration1) joined.load.duration1 = GetFirstDurationCode() + entry.index;
  if (entry.control == Form::Duration2) joined.load.duration2 = GetFirstDurationCode() + entry.index;
  if (entry.control != Form::Force1 && entry.control != Form::Force2) return {};

  const bool second = entry.control == Form::Force2;
  float force = 0;
  if (Refusal refusal = ForceField(second && GetLayout().code[TopologyCode::LedgerAndConcrete]).Take(entry, force))
    return refusal;
  if (force < 0 && !GetLayout().signedLoads) return LoadText(second ? Text::NoUplift : Text::NoCompression);
  if (force != 0 && std::abs(force) < (second ? UsualGravity : UsualPull))
    TellUser(LoadText(Text::SmallForce), Severity::Information);
  (second ? joined.load.force2 : joined.load.force1) = IsFraming(joined.kind) ? std::abs(force) : force;
  return {};
}

int JointMemberInput::GetForcePrompt(int control) const {
  using namespace MemberInputPrompt;
  const Joined joined = GetSelected();
  const LoadRules rules = GetLoadRules(joined);
  const bool side = joined.kind == JoinedKind::WoodSide || joined.kind == JoinedKind::SteelSide;
  const bool second = control == Form::Force2;
  switch (second ? rules.label2 : rules.label1) {
    case Text::Gravity: return Gravity;
    case Text::Uplift: return Uplift;
    case Text::Force: return AlongMember;
    case Text::ForceX: return !second ? Pullout : side ? AlongSideMember : Horizontal;
    default: return !second ? Vertical : joined.kind == JoinedKind::WoodMain ? AlongMainMember : GravityAcross;
  }
}
