#include "connection/module/host/IMember.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/connections/CLoad.h"
#include "common/connections/CMaterial.h"
#include "common/materials/DatabaseLimits.h"
#include "common/materials/DerivedValues.h"
#include "common/materials/GradeSizes.h"
#include "common/materials/LumberSizeFactor.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/WLMaterialData.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"
#include "platform/core/Errors.h"
#include "platform/core/Profile.h"

namespace {

namespace MemberText {
enum : int {
  BadTreatment = 224,
  Description = 239,
  PanelDescription = 244,
  SectionDescription = 329,
  SteelDescription = 410,
  Gauge = 417,
  SteelA36 = 635,
  SteelA653 = 731,
  Treatment = 768,
  Incised = 1038,
  StrongerThanWood = 1091,
  NotSelected = 1010,
  BadSize,
  NoDatabase,
  NotInDatabase,
  BadGravity,
  BadService,
  NoDesignValues,
  NotSolidWood,
  OtherThickness,
  WetSCL,
  USService = 1020,  // text for the service code 100; the numbers after it are the texts for 101 and so on
  CanadaService2009 = 1026,
  CanadaService = 1030,
  OwnValuesUS = 1092,
  OwnValuesCanada,
};
}

constexpr float SmallestSize = 10, LargestSize = 5000;
constexpr int MostPlies = 20;
// mm; sizes may differ by this much, since users type them as whole millimetres
constexpr float SectionTolerance = 0.6f;

const DatabaseSpecies* FindSpecies(const MaterialDatabase& database, const std::string& name) {
  for (const DatabaseSpecies& species : database.species)
    if (EqualNoCase(Trim(species.record.name), Trim(name))) return &species;
  return nullptr;
}

const DatabaseGrade* FindGrade(const DatabaseSpecies& species, const std::string& name) {
  for (const DatabaseGrade& grade : species.grades)
    if (!grade.records.empty() && EqualNoCase(Trim(grade.records.front().name), Trim(name))) return &grade;
  return nullptr;
}

const DBSection* FindSection(const DatabaseGrade& grade, const CMaterial& material) {
  for (const DBSection& section : grade.sections)
    if (std::abs(section.b - material.width) < SectionTolerance &&
        std::abs(section.d - material.depth) < SectionTolerance)
      return &section;
  return nullptr;
}

// Returns the design values for the member's size class. A timber is graded as a beam if one side is more than 2 in (51
// mm) longer than the other, and otherwise as a post. The two grades have different values.
const DBGrade& PickSizeClass(const DatabaseGrade& grade, const IMember& member) {
  const SizeClass wanted =
      std::abs(member.breadth - member.depth) > 51 ? SizeClass::BeamsAndStringers : SizeClass::PostsAndTimbers;
  if (member.materialType == MaterialType::Sawn)
    for (const DBGrade& record : grade.records)
      if (record.gradeKind == static_cast<int>(wanted)) return record;
  return grade.records.front();
}

float GetSpecificGravity(const IMember& member, DBSpecies species, const DBGrade& grade, const Profile& profile) {
  constexpr float MostOfComposites = 0.5f;  // greatest specific gravity that makers of composites permit for fasteners
  ComputeDensity(species, member.materialType);
  if (member.materialType == MaterialType::SCL) species.G = std::min(species.G, MostOfComposites);
  const bool ofGrade = member.IsGlulam() || member.materialType == MaterialType::MSR;
  return static_cast<float>(
      profile.GetNumber(member.materialName, member.gradeName, ofGrade ? grade.SGSide : species.G));
}

int GetSpeciesGroupUS(float G) {
  constexpr float LeastGravities[] = {0.67f, 0.49f, 0.42f}, Rounding = 0.0049f;
  int group = 0;
  for (const float least : LeastGravities)
    if (G < least - Rounding) ++group;
  return group;
}

float GetWidth(const DBSection& section) {
  return std::max(section.b, section.d);
}

// Returns the size factor for tension. Lists that users make for beams and joists have a size factor for bending only.
// It then counts for tension too, since deep lumber is weaker in both.
float GetListedTensionFactor(const DBSection& section) {
  return section.CFb < 1 && section.CFt == 1 && section.CFc == 1 ? section.CFb : section.CFt;
}

// Size factor for tension of pieces that are deeper than nominal 12 in, which are `WidestOfOne` mm deep (TQR table 4A).
constexpr float OfWiderPieces = 0.9f, WidestOfOne = 11.25f * Inch;

// Returns the size factor for tension (TQR tables 4A and 4B). If the grade doesn't list this width, the
// factor is that of the next greater width. Narrow pieces of utility grade have a factor of their own, since
// not every list shows that they are weaker.
float GetTensionSizeFactor(const DatabaseGrade& grade, float width) {
  constexpr float OfNarrowUtility = 0.4f, NarrowUtility = 76.2f;
  if (StartsWithNoCase(Trim(grade.records.front().name), "Utility") && width < NarrowUtility + SectionTolerance)
    return OfNarrowUtility;
  const DBSection* next = nullptr;
  float least = OfWiderPieces;
  for (const DBSection& section : grade.sections) {
    least = std::min(least, GetListedTensionFactor(section));
    if (GetWidth(section) > width - SectionTolerance && (!next || GetWidth(section) < GetWidth(*next))) next = &section;
  }
  return next ? GetListedTensionFactor(*next) : least;
}

// True if the design values of the grade hold for the size of this member. Those of lumber don't hold for
// timbers, which are weaker in the same grade. Those of machine-graded lumber don't hold for thick
// pieces, which are never graded by machine.
bool HoldsForSizeOf(const DatabaseGrade& grade, const IMember& member, bool us) {
  // Returns the size in the unit of the grade's sections. US: in inches, rounded to sixteenths, since the user may have
  // typed the size as a whole number of millimetres.
  const auto toUnit = [us](float size) { return us ? std::round(size / Inch * 16) / 16 : size; };
  int timbers = 0;
  for (const DBSection& section : grade.sections) timbers += CountAsTimber(toUnit(section.b), toUnit(section.d), !us);
  const GradedPiece piece{
      member.materialType, member.speciesName, grade.records.front().name, timbers > 0, toUnit(member.GetPlyBreadth()),
      toUnit(member.depth)};
  return (member.materialType == MaterialType::Sawn && grade.sections.empty()) ||
         CompareWithGrade(piece, !us) == GradeFit::Fits;
}

// Returns the size factor for tension that the standard has for lumber other than Southern Pine. TQR table 4A.
float GetStandardTensionFactor(const IMember& member, const DatabaseGrade& grade) {
  const auto [thickness, width] =
      std::minmax({GetNominalLumberSize(member.GetPlyBreadth() / Inch), GetNominalLumberSize(member.depth / Inch)});
  return TQRDimensionLumberSizeFactors(Trim(grade.records.front().name), thickness, width).Ft;
}

void SetMemberSizeFactorsUS(IMember& member, const DatabaseGrade& grade, const DBSection* section) {
  if (member.materialType != MaterialType::Sawn) return;
  if (member.IsTimber()) {
    if (!section || !member.hasOwnValues) return;
    // The standard has neither factor for timbers, so those that a user has entered can only reduce the strength.
    member.shearMultiplier = std::min(section->CFv, 1.0f);
    member.sizeFactor = std::min(section->CFt, 1.0f);
    return;
  }
  if (section) member.shearMultiplier = section->CFv;
  const float width = std::max(member.GetPlyBreadth(), member.depth);
  member.sizeFactor = section ? GetListedTensionFactor(*section) : GetTensionSizeFactor(grade, width);
  if (width > WidestOfOne + SectionTolerance) member.sizeFactor = std::min(member.sizeFactor, OfWiderPieces);
  if (!member.hasOwnValues) return;
  // Users may enter any size factors, or leave them all at 1. So none counts if it is above that of the standard, which
  // has no size factor for shear.
  member.shearMultiplier = std::min(member.shearMultiplier, 1.0f);
  if (!member.isSouthernPine) member.sizeFactor = std::min(member.sizeFactor, GetStandardTensionFactor(member, grade));
}

// Sets the size factor for shear. A user's own list of materials may have the factor 1 for every size, which is too
// high for large sections. So the factor is at most KZv of O86 6.4.5.
void SetMemberSizeFactorsCSA(IMember& member, const DBSection* section) {
  if (member.IsGlulam()) return;
  member.shearMultiplier = section ? std::min(section->CFbCanada, 1.0f) : 0.8f;
  if (member.materialType == MaterialType::Sawn)
    member.shearMultiplier =
        std::min(member.shearMultiplier, CSALumberSizeFactor(member.GetPlyBreadth(), member.depth));
}

// Returns the treatment factor KT of preservative-treated lumber, O86 6.4.3. Lumber up to 89 mm thick counts as
// incised, which makes it weaker. For thicker pieces the factor is 1.
float GetIncisingFactor(const IMember& member) {
  constexpr float Thickest = 89;
  const bool isLumber = member.materialType == MaterialType::Sawn || member.materialType == MaterialType::MSR;
  if (!isLumber || std::min(member.GetPlyBreadth(), member.depth) > Thickest + SectionTolerance) return 1;
  return member.IsWetService() ? 0.85f : 0.75f;
}

JointRefusal CheckMaterial(const CMaterial& material, const std::string& name) {
  const auto isSize = [](float size) { return size >= SmallestSize && size <= LargestSize; };
  if (material.speciesName.empty() || material.gradeName.empty() || material.width == 0 || material.depth == 0)
    return Refuse(Headline::InvalidMaterials, MemberText::NotSelected, name);
  if (!isSize(material.width) || !isSize(material.depth) || material.plies > MostPlies)
    return Refuse(Headline::InvalidMaterials, MemberText::BadSize, name);
  if (MoistureCondition condition; !ReadServiceCode(material.serviceCode, condition))
    return Refuse(Headline::InvalidMaterials, MemberText::BadService, name);
  const float factor = material.fireTreatmentFactor;
  if (factor != CMaterial::NoFireTreatment && !(factor >= 0.1f - ModuleTolerance && factor <= 2 + ModuleTolerance))
    return Refuse(Headline::InvalidMaterials, MemberText::BadTreatment);
  return {};
}

void TakeMaterial(IMember& member, const CMaterial& material, const DBMaterial& header) {
  member.materialType = header.materialType;
  member.materialName = material.materialName.empty() ? header.name : material.materialName;
  member.speciesName = material.speciesName;
  member.gradeName = material.gradeName;
  member.hasOwnValues = header.custom;
  member.isBuiltUp = header.multiPly != 0 && material.plies > 1;
  member.plies = member.isBuiltUp ? material.plies : 1;
  member.breadth = material.width * member.plies;
  member.depth = material.depth;
  member.nominalBreadth = material.widthText;
  member.nominalDepth = material.depthText;
  member.serviceCode = material.serviceCode;
  member.treatmentFactor.reset();
  if (material.fireTreatmentFactor != CMaterial::NoFireTreatment) member.treatmentFactor = material.fireTreatmentFactor;
  member.isIncised = material.incised;
  if (material.incised) member.treatmentFactor = member.GetTreatmentFactor() * GetIncisingFactor(member);
}

// False if the database is a user's own one of another name. On another computer, a file with the same name may contain
// another material.
bool IsChosenMaterial(const CMaterial& material, const MaterialDatabase& database) {
  constexpr size_t LengthInLists = 15;  // the letters of a name that the lists of materials show
  const auto shorten = [](const std::string& name) { return Trim(LeftCharacters(name, LengthInLists)); };
  return !database.material.custom || material.materialName.empty() ||
         EqualNoCase(shorten(material.materialName), shorten(database.material.name));
}

JointRefusal TakeDesignValues(IMember& member, const DBSpecies& species, const DatabaseGrade& wholeGrade,
                              const DBSection* section, const ModuleSettings& settings) {
  if (!HoldsForSizeOf(wholeGrade, member, settings.IsUS()))
    return Refuse(Headline::InvalidMaterials, MemberText::OtherThickness, member.name);
  const DBGrade& grade = PickSizeClass(wholeGrade, member);
  member.isDatabaseSection = section != nullptr;
  member.Fcp = grade.Fcp;
  const bool hasLayers = member.IsGlulam() || member.materialType == MaterialType::SCL;
  member.lacksSideFcp = hasLayers && !(grade.Fcpy > 0);
  member.sideFcp = hasLayers && grade.Fcpy > 0 ? std::min(grade.Fcpy, grade.Fcp) : grade.Fcp;
  member.Fv = grade.Fv;
  member.Ft = grade.Ft;
  member.E = grade.E;
  member.shearMultiplier = member.sizeFactor = 1;
  if (!(grade.Fcp > 0 && grade.Fv > 0 && grade.E > 0))
    return Refuse(Headline::InvalidMaterials, MemberText::NoDesignValues, member.name);
  if (!settings.IsUS()) {
    member.speciesGroup = GetSpeciesGroupByGravity(species, {}, member.materialType, &grade);
    SetMemberSizeFactorsCSA(member, section);
    return {};
  }
  member.G = GetSpecificGravity(member, species, grade, *settings.profile);
  if (!(member.G >= 0.25f && member.G <= 1))
    return Refuse(Headline::InvalidMaterials, MemberText::BadGravity, member.name, member.G);
  constexpr int SouthernPineGroup = 1, HardwoodGroup = 2;
  member.isSouthernPine = species.speciesGroup == SouthernPineGroup;
  member.isHardwood = member.materialType != MaterialType::SCL && species.speciesGroup == HardwoodGroup;
  member.speciesGroup = GetSpeciesGroupUS(member.G);
  SetMemberSizeFactorsUS(member, wholeGrade, section);
  return {};
}

const std::string& GetServiceText(int code, const ModuleSettings& settings) {
  if (settings.IsUS()) return ModuleText(MemberText::USService + code - ServiceCode::USDry);
  return ModuleText((settings.editionYear < 2014 ? MemberText::CanadaService2009 : MemberText::CanadaService) + code);
}

// Writes the values of a user's own material, which a reviewer can't find in any table.
void WriteOwnValues(const IMember& member, JointReport& report) {
  constexpr const char* CanadianGroups[2][4] = {{"D.Fir-L", "Hem-Fir", "S-P-F", "Northern"},
                                                {"LVL - DF/SP", "LVL - SPF", "PSL", "LSL"}};
  const std::string Fv = report.Stress(member.Fv), Fcp = report.Stress(member.Fcp);
  if (report.settings.IsUS())
    report.Line(6, MemberText::OwnValuesUS, member.G, Fv, Fcp);
  else
    report.Line(6, MemberText::OwnValuesCanada,
                CanadianGroups[member.materialType == MaterialType::SCL][std::clamp(member.speciesGroup, 0, 3)], Fv,
                Fcp);
}

void WriteName(JointReport& report, const std::string& name, int count) {
  report.Write(3, name + (count > 1 ? Format(" (x%d)", count) : "") + ":\n");
}

}  // namespace

