#include "building/walls/WShearWall.h"

#include <algorithm>
#include <span>

#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"
#include "platform/core/NewestForm.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

const CRuntimeClass& WShearWall::Class() {
  static const CRuntimeClass& known =
      RegisterClass({"WShearWall", GetNewestForm<WShearWall>(), &WFrame::Class(), nullptr});
  return known;
}

bool ProprietaryWall::operator==(const ProprietaryWall& other) const {
  if (notDesigned != other.notDesigned) return false;
  for (int i : {0, 1}) {
    if (!AreEqual(deflection[i], other.deflection[i])) return false;
    if (!notDesigned && !AreEqual(capacity[i], other.capacity[i])) return false;
  }
  return true;
}

WShearWall::WShearWall() {
  ends[0].holddown = ends[1].holddown = DefaultRestraint;
  BuildMemberModel(nullptr);
}

int GetStandardWallText(int wallKind) {
  static constexpr int us[] = {20038, 20039, 20040, 20046, 20047, 20048, 22227, 21074, 21075, 21076};
  static constexpr int canada[] = {20049, 20259, 20054, 20055, 20056, 0, 0, 21227, 21228, 0};
  static constexpr int braced[] = {21056, 21057};
  const bool isBraced = IsForBracedWalls();
  const std::span<const int> texts = isBraced ? std::span<const int>(braced) : IsCanada() ? canada : us;
  return wallKind >= 0 && wallKind < std::ssize(texts) ? texts[wallKind] : 0;
}

WShearWall::WShearWall(int wallKind, int o86Year) : WFrame(wallKind, o86Year) {
  if (const int text = GetStandardWallText(wallKind)) name = LoadText(text);
  using enum WallType;
  static constexpr std::array types{Segmented,  Perforated,    NotShearWall, Segmented,  NotShearWall,
                                    Perforated, ForceTransfer, Segmented,    Perforated, ForceTransfer};
  type = wallKind >= 0 && wallKind < std::ssize(types) ? types[wallKind] : Unset;
  if (type == NotShearWall) holddownArrangement = HolddownArrangement::None;
  if (type == Perforated && IsCanada()) {
    type = Segmented;
    holddownArrangement = HolddownArrangement::WhereRequired;
  }
  if (wallKind >= 7) standardWall = wallKind;
  ends[0].holddown = ends[1].holddown = DefaultRestraint;
  BuildMemberModel(nullptr);
}

WShearWall::WShearWall(const WShearWall& other) : WFrame(), WallEntries() {
  *this = other;
}

WShearWall& WShearWall::operator=(const WShearWall& other) {
  if (this == &other) return *this;
  WFrame::operator=(other);
  WallEntries::operator=(other);
  AdoptParts();
  return *this;
}

void WShearWall::AdoptParts() {
  studModel.results.frame = this;
  loads.SetSecondOwnerOfAll(this);
}

float WShearWall::GetProprietaryCapacity(WForceGroup group) const {
  return proprietary.notDesigned ? 0 : proprietary.capacity.at(static_cast<int>(group));
}

void WShearWall::SetName(const std::string& newName) {
  name = newName;
  DescribeStud();
}

std::string WShearWall::GetBaseName() const {
  const size_t dash = name.rfind('-');
  return dash == std::string::npos || dash < 3 ? name : name.substr(0, dash);
}

void WShearWall::LeaveDesignGroup() {
  standardWall = -1;
  standardWallName.clear();
}

void WShearWall::StopResisting() {
  // A proprietary wall has anchors of its own. It loses them here, and gets the default hold-downs instead.
  if (IsProprietary()) ends[0].holddown = ends[1].holddown = DefaultRestraint;
  type = WallType::NotShearWall;
  holddownArrangement = HolddownArrangement::None;
  LeaveDesignGroup();
}

void WShearWall::DescribeStud() {
  studModel.data.description = Format(" %s F%d - Stud Model", GetBaseName(), level);
}

