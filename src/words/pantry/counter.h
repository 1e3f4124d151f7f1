#pragma once

#include "engine/canvas/text3d.h"
#include "src/words/pantry/biscuit.h"

#include <optional>

// Below the shelves: the tin with its pile and the number left in it, the biscuit in hand, and the next two.
class PantryCounter : public Spatial {
public:
	PantryCounter();

	// The next one first. With `slide` the queue is seen to move on, where it moved on by one.
	void show(std::string_view letters, int left, bool slide);
	WordsBiscuit* in_hand() const { return places_[0].biscuit; }
	// The biscuit in hand, for whoever puts it elsewhere.
	WordsBiscuit* give();
	// It follows a finger until it is given or put back.
	void carry(const Vec3& to);
	void put_back() { carried_to_.reset(); }
	bool carries() const { return carried_to_.has_value(); }
	void rest();  // no more sliding

protected:
	void frame(double delta) override;

private:
	static constexpr int PLACES = 3;
	struct Place {
		WordsBiscuit* biscuit = nullptr;
		Transform from;  // where its slide began
	};
	std::array<Place, PLACES> places_;
	double clock_ = 0, slid_ = 1;
	std::optional<Vec3> carried_to_;
	Vec3 away_{0, 0, 0};  // of the biscuit in hand, from where it lies
	Spatial& pile_;
	Text3D& count_;

	void build_tin();
	bool moved_on(std::string_view letters) const;
	Transform lies(int place) const;
	void pose();
};
