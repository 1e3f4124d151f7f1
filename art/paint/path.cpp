#include "art/paint/path.h"

void Diorama::Path::follow(Exposed::Point& seen) {
	while (step(seen)) {}
	seen.straight += straight_, seen.even += even_, seen.colored += colored_, seen.mirrored += mirrored_;
	seen.even_squares += brightness(even_) * brightness(even_);
	seen.mirrored_squares += brightness(mirrored_) * brightness(mirrored_);
	seen.straight_squares += brightness(straight_) * brightness(straight_);
}

// From one thing to the next; false at the end.
bool Diorama::Path::step(Exposed::Point& seen) {
	Props::Hit hit = scene_.props_->cast(origin_, way_, turns_ == 0);
	if (!hit.prop) {
		if (turns_ && scene_.sky) add(scene_.sky(way_), kind_);
		return false;
	}
	Place place = place_of(hit);
	if (!turns_ && air_ == 1 && scene_.haze.half_way > 0) {
		float thick = float(scene_.haze.most * (1 - std::exp2(-place.far / scene_.haze.half_way)));
		straight_ += linear(scene_.haze.color) * thick;
		air_ = 1 - thick;
	}
	const int MOST_PANES = 8;
	if (place.stuff.glass > 0 && panes_ < MOST_PANES) {
		meet_pane(place);
		return true;
	}
	if (!met_) remember(place, seen);
	if (place.prop.lamp >= 0) {
		meet_lamp(place);
		return false;
	}
	if (place.stuff.glow > 0) add(linear(place.stuff.color) * place.stuff.glow, kind_);

	Skin skin(place.stuff, place.normal, -way_);
	aim_at_lamp(place, skin);
	if (turns_ >= scene_.bounces) {
		// What further turns would bring is about what comes from everywhere.
		const float OPEN = 0.6f;
		if (scene_.sky) add(skin.spread * scene_.sky(place.normal) * OPEN, kind_);
		return false;
	}
	return turn(place, skin) && !tires();
}

Diorama::Path::Place Diorama::Path::place_of(const Props::Hit& hit) const {
	const Prop& prop = *hit.prop;
	Place place{prop, origin_ + way_ * hit.far, {}, prop.stuff, hit.far};
	Vec3 inside = prop.inside(place.at);
	place.stuff.normal = prop.form->normal(inside);
	if (prop.finish) prop.finish(place.stuff, inside);
	place.normal = prop.outside(place.stuff.normal);
	if (glm::dot(place.normal, way_) > 0) place.normal = -place.normal;
	return place;
}

void Diorama::Path::remember(const Place& place, Exposed::Point& seen) {
	met_ = true;
	seen.solid += 1;
	if (kind_ == MIRRORED) return;  // in a pane: it tells nothing of what is behind
	seen.known += 1;
	seen.color += linear(place.stuff.color);
	seen.normal += place.normal;
	seen.far += glm::length(place.at - origin_);
}

void Diorama::Path::add(Vec3 light, Kind kind) {
	light *= share_;
	// What is seen itself needs no more than white and its halo; more would only fray its edges. Light
	// that came over something else is held to less than lone sparks would bring.
	const float WHITEST = 7;
	float bright = std::max({light.x, light.y, light.z}), most = bright;
	if (turns_ || kind == MIRRORED) most = float(scene_.clamp);
	else if (kind == STRAIGHT) most = WHITEST;
	if (bright > most) light *= most / bright;
	light *= air_;
	if (kind == STRAIGHT) straight_ += light;
	if (kind == MIRRORED) mirrored_ += light;
	if (kind == EVEN) even_ += light, colored_ += light * first_color_;
}

