// Reads and writes a building in a file, and reads all older versions of the format.
#include <algorithm>

#include "building/framing/Fasteners.h"
#include "building/structure/BuildingLimits.h"
#include "building/structure/StoredPlaces.h"
#include "building/structure/StructureArchiving.h"
#include "common/loads/WGeneratedLoad.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "platform/core/Archive.h"
#include "platform/core/StringTable.h"

namespace {

const CRuntimeClass& classRecord = RegisterClass({"WStructure", 18, nullptr, nullptr});

[[noreturn]] void Refuse(const std::string& text) {
  throw ArchiveError(ArchiveError::Cause::BadValue, text);
}

// Stores members one by one with their own class, since the list itself only knows the common base class.
template <class T>
void SerializeMembers(CArchive& archive, WMemberArray& members) {
  const size_t count = archive.Count(static_cast<size_t>(members.GetSize()));
  if (archive.IsLoading()) members.RemoveAll();
  for (size_t i = 0; i < count; ++i) {
    WMember* member = archive.IsLoading() ? members.Add(std::make_unique<T>()) : members[static_cast<int>(i)];
    member->Serialize(archive);
  }
}

bool IsGenerated(const WLoad& load) {
  return load.IsKindOf(WGeneratedLoad::Class());
}

// Stores generated loads as objects, while entered loads are stored as plain data. When a file is read, the loads on
// the faces of blocks already exist, because the blocks refer to them: these are taken from `onFaces`.
void SerializeGeneratedLoads(CArchive& archive, WLoadArray& loads, WLoadArray& onFaces) {
  const std::vector<int> generated = archive.IsStoring() ? loads.MatchIndices(IsGenerated) : std::vector<int>();
  int count = static_cast<int>(generated.size());
  archive& count;
  for (int i = 0; i < count; ++i) {
    if (archive.IsStoring()) {
      archive.WriteObject(loads[generated[static_cast<size_t>(i)]]);
      continue;
    }
    std::unique_ptr<CObject> read;
    const auto* load = dynamic_cast<WLoad*>(archive.ReadObject(WLoad::Class(), read));
    if (!load) Refuse("A generated load in the file is missing.");
    std::unique_ptr<WLoad> owned =
        read ? std::unique_ptr<WLoad>(dynamic_cast<WLoad*>(read.release())) : onFaces.RemoveObject(load);
    if (owned) loads.Add(std::move(owned));
  }
}

// Corrects the place of a load from an older program. Such loads can lie on level 0, run from the high end
// to the low one, or stand next to the face on which they act, because the user typed or picked them so.
// Without this correction they would act nowhere.
void SettlePlace(WLoad& load) {
  if (load.GetOrigin() == WLoadOrigin::Entered) load.SetLevel(std::max(load.GetLevel(), 1));
  const bool alongX = load.GetFace() == WFaceIndex::South || load.GetFace() == WFaceIndex::North;
  WLineOrientation line = load.GetLineOrientation();
  if (line == WLineOrientation::Skew && load.GetFace() != WFaceIndex::None)
    line = alongX ? WLineOrientation::ConstantY : WLineOrientation::ConstantX;
  if (line != WLineOrientation::ConstantX && line != WLineOrientation::ConstantY) return;
  const int along = OtherAxis(line);
  const WPoint from = load.GetStartPoint(), to = load.GetLine().GetEndPoint();
  load.GetLine() = WLine(line);
  load.GetLine().Set(line, from[1 - along], std::min(from[along], to[along]), std::max(from[along], to[along]));
  // Wind on components has a magnitude for each zone, not one for each end of the load. So these magnitudes stay
  // when the ends of the load are exchanged.
  const bool hasZones = load.GetLoadType() == WLoadType::WindCladding;
  if (from[along] > to[along] && !hasZones)
    load.SetMagnitudes(load.GetMagnitude(WLoadEnd::End), load.GetMagnitude(WLoadEnd::Start));
}

void SerializeLoads(CArchive& archive, WLoadArray& loads, WLoadArray& onFaces, int schema) {
  if (archive.IsStoring()) {
    WLoadArray entered;
    loads.FindAllMatches([](const WLoad& load) { return !IsGenerated(load); }, entered);
    entered.Serialize(archive);
  } else {
    loads.Serialize(archive);
    for (WLoad* load : loads) SettlePlace(*load);
  }
  if (schema >= 2) SerializeGeneratedLoads(archive, loads, onFaces);
}

// Places a load on a shear line, from the start to the end of the lowest walls there.
void PlaceOnWalls(WLoad& load, const WWallArray& walls) {
  const auto isInLine = [&](const WShearWall& wall) {
    return wall.level == 1 && wall.GetOrientation() == load.GetLineOrientation() &&
           AreEqual(wall.GetPlaneCoordinate(), load.GetConstant());
  };
  WShearLinePlace place{.orientation = load.GetLineOrientation(), .constant = load.GetConstant()};
  place.faceConstants.fill(place.constant);
  place.forceConstants.fill(place.constant);
  place.start = load.GetStart(), place.end = load.GetEnd();
  const std::vector<int> found = walls.MatchIndices(isInLine);
  for (const int i : found) {
    const WShearWall& wall = *walls.GetAt(i);
    place.start = i == found.front() ? wall.GetStart() : std::min(place.start, wall.GetStart());
    place.end = i == found.front() ? wall.GetEnd() : std::max(place.end, wall.GetEnd());
    if (place.face == WFaceIndex::None) place.face = wall.GetStoreyWallIndex();
  }
  place.forceStart = place.start, place.forceEnd = place.end;
  load.SetFromShearLine(place, true);
}

// Converts loads from the first version of the format. These were all entered by the user, though the file
// doesn't say so. Wind was a force on a line of walls, or a pressure on these walls. Without the
// conversion the design would ignore such loads.
void ConvertFirstLoads(WLoadArray& loads, const WWallArray& walls) {
  for (WLoad* load : loads) {
    load->SetOrigin(WLoadOrigin::Entered);
    const bool isForce = load->GetLoadType() == WLoadType::WindShear;
    if (!isForce && load->GetLoadType() != WLoadType::WindCladding) {
      // Loads other than wind act on the face of the building that is parallel to their line.
      load->PlaceOnLine(load->GetLine(), WFaceIndex::None, false);
      continue;
    }
    load->SetDistribution(isForce ? WDistribution::Point : WDistribution::Area);
    load->SetForceKind(isForce ? WForceKind::LineForce : WForceKind::Intensity);
    load->SetExtentKind(WExtentKind::ShearLine);
    if (!isForce && !IsPavrel()) load->SetWindSide(WWindSide::Side0);
    PlaceOnWalls(*load, walls);
  }
}

// Converts partial wind loads of older files, which marked them as wind loads for rigid diaphragms.
void ConvertPartialLoads(WLoadArray& loads) {
  for (WLoad* load : loads) {
    if (load->GetLoadType() != WLoadType::WindShear) continue;
    if (load->GetDiaphragm() == WDiaphragmMode::Rigid) load->SetCaseSlot(WLateralCase::Partial);
    load->SetDiaphragm(WDiaphragmMode::Both);
  }
}

// Canada: converts the row in the list of nail lengths, which had fewer rows in older files. A length that the user
// typed becomes a row of the list, if there is one.
void RenumberFastener(INailing& nailing) {
  constexpr int newRows[] = {0, 1, 2, 3, 6, 8, 10, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21};
  int& row = nailing.size;
  if (row > 0 && row < std::ssize(newRows)) row = newRows[row];
  nailing.customLength = GetFastenerLength(nailing);
  nailing.customDiameter = GetFastenerDiameter(nailing);
  if (nailing.kind == FastenerKind::CommonNail && !IsFastenerLengthAllowed(row, nailing.kind)) {
    row = INailing::UnknownSize;
    nailing.customLength = nailing.customDiameter = 0;
  }
  if (nailing.kind != FastenerKind::PowerDrivenNail) return;
  row = -1;
  for (int candidate = GetFastenerRowCount() - 1; candidate >= 0; --candidate) {
    const float length = GetLengthOfFastenerRow(candidate);
    const std::vector<float> diameters = GetFastenerDiameters(nailing.kind, length);
    const auto fits = [&](float diameter) { return AreEqual(diameter, nailing.customDiameter); };
    if (IsFastenerLengthAllowed(candidate, nailing.kind) && AreEqual(length, nailing.customLength) &&
        std::ranges::any_of(diameters, fits))
      row = candidate;
  }
}

void RenumberFasteners(const CArchive& archive, const WWallArray& walls) {
  constexpr int fastenersRenumbered = 21026;
  for (WShearWall* wall : walls) {
    for (ISheathingSide& side : wall->sides) {
      if (side.HasSheathing() && side.sheathing.GetDesignClass() != SheathingClass::Gypsum)
        RenumberFastener(side.fastening);
    }
  }
  if (!walls.IsEmpty()) NoteConversion(archive, LoadText(fastenersRenumbered));
}

// Checks references in a damaged file. A wall or joist area on a missing level is refused, since it has no place. A
// missing block or face is just removed from the wall.
void SettleReferences(WStructure& structure, int schema) {
  // A building without storeys gets this many levels, including its roof.
  constexpr int FirstLevels = 2;
  const int levels = schema == 0 ? FirstLevels : static_cast<int>(structure.storeys.size());
  const auto settle = [](WFrame& frame, int highest) {
    if (frame.level < 1 || frame.level > highest)
      Refuse("The file is damaged: a wall or joist area is on a level that the building does not have.");
  };
  for (int i = 0; i < structure.blocks.GetSize(); ++i) {
    for (WStorey& storey : structure.blocks.GetAt(i)->storeys) storey.blockIndex = storey.blockIndex == -1 ? -1 : i;
  }
  for (WDiaphragm* area : structure.joistAreas) settle(*area, levels);
  for (WShearWall* wall : structure.walls) {
    settle(*wall, levels - 1);  // a wall can't stand on the roof
    if (wall->blockIndex >= structure.blocks.GetSize()) wall->blockIndex = -1;
    if (wall->faceIndex < WFaceIndex::None || wall->faceIndex > WFaceIndex::West) wall->faceIndex = WFaceIndex::None;
    // Older programs kept openings in the order in which they were made. Out of order, the wall segment
    // between two of them could hide an opening.
    wall->openings.SortByStart();
  }
}

// True if a file for braced walls has a basement. Its foundation walls are the only sign of that.
bool HasFoundationWalls(const WWallArray& walls) {
  return walls.FindMatch(
      [](const WShearWall& wall) { return wall.level == 1 && !wall.IsInterior() && wall.IsProprietary(); });
}

void SerializeGeneration(CArchive& archive, LastGeneration& last, int schema) {
  if (schema >= 3) {
    archive& last.redundancyFactor& last.totalDeadWeight;
    archive& last.baseShear[0] & last.baseShear[1] & last.unlimitedSDS;
  }
  if (schema >= 12) archive& last.designCode;
  for (auto& direction : last.sds) {
    for (float& sds : direction) {
      if (schema >= 15)
        archive& sds;
      else
        sds = last.unlimitedSDS;
    }
  }
  if (schema >= 18) archive& last.highSpectrum;
}

}  // namespace

