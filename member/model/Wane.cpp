#include "member/model/Wane.h"

#include <algorithm>

#include "common/units/Units.h"
#include "member/model/wmember/WMember.h"

bool CanHaveWane(const WMember& member) {
  if (!IsUSA() || member.GetMaterialType() != MaterialType::Glulam) return false;
  if (member.GetGrade()) return member.GetGrade()->CanContainWane();
  const auto hasGrade = [](const SpeciesEntry& species) {
    return std::ranges::any_of(species.grades, &GradeEntry::CanContainWane);
  };
  return member.GetSpecies() ? hasGrade(*member.GetSpecies())
                             : std::ranges::any_of(member.GetMaterial()->GetSpecies(), hasGrade);
}
