#pragma once
// The designed member: a beam, joist, column, wall stud or panel, analysed as one continuous line.
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/geometry/WLine.h"
#include "member/model/joist/WIJoist.h"
#include "member/model/wmember/WMemberData.h"
#include "member/results/GoverningDiagrams.h"

class WDiaphragm;
class WFrame;
class WMember;

using PerSupport = std::array<float, MaxSupports>;

// The role of a member at one of its contacts. Bears: the member is supported there. Carries: it supports another
// member there. ColumnTop: the upper end of a column or wall stud.
enum class ContactRole : int { ColumnTop = -1, Carries = 0, Bears = 1 };

// A place at which a member is supported, or at which it supports another member of a building. If two members touch,
// each of them has a contact there. Files don't store contacts.
struct WContact {
  WMember* member = nullptr;
  WMember* partner = nullptr;  // the other one of the two members that touch here; null outside a building
  WPoint point;
  ContactRole role = ContactRole::ColumnTop;
  bool vertical = false, isEnd = false;

  // The result of GetPositionOnMember if the contact lies beside the member.
  static constexpr float NotOnMember = 1e10f;
  // Returns the distance between the start of the member and this contact. It is negative if the contact lies before
  // the start, and NotOnMember if it lies beside the member.
  float GetPositionOnMember(bool inPlan) const;
};

void SortContacts(std::vector<WContact>& contacts);  // by position along the member

// The results of the last design, and data that a building sets for its members, such as the
// name of their design group. Never stored.
struct WMemberResults {
  bool designMode = true;            // true: the design looks for a section; false: it checks one
  bool passed = false;               // the given section passes, or one was found that does
  std::vector<WProduct> candidates;  // products that pass
  std::optional<GoverningDiagrams> diagrams;
  // The strongest section that fails, with its failures: of all if none passes, otherwise of those that are lighter.
  std::optional<WProduct> closest;
  std::array<float, 7>
      ratioSummary{};  // percent: shear, bending, live and total deflection, shear and bending in fire, vibration
  std::vector<float> bearingSummary;                  // required length by support
  std::vector<std::string> summaryLines, tableLines;  // one for each candidate
  float analysisSelfWeight = 0;                       // per length, as included in the reactions
  float ownWeightPart = 1;                            // share of the own weight that bends the member
  // The steps of the vibration check, as a text, for the section that the design
  // chose. Empty if there is no such calculation.
  std::string vibrationCalculation;
  // Concept mode: the section that the user entered has less fire resistance than required.
  bool fireRatingLowered = false;

  WLoadArray joistReactions;
  std::string groupName;
  int standardIndex = -1;
  int supportState = 0;
  WFrame* frame = nullptr;  // the wall or joist area of a building to which the member belongs, or null; not owned
};

// Options of WMember::PrepareLoads, which cuts loads to the length of the member and sets their tributary widths.
struct LoadPreparation {
  // True: changes only the default loads, which a new member gets without the user entering them. False:
  // changes only the loads that the user entered.
  bool markedOnly = false;
  bool stripChanged = false;  // true: the display units changed, so panels are designed as a strip of another width
};

class WMember : public WLine {
 public:
  WMember() : WMember(MemberKind::Plain) {}
  WMember(const WMember& other);  // copies everything, but the copy no longer touches other members of a building
  WMember& operator=(const WMember& other);
  virtual ~WMember();
  virtual std::unique_ptr<WMember> Clone() const;
  // Copies everything except loads and supporting members: this member keeps its own.
  void CopyFrom(const WMember& other);

  MemberKind GetKind() const { return kind_; }
  bool IsBeam() const { return kind_ == MemberKind::Beam; }
  bool IsJoist() const { return kind_ == MemberKind::Joist; }  // IsBeam() is false for a joist
  bool IsColumn() const { return kind_ == MemberKind::Column; }
  bool IsWallStud() const { return kind_ == MemberKind::WallStud; }
  bool IsSupportingMember() const { return kind_ == MemberKind::Supporting; }
  bool IsPlainMember() const { return kind_ == MemberKind::Plain; }
  bool IsColumnLike() const { return column.has_value(); }  // columns and wall studs

  WMemberData data;
  std::optional<WBeamData> beam;      // set for beams and joists
  std::optional<WJoistData> joist;    // set for joists
  std::optional<WColumnData> column;  // set for columns and wall studs
  std::optional<WWallStudData> stud;  // set for wall studs
  WIJoist iJoist;
  std::vector<WContact> contacts;
  std::vector<WMember*> carryingMembers;  // the members of a building on which this one rests; not owned
  WMemberResults results;

