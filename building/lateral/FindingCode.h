#pragma once
// The codes of the findings that a run reports. Only sources include this header, so that a new code compiles only
// those that use codes. Headers declare the enums themselves, as RunFinding.h does.

// One code for each message. The comments name the contents of `values` and `subject`.
enum class FindingCode : int {
  None,

  // Findings about the run as a whole.
  NoLoads,
  NoWalls,
  NoPublishedValue,    // subject: what lacks a value
  RigidImpossible,     // subject: wind or seismic; the level has too few shear lines
  NoDiaphragmChosen,   // the user has chosen neither flexible nor rigid diaphragms
  BothDirectionsWind,  // corner posts and hold-downs that two walls share are not designed for both winds at once

  // Findings about forces.
  LoadFarFromLines,      // values: the load, its distance from the nearest line
  LoadWithoutLine,       // values: the load
  LoadWithoutCase,       // values: the load, whose case and side contradict each other
  LoadOfOtherDiaphragm,  // values: the load, which is for a diaphragm that is not analysed
  LineBeyondFace,        // values: how far the building reaches beyond the outermost line
  CantileverForbidden,   // US: values: reach beyond the last line, limit, and limit without torsion if that is unknown
  CantileverLevers,      // a cantilever increases the force on the last line; values: by which factor
  CantileverBends,       // rigid diaphragms: the drift lacks the deflection of a cantilever; values: its reach
  CantileverPermitted,   // US: the last line lacks the increase from the lever arm of a cantilever; values: its reach
  DiaphragmSlender,      // US: a diaphragm too long for its width; values: span, width
  PanelEdgesLoose,       // US: a diaphragm this slender needs blocked panel edges; values: span, width
  DiaphragmTooLong,      // US: too long to be rigid, as the building rotates; values: length over width, drift ratio
  WallsBeside,           // shear walls are offset from those below; values: the offset
  WallsFarBeside,        // shear walls are offset so far that the building is irregular; values: the offset
  LineIsWide,            // parallel shear walls on one level form a line, though far apart; values: the distance
  ForceWithoutWalls,     // values: force that no wall resists; subject: direction of the force, if detail is OfLevel
  LineWithoutWalls,      // walls only above; values: force from above, drag strut force; subject: lines that take it
  WallLeftOut,           // no segment counts; values: drag strut force; subject: walls that take its force
  LineLeftOut,           // no segment of its only wall counts; subject: lines that take its force
  ForcesNotBalanced,     // flexible diaphragm with one line; values: how far the building reaches beyond it
  PieceWithoutLever,     // a segment too short for its hold-downs and end studs; values: its length
  PartsApart,       // separate parts of a storey share shear lines; values: the share that a part gets of its own force
  BlockRelieved,    // neighbouring walls relieve this line; values: the share of its force that it keeps
  FlexibleLeftOut,  // the line would get more force with flexible diaphragms; values: its design force over that force
  RoofSways,        // Canada: a long roof deflects far more than the walls at its ends; values: its span

  // Findings about walls.
  WallFailed,         // values: force, resistance; detail: which part of the wall doesn't count
  WallBrittle,        // Canada, earthquakes: panels buckle or nails break before the nails yield
  WallStandsFree,     // Canada: too strong, too high or too closely nailed for a wall without hold-downs
  TransferForbidden,  // subject: where the openings of a force-transfer wall leave too little wall
  WallUnchecked,      // the wall could not be checked
  CladdingFailed,     // values: pressure, resistance
  NailsPulled,        // by wind suction; values: force, withdrawal strength
  CladdingUnchecked,  // no strength against wind is published; values: pressure, 0
  NotConverged,       // the line's force could not be shared steadily among its walls

  // Findings about hold-downs and drag struts.
  HolddownFailed,        // values: force, capacity
  HolddownUnchecked,     // values: force; detail: why its capacity is unknown
  HolddownMissing,       // values: uplift that nothing holds down
  EntriesAsNew,          // a default of new buildings is still in use; subject: which; values: a ConfirmedEntry
  VeneerOnWalls,         // dead load on walls that is too heavy for wood walls; values: weight per wall area
  CompressionFailed,     // values: compression, resistance at the end of a wall
  EndStudsFailed,        // values: compression, resistance of the end studs as columns
  CompressionUnchecked,  // values: force; the end studs are too slender, or their strength is unknown
  PostUnchecked,         // values: compression, uplift from above, distances from the start of the wall or line

