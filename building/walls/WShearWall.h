#pragma once
// A wall of the building, as the user entered it. What a design finds for the wall is in the results.
#include <functional>

#include "building/framing/WFrame.h"
#include "common/loads/WLoadArray.h"

enum class WallType : int {
  Unset = -1,
  NotShearWall = 0,
  Segmented = 1,
  Perforated = 2,
  ForceTransfer = 3,  // the wall transfers forces around its openings
  Proprietary = 5,    // the user enters the strength and deflection
};

enum class HolddownArrangement : int {
  Unset = -1,
  None = 0,
  AllSegments = 1,
  WallEnds = 2,  // hold-downs at the ends of the wall, and wherever else one is required
  LineEnds = 3,  // hold-downs at the ends of the shear line, and wherever else one is required
  WhereRequired = 4,
};

// The values that the user entered for a proprietary wall, by WForceGroup: wind, seismic.
struct ProprietaryWall {
  bool notDesigned = false;           // only the rigidity is known
  std::array<float, 2> capacity{};    // force that the whole wall resists
  std::array<float, 2> deflection{};  // at capacity; if `notDesigned`, the rigidity per length
  bool operator==(const ProprietaryWall& other) const;
};

// Values for the prescriptive rules of braced walls.
struct WallBracing {
  bool excluded = false;
  int option = 1, state = 0, index = -1;
  std::string text;
};

// What a document provides for walls that are read from older files.
struct WallReadingDefaults {
  float studDepth = 0;    // depth of studs for which the file has none
  bool tiedowns = false;  // true: walls from files without tie-downs get the default ones
};

// The data of a wall, in addition to those that WFrame stores for every frame. Fields() lists them for
// copies and for all versions of the file.
struct WallEntries {
  WallType type = WallType::Unset;
  float rigidityFactor = 1;  // without effect; kept for the files
  int blockIndex = -1;       // index of the block that the wall belongs to
  WFaceIndex faceIndex = WFaceIndex::None;
  HolddownArrangement holddownArrangement = HolddownArrangement::AllSegments;
  WLoadArray loads;                                                    // loads that the user entered on the wall
  WWallStud studModel;                                                 // a sample of all studs in the wall
  std::array<WOpeningSide, 2> ends{WOpeningSide(1), WOpeningSide(1)};  // hold-downs at the start and end of the wall
  bool openingsFollowHolddowns = true;
  int standardWall = -1;  // index of the standard wall that this wall was made from
  std::string standardWallName;
  float lineLoad = 0;      // dead load along the top of the wall, for load generation
  int lineLoadSwitch = 1;  // above 0: an entry of `lineLoad` holds for all walls of the shear line
  ProprietaryWall proprietary;
  std::optional<float> pinnedLine;  // coordinate of the shear line that the user chose
  WallBracing bracing;              // used by Strutwell

  // Calls `field` for each value of the wall, in the order in which files store them after the values of WFrame. The
  // library of standard walls leaves out values that refer to other parts of a building.
  template <class Self, class Visit>
  static void Fields(Self& w, Visit&& field) {
    field("Type", w.type);
    field("Rigidity factor", w.rigidityFactor, Since(1) | Library(1001));
    field("Level", w.level, Since(1) | Library(1001));
    field("Block", w.blockIndex, Since(2) | NotInLibrary);
    field("Face", w.faceIndex, Since(2) | NotInLibrary);
    field("Hold-down arrangement", w.holddownArrangement, Since(3) | Library(HasArrangementInEveryLibrary() ? 0 : 999));
    field("Loads", w.loads, Since(4) | NotInLibrary | NotCompared);
    field("Stud", w.studModel, Since(4) | NotInLibrary | NotCompared);
    for (auto& end : w.ends) field("End studs", end.endStuds, Since(5) | Library(1003));
    for (auto& end : w.ends) {
      field("Hold-down", end.holddown, Since(6) | NotInLibrary);
      field("Attachment", end.attachmentCode, Since(7) | NotInLibrary);
    }
    field("Openings follow hold-downs", w.openingsFollowHolddowns, Since(7) | NotInLibrary);
    field("Standard wall", w.standardWall, Since(8) | Library(1008));
    if (w.standardWall >= 0) field("Name of standard wall", w.standardWallName, Since(9) | NotInLibrary);
    field("Line load", w.lineLoad, Since(10) | NotInLibrary);
    field("Line load switch", w.lineLoadSwitch, Since(10) | NotInLibrary);
    field("Not designed", w.proprietary.notDesigned, Since(11) | Library(1011));
    for (int group : {0, 1}) {
      field("Capacity", w.proprietary.capacity[group], Since(11) | Library(1011));
      field("Deflection", w.proprietary.deflection[group], Since(11) | Library(1011));
    }
    for (auto& end : w.ends) {
      field("Restraint", end.restraint, Since(12) | NotInLibrary);
      field("Tie-down components", end.tiedownComponents, Since(12) | NotInLibrary);
      field("Tie-down", end.tiedown, Since(12) | NotInLibrary);
    }
  }

