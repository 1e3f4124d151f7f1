#pragma once

#include "engine/base/value.h"

#include <array>
#include <map>
#include <optional>

#define NOT_A_CONSTANT \
	5

// A rules header as the games have them, for the table of constants.
inline constexpr double ROOM = 3.5;
constexpr int hidden_by_its_name = 1;

struct DrinkKind {
	const char* id;
	const char* name;  // for people
	double sugar = 0;

	DrinkKind(const char* id, const char* name, double sugar) : id{id}, name(name), sugar{sugar} {}
	template <class V>
	void fields(V& visit) {
		visit("id", id);
		visit("sugar", sugar);
	}
};

struct Straws {
	const char* kind;
	int count;

	const char* key() const { return kind; }
	template <class V>
	void fields(V& visit) { visit("count", count); }
};

class DrinkView {
	static constexpr int PRIVATE_BY_NATURE = 1;

public:
	static constexpr float CUP_WIDTH = 0.25f;
};

class SpilledDrink : public std::pair<int, int> {
public:
	enum class State { FULL, SPILT = 4, DRY };
	enum { FIRST, LAST = FIRST + 2 };
	class Straw {
	public:
		struct Bend {
			static constexpr double ANGLE{30.0};
		};
		enum Colour : uint8_t { RED, BLUE } colour = RED;
	};

	static constexpr int MASS = 2, DROPS[] = {1, 2, 3}, MOST = std::array<int, 3>{4, 5, 6}[MASS < 3 ? 2 : 0];
	static constexpr double FRICTION = 14;
	static constexpr const char* LABEL = "a \"drink\"; {";
	static constexpr std::array<std::pair<int, double>, 2> CHANCES = {{{1, 0.5}, {2, 0.25}}};
	[[maybe_unused]] static constexpr State BEGINS = State::FULL;
	static constexpr Color TINT{1, 0, 0};
	static constexpr std::optional<int> NONE = std::nullopt;
	static inline const Vec3 PLACE = {1, 2, 3};
	static const std::vector<DrinkKind> ALL;
	static inline const std::map<Id, int> PRICES = {{"cola", 3}};

	static constexpr std::array<Straws, 2> STRAWS = {{{"short", 2}, {"bent", 1}}};

	static inline int variable = 1;
	static constexpr double twice(double v) { return v * 2; }
	bool operator()(int) const { return MASS > 1; }
	const int& MASS_OF() const;
	template <class T>
	static constexpr T ZERO = T{};

protected:
	static constexpr int PROTECTED = 1;
	struct Within {
		static constexpr int PROTECTED_TOO = 1;
	};

public:
	static constexpr bool _SPOT = true;
};
