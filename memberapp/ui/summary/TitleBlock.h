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
  std::string notice = {};  // shown above everything else if the results are outdated
};

// Returns up to three logos of the edition, or the standard logo.
std::vector<CPicture> LoadProgramLogos();

// Returns the top part of the page, with the logos. In some editions company and project are next to the
// logos, in others they have their own panel.
PageStrip LayOutTitleBlock(CDC& dc, const TitleBlock& block, double width, double points);
PageStrip LayOutCompanyAndProject(CDC& dc, const TitleBlock& block, double left, double right, double points);
