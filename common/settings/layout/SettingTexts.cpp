#include "common/settings/layout/SettingTexts.h"

#include <array>

#include "common/units/Units.h"
#include "platform/core/Text.h"

std::string GetWindMethodText(const LayoutDesignSettings& settings, WWindMethod method) {
  const bool since2015 = settings.IsNbcAtLeast(2015);
  switch (method) {
    case WWindMethod::General:
      if (settings.designCode == LateralCode::BOCA) return "Velocity Pressure Method";
      if (IsUSA()) return "Normal Force Method";
      return since2015 ? "All heights (NBC 4.1.7.5)" : "NBC Fig. I-15";
    case WWindMethod::LowRise:
      if (IsUSA()) return "Low-rise procedure";
      return since2015 ? "Low-rise (NBC 4.1.7.6)" : "NBC Low-rise Fig. I-7/8";
    case WWindMethod::AsceGeneral: return "ASCE 7-16 Directional (All heights)";
    case WWindMethod::AsceLowRise: return "ASCE 7-16 Envelope (Low-rise)";
    default: return {};
  }
}

std::string GetMoistureWord(const LayoutDesignSettings& settings, LayoutDesignSettings::MoistureTime time, bool dry) {
  if (IsUSA()) return dry ? "<=19%" : ">19%";
  if (time == LayoutDesignSettings::InService) return dry ? "Dry" : "Wet";
  if (settings.IsO86AtLeast(2014)) return dry ? "Dry" : "Green";
  return dry ? "Seasoned" : "Unseasoned";
}

const char* GetTemperatureText(int range) {
  constexpr std::array Texts{"T<=100F", "100F<T<=125F", "125F<T<=150F"};
  return range >= 0 && range < std::ssize(Texts) ? Texts[range] : "";
}

const char* GetDeadLoadText(HolddownSettings::DeadLoadRule rule) {
  using enum HolddownSettings::DeadLoadRule;
  switch (rule) {
    case HalfPiece: return "Over half the segment";
    case OfHeight: return "Over a part of the wall height";
    case HolddownOffset: return "Over the hold-down offset";
    case HalfStudSpacing: return "Over half the stud spacing";
    default: return "None";
  }
}