JointRefusal IMember::LoadMaterial(const CMaterial& material, const ModuleSettings& settings) {
  if (JointRefusal refusal = CheckMaterial(material, name)) return refusal;
  const SetRevert stored(StoredUnitSystem, Metric);
  MaterialDatabase database;
  try {
    database = ReadPossibleDatabase(material.GetDatabasePath());
  } catch (const SuiteError& error) {
    return Refuse(Headline::InvalidMaterials, MemberText::NoDatabase, name, error.what());
  }
  TakeMaterial(*this, material, database.material);
  if (materialType < MaterialType::Sawn || materialType > MaterialType::SCL)
    return Refuse(Headline::InvalidMaterials, MemberText::NotSolidWood, name);
  if (materialType == MaterialType::SCL && IsWetService())
    return Refuse(Headline::InvalidMaterials, MemberText::WetSCL, name);
  const DatabaseSpecies* species = IsChosenMaterial(material, database) ? FindSpecies(database, speciesName) : nullptr;
  const DatabaseGrade* grade = species ? FindGrade(*species, gradeName) : nullptr;
  if (!grade)
    return Refuse(Headline::InvalidMaterials, MemberText::NotInDatabase, name, speciesName, gradeName, materialName);
  const DBSection* section = FindSection(*grade, material);
  // Wider studs than those listed have the values of No.3. TQR table 4A.
  const float width = std::max(material.width, material.depth);
  if (settings.IsUS() && EqualNoCase(Trim(gradeName), "Stud") && width > 6 * Inch + SectionTolerance)
    if (const DatabaseGrade* no3 = FindGrade(*species, "No.3")) grade = no3;
  return TakeDesignValues(*this, species->record, *grade, section, settings);
}

