#include "common/settings/GravityDesignSettings.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr const char* gravitySection = "Gravity Design";

constexpr ProfileChoice spanTypes[] = {{"Design", 0}, {"Actual", 2}, {"Clear", 1}};
constexpr ProfileChoice temperatures[] = {{"T<=100F", 0}, {"100F<T<=125F", 1}, {"125F<T<=150F", 2}};
constexpr ProfileChoice procedures[] = {{"ASD", 0}, {"LRFD", 1}};

float Inches(float length) {
  return ToInternalLength(length, Imperial, Scale::Inch);
}

bool HasSpanAdjustment() {
  const CustomerOptions& edition = GetCustomer();
  return IsCanada() && edition.conceptGridMode > 0 && edition.conceptFloorOption && edition.panelOption;
}
float DefaultSpanAdjustment() {
  return GetCustomer().gravityDefaultA ? 10.0f : 0.0f;
}
bool OffersFire2024() {
  return IsCanada() && GetCustomer().o86FireOption;
}

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  const CustomerOptions& edition = GetCustomer();
  const bool canada = IsCanada(), usa = IsUSA(), perKind = edition.gravitySettingsOptionA;
  key({gravitySection, "FireRating", "Defaults"}, self.FireRating);
  key({.section = gravitySection, .key = "FireRatingCheck", .oldSection = "Defaults", .applies = usa},
      self.FireRatingCheck);
  key({gravitySection, "BendRatio", "Startup"}, self.BendRatio);
  key({gravitySection, "TotalDeflection", "Defaults"}, self.TotalDeflectionFactor);
  key({gravitySection, "SpanType"}, self.SpanType, spanTypes, 0);
  key({gravitySection, "UnknownBearingType"}, self.UnknownBearingType);
  key({.section = gravitySection, .key = "TemperatureFactor", .oldSection = "Definition", .applies = usa},
      self.TemperatureFactor, temperatures, 0);
  key({.section = gravitySection, .key = "DesignProcedure", .applies = usa}, self.Procedure, procedures, 1);
  key({gravitySection, "Max Fire Rating"}, self.MaxFireRating);
  key({gravitySection, "Deflection Limit (California)"}, self.CaliforniaDeflectionLimit);
  key({gravitySection, "California DSA Check"}, self.CaliforniaDsaCheck);
  key({gravitySection, "Reroofing Allowance"}, self.ReroofingAllowance);
  key({gravitySection, "Calculate KL", "Startup"}, self.CalculateKL);
  key({gravitySection, "SCL Modulus True E", "Startup"}, self.SclModulusTrueE);
  key({gravitySection, "BuiltupSinglePlyKL", "Startup"}, self.BuiltupSinglePlyKL);
  key({gravitySection, "LuZeroMoment"}, self.LuZeroMoment);
  key({.section = gravitySection,
       .key = "IgnoreCantileverDeflection",
       .oldSection = "Definition",
       .applies = edition.cantileverOption != 0},
      self.IgnoreCantileverDeflection);
  key({.section = gravitySection, .key = "MinBearingLengthExterior", .decimals = 5}, self.MinBearingLengthExterior);
  key({.section = gravitySection, .key = "MinBearingLengthInterior", .decimals = 5}, self.MinBearingLengthInterior);
  key({gravitySection, "MinBearingLengthInDesignSpan"}, self.MinBearingLengthInDesignSpan);
  key({.section = gravitySection, .key = "SlabVibration", .applies = canada && !perKind}, self.SlabVibration);
  key({.section = gravitySection, .key = "SpanAdjustment", .applies = HasSpanAdjustment() && !edition.gravityDefaultA},
      self.SpanAdjustment);
  key({.section = gravitySection, .key = "FireMethod", .applies = usa}, self.FireMethod);
  key({.section = gravitySection, .key = "BeamVibration", .applies = perKind}, self.BeamVibration);
  key({.section = gravitySection, .key = "IJoistVibration", .applies = perKind}, self.IJoistVibration);
  key({.section = gravitySection, .key = "SolidMemberVibration", .applies = perKind}, self.SolidMemberVibration);
  key({.section = gravitySection, .key = "SlabVibration", .applies = perKind}, self.SlabVibrationByKind);
  key({.section = gravitySection, .key = "VibrationMethodSawnLumber", .applies = canada},
      self.VibrationMethodSawnLumber);
  key({.section = gravitySection, .key = "VibrationMethodIJoist", .applies = canada}, self.VibrationMethodIJoist);
  key({.section = gravitySection, .key = "DefaultEccentricity", .decimals = 7}, self.DefaultEccentricity);
  key({gravitySection, "UseBeamStringerGrade"}, self.UseBeamStringerGrade);
  key({gravitySection, "GlulamCasebBeam"}, self.GlulamCasebBeam);
  key({gravitySection, "GlulamCasebGreaterThana"}, self.GlulamCasebGreaterThana);
  key({.section = gravitySection, .key = "O86Version", .applies = canada}, self.O86Version);
  key({.section = gravitySection, .key = "NBCversion", .applies = canada}, self.NBCversion);
  key({.section = gravitySection, .key = "UseO862024Fire", .applies = OffersFire2024()}, self.UseO862024Fire);
  key({.section = gravitySection, .key = "ASCEEdition", .applies = usa}, self.ASCEEdition);
  key({"Preferences", "Separate Deflection", "Defaults"}, self.SeparateDeflection);
  key({"Preferences", "Dead Deflection", "Startup"}, self.DeadDeflection);
}

}  // namespace

