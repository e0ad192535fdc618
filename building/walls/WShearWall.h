#pragma once
// A wall of the building, as it was entered. What a design makes of it stands in its results.
#include <functional>

#include "building/framing/WFrame.h"
#include "common/loads/WLoadArray.h"

enum class WallType : int {
  Unset = -1,
  NotShearWall = 0,
  Segmented = 1,
  Perforated = 2,
  ForceTransfer = 3,  // around openings
  Proprietary = 5,    // its strength and deflection are entered
};

enum class HolddownArrangement : int {
  Unset = -1,
  None = 0,
  AllSegments = 1,
  WallEnds = 2,  // and where required, as the next
  LineEnds = 3,
  WhereRequired = 4,
};

// By WForceGroup: wind, seismic.
struct ProprietaryWall {
  bool notDesigned = false;           // only its rigidity counts
  std::array<float, 2> capacity{};    // force
  std::array<float, 2> deflection{};  // at capacity; not designed: force per deflection per length
  bool operator==(const ProprietaryWall& other) const;
};

// For the prescriptive rules of braced walls.
struct WallBracing {
  bool excluded = false;
  int option = 1, state = 0, index = -1;
  std::string text;
};

// What a document lends to the archive from which its walls are read.
struct WallReadingDefaults {
  float studDepth = 0;    // of walls whose studs have none
  bool tiedowns = false;  // walls of before tie-downs take the default ones
};

// All that a wall stores beside what every frame does. It copies itself; file and older files follow the list below.
struct WallEntries {
  WallType type = WallType::Unset;
  float rigidityFactor = 1;  // weighs the wall in sharing forces
  int blockIndex = -1;       // of the block that it belongs to
  WFaceIndex faceIndex = WFaceIndex::None;
  HolddownArrangement holddownArrangement = HolddownArrangement::AllSegments;
  WLoadArray loads;                                                    // entered on the wall
  WWallStud studModel;                                                 // stands for every stud
  std::array<WOpeningSide, 2> ends{WOpeningSide(1), WOpeningSide(1)};  // how its start and its end are held down
  bool openingsFollowHolddowns = true;
  int standardWall = -1;  // it was made from, by position in the library; the name finds it again
  std::string standardWallName;
  float lineLoad = 0;      // dead load along its top, for load generation
  int lineLoadSwitch = 1;  // of the form
  ProprietaryWall proprietary;
  std::optional<float> pinnedLine;  // the user chose the shear line that stands here
  WallBracing bracing;              // program 16

  // In the order of the file, after the frame. Standard walls are stored without what names other things of a building.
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
  static bool HasArrangementInEveryLibrary();  // Canada's
};

class WShearWall : public WFrame, public WallEntries {
  RUNTIME_CLASS_OF(WShearWall)
 public:
  WShearWall();
  // One of the built-in standard walls, 0 to 9.
  WShearWall(int wallKind, int o86Year);
  WShearWall(const WShearWall& other);  // complete, as a copy of the model needs it
  WShearWall& operator=(const WShearWall& other);

  bool IsShearWall() const { return type > WallType::NotShearWall; }
  bool IsProprietary() const { return type == WallType::Proprietary; }
  // 0 while the wall is not designed.
  float GetProprietaryCapacity(WForceGroup group) const;
  WFaceIndex GetStoreyWallIndex() const { return IsInterior() ? WFaceIndex::None : faceIndex; }
  void SetName(const std::string& newName);  // its stud is named after it
  std::string GetBaseName() const;           // "B-2" of "B-2-1": without the level
  void LeaveDesignGroup();
  void StopResisting();

  WMember* GetMemberModel() override { return &studModel; }
  using WFrame::GetMemberModel;
  void BuildMemberModel(const WMember* member) override;  // null: the default stud
  float GetStudDepth() const { return studModel.GetDepthValue(); }
  float GetStudPackWidth(int studs) const { return studs * studModel.GetWidthValue(); }
  float GetStudArea(int studs) const { return studs * studModel.GetWidthValue() * studModel.GetDepthValue(); }

  // How new openings are held down: their start side like the wall's end, their end side like its start.
  // `hasAnchorBolt` knows the hold-down products.
  std::array<WOpeningSide, 2> GetNewOpeningSides(const std::function<bool(int holddown)>& hasAnchorBolt) const;
  void SetOpeningsFollowHolddowns(bool follow);  // and lets them
  void CopyOpeningSides(int opening);            // to all other openings
  // For a new height of the wall: openings that leave too little above them go. `isFinal`: the storey changes now.
  void RemoveOpeningsAbove(float height, bool isFinal);
  // What perforates the wall between two places along it. Low openings count a third of the wall's height.
  float GetPerforationOpeningArea(float from, float to) const;

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  void DescribeStud();
  void ConvertRead(const CArchive& archive, int schema);
  void AdoptParts();  // loads and stud name this wall as theirs
};

// The name of a built-in standard wall; 0 for one that the country lacks.
int GetStandardWallText(int wallKind);

using WWallArray = MPtrArray<WShearWall>;
