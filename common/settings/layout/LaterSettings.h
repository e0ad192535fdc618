#pragma once
// Settings of a building that were added to its file later, at the end.
#include "common/settings/layout/LayoutSettings.h"

void SerializeLaterSettings(CArchive& archive, LayoutSavedSettings& settings);
