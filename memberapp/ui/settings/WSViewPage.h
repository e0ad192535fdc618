#pragma once
#include "memberapp/ui/settings/SettingsDraft.h"

namespace ViewForm {
enum : int {
  Form = 2,
  WindowName = 1092,
  AreaNorthSouth = 4609,
  AreaEastWest = 4613,
  SnapNorthSouth = 4611,
  SnapEastWest = 4615,
  MemberNames = 4622,
  GroupNames = 4623,
  SnappedCoordinate = 4624,
  GridElevations = 1093,
};
}

// The page "View": the size of the area that the plan shows, the snap distance for new gridlines, and the labels.
class WSViewPage : public WSSettingsPage {
 public:
  explicit WSViewPage(SettingsDraft& draft);

 protected:
  void Exchange(CDataExchange& exchange) override;
  void ShowRules() override;
  void Reset() override;
  void OnOK() override;

 private:
  ConceptViewDraft& view_;
  bool areaChanged_ = false;
};
