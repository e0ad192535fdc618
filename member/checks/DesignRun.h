#pragma once
// The design of one member: the data that its checks read, and one interface to both design standards. A check is a
// function of the run, the candidate, one combination and one span. It writes only its own record of the results.
// Clause numbers are those of TQR 2018, CSA O86-19 and S16.
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"
#include "common/edition/CodeEditions.h"
#include "common/materials/MaterialRecords.h"
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "member/checks/DesignCurves.h"
#include "member/model/WHangerChoice.h"
#include "member/model/WLowerSupport.h"
#include "member/model/WSupportService.h"
#include "member/results/MemberCodes.h"
#include "member/results/MemberDesignData.h"
#include "member/results/ModificationFactors.h"

class DepthProfile;
class WLMaterialData;
struct DesignedJoist;
struct DesignedOpenings;

// The section and material that is checked for a member. The material records are copies,
// since preparing a candidate may change them.
struct Candidate {
  int plies = 1;
  DBMaterial material;
  DBSpecies species;
  DBGrade grade;      // with the modulus E for this size
  DBSection section;  // if built up: b, S, I, Mr, Vr and EI of all plies together, nominal sizes of one ply
  ModificationFactors factors;
  float weight = 0;                          // own weight per length; 0: the own weight is left out
  bool ofTimberGrade = false;                // true: the grade is one for thick sections
  float compositeGain = 1;                   // factor by which floor sheathing stiffens a joist
  std::shared_ptr<const Candidate> unburnt;  // after a fire: the candidate before it; otherwise null
  float flatwiseShare = 1;  // share of the flatwise strength that is left if a fire makes plies unequal

  // Returns the candidate as it was before a fire. Size and volume factors are computed for the section before the
  // fire, since the flaws of a large piece stay in what is left of it.
  const Candidate& AsBuilt() const { return unburnt ? *unburnt : *this; }
  float PlyWidth() const { return section.b / static_cast<float>(plies); }
  // True for products whose makers state resistances. Glulam, sawn and machine-graded
  // lumber and SCL are designed by stresses.
  bool HasProductResistance() const {
    return material.materialType == MaterialType::IJoist || material.materialType == MaterialType::Steel ||
           material.materialType == MaterialType::CLT;
  }
  bool Is(MaterialType type) const { return material.materialType == type; }
  bool IsPinnedTruss() const {
    const ProductCode product = material.productCode;
    return product == ProductCode::PinnedTruss || product == ProductCode::PinnedTapered ||
           product == ProductCode::PinnedRidged;
  }
  bool IsLumber() const { return Is(MaterialType::Sawn) || Is(MaterialType::MSR); }
};

// The axis about which a member bends. Strong: it bends in the direction of its depth d. Weak: in that of its width b.
enum class SectionAxis { Strong, Weak };

// How a member is used, as far as this affects its design values.
struct ServiceConditions {
  Usage usage = Usage::Beam;
  float orientationAngle = 0;       // degrees about the member's own axis; 90: the member lies on its side
  bool bendsAboutWeakAxis = false;  // columns and studs with loads on the face of depth d
  bool dryService = true;
  ServiceTemperature temperature = ServiceTemperature::UpTo100F;
  Treatment treatment = Treatment::None;
  float fireRetardantFactor = 1;
  bool incised = false;
  float incisingFactor = 0.8f, incisingFactorE = 0.95f;
  BuiltUpFastener fastener = BuiltUpFastener::NoPlies;
  LoadSharing loadSharing = LoadSharing::None;
  float spacing = 0;  // of joists and studs
  bool sheathedBothSides = false;
  float bondedWidth = 0;  // US glulam wider than this has pieces that are not glued edge to edge
  Wane wane = Wane::None;
  float laminationWidth = 0;  // widest piece of a lamination; 0: as in the catalogue, or else as wide as the member
  PanelOrientation outerLayers = PanelOrientation::NoPanel;
  float length = 0;                // of the whole member
  bool underConstruction = false;  // the live load is a construction load

