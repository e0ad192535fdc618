#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "common/geometry/WLine.h"
#include "common/geometry/WPolygon.h"
#include "common/loads/LoadCodes.h"
#include "common/loads/LoadRecord.h"
#include "platform/core/Fields.h"
#include "platform/core/Object.h"

class WDiaphragm;
class WLoadArray;
class WMember;
class WShearWall;
struct WLoadKey;

// Values that the design run notes for the forces that it makes. Documents never contain them.
struct WDesignForce {
  WForceLevel forceLevel = WForceLevel::None;
  float endOffset = 0;          // signed distance from the end of a wall's segment
  float overstrengthValue = 0;  // the force with the overstrength factor
  int sideState = 0;            // not used, always 0
  bool caseLoadMark = false;    // this wind load is for full loading only: the user has also entered a partial one
};

// Strength next to an opening in a member, from the last design.
struct WHoleResult {
  struct Edge {
    float value = 0, resistance = 0;
    int combination = -1;
    std::string combinationName;
  };
  struct Check {
    Edge governing;
    int governingEdge = -1;
    std::array<Edge, 2> edges;
  };
  Check shear, moment, tensionPerpendicular;
};

// An optional part that few objects have. It is copied with its owner, and reads as the default if it is missing.
template <class T>
class RarePart {
 public:
  RarePart() = default;
  RarePart(const RarePart& other) : part_(other.part_ ? std::make_unique<T>(*other.part_) : nullptr) {}
  RarePart(RarePart&&) noexcept = default;
  RarePart& operator=(RarePart other) noexcept { return part_.swap(other.part_), *this; }
  const T& Read() const {
    static const T none;
    return part_ ? *part_ : none;
  }
  T& Edit() {
    if (!part_) part_ = std::make_unique<T>();
    return *part_;
  }

 private:
  std::unique_ptr<T> part_;
};

// Values of the building's document that are needed to describe and sort loads.
struct WLoadListing {
  std::vector<std::string> blockNames;
  WWindMethod windMethod = WWindMethod::None;  // wind method in the design settings
  int codeYear = 0;                            // edition year of the wind provisions
  bool partialLoads = false;                   // the layout settings include partial wind loads
};

// Values that a load takes from its shear line, at the level of the load.
struct WShearLinePlace {
  WLineOrientation orientation = WLineOrientation::ConstantX;
  float constant = 0;
  float start = 0, end = 0;            // where distributed loads on the line start and end
  float forceStart = 0, forceEnd = 0;  // where concentrated forces on the line start and end
  // Coordinates of the outermost walls on the line: the westernmost and easternmost ones of a N-S line, or the
  // southernmost and northernmost ones of an E-W line.
  std::array<float, 2> faceConstants{};
  // Coordinates at which forces act on the line (x for a N-S line, y for an E-W line): wind from the south or west,
  // wind from the north or east, and earthquakes.
  std::array<float, 3> forceConstants{};
  // The building face on which the first exterior wall of the line lies; None without exterior walls.
  WFaceIndex face = WFaceIndex::None;
};

enum class WLoadColumn : int { Type, Source, Level, Direction, Pattern, Face, Name, Kind };

// Every load of the system: entered on a member or on a building, generated, or a force of the design run. Openings and
// points of interest of a member are loads too. Only area loads of a building have an outline.
// Set... functions only store a value. Change... functions also keep the other attributes consistent,
// and return whether they had to change any.
class WLoad : public CObject, public WPolygon {
  RUNTIME_CLASS_OF(WLoad)
 public:
  explicit WLoad(WLoadOrigin origin = WLoadOrigin::Copy);
  WLoad(const WLoad& other, WLoadOrigin origin);
  WLoad(const WLoad& other);           // copies everything
  explicit WLoad(const LOAD& record);  // an entered load of a member
  // Makes the dead load of an area.
  WLoad(const WPolygon& outline, int level, WDistribution distribution, WLoadOrigin origin, WMember* owner);
  ~WLoad() override;
  virtual std::unique_ptr<WLoad> Clone() const;
  void CopyFrom(const WLoad& other);  // copies everything except origin and sort value
  LOAD MakeRecord() const;
  bool operator==(const WLoad& other) const;  // ignores name, outline, origin, pattern and block
  bool Matches(const WLoadKey& key) const;