WGravityDesignSettings::WGravityDesignSettings() {
  const CustomerOptions& edition = GetCustomer();
  const bool canada = IsCanada();
  IgnoreCantileverDeflection = edition.gravityValueA != 0;
  OmitSecondaryMoment = canada && edition.gravityCanadaOption;
  MinBearingLengthExterior = Inches(edition.gravityValueC);
  MinBearingLengthInterior = Inches(edition.gravityValueD);
  IJoistVibration = SolidMemberVibration = DeadDeflection = canada;
  SpanAdjustment = DefaultSpanAdjustment();
  DefaultEccentricity = edition.gravityValueB;
  VibrationMethodIJoist = edition.ijoistDesign ? 3 : 0;
  BendRatio = edition.gravityValueE;
  ReservedLength = Inches(1);
  if (canada)
    O86Version = 2019, NBCversion = 2020;
  else
    ASCEEdition = 2022;
}

int WGravityDesignSettings::GetVibrationMethodForMaterial(MaterialType type) const {
  switch (type) {
    case MaterialType::Sawn: return 0;
    case MaterialType::Glulam:
    case MaterialType::SCL: return IsCodeEditionAtLeast(2019) ? 0 : -1;
    case MaterialType::IJoist: return VibrationMethodIJoist;
    default: return VibrationMethodSawnLumber;
  }
}

bool WGravityDesignSettings::GetVibrationCheck(Usage usage, MaterialType type, ProductCode product) const {
  if (!GetCustomer().gravitySettingsOptionA) return SlabVibration;
  if (IsCanada() && usage == Usage::FloorJoist)
    return type == MaterialType::IJoist ? IJoistVibration : SolidMemberVibration;
  if (usage == Usage::Beam && type == MaterialType::Glulam && product == ProductCode::PemroseGlulamWeakAxis)
    return BeamVibration;
  return type == MaterialType::CLT && SlabVibrationByKind;
}

bool WGravityDesignSettings::UsesNbc2020PanelRule(MaterialType type) const {
  return IsCanada() && type == MaterialType::CLT && NBCversion >= 2020;
}

