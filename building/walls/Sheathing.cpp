#include "building/walls/Sheathing.h"

#include <algorithm>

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

namespace {

// Documents count schemas by class, the libraries of standard walls have one version for all.
class Version {
 public:
  Version(const CArchive& archive, const CRuntimeClass& type)
      : library_(archive.context.libraryForm),
        storing_(archive.IsStoring()),
        number_(library_ ? archive.context.libraryVersion : archive.GetSchema(type)) {}
  bool IsAtLeast(int schema, int libraryVersion) const {
    return storing_ || number_ >= (library_ ? libraryVersion : schema);
  }

 private:
  bool library_, storing_;
  int number_;
};

template <size_t size>
bool AreAllEqual(const std::array<float, size>& a, const std::array<float, size>& b) {
  return std::equal(a.begin(), a.end(), b.begin(), [](float x, float y) { return AreEqual(x, y); });
}

void KeepCommon(int& value, int other, int mixed = Mixed::Code) {
  if (value != other) value = mixed;
}
void KeepCommon(float& value, float other) {
  if (!AreEqual(value, other)) value = Mixed::Length;
}
void Apply(int& value, int common, int mixed = Mixed::Code) {
  if (common != mixed) value = common;
}
void Apply(float& value, float common) {
  if (!IsUnset(common)) value = common;
}

}  // namespace

void INailing::Serialize(CArchive& archive) {
  const Version version(archive, Class());
  archive& kind& size& blocked& spacing[0] & spacing[1];
  const bool hasCustomSize = !archive.context.libraryForm || kind == PowerDriven;
  if (hasCustomSize && version.IsAtLeast(1, 1010)) archive& customLength& customDiameter;
  if (version.IsAtLeast(2, 1005)) archive& alternateDiameters;
  // 16 d nails left the list.
  const bool wasLonger = archive.context.libraryForm || IsUSA();
  if (archive.IsLoading() && wasLonger && !version.IsAtLeast(3, 1011) && size == 16) size = 12;
}

bool INailing::operator==(const INailing& other) const {
  if (kind != other.kind || alternateDiameters != other.alternateDiameters || size != other.size ||
      blocked != other.blocked || !AreAllEqual(spacing, other.spacing))
    return false;
  return kind != PowerDriven ||
         (AreEqual(customDiameter, other.customDiameter) && AreEqual(customLength, other.customLength));
}

void INailing::KeepCommonValues(const INailing& other) {
  if (kind == PowerDriven) {
    KeepCommon(customLength, other.customLength);
    KeepCommon(customDiameter, other.customDiameter);
  }
  KeepCommon(kind, other.kind);
  KeepCommon(size, other.size, Mixed::FastenerSize);
  KeepCommon(alternateDiameters, other.alternateDiameters);
  for (int i : {0, 1}) KeepCommon(spacing[i], other.spacing[i]);
  blocked = blocked && other.blocked;
}

void INailing::ApplySetValues(const INailing& common) {
  blocked = common.blocked;
  Apply(kind, common.kind);
  Apply(alternateDiameters, common.alternateDiameters);
  Apply(size, common.size, Mixed::FastenerSize);
  if (kind == PowerDriven) {
    Apply(customDiameter, common.customDiameter);
    Apply(customLength, common.customLength);
  }
  for (int i : {0, 1}) Apply(spacing[i], common.spacing[i]);
}

bool INailing::IsComplete() const {
  if (kind == -1 || IsUnset(spacing[0]) || IsUnset(spacing[1])) return false;
  return kind == PowerDriven ? !IsUnset(customLength) && !IsUnset(customDiameter) : size != Mixed::FastenerSize;
}

ISideNailing::ISideNailing(int wallKind, int side, bool powerDriven) {
  const bool inner = wallKind >= 3 && wallKind <= 5;
  if (IsUSA() && (side == 1 || inner)) {  // cooler nails 5 d at 7 in
    kind = 4, size = 5, spacing = {7, 7};
    blocked = wallKind != 2 && wallKind != 4;
  } else if (IsUSA()) {  // common nails 8 d, spacing to be designed
    kind = 0, size = 8, spacing = {0, 0}, blocked = true;
  } else if (side == 1 && !inner) {
    kind = -1, size = 0, spacing = {0, 0};
  } else {
    kind = powerDriven ? PowerDriven : 0, size = 0, spacing = {0, 300}, blocked = true;
  }
}

bool ISideNailing::IsSameDesignedNailing(const ISideNailing& other) const {
  return kind == other.kind && designedSize == other.designedSize && blocked == other.blocked &&
         AreAllEqual(designedSpacing, other.designedSpacing);
}

namespace {

constexpr int OsbType1 = 2, Osb = 3;  // Canada

// The thicknesses that a Canadian panel mark stands for, mm.
constexpr float markThicknesses[12][4] = {{},
                                          {9.5f, 11, 12, 12.5f},
                                          {9.5f, 11, 12, 12.5f},
                                          {11, 12, 12.5f},
                                          {12, 12.5f, 15, 15.5f},
                                          {15, 15.5f, 18, 18.5f},
                                          {15, 15.5f},
                                          {18, 18.5f},
                                          {15, 15.5f},
                                          {18, 18.5f},
                                          {22, 25},
                                          {28.5f}};

// OSB of type 1 is now OSB with a panel mark, which settles the thickness.
void ConvertOsbType1(ISheathing& sheathing) {
  sheathing.material = Osb;
  sheathing.panelMark = sheathing.legacyPanelMark + 1;
  if (sheathing.panelMark < 0 || sheathing.panelMark >= 12) return;
  const auto& thicknesses = markThicknesses[sheathing.panelMark];
  const bool listed = std::any_of(std::begin(thicknesses), std::end(thicknesses),
                                  [&](float thickness) { return AreEqual(thickness, sheathing.thickness); });
  if (!listed) sheathing.thickness = thicknesses[0];
}

}  // namespace