  const std::string& GetName() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& GetSourceText() const { return sourceText_; }
  void SetSourceText(std::string text) { sourceText_ = std::move(text); }

  WMemberLoadType GetMemberLoadType() const { return memberLoadType_; }
  void SetMemberLoadType(WMemberLoadType type) { memberLoadType_ = type; }
  WLoadType GetLoadType() const { return loadType_; }
  void SetLoadType(WLoadType type) { loadType_ = type; }
  bool ChangeLoadType(WLoadType type);
  WDistribution GetDistribution() const { return distribution_; }
  void SetDistribution(WDistribution distribution) { distribution_ = distribution; }
  bool ChangeDistribution(WDistribution distribution);
  WForceKind GetForceKind() const { return forceKind_; }
  void SetForceKind(WForceKind kind) { forceKind_ = kind; }
  bool ChangeForceKind(WForceKind kind);
  WWindSide GetWindSide() const { return windSide_; }
  void SetWindSide(WWindSide side) { windSide_ = side; }
  void ChangeWindSide(WWindSide side);
  WExtentKind GetExtentKind() const { return extentKind_; }
  void SetExtentKind(WExtentKind kind) { extentKind_ = kind; }
  bool ChangeExtentKind(WExtentKind kind);

  // Returns the storey, counted from 1; 0: below the lowest storey. If a load of a concept plan acts on
  // several levels, this is the highest of them.
  int GetLevel() const { return level_; }
  void SetLevel(int level) { level_ = level; }
  WDiaphragmMode GetDiaphragm() const { return diaphragm_; }
  void SetDiaphragm(WDiaphragmMode mode) { diaphragm_ = mode; }
  WLoadStage GetStage() const { return stage_; }
  void SetStage(WLoadStage stage) { stage_ = stage; }
  WFaceIndex GetFace() const { return face_; }
  void SetFace(WFaceIndex face) { face_ = face; }
  WLoadSource GetSourceKind() const { return sourceKind_; }
  void SetSourceKind(WLoadSource kind) { sourceKind_ = kind; }
  WLoadOrigin GetOrigin() const { return origin_; }
  void SetOrigin(WLoadOrigin origin) { origin_ = origin; }
  WLoadPattern GetPattern() const { return pattern_; }
  void SetPattern(WLoadPattern pattern) { pattern_ = pattern; }
  WLateralCase GetCaseSlot() const { return caseSlot_; }
  void SetCaseSlot(WLateralCase slot) { caseSlot_ = slot; }
  WForceGroup GetForceGroup() const { return forceGroup_; }
  void SetForceGroup(WForceGroup group) { forceGroup_ = group; }
  int GetBlockIndex() const { return blockIndex_; }  // -1 none, -2 merged from several blocks
  void SetBlockIndex(int index) { blockIndex_ = index; }
  WWindMethod GetWindMethod() const { return windMethod_; }
  void SetWindMethod(WWindMethod method) { windMethod_ = method; }
  // True for the dead load of a wall on a shear line, and for forces that are made from this load.
  bool GetWallPartFlag() const { return wallPart_; }
  void SetWallPartFlag(bool set) { wallPart_ = set; }
  // US: true for the force of a beam that hangs on the side of this one. Such a force counts in shear also near the
  // support, TQR 3.4.3.1 (a). Only the designs of plans set it.
  bool IsCarried() const { return carried_; }
  void SetCarried(bool carried) { carried_ = carried; }
  unsigned GetFlagBits() const { return flagBits_; }  // returns a combination of WLoadFlag bits
  void SetFlagBits(unsigned bits) { flagBits_ |= bits; }
  void ClearFlagBits(unsigned bits) { flagBits_ &= ~bits; }

