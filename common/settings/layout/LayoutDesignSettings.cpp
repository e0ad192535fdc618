#include "common/settings/layout/LayoutDesignSettings.h"

#include "common/edition/Program.h"
#include "common/units/UnitConversion.h"

LayoutDesignSettings::LayoutDesignSettings() : lineTolerance(ToInternalLength(6, Imperial, Scale::Inch)) {
  if (!IsCanada()) return;
  designCode = LateralCode::NBC;
  o86Edition = 2019, nbcEdition = 2020;
  seismicStandard = LoadStandard::NBC;
  windMethod = WWindMethod::LowRise;
  logLogSpectrum = true;
  windLoadFactor = 1.4f, seismicLoadFactor = 1;
  deadLoadFactor = {0.9f, 1};
  windToSeismic = pressureFactor = loadDuration = 1;
  lineTolerance = ToInternalLength(153, Metric, Scale::Millimetre);
  accidentalEccentricity = 0.1f;
  allowNarrow = false;
  fourTerm = douglasFirPlywood = true;
  pDelta = GetProgramId() == ProgramId::Pavrel;
  if (GetProgramId() == ProgramId::Strutwell) {  // braced walls stand up to 1.2 m beside their band's line
    lineTolerance = ToInternalLength(1200, Metric, Scale::Millimetre);
    levelOffsetFactor = 1200.0f / 254;
    sameMaterials = true;
  }
}

float LayoutDesignSettings::GetDryLimit(MoistureTime time) const {
  return IsCanada() && (time == InService || o86Edition == 2009) ? 0.15f : 0.19f;
}

void LayoutDesignSettings::ResetMoisture() {
  moisture = {0.10f, o86Edition == 2009 ? 0.15f : 0.19f};
}
