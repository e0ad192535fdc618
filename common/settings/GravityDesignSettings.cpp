#include "common/settings/GravityDesignSettings.h"

#include <algorithm>

#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/edition/Program.h"
#include "common/settings/CodeYears.h"
#include "common/settings/SettingLimits.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/settings/VibrationMethods.h"
#include "common/units/Lengths.h"

namespace {

constexpr const char* gravitySection = "Gravity Design";

constexpr ProfileChoice spanTypes[] = {{"Design", 0}, {"Actual", 2}, {"Clear", 1}};
constexpr ProfileChoice temperatures[] = {{"T<=100F", 0}, {"100F<T<=125F", 1}, {"125F<T<=150F", 2}};
constexpr ProfileChoice procedures[] = {{"ASD", 0}, {"LRFD", 1}};
constexpr ProfileChoice occupancies[] = {{"Residential", 1}, {"Non-residential", 0}};

bool HasSpanAdjustment() {
  const CustomerOptions& edition = GetEdition();
  return edition.panelLimitRows > 0 && edition.offersCLT && edition.panelVibration;
}
float DefaultSpanAdjustment() {
  return GetEdition().fixedSpanAdjustment ? 10.0f : 0.0f;
}
bool OffersFire2024() {
  return IsCanada() && GetEdition().o86Fire2024;
}

// Returns the key of a setting in the profile. `oldSection`: the section that older profiles have the key in.
ProfileKey Key(const char* name, const char* oldSection = nullptr) {
  return {.section = gravitySection, .key = name, .oldSection = oldSection};
}

template <class Self, class Visit>
void FireKeys(Self& self, Visit&& key) {
  constexpr double longestMinutes = 600;
  const bool hasMethods = IsCanada() || (!EditionHas(EditionTrait::OwnFireRules) && !IsPavrel());
  key(Key("Max Fire Rating").Within(0, longestMinutes), self.MaxFireRating);
  key(Key("FireRating", "Defaults").Within(0, longestMinutes), self.FireRating);
  key(Key("FireRatingCheck", "Defaults").OnlyIf(IsUSA()), self.FireRatingCheck);
  key(Key("FireMethod").Within(0, 1).OnlyIf(hasMethods), self.FireMethod);
  key(Key("UseO862024Fire").OnlyIf(OffersFire2024()), self.UseO862024Fire);
}

template <class Self, class Visit>
void VibrationKeys(Self& self, Visit&& key) {
  const bool perKind = GetEdition().vibrationByMemberKind;
  key(Key("SlabVibration").OnlyIf(IsCanada() && !perKind), self.SlabVibration);
  key(Key("SpanAdjustment")
          .Within(-100, 100)
          .TypedIn(SettingLimits::SpanAdjustment)
          .OnlyIf(HasSpanAdjustment() && !GetEdition().fixedSpanAdjustment),
      self.SpanAdjustment);
  key(Key("BeamVibration").OnlyIf(perKind), self.BeamVibration);
  key(Key("IJoistVibration").OnlyIf(perKind), self.IJoistVibration);
  key(Key("SolidMemberVibration").OnlyIf(perKind), self.SolidMemberVibration);
  key(Key("SlabVibration").OnlyIf(perKind), self.SlabVibrationByKind);
  key(Key("VibrationMethodSawnLumber").Within(0, 3).OnlyIf(IsCanada()), self.VibrationMethodSawnLumber);
  key(Key("VibrationMethodIJoist").Within(-1, 3).OnlyIf(IsCanada()), self.VibrationMethodIJoist);
}

template <class Self, class Visit>
void DeflectionKeys(Self& self, Visit&& key) {
  const float usualCreep = WGravityDesignSettings().TotalDeflectionFactor;
  key(Key("TotalDeflection", "Defaults").Within(0, 100).TypedIn(SettingLimits::Creep, usualCreep),
      self.TotalDeflectionFactor);
  key(Key("Deflection Limit (California)").Within(0, 1e5), self.CaliforniaDeflectionLimit);
  key(Key("California DSA Check"), self.CaliforniaDsaCheck);
  key(Key("Reroofing Allowance"), self.ReroofingAllowance);
  key(Key("IgnoreCantileverDeflection", "Definition").OnlyIf(GetEdition().offersIgnoringCantilevers),
      self.IgnoreCantileverDeflection);
  key(Key("SCL Modulus True E", "Startup"), self.SclModulusTrueE);
  key({"Preferences", "Separate Deflection", "Defaults"}, self.SeparateDeflection);
  key({"Preferences", "Dead Deflection", "Startup"}, self.DeadDeflection);
}

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  key(ProfileKey{"Definition", "PemroseSettings"}.OnlyIf(GetEdition().residentialUse), self.ResidentialUse,
      occupancies);
  key(Key("O86Version").OnlyIf(IsCanada()), self.O86Version, GetO86Years());
  key(Key("NBCversion").Within(2005, GetCanadianCodes().front().nbc).OnlyIf(IsCanada()), self.NBCversion);
  key(Key("ASCEEdition").Within(2005, GetUSCodes().front().asce).OnlyIf(IsUSA()), self.ASCEEdition);
  key(Key("DesignProcedure").OnlyIf(IsUSA()), self.Procedure, procedures);
  key(Key("TemperatureFactor", "Definition").OnlyIf(IsUSA()), self.TemperatureFactor, temperatures);
  key(Key("SpanType"), self.SpanType, spanTypes);
  key(Key("BendRatio", "Startup").Within(0, 1).TypedIn(SettingLimits::BendRatio), self.BendRatio);
  key(Key("UnknownBearingType").Within(0, 3), self.UnknownBearingType);
  key(Key("MinBearingLengthExterior").Within(0, 1e4), self.MinBearingLengthExterior);
  key(Key("MinBearingLengthInterior").Within(0, 1e4), self.MinBearingLengthInterior);
  key(Key("MinBearingLengthInDesignSpan"), self.MinBearingLengthInDesignSpan);
  key(Key("Calculate KL", "Startup"), self.CalculateKL);
  key(Key("BuiltupSinglePlyKL", "Startup").OnlyIf(!IsPavrel()), self.BuiltupSinglePlyKL);
  key(Key("LuZeroMoment").OnlyIf(!IsPavrel()), self.LuZeroMoment);
  key(Key("DefaultEccentricity").Within(0, SettingLimits::MostEccentricity), self.DefaultEccentricity);
  key(Key("UseBeamStringerGrade"), self.UseBeamStringerGrade);
  key(Key("GlulamCasebBeam"), self.GlulamCasebBeam);
  key(Key("GlulamCasebGreaterThana"), self.GlulamCasebGreaterThana);
  FireKeys(self, key);
  VibrationKeys(self, key);
  DeflectionKeys(self, key);
}