  // Findings about drift, irregularities and storeys.
  DriftFailed,  // values: drift, limit, share of shrinkage and bolt holes; detail: why
  DriftUnchecked,
  DriftNearlyFails,        // dead load only just holds down an end; values: drift once the end lifts, limit
  DriftUntilTightened,     // under wind, until the hold-downs are tightened again when the wood is dry
  DriftOfTiltedWalls,      // walls below tilt those of the storey; values: drift with this tilt, limit
  StoreyLeans,             // P-delta increases force and drift beyond the resistance; values: coefficient, increase
  StoreyTopples,           // P-delta: the storey is unstable; values: coefficient, limit
  LeaningUnchecked,        // P-delta: entered seismic loads don't show the weight of the storeys
  GypsumShareExceeded,     // values: share of the force that gypsum board resists, limit
  IrregularityForbidden,   // values: number of the irregularity in the code, for some also ratios; detail: its kind
  WeakStorey,              // values: strength over that of the storey above
  OvercapacityOutOfRange,  // Canada: strength over force of two storeys too unlike; values: ratio, least, greatest

  // The results of the last cycle don't agree with what the building was designed for.
  ShortPeriodLimitLost,    // SDS was limited, but torsion or redundancy forbid that
  ShortPeriodLimitUnused,  // SDS could have been limited
  RedundancyWorse,         // values: factor that was designed with, factor that was found
  TorsionWorse,            // values: torsion that was designed for, torsion that was found
  ExtremeTorsionForbidden,
  ReentrantCorner,  // US: an irregularity that the data of the site lack
  DesignsUnlike,    // flexible and rigid diaphragms led to different walls

  // Findings about loads that a design lacks.
  KindMissing,             // loads that could not be generated; subject: their kind
  LoadsNotRenewed,         // outdated loads were deleted, and only some of them generated again
  MissingOnLevel,          // other levels have loads of this kind; subject: the kind
  MissingNorthSouth,       // there are loads east-west only; subject: their kind
  MissingEastWest,         // there are loads north-south only; subject: their kind
  MissingFromASide,        // there are loads from one side only; subject: their kind
  LineNotReached,          // no entered load of some kind reaches the line; subject: the kind
  OnlyEnteredWind,         // one direction has only entered wind, the other one generated wind
  OnlyEnteredEarthquakes,  // one direction has only entered seismic loads, the other one generated ones
  WindMissing,
  EarthquakesMissing,
  CladdingWindMissing,
  CladdingWithoutWind,     // some exterior walls have no wind on their cladding
  CladdingWithoutSuction,  // some exterior walls have no suction on their cladding
  SurfacesWithoutWind,
  WindOnOneFace,    // wind acts only on the windward or only on the leeward face
  UpliftMissing,    // no uplift was entered; values: uplift of the roof, if known; subject: its block; empty: all roofs
  ParapetsLeftOut,  // no wind on parapets is generated
  PartialWindLeftOut,  // Canada: partial wind, which rotates the building, needs flexible diaphragms
  WeightLeftOut,       // seismic weight that is missing; subject: of what
  DeadLoadLeftOut,     // dead load that was entered for walls; subject: which walls

  // Loads, or entries from which loads follow, that look wrong for the building.
  WallsBeyondBlocks,      // values: how far walls reach beyond the blocks
  RoofOverOpenGround,     // subject: which roof, and how much of it has no walls below
  LeewardWindNegative,    // entered with a minus, so that it relieves the building
  UpliftNegative,         // entered with a minus, so that it holds walls down
  EarthquakesNegative,    // entered with a minus, so that they relieve the building
  EnteredForOtherWalls,   // entered seismic loads may be made with too high an R; values: R or Rd of the wall materials
  EnteredWindWeak,        // values: entered wind over the wind at the site
  EnteredUpliftWeak,      // values: uplift at the site, entered uplift
  DeadLoadDoubtful,       // values: dead load that holds walls down, seismic weight on them
  WindSpeedOfCategory,    // US: risk categories III and IV have wind speed maps of their own
  WindSpeedOfOlderCode,   // US: as low as wind speeds for allowable stress design, before ASCE 7-10
  HazardOfOlderCode,      // Canada: the accelerations of the site are those of NBC 2015
  DesignAccelerations,    // US: SDS and SD1 seem to be entered as Ss and S1; values: Ss over S1
  SoilNotMeasured,        // US: Fa is for soil that was measured; values: Fa
  SiteFactorsTooLow,      // US: Fa or Fv was entered lower than the code has it
  SoftSoilNotIncreased,   // US: the entered Fv lacks the increase for soft soil
  RoofPitchInDegrees,     // US: a roof slope that may be meant as a rise in 12; values: the slope in degrees
  StoreyBelowFoundation,  // the lowest storey may be missing; values: foundation's height above ground
  WindStrengthRaised,     // US: values: the factor of the settings that raises the strength
  SeismicStrengthRaised,  // US: values: the factor of the settings that raises the strength
  NarrowBoardsCount,      // US: the settings let gypsum board resist wind in segments that are too narrow for it

