#pragma once
// Computes en, the slip of one nail between panel and framing. Inches and pounds in
// the US, millimetres and newtons in Canada.
#include <optional>

struct NailSlip {
  float slip = 0, slope = 0;  // `slope`: growth of the slip per load
  bool outOfTable = false;    // the load exceeds the range of the formula or table
};

// Returns the slip by LTRP table C4.2.2D, or nothing for nails other than 6d to 12d. `dry`: the
// framing is dry when the panels are nailed on.
std::optional<NailSlip> GetUsNailSlip(int pennyweight, float load, bool dry, bool structuralOne);
// Returns the slip by O86 11.7.1.2. Editions before 2014 use the table there, whose
// last value also holds for greater loads.
NailSlip GetCanadianNailSlip(float diameter, float load, bool dry, int o86Edition);
