// Finds the quantities of the members for the list of materials.
#include "common/materials/MaterialsList.h"
#include "common/materials/RecordNumbers.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/report/ConceptReports.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/sections/ReportHeader.h"

namespace {

// Returns the number of spaces between studs or joists in a width. A narrower last space counts too,
// unless it is within the tolerance of the plan.
int CountSpaces(double width, double spacing) {
  return static_cast<int>(std::ceil((width - GetPlanTolerance()) / spacing));
}

MaterialsListMember MeasureWall(const ConceptPlan& plan, const BEAM& wall) {
  const PlanSegment top = plan.GetWallSegment(wall);
  const float length = static_cast<float>(PlanAxis(top).length), height = (wall.startHeight + wall.endHeight) / 2;
  return {wall.name,
          wall.locations[1],
          CountSpaces(length, GetCarriedWidth(plan.groups[wall.group])) + 1,
          height,
          Distance(top.from - WPoint(0, 0, wall.startHeight), top.to - WPoint(0, 0, wall.endHeight)),
          Distance(top.from, top.to),
          length * height};
}

MaterialsListMember MeasureJoists(const PlanIndex& index, const JOISTAREA& area) {
  const JoistField field = GetJoistField(index, area);
  const float first = Distance(field.first.from, field.first.to), last = Distance(field.last.from, field.last.to);
  const float width = static_cast<float>(field.GetPlanWidth() / field.GetCrossSlopeCosine());
  return {area.name,
          std::max(first, last),
          CountSpaces(width, GetCarriedWidth(index.plan.groups[area.group])) + (area.cornerCount == 4),
          (first + last) / 2,
          Distance(field.first.from, field.last.from),
          Distance(field.first.to, field.last.to),
          (first + last) / 2 * width,
          IsQuadPlanar(GetJoistAreaCorners(index, area))};
}

MaterialsListMember ComputeFramingQuantities(const PlanIndex& index, PlanItem item) {
  const ConceptPlan& plan = index.plan;
  switch (item.kind) {
    case PlanItemKind::JoistArea: return MeasureJoists(index, plan.joistAreas[item.slot]);
    case PlanItemKind::Wall: return MeasureWall(plan, plan.verticals[item.slot]);
    case PlanItemKind::Beam:
      return {plan.GetName(item), Distance(plan.GetSegment(item).from, plan.GetSegment(item).to)};
    default: return {plan.GetName(item), plan.verticals[item.slot].locations[1]};
  }
}

MaterialsListGroup DescribeGroup(const BuildingDesign& design, const PlanIndex& index, int slot) {
  const DesignGroupRecord& record = design.plan.groups[slot];
  const GroupOutcome& outcome = design.GetOutcome(slot);
  MaterialsListGroup group;
  group.name = record.name;
  group.usage = record.kind == Usage::RoofBeam ? Usage::Beam : record.kind;
  group.databaseFile = record.databaseFile;
  if (const MaterialEntry* file = GetMaterialData().OpenDatabaseFile(record.databaseFile)) {
    group.species = FindRecordPosition(*file, record.species);
    group.grade = GetGradePosition(*file, record.species, record.grade);
  }
  group.designed = record.designed;
  group.loaded = outcome.section || outcome.failed;
  if (outcome.section && outcome.passed && IsReported(record)) {
    group.section = outcome.sectionPosition;
    group.b = outcome.section->GetSection()->b;
    group.d = outcome.section->GetSection()->d;
    group.plies = std::max(outcome.section->plies, 1);
    if (FindGroupMaterial(record)->materialType == MaterialType::Steel)
      group.shape = GetSectionText(*outcome.section, record.kind);
  }
  for (PlanItem member : GetGroupMembers(design.plan, slot))
    group.members.push_back(ComputeFramingQuantities(index, member));
  return group;
}

}  // namespace

std::string WriteConceptMaterials(const BuildingDesign& design, const std::string& documentPath) {
  const PlanIndex index(design.plan);
  std::vector<MaterialsListGroup> groups;
  for (int slot : design.plan.groups.Slots()) groups.push_back(DescribeGroup(design, index, slot));
  ReportSection header;
  WriteListingHeader(design.settings, documentPath, header);
  return RenderText(header) + WriteMaterialsList(groups, GetMaterialData());
}
