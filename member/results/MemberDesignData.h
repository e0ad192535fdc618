#pragma once
// The results of all checks of one candidate: every demand, capacity, factor and ratio that reports and diagrams show.
// Stored units; fire times in minutes. Each check has its own struct. Most of them have these fields:
// - `passed`: true unless the check fails.
// - `ratio`: demand / capacity. Up to 0.001 means that the check did not run, NoResistance that there is no capacity.
// - `entry`: the governing load combination, as an index into WAnalysis::results; -1: none.
// - `span`, `support`, `point`: the governing place; `point` is an index into the curve of the span; -1: none.
// - `durationFactor` KD (US: CD), `sizeFactor` KZ (CF), `stabilityFactor` KL, KC (CL, CP), `repetitiveFactor` Cr.
// - `...Weak`: the same value for bending about the weak axis. Only members whose section is turned about
// the member's length bend about both axes.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "member/results/MemberCodes.h"
#include "member/results/ModificationFactors.h"
#include "member/results/ReferenceValues.h"
#include "member/results/ResultCodes.h"

inline constexpr float InvalidSlenderness = -1111.1f;  // a stability factor or resistance that cannot be computed
inline constexpr float NoResistance = 10000.0f;        // the ratio of a demand without any resistance
inline constexpr float UnlimitedFireMinutes = 1e10f;

enum DeflectionKind { LiveDeflection = 0, TotalDeflection = 1, PermanentDeflection = 2, BareJoistDeflection = 3 };
inline constexpr int DeflectionKindCount = 4;

struct BendingResults {
  bool passed = true;
  float sizeFactor = 1, sizeFactorWeak = 1, systemFactor = 1;  // KZb of both axes, KH
  bool stabilityNotRequired = false;                           // d/b is within the limit: KL (US: CL) is 1
  bool steelLengthBeyondTable = false;                         // no Mr in the steel table for this unsupported length
  float sectionModulusWeak = 0;
  EminSource eminSource = EminSource::None;
  std::array<float, 2> emin{};  // Emin' about the strong and the weak axis
  struct Sign {
    float ratio = 0;  // the greatest ratio: about one axis, or about both axes together
    // US: true if the member buckles sideways under the moment about its strong axis. The formula for bending about
    // both axes has no result then, and `ratio` is above 1.
    bool givesWay = false;
    float moment = 0, selfWeightMoment = 0;              // the printed moment Mf (US: M) is the sum of both
    float resistance = 0, resistanceWeak = 0;            // Mr; US: M'
    float resistanceWithoutKD = 0;                       // only in Canada: Mr without the factor KD
    float sectionModulus = 0, sectionModulusWeak = 0;    // US: at a notch, that of the remaining section
    float stabilityFactor = 1, stabilityFactorWeak = 1;  // KL; US: CL
    float volumeFactor = 1, volumeFactorWeak = 1;        // KZbg; US: CV
    float durationFactor = 1, repetitiveFactor = 1;
    float unsupportedLength = 0, effectiveLength = 0;  // lu, Le; US: lu, le
    float slendernessRatio = 0;                        // CB; US: RB
    int entry = -1, span = -1, point = -1, selfWeightPoint = -1;
    MomentLocation location = MomentLocation::LeftEnd;
  };
  std::array<Sign, 2> sign;  // positive and negative moment
};

