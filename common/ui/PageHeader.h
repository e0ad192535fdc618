#pragma once
// The head of the printed pages of every program: emblem, title box, document, version, and date or page number.
#include <ctime>
#include <string>

#include "platform/ui/DC.h"

struct CPrintInfo;
struct WLCompanySettings;

struct PageHeader {
  std::string document;
  std::time_t time = std::time(nullptr);  // on the first page; the others have their number
  double points = 8;                      // of the lines below the boxes
  std::string versionLine = {};           // empty: that of the running program
  std::string company = {}, project = {};
  CPicture logo = {};  // of the company
  std::string caption = {};
  bool briefLater = false;  // pages behind the first one have no boxes, but the title of the section that goes on there
  std::string runningTitle = {};
};

// Any picture file, read where it lies: nothing is copied, so nothing is ever deleted. Empty where it cannot be read.
CPicture LoadLogo(const WLCompanySettings& company);
void TellUnreadableLogo(const std::string& path);

// Both in pixels of the device, whatever the mapping. Printing takes the height away from `info.drawRect`.
double GetPageHeaderHeight(CDC& dc, const PageHeader& header, int page = 1);
void PrintPageHeader(CDC& dc, CPrintInfo& info, const PageHeader& header);

// When the results in this file were made; now without a path. The user is told of a file that is gone, so ask before
// the pages are painted.
std::time_t GetTimeOfResults(const std::string& path);
std::string FormatPageDate(std::time_t time, bool withSeconds = true);  // "Dec. 26, 2026  11:52:16"

// The largest rectangle of the picture's proportions in the target, from its upper left corner.
CRect FitRect(CSize picture, const CRect& target);
