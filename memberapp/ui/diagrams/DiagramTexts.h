#pragma once
// The texts of resources/membrix/strings/diagrams.txt.
#include "platform/core/StringTable.h"

// clang-format off
namespace PictureText {
enum : int {
  Full = 918, Design = 919, Clear = 920, Unknown = 4035,
  BearingLength = 1365, DistanceToEnd = 6095, BearingWidth = 1375, Connection = 6071, Notch = 1366, Notched = 7143,
  ShortClips = 4662, LongClips = 4663, CornerRadius = 1497,
  WidthFace = 1370, DepthFace = 1371, LateralSupports = 3252, Support = 7190, Base = 64500, Top = 64501,
  LbNone = 3253, LbFull = 3254, LbSpacing = 4031, LdNone = 3256, LdFull = 3257, LdSpacing = 4032,
  InPlaneLoads = 64502, AxialAndTransverseLoads = 64503, FireExposedSide = 64504,
  JoistReactions = 1614, ReactionsAndCapacities = 3079, ReactionsAndResistances = 3084, ReactionsAndBearing = 3011,
  Reactions = 3019,
};
}

namespace DiagramText {
enum : int {
  Status = 274, UnknownSection = 4309, WithSelfWeight = 4310, KnownSection = 4311, LightestSection = 64883,
  CriticalResults = 7101, ShortCombination = 7189, Combination = 11312, Total = 64507, Live = 64508, Permanent = 64509,
  Reaction = 1200, Shear = 1201, Bending = 1202, Deflection = 1203, LoadEnvelope = 1205,
  Maximum = 57, FactoredLoads = 620, Bearing = 1210, Uplift = 1220, PositiveReaction = 3410, NegativeReaction = 3420,
  PositiveShear = 1211, PositiveFactoredShear = 1214, NegativeShear = 1221, NegativeFactoredShear = 1224,
  PositiveMoment = 1212, PositiveFactoredMoment = 1215, NegativeMoment = 1222, NegativeFactoredMoment = 1225,
  Max = 1250, DesignValue = 1251, Min = 1256,
  CriticalLive = 1213, CriticalTotal = 1223, CriticalPermanent = 1446, ValuesInDesignCheck = 7740,
  NotChecked = 64510, WithoutSelfWeight = 64511,
  TotalCurve = 7519, LiveCurve = 7520, PermanentCurve = 7521, TotalDeflectionRule = 9543, IbcDeflection = 64506,
  ReducedShear = 855, ShearByVolume = 4026, ColumnShearByVolume = 64505, ReducedMoment = 4028, ShearInSpan = 4367,
};
}
// clang-format on