  bool IsBeam() const { return usage == Usage::Beam || usage == Usage::RoofBeam; }
  bool IsJoist() const { return usage == Usage::FloorJoist || usage == Usage::RoofJoist; }
  bool IsPanel() const { return usage == Usage::FloorPanel || usage == Usage::RoofPanel || usage == Usage::WallPanel; }
  bool IsVertical() const { return usage == Usage::Column || usage == Usage::WallStud || usage == Usage::WallPanel; }
  bool IsTurned() const { return orientationAngle > 0.001f; }
  SectionAxis LoadedAxis() const { return bendsAboutWeakAxis ? SectionAxis::Weak : SectionAxis::Strong; }
};

// Positions and lengths are measured along the member, at its slope.
struct DesignSpan {
  float start = 0, length = 0;
  bool freeStart = false, freeEnd = false;  // true at the free end of a cantilever

  bool IsCantilever() const { return freeStart || freeEnd; }
};

struct DesignNotch {
  NotchKind face = NotchKind::None;
  float depth = 0, length = 0;
  bool tapered = false, lengthIsBearing = false;
};

// The support on which a member bears, or the hanger that carries it.
struct DesignBearing {
  SupportType type = SupportType::Unset;
  float givenLength = 0;               // 0: the design finds the length
  float minimumLength = 0;             // from the settings and the code edition
  float width = 0;                     // perpendicular to the member; 0: as wide as the member
  std::vector<float> listedLengths{};  // bearing lengths to choose from, ascending; empty: any
  // Canada: length and width of the bearing of point loads that act on top of the member above this support. The length
  // may be a code of BearingLength. Width 0: as wide as the member. For a column, they describe how the beam below the
  // column bears on that beam's own support.
  float pointLoadLength = BearingLength::PointSame, pointLoadWidth = 0;
  std::optional<Candidate> wood{};           // below the member; DesignRules::PrepareSupports sets its factors
  std::optional<WSupportService> service{};  // conditions of the supporting wood; nothing: those of the member
  std::optional<WLowerSupport> lower{};      // support of the beam below the member; nothing: it is far away
  bool sameWoodAsMember = false;             // true for the plate under a stud
  bool widthAlongGrain = false;              // under a column: the column's width, not its depth, lies along the grain
  // True if the member bears on the end of its support, or on a highly stressed place. Wood next to the
  // bearing then doesn't increase its strength.
  bool atEndOfSupport = false;
  struct Hanger {
    // Capacity of the wood with its fasteners, and of the hanger's steel, which holds for any load duration. 0: none.
    float capacity = 0, steel = 0;
    bool dependsOnDuration = true;
    // Canada: capacities for short-term and for long-term loads; 0: `capacity` holds, which is for standard-term loads.
    float shortTerm = 0, longTerm = 0;
  };
  std::optional<Hanger> hanger{};
  WHangerChoice hangerChoice{};  // row of the hanger table
  // The header to which the hanger is nailed, with all its plies. 0: not known.
  float headerDepth = 0, headerWidth = 0, headerGravity = 0;
  bool headerIsIJoist = false;  // its web is too thin for nails, and needs a backer block
};

struct DesignSupport {
  float location = 0;
  float bearingLength = 0;    // 0: not known before the design
  bool isConnection = false;  // true: the member is fastened to the side of its support
  // At a connection, the depth of wood below the lowest fastener and above the highest one.
  float belowFasteners = 0, aboveFasteners = 0;
  bool bracesMember = true;  // true: the support braces the member against buckling
  DesignNotch notch{};
  DesignBearing bearing{};

  bool HasNotch() const { return notch.face != NotchKind::None && notch.depth > 0.00001f; }
  float NotchDepth() const { return HasNotch() ? notch.depth : 0; }
};

// Distances between lateral supports. A value is a length, or LateralSupport::AtSupports or Continuous.
struct LateralSupports {
  float top = LateralSupport::AtSupports, bottom = LateralSupport::AtSupports;   // beams: top edge, bottom edge
  float width = LateralSupport::AtSupports, depth = LateralSupport::AtSupports;  // columns: in direction of b, of d
  float widthLengthFactor = 1, depthLengthFactor = 1;                            // Ke of columns
};

