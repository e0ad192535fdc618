#include "member/model/EdgeBonding.h"

#include <cmath>

#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Lengths.h"
#include "member/model/EditionMembers.h"
#include "member/model/wmember/WMember.h"

namespace {

float GetWidestBoard(const WMember& member) {
  return member.data.hasLaminationWidth ? member.data.laminationWidth : Inches(10.75f);
}

}  // namespace

bool HasPiecedLaminations(const WMember& member) {
  if (!IsUSA() || member.GetMaterialType() != MaterialType::Glulam || !member.GetWidthRecord()) return false;
  if (IsPemroseLamMember(member) || HasEditionProductFlag(member.GetMaterial(), false)) return false;
  return GetWidestBoard(member) < member.GetWidthValue() - DefaultTolerance;
}

float GetBondedWidth(const WMember& member) {
  const WMemberData& data = member.data;
  if (data.nonEdgeBonded) return 0;
  return member.GetWidthRecord() && AreEqual(data.width.from, data.width.to) ? INFINITY : GetWidestBoard(member);
}

void ResetEdgeBonding(WMember& member) {
  if (IsUSA() && !EditionHas(EditionTrait::NoEdgeBondingChoice))
    member.data.nonEdgeBonded = HasPiecedLaminations(member);
}
