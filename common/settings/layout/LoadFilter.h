#pragma once
// Decides whether a view shows a load, by the user's choices.
#include "common/loads/WLoad.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/settings/layout/LoadDisplay.h"

struct LoadFilter {
  const LoadDisplay& display;
  const LayoutDesignSettings& design;
  LoadDisplay::Group group = LoadDisplay::Plan;
  WFaceIndex face = WFaceIndex::South;                              // face of the building on which the load is drawn
  enum class Form { Other, Generation, Loads } form = Form::Other;  // the form that is open next to the plan
  bool hasPartialLoads = true;  // false: the building has no partial wind loads, and full ones are shown instead
  bool filtersLoads = true;     // false: the program can't hide loads by type
  bool strict = false;          // true: hides forces of the level (allowable or strength) that isn't chosen

  bool Shows(const WLoad& load) const;

  // Return what the user has chosen with the options of the group.
  WDiaphragmMode GetDiaphragm() const;                        // Both if rigid and flexible are on, Unset if neither is
  WLateralCase GetLateralCase(WLineOrientation lines) const;  // for forces on shear lines; may be Governing or None
  WForceLevel GetForceLevel(WForceKind kind) const;
  bool ShowsLines(WLineOrientation lines) const;  // true if loads on lines of this direction are shown

 private:
  bool IsOn(LoadOption option) const { return display.Shows(group, option); }
  bool ShowsKind(const WLoad& load) const;
  bool ShowsType(const WLoad& load) const;
  bool ShowsPattern(WLoadPattern pattern, WLineOrientation lines) const;
  bool ShowsCase(const WLoad& load, WLineOrientation lines) const;
  bool ShowsVerticalLoad(const WLoad& load, WLateralCase chosen) const;
  bool ShowsCaseSlot(const WLoad& load) const;
  bool ShowsFullOrPartial(const WLoad& load, bool inEveryCase) const;
  bool ShowsWindSide(const WLoad& load, WLineOrientation lines) const;
  bool ShowsFace(const WLoad& load, WLateralCase chosen) const;
  bool ShowsDirection(const WLoad& load, WLineOrientation lines) const;
  WWindSide GetWindSide(WLineOrientation lines) const;
};

// Returns whether a lateral case is one of wind or of earthquakes; Both for governing cases.
WForceGroup GetGroupOfCase(WLateralCase lateral);