void IMember::WriteDescription(JointReport& report, int count) const {
  const ConnectorFormats& formats = report.settings.formats;
  const std::string& service = GetServiceText(serviceCode, report.settings);
  const std::string b = formats.BareLength(breadth, JointQuantity::Member, FormatUse::Report);
  const std::string d = report.Length(depth, JointQuantity::Member);
  const bool hasNominalSize = isDatabaseSection && !report.IsMetric() && !IsGlulam() && !nominalDepth.empty();

  WriteName(report, name, count);
  if (materialType == MaterialType::Plywood)
    report.Line(6, MemberText::PanelDescription, materialName, speciesName, service, nominalBreadth, d);
  else if (hasNominalSize)
    report.Line(6, MemberText::SectionDescription, materialName, speciesName, gradeName, service, b, d, nominalBreadth,
                nominalDepth + '"');
  else
    report.Line(6, MemberText::Description, materialName, speciesName, gradeName, service, b, d);
  report.NewLine();
  if (hasOwnValues) {
    WriteOwnValues(*this, report);
    report.NewLine();
  }
  if (!treatmentFactor) return;
  report.Line(6, MemberText::Treatment, *treatmentFactor);
  if (isIncised) report.Line(0, MemberText::Incised);
  if (*treatmentFactor > 1 + ModuleTolerance) report.Line(0, MemberText::StrongerThanWood);
  report.NewLine();
}

