#pragma once
// Counts the report's pages of details that plan checkers rarely ask for. The first
// page names the switches that leave them out.
#include <set>
#include <string>

#include "layoutapp/report/ReportSections.h"

class DetailPages {
 public:
  explicit DetailPages(const BuildingReportInput& input) : input_(input) {}

  void Count(const SectionRow& section, const DocumentSection& written);
  std::string Describe() const;  // empty if they fill less than a page

 private:
  const BuildingReportInput& input_;
  double lines_ = 0;
  std::set<ReportSwitch> switches_;
};