  // Returns an intensity. Its meaning depends on the distribution. Point: force. Line: force per length. Area:
  // force per area. Moment: moment. Opening: length or diameter (Start) and height (End). Wind on components:
  // interior zone (Start) and end zone (End).
  float GetMagnitude(WLoadEnd end) const { return magnitude_[static_cast<int>(end)]; }
  void SetMagnitude(WLoadEnd end, float value) { magnitude_[static_cast<int>(end)] = value; }
  void SetMagnitudes(float start, float end) { magnitude_ = {end, start}; }
  void SetMagnitudes(float value) { SetMagnitudes(value, value); }
  float GetTributaryWidth() const { return tributaryWidth_; }
  void SetTributaryWidth(float width) { tributaryWidth_ = width; }
  float GetArea() const { return area_; }
  void SetArea(float area) { area_ = area; }

  // Returns the line on which the load was entered: along the member, or along an axis in the building.
  const WLine& GetLine() const { return line_; }
  WLine& GetLine() { return line_; }
  void FollowPoints(WPointArray& copy) override {
    WPolygon::FollowPoints(copy);
    line_.FollowPoints(copy);
  }
  WLineOrientation GetLineOrientation() const { return line_.GetOrientation(); }
  void SetLineOrientation(WLineOrientation orientation) { line_.SetOrientation(orientation); }
  float GetConstant() const { return line_.GetConstant(); }
  void SetConstant(float constant) { line_.SetConstant(constant); }
  float GetStart() const { return line_.GetStart(); }
  float GetEnd() const { return line_.GetEnd(); }
  float GetLength() const { return line_.GetLength(); }
  void SetStart(float start);  // for a point load, also sets the end
  void SetEnd(float end);      // no effect on point loads
  WPoint GetStartPoint() const { return line_.GetStartPoint(); }
  void SetStartPoint(const WPoint& point) { line_.SetPoint1(point); }
  void SetEndPoint(const WPoint& point) { line_.SetPoint2(point); }

  // Returns where the load starts or ends: measured on an analysed member from its first reaction point, and in a
  // building along the wall or member that owns the load.
  float GetLocation(WLoadEnd end) const { return location_[static_cast<int>(end)]; }
  void SetLocation(float value, WLoadEnd end) { location_[static_cast<int>(end)] = value; }
  void SetLocations(float start, float end) { location_ = {end, start}; }
  float GetInitialStart() const { return initialStart_; }  // start as first entered; -1: not recorded
  float GetInitialEnd() const { return initialEnd_; }
  void SetInitialStart(float start) { initialStart_ = start; }
  void SetInitialEnd(float end) { initialEnd_ = end; }
  bool HasInitialStart() const { return initialStart_ != -1; }

