#pragma once
// Changes the spans of a beam. Supports and notches stay at the places where they belong.
#include "member/model/WSupportingMember.h"

// `model`: a new support is a copy of this one, unless there are other interior supports to copy.
void InsertSpan(WMember& beam, int after, float length, const WSupportingMember& model);  // after -1: as the first
void ResizeSpan(WMember& beam, int span, float length);
void RemoveSpan(WMember& beam, int span, const WSupportingMember& model);
void SetCantilevers(WMember& beam, Cantilevers cantilevers, const WSupportingMember& model);
