#pragma once
// The calculations behind deflections: the stiffness of the section, and which loads count.
#include "memberapp/report/checks/CheckedSection.h"

void PrintStiffnessLine(const CheckedSection& checked, ReportSection& out);
void PrintDeflectionRules(const CheckedSection& checked, ReportSection& out);
void PrintPanelSectionModulus(const CheckedSection& checked, ReportSection& out);

float InMillionsOfStiffness(float stiffness);  // of lb-in^2 or kN-mm^2
std::string FormatStiffness(float stiffness);  // "664.45e06 lb-in^2"
// "(EI)eff,0 = ...; (GA)eff,0 = ...", in the symbols of the standard and its edition. 0: without the second.
std::string DescribePanelStiffness(const CheckedSection& checked, float bending, float shear);
