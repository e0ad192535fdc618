#pragma once
// All that the sections of a report read: a designed member, its settings, and what several sections need to know of
// them.
#include <string>

#include "common/settings/WSSettings.h"
#include "member/model/WSupportingMember.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/Report.h"
#include "memberapp/report/RunKind.h"

enum class FireMethod;

int GetTQRYear(const WGravityDesignSettings& gravity);

// While it lives, numbers are written in the units and formats of its settings: build the reports and let it go. It
// refers to the member and the settings, and is handed on as a constant.
struct ReportInput {
  ReportInput(const WMember& designed, const WSSettings& settings, RunKind kind,
              ReportMedium medium = ReportMedium::File, std::string documentPath = {});

  const WMember& member;
  const WSSettings& settings;
  const WGravityDesignSettings& gravity;
  const RunKind kind;
  const ReportMedium medium;
  const std::string documentPath;

  // The checked section; in a search or a table, the first one listed. Empty records where there is none.
  const WDesign& design;  // with the factors and the grade in force
  const MemberDesignData& designData;
  const MemberDesignData* const fireDesignData;  // the same checks of the residual section; null without
  const WAnalysis& analysis;                     // without results in a table
  const DBMaterial& material;
  const DBSection& section;  // one ply of the member's own; empty while it is open

  bool IsGraphical() const { return medium == ReportMedium::Page; }
  bool IsDesignMode() const { return kind != RunKind::Check; }
  bool SectionFails() const { return !member.results.passed; }
  int GetRuleWidth() const { return IsCLTWallPanel() ? 90 : 83; }
  int GetCodeYear() const;  // of the TQR
  int GetO86Year() const { return gravity.O86Version; }

  Usage GetUsage() const { return member.data.usage; }
  bool Is(MaterialType type) const { return material.materialType == type; }
  bool Is(ProductCode product) const { return material.productCode == product; }
  bool IsUpright() const;  // columns, studs and wall panels
  bool IsBeamUsage() const { return GetUsage() == Usage::Beam || GetUsage() == Usage::RoofBeam; }
  bool IsJoistUsage() const { return GetUsage() == Usage::FloorJoist || GetUsage() == Usage::RoofJoist; }
  bool IsCLTWallPanel() const { return Is(MaterialType::CLT) && GetUsage() == Usage::WallPanel; }
  bool IsEditionIJoistMember() const;  // an I-joist that brings its own product data
  bool IsProductMaterial() const;      // checked by forces, not by stresses
  bool IsPinnedTruss() const;
  bool HasOpenWeb() const;
  bool HasOpenings() const;  // that are checked
  bool HasBuiltUpFastener() const { return member.data.builtUpFastener != BuiltUpFastener::NoPlies; }
  bool IsBuiltUp() const { return HasBuiltUpFastener() && designData.plies > 1; }
  bool HasPlies() const;  // in a search: may have

  bool IncludesSelfWeight() const { return !settings.analysis.ManualSelfWeight; }
  float GetSelfWeight() const;         // per length, of the designed section; 0 when it is not included
  float GetBendingSelfWeight() const;  // what of it the design took as a load

  // The design's entries of the analysis as a report names them. No entry: an empty text, 0.
  const std::string& GetCombinationName(int entry) const;
  const std::string& GetServiceCombinationName(int entry) const;
  int GetCombinationNumber(int entry) const;  // all positions of the moving load share theirs
  bool HasMovingLoad() const { return analysis.firstMovingLoadCombination >= 0; }

  FireMethod GetFireMethod() const;
  bool NeedsFireCheck() const;          // by its exposed sides
  bool HasResidualFireSection() const;  // and so by what the fire leaves of it
  bool IsComponentAdditiveUsable() const { return member.data.fireDesign.limitStatus == FramingLimit::None; }

  bool UsesIJoistVibrationCheck() const;  // of the whole floor assembly
  bool VibrationApplies() const;          // the vibration-controlled span of CSA O86 or the NBC
  bool HasPanelVibration() const;

  bool AllSupportsBrace() const;
  bool HasReinforcement() const;  // an I-joist, beside a cantilever
  bool AllSupportsNonWood() const;
  bool AllSupportsUnsized() const;  // no bearing width was entered
  bool ShowsCapacityAsAreaLoad() const;
  bool HasSupportBearingValues() const;  // point loads over a support were checked, and are shown

 private:
  AppliedSettings applied_;
};