// Gives I-joists the vibration method of CSA O86 if the document has no method that fits editions since 2019. Without a
// method, their vibration wouldn't be checked.
void KeepVibrationCheck(WGravityDesignSettings& self, const CArchive& archive) {
  const int stored = self.VibrationMethodIJoist;
  if (!self.IsCodeEditionAtLeast(2019)) return;
  KeepVibrationToEdition(self);
  if (self.VibrationMethodIJoist != stored)
    NoteConversion(archive,
                   "The file contains no valid method for the vibration of I-joists. The method of CSA O86 is used.");
}

}  // namespace

WGravityDesignSettings::WGravityDesignSettings() {
  const CustomerOptions& edition = GetEdition();
  const bool canada = IsCanada();
  if (EditionHas(EditionTrait::NoCreepAtFirst)) TotalDeflectionFactor = 1;
  if (EditionHas(EditionTrait::FixedLeastBearing)) MinBearingLengthInDesignSpan = false;
  FireRatingCheck = canada || !IsPavrel();
  IgnoreCantileverDeflection = edition.ignoresCantileversAtFirst;
  OmitSecondaryMoment = canada && edition.omitsSecondaryMoment;
  MinBearingLengthExterior = Inches(edition.leastBearingAtEnds);
  MinBearingLengthInterior = Inches(edition.leastBearingInterior);
  IJoistVibration = SolidMemberVibration = DeadDeflection = canada;
  SpanAdjustment = DefaultSpanAdjustment();
  DefaultEccentricity = edition.defaultEccentricity;
  VibrationMethodIJoist = edition.ijoistProductData ? 3 : 0;
  BendRatio = edition.defaultBendRatio;
  ReservedLength = Inches(1);
  if (canada)
    O86Version = GetUsualCanadianCodes().o86, NBCversion = GetUsualCanadianCodes().nbc;
  else
    ASCEEdition = GetUSCodes().front().asce;
}

