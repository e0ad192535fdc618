#include "connection/module/host/ModuleSettings.h"

#include "connection/module/host/ModuleNumbers.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

struct CodeValues {
  float lengthUnit;  // size in mm of the unit in which the profile states lengths
  float minWeldLength, minBearingPlateLength;
  float plateClearance, steelBendingFactor, weldStrength, woodBearingFactor;
};
constexpr CodeValues USValues{Inch, 2, 1.5f, 3.175f, 0.6f, 102, 1};
constexpr CodeValues CSAValues{1, 50, 40, 3, 0.9f, 156, 0.8f};
constexpr float LongestSetting = 1000;

// Reads a number from the profile. Returns `missing` if there is none, or if it doesn't lie between 0 and `most`.
float ReadNumber(const Profile& profile, const char* section, const char* key, float missing, float most) {
  const double value = profile.GetNumber(section, key, missing);
  return value >= 0 && value <= most ? static_cast<float>(value) : missing;
}

// Reads the least share of the purlin's depth that side plates cover. Returns `missing` if the profile has no value.
// Returns about a third, which is usual, if its value isn't between 0 and 1.
float ReadHeightFactor(const Profile& profile, float missing) {
  constexpr float InsteadOfImpossible = 0.335f;
  const double factor = profile.GetNumber("SidePlate", "HeightFactor", missing);
  return factor >= 0 && factor <= 1 ? static_cast<float>(factor) : InsteadOfImpossible;
}

void ReadSteelDesign(const Profile& profile, ModuleSettings& settings) {
  const CodeValues& code = settings.IsUS() ? USValues : CSAValues;
  const auto length = [&](const char* key, float missing) {
    return ReadNumber(profile, "SteelDesign", key, missing, LongestSetting) * code.lengthUnit;
  };
  settings.minWeldLength = length("MinWeldLength", code.minWeldLength);
  settings.minPlateThickness = settings.IsUS() ? length("MinPlateThickness", 0.25f) : 0;
  if (!StartsWithNoCase(Trim(profile.Get("SteelDesign", "MinBearingPlateLength")), "S"))
    settings.minBearingPlateLength = length("MinBearingPlateLength", code.minBearingPlateLength);
  settings.plateClearance = code.plateClearance;
  settings.steelBendingFactor = code.steelBendingFactor;
  settings.weldStrength = code.weldStrength;
  settings.woodBearingFactor = code.woodBearingFactor;
}

void ReadDowels(const Profile& profile, ModuleSettings& settings) {
  settings.faceBoltSize = Trim(profile.Get("FacePlate", "BoltSize", settings.faceBoltSize));
  settings.sideBoltSize = Trim(profile.Get("SidePlate", "BoltSize", settings.sideBoltSize));
  settings.lagScrewSize = Trim(profile.Get("FacePlate", "LagScrewSize", settings.lagScrewSize));
  settings.lagScrewFt = ReadNumber(profile, "FacePlate", "LagScrewFt", settings.lagScrewFt, LongestSetting);
  settings.lagScrewFv = ReadNumber(profile, "FacePlate", "LagScrewFv", settings.lagScrewFv, LongestSetting);
}

}  // namespace

float ModuleSettings::GetTolerance(JointQuantity quantity) const {
  return GetCodeFormats().GetRoundingTolerance(quantity);
}
float ModuleSettings::RoundUpSpacing(float mm) const {
  return GetCodeFormats().RoundUp(mm, JointQuantity::Spacing);
}

ModuleSettings ReadModuleSettings(const std::string& path, std::span<const FormatSection> ownSections) {
  ModuleSettings settings;
  settings.profile = std::make_shared<const Profile>(path);
  const Profile& profile = *settings.profile;
  // The databases of the other country aren't installed, so its design code can't be chosen.
  settings.code = IsCanada() ? ConnectionCode::CSA : ConnectionCode::TQR;
  settings.heightFactor = ReadHeightFactor(profile, settings.heightFactor);
  settings.materialRemoved = settings.IsUS() ? ReadNumber(profile, "NetArea", "MaterialRemoved", 1, 1) : 0.25f;
  ReadSteelDesign(profile, settings);
  ReadDowels(profile, settings);
  settings.formats.Read(profile, ownSections);
  return settings;
}
