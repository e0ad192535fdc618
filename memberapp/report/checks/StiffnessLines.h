#pragma once
// Writes the calculations behind deflections: the stiffness of the section, and the loads that count.
#include "memberapp/report/checks/CheckedSection.h"

void PrintStiffnessLine(const CheckedSection& checked, ReportSection& out);
void PrintDeflectionRules(const CheckedSection& checked, ReportSection& out);
void PrintPanelSectionModulus(const CheckedSection& checked, ReportSection& out);

float InMillionsOfStiffness(float stiffness);  // returns EI in millions of lb-in^2 or kN-mm^2
std::string FormatStiffness(float stiffness);  // returns EI as a text like "664.45e06 lb-in^2"
// Returns a text like "(EI)eff,0 = ...; (GA)eff,0 = ...", with the symbols of the standard and its
// edition. `shear`: 0 leaves out the second value.
std::string DescribePanelStiffness(const CheckedSection& checked, float bending, float shear);
