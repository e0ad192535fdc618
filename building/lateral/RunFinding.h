#pragma once
// What a run has to tell: a place and values; the program makes the text. Everything that did not pass is a Failure.
#include <string>
#include <vector>

#include "building/lateral/ForceCase.h"

// One line for each message; its comment names the values.
enum class FindingCode : int {
  None,

  // The run as a whole.
  NoLoads,
  NoWalls,
  NoPublishedValue,    // subject: the table
  RigidImpossible,     // subject: "wind" or "seismic"; the level has too few lines
  NoDiaphragmChosen,   // neither flexible nor rigid analysis
  BothDirectionsWind,  // wind on both directions at once is not designed for

  // Forces.
  LoadFarFromLines,      // values: the load, its distance from the next line
  LoadWithoutLine,       // values: the load
  LoadWithoutCase,       // values: the load; its case and its side contradict one another
  LoadOfOtherDiaphragm,  // values: the load, which counts with a kind of diaphragm that is not analysed
  LineBeyondFace,        // values: how far the face reaches beyond the outermost line
  CantileverForbidden,   // US: of a floor or roof beyond the last line; values: its reach, the longest one permitted
  CantileverLevers,      // values: how many times its force it brings the last line
  CantileverBends,       // how far is not in the drift of rigid diaphragms; values: its reach
  CantileverPermitted,   // US: but the last line lacks what its leverage adds; values: its reach
  DiaphragmSlender,      // US: values: span, width
  PanelEdgesLoose,       // US: they must not be, of a diaphragm as slender; values: span, width
  DiaphragmTooLong,      // US: if it is rigid, as the building turns; values: its length over its width, drift ratio
  WallsBeside,           // those below; values: how far
  WallsFarBeside,        // likewise, an irregularity
  ForceWithoutWalls,     // values: the force that no wall resists; subject: its direction, if OfLevel
  LineWithoutWalls,   // on this level; values: its force from above, that of drag struts; subject: lines that take it
  WallLeftOut,        // none of its segments counts; values: the drag strut's force; subject: walls that take its force
  LineLeftOut,        // likewise, of its only wall; subject: lines that take its force
  ForcesNotBalanced,  // flexible: one line alone; values: how far the face reaches beyond it
  PieceWithoutLever,  // values: the length of the piece
  PartsApart,         // parts of a storey that share shear lines; values: what share of its forces one is given
  BlockRelieved,      // by the walls of a neighbour; values: likewise
  FlexibleLeftOut,    // which would bring the line more; values: what share of that it is given
  RoofSways,          // Canada: far more than the walls at its ends; values: its span

  // Walls.
  WallFailed,         // values: force, resistance; detail: what of the wall counts nothing
  WallBrittle,        // Canada: against earthquakes its panels buckle or its nails break before they yield
  WallStandsFree,     // Canada: too strong or too closely nailed for a wall without hold-downs
  TransferForbidden,  // force transfer: subject, what the wall's openings leave too little of
  WallUnchecked,      // the check could not be made
  CladdingFailed,     // values: pressure, resistance
  NailsPulled,        // by that pressure; values: force, resistance
  CladdingUnchecked,  // no strength against wind is published for it; values: pressure, 0
  NotConverged,       // the sharing of the line's force

  // Hold-downs and drag struts.
  HolddownFailed,        // values: force, capacity
  HolddownUnchecked,     // no capacity is known; values: force; detail: of a failure, for want of what
  HolddownMissing,       // values: force that nothing holds down
  EntriesAsNew,          // still those of every new building; subject: which; values: a ConfirmedEntry
  VeneerOnWalls,         // dead load that holds walls down is too heavy for wood; values: per area of them
  CompressionFailed,     // values: force, capacity
  EndStudsFailed,        // likewise, of the studs as columns
  CompressionUnchecked,  // values: force; the studs are too slender, or what they and their plate bear is not known
  PostUnchecked,         // values: force, pull of hold-downs above; posts are listed, not designed

  // Drift, irregularities, storeys.
  DriftFailed,  // values: drift, limit, what shrinkage and bolt holes make of it; detail: why
  DriftUnchecked,
  DriftNearlyFails,        // values: drift once an end lifts that dead load only just holds down, limit
  StoreyLeans,             // P-delta, more than it bears; values: coefficient, increase
  StoreyTopples,           // P-delta; values: coefficient, limit
  GypsumShareExceeded,     // values: share, limit
  IrregularityForbidden,   // values: its number in the code's table, for a soft storey the stiffness it lacks; detail:
                           // which one, where that has a text of its own
  WeakStorey,              // values: ratio
  OvercapacityOutOfRange,  // values: ratio, least, greatest