struct DeflectionLimits {
  float live = 360, total = 240, permanent = 360;  // deflection limits: x in L/x; 0: no limit
  std::optional<float> absolute{};                 // largest deflection as a length
  bool cambered = false;                           // true: camber balances dead load, so only live load is limited
  // Deflection limits of a cantilever, as x in L/x. 0: half of the ratio for other spans.
  float cantileverLive = 0, cantileverTotal = 0, cantileverPermanent = 0;
  float cantileverAbsolute = 0;  // largest deflection of a cantilever as a length; 0: none
  float creepShare = 0;          // Canadian panels: percent of live load that is sustained
};

using InPlaneForces = std::array<float, 9>;  // one force for each load type

enum class FireMethod {
  None,
  ResidualSection,  // the strength that is left after the required time: TQR 16, CSA O86 annex B
  LoadRatio,        // fire resistance in minutes, from the size and the load ratio
  Assembly,         // a protected wall, floor or roof
  Unrated,          // the member burns, but no method gives its fire resistance
};

// How a member is exposed to fire. Arrays are in the order of FireSide.
struct FireExposure {
  FireMethod method = FireMethod::None;
  float minutes = 0;  // required fire resistance
  int exposedSides = 0;
  std::array<bool, 4> sides{};
  std::array<float, 4> protection{};  // minutes that a membrane adds
  bool bearingAtEndsExposed = false;  // fire reaches the bearing from the end of the member too
  bool ratesPlies = false;            // true: a built-up section has a fire resistance, as if its plies were one piece
  bool unprotectedJoints = false;     // half-lap joints between panels aren't protected, so fire passes them sooner
  float leastWidth = 0, leastDepth = 0;  // sizes that have to be left after the fire
  bool thinLaminationsCount = false;     // true: one lamination left of a deck is enough, however thin
  std::function<float(const DBSection&)> assemblyMinutes{};  // fire resistance of a framed assembly with this section

  bool IsExposed(FireSide side) const { return sides[static_cast<size_t>(side)]; }
  bool OpensJoints(int plies) const { return method != FireMethod::None && plies > 1 && !ratesPlies; }
};

// The member as its design reads it. It is made from the member once, before the first candidate.
struct DesignedMember {
  ServiceConditions service;
  float slopeAngle = 0;  // degrees
  float slopeCosine = 1;
  std::vector<DesignSpan> spans;
  std::vector<DesignSupport> supports;               // one more than there are spans
  std::shared_ptr<const DesignedJoist> joist;        // for joists only: floor, sheathing, web stiffeners
  std::shared_ptr<const DesignedOpenings> openings;  // null: no openings
  // The depths of tapered and pitched joists; null for other members. The candidate then has the shallowest section and
  // the mean weight: CandidateAt gives the section at a place.
  std::shared_ptr<const DepthProfile> changingDepth;
  LateralSupports lateral;
  EndConditions endConditions = EndConditions::Pinned;  // only for columns
  DeflectionLimits deflection;
  InPlaneForces inPlaneForces{};      // only for wall panels; per length of the panel
  float mostBendingAtBearing = 0.5f;  // Canada: up to this Mf/Mr, wood next to a bearing increases its strength
  bool isLoadedAtSide = false;        // true: loads hang on the front or back of the member
  std::vector<float> hangingBeams{};  // US: places where other beams hang on the side of this one
  bool vibrationIncrease = false;     // multi-span floor with non-structural elements: longer vibration span
  UnknownBearingRule bearingRule = UnknownBearingRule::Exact;
  float bearingIncrement = 0;
  FireExposure fire;

  float Length() const { return spans.empty() ? 0 : spans.back().start + spans.back().length; }
  bool IsEndSupport(int support) const { return support == 0 || support == static_cast<int>(spans.size()); }
  bool HasNotches() const;
};

