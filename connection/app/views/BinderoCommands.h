#pragma once
// Bindero's own commands, and the views of a connection document.

namespace BinderoCommand {
enum : int {
  Units = 32770,
  Results = 32772,
  InputChanged = 32773,  // takes over what the user has typed, and designs the connection
  Method = 32775,
  DiagramFont = 32777,
  ResultsFont = 32778,
  Geometry = 32779,
  Details = 32781,
  Diagram = 32782,
  Accept = 32783,
  Tips = 32785,
  StandardOnline = 32789,
  EditSettings = 32793,
  ExportDXF = 32796,
  AdditionalData = 32809,
  SteelDesign = 32813,
  EditResults = 32816,
  Welcome = 32824,
  DesignStandard = 32825,
  VideoTutorials = 32834,
  Changes = 32835,
  Update = 32836,
  SaveAsPdf = 32850,
  Supplement = 32966,
  Help = 57668,
};
}

// The views of a document. It has at most one of each.
enum class ViewNumber : int { Geometry = 0, Materials = 1, Diagram = 3, Results = 4, Method = 5 };
