#pragma once
// Settings of a building that its file did not hold at first: they stand at its end.
#include "common/settings/layout/LayoutSettings.h"

void SerializeLaterSettings(CArchive& archive, LayoutSavedSettings& settings);
