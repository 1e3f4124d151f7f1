#include "engine/canvas/item.h"

#include "engine/tree/redraw.h"

namespace {

uint64_t all_drawings = 0;

Transform2D camera_placement(const Tree* tree) {
	const Camera2D* camera = Camera2D::current(tree);
	return camera ? Transform2D::of(-glm::round(camera->position())) : Transform2D();
}

// The upright box around a placed one.
Rect around(const Transform2D& at, const Rect& r) {
	Vec2 corners[] = {at * r.position, at * Vec2(r.end().x, r.position.y), at * r.end(), at * Vec2(r.position.x, r.end().y)};
	Vec2 low = corners[0], high = corners[0];
	for (const Vec2& corner : corners) low = glm::min(low, corner), high = glm::max(high, corner);
	return {low, high - low};
}

bool cuts(const std::optional<Rect>& clip, const Rect& box) {
	return clip && (glm::any(glm::lessThan(box.position, clip->position)) || glm::any(glm::greaterThan(box.end(), clip->end())));
}

template <class T>
void change(T& field, const T& to) {
	if (field == to) return;
	field = to;
	Redraw::ask();
}

}  // namespace

void CanvasItem::set_position(const Vec2& to) { change(position_, to); }
void CanvasItem::set_angle(double radians) { change(angle_, radians); }
void CanvasItem::set_scale(const Vec2& to) { change(scale_, to); }
void CanvasItem::set_pivot(const Vec2& to) { change(pivot_, to); }
void CanvasItem::set_alpha(double to) { change(alpha_, to); }
void CanvasItem::set_tint(const Color& to) { change(tint_, to); }
void CanvasItem::set_own_tint(const Color& to) { change(own_tint_, to); }

void CanvasItem::set_visible(bool visible) {
	if (visible == visible_) return;
	change(visible_, visible);
	visibility_changed.emit();
}

bool CanvasItem::visible_in_tree() const {
	if (!in_tree()) return false;
	for (const Node* node = this; node; node = node->parent()) {
		if (auto* item = dynamic_cast<const CanvasItem*>(node); item && !item->visible_) return false;
		if (auto* layer = dynamic_cast<const CanvasLayer*>(node); layer && !layer->visible()) return false;
	}
	return true;
}

void CanvasItem::set_clip(const std::optional<Rect>& rect, bool own_drawing_too) {
	change(clips_itself_, own_drawing_too);
	change(clip_, rect);
}

Transform2D CanvasItem::placement() const {
	if (angle_ == 0 && scale_ == Vec2(1, 1)) return Transform2D::of(position_);
	Transform2D at = Transform2D::of(position_ + pivot_, angle_, scale_);
	at.origin = at * -pivot_;
	return at;
}

Transform2D CanvasItem::page_placement() const {
	Transform2D at = placement();
	for (const Node* node = parent(); node; node = node->parent()) {
		if (auto* item = dynamic_cast<const CanvasItem*>(node)) at = item->placement() * at;
		if (auto* layer = dynamic_cast<const CanvasLayer*>(node)) return layer->follows_camera() ? camera_placement(tree()) * at : at;
	}
	return camera_placement(tree()) * at;
}

void CanvasItem::move_to(Node& parent, bool keep_place) {
	Transform2D seen = page_placement();
	Node::move_to(parent, keep_place);
	if (!keep_place) return;
	Transform2D at = page_placement() * placement().inverse();  // what is above it now
	at = at.inverse() * seen;
	double flipped = at.x.x * at.y.y - at.x.y * at.y.x < 0 ? -1 : 1;
	set_angle(std::atan2(at.x.y, at.x.x));
	set_scale(Vec2(glm::length(at.x), glm::length(at.y) * flipped));
	set_position(at * pivot_ - pivot_);
}

void CanvasItem::redraw() {
	stale_ = true;
	Redraw::ask();
}

