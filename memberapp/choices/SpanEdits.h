#pragma once
// Changes of a beam's spans that keep its supports and notches with the places where they belong.
#include "member/model/WSupportingMember.h"

// `model`: what a new support is like, unless there are other interior ones.
void InsertSpan(WMember& beam, int after, float length, const WSupportingMember& model);  // after -1: as the first
void ResizeSpan(WMember& beam, int span, float length);
void RemoveSpan(WMember& beam, int span, const WSupportingMember& model);
void SetCantilevers(WMember& beam, Cantilevers cantilevers, const WSupportingMember& model);