void ISheathing::Serialize(CArchive& archive) {
  const Version version(archive, Class());
  int dropped = 0;
  archive& material& thickness;
  if (!version.IsAtLeast(3, 1004)) archive& dropped& dropped;
  archive& orientation;
  if (!version.IsAtLeast(4, 1006)) archive& dropped;
  if (version.IsAtLeast(1, IsCanada() ? 0 : 999)) {
    archive& legacyPanelMark& plies& panelMark;
    if (archive.IsLoading() && IsUSA() && (plies < 1 || plies > 3)) plies = 1;
    if (archive.IsLoading() && IsCanada() && !version.IsAtLeast(6, 1011) && panelMark > 0) ++panelMark;
  }
  if (version.IsAtLeast(2, 1002)) archive& spanRating;
  if (version.IsAtLeast(4, 1006)) archive& underlayThickness;
  if (archive.IsLoading() && IsCanada()) {
    if (IsUnset(underlayThickness)) underlayThickness = 0;
    if (material == OsbType1) ConvertOsbType1(*this);
  }
  if (version.IsAtLeast(5, 1007)) archive& variant;
}

bool ISheathing::operator==(const ISheathing& other) const {
  if (material != other.material || !AreEqual(thickness, other.thickness) ||
      !AreEqual(underlayThickness, other.underlayThickness) || orientation != other.orientation)
    return false;
  if (IsCanada()) return true;
  const bool panel = material == 0 || material == 1, lath = material == 6;
  return (!panel || plies == other.plies) && (!(panel || lath) || variant == other.variant);
}

SheathingClass ISheathing::GetDesignClass() const {
  using enum SheathingClass;
  static constexpr SheathingClass us[] = {WoodPanel, WoodPanel, WoodPanel, Fibreboard, Fibreboard,
                                          Gypsum,    Gypsum,    Gypsum,    Gypsum,     Gypsum,
                                          Gypsum,    Lumber,    Lumber,    Lumber,     Lumber};
  static constexpr SheathingClass canada[] = {WoodPanel, WoodPanel, None, WoodPanel, Gypsum};
  if (material < 0) return None;
  if (IsCanada()) return material < 5 ? canada[material] : None;
  return material < 15 ? us[material] : None;
}

bool ISheathing::IsPlaster() const {
  return IsUSA() && (material == 5 || material == 6);
}

ISheathingSide::ISheathingSide(int wallKind, int side, bool powerDriven) : fastening(wallKind, side, powerDriven) {
  const bool inner = wallKind >= 3 && wallKind <= 5;
  sheathing.orientation = 0;
  if (IsUSA()) {
    const bool wallboard = side == 1 || inner;
    sheathing.material = wallboard ? 9 : 0;
    sheathing.thickness = wallboard ? 0.5f : 0;
  } else {
    const bool bare = side == 1 && !inner;
    sheathing.material = bare ? ISheathing::NoSheathing : 0;
    sheathing.thickness = 0;
    sheathing.plies = bare ? -1 : 0;
  }
}

bool ISheathingSide::IsSameConstruction(const ISheathingSide& other) const {
  return fastening.IsSameDesignedNailing(other.fastening) && sheathing.material == other.sheathing.material &&
         sheathing.orientation == other.sheathing.orientation && AreAllEqual(constructionPair, other.constructionPair);
}

void ISheathingSide::KeepCommonValues(const ISheathingSide& other) {
  fastening.KeepCommonValues(other.fastening);
  KeepCommon(sheathing.material, other.sheathing.material);
  KeepCommon(sheathing.thickness, other.sheathing.thickness);
  KeepCommon(sheathing.orientation, other.sheathing.orientation);
  KeepCommon(sheathing.plies, other.sheathing.plies);
  KeepCommon(sheathing.legacyPanelMark, other.sheathing.legacyPanelMark);
  KeepCommon(sheathing.panelMark, other.sheathing.panelMark);
  KeepCommon(sheathing.underlayThickness, other.sheathing.underlayThickness);
}

void ISheathingSide::ApplySetValues(const ISheathingSide& common) {
  fastening.ApplySetValues(common.fastening);
  Apply(sheathing.material, common.sheathing.material);
  Apply(sheathing.thickness, common.sheathing.thickness);
  Apply(sheathing.spanRating, common.sheathing.spanRating);
  Apply(sheathing.orientation, common.sheathing.orientation);
  Apply(sheathing.underlayThickness, common.sheathing.underlayThickness);
  Apply(sheathing.legacyPanelMark, common.sheathing.legacyPanelMark);
  Apply(sheathing.plies, common.sheathing.plies);
  Apply(sheathing.panelMark, common.sheathing.panelMark);
  sheathing.variant = common.sheathing.variant;
}

bool ISheathingSide::IsComplete() const {
  return sheathing.material != -1 && !IsUnset(sheathing.thickness) && sheathing.orientation != -1 &&
         fastening.IsComplete();
}

bool ISheathingSide::IsBlockedWoodPanel() const {
  return sheathing.GetDesignClass() == SheathingClass::WoodPanel && fastening.blocked;
}