void IMember::WriteSteelDescription(JointReport& report, int count, std::optional<int> gauge,
                                    SideMemberSteel steel) const {
  const auto size = [&](float mm) { return report.IsMetric() ? Format("%.2f", mm) : Format("%.4f", mm / Inch); };
  const std::string& grade = ModuleText(steel == SideMemberSteel::A653 ? MemberText::SteelA653 : MemberText::SteelA36);
  WriteName(report, name, count);
  report.Write(6, gauge > 0 ? Format(ModuleText(MemberText::Gauge), *gauge) : "");
  report.Line(0, MemberText::SteelDescription, isDatabaseSection && !gauge ? grade : materialName, size(breadth),
              size(depth) + (report.IsMetric() ? " " + report.settings.formats.GetLengthUnit() : "\""));
  report.NewLine();
}

bool IMember::IsTimber() const {
  if (materialType != MaterialType::Sawn && materialType != MaterialType::MSR) return false;
  const float thickness = isBuiltUp ? GetPlyBreadth() : isColumn ? std::min(breadth, depth) : breadth;
  return thickness > 4 * Inch + 1;
}

bool IMember::IsLumber() const {
  return (materialType == MaterialType::Sawn || materialType == MaterialType::MSR) && !IsTimber();
}

bool IMember::IsWetService() const {
  return serviceCode == ServiceCode::USWetService || serviceCode == ServiceCode::USWetBoth ||
         serviceCode == ServiceCode::CanadaWetService || serviceCode == ServiceCode::CanadaWetBoth;
}

