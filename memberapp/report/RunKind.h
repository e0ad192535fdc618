#pragma once
// What a run of a beam or column document makes. The kind of report depends on it.

enum class RunKind { Check, Search, SpanTable, WebHoleTable };

constexpr bool IsTable(RunKind kind) {
  return kind == RunKind::SpanTable || kind == RunKind::WebHoleTable;
}
