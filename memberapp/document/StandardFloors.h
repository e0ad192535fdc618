#pragma once
// The fixed list of floors of the Pemrose edition in Canada.

class WFloorArray;

// Sees that the library has a floor of the user's own and the standard ones. True when it lacked the latter.
bool CompleteStandardFloors(WFloorArray& library);
