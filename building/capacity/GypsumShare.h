#pragma once

// O86 11.8.8, before 2014 table 9.5.4: percent of a storey's force that gypsum board may take.
float GetGypsumShareLimit(int level, int levels);
