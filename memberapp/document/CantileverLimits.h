#pragma once
// Reads and writes separate deflection limits for cantilevers. Only the files of one edition have them
// (CustomerOptions::cantileverLimitsSinceVersion); in other editions these functions do nothing.
#include "common/settings/DefaultSettings.h"

class CArchive;

// Reads or writes the deflection limits in a file of the old format, which has packed records. This format only stores
// limits that are a fraction of the span, such as L/180, but not the greatest deflection as a length. Its older
// versions store no limits for cantilevers.
void SerializePackedLimits(CArchive& archive, int fileVersion, CantileverLimits& limits);

// Reads or writes the deflection limits at the end of a beam or column file. If a file has
// none, the limits of the present user stay.
void SerializeLimitsAtEnd(CArchive& archive, CantileverLimits& limits);