 private:
  // True in Canada, where libraries of all versions store the hold-down arrangement.
  static bool HasArrangementInEveryLibrary();
};

class WShearWall : public WFrame, public WallEntries {
  RUNTIME_CLASS_OF(WShearWall)
 public:
  WShearWall();
  // Makes one of the built-in standard walls, 0 to 9.
  WShearWall(int wallKind, int o86Year);
  WShearWall(const WShearWall& other);  // copies the loads and the stud too
  WShearWall& operator=(const WShearWall& other);

  bool IsShearWall() const { return type > WallType::NotShearWall; }
  bool IsProprietary() const { return type == WallType::Proprietary; }
  // Returns 0 if only the rigidity of the wall is known.
  float GetProprietaryCapacity(WForceGroup group) const;
  WFaceIndex GetStoreyWallIndex() const { return IsInterior() ? WFaceIndex::None : faceIndex; }
  void SetName(const std::string& newName);  // also renames its stud
  std::string GetBaseName() const;           // returns the name without the level: B-2 for B-2-1
  void LeaveDesignGroup();
  void StopResisting();

  WMember* GetMemberModel() override { return &studModel; }
  using WFrame::GetMemberModel;
  // Makes the sample stud of the wall from `member`; null: the default stud.
  void BuildMemberModel(const WMember* member) override;
  float GetStudDepth() const { return studModel.GetDepthValue(); }
  float GetStudPackWidth(int studs) const { return studs * studModel.GetWidthValue(); }
  float GetStudArea(int studs) const { return studs * studModel.GetWidthValue() * studModel.GetDepthValue(); }

  // Returns how the sides of a new opening are held down: its start side like the end of the wall, and its end side
  // like the start. `hasAnchorBolt`: true if the hold-down product with this number has an anchor bolt.
  std::array<WOpeningSide, 2> GetNewOpeningSides(const std::function<bool(int holddown)>& hasAnchorBolt) const;
  void SetOpeningsFollowHolddowns(bool follow);  // true: also updates all openings
  void CopyOpeningSides(int opening);            // copies the hold-downs beside this opening to all other openings
  // Removes openings that would leave too little wall above them at a new height of the wall. `isFinal`: 12 in
  // are required above them, otherwise 3 in.
  void RemoveOpeningsAbove(float height, bool isFinal);
  // Returns the area of the openings between two positions along the wall. Each opening counts
  // with at least a third of the wall's height.
  float GetPerforationOpeningArea(float from, float to) const;

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  void DescribeStud();
  void ConvertRead(const CArchive& archive, int schema);
  void AdoptParts();  // makes this wall the owner of its loads and its stud
};

// Returns the number of the text that names a built-in standard wall, or 0 if the country doesn't have this wall.
int GetStandardWallText(int wallKind);

using WWallArray = MPtrArray<WShearWall>;