  // What came out of the last cycle does not agree with what it was designed for.
  ShortPeriodLimitLost,    // SDS was capped, torsion or redundancy forbid it
  ShortPeriodLimitUnused,  // SDS could have been capped
  RedundancyWorse,         // values: designed with, found
  TorsionWorse,            // values: designed with, found
  ExtremeTorsionForbidden,
  ReentrantCorner,  // US: an irregularity that the site's data lack
  DesignsUnlike,    // of a wall, for flexible and for rigid diaphragms

  // Loads that a design lacks.
  KindMissing,             // could not be generated; subject: the kind
  LoadsNotRenewed,         // some went that no longer held, and only others were generated
  MissingOnLevel,          // while others have some; subject: the kind
  MissingNorthSouth,       // subject: the kind
  MissingEastWest,         // subject: the kind
  MissingFromASide,        // subject: the kind
  LineNotReached,          // by any that were entered; subject: their kind
  OnlyEnteredWind,         // in one direction, while it was generated for the other
  OnlyEnteredEarthquakes,  // likewise
  WindMissing,
  EarthquakesMissing,
  CladdingWindMissing,
  CladdingWithoutWind,     // some walls
  CladdingWithoutSuction,  // some walls
  SurfacesWithoutWind,
  WindOnOneFace,       // windward or leeward
  UpliftMissing,       // of roofs; where some was entered: values: that of the one that lacks it; subject: its block
  ParapetsLeftOut,     // by the wind
  PartialWindLeftOut,  // Canada: wind on a part of the building, which turns it
  WeightLeftOut,       // seismic; subject: of what

  // Loads, and what they are made from, that hardly are those of the building.
  WallsBeyondBlocks,      // values: how far
  RoofOverOpenGround,     // subject: which, and how much of it
  LeewardWindNegative,    // as entered
  UpliftNegative,         // as entered
  EarthquakesNegative,    // as entered
  EnteredForOtherWalls,   // earthquakes; values: the R or Rd of the materials that resist them
  EnteredWindWeak,        // values: its share of the wind at the site
  EnteredUpliftWeak,      // values: the site's, what was entered
  DeadLoadDoubtful,       // it holds walls down; values: it, what weighs on them in earthquakes
  WindSpeedOfCategory,    // US: of a higher risk category, which has a map of its own
  WindSpeedOfOlderCode,   // US: as low as for allowable stress design
  HazardOfOlderCode,      // Canada: NBC 2015
  DesignAccelerations,    // US: in place of those of the maps; values: Ss over S1
  SoilNotMeasured,        // US: Fa is for soil that was; values: Fa
  SiteFactorsTooLow,      // US: Fa or Fv as entered
  SoftSoilNotIncreased,   // US: Fv as entered
  RoofPitchInDegrees,     // US: maybe a rise in 12; values: the slope
  StoreyBelowFoundation,  // values: how high the foundation is
  WindStrengthRaised,     // US: by the factor of the settings; values: it
  SeismicStrengthRaised,  // likewise

  // Load generation.
  KindRefused,          // subject: the kind of load that is not generated
  LoadsDeleted,         // a design: subject, the kinds of which the user has deleted a part
  LoadsOutdated,        // a design: subject, what they were generated for another one of
  LoadsOfOlderRules,    // a design: subject, the kinds that an older program may have made too small
  BuildingChanged,      // a design: storeys, outer walls, blocks or roofs are others than when loads were made
  SystemNotPermitted,   // subject: the seismic system
  OtherSystem,          // a level has walls of concrete, masonry or a maker's own; subject: what counts for them
  HeightLimitExceeded,  // values: height, limit
  WeightMissing,        // no dead load to make seismic loads from
  SnowLeftOut,          // US: a part of it counts as weight; values: the snow load, that from which it does
  SeismicNotRequired,   // Canada: the hazard is so low that the code asks for no seismic loads
  OtherEarthquake,      // Canada: subject, the one that the building must be designed for too
  WindTorsionMissing,   // US: the low-rise method has no torsion here, which high buildings need
  WindMethodDoubtful,   // detail: what the figures of the method don't show
  RoofSuctionLeft,      // US: it still relieves the building of wind, after many rounds that have taken some away
  WindLimitExceeded,    // values: the building's, the method's
  ServiceWindStronger,  // US: a design; the speed that drift counts with exceeds the design speed

  End  // of the codes
};

// Which case of its code a finding is, where that case has a text, an advice or a verdict of its own.
enum class FindingDetail : int {
  None,
  LargestOfSeveralForces,  // a sentence of its own: rigid diaphragms, where several sharings of the force fit
  ByNbc,                   // Canada: the text names its code
  OfMaker,                 // a proprietary wall
  ByO86Of2009,             // which knows few panels