  float GetSpacing() const;  // of joists and studs; 0 for members that stand alone, as purlins do
  void SetSpacing(float spacing);
  Cantilevers GetCantilevers() const { return beam ? beam->cantilevers : Cantilevers::None; }
  bool HasStartCantilever() const;
  bool HasEndCantilever() const;
  LoadedFace GetLoadedFace() const { return column ? column->loadedFace : LoadedFace::Width; }
  EndConditions GetEndConditions() const { return column ? column->endConditions : static_cast<EndConditions>(-1); }

  // --- Material and section (WMemberMaterial.cpp) ---
  bool SetMaterial(const std::string& name) { return data.product.SetMaterial(data.databaseType, name); }
  bool SetSpecies(const std::string& name) { return data.product.SetSpecies(name); }
  bool SetGrade(const std::string& name) { return data.product.SetGrade(name); }
  bool SetWidth(float value, SizeForm form) { return data.product.SetWidth(value, form); }
  bool SetDepth(float value, SizeForm form) { return data.product.SetDepth(value, form, data.sectionOccurrence); }
  void ClearWidth() { data.product.ResetSize(); }
  void ClearSection() { data.product.ResetSection(); }
  void SetDefaultMaterial(DatabaseType list);  // chooses the first material, species, grade and size
  const MaterialEntry* GetMaterial() const { return data.product.GetMaterial(); }  // null if the catalogue lacks it
  const SpeciesEntry* GetSpecies() const { return data.product.GetSpecies(); }
  const GradeEntry* GetGrade() const { return data.product.GetGrade(); }
  const WidthEntry* GetWidthRecord() const { return data.product.GetWidthRecord(); }
  const SectionEntry* GetSection() const { return data.product.GetSection(); }
  float GetWidthValue() const { return GetWidthRecord() ? GetWidthRecord()->actual : 0; }
  float GetDepthValue() const { return GetSection() ? GetSection()->d : 0; }
  // Returns the wall thickness of hollow steel.
  float GetSectionColumnValue() const { return GetSection() ? GetSection()->listedT : 0; }
  MaterialType GetMaterialType() const { return GetMaterial() ? GetMaterial()->materialType : MaterialType::None; }
  ProductCode GetProductCode() const { return GetMaterial() ? GetMaterial()->productCode : ProductCode::None; }
  bool IsSteel() const { return GetMaterialType() == MaterialType::Steel; }
  bool IsCLT() const { return GetMaterialType() == MaterialType::CLT; }
  bool IsSlab() const;
  bool IsGlulamSlab() const { return IsSlab() && GetMaterialType() == MaterialType::Glulam; }
  bool HasFireExposure() const { return data.fireDesign.exposedSides > 0; }  // as entered, even if it has no effect
  // True if species, grade, plies or sizes are left for the design to choose.
  bool IsSectionUnknown() const;
  void SetUsage(Usage usage);
  // Takes the deflection limits for the usage from the edition's table. `withCeiling`: a roof joist has a ceiling below
  // it that might crack, so stricter limits apply.
  void SetDefaultDeflectionLimits(bool withCeiling = false);

  bool IsSmallSection(float size) const;
  float GetGradeModulus() const;  // E of the grade, which is lower for small sections
  bool IsOldIJoistMaterial() const;
  int GetMinimumPlies() const;                // 2 for thin, deep plies of the product SCL15, else 1
  int GetDefaultMaxPlies() const;             // for the smallest width that the member may have
  int GetDefaultMaxPlies(float width) const;  // for plies of this width
  float GetPlyWidth() const;                  // of the section; 0 without one
  float GetMinimumBearingLength(int support, const WGravityDesignSettings& settings) const;
  bool IsMaterialOptionOn(const WGravityDesignSettings& settings) const;
  bool IsCamberAllowed(const WGravityDesignSettings& settings) const;
  bool IsBeamWithGlobalOption() const;
  float GetGlulamWidth() const;  // of one lamination; -1 for other materials

  // --- Layers of cross-laminated timber (WMemberLayers.cpp). `section`: null for the member's own. ---
  bool IsLayerLongitudinal(int layer, const DBSection* section = nullptr) const;
  int CountLongitudinalLayers(const DBSection* section = nullptr) const;
  float GetLayerThickness(int layer, const DBSection* section = nullptr) const;
  float GetTotalLayerThickness(const DBSection* section = nullptr) const;
  float GetLayerValue(const DBSection* section, bool fromArea) const;
  bool IsCentreLayer(int layer, const DBSection* section = nullptr) const;
  bool IsCentreLayerLongitudinal(const DBSection* section = nullptr) const;
  // Returns 1 for an odd number of layers, 2 for an even one, and 0 if the section isn't cross-laminated timber, which
  // has at least three layers.
  int GetLayerParity(const DBSection* section = nullptr) const;

