#pragma once
// Asks where the pages of a view go, and offers the name and folder of its document.
#include <string>

class CView;

// "PDF files (*.pdf)", ".pdf". Empty when the user goes back.
std::string AskWhereToSave(CView& view, const std::string& filter, const std::string& ending);

void AskAndSaveAsPdf(CView& view);