  // Walls, and the forces on them.
  OfLevel,        // no line of a whole level resists the force
  InEarthquakes,  // fewer shear lines resist seismic forces than wind
  TooLittle,      // a part of the building gets less force than it has to resist
  Entered,        // by the user
  Step,           // exterior walls of one side that continue beside each other
  Near,           // a wall near the line, in the adjoining part, takes its force
  NearButRigid,   // likewise, but the building is designed for rigid diaphragms, too
  NoFloor,        // the force goes to another wing, though no floor leads there
  NoFloorButRigid,
  ShearStrength,             // none is published
  StrengthOfHighPerforated,  // none is published for perforated walls above 20 ft
  ThinPanels,
  ShortNails,
  ShortFasteners,  // of gypsum board
  Uplift,          // Jhd is zero
  NotCounted,      // sheathing that does not count against the force
  NothingOutside,  // no exterior sheathing

  // Hold-downs, end studs and posts.
  NoWall,      // below the end of an upper wall
  WallBeside,  // the wall below stands beside the upper one, not under it
  WallAbove,   // a discontinuous wall above brings its force with overstrength
  LightWood,   // studs for which the hold-down has no capacity
  FewStuds,
  ShallowStuds,
  Pulled,  // hold-downs of the wall above pull at the post
  Lintel,  // the post stands on one
  LintelPulled,

  // Drift, irregularities, and what the limit of SDS asks of a building.
  OfHolddowns,  // without the shrinkage and bolt holes at hold-downs the drift would be within its limit
  OpenEnd,      // an end of the building that is far from its shear lines
  BySettings,
  SoftStorey,
  ExtremelySoftStorey,
  WeakStorey,
  ExtremelyWeakStorey,
  HeavyStorey,
  Torsion,
  ExtremeTorsion,
  InPlaneDiscontinuity,
  Shape,  // re-entrant corners, setbacks, shear lines that end on an upper level
  OneDirection,

  // Loads and what they are made from.
  AllRoofs,
  AllowableStressWind,  // loads of before ASCE 7-10
  Rock,                 // site class B
  SimplerMethod,        // the code permits one
  OpenInStorms,
  OpenSide,
  SlopedRoofs,
  HeightToWidth,
  HeightToWidthOfLowRise,
};

// The forces for which something was found, by group and diaphragm. None: it doesn't depend on them.
class FindingCases {
 public:
  FindingCases() = default;
  FindingCases(WForceGroup group, WDiaphragmMode diaphragm) {  // of each: one, or Both
    for (const WForceGroup eachGroup : {WForceGroup::Wind, WForceGroup::Seismic})
      for (const WDiaphragmMode each : Diaphragms)
        if ((group == eachGroup || group == WForceGroup::Both) &&
            (diaphragm == each || diaphragm == WDiaphragmMode::Both))
          bits_ |= Bit(eachGroup, each);
  }
  FindingCases(DesignRow row, WDiaphragmMode diaphragm) : FindingCases(GetGroup(row), diaphragm) {}

  bool IsEmpty() const { return bits_ == 0; }
  bool Has(WForceGroup group, WDiaphragmMode diaphragm) const { return (bits_ & Bit(group, diaphragm)) != 0; }
  void Add(const FindingCases& others) { bits_ |= others.bits_; }
  bool operator==(const FindingCases&) const = default;

 private:
  static constexpr unsigned Bit(WForceGroup group, WDiaphragmMode diaphragm) {
    return 1u << (2 * static_cast<unsigned>(group) + (diaphragm == WDiaphragmMode::Rigid ? 1 : 0));
  }
  unsigned bits_ = 0;
};

struct RunFinding {
  enum class Severity : int { Note, Warning, Failure };

  FindingCode code = FindingCode::None;
  Severity severity = Severity::Note;
  int level = 0;                   // from 1; 0: the whole building
  int line = -1, wall = -1;        // positions in the structure's lists
  std::vector<float> values = {};  // stored units
  FindingDetail detail = FindingDetail::None;
  std::string subject = {};  // only for the text, as its %1
  FindingCases cases = {};

  bool operator==(const RunFinding&) const = default;
  bool IsAlike(const RunFinding& other) const;     // but for the forces
  bool IsSameKind(const RunFinding& other) const;  // code, detail and subject: only place and values may differ
};

using RunFindings = std::vector<RunFinding>;

bool HasFailure(const RunFindings& findings);
bool HasFinding(const RunFindings& findings, FindingCode code);
// Each thing is told once, however many cycles find it.
void AddFinding(RunFindings& findings, RunFinding finding);