  // --- Spans and supports (WMemberSpans.cpp) ---
  // Supports are numbered 0 … spanCount. `inPlan`: lengths are measured horizontally. Numbers out of range return -1.
  int GetSpanCount() const { return data.spanCount; }
  void BuildSupportList(const PerSupport& locations, int spanCount, Cantilevers cantilevers);
  void CopySupportsFrom(const WMember& other);
  PerSupport ComputeSupportLocations(bool inPlan = true) const;        // as the user entered them
  PerSupport ComputeDesignSupportLocations(bool inPlan = true) const;  // reaction points, the first at 0
  float GetSupportLocation(int support, bool inPlan = true, bool design = false) const;
  float GetSpanStart(int span, bool inPlan = true) const;
  float GetSpanEnd(int span, bool inPlan = true) const;
  float GetSpanLength(int span, bool inPlan = true) const;
  float GetDesignSpanLength(int span, bool inPlan = true) const;
  float GetClearSpan(int span) const;  // between the faces of the supports
  float GetMaxSpanLength() const;
  float GetMinSpanLength() const;
  float GetTotalLength() const;    // first to last reaction point
  float GetOverallLength() const;  // end to end
  // Return how far the member reaches onto its first or last bearing, beyond the spans that the user entered.
  float GetStartExtension() const;
  float GetEndExtension() const;
  float GetSupportDistanceFromStart(int support) const;  // from the physical start of the member
  float GetLoadLength() const;
  float GetPlanLength() const;
  float GetLineSlope() const;  // radians
  float GetSlopeCosine() const;
  void UpdateSlopeFromLine();
  // Rotates the section, so that its depth is perpendicular to the sloped plane that the member lies in.
  void UpdateOrientation(const WPoint& planeNormal);
  bool HasClearSpans() const;  // true if the lengths between the supports' faces can be found
  bool HasOverallLength() const;
  bool HasDesignSpans(bool needBearings) const;
  int GetSupportCount() const;  // without free ends
  SpanKind GetSpanKind(int span) const;
  Cantilevers GetBackSpanKind(int span) const;  // the cantilevers next to this span
  bool IsEndSupport(int support) const { return support == 0 || support == data.spanCount; }
  bool IsFreeEnd(int support) const;

  // Return the supporting member with this number, or null at a free end.
  WSupportingMember* GetSupportAt(int support);
  const WSupportingMember* GetSupportAt(int support) const;
  bool IsConnection(int support) const;
  bool AreAllSupportsConnections() const;
  void CreateSupportingMembers();  // makes a supporting member with default values for each support; free ends get none
  // Remove or add the support next to a span. Call these functions before the span count changes.
  void RemoveSpanSupport(int span);
  void InsertSpanSupport(int span, const WSupportingMember& model);  // the new span follows this one
  bool HasSupportWithoutStiffeners() const;

  // --- Fire ---
  void UpdateFireSides();  // selects the sides that a fire usually reaches, if the user chose one, three or four sides
  bool AllowsMembraneProtection() const;

  // I-joists: true if the joist has a floor of its own instead of one from the library.
  bool HasOwnFloor() const { return IsUSA() || data.usage == Usage::RoofJoist; }

  // Reads or writes everything that the user chose. Throws an ArchiveError if a file is too short or of another kind.
  void Serialize(CArchive& archive);

  // --- Links in a building (WMemberLinks.cpp) ---
  void AttachToSupport(WMember& support, const WPoint& point, const WPoint& offset);
  std::vector<WMember*> GetSupportedMembers() const;  // members that this one carries
  const WContact* FindContactWith(const WMember& other) const;
  float GetContactPositionWith(const WMember& other, bool inPlan) const;
  WPoint GetContactPointWith(const WMember& other) const;
  void UnlinkContacts();   // removes this member from the contacts of other members
  void ClearSupports();    // detaches this member from those that carry it
  void RemoveFromModel();  // removes all references to this member
  void UpdateContactElevations();
  void AssignLevels(const std::vector<float>& storeyElevations);
  void UpdateBearingLevel();  // takes the highest level of the members that carry this one

