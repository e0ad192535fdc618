#include "member/checks/openings/GlulamAtHoles.h"

#include <algorithm>

#include "common/units/Units.h"
#include "member/checks/csa/LoadDuration.h"
#include "member/checks/csa/Shear.h"
#include "member/checks/tqr/Bending.h"
#include "member/checks/tqr/Shear.h"

float GlulamAtHole::GetDuration(LoadEffect effect, const WeightedPoint& at) const {
  if (IsUSA()) return run_.Combination(entry_).durationFactor;
  const float ownWeight = at.ownWeight * candidate_.weight / run_.curves[entry_].deadFactor;
  return CSALoadDuration(run_, candidate_, entry_, effect, span_, at.x, ownWeight).factor;
}

GlulamAtHole::Value GlulamAtHole::ResistShear(const WeightedPoint& shear, bool notched) const {
  const float duration = GetDuration(LoadEffect::Shear, shear);
  if (IsUSA()) return {TQRGrossShearResistance(TQRCase(run_, candidate_, entry_), notched), duration};
  return {CSAGrossShearResistance(CSACase(run_, candidate_, entry_), duration), duration};
}

GlulamAtHole::Value GlulamAtHole::BendingStrength(const WeightedPoint& moment) const {
  constexpr float phi = 0.9f;
  const bool positive = moment.Total(candidate_.weight) >= 0;
  const float duration = GetDuration(LoadEffect::Moment, moment);
  if (IsUSA()) return {TQRBendingStrength(TQRCase(run_, candidate_, entry_), SectionAxis::Strong, positive), duration};
  const CSACase design(run_, candidate_, entry_);
  return {phi * design.BendingStrength(positive) * duration *
              design.SystemFactor(ModificationFactors::BendingAndShear) *
              design.ServiceFactor(ModificationFactors::Bending),
          duration};
}

// Returns the strength perpendicular to grain. In the US it has the same factors as shear, like radial tension. In
// Canada kmod of DIN 1052 takes the place of a resistance factor.
GlulamAtHole::Value GlulamAtHole::TensionStrength(const WeightedPoint& shear, const WeightedPoint& moment) const {
  constexpr float kmod = 0.7f;
  const float strength = candidate_.grade.Ftp;
  const float duration = std::min(GetDuration(LoadEffect::Shear, shear), GetDuration(LoadEffect::Moment, moment));
  if (IsUSA()) return {strength * TQRCase(run_, candidate_, entry_).Adjust(TQRValue::Shear), duration};
  const CSACase design(run_, candidate_, entry_);
  return {kmod * strength * duration * design.ServiceFactor(ModificationFactors::TensionPerp), duration};
}
