#include "member/records/DesignGroupValues.h"

#include <cmath>

#include "common/materials/RecordNumbers.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/records/FromRecords.h"

namespace {

constexpr float Given = 0.001f;

const SectionEntry* FindFoundSection(const DesignGroupRecord& group) {
  const MaterialEntry* file = group.section >= 0 ? GetMaterialData().OpenDatabaseFile(group.databaseFile) : nullptr;
  if (!file) return nullptr;
  return GetSectionRecord(*file, FindRecordPosition(*file, group.species),
                          GetGradePosition(*file, group.species, group.grade), group.section);
}

float GetDeckPieceWidth(const DesignGroupRecord& group) {
  if (group.depthFrom > Given && AreEqual(group.depthFrom, group.depthTo)) return group.depthFrom;
  if (const SectionEntry* found = FindFoundSection(group)) return found->d;
  return group.depthTo > Given ? group.depthTo : ToInternalLength(8, Imperial, Scale::Inch);
}

}  // namespace

const MaterialEntry* FindGroupMaterial(const DesignGroupRecord& group) {
  return GetMaterialData().FindMaterialOfMember(MapUsageToDatabaseType(group.kind), {.material = group.materialName});
}

bool CanHaveFireDesign(const DesignGroupRecord& group) {
  return !group.builtUp && !IsFramingGroup(group.kind);
}

bool UsesFireDesign(const DesignGroupRecord& group, const WGravityDesignSettings& settings) {
  return settings.FireRatingCheck && CanHaveFireDesign(group) && group.fireExposure != 0;
}

float GetRecordSectionDepth(const DesignGroupRecord& group) {
  if (!IsPanelGroup(group.kind)) return group.spacing;
  const MaterialEntry* material = FindGroupMaterial(group);
  switch (material ? material->materialType : MaterialType::None) {
    case MaterialType::CLT: return GetUnitWidth();
    case MaterialType::Glulam: return GetDeckPieceWidth(group);
    default: return group.spacing;
  }
}

float ConceptMemberPlanLength(const BEAM& member, const std::function<WPoint(const GRIDPOINT&)>& locate) {
  const WPoint first = locate(member.points.front()), last = locate(member.points.at(member.spanCount));
  return std::hypot(last.x - first.x, last.y - first.y);
}
