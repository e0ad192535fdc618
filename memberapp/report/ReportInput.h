#pragma once
// The data from which all parts of a report are written: a designed member, its
// settings, and values that several parts need.
#include <string>

#include "common/settings/WSSettings.h"
#include "member/model/WSupportingMember.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/Report.h"
#include "memberapp/report/RunKind.h"

enum class FireMethod;

int GetTQRYear(const WGravityDesignSettings& gravity);

// While this object exists, numbers are written with the units and formats of its settings: destroy it after building
// the reports. It refers to `member` and `settings`, which have to exist as long.
struct ReportInput {
  ReportInput(const WMember& designed, const WSSettings& settings, RunKind kind,
              ReportMedium medium = ReportMedium::File, std::string documentPath = {});

  const WMember& member;
  const WSSettings& settings;
  const WGravityDesignSettings& gravity;
  const RunKind kind;
  const ReportMedium medium;
  const std::string documentPath;

  // The design of the checked section. In a search or a table it is that of the first section in the list,
  // or an empty record if no section passes.
  // The modification factors and the grade in this record are those with which the section was checked. This may be
  // another grade than the one entered: stud grade that is too wide gets the values of No.3.
  const WDesign& design;
  const MemberDesignData& designData;
  const MemberDesignData* const fireDesignData;  // checks of what remains after a fire; null without fire design
  const WAnalysis& analysis;                     // has no results if the run made a span table or a web hole table
  const DBMaterial& material;
  const DBSection& section;  // the size of one ply; empty while no section is chosen

  bool IsGraphical() const { return medium == ReportMedium::Page; }
  bool IsDesignMode() const { return kind != RunKind::Check; }
  bool SectionFails() const { return !member.results.passed; }
  int GetRuleWidth() const { return IsCLTWallPanel() ? 90 : 83; }
  int GetCodeYear() const;  // returns the year of the TQR edition
  int GetO86Year() const { return gravity.O86Version; }

  Usage GetUsage() const { return member.data.usage; }
  bool Is(MaterialType type) const { return material.materialType == type; }
  bool Is(ProductCode product) const { return material.productCode == product; }
  bool IsUpright() const;  // true for columns, studs and wall panels
  bool IsBeamUsage() const { return GetUsage() == Usage::Beam || GetUsage() == Usage::RoofBeam; }
  bool IsJoistUsage() const { return GetUsage() == Usage::FloorJoist || GetUsage() == Usage::RoofJoist; }
  bool IsCLTWallPanel() const { return Is(MaterialType::CLT) && GetUsage() == Usage::WallPanel; }
  bool IsEditionIJoistMember() const;  // true for an I-joist, if the edition has product data for I-joists
  // True for SCL, I-joists, steel and CLT. Their checks compare forces and moments with resistances, not stresses.
  bool IsProductMaterial() const;
  bool IsPinnedTruss() const;
  bool HasOpenWeb() const;
  // True if the member has openings, and this edition checks openings in its material.
  bool HasOpenings() const;
  bool HasBuiltUpFastener() const { return member.data.builtUpFastener != BuiltUpFastener::NoPlies; }
  bool IsBuiltUp() const { return HasBuiltUpFastener() && designData.plies > 1; }
  bool HasPlies() const;  // true if the member has several plies; in a search: if it may have several

  bool IncludesSelfWeight() const { return !settings.analysis.ManualSelfWeight; }
  float GetSelfWeight() const;  // own weight per length of the designed section; 0 if the own weight isn't included
  // Returns the part of the own weight that bends the member. It is less than the whole for some sloped joists from a
  // concept.
  float GetBendingSelfWeight() const;

  // Return the name or number of a load combination as reports show it. `entry`: its index; without a combination
  // (-1) the name is empty and the number 0.
  const std::string& GetCombinationName(int entry) const;
  const std::string& GetServiceCombinationName(int entry) const;
  int GetCombinationNumber(int entry) const;  // returns the same number for all positions of the moving load
  bool HasMovingLoad() const { return analysis.firstMovingLoadCombination >= 0; }

  FireMethod GetFireMethod() const;
  bool NeedsFireCheck() const;          // true if sides are exposed to fire
  bool HasResidualFireSection() const;  // true if the section that remains after the fire is checked
  bool IsComponentAdditiveUsable() const { return member.data.fireDesign.limitStatus == FramingLimit::None; }

  // True if vibration is checked by the method for I-joists, which includes the floor assembly.
  bool UsesIJoistVibrationCheck() const;
  bool VibrationApplies() const;  // true if the vibration-controlled span of CSA O86 or the NBC is checked
  bool HasPanelVibration() const;

  bool AllSupportsBrace() const;
  bool HasReinforcement() const;  // true if an I-joist is reinforced at a cantilever
  bool AllSupportsNonWood() const;
  bool AllSupportsUnsized() const;  // true if no bearing width was entered
  bool ShowsCapacityAsAreaLoad() const;
  bool HasSupportBearingValues() const;  // true if point loads above a support were checked, and are shown

 private:
  AppliedSettings applied_;
};
