#include "building/walls/StandardWalls.h"

#include <algorithm>
#include <cstring>

#include "building/framing/Fasteners.h"
#include "building/walls/WallConstruction.h"
#include "building/walls/WallLimits.h"
#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "member/model/ModelMembers.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

namespace {
void SelectGrade(WMember& member) {
  member.SetSpecies("D.Fir-L");
  member.SetGrade("No.2");
  if (IsCanada() && !member.GetGrade()) member.SetGrade("No.1/No.2");  // Canadian lumber has no grade No.2
}
}  // namespace

void MakeOfTimber(WMember& member) {
  if (!member.SetMaterial("Timber-soft")) return;
  SelectGrade(member);
  member.data.product.ResetSize();
  member.data.width = member.data.depth = {};
}

namespace {

// Names the design groups of standard beams, columns and joist areas. All that is built like one of
// these belongs to the group of the same name.
void NameFraming(StandardWalls& library) {
  const auto name = [](std::string& own, WMember& member, const char* pattern, int position) {
    if (own.empty()) own = Format(pattern, position + 1);
    member.results.groupName = own;
  };
  for (int i = 0; i < library.beams.GetSize(); ++i)
    name(library.beams.GetAt(i)->data.description, *library.beams.GetAt(i), "Standard beam %d", i);
  for (int i = 0; i < library.columns.GetSize(); ++i)
    name(library.columns.GetAt(i)->data.description, *library.columns.GetAt(i), "Standard column %d", i);
  for (int i = 0; i < library.joistAreas.GetSize(); ++i)
    name(library.joistAreas.GetAt(i)->name, library.joistAreas.GetAt(i)->GetJoistModel(), "Standard joist area %d", i);
}

}  // namespace

StandardWalls StandardWalls::MakeBuiltIn(int o86Edition) {
  StandardWalls made;
  for (int kind = 0; kind < 10; ++kind) {
    if (GetStandardWallText(kind) != 0) made.walls.Add(std::make_unique<WShearWall>(kind, o86Edition));
  }
  made.NumberGroups();  // Canada lacks some of the standard walls, so that the indices of the others differ
  if (GetProgramId() != ProgramId::ShearWalls) return made;
  WBeam timber;
  MakeOfTimber(timber);
  for (BeamModel model : {BeamModel::Floor, BeamModel::Roof}) made.beams.Add(MakeModel(model, &timber));
  for (int area : {FloorArea, RoofArea}) made.joistAreas.Add(std::make_unique<WDiaphragm>(area));
  for (ColumnModel model : {ColumnModel::BuiltUp, ColumnModel::Post, ColumnModel::Timber})
    SelectGrade(*made.columns.Add(MakeModel(model)));
  NameFraming(made);
  return made;
}

void StandardWalls::NumberGroups() {
  for (int i = 0; i < walls.GetSize(); ++i)
    if (walls.GetAt(i)->standardWall != -1) walls.GetAt(i)->standardWall = i;
}

int StandardWalls::Find(const std::string& name) const {
  const auto found = walls.MatchIndices([&](const WShearWall& wall) { return wall.name == name; });
  return found.empty() ? -1 : found.front();
}

bool StandardWalls::operator==(const StandardWalls& other) const {
  return Write() == other.Write();
}

