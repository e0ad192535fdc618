#pragma once
// A connector: the joint, a fastener group for its face plates and one for its side plates, and the last design.
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "connection/module/host/ConnectorTable.h"
#include "connection/module/host/IMethod.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/topology/Hanger.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

class IConnector {
 public:
  explicit IConnector(const ConnectorKind& kind);
  IConnector(const IConnector&) = delete;
  IConnector& operator=(const IConnector&) = delete;
  const ConnectorKind& kind;

  void SetUnits(UNIT_SYSTEM units) { joint_.settings.formats.units = units; }
  void SetO86Edition(int year) { joint_.settings.editionYear = year; }
  void ReadSettings(const std::string& path);

  JointRefusal CheckInput(const CWorksheet& worksheet);
  JointRefusal Design(const CWorksheet& worksheet);  // checks the joint first; a design that is too weak is no refusal
  // Designs the joint that GetJoint returns, whose members and loads the caller has set.
  JointRefusal Design();
  // If the design fails, replaces it by the one that is nearest to passing, and finds advice.
  void ExplainFailure();
  // Results of the last design. Without a design, GetHanger returns null, and the other functions return false.
  const PlateHanger* GetHanger() const { return hanger_ ? &*hanger_ : nullptr; }
  bool IsSelectionAdequate() const {
    return hanger_ && selectionAdequate_ && holdsPull_;
  }  // true: wood and fasteners resist the loads
  // True if all steel of the last design is strong enough: plates, welds and fasteners.
  bool IsDesignAdequate() const { return hanger_ && hanger_->IsAdequate(); }
  // True if the hanger holds only with fasteners at its top that the user still has to design.
  bool NeedsFasteningAtTop() const;
  // True if the load hangs below mid-depth of the girder. It may split the wood there, unless the user reinforces the
  // girder (TQR table 12.5.1C, note 2).
  bool NeedsReinforcedGirder() const { return hanger_ && face_->outcome.belowMiddle; }
  // True if the load exceeds the shear strength of the purlin. The purlin may still pass a shear check that leaves out
  // the loads near its end. Bindero doesn't know these loads, so the user has to make this check.
  bool NeedsShearCheckOfPurlin() const;
  // True if the bolts have no room for washers on the far side of the girder. The user has to design a backing plate.
  bool NeedsBackingPlate() const;
  // Returns the text of the results file. It may only be called directly after a design.
  std::string WriteResults(JointReportOptions options) const;

  void SerializeDetails(CArchive& archive);
  // True if the user has changed details since they were last saved or loaded.
  bool IsDetailsChanged() const;
  bool IsDesignChanged() const;  // true if details have changed since the last design
  bool HasFixedDetails() const;  // true if the user entered details or accepted a design
  std::vector<float> GetDetailsValues() const;
  void SetDetailsValues(std::span<const float> values);
  bool TransferResultsToDetails();  // returns false if there is no design

  IBeamToBeamSloped& GetJoint() { return joint_; }
  const IBeamToBeamSloped& GetJoint() const { return joint_; }
  bool HasJoint() const { return hasJoint_; }  // true if members and geometry were accepted
  IMethod& GetFaceGroup() const { return *face_; }
  IMethod& GetSideGroup() const { return *side_; }

 private:
  JointRefusal CheckConnection() const;
  JointRefusal CheckPlateThickness() const;
  JointRefusal DesignWithGivenDetails(int leastPulled = 0);
  JointRefusal DesignForSeat(int leastPulled);
  JointRefusal FindDesign();
  JointRefusal DesignHanger();
  JointRefusal FindHanger();
  JointRefusal ExplainRefusal(const ModuleMessage& refusal);
  std::string FindDetailToLeaveOpen();
  bool PassesWhenDesignedAgain();
  std::string FindLongerSidePlates();
  // The design that resists the greatest share of the loads. If no design resists
  // the whole loads, the report shows this one.
  struct StrongDesign {
    std::vector<float> facePlates;  // values of the details of the face plates
    PlateRole seatMomentHolder;
  };
  void ShowNearestToPassing();
  std::optional<StrongDesign> FindStrongest(float ratio);
  std::vector<float> GetDesignedFacePlates();
  float DesignNearestTo(const std::vector<float>& facePlates);
  GoverningJointCheck FindGoverning() const;
  // Returns the greatest ratio of load to resistance in a design that fails; infinite if a check without a ratio fails.
  float GetFailureRatio() const;
  void ChooseSeatMomentHolder();
  void DesignSeat();
  bool Passes() const;
  bool PassesWithThisSize();
  bool PassesWithLongWeld();
  bool PassesWithThickerPlates();
  bool PassesWithMorePulled();
  JointRefusal SelectFaceFasteners(int leastPulled);
  DesignPass MakeSidePass();
  void WriteSections(JointReport& report) const;
  void WriteVerdict(JointReport& report, bool passes) const;
  void WriteSummary(JointReport& report, const GoverningJointCheck& governing) const;
  void WritePointsToConfirm(JointReport& report) const;
  void WriteFasteners(JointReport& report) const;
  void WriteResistances(JointReport& report) const;
  void ReportSteelFailure(JointReport& report) const;
  void ReportWarnings(JointReport& report) const;
  void ReportAdditionalData(JointReport& report) const;
  std::vector<IMethod*> GetLoadedGroups() const;

  IBeamToBeamSloped joint_;
  bool hasJoint_ = false;
  std::unique_ptr<IMethod> face_, side_;
  std::optional<PlateHanger> hanger_;
  bool selectionAdequate_ = false, holdsPull_ = false;
  // Conditions for the next designs. `longWeld_`: the weld between face plates and side plates is longer than usual.
  // `needsStiffPlates_`: wide face plates bend, and so pull the side plates off the purlin. A design only passes if its
  // side plates are thick enough to resist this pull.
  bool longWeld_ = false, needsStiffPlates_ = false;
  bool showsWeakDesign_ = false;  // true: lag screws that are too weak aren't refused
  std::vector<float> savedDetails_, designedDetails_;
  // True: the side plates are too short to hold the seat, and the design would pass with longer ones.
  bool seatIsTooLong_ = false;
  std::string remedy_;  // advice to the user how a failed design could pass; empty if there is none
};
