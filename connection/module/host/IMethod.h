#pragma once
// A fastener method: one group of fasteners of a joint, with the plate that they hold. A connector has one
// for the face plates and one for the side plates. For both it calls CheckConnection, then
// SelectFasteners, and then the functions for the report.
#include <array>
#include <functional>
#include <memory>
#include <optional>

#include "connection/module/details/IDetails.h"
#include "connection/module/host/ModuleTexts.h"
#include "connection/module/plates/IPlate.h"

class DetailsChoices;
class IBeamToBeamSloped;
class JointReport;
struct IMember;
struct ModuleSettings;

// The adjustment factors of the fasteners that were designed last, which the report lists under "Additional Data". An
// empty factor doesn't apply, and is printed as a dash.
struct AdjustmentFactors {
  std::optional<float> duration = {};     // symbol: CD in the US, KD in Canada
  std::optional<float> service = {};      // symbol: CM in the US, KSF in Canada
  std::optional<float> treatment = {};    // symbol: Cft in the US, KT in Canada
  std::optional<float> temperature = {};  // symbol: Ct in the US
  std::optional<float> group = {};        // symbol: Cg in the US
  std::optional<float> geometry = {};     // symbol: Cdelta in the US
  std::optional<float> penetration = {};  // symbol: Cd in the US
  std::optional<float> sidePlate = {};    // symbol: Cst in the US, JY in Canada
  std::optional<float> shear = {};        // symbol: Cvr in the US, KSv in Canada
  std::optional<float> material = {};     // symbol: H in Canada
};

// The conditions for a search of fasteners, in addition to the joint and its loads. Most of them follow from
// plates that the connector has designed before.
struct DesignPass {
  // Face plates: height of the strip along the girder's lower edge that the plates must not cover. The search
  // first tries plates that end at the purlin's bottom, and then this is the depth of the girder below the purlin.
  // 0: the plates may cover the whole girder.
  float lengthLimit = 0;
  int leastPulled = 0;  // face plates: a pull-out load has to reach this many fasteners next to each side plate
  // True: lag screws that are too weak aren't refused, so that the report can show them.
  bool showsWeakDesign = false;
  const IPlate* facePlate = nullptr;  // side plates: the finished face plate, whose thickness they get
  float facePlateTop = 0;             // height of the face plate's top above the purlin's bottom
  // Height from the purlin's bottom to the middle of the face fasteners that resist a
  // pull-out load. 0: there is no such load.
  float pulledMiddle = 0;
};

// What SelectFasteners finds out about the fasteners of a plate. The plate itself and the details, such as number and
// spacing of the fasteners, are stored separately.
struct FastenerOutcome {
  bool selectionAdequate = false;  // wood and fasteners resist the loads
  bool steelHolds = true;  // face plates: the steel of the fasteners suffices, and there is room for the plate's weld
  // True if the user had set all details: then the design only checks them.
  bool checkOnly = false;
  float plateOffset = 0;     // face plates: height of their bottom above the purlin's bottom; negative below
  bool belowMiddle = false;  // face plates: the load acts below mid-depth of the girder, and may split its wood
  AdjustmentFactors factors = {};
};

class IMethod {
 public:
  // `joint`: the joint to which these fasteners belong. It has to outlive this object. Its members, loads and settings
  // may change between two calls of this object's functions.
  IMethod(const IBeamToBeamSloped& joint, PlateRole role) : joint(joint), role(role) {}
  virtual ~IMethod() = default;
  const IBeamToBeamSloped& joint;
  const PlateRole role;
  FastenerOutcome outcome;

  const ModuleSettings& GetSettings() const;
  const IMember& GetMainMember() const;  // the member with the fasteners: girder or purlin
  bool IsSeismic() const { return role == PlateRole::Side; }

  // The details that the user has set. The connector stores them, and notices when they change.
  virtual IDetails& GetDetails() = 0;
  virtual void TransferResultsToDetails() = 0;
  // Returns the choices that the panel of details offers.
  virtual std::unique_ptr<DetailsChoices> MakeChoices() = 0;

  // Returns a refusal if this kind of fastener can't be used in the joint at all, or if its details can't be designed.
  // The connector checks slope, members, loads and the least plate thickness before it calls this function. For side
  // plates, it only calls it if there is a pull-out load.
  virtual JointRefusal CheckConnection() const = 0;
  // Called before each design, so that a method can discard the results of earlier searches.
  // Members and loads may have changed since then.
  virtual void BeginDesign() {}
  // Searches for fasteners that resist the loads. If the user has entered all details, only checks these. Then
  // lays out the plate and fills `outcome`. Fasteners that are too weak are no reason for a refusal. Side plates
  // without a pull-out load are only laid out, and count as adequate. Steel and forces of the plate are set
  // before the call, which must not change them.
  virtual JointRefusal SelectFasteners(const DesignPass& pass) = 0;
  // True if the fasteners of the side plates have no play in their holes, like rivets. The purlin then keeps the hanger
  // from rotating under the load on its seat.
  virtual bool CanHoldSeatMoment() const { return false; }
  // True if the fasteners resist the pull on the finished face plates. The weld may reach
  // fewer fasteners than the search assumed.
  virtual bool HoldsPull(const FacePull&) { return true; }
  // If the user left the size open, tries fasteners of each other size until one passes.
  virtual bool PassesWithOtherSize(const std::function<bool()>&) { return false; }
  virtual IPlate& GetPlate() = 0;
  // Returns the greatest length of the side plates, as the user has entered it or by default. Face
  // plates have no such limit, and return 0.
  virtual float GetMaxPlateLength() const { return 0; }

  // Writes what all fasteners of the connection have in common, such as the standard of their steel,
  // at the head of "Fasteners". The report calls this function only for the face plates, since the
  // side plates have the same kind of fastener.
  virtual void WriteStandards(JointReport&) const {}
  // Writes loads and resistances of the wood and the fasteners, under "Design Results".
  virtual void WriteResistance(JointReport& report, int indent) const = 0;
  // Writes the warning that the fasteners, or the wood around them, are too weak. Only called if they are.
  virtual void WriteFailure(JointReport& report) const;
  // Writes warnings that apply even if the design passes.
  virtual void WriteWarnings(JointReport&) const {}
  // Writes the adjustment factors, under "Additional Data".
  virtual void WriteAdditionalData(JointReport& report, int indent) const;

 protected:
  void ReportCapacityWarning(JointReport& report) const;
  const std::string& GetPlateName() const;  // returns "Face Plates" or "Side Plates"
};
