#pragma once
#include <array>
#include <optional>
#include <string>

#include "building/walls/Sheathing.h"
#include "building/walls/WOpening.h"
#include "common/base/Arrays.h"
#include "common/geometry/WQuadrilateral.h"
#include "common/loads/LoadCodes.h"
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
  static constexpr float MixedSpacing = -1;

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

  // Left by the design.
  std::array<float, 2> designPair{};
  float designSpacing = 0;
  std::array<int, 3> designWords{};
  float designFactor = -1;
  int designIndex = -1;

  bool IsInterior() const { return interior != WFrameInterior::Exterior; }

  // The member that stands for the frame's framing; null when the frame has none.
  virtual WMember* GetMemberModel() { return nullptr; }
  const WMember* GetMemberModel() const { return const_cast<WFrame*>(this)->GetMemberModel(); }
  virtual void BuildMemberModel(const WMember*) {}
  virtual void UpdateFramingMembers() {}
  // Whether the frame stands as it is; asked after an opening was added.
  virtual bool Validate() const { return true; }
  void UpdateMemberCode(SpecialKind kind);

  bool IsEqual(const WFrame& other) const;
  bool HasSameConstruction(const WFrame& other) const;
  // Several frames edited together: what differs is emptied, and what is set goes back to each of them. `models` is
  // what their member models share.
  void KeepCommonValues(const WFrame& other, CommonProperties& models);
  void ApplyCommonValues(const WFrame& common, const CommonProperties& models);
  bool IsComplete() const;
  bool PassesShapeTest() const;

  WSideCode GetSideCode() const;
  // Side 1 reads as side 0 when both are alike; it has no second column.
  float GetSideTableValue(int side, int row, int column) const;
  void SetSideTableValue(float value, int side, int row, int column);
  struct Shares {
    float sum = 0;
    std::array<float, 2> share{};
  };
  // Of the two sides in the table value of a group; halves without any value when asked for.
  Shares GetSideShares(WForceGroup group, bool halfWhenZero) const;
  // Wood panels on one side, gypsum board on the other, both blocked. `fibreboardCounts`: as wood panels.
  bool IsPanelWithGypsum(bool fibreboardCounts) const;
  // Only exterior frames have them.
  float GetWithdrawalCapacity() const { return IsInterior() ? 0 : sides[0].fastening.withdrawalCapacity; }
  void SetWithdrawalCapacity(float capacity);
  float GetWithdrawalValue(int index) const { return IsInterior() ? 0 : sides[0].fastening.designValues.at(index); }
  float GetLargerWithdrawalValue() const { return std::max(GetWithdrawalValue(0), GetWithdrawalValue(1)); }
  void SetWithdrawalValue(float value, int index);
  // The results of a design for one case, from the frame that was designed.
  struct DesignCopy {
    WForceGroup group = WForceGroup::Wind;
    bool insideAsOutside = false;  // side 0 of the other frame stands for its side 1
    bool factors = true, table = true;
  };
  virtual void CopyFrameData(const WFrame& other, const DesignCopy& what);

  // Openings stay sorted by their start.
  bool CanPlaceOpening(const WPoint& corner, const WPoint& opposite, const WOpening* ignored = nullptr) const;
  // The index of the new opening; none when it does not fit or the frame does not stand with it.
  std::optional<int> AddOpening(const WPoint& corner, const WPoint& opposite, const std::array<WOpeningSide, 2>& sides);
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
