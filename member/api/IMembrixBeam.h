#pragma once
// The way in without a window: a beam, joist or panel described by keywords and a handful of numbers.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

class MErrorArray;
enum class DesignRefusal : int;

enum class BeamKind : int { RoofBeam = 0, FloorBeam = 1, RoofJoist = 2, FloorJoist = 3, FloorPanel = 4, RoofPanel = 5 };

// Everything at once. Keywords in any letter case.
struct BeamDescription {
  std::string units = "METRIC";  // "IMPERIAL"; anything else is metric
  // "ROOF BEAM", "FLOOR BEAM" (both also with "BUILT-UP "), "ROOF JOIST", "FLOOR JOIST", "ROOF PANEL", "FLOOR PANEL"
  // (both also as "SLAB"). Another text keeps the kind that there was.
  std::string kind = "FLOOR BEAM";
  std::string material, species, grade;
  float width = 0, depth = 0;      // of one ply, as in SetWidth
  float span = 0, cantilever = 0;  // feet or metres
  bool wetService = false, treated = false;
  bool laterallySupported = false;                // along its top, as I-joists always are; else at its supports
  std::string importance = "NORMAL";              // "LOW", "HIGH", "POST DISASTER", "PART 9 SNOW"
  float fireMinutes = 0, fireBoardThickness = 0;  // the thickness in stored lengths
  bool outerLayersAcross = false;                 // CLT
  bool vibrationIncrease = false;                 // CLT
  float liveDeflectionLimit = 0, totalDeflectionLimit = 0;  // x of L/x; 0: as usual for the kind of member
  float totalDeflectionFactor = 0;                          // on permanent loads; 0: that of the settings
};

class IMembrixBeam {
 public:
  IMembrixBeam();

  void SetUp(const BeamDescription& description);
  void ResetMembers();

  void SetUnitSystem(UNIT_SYSTEM units) { units_ = units; }  // of every number below
  void SetMemberType(BeamKind kind);
  void SetMaterial(const std::string& name) { member_->SetMaterial(name); }
  void SetSpecies(const std::string& name) { member_->SetSpecies(name); }
  void SetGrade(const std::string& name) { member_->SetGrade(name); }
  // Inches or mm, 0: searched. Inches that name a listed size are nominal: 2 x 10 is 1.5 x 9.25. Steel beams go by
  // their names: W310x24 is 310 wide and 24 deep, W12x16 in inches.
  void SetWidth(float width);
  void SetDepth(float depth);
  void SetPlies(int plies) { member_->data.plies = {plies, plies}; }
  // Feet or metres. The support positions are measured from the start of the member; where the first is not at its
  // start or the last not at its end, it cantilevers.
  void SetSpan(float span, float cantilever);
  void SetSupports(float totalLength, const std::vector<float>& positions);
  void SetWetService(bool wet) { member_->data.dryService[0] = !wet; }
  void SetTreated(bool treated) { member_->data.treatment = treated ? Treatment::Preservative : Treatment::None; }
  void SetImportance(int category) { member_->data.importanceCategory = static_cast<ImportanceCategory>(category); }
  void SetFireDuration(float minutes);
  void SetFireProtection(float boardThickness);  // stored length
  void SetPanelOrientation(bool outerLayersAcross);
  void SetPanelVibrationIncrease(bool increase) { member_->data.vibrationIncrease = increase; }
  void SetLiveDeflectionLimit(float limit) { liveLimit_ = limit; }
  void SetTotalDeflectionLimit(float limit) { totalLimit_ = limit; }
  void SetTotalDeflectionFactor(float factor) { totalFactor_ = factor; }

  // A member has one load of each type and distribution: a second one replaces it, 0 removes it. psf, lb/ft, lb or
  // kN/m2, kN/m, kN. Tributary widths of beams are feet or metres, of joists inches or mm, of panels stored lengths.
  // Over several spans live loads and snow are patterned.
  void SetAreaLoad(float magnitude, float tributaryWidth, WMemberLoadType type);
  void SetLineLoad(float magnitude, WMemberLoadType type);
  void SetPointLoad(float magnitude, float position, WMemberLoadType type);
  void ClearLoads() { member_->ClearLoads(); }

  // Gives the member the deflection limits that hold for it. False when something is missing without which there is
  // nothing to design: material, species, grade, spans.
  bool PrepareDesign();
  // True when a section was found, or the given one was checked. The results stay with the member; the texts on all
  // candidates are written in the units of this beam.
  bool Design(MErrorArray& log);
  // Supports are counted from the start of the member. A free end is one of them, with 0.
  std::vector<float> GetBearingLengths() const;  // required, by support: inches or mm
  // By support and load type, unfactored: lb or kN, negative where the support holds the member down. The member's own
  // weight is dead load.
  std::vector<std::array<float, LoadTypeCount>> GetReactions() const;

  UNIT_SYSTEM GetUnitSystem() const { return units_; }
  BeamKind GetMemberType() const { return kind_; }
  WMember& GetMember() { return *member_; }
  const WMember& GetMember() const { return *member_; }

  DesignSettings settings;

 private:
  bool IsPanel() const { return kind_ == BeamKind::FloorPanel || kind_ == BeamKind::RoofPanel; }
  bool TakesNominalSizes() const { return units_ == Imperial && !IsPanel(); }
  std::optional<DesignRefusal> FindGap() const;  // what has to be given and is not
  bool BearsItsLoads(MErrorArray& log) const;
  void PrepareLoads();
  float LongLength(float value) const;   // from feet or metres
  float ShortLength(float value) const;  // from inches or mm
  void SetSteelShape(float depth, float mass);
  void SetSpans(const PerSupport& locations, int spans, Cantilevers cantilevers);
  WLoad* FindOrAddLoad(WMemberLoadType type, WDistribution distribution, float magnitude);

  WBeam beam_;
  WJoist joist_;
  WMember* member_ = &beam_;
  BeamKind kind_ = BeamKind::RoofBeam;
  UNIT_SYSTEM units_ = DisplayUnitSystem;
  float liveLimit_ = 0, totalLimit_ = 0, totalFactor_ = 0;  // 0: the usual one
  std::array<float, 2> shape_{};                            // depth and mass in the name of a steel beam

 public:
  IMembrixBeam(const IMembrixBeam&) = delete;
};

// Dead for an unknown keyword.
WMemberLoadType ReadLoadType(const std::string& keyword);
