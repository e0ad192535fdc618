#pragma once
// Where the files of one edition keep the deflection limits of cantilevers. Nothing in other editions.
#include "common/settings/DefaultSettings.h"

class CArchive;

// Behind the records of a packed file, but for the absolute one; older versions have none.
void SerializePackedLimits(CArchive& archive, int fileVersion, CantileverLimits& limits);

// At the very end of a beam or column file. Without them the limits stay those of whoever opens it.
void SerializeLimitsAtEnd(CArchive& archive, CantileverLimits& limits);
