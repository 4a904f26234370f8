/*
 * Compares the arguments of a command, still texts, with the parameter types that the client's
 * rows declare. Each row of the right name is tried until one fits.
 */
#include "sandbox/Rows.h"

#include <cstdio>

#include "engine/base/Utf8.h"
#include "net/Command.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

// Kinds without a case of their own are read as three numbers, such as (1;2;3).
bool IsOfType(const TypeInfo& type, const std::string& text) {
  int32_t number, x, y, z;
  int64_t longNumber;
  switch (type.kind) {
    case Kind::String: return true;
    case Kind::Bool: return text == "True" || text == "False";
    case Kind::Int32:
    case Kind::Enum: return Utf8::ParseNumber(text, number);
    case Kind::Int64: return Utf8::ParseNumber(text, longNumber);
    default: return std::sscanf(text.c_str(), "(%d;%d;%d)", &x, &y, &z) == 3;
  }
}

// Takes a copy of the arguments, because the fixed ones are cut off its end before the rest is
// matched. With "1,2" fixed, the arguments 7,1,2 leave 7 for the parameters.
std::string CheckRow(const CommandRow& row, Words arguments) {
  for (auto fixed = Utf8::Split(row.options.fixed, ','); !fixed.empty(); fixed.pop_back()) {
    if (arguments.empty() || arguments.back() != fixed.back()) return "the fixed arguments differ";
    arguments.pop_back();
  }
  // A single empty text travels like no argument at all.
  if (arguments.empty() && row.parameters.size() == 1 && row.parameters[0]->kind == Kind::String)
    arguments.push_back("");
  size_t next = 0;
  for (size_t i = 0; i < row.parameters.size(); ++i) {
    const TypeInfo& type = *row.parameters[i];
    bool list = type.kind == Kind::List, last = i + 1 == row.parameters.size();
    if (!list && next == arguments.size()) return "too few arguments";
    // A list or a last text takes all that is left, as in Arguments::Next. For a number and a
    // text, 5,a,b gives 5 to the first and both a and b to the second.
    size_t end = list || (last && type.kind == Kind::String) ? arguments.size() : next + 1;
    for (; next < end; ++next) {
      if (!IsOfType(list ? type.element() : type, arguments[next]))
        return "wrong: " + arguments[next];
    }
  }
  return next < arguments.size() ? "too many arguments" : "";
}

}  // namespace

// Several rows may share a name, and one that fits is enough. If none does, the problem of the
// last one tried is returned. A name without any row gives an empty text, so the caller has to
// notice unknown commands itself.
std::string CheckCommand(const std::string& cmd, const Words& arguments) {
  std::string problem;
  for (const CommandRow* row : CommandRow::All()) {
    auto isNamed = [&](const char* name) { return name && cmd == name; };
    const auto& options = row->options;
    // A cmd in the options replaces the method's name, while cmdV2 is accepted besides. Either may
    // be null, which isNamed has to rule out before comparing.
    if (!isNamed(options.cmd ? options.cmd : row->method) && !isNamed(options.cmdV2)) continue;
    problem = CheckRow(*row, arguments);
    if (problem.empty()) break;
  }
  return problem;
}

}  // namespace Sandbox
