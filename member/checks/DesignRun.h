#pragma once
// The design of one member: what the checks read, and the two standards behind one way of asking. A check is a function
// of the run, the candidate, one combination and one span. It writes its own record of the results and nothing else.
// Clauses are numbered as in TQR 2018, CSA O86-19 and S16.
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"
#include "common/materials/MaterialRecords.h"
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "member/checks/DesignCurves.h"
#include "member/model/WHangerChoice.h"
#include "member/results/MemberCodes.h"
#include "member/results/MemberDesignData.h"
#include "member/results/ModificationFactors.h"

class DepthProfile;
class WLMaterialData;
struct DesignedJoist;
struct DesignedOpenings;

// What a member is made of, with the records that hold for it: copies, which the preparation of a candidate may adjust.
struct Candidate {
  int plies = 1;
  DBMaterial material;
  DBSpecies species;
  DBGrade grade;      // E is the one that holds for this size
  DBSection section;  // built up: b, S, I, Mr, Vr and EI are those of all plies, the nominal sizes those of one
  ModificationFactors factors;
  float weight = 0;                          // own weight per length, 0 when it is left out
  bool ofTimberGrade = false;                // the grade is listed for thick sections
  float compositeGain = 1;                   // of the floor sheathing in the stiffness of a joist
  std::shared_ptr<const Candidate> unburnt;  // of what a fire has left
  float flatwiseShare = 1;  // of the strength of equal plies that bend flatwise, what those of unequal thickness have

  // Size and volume factors belong to this one: the flaws of a large piece stay in what is left of it.
  const Candidate& AsBuilt() const { return unburnt ? *unburnt : *this; }
  float PlyWidth() const { return section.b / static_cast<float>(plies); }
  // Glulam, sawn and machine-graded lumber and SCL are designed by stresses; the others by resistances of the product.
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

enum class SectionAxis { Strong, Weak };  // across the depth d, across the width b

// How a member is used, as far as its design values depend on it.
struct ServiceConditions {
  Usage usage = Usage::Beam;
  float orientationAngle = 0;       // degrees about the own axis, 90 on its side
  bool bendsAboutWeakAxis = false;  // columns and studs loaded on the face across their depth
  bool customSize = false;
  bool dryService = true;
  ServiceTemperature temperature = ServiceTemperature::UpTo100F;
  Treatment treatment = Treatment::None;
  float fireRetardantFactor = 1;
  bool incised = false;
  float incisingFactor = 0.8f, incisingFactorE = 0.95f;
  BuiltUpFastener fastener = BuiltUpFastener::NoPlies;
  LoadSharing loadSharing = LoadSharing::None;
  float spacing = 0;  // joists and studs
  bool sheathedBothSides = false;
  float bondedWidth = 0;  // US glulam wider than this has pieces that are not glued edge to edge
  Wane wane = Wane::None;
  float laminationWidth = 0;  // widest piece of a lamination; 0 that of the catalogue, else of the member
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

// Positions and lengths along the member, at its slope.
struct DesignSpan {
  float start = 0, length = 0;
  bool freeStart = false, freeEnd = false;  // cantilevers

  bool IsCantilever() const { return freeStart || freeEnd; }
};

struct DesignNotch {
  NotchKind face = NotchKind::None;
  float depth = 0, length = 0;
  bool tapered = false, lengthIsBearing = false;
};

// What a member bears on or hangs from.
struct DesignBearing {
  SupportType type = SupportType::Unset;
  float givenLength = 0;               // 0 unknown: the design finds it
  float minimumLength = 0;             // by settings and edition
  float width = 0;                     // across the member, 0 as wide as the member
  std::vector<float> listedLengths{};  // of products that come in lengths, ascending
  // Canada: of point loads on top of the member, over the support. Lengths as in BearingLength; 0 as wide as the
  // member.
  float pointLoadLength = BearingLength::PointSame, pointLoadWidth = 0;
  std::optional<Candidate> wood{};  // with its own factors, see DesignRules::PrepareSupports
  bool sameWoodAsMember = false;    // the plate under a stud
  bool widthAlongGrain = false;     // under a column: its width lies along the grain of the support, not its depth
  bool atEndOfSupport = false;      // or where that is highly stressed: no wood beside the bearing helps it
  struct Hanger {
    float capacity = 0, steel = 0;  // of wood and fasteners; of the plates, whatever the duration, 0 none
    bool dependsOnDuration = true;
    float shortTerm = 0, longTerm = 0;  // Canada: beside the capacity of standard term, 0 not given
  };
  std::optional<Hanger> hanger{};
  WHangerChoice hangerChoice{};  // in the hanger table
  // The header that the hanger is nailed to, with all its plies; 0 not known.
  float headerDepth = 0, headerWidth = 0, headerGravity = 0;
};

struct DesignSupport {
  float location = 0;
  float bearingLength = 0;    // known before the design, 0 not
  bool isConnection = false;  // the member frames into it
  // Wood beyond the outer fasteners of a connection, from the underside to the lowest and from the top to the highest.
  float belowFasteners = 0, aboveFasteners = 0;
  bool bracesMember = true;  // against buckling
  DesignNotch notch{};
  DesignBearing bearing{};