  // Stores the locations of the reaction points. While this object exists, the member uses them for its lengths and
  // locations. They are found when the object is made or refreshed.
  class LocationCache {
   public:
    explicit LocationCache(WMember& member) : member_(member) { Refresh(); }
    ~LocationCache() { member_.cachedLocations_.reset(); }
    LocationCache(const LocationCache&) = delete;
    LocationCache& operator=(const LocationCache&) = delete;
    void Refresh();

   private:
    WMember& member_;
  };

  // --- Bearing lengths (WMemberBearing.cpp) ---
  PerSupport GetEnteredBearingLengths() const;
  // Return bearing lengths from the last design: GetRequiredBearingLengths those that the loads need, and
  // GetDesignBearingLengths those that the design assumed, which may be greater.
  std::optional<PerSupport> GetRequiredBearingLengths() const;
  std::optional<PerSupport> GetDesignBearingLengths() const;
  PerSupport GetBearingLengths() const;  // entered, designed or default
  // Returns true for each support whose bearing length is neither entered nor designed.
  std::array<bool, MaxSupports> GetUnknownBearings() const;
  bool AreBearingLengthsKnown() const;
  bool UsesDefaultBearing(int support) const;
  void SetDefaultBearingFlags(bool changed);
  float GetFirstSupportHalfWidth(bool ignoreDesign = false) const;
  float GetLastSupportHalfWidth(bool ignoreDesign = false) const;
  float GetLeftOverhang(bool ignoreDesign = false) const;  // how far the member extends beyond the first reaction point
  float GetRightOverhang(bool ignoreDesign = false) const;
  // Returns the distance from the reaction point at the start (or end) of a span to the section where shear is checked.
  // This distance depends on the depth of the member. Canada: with `useWidth`, the width takes the place of the depth,
  // for a member that bends in the direction of its width.
  float GetShearSectionDistance(bool atEnd, int span, const MemberDesignData& design, bool useWidth) const;

  // --- Loads (WMemberLoads.cpp, WMemberLoadPlacement.cpp) ---
  WLoad* AddLoad(std::unique_ptr<WLoad> load);
  void ClearLoads();
  WLoadArray GetAllLoads() const;  // references to the member's loads, then to its in-plane loads
  void RemoveAreaLoads();
  bool HasAreaLoad() const;
  std::array<bool, 10> GetLoadTypesPresent(bool axialOnly = false) const;
  bool HasLoadOfType(WMemberLoadType type) const;
  bool HasConcentratedLiveLoad() const { return HasLoadOfType(WMemberLoadType::ConcentratedLive); }
  bool HasReplacingConcentratedLiveLoad() const;
  bool HasAutoEccentricityLoad() const;
  bool HasEccentricLoad() const;
  float GetLargestEccentricity() const;
  void SetAxialLoadEccentricity(float eccentricity);
  void SetAxialLoadAutoFlags(bool automatic, const WGravityDesignSettings& settings);
  bool UsesAutoEccentricity(const WGravityDesignSettings& settings) const;
  void UpdateColumnLoads(bool useSection, const WGravityDesignSettings& settings);
  float ComputeEccentricity(bool useSection, const WGravityDesignSettings& settings) const;
  bool IsFullLengthLoad(const WLoad& load) const;
  bool IsLoadOnMember(const WLoad& load, float length = -1) const;
  // Canada: sets whether live loads come directly from an exterior surface. Such
  // live loads never act together with snow.
  void SetLoadsFromExteriorSurface(bool set);
  bool HasSpecialCaseLoads() const;  // permanent loads other than dead loads
  // US: true if the live load may be halved in combinations whose main variable load is a roof, snow or wind load. This
  // isn't allowed if live loads exceed 100 psf.
  bool AllowsHalfLiveLoad() const;
  void NormaliseLoadsToUnitWidth();  // panels: converts loads to the strip that is designed
  // Cuts loads to the length of the member and sets their tributary widths.
  void PrepareLoads(const LoadPreparation& how = {});
  // Sets the positions of loads for the analysis, measured from the first reaction point.
  void PlaceLoadsForAnalysis();
  // Cuts distributed loads at the outer reaction points, and returns the parts beyond them.
  std::vector<LOAD> SplitEndLoads(std::vector<LOAD>& loads, const WAnalysisSettings& settings) const;

