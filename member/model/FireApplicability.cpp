#include "member/model/FireApplicability.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "member/model/EditionMembers.h"
#include "member/model/wmember/WMember.h"

namespace {

bool HasBeamUsage(const WMember& member) {
  return member.data.usage == Usage::Beam || member.data.usage == Usage::RoofBeam;
}
bool IsFramed(const WMember& member) {
  const Usage usage = member.data.usage;
  return usage == Usage::FloorJoist || usage == Usage::RoofJoist || usage == Usage::WallStud;
}
bool IsGlulam(const WMember& member) {
  return member.GetMaterialType() == MaterialType::Glulam;
}
// True if the member has several plies. False while their number is open, since a single one may suffice.
bool IsBuiltUp(const WMemberData& data) {
  return data.builtUpFastener != BuiltUpFastener::NoPlies && data.plies[0] > 1 && data.plies[0] != AnyPlies;
}
bool IsBeyondEveryMethod(const WMember& member) {
  return GetEdition().noFireDesign || (member.IsCLT() && HasBeamUsage(member));
}

// Canada: true if the formulas of NBC appendix D are used instead of O86 annex B. For beams and columns the appendix
// has formulas only if they are of glulam (D-2.11).
bool UsesNbcFormulas(const WMember& member, const WGravityDesignSettings& settings) {
  if (!IsCanada() || member.IsCLT() || IsFramed(member)) return false;
  return member.data.usage == Usage::WallPanel || (IsGlulam(member) && settings.FireMethod == 0);
}

bool IsAllowedByOwnRules(const WMember& member, const WGravityDesignSettings& settings) {
  const bool rated = IsUSA() || IsGlulam(member) || (member.IsCLT() && member.IsSlab());
  return settings.FireRatingCheck && rated && !member.IsSteel() && !IsFramed(member) && !IsBeyondEveryMethod(member);
}

}  // namespace

bool IsFireDesignAllowed(const WMember& member, const WGravityDesignSettings& settings) {
  return settings.FireRatingCheck && !IsBeyondEveryMethod(member) && !member.IsSteel() &&
         !(IsCanada() && IsBuiltUp(member.data));
}

bool IsFireDesignApplicable(const WMember& member, const WGravityDesignSettings& settings) {
  const bool allowed = EditionHas(EditionTrait::OwnFireRules) ? IsAllowedByOwnRules(member, settings)
                                                              : IsFireDesignAllowed(member, settings);
  return allowed && !UsesNbcFormulas(member, settings);
}

bool IsFireCheckable(const WMember& member, const WGravityDesignSettings& settings) {
  if (!member.GetMaterial() || IsBeyondEveryMethod(member)) return false;
  const WMemberData& data = member.data;
  const bool isColumn = data.usage == Usage::Column, pemrose = IsPemroseLamMember(member);
  const bool plied = IsCanada()
                         ? IsBuiltUp(data)
                         : data.builtUpFastener != BuiltUpFastener::NoPlies && !HasFireExposure(member, settings);
  if (plied && !pemrose) return false;
  if (IsCanada() && member.IsCLT() && isColumn) return false;
  if (member.IsSteel() && (HasBeamUsage(member) || isColumn)) return false;
  return pemrose || (!EditionHas(EditionTrait::OwnGlulam) && !member.IsSlab());
}

bool HasFireExposure(const WMember& member, const WGravityDesignSettings& settings) {
  return member.HasFireExposure() && IsFireDesignApplicable(member, settings);
}

bool NeedsFireCheck(const WMember& member, const WGravityDesignSettings& settings) {
  return settings.FireRatingCheck && member.HasFireExposure() &&
         (IsFireDesignApplicable(member, settings) || IsFireCheckable(member, settings));
}
