#include "common/ui/ConceptScale.h"

#include "common/units/UnitConversion.h"

double ConceptScale::UnitsPerPixel() const {
  return FromInternalLength(static_cast<float>(scale / zoom), DisplayUnitSystem, Formats.LengthScale);
}

CPoint ConceptScale::ConceptToDevice(CPoint position) const {
  const double units = UnitsPerPixel();
  return {(position.x - origin.x) / units + Margin, (origin.y - position.y) / units};
}

CPoint ConceptScale::DeviceToConcept(CPoint pixel) const {
  const double units = UnitsPerPixel();
  return {(pixel.x - Margin) * units + origin.x, origin.y - pixel.y * units};
}

CSize LengthsToDisplay(CSize lengths) {
  const auto convert = [](double value) {
    return FromInternalLength(float(value), DisplayUnitSystem, Formats.LengthScale);
  };
  return {convert(lengths.cx), convert(lengths.cy)};
}

CSize LengthsToInternal(CSize lengths) {
  const auto convert = [](double value) {
    return ToInternalLength(float(value), DisplayUnitSystem, Formats.LengthScale);
  };
  return {convert(lengths.cx), convert(lengths.cy)};
}
