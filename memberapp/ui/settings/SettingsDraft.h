#pragma once
// What the settings sheet of Membrix edits: one copy of all settings, which takes effect only after OK.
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
  // True: the plies of the document's column do not act together. The page with design settings then only offers to
  // calculate lateral buckling with the width of a single ply.
  bool singlePlyWidthOnly = false;
  bool newProject = false;                    // true: the project page asks for the file of a new project
  std::optional<ConceptViewDraft> view = {};  // empty unless a concept is open
  std::string projectPath = {};
  int maxOpenFiles = 10;
  unsigned savedAsDefault = 0;  // pages that the user saved as default: bits of SettingsPage

  // Returns references to the settings in this draft, for the pages that edit them.
  operator EditedSettings();

  // Copies those settings that the document stores in its member instead of among its settings.
  void TakeFromMember(const WMember& member);
  // Call this after a change of the unit system. Converts the size of the plan's area and the snap distance, to which
  // gridlines are rounded, to round numbers in the new units.
  void FollowUnitSystem(UNIT_SYSTEM former);
};

// Converts the size of the plan's area and the snap distance to round numbers in the new units.
ConceptViewOptions ConvertViewOptions(ConceptViewOptions options, UNIT_SYSTEM former, UNIT_SYSTEM now);

// Copies the design settings that are on the page of default values.
void CopyDefaultPageValues(const WGravityDesignSettings& from, WGravityDesignSettings& to);
// Copies the design settings that aren't on the page for design settings, so that they stay when the user resets this
// page. These are the values on the page of default values, those that are chosen with the spans, bearings and loads of
// a member, and the rules of California, which no form shows.
void CopyValuesOfOtherForms(const WGravityDesignSettings& from, WGravityDesignSettings& to);