void Diorama::Path::meet_pane(const Place& place) {
	++panes_;
	float facing = std::abs(glm::dot(place.normal, way_)), k = 1 - facing;
	float mirrors = 0.04f + 0.8f * k * k * k * k * k;
	// Reflections are rare but bright: they are looked for more often than they happen.
	float chance = std::clamp(mirrors, 0.12f, 0.6f);
	if (dice_.two().x < chance) {
		if (!turns_) kind_ = MIRRORED;
		share_ *= mirrors / chance;
		way_ -= place.normal * (2 * glm::dot(way_, place.normal));
		origin_ = place.at + place.normal * place.prop.lift();
		last_chance_ = 0;
		++turns_;
	} else {
		Vec3 tint = glm::mix(linear(place.stuff.color), Vec3(1.0f), facing * facing);
		share_ *= tint * ((1 - mirrors) / (1 - chance) * place.stuff.glass);
		origin_ = place.at - place.normal * place.prop.lift();
	}
}

float Diorama::Path::all_weights(const Vec3& at, const Vec3& normal) const {
	float sum = 0;
	for (const Lamp& lamp : scene_.lamps_) sum += lamp.weight(at, normal);
	return sum;
}

void Diorama::Path::meet_lamp(const Place& place) {
	const Lamp& lamp = scene_.lamps_[place.prop.lamp];
	if (lamp.kind == Lamp::PANEL && glm::dot(way_, glm::cross(lamp.across, lamp.up)) >= 0) return;
	float part = 1;
	if (last_chance_ > 0) {
		float sum = all_weights(last_at_, last_normal_);
		float aimed = sum > 0 ? lamp.weight(last_at_, last_normal_) / sum * lamp.chance(last_at_, place.at, place.normal) : 0;
		part = last_chance_ / (last_chance_ + aimed);
	}
	add(lamp.light * part, kind_);
}

void Diorama::Path::aim_at_lamp(const Place& place, const Skin& skin) {
	float sum = all_weights(place.at, place.normal);
	if (sum <= 0) return;
	float pick = dice_.two().x * sum, weight = 0;
	const Lamp* lamp = nullptr;
	for (const Lamp& candidate : scene_.lamps_) {
		float w = candidate.weight(place.at, place.normal);
		if (w <= 0) continue;
		lamp = &candidate, weight = w;
		if ((pick -= w) < 0) break;
	}
	Lamp::Aim aim = lamp->aim(place.at, dice_.two());
	if (aim.chance <= 0) return;
	Skin::Answer answer = skin.to(aim.way);
	if (answer.even <= 0) return;
	float open = scene_.props_->clear(place.at + place.normal * place.prop.lift(), aim.way, aim.far);
	if (open <= 0) return;

	// Other lamps are found by chance as well, soft ones never are. Each way counts by how likely it was to find the lamp
	// (multiple importance sampling).
	float chance = aim.chance * weight / sum;
	Vec3 even = lamp->light * (answer.even * open / (chance + (lamp->soft ? 0 : answer.even_chance)));
	Vec3 mirrored = lamp->soft ? Vec3(0.0f) : lamp->light * answer.mirrored * (open / (chance + answer.mirrored_chance));
	if (kind_ == STRAIGHT) {
		first_color_ = skin.spread;
		add(even, EVEN);
		add(mirrored, MIRRORED);
	} else {
		add(even * skin.spread + mirrored, kind_);
	}
}

bool Diorama::Path::turn(const Place& place, const Skin& skin) {
	bool shines = dice_.two().x < skin.shining;
	way_ = skin.choose(shines, dice_.two());
	Skin::Answer answer = skin.to(way_);
	last_chance_ = shines ? answer.mirrored_chance : answer.even_chance;
	if (last_chance_ <= 0) return false;
	if (kind_ == STRAIGHT) {
		kind_ = shines ? MIRRORED : EVEN;
		first_color_ = skin.spread;
		share_ *= (shines ? answer.mirrored : Vec3(answer.even)) / last_chance_;
	} else {
		share_ *= (shines ? answer.mirrored : skin.spread * answer.even) / last_chance_;
	}
	last_at_ = place.at, last_normal_ = place.normal;
	origin_ = place.at + place.normal * place.prop.lift();
	++turns_;
	return true;
}

// Russian roulette: paths that carry little end early; those that go on stand for them.
bool Diorama::Path::tires() {
	float carried = std::max({share_.x, share_.y, share_.z});
	if (turns_ < 2 || carried >= 0.25f) return false;
	float stay = std::max(carried * 4, 0.05f);
	share_ /= stay;
	return dice_.two().x > stay;
}
