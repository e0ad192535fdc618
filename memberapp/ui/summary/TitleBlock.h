#pragma once
// The head of the summary: logos, company and project.
#include <ctime>
#include <vector>

#include "common/settings/CompanySettings.h"
#include "common/settings/ProjectSettings.h"
#include "common/ui/pages/PageStrips.h"

struct TitleBlock {
  WLCompanySettings company;
  WLProjectSettings project;
  std::string documentName;
  std::time_t time = 0;
  std::vector<CPicture> programLogos = {};
  CPicture companyLogo = {};
  std::string notice = {};  // above all else: that the results are outdated
};

std::vector<CPicture> LoadProgramLogos();  // of the edition, some have three; else the standard one

// Company and project stand beside the logos where the edition says so, else in a panel of their own.
PageStrip LayOutTitleBlock(CDC& dc, const TitleBlock& block, double width, double points);
PageStrip LayOutCompanyAndProject(CDC& dc, const TitleBlock& block, double left, double right, double points);
