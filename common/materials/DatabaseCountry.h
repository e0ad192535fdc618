#pragma once
// Finds out whether a materials database was made for the program of the other country. Its values would be wrong
// here, although they have the same names.
#include "common/materials/MaterialRecords.h"

// True if the database with this header was made for the other country. The unit
// system in the header must be that of the file.
bool IsOfOtherCountry(const DBMaterial& header);
