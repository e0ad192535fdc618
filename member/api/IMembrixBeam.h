#pragma once
// Designs a beam, joist or panel for other programs, without opening any window.
// Keywords and a few numbers describe the member.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

class MErrorArray;
enum class DesignRefusal : int;

enum class BeamKind : int { RoofBeam = 0, FloorBeam = 1, RoofJoist = 2, FloorJoist = 3, FloorPanel = 4, RoofPanel = 5 };

// Describes a whole member. Keywords may be in upper or lower case.
struct BeamDescription {
  std::string units = "METRIC";  // or "IMPERIAL"; any other text counts as metric
  // "ROOF BEAM" or "FLOOR BEAM", also with "BUILT-UP " in front; "ROOF JOIST" or "FLOOR JOIST"; "ROOF PANEL" or "FLOOR
  // PANEL", also with "SLAB" for "PANEL". Any other text leaves the kind as it was.
  std::string kind = "FLOOR BEAM";
  std::string material, species, grade;
  float width = 0, depth = 0;      // of one ply, see SetWidth
  float span = 0, cantilever = 0;  // feet or metres
  bool wetService = false, treated = false;
  bool laterallySupported = false;                // along its top, like all I-joists; false: only at supports
  std::string importance = "NORMAL";              // "LOW", "HIGH", "POST DISASTER", "PART 9 SNOW"
  float fireMinutes = 0, fireBoardThickness = 0;  // thickness in mm (Canada) or inches (US)
  bool outerLayersAcross = false;                 // CLT only
  // CLT floors of several spans: true if the floor carries non-structural elements, such as partitions. The vibration
  // check then permits longer spans (CSA O86 A.8.5.3).
  bool vibrationIncrease = false;
  float liveDeflectionLimit = 0, totalDeflectionLimit = 0;  // x in L/x; 0: the usual limit
  float totalDeflectionFactor = 0;                          // creep factor for permanent loads; 0: that of the settings
};

class IMembrixBeam {
 public:
  IMembrixBeam();

  void SetUp(const BeamDescription& description);
  void ResetMembers();

  void SetUnitSystem(UNIT_SYSTEM units) { units_ = units; }  // units in which the other functions take numbers
  void SetMemberType(BeamKind kind);
  void SetMaterial(const std::string& name) { member_->SetMaterial(name); }
  void SetSpecies(const std::string& name) { member_->SetSpecies(name); }
  void SetGrade(const std::string& name) { member_->SetGrade(name); }
  // In inches or mm; 0: the design searches for the value. Inches that match a listed nominal size are nominal: 2 x 10
  // means 1.5 x 9.25. Steel beams take the two numbers of their names instead: for W310x24, the width is 310 (the
  // nominal depth) and the depth is 24 (the mass per metre). In imperial units, W12x16 has the width 12 and the depth
  // 16.
  void SetWidth(float width);
  void SetDepth(float depth);
  void SetPlies(int plies) { member_->data.plies = {plies, plies}; }
  // Lengths are in feet or metres. Positions of supports count from the start of the member. If there is no support at
  // the start or at the end, the member cantilevers there.
  void SetSpan(float span, float cantilever);
  void SetSupports(float totalLength, const std::vector<float>& positions);
  void SetWetService(bool wet) { member_->data.dryService[0] = !wet; }
  void SetTreated(bool treated) { member_->data.treatment = treated ? Treatment::Preservative : Treatment::None; }
  void SetImportance(int category) { member_->data.importanceCategory = static_cast<ImportanceCategory>(category); }
  void SetFireDuration(float minutes);
  void SetFireProtection(float boardThickness);  // in mm (Canada) or inches (US)
  void SetPanelOrientation(bool outerLayersAcross);
  void SetPanelVibrationIncrease(bool increase) { member_->data.vibrationIncrease = increase; }
  void SetLiveDeflectionLimit(float limit) { liveLimit_ = limit; }
  void SetTotalDeflectionLimit(float limit) { totalLimit_ = limit; }
  void SetTotalDeflectionFactor(float factor) { totalFactor_ = factor; }

  // A member has one load of each type and distribution: a new load replaces it, and the magnitude 0 removes it.
  // Magnitudes are in psf, lb/ft and lb, or in kN/m2, kN/m and kN. Tributary widths are in feet or metres for
  // beams, and in inches or mm for joists; for panels always in mm in Canada and in inches in the US. Live and
  // snow loads are patterned over several spans.
  void SetAreaLoad(float magnitude, float tributaryWidth, WMemberLoadType type);
  void SetLineLoad(float magnitude, WMemberLoadType type);
  void SetPointLoad(float magnitude, float position, WMemberLoadType type);
  void ClearLoads() { member_->ClearLoads(); }

  // Sets the deflection limits of the member. Returns false if material, species, grade or spans
  // are missing, because a design needs them.
  bool PrepareDesign();
  // Returns true if a section was found, or if the given section was checked. The results are stored in the member.
  // Texts about the candidates are in the units of this beam.
  bool Design(MErrorArray& log);
  // Returns lengths by support, from the start of the member. A free end counts as a support too, with 0.
  std::vector<float> GetBearingLengths() const;  // required length in inches or mm
  // Returns unfactored reactions by support and load type, in lb or kN. They are negative where the support holds the
  // member down. The member's own weight is part of the dead load.
  std::vector<std::array<float, LoadTypeCount>> GetReactions() const;

  UNIT_SYSTEM GetUnitSystem() const { return units_; }
  BeamKind GetMemberType() const { return kind_; }
  WMember& GetMember() { return *member_; }
  const WMember& GetMember() const { return *member_; }

  DesignSettings settings;

 private:
  bool IsPanel() const { return kind_ == BeamKind::FloorPanel || kind_ == BeamKind::RoofPanel; }
  bool TakesNominalSizes() const { return units_ == Imperial && !IsPanel(); }
  std::optional<DesignRefusal> FindGap() const;  // the first required input that is missing
  bool BearsItsLoads(MErrorArray& log) const;
  void PrepareLoads();
  float LongLength(float value) const;   // converts feet or metres to stored units
  float ShortLength(float value) const;  // converts inches or mm to stored units
  void SetSteelShape(float depth, float mass);
  void SetSpans(const PerSupport& locations, int spans, Cantilevers cantilevers);
  WLoad* FindOrAddLoad(WMemberLoadType type, WDistribution distribution, float magnitude);

  WBeam beam_;
  WJoist joist_;
  WMember* member_ = &beam_;
  BeamKind kind_ = BeamKind::RoofBeam;
  UNIT_SYSTEM units_ = DisplayUnitSystem;
  float liveLimit_ = 0, totalLimit_ = 0, totalFactor_ = 0;  // 0: the usual value
  std::array<float, 2> shape_{};                            // depth and mass in the name of a steel beam

 public:
  IMembrixBeam(const IMembrixBeam&) = delete;
};

// Returns the load type for a keyword, or Dead if the keyword is unknown.
WMemberLoadType ReadLoadType(const std::string& keyword);
