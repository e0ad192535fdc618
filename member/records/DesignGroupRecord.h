#pragma once
// The criteria and the last result of one design group of a concept mode plan.
#include <optional>
#include <string>

#include "analysis/AnalysisRecords.h"
#include "member/model/WFireDesign.h"
#include "member/results/MemberCodes.h"

struct DesignGroupRecord {
  std::string name, materialName, databaseFile;
  Usage kind = Usage::Beam;
  float widthTo = 0, depthTo = 0, widthFrom = 0, depthFrom = 0;  // search range; 0: no limit; from = to: fixed size
  float width = 0, depth = 0;                                    // size that the design found
  int plies = 1;
  int pliesFrom = -1, pliesTo = -1;
  bool dryService = true;
  Treatment treatment = Treatment::None;
  int loadTransfer = 0;  // beams: load-transfer number; a beam may only rest on beams with a lower one
  bool planar = true;    // joist areas: true if all joists lie in one plane
  LoadSharing loadSharing = LoadSharing::None;
  bool designed = true;  // true: the design chooses the section; false: it is only analysed
  // The record numbers of species and grade in the database. FirstRecord: the first one there; NoSlot: none.
  int species = FirstRecord, grade = FirstRecord;
  int section = -1;  // index in the grade's list of sections; -1 none or custom size
  NotchKind notchKind = NotchKind::None;
  float spacing = 0;  // only for joists and studs
  float notchLength = 0, notchDepth = 0;
  float supportTop = 0, supportBottom = LateralSupport::AtSupports;
  float supportB = LateralSupport::AtSupports, supportD = LateralSupport::AtSupports;
  float lengthFactorB = 1, lengthFactorD = 1;  // columns: factors Ke of the effective length
  bool builtUp = false;
  BuiltUpFastener builtUpFastener = BuiltUpFastener::Nailed;
  float liveLimit = 0, totalLimit = 0, permanentLimit = 0;  // x of the deflection limits L/x
  bool designFailed = false;
  bool lengthWithinLimit = true, withinVibrationLength = true;
  int criticalMember = NoSlot;  // US: the member with the governing fire resistance
  float governingRatio = 0;
  GoverningCriterion governingCriterion = GoverningCriterion::None;
  int fireExposure = 0;      // number of exposed sides, 0 to 4
  float fireDuration = 0;    // required fire resistance, minutes
  float fireResistance = 0;  // fire resistance of the governing member, minutes
  std::string floorName;     // I-joists: floor assembly of the library
  float laminationFactor = 1, fireRetardantFactor = 1;
  Layup glulamCombination = Layup::Combination;  // US: whether glulam is chosen by combination or by stress class
  bool nonEdgeBonded = false, incised = false;
  Wane wane = Wane::None;
  bool customSize = false;
  NotchedEnds notchEnds = NotchedEnds::None;
  bool taperedNotches = false;
  int beamOption = 0;
  PanelOrientation panelOrientation = PanelOrientation::NoPanel;
  // Only for Canadian floors: the width of the subfloor panels, and the thickness of the topping.
  float panelWidth = 0, toppingThickness = 0;
  float creepShare = 0;  // CLT, Canada: percent of live load that is sustained
  bool onSlope = false;  // true: CLT panels on sloped supports, which are not designed
  bool lateralBracing = true, gypsumCeiling = true, multiSpanFixity = true;
  // These are the `kind` and `thicknessIndex` of a WSSheathing, for the subfloor and for the overlay.
  int sheathingKind = 0, sheathingThickness = 3, overlayKind = 0, overlayThickness = 1;
  PanelAttachment sheathingAttachment = PanelAttachment::NailedAndGlued;
  FloorTopping topping = FloorTopping::None;
  bool sheathedBothSides = false;
  bool liveLoadsAreConstruction = false, roofLiveLoadsAreConstruction = false;
  bool fireGoverns = false;
  BoardProtection fireProtection = BoardProtection::None;

  struct IJoist {
    ReinforcementKind reinforcement = ReinforcementKind::None;
    float subfloorThickness = 0;
    PanelAttachment subfloorFastening = PanelAttachment::Nailed;
    float exteriorBearing = 0, interiorBearing = 0;  // bearing lengths in mm, in both countries; 0 unknown
    int place = -1;                                  // index in the document's list of I-joists
    WebStiffeners webStiffeners = WebStiffeners::Unknown;
  };
  std::optional<IJoist> iJoist;
  struct Floor {
    FloorConstruction construction = FloorConstruction::StrappingAndBridging;  // strapping, bridging or both
  };
  std::optional<Floor> floor;  // set for Canadian floor joists other than I-joists
  // How far the joists and their sheathing act together as one section. `composite` is empty if the user entered no
  // details of the joists. Then the sheathing doesn't act with the joists in the US, and in Canada it does so only if
  // it is glued.
  struct Composite {
    float action = 0;  // 0: no composite action, 1: full
    int plies = 2;     // US plywood; 0: 3 plies, 1: 4 plies, 2: 5 or more
    bool structural1 = false;
  };
  std::optional<Composite> composite;
};
