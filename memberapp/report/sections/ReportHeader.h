#pragma once
// The head of the text files (reports and the listing of the analysis), and that
// of tables with a column for each support.
#include "memberapp/report/Report.h"

struct WGravityDesignSettings;
struct WSSettings;

// Returns a name like "TQR 2018" or "CSA-O86-19".
std::string GetDesignCodeName(const WGravityDesignSettings& gravity);

// Has to be called after a document was saved under another name. Replaces the title of the document in the header of
// `listing`, the text of a finished report. `from`, `to`: old and new path of the document.
void RenameListing(std::string& listing, const std::string& from, const std::string& to);

struct ListingHeaderForm {
  bool wide = false;
  bool companyAndProject = true;
};
void WriteListingHeader(const ReportInput& input, ReportSection& out, const ListingHeaderForm& form = {});
void WriteListingHeader(const WSSettings& settings, const std::string& documentPath, ReportSection& out,
                        const ListingHeaderForm& form = {});

// Tables by support have a header with the spans between the reaction points, and with a mark under each support.
// Values end two characters behind their mark.
inline constexpr int SupportLabelWidth = 10, SupportValueWidth = 7, SupportColumnWidth = 9;
enum class SpanHeaderLabel { None, LoadCombination };
void PrintSpanHeader(const ReportInput& input, ReportSection& out, SpanHeaderLabel label = SpanHeaderLabel::None);
int GetSupportTableWidth(const ReportInput& input);
