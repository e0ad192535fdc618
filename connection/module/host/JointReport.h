#pragma once
// The text of the results file while it is written. This call fills two values into a text of the string table, and
// indents it by 6 characters. The text already contains its line end.
//   report.Line(6, BoltText::Capacity, report.Force(capacity), ratio);
#include <cmath>
#include <string>
#include <string_view>

#include "connection/module/host/ModuleSettings.h"
#include "connection/module/host/ModuleTexts.h"

// A text that has different words in each design code.
struct CodeText {
  int us, csa;
};
namespace CodeTexts {
inline constexpr CodeText ParallelLoad{57, 50}, PerpendicularLoad{63, 49}, AngledLoad{64, 53},
    PerpendicularCapacity{66, 750}, ParallelCapacity{67, 751}, EffectiveShear{91, 770}, EffectiveShearRatio{225, 742},
    EffectiveDepth{135, 336}, ShearStrength{1077, 1078}, LoadedEdgeDistance{644, 343}, SteelGradeHint{197, 163},
    Loads{253, 248}, PlateTension{553, 473}, PlateShear{554, 474}, PlateBending{1054, 1055}, WeldDesign{558, 509};
}
inline int Choose(CodeText text, const ModuleSettings& settings) {
  return settings.IsUS() ? text.us : text.csa;
}

// The checks of a connection. The head of the report names the one that governs. The values are the
// numbers of their names in the string table.
enum class JointCheck : int {
  None = 0,
  Connection = 1250,
  MemberShear,
  NetTension,
  RowTearOut,
  GroupTearOut,
  Withdrawal,
  LateralAndWithdrawal,
  PlateTension,
  PlateShear,
  PlateBending,
  PlateFoot,
  FastenerSteel,
  SeatLength,
  Weld = 1286,
  PlateTop = 1304
};
struct GoverningJointCheck {
  JointCheck check = JointCheck::None;
  std::string plates;
  float ratio = 0;
};

struct JointReportOptions {
  bool additionalData = false;  // true: lists adjustment factors and yield values
  bool steelDesign = false;     // true: lists steel checks that pass, too
};

class JointReport {
 public:
  explicit JointReport(const ModuleSettings& settings, JointReportOptions options = {})
      : settings(settings), options(options) {}
  const ModuleSettings& settings;
  const JointReportOptions options;

  // Writes a text of the string table. These texts name the clauses of CSA O86-09. If the user designs by another
  // edition of CSA O86, its clause numbers replace them.
  template <class... A>
  void Line(int indent, int text, const A&... arguments) {
    Write(indent, Format(Clause(ModuleText(text)), arguments...));
  }
  template <class... A>
  void Line(int indent, CodeText text, const A&... arguments) {
    Line(indent, Choose(text, settings), arguments...);
  }
  void Write(int indent, std::string_view text);
  void NewLine() { text_ += '\n'; }

  // True if the report contains the checks of the steel. False if the wood is too weak for the loads and the program
  // has chosen the steel itself: then it hasn't designed the steel for these loads, so the checks would say nothing.
  bool judgesSteel = true;
  // True if the joint fails because its seat is longer than the longest side plates that fit. Without side plates along
  // the whole seat, the rest of the steel isn't designed, so the report only shows the seat.
  bool seatIsTooLong = false;

  // Sets the name of the plates to which the next checks belong.
  void BeginPlates(const std::string& name) { plates_ = name; }
  // Compares a check with the checks before it, to find the governing one: that with the greatest ratio of load to
  // resistance. Has to be called for each check that the design must pass, while the report is written.
  void Compare(JointCheck check, float ratio);
  void Compare(JointCheck check, float load, float resistance) { Compare(check, std::abs(load) / resistance); }
  const GoverningJointCheck& GetGoverning() const { return governing_; }
  // Returns the governing check of the steel: plates, welds and fasteners.
  const GoverningJointCheck& GetGoverningSteel() const { return governingSteel_; }

  bool HasInfiniteRatio() const { return hasInfiniteRatio_; }  // true if nothing resists one of the loads

  std::string Force(float kN) const { return settings.formats.Force(kN); }
  std::string Length(float mm, JointQuantity quantity) const { return settings.formats.Length(mm, quantity); }
  std::string Stress(float MPa) const;
  std::string Clause(std::string_view textOf2009) const;
  bool IsMetric() const { return settings.formats.units == Metric; }

  const std::string& GetText() const { return text_; }

 private:
  std::string text_, plates_;
  GoverningJointCheck governing_, governingSteel_;
  bool hasInfiniteRatio_ = false;
};