void WGravityDesignSettings::Serialize(CArchive& archive) {
  const int s = SettingsSchema(archive, "WSavedGravityDesignSettings", Schema);
  const bool canada = IsCanada();
  int32_t one = 1, zero = 0;
  float dropped = 0;
  archive& MaxFireRating;
  if (s < 20) archive& dropped;
  archive& CaliforniaDeflectionLimit;
  if (s == 0) archive& dropped& dropped;
  archive& CaliforniaDsaCheck& ReroofingAllowance& IgnoreCantileverDeflection& CalculateKL& FireRatingCheck;
  if (archive.IsLoading() && canada) FireRatingCheck = true;
  if (s == 0) archive& zero& zero;
  archive& TemperatureFactor;
  if (s >= 1) archive& ReservedLength& ReservedValue;
  if (s >= 2) archive& OmitSecondaryMoment;
  if (s >= 2 && !(canada && s == 2)) archive& TotalDeflectionFactor& one;
  if (s >= 3) archive& SpanType& MinBearingLengthExterior& MinBearingLengthInterior& MinBearingLengthInDesignSpan;
  if (s >= 4) archive& UnknownBearingType;
  if (s >= 5) archive& SlabVibration;
  if (s >= 6) archive& FireMethod;
  if (s >= 7) archive& DefaultEccentricity;
  if (s >= 8) archive& UseBeamStringerGrade;
  if (s >= 9) archive& zero& GlulamCasebBeam& GlulamCasebGreaterThana;
  if (s >= 10) archive& LuZeroMoment;
  if (s >= 11) archive& BuiltupSinglePlyKL;
  if (archive.IsLoading()) LegacyBuiltupKL = s < 11 || (!canada && s < 14);
  if (LegacyBuiltupKL) BuiltupSinglePlyKL = false;
  if (s >= 12)
    archive& O86Version;
  else if (canada)
    O86Version = 2009;
  if (s >= 13) archive& BeamVibration;
  if (s >= 15)
    archive& SpanAdjustment;
  else
    SpanAdjustment = DefaultSpanAdjustment();
  if (archive.IsLoading() && GetCustomer().gravityDefaultA) SpanAdjustment = DefaultSpanAdjustment();
  if (s >= 16)
    archive& NBCversion;
  else if (canada)
    NBCversion = 2010;
  if (s >= 17)
    archive& VibrationMethodSawnLumber& VibrationMethodIJoist;
  else
    VibrationMethodSawnLumber = 1, VibrationMethodIJoist = GetCustomer().ijoistDesign ? 3 : -1;
  if (!canada && s >= 18)
    archive& Procedure;
  else if (!canada)
    Procedure = DesignProcedure::ASD;
  if (s >= 19) archive& SclModulusTrueE;
  if (s >= 21) archive& IJoistVibration& SolidMemberVibration& SlabVibrationByKind;
  if (s >= 22) archive& BendRatio& SeparateDeflection& DeadDeflection;
  if (s >= 23)
    archive& ASCEEdition;
  else if (!canada)
    ASCEEdition = 2016;
  if (OffersFire2024() && s >= 24)
    archive& UseO862024Fire;
  else
    UseO862024Fire = false;
}

void WGravityDesignSettings::SaveToProfile(Profile& profile) const {
  WGravityDesignSettings written = *this;
  written.FireRating = FireRatingCheck ? static_cast<float>(static_cast<int>(FireRating + 0.5f)) : 0;
  ProfileKeys(written, ProfileWriter(profile));
  if (IsCanada()) profile.SetInt(gravitySection, "IncludeSecondaryMoment", !OmitSecondaryMoment);
}

void WGravityDesignSettings::LoadFromProfile(const Profile& profile) {
  *this = WGravityDesignSettings();
  ProfileKeys(*this, ProfileReader(profile));
  if (IsCanada()) {
    FireRatingCheck = true;
    bool include = !OmitSecondaryMoment;
    ProfileReader{profile}({gravitySection, "IncludeSecondaryMoment", "Definition"}, include);
    OmitSecondaryMoment = !include;
  }
  const float least = Inches(0.5f), greatest = Inches(12);
  MinBearingLengthExterior = std::clamp(MinBearingLengthExterior, least, greatest);
  MinBearingLengthInterior = std::clamp(MinBearingLengthInterior, least, greatest);
}