  bool HasNotch() const { return notch.face != NotchKind::None && notch.depth > 0.00001f; }
  float NotchDepth() const { return HasNotch() ? notch.depth : 0; }
};

// Distances between lateral supports: LateralSupport::AtSupports, Continuous, or a length.
struct LateralSupports {
  float top = LateralSupport::AtSupports, bottom = LateralSupport::AtSupports;   // beams: edge in compression
  float width = LateralSupport::AtSupports, depth = LateralSupport::AtSupports;  // columns: buckling across b, d
  float widthLengthFactor = 1, depthLengthFactor = 1;                            // Ke
};

struct DeflectionLimits {
  float live = 360, total = 240, permanent = 360;  // x of L/x, 0 none
  std::optional<float> absolute{};                 // a length
  bool cambered = false;                           // against dead load: only live load is limited
  float cantileverLive = 0, cantileverTotal = 0, cantileverPermanent = 0;  // 0: half the ratios of the spans
  float cantileverAbsolute = 0;                                            // beside `absolute`. 0: none
  float creepShare = 0;  // Canadian panels: percent of live load that is sustained
};

using InPlaneForces = std::array<float, 9>;  // by load type

enum class FireMethod {
  None,
  ResidualSection,  // the strength that is left after the required time: TQR 16, CSA O86 annex B
  LoadRatio,        // minutes by size and load
  Assembly,         // a protected wall, floor or roof
  Unrated,          // it burns, and no method tells for how long it holds
};

// What burns. Sides are in the order of FireSide.
struct FireExposure {
  FireMethod method = FireMethod::None;
  float minutes = 0;  // required
  int exposedSides = 0;
  std::array<bool, 4> sides{};
  std::array<float, 4> protection{};     // minutes that a membrane adds
  bool bearingAtEndsExposed = false;     // fire reaches the bearing from the end of the member too
  bool ratesPlies = false;               // a built-up section counts as one piece
  bool unprotectedJoints = false;        // half-lap joints between panels
  float leastWidth = 0, leastDepth = 0;  // that the fire has to leave
  bool thinLaminationsCount = false;     // one lamination of a deck is enough, also where it is thinner than that
  std::function<float(const DBSection&)> assemblyMinutes{};  // that a framed assembly of this section resists

  bool IsExposed(FireSide side) const { return sides[static_cast<size_t>(side)]; }
  bool OpensJoints(int plies) const { return method != FireMethod::None && plies > 1 && !ratesPlies; }
};

// The member as its design sees it, taken from it once before the first candidate.
struct DesignedMember {
  ServiceConditions service;
  float slopeAngle = 0;  // degrees
  float slopeCosine = 1;
  std::vector<DesignSpan> spans;
  std::vector<DesignSupport> supports;               // one more than spans
  std::shared_ptr<const DesignedJoist> joist;        // of joists: floor, sheathing, web stiffeners
  std::shared_ptr<const DesignedOpenings> openings;  // null without any
  // The depths of tapered and pitched joists. Their candidate is the shallowest section, with the mean weight: see
  // CandidateAt.
  std::shared_ptr<const DepthProfile> changingDepth;
  LateralSupports lateral;
  EndConditions endConditions = EndConditions::Pinned;  // columns
  DeflectionLimits deflection;
  InPlaneForces inPlaneForces{};      // wall panels: per length
  float mostBendingAtBearing = 0.5f;  // Canada: Mf/Mr up to which the wood beside a bearing helps it
  bool isLoadedAtSide = false;        // loads hang on its front or back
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
  DesignCurves curves;              // of that analysis
  bool hasShearDeflection = false;  // the analysis knew the candidate's stiffness against bending and shear
  WGravityDesignSettings gravity;
  WAnalysisSettings settings;
  float maximumRatio = 1.005f;  // 1.0005 with strict ratios
  bool conceptMode = false;     // bearings, hangers and notches are details that a building plan leaves open
  bool searching = false;       // for a section: a check may end at its first failure, and gives no messages

  // Only a hundredth of the margin above 1 passes, which absorbs rounding. A ratio that is no number exceeds it.
  bool Exceeds(float ratio) const { return !(ratio <= 1 + (maximumRatio - 1) / 100); }
  float FailingRatio() const { return 10 * maximumRatio; }          // of a member too slender to have a resistance
  bool UsesTQR2024() const { return gravity.ASCEEdition >= 2022; }  // came out with ASCE 7-22
  const WAnalysisResults& Combination(int entry) const { return analysis->results[entry]; }
};

struct DeflectionRule {
  float stiffness = 0;           // EI with its factors, shear deflection included
  float creep = 1;               // on permanent loads in the total deflection
  bool limitsPermanent = false;  // Canada: permanent loads have a limit of their own
};

// A part of the bearing check; -1 stands for all. Under one entry it fails only where it would under all of them.
struct BearingScope {
  int support = -1, entry = -1;
};

class DesignRules {
 public:
  virtual ~DesignRules() = default;
  virtual ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const = 0;
  // Once for a run: the factors of the wood that the member bears on.
  virtual void PrepareSupports(DesignRun& run) const = 0;

  // For the report. `entry`: any combination that the candidate is checked under, so of a charred one a fire.
  virtual ReferenceValues GetReferenceValues(const DesignRun& run, const Candidate& candidate, int entry) const = 0;
  // One combination and one span; each returns whether the candidate passes.
  virtual bool CheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span,
                            MemberDesignData& results) const = 0;
  virtual bool CheckShear(const DesignRun& run, const Candidate& candidate, int entry, int span,
                          MemberDesignData& results) const = 0;
  // Magnitudes at the start and the end of a span, without the loads that go straight into the supports.
  virtual std::array<float, 2> GetDesignShears(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                               const MemberDesignData& results) const = 0;
  virtual DeflectionRule GetDeflectionRule(const DesignRun& run, const Candidate& candidate, int entry,
                                           int span) const = 0;
  virtual bool CheckDeflection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                               MemberDesignData& results) const = 0;
  // Axial force alone and together with bending.
  virtual bool CheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span,
                             MemberDesignData& results) const = 0;
  // Before the checks above, which read the bearing lengths.
  virtual bool CheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                            const BearingScope& scope) const = 0;
};

const DesignRules& TQRRules();
const DesignRules& CSARules();
const DesignRules& CurrentRules();  // of the running region
