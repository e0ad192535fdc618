#include "building/framing/Sheathing.h"

#include <algorithm>
#include <span>

#include "building/framing/SheathingTables.h"
#include "common/edition/Program.h"
#include "common/geometry/StoredNumber.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "platform/core/Archive.h"

const CRuntimeClass& INailing::Class() {
  static const CRuntimeClass& known = RegisterClass({"INailing", 3, &CObject::Class(), nullptr});
  return known;
}

const CRuntimeClass& ISheathing::Class() {
  static const CRuntimeClass& known = RegisterClass({"ISheathing", 6, &CObject::Class(), nullptr});
  return known;
}

// Throws if one of these measures of a loaded file isn't a valid number, as in a damaged file.
static void RefuseStrayNumbers(const CArchive& archive, std::initializer_list<float> measures) {
  if (archive.IsLoading() && !std::ranges::all_of(measures, IsStoredNumber))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: a measure of the sheathing or its nails is not a valid number.");
}

void INailing::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  ArchiveFields(archive, *this, schema);
  RefuseStrayNumbers(archive, {customDiameter, customLength, edgeSpacing, fieldSpacing});
  // 16 d nails are no longer offered: those of older files become 12 d nails.
  const bool library = archive.context.libraryForm;
  const bool wasLonger = library ? archive.context.libraryVersion < 1011 : IsUSA() && schema < 3;
  if (archive.IsLoading() && wasLonger && size == 16) size = 12;
}

bool INailing::operator==(const INailing& other) const {
  if (kind != other.kind || alternateDiameters != other.alternateDiameters || size != other.size ||
      blocked != other.blocked || !AreEqual(edgeSpacing, other.edgeSpacing) ||
      !AreEqual(fieldSpacing, other.fieldSpacing))
    return false;
  return kind != FastenerKind::PowerDrivenNail ||
         (AreEqual(customDiameter, other.customDiameter) && AreEqual(customLength, other.customLength));
}

bool INailing::IsComplete() const {
  if (kind == FastenerKind::Unset || IsUnset(edgeSpacing) || IsUnset(fieldSpacing)) return false;
  return kind == FastenerKind::PowerDrivenNail ? !IsUnset(customLength) && !IsUnset(customDiameter) : size != UnsetSize;
}

// US: true if this side of a new wall has gypsum wallboard. Interior perforated walls need wood
// panels, so they have these on both sides.
static bool IsOfWallboard(int wallKind, int side) {
  constexpr int innerPerforated = 5;
  return wallKind != innerPerforated && (side == 1 || wallKind == 3 || wallKind == 4);
}

INailing MakeStandardNailing(int wallKind, int side, bool powerDriven) {
  const bool inner = wallKind >= 3 && wallKind <= 5;
  INailing made;
  made.blocked = true;
  if (IsUSA() && IsOfWallboard(wallKind, side)) {
    made.kind = FastenerKind::CoolerNail, made.size = 5, made.edgeSpacing = made.fieldSpacing = 7;
    made.blocked = wallKind != 2 && wallKind != 4;
  } else if (IsUSA()) {
    made.kind = FastenerKind::CommonNail, made.size = 8, made.edgeSpacing = made.fieldSpacing = 0;
  } else if (side == 1 && !inner) {
    made.size = INailing::UnknownSize, made.edgeSpacing = made.fieldSpacing = 0, made.blocked = false;
  } else {
    made.kind = powerDriven ? FastenerKind::PowerDrivenNail : FastenerKind::CommonNail;
    made.size = INailing::UnknownSize, made.edgeSpacing = 0, made.fieldSpacing = 300;
  }
  return made;
}

namespace {

// Replaces OSB of type 1, a material of older files, by OSB with a panel mark. If this mark isn't made in the chosen
// thickness, it gets its first listed thickness.
void ConvertOsbType1(ISheathing& sheathing) {
  sheathing.material = SheathingMaterial::Osb;
  sheathing.panelMark = sheathing.legacyPanelMark + 1;
  if (sheathing.panelMark < 0 || sheathing.panelMark >= std::ssize(GetPanelMarks()) || sheathing.thickness <= 0) return;
  const std::vector<float>& listed = GetPanelMarks()[static_cast<size_t>(sheathing.panelMark)].thicknesses;
  const auto isOwn = [&](float thickness) { return AreEqual(thickness, sheathing.thickness); };
  if (!listed.empty() && std::ranges::none_of(listed, isOwn)) sheathing.thickness = listed.front();
}

// US: true if the material comes in two variants: plywood and OSB, or laths that are staggered or not.
bool HasVariant(SheathingMaterial material) {
  using enum SheathingMaterial;
  return material == StructuralI || material == StructuralSheathing || material == GypsumLathAndPlaster;
}

}  // namespace

bool ISheathing::IsMarkedInEveryLibrary() {
  return IsCanada();
}

