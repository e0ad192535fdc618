#pragma once
// The site of the building: wind, earthquakes and soil, and how the building resists them.
#include "common/ui/BoundField.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"

class WLDocument;

class WSSiteDlg : public CDialog {
 public:
  WSSiteDlg(CWnd* parent, const WStructure& structure, const LayoutSettings& settings, bool hasGeneratedLoads);

  WBuildingSite GetSite() const { return draft_.GetResult(); }
  bool HasChanged() const { return GetSite() != draft_.first; }
  bool RenewsLoads() const { return renewsLoads_; }

 protected:
  bool OnInitDialog() override;
  void OnOK() override;
  bool OnHelpInfo(int) override { return ShowHelp("site"); }

 private:
  SiteDraft draft_;
  SiteRows wind_ = GetWindRows(), seismic_ = GetSeismicRows();
  BoundFields fields_{*this};
  bool hasGeneratedLoads_, renewsLoads_ = false;
};

void EditSite(WLDocument& document);