struct DesignRun {
  DesignedMember member;
  const WLMaterialData* catalogue = nullptr;
  const WAnalysis* analysis = nullptr;
  DesignCurves curves;  // results of `analysis` as the checks read them
  // Adds the results for loads on only one side of each opening to `analysis`, if it still lacks them. They take longer
  // than all others, and only the check of openings needs them. So they are added once a section has passed all other
  // checks. Empty if there are no such results.
  std::function<void()> addPartialLoading;
  // Length of the shortest line load in all combinations, without partial loading. Most members have none that is short
  // enough to press like a post, and then no check searches for one. 0: not known.
  float shortestLineLoad = 0;
  bool hasShearDeflection = false;  // true: the analysis used the candidate's own bending and shear stiffness
  WGravityDesignSettings gravity;
  WAnalysisSettings settings;
  // Sets the tolerance of Exceeds(), by which a ratio may be greater than 1. Some editions have 1.0005.
  float maximumRatio = 1.005f;
  bool conceptMode = false;  // true: bearings and hangers are left open, as in a building plan
  bool searching = false;    // true: a search for a section, in which checks may stop at a failure and give no messages
  // True: nobody sees the results of a section that fails, so its checks may stop at the first failure. A section that
  // passes gets all results and messages, as if the user had entered it.
  bool discardsFailed = false;
  // True if few other sections will read the curves of this analysis. Those of a combination are then freed after its
  // checks. The next combination uses their memory, which is faster than new memory.
  bool freesCurves = false;

  // True if a ratio is too great, so that the member fails. Because of rounding errors the limit is slightly above 1:
  // it is 1 + (maximumRatio - 1) / 100. NaN fails too.
  bool Exceeds(float ratio) const { return !(ratio <= 1 + (maximumRatio - 1) / 100); }
  float FailingRatio() const { return 10 * maximumRatio; }  // stands for the ratio of a member that is too slender
  bool UsesTQR2024() const { return FindUSCodes(gravity.ASCEEdition).tqr >= 2024; }
  const WAnalysisResults& Combination(int entry) const { return analysis->results[entry]; }
};

struct DeflectionRule {
  float stiffness = 0;           // EI with its factors, shear deflection included
  float creep = 1;               // factor for permanent loads in the total deflection
  bool limitsPermanent = false;  // Canada: permanent loads have a limit of their own
};

// Limits the bearing check to one support or to one entry, which is a combination; -1: all of them. With one entry, the
// check fails only if it would also fail with all entries.
struct BearingScope {
  int support = -1, entry = -1;
};

class DesignRules {
 public:
  virtual ~DesignRules() = default;
  virtual ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const = 0;
  // Computes the factors of the wood on which the member bears, and finds DesignRun::shortestLineLoad. Called once in a
  // run.
  virtual void PrepareSupports(DesignRun& run) const = 0;

  // Returns the design values and factors that the report lists. `entry`: a combination under which the candidate is
  // checked; for a charred candidate it must be one with fire.
  virtual ReferenceValues GetReferenceValues(const DesignRun& run, const Candidate& candidate, int entry) const = 0;
  // The checks of one combination and one span. They return true if the candidate passes.
  virtual bool CheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span,
                            MemberDesignData& results) const = 0;
  virtual bool CheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span,
                          MemberDesignData& results) const = 0;
  // Returns the magnitudes of shear at the start and the end of a span, without
  // loads that go straight into the supports.
  virtual std::array<float, 2> GetDesignShears(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                               const MemberDesignData& results) const = 0;
  virtual DeflectionRule GetDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry,
                                           int span) const = 0;
  virtual bool CheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                               MemberDesignData& results) const = 0;
  // Checks the axial force alone, and together with bending.
  virtual bool CheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span,
                             MemberDesignData& results) const = 0;
  // Checks the bearing on each support, and finds the bearing lengths. Must be called before the
  // other checks, since they read these lengths.
  virtual bool CheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                            const BearingScope& scope) const = 0;
};

const DesignRules& TQRRules();
const DesignRules& CSARules();
const DesignRules& CurrentRules();  // returns the rules of the program's country
