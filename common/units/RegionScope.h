#pragma once
#include "common/base/SetRevert.h"
#include "common/edition/EditionTable.h"
#include "common/units/Units.h"

// Makes the process behave like a program of one country in its standard edition, until the end of the scope:
//   RegionScope canada(REGION::Canada);
class RegionScope {
 public:
  [[nodiscard]] explicit RegionScope(REGION region) : customer_(UseStandardEdition(region == REGION::Canada)) {
    StartUnits(region);
  }

 private:
  SetRevert<REGION> region_{Region, Region};
  SetRevert<UNIT_SYSTEM> display_{DisplayUnitSystem, DisplayUnitSystem}, stored_{StoredUnitSystem, StoredUnitSystem};
  SetRevert<int> forceFactor_{StoredForceFactor, StoredForceFactor};
  SetRevert<NumberFormats> formats_{Formats, Formats};
  SetRevert<UnitFormatCells> cells_{UnitFormatTable, UnitFormatTable};
  SetRevert<CustomerOptions> customer_;
};
