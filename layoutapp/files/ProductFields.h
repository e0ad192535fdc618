#pragma once
// The columns in the product file for each value of a product. The same list is
// used for reading, writing and comparing.
#include <type_traits>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"

template <class Self, class Visit>
void Columns(Self& h, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, WHolddown> {
  column("strName", h.name);
  column("ShortName", h.shortName);
  column("bElongationSlippageCombined", h.slippageIncluded);
  column("bAlwaysUseDisplacementAtMaxCapacity", h.alwaysAtCapacity);
  column("bShrinkageCompensatingHolddown", h.compensatesShrinkage);
  column("bBoltFasteners", h.boltFasteners);
  column("fFastenerDiameter", h.fastenerDiameter);
  column("nNumberOfFasteners", h.fastenerCount);
  column("fVerticalBoltDiameter", h.boltDiameter);
  column("fVerticalBoltMaximumLength", h.boltMaximumLength);
  column("fAnchorBoltCentreLine", h.boltCentreLine);
}
template <class Self, class Visit>
void Columns(Self& d, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, WHolddownDisplacement> {
  column("fStudWidth", d.studWidth);
  column("fStudDepth", d.studDepth);
  column("fCapacity", d.capacity);
  column("fCapacitySPF", d.capacitySPF);
  column("fDisplacement", d.displacement);
  column("fDisplacementStrength", d.displacementAtStrength);
  column("strNote", d.note);
}
template <class Self, class Visit>
void Columns(Self& d, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, ITakeupDevice> {
  column("ModelNumber", d.modelNumber);
  column("Abbrev", d.abbreviation);
  column("MinRodDiameter", d.minRodDiameter);
  column("MaxRodDiameter", d.maxRodDiameter);
  column("Width", d.width);
  column("Length", d.length);
  column("MaxShrinkageCompensation", d.maxShrinkageCompensation);
  column("AllowableLoad", d.allowableLoad);
  column("SeatingIncrement", d.seatingIncrement);
  column("Deflection", d.deflection);
  column("CheckCompatibility", d.checkCompatibility);
}
template <class Self, class Visit>
void Columns(Self& r, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, ITiedownRod> {
  column("ModelNumber", r.modelNumber);
  column("Abbrev", r.abbreviation);
  column("RodDiameter", r.rodDiameter);
  column("TensionCapacity", r.tensionCapacity);
}
template <class Self, class Visit>
void Columns(Self& p, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, IBearingPlate> {
  column("ModelNumber", p.modelNumber);
  column("Abbrev", p.abbreviation);
  column("Width", p.width);
  column("Length", p.length);
  column("Thickness", p.thickness);
  column("HoleDiameter", p.holeDiameter);
  column("AllowableLoadDF", p.allowableLoadDF);
  column("AllowableLoadSP", p.allowableLoadSP);
  column("AllowableLoadHF", p.allowableLoadHF);
  column("AllowableLoadSPF", p.allowableLoadSPF);
}