struct ShearResults {
  bool passed = true;
  // The rule that governs may compare total loads (Wf with Wr) or notch forces (Qf with Fr) instead of shear forces.
  // Then these ratios differ from `force` / `resistance`.
  float ratio = 0, ratioWeak = 0, ratioCombined = 0;
  float force = 0, forceWeak = 0;            // Vf (US: V) at the critical section, without loads near the support
  float supportForce = 0;                    // shear force at the end of the span, under all loads
  float resistance = 0, resistanceWeak = 0;  // Vr; US: V'
  float stress = 0, allowableStress = 0, allowableStressWeak = 0;  // US: fv, Fv'
  float durationFactor = 1, sizeFactor = 1, notchFactor = 1;
  float sizeFactorWeak = 1;                              // Canada: KZv about the other axis
  float netSectionFactor = 1, netSectionFactorWeak = 1;  // Canada: the share of Vr that remains at a notch
  int entry = -1, span = -1, point = -1, support = -1;
  bool nearSupportLoads = false;              // US: point loads near the support count only in part
  NotchedFace notchKind = NotchedFace::None;  // US: the notched face of the member
  bool atInteriorNotch = false;               // US: the governing section is notched over an interior support
  bool notchPastShearSection = false;         // US: the notch extends further than the depth that it leaves, e > dn
  // US: Cvr, which applies in addition to `notchFactor`; CH, for one glulam product only.
  float glulamFactor = 1, stressFactor = 1;
  struct Glulam {  // Canada: the shear check of glulam
    GlulamShearRule rule = GlulamShearRule::None;
    bool volumeRule = false;                                            // true: the volume of the beam is below 2.0 m3
    float totalLoad = 0, totalLoadResistance = 0, loadCoefficient = 0;  // Wf, Wr, CV
    float sectionDurationFactor = 1;  // KD for Vr, if `durationFactor` is the one for Wr
    GlulamShearClause clause = GlulamShearClause::Of2009;
    // `viaNotchClause`: the clause for notches on the tension face leads to `rule`, which is one of the two shear rules
    // for glulam (O86-14 7.5.7.4.1, O86-19 7.5.7.5.1). `netArea`: this clause prescribes the net area An instead of Ag.
    bool viaNotchClause = false, netArea = false;
    float systemFactor = 1;
  } glulam;
  struct NotchRule {  // Canada: splitting of the member at the corner of a notch
    bool ran = false;
    bool ofGlulam = false;                                       // true: ff is that of glulam, not that of lumber
    float force = 0, resistance = 0, strength = 0;               // Qf, Fr, ff
    float serviceFactor = 1, systemFactor = 1, notchFactor = 1;  // KSf, KH, KN
    float durationFactor = 1;
    int entry = -1;
  } notchRule;
};

struct HoleResult {  // the checks at one opening
  struct Place {
    float ratio = 0, demand = 0, resistance = 0, durationFactor = 1;
    int entry = -1;
    float offset = 0;  // from the centre of the opening to the checked section
  };
  struct Check {
    // The checked sections. Empty if the check did not run. Glulam beams have two: at the
    // left and at the right edge of the opening.
    std::vector<Place> places;
    Place Governing() const { return places.empty() ? Place() : places[places.back().ratio > places[0].ratio]; }
  };
  Check shear, moment, tension;  // tension: perpendicular to grain
  int brokenRule = 0;            // the rule that the opening breaks, see DescribeHoleRule; 0: none
};

struct NotchResults {
  bool accepted = true;  // false: a notch breaks a rule of the standard, and shear rows print N/A
  bool depthPassed = true, interiorPassed = true, interiorDepthPassed = true, lengthPassed = true;
  struct Support {
    // Where the notch is cut: on the face in tension or in compression. Both are
    // true if this differs by load combination.
    bool onTensionFace = false, onCompressionFace = false;
    float depth = 0;
    float length = 0;                         // of the notch as entered, but at most a third of the span
    float extentLeft = -1, extentRight = -1;  // how far the notch extends beyond the bearing; -1: not at all
    float burntLeft = 0, burntRight = 0;      // the part of these extents that a fire adds
    float reach = 0;                          // Canada: from the centre of the bearing to the corner of the notch
  };
  std::vector<Support> supports;
};

struct DeflectionResults {
  bool passed = true;
  float ratio = 0;
  int entry = -1, span = -1, point = -1;
  bool liveGoverns = false, cantileverIgnored = false;
  struct Value {
    float ratio = 0, value = 0;  // `value`: the deflection, as a length
    int entry = -1, span = -1;
    float length = 0, allowed = 0;  // length of the span; allowed deflection, 0: no limit
    bool absolute = false;          // the limit was given as a length
    float creep = 1;                // factor on permanent loads in the total deflection
  };
  std::array<Value, DeflectionKindCount> worst;
  struct Group {  // the greatest deflections of all spans between supports, or of all cantilevers
    float ratio = 0;
    int entry = -1, span = -1;
    std::array<Value, DeflectionKindCount> kind;
  } interior, cantilever;
  float absoluteLimit = 0;
  std::array<bool, DeflectionKindCount> absoluteGoverns{};
  float camber = 0;  // cambered beams: the camber to order, which is the greatest permanent deflection
  float liveLimitUsed = 0, totalLimitUsed = 0;  // 360 means L/360; 0: not set
  bool compositeGoverns = false;                // true: the deflection includes the stiffness of the floor sheathing
  float stiffnessFactor = 1;                    // factor by which the sheathing raises EI
  float notchFactor = 1;                        // greatest factor by which notches increase the deflection of a span
  float shearStiffness = 0, weakAxisInertia = 0;
  float wideFaceFactorE = 1, repetitiveFactor = 1;
};

