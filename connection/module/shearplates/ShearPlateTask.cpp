#include "connection/module/shearplates/ShearPlateTask.h"

bool ShearPlateLayout::IsArrangementAllowed() const {
  if (rows < 1 || rows > total) return false;
  const int rest = total % rows;
  if (rest == 0) return true;
  return staggered ? rest == rows / 2 || rest == (rows + 1) / 2 : (rows - 1) * GetPerRow() < total;
}

int ShearPlateLayout::GetShortRowNumber() const {
  const int rest = total % rows;
  return rest == 0 ? 0 : staggered ? rows - rest : 1;
}

int ShearPlateLayout::GetShortRowCount() const {
  return total % rows == 0 ? 0 : staggered ? total / rows : total % GetPerRow();
}

bool ShearPlateLayout::IsShortRow(int row) const {
  if (GetShortRowNumber() == 0) return false;
  if (!staggered) return row == rows - 1;
  const bool beginsShort = 2 * GetShortRowNumber() > rows;
  return (row % 2 == 0) == beginsShort;
}