  // Findings of load generation.
  KindRefused,         // subject: the kind of load that is not generated
  LoadsDeleted,        // subject: the kinds of which the user has deleted or changed some loads
  LoadsOutdated,       // subject: the setting, edition or value that has changed since loads were generated
  LoadsOfOlderRules,   // subject: the kinds that an older program may have made too small
  BuildingChanged,     // storeys, exterior walls, blocks or roofs have changed since loads were generated
  SystemNotPermitted,  // subject: the seismic system
  OtherSystem,  // a level has walls of concrete, masonry or a proprietary kind; subject: the factor used for them
  HeightLimitExceeded,  // values: height, limit
  WeightMissing,        // there is no dead load to make seismic loads from
  SnowLeftOut,          // US: a part of the snow counts as seismic weight; values: snow load, least one that counts
  SeismicNotRequired,   // Canada: the hazard is so low that the code requires no seismic loads
  OtherEarthquake,      // Canada: loads exist for only one of the code's two earthquakes; subject: the other one
  WindTorsionMissing,   // US: the low-rise method lacks the torsion that high buildings need
  WindMethodDoubtful,   // detail: what the figures of the method don't cover
  RoofSuctionLeft,      // US: suction on the roofs still relieves the building of wind, after many reductions
  WindLimitExceeded,    // values: height or proportion of the building, limit of the method
  ServiceWindStronger,  // US: the wind speed for drift exceeds the design wind speed

  End  // marks the end of the codes
};

// Distinguishes findings of one code that have a text, advice or verdict of their own.
enum class FindingDetail : int {
  None,
  LargestOfSeveralForces,  // rigid diaphragms: the force can be shared in several ways
  ByNbc,                   // Canada: the text refers to the NBC instead of ASCE 7
  OfMaker,                 // for a proprietary wall
  ByO86Of2009,             // O86 of 2009 covers few panels

  // Details about walls, and the forces on them.
  OfLevel,        // no line of a whole level resists the force
  InEarthquakes,  // fewer shear lines resist seismic forces than wind
  NotKnown,       // the program can't find out whether the limit applies
  TooLittle,      // a part of the building gets less force than it has to resist
  Entered,        // the user entered the value
  NothingEntered,
  NothingGenerated,
  Step,  // neighbouring exterior walls on one side of the building that are offset from each other
  Near,  // a wall near the line, but in the adjoining part, takes the line's force
  // A wall near the line, but in the adjoining part, takes the line's force. The
  // building is designed for rigid diaphragms too.
  NearButRigid,
  NoFloor,  // force goes to another wing, though no floor or roof leads there
  // Force goes to another wing, though no floor or roof leads there. The building is designed for rigid diaphragms too.
  NoFloorButRigid,
  ShearStrength,                // no shear strength is published
  StrengthOfPlies,              // none is published for this number of plies; subject: those that have one
  StrengthOfSiding,             // none is published for lumber siding
  StrengthOfHighPerforated,     // no strength is published for perforated walls above 20 ft
  StrengthOfSlopingPerforated,  // none is published for perforated walls whose top isn't level
  ThinPanels,
  ShortNails,
  ShortFasteners,  // the fasteners of gypsum board are too short
  Uplift,          // Jhd is zero: because of uplift the wall has no strength
  NotCounted,      // the sheathing doesn't count against this force
  NothingOutside,  // there is no exterior sheathing

  // Details about hold-downs, end studs and posts.
  NoWall,      // no wall stands below the end of an upper wall
  WallBeside,  // the wall below stands next to the upper one, not under it
  WallAbove,   // the force includes the overstrength of a wall above that ends here
  LightWood,   // studs for which the hold-down has no capacity
  FewStuds,
  ShallowStuds,
  Pulled,  // hold-downs of the wall above lift the post
  Lintel,  // the post stands on a lintel
  LintelPulled,

  // Details about drift and irregularities, and why SDS must not be limited.
  OnceTightened,  // also after the hold-downs are tightened again
  OfHolddowns,    // without shrinkage and bolt holes at hold-downs the drift would be within its limit
  OpenEnd,        // an end of the building that is far from its shear lines
  BySettings,
  FlexibleToo,  // the walls are designed for flexible diaphragms, too
  SoftStorey,
  ExtremelySoftStorey,
  WeakStorey,
  ExtremelyWeakStorey,
  WeakerThanAbove,  // Canada: a storey that resists less force than the one above
  HeavyStorey,
  Torsion,
  ExtremeTorsion,
  InPlaneDiscontinuity,
  Shape,  // re-entrant corners, setbacks, shear lines that end on an upper level
  OneDirection,

  // Details about loads, and about what they are made from.
  AllRoofs,
  AllowableStressWind,  // wind loads by editions before ASCE 7-10
  Rock,                 // site class B
  SimplerMethod,        // the code permits a simpler method
  OpenInStorms,
  OpenSide,
  SlopedRoofs,
  HeightToWidth,
  HeightToWidthOfLowRise,
  HalfAsHighAsWide,  // Canada: a height up to which the commentary prefers the low-rise method
  ReasonGiven,       // another finding says why loads could not be generated
};