struct AxialResults {
  bool passed = true;                          // false if axial force, end-grain bearing or combined stress fails
  float ratio = 0, force = 0, resistance = 0;  // Pf, Pr; US: P, P'. Force: compression is negative, tension positive
  int entry = -1;
  float durationFactor = 1, sizeFactor = 1, stabilityFactor = 1;
  AxialMode governing = AxialMode::Depth;
  struct Direction {
    float slenderness = 0, stabilityFactor = 1, sizeFactor = 1, resistance = 0;
  };
  std::array<Direction, 3> direction;  // the index is an AxialMode
  // US: the compression stress fc at the ends of the column is compared with Fc*, the strength without the effect of
  // buckling. `fcRatio` is fc / Fc*. If it is above 0.75, the column needs a bearing plate there (TQR 3.10.1.3).
  float fcStar = 0, fcRatio = 0;
  float builtUpFactor = 1, eulerStress = 0;
};

struct CombinedResults {  // axial force and bending together
  float ratio = 0, ratioEccentric = 0;
  int entry = -1;
  float eulerRatio = 0;  // axial force / buckling load
  int eulerEntry = -1;
  bool eulerMarginOk = true;
  std::vector<float> moments;  // largest moment of each load combination
  // All values below are for the load combination `entry`.
  // `moment`: in the US only the moment due to lateral loads. `eulerStress`: US, the critical buckling stress
  // FcE for buckling in the plane of bending.
  float moment = 0, eulerStress = 0;
  float amplification = 1;  // 1 / (1 - P / PE): how much the deflection raises the moment
  float amplifiedMoment = 0, momentResistance = 0;
  float axialForce = 0, axialResistance = 0;
  float axialDuration = 1, bendingDuration = 1;  // KD (US: CD) for the axial force, and for bending
  float sizeFactor = 1, stabilityFactor = 1;     // for the axial force
  float CL = 1, CV = 1, Cr = 1;                  // for bending; Canada: KL, KZbg and no Cr
  float builtUpFactor = 1;                       // US: Kf of a built-up column, if buckling across its plies governs
  // `bendingStrength`, `compressionStrength`: the strengths in bending and in compression. US: `stress` is that of the
  // axial force, and `eccentricMoment` the moment due to the eccentricity of this force. `eccentricTerm` is only set in
  // a fire: a column then also bends perpendicular to the plane of its loads, because it chars unevenly. The ratio of
  // load to strength includes this bending, and `eccentricTerm` is how much of the ratio is due to it.
  float bendingStrength = 0, compressionStrength = 0, stress = 0, eccentricMoment = 0, eccentricTerm = 0;
  float widthEulerStress = 0, bendingEulerStress = 0;  // US, buckling sideways: FcE2 and FbE
  // Canada, S16 13.8: the strength of the cross-section, that of the member in its
  // plane, and that in lateral torsional buckling.
  struct Steel {
    int axialClass = 0, sectionClass = 0;
    std::array<float, 3> U1{}, omega1{}, Cr{}, Mr{};
    std::array<float, 5> ratios{};
  } steel;
};

struct BearingResults {
  bool passed = true, upliftPassed = true;
  bool ownChecked = false;  // the bearing strength of the member itself was checked
  float sizeFactor = 1;
  MinimumBearingAt minimumMode = MinimumBearingAt::None;  // the bearings that were lengthened to the minimum length
  bool pointLoadsNearSupport = false;
  bool uplift = false;         // in the edition that limits uplift: the limit is exceeded
  bool upliftWarning = false;  // there is some uplift
  bool fireChecked = false;
  struct Support {
    float length = 0;          // the bearing length that the checks use
    float requiredLength = 0;  // required by strength or by the minimum length
    BearingGovernedBy lengthGovernedBy = BearingGovernedBy::Member;
    float ratio = 0, capacity = 0, width = 0, area = 0;  // capacity: the greatest reaction that the member resists
    float supportRatio = 0, supportCapacity = 0, supportAreaFactor = 1;  // the wood that the member bears on
    struct Wood {                                // the values behind the resistance of the supporting wood
      float strength = 0;                        // tabulated, perpendicular or parallel to grain
      float sizeFactor = 1, durationFactor = 1;  // Kzcp; KD (US: CD)
      int entry = -1, sizeColumn = 0;
      ModificationFactors factors;
    };
    std::optional<Wood> wood;
    bool widthGoverned = false, minimumApplied = false;
    int entry = -1;
    float reaction = 0, durationFactor = 1;
    float areaFactor = 1, areaFactorMinimum = 1;  // KB (US: Cb) for `length` and for `requiredLength`
    float slopedStrength = 0;                     // bearing strength at an angle to the grain
    // Point loads near a support. `inUse`: true if they were checked, first for the member, then for the wood below it.
    struct NearSupport {
      float load = 0, resistance = 0, ratio = 0;
      std::array<bool, 2> inUse{};
      int entry = -1;
    } nearSupport;
    std::string hanger, hangerNails;  // from the hanger table
    bool lacksHanger = false;         // true: a hanger was sought in the table, and none fits
    float hangerCapacity = 0, upliftRatio = 0, upliftCapacity = 0, upliftDurationFactor = 1;
    int upliftEntry = -1;
    bool uplift = false;
    bool squashBlocks = false;  // I-joists of some editions: blocks carry nearSupport.load past the joist
    // True: supportRatio is for the wood under the squash blocks, which is nearer to its limit than the wood under the
    // joist.
    bool blocksGovernSupport = false;
    // A sloped member only rests on a level support if a notch is cut into its lower edge, the level seat. A user who
    // enters no notch may still expect the carpenter to cut it. All values are 0 if a notch was entered, at hangers, at
    // nearly level members, and at a lower end without an overhang, where the seat only cuts off the corner.
    struct LevelSeat {
      float length = 0, cut = 0;  // horizontal length; depth of the cut, perpendicular to the member
      bool tooWeak = false;       // too little of the section is left above the cut; only known if the section passes
    } levelSeat;
    struct Fire {
      float length = 0, width = 0, reaction = 0, capacity = 0, ratio = 0;
      float charDepth = 0;  // on each exposed side
    } fire;
  };
  std::vector<Support> supports;
};

