#pragma once
// Asks where to save the pages of a view. Suggests the name and folder of its document.
#include <string>

class CView;

// Returns the chosen path, or an empty text if the user cancels. Arguments are, for
// example, "PDF files (*.pdf)" and ".pdf".
std::string AskWhereToSave(CView& view, const std::string& filter, const std::string& ending);

// `content`: what the view shows, if other views of the document can be saved too. The suggested name contains it, so
// that none of them replaces another.
void AskAndSaveAsPdf(CView& view, const std::string& content = {});