  // The following attributes are only for loads on members.
  WLoadOrientation GetOrientation() const { return orientation_; }
  void SetOrientation(WLoadOrientation orientation) { orientation_ = orientation; }
  bool IsInPlane() const {  // the load acts in the plane of a panel
    return orientation_ == WLoadOrientation::InPlaneEnd || orientation_ == WLoadOrientation::InPlaneTop;
  }
  bool IsFullLength() const { return fullLength_; }
  void SetFullLength(bool full) { fullLength_ = full; }
  bool GetPatternFlag() const { return patterned_; }  // pattern loading may leave the load out on some spans
  void SetPatternFlag(bool set) { patterned_ = set; }
  bool HasAutoEccentricity() const { return autoEccentricity_; }
  void SetAutoEccentricity(bool set) { autoEccentricity_ = set; }
  float GetEccentricity() const { return eccentricity_; }
  void SetEccentricity(float eccentricity) { eccentricity_ = eccentricity; }
  float GetCentreHeight() const { return centreHeight_; }  // height of an opening's centre above the member's bottom
  void SetCentreHeight(float height) { centreHeight_ = height; }
  bool GetLiveStorageFlag() const { return liveStorage_; }  // a concentrated live load counts as storage load
  void SetLiveStorageFlag(bool set) { liveStorage_ = set; }
  // Wind and seismic loads with different numbers never act together. A load with 0 acts with any of them.
  void SetAlternative(int number) { alternative_ = number; }
  // Canada: true for a live load that comes directly from an exterior surface.
  bool GetExteriorSurface() const { return exteriorSurface_; }
  void SetExteriorSurface(bool set) { exteriorSurface_ = set; }
  bool HasPointUdlMark() const { return pointUdlMark_ != 0; }  // a point load that the user entered as a line load
  void SetPointUdlMark(bool set) { pointUdlMark_ = set ? PointUdlCode : 0; }
  bool HasDefaultMark() const { return defaultMark_; }
  void SetDefaultMark(bool set) { defaultMark_ = set; }
  bool IsCCMarked() const { return loadType_ == WLoadType::WindCladding; }  // wind on components and cladding
  void SetCCMarker(bool set) { loadType_ = set ? WLoadType::WindCladding : WLoadType::None; }
  WHoleResult& EditHoleResult();
  // The spacing of the joists. Only for joist reactions.
  float GetSpacing() const { return spacing_; }
  void SetSpacing(float spacing) { spacing_ = spacing; }
  int GetOrderIndex() const { return orderIndex_; }
  void SetOrderIndex(int index) { orderIndex_ = index; }

  // Values that only forces of the design run have.
  const WDesignForce& GetForce() const;
  WDesignForce& EditForce();
  float GetSortValue() const { return sortValue_; }
  void SetSortValue(float value) { sortValue_ = value; }

  // The objects to which the load belongs. The load doesn't own them, and copying or reading doesn't set them:
  // afterwards the owner of an array of loads has to call WLoadArray::SetOwnerOfAll.
  WMember* GetOwner() const { return owner_; }
  void SetOwner(WMember* owner) { owner_ = owner; }
  WShearWall* GetSecondOwner() const { return secondOwner_; }
  void SetSecondOwner(WShearWall* wall) { secondOwner_ = wall; }
  void SetJoistArea(WDiaphragm* area) { joistArea_ = area; }

  // Places the load on a shear line. `setExtent`: also sets where the load starts and ends.
  void SetFromShearLine(const WShearLinePlace& place, bool setExtent);
  void PlaceOnLine(const WLine& line, WFaceIndex face,
                   bool setExtent);  // places the load on `line`: a building face, a wall line, or a roof panel's edge
  void PlaceOnColumn(const WLine& column, const std::string& description);  // puts the load on top of the column
  void PlaceOnBeam(const std::string& description);                         // makes the load cover the whole beam
  // Keeps a load in its place after the wall or member below it changed its length from `before` to `now`. Loads are
  // stored by their distance from the low end of this wall or member. `added`: the length that was added at the low
  // end. A load that reached an end of the wall or member still reaches it.
  void FollowLength(float before, float now, float added);
  void InitGeneratedDeadLoad(WLoadSource source);  // makes this load the weight of a building part

  // Returns the shape of the load, which follows from the other attributes.
  WLoadShape GetShapeCode() const;
  bool IsTrapezoidal() const;                  // true if both ends have different intensities
  bool IsTriangular() const;                   // true if the intensity is 0 at one end only
  float GetMagnitudeAt(float position) const;  // the intensity at a position along GetLine(); 0 outside the load
  float GetTotal() const;
  // Returns the moment of the resultant about a position. `atConstant`: a force on a shear line
  // acts at GetConstant(), not at GetStart().
  float GetMoment(float position, bool atConstant = false) const;
  void Scale(float factor);
  // Turns an area load into a line load. `factor`: the share of area loads that reaches the member.
  void ConvertAreaToLine(bool onMember = false, float factor = 1);
  WLateralCase GetCaseIndex() const;
  WLateralCase GetLineCaseIndex() const;
  WFaceIndex GetDirectionCode() const;  // the direction by which loads are sorted; North if there is none
  int GetWindDirectionCode() const;
  int GetWindCorner() const;  // corner from which the wind blows: 0 SW, 1 NE, 2 SE, 3 NW; -1 none
  int SetCaseSlotFromFace(int step);