struct FireResults {
  bool passed = true;
  bool separationPassed = true;
  float separationMinutes = 0;  // how long a panel keeps the fire from its other side; 0: not checked
  // Minutes for which the member resists the fire: the shortest time of all checks.
  float resistance = UnlimitedFireMinutes;
  int entry = -1;
  FireLoadKind governingKind = FireLoadKind::None;
  // Canada: the ratio of load to resistance, and the load factor f that NBC D-2.11.2
  // gives for this ratio. `durationFactor`: KD.
  float loadRatio = 0, loadFactor = 0, durationFactor = 1;
  bool sectionComputed = false;  // the residual section and the factors below are valid
  float strengthFactor = 1;      // strength factor Kfi in a fire
  float residualWidth = 0, residualDepth = 0, panelWidth = 0, panelDepth = 0;
  float area = 0, sectionModulus = 0, sectionModulusWeak = 0, centroidOffset = 0;
  std::array<float, 4> charRates{};  // bottom, top, right, left: mm/min (Canada), in/hr (US)
  // Depths at the bottom, top, right and left side, in this order. In the US
  // charDepths includes the zero-strength depth.
  std::array<float, 4> charDepths{}, zeroStrengthDepths{};
  float momentResistance = 0, shearResistance = 0, bendingStiffness = 0, shearStiffness = 0;  // charred CLT panel
  // US: factors that turn allowable stresses into strengths in a fire. 0: the fire check didn't need this strength.
  float factorFb = 0, factorFv = 0, factorFt = 0, factorFc = 0, factorFbE = 0, factorFcE = 0;
};

struct VibrationResults {
  bool passed = true;
  float ratio = 0, span = 0, limit = 0;           // ratio: span / limit
  float stiffness = 0, linearMass = 0, ktss = 0;  // N m2 (CLT: 1 m of its width), kg/m, Ktss of O86 A.5.4.5
  float deflection = 0, deflectionLimit = 0;      // I-joist floors: under 1 kN in a span of the length `span`
  bool lacksJoistValues = false;                  // the check did not run, because the database is too old for it
};

struct IJoistResults {
  struct Support {
    // The bearing counts on web stiffeners, because they were entered or because it fails without.
    bool webStiffeners = false;
    bool atGreatestLength = false;          // the joist fails even on the greatest bearing length that is listed
    float pinToEndDistance = 0;             // pinned trusses: from the last pin to the end of the member
    ReinforcementKind reinforcement{};      // next to a cantilever or under a point load
    int panelThickness = -1;                // of the reinforcement; index into WSSheathing::Thicknesses
    std::array<float, 2> reach{};           // lengths of the reinforcement to the left and right of the support
    float addedShear = 0, addedMoment = 0;  // that the reinforcement adds to Vr and Mr
    float addedStiffness = 0;               // that the reinforcement adds to the EI of the cantilever
    ReinforcementMode shearMode = ReinforcementMode::ShearStrength;
  };
  std::vector<Support> supports;
  // One edition only: the fasteners between a joist and its reinforcement at a cantilever. They transfer the part of
  // the force that exceeds the resistance of the joist alone.
  struct Fasteners {
    bool checked = false, passed = true;
    float load = 0, capacity = 0, ratio = 0;
  } fasteners;
};

