#include "art/paint/diorama.h"

#include "art/paint/dice.h"
#include "art/paint/parallel.h"
#include "art/paint/smoothing.h"

#include <algorithm>

namespace {

// From a colour as seen to linear light; near enough to the exact curve, and many times faster.
Vec3 linear(const Color& c) {
	Vec3 v = glm::max(Vec3(c.r, c.g, c.b), 0.0f);
	return v * (v * (v * 0.305306011f + 0.682171111f) + 0.012522878f);
}

constexpr float BRIGHTEST = 7;

float brightness(const Vec3& light) { return light.x * 0.2126f + light.y * 0.7152f + light.z * 0.0722f; }

// Two directions that stand upright on n.
Basis around(const Vec3& n) {
	float sign = std::copysign(1.0f, n.z), a = -1 / (sign + n.z), b = n.x * n.y * a;
	return {Vec3(1 + sign * n.x * n.x * a, sign * b, -sign * n.x), Vec3(b, sign + n.y * n.y * a, -n.y), n};
}

Vec2 on_disc(const Vec2& dice) {
	float radius = std::sqrt(dice.x), angle = dice.y * float(TAU);
	return {radius * std::cos(angle), radius * std::sin(angle)};
}

struct Box {
	Vec3 low{1e30f}, high{-1e30f};

	void take(const Vec3& p) { low = glm::min(low, p), high = glm::max(high, p); }
	void take(const Box& o) { low = glm::min(low, o.low), high = glm::max(high, o.high); }
	// Where a ray goes in and out; `in` is behind `out` when it passes by.
	void meet(const Vec3& origin, const Vec3& over_way, float& in, float& out) const {
		Vec3 a = (low - origin) * over_way, b = (high - origin) * over_way;
		Vec3 near = glm::min(a, b), far = glm::max(a, b);
		in = std::max({in, near.x, near.y, near.z});
		out = std::min({out, far.x, far.y, far.z});
	}
};

// How one place answers to light, seen from one side: some of it spreads evenly, some shines back
// the way the gloss sends it.
struct Skin {
	Vec3 normal, eye;
	Vec3 spread;      // the colour of the even part
	float bright;     // what felt adds to it toward the rim
	Vec3 gloss;       // reflected straight ahead
	float alpha;      // roughness squared
	float shining;    // how often a path follows the gloss

	Skin(const Stuff& stuff, const Vec3& normal, const Vec3& eye) : normal(normal), eye(eye) {
		Vec3 color = linear(stuff.color);
		float facing = std::max(glm::dot(normal, eye), 0.01f), away = 1 - facing;
		gloss = glm::mix(Vec3(0.08f * stuff.shine), color, stuff.metal);
		spread = color * (1 - stuff.metal);
		bright = 1 + stuff.fuzz * 1.8f * away * away * away;
		alpha = std::max(stuff.rough * stuff.rough, 0.0015f);
		float mirrored = brightness(reflected(facing)), even = brightness(spread);
		shining = mirrored / std::max(mirrored + even, 1e-6f);
		if (shining > 0) shining = std::clamp(shining, 0.1f, 1.0f);
		if (even < 1e-4f) shining = 1;
	}

	Vec3 reflected(float facing) const {
		float k = 1 - facing, k2 = k * k;
		float grazing = std::min(1.0f, brightness(gloss) * 25);
		return gloss + (grazing - gloss) * (k2 * k2 * k) * (1 - 0.7f * std::min(alpha * 2, 1.0f));
	}

