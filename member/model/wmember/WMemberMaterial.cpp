// Values of a member that follow from its material, section and usage.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/materials/DerivedValues.h"
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/model/DesignCases.h"
#include "member/model/wmember/WMember.h"

namespace {

bool AtMost(float value, float limit) {
  return value <= limit + DefaultTolerance;
}

// Members store the width 1 if the user gave no lamination width. This limit allows for rounding.
constexpr float noLaminationWidth = 1.00001f;

}  // namespace

void WMember::SetDefaultMaterial(DatabaseType list) {
  const auto materials = GetMaterialData().GetMaterialsInOrder(list);
  if (materials.empty()) return;
  SetMaterial(materials.front()->name);
  const auto& species = materials.front()->GetSpecies();
  if (species.empty() || !SetSpecies(species.front().name) || species.front().grades.empty()) return;
  SetGrade(species.front().grades.front().name);
  const auto& widths = species.front().grades.front().GetWidths();
  if (widths.empty() || widths.front().sections.empty()) return;
  SetWidth(widths.front().actual, SizeForm::Actual);
  SetDepth(widths.front().sections.front().d, SizeForm::Actual);
  data.width = {GetWidthValue(), GetWidthValue()};
  data.depth = {GetDepthValue(), GetDepthValue()};
  if (IsSteel() && IsColumn()) data.third = {GetSectionColumnValue(), GetSectionColumnValue()};
}

bool WMember::IsSlab() const {
  return data.usage == Usage::FloorPanel || data.usage == Usage::RoofPanel || data.usage == Usage::WallPanel;
}

// The edition's table of deflection limits has a column for each kind of member, in the order of Usage. Returns the
// column that holds for this member. I-joists of floors have a column of their own.
static int GetLimitColumn(const WMember& member) {
  constexpr int iJoistFloor = 5;
  const bool likeIJoist =
      member.GetMaterialType() == MaterialType::IJoist || IsPemroseLamMaterial(member.GetMaterial(), false);
  return member.data.usage == Usage::FloorJoist && likeIJoist ? iJoistFloor : static_cast<int>(member.data.usage);
}

void WMember::SetUsage(Usage usage) {
  data.usage = usage;
  const auto& absolute = GetEdition().defaultDeflectionLimits[3];
  const int column = GetLimitColumn(*this);
  const bool listed = column >= 0 && column < std::ssize(absolute) && absolute[column] > DefaultTolerance;
  data.useAbsoluteLimit = listed;
  data.absoluteDeflectionLimit = listed ? absolute[column] : ToInternalLength(1, Imperial, Scale::Inch);
}

void WMember::SetDefaultDeflectionLimits(bool withCeiling) {
  constexpr int iJoistRoof = 6;
  const bool iJoist = GetMaterialType() == MaterialType::IJoist;
  int column = GetLimitColumn(*this);
  switch (data.usage) {
    case Usage::None:
    case Usage::Support: return;
    case Usage::RoofPurlin: column = static_cast<int>(Usage::Beam); break;
    case Usage::RoofJoist:
    case Usage::MultiMember:
      if (iJoist && !GetEdition().deflectionDefaultsForJoists) {
        column = iJoistRoof;
      } else if (withCeiling || data.usage == Usage::MultiMember) {
        data.liveDeflectionLimit = data.permanentDeflectionLimit = 360;
        data.totalDeflectionLimit = 240;
        return;
      }
      break;
    default: break;
  }
  const auto& limits = GetEdition().defaultDeflectionLimits;
  data.liveDeflectionLimit = limits[0][column];
  data.totalDeflectionLimit = limits[1][column];
  data.permanentDeflectionLimit = limits[2][column];
}

// US: true for southern pine up to 4 in wide and deep, if its grade has a separate modulus of elasticity for such small
// sections.
bool WMember::IsSmallSection(float size) const {
  constexpr int southernPine = 1;
  const GradeEntry* grade = GetGrade();
  return IsUSA() && GetMaterialType() == MaterialType::Sawn && GetSpecies() &&
         GetSpecies()->speciesGroup == southernPine && GetSection() && AtMost(GetSection()->d, Inches(4)) &&
         AtMost(size, Inches(4)) && grade && !IsNearZero(grade->ESmallSection);
}