namespace {

// Converts the index of a fastener length: libraries before version 1009 have a shorter list of Canadian fasteners.
int RenumberLength(int row) {
  static constexpr int rows[] = {0, 1, 2, 3, 6, 8, 10, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21};
  return row >= 0 && row < std::ssize(rows) ? rows[row] : row;
}

void ConvertFastener(INailing& nailing) {
  nailing.size = RenumberLength(nailing.size);
  const auto isOffered = [&](int row) {
    return row < GetFastenerRowCount() && IsFastenerLengthAllowed(row, nailing.kind);
  };
  if (nailing.kind == FastenerKind::PowerDrivenNail) {
    int found = -1;
    for (int row = 0; row < GetFastenerRowCount() && found == -1; ++row) {
      const float length = GetLengthOfFastenerRow(row);
      const std::vector<float> diameters = GetFastenerDiameters(nailing.kind, length);
      const bool isMade = std::any_of(diameters.begin(), diameters.end(),
                                      [&](float diameter) { return AreEqual(diameter, nailing.customDiameter); });
      if (isOffered(row) && AreEqual(length, nailing.customLength) && isMade) found = row;
    }
    nailing.size = found;
  } else if (nailing.kind == FastenerKind::CommonNail) {
    if (!isOffered(nailing.size)) nailing.size = INailing::UnknownSize;
    nailing.customLength = GetLengthOfFastenerRow(nailing.size);
    nailing.customDiameter = GetFastenerDiameter(nailing);
  }
}

void SerializeContent(CArchive& archive, StandardWalls& library) {
  archive.context.libraryForm = true;
  library.walls.Serialize(archive);
  if (GetProgramId() != ProgramId::ShearWalls) return;
  SerializeMembers(archive, library.beams);
  library.joistAreas.Serialize(archive);
  SerializeMembers(archive, library.columns);
}

// Stores beams, joists and columns a second time, in the form of a document: that of the library lacks most design
// input, such as fire, camber and the limit of permanent deflections. Older files end before this part.
void SerializeWholeMembers(CArchive& archive, StandardWalls& library) {
  archive.context.libraryForm = false;
  for (const CRuntimeClass* type :
       {&WMemberData::Class(), &WProduct::Class(), &WBeamData::Class(), &WNotch::Class(), &WJoistData::Class(),
        &WColumnData::Class(), &WIJoist::Class(), &WFloor::Class(), &WReinforcement::Class()})
    archive.IsStoring() ? archive.WriteClass(*type) : archive.ReadClass(*type);
  const auto serialize = [&](WMember& member) {
    if (archive.IsStoring()) return member.Serialize(archive);
    const std::unique_ptr<WMember> whole = member.Clone();
    whole->Serialize(archive);
    member.CopyFrom(*whole);
  };
  for (WMember* beam : library.beams) serialize(*beam);
  for (WDiaphragm* area : library.joistAreas) serialize(area->GetJoistModel());
  for (WMember* column : library.columns) serialize(*column);
}

}  // namespace

std::vector<uint8_t> StandardWalls::Write() const {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  uint32_t version = Version;
  archive& version;
  archive.context.libraryVersion = Version;
  StandardWalls copy = *this;
  copy.NumberGroups();
  SerializeContent(archive, copy);
  if (GetProgramId() == ProgramId::ShearWalls) SerializeWholeMembers(archive, copy);
  return bytes;
}

StandardWalls StandardWalls::Read(std::span<const uint8_t> bytes) {
  uint32_t version = 0;
  if (bytes.size() >= sizeof version) std::memcpy(&version, bytes.data(), sizeof version);
  constexpr uint32_t newest = 1100;  // a larger number is no version, but the beginning of the walls
  const bool hasVersion = version > Unversioned && version < newest;
  if (hasVersion && version > Version)
    throw ArchiveError(ArchiveError::Cause::BadValue, "A newer version of the program saved this library.");
  CArchive archive(hasVersion ? bytes.subspan(sizeof version) : bytes);
  archive.context.libraryVersion = hasVersion ? static_cast<int>(version) : Unversioned;
  StandardWalls read;
  SerializeContent(archive, read);
  if (GetProgramId() == ProgramId::ShearWalls && archive.GetRemaining() != 0) SerializeWholeMembers(archive, read);
  if (archive.GetRemaining() != 0)
    throw ArchiveError(ArchiveError::Cause::BadValue, "The library contains objects that are not walls.");
  read.NumberGroups();
  if (IsCanada() && archive.context.libraryVersion < 1009)
    for (WShearWall* wall : read.walls)
      for (SheathingSide& side : wall->sides)
        if (side.HasSheathing() && side.sheathing.GetDesignClass() != SheathingClass::Gypsum)
          ConvertFastener(side.fastening);
  NameFraming(read);
  for (const WShearWall* wall : read.walls)
    if (const std::string fault = FindValueFault(*wall); !fault.empty())
      throw ArchiveError(ArchiveError::Cause::BadValue, fault);
  return read;
}

bool IsDefinitionComplete(const WShearWall& wall, const std::function<bool(int holddown)>& isNamed) {
  if (wall.type == WallType::Unset) return false;
  if (wall.IsProprietary()) {
    const auto isSet = [](float value) { return !IsUnset(value); };
    return !wall.name.empty() && std::ranges::all_of(wall.proprietary.capacity, isSet) &&
           std::ranges::all_of(wall.proprietary.deflection, isSet);
  }
  const auto isHeld = [&](const WOpeningSide& end) { return end.endStuds >= 1 && isNamed(end.holddown); };
  if (!IsForBracedWalls() && !std::ranges::all_of(wall.ends, isHeld)) return false;
  return wall.holddownArrangement != HolddownArrangement::Unset && wall.IsComplete();
}
