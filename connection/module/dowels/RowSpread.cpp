#include "connection/module/dowels/RowSpread.h"

#include <algorithm>
#include <vector>

#include "common/connections/CMaterial.h"
#include "connection/module/host/JointReport.h"

namespace {

struct SpreadWarning {
  int glulam, sawn;
};
constexpr SpreadWarning InMembers{774, 775}, InFacePlate{776, 778}, InSidePlate{777, 779};

// Across the grain of one member, between the outermost fasteners.
struct MemberSpread {
  const IMember* member;
  float spread;
};

bool Shrinks(const IMember& member) {
  return member.materialType != MaterialType::Plywood;
}

// TQR table 12.5.1F for glulam, 12.5.1.3 for sawn lumber.
float GetGreatestSpread(const IMember& member, const DowelTask& task) {
  const bool dryGlulam = member.IsGlulam() && task.member.serviceCode == ServiceCode::USDry;
  return (!dryGlulam ? 5 : task.isLagScrew ? 6 : 10) * Inch;
}

bool IsTooWide(const MemberSpread& held, const DowelTask& task) {
  constexpr float Rounding = 0.01f;
  return Shrinks(*held.member) && held.spread > GetGreatestSpread(*held.member, task) + Rounding;
}

// A row that stands at an angle to the grain holds the wood against shrinking as several rows do.
std::vector<MemberSpread> GetSpreadUnderPlate(const DowelTask& task, const DowelLayout& layout) {
  const float spread = layout.GetRowSpread();
  const float acrossGrain = layout.GetRowLength() * std::sin(task.angle) + spread * std::cos(task.angle);
  return {{&task.member, std::max(spread, acrossGrain)}};
}

// The spreads of the members that are loaded along their grain and that the other one keeps from shrinking.
std::vector<MemberSpread> GetSpreadsOfMembers(const DowelTask& task, const DowelLayout& layout) {
  const DowelJointForm& form = task.form;
  const bool mainLoaded = !task.IsPerpendicularOnly();
  const bool sideLoaded = form.woodSideMember && !IsNil(form.woodSideMember->parallelLoad);
  const float share = form.angled ? std::abs(std::cos(task.angle)) : 1;
  MemberSpread main{&task.member, share * layout.GetRowSpread()};
  MemberSpread side{form.woodSideMember, share * layout.GetRowLength()};
  if (form.angled || (form.reversesRows && !mainLoaded && sideLoaded)) std::swap(main.spread, side.spread);

  // The two halves of a splice shrink alike.
  if (form.woodSideMember && form.twoLoadedEnds && Shrinks(*form.woodSideMember)) return {};
  std::vector<MemberSpread> spreads;
  if (mainLoaded || (form.angled && sideLoaded)) spreads.push_back(main);
  if (sideLoaded) spreads.push_back(side);
  return spreads;
}

}  // namespace

void ReportRowSpread(JointReport& report, const DowelTask& task, const DowelLayout& layout, PlateRole role) {
  const bool both = task.form.checksBothMembers;
  const SpreadWarning& warning = both ? InMembers : role == PlateRole::Side ? InSidePlate : InFacePlate;
  const std::vector<MemberSpread> spreads =
      both ? GetSpreadsOfMembers(task, layout) : GetSpreadUnderPlate(task, layout);
  for (const bool glulam : {false, true}) {
    const auto warns = [&](const MemberSpread& held) {
      return held.member->IsGlulam() == glulam && IsTooWide(held, task);
    };
    if (std::ranges::none_of(spreads, warns)) continue;
    report.Line(6, glulam ? warning.glulam : warning.sawn);
    report.NewLine();
  }
}

void ReportHeightAboveSeat(JointReport& report, const DowelTask& task, const DowelLayout& layout, float lowest) {
  constexpr int HangsFromBolts = 1246;
  const float height = lowest + layout.GetRowSpread();
  const bool isToldOfRows =
      std::ranges::any_of(GetSpreadUnderPlate(task, layout), [&](const auto& held) { return IsTooWide(held, task); });
  if (isToldOfRows || !IsTooWide({&task.member, height}, task)) return;
  report.Line(6, HangsFromBolts, report.Length(height, JointQuantity::PlateSize));
  report.NewLine();
}
