#pragma once
// What the printed pages of every document say of it.
#include "common/ui/PageHeader.h"

class CView;
class WSDocument;
struct WLCompanySettings;

PageHeader MakePageHeader(const WSDocument& document);  // with its title, company, project and logo

// Any picture file, read where it lies: nothing is copied, so nothing is ever deleted. Empty where it cannot be read.
CPicture LoadLogo(const WLCompanySettings& company);

void AskAndSaveAsPdf(CView& view);  // offers the name and folder of its document
