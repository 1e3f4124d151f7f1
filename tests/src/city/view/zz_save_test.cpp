#include "src/city/rules/city_bot.h"
#include "src/city/rules/city_save.h"
#include <gtest/gtest.h>
TEST(Zz, Save) { Files::set_user_folder("/tmp/v/u"); CityWorld town(8); CityBot::play(town, 700 * 8.0); town.called = "Amberby"; CitySave save; save.keep(town, 1798750000); }
