#pragma once
// What the fasteners of a plate are called, in the drawing and at the head of the report: "3/4 lag screw, 6 long".
#include <string>

#include "connection/module/host/ConnectorFormats.h"
#include "connection/module/plates/FastenerLayout.h"

std::string DescribeFastener(const FastenerLayout& layout, const ConnectorFormats& formats, FormatUse use);