void ISheathing::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  ArchiveFields(archive, *this, schema);
  RefuseStrayNumbers(archive, {thickness, underlayThickness});
  if (!archive.IsLoading()) return;
  if (IsUSA()) {
    if (plies < 1 || plies > 3) plies = 1;
    variant = variant && HasVariant(material);  // `variant` may be left from a former material
    return;
  }
  const bool library = archive.context.libraryForm;
  const bool hasMarks = library || schema >= 1;
  const bool lacksFirstMark = library ? archive.context.libraryVersion < 1011 : schema < 6;
  if (hasMarks && lacksFirstMark && panelMark > 0) ++panelMark;
  if (IsUnset(underlayThickness)) underlayThickness = 0;
  if (material == SheathingMaterial::OsbType1) ConvertOsbType1(*this);
}

bool ISheathing::operator==(const ISheathing& other) const {
  if (material != other.material || !AreEqual(thickness, other.thickness) ||
      !AreEqual(underlayThickness, other.underlayThickness) || orientation != other.orientation)
    return false;
  if (IsCanada()) {  // panel buckling depends on marks and plies; -1 and 0 both mean unknown
    const auto isSame = [](int one, int another) { return std::max(one, 0) == std::max(another, 0); };
    if (material == SheathingMaterial::Osb) return isSame(panelMark, other.panelMark);
    return GetDesignClass() != SheathingClass::WoodPanel || isSame(plies, other.plies);
  }
  const bool panel = material == SheathingMaterial::StructuralI || material == SheathingMaterial::StructuralSheathing;
  return (!panel || (plies == other.plies && GetSpanRating(*this) == GetSpanRating(other))) &&
         (!HasVariant(material) || variant == other.variant);
}

SheathingClass ISheathing::GetDesignClass() const {
  using enum SheathingClass;
  static constexpr SheathingClass us[] = {WoodPanel, WoodPanel, WoodPanel, Fibreboard, Fibreboard,
                                          Gypsum,    Gypsum,    Gypsum,    Gypsum,     Gypsum,
                                          Gypsum,    Lumber,    Lumber,    Lumber,     Lumber};
  static constexpr SheathingClass canada[] = {WoodPanel, WoodPanel, None, WoodPanel, Gypsum};
  const std::span<const SheathingClass> classes = IsCanada() ? std::span<const SheathingClass>(canada) : us;
  const int row = static_cast<int>(material);
  return row < 0 || row >= std::ssize(classes) ? None : classes[row];
}

bool ISheathing::IsPlaster() const {
  return IsUSA() &&
         (material == SheathingMaterial::WireLathAndPlaster || material == SheathingMaterial::GypsumLathAndPlaster);
}

namespace {

// Returns one side of a new braced wall, built as the code prescribes: wood panels on the outer side of
// exterior walls, gypsum board on all other sides.
SheathingSide MakeBracedSide(bool panel) {
  SheathingSide made;
  made.sheathing.material = panel ? SheathingMaterial::DouglasFirPlywood : SheathingMaterial::GypsumBoardTypeX;
  made.sheathing.thickness = panel ? 9.5f : 12.5f;
  made.sheathing.orientation = SheathingOrientation::Horizontal;
  made.fastening.kind = panel ? FastenerKind::PowerDrivenNail : FastenerKind::DrywallScrew;
  made.fastening.size = 8;
  made.fastening.blocked = panel;
  made.fastening.edgeSpacing = 150, made.fastening.fieldSpacing = 300;
  return made;
}

}  // namespace

ISheathingSide::ISheathingSide(int wallKind, int side, bool powerDriven)
    : fastening(MakeStandardNailing(wallKind, side, powerDriven)) {
  if (IsCanada() && IsForBracedWalls()) {
    *this = MakeBracedSide(wallKind == 0 && side == 0);
    return;
  }
  const bool inner = wallKind >= 3 && wallKind <= 5;
  sheathing.orientation = SheathingOrientation::Horizontal;
  if (IsUSA()) {
    const bool wallboard = IsOfWallboard(wallKind, side);
    sheathing.material = wallboard ? SheathingMaterial::GypsumWallboard : SheathingMaterial::StructuralI;
    sheathing.thickness = wallboard ? 0.5f : 0;
  } else {
    const bool bare = side == 1 && !inner;
    sheathing.material = bare ? SheathingMaterial::NoSheathing : SheathingMaterial::DouglasFirPlywood;
    sheathing.thickness = 0;
    sheathing.plies = bare ? -1 : 0;
  }
}

bool ISheathingSide::IsComplete() const {
  return sheathing.material != SheathingMaterial::Unset && !IsUnset(sheathing.thickness) &&
         sheathing.orientation != SheathingOrientation::Unset && fastening.IsComplete();
}

bool ISheathingSide::IsBlockedWoodPanel() const {
  return sheathing.GetDesignClass() == SheathingClass::WoodPanel && fastening.blocked;
}