int WGravityDesignSettings::GetVibrationMethodForMaterial(MaterialType type) const {
  switch (type) {
    case MaterialType::Glulam:
    case MaterialType::SCL: return IsCodeEditionAtLeast(2019) ? 0 : -1;
    case MaterialType::IJoist: return VibrationMethodIJoist;
    default: return VibrationMethodSawnLumber;
  }
}

bool WGravityDesignSettings::GetVibrationCheck(Usage usage, MaterialType type, ProductCode product) const {
  if (!GetEdition().vibrationByMemberKind) return SlabVibration;
  if (IsCanada() && usage == Usage::FloorJoist)
    return type == MaterialType::IJoist ? IJoistVibration : SolidMemberVibration;
  if (usage == Usage::Beam && type == MaterialType::Glulam &&
      (EditionHas(EditionTrait::OwnGlulam) || product == ProductCode::PemroseGlulamWeakAxis))
    return BeamVibration;
  return type == MaterialType::CLT && SlabVibrationByKind;
}

bool WGravityDesignSettings::UsesNbc2020PanelRule(MaterialType type) const {
  return IsCanada() && type == MaterialType::CLT && NBCversion >= 2020;
}

void WGravityDesignSettings::Serialize(CArchive& archive) {
  const int s = SettingsSchema(archive, "WSavedGravityDesignSettings", Schema);
  const bool canada = IsCanada();
  if (archive.IsLoading()) {  // missing values get the defaults; FireRating and ResidentialUse are never stored
    WGravityDesignSettings usual;
    usual.FireRating = FireRating;
    usual.ResidentialUse = ResidentialUse;
    *this = usual;
  }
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
  if (archive.IsLoading()) {
    LegacyBuiltupKL = s < 11 || (!canada && s < 14);
    BuiltupSinglePlyKL = BuiltupSinglePlyKL && !LegacyBuiltupKL;
  }
  if (s >= 12)
    archive& O86Version;
  else if (canada)
    O86Version = 2009;
  if (s >= 13) archive& BeamVibration;
  if (s >= 15)
    archive& SpanAdjustment;
  else
    SpanAdjustment = DefaultSpanAdjustment();
  if (archive.IsLoading() && GetEdition().fixedSpanAdjustment) SpanAdjustment = DefaultSpanAdjustment();
  if (s >= 16)
    archive& NBCversion;
  else if (canada)
    NBCversion = 2010;
  if (s >= 17)
    archive& VibrationMethodSawnLumber& VibrationMethodIJoist;
  else
    VibrationMethodSawnLumber = 1, VibrationMethodIJoist = GetEdition().ijoistProductData ? 3 : -1;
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
  // Returns without any check if the document comes from the other country: the
  // code that opens it refuses such documents.
  if (archive.IsStoring() || (O86Version > 0) != canada) return;
  KeepVibrationCheck(*this, archive);
  const StoredSettingCheck check(archive);
  ProfileKeys(*this, check);
  check(Key("MinBearingLengthExterior").TypedIn(SettingLimits::LeastBearing), MinBearingLengthExterior);
  check(Key("MinBearingLengthInterior").TypedIn(SettingLimits::LeastBearing), MinBearingLengthInterior);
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
  const float least = Inches(0.5f), greatest = *SettingLimits::LeastBearing().atMost;
  MinBearingLengthExterior = std::clamp(MinBearingLengthExterior, least, greatest);
  MinBearingLengthInterior = std::clamp(MinBearingLengthInterior, least, greatest);
}