  // The following functions return texts and numbers for load lists and reports.
  std::string GetOrientationText() const;
  std::string GetLoadTypeName(bool shortForm = false) const;
  std::string GetDistributionName() const;
  std::string GetWindSideName(bool shortForm = false) const;
  std::string GetDiaphragmName() const;
  int GetIconId() const;  // icon in the load list; -1: none
  std::string GetPatternText(const WLoadListing& listing) const;
  bool IsPartialCase(const WLoadListing& listing) const;
  std::string GetDirectionText(WWindSide side, bool shortForm = false) const;
  std::string GetColumnText(WLoadColumn column, const WLoadListing& listing) const;
  void SetDefaultName(const std::string& lineName);  // gives the load its usual name, which may contain `lineName`
  void MakeUniqueName(const WLoadArray& others);     // adds -1 to the name, or the next number that makes it unique
  // Formats an intensity in display units. `factor` multiplies the value that is shown.
  std::string FormatMagnitude(WLoadEnd end, bool withLabel = false, float factor = 1) const;
  std::string GetUnitLabel() const;
  // Sets an intensity from a typed text. Returns false, and changes nothing, if the text is no number.
  bool ParseMagnitude(const std::string& text, WLoadEnd end);

  void Serialize(CArchive& archive) override;

  // Visits every stored value in the order of the archive, then the values that only comparisons use.
  template <class Self, class Visit>
  static void Fields(Self& load, Visit&& field) {
    field("Line", load.line_, SinceLines);
    field("Name", load.name_, SinceLines | NotCompared);
    field("MemberLoadType", load.memberLoadType_, SinceLines);
    field("EndMagnitude", load.magnitude_[0], SinceLines);
    field("StartMagnitude", load.magnitude_[1], SinceLines);
    field("ForceKind", load.forceKind_, Since(1));
    field("Distribution", load.distribution_, Since(1));
    field("WindSide", load.windSide_, Since(1));
    field("Level", load.level_, Since(1));
    field("ExtentKind", load.extentKind_, Since(1));
    field("TributaryWidth", load.tributaryWidth_, Since(1));
    field("Face", load.face_, Since(1));
    field("Origin", load.origin_, Since(1) | NotCompared);
    field("Pattern", load.pattern_, Since(2) | NotCompared);
    field("SourceKind", load.sourceKind_, Since(2));
    field("CaseSlot", load.caseSlot_, Since(2) | NotCompared);
    field("Stage", load.stage_, Since(2));
    field("Block", load.blockIndex_, Since(2) | NotCompared);
    field("LoadType", load.loadType_, Since(4));
    field("Orientation", load.orientation_, Since(4));
    field("FullLength", load.fullLength_, Since(4));
    field("LocationStart", load.location_[1], Since(4) | NotCompared);
    field("LocationEnd", load.location_[0], Since(4) | NotCompared);
    field("Diaphragm", load.diaphragm_, Since(4));
    field("Carried", load.carried_, Since(5) | OnlyUS);
    field("WallPart", load.wallPart_, Since(5));
    field("Patterned", load.patterned_, Since(6) | As(Stored::Byte));
    field("InitialStart", load.initialStart_, Since(7) | NotCompared);
    field("InitialEnd", load.initialEnd_, Since(7) | NotCompared);
    field("Unused", load.unused_, Since(9));
    field("AutoEccentricity", load.autoEccentricity_, Since(11) | NotCompared);
    field("Eccentricity", load.eccentricity_, Since(11));
    field("Unused", load.unused_, Since(12));
    field("CentreHeight", load.centreHeight_, Since(13));
    field("SourceText", load.sourceText_, Since(14) | NotCompared);
    field("LiveStorage", load.liveStorage_, Since(15) | NotCompared);
    field("Unused", load.unused_, Since(16));
    field("ExteriorSurface", load.exteriorSurface_, Since(17) | As(Stored::Byte) | NotCompared);
    field("ForceGroup", load.forceGroup_, Since(18));
    field("Unused", load.unused_, Since(19));
    field("Unused", load.unused_, Since(20));
    field("PointUdlMark", load.pointUdlMark_, Since(21) | NotCompared);
    field("Area", load.area_, NotStored);
    field("WindMethod", load.windMethod_, NotStored);
    field("Alternative", load.alternative_, NotStored);
  }