float WMember::GetGradeModulus() const {
  const GradeEntry* grade = GetGrade();
  if (!grade) return 0;
  return GetSection() && IsSmallSection(GetSection()->b) ? grade->ESmallSection : grade->E;
}

bool WMember::IsOldIJoistMaterial() const {
  return GetSection() && IsOldIJoistSection(GetMaterialType(), *GetSection());
}

// Returns the least number of plies. The product SCL15 needs two plies if its plies are thin for their depth.
int WMember::GetMinimumPlies() const {
  if (GetMaterialType() != MaterialType::SCL || GetProductCode() != ProductCode::SCL15) return 1;
  const float width = data.width.from, depth = data.depth.from + DefaultTolerance;
  if (AtMost(width, Inches(1.5f))) return depth >= Inches(14) ? 2 : 1;
  return width < Inches(3.5f) - DefaultTolerance && depth >= Inches(16) ? 2 : 1;
}

int WMember::GetDefaultMaxPlies() const {
  return GetDefaultMaxPlies(data.width.from);
}

int WMember::GetDefaultMaxPlies(float width) const {
  const CustomerOptions& customer = GetEdition();
  const ProductCode product = GetProductCode();
  const auto byMaterial = [&] {
    const bool pemroseGlulam = IsPemroseLamMaterial(GetMaterial(), false);
    if (GetMaterialType() == MaterialType::SCL) {
      using enum ProductCode;
      if (product == LVL14) return 5;
      if (product == SCL15) return width >= Millimetres(88.9f) - DefaultTolerance ? 2 : customer.mostPlies;
      if (customer.sclPliesByWidth || product == TessalineLVL)
        return AtMost(width, Millimetres(44.45f)) ? 4 : AtMost(width, Millimetres(88.9f)) ? 2 : 1;
      return product == LSL20 || product == LVL21 || product == SCL24 ? 4 : customer.mostPlies;
    }
    if (pemroseGlulam && data.usage == Usage::WallStud && customer.twoPlyGlulamStuds) return 2;
    if (pemroseGlulam && customer.glulamPliesByWidth) {
      if (width >= customer.glulamWideFrom - Millimetres(1)) return customer.mostPliesOfWideGlulam;
      return width <= Inches(1.75f) + Millimetres(1) ? 4 : customer.mostPliesOfNarrowGlulam;
    }
    return 5;
  };
  const bool isJoist = data.usage == Usage::FloorJoist || data.usage == Usage::RoofJoist;
  return std::min(byMaterial(), isJoist ? 2 : 5);
}

bool WMember::IsMaterialOptionOn(const WGravityDesignSettings& settings) const {
  return settings.UsesNbc2020PanelRule(GetMaterialType());
}

bool WMember::IsCamberAllowed(const WGravityDesignSettings& settings) const {
  return IsCanada() && settings.NBCversion >= 2020 && data.databaseType == DatabaseType::Beam && !IsCLT() && !IsSteel();
}

bool WMember::IsBeamWithGlobalOption() const {
  return GetEdition().joistLoadsOnBeams && (data.usage == Usage::Beam || data.usage == Usage::RoofBeam);
}

float WMember::GetPlyWidth() const {
  return GetSection() ? GetSection()->b : 0;  // of one ply, even if the size was typed
}

float WMember::GetGlulamWidth() const {
  if (GetMaterialType() != MaterialType::Glulam || !GetSection()) return -1;
  const bool flat = IsSlab() && AreEqual(GetSectionAngle(*this), 90);
  const float whole = flat ? GetSection()->d : GetPlyWidth();
  float width = data.laminationWidth > noLaminationWidth ? data.laminationWidth : GetSection()->laminationWidth;
  if (data.useMemberWidth || width <= noLaminationWidth || !AtMost(width, whole)) width = whole;
  return IsUSA() ? std::min(width, Inches(10.75f)) : width;
}
