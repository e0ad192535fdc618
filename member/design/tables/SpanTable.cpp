#include "member/design/tables/SpanTable.h"

#include <algorithm>
#include <cmath>

#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/design/MemberDesign.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"

namespace {

constexpr int MostSteps = 200;
constexpr float JoistSpacings[] = {12, 16, 19.2f, 24};  // inches
constexpr int WidestSpacing = 3;

// True if the search for the longest spans has ended: in each span, the shortest length that fails is less than 0.1 mm
// longer than the longest one that passes.
bool AreBracketed(const WMember& member, const std::vector<float>& fail, const std::vector<float>& pass) {
  const float narrow = ToInternalLength(0.1f, Metric, Scale::Millimetre);
  for (int i = 0; i < member.GetSpanCount(); ++i)
    if (member.GetSpanKind(i) == SpanKind::Ordinary && !(pass[i] > 0 && fail[i] > 0 && fail[i] - pass[i] < narrow))
      return false;
  return true;
}

// True if the sheathing of the floor is thinner than 18 mm. Span tables then have no spans for joists at the widest
// spacing, 24 in.
bool IsFloorTooThin(const WMember& member, const DesignSettings& settings) {
  constexpr int thickEnough = 4;  // index of 18 mm in the list of sheathing thicknesses
  if (member.data.usage != Usage::FloorJoist || !member.joist) return false;
  if (settings.gravity.GetVibrationMethodForMaterial(member.GetMaterialType()) == 0)
    return member.joist->sheathing.thicknessIndex < thickEnough;
  const WFloor* floor = member.iJoist.GetFloor(member.HasOwnFloor());
  return floor && floor->subfloor.thickness < ToInternalLength(18, Metric, Scale::Millimetre) - 0.00001f;
}

void SetJoistSpacing(WMember& member, float spacing) {
  const WMember entered(member);
  const float before = member.GetSpacing();
  member.SetSpacing(spacing);
  for (WLoad* load : member.data.loads) {
    // The part of a concentrated load that one joist carries depends on the spacing.
    if (load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive) {
      SetConcentratedLoad(member, *load, GetConcentratedLoad(entered, *load));
      continue;
    }
    // A line load across the joists is stored as the force on one joist.
    const bool acrossJoists = IsEditionLamJoistOnSupport(member, *load);
    if (acrossJoists && before > 0) load->Scale(spacing / before);
    if (acrossJoists || load->GetDistribution() == WDistribution::Area) load->SetTributaryWidth(spacing);
  }
}

WDesign::SpanTableColumn ReadColumn(const WMember& trial, bool found) {
  WDesign::SpanTableColumn column;
  const MemberDesignData* design = trial.GetDesignResults(WDesignResults::Governing);
  for (int i = 0; i < trial.GetSpanCount(); ++i)
    column.spanLengths.push_back(found ? trial.GetSpanLength(i) : SpanNotFound);
  for (int i = 0; i <= trial.GetSpanCount(); ++i)
    column.bearingLengths.push_back(
        found && design && i < std::ssize(design->bearing.supports) ? design->bearing.supports[i].length : 0);
  if (found && design && trial.GetMaterialType() == MaterialType::IJoist)
    for (const IJoistResults::Support& support : design->iJoist.supports)
      column.bearingCodes.push_back(support.webStiffeners ? WebStiffeners::Present : WebStiffeners::None);
  column.uplift = found && design && design->bearing.upliftWarning;
  return column;
}

}  // namespace

void ScaleSpansToTenFeet(WMember& member) {
  float longest = 0;
  for (int i = 0; i < member.GetSpanCount(); ++i)
    if (member.GetSpanKind(i) == SpanKind::Ordinary) longest = std::max(longest, member.GetSpanLength(i));
  if (!(longest > 0)) return;
  const float scale = ToInternalLength(10, Imperial, Scale::Foot) / longest;
  const PlacesInSpans places(member);
  PerSupport locations = member.ComputeSupportLocations();
  const PerSupport old = locations;
  for (int i = 0; i < member.GetSpanCount(); ++i)
    locations[i + 1] = locations[i] + (old[i + 1] - old[i]) * (member.GetSpanKind(i) == SpanKind::Ordinary ? scale : 1);
  member.BuildSupportList(locations, member.GetSpanCount(), member.GetCantilevers());
  places.Follow(member);
}

bool FindMaximumSpans(WMember& member, const DesignSettings& settings) {
  std::vector<float> fail(member.GetSpanCount()), pass(member.GetSpanCount());
  const PlacesInSpans places(member);
  bool hasPassed = false;
  for (int step = 0; step < MostSteps; ++step) {
    MErrorArray ignored;
    const bool designed = DesignMember(member, settings, ignored) == DesignOutcome::Designed;
    const bool passed = designed && member.results.passed;
    hasPassed |= passed;
    // The member can't be designed. If a shorter one has passed before, this one is only too long, and the search
    // continues. Otherwise there is nothing to find.
    if (!designed && !hasPassed) return false;
    if (passed && AreBracketed(member, fail, pass)) return true;
    if (member.StepMaximumSpans(passed, fail, pass)) return true;
    places.Follow(member);
  }
  return false;
}

bool GenerateSpanTable(WMember& member, const DesignSettings& settings, const TableProgress& progress) {
  return GenerateTable(member, settings, progress, [&](const CatalogueChoice& choice, WProduct& product) {
    const int spacings = member.IsJoist() ? static_cast<int>(std::size(JoistSpacings)) : 1;
    bool anything = false;
    for (int i = 0; i < spacings; ++i) {
      WMember trial = MakeTrial(member, choice);
      ScaleSpansToTenFeet(trial);
      if (member.IsJoist()) SetJoistSpacing(trial, ToInternalLength(JoistSpacings[i], Imperial, Scale::Inch));
      const bool made = !member.IsJoist() || i < WidestSpacing || !IsFloorTooThin(trial, settings);
      const bool found = made && FindMaximumSpans(trial, settings);
      anything |= found;
      if (i == 0) {
        product.designKey = 0;
        product.designs = trial.data.product.designs;
        if (product.designs.empty()) product.designs.emplace_back().key = 0;
      }
      WDesign::SpanTableColumn column = ReadColumn(trial, found);
      if (!made) std::ranges::fill(column.spanLengths, SpanNotMade);
      product.designs.front().spanTable.push_back(std::move(column));
    }
    return anything;
  });
}