  // --- Notches (WMemberNotches.cpp) ---
  const WNotch* GetNotchAt(int support) const;
  WNotch* GetNotchAt(int support);
  float GetNotchLengthAt(int support) const { return GetNotchAt(support) ? GetNotchAt(support)->length : 0; }
  float GetNotchDepthAt(int support) const { return GetNotchAt(support) ? GetNotchAt(support)->depth : 0; }
  // Returns the notch as it is cut. The member rests on a notch at its bottom, which is called a seat. If the user has
  // entered a seat that is too small for the bearing length of the last design, this returns a larger one.
  WNotch GetCutNotch(int support) const;
  bool HasNotches() const;
  enum class NotchReach { Any, IntoSpan };  // IntoSpan: only notches that reach beyond the reaction point
  bool HasNotchAt(int support, NotchReach reach = NotchReach::Any) const;
  bool HasInteriorNotch() const;
  NotchedEnds GetNotchLayout() const;
  void SetEndNotches(float depth, float length, NotchedEnds ends, NotchKind kind);
  void SetTaperedNotches(bool tapered);
  void RemoveNotchAtSupport(int support, bool shift);
  void AddNotchEndLoads();  // adds points of interest at the ends of notches
  // Returns where the notch at a support ends, before (0) or after (1) this support. The position is
  // measured from the start of the first span.
  float GetNotchLoadOffset(int support, int side) const { return notchLoadOffsets_.at(support)[side]; }
  bool IsNotchLoadInside(int support) const;

  // --- Analyses, designs and candidates (WMemberResults.cpp) ---
  WAnalysis* GetCurrentAnalysis() { return data.product.GetCurrentAnalysis(); }
  const WAnalysis* GetCurrentAnalysis() const { return data.product.GetCurrentAnalysis(); }
  WDesign* GetCurrentDesign() { return data.product.GetCurrentDesign(); }
  const WDesign* GetCurrentDesign() const { return data.product.GetCurrentDesign(); }
  const WAnalysisResults* GetAnalysisResults(int entry) const;
  const MemberDesignData* GetDesignResults(int key) const { return data.product.GetDesignResults(key); }
  WAnalysis& AddAnalysis(int key);
  WDesign& AddDesign(int key);
  // Selects the same product as `other`. Results that aren't kept are replaced by those of `other`.
  void SetProductKeepingResults(const WProduct& other, bool keepAnalyses, bool keepDesigns);
  WProduct& AddCandidate(const WProduct& product);
  bool HasCandidate(const WProduct& product) const;
  void UpdateRatioSummary();
  // Moves the supports towards the longest spans that pass, and returns true when these are found. `fail` and `pass`
  // are kept by the caller: for each span the shortest length that failed and the longest that passed, 0 at first.
  bool StepMaximumSpans(bool passed, std::vector<float>& fail, std::vector<float>& pass);

 protected:
  explicit WMember(MemberKind kind);
  void AdoptParts();  // makes loads and contacts refer to this member, after they were copied or read

 private:
  PerSupport SerializeData(CArchive& archive);  // returns the support locations that it read
  void RebuildSupportList(const PerSupport& locations);
  void PlaceContacts(const PerSupport& locations);
  float GetEndBearingBeyondLine(int support) const;
  float GetNotchEnd(int support, int side) const;

  MemberKind kind_;
  std::optional<PerSupport> cachedLocations_;
  std::array<std::array<float, 2>, MaxSupports> notchLoadOffsets_{};
};

// Returns the width of the strip that panels are designed as: 1 m with a metric display or if `metric`, else 1 ft.
float GetUnitWidth(bool metric = false);

class WBeam : public WMember {
 public:
  WBeam() : WBeam(MemberKind::Beam) {}
  WBeam(const WPoint& start, const WPoint& end);
  std::unique_ptr<WMember> Clone() const override;

 protected:
  explicit WBeam(MemberKind kind);
};

class WJoist : public WBeam {
 public:
  WJoist();
  WJoist(const WPoint& start, const WPoint& end, float spacing);
  std::unique_ptr<WMember> Clone() const override;

  // `added`: the program added this joist to those at regular spacing, because a beam or a wall ends there. `trimmer`:
  // it was added at the end of a beam, not of a wall.
  bool trimmer = false, added = false;
};

class WColumn : public WMember {
 public:
  WColumn() : WColumn(MemberKind::Column) {}
  WColumn(const WPoint& start, const WPoint& end);
  std::unique_ptr<WMember> Clone() const override;

 protected:
  explicit WColumn(MemberKind kind);
};

class WWallStud : public WColumn {
 public:
  WWallStud();
  WWallStud(const WPoint& start, const WPoint& end, float spacing);
  std::unique_ptr<WMember> Clone() const override;
};
