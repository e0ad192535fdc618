#pragma once
// Prints the header on the pages of every program. It contains emblem, title box, document,
// version, and the date or the page number.
#include <ctime>
#include <string>

#include "platform/ui/DC.h"

struct CPrintInfo;
struct WLCompanySettings;

struct PageHeader {
  std::string document;
  std::time_t time = std::time(nullptr);  // printed on the first page; others have a page number
  double points = 8;                      // font size of the lines below the boxes
  std::string versionLine = {};           // empty: the version of the running program
  std::string company = {}, project = {};
  CPicture logo = {};                     // company logo
  std::string notice = {}, caption = {};  // two lines below the boxes; empty ones take no room
  // True: pages after the first one have no boxes, but the title of the section that continues there.
  bool briefLater = false;
  std::string runningTitle = {};
};

// Reads the company logo from its own place, without copying the file. Returns an
// empty picture if the file can't be read.
CPicture LoadLogo(const WLCompanySettings& company);
void TellUnreadableLogo(const std::string& path);

// GetPageHeaderHeight returns the height that PrintPageHeader needs, in device pixels.
// PrintPageHeader reduces `info.drawRect` by this height.
double GetPageHeaderHeight(CDC& dc, const PageHeader& header, int page = 1);
void PrintPageHeader(CDC& dc, CPrintInfo& info, const PageHeader& header);

// Returns the time at which the results in a file were made, or the present time without a path. If the file is
// missing, the user is told, so call this before the pages are painted.
std::time_t GetTimeOfResults(const std::string& path);
std::string FormatPageDate(std::time_t time, bool withSeconds = true);  // as in Dec. 26, 2026  11:52:16

// Returns the largest rectangle with the proportions of the picture that fits
// into the target, in its upper left corner.
CRect FitRect(CSize picture, const CRect& target);
