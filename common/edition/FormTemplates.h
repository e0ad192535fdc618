#pragma once
// Chooses the form templates for the country and the edition of the program.

int BeamFormTemplateId();
int ColumnFormTemplateId();
int DefaultSettingsPageTemplateId();
int DesignSettingsPageTemplateId();

// Returns the least width of a member that can be entered: 12 mm, in stored units.
float MinimumMemberWidth();