	struct Answer {
		float even = 0;      // times `spread`
		Vec3 mirrored{0.0f};
		float even_chance = 0, mirrored_chance = 0;  // of a path to go that way, for one unit of solid angle
	};
	Answer to(const Vec3& way) const {
		Answer answer;
		float facing = glm::dot(normal, way), seen = std::max(glm::dot(normal, eye), 0.01f);
		if (facing <= 0) return answer;
		answer.even = facing * float(1 / PI) * bright;
		answer.even_chance = (1 - shining) * facing * float(1 / PI);
		if (shining > 0) {
			Vec3 half = glm::normalize(way + eye);
			float up = std::clamp(glm::dot(normal, half), 0.0f, 1.0f), a2 = alpha * alpha;
			float spread_out = up * up * (a2 - 1) + 1;
			float mirrors = a2 / (float(PI) * spread_out * spread_out);
			auto hidden = [a2](float c) { return std::sqrt(a2 + (1 - a2) * c * c); };
			float eye_part = hidden(seen), way_part = hidden(facing);
			answer.mirrored = reflected(std::max(glm::dot(half, eye), 0.0f)) * (mirrors * 0.5f / (seen * way_part + facing * eye_part) * facing);
			answer.mirrored_chance = shining * mirrors * 0.5f / (seen + eye_part);
		}
		return answer;
	}

	Vec3 choose(bool shines, const Vec2& dice) const {
		Basis frame = around(normal);
		if (!shines) {
			Vec2 disc = on_disc(dice);
			return frame * Vec3(disc, std::sqrt(std::max(1 - disc.x * disc.x - disc.y * disc.y, 0.0f)));
		}
		// One of the tiny mirrors that the eye can see.
		Vec3 view = eye * frame;
		Vec3 stretched = glm::normalize(Vec3(alpha * view.x, alpha * view.y, std::max(view.z, 0.01f)));
		Basis seen = around(stretched);
		Vec2 disc = on_disc(dice);
		float share = 0.5f * (1 + stretched.z);
		// `around` may turn either way; the visible half is the one that leans toward the pole.
		Vec3 toward = Vec3(0, 0, 1) - stretched * stretched.z;
		float lean = glm::length(toward);
		Vec3 t2 = lean > 1e-4f ? toward / lean : seen[1], t1 = glm::cross(t2, stretched);
		float across = disc.x, up = (1 - share) * std::sqrt(std::max(1 - across * across, 0.0f)) + share * disc.y;
		Vec3 mirror = t1 * across + t2 * up + stretched * std::sqrt(std::max(1 - across * across - up * up, 0.0f));
		mirror = glm::normalize(Vec3(alpha * mirror.x, alpha * mirror.y, std::max(mirror.z, 0.0f)));
		Vec3 half = frame * mirror;
		return half * (2 * glm::dot(eye, half)) - eye;
	}
};

}  // namespace

struct Diorama::Prop {
	FormRef form;
	Stuff stuff;
	Finish finish;
	Transform place;
	Basis back;       // into the form's frame, without the scale
	float scale;
	Box box;
	int lamp = -1;
	bool hidden = false;
};

struct Diorama::Lamp {
	enum Kind { BALL, TUBE, PANEL } kind;
	Vec3 at, across, up;  // middle and half the extents; a tube runs along `across`
	float radius;
	Vec3 light;
	float area;
	bool soft = false;

	// How much it matters at a place, about.
	float weight(const Vec3& from, const Vec3& normal) const {
		Vec3 way = at - from;
		float reach = kind == BALL ? radius : glm::length(across) + (kind == PANEL ? glm::length(up) : radius);
		if (glm::dot(way, normal) < -reach) return 0;
		float facing = 1;
		if (kind == PANEL) {
			Vec3 out = glm::normalize(glm::cross(across, up));
			float beside = -glm::dot(way, out);
			if (beside <= 0) return 0;
			facing = std::max(beside / glm::length(way), 0.1f);
		}
		if (kind == TUBE) {
			float along = std::clamp(-glm::dot(way, across) / glm::dot(across, across), -1.0f, 1.0f);
			way += across * along;
		}
		float far = glm::dot(way, way);
		float size = area * (kind == PANEL ? 1 : 0.25f);
		return brightness(light) * size * facing / (kind == TUBE ? std::sqrt(far) * std::max(std::sqrt(far), reach) + radius * radius : std::max(far, size * 0.25f));
	}