void WShearWall::BuildMemberModel(const WMember* member) {
  WMemberData& data = studModel.data;
  studModel.results.frame = this;
  data.specialKind = SpecialKind::FrameModel;
  studModel.SetHasEndPoints(true);  // also set for studs that are read from files
  DescribeStud();
  if (member) {
    data.databaseType = member->data.databaseType;
    data.usage = member->data.usage;
    data.product.SetFrom(data.databaseType, member->data.product);
    data.width = member->data.width;
    data.depth = member->data.depth;
    return;
  }
  const float width = ToInternalLength(1.5f, Imperial, Scale::Inch),
              depth = ToInternalLength(5.5f, Imperial, Scale::Inch);
  studModel.SetWidth(width, SizeForm::Actual);
  studModel.SetDepth(depth, SizeForm::Actual);
  data.width = {width, width};
  data.depth = {depth, depth};
}

void WShearWall::FollowPoints(WPointArray& copy) {
  WFrame::FollowPoints(copy);
  studModel.FollowPoints(copy);
  for (WLoad* load : loads) load->FollowPoints(copy);
}

bool WallEntries::HasArrangementInEveryLibrary() {
  return IsCanada();
}

void WShearWall::Serialize(CArchive& archive) {
  WFrame::Serialize(archive);
  const int schema = archive.GetSchema(Class());
  const ProprietaryWall entered = proprietary;
  DescribeStud();
  // Values that don't count are stored as 0. Otherwise the rigidity of a former
  // proprietary wall would be read as a deflection.
  if (archive.IsStoring()) {
    if (proprietary.notDesigned && !IsProprietary()) proprietary = {};
    if (proprietary.notDesigned) proprietary.capacity = {};
  }
  ArchiveFields(archive, *this, schema);
  if (archive.IsStoring()) {
    proprietary = entered;
    return;
  }
  ConvertRead(archive, schema);
  DescribeStud();
  AdoptParts();
}

namespace {

// Converts the fibreboard of older US files to the present materials and nails.
void ConvertFibreboard(SheathingSide& side) {
  if (side.sheathing.material == SheathingMaterial::FibreboardRegular)
    side.sheathing.material = SheathingMaterial::Fibreboard;
  if (side.sheathing.material != SheathingMaterial::Fibreboard) return;
  float& thickness = side.sheathing.thickness;
  const bool open = IsNearZero(thickness), thin = thickness <= 0.5f + DefaultTolerance;
  if (!open) thickness = thin ? 0.5f : 25 / 32.0f;
  if (AreEqual(side.fastening.edgeSpacing, 6)) side.fastening.edgeSpacing = 4;
  side.fastening.kind = FastenerKind::RoofingNail;
  side.fastening.size = open ? 0 : thin ? 1 : 2;
}

}  // namespace

void WShearWall::ConvertRead(const CArchive& archive, int schema) {
  const bool library = archive.context.libraryForm;
  const auto* defaults = archive.context.Borrow<WallReadingDefaults>();
  if (!library && schema < 2) blockIndex = 0;
  if (!library && schema < 6) ends[0].holddown = ends[1].holddown = DefaultRestraint;
  // Proprietary walls have anchors of their own.
  if (library && IsProprietary()) ends[0].holddown = ends[1].holddown = NoRestraint;
  if (!library && schema < 12 && defaults && defaults->tiedowns)
    ends[0].tiedownComponents = ends[1].tiedownComponents = DefaultRestraint;
  // Older files don't describe tie-down rods, so these get their default values.
  // Rods of the first level reach further down.
  const auto makeRods = [&](auto& sides) {
    for (auto& side : sides) side.tiedown = WTiedownConfiguration(level);
  };
  if (!library && schema < 12) makeRods(ends);
  if (!library && archive.GetSchema(WOpening::Class()) < 4)
    for (WOpening& opening : openings) makeRods(opening.sides);
  const bool hasOldFibreboard = library ? archive.context.libraryVersion < 1011 : schema < 12;
  if (IsUSA() && hasOldFibreboard) {
    for (SheathingSide& side : sides) ConvertFibreboard(side);
  }
  if (!studModel.GetMaterial()) return;  // unknown material: keeps the stored sizes
  const IProduct& stud = studModel.data.product;
  const bool gradeIsGone = stud.GetSpecies() && !stud.GetGrade() && !stud.GetGradeName().empty();
  if (gradeIsGone && !stud.GetSpecies()->grades.empty()) {
    constexpr int GradeIsGone = 20195;
    const std::string former = stud.GetGradeName();
    const std::string weakest = std::ranges::min_element(stud.GetSpecies()->grades, {}, &GradeEntry::E)->name;
    studModel.SetGrade(weakest);
    NoteConversion(archive, Format(LoadText(GradeIsGone), former, weakest));
  }
  if (studModel.GetWidthValue() <= 0) studModel.SetWidth(ToInternalLength(2, Imperial, Scale::Inch), SizeForm::Actual);
  if (studModel.GetDepthValue() <= 0 && defaults) studModel.SetDepth(defaults->studDepth, SizeForm::Actual);
  if (IsUSA() || !studModel.data.product.HasCustomSection()) return;
  if (studModel.data.width.to <= DefaultTolerance) {
    studModel.ClearWidth();
    studModel.ClearSection();
    studModel.data.width = studModel.data.depth = {};
  } else {
    studModel.SetWidth(studModel.data.width.to, SizeForm::Actual);
    studModel.SetDepth(studModel.data.depth.from, SizeForm::Actual);
  }
}

