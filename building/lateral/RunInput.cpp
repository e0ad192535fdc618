#include "building/lateral/RunInput.h"

RunAnswer GetAnswer(const RunAnswers& answers, const OpenQuestion& question) {
  const auto given = answers.find(question.question);
  return given == answers.end() ? question.safe : given->second;
}
