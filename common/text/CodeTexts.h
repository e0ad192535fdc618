#pragma once
// Editions of the building codes in texts.
#include <string>
#include <string_view>
#include <vector>

#include "common/units/Units.h"

// Texts name the clauses of CSA O86 as the 2009 edition numbers them; this gives them the numbers of another edition.
std::string RenumberClauses(std::string_view text, int year);

// The text that holds for an edition of O86: until 2013 and from 2015 to 2018, of 2014, and from 2019 on. -1: none.
const std::string& LoadStringForCodeEdition(int idBefore2014, int id2014, int id2019, int year);

// "ASCE 7-16" becomes the edition of the year in use.
std::string GetAsceEditionText(std::string text, int year);

// The building codes that a program offers, in the order in which settings number them.
std::vector<std::string> GetCodeEditionNames();
