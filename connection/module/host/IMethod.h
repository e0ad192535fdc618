#pragma once
// A fastener method: one group of fasteners of a joint with the plate that it holds. A connector has two, for the face
// plates and for the side plates, and runs them: CheckConnection, SelectFasteners, then the report.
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

// The factors of the adopted selection, for "Additional Data". One that is empty does not apply and is printed as a
// dash.
struct AdjustmentFactors {
  std::optional<float> duration = {};     // CD, KD
  std::optional<float> service = {};      // CM, KSF
  std::optional<float> treatment = {};    // Cft, KT
  std::optional<float> temperature = {};  // Ct
  std::optional<float> group = {};        // Cg
  std::optional<float> geometry = {};     // Cdelta
  std::optional<float> penetration = {};  // Cd
  std::optional<float> sidePlate = {};    // Cst, JY
  std::optional<float> shear = {};        // Cvr, KSv
  std::optional<float> material = {};     // H
};

// What a search is run with.
struct DesignPass {
  float lengthLimit = 0;              // face plates: the depth below the purlin, kept free of plate; 0 on the last pass
  int leastPulled = 0;                // face plates: fasteners next to each side plate that a pull-out load must reach
  const IPlate* facePlate = nullptr;  // side plates: the finished face plate, whose thickness they take
  float facePlateTop = 0;             // above the purlin's bottom
  float pulledMiddle = 0;             // likewise, of the face fasteners that hold a pull-out load; 0 without one
};

// What SelectFasteners leaves, beside the plate and the result details.
struct FastenerOutcome {
  bool selectionAdequate = false;  // wood and fasteners
  bool steelHolds = true;          // face plates: the fasteners themselves, and there is room for the plate's weld
  bool checkOnly = false;          // the user's details were complete
  float plateOffset = 0;           // face plates: their bottom above the purlin's; negative below
  AdjustmentFactors factors = {};
};

class IMethod {
 public:
  // The joint outlives the method. Its members, loads and settings change between the calls.
  IMethod(const IBeamToBeamSloped& joint, PlateRole role) : joint(joint), role(role) {}
  virtual ~IMethod() = default;
  const IBeamToBeamSloped& joint;
  const PlateRole role;
  FastenerOutcome outcome;

  const ModuleSettings& GetSettings() const;
  const IMember& GetMainMember() const;  // in which the fasteners bear: girder or purlin
  bool IsSeismic() const { return role == PlateRole::Side; }

  // The user's record. Archive and change detection are the connector's.
  virtual IDetails& GetDetails() = 0;
  virtual void TransferResultsToDetails() = 0;
  // What the details panel offers.
  virtual std::unique_ptr<DetailsChoices> MakeChoices() = 0;

  // Can this fastener be used in the joint at all, and may its details be designed? The side plates are asked only
  // under a pull-out load. Slope, members, loads and the least plate thickness have been checked.
  virtual JointRefusal CheckConnection() const = 0;
  virtual void BeginDesign() {}  // the joint may be another one
  // Searches, or checks complete details; lays the plate out and fills `outcome`. A selection that is too weak is no
  // refusal. Side plates without a pull-out load are laid out only, and are adequate. The plate's steel and forces are
  // set before the call and must survive it.
  virtual JointRefusal SelectFasteners(const DesignPass& pass) = 0;
  // Side plates: without play, so that the purlin keeps the hanger from turning.
  virtual bool CanHoldSeatMoment() const { return false; }
  // What pulls at the finished face plates, whose weld may reach fewer fasteners than the search took for it.
  virtual bool HoldsPull(const FacePull&) { return true; }
  // Tries fasteners of each other size, where the user leaves the size open, until one passes.
  virtual bool PassesWithOtherSize(const std::function<bool()>&) { return false; }
  virtual IPlate& GetPlate() = 0;
  virtual float GetMaxPlateLength() const { return 0; }  // side plates: the user's, or else the default

  // At the head of "Fasteners": what holds for those of all plates. Asked of the face plates.
  virtual void WriteStandards(JointReport&) const {}
  // Under "Design Results": loads and resistances of the wood and the fasteners.
  virtual void WriteResistance(JointReport& report, int indent) const = 0;
  // Between the banners, when the selection is not adequate: the capacity warning.
  virtual void WriteFailure(JointReport& report) const;
  // After the banners, for any design: what the designer should know.
  virtual void WriteWarnings(JointReport&) const {}
  // Under "Additional Data": the adjustment factors.
  virtual void WriteAdditionalData(JointReport& report, int indent) const;

 protected:
  void ReportCapacityWarning(JointReport& report) const;
  const std::string& GetPlateName() const;  // "Face Plates", "Side Plates"
};