struct FasteningResults {  // the connectors between the plies of a side-loaded member
  PlyConnector kind = PlyConnector::None;
  int sizeCode = 0;
  float diameter = 0, length = 0;
  FasteningStatus status = FasteningStatus::Good;
  bool equalEdges = false, fromOneSide = false, protruding = false;
  float edgeTop = 0, edgeBottom = 0;
  struct Region {  // a stretch of the member with one pattern of fasteners
    float centre = 0, width = 0;
    int rows = 0;
    float rowSpacing = 0, spacing = 0, transfer = 0, resistance = 0, capacity = 0;
    int entry = -1;
    float durationFactor = 1;
    MemberFace side = MemberFace::None;
  };
  Region base;                  // the fasteners along the whole length of the member
  std::vector<Region> regions;  // around point loads on the side of the member, which may need more fasteners
};

// The load-duration factors that the Canadian checks used for one load combination, for the report. Each row is a span,
// but in the column for bearings each row is a support.
struct KdFactors {
  enum Column { Shear = 0, PositiveMoment = 1, NegativeMoment = 2, Axial = 3, Bearing = 4 };
  struct Cell {
    float factor = -1;          // -1 not set
    float longShortRatio = -1;  // ratio of long-term to short-term load behind the factor
  };
  bool fromRatio = false;
  std::vector<std::array<Cell, 5>> rows;
};

// The place at which a member comes closest to a limit under one load combination. `ratio`: shear, moment or deflection
// there, divided by its limit. `point`: index within the span.
struct CriticalPlace {
  float ratio = 0;
  int span = -1, point = -1;

  void Raise(float newRatio, int newSpan, int newPoint) {
    if (newRatio > ratio) *this = {newRatio, newSpan, newPoint};
  }
};
struct CriticalPlaces {
  CriticalPlace shear, deflection;
  // Largest ratio of load to resistance under the axial force, alone or with bending.
  float axial = 0;
  std::array<CriticalPlace, 2> moment;  // for positive and for negative moment
};

// A message from a check about a given section. `code`: its number in the error list.
struct DesignMessage {
  int code = 0;
  std::string text;
  bool operator==(const DesignMessage&) const = default;
  // True if no table of the report shows what the message says. Reports, plans and answers to requests then repeat it.
  bool NeedsWarning() const;
};

struct MemberDesignData {
  int plies = 1;
  int sectionPosition = -1;  // index in the grade's list of sections
  float selfWeight = 0;      // per length; 0 if the design ignores self-weight
  CustomSizeClass sizeClass = CustomSizeClass::None;
  int codeEdition = 0;  // year of O86; 0 in the US
  DesignProcedure designProcedure{};
  bool bendingLoadPresent = false, axialLoadPresent = false;
  std::vector<float> durationFactors;  // KD (US: CD) of each load combination
  bool concentratedLivePassed = true;  // false if the member fails under the moving load

  ReferenceValues reference;  // for the report; not set while a section is searched
  BendingResults bending;
  ShearResults shear;
  NotchResults notch;
  DeflectionResults deflection;
  AxialResults axial;
  CombinedResults combined;
  BearingResults bearing;
  FireResults fire;
  VibrationResults vibration;
  struct PointLoad {  // pinned trusses: allowed and largest point load between supports
    float allowed = 0, largest = 0;
    bool exceeded = false;
  } pointLoad;
  struct InPlane {  // in-plane shear of a CLT wall panel
    bool present = false, passed = true;
    float force = 0, resistance = 0, ratio = 0, durationFactor = 1;
    int loadType = -1;
  } inPlane;
  struct WebHoles {
    bool shearPassed = true;  // false also if a hole breaks a rule on its size or place
    bool momentPassed = true, tensionPassed = true;
    bool windowPassed = true;       // shear at openings that are cut and reinforced in the factory
    float ratio = 0;                // the largest ratio of all holes
    std::vector<HoleResult> holes;  // in the order of the member's openings
    bool Passed() const { return shearPassed && momentPassed && tensionPassed && windowPassed; }
  } webHoles;
  IJoistResults iJoist;
  FasteningResults fastening;

  std::vector<KdFactors> kdFactors;      // Canada: one for each load combination
  std::vector<CriticalPlaces> critical;  // one for each load combination
  std::vector<DesignMessage> messages;

  CriticalPlaces& Critical(int entry);
  void AddMessage(int code, const std::string& text);  // adds a message only once
  // Returns the first message with this code, or an empty text. ErrorCode::GradeNotInSize: says why the grade has no
  // strength in the size of the section, and what to choose instead.
  std::string FindMessage(int code) const;
};