std::array<WOpeningSide, 2> WShearWall::GetNewOpeningSides(
    const std::function<bool(int holddown)>& hasAnchorBolt) const {
  std::array<WOpeningSide, 2> made{ends[1], ends[0]};
  for (int side : {0, 1}) {
    made[side].endStuds = ends[side].endStuds;
    made[side].tiedown.system = -1;  // the tie-down run to which its rod belongs is found later
    const bool bolted = made[side].holddown != NoRestraint && hasAnchorBolt(made[side].holddown);
    if (made[side].attachmentCode < 2 && level > 1 && bolted) made[side].attachmentCode = 2;
  }
  return made;
}

void WShearWall::SetOpeningsFollowHolddowns(bool follow) {
  openingsFollowHolddowns = follow;
  if (!follow) return;
  for (WOpening& opening : openings) {
    for (int side : {0, 1}) {  // the start side of an opening is held like the end of the wall
      const WOpeningSide& end = ends[1 - side];
      opening.sides[side].restraint = end.restraint;
      opening.sides[side].tiedownComponents = end.tiedownComponents;
      opening.sides[side].holddown = end.holddown;
      opening.sides[side].attachmentCode = end.attachmentCode;
    }
  }
}

void WShearWall::CopyOpeningSides(int source) {
  const std::array<WOpeningSide, 2> sides = openings.at(source).sides;
  for (WOpening& opening : openings) {
    for (int side : {0, 1}) {
      opening.sides[side].endStuds = sides[side].endStuds;
      opening.sides[side].restraint = sides[side].restraint;
      opening.sides[side].tiedownComponents = sides[side].tiedownComponents;
      opening.sides[side].holddown = sides[side].holddown;
      opening.sides[side].attachmentCode = sides[side].attachmentCode;
    }
  }
}

void WShearWall::RemoveOpeningsAbove(float height, bool isFinal) {
  // An opening that just fits must not be removed because elevations are rounded.
  const float clearance = ToInternalLength(isFinal ? 12 : 3, Imperial, Scale::Inch) - GetPlanResolution();
  std::erase_if(openings, [&](const WOpening& opening) {
    return opening.GetHeight(WHeightOf::Lower) + opening.GetBottomOffset(*this) > height - clearance;
  });
  UpdateFramingMembers();
}

float WShearWall::GetPerforationOpeningArea(float from, float to) const {
  const float third = GetHeight(WHeightOf::Lower) / 3;
  float area = 0;
  for (const WOpening& opening : openings) {
    if (opening.GetStart() >= to - DefaultTolerance || opening.GetEnd() <= from + DefaultTolerance) continue;
    area += opening.GetLength() * std::max(opening.GetHeight(WHeightOf::Mean), third);
  }
  return area;
}
