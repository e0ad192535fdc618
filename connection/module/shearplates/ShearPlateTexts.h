#pragma once
// The numbers of the texts about shear plates (resources/jtv/strings).

namespace ShearPlateText {
enum : int {
  TooThinForSize = 2,
  TooNarrow = 467,
  TooThin = 468,
  BuiltUp = 501,
  TooShort = 533,
  OneTakesTooMuch = 536,
  NoRoomForOne = 550,

  ResultantCapacity = 650,
  Standard = 1400,
  Sizes,
  SizesInBothUnits,
  Count,
  Arrangement,
  RowSpacing,
  SpacingInRow,
  MetalGoverns,
  ShearPlate,
  ShearPlates,
  Row,
  Rows,

  SizeHint = 168,
  TotalHint = 169,
  EdgeDistanceHint = 174,
  RowSpacingHint = 176,
  SpacingInRowHint = 177,
  RowsHint = 538,
  RowsCaption = 1105,
  RowSpacingCaption = 1108,
  SpacingInRowCaption = 1109,
  SizeCaption = 1420,
  TotalCaption,
  EdgeDistanceCaption,
};
}
