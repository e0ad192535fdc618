#include "common/settings/VibrationMethods.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/settings/GravityDesignSettings.h"

void KeepVibrationToEdition(WGravityDesignSettings& settings) {
  if (!settings.IsCodeEditionAtLeast(2019)) {
    settings.VibrationMethodSawnLumber = VibrationMethod::Nbc;
    settings.VibrationMethodIJoist = GetEdition().ijoistProductData ? VibrationMethod::Report : VibrationMethod::None;
  } else if (settings.VibrationMethodIJoist != VibrationMethod::Report) {
    settings.VibrationMethodIJoist = VibrationMethod::O86;
  }
}
