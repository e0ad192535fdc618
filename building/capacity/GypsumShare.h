#pragma once

// Returns the greatest percentage of a storey's seismic force that gypsum board may
// resist: O86 11.8.8, before 2014 table 9.5.4.
float GetGypsumShareLimit(int level, int levels);
