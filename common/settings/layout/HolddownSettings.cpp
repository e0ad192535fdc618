#include "common/settings/layout/HolddownSettings.h"

#include "common/settings/SettingLimits.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/FieldLimits.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int OffsetRaisedText = 19987;

struct OwnValueRow {
  HolddownSettings::OwnValue HolddownSettings::*value;
  float inches;  // default value of the setting
  const char *switchKey, *key;
};
constexpr OwnValueRow ownValues[] = {
    {&HolddownSettings::elongation, 0.25f, "Override Elongation", "Elongation"},
    {&HolddownSettings::displacement, 0.5f, "Override Displacement", "Displacement"},
    {&HolddownSettings::shrinkage, 0.1f, "Override Shrinkage", "Shrinkage"},
    {&HolddownSettings::slippage, 1, "Override Slippage", "Slippage"},
};

constexpr ProfileChoice deadLoadRules[] = {
    {"None", 0}, {"Half Segment", 1}, {"Factor x Height", 2}, {"Hold-down Offset", 3}, {"Half Stud Spacing", 4}};
constexpr ProfileChoice alignments[] = {{"Edge", 0}, {"Outer Face", 1}, {"Centre", 2}};

ProfileKey Key(const char* name) {
  return {.section = "Hold-downs", .key = name};
}
ProfileKey LengthKey(const char* name, QuantityField (*field)()) {
  return Key(name).As(Quantity::Length).Within(0, 1e5).TypedIn(field);
}

template <class Visit>
void ProfileKeys(HolddownSettings& self, Visit&& key) {
  const auto factor = [](const char* name) { return Key(name).Within(0, 1e5).TypedIn(SettingLimits::DeadLoadFactor); };
  key(LengthKey("Offset", LimitedField::Measure), self.offset);
  key(Key("Auto Offset"), self.autoOffset);
  key(Key("Subtract Offsets").OnlyIf(IsCanada()), self.subtractOffsets);
  key(Key("Include Joist Depth").OnlyIf(IsUSA()),
      self.addJoistDepth);  // the older key isn't read: it may say No though no user has chosen that
  key(Key("Dead Load Tension End"), self.deadLoad[HolddownSettings::Tension].rule, deadLoadRules);
  key(factor("Dead Load Factor Tension End"), self.deadLoad[HolddownSettings::Tension].factor);
  key(Key("Dead Load Compression End"), self.deadLoad[HolddownSettings::Compression].rule, deadLoadRules);
  key(factor("Dead Load Factor Compression End"), self.deadLoad[HolddownSettings::Compression].factor);
  key(Key("Counteracted As Half Segment"), self.counteractedAsRule1);
  for (const OwnValueRow& own : ownValues) {
    key(Key(own.switchKey), (self.*own.value).on);
    key(LengthKey(own.key, LimitedField::Movement), (self.*own.value).length);
  }
  key(LengthKey("Bolt Slip", LimitedField::Movement), self.boltSlip);
  key(LengthKey("Extra Deformation", LimitedField::Movement), self.extraDeformation);
  key(LengthKey("Spare Length", nullptr), self.spareLength);
  key(Key("Floor Depth Factor").Within(0, 1000).TypedIn(SettingLimits::ShrinkingPart), self.floorDepthFactor);
  key(LengthKey("Floor Depth Addend", LimitedField::Measure), self.floorDepthAddend);
  key(Key("Alignment"), self.alignment, alignments);
}

}  // namespace

HolddownSettings::HolddownSettings()
    : offset(Inches(1.5f)), boltSlip(Inches(1.0f / 16)), spareLength(Inches(0.04f)), floorDepthAddend(Inches(4.5f)) {
  for (const OwnValueRow& own : ownValues) (this->*own.value).length = Inches(own.inches);
}

bool HolddownSettings::SubtractsOffsets() const {
  return subtractOffsets || IsUSA();
}

float HolddownSettings::GetBoltLength(float shrinkageLength) {
  return shrinkageLength + Inches(0.75f);
}

float HolddownSettings::GetLeastOffset() {
  return Inches(0.75f);
}

float HolddownSettings::GetAssumed(OwnValue HolddownSettings::*which) const {
  return *((this->*which ? *this : HolddownSettings()).*which);
}

void HolddownSettings::TakeStoredOffset(const CArchive& archive, float stored) {
  const float usual = HolddownSettings().offset;
  const bool unset = stored < -0.00001f;
  offset = unset || stored < GetLeastOffset() ? usual : stored;
  if (offset == stored || unset) return;
  // Tell the user that the offset was raised. With the stored offset, the hold-down forces at the ends of
  // adjacent walls would be in the same place.
  const NumberStyle style{.length = 1, .label = true};
  NoteConversion(archive, Format(LoadText(OffsetRaisedText), FormatLength(stored, style), FormatLength(offset, style)));
}

void HolddownSettings::Serialize(CArchive& archive) {
  const int s = SettingsSchema(archive, "WLSavedHolddownSettings", Schema);
  int32_t dropped = 0;
  float retired = 0.19f;
  for (const OwnValueRow& own : ownValues)
    if (s > 1 || own.value != &HolddownSettings::displacement) archive&(this->*own.value).on&(this->*own.value).length;
  if (s == 2 || s == 3) archive& dropped;
  archive& floorDepthFactor& floorDepthAddend& retired& retired& spareLength& boltSlip& extraDeformation;

  float storedOffset = offset;
  archive& storedOffset;
  if (s == 3 || s == 4) archive& dropped;
  if (s > 2)
    archive& addJoistDepth;
  else
    addJoistDepth = IsCanada();
  if (s >= 6)
    archive& autoOffset;
  else
    autoOffset = storedOffset < 0;
  if (archive.IsLoading()) TakeStoredOffset(archive, storedOffset);
  if (s >= 7) {
    for (End end : {Compression, Tension}) archive& deadLoad[end].rule& deadLoad[end].factor;
    archive& counteractedAsRule1;
  }
  if (archive.IsLoading()) ProfileKeys(*this, StoredSettingCheck(archive));
}

void HolddownSettings::SaveToProfile(Profile& profile) const {
  HolddownSettings written = *this;
  ProfileKeys(written, ProfileWriter(profile));
}

void HolddownSettings::LoadFromProfile(const Profile& profile) {
  *this = HolddownSettings();
  ProfileKeys(*this, ProfileReader(profile));
  if (offset < GetLeastOffset()) offset = HolddownSettings().offset;
}