// Returns the temperature factor Ct, TQR table 2.3.3.
float IMember::GetTemperatureFactor(MemberProperty property) const {
  constexpr struct { float tension, dry, wet; } ByClass[] = {{1, 1, 1}, {0.9f, 0.8f, 0.7f}, {0.9f, 0.7f, 0.5f}};
  const auto& row = ByClass[std::clamp(temperatureClass, 0, 2)];
  return property == MemberProperty::Tension ? row.tension : IsWetService() ? row.wet : row.dry;
}

float IMember::GetPropertyWetServiceFactor(MemberProperty property) const {
  if (!IsWetService()) return 1;
  switch (property) {
    case MemberProperty::Tension: return IsGlulam() ? 0.8f : 1;
    case MemberProperty::Shear: return IsGlulam() ? 0.875f : IsTimber() ? 1 : 0.97f;
    case MemberProperty::Compression: break;
  }
  // The tabulated values of Southern Pine timbers already hold for wet service, TQR table 4D.
  if (isSouthernPine && IsTimber()) return 1;
  return IsGlulam() ? 0.53f : 0.67f;
}

float GetLoadDurationFactorByCode(int code) {
  switch (code) {
    case ConnectionDuration::LongTerm: return 0.65f;
    case ConnectionDuration::Permanent: return 0.9f;
    case ConnectionDuration::Standard:
    case ConnectionDuration::TenYears: return 1;
    case ConnectionDuration::ShortTerm:
    case ConnectionDuration::TwoMonths: return 1.15f;
    case ConnectionDuration::SevenDays: return 1.25f;
    case ConnectionDuration::TenMinutes: return 1.6f;
    default: return 0;
  }
}
