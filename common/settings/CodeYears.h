#pragma once
// The years of Canadian codes as the profile stores them.
#include "common/settings/SettingsProfile.h"

ProfileChoices GetO86Years();
ProfileChoices GetNbcYears();
