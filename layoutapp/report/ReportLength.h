#pragma once
// Counts the pages that the report fills with details which plan checkers rarely ask for. The first page names
// the switches that leave out these details.
#include <set>
#include <string>

#include "layoutapp/report/ReportSections.h"

class DetailPages {
 public:
  explicit DetailPages(const BuildingReportInput& input) : input_(input) {}

  void Count(const SectionRow& section, const DocumentSection& written);
  // Says how many pages the details fill, and how to leave them out. Empty if the details fill less than a page.
  std::string Describe() const;

 private:
  const BuildingReportInput& input_;
  double lines_ = 0;
  std::set<ReportSwitch> switches_;
};
