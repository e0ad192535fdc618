#pragma once
// What the settings sheet of Membrix edits: one copy of all settings, which counts only after OK.
#include <optional>

#include "common/app/ui/settings/SettingsPage.h"
#include "memberapp/ui/settings/ConceptViewDraft.h"

class WMember;

namespace SettingsPage {
enum : unsigned { Preferences = 0x4, View = 0x40, Notes = 0x80, Design = 0x100, Defaults = 0x200, All = 0x7FF };
}

struct SettingsDraft {
  WSSettings settings;
  bool hasDocument = false;
  bool singlePlyWidthOnly = false;            // the plies of the document's column do not act together
  bool newProject = false;                    // the project page asks for the file of one
  std::optional<ConceptViewDraft> view = {};  // while a concept is open
  std::string projectPath = {};
  int maxOpenFiles = 10;
  unsigned savedAsDefault = 0;  // bits of SettingsPage

  operator EditedSettings();  // what all pages take; refers to this draft

  // The settings that a member holds itself.
  void TakeFromMember(const WMember& member);
  void FollowUnitSystem(UNIT_SYSTEM former);  // viewing area and snap become round numbers of the new one
};

// Viewing area and snap become round numbers of the other units.
ConceptViewOptions ConvertViewOptions(ConceptViewOptions options, UNIT_SYSTEM former, UNIT_SYSTEM now);

// The values of the design settings that stand on the page of default values.
void CopyDefaultPageValues(const WGravityDesignSettings& from, WGravityDesignSettings& to);
// These, those that are chosen with the spans, the bearings and the loads of a member, and the rules of California,
// which no form shows. The page says that it takes a member's temperature along.
void CopyValuesOfOtherForms(const WGravityDesignSettings& from, WGravityDesignSettings& to);