 protected:
  WLoad& operator=(const WLoad& other);  // other classes use CopyFrom

 private:
  static constexpr FieldInfo SinceLines = Since(3);  // marks fields that files before schema 3 have in another order
  static constexpr FieldInfo OnlyUS{.quantity = 1};  // marks fields that only files of the US have
  static constexpr uint16_t PointUdlCode = 99;
  struct UnusedWord {  // four bytes that only forces of the design run ever filled
    void Serialize(CArchive& archive);
    bool operator==(const UnusedWord&) const = default;
  };

  std::string FormatValue(float value, bool withLabel) const;
  bool HasPartialCases(const WLoadListing& listing) const;
  std::string GetSourceColumn(const WLoadListing& listing) const;
  std::string GetDirectionColumn() const;
  std::string GetPatternColumn(const WLoadListing& listing) const;
  void ReadOldHead(CArchive& archive, int schema);
  void ConvertFrom(int schema);
  void RequireKnownCodes() const;

  WLine line_;
  std::string name_, sourceText_;
  WMemberLoadType memberLoadType_ = WMemberLoadType::Wind;
  std::array<float, 2> magnitude_{};  // intensities at the end and at the start, in the order of WLoadEnd
  WForceKind forceKind_ = WForceKind::Intensity;
  WDistribution distribution_ = WDistribution::Line;
  WWindSide windSide_ = WWindSide::Both;
  int level_ = 1;
  WExtentKind extentKind_ = WExtentKind::BuildingFace;
  float tributaryWidth_ = 0;
  WFaceIndex face_ = WFaceIndex::North;
  WLoadOrigin origin_ = WLoadOrigin::Copy;
  WLoadPattern pattern_ = WLoadPattern::None;
  WLoadSource sourceKind_ = WLoadSource::None;
  WLateralCase caseSlot_ = WLateralCase::None;
  WLoadStage stage_ = WLoadStage::Given;
  int blockIndex_ = -1;
  WLoadType loadType_ = WLoadType::WindShear;
  WLoadOrientation orientation_ = WLoadOrientation::Transverse;
  bool fullLength_ = false;
  std::array<float, 2> location_{};
  WDiaphragmMode diaphragm_ = WDiaphragmMode::Both;
  bool carried_ = false, wallPart_ = false, patterned_ = false;
  float initialStart_ = -1, initialEnd_ = -1;
  bool autoEccentricity_ = false;
  float eccentricity_ = 0, centreHeight_ = 0;
  bool liveStorage_ = false, exteriorSurface_ = false;
  WForceGroup forceGroup_ = WForceGroup::Both;
  uint16_t pointUdlMark_ = 0;
  [[no_unique_address]] UnusedWord unused_;

  float area_ = 0;
  WWindMethod windMethod_ = WWindMethod::None;
  unsigned flagBits_ = 0;
  bool defaultMark_ = false;
  float spacing_ = 0;
  int alternative_ = 0, orderIndex_ = -1;
  float sortValue_ = 0;
  WMember* owner_ = nullptr;
  WShearWall* secondOwner_ = nullptr;
  WDiaphragm* joistArea_ = nullptr;
  RarePart<WDesignForce> force_;
  RarePart<WHoleResult> holeResult_;
};
