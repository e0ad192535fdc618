#include "memberapp/report/sections/ReportHeader.h"

#include <algorithm>

#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "common/text/TextTools.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "platform/core/Path.h"

namespace {

std::string GetProgramTitle() {
  if (IsStandardEdition()) return "F e n d r a l   M E M B R I X -  Software for Wood Design";
  return "Fendral® Membrix for " + GetEditionRow(GetEdition().edition).displayName;
}

std::string GetVersionLine() {
  const ProgramVersion& version = GetProgramVersion();
  if (version.productName.empty()) return "";
  return (IsStandardEdition() ? version.productName : GetEditionProductName()) + " " + version.versionText;
}

// Centres a text, and moves it to the left by `shift` characters.
std::string Centred(const std::string& text, int width, int shift = 0) {
  return std::string(std::max((width - static_cast<int>(CharacterCount(text))) / 2 - shift, 0), ' ') + text;
}

void WriteCompanyAndProject(const WSSettings& settings, ReportSection& out) {
  const WLCompanySettings& company = settings.company;
  const std::string* companyLines[] = {&company.Name, &company.Address, &company.Phone, &company.Fax};
  out.Write("                COMPANY              |                PROJECT\n");
  for (size_t i = 0; i < std::size(companyLines); ++i) {
    const std::string& project = settings.project.Lines[i];
    if (!companyLines[i]->empty() || !project.empty()) out.Print(" %-36.36s| %-36.36s\n", *companyLines[i], project);
  }
}

}  // namespace

std::string GetDesignCodeName(const WGravityDesignSettings& gravity) {
  if (IsCanada()) return Format("CSA-O86-%02d", gravity.O86Version % 100);
  return Format("TQR %d", GetEdition().tqrSince2018 ? GetTQRYear(gravity) : 2015);
}

// Returns the document's title as the text file of a report has it, at the beginning of its second line.
static std::string GetTitleCell(const std::string& documentPath) {
  return Format("%-25.25s", GetFileTitle(documentPath));
}

void RenameListing(std::string& listing, const std::string& from, const std::string& to) {
  const std::string old = GetTitleCell(from);
  const size_t line = listing.find('\n');
  if (line != std::string::npos && listing.compare(line + 1, old.size(), old) == 0)
    listing.replace(line + 1, old.size(), GetTitleCell(to));
}

void WriteListingHeader(const ReportInput& input, ReportSection& out, const ListingHeaderForm& form) {
  WriteListingHeader(input.settings, input.documentPath, out, form);
}

void WriteListingHeader(const WSSettings& settings, const std::string& documentPath, ReportSection& out,
                        const ListingHeaderForm& form) {
  const int width = form.wide ? 90 : 83;
  out.Print("%s\n", Centred(GetProgramTitle(), width - 1));
  out.Print("%s%-41s%*s\n", GetTitleCell(documentPath), Centred(GetVersionLine(), 41, form.wide ? 0 : 4), width - 66,
            FormatDateStamp());
  if (form.companyAndProject) {
    out.AddRule('_', width);
    WriteCompanyAndProject(settings, out);
  }
  out.AddRule('_', width);
}

void PrintSpanHeader(const ReportInput& input, ReportSection& out, SpanHeaderLabel label) {
  const WMember& member = input.member;
  const int spans = member.GetSpanCount();
  const bool labelled = label == SpanHeaderLabel::LoadCombination;
  out.Write("          |    ");
  for (int span = 0; span < spans; ++span)
    out.Print(" %6.2f  ", InReportUnit(ReportUnit::Length, member.GetDesignSpanLength(span, !input.IsUpright())));
  out.Print("%s\n", GetUnitText(ReportUnit::Length));
  out.Print("%-10s|    =%s\n", labelled ? "   Load" : "", std::string(SupportColumnWidth * spans, '='));
  out.Print("%-10s|    ", labelled ? "   Comb." : "");
  for (int support = 0; support <= spans; ++support)
    out.AddCell(member.IsFreeEnd(support) ? "" : "^", -SupportColumnWidth);
  out.Print("\n----------|%s\n", std::string(SupportColumnWidth * spans + 10, '-'));
}

int GetSupportTableWidth(const ReportInput& input) {
  return SupportColumnWidth * input.member.GetSpanCount() + 21;
}
