#pragma once
#include <array>
#include <optional>
#include <string>

#include "building/framing/Sheathing.h"
#include "building/framing/WOpening.h"
#include "common/base/Arrays.h"
#include "common/geometry/WQuadrilateral.h"
#include "member/model/MemberProperties.h"
#include "member/model/WMemberArray.h"
#include "platform/core/Object.h"

enum class WFrameInterior : int { Undecided = -1, Exterior = 0, Interior = 1 };

// Which sides carry sheathing, and whether they are alike.
enum class WSideCode : int { Alike = 2, OnlySide0 = 4, OnlySide1 = 5, Different = 6 };

// A plane of the building that carries framing: a shear wall, a joist area, a roof panel.
class WFrame : public CObject, public WQuadrilateral {
  RUNTIME_CLASS_OF(WFrame)
 public:
  WFrame();
  WFrame(int wallKind, int o86Year);
  WFrame(const WFrame& other);  // complete, as a copy of the model needs it
  WFrame& operator=(const WFrame& other);
  // How it is built, for another frame of the model: all but level, member code and framing members.
  void CopyFrom(const WFrame& other);
  // Member model, sides and spacing.
  void CopyConstruction(const WFrame& other);

  std::string name;
  WFrameInterior interior = WFrameInterior::Exterior;
  int level = 1;         // storey, 1 the lowest
  float spacing;         // of the framing members
  int memberCode = 1;    // largest of the framing members
  WMemberArray members;  // made by UpdateFramingMembers
  std::array<SheathingSide, 2> sides;
  WOpeningArray openings;

  bool IsInterior() const { return interior != WFrameInterior::Exterior; }

  // The member that stands for the frame's framing; null when the frame has none.
  virtual WMember* GetMemberModel() { return nullptr; }
  const WMember* GetMemberModel() const { return const_cast<WFrame*>(this)->GetMemberModel(); }
  virtual void BuildMemberModel(const WMember*) {}
  virtual void UpdateFramingMembers() {}
  // Whether the frame stands as it is; asked after an opening was added.
  virtual bool Validate() const { return true; }
  void UpdateMemberCode(SpecialKind kind);

  bool IsEqual(const WFrame& other) const;  // as entered
  bool IsComplete() const;
  bool PassesShapeTest() const;

  WSideCode GetSideCode() const;
  // Wood panels on one side, gypsum board on the other, both blocked. `fibreboardCounts`: as wood panels.
  bool IsPanelWithGypsum(bool fibreboardCounts) const;

  // Openings stay sorted by their start. `mayFill`: one over the whole length, as where a wall was cut beside it.
  bool CanPlaceOpening(const WPoint& corner, const WPoint& opposite, const WOpening* ignored = nullptr,
                       bool mayFill = false) const;
  // The index of the new opening; none when it does not fit or the frame does not stand with it.
  std::optional<int> AddOpening(const WPoint& corner, const WPoint& opposite, const std::array<WOpeningSide, 2>& sides,
                                bool mayFill = false);
  bool IsFilledBy(const WOpening& opening) const;
  bool CanChangeOpening(int index, WOpeningDimension dimension, float value) const;
  bool ChangeOpening(int index, WOpeningDimension dimension, float value);
  void TakeOpeningsFrom(WFrame& other);  // those that stand in this frame
  void RemoveOpeningsOutside();

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 protected:
  void AdoptMembers();  // they name this frame as theirs

 private:
  void PlaceOpening(WOpening& opening, const WPoint& corner, const WPoint& opposite) const;
  bool HoldsOpening(const WOpening& opening) const;
};