const DrawList& CanvasItem::drawing() {
	if (!stale_) return drawing_;
	stale_ = false;  // first: it may ask for another while it draws
	drawing_.clear();
	Canvas canvas(drawing_);
	draw(canvas);
	++drawings_, ++all_drawings;
	Vec2 low(0), high(0);
	for (size_t i = 0; i < drawing_.vertices.size(); ++i) {
		const Vec2& p = drawing_.vertices[i].position;
		low = i ? glm::min(low, p) : p, high = i ? glm::max(high, p) : p;
	}
	extent_ = {low, high - low};
	return drawing_;
}

void Camera2D::set_position(const Vec2& to) { change(position_, to); }

std::vector<Ref<Camera2D>>& Camera2D::chosen() {
	static std::vector<Ref<Camera2D>> cameras;
	return cameras;
}

void Camera2D::make_current() {
	std::erase_if(chosen(), [this](const Ref<Camera2D>& camera) { return !camera || camera == this; });
	chosen().push_back(this);
	Redraw::ask();
}

Camera2D* Camera2D::current(const Tree* tree) {
	for (size_t i = chosen().size(); i-- > 0;)
		if (Camera2D* camera = chosen()[i].get(); camera && tree && camera->tree() == tree) return camera;
	return nullptr;
}

void CanvasLayer::set_number(int to) { change(number_, to); }
void CanvasLayer::set_visible(bool visible) { change(visible_, visible); }

// One walk over the tree; what holds for a node holds for all below it.
class CanvasScene::Walk {
public:
	struct Air {
		Transform2D at;
		Color tint = WHITE;
		std::optional<Rect> clip;
		int layer = 0;
	};
	explicit Walk(const Tree* tree) : camera_(camera_placement(tree)) {}
	std::vector<Part> parts;

	Air start() const { return {camera_}; }
	void visit(Node& node, const Air& air) {
		if (auto* item = dynamic_cast<CanvasItem*>(&node)) return visit_item(*item, air);
		if (auto* layer = dynamic_cast<CanvasLayer*>(&node)) {
			if (layer->visible()) visit_children(node, {layer->follows_camera() ? camera_ : Transform2D(), WHITE, {}, layer->number()});
			return;
		}
		visit_children(node, air);
	}

private:
	Transform2D camera_;

	void visit_children(Node& node, const Air& air) {
		for (size_t i = 0; i < node.children().size(); ++i) visit(*node.children()[i], air);
	}

	void visit_item(CanvasItem& item, const Air& air) {
		if (!item.visible()) return;
		Air inner = air;
		inner.at = air.at * item.placement();
		inner.tint = air.tint * item.tint() * Color(1, 1, 1, item.alpha());
		if (item.clip()) {
			// Edges between the pixels, so that none is half in.
			Rect clip = around(inner.at, *item.clip());
			clip = {glm::round(clip.position), glm::round(clip.end()) - glm::round(clip.position)};
			inner.clip = air.clip ? air.clip->clipped(clip) : clip;
		}
		const std::optional<Rect>& clip = item.clips_itself_ ? inner.clip : air.clip;
		const Color tint = inner.tint * item.own_tint();
		if (tint.a > 0) {
			const DrawList& list = item.drawing();
			const Rect box = around(inner.at, item.extent_);
			if (!list.empty() && (!clip || clip->meets(box)))
				parts.push_back({item.object_id(), item.drawings(), &list, inner.at, tint, cuts(clip, box) ? clip : std::nullopt, air.layer, box});
		}
		visit_children(item, inner);
	}
};

std::vector<CanvasScene::Part> CanvasScene::collect(Node& root) {
	Walk walk(root.tree());
	walk.visit(root, walk.start());
	std::stable_sort(walk.parts.begin(), walk.parts.end(), [](const Part& a, const Part& b) { return a.layer < b.layer; });
	return std::move(walk.parts);
}

uint64_t CanvasScene::recordings() { return all_drawings; }
