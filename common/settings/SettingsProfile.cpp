#include "common/settings/SettingsProfile.h"

#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int RefusedInProfileText = 19990, RefusedInDocumentText = 19991;

// Profiles use the units of the country, whatever the display uses.
UnitScales GetScales(Quantity kind) {
  if (kind == Quantity::Length || kind == Quantity::ShortLength) return {1, 1};
  return IsMetricBasis() ? UnitScales{Scale::Kilonewton, Scale::Metre} : UnitScales{Scale::Pound, Scale::Foot};
}

}  // namespace

std::string ProfileWriter::WriteQuantity(Quantity kind, float value) {
  const auto [force, length] = GetScales(kind);
  return Format("%.6g %s", FromInternal(kind, value, StoredUnitSystem, force, length),
                GetUnitLabel(kind, StoredUnitSystem, force, length));
}

std::string ProfileReader::Find(const ProfileKey& key) const {
  if (!key.applies) return {};
  std::optional<std::string> text = profile_.Find(key.section, key.key);
  if (!text && key.oldSection) text = profile_.Find(key.oldSection, key.oldKey ? key.oldKey : key.key);
  return Trim(text.value_or(""));
}

void ProfileReader::TellRefused(const ProfileKey& key, const std::string& text) const {
  TellUser(Format(LoadText(RefusedInProfileText), key.key, text, profile_.GetPath()));
}

std::optional<double> ProfileReader::ReadNumber(const ProfileKey& key) const {
  const std::string text = Find(key);
  double number = 0;
  bool read = ParseNumber(text, number);
  if (key.quantity && !text.empty()) {
    const SetRevert display(DisplayUnitSystem, StoredUnitSystem);
    const auto [force, length] = GetScales(*key.quantity);
    const ParsedNumber parsed = *key.quantity == Quantity::Length ? ParseLength(text, length)
                                                                  : ParseQuantity(*key.quantity, text, force, length);
    number = parsed.value, read = static_cast<bool>(parsed);
  }
  if (read && key.Admits(number)) return number;
  if (!text.empty()) TellRefused(key, text);
  return std::nullopt;
}

std::optional<int> ProfileReader::ReadChoice(const ProfileKey& key, ProfileChoices choices) const {
  const std::string text = Find(key);
  for (const ProfileChoice& choice : choices)
    if (EqualNoCase(text, choice.text)) return choice.value;
  if (!text.empty()) TellRefused(key, text);
  return std::nullopt;
}

void StoredSettingCheck::Require(const ProfileKey& key, bool possible) {
  if (key.applies && !possible)
    throw ArchiveError(ArchiveError::Cause::BadValue, Format(LoadText(RefusedInDocumentText), key.key));
}

void StoredSettingCheck::RequireWithin(const ProfileKey& key, double value) {
  if (key.applies && !key.Admits(value))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       Format("%s The file has %.4g; possible are %.4g to %.4g.",
                              Format(LoadText(RefusedInDocumentText), key.key), value, key.least, key.most));
}
