#pragma once
// The headers of printed pages, which all documents have.
#include "common/ui/PageHeader.h"

class WSDocument;

PageHeader MakePageHeader(const WSDocument& document);  // returns a header with title, company, project and logo
