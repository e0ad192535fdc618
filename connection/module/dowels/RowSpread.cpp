#include "connection/module/dowels/RowSpread.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "common/connections/CMaterial.h"
#include "connection/module/host/JointReport.h"

namespace {

struct SpreadWarning {
  int glulam, sawn;
};
constexpr SpreadWarning InMembers{774, 775}, InFacePlate{776, 778}, InSidePlate{777, 779};

// The distance between the outermost fasteners of a member, perpendicular to grain.
struct MemberSpread {
  const IMember* member;
  float spread;
};

bool Shrinks(const IMember& member) {
  return member.materialType != MaterialType::Plywood;
}

bool IsTooWide(const MemberSpread& held, const DowelTask& task) {
  constexpr float Rounding = 0.01f;
  return held.spread > GetGreatestSpread(*held.member, task.member.serviceCode, task.isLagScrew) + Rounding;
}

// Returns how far apart the fasteners of each member are, perpendicular to grain. Only includes members that are loaded
// parallel to grain, and whose shrinkage the other member restrains.
std::vector<MemberSpread> GetSpreadsOfMembers(const DowelTask& task, const DowelLayout& layout) {
  const DowelJointForm& form = task.form;
  const bool mainLoaded = !task.IsPerpendicularOnly();
  const bool sideLoaded = form.woodSideMember && !IsNil(form.woodSideMember->parallelLoad);
  const float share = form.angled ? std::abs(std::cos(task.angle)) : 1;
  MemberSpread main{&task.member, share * layout.GetRowSpread()};
  MemberSpread side{form.woodSideMember, share * layout.GetRowLength()};
  if (form.angled || (form.reversesRows && !mainLoaded && sideLoaded)) std::swap(main.spread, side.spread);

  // The two members of a splice lie in one line and shrink alike, so neither restrains the shrinkage of the other.
  if (form.woodSideMember && form.twoLoadedEnds && Shrinks(*form.woodSideMember)) return {};
  std::vector<MemberSpread> spreads;
  if (mainLoaded || (form.angled && sideLoaded)) spreads.push_back(main);
  if (sideLoaded) spreads.push_back(side);
  return spreads;
}

}  // namespace

// Returns how far apart the outermost dowels in this member may be, perpendicular to its grain. If they are further
// apart, the steel plate or the other member restrains the shrinkage of the wood, which may split. The limits are those
// of TQR table 12.5.1F for dry glulam, and of 12.5.1.3 for other wood.
float GetGreatestSpread(const IMember& member, int serviceCode, bool isLagScrew) {
  if (!Shrinks(member)) return std::numeric_limits<float>::infinity();
  const bool dryGlulam = member.IsGlulam() && serviceCode == ServiceCode::USDry;
  return (!dryGlulam ? 5 : isLagScrew ? 6 : 10) * Inch;
}

void WriteSpreadWarning(JointReport& report, PlateRole role, const IMember& member) {
  const SpreadWarning& warning = role == PlateRole::Side ? InSidePlate : InFacePlate;
  report.Line(6, member.IsGlulam() ? warning.glulam : warning.sawn);
  report.NewLine();
}

void ReportRowSpread(JointReport& report, const DowelTask& task, const DowelLayout& layout) {
  const std::vector<MemberSpread> spreads = GetSpreadsOfMembers(task, layout);
  for (const bool glulam : {false, true}) {
    const auto warns = [&](const MemberSpread& held) {
      return held.member->IsGlulam() == glulam && IsTooWide(held, task);
    };
    if (std::ranges::none_of(spreads, warns)) continue;
    report.Line(6, glulam ? InMembers.glulam : InMembers.sawn);
    report.NewLine();
  }
}
