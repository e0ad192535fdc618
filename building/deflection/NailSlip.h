#pragma once
// How far panels slip on their framing: en of one nail under its load. Inches and pounds in the US, millimetres and
// newtons in Canada.
#include <optional>

struct NailSlip {
  float slip = 0, slope = 0;  // and how it grows with the load
  bool outOfTable = false;    // the load is beyond that of the formula or table
};

// LTRP table C4.2.2D; nothing for other nails than 6d to 12d. `dry`: the framing, when the panels are nailed on.
std::optional<NailSlip> GetUsNailSlip(int pennyweight, float load, bool dry, bool structuralOne);
// O86 11.7.1.2, before 2014 from its table. Beyond the table the slip is that of its end.
NailSlip GetCanadianNailSlip(float diameter, float load, bool dry, int o86Edition);
