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
  enum class Form { Other, Generation, Loads } form = Form::Other;  // open next to the plan
  bool hasPartialLoads = true;  // if the building has partial wind loads; false: the full ones are shown
  bool filtersLoads = true;     // false: the program has no such feature
  bool strict = false;          // also hides forces of the other level (allowable or strength)

  bool Shows(const WLoad& load) const;

  // What the options of the group choose.
  WDiaphragmMode GetDiaphragm() const;                        // Both or Unset if both are on, or neither
  WLateralCase GetLateralCase(WLineOrientation lines) const;  // for forces on lines; may be Governing or None
  WForceLevel GetForceLevel(WForceKind kind) const;
  bool ShowsLines(WLineOrientation lines) const;  // in plan: lines of one direction or both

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

// Returns wind or seismic; Both for governing cases.
WForceGroup GetGroupOfCase(WLateralCase lateral);