	struct Way {
		Vec3 way;
		float far, chance = 0;
	};
	Way aim(const Vec3& from, const Vec2& dice) const {
		if (kind == BALL) {
			Vec3 to = at - from;
			float far2 = glm::dot(to, to), far = std::sqrt(far2);
			if (far <= radius * 1.001f) return {};
			float wide = 1 - std::sqrt(std::max(1 - radius * radius / far2, 0.0f));
			wide = std::max(wide, 1e-7f);
			float c = 1 - dice.x * wide, s = std::sqrt(std::max(1 - c * c, 0.0f)), angle = dice.y * float(TAU);
			Vec3 way = around(to / far) * Vec3(s * std::cos(angle), s * std::sin(angle), c);
			return {way, far - radius, 1 / (float(TAU) * wide)};
		}
		Vec3 point, out;
		if (kind == PANEL) {
			point = at + across * (dice.x * 2 - 1) + up * (dice.y * 2 - 1);
			out = glm::normalize(glm::cross(across, up));
		} else {
			Basis frame = around(glm::normalize(across));
			float angle = dice.y * float(TAU);
			out = frame[0] * std::cos(angle) + frame[1] * std::sin(angle);
			point = at + across * (dice.x * 2 - 1) + out * radius;
		}
		Vec3 to = point - from;
		float far = glm::length(to);
		to /= far;
		return {to, far, chance(from, point, out)};
	}
	// Of aiming at this point of the lamp, for one unit of solid angle.
	float chance(const Vec3& from, const Vec3& point, const Vec3& out) const {
		Vec3 to = point - from;
		float far2 = glm::dot(to, to);
		if (kind == BALL) {
			Vec3 middle = at - from;
			float wide = 1 - std::sqrt(std::max(1 - radius * radius / glm::dot(middle, middle), 0.0f));
			return 1 / (float(TAU) * std::max(wide, 1e-7f));
		}
		float facing = -glm::dot(to, out) / std::sqrt(far2);
		return facing <= 0.001f ? 0 : far2 / (facing * area);
	}
};

struct Diorama::Inner {
	struct Branch {
		Box box;
		int first = 0, count = 0;  // of props; without any, `first` is the second branch, the other follows this one
	};
	std::vector<Prop> props;
	std::vector<Lamp> lamps;
	mutable std::vector<Branch> tree;
	mutable std::vector<int> order;

	void put_lamp(const Lamp& lamp, const FormRef& form, const Transform& place, const Color& color, Seen seen);
	void plant() const;
	void split(int branch) const;
};

Diorama::Diorama() : inner_(std::make_unique<Inner>()) {}
Diorama::~Diorama() = default;

void Diorama::put(const FormRef& form, const Stuff& stuff, const Transform& place, Finish finish) {
	Prop prop{form, stuff, std::move(finish), place};
	prop.scale = glm::length(place.basis[0]);
	prop.back = glm::transpose(place.basis) / prop.scale;
	for (int corner = 0; corner < 8; ++corner) {
		auto pick = [&](int i) { return corner >> i & 1 ? form->high()[i] : form->low()[i]; };
		prop.box.take(place * Vec3(pick(0), pick(1), pick(2)));
	}
	inner_->props.push_back(std::move(prop));
	inner_->tree.clear();
}

void Diorama::Inner::put_lamp(const Lamp& lamp, const FormRef& form, const Transform& place, const Color& color, Seen seen) {
	lamps.push_back(lamp);
	lamps.back().soft = seen == SOFT;
	if (seen == SOFT) return;
	Prop prop{form, Stuff::neon(color, 0), {}, place, glm::transpose(place.basis), 1};
	Vec3 half(glm::length(form->high()));
	prop.box = {place.origin - half, place.origin + half};
	prop.lamp = int(lamps.size()) - 1;
	prop.hidden = seen == HIDDEN;
	props.push_back(std::move(prop));
	tree.clear();
}