void WStructure::Serialize(CArchive& archive) {
  const int schema = SettingsSchema(archive, classRecord);
  auto* faceLoads = archive.context.Borrow<GeneratedFaceLoads>();
  if (!faceLoads) throw std::logic_error("a building's archive needs a StructureArchiving");
  faceLoads->loads.RemoveAll();
  if (archive.IsStoring()) loads.FindAllMatches(IsGenerated, faceLoads->loads);
  if (archive.IsLoading()) points.clear();
  archive.context.Lend(points);
  archive.context.Lend(*this);

  outline.Serialize(archive);
  archive.MapObject(&site);
  if (schema >= 7) archive& holddowns;
  if (schema >= 16) archive& tiedownComponents;
  if (schema >= 17) archive& tiedownRuns;
  points.Serialize(archive);
  const auto isPoint = [&](int index) { return index < static_cast<int>(points.size()); };
  if (outline.IsShared() && !std::ranges::all_of(outline.GetIndices(), isPoint))
    Refuse("The file is damaged: corners of the building are missing.");
  walls.Serialize(archive);
  blocks.Serialize(archive);
  if (schema >= 4) {
    SerializeMembers<WBeam>(archive, beams);
    SerializeMembers<WColumn>(archive, columns);
    joistAreas.Serialize(archive);
  }
  SerializeGeneration(archive, generation, schema);
  SerializeLoads(archive, loads, faceLoads->loads, schema);
  if (archive.IsLoading() && archive.GetSchema(WLoad::Class()) == 0) ConvertFirstLoads(loads, walls);
  if (archive.IsLoading() && schema <= 7) ConvertPartialLoads(loads);
  if (schema >= 1) storeys.Serialize(archive);
  if (schema >= 1) archive& generation.enclosureClassified;
  if (schema == 1) generation.enclosureClassified = false;
  if (archive.IsLoading() && schema <= 1) GiveBlocksStoreys();

  if (schema >= 2) site.Serialize(archive);
  if (schema >= 14)
    generation.site.Serialize(archive);
  else
    generation.site = site;
  if (schema >= 5) archive& generation.appliesTo[0];
  if (schema >= 6) archive& generation.appliesTo[1];
  SerializeSwitches(archive, schema);
  if (archive.IsLoading()) {
    SettleReferences(*this, schema);
    if (const char* stray = FindStrayPlace(*this)) Refuse(stray);
  }
  if (archive.IsLoading() && GetFileProgram(archive) == ProgramId::Strutwell) bracingOption = HasFoundationWalls(walls);
  if (archive.IsLoading() && IsCanada() && schema <= 9) RenumberFasteners(archive, walls);
  if (archive.IsStoring()) return;
  if (const std::string fault = FindValueFault(*this); !fault.empty()) Refuse(fault);
}

// Gives each block the storeys of the building, for files from the time when all blocks had the same ones.
void WStructure::GiveBlocksStoreys() {
  for (int i = 0; i < blocks.GetSize(); ++i) {
    WBlock& block = *blocks.GetAt(i);
    block.storeys = storeys;
    block.storeys.SetBlockIndex(i);
    block.UpdateBuildingFaces();
    block.name = "Block " + std::to_string(i + 1);
  }
}

// Reads and writes settings that only one program of the family has. Which of them a file
// contains depends on the program that wrote it.
void WStructure::SerializeSwitches(CArchive& archive, int schema) {
  const bool ofShearWalls = GetFileProgram(archive) == ProgramId::ShearWalls;
  const bool ofPavrel = GetFileProgram(archive) == ProgramId::Pavrel;
  if (ofShearWalls && schema >= 11) archive& program6Value;
  if (schema >= 8) archive& rigidAnalysis& flexibleAnalysis;
  if (ofShearWalls) archive& optionA& optionB;
  if (ofPavrel && IsCanada() && schema >= 13) archive& program7Value;
}
