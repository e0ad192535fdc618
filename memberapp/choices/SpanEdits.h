#pragma once
// Inserts, changes and removes spans of a beam. Supports that remain keep their data and their notches.
#include "member/model/WSupportingMember.h"

// Inserts a span behind the span `after`, or as the first one if `after` is -1. Its new support is a copy of another
// interior support, or of `model` if there is none.
void InsertSpan(WMember& beam, int after, float length, const WSupportingMember& model);
void ResizeSpan(WMember& beam, int span, float length);
void RemoveSpan(WMember& beam, int span, const WSupportingMember& model);
void SetCantilevers(WMember& beam, Cantilevers cantilevers, const WSupportingMember& model);