void Diorama::lamp_ball(const Vec3& at, double radius, const Color& color, double light, Seen seen) {
	float r = float(radius);
	Lamp lamp{Lamp::BALL, at, {}, {}, r, linear(color) * light, float(4 * PI) * r * r};
	inner_->put_lamp(lamp, Form::ball(r), Transform::at(at), color, seen);
}

void Diorama::lamp_tube(const Vec3& from, const Vec3& to, double radius, const Color& color, double light, Seen seen) {
	Vec3 half = (to - from) * 0.5f, middle = (from + to) * 0.5f;
	float r = float(radius), length = glm::length(half);
	Lamp lamp{Lamp::TUBE, middle, half, {}, r, linear(color) * light, float(TAU) * r * length * 2};
	Vec3 end(0, 0, length);
	auto form = Form::make(-end - r, end + r, [=](const Vec3& p) { return Distance::rod(p, -end, end, r); }, 1, 0);
	inner_->put_lamp(lamp, form, {around(half / length), middle}, color, seen);
}

void Diorama::lamp_panel(const Vec3& at, const Vec3& toward, double width, double height, const Color& color, double light, Seen seen) {
	Vec3 out = normalized(toward - at);
	Vec3 right = normalized(glm::cross(std::abs(out.y) > 0.999f ? Vec3(0, 0, 1) : Vec3(0, 1, 0), out));
	Basis frame(right, glm::cross(out, right), out);
	Vec3 half(width * 0.5, height * 0.5, std::min(width, height) * 0.005);
	Lamp lamp{Lamp::PANEL, at, frame[0] * half.x, frame[1] * half.y, 0, linear(color) * light, 4 * half.x * half.y};
	inner_->put_lamp(lamp, Form::box(half), {frame, at}, color, seen);
}

void Diorama::Inner::plant() const {
	if (!tree.empty()) return;
	order.resize(props.size());
	for (size_t i = 0; i < order.size(); ++i) order[i] = int(i);
	tree.push_back({{}, 0, int(order.size())});
	split(0);
}

void Diorama::Inner::split(int branch) const {
	const int LEAF = 2;
	int first = tree[branch].first, count = tree[branch].count;
	Box all, middles;
	for (int i = first; i < first + count; ++i) {
		const Box& box = props[order[i]].box;
		all.take(box);
		middles.take((box.low + box.high) * 0.5f);
	}
	tree[branch].box = all;
	if (count <= LEAF) return;
	Vec3 size = middles.high - middles.low;
	int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
	int half = count / 2;
	auto start = order.begin() + first;
	std::nth_element(start, start + half, start + count, [&](int a, int b) {
		float left = props[a].box.low[axis] + props[a].box.high[axis], right = props[b].box.low[axis] + props[b].box.high[axis];
		return left != right ? left < right : a < b;
	});
	int near = int(tree.size());
	tree.push_back({{}, first, half});
	split(near);
	int far = int(tree.size());
	tree.push_back({{}, first + half, count - half});
	split(far);
	tree[branch].first = far;
	tree[branch].count = 0;
	// The nearer half always follows its parent.
	static_assert(LEAF >= 1);
}

// Follows light backwards from the eye.
struct Tracer {
	using Prop = Diorama::Prop;
	using Lamp = Diorama::Lamp;
	const Diorama& scene;
	const Diorama::Inner& in;

	struct Hit {
		const Prop* prop = nullptr;
		float far = 1e9f;
	};

	// Calls `meet` with the props whose boxes the ray passes, the nearer ones mostly first.
	template <class Meet>
	void walk(const Vec3& origin, const Vec3& way, const float& far, Meet meet) const {
		Vec3 over_way = 1.0f / way;
		int stack[64], depth = 0;
		if (!in.order.empty()) stack[depth++] = 0;
		while (depth) {
			int at = stack[--depth];
			const auto& branch = in.tree[at];
			float enter = 0, leave = far;
			branch.box.meet(origin, over_way, enter, leave);
			if (enter > leave) continue;
			if (branch.count) {
				for (int i = branch.first; i < branch.first + branch.count; ++i)
					if (meet(in.props[in.order[i]])) return;
				continue;
			}
			auto distance = [&](int child) {
				const Box& box = in.tree[child].box;
				return glm::dot((box.low + box.high) * 0.5f - origin, way);
			};
			int near = at + 1, other = branch.first;
			if (distance(other) < distance(near)) std::swap(near, other);
			stack[depth++] = other;
			stack[depth++] = near;
		}
	}

