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

// Says which sides have sheathing, and whether both sides have the same.
enum class WSideCode : int { Alike = 2, OnlySide0 = 4, OnlySide1 = 5, Different = 6 };

// A plane of the building that carries framing: a shear wall, a joist area, a roof panel.
class WFrame : public CObject, public WQuadrilateral {
  RUNTIME_CLASS_OF(WFrame)
 public:
  WFrame();
  WFrame(int wallKind, int o86Year);
  WFrame(const WFrame& other);  // copies everything, as a copy of the model needs
  WFrame& operator=(const WFrame& other);
  // Copies the openings and how the frame is built, to make another frame of the model like `other`.
  // Level, member code and framing members stay.
  void CopyFrom(const WFrame& other);
  // Copies only the member model, the sheathing and the spacing.
  void CopyConstruction(const WFrame& other);

  std::string name;
  WFrameInterior interior = WFrameInterior::Exterior;
  int level = 1;         // number of the storey; 1: the lowest
  float spacing;         // distance between framing members
  int memberCode = 1;    // the highest level on which framing members have a support
  WMemberArray members;  // made by UpdateFramingMembers
  std::array<SheathingSide, 2> sides;
  WOpeningArray openings;

  bool IsInterior() const { return interior != WFrameInterior::Exterior; }

  // The member whose section and settings all framing members have; null if the frame has no framing.
  virtual WMember* GetMemberModel() { return nullptr; }
  const WMember* GetMemberModel() const { return const_cast<WFrame*>(this)->GetMemberModel(); }
  virtual void BuildMemberModel(const WMember*) {}
  virtual void UpdateFramingMembers() {}
  // True if the frame can be built as it is; asked after an opening was added.
  virtual bool Validate() const { return true; }
  void UpdateMemberCode(SpecialKind kind);

  // True if both frames have the same sheathing, spacing and framing members, as the user entered them.
  bool IsEqual(const WFrame& other) const;
  bool IsComplete() const;
  bool PassesShapeTest() const;

  WSideCode GetSideCode() const;
  // True if one side has wood panels and the other gypsum board, both blocked.
  // `fibreboardCounts`: fibreboard counts as wood panels.
  bool IsPanelWithGypsum(bool fibreboardCounts) const;

  // True if an opening between these diagonal corners fits into the frame, and touches no opening but `ignored`.
  // `mayFill`: it may take the whole length of the frame, as when a wall was cut at the edge of an opening.
  bool CanPlaceOpening(const WPoint& corner, const WPoint& opposite, const WOpening* ignored = nullptr,
                       bool mayFill = false) const;
  // Adds an opening, in the order of their start. Returns its index, or nothing if it doesn't
  // fit or the frame can't be built with it.
  std::optional<int> AddOpening(const WPoint& corner, const WPoint& opposite, const std::array<WOpeningSide, 2>& sides,
                                bool mayFill = false);
  bool IsFilledBy(const WOpening& opening) const;
  bool CanChangeOpening(int index, WOpeningDimension dimension, float value) const;
  bool ChangeOpening(int index, WOpeningDimension dimension, float value);
  // Takes over those openings of `other` that lie within this frame.
  void TakeOpeningsFrom(WFrame& other);
  void RemoveOpeningsOutside();

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 protected:
  void AdoptMembers();  // sets this frame as the owner of its members

 private:
  void PlaceOpening(WOpening& opening, const WPoint& corner, const WPoint& opposite) const;
  bool HoldsOpening(const WOpening& opening) const;
};
