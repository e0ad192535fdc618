#pragma once
// What the printed pages of every document say of it.
#include "common/ui/PageHeader.h"

class WSDocument;

PageHeader MakePageHeader(const WSDocument& document);  // with its title, company, project and logo