	// Where the ray meets the prop; negative: not at all.
	static float meet(const Prop& prop, const Vec3& origin, const Vec3& way, float far) {
		Vec3 local = prop.back * (origin - prop.place.origin) / prop.scale, along = prop.back * way;
		float from = 0, to = far / prop.scale;
		Box{prop.form->low(), prop.form->high()}.meet(local, 1.0f / along, from, to);
		if (from > to) return -1;
		float at = prop.form->meet(local, along, from, to);
		return at < 0 ? -1 : at * prop.scale;
	}

	Hit cast(const Vec3& origin, const Vec3& way, bool from_eye) const {
		Hit hit;
		walk(origin, way, hit.far, [&](const Prop& prop) {
			if (prop.hidden && from_eye) return false;
			float at = meet(prop, origin, way, hit.far);
			if (at >= 0 && at < hit.far) hit = {&prop, at};
			return false;
		});
		return hit;
	}

	// How much light gets through from there.
	float clear(const Vec3& origin, const Vec3& way, float far) const {
		float through = 1;
		walk(origin, way, far, [&](const Prop& prop) {
			if (prop.lamp >= 0) return false;
			if (meet(prop, origin, way, far) < 0) return false;
			through *= prop.stuff.glass * 0.9f;
			return through < 0.02f;
		});
		return through < 0.02f ? 0 : through;
	}

	float weights(const Vec3& from, const Vec3& normal) const {
		float sum = 0;
		for (const Lamp& lamp : in.lamps) sum += lamp.weight(from, normal);
		return sum;
	}

	// Light of one lamp, by how the skin answers to it. Paths may find the same lamp by themselves; each
	// of the two ways counts for what it is better at.
	bool aim_at_lamp(const Vec3& at, const Vec3& out, const Skin& skin, Dice& dice, Vec3& even, Vec3& mirrored) const {
		float sum = weights(at, skin.normal);
		if (sum <= 0) return false;
		float pick = dice.two().x * sum, weight = 0;
		const Lamp* lamp = nullptr;
		for (const Lamp& candidate : in.lamps) {
			float w = candidate.weight(at, skin.normal);
			if (w <= 0) continue;
			lamp = &candidate, weight = w;
			if ((pick -= w) < 0) break;
		}
		Lamp::Way aim = lamp->aim(at, dice.two());
		if (aim.chance <= 0) return false;
		Skin::Answer answer = skin.to(aim.way);
		if (answer.even <= 0) return false;
		float open = clear(out, aim.way, aim.far);
		if (open <= 0) return false;
		float chance = aim.chance * weight / sum;
		if (lamp->soft) {
			even = lamp->light * (answer.even * open / chance);
			mirrored = Vec3(0.0f);
			return true;
		}
		even = lamp->light * (answer.even * open / (chance + answer.even_chance));
		mirrored = lamp->light * answer.mirrored * (open / (chance + answer.mirrored_chance));
		return true;
	}

	struct Seen {
		Vec3 even{0.0f}, colored{0.0f}, mirrored{0.0f}, straight{0.0f}, color{0.0f}, normal{0.0f};
		float far = 0, solid = 0, known = 0;
	};

