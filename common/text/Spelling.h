#pragma once
// Words that the two countries spell differently, such as storey and story.
#include <string>

// Returns the text in the spelling of the program's country: "The storey is weak"
// in Canada, "The story is weak" in the US.
std::string SpellForCountry(std::string text);
