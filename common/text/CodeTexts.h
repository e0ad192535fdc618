#pragma once
// Adjusts texts to the edition of the building code.
#include <string>
#include <string_view>
#include <vector>

#include "common/units/Units.h"

// Returns a text with the clause numbers of another edition of CSA O86. The stored
// texts have the numbers of the 2009 edition.
std::string RenumberClauses(std::string_view text, int year);

// Returns the text for an edition of O86: the first one for years before 2014 and from 2015 to 2018, the second for
// 2014, and the third from 2019. `year` -1: unknown, gives the first text.
const std::string& LoadStringForCodeEdition(int idBefore2014, int id2014, int id2019, int year);

// Replaces ASCE 7-16 in a text by the edition in use.
std::string GetAsceEditionText(std::string text, int year);

// Returns the building codes that this program offers, in the order in which settings number them.
std::vector<std::string> GetCodeEditionNames();