	Seen look(Vec3 origin, Vec3 way, Dice& dice) const {
		Seen seen;
		Vec3 share(1.0f);
		enum { STRAIGHT, EVEN, MIRRORED } path = STRAIGHT;
		float clear_air = 1, gone = 0;
		float chance = 0;  // of the last turn; 0 when no lamp could be aimed at instead
		Vec3 skin_color(0.0f);
		Vec3 last_at = origin, last_normal(0.0f);
		int turns = 0, panes = 0;
		auto add = [&](Vec3 light) {
			light *= share;
			if (turns) {
				float bright = std::max({light.x, light.y, light.z});
				if (bright > scene.clamp) light *= scene.clamp / bright;
			}
			light *= clear_air;
			// What is seen itself needs no more than white and its halo; more would only fray its edges.
			if (!turns) light = glm::min(light, Vec3(BRIGHTEST));
			if (path == EVEN) seen.even += light, seen.colored += light * skin_color;
			else (path == STRAIGHT ? seen.straight : seen.mirrored) += light;
		};
		while (true) {
			Hit hit = cast(origin, way, path == STRAIGHT && turns == 0);
			if (!hit.prop) {
				if (scene.sky) {
					if (turns) add(scene.sky(way));
				}
				return seen;
			}
			const Prop& prop = *hit.prop;
			Vec3 at = origin + way * hit.far;
			gone += hit.far;
			if (turns == 0 && path != MIRRORED && scene.haze.half_way > 0 && clear_air == 1) {
				float thick = float(scene.haze.most * (1 - std::exp2(-gone / scene.haze.half_way)));
				seen.straight += linear(scene.haze.color) * thick;
				clear_air = 1 - thick;
			}
			Vec3 local = prop.back * (at - prop.place.origin) / prop.scale;
			Stuff stuff = prop.stuff;
			stuff.normal = prop.form->normal(local);
			if (prop.finish) prop.finish(stuff, local);
			Vec3 normal = normalized(stuff.normal * prop.back);
			if (glm::dot(normal, way) > 0) normal = -normal;
			auto remember = [&] {
				if (seen.solid) return;
				seen.solid = 1;
				if (path == MIRRORED) return;
				seen.known = 1;
				seen.color = linear(stuff.color);
				seen.normal = normal;
				seen.far = gone;
			};
			if (prop.lamp >= 0) {
				const Lamp& lamp = in.lamps[prop.lamp];
				float facing = lamp.kind == Lamp::PANEL ? -glm::dot(way, glm::cross(lamp.across, lamp.up)) : 1;
				remember();
				if (facing <= 0) return seen;
				float by_turn = 1;
				if (chance > 0) {
					float sum = weights(last_at, last_normal);
					float by_aim = sum > 0 ? lamp.weight(last_at, last_normal) / sum * lamp.chance(last_at, at, normal) : 0;
					by_turn = chance / (chance + by_aim);
				}
				add(lamp.light * by_turn);
				return seen;
			}
			if (stuff.glow > 0) add(linear(stuff.color) * stuff.glow);
			float offset = prop.scale * glm::length(prop.form->high() - prop.form->low()) * 6e-4f;

			if (stuff.glass > 0 && panes < 8) {
				++panes;
				float facing = std::abs(glm::dot(normal, way)), k = 1 - facing;
				float back = 0.04f + 0.8f * k * k * k * k * k;
				float mirror = std::clamp(back, 0.12f, 0.6f);
				if (dice.two().x < mirror) {
					if (!turns) path = MIRRORED;
					remember();
					chance = 0;
					share *= back / mirror;
					way -= normal * (2 * glm::dot(way, normal));
					origin = at + normal * offset;
					++turns;
				} else {
					share *= (1 - back) / (1 - mirror) * stuff.glass * glm::mix(linear(stuff.color), Vec3(1.0f), facing * facing);
					origin = at - normal * offset;
				}
				continue;
			}
			remember();

			Skin skin(stuff, normal, -way);
			Vec3 out = at + normal * offset;
			bool first = path == STRAIGHT;
			if (Vec3 even, mirrored; aim_at_lamp(at, out, skin, dice, even, mirrored)) {
				if (first) {
					seen.even += even * share * clear_air;
					seen.colored += even * skin.spread * share * clear_air;
					path = MIRRORED;
					add(mirrored);
					path = STRAIGHT;
				} else {
					add(even * skin.spread + mirrored);
				}
			}
			if (turns >= scene.bounces) {
				if (scene.sky) add(skin.spread * scene.sky(normal) * 0.6f);
				return seen;
			}

			bool shines = dice.two().x < skin.shining;
			way = skin.choose(shines, dice.two());
			Skin::Answer answer = skin.to(way);
			chance = shines ? answer.mirrored_chance : answer.even_chance;
			if (chance <= 0) return seen;
			if (first) {
				path = shines ? MIRRORED : EVEN;
				skin_color = skin.spread;
				share *= (shines ? answer.mirrored : Vec3(answer.even)) / chance;
			} else {
				share *= (shines ? answer.mirrored : skin.spread * answer.even) / chance;
			}
			last_at = at;
			last_normal = normal;
			origin = out;
			++turns;
			float bright = std::max({share.x, share.y, share.z});
			if (turns > 1 && bright < 0.25f) {
				float stay = std::max(bright * 4, 0.05f);
				if (dice.two().x > stay) return seen;
				share /= stay;
			}
		}
	}
};

