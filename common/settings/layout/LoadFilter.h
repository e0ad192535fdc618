#pragma once
// Whether a view shows a load, by the choices of the user.
#include "common/loads/WLoad.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/settings/layout/LoadDisplay.h"

struct LoadFilter {
  const LoadDisplay& display;
  const LayoutDesignSettings& design;
  LoadDisplay::Group group = LoadDisplay::Plan;
  WFaceIndex face = WFaceIndex::South;                              // of the building on which the load is drawn
  enum class Form { Other, Generation, Loads } form = Form::Other;  // beside the plan
  bool hasPartialLoads = true;  // the building, of wind; else the full ones are shown
  bool filtersLoads = true;     // a feature of the program
  bool strict = false;          // forces of the other level are hidden too

  bool Shows(const WLoad& load) const;

  // What the options of the group choose.
  WDiaphragmMode GetDiaphragm() const;                        // Both or Unset where both are on, or neither
  WLateralCase GetLateralCase(WLineOrientation lines) const;  // of forces on lines; Governing, or None
  WForceLevel GetForceLevel(WForceKind kind) const;
  bool ShowsLines(WLineOrientation lines) const;  // in plan, of one direction or both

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

// Wind or seismic; Both for governing cases.
WForceGroup GetGroupOfCase(WLateralCase lateral);
