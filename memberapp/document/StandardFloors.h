#pragma once
// The standard floors of the Pemrose edition in Canada.

class WFloorArray;

// Adds missing standard floors to the library, and a floor of the user's own if there is none. Returns
// true if the standard floors were missing.
bool CompleteStandardFloors(WFloorArray& library);