Film Diorama::shoot(const Viewpoint& from, int width, int height, int samples) const {
	inner_->plant();
	samples = Quality::samples(samples);

	Vec3 ahead = normalized(from.toward - from.at);
	Vec3 right = normalized(glm::cross(ahead, std::abs(ahead.y) > 0.999f ? Vec3(0, 0, -1) : Vec3(0, 1, 0)));
	Vec3 up = glm::cross(right, ahead);
	float roll = float(radians(from.roll));
	Vec3 side = right * std::cos(roll) + up * std::sin(roll);
	up = up * std::cos(roll) - right * std::sin(roll);
	float half = from.tall > 0 ? float(from.tall * 0.5) : float(std::tan(radians(from.field) * 0.5));
	float focus = from.focus > 0 ? float(from.focus) : glm::length(from.toward - from.at);

	Tracer tracer{*this, *inner_};
	Exposed exposed(width, height);
	in_parallel(height, [&](int y) {
		for (int x = 0; x < width; ++x) {
			Exposed::Point& point = exposed.at(x, y);
			for (int i = 0; i < samples; ++i) {
				Dice dice{uint32_t(x), uint32_t(y), uint32_t(i)};
				// Each ray lands somewhere around its pixel, mostly in the middle.
				auto tent = [](float u) { return u < 0.5f ? std::sqrt(2 * u) - 1 : 1 - std::sqrt(2 - 2 * u); };
				Vec2 jitter = dice.two();
				float across = ((float(x) + 0.5f + tent(jitter.x)) / float(width) * 2 - 1) * float(width) / float(height);
				float above = 1 - (float(y) + 0.5f + tent(jitter.y)) / float(height) * 2;
				across = (across - from.shift.x * 2) * half;
				above = (above - from.shift.y * 2) * half;
				Vec3 origin = from.at, way = ahead;
				if (from.tall > 0) {
					origin += side * across + up * above;
				} else {
					Vec3 sharp = (ahead + side * across + up * above) * focus;
					Vec2 lens = from.lens > 0 ? on_disc(dice.two()) * from.lens : Vec2(0.0f);
					Vec3 off = side * lens.x + up * lens.y;
					origin += off;
					way = glm::normalize(sharp - off);
				}
				Tracer::Seen seen = tracer.look(origin, way, dice);
				point.even += seen.even;
				point.colored += seen.colored;
				point.mirrored += seen.mirrored;
				point.straight += seen.straight;
				point.even_squares += brightness(seen.even) * brightness(seen.even);
				point.mirrored_squares += brightness(seen.mirrored) * brightness(seen.mirrored);
				point.color += seen.color;
				point.normal += seen.normal;
				point.far += seen.far;
				point.solid += seen.solid;
				point.known += seen.known;
			}
			point.settle(samples);
		}
	});
	return exposed.smoothed();
}
