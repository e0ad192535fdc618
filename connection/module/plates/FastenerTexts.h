#pragma once
// Returns a short description of the fasteners of a plate for the drawing and the head of
// the report, like: 3/4 lag screw, 6 long.
#include <string>

#include "connection/module/host/ConnectorFormats.h"
#include "connection/module/plates/FastenerLayout.h"

std::string DescribeFastener(const FastenerLayout& layout, const ConnectorFormats& formats, FormatUse use);
