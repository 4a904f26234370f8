/*
 * Turns an amount from a fight skill's row into a number, where a placeholder stands for one of
 * the values held by the skill itself.
 */
#include "sandbox/fights/Skills.h"

#include <stdexcept>

#include "engine/base/Utf8.h"
#include "foundation/ConfigTables.h"

static const ConfigTables<FightSkillConfig> fightSkillTable;

namespace Sandbox {

float Skill::Amount(const std::string& text) const {
  if (text.empty()) return 0;
  if (text == "{0}") return values[0];
  if (text == "{1}") return values[1];
  float amount = 0;
  if (!Utf8::ParseNumber(text, amount))
    throw std::runtime_error("fight skill " + std::to_string(row->Id) + " has the amount " + text);
  return amount;
}

}  // namespace Sandbox
